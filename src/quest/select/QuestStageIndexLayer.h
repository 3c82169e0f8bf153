#pragma once

#include "engine/base/callback.h"
#include "framework/ui/GXListView.h"
#include "quest/map/StageMapInfo.h"

class QuestSelectScene;

/// What the player sees of a stage: its ground and title, or the page of a side map, and the list of its
/// quests. It hands every wish on to its screen.
class QuestStageIndexLayer : public engine::Layer, private GXListViewEventListener {
public:
    /// Shows the screen's stage as it is now; an empty one when it's gone.
    explicit QuestStageIndexLayer(QuestSelectScene& screen);

    /// Builds all, and comes out of the dark.
    void mShowStage();
    /// A drop target has been revealed.
    void refreshList() { mShowStageIndex(false); }

    // The screen takes no input while it fades.
    void mFadeInEasily();
    void mFadeOutEasily(const engine::Callback& faded);

    /// Whether a touch at this height counts for the list, which reaches on below the bars.
    static bool isEnableArea(int part, float y);
    /// The step to another stage of a side map that a finger's move asks for: 1, -1, or 0 for none.
    static int mSlideGesture(engine::Point now, engine::Point before);

private:
    enum Z { kListZ = 13, kPlatesZ = 16, kButtonsZ, kLightZ = 3003, kFingerZ = 4010 };

    void mFadeInCompletedCallback();

    // The list
    void mShowStageIndex(bool slidesIn);
    engine::Ref<GXListView> createList() const;
    void addRows(bool slidesIn);
    bool enableShowDropDetailIcon() const;
    bool isInEnableArea(const engine::Node* button) const;
    void itemTouchBegan(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;
    void mQuestChangeButtonCallBack(engine::Node* button);
    void mQuestChangeButtonEffectEndCallBack(engine::Node* light);

    // Grounds and side maps (QuestStageIndexLayer_ground.cpp)
    void mShowBackGround();
    void mShowMapBackGround();
    void addArrows();
    void addGlitter(engine::Node* picture);
    void executeFindGlitter();
    void mShowToogleMenu(float baseHeight);
    void showHandle(const char* picture);
    void toogleAction();
    void mShowStageDetailLayer();
    void touchesMoved(const engine::Touches& touches) override;

    // Lessons (QuestStageIndexLayer_lessons.cpp)
    void startLessons();
    void mShowTutorialMessage();
    void mShowTutorialFinger(engine::Point place);
    bool isBarredByLesson(const StageMapQuestInfo& quest) const;

    QuestSelectScene& screen_;
    int partId_;
    StageMapSpotInfo spot_;
    std::vector<size_t> listed_; // for each row of a quest, its index in the stage

    // children, or theirs
    engine::Weak<engine::Node> listLayer_;
    GXListView* list_ = nullptr;
    engine::Node* glitter_ = nullptr;
    engine::Node* drawer_ = nullptr;
    engine::Node* handle_ = nullptr; // its menu
};
