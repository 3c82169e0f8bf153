#pragma once

#include "framework/animation/studio/SSData.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace gorvanThirdParty::SpriteStudio::ss5 {

/// A named piece of a picture, in points from its top left.
struct Cell {
    std::string name;
    std::string image;
    engine::Rect rect;
};

/// How an instance part plays the animation in it.
struct Instance {
    enum LoopFlags : uint16_t { kEndless = 1, kReverse = 2, kPingPong = 4, kIndependent = 8 };

    int referenceFrame = 0; // of the outer animation, where the inner one begins
    int startFrame = 0;
    int endFrame = INT16_MAX; // at most the last
    float speed = 1;
    int loops = 1;
    uint16_t loopFlags = 0;
};

/// Everything that a part is in one frame. Lengths are points.
struct State {
    int cell = -1;
    engine::Point position;
    int opacity = 255;
    engine::Point anchor{0.5f, 0.5f};                  // in parts of the cell, from its lower left
    float rotationX = 0, rotationY = 0, rotationZ = 0; // degrees, counter-clockwise
    float scaleX = 1, scaleY = 1;
    engine::Size size; // 0: the cell's own
    engine::Point uvMove;
    float uvRotation = 0;
    float uvScaleX = 1, uvScaleY = 1;
    float boundingRadius = 0;
    bool isHidden = false, flipX = false, flipY = false;
    SSOffsets offsets{};
    std::optional<SSColourBlend> colours;
    Instance instance;
};

struct Part {
    static constexpr int kInstance = 3;

    std::string name;
    int parent = -1;
    int type = 0;
    SSBlendType blend = SSBlendType::Mix;
    std::string animation; // that an instance part plays: "pack/animation"
};

struct Frame {
    std::vector<State> parts; // by index
    std::vector<int> order;   // of their drawing, the lowest first
    std::vector<SSUserData> userData;
};

struct Animation {
    std::string name;
    int framesPerSecond = 0;
    std::vector<Frame> frames;
    std::vector<std::pair<std::string, int>> labels; // and their frames
};

/// Animations of the same parts.
struct AnimePack {
    static constexpr int kMostParts = 512;

    std::string name;
    std::vector<Part> parts; // parents before their children
    std::vector<Animation> animations;
};

struct ProjectData {
    std::string imageDirectory; // may be empty
    std::vector<Cell> cells;
    std::vector<AnimePack> packs;
};

/// Null when the bytes are cut, or when offsets, counts or indices in them don't fit together.
std::shared_ptr<const ProjectData> readProjectData(std::span<const uint8_t> bytes);

} // namespace gorvanThirdParty::SpriteStudio::ss5
