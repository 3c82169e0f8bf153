/*
 * Writes a unit's soul chips onto a picture as two labels that meet at the slash, so each can have
 * its own colour and width limit.
 */
#include "units/team/SoulChipCounter.h"

#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"

using namespace engine;
using namespace UnitLooks;

Ref<Sprite> createSoulChipCounter(const std::string& picture, const UserCardInfo& member,
                                  const std::optional<FontDefinition::Shadow>& shadow)
{
    constexpr float kSize = 11, kWidest = 5 * kSize;
    const Ref<Sprite> counter = ColorBlendSpriteKemo::create(picture);
    const auto write = [&](const std::string& text, Colour colour, Point place, Point anchor) {
        const FontDefinition looks{.font = kNumberFont, .size = kSize, .colour = colour, .shadow = shadow};
        // Each label is held to 5 * 11 = 55 wide.
        put(counter, KemoLabelTTF::create(text, looks), place, anchor)->shortenWidth(kWidest);
    };
    // With 2 of 3 chips the "2" is yellow and the "/3" stays white.
    const bool isFull = member.currentLifePoint == member.lifePoint;
    write(std::to_string(member.currentLifePoint), isFull ? kWhite : kYellow, {31, 11}, Anchor::kRight);
    write(fill("/%d", {member.lifePoint}), kWhite, {32, 11}, Anchor::kLeft);
    return counter;
}
