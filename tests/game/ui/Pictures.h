#pragma once

#include "engine/render/texture.h"

#include <initializer_list>

/// Gives pictures of that many points to a test that needs no content.
inline bool paintPictures(std::initializer_list<const char*> names, int width = 104, int height = 40)
{
    const size_t bytes = static_cast<size_t>(width * 2 * height * 2 * 4);
    for (const char* name : names)
        engine::Textures::add(name, engine::Image(width * 2, height * 2, engine::Bytes(bytes, 255)));
    return true;
}
