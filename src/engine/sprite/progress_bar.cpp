#include "engine/sprite/progress_bar.h"

namespace engine {

Ref<ProgressBar> ProgressBar::create(const std::string& picture)
{
    return create(Frame(Textures::load(picture)));
}

void ProgressBar::draw(Renderer& renderer)
{
    const float missing = 1 - percent_ / 100;
    const Size shown(1 - rate_.x * missing, 1 - rate_.y * missing);
    if (!texture() || drawnOpacity() == 0 || shown.width <= 0 || shown.height <= 0) return;

    const Point start(midpoint_.x * (1 - shown.width), midpoint_.y * (1 - shown.height));
    const Size size = textureRect().size();
    const Rect all = texels();
    const Rect part(all.x + start.x * all.width, all.y + (1 - start.y - shown.height) * all.height,
                    shown.width * all.width, shown.height * all.height);
    const Rect place(start.x * size.width, start.y * size.height, shown.width * size.width,
                     shown.height * size.height);
    renderer.quad(paint(), cornersOf(place), part);
}

} // namespace engine
