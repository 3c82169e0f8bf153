#include "engine/files/decoders.h"

#include <png.h>

namespace engine {

Image decodePng(const Bytes& file)
{
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (png_sig_cmp(file.data(), 0, std::min<size_t>(file.size(), 8)) != 0 || file.size() < 8) return {};
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return {};
    if (!isImageSize(png.width, png.height)) {
        png_image_free(&png);
        return {};
    }
    png.format = PNG_FORMAT_RGBA;
    Bytes pixels(PNG_IMAGE_SIZE(png));
    if (!png_image_finish_read(&png, nullptr, pixels.data(), 0, nullptr)) return {};
    return Image(static_cast<int>(png.width), static_cast<int>(png.height), std::move(pixels));
}

Bytes Image::png() const
{
    if (empty()) return {};
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(width_);
    png.height = static_cast<png_uint_32>(height_);
    png.format = PNG_FORMAT_RGBA;
    Bytes file(PNG_IMAGE_PNG_SIZE_MAX(png));
    png_alloc_size_t size = file.size();
    if (!png_image_write_to_memory(&png, file.data(), &size, 0, pixels(), 0, nullptr)) return {};
    file.resize(size);
    return file;
}

} // namespace engine
