#pragma once

#include "framework/core/io/Stream.h"

#include <array>
#include <cstddef>
#include <string>

namespace gorvanBase::IO {

/// Reads a stream line by line. It only points to the stream, which nobody else reads meanwhile.
class BufferedReader {
public:
    explicit BufferedReader(Stream& stream) : stream_(stream) {}

    /// Up to `length` bytes; fewer only at the end.
    std::string read(size_t length);

    struct Line {
        std::string text;     ///< with its line end; empty at the end of the stream
        bool complete = true; ///< false when the line goes on with the next call
    };
    /// At most `limit` bytes of the line.
    Line readLine(size_t limit = std::string::npos);

private:
    /// Whether a byte is there, fetching the next block when none is left.
    bool fill();

    Stream& stream_;
    std::array<char, 8192> block_;
    size_t next_ = 0;
    size_t end_ = 0;
};

} // namespace gorvanBase::IO
