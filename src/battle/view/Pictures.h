#pragma once

#include "engine/sprite/sprite.h"
#include "framework/animation/GXSSPlayerKemo.h"

/// The battle's rules read places and sizes from its nodes, so none of these is ever null: a missing file
/// gives a node that shows nothing.
namespace Zyn {

inline constexpr float kFramesPerSecond = 60;
constexpr float seconds(int frames)
{
    return static_cast<float>(frames) / kFramesPerSecond;
}
/// So many frames at most the battle waits for one thing, whatever a data file asks for.
inline constexpr int kLongestWait = 1200;

engine::Ref<engine::Sprite> picture(const std::string& name);
engine::Ref<engine::Sprite> picture(const std::string& name, engine::Point position,
                                    engine::Point anchor = {0.5f, 0.5f});

/// How an animation is shown.
struct Showing {
    engine::Point at{};
    int z = 0;
    int tag = engine::kNoTag;
    float scale = 1;
    int delay = 0; ///< frames
    const GXSSTextureChangeDataKemo* change = nullptr;
};

/// Plays an animation on `parent`, and removes it at its end:
///
///     playOnce(stage.mainLayer(), "burst.ssd", {.at = unit.position(), .z = 102});
GXSSPlayerKemo& playOnce(engine::Node& parent, const std::string& file, const Showing& how = {});
/// Its last frame stays.
GXSSPlayerKemo& playAndStay(engine::Node& parent, const std::string& file, const Showing& how = {});
GXSSPlayerKemo& playEndlessly(engine::Node& parent, const std::string& file, const Showing& how = {});

/// From its first frame, also after it has ended.
void replay(GXSSPlayer& player);

/// The middle of a node's content, in its own space.
engine::Point centreOf(const engine::Node& node);

} // namespace Zyn
