/*
 * Strings items into one column or one row and, for a looping list, shifts them round so that
 * there is no end. locateNextItem sets an item beside its predecessor, and bringRound then moves
 * those too far from the middle of the view by whole lengths of the ring. A looping list does so
 * after a layout and, from update, when the scroll container has moved.
 */
#include "framework/ui/CXLineListView.h"

#include <cmath>

namespace gorvanApp::ui {

using engine::Point;
using engine::Rect;
using engine::Ref;
using engine::Size;

CXLineListView::CXLineListView(Size size, unsigned direction, bool loop)
    : CXListView(size), direction_(direction), loop_(loop)
{
}

void CXLineListView::initializeScrollView(CXScrollView* view)
{
    view->setDirection(direction_);
    if (!loop_) return;
    // This does more than stop the bounce: CXListView takes a scroll view that doesn't bounce for
    // an endless list and then lets the offset fall below 0.
    view->setBounceEnabled(false);
    startUpdate();
}

void CXLineListView::addItemImpl(const Ref<CXListViewItem>& item)
{
    CXListView::addItemImpl(item);
    if (loop_) relocate(); // the item before it may have been brought round
}

void CXLineListView::relocate()
{
    CXListView::relocate();
    if (loop_) bringRound();
}

void CXLineListView::update(float)
{
    const Point now = scroll_->getContainer()->position();
    if (now != seen_) bringRound();
    seen_ = now;
}

void CXLineListView::bringRound()
{
    float length = 0; // of the ring, its last gap included
    for (const Ref<CXListViewItem>& item : items_) {
        const Rect box = item->getBoundingBox();
        length += isVertical() ? box.height + verticalInterval_ : box.width + horizontalInterval_;
    }
    // An empty list has no ring, and the length is a divisor below.
    if (length <= 0) return;
    const Size view = contentSize();
    const Point middle = getListItemContainer()->toLocal(toWorld({view.width / 2, view.height / 2}));
    for (const Ref<CXListViewItem>& item : items_) {
        const Point off = item->getBoundingBox().centre() - middle;
        const float distance = isVertical() ? off.y : off.x;
        if (std::abs(distance) <= length / 2) continue;
        // Five items of 40 with gaps of 10 make a ring of 250. An item whose centre is 180 past
        // the middle goes back one ring, to -70; one at 600 goes back two, to 100.
        const float back = -length * std::round(distance / length);
        place(*item, item->getBoundingBox().corner() + (isVertical() ? Point{0, back} : Point{back, 0}));
    }
    // Shifted items can have come near the view or left it without any scrolling.
    updateVisibleAllItems();
}

Ref<CXVerticalListView> CXVerticalListView::create(Size size, bool loop)
{
    return engine::make<CXVerticalListView>(size, loop);
}

void CXVerticalListView::locateNextItem(const Rect& previous, CXListViewItem& item, size_t)
{
    place(item, {previous.x, previous.y - verticalInterval_ - item.getBoundingBox().height});
}

Size CXVerticalListView::getFullContentSize() const
{
    Size full{0, margins_.top + margins_.bottom};
    for (const Ref<CXListViewItem>& item : items_) {
        const Rect box = item->getBoundingBox();
        full.width = std::max(full.width, margins_.left + margins_.right + box.width);
        full.height += box.height;
    }
    // Three items have two gaps. For an empty list the unsigned size less 1 would wrap round to a
    // huge number.
    if (!items_.empty()) full.height += verticalInterval_ * static_cast<float>(items_.size() - 1);
    return full;
}

Ref<CXHorizontalListView> CXHorizontalListView::create(Size size, bool loop)
{
    return engine::make<CXHorizontalListView>(size, loop);
}

void CXHorizontalListView::locateNextItem(const Rect& previous, CXListViewItem& item, size_t)
{
    place(item, {previous.right() + horizontalInterval_, previous.y});
}

Size CXHorizontalListView::getFullContentSize() const
{
    Size full{margins_.left + margins_.right, 0};
    for (const Ref<CXListViewItem>& item : items_) {
        const Rect box = item->getBoundingBox();
        full.width += box.width;
        full.height = std::max(full.height, margins_.top + margins_.bottom + box.height);
    }
    if (!items_.empty()) full.width += horizontalInterval_ * static_cast<float>(items_.size() - 1);
    return full;
}

} // namespace gorvanApp::ui
