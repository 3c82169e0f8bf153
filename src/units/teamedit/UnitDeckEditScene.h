#pragma once

#include "framework/ui/GXPager.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/GXScene.h"
#include "game/core/sound/SoundNames.h"
#include "units/detail/UnitSkillAbilityPopupLayer.h"
#include "units/team/SoulChipRecovery.h"
#include "units/teamedit/DeckEditList.h"
#include "units/teamedit/MemberAttachments.h"
#include "units/teamedit/UnitDeckButtonsLayer.h"
#include "units/teamedit/UnitDeckOverviewLayer.h"

#include <vector>

/// The player looks at teams, a page for each, and changes them: the members, what is attached to them, the
/// name. `UserDeckData::kind` says whose teams these are; those of another player are only looked at. The
/// tower or the player whose teams are asked for stands in `TeamVisit`.
///
/// A change goes to the server at once. Then all teams are read anew, and the pages show them.
///
/// For a change the pages make room for a `DeckEditList`. That finds here the team and the position that it
/// is for, and ends with one of the changes below.
class UnitDeckEditScene : public gorvanBase::GXScene<UnitDeckEditScene>,
                          public HttpJsonloaderDelegate<UnitDeckEditScene>,
                          public UnitSkillAbilityPopupLayer::Owner,
                          private GXPagerEventListener {
public:
    using Kind = UserDeckData::Kind;

    ~UnitDeckEditScene() override;
    void initScene() override;

    // --- What is edited

    Kind kind() const { return kind_; }
    /// The one whose page is seen. There is one while anything of it can be changed.
    const UserDeckInfo& currentDeck() const;
    /// From 1, the leader.
    int getDeckPosition() const { return position_; }

    // --- Changes of the current team. Whatever comes of them, the pages come back with all teams read anew.

    /// `path` continues "/decks/ID".
    void changeDeck(Method method, std::string_view path, const Body& body,
                    std::optional<SOUND_SE> sound = std::nullopt);
    /// Of the member at the position.
    void changeAttachments(const MemberAttachments& attachments);
    /// Does so without a change.
    void reloadDecks();
    void backToOverview();

    /// All skills that the team can use.
    void showSkillList();

    // --- The bars: UnitDeckEditScene_bars.cpp

    void changeNaviSettingForDeckOpen();
    /// What the back button of every list does.
    void backToOverviewButtonCallback();

private:
    static constexpr int kPagerTag = 0, kButtonsTag = 2, kListTag = 8, kMenuPanelTag = 17;

    // The opening
    bool beginsWithLesson() const;
    void checkHelpImage();
    void setDecksData();
    void createDecksView();
    void findQuestsTeam();
    /// The player sees it now, and next time at first.
    void setCurrentDeck(int index);
    void askForLockedUnits();
    void parseRequiemLockedUnitList(JSON::Value answer);

    // The lessons on a character battle's team: UnitDeckEditScene_lessons.cpp
    void createCharacterBattleTutorialView();
    void startEditTutorial();
    void startQuestEditTutorial();
    void callbackFinishCharacterBattleEdit();

    // The pages
    void createDecksViewSub(bool animated);
    engine::Ref<GXPager> buildDecksPager();
    engine::Ref<UnitDeckOverviewLayer> createDeckOverview(const UserDeckInfo& team);
    bool canChangeDeck() const;
    UnitDeckOverviewLayer* currentPage() const;
    void pageIndexChanged(GXPager*, size_t oldIndex, size_t newIndex) override;
    void itemTouchSelected(GXListView*, GXListViewEventArgs*) override;
    void itemLongTouched(GXListView*, GXListViewEventArgs*) override;

    // Taps on a page
    void unitTapCallback(int position);
    void openSkillAbilityPopup(int position);
    void recoverSoulChip(const UserCardInfo& member);
    void showSoulChips(const SoulChipRecovery::Chips& chips);
    void createDeckUnLockPopup();
    void requestUnlock();
    void didUnlock();
    bool getIsOwn() const override { return kind_ != Kind::OtherPlayer; }
    void setDeckPosition(int position) override { position_ = position; }
    void abilitySelectButtonCallBack() override;
    void abilityImitateButtonCallBack() override;
    void leaveSkillPopupFor(DeckEditList::Kind list);

    // From the pages to a list and back
    void openList(DeckEditList::Kind kind);
    void leavePagesFor(DeckEditList::Kind kind);
    void showList(DeckEditList::Kind kind);
    void removePages();
    void backToOverviewEnd();
    void didChangeDeck(std::optional<SOUND_SE> sound);
    void httpRefusedCallback(const Refusal& refusal) override;
    bool leavesAfter(const Refusal& refusal);

    // The bars
    void createNavibarOptionButton();
    const char* menuButtonPicture() const;
    void bottomMenuCallback();
    void createNavibarMenu();
    void removeNavibarMenu();
    void didTapLoad();
    void didTapSave();
    void showOpenSaveListEffect();
    void resetButtonCallback();
    void callbackResetCharacterBattleDeck();
    void deckResetRequest();

    // Names and the list of teams
    void updateOrShowDeckName();
    void updateOrShowTeamName();
    void updateOrShowCost();
    std::string currentName() const;
    std::string getOtherUserDeckTitle() const;
    void showTeamNameSetting();
    void requestUpdateDeckName(const std::string& name);
    void didUpdateDeckName(const std::string& name);
    void toogleTeamSelector();

    // The automatic team
    void deckAutoMakeConfirm();
    void deckAutoMakeWithGetUnits();
    void deckAutoMake();

    Kind kind_ = Kind::Normal;
    std::vector<UserDeckInfo> teams_;
    int current_ = 0;            ///< the team, from 0, that the player sees
    bool isQuestLesson_ = false; ///< the page of the first character battle has led here
    int position_ = 1;
    engine::Weak<UnitSkillAbilityPopupLayer> skillPopup_;
    bool reopensSkillPopup_ = false;          ///< its choice has led to the list that is open
    engine::Ref<engine::Node> pause_;         ///< while pages and lists change places
    GXPager* pager_ = nullptr;                // child; null while a list is open
    UnitDeckButtonsLayer* buttons_ = nullptr; // child, as the pager is
    DeckEditList* list_ = nullptr;            // child
};
