/*
 * Draws a rectangle of a texture as one quad of that rectangle's size. The frame holds the texture
 * and the rectangle in points, and next to it lies the same rectangle as fractions of the texture;
 * setFrame renews both together, then fits the content size. Loading by name can fail inside a
 * constructor, which the sprite remembers until init turns it down. Flips change just the texture
 * coordinates, at drawing time.
 */
#include "engine/sprite/sprite.h"

namespace engine {

namespace {

/// From 0 to 1, as the renderer wants it.
Rect partOf(const Frame& frame)
{
    return frame ? frame.texture->texels(frame.rect) : Rect(0, 0, 1, 1);
}

} // namespace

Ref<Sprite> Sprite::create(const std::string& picture)
{
    return make<Sprite>(picture);
}

Ref<Sprite> Sprite::create(const std::string& picture, const Rect& rect)
{
    return make<Sprite>(picture, rect);
}

Ref<Sprite> Sprite::create(const Ref<Texture>& texture)
{
    return make<Sprite>(Frame(texture));
}

Ref<Sprite> Sprite::create(const Ref<Texture>& texture, const Rect& rect)
{
    return make<Sprite>(Frame(texture, rect));
}

Ref<Sprite> Sprite::create(const Frame& frame)
{
    return make<Sprite>(frame);
}

Ref<Sprite> Sprite::create()
{
    return make<Sprite>();
}

Ref<Sprite> Sprite::createOrEmpty(const std::string& picture)
{
    // Goes by way of Frame, so isMissing_ stays false and init doesn't turn the empty sprite down.
    return make<Sprite>(Frame(Textures::load(picture)));
}

Sprite::Sprite(const Frame& frame) : frame_(frame), part_(partOf(frame))
{
    setAnchor(0.5f, 0.5f);
}

Sprite::Sprite(const std::string& picture) : Sprite(Frame(Textures::load(picture)))
{
    isMissing_ = !frame_;
}

Sprite::Sprite(const std::string& picture, const Rect& rect) : Sprite(Frame(Textures::load(picture), rect))
{
    isMissing_ = !frame_;
}

bool Sprite::init()
{
    if (isMissing_ || !Node::init()) return false;
    // The virtual fitPicture is called here since a call from the constructor wouldn't reach an
    // override in a derived class.
    fitPicture();
    return true;
}

void Sprite::setTexture(const Ref<Texture>& texture)
{
    // A frame made from the texture alone stands for the whole of it, so equality means that no
    // part was cut out.
    const bool showsWhole = !frame_ || frame_ == Frame(frame_.texture);
    if (!texture) {
        frame_.texture = nullptr;
        if (showsWhole) frame_.rect = {};
    } else {
        setFrame(showsWhole ? Frame(texture) : Frame(texture, frame_.rect));
    }
}

bool Sprite::setTexture(const std::string& picture)
{
    Ref<Texture> texture = Textures::load(picture);
    if (texture) setTexture(texture);
    return texture != nullptr;
}

void Sprite::setTextureRect(const Rect& rect)
{
    setFrame(Frame(frame_.texture, rect));
}

void Sprite::setFrame(const Frame& frame)
{
    // Compared before frame_ is overwritten, as afterwards both sizes would be the same.
    const bool isSameSize = frame.rect.size() == frame_.rect.size();
    frame_ = frame;
    part_ = partOf(frame);
    fitPicture();
    if (!isSameSize) drawnBoxChanged();
}

void Sprite::setBlendColour(Colour colour, float ratio)
{
    mixed_ = colour;
    ratio_ = std::clamp(ratio, 0.0f, 1.0f);
}

Paint Sprite::paint() const
{
    return {.texture = frame_.texture,
            .program = program_,
            .blend = blend_,
            .tint = drawnColour(),
            .opacity = drawnOpacity(),
            .mixed = mixed_,
            .ratio = static_cast<uint8_t>(ratio_ * 255 + 0.5f),
            .bounds = part_};
}

Rect Sprite::texels() const
{
    Rect part = part_;
    // A part from 0.25 with width 0.5 becomes one from 0.75 with width -0.5: the same texels, read
    // backwards.
    if (flipX_) part = {part.right(), part.y, -part.width, part.height};
    if (flipY_) part = {part.x, part.top(), part.width, -part.height};
    return part;
}

std::optional<Rect> Sprite::drawnBox() const
{
    return Rect({}, frame_.rect.size());
}

void Sprite::draw(Renderer& renderer)
{
    if (!frame_ || drawnOpacity() == 0) return;
    renderer.quad(paint(), cornersOf(Rect({}, frame_.rect.size())), texels());
}

} // namespace engine
