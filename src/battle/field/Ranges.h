#pragma once

#include "battle/field/Body.h"

struct BattleAttackAreaData;

namespace Zyn {

class CharacterSkillInfo;

/// A circle around a point of the view, its radius in points. It has no slant.
bool mOnSkillRange(engine::Point centre, const Outline& body, float radius, b2Vec2* touchPoint = nullptr);
bool mOnSkillRange(Body centre, const Outline& body, float radius);
/// Whether a round body sticks out of that circle; false for any other shape.
bool mOutSkillRange(engine::Point centre, const Outline& body, float radius);
bool mOutSkillRange(Body centre, const Outline& body, float radius);
/// The ellipse in which a tap counts.
bool mCheckCircleRange(engine::Point point, engine::Point centre, float radius);

} // namespace Zyn

/// Whether a body overlaps a shape. Places and sizes are in view points; angles turn clockwise, in radians
/// unless they are called degrees. A weak point is a circle whose size is its diameter in metres.
namespace ZynAi_Func {

using engine::Point;
using engine::Size;
using Zyn::Outline;

/// Long enough to cross the field from anywhere.
inline constexpr float kEndlessBar = 1000;

bool OnLineRange(Point from, Point to, const Outline& body, float width);
bool OnSquareRange(Point centre, const Outline& body, Size size, float angle);
/// A bar as wide as `size`, and one as high.
bool OnCrossRange(Point centre, const Outline& body, Size size, float thickness, float angle);
/// Two bars of the same `length`: the lying one as thick as `size` is wide, the upright one as it's high.
bool OnCrossWHRange(Point centre, const Outline& body, Size size, float length, float angle);
bool OnXRange(Point centre, const Outline& body, float thickness, float halfAngle, float direction);
/// Strips along the walls.
bool OnWallRange(const Zyn::Units& walls, const Outline& body, const BattleAttackAreaData& area);
/// In slices of ten degrees; direction 0 is upward.
bool OnFanRange(Point centre, const Outline& body, float radius, float openingDegrees,
                float directionDegrees);
bool OnAnnulusRange(Point centre, const Outline& body, float innerRadius, float outerRadius);
/// A rectangle that begins at `start`; at 0 degrees it reaches upward.
bool OnSquareTraceRotRange(Point start, const Outline& body, float width, float length, float degrees);

bool OnWeakPointSquareRange(Point centre, Point weakPoint, float weakSize, Size size, float angle);
bool OnWeakPointSquareTraceRotRange(Point start, Point weakPoint, float weakSize, float width, float length,
                                    float degrees);
bool OnWeakPointAroundRange(Point centre, Point weakPoint, float weakSize, float radius);

/// One piece of a barrier, whose owner stands at `point`.
bool OnBarrierRangeAreaCheck(const BattleAttackAreaData& area, const Outline& body, Point point);
/// The pieces are the areas of the skill's linked skills.
bool OnBarrierRange(const Zyn::CharacterSkillInfo* skill, const Outline& body, Point point);
bool OnBarrierMoveRange(Point point, const Zyn::CharacterSkillInfo* skill, const Outline& body);

} // namespace ZynAi_Func
