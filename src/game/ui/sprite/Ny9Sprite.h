#pragma once

#include "engine/sprite/nine_slice.h"

/// Stretchable pictures whose borders are given in percent of the picture: at 0 all of it stretches, at 50
/// nothing but the very middle. Empty when there's no such picture.
struct Ny9Sprite {
    static engine::Ref<engine::NineSlice> createWithFile(const std::string& picture, float horizontal,
                                                         float vertical);
    static engine::Ref<engine::NineSlice> createWithFile(const std::string& picture, float border)
    {
        return createWithFile(picture, border, border);
    }
    /// From a stored frame.
    static engine::Ref<engine::NineSlice> createWithSpriteFrameName(const std::string& frame,
                                                                    float horizontal, float vertical);
    static engine::Ref<engine::NineSlice> createWithSpriteFrameName(const std::string& frame, float border)
    {
        return createWithSpriteFrameName(frame, border, border);
    }
};
