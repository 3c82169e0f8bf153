#pragma once

#include "engine/files/image.h"

namespace engine {

/// Each gives an empty image when the file is of another kind or broken.
Image decodePng(const Bytes& file);
Image decodeJpeg(const Bytes& file);
Image decodeTiff(const Bytes& file);

/// No picture of the game comes near this; a broken header does.
inline constexpr int kLargestImageSide = 16384;

inline bool isImageSize(int64_t width, int64_t height)
{
    return width > 0 && height > 0 && width <= kLargestImageSide && height <= kLargestImageSide;
}

} // namespace engine
