/*
 * Gives a texture a framebuffer, so that the renderer can draw into it. It's made at the first
 * `open` within a GL context and made again when the context's number changes. `open` pushes it as
 * the renderer's target and `close` pops it, so the two come in pairs.
 */
#include "engine/render/canvas.h"

#include <GLES2/gl2.h>

namespace engine {

Canvas::Canvas(int width, int height) : Texture(width, height)
{
    premultiplied_ = true;
}

Canvas::~Canvas()
{
    // In a newer context the same name may stand for another framebuffer.
    if (framebuffer_ && framebufferContext_ == Renderer::get().context())
        glDeleteFramebuffers(1, &framebuffer_);
}

void Canvas::send()
{
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width(), height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 Bytes(bytes()).data());
}

/// 0 without a context.
unsigned Canvas::framebuffer()
{
    const GLuint texture = glName();
    if (framebufferContext_ == Renderer::get().context()) return framebuffer_;
    framebufferContext_ = Renderer::get().context();
    framebuffer_ = 0;
    if (!texture) return 0;
    GLint bound = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
    glGenFramebuffers(1, &framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    // The earlier binding has to return: `pushTarget` flushes next, and the waiting quads go to
    // whatever is bound.
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(bound));
    return framebuffer_;
}

void Canvas::open(const Transform& toPixels)
{
    // Rows lie as in every texture, the top one first; GL begins with the lowest.
    const float rows = static_cast<float>(height());
    const Rect all(0, 0, static_cast<float>(width()), rows);
    // The left matrix turns y into rows - y: of 100 rows, 0 goes to 100 and 100 to 0.
    Renderer::get().pushTarget(framebuffer(),
                               {width(), height(), Transform{1, 0, 0, -1, 0, rows} * toPixels, all});
}

} // namespace engine
