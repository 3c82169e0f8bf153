#pragma once

#include "framework/core/io/Stream.h"

#include <cstdint>
#include <optional>

/// Whole streams through zlib.
namespace gorvanBase::Data::Compression {

/// Sizes and Adler-32 (from 0) of what was read and what was written.
struct tagGX_DEFLATE_RESULT {
    int64_t inputSize = 0;
    int64_t outputSize = 0;
    uint32_t inputChecksum = 0;
    uint32_t outputChecksum = 0;
};

struct GzStreamDeflater {
    /// Packs the rest of `source` as small as it gets; nothing when a read or a write fails.
    static std::optional<tagGX_DEFLATE_RESULT> deflate(IO::Stream& source, IO::Stream& target);
};

struct GzStreamInflater {
    /// Unpacks one packed stream and returns the number of bytes written. A source that ends too early yields
    /// what it holds: who must know that all is there compares the checksum. Nothing when the bytes aren't
    /// packed ones or can't be written.
    static std::optional<int64_t> inflate(IO::Stream& source, IO::Stream& target);
};

} // namespace gorvanBase::Data::Compression
