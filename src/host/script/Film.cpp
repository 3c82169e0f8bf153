#include "host/script/Film.h"

#include <algorithm>

namespace host {

namespace {

constexpr size_t kColumns = 6;
constexpr size_t kChannels = 4;

/// Each pixel is the mean of four. `to` is the upper left pixel of the frame's place in a wider picture.
void copyHalved(const engine::Image& frame, uint8_t* to, size_t rowBytes)
{
    const size_t frameRow = static_cast<size_t>(frame.width()) * kChannels;
    for (size_t y = 0; y < static_cast<size_t>(frame.height() / 2); ++y) {
        for (size_t x = 0; x < static_cast<size_t>(frame.width() / 2); ++x) {
            const uint8_t* upper = frame.pixels() + 2 * y * frameRow + 2 * x * kChannels;
            const uint8_t* lower = upper + frameRow;
            for (size_t c = 0; c < kChannels; ++c)
                to[y * rowBytes + x * kChannels + c] =
                    (upper[c] + upper[c + kChannels] + lower[c] + lower[c + kChannels]) / 4;
        }
    }
}

} // namespace

engine::Image filmStrip(const std::vector<engine::Image>& frames)
{
    if (frames.empty()) return {};
    const size_t width = frames[0].width() / 2, height = frames[0].height() / 2;
    const size_t columns = std::min(kColumns, frames.size());
    const size_t rows = (frames.size() + columns - 1) / columns;
    const size_t rowBytes = columns * width * kChannels;
    engine::Bytes pixels(rows * height * rowBytes);
    for (size_t i = 0; i < frames.size(); ++i) {
        if (frames[i].width() != frames[0].width() || frames[i].height() != frames[0].height()) continue;
        copyHalved(frames[i], &pixels[i / columns * height * rowBytes + i % columns * width * kChannels],
                   rowBytes);
    }
    return {static_cast<int>(columns * width), static_cast<int>(rows * height), std::move(pixels)};
}

} // namespace host
