#include "engine/render/texture.h"

#include "engine/render/renderer.h"

#include <GLES2/gl2.h>

namespace engine {

Texture::Texture(const Image& image, std::string file) : Texture(image.width(), image.height(), 4)
{
    file_ = std::move(file);
    image_ = image;
}

Texture::~Texture()
{
    if (isSent()) glDeleteTextures(1, &glName_);
}

Ref<Texture> Texture::create(const Image& image)
{
    if (image.empty()) return nullptr;
    return make<Texture>(image, std::string());
}

Rect Texture::texels(const Rect& points) const
{
    const float x = 2.0f / static_cast<float>(width_);
    const float y = 2.0f / static_cast<float>(height_);
    return {points.x * x, points.y * y, points.width * x, points.height * y};
}

bool Texture::isSent() const
{
    return glName_ && context_ == Renderer::get().context();
}

unsigned Texture::glName()
{
    const uint32_t context = Renderer::get().context();
    if (context == context_) return glName_;
    context_ = context;
    glName_ = 0;
    if (!context) return 0;
    glGenTextures(1, &glName_);
    glBindTexture(GL_TEXTURE_2D, glName_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    send();
    return glName_;
}

void Texture::send()
{
    if (image_.empty()) image_ = Image::load(file_);
    // The file may have changed since. Its size is part of what sprites have worked out, so it must fit.
    const bool fits = image_.width() == width_ && image_.height() == height_;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 fits ? image_.pixels() : Bytes(bytes()).data());
    if (!file_.empty()) image_ = Image();
}

} // namespace engine
