/*
 * Claims the touches that begin within its bounds, so that they go no further.
 */
#include "game/ui/layer/TouchInterceptLayer.h"

#include "game/ui/bar/BarPriority.h"

using namespace engine;

bool TouchInterceptLayer::init()
{
    setTouchMode(TouchMode::Single);
    setTouchPriority(kPriority);
    setTouchable(true);
    return Layer::init();
}

void TouchInterceptLayer::sneakInView(Node* node, int priority)
{
    setTouchPriority(priority);
    // The size is taken once: a node that grows later isn't covered fully.
    setContentSize(node->contentSize());
    setAnchor(0, 0);
    setPosition(0, 0);
    node->addChild(this);
}

void TouchInterceptLayer::cover(Node* ground)
{
    create()->sneakInView(ground, BarPriority::kGround);
}

bool TouchInterceptLayer::touchBegan(Touch* touch)
{
    // The bounds are in the parent's space, so the touch is brought there first.
    return bounds().contains(parent()->toLocal(touch->location()));
}
