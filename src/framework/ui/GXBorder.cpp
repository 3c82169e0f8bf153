#include "framework/ui/GXBorder.h"

#include "engine/base/immortal.h"
#include "engine/director/director.h"
#include "engine/director/view.h"

#include <GLES2/gl2.h>
#include <algorithm>

using engine::Rect;
using engine::Size;

namespace gorvanBase {

GXBorder& GXBorder::shared()
{
    static GXBorder& border = engine::immortal<GXBorder>();
    return border;
}

void GXBorder::registerDraw()
{
    engine::Director::get().setDrawingHook([this] { draw(); });
}

void GXBorder::unregisterDraw()
{
    engine::Director::get().setDrawingHook(nullptr);
}

GXBorder::Pair GXBorder::aboveAndBelow(Size window, const Rect& viewport, Size top, Size bottom)
{
    const auto place = [&](Size picture, float scale, float below) {
        const Size size = picture * scale;
        return Rect({(window.width - size.width) / 2, below}, size);
    };
    const float above = window.height - viewport.top();
    const float topScale = std::max({1.0f, window.width / top.width, above / top.height});
    const float bottomScale = std::max({topScale, window.width / bottom.width, viewport.y / bottom.height});
    return {place(top, topScale, viewport.top()),
            place(bottom, bottomScale, viewport.y - bottom.height * bottomScale)};
}

GXBorder::Pair GXBorder::leftAndRight(Size window, const Rect& viewport, Size picture)
{
    const float strip = std::max(viewport.x, window.width - viewport.right());
    const float scale = std::max({1.0f, strip / picture.width, window.height / picture.height});
    const Size size = picture * scale;
    const float below = (window.height - size.height) / 2;
    return {Rect({viewport.x - size.width, below}, size), Rect({viewport.right(), below}, size)};
}

void GXBorder::load()
{
    isLoaded_ = true;
    for (int side = 0; side < kSides; ++side)
        textures_[side] = names_[side].empty() ? nullptr : engine::Textures::load(names_[side]);
    if (program_) return;
    program_ = engine::Program::create(R"(
        uniform sampler2D u_texture;
        varying vec2 v_texel;
        void main() { gl_FragColor = texture2D(u_texture, v_texel); }
    )");
}

/// A missing picture keeps its strip black.
Size GXBorder::pixelsOf(Side side) const
{
    const auto& texture = textures_[side];
    return texture ? Size{static_cast<float>(texture->width()), static_cast<float>(texture->height())}
                   : Size{1, 1};
}

void GXBorder::draw()
{
    if (!isLoaded_) load();
    const auto& view = engine::View::get();
    const Size window = view.window();
    const Rect viewport = view.viewport();
    constexpr float kLeastStrip = 0.5f; // pixels
    if (viewport.y >= kLeastStrip || window.height - viewport.top() >= kLeastStrip) {
        const auto [above, below] = aboveAndBelow(window, viewport, pixelsOf(kTop), pixelsOf(kBottom));
        drawPicture(kTop, above, window);
        drawPicture(kBottom, below, window);
    }
    if (viewport.x >= kLeastStrip || window.width - viewport.right() >= kLeastStrip) {
        const auto [left, right] = leftAndRight(window, viewport, pixelsOf(kLeft));
        drawPicture(kLeft, left, window);
        drawPicture(kRight, right, window);
    }
}

void GXBorder::drawPicture(Side side, const Rect& place, Size window)
{
    if (!textures_[side] || !program_->use()) return;
    const auto x = [&](float pixel) { return pixel / window.width * 2 - 1; };
    const auto y = [&](float pixel) { return pixel / window.height * 2 - 1; };
    struct Corner {
        float x, y, u, v;
    };
    const Corner corners[] = {{x(place.x), y(place.top()), 0, 0},
                              {x(place.x), y(place.y), 0, 1},
                              {x(place.right()), y(place.top()), 1, 0},
                              {x(place.right()), y(place.y), 1, 1}};
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, textures_[side]->glName());
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(2);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), &corners[0].x);
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), &corners[0].u);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

} // namespace gorvanBase
