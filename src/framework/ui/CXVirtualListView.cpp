/*
 * Shows a long grid of items with a small pool of nodes, where slot `index` uses node `index %
 * pool size`. Nothing appears before start() has been called and the list has a parent. Each
 * scroll then works out the slots in view, hides the nodes of those that left and asks the
 * listener to fill the nodes of those that came. Touches are matched to the shown slots and passed
 * to the same listener.
 */
#include "framework/ui/CXVirtualListView.h"

#include "framework/ui/lengthOfCells.h"

#include <cmath>

namespace gorvanApp::ui {

using engine::Node;
using engine::Point;
using engine::Rect;
using engine::Ref;
using engine::Size;
using engine::Touch;

// Takes the count across the scroll axis as given, but at least 1, and derives the other by
// rounding up: 10 items in 3 columns make (10 + 2) / 3 = 4 rows. It must run before slot(), which
// divides by these counts.
void CXVirtualListViewLayoutParam::regulate()
{
    const bool vertical = direction == CXScrollView::kVertical;
    size_t& given = vertical ? columns : rows;
    given = std::max<size_t>(1, given);
    (vertical ? rows : columns) = (itemCount + given - 1) / given;
}

// Vertical lists fill row by row, horizontal ones column by column. The origin is the content's
// top left corner and y grows upwards, so slots lie at negative y. With 3 columns, height 50,
// interval 10 and top margin 5, index 4 is in row 1 and its lower edge is at -5 - 60 - 50 = -115.
Rect CXVirtualListViewLayoutParam::slot(size_t index) const
{
    const bool vertical = direction == CXScrollView::kVertical;
    const auto row = static_cast<float>(vertical ? index / columns : index % rows);
    const auto column = static_cast<float>(vertical ? index % columns : index / rows);
    return {Point{margins.left + column * (itemSize.width + horizontalInterval),
                  -margins.top - row * (itemSize.height + verticalInterval) - itemSize.height},
            itemSize};
}

Size CXVirtualListViewLayoutParam::contentSize() const
{
    return {margins.left + lengthOfCells(columns, itemSize.width, horizontalInterval) + margins.right,
            margins.top + lengthOfCells(rows, itemSize.height, verticalInterval) + margins.bottom};
}

Ref<CXVirtualListView> CXVirtualListView::create(Size size, size_t poolSize,
                                                 const CXVirtualListViewLayoutParam& layout,
                                                 CXVirtualListViewEventListener* listener)
{
    return engine::make<CXVirtualListView>(size, poolSize, layout, listener);
}

// At least one node is kept, since indices are taken modulo the pool's size. The layout is
// regulated here because init() sizes the content by it.
CXVirtualListView::CXVirtualListView(Size size, size_t poolSize, const CXVirtualListViewLayoutParam& layout,
                                     CXVirtualListViewEventListener* listener)
    : ListOf(DEFAULT_LONGTOUCH_INTERVAL), layout_(layout), listener_(listener),
      pool_(std::max<size_t>(1, poolSize))
{
    setContentSize(size);
    layout_.regulate();
}

bool CXVirtualListView::init()
{
    const Ref<CXScrollView> view = CXScrollView::create(contentSize(), layout_.contentSize());
    if (!Layer::init() || !view) return false;
    scroll_ = view;
    view->setDirection(layout_.direction);
    addChild(view);
    slots_ = Node::create();
    // Put at the container's top, so that the negative y of slot() reaches down into the content.
    slots_->setPosition(0, view->getContainer()->contentSize().height);
    view->getContainer()->addChild(slots_);
    view->buildScrollView();
    view->registerEventHandler(this);
    for (Ref<Node>& node : pool_) {
        node = Node::create();
        node->setVisible(false);
        slots_->addChild(node);
    }
    return true;
}

// What is seen
// ----------------------------------------------------------------------------------------------------

void CXVirtualListView::start()
{
    started_ = true;
    // Forgetting the shown range makes every slot in view count as new, so calling start() again
    // has the listener fill them all afresh.
    shown_ = {};
    for (const Ref<Node>& node : pool_)
        node->setVisible(false);
    updateVisibleItems();
}

void CXVirtualListView::stageEntered(bool uncovered)
{
    ListOf::stageEntered(uncovered);
    // Updates are skipped while there's no parent, so what was missed is made up here.
    updateVisibleItems();
}

/// Slots that only touch the view's edge count, too.
CXVirtualListView::Range CXVirtualListView::slotsInView() const
{
    const Size view = contentSize();
    // The view's lower left corner as the slots see it; scrolling changes it.
    const Point corner = slots_->toLocal(toWorld({}));
    const bool vertical = layout_.direction == CXScrollView::kVertical;
    // Along the scroll axis, from the content's beginning:
    const float begin =
        vertical ? -corner.y - view.height - layout_.margins.top : corner.x - layout_.margins.left;
    const float end = begin + (vertical ? view.height : view.width);
    const float cell = vertical ? layout_.itemSize.height : layout_.itemSize.width;
    const float pitch = cell + (vertical ? layout_.verticalInterval : layout_.horizontalInterval);
    // Without a positive pitch the divisions below have no meaning, so the first items are taken,
    // as many as the pool can hold.
    if (pitch <= 0) return {0, std::min(layout_.itemCount, pool_.size())};

    const size_t across = vertical ? layout_.columns : layout_.rows;
    // Clamped before the cast, as a negative float has no defined value as size_t.
    const auto line = [&](float at) { return static_cast<size_t>(std::max(0.0f, at)) * across; };
    // With cells of 50, a pitch of 60 and a view from 130 to 330, the first line is ceil(80 / 60)
    // = 2 and the last is floor(330 / 60) = 5. In 3 columns that's the slots from 6 up to, but not
    // including, 18.
    const size_t first = line(std::ceil((begin - cell) / pitch));
    const size_t last = end < 0 ? 0 : line(std::floor(end / pitch)) + across;
    // Never more slots than nodes, or two of them would share one: a pool of 10 cuts 6 to 18 down
    // to 6 to 16. The outer max keeps the range from ending before it begins when the view is past
    // the last item.
    return {first, std::max(first, std::min({last, layout_.itemCount, first + pool_.size()}))};
}

void CXVirtualListView::updateVisibleItems()
{
    if (!started_ || !parent()) return;
    const Range before = std::exchange(shown_, slotsInView());
    // Hiding must come before showing, because a slot that comes may take the node of one that
    // left. In a pool of 10, slots 3 and 13 both use node 3.
    for (size_t index = before.first; index < before.last; ++index) {
        if (!shown_.has(index)) pool_[index % pool_.size()]->setVisible(false);
    }
    for (size_t index = shown_.first; index < shown_.last; ++index) {
        // A slot that stays in view keeps its node as it is, and the listener isn't asked again.
        if (before.has(index)) continue;
        Node* node = pool_[index % pool_.size()];
        node->setVisible(true);
        node->setPosition(layout_.slot(index).corner());
        node->setTag(static_cast<int>(index));
        listener_->requestedShowItem(this, index, node);
    }
}

// Scrolls the item to the view's beginning. The result is how far a vertical list falls short of
// that because the content ends first; it's 0 for a horizontal list or an index out of range.
float CXVirtualListView::showItem(size_t index, bool animated)
{
    if (index >= layout_.itemCount) return 0;
    const Rect slot = layout_.slot(index);
    float missing = 0;
    Size offset{scroll_->getScrollOffsetX(), scroll_->getScrollOffsetY()};
    if (layout_.direction == CXScrollView::kVertical) {
        // Vertical offsets count from the content's end. With a largest offset of 600, a slot top
        // at -250 wants 350; one at -700 wants -100, so the offset is 0 and 100 is missing.
        const float wanted = slot.top() + scroll_->getMaxOffsetSize().height;
        offset.height = std::max(0.0f, wanted);
        missing = offset.height - wanted;
    } else {
        offset.width = std::max(0.0f, slot.x);
    }
    scroll_->updateContainerPosition(offset, animated);
    return missing;
}

void CXVirtualListView::scrollViewDidScroll(CXScrollView* view)
{
    // The slots are brought up to date first, so the listener finds shown_ matching the new
    // position.
    updateVisibleItems();
    listener_->listViewDidScroll(this, view);
}

void CXVirtualListView::scrollViewSlideBegan(CXScrollView* view)
{
    listener_->scrollViewSlideBegan(this, view);
}

void CXVirtualListView::scrollViewSlideEnded(CXScrollView* view)
{
    updateVisibleItems();
    listener_->scrollViewSlideEnded(this, view);
}

// The touched slot
// ----------------------------------------------------------------------------------------------------

int CXVirtualListView::getTouchedItemIndex(Point world) const
{
    const Point finger = slots_->toLocal(world);
    // Only shown slots are searched. A finger in a gap or margin hits none.
    for (size_t index = shown_.first; index < shown_.last; ++index) {
        if (layout_.slot(index).contains(finger)) return static_cast<int>(index);
    }
    return INVALID_ITEM_INDEX;
}

bool CXVirtualListView::findTouchedItem(Point finger)
{
    touched_ = getTouchedItemIndex(finger);
    // A new touch is heard again, even if the listener ignored the last one.
    ignoresTouch_ = false;
    return hasTouchedItem();
}

bool CXVirtualListView::scrollViewTouchWillMove(Touch* touch)
{
    if (!hasTouchedItem()) return true;
    CXVirtualListViewEventArgs args{touch, static_cast<size_t>(touched_)};
    return listener_->itemTouchWillMove(this, &args);
}

void CXVirtualListView::tellOfItem(ItemEvent event, Touch* touch)
{
    // A cancellation without a touch gets through even when the listener ignores this touch.
    const bool forced = event == ItemEvent::Cancelled && !touch;
    if (ignoresTouch_ && !forced) return;
    CXVirtualListViewEventArgs args{touch, static_cast<size_t>(touched_)};
    switch (event) {
    case ItemEvent::Began: listener_->itemTouchBegan(this, &args); break;
    case ItemEvent::Moved: listener_->itemTouchMoved(this, &args); break;
    case ItemEvent::Cancelled: listener_->itemTouchCancelled(this, &args); break;
    case ItemEvent::Ended: listener_->itemTouchEnded(this, &args); break;
    case ItemEvent::Selected: listener_->itemTouchSelected(this, &args); break;
    case ItemEvent::LongTouched: listener_->itemLongTouched(this, &args); break;
    }
    // A listener that sets `ignore` hears no more of this touch, apart from such a forced
    // cancellation, until findTouchedItem() starts the next.
    ignoresTouch_ = args.ignore;
}

} // namespace gorvanApp::ui
