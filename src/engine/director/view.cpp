#include "engine/director/view.h"

namespace engine {

View& View::get()
{
    static View view;
    return view;
}

float View::pixelsPerPoint() const
{
    return std::min(window_.width / kDesign.width, window_.height / kDesign.height);
}

Rect View::viewport() const
{
    const Size size = kDesign * pixelsPerPoint();
    return {(window_.width - size.width) / 2, (window_.height - size.height) / 2, size.width, size.height};
}

Point View::toWindow(Point point) const
{
    const Point pixel = viewport().corner() + point * pixelsPerPoint();
    return {pixel.x, window_.height - pixel.y};
}

Point View::toPoint(Point pixel) const
{
    return (Point{pixel.x, window_.height - pixel.y} - viewport().corner()) / pixelsPerPoint();
}

} // namespace engine
