#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"

#include <box2d/b2_collision.h>
#include <optional>

class b2CircleShape;

/// The measures of the field, and questions about places on it. `Point` is view points, `b2Vec2` is metres.
namespace Zyn {

// --- Measures

inline constexpr float kPointsPerMetre = 32;
/// The field is seen at a slant: the physics world is that much taller than its picture.
inline constexpr float kSlant = 1.2f;
inline constexpr engine::Size kFieldSize{320, 385};
/// On the screen, where the field's lower edge lies at `kFieldBottom`.
inline constexpr engine::Point kFieldCenter{160, 231.5f};
inline constexpr float kFieldBottom = 78;
inline constexpr float kWorldWidth = 10;
inline constexpr float kWorldHeight = 14.437501f;
inline constexpr float kDegreesPerRadian = 57.29578f;
/// A touch nearer than this picks a unit.
inline constexpr float kPickRadius = 27.4f;

/// The character types of the four walls.
enum kWallKind : int { kTopWall = 86, kRightWall = 87, kBottomWall = 88, kLeftWall = 89 };
/// The wall that data files mean by 0 to 3; for any other number, none.
constexpr int wallNamedBy(int number)
{
    constexpr kWallKind kWalls[] = {kTopWall, kBottomWall, kRightWall, kLeftWall};
    return number >= 0 && number < 4 ? kWalls[number] : 0;
}

/// The values of `mPhysicsMode`. In billiards a bounce gains speed, and whoever is pushed hits too.
enum kPhysicsMode : int { kPhysicsNormal = 0, kPhysicsFast = 2, kPhysicsBilliards = 3 };

/// These two only take the slant out or put it in; the scale stays.
constexpr engine::Point physicsToView(engine::Point point)
{
    return {point.x, point.y / kSlant};
}
constexpr engine::Point viewToPhysics(engine::Point point)
{
    return {point.x, point.y * kSlant};
}
/// Points to metres and back, without regard to the slant.
inline b2Vec2 toMetres(engine::Point point)
{
    return {point.x / kPointsPerMetre, point.y / kPointsPerMetre};
}
inline engine::Point toPoints(b2Vec2 metres)
{
    return {metres.x * kPointsPerMetre, metres.y * kPointsPerMetre};
}
inline engine::Point physicsToView_All(b2Vec2 metres)
{
    return physicsToView(toPoints(metres));
}
inline b2Vec2 viewToPhysics_All(engine::Point point)
{
    return toMetres(viewToPhysics(point));
}
/// A cell of the 20 x 25 grid, in points with the slant put in: as `Field::addB2Body` wants it.
engine::Point getFieldPosition(int column, int row);
engine::Point getFieldPositionReverse(int column, int row);

constexpr engine::Point sGetMiddlePoint(engine::Point a, engine::Point b)
{
    return {(a.x + b.x) / 2, (a.y + b.y) / 2};
}
/// Counter-clockwise.
b2Vec2 turned(b2Vec2 vector, float radians);
float gGetSimpleDistance(engine::Point a, engine::Point b);

// --- Launching

/// How far a finger has to pull.
float gGetPullStartMoveDistance();
/// Metres a second.
float launchSpeed();
/// At launch speed, clockwise from straight up, in steps of two degrees.
b2Vec2 launchVelocity(double degrees);
/// At launch speed from `touch` towards `base`, in steps of two degrees; zero when they are the same.
b2Vec2 gGetSimpleVelocity(engine::Point touch, engine::Point base);

/// What the field's border does to a body's velocity.
struct BorderBounce {
    b2Vec2 velocity;
    bool changed = false;
    bool atBorder = false; ///< also when it already moves inwards
};
BorderBounce sReflectVelocityAtFieldBorder(b2Vec2 position, b2Vec2 velocity, float radiusInPoints);
/// The nearest place where a circle lies wholly on the field.
b2Vec2 clampedToField(b2Vec2 position, float radiusInPoints);

// --- Hits from behind

/// The side on which `contact` lies, seen from the target's centre; in the degrees of an enemy's facing.
int hitAngle(engine::Point targetPlace, engine::Point contact);
bool isFromBehind(int facing, int hitAngle);
/// `angle` receives `hitAngle`, or 0 when these two allow no back attack.
bool gCheckBackAttack(const ZynBattleData* attacker, const ZynBattleData& target, engine::Point targetPlace,
                      engine::Point contact, int* angle = nullptr);

// --- Shapes

/// Without points when they don't touch, and for two edges.
b2Manifold gCheckCollide(const Outline& a, const Outline& b);
bool overlap(const Outline& a, const Outline& b);
bool isCircle(const Outline& outline);
/// Whether both are circles and one lies wholly in the other.
bool gCheckIn(const Outline& a, const Outline& b);
b2CircleShape circleShape(float radius);
/// The shape must outlive the outline.
Outline placed(const b2Shape& shape, b2Vec2 position);

double gGetTriangleArea(b2Vec2 a, b2Vec2 b, b2Vec2 c);
/// The centre of the circle through three points; none when they lie nearly on a line.
std::optional<b2Vec2> gGetCenterCricmcircle(b2Vec2 a, b2Vec2 b, b2Vec2 c);
/// Two circles, each widened by `margin`: appends where they cross, if they do, then the point of each that
/// is nearest to the other.
void gGetCircreOverlapPoint(const Outline& a, const Outline& b, float margin, std::vector<b2Vec2>& points);

// --- Free places

/// Two draws, x first.
engine::Point gGetRandomFieldPos(float marginX, float marginY);
engine::Point gGetRandomFieldPos(float margin);
/// The first place for `shape` on widening rings around `point`. With `anywhere` only the border counts.
std::optional<engine::Point> gGetFreePos(const Field& field, const b2Shape& shape, engine::Point point,
                                         const Units& ignored = {}, bool anywhere = false,
                                         engine::Size area = kFieldSize);
std::optional<engine::Point> gGetFreePos(const Field& field, Body body, engine::Point point,
                                         engine::Size area = kFieldSize);
/// A place where `guest` touches `host` and nobody else.
std::optional<engine::Point> gGetFreeNearPos(const Field& field, Body host, Body guest);

// --- Who is under a finger. `touch` is a point of the screen.

bool gIsOperateBody(const ZynBattleData* unit);
ZynBattleData* gGetBody(const Units& units, engine::Point touch);
ZynBattleData* gGetBody(const Field& field, engine::Point touch, kBattleSideId side, bool withGadgets);
ZynBattleData* gGetBodyWithOutTargetData(const Field& field, engine::Point touch, kBattleSideId side,
                                         bool withGadgets, const ZynBattleData* skipped, float reach);

// --- Depth, sides and counts

/// The actor lies over all other units.
inline constexpr int kActorZ = -2000;
int gGetPopupZ(float y);
/// The owner of a zone lies below all others.
int gGetPieceZ(float y, const ZynBattleData* unit = nullptr);
kBattleSideId gGetOtherSide(kBattleSideId side);
/// The bits of an area's `targetSide`.
enum kTargetSide : int { kNeutrals = 1, kFriends = 2, kOpponents = 4, kBothSides = kFriends | kOpponents };
/// Bit n of a mask stands for side n.
constexpr bool hasSide(int sideMask, kBattleSideId side)
{
    return static_cast<unsigned>(side) < 3 && (sideMask >> static_cast<int>(side) & 1);
}
/// Data files write a mask as the player sees it; this turns it for an enemy.
int convertToActualSide(int sideMask, bool ownerIsEnemy);
int GetAcitonEndUnitNum(const Units& units);
int GetGadgetKnifeNum(const Units& units);
int GetGadgetPoisonBottleNum(const Units& units);

} // namespace Zyn
