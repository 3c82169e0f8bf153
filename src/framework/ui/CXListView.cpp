/*
 * Lays items out inside a scroll view and keeps their nodes on the display only near the visible
 * part. Adding or removing an item goes through keepDistanceFromTop, which runs the layout and
 * then corrects the scroll offset. Layout, scrolling and entering the stage lead to
 * updateVisibleAllItems, which attaches and detaches the nodes. The nodes hang in container_,
 * whose origin is the content's upper left corner, so y falls below 0 on the way down. Touch
 * events go to touched_, which findTouchedItem sets and a listener may clear by removing the item.
 */
#include "framework/ui/CXListView.h"

namespace gorvanApp::ui {

using engine::Node;
using engine::Point;
using engine::Rect;
using engine::Ref;
using engine::Size;
using engine::Touch;

Ref<CXListViewItem> CXListViewItem::create(const Ref<Node>& node)
{
    Ref<CXListViewItem> item = engine::make<CXListViewItem>();
    item->setNode(node);
    return item;
}

bool CXListView::init()
{
    const Ref<CXScrollView> view = CXScrollView::create(contentSize());
    if (!Layer::init() || !view) return false;
    scroll_ = view;
    view->registerEventHandler(this);
    // The derived class has its say on the direction before the scroll view is built.
    initializeScrollView(view);
    view->buildScrollView();
    container_ = Node::create();
    view->getContainer()->addChild(container_);
    updateScrollContainerSize();
    view->setScrollPerX(0);
    view->setScrollPerY(1);
    addChild(view);
    return true;
}

// Items come and go
// ----------------------------------------------------------------------------------------------------

bool CXListView::addItem(const Ref<CXListViewItem>& item)
{
    if (!item || std::ranges::find(items_, item) != items_.end()) return false;
    addItemImpl(item);
    return true;
}

Ref<CXListViewItem> CXListView::addItem(const Ref<Node>& node)
{
    Ref<CXListViewItem> item = CXListViewItem::create(node);
    addItem(item);
    return item;
}

void CXListView::addItemImpl(const Ref<CXListViewItem>& item)
{
    // The index is the position at this moment; removeItem doesn't renumber the items that stay.
    item->setIndex(items_.size());
    items_.push_back(item);
    keepDistanceFromTop([&] {
        // Only the new item needs a place: the others are measured from the content's top and keep
        // their places when it grows.
        locate(items_.size() - 1);
        updateScrollContainerSize();
    });
}

bool CXListView::removeItem(size_t index)
{
    return index < items_.size() && removeItem(items_[index]);
}

bool CXListView::removeItem(CXListViewItem* item)
{
    const auto place = std::ranges::find(items_, item, [](const auto& held) { return held.get(); });
    if (place == items_.end()) return false;
    // Clearing touched_ is also how tellOfItem learns that it must not call the item any more. The
    // list's own reference keeps the item alive up to the erase.
    if (touched_ == item) touched_ = nullptr;
    if (Node* node = item->getNode()) node->remove();
    items_.erase(place); // who removes an item in its own callback still finds it alive until the frame's end
    keepDistanceFromTop([this] { relocate(); });
    return true;
}

void CXListView::clearListItem()
{
    touched_ = nullptr;
    for (const Ref<CXListViewItem>& item : items_) {
        if (Node* node = item->getNode()) node->remove();
    }
    items_.clear();
}

CXListViewItem* CXListView::getItem(size_t index) const
{
    return index < items_.size() ? items_[index].get() : nullptr;
}

/// The offset counts from below, so it has to follow when the content grows or shrinks. What has become too
/// short for the distance ends with the view.
template <class Change>
void CXListView::keepDistanceFromTop(Change change)
{
    scroll_->endMove(); // it would come to rest where the content was
    // With a largest offset of 300 and an offset of 250, the view is 50 below the top. An item
    // that adds 46 makes them 346 and 296, again 50 apart.
    const Size before = scroll_->getMaxOffsetSize();
    change();
    const Size largest = scroll_->getMaxOffsetSize();
    const auto fit = [this](float offset, float most) {
        // An endless list may stand below 0; the upper limit holds for both kinds.
        return std::min(isEndless() ? offset : std::max(0.0f, offset), most);
    };
    const bool moved = scroll_->updateContainerPosition(
        {fit(scroll_->getScrollOffsetX(), largest.width),
         fit(scroll_->getScrollOffsetY() + largest.height - before.height, largest.height)},
        false);
    // A move comes back through scrollViewDidScroll; without one the nodes have to be brought up
    // to date here.
    if (!moved) updateVisibleAllItems();
}

void CXListView::stageEntered(bool uncovered)
{
    ListOf::stageEntered(uncovered);
    // updateVisibleAllItems does nothing while the list has no parent, so items added before that
    // get onto the display here.
    updateVisibleAllItems();
}

// Places
// ----------------------------------------------------------------------------------------------------

void CXListView::place(CXListViewItem& item, Point corner)
{
    Node* node = item.getNode();
    // Moves the node by the distance from its box to the wanted corner, so its anchor doesn't
    // matter. With the position at 50, 20, the box corner at 0, 0 and a wanted corner of 10, -48,
    // the node goes to 60, -28.
    if (node) node->setPosition(node->position() + corner - item.getBoundingBox().corner());
}

Point CXListView::firstCorner(const CXListViewItem& item) const
{
    return {margins_.left, -margins_.top - item.getBoundingBox().height};
}

void CXListView::locate(size_t position)
{
    // The neighbour's box must be in place already, which is why relocate goes through the items
    // from the first on.
    CXListViewItem& item = *items_[position];
    if (position == 0)
        place(item, firstCorner(item));
    else
        locateNextItem(items_[position - 1]->getBoundingBox(), item, position);
}

void CXListView::relocate()
{
    for (size_t i = 0; i < items_.size(); ++i)
        locate(i);
    updateScrollContainerSize();
}

void CXListView::updateScrollContainerSize()
{
    scroll_->setContainerSize(getFullContentSize());
    // Read back from the container, so that container_ follows the size the scroll view really
    // has; its origin then goes to the top edge.
    const Size size = scroll_->getContainer()->contentSize();
    container_->setContentSize(size);
    container_->setPosition(0, size.height);
}

void CXListView::updateVisibleAllItems()
{
    if (!parent()) return;
    const Size size = contentSize();
    const Point corner = container_->toLocal(toWorld({}));
    // For a list of 300 by 200 whose lower left corner is at 0, -200 in container_, the window
    // runs from -300, -400 to 600, 200.
    const Rect window{corner - Point{size.width, size.height}, size * 3};
    for (size_t i = 0; i < items_.size(); ++i) { // by index: an item may change the list when it hears of it
        const Ref<CXListViewItem> item = items_[i];
        Node* node = item->getNode();
        if (!node) continue;
        const bool near = window.touches(item->getBoundingBox());
        // Skipping nodes that are already where they belong means an item hears itemAdded or
        // itemRemoved only on a change.
        if (near == (node->parent() == container_)) continue;
        if (near) {
            container_->addChild(Ref<Node>(node));
            item->itemAdded(this);
        } else {
            node->remove(false);
            item->itemRemoved(this);
        }
    }
}

// Scrolling
// ----------------------------------------------------------------------------------------------------

bool CXListView::showItemImpl(size_t index, bool animated)
{
    if (index >= items_.size()) return false;
    const Rect box = items_[index]->getBoundingBox();
    Size offset{scroll_->getScrollOffsetX(), scroll_->getScrollOffsetY()};
    const auto fit = [this](float value) { return isEndless() ? value : std::max(0.0f, value); };
    if (scroll_->getDirection() == CXScrollView::kVertical) {
        // box.top() counts down from 0: -300 with a largest offset of 500 gives 200. Where the sum
        // falls below 0 it stops at 0 unless the list is endless, so an item near the end may
        // stand lower than the view's top.
        offset.height = fit(box.top() + scroll_->getMaxOffsetSize().height);
    } else {
        offset.width = fit(box.x);
    }
    return scroll_->updateContainerPosition(offset, animated);
}

void CXListView::scrollViewDidScroll(CXScrollView*)
{
    if (!items_.empty()) updateVisibleAllItems();
}

// The touched item
// ----------------------------------------------------------------------------------------------------

CXListViewItem* CXListView::getTouchedItem(Point world) const
{
    const Point finger = container_->toLocal(world);
    const auto found = std::ranges::find_if(items_, [&](const Ref<CXListViewItem>& item) {
        return item->getNode() && item->getBoundingBox().contains(finger);
    });
    return found == items_.end() ? nullptr : found->get();
}

bool CXListView::findTouchedItem(Point finger)
{
    // Later events of the touch go to this item, even when the finger has left its box.
    touched_ = getTouchedItem(finger);
    return touched_ != nullptr;
}

bool CXListView::scrollViewTouchWillMove(Touch* touch)
{
    const Ref<CXListViewItem> item = touched_;
    if (!item) return true;
    bool agreed = true;
    CXListViewEventArgs args{touch, item};
    listeners_.tell(args, false, [&](CXListViewEventListener& listener) {
        // One refusal is enough, but the listeners after it are still asked. So is the item,
        // because its call stands before agreed in the result.
        agreed &= listener.itemTouchWillMove(this, &args);
    });
    CXListViewItemEventArgs itemArgs{touch};
    return item->itemTouchWillMove(this, &itemArgs) && agreed;
}

void CXListView::tellOfItem(ItemEvent event, Touch* touch)
{
    using Listener = CXListViewEventListener;
    using ItemListener = CXListViewItemEventListener;
    struct Calls {
        void (Listener::*listener)(CXListView*, CXListViewEventArgs*);
        void (ItemListener::*item)(CXListView*, CXListViewItemEventArgs*);
    };
    const auto calls = [event]() -> Calls {
        switch (event) {
        case ItemEvent::Began: return {&Listener::itemTouchBegan, &ItemListener::itemTouchBegan};
        case ItemEvent::Moved: return {&Listener::itemTouchMoved, &ItemListener::itemTouchMoved};
        case ItemEvent::Cancelled: return {&Listener::itemTouchCancelled, &ItemListener::itemTouchCancelled};
        case ItemEvent::Ended: return {&Listener::itemTouchEnded, &ItemListener::itemTouchEnded};
        case ItemEvent::Selected: return {&Listener::itemTouchSelected, &ItemListener::itemTouchSelected};
        case ItemEvent::LongTouched: break;
        }
        return {&Listener::itemLongTouched, &ItemListener::itemLongTouched};
    }();

    // Needs a touched item. The reference keeps it alive while the listeners run and gives
    // touched_ something to be compared with afterwards.
    const Ref<CXListViewItem> item = touched_;
    CXListViewEventArgs args{touch, item};
    const bool toAll = event == ItemEvent::Began || event == ItemEvent::LongTouched;
    listeners_.tell(args, toAll, [&](Listener& listener) { (listener.*calls.listener)(this, &args); });
    if (touched_ != item) return; // a listener has removed it
    CXListViewItemEventArgs itemArgs{touch};
    ((*item).*calls.item)(this, &itemArgs);
}

} // namespace gorvanApp::ui
