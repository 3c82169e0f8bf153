/*
 * Checks how pictures are decoded, shared between threads and saved, and where files are looked up
 * by name. The helpers at the top build PNG, JPEG and TIFF files in memory with the format
 * libraries themselves, so that the decoder is measured against files it hasn't written. The tests
 * decode these files whole, cut short, bent or stretched and compare pixels or sizes. The folder,
 * the source and the decoders are shared by the whole process, so a test sets the folder it needs
 * before it reads by name.
 */
#include "engine/files/image.h"

#include "tests/engine/picture.h"
#include "tests/support/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>
#include <jpeglib.h>
#include <png.h>
#include <thread>
#include <tiffio.h>

using namespace engine;

namespace {

// Three stripes of four columns each; the middle one, columns 4 to 7, is half transparent, so a
// lost alpha channel shows.
Image sample()
{
    return stripes(12, 6, {{250, 10, 20}, {10, 240, 30, 128}, {5, 15, 230, 255}});
}

Bytes jpegOf(const Image& image, bool isProgressive = false)
{
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    // libjpeg allocates this buffer itself and fills in pointer and size when the compression is
    // finished. So the bytes are copied after that, and the buffer goes back with free().
    unsigned char* file = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &file, &size);
    jpeg.image_width = static_cast<JDIMENSION>(image.width());
    jpeg.image_height = static_cast<JDIMENSION>(image.height());
    jpeg.input_components = 4;
    jpeg.in_color_space = JCS_EXT_RGBA;
    // The defaults depend on the colour space, so that has to be set before. The progressive scans
    // replace part of the defaults and have to come after.
    jpeg_set_defaults(&jpeg);
    if (isProgressive) jpeg_simple_progression(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    while (jpeg.next_scanline < jpeg.image_height) {
        // The library wants a pointer to writable rows but only reads them when it compresses.
        auto* row = const_cast<JSAMPROW>(image.pixels() + jpeg.next_scanline * jpeg.image_width * 4);
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    Bytes bytes(file, file + size);
    free(file);
    return bytes;
}

// Goes through a real file, since TIFFOpen takes a path. It changes the folder of Files on the
// way, so a caller that reads by name must set its own folder afterwards.
Bytes tiffOf(const Image& image)
{
    const TemporaryFolder folder;
    TIFF* tiff = TIFFOpen((folder / "a.tif").c_str(), "w");
    const uint16_t extra[] = {EXTRASAMPLE_UNASSALPHA};
    TIFFSetField(tiff, TIFFTAG_IMAGEWIDTH, image.width());
    TIFFSetField(tiff, TIFFTAG_IMAGELENGTH, image.height());
    TIFFSetField(tiff, TIFFTAG_SAMPLESPERPIXEL, 4);
    // RGB accounts for three of the four samples; the fourth has to be declared, here as alpha
    // that hasn't been multiplied into the colours.
    TIFFSetField(tiff, TIFFTAG_EXTRASAMPLES, 1, extra);
    TIFFSetField(tiff, TIFFTAG_BITSPERSAMPLE, 8);
    TIFFSetField(tiff, TIFFTAG_PHOTOMETRIC, PHOTOMETRIC_RGB);
    TIFFSetField(tiff, TIFFTAG_PLANARCONFIG, PLANARCONFIG_CONTIG);
    TIFFSetField(tiff, TIFFTAG_ROWSPERSTRIP, image.height());
    for (int y = 0; y < image.height(); ++y) {
        TIFFWriteScanline(tiff, const_cast<uint8_t*>(image.pixels()) + y * image.width() * 4,
                          static_cast<uint32_t>(y));
    }
    // Closing writes what is still held back, so it has to come before the reading.
    TIFFClose(tiff);
    Files::setFolder(folder.path());
    return *Files::read("a.tif");
}

/// Grey with 16 bits a pixel; `grey` gives the upper eight.
Bytes deepPng(int side, int interlace, uint8_t (*grey)(int x, int y))
{
    Bytes file;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    const auto append = [](png_structp png, png_bytep bytes, size_t count) {
        std::copy_n(bytes, count, std::back_inserter(*static_cast<Bytes*>(png_get_io_ptr(png))));
    };
    // The flush function is empty but must be given: with a null pointer libpng would take its
    // own, which treats the io pointer as a FILE.
    png_set_write_fn(png, &file, append, [](png_structp) {});
    png_set_IHDR(png, info, side, side, 16, PNG_COLOR_TYPE_GRAY, interlace, 0, 0);
    png_write_info(png, info);
    // Adam7 takes seven passes and a plain file one. In every pass all full rows are handed over
    // again, and libpng picks the pixels it needs.
    for (int pass = png_set_interlace_handling(png); pass > 0; --pass) {
        for (int y = 0; y < side; ++y) {
            // Both bytes of a sample are the same, so 130 becomes 0x8282. The upper eight bits are
            // then plain, whatever the byte order.
            Bytes row;
            for (int x = 0; x < side; ++x)
                row.insert(row.end(), 2, grey(x, y));
            png_write_row(png, row.data());
        }
    }
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return file;
}

} // namespace

TEST(Image, DeepPicturesKeepTheirColoursAndRows)
{
    // The value is 128 plus the pixel's index, at most 128 + 8 + 72 = 208, so it fits in a byte
    // and no two pixels are alike. A swapped row or column is noticed at once.
    const auto grey = [](int x, int y) { return static_cast<uint8_t>(128 + x + 9 * y); };
    for (const int interlace : {PNG_INTERLACE_NONE, PNG_INTERLACE_ADAM7}) {
        const Image image = Image::decode(deepPng(9, interlace, grey));
        ASSERT_EQ(image.width(), 9);
        for (int i = 0; i < 81; ++i)
            ASSERT_EQ(image.pixels()[4 * i + 1], 128 + i) << "interlace " << interlace;
    }
}

TEST(Image, IsReadByContent)
{
    const Image original = sample();
    for (const Bytes& file : {original.png(), tiffOf(original)}) {
        const Image read = Image::decode(file);
        ASSERT_EQ(read.width(), 12);
        ASSERT_EQ(read.height(), 6);
        // One column out of each stripe.
        for (int x : {0, 5, 11})
            EXPECT_EQ(pixel(read, x, 3), pixel(original, x, 3));
        EXPECT_EQ(read.alphaAt(5, 0), 128);
    }
    // JPEG loses detail at edges, so the photo has one colour and is looked at in its middle.
    const Image photo = Image::decode(jpegOf(stripes(16, 16, {{200, 100, 50}})));
    ASSERT_EQ(photo.width(), 16);
    EXPECT_EQ(pixel(photo, 8, 8), Pixel(200, 100, 50));
}

TEST(Image, IsDecodedOnceForAllThreads)
{
    const TemporaryFolder folder;
    const Image original = stripes(300, 300, {{250, 10, 20}, {5, 15, 230}});
    original.save(folder / "a.png");
    Files::setFolder(folder.path());
    // Which thread gets to the pixels first is up to chance, so it is tried several times.
    for (int round = 0; round < 20; ++round) {
        const Image image = Image::load("a.png");
        image.decodeAhead();
        const uint8_t* elsewhere = nullptr;
        // The thread has a copy of the image. Equal pointers show that both copies share one set
        // of pixels and that nothing was decoded a second time.
        std::jthread([&elsewhere, image] { elsewhere = image.pixels(); }).join();
        EXPECT_EQ(elsewhere, image.pixels());
        EXPECT_FALSE(image.isExpected());
        EXPECT_TRUE(std::equal(elsewhere, elsewhere + image.byteCount(), original.pixels()));
    }
}

TEST(Image, GivesNothingForBrokenFiles)
{
    for (const Bytes& whole : {sample().png(), jpegOf(sample()), tiffOf(sample())}) {
        for (size_t length = 0; length < whole.size(); length += 7) {
            Image::decode(
                Bytes(whole.begin(), whole.begin() + static_cast<ptrdiff_t>(length))); // must return
        }
        for (size_t place = 0; place < whole.size(); ++place) {
            Bytes bent = whole;
            bent[place] ^= 0xFF;
            const Image read = Image::decode(bent);
            // Some bent files can still be read, so success isn't what counts. Whatever comes out
            // must have four bytes for each pixel it claims; an empty image fits this too.
            EXPECT_EQ(read.byteCount(), static_cast<size_t>(read.width()) * read.height() * 4);
        }
    }
    EXPECT_FALSE(Image::decode({}));
    EXPECT_FALSE(Image::decode(Bytes(100, 'x')));
}

/// A scan of few bytes goes over the whole picture, and a file can hold any number of them.
TEST(Image, GivesUpAPhotoOfEndlessScans)
{
    const Bytes photo = jpegOf(sample(), true);
    constexpr uint8_t kScan[] = {0xFF, 0xDA};
    // The last start-of-scan mark. Compressed data can't hold this pair, as a zero byte follows
    // every 0xFF there, so all from here to the end mark is one scan that can be repeated.
    const auto scan = std::find_end(photo.begin(), photo.end(), std::begin(kScan), std::end(kScan));
    for (const auto& [scans, isRead] : {std::pair(2, true), std::pair(1000, false)}) {
        Bytes longer(photo.begin(), scan);
        for (int i = 0; i < scans; ++i)
            longer.insert(longer.end(), scan, photo.end() - 2); // up to the mark of the end
        longer.insert(longer.end(), photo.end() - 2, photo.end());
        EXPECT_EQ(!Image::decode(longer).empty(), isRead) << scans;
    }
}

TEST(Image, SavingTellsOfAFullDisk)
{
    const TemporaryFolder folder;
    EXPECT_TRUE(sample().save(folder / "a.png"));
    // On Linux this device can be opened, but every write fails for lack of space. So the error
    // comes up only while writing or closing.
    EXPECT_FALSE(sample().save("/dev/full"));
}

TEST(Image, LearnsNewFormats)
{
    const Bytes file{'N', 'E', 'W'};
    // The decoder returns an empty image for all other bytes, since it isn't taken out again at
    // the end of the test. For the same reason it has its own copy of the bytes.
    Image::addDecoder([file](const Bytes& bytes) { return bytes == file ? stripes(3, 1, {kRed}) : Image(); });
    EXPECT_EQ(Image::decode(file).width(), 3);
}

TEST(Files, AskTheGamesSourceFirstAndStayInsideTheFolder)
{
    struct Archive : FileSource {
        std::optional<Bytes> read(const std::string& name) override
        {
            // Without a value here the search goes on in the folder, which is how plain.txt is
            // found.
            return name == "both.txt" ? std::optional(Bytes{'a'}) : std::nullopt;
        }
    };
    const TemporaryFolder folder;
    for (const char* name : {"both.txt", "plain.txt"})
        std::ofstream(folder / name) << "f";
    std::filesystem::create_directory(folder / "inner");
    // The folder itself may be given with dots in it; only the names that are read are held inside
    // it.
    Files::setFolder(folder / "inner/..");
    Files::setSource(std::make_shared<Archive>());

    EXPECT_EQ(Files::read("both.txt"), Bytes{'a'});
    EXPECT_EQ(Files::read("plain.txt"), Bytes{'f'});
    Files::setFolder(folder / "inner");
    for (const char* name : {"../plain.txt", "x/../../plain.txt", "", "Both.txt", "both", "."})
        EXPECT_FALSE(Files::read(name)) << name;
    // The source would otherwise stay in place for the tests that follow.
    Files::setSource(nullptr);
}
