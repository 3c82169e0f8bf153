#include "framework/core/archive/GXFileDecoder.h"

#include "framework/core/codec/Checksum.h"
#include "framework/core/codec/Compression.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/File.h"

#include <cstdio>

namespace gorvanBase::util::GXFileDecoder {

namespace {

/// Hands on what a member unpacks into. A few bytes can unpack into more than a device has: that is no asset
/// of ours.
class Unpacked : public IO::Stream {
public:
    explicit Unpacked(IO::Stream& out) : Stream(kCanWrite), out_(out) {}

    int64_t write(const void* bytes, size_t length) override
    {
        constexpr size_t kLongest = 256 << 20;
        length_ += length;
        return length_ > kLongest ? -1 : out_.write(bytes, length);
    }

private:
    IO::Stream& out_;
    size_t length_ = 0;
};

bool unpack(IO::Stream& content, IO::Stream& out)
{
    Unpacked unpacked(out);
    return Data::Compression::GzStreamInflater::inflate(content, unpacked).has_value();
}

} // namespace

GXResult extractToStream(const Data::NtyReader& reader, size_t index, const Data::GX159::GorvanKey& key,
                         IO::Stream& out)
{
    IO::StreamPtr content;
    const GXResult result = reader.getContentStream(index, key, content);
    if (GX_isFailure(result)) return result;
    const bool done =
        reader.members()[index].isCompressed() ? unpack(*content, out) : IO::copyStream(*content, out) >= 0;
    return done ? GX_OK : GX_FAILED;
}

GXResult openMember(const Data::NtyReader& reader, size_t index, const Data::GX159::GorvanKey& key,
                    IO::StreamPtr& out)
{
    if (index < reader.members().size() && !reader.members()[index].isCompressed()) {
        return reader.getContentStream(index, key, out);
    }
    auto unpacked = std::make_unique<IO::BinaryStream>();
    const GXResult result = extractToStream(reader, index, key, *unpacked);
    if (GX_isFailure(result)) return result;
    unpacked->seek(0, IO::kSeekBegin);
    out = std::move(unpacked);
    return GX_OK;
}

GXResult extractToFile(const Data::NtyReader& reader, size_t index, const Data::GX159::GorvanKey& key,
                       const std::string& path)
{
    const std::string unfinished = IO::File::unfinishedName(path);
    IO::FileStream file;
    if (!file.open(unfinished, IO::kModeNewFile)) return GX_FAILED;
    GXResult result = extractToStream(reader, index, key, file);
    file.close();
    if (!GX_isFailure(result) && !isContentOf(unfinished, reader.members()[index])) result = GX_FAILED;
    if (!GX_isFailure(result) && std::rename(unfinished.c_str(), path.c_str()) != 0) result = GX_FAILED;
    if (GX_isFailure(result)) std::remove(unfinished.c_str());
    return result;
}

bool isContentOf(const std::string& path, const Data::SegmentInfo& member)
{
    IO::FileStream file;
    if (!file.open(path)) return false;
    if (const uint32_t checksum = member.contentChecksum())
        return GX_crc_from_stream(file, GX_adler32) == checksum;
    return member.isCompressed() || file.getLength() == member.contentSize();
}

} // namespace gorvanBase::util::GXFileDecoder
