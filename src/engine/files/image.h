#pragma once

#include "engine/files/files.h"

#include <functional>

namespace engine {

/// A decoded picture: rows of RGBA from the top, alpha straight. Copies share their pixels, and a copy may
/// travel to another thread.
class Image {
public:
    Image() = default;
    /// Takes width x height x 4 bytes; anything else gives an empty image. The colours of pixels with alpha 0
    /// may change.
    Image(int width, int height, Bytes rgba);

    /// The picture of that name, or an empty image.
    static Image load(const std::string& name);
    /// PNG, JPEG, TIFF, or what an added decoder knows: the content decides.
    static Image decode(const Bytes& file);

    using Decoder = std::function<Image(const Bytes& file)>;
    /// Adds a picture format. The decoder gives an empty image for anything that isn't its own. It may be
    /// called on any thread.
    static void addDecoder(Decoder decoder);

    bool empty() const { return width_ == 0; }
    explicit operator bool() const { return !empty(); }
    int width() const { return width_; }
    int height() const { return height_; }
    const uint8_t* pixels() const { return pixels_ ? pixels_->data() : nullptr; }
    size_t byteCount() const { return pixels_ ? pixels_->size() : 0; }

    /// 0 outside the picture. Pixels count from the top left.
    uint8_t alphaAt(int x, int y) const;

    /// The file as PNG.
    Bytes png() const;
    bool save(const std::string& path) const;

private:
    int width_ = 0;
    int height_ = 0;
    std::shared_ptr<const Bytes> pixels_;
};

/// Divides colours by their alpha again, for pictures that come multiplied.
void makeStraight(Bytes& rgba);

} // namespace engine
