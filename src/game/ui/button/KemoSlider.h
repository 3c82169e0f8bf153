#pragma once

#include "engine/ui/slider.h"

/// A slider from the names of its pictures; a missing one stays empty.
struct KemoSlider {
    static engine::Ref<engine::Slider> create(const std::string& track, const std::string& progress,
                                              const std::string& thumb)
    {
        return engine::Slider::create(engine::Sprite::createOrEmpty(track),
                                      engine::Sprite::createOrEmpty(progress),
                                      engine::Sprite::createOrEmpty(thumb));
    }
};
