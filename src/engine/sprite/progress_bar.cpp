/*
 * Narrows the quad and its part of the texture by the same factor, so the picture is cut off, not
 * squeezed: at 25 percent, 200 points become 50.
 */
#include "engine/sprite/progress_bar.h"

namespace engine {

Ref<ProgressBar> ProgressBar::create(const std::string& picture)
{
    return create(Frame(Textures::load(picture)));
}

void ProgressBar::draw(Renderer& renderer)
{
    if (!texture() || drawnOpacity() == 0 || percent_ <= 0) return;
    const float shown = percent_ / 100;
    const Size size = textureRect().size();
    const Rect all = texels();
    renderer.quad(paint(), cornersOf({0, 0, size.width * shown, size.height}),
                  {all.x, all.y, all.width * shown, all.height});
}

} // namespace engine
