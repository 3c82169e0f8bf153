// Actions that change a node's place and shape.

#include "engine/action/actions.h"
#include "engine/action/running_actions.h"
#include "engine/action/tween.h"

#include <cmath>
#include <cstdlib>

namespace engine {

namespace {

/// From -1 to 1, out of the common source, which the game seeds.
float randomSwing()
{
    return static_cast<float>(std::rand()) / static_cast<float>(RAND_MAX) * 2 - 1;
}

} // namespace

Ref<Action> moveTo(float seconds, Point to)
{
    return tween(seconds, [to](Node& node) {
        return [&node, from = node.position(), to](float p) { node.setPosition(between(from, to, p)); };
    });
}

Ref<Action> moveBy(float seconds, Point delta)
{
    return tween(seconds, [delta](Node& node) {
        // Each step counts from the place at the start, not from the last step, so rounding
        // doesn't pile up. Two such moves on one node at once don't add up: the later write wins.
        return [&node, from = node.position(), delta](float p) { node.setPosition(from + delta * p); };
    });
}

Ref<Action> jumpBy(float seconds, Point delta, float height, int count)
{
    return tween(seconds, [=](Node& node) {
        return [=, &node, from = node.position()](float p) {
            const float way = p * static_cast<float>(count);
            // How far the current jump has come. With count 2 and p 0.25, way and f are both 0.5,
            // so the lift is 4 * height * 0.25, the full height. At p 1, f is 0 and the node lands
            // on from + delta.
            const float f = way - std::floor(way);
            node.setPosition(from + delta * p + Point{0, 4 * height * f * (1 - f)});
        };
    });
}

Ref<Action> scaleTo(float seconds, float scale)
{
    return scaleTo(seconds, scale, scale);
}

Ref<Action> scaleTo(float seconds, float x, float y)
{
    return tween(seconds, [to = Point{x, y}](Node& node) {
        return [&node, from = Point{node.scaleX(), node.scaleY()}, to](float p) {
            const Point scale = between(from, to, p);
            node.setScale(scale.x, scale.y);
        };
    });
}

Ref<Action> rotateTo(float seconds, float degrees)
{
    return tween(seconds, [degrees](Node& node) {
        const float from = node.rotation();
        // From 350 to 10 degrees the difference is -340, which becomes 20, so the node turns on
        // through 360. The last step then sets 10 itself rather than 370.
        const float way = std::remainder(degrees - from, 360.0f); // the short one
        return [&node, from, way, degrees](float p) { node.setRotation(p == 1 ? degrees : from + way * p); };
    });
}

Ref<Action> rotateBy(float seconds, float degrees)
{
    return tween(seconds, [degrees](Node& node) {
        return [&node, from = node.rotation(), degrees](float p) { node.setRotation(from + degrees * p); };
    });
}

Ref<Action> shake(float seconds, float range)
{
    return tween(seconds, [range](Node& node) {
        return [&node, range](float p) {
            // At p 1 no new offset is set, so the last step leaves the node at its place.
            if (p < 1) RunningActions::get().shake(node, Point{randomSwing(), randomSwing()} * range);
        };
    });
}

} // namespace engine
