#pragma once

#include <cstdint>

/// The answer of a framework function that can fail in more than one way: a failure has the top bit set and
/// is written in hexadecimal, as GX_failure(0xa0000001).
using GXResult = int;

constexpr GXResult GX_failure(uint32_t code)
{
    return static_cast<GXResult>(code | 0x80000000u);
}

constexpr bool GX_isFailure(GXResult result)
{
    return result < 0;
}

inline constexpr GXResult GX_OK = 0;
/// A failure without a code of its own.
inline constexpr GXResult GX_FAILED = GX_failure(0x80000000);
