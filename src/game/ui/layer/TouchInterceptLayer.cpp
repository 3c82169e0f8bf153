#include "game/ui/layer/TouchInterceptLayer.h"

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
    setContentSize(node->contentSize());
    setAnchor(0, 0);
    setPosition(0, 0);
    node->addChild(this);
}

bool TouchInterceptLayer::touchBegan(Touch* touch)
{
    return bounds().contains(parent()->toLocal(touch->location()));
}
