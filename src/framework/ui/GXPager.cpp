#include "framework/ui/GXPager.h"

#include <cmath>

using engine::Point;
using engine::Ref;
using engine::Size;
using engine::Touch;

Ref<GXPager> GXPager::create(Point topLeft, Size viewSize)
{
    Ref<GXPager> pager = engine::make<GXPager>(topLeft);
    return pager->initWithSize(viewSize) ? pager : nullptr;
}

void GXPager::buildItem()
{
    if (pageCount() <= 2) loop_ = false;
    columns_ = mode_ == kHorizontalList ? items_.size() : 1;
    GXListView::buildItem();
    scroll_->setSlideFriction(0);
    scroll_->setSlideCoefficient(0);
    scroll_->setBounceEnabled(!loop_);
    index_ = 0;
    startUpdate();
}

// Turning pages
// ----------------------------------------------------------------------------------------------------

size_t GXPager::getRegulatedPageIndex(int index) const
{
    const int pages = pageCount();
    return pages == 0 ? 0 : static_cast<size_t>(((index % pages) + pages) % pages);
}

bool GXPager::setPageIndex(int target, bool animated)
{
    if (dragging_ || isMoving() || items_.empty()) return false;
    const int old = index_;
    index_ = static_cast<int>(getRegulatedPageIndex(target));
    if (loop_) {
        const int onward = index_ - static_cast<int>(getRegulatedPageIndex(old));
        const int otherWay = onward > 0 ? onward - pageCount() : onward + pageCount();
        index_ = old + (std::abs(otherWay) < std::abs(onward) ? otherWay : onward);
    }
    if (loop_ && mode_ == kHorizontalList) relocateForLoop(scroll_->getScrollOffsetX());
    setShowItem(getPageIndex(), animated);
    raiseIndexChangedEvent(old, index_);
    return true;
}

void GXPager::raiseIndexChangedEvent(int oldIndex, int newIndex)
{
    const size_t from = getRegulatedPageIndex(oldIndex), to = getRegulatedPageIndex(newIndex);
    if (from == to) return;
    listeners_.each([&](GXListViewEventListener& listener) {
        if (auto* pagerListener = dynamic_cast<GXPagerEventListener*>(&listener))
            pagerListener->pageIndexChanged(this, from, to);
    });
}

void GXPager::resetLoopPagerIndex()
{
    if (items_.empty()) return;
    initNodePoints();
    index_ = static_cast<int>(getPageIndex());
    setShowItem(getPageIndex(), false);
}

// The ring of pages
// ----------------------------------------------------------------------------------------------------

void GXPager::update(float)
{
    if (!loop_ || items_.empty()) return;
    const float offset = -scroll_->getContainer()->position().x;
    if (std::abs(offset - relocatedAt_) < 1e-5f) return;
    relocateForLoop(offset);
}

void GXPager::relocateForLoop(float offset)
{
    relocatedAt_ = offset;
    const float pitch = items_.front().node->bounds().width + static_cast<float>(intervalH_);
    const float ring = pitch * static_cast<float>(items_.size());
    for (size_t i = 0; i < items_.size(); ++i) {
        const float plain = margins_.left + pitch * static_cast<float>(i);
        const float corner = plain + ring * std::round((offset - plain) / ring);
        engine::Node* page = items_[i].node;
        page->setPosition(page->position().x + corner - items_[i].corner.x, page->position().y);
        items_[i].corner.x = corner;
    }
}

// The finger
// ----------------------------------------------------------------------------------------------------

void GXPager::scrollViewTouchBegan(Touch* touch)
{
    scroll_->endMove(); // who turns several pages quickly doesn't wait for the last one to stand
    GXListView::scrollViewTouchBegan(touch);
    ignoresTouch_ = false;
}

void GXPager::scrollViewTouchMoved(Touch* touch)
{
    if (ignoresTouch_) return;
    dragging_ = true;
    GXListView::scrollViewTouchMoved(touch);
}

void GXPager::snapBack()
{
    dragging_ = false;
    ignoresTouch_ = true;
    setPageIndex(index_, true);
}

void GXPager::scrollViewTouchCancelled(Touch* touch)
{
    GXListView::scrollViewTouchCancelled(touch);
    snapBack();
}

void GXPager::scrollViewTouchForceCancelled()
{
    GXListView::scrollViewTouchForceCancelled();
    snapBack();
}

void GXPager::scrollViewTouchEnded(Touch* touch)
{
    dragging_ = false;
    if (ignoresTouch_) return;
    const int shown = index_, target = turnedIndex(touch);
    GXListView::scrollViewTouchEnded(touch);
    const bool isTurnedByListener = index_ != shown;
    if (!items_.empty() && !isTurnedByListener) setPageIndex(target, true);
}

int GXPager::turnedIndex(Touch* touch)
{
    if (!scrollViewTouchWillMove(touch)) return index_;
    const Point way = touch->location() - touchStart();
    const bool horizontal = mode_ == kHorizontalList;
    const float onward = horizontal ? -way.x : way.y;
    const float page = horizontal ? contentSize().width : contentSize().height;
    if (std::abs(onward) <= page / 3) return index_;
    if (onward > 0) return loop_ || index_ < pageCount() - 1 ? index_ + 1 : index_;
    return loop_ || index_ > 0 ? index_ - 1 : index_;
}
