/*
 * Turns a cairo image surface into PNG bytes held in a string. toPng first scans the alpha bytes
 * to choose between three and four channels, then converts the picture row by row and hands each
 * row to libpng, which passes its output to append. The surface must be an image surface with four
 * bytes per pixel.
 */
#include "drawing/Png.h"

#include <png.h>

#include <vector>

namespace art {

namespace {

// The io pointer is the string given to png_set_write_fn, which must outlive the writing.
void append(png_structp png, png_bytep bytes, png_size_t length)
{
    static_cast<std::string*>(png_get_io_ptr(png))->append(reinterpret_cast<char*>(bytes), length);
}

bool isOpaque(const unsigned char* rows, int width, int height, int stride)
{
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (rows[y * stride + x * 4 + 3] != 255) return false;
    return true;
}

} // namespace

std::string toPng(cairo_surface_t* surface)
{
    // Cairo may still hold pending drawing, so it has to be flushed before the pixels are read
    // directly.
    cairo_surface_flush(surface);
    const unsigned char* rows = cairo_image_surface_get_data(surface);
    const int width = cairo_image_surface_get_width(surface),
              height = cairo_image_surface_get_height(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    const bool opaque = isOpaque(rows, width, height, stride);
    const int channels = opaque ? 3 : 4;

    std::string bytes;
    bytes.reserve(size_t(width) * height / 2 + 1024); // growing step by step would copy it many times
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_set_write_fn(png, &bytes, append, nullptr);
    png_set_compression_level(png, 4);
    png_set_filter(png, 0, PNG_FILTER_SUB | PNG_FILTER_UP);
    png_set_IHDR(png, info, unsigned(width), unsigned(height), 8,
                 opaque ? PNG_COLOR_TYPE_RGB : PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    std::vector<png_byte> line(size_t(width) * channels);
    for (int y = 0; y < height; ++y) {
        png_byte* out = line.data();
        for (int x = 0; x < width; ++x, out += channels) {
            const unsigned char* in = rows + y * stride + x * 4; // blue, green, red, alpha
            const int alpha = in[3];
            // Cairo stores colours multiplied by alpha, so this divides them again, with alpha / 2
            // added for rounding. A stored 64 at alpha 128 gives (16320 + 64) / 128 = 128. Alpha 0
            // would divide by zero and is written as black.
            for (int c = 0; c < 3; ++c)
                out[c] = alpha == 0 ? 0 : png_byte((in[2 - c] * 255 + alpha / 2) / alpha);
            if (!opaque) out[3] = png_byte(alpha);
        }
        png_write_row(png, line.data());
    }
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return bytes;
}

} // namespace art
