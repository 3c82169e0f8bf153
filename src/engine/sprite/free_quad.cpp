/*
 * Draws a picture across four movable corners, and keeps the box that decides whether it is drawn
 * in step with them.
 */
#include "engine/sprite/free_quad.h"

namespace engine {

bool FreeQuad::init()
{
    corners_ = cornersOf(Rect({}, textureRect().size()));
    return Sprite::init();
}

void FreeQuad::setCorners(const Quad& corners)
{
    corners_ = corners;
    drawnBoxChanged();
}

std::optional<Rect> FreeQuad::drawnBox() const
{
    // Starts from a real corner, since an empty `Rect` would pull the origin into the box.
    Rect box(corners_[0], Size());
    for (Point corner : corners_)
        box = box.joined(Rect(corner, Size()));
    return box;
}

void FreeQuad::draw(Renderer& renderer)
{
    if (!texture() || drawnOpacity() == 0) return;
    renderer.quad(paint(), corners_, texels());
}

} // namespace engine
