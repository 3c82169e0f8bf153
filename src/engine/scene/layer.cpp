/*
 * Holds a layer's touch settings and passes on to the `TouchRouter` what affects it: lost touches,
 * a new priority, entering and leaving the stage. `ColorLayer` adds a filled rectangle.
 */
#include "engine/scene/layer.h"

#include "engine/director/view.h"
#include "engine/input/touch_router.h"
#include "engine/render/renderer.h"

namespace engine {

Layer::Layer()
{
    setContentSize(View::kDesign);
    setAnchor(0.5f, 0.5f);
    setCornerPlaced(true);
}

void Layer::setTouchable(bool touchable)
{
    if (touchable == touchable_) return;
    touchable_ = touchable;
    // Only switching off has touches to let go of.
    if (!touchable) dropTouches();
}

void Layer::setTouchMode(TouchMode mode)
{
    if (mode == touchMode_) return;
    touchMode_ = mode;
    dropTouches(); // it would hear of them through functions that never heard of their beginning
}

void Layer::setTouchPriority(int priority)
{
    if (priority == touchPriority_) return;
    touchPriority_ = priority;
    TouchRouter::get().reorder();
}

void Layer::dropTouches()
{
    TouchRouter::get().drop(*this);
}

void Layer::stageEntered(bool uncovered)
{
    static uint64_t last = 0;
    // One count serves all layers. If A entered as 1 and B as 2, A is still 1 when its scene is
    // uncovered, so it doesn't overtake B.
    if (!uncovered) stageOrder_ = ++last;
    TouchRouter::get().entered(*this);
}

void Layer::stageLeft()
{
    TouchRouter::get().left(*this);
}

ColorLayer::ColorLayer()
{
    setColour(kBlack);
    setOpacity(0);
}

Ref<ColorLayer> ColorLayer::create(Colour colour, int opacity)
{
    return create(colour, opacity, View::kDesign);
}

Ref<ColorLayer> ColorLayer::create(Colour colour, int opacity, Size size)
{
    Ref<ColorLayer> layer = create();
    layer->setColour(colour);
    layer->setOpacity(opacity);
    layer->setContentSize(size);
    return layer;
}

void ColorLayer::draw(Renderer& renderer)
{
    // The rectangle starts at the layer's own origin; at opacity 0 the renderer isn't called at
    // all.
    if (drawnOpacity() > 0) renderer.rect({{}, contentSize()}, drawnColour(), drawnOpacity());
}

} // namespace engine
