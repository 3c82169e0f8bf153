#include "engine/files/image.h"

#include "engine/base/immortal.h"
#include "engine/files/decoders.h"
#include "engine/files/pixels.h"

#include <algorithm>
#include <fstream>
#include <mutex>

namespace engine {

namespace {

/// Decoders are added by the frame thread and used by the loading thread too.
struct Decoders {
    std::mutex lock;
    std::vector<Image::Decoder> list{decodePng, decodeJpeg, decodeTiff};

    std::vector<Image::Decoder> copy()
    {
        std::lock_guard guard(lock);
        return list;
    }
};

Decoders& decoders()
{
    static Decoders& decoders = immortal<Decoders>(); // threads decode until the very end
    return decoders;
}

/// Gives pixels that can't be seen the mean colour of the visible ones beside them. The graphics card mixes
/// neighbouring pixels when a picture is scaled or turned, and would else bring a dark rim to its edges.
void colourHiddenEdges(Bytes& rgba, int width, int height)
{
    const auto pixel = [&](int x, int y) { return &rgba[(static_cast<size_t>(y) * width + x) * 4]; };
    // Most hidden pixels lie far from an edge: a look at three columns tells.
    std::vector<uint8_t> isSeen(static_cast<size_t>(width) + 2); // in the column before x, of three rows
    for (int y = 0; y < height; ++y) {
        const int above = std::max(0, y - 1);
        const int below = std::min(height - 1, y + 1);
        for (int x = 0; x < width; ++x)
            isSeen[x + 1] = pixel(x, above)[3] | pixel(x, y)[3] | pixel(x, below)[3];
        for (int x = 0; x < width; ++x) {
            uint8_t* hidden = pixel(x, y);
            if (hidden[3] != 0 || !(isSeen[x] | isSeen[x + 1] | isSeen[x + 2])) continue;
            int sum[3] = {};
            int count = 0;
            for (int v = above; v <= below; ++v) {
                for (int u = std::max(0, x - 1); u <= std::min(width - 1, x + 1); ++u) {
                    const uint8_t* seen = pixel(u, v);
                    if (seen[3] == 0) continue;
                    for (int c = 0; c < 3; ++c)
                        sum[c] += seen[c];
                    ++count;
                }
            }
            for (int c = 0; count > 0 && c < 3; ++c)
                hidden[c] = static_cast<uint8_t>(sum[c] / count);
        }
    }
}

} // namespace

Image::Image(int width, int height, Bytes rgba)
{
    if (!isImageSize(width, height) || rgba.size() != static_cast<size_t>(width) * height * 4) return;
    colourHiddenEdges(rgba, width, height);
    width_ = width;
    height_ = height;
    pixels_ = std::make_shared<Pixels>(std::move(rgba));
}

Image Image::load(const std::string& name)
{
    std::optional<Bytes> file = Files::read(name);
    if (!file) return {};
    const PngSize size = sizeOfPng(*file);
    if (!isImageSize(size.width, size.height)) return decode(*file);
    Image image;
    image.width_ = static_cast<int>(size.width);
    image.height_ = static_cast<int>(size.height);
    image.pixels_ = std::make_shared<Pixels>(image.byteCount(), name, std::move(*file));
    return image;
}

Image Image::decode(const Bytes& file)
{
    for (const Decoder& decoder : decoders().copy()) {
        if (Image image = decoder(file)) return image;
    }
    return {};
}

void Image::addDecoder(Decoder decoder)
{
    std::lock_guard guard(decoders().lock);
    decoders().list.push_back(std::move(decoder));
}

const uint8_t* Image::pixels() const
{
    return pixels_ ? pixels_->rgba().data() : nullptr;
}

bool Image::isExpected() const
{
    return pixels_ && pixels_->areExpected();
}

uint8_t Image::alphaAt(int x, int y) const
{
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return 0;
    return pixels()[(static_cast<size_t>(y) * width_ + x) * 4 + 3];
}

bool Image::save(const std::string& path) const
{
    Bytes file = png();
    std::ofstream out(path, std::ios::binary);
    out.write(reinterpret_cast<const char*>(file.data()), static_cast<std::streamsize>(file.size()));
    out.close(); // the last bytes are written here, and may find the disk full
    return !file.empty() && out.good();
}

void makeStraight(Bytes& rgba)
{
    for (size_t i = 0; i + 3 < rgba.size(); i += 4) {
        const int alpha = rgba[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c) {
            rgba[c] = static_cast<uint8_t>(std::min(255, (rgba[c] * 255 + alpha / 2) / alpha));
        }
    }
}

} // namespace engine
