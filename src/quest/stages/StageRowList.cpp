#include "quest/stages/StageRowList.h"

#include "framework/core/time/Clock.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/stages/StageRows.h"
#include "quest/stages/WorldSelector.h"

#include <algorithm>

using namespace engine;

bool StageRowList::init()
{
    createRows();
    addList();
    return Layer::init();
}

void StageRowList::createRows()
{
    const int64_t now = gorvanBase::Clock::seconds();
    const StageMapChapterInfo chapter = StageMapData::sharedData().duplicateAll(part_);
    const auto spots = StageRows::listedSpots(part_, chapter, now);

    if (StagePart::isScenario(part_)) {
        const auto chronicle = StageMapData::getStageMapChronicleStageInfo(part_);
        if (const auto text = StageRows::lockText(chronicle, spots.empty() ? nullptr : spots.front()))
            rows_.push_back({StageRows::createLockRow(*text)});
    }
    for (const StageMapSpotInfo* spot : spots)
        rows_.push_back({StageRows::mCreateRow(part_, *spot, now),
                         StageStatus::canEnter(spot->status) ? spot->stageId : 0});
}

void StageRowList::addList()
{
    constexpr int kRowsInSight = 6;
    const float scrolled = StageListState::sListViewScrollPerY;
    const Ref<GXListView> list = GXListView::create({-8, 405}, {328, 355});
    list->setMargin(46, 22, 16, 6);
    list->setItemIntervalV(8);
    for (int index = 0; const Row& row : rows_) {
        const Ref<Node> place = Node::create(); // stands still while the row slides in
        place->setContentSize(row.node->contentSize());
        put(place, row.node, {}, Anchor::kLowerLeft);
        list->addItem(place);
        if (scrolled == 1 && index < kRowsInSight) UIAnimation::slidingInOrder(row.node, index++);
    }
    list->buildListView();
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    list->setScrollPerY(scrolled);
    list->registerEventHandler(this);
    addChild(list);
}

void StageRowList::runOnRows(const Ref<Action>& action)
{
    for (const Row& row : rows_)
        row.node->run(action);
}

void StageRowList::itemTouchBegan(GXListView*, GXListViewEventArgs* args)
{
    args->ignore = args->touch->location().y > WorldSelector::kLowerEdge;
    if (!args->ignore) UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(args->item);
}

void StageRowList::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (MenuItemSpriteButton::isAnyAnswering()) return;
    if (const int stageId = rows_[args->index].stageId) chosen_(stageId);
}

void StageRowList::listViewDidScroll(GXListView* list, GXScrollView*)
{
    StageListState::sListViewScrollPerY = std::clamp(list->getScrollPerY(), 0.f, 1.f);
}
