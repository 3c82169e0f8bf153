#pragma once

#include "framework/core/io/Stream.h"

#include <string>
#include <string_view>

namespace gorvanBase::IO {

/// A stream over bytes in memory, which it owns.
class BinaryStream : public Stream {
public:
    BinaryStream();
    /// Starts at the first of the given bytes.
    explicit BinaryStream(std::string bytes);

    int64_t read(void* buffer, size_t length) override;
    /// Writes over what follows the position and grows the stream when that isn't enough.
    int64_t write(const void* bytes, size_t length) override;
    /// Writes `count` times the same byte; returns the new position.
    int64_t padding(uint8_t byte, size_t count);

    int64_t seek(int64_t offset, tagSEEK_ORIGIN origin) override;
    int64_t getPosition() const override { return position_; }
    int64_t getLength() const override { return static_cast<int64_t>(bytes_.size()); }
    /// Leaves the stream empty.
    void close() override;

    std::string_view bytes() const { return bytes_; }
    /// Hands the bytes over and leaves the stream empty.
    std::string takeBytes();

private:
    /// The place for `length` bytes at the position, which moves behind them.
    char* reserve(size_t length);

    std::string bytes_;
    int64_t position_ = 0;
};

} // namespace gorvanBase::IO
