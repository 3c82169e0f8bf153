#include "framework/ui/Jxr.h"

#include "engine/base/immortal.h"
#include "engine/files/decoders.h"
#include "framework/core/storage/GXStorage.h"
#include "framework/core/threading/SeparateProcess.h"

#include <algorithm>
#include <cstring>
#include <memory>

// Last, because it defines macros with common names.
#include <JXRGlue.h>
#undef max
#undef min

namespace {

/// The library's objects are released through a function that they carry themselves.
struct Release {
    template <class T>
    void operator()(T* object) const
    {
        object->Release(&object);
    }
    void operator()(WMPStream* stream) const { stream->Close(&stream); }
};

/// Makes one of them; null when that fails.
template <class T, class Make, class... Args>
std::unique_ptr<T, Release> made(Make make, Args... args)
{
    T* object = nullptr;
    if (Failed(make(&object, args...))) object = nullptr;
    return std::unique_ptr<T, Release>(object);
}

struct Target {
    PKPixelFormatGUID format;
    int bytesPerPixel;
    int sourceBits; // of one pixel before the conversion
};

/// What the pixels are converted to before they're widened to four bytes.
GXResult findTarget(PKImageDecode& decoder, Target& target)
{
    PKPixelFormatGUID source;
    PKPixelInfo info{};
    info.pGUIDPixFmt = &source;
    if (Failed(decoder.GetPixelFormat(&decoder, &source)) || Failed(PixelFormatLookup(&info, LOOKUP_FORWARD)))
        return kJxrFormat;
    // The file tells one format and the picture in it another: the library writes the pixels in the second.
    const CWMImageInfo& picture = decoder.WMP.wmiI;
    if (picture.cfColorFormat != info.cfColorFormat || picture.bdBitDepth != info.bdBitDepth)
        return kJxrFormat;
    const int bits = static_cast<int>(info.cbitUnit);
    if (info.grBit & PK_pixfmtHasAlpha)
        target = {GUID_PKPixelFormat32bppRGBA, 4, bits};
    else if (info.cfColorFormat != Y_ONLY)
        target = {GUID_PKPixelFormat24bppRGB, 3, bits};
    else if (info.cbitUnit != 1)
        target = {GUID_PKPixelFormat8bppGray, 1, bits};
    else
        return kJxrDepth;
    return GX_OK;
}

/// The alpha is a picture of its own: the library writes it between the colours, as large as it claims to be.
bool alphaFits(PKImageDecode& decoder)
{
    if (!decoder.WMP.bHasAlpha) return true;
    WMPStream* stream = decoder.pStream;
    CWMImageInfo alpha{};
    CWMIStrCodecParam how{};
    how.pWStream = stream;
    size_t colours = 0;
    stream->GetPos(stream, &colours);
    stream->SetPos(stream, decoder.WMP.wmiDEMisc.uAlphaOffset);
    const bool isPicture = ImageStrDecGetInfo(&alpha, &how) == ICERR_OK;
    stream->SetPos(stream, colours);
    const CWMImageInfo& picture = decoder.WMP.wmiI;
    return isPicture && alpha.cWidth == picture.cWidth && alpha.cHeight == picture.cHeight &&
           alpha.bdBitDepth == picture.bdBitDepth;
}

/// Rows of `stride` bytes become RGBA; grey and colour pixels turn opaque.
std::vector<uint8_t> widened(const std::vector<uint8_t>& rows, size_t stride, int width, int height,
                             int bytesPerPixel)
{
    std::vector<uint8_t> wide;
    wide.reserve(static_cast<size_t>(width) * height * 4);
    const int green = bytesPerPixel > 1 ? 1 : 0, blue = bytesPerPixel > 1 ? 2 : 0;
    for (int y = 0; y < height; ++y) {
        const uint8_t* pixel = rows.data() + y * stride;
        for (int x = 0; x < width; ++x, pixel += bytesPerPixel)
            wide.insert(wide.end(),
                        {pixel[0], pixel[green], pixel[blue], bytesPerPixel == 4 ? pixel[3] : uint8_t(255)});
    }
    return wide;
}

GXResult decode(std::span<const uint8_t> bytes, GXJxrImage& image)
{
    // The library only reads from the stream, but asks for bytes that it could change.
    auto stream = made<WMPStream>(CreateWS_Memory, const_cast<uint8_t*>(bytes.data()), bytes.size());
    auto decoder = made<PKImageDecode>(PKImageDecode_Create_WMP);
    if (!stream || !decoder || Failed(decoder->Initialize(decoder.get(), stream.get()))) return kJxrCodec;

    I32 width = 0, height = 0;
    Target target{};
    if (Failed(decoder->GetSize(decoder.get(), &width, &height)) || !engine::isImageSize(width, height))
        return kJxrCodec;
    if (GXResult result = findTarget(*decoder, target); GX_isFailure(result)) return result;
    if (!alphaFits(*decoder)) return kJxrFormat;
    decoder->WMP.wmiSCP.uAlphaMode = target.bytesPerPixel == 4 ? 2 : 0; // 2: the colours and the alpha plane

    auto converter = made<PKFormatConverter>(PKCodecFactory_CreateFormatConverter);
    if (!converter) return kJxrCodec;
    if (Failed(converter->Initialize(converter.get(), decoder.get(), nullptr, target.format)))
        return kJxrFormat;

    // The pixels are converted in place, so there must be room for the wider of the two.
    const size_t bits = std::max(target.bytesPerPixel * 8, target.sourceBits);
    const size_t stride = (static_cast<size_t>(width) * bits + 7) / 8;
    std::vector<uint8_t> rows(stride * height);
    const PKRect whole{0, 0, width, height};
    if (Failed(converter->Copy(converter.get(), &whole, rows.data(), static_cast<U32>(stride))))
        return kJxrCodec;

    image = {width, height, widened(rows, stride, width, height, target.bytesPerPixel)};
    return target.bytesPerPixel == 4 ? GX_OK : kJxrMade;
}

/// What stands before the pixels in the answer of the process that decodes.
struct Answer {
    GXResult result = kJxrCodec;
    int width = 0;
    int height = 0;
};

std::string answer(std::string_view file)
{
    GXJxrImage image;
    const GXResult result = decode({reinterpret_cast<const uint8_t*>(file.data()), file.size()}, image);
    const Answer head{result, image.width, image.height};
    std::string text(reinterpret_cast<const char*>(&head), sizeof head);
    return text.append(reinterpret_cast<const char*>(image.pixels.data()), image.pixels.size());
}

engine::Image decodeJxr(const engine::Bytes& file)
{
    constexpr uint8_t kSignature[] = {'I', 'I', 0xBC};
    if (file.size() < 4 || !std::equal(std::begin(kSignature), std::end(kSignature), file.begin())) return {};
    GXJxrImage image;
    if (GX_isFailure(GX_jxr_loadFromMemory(file, image))) return {};
    return {image.width, image.height, std::move(image.pixels)};
}

} // namespace

