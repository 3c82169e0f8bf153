#pragma once

#include "engine/action/action.h"
#include "engine/base/callback.h"

#include <vector>

namespace engine {

struct Frame; // a texture with a rectangle: see sprite/sprite.h

// All that a node can do by itself:
//
//     popup->run(sequence({
//         eased(scaleTo(0.2f, 1.1f), easeOut(2)),
//         scaleTo(0.1f, 1.0f),
//         call(bind(this, &Gate::opened)),
//     }));
//
// Times are seconds. `To` ends at a value, `By` changes it by one. Of two actions that set the same value,
// the one that was started later decides.

// Place and shape
Ref<Action> moveTo(float seconds, Point to);
Ref<Action> moveBy(float seconds, Point delta);
/// Moves by `delta` in `count` jumps.
Ref<Action> jumpBy(float seconds, Point delta, float height, int count = 1);
Ref<Action> scaleTo(float seconds, float scale);
Ref<Action> scaleTo(float seconds, float x, float y);
/// Turns the short way round.
Ref<Action> rotateTo(float seconds, float degrees);
Ref<Action> rotateBy(float seconds, float degrees);
/// Draws the node up to `range` points off, at random. Its position doesn't change.
Ref<Action> shake(float seconds, float range);

// Looks
/// Always from 0 to 255, whatever the opacity before.
Ref<Action> fadeIn(float seconds);
/// Always from 255 to 0, whatever the opacity before.
Ref<Action> fadeOut(float seconds);
Ref<Action> fadeTo(float seconds, int opacity);
Ref<Action> tintTo(float seconds, Colour colour);
/// Hides and shows the node `count` times.
Ref<Action> blink(float seconds, int count);
/// For progress bars. From 0 when the bar stands at 100.
Ref<Action> progressTo(float seconds, float percent);
Ref<Action> progressFromTo(float seconds, float from, float to);
/// For sprites: shows each frame for `secondsEach`. The last one stays.
Ref<Action> animate(std::vector<Frame> frames, float secondsEach);

// At once
Ref<Action> show();
Ref<Action> hide();
Ref<Action> place(Point position);
/// The sender is the node.
Ref<Action> call(Callback callback);
Ref<Action> removeSelf();

// Time and order. Null members are left out.
Ref<Action> delay(float seconds);
Ref<Action> sequence(std::vector<Ref<Action>> steps);
/// Lasts as long as its longest member.
Ref<Action> together(std::vector<Ref<Action>> members);
Ref<Action> repeat(const Ref<Action>& action, int times);
Ref<Action> forever(const Ref<Action>& action);
/// A sequence or other group is eased as a whole; its time then never runs backwards, nor beyond its end.
Ref<Action> eased(const Ref<Action>& action, Easing easing);
/// Runs `action` on another node, which it keeps alive and which may be off stage.
Ref<Action> onNode(const Ref<Node>& node, const Ref<Action>& action);

} // namespace engine
