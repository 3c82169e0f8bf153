/*
 * Decodes a TIFF held in memory by giving libtiff a set of file functions that work on a byte
 * array. decodeTiff() has the whole picture converted to RGBA with the top row first, then undoes
 * the multiplied alpha. A failure at any step gives an empty image.
 */
#include "engine/files/decoders.h"

#include <algorithm>
#include <cstring>

#include <tiffio.h>

namespace engine {

namespace {

/// libtiff reads a file through these; the handle is the reader.
struct Reader {
    const Bytes& file;
    toff_t place = 0;

    static Reader& of(thandle_t handle) { return *static_cast<Reader*>(handle); }

    static tmsize_t read(thandle_t handle, void* to, tmsize_t wanted)
    {
        Reader& reader = of(handle);
        toff_t size = reader.file.size();
        // A place beyond the end leaves nothing to read. With 100 bytes, a read of 20 at place 90
        // gives 10, and at place 120 it gives 0.
        toff_t left = size - std::min(size, reader.place);
        tmsize_t count = static_cast<tmsize_t>(std::min<toff_t>(left, static_cast<toff_t>(wanted)));
        if (count > 0) std::memcpy(to, reader.file.data() + reader.place, static_cast<size_t>(count));
        reader.place += static_cast<toff_t>(count);
        return count;
    }
    static tmsize_t write(thandle_t, void*, tmsize_t) { return 0; }
    static toff_t seek(thandle_t handle, toff_t offset, int from)
    {
        Reader& reader = of(handle);
        // toff_t is unsigned, so a negative offset arrives wrapped, and the sum wraps back to the
        // right place.
        toff_t start = from == SEEK_CUR ? reader.place : from == SEEK_END ? reader.file.size() : 0;
        return reader.place = start + offset;
    }
    static int close(thandle_t) { return 0; }
    static toff_t size(thandle_t handle) { return of(handle).file.size(); }
};

bool isTiff(const Bytes& file)
{
    return file.size() >= 8 &&
           (std::memcmp(file.data(), "II*\0", 4) == 0 || std::memcmp(file.data(), "MM\0*", 4) == 0);
}

} // namespace

Image decodeTiff(const Bytes& file)
{
    if (!isTiff(file)) return {};
    // The handlers belong to the whole process, so a static sets them just once.
    static const bool quiet = (TIFFSetErrorHandler(nullptr), TIFFSetWarningHandler(nullptr), true);
    (void)quiet;

    Reader reader{file};
    // The m turns off memory mapping, so the two mapping functions can be null. `reader` must
    // outlive the handle.
    TIFF* tiff = TIFFClientOpen("", "rm", &reader, Reader::read, Reader::write, Reader::seek, Reader::close,
                                Reader::size, nullptr, nullptr);
    if (!tiff) return {};
    uint32_t width = 0;
    uint32_t height = 0;
    TIFFGetField(tiff, TIFFTAG_IMAGEWIDTH, &width);
    TIFFGetField(tiff, TIFFTAG_IMAGELENGTH, &height);
    Image image;
    if (isImageSize(width, height)) {
        // The final 1 below makes libtiff stop at the first error, so a damaged picture isn't
        // returned half read.
        Bytes pixels(static_cast<size_t>(width) * height * 4);
        // Gives R, G, B, A in this order in memory on the little-endian machines that we run on.
        if (TIFFReadRGBAImageOriented(tiff, width, height, reinterpret_cast<uint32_t*>(pixels.data()),
                                      ORIENTATION_TOPLEFT, 1)) {
            makeStraight(pixels); // libtiff multiplies colours by alpha
            image = Image(static_cast<int>(width), static_cast<int>(height), std::move(pixels));
        }
    }
    TIFFClose(tiff);
    return image;
}

} // namespace engine
