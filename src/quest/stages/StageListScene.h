#pragma once

#include "framework/ui/GXInteractionControl.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

class QuestStageListViewLayer;

/// The map: where the player chooses a stage. The screen fetches what is needed for the part that was shown
/// last (`StageListState`) and leads on to other screens; `QuestStageListViewLayer` is all that lies between
/// its bars. Another part is another screen.
class StageListScene : public gorvanBase::GXScene<StageListScene>,
                       public HttpJsonloaderDelegate<StageListScene>,
                       private gorvanBase::GXInteractionControl<StageListScene> {
public:
    /// Of what the view shows over the whole screen.
    static constexpr int kPopupZ = 18;

    ~StageListScene() override;

    void initScene() override;
    void onEnter() override;
    bool backKey() override;
    void httpRefusedCallback(const Refusal& refusal) override;

    // For its view

    void gotoQuestSelectScene(int stageId);
    /// Opens another part; nothing happens for a number that is none.
    void mGotoWarp(int part);
    void gotoQuestEventScene();
    void gotoBlueStampExchangeScene();
    void requestCollectionSheetData();
    void requestGlimrockAdventureChapterReward();
    /// Shows the help on abilities, when it is due.
    void checkHelpImage();
    /// The ground gives way to that of the world that the selector turns to: 1 the next, -1 the one before.
    void fadeGroundOut(int turn);

private:
    void choosePart();
    void addGrounds();

    void mGetStageMapData();
    void didFinishRequestStageMap();
    void mLoadEnd();
    void didGetCollectionSheets(JSON::Value answer);
    void didGetChapterReward(JSON::Value answer);
    void chapterRewardRefused(const Refusal& refusal);

    void missionTutorial();

    int part_ = 0;

    // children
    engine::Node* partBefore_ = nullptr; // only while this one loads
    engine::Node* ground_ = nullptr;
    engine::Node* previousGround_ = nullptr;
    engine::Node* nextGround_ = nullptr;
    QuestStageListViewLayer* view_ = nullptr; // once all is loaded
};
