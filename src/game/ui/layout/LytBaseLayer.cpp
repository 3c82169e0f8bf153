/*
 * Loads a layout, keeps it as a child and dresses the labels and buttons that a subclass lists by
 * tag. Until initialize has succeeded, the lookups give null. A tap comes from the layout to this
 * layer as its listener, and goes on to the delegate.
 */
#include "game/ui/layout/LytBaseLayer.h"

#include "game/core/sound/SoundManager.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layout/KemoMenuItemImage.h"
#include "game/ui/layout/LytUtil.h"

using namespace engine;

LytCustomLayer* LytBaseLayer::initialize(const std::string& file)
{
    layout_ = LytUtil::loadCustomLayerFromLyt(file);
    if (!layout_) return nullptr;
    setContentSize(layout_->contentSize());
    // A listed tag without a matching label is passed over, and so is one without a button below.
    for (int tag : setupLabelTagList())
        if (KemoLabelTTF* label = getLabelByTag(tag)) label->setStroke(kBlack, KemoLabelTTF::kStrokeSize);
    for (int tag : setupButtonTagList())
        if (auto* button = find<KemoMenuItemImage>(tag)) button->initSelectedImage();
    layout_->setListener(this);
    addChild(layout_);
    return layout_;
}

Sprite* LytBaseLayer::clearPlace(int tag)
{
    Sprite* place = getSpriteByTag(tag);
    if (place) place->setOpacity(0);
    return place;
}

Ref<MenuItemSpriteButton> LytBaseLayer::setupMenuItemSpriteButton(const Callback& tapped, int tag, int newTag)
{
    const Ref<Sprite> sprite = getSpriteByTag(tag);
    if (!sprite) return nullptr;
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(Sprite::create(sprite->frame()), tapped);
    button->setAnchor(sprite->anchor());
    // The sprite's place is in its parent's space, so that space has to match this layer's.
    button->setPosition(sprite->position());
    button->setTag(newTag);
    sprite->remove();
    // The button goes into this layer, not the layout, so getNodeByTag doesn't find its new tag;
    // the caller should use the returned one.
    addChild(MenuSpriteButtonKemo::create({button}));
    return button;
}

void LytBaseLayer::callbackButtonPressdLyt(int tag)
{
    if (!delegate_ || !layout_) return;
    SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    delegate_->callbackButtonPressdLyt(tag, getNodeByTag(tag));
}
