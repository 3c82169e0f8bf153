/*
 * Draws a half-faded layer into a canvas first, then shows that canvas as one quad with the
 * layer's opacity. Otherwise the canvas is let go, and the layer is drawn directly, or not at all
 * at opacity 0.
 */
#include "engine/render/group_layer.h"

#include "engine/director/view.h"
#include "engine/render/canvas.h"

#include <cmath>

namespace engine {

GroupLayer::GroupLayer() = default;
GroupLayer::~GroupLayer() = default;

void GroupLayer::visit(Renderer& renderer)
{
    if (opacity() > 0 && opacity() < 255 && isVisible()) return drawFaded(renderer);
    picture_ = nullptr;
    if (opacity() > 0) Layer::visit(renderer);
}

/// By way of a picture with the screen's own pixels, so that nothing changes when the fade ends.
void GroupLayer::drawFaded(Renderer& renderer)
{
    const float scale = renderer.pixelsPerPoint();
    const int width = static_cast<int>(std::ceil(View::kDesign.width * scale));
    const int height = static_cast<int>(std::ceil(View::kDesign.height * scale));
    if (!picture_ || picture_->width() != width || picture_->height() != height)
        picture_ = make<Canvas>(width, height);

    picture_->open({scale, 0, 0, scale, 0, 0});
    // The canvas is kept from frame to frame, so the last picture has to go first.
    renderer.clear(kBlack, 0);
    Layer::visit(renderer);
    picture_->close();

    renderer.setTransform({});
    // Reckoned back from the rounded size, so that a texel covers exactly one pixel: 151.5 pixels
    // become 152, and at scale 1.5 the quad is 101.33 points wide.
    const Rect place(0, 0, static_cast<float>(width) / scale, static_cast<float>(height) / scale);
    renderer.quad({.texture = picture_, .opacity = Colour::channel(opacity())}, cornersOf(place));
}

} // namespace engine
