/*
 * Reads PNG files into RGBA rows of four bytes a pixel, and writes images back as PNG. decodePng()
 * checks the signature, lets a PngReader feed the bytes to libpng, and moves the finished pixels
 * into the image. The size alone can be had from the first 24 bytes, without decoding.
 */
#include "engine/files/decoders.h"

#include <algorithm>
#include <png.h>
#include <span>

namespace engine {

namespace {

/// libpng reports an error by a long jump, so what needs a destructor lives here, outside the function that
/// it jumps to.
struct PngReader {
    std::span<const uint8_t> unread;
    png_structp png = png_create_read_struct(
        PNG_LIBPNG_VER_STRING, nullptr, [](png_structp png, const char*) { png_longjmp(png, 1); },
        [](png_structp, const char*) {});
    png_infop info = png_create_info_struct(png);
    png_uint_32 width = 0, height = 0;
    Bytes pixels;

    ~PngReader() { png_destroy_read_struct(&png, &info, nullptr); }

    static void give(png_structp png, png_bytep to, size_t count)
    {
        std::span<const uint8_t>& unread = static_cast<PngReader*>(png_get_io_ptr(png))->unread;
        // png_error() doesn't return but jumps back into read(), so nothing is copied past the end
        // of a short file.
        if (count > unread.size()) png_error(png, "cut");
        std::copy_n(unread.begin(), count, to);
        unread = unread.subspan(count);
    }

    /// Colours are taken as they stand in the file, whatever their depth: no gamma is applied.
    bool read()
    {
        // A null png gives a null info too, so one test covers both. Errors in the calls below
        // come back here, with setjmp returning nonzero.
        if (!info || setjmp(png_jmpbuf(png))) return false;
        png_set_read_fn(png, this, give);
        png_read_info(png, info);
        width = png_get_image_width(png, info);
        height = png_get_image_height(png, info);
        if (!isImageSize(width, height)) return false;
        // These four settings turn every colour type into 8-bit RGBA, which the row size below
        // relies on. Palettes and small greys are widened, transparency chunks become alpha, and
        // opaque alpha is added only where there is none.
        png_set_expand(png);
        png_set_scale_16(png);
        png_set_gray_to_rgb(png);
        png_set_add_alpha(png, 0xFF, PNG_FILLER_AFTER);
        const int passes = png_set_interlace_handling(png);
        png_read_update_info(png, info);

        const size_t rowBytes = size_t{width} * 4;
        pixels.resize(rowBytes * height);
        // An interlaced file takes seven passes over the same rows, each adding pixels to those
        // already there; other files take one.
        for (int pass = 0; pass < passes; ++pass)
            for (size_t row = 0; row < height; ++row)
                png_read_row(png, &pixels[row * rowBytes], nullptr);
        return true;
    }
};

bool isPng(const Bytes& file)
{
    constexpr size_t kSignature = 8;
    return file.size() >= kSignature && png_sig_cmp(file.data(), 0, kSignature) == 0;
}

} // namespace

PngSize sizeOfPng(const Bytes& file)
{
    // After the signature comes a chunk that begins with the size.
    constexpr size_t kWidth = 16, kHeight = 20, kEnd = 24;
    // The signature takes 8 bytes, the chunk's length 4 and its type 4, which puts the width at
    // 16.
    if (file.size() < kEnd || !isPng(file)) return {};
    return {png_get_uint_32(&file[kWidth]), png_get_uint_32(&file[kHeight])};
}

Image decodePng(const Bytes& file)
{
    if (!isPng(file)) return {};
    PngReader reader{file};
    if (!reader.read()) return {};
    return Image(static_cast<int>(reader.width), static_cast<int>(reader.height), std::move(reader.pixels));
}

Bytes Image::png() const
{
    if (empty()) return {};
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(width_);
    png.height = static_cast<png_uint_32>(height_);
    png.format = PNG_FORMAT_RGBA;
    // The macro gives an upper bound; the write then sets `size` to the real length, and the
    // buffer is cut to it.
    Bytes file(PNG_IMAGE_PNG_SIZE_MAX(png));
    png_alloc_size_t size = file.size();
    if (!png_image_write_to_memory(&png, file.data(), &size, 0, pixels(), 0, nullptr)) return {};
    file.resize(size);
    return file;
}

} // namespace engine
