#include "framework/ui/ScrollBarDirector.h"

#include "engine/action/actions.h"

using namespace engine;

namespace {

constexpr float kTrackLength = 287; // of the popups that have this bar
constexpr float kFirstFadeSeconds = 1.5f;
constexpr float kFadeSeconds = 0.2f;

} // namespace

ScrollBarDirector::~ScrollBarDirector()
{
    if (view_) view_->unregisterEventHandler(this);
}

void ScrollBarDirector::setupScrollBar(GXScrollView* view)
{
    view->addChild(makeScrollBar(view));
}

Ref<GXScrollBar> ScrollBarDirector::makeScrollBar(GXScrollView* view)
{
    view_ = view;
    Ref<GXScrollBar> bar = GXScrollBar::create(view);
    pieces_ = {Sprite::createOrEmpty("cmn_popup_scrollbar_top.png"),
               Sprite::createOrEmpty("cmn_popup_scrollbar_middle.png"),
               Sprite::createOrEmpty("cmn_popup_scrollbar_bottom.png")};
    auto& [top, middle, bottom] = pieces_;

    // The longer the content, the shorter the middle.
    const float length = view->getContainer()->contentSize().height;
    const float stretch = kTrackLength / length;
    const float middleLength = stretch * middle->contentSize().height;
    const float capLength = top->contentSize().height;
    top->setAnchor(0.5f, 1);
    middle->setScaleY(stretch);
    middle->setPosition(0, -(middleLength / 2 + capLength));
    bottom->setAnchor(0.5f, 1);
    bottom->setPosition(0, -(middleLength + capLength));
    for (const Ref<Sprite>& piece : pieces_)
        bar->addChild(piece);
    fade(0, kFirstFadeSeconds);
    bar->setVisible(length > view->contentSize().height);
    bar->setPointX(view->contentSize().width - 3);
    bar->setBottomMargin(middleLength + 2 * capLength);
    bar->scrollViewDidScroll(view);
    return bar;
}

void ScrollBarDirector::fade(int opacity, float seconds)
{
    for (const Ref<Sprite>& piece : pieces_) {
        if (!piece) continue;
        piece->stopActions();
        piece->run(fadeTo(seconds, opacity));
    }
}

void ScrollBarDirector::fadeOut()
{
    fade(0, kFadeSeconds);
    scrolled_ = shownOnMove_ = sliding_ = false;
}

void ScrollBarDirector::scrollViewTouchBegan(Touch*)
{
    fade(255, kFadeSeconds);
}

void ScrollBarDirector::scrollViewTouchMoved(Touch*)
{
    if (sliding_ || shownOnMove_) return;
    fade(255, kFadeSeconds);
    shownOnMove_ = true;
}

void ScrollBarDirector::scrollViewTouchEnded(Touch*)
{
    if (!sliding_) fadeOut();
}

void ScrollBarDirector::scrollViewSlideBegan(GXScrollView*)
{
    fade(255, kFadeSeconds);
    sliding_ = true;
}

void ScrollBarDirector::scrollViewSlideEnded(GXScrollView*)
{
    if (scrolled_) fadeOut();
}
