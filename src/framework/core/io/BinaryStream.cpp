#include "framework/core/io/BinaryStream.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace gorvanBase::IO {

BinaryStream::BinaryStream() : BinaryStream(std::string()) {}

BinaryStream::BinaryStream(std::string bytes)
    : Stream(kCanRead | kCanWrite | kCanSeek), bytes_(std::move(bytes))
{
}

int64_t BinaryStream::read(void* buffer, size_t length)
{
    if (position_ >= getLength()) return 0;
    const auto count = std::min(length, static_cast<size_t>(getLength() - position_));
    std::memcpy(buffer, bytes_.data() + position_, count);
    position_ += static_cast<int64_t>(count);
    return static_cast<int64_t>(count);
}

int64_t BinaryStream::write(const void* bytes, size_t length)
{
    if (length > 0) std::memcpy(reserve(length), bytes, length);
    return static_cast<int64_t>(length);
}

int64_t BinaryStream::padding(uint8_t byte, size_t count)
{
    if (count > 0) std::memset(reserve(count), byte, count);
    return position_;
}

int64_t BinaryStream::seek(int64_t offset, tagSEEK_ORIGIN origin)
{
    const int64_t target = seekTarget(offset, origin, position_, getLength());
    if (target < 0) return -1;
    position_ = target;
    return position_;
}

void BinaryStream::close()
{
    takeBytes();
}

std::string BinaryStream::takeBytes()
{
    position_ = 0;
    return std::exchange(bytes_, {});
}

char* BinaryStream::reserve(size_t length)
{
    const auto begin = static_cast<size_t>(position_);
    if (bytes_.size() < begin + length) bytes_.resize(begin + length);
    position_ += static_cast<int64_t>(length);
    return bytes_.data() + begin;
}

} // namespace gorvanBase::IO
