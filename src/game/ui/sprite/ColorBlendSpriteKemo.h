#pragma once

#include "engine/sprite/sprite.h"

/// A sprite that can flash: its picture blends towards a colour and back. Buttons light up with it.
class ColorBlendSpriteKemo : public engine::Sprite {
public:
    struct ColorInfo {
        engine::Colour colour = engine::kWhite;
        float ratio = 0; ///< 0: the plain picture, 1: the colour alone
    };

    static engine::Ref<ColorBlendSpriteKemo> create() { return engine::make<ColorBlendSpriteKemo>(); }
    /// Empty when there's no such picture.
    static engine::Ref<ColorBlendSpriteKemo> create(const std::string& picture);
    static engine::Ref<ColorBlendSpriteKemo> create(const std::string& picture, const engine::Rect& rect);
    using Sprite::Sprite;

    /// A new blend takes the place of a running one.
    void setBlendColorAnim(const ColorInfo& from, const ColorInfo& to, float seconds);
};
