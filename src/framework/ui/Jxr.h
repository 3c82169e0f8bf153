#pragma once

#include "framework/core/Result.h"
#include "framework/core/io/Stream.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

/// A decoded JPEG XR picture: rows of R, G, B, A from the top.
struct GXJxrImage {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;
};

inline constexpr GXResult kJxrMade = 1; ///< the picture had no alpha; its pixels were widened
inline constexpr GXResult kJxrNoStream = GX_failure(0x80000000);
inline constexpr GXResult kJxrNotFound = GX_failure(0x80000002);
inline constexpr GXResult kJxrDepth = GX_failure(0x80000004);
inline constexpr GXResult kJxrFormat = GX_failure(0x80000008);
inline constexpr GXResult kJxrCodec = GX_failure(0x80000010);

// The library behind this trusts what it reads, and a damaged picture makes it write anywhere. So it works in a
// process of its own, and such a picture is a failure like any other.

/// Each gives GX_OK for a picture with alpha, kJxrMade for one without, or a failure and an empty image.
GXResult GX_jxr_load(const std::string& name, GXJxrImage& image);
GXResult GX_jxr_load_fromStream(gorvanBase::IO::Stream* stream, GXJxrImage& image);
GXResult GX_jxr_loadFromMemory(std::span<const uint8_t> bytes, GXJxrImage& image);

/// From now on the engine shows JPEG XR pictures under any name, as it does PNG.
void registerJxr();
