#include "game/ui/animation/Actions.h"

#include "engine/action/tween.h"

#include <algorithm>
#include <cmath>

using namespace engine;

ActionVibration::ActionVibration(float seconds, Point origin, Point amplitude, int period)
    : IntervalAction(seconds), origin_(origin), amplitude_(amplitude), period_(std::max(1, period))
{
}

void ActionVibration::onStep(float p)
{
    if (p == 1) return node()->setPosition(origin_);
    const long frame = std::lround(elapsed() * 60);
    const bool isOtherSide = frame / period_ % 2 == 1;
    node()->setPosition(isOtherSide ? origin_ - amplitude_ : origin_ + amplitude_);
}

Ref<Action> NyScaleToX::create(float seconds, float scale)
{
    return tween(seconds, [scale](Node& node) {
        return [&node, from = node.scaleX(), scale](float p) { node.setScaleX(between(from, scale, p)); };
    });
}

Ref<Action> NySizeTo::create(float seconds, float width, float height)
{
    return tween(seconds, [=](Node& node) {
        return [=, &node, from = node.contentSize()](float p) {
            node.setContentSize({between(from.width, width, p), between(from.height, height, p)});
        };
    });
}
