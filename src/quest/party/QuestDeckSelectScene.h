#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "quest/party/QuestDeckOverviewLayer.h"

/// The player picks the team for the quest of `DungeonData`, whose supporter is chosen, and starts: into the
/// quest's scene of the story, or straight on the way to the battle.
class QuestDeckSelectScene : public gorvanBase::GXScene<QuestDeckSelectScene>,
                             public HttpJsonloaderDelegate<QuestDeckSelectScene> {
public:
    void initScene() override;
    void onEnter() override;

    /// Null until the teams have come, and when there are none.
    const UserDeckInfo* getCurrentDeckInfo() const;
    /// Starts with the team that is seen, if ticket and regulation allow it.
    void mGotoQuestButtonCallback();

    /// The popups of soul chips, which set these themselves. Each opens over the screen.
    struct SoulChipPopups {
        /// For a tap on a member's chips. It ends with `requestSoulChipRecoveryAsynchronous`, or not at all.
        std::function<void(QuestDeckSelectScene&, const UserCardInfo& member)> recoverOne;
        /// Before a soul poker. It leaves the bet in `DungeonData` and ends with `mGotoQuestButtonCallback`.
        std::function<void(QuestDeckSelectScene&)> bet;
    };
    static inline SoulChipPopups sSoulChipPopups;

    // --- Buying soul chips back (QuestDeckSelectScene_soulChips.cpp)

    void requestSoulChipRecoveryAsynchronous(const UserCardInfo& member);
    /// Asks the player before all chips of the team are bought.
    void showConfirmationSoulChipRecoveryDialog(int gold, const std::function<void(bool yes)>& answered);
    /// `recovered` is called when the team shows its chips, under the dialog that tells of it. After that
    /// dialog the popup that has asked closes, and the bet opens again.
    void requestHttpSoulChipFullRecovery(const Body& body, const engine::Callback& recovered);

private:
    void addBars();
    void mLoadEnd();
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

    void didRecoverOne(int64_t userCardId, JSON::Value result);
    void didRecoverAll(JSON::Value result, const engine::Callback& recovered);
    bool takeRecovery(JSON::Value result);
    void mHandleErrorSoulChipRecover(const Refusal& refusal, int32_t price);
    void mCallbackCloseSoulChipRecoveryPopup();
    void giveUpRecovery(const char* reason);

    UserDeckData::Kind kind_ = UserDeckData::Kind::Normal;
    QuestDeckOverviewLayer* overview_ = nullptr; // child
};
