/*
 * Puts one player in the middle of a layer; show locks touches, and the player's end callback
 * unlocks them, calls the target and removes the layer.
 */
#include "framework/animation/SSPlayLayer.h"

#include "engine/base/callback.h"

engine::Ref<SSPlayLayer> SSPlayLayer::create(const std::string& path, int loop,
                                             const GXSSTextureChangeDataKemo* change)
{
    auto layer = create();
    auto player = GXSSPlayerKemo::create(path, loop, change);
    player->setPosition(layer->contentSize().width / 2, layer->contentSize().height / 2);
    player->setCallbackForEndOfAnimation(engine::bind(layer.get(), &SSPlayLayer::didFinishAnimationCallback));
    layer->addChild(player);
    return layer;
}

void SSPlayLayer::show(engine::Node* parent, int z, int tag)
{
    touchStates_.beginInteractionExclusiveControl(true, kStaysTouchable, parent);
    parent->addChild(this, z, tag);
}

void SSPlayLayer::didFinishAnimationCallback()
{
    // The lock ends before the target is called, so the target already finds touches as they were.
    touchStates_.endInteractionExclusiveControl();
    finished_(this);
    remove();
}
