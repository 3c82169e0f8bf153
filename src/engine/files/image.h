#pragma once

#include "engine/files/files.h"

#include <functional>

namespace engine {

/// A picture: rows of RGBA from the top, alpha straight. Copies share their pixels, and a copy may travel to
/// another thread.
class Image {
public:
    Image() = default;
    /// Takes width x height x 4 bytes; anything else gives an empty image. The colours of pixels with alpha 0
    /// may change.
    Image(int width, int height, Bytes rgba);

    /// The picture of that name, or an empty image. Of a PNG only the size is read: it's decoded when
    /// somebody asks for its pixels, and transparent if it turns out to be broken.
    static Image load(const std::string& name);
    /// PNG, JPEG, TIFF, or what an added decoder knows: the content decides.
    static Image decode(const Bytes& file);

    /// Lets another thread decode it, unless somebody has begun.
    void decodeAhead() const;
    /// Whether that is still to be done.
    bool isExpected() const;

    using Decoder = std::function<Image(const Bytes& file)>;
    /// Adds a picture format. The decoder gives an empty image for anything that isn't its own. It may be
    /// called on any thread.
    static void addDecoder(Decoder decoder);

    bool empty() const { return width_ == 0; }
    explicit operator bool() const { return !empty(); }
    int width() const { return width_; }
    int height() const { return height_; }
    const uint8_t* pixels() const;
    size_t byteCount() const { return static_cast<size_t>(width_) * static_cast<size_t>(height_) * 4; }

    /// 0 outside the picture. Pixels count from the top left.
    uint8_t alphaAt(int x, int y) const;

    /// The file as PNG.
    Bytes png() const;
    bool save(const std::string& path) const;

private:
    class Pixels;

    int width_ = 0;
    int height_ = 0;
    std::shared_ptr<Pixels> pixels_;
};

/// Divides colours by their alpha again, for pictures that come multiplied.
void makeStraight(Bytes& rgba);

} // namespace engine
