/*
 * Blends a sprite's picture from one colour and strength to another over a set time, with a single
 * tween that moves both at once.
 */
#include "game/ui/sprite/ColorBlendSpriteKemo.h"

#include "engine/action/tween.h"

#include <cmath>

using namespace engine;

namespace {

constexpr int kBlendTag = -100;

Colour mix(Colour a, Colour b, float part)
{
    const auto channel = [part](uint8_t from, uint8_t to) {
        // Rounds to the nearest whole value instead of cutting off: halfway from 0 to 255 is
        // 127.5, which becomes 128.
        return static_cast<int>(std::lround(between<float>(from, to, part)));
    };
    return {channel(a.r, b.r), channel(a.g, b.g), channel(a.b, b.b)};
}

} // namespace

Ref<ColorBlendSpriteKemo> ColorBlendSpriteKemo::create(const std::string& picture)
{
    Ref<ColorBlendSpriteKemo> sprite = create();
    sprite->setTexture(picture);
    return sprite;
}

Ref<ColorBlendSpriteKemo> ColorBlendSpriteKemo::create(const std::string& picture, const Rect& rect)
{
    Ref<ColorBlendSpriteKemo> sprite = create(picture);
    sprite->setTextureRect(rect);
    return sprite;
}

void ColorBlendSpriteKemo::setBlendColorAnim(const ColorInfo& from, const ColorInfo& to, float seconds)
{
    // The tag finds a blend that is still running; left alone, it would go on setting the colour
    // in turn with the new one.
    stopAction(kBlendTag);
    setBlendColour(from.colour, from.ratio);
    run(tween(seconds,
              [this, from, to](Node&) {
                  return [this, from, to](float p) {
                      setBlendColour(mix(from.colour, to.colour, p), between(from.ratio, to.ratio, p));
                  };
              }),
        kBlendTag);
}
