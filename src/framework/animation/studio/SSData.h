#pragma once

#include "engine/render/renderer.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace gorvanThirdParty::SpriteStudio {

/// How a part meets what lies below it, and how corner colours meet the picture.
enum class SSBlendType : int16_t { Mix, Multiply, Add, Subtract };

struct SSColourBlend {
    SSBlendType type = SSBlendType::Mix;
    engine::CornerColours colours; // the opacity says how much of the colour
};

/// How far each corner is moved, in the order of engine::Quad, and in points that count upward.
using SSOffsets = std::array<engine::Point, 4>;

/// What a frame tells its delegates.
struct SSUserData {
    int part = 0;
    std::optional<int32_t> integer;
    std::optional<engine::Rect> rect;   // as the artist wrote it
    std::optional<engine::Point> point; // likewise
    std::optional<std::string> text;
};

/// What a part shows in one frame. Lengths are points.
struct SSPartEntry {
    int part = 0;
    bool flipX = false, flipY = false, isHidden = false;
    engine::Rect source; // of the picture, from its top left
    engine::Point position;
    engine::Point origin; // in the piece of picture, from its lower left
    float rotation = 0;   // degrees, counter-clockwise
    float scaleX = 1, scaleY = 1;
    int opacity = 255;
    SSOffsets offsets{};
    std::optional<SSColourBlend> colours;
};

struct SSPart {
    std::string name;
    int parent = -1;
    int image = -1;
    int type = 0; // 0 is drawn, 1 is only a place for others, all else is hidden
    SSBlendType blend = SSBlendType::Mix;
};

struct SSFrame {
    std::vector<SSPartEntry> parts; // the lowest first
    std::vector<SSUserData> userData;
};

/// A compiled animation.
struct SSData {
    bool hasHierarchy = false; // parts stand in their parent's space
    int framesPerSecond = 0;
    std::vector<std::string> images;
    std::vector<SSPart> parts; // parents before their children
    std::vector<SSFrame> frames;
};
/// Players and caches share it.
using SSDataHandle = std::shared_ptr<const SSData>;

/// Null when the bytes are cut, or when offsets, counts or indices in them don't fit together.
SSDataHandle readSSData(std::span<const uint8_t> bytes);

} // namespace gorvanThirdParty::SpriteStudio
