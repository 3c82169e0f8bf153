#include "engine/sprite/nine_slice.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// Where the three strips of one direction begin and end, on the picture and on the screen.
struct Cuts {
    std::array<float, 4> picture;
    std::array<float, 4> screen;
};

Cuts cut(float before, float after, float picture, float screen)
{
    const float borders = before + after;
    const float shrink = borders > screen && borders > 0 ? screen / borders : 1;
    return {{0, before, picture - after, picture}, {0, before * shrink, screen - after * shrink, screen}};
}

} // namespace

Ref<NineSlice> NineSlice::create(const std::string& picture, const Rect& centre)
{
    Ref<NineSlice> made = make<NineSlice>(picture);
    if (made) made->setCentre(centre);
    return made;
}

Ref<NineSlice> NineSlice::create(const Frame& frame, const Rect& centre)
{
    Ref<NineSlice> made = make<NineSlice>(frame);
    made->setCentre(centre);
    return made;
}

/// A new picture takes the size that the node has; only the first one gives its own.
void NineSlice::fitPicture()
{
    const Size size = textureRect().size();
    if (contentSize() == Size()) setContentSize(size);
    if (centre_ == Rect()) centre_ = {size.width / 3, size.height / 3, size.width / 3, size.height / 3};
}

void NineSlice::draw(Renderer& renderer)
{
    const Size size = contentSize();
    if (!texture() || drawnOpacity() == 0 || size.width <= 0 || size.height <= 0) return;

    const Rect& whole = textureRect();
    Point before = centre_.corner();
    Point after(whole.width - centre_.right(), whole.height - centre_.top());
    if (flipX()) std::swap(before.x, after.x);
    if (flipY()) std::swap(before.y, after.y);
    const Cuts x = cut(before.x, after.x, whole.width, size.width);
    // Both count from the top here; the screen's y is turned over below.
    const Cuts y = cut(before.y, after.y, whole.height, size.height);
    Paint paint = this->paint();
    const Rect texels = this->texels();
    const Point scale(texels.width / whole.width, texels.height / whole.height);
    for (size_t row = 0; row < 3; ++row) {
        for (size_t column = 0; column < 3; ++column) {
            const Rect place(x.screen[column], size.height - y.screen[row + 1],
                             x.screen[column + 1] - x.screen[column], y.screen[row + 1] - y.screen[row]);
            if (place.empty()) continue;
            const Rect part(texels.x + x.picture[column] * scale.x, texels.y + y.picture[row] * scale.y,
                            (x.picture[column + 1] - x.picture[column]) * scale.x,
                            (y.picture[row + 1] - y.picture[row]) * scale.y);
            // A border's dark line isn't smeared into the middle. What is flipped has a negative size.
            paint.bounds = {std::min(part.x, part.right()), std::min(part.y, part.top()),
                            std::abs(part.width), std::abs(part.height)};
            renderer.quad(paint, cornersOf(place), part);
        }
    }
}

} // namespace engine
