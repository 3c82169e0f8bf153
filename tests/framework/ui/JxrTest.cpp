#include "framework/ui/Jxr.h"

#include "engine/files/image.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <string_view>

#include <JXRGlue.h>
#undef max
#undef min

namespace {

/// Writes a picture without loss.
std::vector<uint8_t> encode(const PKPixelFormatGUID& format, int width, int height,
                            std::vector<uint8_t> pixels)
{
    std::vector<uint8_t> file(100000);
    WMPStream* stream = nullptr;
    PKImageEncode* encoder = nullptr;
    CreateWS_Memory(&stream, file.data(), file.size());
    PKImageEncode_Create_WMP(&encoder);

    PKPixelInfo info{};
    info.pGUIDPixFmt = &format;
    PixelFormatLookup(&info, LOOKUP_FORWARD);
    CWMIStrCodecParam how{};
    how.cfColorFormat = info.cfColorFormat == Y_ONLY ? Y_ONLY : YUV_444;
    how.bdBitDepth = BD_LONG;
    how.bfBitstreamFormat = FREQUENCY;
    how.olOverlap = OL_ONE;
    how.sbSubband = SB_ALL;
    how.uiDefaultQPIndex = 1;
    how.uiDefaultQPIndexAlpha = 1;
    how.uAlphaMode = info.grBit & PK_pixfmtHasAlpha ? 2 : 0;

    encoder->Initialize(encoder, stream, &how, sizeof how);
    if (how.uAlphaMode == 2) encoder->WMP.wmiSCP_Alpha.uiDefaultQPIndex = 1;
    encoder->SetPixelFormat(encoder, format);
    encoder->SetSize(encoder, width, height);
    encoder->SetResolution(encoder, 96, 96);
    const auto row = static_cast<U32>(pixels.size() / height);
    EXPECT_FALSE(Failed(encoder->WritePixels(encoder, height, pixels.data(), row)));
    size_t end = 0;
    stream->GetPos(stream, &end);
    encoder->Release(&encoder); // closes the stream
    file.resize(std::max<size_t>(end, 4000));
    return file;
}

struct Case {
    const char* name;
    const PKPixelFormatGUID& format;
    int bytesPerPixel;
    GXResult result;
};

std::vector<uint8_t> ramp(int count)
{
    std::vector<uint8_t> bytes(count);
    for (int i = 0; i < count; ++i)
        bytes[i] = static_cast<uint8_t>(i * 5);
    return bytes;
}

TEST(Jxr, GivesRgbaWhateverTheFileHolds)
{
    constexpr int kWidth = 21, kHeight = 17;
    const Case kCases[] = {{"alpha", GUID_PKPixelFormat32bppBGRA, 4, GX_OK},
                           {"colour", GUID_PKPixelFormat24bppBGR, 3, kJxrMade},
                           {"grey", GUID_PKPixelFormat8bppGray, 1, kJxrMade}};
    for (auto& c : kCases) {
        const auto pixels = ramp(kWidth * kHeight * c.bytesPerPixel);
        GXJxrImage image;
        EXPECT_EQ(GX_jxr_loadFromMemory(encode(c.format, kWidth, kHeight, pixels), image), c.result)
            << c.name;
        ASSERT_EQ(image.pixels.size(), size_t{kWidth * kHeight * 4}) << c.name;
        const int blue = c.bytesPerPixel > 1 ? 2 : 0;
        for (int i = 0; i < kWidth * kHeight; ++i) {
            const uint8_t* from = pixels.data() + i * c.bytesPerPixel;
            ASSERT_EQ(image.pixels[i * 4], from[blue]) << c.name << i;
            ASSERT_EQ(image.pixels[i * 4 + 2], from[0]) << c.name << i;
            ASSERT_EQ(image.pixels[i * 4 + 3], c.bytesPerPixel == 4 ? from[3] : 255) << c.name << i;
        }
    }
}

TEST(Jxr, RefusesWhatIsNoPicture)
{
    GXJxrImage image;
    EXPECT_EQ(GX_jxr_loadFromMemory(ramp(200), image), kJxrCodec);
    EXPECT_EQ(GX_jxr_loadFromMemory({}, image), kJxrCodec);
    EXPECT_EQ(GX_jxr_load_fromStream(nullptr, image), kJxrNoStream);
    EXPECT_TRUE(image.pixels.empty());
}

TEST(Jxr, RefusesAPictureWhosePartsDontFit)
{
    auto file = encode(GUID_PKPixelFormat24bppBGR, 64, 48, ramp(64 * 48 * 3));
    const auto* told = reinterpret_cast<const uint8_t*>(&GUID_PKPixelFormat24bppBGR);
    const auto* lie = reinterpret_cast<const uint8_t*>(&GUID_PKPixelFormat8bppGray);
    const auto place = std::search(file.begin(), file.end(), told, told + sizeof(PKPixelFormatGUID));
    ASSERT_NE(place, file.end());
    std::copy_n(lie, sizeof(PKPixelFormatGUID), place);
    GXJxrImage image;
    EXPECT_EQ(GX_jxr_loadFromMemory(file, image), kJxrFormat);

    file = encode(GUID_PKPixelFormat32bppBGRA, 16, 16, ramp(16 * 16 * 4));
    ASSERT_EQ(GX_jxr_loadFromMemory(file, image), GX_OK);
    constexpr std::string_view kBegin = "WMPHOTO"; // first the colours, then the alpha
    const auto colours = std::ranges::search(file, kBegin).begin();
    const auto alpha = std::search(colours + 1, file.end(), kBegin.begin(), kBegin.end());
    ASSERT_NE(alpha, file.end());
    alpha[12] = alpha[14] = 1; // 256 points wider and higher
    EXPECT_EQ(GX_jxr_loadFromMemory(file, image), kJxrFormat);
}

TEST(Jxr, DamagedPicturesDoNoHarm)
{
    const auto whole = encode(GUID_PKPixelFormat24bppBGR, 64, 48, ramp(64 * 48 * 3));
    std::minstd_rand random(7);
    GXJxrImage image;
    for (int i = 0; i < 200; ++i) {
        auto bent = whole;
        for (int bytes = 0; bytes < 3; ++bytes)
            bent[random() % bent.size()] = static_cast<uint8_t>(random());
        GX_jxr_loadFromMemory(bent, image);
        EXPECT_EQ(image.pixels.size(), size_t{4} * image.width * image.height);
    }
    EXPECT_EQ(GX_jxr_loadFromMemory(whole, image), kJxrMade);
}

TEST(Jxr, TheEngineKnowsItByItsFirstBytes)
{
    registerJxr();
    EXPECT_EQ(engine::Image::decode(encode(GUID_PKPixelFormat24bppBGR, 8, 6, ramp(8 * 6 * 3))).width(), 8);
    EXPECT_FALSE(engine::Image::decode(ramp(200)));
}

} // namespace
