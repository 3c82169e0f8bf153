#include "engine/director/view.h"

namespace engine {

View& View::get()
{
    static View view;
    return view;
}

float View::pixelsPerPoint() const
{
    const float width = window_.width - insets_.left - insets_.right;
    const float height = window_.height - insets_.bottom - insets_.top;
    return std::min(width / kDesign.width, height / kDesign.height);
}

Rect View::viewport() const
{
    const Size size = kDesign * pixelsPerPoint();
    return {insets_.left + (window_.width - insets_.left - insets_.right - size.width) / 2,
            insets_.bottom + (window_.height - insets_.bottom - insets_.top - size.height) / 2, size.width,
            size.height};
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
