/*
 * Does the field's arithmetic that needs no look at the units: grid cells, launches, bounces at
 * the border, contact between shapes, circles through or across points, random places, depth and
 * side masks. Contact is found by calling Box2D's collision functions directly on an outline, a
 * shape with a transform, so a place can be tried without a body there and without a physics step.
 * gCheckCollide is the base of that, and overlap only asks whether it found points. Launches all
 * end in launchVelocity, which fixes speed and angle. Nothing is stored here; beyond their
 * arguments, the functions read the battle globals and draw from the battle's random numbers.
 */
#include "battle/field/Geometry.h"

#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "framework/core/util/toInteger.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_polygon_shape.h>
#include <cmath>
#include <numbers>

using engine::Point;

namespace Zyn {
namespace {

// Twenty columns of 16 fill the field's width of 320. The last of the 25 rows begins at 384, just
// inside the height of 385.
constexpr int kCellSize = 16;
constexpr int kColumns = 20;
constexpr int kRows = 25;

template <class Shape>
const Shape* shapeAs(const Outline& outline)
{
    // Nothing is checked here: the caller must have compared the shape's type first.
    return static_cast<const Shape*>(outline.shape);
}

/// Of two shapes that collide, the physics wants the one with the higher rank first.
int rank(const Outline& outline)
{
    // Box2D's mixed functions take the edge before the polygon and the polygon before the circle,
    // and these ranks mirror that.
    switch (outline.shape->GetType()) {
    case b2Shape::e_circle: return 0;
    case b2Shape::e_polygon: return 1;
    case b2Shape::e_edge: return 2;
    default: return 3;
    }
}

/// Turns a velocity that leads out beyond `low` or `high`.
void reflect(BorderBounce& bounce, float& velocity, float position, float low, float high)
{
    if (position > low && position < high) return;
    bounce.atBorder = true;
    // Both the place and the direction must point outwards. A body that is still beyond the border
    // but already on its way back would otherwise be turned out again.
    if ((position < low && velocity < 0) || (position > high && velocity > 0)) {
        velocity = -velocity;
        bounce.changed = true;
    }
}

} // namespace

// --- Measures

Point getFieldPosition(int column, int row)
{
    // Columns and rows past the end wrap around: column 21 lies at x = 16. Cell (3, 10) is (48,
    // 160) in the view and (48, 192) with the slant.
    return viewToPhysics(
        {static_cast<float>(kCellSize * (column % kColumns)), static_cast<float>(kCellSize * (row % kRows))});
}

Point getFieldPositionReverse(int column, int row)
{
    // Row 0 becomes 24. The row must not exceed 24, as a negative one isn't wrapped by the
    // remainder.
    return getFieldPosition(column, kRows - 1 - row);
}

b2Vec2 turned(b2Vec2 vector, float radians)
{
    return b2Mul(b2Rot(radians), vector);
}

float gGetSimpleDistance(Point a, Point b)
{
    return static_cast<float>(std::hypot<double>(a.x - b.x, a.y - b.y));
}

// --- Launching

float gGetPullStartMoveDistance()
{
    return globals().mMoveTest ? 10 : 25;
}

float launchSpeed()
{
    // Outside the fast mode a longer interval means a slower launch: 36 at an interval of 1, 18 at
    // 2. The interval must not be zero.
    return globals().mPhysicsMode == kPhysicsFast ? 400 : 36 / globals().mWaitInterval;
}

b2Vec2 launchVelocity(double degrees)
{
    const float speed = launchSpeed();
    // Halving, rounding and doubling leaves even degrees: 44.5 becomes 44, 45 becomes 46. Sine for
    // x and cosine for y make 0 point up and 90 to the right.
    const double snapped = std::round(degrees * 0.5) * 2 / 180 * std::numbers::pi;
    return {static_cast<float>(std::sin(snapped) * speed), static_cast<float>(std::cos(snapped) * speed)};
}

b2Vec2 gGetSimpleVelocity(Point touch, Point base)
{
    const float length = gGetSimpleDistance(touch, base);
    // Equal points have no direction, and the length is a divisor below.
    if (length == 0) return {0, 0};
    const float speed = launchSpeed();
    const Point pull = touch - base;
    // The pull is negated, so the unit flies away from the finger: a touch 40 to the left of the
    // base gives 90 degrees, to the right. The length of the pull has no influence on the speed.
    const float angle = std::atan2(-pull.x * speed / length, -pull.y * speed / length);
    return launchVelocity(angle * 180 / std::numbers::pi);
}

BorderBounce sReflectVelocityAtFieldBorder(b2Vec2 position, b2Vec2 velocity, float radiusInPoints)
{
    const float radius = radiusInPoints / kPointsPerMetre;
    BorderBounce bounce{velocity};
    // Each axis is judged by itself, so in a corner both can turn. For a radius of 16 points, half
    // a metre, a body at x = 0.4 with a velocity of -3 leaves with 3.
    reflect(bounce, bounce.velocity.y, position.y, radius, kWorldHeight - radius);
    reflect(bounce, bounce.velocity.x, position.x, radius, kWorldWidth - radius);
    return bounce;
}

b2Vec2 clampedToField(b2Vec2 position, float radiusInPoints)
{
    const float radius = radiusInPoints / kPointsPerMetre;
    return b2Clamp(position, {radius, radius}, {kWorldWidth - radius, kWorldHeight - radius});
}

// --- Hits from behind

int hitAngle(Point targetPlace, Point contact)
{
    const Point way = contact - targetPlace;
    // The degrees run clockwise from straight down: a contact to the left comes out near 90, one
    // above near 180, one to the right near 270.
    return toInteger<int>(270 - std::atan2(way.y, way.x) * kDegreesPerRadian + 360) % 360;
}

bool isFromBehind(int facing, int hitAngle)
{
    // Adding 360 keeps the remainder from going negative across zero. Facing 10 and hit at 200
    // gives 170, which is from behind; facing 30 and hit at 350 gives 40, which isn't.
    const int offFront = (facing - hitAngle + 360) % 360;
    return offFront >= 135 && offFront <= 225;
}

// --- Shapes

b2Manifold gCheckCollide(const Outline& a, const Outline& b)
{
    b2Manifold manifold{};
    if (!a.shape || !b.shape) return manifold;
    // Swaps at most once. The manifold then describes `b` as its first shape, which matters to
    // whoever reads its normal or local points, but not for the point count.
    if (rank(a) < rank(b)) return gCheckCollide(b, a);

    const auto are = [&](b2Shape::Type first, b2Shape::Type second) {
        return a.shape->GetType() == first && b.shape->GetType() == second;
    };
    using Circle = b2CircleShape;
    using Polygon = b2PolygonShape;
    using Edge = b2EdgeShape;
    if (are(b2Shape::e_circle, b2Shape::e_circle))
        b2CollideCircles(&manifold, shapeAs<Circle>(a), a.transform, shapeAs<Circle>(b), b.transform);
    else if (are(b2Shape::e_polygon, b2Shape::e_circle))
        b2CollidePolygonAndCircle(&manifold, shapeAs<Polygon>(a), a.transform, shapeAs<Circle>(b),
                                  b.transform);
    else if (are(b2Shape::e_polygon, b2Shape::e_polygon))
        b2CollidePolygons(&manifold, shapeAs<Polygon>(a), a.transform, shapeAs<Polygon>(b), b.transform);
    else if (are(b2Shape::e_edge, b2Shape::e_circle))
        b2CollideEdgeAndCircle(&manifold, shapeAs<Edge>(a), a.transform, shapeAs<Circle>(b), b.transform);
    else if (are(b2Shape::e_edge, b2Shape::e_polygon))
        b2CollideEdgeAndPolygon(&manifold, shapeAs<Edge>(a), a.transform, shapeAs<Polygon>(b), b.transform);
    return manifold;
}

bool overlap(const Outline& a, const Outline& b)
{
    // Circles that just touch already have a point, so they count as overlapping.
    return gCheckCollide(a, b).pointCount > 0;
}

bool isCircle(const Outline& outline)
{
    return outline.shape && outline.shape->GetType() == b2Shape::e_circle;
}

bool gCheckIn(const Outline& a, const Outline& b)
{
    if (!isCircle(a) || !isCircle(b)) return false;
    const b2Vec2 centreA = b2Mul(a.transform, shapeAs<b2CircleShape>(a)->m_p);
    const b2Vec2 centreB = b2Mul(b.transform, shapeAs<b2CircleShape>(b)->m_p);
    // Squared below, so it doesn't matter which circle is the larger. Radii of 3 and 1 leave room
    // for 2 between the centres.
    const float room = a.shape->m_radius - b.shape->m_radius;
    return b2DistanceSquared(centreA, centreB) <= room * room;
}

b2CircleShape circleShape(float radius)
{
    b2CircleShape circle;
    circle.m_radius = radius;
    return circle;
}

Outline placed(const b2Shape& shape, b2Vec2 position)
{
    return {&shape, {position, b2Rot(0)}};
}

double gGetTriangleArea(b2Vec2 a, b2Vec2 b, b2Vec2 c)
{
    const double ab = b2Distance(a, b), bc = b2Distance(b, c), ca = b2Distance(c, a);
    // Heron's formula: sides 3, 4 and 5 give a half of 6 and an area of 6.
    const double half = (ab + bc + ca) / 2;
    // For points on a line, rounding can take the product below zero.
    return std::sqrt(std::max(0.0, half * (half - ab) * (half - bc) * (half - ca)));
}

std::optional<b2Vec2> gGetCenterCricmcircle(b2Vec2 a, b2Vec2 b, b2Vec2 c)
{
    constexpr double kFlat = 0.1;
    const double area = gGetTriangleArea(a, b, c);
    // The area is a divisor below. As the limit is an area, a very small triangle of any form
    // yields none too.
    if (area <= kFlat) return std::nullopt;

    const double scale = 1 / (16 * area * area);
    const double ac = b2DistanceSquared(a, c), ab = b2DistanceSquared(a, b), bc = b2DistanceSquared(b, c);
    // The weights of the corners, from squared side lengths; together they make 1. For (0, 0), (3,
    // 0) and (0, 4) they are 0, 0.5 and 0.5, which puts the centre at (1.5, 2).
    const double ofA = scale * bc * (ac + ab - bc);
    const double ofB = scale * ac * (ab + bc - ac);
    const double ofC = scale * ab * (bc + ac - ab);
    return b2Vec2(static_cast<float>(ofA * a.x + ofB * b.x + ofC * c.x),
                  static_cast<float>(ofA * a.y + ofB * b.y + ofC * c.y));
}

void gGetCircreOverlapPoint(const Outline& a, const Outline& b, float margin, std::vector<b2Vec2>& points)
{
    if (!a.shape || !b.shape) return;
    const float reachA = a.shape->m_radius + margin;
    const float reachB = b.shape->m_radius + margin;
    // Measured between the origins of the transforms, so the circles must be centred on them.
    const b2Vec2 way = b.transform.p - a.transform.p;
    const float direction = std::atan2(way.y, way.x);
    const float length = way.Length();
    const float half = (length + reachA + reachB) * 0.5f;
    const float area = std::sqrt(half * (half - length) * (half - reachA) * (half - reachB));
    // The centres and a crossing form a triangle, whose height over the line between the centres
    // gives the angle at `a`. Reaches of 5 and a length of 6 have an area of 12, a sine of 0.8 and
    // crossings 4 to either side. Circles that don't meet, or lie one in the other, make the root
    // negative and the result NaN.
    const float spread = std::asin(2 * area / length / reachA);

    if (!std::isnan(spread)) {
        points.push_back(a.transform.p + turned({reachA, 0}, direction + spread));
        points.push_back(a.transform.p + turned({reachA, 0}, direction - spread));
    }
    points.push_back(a.transform.p + turned({reachA, 0}, direction));
    points.push_back(b.transform.p - turned({reachB, 0}, direction));
}

// --- Places, depth and sides

Point gGetRandomFieldPos(float marginX, float marginY)
{
    // Whole numbers, drawn in a fixed order: a margin of 20 asks for x from 20 to 300. Exchanging
    // the draws would turn the same random sequence into other places.
    const int x = getRandom(toInteger<int>(marginX), toInteger<int>(kFieldSize.width - marginX));
    const int y = getRandom(toInteger<int>(marginY), toInteger<int>(kFieldSize.height - marginY));
    return {static_cast<float>(x), static_cast<float>(y)};
}

Point gGetRandomFieldPos(float margin)
{
    return gGetRandomFieldPos(margin, margin);
}

int gGetPopupZ(float y)
{
    // A y of 200 gives -1200. On the field that stays above the depths of gGetPieceZ, which start
    // at -2000 and go down.
    return toInteger<int>(-1000 - y);
}

kBattleSideId gGetOtherSide(kBattleSideId side)
{
    return side == kBattleSideId::Own || side == kBattleSideId::Enemy ? opposite(side) : kBattleSideId::None;
}

int convertToActualSide(int sideMask, bool ownerIsEnemy)
{
    // Friends and opponents are meant from the owner's view, so 2 and 4 change places for an
    // enemy. A mask with both reads the same from either side.
    if (!ownerIsEnemy || (sideMask & kBothSides) == kBothSides) return sideMask;
    if (sideMask & kFriends) return kOpponents;
    if (sideMask & kOpponents) return kFriends;
    return sideMask;
}

} // namespace Zyn
