#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "quest/party/QuestDeckOverviewLayer.h"
#include "units/team/SoulChipRecovery.h"

class SoulPokerSoulRecoveryPopup;

/// The player picks the team for the quest of `DungeonData`, whose supporter is chosen, and starts: into the
/// quest's scene of the story, or straight on the way to the battle.
class QuestDeckSelectScene : public gorvanBase::GXScene<QuestDeckSelectScene>,
                             public HttpJsonloaderDelegate<QuestDeckSelectScene> {
public:
    void initScene() override;

    /// Null until the teams have come, and when there are none.
    const UserDeckInfo* getCurrentDeckInfo() const;
    /// Starts with the team that is seen, if ticket and regulation allow it.
    void mGotoQuestButtonCallback();

    // --- Soul chips (QuestDeckSelectScene_soulChips.cpp)

    /// One is bought back for a member.
    void tapSoulChip(const UserCardInfo& member);
    void showChips(const SoulChipRecovery::Chips& chips);
    /// Before a soul poker the player bets some.
    void mSoulChipBetPopup();

private:
    void addBars();
    void mLoadEnd();
    void explain();
    void tell(const std::string& text, const engine::Callback& read = {});

    void tapStart();
    bool admitsByTicket();
    bool admitsByRegulation();
    void leaveForStageList();
    void gotoQuestScene();
    void mFadeOutCompletedCallback();

    void mBackButtonCallback();
    void mTeamEditButtonCallback();

    void checkTowerFloor();
    void didGetQuestSpecialFloorReset();
    void backToTower(const std::string& why);

    void showRecoveryPopup();
    void showConfirmationSoulChipRecoveryDialog(SoulPokerSoulRecoveryPopup& popup);
    void requestHttpSoulChipFullRecovery(SoulPokerSoulRecoveryPopup& popup);
    void didRecoverAll(JSON::Value result, SoulPokerSoulRecoveryPopup* popup);

    UserDeckData::Kind kind_ = UserDeckData::Kind::Normal;
    QuestDeckOverviewLayer* overview_ = nullptr; // child
};
