/*
 * A sprite whose texture is a canvas. `draw` opens it as the renderer's target and visits a node;
 * `image` reads the pixels back. Without a GL context nothing is drawn, and the image comes from
 * the texture's own bytes.
 */
#include "engine/render/render_texture.h"

#include "engine/render/canvas.h"

#include <GLES2/gl2.h>

#include <cmath>

namespace engine {

namespace {

int pixels(float points)
{
    // 100.3 points give 201 pixels, and a size of 0 still gives one.
    return std::clamp(static_cast<int>(std::ceil(points * 2)), 1, 4096);
}

} // namespace

Ref<RenderTexture> RenderTexture::create(Size size)
{
    return make<RenderTexture>(size);
}

RenderTexture::RenderTexture(Size size) : Sprite(Frame(make<Canvas>(pixels(size.width), pixels(size.height))))
{
}

Canvas& RenderTexture::canvas()
{
    return static_cast<Canvas&>(*texture());
}

void RenderTexture::draw(const Ref<Node>& node)
{
    if (!node || !Renderer::get().hasContext()) return;
    // From the world to the space of the node's parent.
    const Transform toParent = node->localTransform() * node->worldTransform().inverse();
    // For a node at 10, 20 in a parent at 300, 0, the world point 310, 20 becomes 10, 20 and then
    // pixel 20, 40.
    canvas().open(Transform{2, 0, 0, 2, 0, 0} * toParent);
    node->visit(Renderer::get());
    canvas().close();
}

Image RenderTexture::image()
{
    Bytes rgba(texture()->bytes());
    if (Renderer::get().hasContext()) {
        canvas().open({});
        glPixelStorei(GL_PACK_ALIGNMENT, 1);
        // The canvas has its top row where GL's lowest is, so nothing needs turning over.
        glReadPixels(0, 0, texture()->width(), texture()->height(), GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
        canvas().close();
    }
    makeStraight(rgba);
    return Image(texture()->width(), texture()->height(), std::move(rgba));
}

} // namespace engine
