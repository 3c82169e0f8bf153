#include "engine/render/render_texture.h"

#include <GLES2/gl2.h>

#include <cmath>

namespace engine {

namespace {

/// What a render texture draws into. Rows lie as in every texture, the top one first.
class Canvas : public Texture {
public:
    Canvas(int width, int height) : Texture(width, height) { premultiplied_ = true; }
    ~Canvas() override
    {
        if (framebuffer_ && context_ == Renderer::get().context()) glDeleteFramebuffers(1, &framebuffer_);
    }

    /// 0 without a context.
    GLuint framebuffer()
    {
        const GLuint texture = glName();
        if (context_ == Renderer::get().context()) return framebuffer_;
        context_ = Renderer::get().context();
        framebuffer_ = 0;
        if (!texture) return 0;
        GLint bound = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
        glGenFramebuffers(1, &framebuffer_);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(bound));
        return framebuffer_;
    }

protected:
    void send() override
    {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width(), height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     Bytes(bytes()).data());
    }

private:
    GLuint framebuffer_ = 0;
    uint32_t context_ = 0; // the one that it belongs to
};

int pixels(float points)
{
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

void RenderTexture::open(const Transform& toPoints)
{
    Canvas& canvas = static_cast<Canvas&>(*texture());
    const float height = static_cast<float>(canvas.height());
    Renderer::get().pushTarget(canvas.framebuffer(),
                               {canvas.width(), canvas.height(), Transform{2, 0, 0, -2, 0, height} * toPoints,
                                Rect(0, 0, static_cast<float>(canvas.width()), height)});
}

void RenderTexture::close()
{
    Renderer::get().popTarget();
}

void RenderTexture::clear(Colour colour, int opacity)
{
    open({});
    Renderer::get().clear(colour, Colour::channel(opacity));
    close();
}

void RenderTexture::draw(const Ref<Node>& node)
{
    if (!node || !Renderer::get().hasContext()) return;
    // From the world to the space of the node's parent.
    open(node->localTransform() * node->worldTransform().inverse());
    node->visit(Renderer::get());
    close();
}

Bytes RenderTexture::readPixels()
{
    const Image picture = image();
    Bytes upward;
    const size_t row = static_cast<size_t>(picture.width()) * 4;
    for (int y = picture.height() - 1; y >= 0; --y) {
        const uint8_t* from = picture.pixels() + static_cast<size_t>(y) * row;
        upward.insert(upward.end(), from, from + row);
    }
    return upward;
}

Image RenderTexture::image()
{
    Bytes rgba(texture()->bytes());
    if (Renderer::get().hasContext()) {
        open({});
        glPixelStorei(GL_PACK_ALIGNMENT, 1);
        glReadPixels(0, 0, texture()->width(), texture()->height(), GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
        close();
    }
    makeStraight(rgba);
    return Image(texture()->width(), texture()->height(), std::move(rgba));
}

} // namespace engine
