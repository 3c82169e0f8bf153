#include "engine/files/decoders.h"

#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>

namespace engine {

namespace {

/// libjpeg leaves a broken file through a jump; nothing with a destructor may be made in between.
struct JpegErrors {
    jpeg_error_mgr manager;
    std::jmp_buf leave;

    static void fail(j_common_ptr info) { std::longjmp(reinterpret_cast<JpegErrors*>(info->err)->leave, 1); }
    static void beQuiet(j_common_ptr) {}
};

/// Each scan of a few bytes goes over the whole picture. Encoders make some ten.
void endLongWork(j_common_ptr info)
{
    constexpr int kMostScans = 100;
    if (reinterpret_cast<j_decompress_ptr>(info)->input_scan_number > kMostScans) JpegErrors::fail(info);
}

/// Fills `pixels`, which the caller owns, with RGBA rows.
bool readJpeg(const Bytes& file, Bytes& pixels, int& width, int& height)
{
    jpeg_decompress_struct jpeg{};
    JpegErrors errors{};
    jpeg.err = jpeg_std_error(&errors.manager);
    errors.manager.error_exit = JpegErrors::fail;
    errors.manager.output_message = JpegErrors::beQuiet;
    jpeg_create_decompress(&jpeg);
    jpeg_progress_mgr progress{.progress_monitor = endLongWork};
    jpeg.progress = &progress;
    if (setjmp(errors.leave)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_mem_src(&jpeg, file.data(), file.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!isImageSize(jpeg.image_width, jpeg.image_height)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    width = static_cast<int>(jpeg.output_width);
    height = static_cast<int>(jpeg.output_height);
    pixels.resize(static_cast<size_t>(width) * height * 4);
    while (jpeg.output_scanline < jpeg.output_height) {
        JSAMPROW row = pixels.data() + static_cast<size_t>(jpeg.output_scanline) * width * 4;
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    jpeg_destroy_decompress(&jpeg);
    return true;
}

} // namespace

Image decodeJpeg(const Bytes& file)
{
    if (file.size() < 3 || file[0] != 0xFF || file[1] != 0xD8 || file[2] != 0xFF) return {};
    Bytes pixels;
    int width = 0;
    int height = 0;
    if (!readJpeg(file, pixels, width, height)) return {};
    return Image(width, height, std::move(pixels));
}

} // namespace engine
