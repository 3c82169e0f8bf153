#pragma once

#include "framework/ui/GXInteractionControl.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "quest/map/StageMapInfo.h"
#include "quest/select/QuestFollowUp.h"
#include "quest/select/QuestGate.h"

class KemoDialog;
class QuestStageIndexLayer;

/// The quests of one stage. The player comes here from the stage list, and again after each quest, to be told
/// what it has brought. Which stage it is stands in `QuestChoice`.
///
/// The screen asks the server and leads on; what the player sees and taps is its `QuestStageIndexLayer`.
class QuestSelectScene : public gorvanBase::GXScene<QuestSelectScene>,
                         public HttpJsonloaderDelegate<QuestSelectScene>,
                         public gorvanBase::GXInteractionControl<QuestSelectScene> {
public:
    void initScene() override;

    int partId() const { return partId_; }
    /// Null when the stage is gone.
    const StageMapSpotInfo* mGetCurrentSpotInfo() const
    {
        return mGetStageMapSpotInfoByContentId(contentId_);
    }

    // --- What the player asks for

    /// Leads on to the quest, unless the player has to be told something first.
    void pickQuest(const StageMapQuestInfo& quest);
    void requestMissionDropDetail(int questId);
    void requestCollectionSheetData();
    void requestRandomQuestData();
    void executeFindGlitter(int stageId);
    void showDropCompletedDetail();

    /// Whether the side map has another open stage to step to.
    bool mDrawArrowJudge() const;
    /// Steps to the next (1) or the previous (-1) of them, round the ends.
    void stepToStage(int direction);

    // --- The very first quest

    /// Lays the lesson about supporters over the screen. The lesson sets it, and ends with
    /// `mGotoNextTutorialScene`.
    static inline std::function<void(QuestSelectScene&)> sShowSupporterLesson;
    void mGotoNextTutorialScene();

private:
    void httpRefusedCallback(const Refusal& refusal) override;
    const StageMapSpotInfo* mGetStageMapSpotInfoByContentId(int contentId) const;
    void mShowFoot();
    void playMusic() const;

    // Arriving
    void mLoadStart();
    void takeUserInfo(JSON::Value answer);
    void loadStageMap();
    void didReloadPart();
    void didReloadRandomQuest();
    void didFinishRequestStageMap();
    void mLoadEnd();
    void didSettle();
    void mShowJsonReadError();
    void mShowLimitBattleTutorial();

    // Answers
    void callbackShowMissionDropDetail(JSON::Value answer);
    void didLoadCollectionSheets(JSON::Value answer);
    void showCollectionSheet(const engine::Callback& closed);
    void didDrawRandomQuest(JSON::Value answer);
    void didFindGlitter(JSON::Value answer);
    void delayToShowFindGlitterDialog(engine::Node* animation);

    // Leaving
    void fadeOut(const engine::Callback& faded);
    void mMapToggleButtonCallback();
    void mGotoQuestScene(const StageMapQuestInfo& quest);
    void mGotoSupporterSelectTutorialScene();
    void skipToQuestTowerBattle();
    void mFadeoutEasilyToPresentScene();
    void mGotoPresentScene();
    void mGotoStartScene();

    // After a quest (QuestSelectScene_followUp.cpp)
    void mCheckNewQuest();
    /// Tells one thing. What it shows calls it again when it closes.
    void mExecuteHookCommands();
    bool showMetConditions();
    bool showNewDropTarget(const StageMapSpotInfo& spot);
    bool mShowFloorChallengeDialog(int stageId);
    /// Whether the hook is all that is told for now.
    bool mHookCommandsBranch(const QuestFollowUp::Hook& hook);
    void announce(const engine::Ref<KemoDialog>& dialog);
    void mOpenStageOKButtonCallback();
    void checkSpecialStageIsOpen();
    void checkTicket();
    void mCreateReturnToStageListPopup(const std::string& text);
    void mReturnToStageListOKButtonCallback();

    int partId_ = 0;
    int contentId_ = 0;
    StageMapChapterInfo chapter_;        // the part's stages, as they were when the list was built
    engine::Ref<engine::Node> settling_; // keeps the input until the follow-up begins
    bool isLeaving_ = false;
    engine::Ref<QuestGate> gate_;
    QuestStageIndexLayer* index_ = nullptr; // child; null until the stage has been loaded
};
