#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// A command text that an animation delivers when it reaches a frame, such as "se,coin".
struct GXSSUserData {
    std::array<int16_t, 7> reserved{};
    std::string text;
};

/// One visible part in one frame. Lengths are picture pixels and y runs downward, as the artist's tool
/// writes them; only the origin counts from the bottom of the cell.
struct GXSSEntry {
    enum Flags : uint16_t { kFlipX = 1, kFlipY = 2 };

    int16_t part = 0; // index into GXSSData::parts
    uint16_t flags = 0;
    int16_t sourceX = 0, sourceY = 0, sourceWidth = 0, sourceHeight = 0;
    int16_t x = 0, y = 0;
    int16_t originX = 0, originY = 0;
    int16_t alpha = 255;
    int16_t reserved = 0;
    float rotation = 0; // degrees, counter-clockwise
    float scaleX = 1, scaleY = 1;
    std::unique_ptr<GXSSUserData> userData; // null in nearly every entry
};

/// The entries of one frame in drawing order, the lowest first.
using GXSSFrame = std::vector<GXSSEntry>;

struct GXSSPart {
    int16_t reservedA = 0, reservedB = 0;
    int16_t image = 0; // index into the image names; outside of them the part shows nothing
    std::string name;
};

/// A baked animation: every frame lists what it shows, so the player has nothing to interpolate.
struct GXSSData {
    int16_t word0 = 0, word1 = 0;
    int16_t framesPerSecond = 0;
    std::vector<GXSSPart> parts;
    std::vector<GXSSFrame> frames;
};
