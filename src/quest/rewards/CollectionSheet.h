#pragma once

#include "battle/store/DungeonData.h"
#include "engine/sprite/sprite.h"
#include "framework/ui/CXPager.h"
#include "game/ui/dialog/ModalLayer.h"

class KemoLabelTTF;

/// The collection sheets of the last result, a page each: a stamp for every stage, and the reward for all of
/// them. When the last quest has completed one, its stamp is turned over and the reward announced, once.
///
///     DungeonData::sharedData().setCollectionSheets(answer);
///     CollectionSheet::create()->show(this);
class CollectionSheet : public ModalLayer, private gorvanApp::ui::CXPagerEventListener {
public:
    static engine::Ref<CollectionSheet> create() { return engine::make<CollectionSheet>(); }
    CollectionSheet();

    /// Called when it has gone and the parent has its touches back.
    void setCloseButtonCallBack(const engine::Callback& closed) { closed_ = closed; }
    /// `top` is the upper edge of the title.
    void show(engine::Node* parent, int tag = engine::kNoTag, float top = 442);
    void closeCollectionSheet();

private:
    using Sheet = DungeonData::CollectionSheet;

    void mShowBackground();
    void mShowTitle(float top);
    void addPages();
    engine::Ref<engine::Node> createPage(const Sheet& sheet);
    void addStamps(engine::Node* page, const Sheet& sheet);
    void addArrows();
    void addBackButton();

    void pageIndexChanged(gorvanApp::ui::CXPager* pager, size_t oldIndex, size_t newIndex) override;
    void showCounter(size_t page);
    void turnPage(int step);

    // A sheet has just been completed.
    void doAnimate();
    void resetActiveTexture();
    void mShowCollectionCompleted();
    void mShowRewardInfo();

    std::vector<Sheet> sheets_;
    bool isCompletedNow_ = false;
    float lift_ = 0; // of the sheet above the middle of the screen
    engine::Callback closed_;

    // children
    engine::ColorLayer* shade_ = nullptr;
    KemoLabelTTF* counter_ = nullptr;
    gorvanApp::ui::CXPager* pager_ = nullptr;

    engine::Ref<engine::Sprite> activeStamp_; // of the stage that has completed the sheet
    std::string activePicture_;
};
