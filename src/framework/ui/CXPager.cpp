/*
 * Turns pages by steering a list view to one index at a time. The pager hears the list's item
 * events, which it hands on to its own listeners, and the scroll view's touches. Where and when a
 * touch begins is noted, and weighed when it ends to choose a page. The index changes only in
 * setIndex(), which needs the list made by init().
 */
#include "framework/ui/CXPager.h"

#include "engine/director/director.h"

namespace gorvanApp::ui {

using engine::Ref;
using engine::Touch;

namespace {

constexpr int kFlickFrames = 14;    // a touch as short as this is a flick,
constexpr float kFlickEase = 10.0f; // and needs so much less way

} // namespace

bool CXPager::init()
{
    list_ = createListView(contentSize(), loop_);
    if (!Layer::init() || !list_) return false;
    list_->getScrollView()->setSlideCoefficient(0); // pages never come to rest between two places
    list_->registerEventListener(this);
    list_->getScrollView()->registerEventHandler(this);
    addChild(list_);
    return true;
}

bool CXPager::addItem(const Ref<CXListViewItem>& item)
{
    if (!list_->addItem(item)) return false;
    // Shows the present page again without animation, so that the new item doesn't shift it. The
    // index stays the same, so no listener is told.
    setIndex(index_, false);
    return true;
}

bool CXPager::addItem(const Ref<engine::Node>& node)
{
    return addItem(CXListViewItem::create(node));
}

bool CXPager::setIndex(int index, bool animated)
{
    // The sign is checked before the cast, which would turn -1 into a huge index. When the list
    // refuses, index_ stays and nobody is told.
    if (index < 0 || !list_->showItem(static_cast<size_t>(index), animated)) return false;
    const int old = std::exchange(index_, index);
    // The same index is still shown, which is how a cancelled touch snaps back, but it's no change
    // to tell of.
    if (old != index) {
        listeners_.each([&](CXPagerEventListener& listener) {
            listener.pageIndexChanged(this, static_cast<size_t>(old), static_cast<size_t>(index));
        });
    }
    return true;
}

void CXPager::scrollViewTouchBegan(Touch* touch)
{
    touchStart_ = touch->start();
    touchFrame_ = engine::Director::get().frame();
}

int CXPager::framesSinceTouchBegan() const
{
    return static_cast<int>(engine::Director::get().frame() - touchFrame_);
}

void CXPager::listViewDidScroll(CXListView* list, CXScrollView* view)
{
    listeners_.each([&](auto& listener) { listener.listViewDidScroll(list, view); });
}

void CXPager::itemTouchBegan(CXListView* list, CXListViewEventArgs* args)
{
    listeners_.each([&](auto& listener) { listener.itemTouchBegan(list, args); });
}

bool CXPager::itemTouchWillMove(CXListView* list, CXListViewEventArgs* args)
{
    return listeners_.all([&](auto& listener) { return listener.itemTouchWillMove(list, args); });
}

void CXPager::itemTouchMoved(CXListView* list, CXListViewEventArgs* args)
{
    listeners_.each([&](auto& listener) { listener.itemTouchMoved(list, args); });
}

void CXPager::itemTouchCancelled(CXListView* list, CXListViewEventArgs* args)
{
    listeners_.each([&](auto& listener) { listener.itemTouchCancelled(list, args); });
}

void CXPager::itemTouchEnded(CXListView* list, CXListViewEventArgs* args)
{
    listeners_.each([&](auto& listener) { listener.itemTouchEnded(list, args); });
}

void CXPager::itemTouchSelected(CXListView* list, CXListViewEventArgs* args)
{
    listeners_.each([&](auto& listener) { listener.itemTouchSelected(list, args); });
}

void CXPager::itemLongTouched(CXListView* list, CXListViewEventArgs* args)
{
    listeners_.each([&](auto& listener) { listener.itemLongTouched(list, args); });
}

Ref<CXHorizontalPager> CXHorizontalPager::create(engine::Size size, bool loop)
{
    return engine::make<CXHorizontalPager>(size, loop);
}

Ref<CXListView> CXHorizontalPager::createListView(engine::Size size, bool loop)
{
    return CXHorizontalListView::create(size, loop);
}

void CXHorizontalPager::scrollViewTouchEnded(Touch* touch)
{
    const int pages = pageCount();
    // Without pages the remainder below would divide by zero.
    if (pages == 0 || (isLooping() && pages <= 2 && getListView()->isMoving())) return;

    // At a width of 600 and a share of 0.3 the finger must go more than 180, or 18 in a flick.
    float threshold = contentSize().width * getNextIndexLengthPer();
    if (framesSinceTouchBegan() <= kFlickFrames) threshold /= kFlickEase;
    const float way = touch->location().x - touchStart().x;
    // A finger going right pulls the previous page in, hence -1 for a positive way.
    const int step = !doFlickPaging() ? 0 : way > threshold ? -1 : way < -threshold ? 1 : 0;
    const int target = getIndex() + step;
    // Adding pages keeps the remainder from going negative: of 5 pages, -1 becomes 4 and 5 becomes
    // 0. A step of 0 still snaps the page back.
    setIndex(isLooping() ? (target + pages) % pages : std::clamp(target, 0, pages - 1), true);
}

} // namespace gorvanApp::ui
