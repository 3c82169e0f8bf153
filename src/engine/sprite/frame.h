#pragma once

#include "engine/render/texture.h"

#include <string>
#include <vector>

namespace engine {

/// A part of a texture that's shown as a picture of its own.
struct Frame {
    Ref<Texture> texture;
    Rect rect; // in points from the top left

    Frame() = default;
    /// The whole texture.
    explicit Frame(const Ref<Texture>& whole) : texture(whole), rect(whole ? Rect({}, whole->size()) : Rect())
    {
    }
    Frame(const Ref<Texture>& texture, const Rect& rect) : texture(texture), rect(rect) {}

    explicit operator bool() const { return static_cast<bool>(texture); }
    bool operator==(const Frame&) const = default;
};

/// Frames that are kept by name.
class Frames {
public:
    static void add(const std::string& name, const Frame& frame);
    /// An empty frame when there's none.
    static Frame find(const std::string& name);
};

/// Cuts the first `count` cells out of a sheet, row by row from the top left: what `animate` shows. Sizes are
/// in points. Empty when there's no such picture.
std::vector<Frame> cells(const std::string& picture, Size cell, int columns, int count);

} // namespace engine
