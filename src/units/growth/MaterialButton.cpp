/*
 * Builds one node out of a picture button and two amounts, needed and owned. The node's origin is
 * the button's middle, and the offsets in `Looks` count down from there.
 */
#include "units/growth/MaterialButton.h"

#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "units/sprite/UnitLooks.h"

using namespace engine;

namespace {

// `below` is a distance downwards, so it's negated: 35 puts the label at y -35.
KemoLabelTTF* addAmount(Node* button, const std::string& textKey, int32_t amount, float size, float below)
{
    const std::string text = fill(commonText(textKey), {amount});
    return put(button, KemoLabelTTF::create(text, {.size = size}), {0, -below});
}

} // namespace

Ref<Node> MaterialButton::create(const GrowthMaterial& material, const Looks& looks, const Callback& tapped)
{
    const Ref<Node> whole = Node::create();
    const Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create(ColorBlendSpriteKemo::create(material.item.picture), tapped);
    button->setAnimKind(MenuItemSpriteButton::AnimKind::WhiteFlash);
    // Only the button is scaled. The amounts hang on `whole`, so their size and distances stay as
    // `looks` gives them.
    button->setScale(looks.scale);
    whole->addChild(MenuSpriteButtonKemo::create({button}));

    // "limit_item", for example, leads to "limit_item_need_amount" and "limit_item_has_amount".
    const std::string key = looks.texts;
    addAmount(whole, key + "_need_amount", material.needed, looks.textSize, looks.neededBelow);
    KemoLabelTTF* owned =
        addAmount(whole, key + "_has_amount", material.item.quantity, looks.textSize, looks.ownedBelow);
    if (!material.isEnough()) UnitLooks::warn(owned);
    return whole;
}
