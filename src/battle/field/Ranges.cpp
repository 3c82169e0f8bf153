#include "battle/field/Ranges.h"

#include "battle/field/Geometry.h"
#include "battle/unit/CharacterSkillInfo.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>
#include <box2d/b2_circle_shape.h>
#include <box2d/b2_polygon_shape.h>

using engine::Point;
using engine::radians;
using engine::Size;
using namespace Zyn;

namespace {

/// Walls are measured by the screen, not by the field.
constexpr Size kScreen{320, 480};
constexpr float kSliceDegrees = 10;
constexpr int kSlices = 36;

using Corners = std::array<b2Vec2, 4>;

/// Whether a convex shape touches the body. The corners go round in either direction, and may fall together:
/// data files have areas without width, on which the physics' own builder would abort.
bool polygonOverlaps(const Corners& corners, const b2Transform& place, const Outline& body)
{
    b2PolygonShape polygon;
    b2Vec2* const vertices = polygon.m_vertices;
    int& count = polygon.m_count;
    for (const b2Vec2& corner : corners) {
        if (!corner.IsValid()) return false;
        const auto isSame = [&](b2Vec2 other) { return b2Distance(corner, other) < b2_linearSlop; };
        if (std::none_of(vertices, vertices + count, isSame)) vertices[count++] = corner;
    }
    if (count == 1) return overlap(placed(circleShape(polygon.m_radius), b2Mul(place, vertices[0])), body);
    if (count == 2) { // a hair's breadth gives it ends: a bare line would reach all that is in line with it
        const b2Vec2 along = vertices[1] - vertices[0];
        const b2Vec2 aside = b2_linearSlop / along.Length() * b2Cross(1.0f, along);
        vertices[2] = vertices[1] + aside;
        vertices[3] = vertices[0] + aside;
        count = 4;
    }
    if (b2Cross(vertices[1] - vertices[0], vertices[2] - vertices[1]) < 0)
        std::reverse(vertices, vertices + count);

    polygon.m_centroid.SetZero();
    for (int i = 0; i < count; ++i) {
        polygon.m_normals[i] = b2Cross(vertices[(i + 1) % count] - vertices[i], 1.0f);
        polygon.m_normals[i].Normalize();
        polygon.m_centroid += (1.0f / static_cast<float>(count)) * vertices[i];
    }
    return overlap({&polygon, place}, body);
}

b2Transform at(Point centre)
{
    return {viewToPhysics_All(centre), b2Rot(0)};
}

/// In metres, from points.
Corners cornersOf(const engine::Rect& rect)
{
    return {toMetres({rect.x, rect.y}), toMetres({rect.right(), rect.y}),
            toMetres({rect.right(), rect.top()}), toMetres({rect.x, rect.top()})};
}

Corners centred(Size size)
{
    return cornersOf({{-size.width / 2, -size.height / 2}, size});
}

/// A rectangle as the player sees it: turned clockwise first, and slanted then.
bool seenRectOverlaps(Corners corners, Point origin, float angle, const Outline& body)
{
    for (b2Vec2& corner : corners) {
        corner = turned(corner, -angle);
        corner.y *= kSlant;
    }
    return polygonOverlaps(corners, at(origin), body);
}

/// The slice of a ring that lies clockwise of `fromDegrees`, which counts counter-clockwise from upward.
bool sliceOverlaps(Point centre, float innerRadius, float outerRadius, float fromDegrees, const Outline& body)
{
    const b2Vec2 inner = toMetres({0, innerRadius}), outer = toMetres({0, outerRadius});
    const float from = radians(fromDegrees), to = radians(fromDegrees - kSliceDegrees);
    return polygonOverlaps({turned(inner, from), turned(inner, to), turned(outer, to), turned(outer, from)},
                           at(centre), body);
}

/// The size of the strip that an area lays on a wall, half of it beyond the field; none when it spares the
/// wall.
std::optional<Size> wallStrip(int wall, const BattleAttackAreaData& area)
{
    const bool lying = wall == kTopWall || wall == kBottomWall;
    float depth = lying ? area.areaTypeH : area.areaTypeW;
    if (isOneOf(area.targetCondition, {kTargetCondition::OneWall, kTargetCondition::OppositeWall})) {
        if (wall != wallNamedBy(area.targetConditionParam)) return std::nullopt;
        if (wall == kBottomWall || wall == kLeftWall) depth *= 2;
    }
    return lying ? Size{kScreen.width, depth} : Size{depth, kScreen.height};
}

float rotationOf(const BattleAttackAreaData& area)
{
    return radians(static_cast<float>(area.rot));
}

bool movingPieceOverlaps(const BattleAttackAreaData& area, const Outline& body, Point point)
{
    const Point centre = point + Point{area.offsetX, area.offsetY};
    switch (area.areaType) {
    case kAreaType::OffsetRectangle:
        return ZynAi_Func::OnSquareRange(centre, body, {area.areaTypeW, area.areaTypeH}, rotationOf(area));
    case kAreaType::Circle:
    case kAreaType::MineCircle:
    case kAreaType::DarkMineCircle: return mOnSkillRange(centre, body, area.areaTypeW);
    default: return false;
    }
}

} // namespace

