#pragma once

#include "engine/sprite/sprite.h"

/// The shapes that show where a skill will hit. Each lies around its node's origin; lengths are points. They
/// only show: who is hit is decided in `field/Ranges.h`.
namespace Zyn::AreaShapes {

inline constexpr const char* kSkillCircle = "base_skill.png";
inline constexpr const char* kSquare = "zyn_attackarea_square.png";

/// The field shines through them all, and more so through those that turn or are made of other areas.
inline constexpr int kOpacity = 128, kFaint = 64;
/// What is that long reaches across the field from anywhere.
inline constexpr float kEndless = 1000;

/// Holds pieces, and gives them its opacity.
engine::Ref<engine::Node> group(int opacity);

engine::Ref<engine::Sprite> createAreaCircleSprite(float radius, const std::string& texture = kSkillCircle);
void setRadius(engine::Node& circle, float radius);
engine::Ref<engine::Sprite> rectangle(engine::Size size);

/// Along the field's borders; its origin is the field's.
engine::Ref<engine::Node> border(float thickness);
/// Along the left and the right border, and rising from one to the other; its origin is the field's.
engine::Ref<engine::Node> zigzag(float width);
/// Two bars that have `middle` in common and reach over `span`.
engine::Ref<engine::Node> cross(engine::Size middle, engine::Size span);

enum class Bands {
    Diagonals, ///< they lie like those of the field
    Coloured,  ///< the same, the rising one in red
    Star,      ///< the same with an upright cross
};
engine::Ref<engine::Node> bands(Bands kind, float width);

// These point upward.

/// In whole slices of ten degrees, from its left edge on.
engine::Ref<engine::Node> fan(float degrees, float radius);
engine::Ref<engine::Node> ring(float innerRadius, float outerRadius);
engine::Ref<engine::Node> bandAhead(float width, float length);

} // namespace Zyn::AreaShapes
