// Actions that change how a node looks.

#include "engine/action/actions.h"
#include "engine/action/tween.h"
#include "engine/sprite/progress_bar.h"

#include <cmath>

namespace engine {

namespace {

constexpr float kFull = 255;

int rounded(float value)
{
    // Rounds to the nearest whole number, where a plain cast would cut off: 127.5 becomes 128, not
    // 127.
    return static_cast<int>(std::lround(value));
}

/// A fade between fixed ends.
Ref<IntervalAction> fade(float seconds, float from, float to)
{
    return tween(seconds, [from, to](Node& node) {
        return [&node, from, to](float p) { node.setOpacity(rounded(between(from, to, p))); };
    });
}

constexpr float kFullBar = 100;

auto progress(ProgressBar* bar, float from, float to)
{
    return [=](float p) {
        // On a node that isn't a progress bar the action still takes its time but changes nothing.
        if (bar) bar->setPercent(between(from, to, p));
    };
}

int channelBetween(uint8_t from, uint8_t to, float p)
{
    return rounded(between<float>(from, to, p));
}

} // namespace

Ref<Action> fadeIn(float seconds)
{
    return fade(seconds, 0, kFull);
}

Ref<Action> fadeOut(float seconds)
{
    return fade(seconds, kFull, 0);
}

Ref<Action> fadeTo(float seconds, int opacity)
{
    return tween(seconds, [opacity](Node& node) {
        // The opacity is read when the tween calls the outer function with its node, not when
        // fadeTo is called. After a step that changes the opacity, the fade therefore begins at
        // the new value.
        return [&node, from = node.opacity(), opacity](float p) {
            node.setOpacity(
                rounded(between<float>(static_cast<float>(from), static_cast<float>(opacity), p)));
        };
    });
}

Ref<Action> tintTo(float seconds, Colour to)
{
    return tween(seconds, [to](Node& node) {
        return [&node, from = node.colour(), to](float p) {
            node.setColour({channelBetween(from.r, to.r, p), channelBetween(from.g, to.g, p),
                            channelBetween(from.b, to.b, p)});
        };
    });
}

Ref<Action> blink(float seconds, int count)
{
    return tween(seconds, [count](Node& node) {
        return [&node, count, before = node.isVisible()](float p) {
            const float slice = p * static_cast<float>(count);
            // Each slice hides the node in its first half and shows it in the second: with a count
            // of 2, it is hidden up to 0.25 and again from 0.5 to 0.75. At 1 the slice would begin
            // anew and hide it, so the visibility from before is put back instead.
            node.setVisible(p == 1 ? before : slice - std::floor(slice) >= 0.5f);
        };
    });
}

Ref<Action> progressTo(float seconds, float percent)
{
    return tween(seconds, [percent](Node& node) {
        auto* bar = as<ProgressBar>(&node);
        const float now = bar ? bar->percent() : 0;
        // Only a bar at exactly 100 starts over; one at 99.5 goes on from there.
        return progress(bar, now == kFullBar ? 0 : now, percent);
    });
}

Ref<Action> progressFromTo(float seconds, float from, float to)
{
    return tween(seconds, [from, to](Node& node) { return progress(as<ProgressBar>(&node), from, to); });
}

Ref<Action> animate(std::vector<Frame> frames, float secondsEach)
{
    const float seconds = secondsEach * static_cast<float>(frames.size());
    // The step functions share one list, so copying them doesn't copy the frames.
    const auto shared = std::make_shared<const std::vector<Frame>>(std::move(frames));
    return tween(seconds, [shared](Node& node) {
        return [sprite = as<Sprite>(&node), shared](float p) {
            // An empty list must stop here, or size() - 1 below would wrap around to a huge index.
            if (!sprite || shared->empty()) return;
            // A hair more, so that a frame whose time has come isn't missed by a rounding.
            const float place = p * static_cast<float>(shared->size()) + 0.001f;
            const size_t last = shared->size() - 1;
            // With 4 frames, a progress of 0.5 gives 2.001 and so index 2, while 1 gives 4.001 and
            // is held at 3. Easings may go below 0, which has to be caught before the cast to an
            // unsigned type.
            const Frame& frame = (*shared)[std::min(static_cast<size_t>(std::max(place, 0.0f)), last)];
            if (sprite->frame() != frame) sprite->setFrame(frame);
        };
    });
}

} // namespace engine
