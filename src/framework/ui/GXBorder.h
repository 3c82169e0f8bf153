#pragma once

#include "engine/base/geometry.h"
#include "engine/render/program.h"
#include "engine/render/texture.h"

#include <array>
#include <string>

namespace gorvanBase {

/// Pictures in the strips that the design area leaves free in a window of another shape: above and below it,
/// or left and right.
class GXBorder {
public:
    enum Side { kTop, kBottom, kLeft, kRight, kSides };

    static GXBorder& shared();

    /// Shown after the next `reloadTextures`.
    void setPicture(Side side, const std::string& name) { names_[side] = name; }
    void reloadTextures() { isLoaded_ = false; }

    /// From now on the border is drawn after each frame.
    void registerDraw();
    void unregisterDraw();

    /// Where two pictures lie, in window pixels from the lower left: the upper and the lower one, or the left
    /// and the right one. They touch the viewport, cover the strips whole, and are never drawn smaller than
    /// they are.
    using Pair = std::array<engine::Rect, 2>;
    static Pair aboveAndBelow(engine::Size window, const engine::Rect& viewport, engine::Size top,
                              engine::Size bottom);
    /// The left picture's size counts for both.
    static Pair leftAndRight(engine::Size window, const engine::Rect& viewport, engine::Size picture);

private:
    void draw();
    void load();
    engine::Size pixelsOf(Side side) const;
    void drawPicture(Side side, const engine::Rect& place, engine::Size window);

    std::array<std::string, kSides> names_;
    std::array<engine::Ref<engine::Texture>, kSides> textures_;
    engine::Ref<engine::Program> program_;
    bool isLoaded_ = false;
};

} // namespace gorvanBase