namespace Zyn {

bool mOnSkillRange(Point centre, const Outline& body, float radius, b2Vec2* touchPoint)
{
    const b2CircleShape circle = circleShape(radius / kPointsPerMetre);
    const Outline range = placed(circle, viewToPhysics_All(centre));
    const b2Manifold manifold = gCheckCollide(body, range);
    if (manifold.pointCount == 0) return false;
    if (touchPoint) {
        b2WorldManifold world;
        world.Initialize(&manifold, body.transform, body.shape->m_radius, range.transform, circle.m_radius);
        *touchPoint = world.points[0];
    }
    return true;
}

bool mOnSkillRange(Body centre, const Outline& body, float radius)
{
    return mOnSkillRange(centre.viewPosition(), body, radius);
}

bool mOutSkillRange(Point centre, const Outline& body, float radius)
{
    return isCircle(body) &&
           !gCheckIn(placed(circleShape(radius / kPointsPerMetre), viewToPhysics_All(centre)), body);
}

bool mOutSkillRange(Body centre, const Outline& body, float radius)
{
    return mOutSkillRange(centre.viewPosition(), body, radius);
}

bool mCheckCircleRange(Point point, Point centre, float radius)
{
    const Point offset = point - centre;
    const float across = radius / 80 * 160, upward = radius / 93 * 160;
    return offset.x * offset.x / (across * across) + offset.y * offset.y / (upward * upward) <= 1;
}

} // namespace Zyn

namespace ZynAi_Func {

bool OnLineRange(Point from, Point to, const Outline& body, float width)
{
    const b2Vec2 start = viewToPhysics_All(from), end = viewToPhysics_All(to);
    const b2Vec2 way = end - start;
    return polygonOverlaps(centred({way.Length() * kPointsPerMetre, width}),
                           {0.5f * (start + end), b2Rot(std::atan2(way.y, way.x))}, body);
}

bool OnSquareRange(Point centre, const Outline& body, Size size, float angle)
{
    return seenRectOverlaps(centred(size), centre, angle, body);
}

bool OnCrossRange(Point centre, const Outline& body, Size size, float thickness, float angle)
{
    return OnSquareRange(centre, body, {size.width, thickness}, angle) ||
           OnSquareRange(centre, body, {thickness, size.height}, angle);
}

bool OnCrossWHRange(Point centre, const Outline& body, Size size, float length, float angle)
{
    return OnSquareRange(centre, body, {length, size.width}, angle) ||
           OnSquareRange(centre, body, {size.height, length}, angle);
}

bool OnXRange(Point centre, const Outline& body, float thickness, float halfAngle, float direction)
{
    return OnSquareRange(centre, body, {kEndlessBar, thickness}, halfAngle + direction) ||
           OnSquareRange(centre, body, {kEndlessBar, thickness}, direction - halfAngle);
}

bool OnWallRange(const Units& walls, const Outline& body, const BattleAttackAreaData& area)
{
    return std::ranges::any_of(walls, [&](const ZynBattleData* wall) {
        const std::optional<Size> strip = wallStrip(wall->mCharacterType, area);
        return strip && polygonOverlaps(centred(*strip), wall->body().outline().transform, body);
    });
}

bool OnFanRange(Point centre, const Outline& body, float radius, float openingDegrees, float directionDegrees)
{
    const float opening = std::min(openingDegrees, kSlices * kSliceDegrees);
    const float start = opening / 2 - directionDegrees;
    for (float slice = 0; slice < opening / kSliceDegrees; ++slice)
        if (sliceOverlaps(centre, 0, radius, start - kSliceDegrees * slice, body)) return true;
    return false;
}

bool OnAnnulusRange(Point centre, const Outline& body, float innerRadius, float outerRadius)
{
    for (float slice = 0; slice < kSlices; ++slice)
        if (sliceOverlaps(centre, innerRadius, outerRadius, 180 - kSliceDegrees * slice, body)) return true;
    return false;
}

bool OnSquareTraceRotRange(Point start, const Outline& body, float width, float length, float degrees)
{
    return seenRectOverlaps(cornersOf({-width / 2, 0, width, length}), start, radians(degrees), body);
}

bool OnWeakPointSquareRange(Point centre, Point weakPoint, float weakSize, Size size, float angle)
{
    return OnSquareRange(centre, placed(circleShape(weakSize / 2), viewToPhysics_All(weakPoint)), size,
                         angle);
}

bool OnWeakPointSquareTraceRotRange(Point start, Point weakPoint, float weakSize, float width, float length,
                                    float degrees)
{
    return OnSquareTraceRotRange(start, placed(circleShape(weakSize / 2), viewToPhysics_All(weakPoint)),
                                 width, length, degrees);
}

bool OnWeakPointAroundRange(Point centre, Point weakPoint, float weakSize, float radius)
{
    return mOnSkillRange(centre, placed(circleShape(weakSize / 2), viewToPhysics_All(weakPoint)), radius);
}

bool OnBarrierRangeAreaCheck(const BattleAttackAreaData& area, const Outline& body, Point point)
{
    constexpr float kRim = 2;
    const Point offset{area.offsetX, area.offsetY};
    switch (area.areaType) {
    // This kind has its place where the others have their size, and the other way round.
    case kAreaType::FixedRectangle:
        return OnSquareRange({area.areaTypeW, area.areaTypeH}, body, {offset.x, offset.y}, rotationOf(area));
    case kAreaType::FixedCircle: return mOnSkillRange(offset, body, area.areaTypeW + kRim);
    case kAreaType::MovingCircle: return mOnSkillRange(point + offset, body, area.areaTypeW + kRim);
    default: return false;
    }
}

bool OnBarrierRange(const CharacterSkillInfo* skill, const Outline& body, Point point)
{
    return skill && std::ranges::any_of(skill->linked, [&](const auto& piece) {
               return OnBarrierRangeAreaCheck(piece->data().attackArea, body, point);
           });
}

bool OnBarrierMoveRange(Point point, const CharacterSkillInfo* skill, const Outline& body)
{
    return skill && std::ranges::any_of(skill->linked, [&](const auto& piece) {
               return movingPieceOverlaps(piece->data().attackArea, body, point);
           });
}

} // namespace ZynAi_Func
