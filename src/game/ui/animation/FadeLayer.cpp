#include "game/ui/animation/FadeLayer.h"

#include "engine/action/actions.h"

using namespace engine;

namespace {
constexpr int kFadeTag = 0;
}

Ref<FadeLayer> FadeLayer::create(Colour colour, int opacity)
{
    Ref<FadeLayer> layer = make<FadeLayer>();
    layer->setColour(colour);
    layer->setOpacity(opacity);
    return layer;
}

void FadeLayer::fade(const std::vector<Ref<Action>>& steps)
{
    setVisible(true);
    run(sequence(steps), kFadeTag);
}

void FadeLayer::start(const Callback& done)
{
    fade({fadeOut(seconds_), call(done)});
}

void FadeLayer::end(const Callback& done)
{
    fade({fadeIn(seconds_), call(done)});
}

void FadeLayer::startEnd(const Callback& between)
{
    fade({fadeOut(seconds_), call(between), fadeIn(seconds_)});
}

void FadeLayer::endStart(const Callback& between)
{
    fade({fadeIn(seconds_), call(between), fadeOut(seconds_)});
}

bool FadeLayer::isStop()
{
    if (isRunning(kFadeTag)) return false;
    setVisible(false);
    return true;
}
