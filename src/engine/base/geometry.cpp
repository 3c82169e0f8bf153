/*
 * Measures distances and carries rectangles through transforms, and finds the transform that leads
 * back.
 */
#include "engine/base/geometry.h"

#include <cmath>

namespace engine {

float Point::length() const
{
    return std::hypot(x, y);
}

float distance(Point a, Point b)
{
    return (b - a).length();
}

Rect Transform::apply(const Rect& rect) const
{
    const Point corner = apply(rect.corner());
    const float ax = a * rect.width, ay = b * rect.width;
    const float bx = c * rect.height, by = d * rect.height;
    // A side that turns negative moves the corner: with a = -1 and width 10, ax is -10, so the box
    // starts 10 further left and stays 10 wide.
    return {corner.x + std::min(0.0f, ax) + std::min(0.0f, bx),
            corner.y + std::min(0.0f, ay) + std::min(0.0f, by), std::abs(ax) + std::abs(bx),
            std::abs(ay) + std::abs(by)};
}

Transform Transform::inverse() const
{
    const float area = a * d - b * c;
    if (area == 0) return {0, 0, 0, 0, 0, 0};
    const Transform turned{d / area, -b / area, -c / area, a / area, 0, 0};
    // For scale 2 and tx 6, back.x is 3, giving x / 2 - 3.
    const Point back = turned.apply(Point{tx, ty});
    return {turned.a, turned.b, turned.c, turned.d, -back.x, -back.y};
}

} // namespace engine
