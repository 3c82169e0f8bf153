#pragma once

#include "engine/ui/slider.h"

/// A slider from the names of its pictures. `onRelease` and `wasReleasedInside` tell how a drag ended.
struct KemoSlider {
    static engine::Ref<engine::Slider> create(const std::string& track, const std::string& progress,
                                              const std::string& thumb)
    {
        return engine::Slider::create(engine::Sprite::create(track), engine::Sprite::create(progress),
                                      engine::Sprite::create(thumb));
    }
};
