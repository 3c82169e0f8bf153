#pragma once

#include "engine/files/image.h"

namespace engine {

/// Each gives an empty image when the file is of another kind or broken.
Image decodePng(const Bytes& file);
Image decodeJpeg(const Bytes& file);
Image decodeTiff(const Bytes& file);

struct PngSize {
    int64_t width = 0, height = 0;
};
/// As the head of the file tells it; 0 x 0 for another kind of file.
PngSize sizeOfPng(const Bytes& file);

/// No picture of the game comes near these; a broken header does. The second is a screen of 8K.
inline constexpr int kLargestImageSide = 16384;
inline constexpr int64_t kMostPixels = 7680 * 4320;

inline bool isImageSize(int64_t width, int64_t height)
{
    return width > 0 && height > 0 && width <= kLargestImageSide && height <= kLargestImageSide &&
           width * height <= kMostPixels;
}

} // namespace engine
