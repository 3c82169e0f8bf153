/*
 * Shows queued messages one at a time. The front of `waiting_` stays in the queue while its plate
 * is up, so `add` starts a toast only when it's alone there. After that the plate's own actions
 * drive the queue through `next`.
 */
#include "host/overlay/Toasts.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/text/fonts.h"
#include "engine/text/label.h"
#include "host/overlay/plate.h"

using namespace engine;

namespace host {

namespace {

constexpr float kShortSeconds = 2, kLongSeconds = 3.5f, kFadeSeconds = 0.15f;
constexpr float kFontSize = 12, kWidest = 260;
constexpr float kTitleY = 425; // over a screen's title nothing is to be tapped
constexpr Size kMargins{28, 14};
constexpr Colour kGround{36, 36, 36}, kEdge{190, 190, 190};

} // namespace

void Toasts::add(Toast toast)
{
    waiting_.push_back(std::move(toast));
    if (waiting_.size() == 1) showFirst();
}

void Toasts::showFirst()
{
    const Toast& toast = waiting_.front();
    // Measured unwrapped first: a text 100 wide gets a plate of 128, and only one wider than 260
    // is wrapped.
    const bool wraps = Fonts::measure(toast.text, "", kFontSize).width > kWidest;
    Ref<Label> text = Label::create(toast.text, "", kFontSize, {wraps ? kWidest : 0, 0});
    const Size size{text->contentSize().width + kMargins.width, text->contentSize().height + kMargins.height};
    text->setPosition(size.width / 2, size.height / 2);

    Ref<Node> ground = plate(size, kGround, kEdge, 240);
    ground->addChild(text);
    ground->setPosition(toast.inMiddle ? View::kCentre : Point{View::kCentre.x, kTitleY});
    // Lets the text fade with its plate.
    ground->setDimsChildren(true);
    ground->setOpacity(0);
    // A long toast takes 3.8 seconds with both fades. `next` starts the following one once this
    // has faded out.
    ground->run(sequence({fadeIn(kFadeSeconds), delay(toast.isLong ? kLongSeconds : kShortSeconds),
                          fadeOut(kFadeSeconds), call(bind(this, &Toasts::next)), removeSelf()}));
    addChild(ground);
}

void Toasts::next()
{
    waiting_.pop_front();
    if (!waiting_.empty()) showFirst();
}

} // namespace host
