/*
 * Layers a unit's full-length art between its coin and its rarity frame, with file names built
 * from the unit's own record. Rarity goes into each name but the art's, as a lower-case string
 * filled into a pattern. showFrame just sets a flag, so it has to be called before getThumbnail,
 * which reads it.
 */
#include "units/sprite/UnitSpriteCreaterLarge.h"

#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

UnitSpriteCreaterLarge::UnitSpriteCreaterLarge(const CardInfo& card) : unit_(UnitSpriteCreater(card).cardInfo)
{
}

UnitSpriteCreaterLarge& UnitSpriteCreaterLarge::showFrame()
{
    showsFrame_ = true;
    return *this;
}

Ref<Sprite> UnitSpriteCreaterLarge::getThumbnail() const
{
    const Ref<Sprite> art = Sprite::create(getCharacterImageFineName());
    if (!art) return nullptr;
    Ref<Sprite> picture = Sprite::create();
    picture->setContentSize(art->contentSize());
    put(picture, art, middleOf(art), Anchor::kCentre, 1);
    if (showsFrame_) {
        // Coin and frame stand on the art's lower edge, halfway across; the orders 0, 1 and 2 put
        // the coin behind the art and the frame before it.
        const Point foot{middleOf(art).x, 0};
        put(picture, getCoinImageFileName(), foot, Anchor::kFoot, 0);
        put(picture, getRarityFrameImageFileName(), foot, Anchor::kFoot, 2);
    }
    return picture;
}

Ref<Sprite> UnitSpriteCreaterLarge::getBackGround() const
{
    return Sprite::createOrEmpty(withRarity("unit_bg_%s.png"));
}

std::string UnitSpriteCreaterLarge::getCharacterImageFineName() const
{
    return fill("unit_%d.png", {unit_.number});
}

std::string UnitSpriteCreaterLarge::getCoinImageFileName() const
{
    return withRarity(unit_.onlySupport ? "ability_coin_l_%s.png" : "coin_l_%s.png");
}

std::string UnitSpriteCreaterLarge::getRarityFrameImageFileName() const
{
    // A unit that can't break its limit gets "non"; with two breaks and rarity "sr" the name
    // begins with frame_2_sr_.
    const std::string breaks = unit_.limitBreakMaxCount < 1 ? "non" : std::to_string(unit_.limitBreakCount);
    return fill("frame_%s_%s_%s.png", {breaks, getRarityString(), unit_.mainElement});
}

std::string UnitSpriteCreaterLarge::getRarityString() const
{
    return UnitSpriteCreater::createRarityStringLowerCase(unit_.rarity);
}

std::string UnitSpriteCreaterLarge::withRarity(const char* name) const
{
    return fill(name, {getRarityString()});
}
