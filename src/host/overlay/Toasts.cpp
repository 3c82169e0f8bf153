#include "host/overlay/Toasts.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/sprite/nine_slice.h"
#include "engine/text/fonts.h"
#include "engine/text/label.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace host {

namespace {

constexpr float kShortSeconds = 2, kLongSeconds = 3.5f, kFadeSeconds = 0.15f;
constexpr float kFontSize = 12, kWidest = 260, kFootY = 96;
constexpr float kRadius = 14;
constexpr Size kMargins{28, 14};

/// A dark disc with a light edge, whose middle is stretched. The shell brings no pictures.
Ref<Node> plate(Size size)
{
    constexpr int kSide = static_cast<int>(4 * kRadius) + 2; // pixels
    Bytes pixels;
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            const float inside = kSide / 2.0f - std::hypot(x + 0.5f - kSide / 2.0f, y + 0.5f - kSide / 2.0f);
            const auto grey = static_cast<uint8_t>(std::lerp(190, 36, std::clamp(inside - 2, 0.0f, 1.0f)));
            pixels.insert(pixels.end(),
                          {grey, grey, grey, static_cast<uint8_t>(240 * std::clamp(inside, 0.0f, 1.0f))});
        }
    }
    Ref<NineSlice> plate = NineSlice::create(Frame(Texture::create({kSide, kSide, std::move(pixels)})),
                                             {kRadius, kRadius, 1, 1});
    plate->setContentSize(size);
    return plate;
}

} // namespace

void Toasts::add(Toast toast)
{
    waiting_.push_back(std::move(toast));
    if (waiting_.size() == 1) showFirst();
}

void Toasts::showFirst()
{
    const Toast& toast = waiting_.front();
    const bool wraps = Fonts::measure(toast.text, "", kFontSize).width > kWidest;
    Ref<Label> text = Label::create(toast.text, "", kFontSize, {wraps ? kWidest : 0, 0});
    const Size size{text->contentSize().width + kMargins.width, text->contentSize().height + kMargins.height};
    text->setPosition(size.width / 2, size.height / 2);

    Ref<Node> ground = plate(size);
    ground->addChild(text);
    ground->setPosition(toast.inMiddle ? View::kCentre : Point{View::kCentre.x, kFootY});
    ground->setDimsChildren(true);
    ground->setOpacity(0);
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