GXResult GX_jxr_loadFromMemory(std::span<const uint8_t> bytes, GXJxrImage& image)
{
    using gorvanBase::Threading::SeparateProcess;
    static SeparateProcess& decoder = engine::immortal<SeparateProcess>(answer);
    image = {};
    const auto text = decoder.ask({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    Answer head;
    if (!text || text->size() < sizeof head) return kJxrCodec;
    std::memcpy(&head, text->data(), sizeof head);
    if (GX_isFailure(head.result)) return head.result;
    const auto pixels = std::string_view(*text).substr(sizeof head);
    if (!engine::isImageSize(head.width, head.height) ||
        pixels.size() != size_t{4} * static_cast<size_t>(head.width) * static_cast<size_t>(head.height))
        return kJxrCodec;
    const auto* first = reinterpret_cast<const uint8_t*>(pixels.data());
    image = {head.width, head.height, {first, first + pixels.size()}};
    return head.result;
}

GXResult GX_jxr_load_fromStream(gorvanBase::IO::Stream* stream, GXJxrImage& image)
{
    image = {};
    std::string bytes;
    if (!stream || !gorvanBase::IO::readToEnd(*stream, bytes)) return kJxrNoStream;
    return GX_jxr_loadFromMemory({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, image);
}

GXResult GX_jxr_load(const std::string& name, GXJxrImage& image)
{
    image = {};
    auto stream = gorvanBase::GXStorage::getReadStream(name);
    return stream ? GX_jxr_load_fromStream(stream.get(), image) : kJxrNotFound;
}

void registerJxr()
{
    engine::Image::addDecoder(decodeJxr);
}
