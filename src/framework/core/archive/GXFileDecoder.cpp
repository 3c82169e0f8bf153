#include "framework/core/archive/GXFileDecoder.h"

#include "framework/core/codec/Checksum.h"
#include "framework/core/codec/Compression.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/File.h"

#include <cstdio>
#include <utility>

namespace gorvanBase::util::GXFileDecoder {

namespace {

/// What one member may unpack into. A few bytes can unpack into more than a device has: that is no asset of
/// ours.
constexpr int64_t kLongest = 256 << 20;

/// Hands bytes on as long as there is room for them.
class Bounded : public IO::Stream {
public:
    Bounded(IO::Stream& out, std::atomic<int64_t>& room) : Stream(kCanWrite), out_(out), room_(room) {}

    int64_t write(const void* bytes, size_t length) override
    {
        const auto wanted = static_cast<int64_t>(length);
        taken_ += wanted;
        return room_.fetch_sub(wanted) < wanted ? -1 : out_.write(bytes, length);
    }
    void giveBack() { room_ += std::exchange(taken_, 0); }

private:
    IO::Stream& out_;
    std::atomic<int64_t>& room_;
    int64_t taken_ = 0;
};

bool unpack(IO::Stream& content, IO::Stream& out)
{
    std::atomic<int64_t> room = kLongest;
    Bounded unpacked(out, room);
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
                       const std::string& path, std::atomic<int64_t>& room)
{
    const std::string unfinished = IO::File::unfinishedName(path);
    IO::FileStream file;
    if (!file.open(unfinished, IO::kModeNewFile)) return GX_FAILED;
    Bounded bounded(file, room);
    GXResult result = extractToStream(reader, index, key, bounded);
    file.close();
    if (!GX_isFailure(result) && !isContentOf(unfinished, reader.members()[index])) result = GX_FAILED;
    if (!GX_isFailure(result) && std::rename(unfinished.c_str(), path.c_str()) != 0) result = GX_FAILED;
    if (GX_isFailure(result)) {
        std::remove(unfinished.c_str());
        bounded.giveBack();
    }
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
