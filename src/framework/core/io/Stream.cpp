/*
 * Supplies the defaults of the stream interface and the helpers built on it. The defaults fail, do
 * nothing or give null, so a derived stream overrides just what it can do. The copying helpers go
 * through the virtual methods and work with any stream.
 */
#include "framework/core/io/Stream.h"

#include <array>

namespace gorvanBase::IO {

namespace {
using Block = std::array<char, 16 * 1024>;
}

int64_t Stream::read(void*, size_t)
{
    return -1;
}

int64_t Stream::write(const void*, size_t)
{
    return -1;
}

int64_t Stream::seek(int64_t, tagSEEK_ORIGIN)
{
    return -1;
}

int64_t Stream::getPosition() const
{
    return -1;
}

int64_t Stream::getLength() const
{
    return -1;
}

void Stream::close() {}

const DescriptorBlock* Stream::getDescriptorBlock() const
{
    return nullptr;
}

int64_t seekTarget(int64_t offset, tagSEEK_ORIGIN origin, int64_t position, int64_t length)
{
    switch (origin) {
    case kSeekBegin: return offset;
    case kSeekCurrent: return position + offset;
    // Subtracted because the offset counts back from the end: length 100 and offset 4 give 96.
    case kSeekEnd: return length - offset;
    }
    return -1;
}

bool readToEnd(Stream& stream, std::string& out)
{
    Block block;
    for (;;) {
        const int64_t count = stream.read(block.data(), block.size());
        // Zero is the end and a negative count a failure; what was appended before a failure stays
        // in `out`.
        if (count <= 0) return count == 0;
        out.append(block.data(), static_cast<size_t>(count));
    }
}

int64_t copyStream(Stream& from, Stream& to)
{
    Block block;
    int64_t total = 0;
    for (;;) {
        const int64_t count = from.read(block.data(), block.size());
        if (count <= 0) return count == 0 ? total : -1;
        // A short write counts as a failure too; what was copied before stays in the target.
        if (to.write(block.data(), static_cast<size_t>(count)) != count) return -1;
        total += count;
    }
}

} // namespace gorvanBase::IO
