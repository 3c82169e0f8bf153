/*
 * Builds translucent shapes from stretched parts of a few pictures. Simple areas are one scaled
 * sprite; the others are group nodes whose pieces each map a part of the rimmed square onto four
 * corners. The builders work out those corners and choose a part with or without rim, and addPiece
 * does the mapping. Pieces are laid edge to edge, because where two translucent ones overlapped
 * the field would shine through less.
 */
#include "battle/view/AreaShapes.h"

#include "battle/field/Geometry.h"
#include "battle/view/AreaView.h"
#include "battle/view/Pictures.h"

#include <cmath>

using namespace engine;

namespace Zyn::AreaShapes {
namespace {

constexpr const char* kRedSquare = "zyn_attackarea_square_red.png";
/// In points.
constexpr float kSquareSide = 65;
// The picture's own radii differ, so setRadius scales each axis by itself: a radius of 80 gives 1
// across and 80 / 93, about 0.86, upward.
constexpr Size kCircleRadii{80, 93};

// The square has a rim. A piece shows only those sides of it that are the shape's outline. These parts count
// in 64ths from its top left.
constexpr float kParts = 64, kRim = 4;
constexpr Rect kInside{4, 4, 56, 56};
constexpr Rect kDeepInside{8, 8, 48, 48};
constexpr Rect kRimAboveAndBelow{4, 0, 56, 64};
constexpr Rect kRimAtTheSides{0, 4, 64, 56};
constexpr Rect kOpenAbove{0, 4, 64, 60};
constexpr Rect kSliver{30, 0, 4, 64};

constexpr float kSliceDegrees = 10, kSlices = 36;

/// Stretches a part of the square over four corners: lower left, lower right, upper left, upper right.
void addPiece(Node& shape, const Quad& corners, const Rect& part, const char* texture = kSquare)
{
    constexpr float kPoints = kSquareSide / kParts;
    const Ref<AreaView> piece = AreaView::create();
    if (piece->setTexture(texture)) piece->setTextureRect({part.corner() * kPoints, part.size() * kPoints});
    piece->mSetVertex(corners);
    shape.addChild(piece);
}

void addPiece(Node& shape, const Rect& box, const Rect& part)
{
    // A box can shrink to nothing: in bandAhead a width of 8 puts both inner cuts at 0, and the
    // column between them has no area.
    if (!box.empty()) addPiece(shape, cornersOf(box), part);
}

/// Counter-clockwise from the right.
Point towards(float angle)
{
    return {std::cos(angle), std::sin(angle)};
}

/// The slice that lies clockwise of `from`, which counts degrees counter-clockwise from upward.
void addSlice(Node& shape, float from, float inner, float outer, const Rect& part)
{
    // A slice from 0 lies between 90 and 80 degrees as towards() counts them. With an inner radius
    // of 0 both lower corners fall on the origin, and the slice is a triangle.
    const Point left = towards(radians(90 + from)), right = towards(radians(90 + from - kSliceDegrees));
    addPiece(shape, Quad{left * inner, right * inner, left * outer, right * outer}, part);
}

} // namespace

Ref<Node> group(int opacity)
{
    const Ref<Node> node = Node::create();
    node->setOpacity(opacity);
    node->setDimsChildren(true);
    return node;
}

Ref<Sprite> createAreaCircleSprite(float radius, const std::string& texture)
{
    const Ref<Sprite> circle = picture(texture);
    setRadius(*circle, radius);
    circle->setOpacity(kOpacity);
    return circle;
}

void setRadius(Node& circle, float radius)
{
    circle.setScale(radius / kCircleRadii.width, radius / kCircleRadii.height);
}

Ref<Sprite> rectangle(Size size)
{
    const Ref<Sprite> square = picture(kSquare);
    square->setScale(size.width / kSquareSide, size.height / kSquareSide);
    square->setOpacity(kOpacity);
    return square;
}

Ref<Node> border(float thickness)
{
    const Ref<Node> shape = group(kOpacity);
    const float right = kFieldSize.width - thickness, top = kFieldSize.height - thickness;
    for (float y : {0.0f, top}) {
        addPiece(*shape, Rect{0, y, thickness, thickness}, kInside);
        addPiece(*shape, Rect{thickness, y, right - thickness, thickness}, kRimAboveAndBelow);
        addPiece(*shape, Rect{right, y, thickness, thickness}, kInside);
    }
    for (float x : {0.0f, right})
        addPiece(*shape, Rect{x, thickness, thickness, top - thickness}, kRimAtTheSides);
    return shape;
}

Ref<Node> zigzag(float width)
{
    constexpr float kOverhang = 200;
    const Ref<Node> shape = group(kOpacity);
    for (float x : {0.0f, kFieldSize.width - width})
        addPiece(*shape, Rect{x, -kOverhang, width, kFieldSize.height + 2 * kOverhang}, kDeepInside);

    // The rising band leaves out what the other two cover.
    const Point middle = Rect({}, kFieldSize).centre();
    const Point along = towards(std::atan2(kFieldSize.height, kFieldSize.width - width));
    // Half the band's height, measured straight up. At 45 degrees a width of 40 gives 20 / 0.707,
    // about 28, and the band is 40 thick across its run. It also makes the ends upright, flush
    // with the bands at the sides.
    const Point up{0, width / 2 / along.x};
    // Both are horizontal distances from the middle. On a field 300 wide with bands of 40, between
    // is 110, so the middle piece spans 40 to 260, just the gap between the upright bands.
    const float end = along.x * kEndless / 2, between = middle.x - width;
    for (const auto& [from, to] : {std::pair{-end, -middle.x}, {-between, between}, {middle.x, end}}) {
        // Pieces without length are skipped, and so is the whole rising band once the width
        // reaches the field's, as it would no longer lean to the right.
        if (from >= to || along.x <= 0) continue;
        const Point left = middle + along * (from / along.x), right = middle + along * (to / along.x);
        addPiece(*shape, Quad{left - up, right - up, left + up, right + up}, kDeepInside);
    }
    return shape;
}

Ref<Node> cross(Size middle, Size span)
{
    const Ref<Node> shape = group(kOpacity);
    const Point half{middle.width / 2, middle.height / 2};
    addPiece(*shape, Rect(-half, middle), kInside);

    // The root takes the upper corners of the picture, where the part has no rim, so an arm runs
    // into the middle without a line. The negative sign mirrors the arm to the opposite side.
    const auto addArms = [&](Point root, Point tip, Point side) {
        for (float sign : {1.0f, -1.0f})
            addPiece(*shape,
                     Quad{tip * sign - side, tip * sign + side, root * sign - side, root * sign + side},
                     kOpenAbove);
    };
    // Arms are added only where the span exceeds the middle: a middle of 40 by 40 with a span of
    // 100 by 40 gets arms from 20 to 50 at the left and right, none above or below.
    if (span.height > middle.height) addArms({0, half.y}, {0, span.height / 2}, {half.x, 0});
    if (span.width > middle.width) addArms({half.x, 0}, {span.width / 2, 0}, {0, half.y});
    return shape;
}

/// Each arm begins at the two notches between it and its neighbours, so nothing is covered twice.
Ref<Node> bands(Bands kind, float width)
{
    const float diagonal = std::atan2(kFieldSize.height, kFieldSize.width);
    std::vector<float> angles{diagonal, kPi - diagonal, kPi + diagonal, 2 * kPi - diagonal};
    if (kind == Bands::Star) angles.insert(angles.end(), {0, kPi / 2, kPi, kPi * 3 / 2});
    // Each arm is cut against the ones before and after it, so the list must follow the circle.
    // With four diagonals the rising band then has the even places, which Coloured paints red.
    std::ranges::sort(angles);

    // Where the edges of two neighbouring arms meet, on the line halfway between them. Arms 90
    // degrees apart and 40 wide meet at 20 / 0.707, about 28 from the centre.
    const auto notch = [&](float from, float to) {
        return towards((from + to) / 2) * (width / 2 / std::sin((to - from) / 2));
    };
    const Ref<Node> shape = group(kOpacity);
    for (size_t arm = 0; arm < angles.size(); ++arm) {
        const float angle = angles[arm];
        // The first and the last arm are neighbours too; the full turn taken off or added keeps
        // the halfway angle between them.
        const Point right = notch(arm > 0 ? angles[arm - 1] : angles.back() - 2 * kPi, angle);
        const Point left = notch(angle, arm + 1 < angles.size() ? angles[arm + 1] : angles.front() + 2 * kPi);
        const Point tip = towards(angle) * (kEndless / 2), side = towards(angle + kPi / 2) * (width / 2);
        const char* texture = kind == Bands::Coloured && arm % 2 == 0 ? kRedSquare : kSquare;
        addPiece(*shape, {tip + side, tip - side, left, right}, kOpenAbove, texture);
        // A triangle from the centre to both notches; together these fill the middle.
        addPiece(*shape, {Point{}, Point{}, left, right}, kDeepInside, texture);
    }
    return shape;
}

Ref<Node> fan(float degrees, float radius)
{
    const Ref<Node> shape = group(kFaint);
    const float opening = std::min(degrees, kSlices * kSliceDegrees);
    // 45 degrees give 4.5 and so five slices, from 22.5 left of upward to 27.5 right of it; 90
    // give nine, even on both sides.
    for (float slice = 0; slice < opening / kSliceDegrees; ++slice)
        addSlice(*shape, opening / 2 - kSliceDegrees * slice, 0, radius, kRimAboveAndBelow);
    return shape;
}

Ref<Node> ring(float innerRadius, float outerRadius)
{
    const Ref<Node> shape = group(kFaint);
    for (float slice = 0; slice < kSlices; ++slice)
        addSlice(*shape, 180 - kSliceDegrees * slice, innerRadius, outerRadius, kSliver);
    return shape;
}

/// In nine pieces, so that its rim keeps its width.
Ref<Node> bandAhead(float width, float length)
{
    constexpr float kCuts[] = {0, kRim, kParts - kRim, kParts};
    const float xs[] = {-width / 2, kRim - width / 2, width / 2 - kRim, width / 2};
    const float ys[] = {0, kRim, length - kRim, length};

    const Ref<Node> shape = group(kFaint);
    // Rows count from the bottom, the picture's parts from the top: row 0 takes the parts from 60
    // to 64, the lower rim.
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            addPiece(*shape, Rect{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]},
                     {kCuts[column], kParts - kCuts[row + 1], kCuts[column + 1] - kCuts[column],
                      kCuts[row + 1] - kCuts[row]});
    return shape;
}

} // namespace Zyn::AreaShapes
