#include "quest/stages/GlimrockAdventureStageIndexLayer.h"

#include "game/core/records/PersonalDatabase.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/layer/put.h"
#include "quest/map/StageMapData.h"
#include "quest/stages/StageListScene.h"
#include "quest/stages/WorldSelector.h"

#include <algorithm>

using namespace engine;
using namespace gorvanApp::ui;

namespace {

constexpr int kLowestRowZ = 100; // each row lies over the one above it
constexpr float kBadges = 14;    // so far a stage's chest rises above its plate

} // namespace

bool GlimrockAdventureStageIndexLayer::init()
{
    partIndex_ = StageMapData::sharedData().getCurrentPartIndex();
    ui_ = UI::create(partIndex_);
    readRows();
    list_ = put(this, CXVerticalListView::create({640, 480}), {0, 30}, Anchor::kLowerLeft);
    list_->setMargins({.left = 20, .bottom = 100});
    list_->getScrollView()->setOverScrollAllowed(false);
    list_->registerEventListener(this);
    return ui_ && Layer::init();
}

void GlimrockAdventureStageIndexLayer::readRows()
{
    const StageMapData& data = StageMapData::sharedData();
    const std::vector<GlimrockAdventureDispInfo> stages = data.getDAVDispInfo();
    const bool lacksPrologue = data.getDispChapter() == 1 && data.getDispDifficulty() != kNormalDifficulty;
    for (size_t i = 0; i < stages.size(); ++i)
        rows_.push_back({.stage = stages[i],
                         .index = static_cast<int>(stages.size() - 1 - i) + (lacksPrologue ? 1 : 0),
                         .followsClosed = i + 1 < stages.size() && stages[i + 1].isClosed()});
}

void GlimrockAdventureStageIndexLayer::showStageListView()
{
    // A node has its size before the list takes it.
    const Ref<Node> top = Node::create();
    const bool isCompleted = StageMapData::sharedData().isAllQuestClear();
    ui_->setupHeader(top, isCompleted);
    if (isCompleted) top->setTag(UI::kCompletedHeaderTag);
    list_->addItem(top);
    for (const UI::Row& row : rows_) {
        const Ref<Node> node = Node::create();
        node->setZ(kLowestRowZ - row.index);
        ui_->setupItem(row, node, false);
        list_->addItem(node);
    }
    const Ref<Node> foot = Node::create();
    ui_->setupFooter(foot);
    list_->addItem(foot);

    const int chosen = PersonalDatabase::getInstance()->getLastSelectedStage(getSelectedStageIndex());
    const size_t shown =
        std::min(chosen >= 0 ? static_cast<size_t>(chosen) : getLatestStageIndex() + 1, footItem());
    list_->showItem(shown, false);
    CXScrollView* view = list_->getScrollView();
    if (!hasWalks()) return scrollBy(halfARow());
    if (view->getScrollPerY() > 0) return scrollBy(halfTheList());
    const Rect box = item(shown)->bounds();
    scrollBy((box.y - box.height / 2) / view->getContainer()->contentSize().height + 1);
}

void GlimrockAdventureStageIndexLayer::setupForTutorial()
{
    list_->getScrollView()->setScrollPerY(0.015f);
    list_->getScrollView()->setDirection(CXScrollView::kFixed);
}

/// The lowest one that is open but not cleared; the prologue counts only while it is being taught.
size_t GlimrockAdventureStageIndexLayer::getLatestStageIndex() const
{
    const bool countsPrologue = !StageMapData::isFirstStageCompleted();
    for (size_t i = rows_.size(); i-- > 1;) {
        const GlimrockAdventureDispInfo& stage = rows_[i].stage;
        if (stage.status == StageStatus::kOpen && (countsPrologue || stage.subsectionId != 0)) return i;
    }
    return 0;
}

int GlimrockAdventureStageIndexLayer::getSelectedStageIndex() const
{
    return StageMapData::getIndexFromDifficulty(StageMapData::sharedData().getDispDifficulty()) +
           partIndex_ * kUltimateDifficulty;
}

void GlimrockAdventureStageIndexLayer::comeBackTo(size_t stage)
{
    PersonalDatabase::getInstance()->setLastSelectedStage(getSelectedStageIndex(),
                                                          static_cast<int32_t>(stage + 1));
}

void GlimrockAdventureStageIndexLayer::scrollBy(float share)
{
    CXScrollView* view = list_->getScrollView();
    view->setScrollPerY(std::clamp(view->getScrollPerY() + share, 0.f, 1.f));
}

// Two shares of the way that the list can scroll

float GlimrockAdventureStageIndexLayer::halfARow() const
{
    return rows_.empty() ? 0 : 0.5f / static_cast<float>(rows_.size());
}

float GlimrockAdventureStageIndexLayer::halfTheList() const
{
    return list_->contentSize().height / 2 / list_->getScrollView()->getContainer()->contentSize().height;
}

// --- Touches

/// A plate reaches into the row below, so the list's own idea of the touched item isn't enough.
std::optional<size_t> GlimrockAdventureStageIndexLayer::stageAt(const Touch* touch, float above) const
{
    for (size_t i = 0; i < rows_.size(); ++i) {
        const Node* row = rowNode(i);
        const Node* plate = row->child(UI::kOpenPlateTag);
        if (!plate || !row->parent()) continue;
        Rect box = plate->bounds();
        box.height += above;
        if (box.contains(row->toLocal(touch->location()))) return i;
    }
    return std::nullopt;
}

/// The header's picture reaches into the row below, too, with the chest of a cleared part. The top stage's own
/// chest lies over it, and isn't meant.
bool GlimrockAdventureStageIndexLayer::isAtRewards(const Touch* touch) const
{
    const Node* top = header();
    const Node* picture = top->child(UI::kMapPieceTag);
    return top->tag() == UI::kCompletedHeaderTag && picture && top->parent() &&
           picture->bounds().contains(top->toLocal(touch->location())) && !stageAt(touch, kBadges);
}

void GlimrockAdventureStageIndexLayer::itemTouchBegan(CXListView*, CXListViewEventArgs* args)
{
    args->ignore = args->touch->location().y > WorldSelector::kLowerEdge;
    if (const auto stage = stageAt(args->touch); stage && !args->ignore)
        UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(rowNode(*stage));
}

void GlimrockAdventureStageIndexLayer::itemTouchSelected(CXListView*, CXListViewEventArgs* args)
{
    const std::optional<size_t> stage = stageAt(args->touch);
    if (!stage && !isAtRewards(args->touch)) return;
    SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    if (!stage) return rewards_.empty() ? requestGlimrockAdventureChapterReward(false) : showRewardDialog();

    comeBackTo(*stage);
    screen_.gotoQuestSelectScene(rows_[*stage].stage.stageId);
}
