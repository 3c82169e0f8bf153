/*
 * Sends a picture to the graphics card on demand, into a shared sheet if it fits there, else into
 * a GL texture of its own. `findSpot` and `glName` each remember the context they last ran for, so
 * either sends again when it changes. Both get their pixels through `imageToSend`, unless a
 * subclass has its own `send`.
 */
#include "engine/render/texture.h"

#include "engine/render/renderer.h"

#include <GLES2/gl2.h>

namespace engine {

Texture::Texture(const Image& image, std::string file) : Texture(image.width(), image.height())
{
    file_ = std::move(file);
    image_ = image;
}

Texture::~Texture()
{
    const uint32_t context = Renderer::get().context();
    if (glName_ && context_ == context) glDeleteTextures(1, &glName_);
    // A spot in the texture's own GL texture has the same name and was dealt with above; only a
    // shared one goes back to its sheet.
    if (spot_.glName && spot_.glName != glName_ && spotContext_ == context) Sheets::get().remove(spot_);
}

Ref<Texture> Texture::create(const Image& image)
{
    if (image.empty()) return nullptr;
    return make<Texture>(image, std::string());
}

Rect Texture::texels(const Rect& points) const
{
    // A point is two pixels: at 100 pixels wide, 25 points give 25 * 2 / 100 = 0.5.
    const float x = 2.0f / static_cast<float>(width_);
    const float y = 2.0f / static_cast<float>(height_);
    return {points.x * x, points.y * y, points.width * x, points.height * y};
}

void Texture::findSpot(uint32_t context)
{
    spotContext_ = context;
    spot_ = {};
    if (!context) return;
    if (!premultiplied_) {
        const Image image = imageToSend();
        if (auto shared = Sheets::get().add(image.width(), image.height(), image.pixels())) {
            spot_ = *shared;
            return;
        }
        image_ = image; // so that `send` needn't read it again
    }
    spot_.glName = glName();
    // `glName` may have had its texture already and skipped `send`, which would leave the image
    // kept above in memory.
    if (!file_.empty()) image_ = Image();
}

unsigned Texture::glName()
{
    const uint32_t context = Renderer::get().context();
    if (context == context_) return glName_;
    context_ = context;
    glName_ = 0;
    if (!context) return 0;
    glName_ = makeGlTexture();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    send();
    return glName_;
}

/// Keeps only what can't be read from a file again.
Image Texture::imageToSend()
{
    Image image = image_.empty() ? Image::load(file_) : image_;
    if (!file_.empty()) image_ = Image();
    // The file may have changed since. Sprites go by the size that it had.
    const bool fits = image.width() == width_ && image.height() == height_;
    // The upload reads `width_` by `height_` pixels, so an image of another size is replaced by
    // one that has just as many.
    return fits ? image : Image(width_, height_, Bytes(bytes()));
}

void Texture::send()
{
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 imageToSend().pixels());
}

} // namespace engine
