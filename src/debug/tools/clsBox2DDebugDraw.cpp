/*
 * Hands itself to the battle's field as a b2Draw, and its callbacks turn physics coordinates into
 * screen points and paint them with this node's opacity. The callbacks get no renderer, so they
 * take the shared one. The battle is held by reference and must outlive this node.
 */
#include "debug/tools/clsBox2DDebugDraw.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"

#include <cmath>
#include <numbers>
#include <vector>

using namespace engine;

namespace Debug {
namespace {

Colour toColour(const b2Color& colour)
{
    // Rounds to the nearest step: 0.5 gives 127.5 and so 128. The alpha is left out, since
    // drawnOpacity takes its place.
    const auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
    return {byte(colour.r), byte(colour.g), byte(colour.b)};
}

} // namespace

Point clsBox2DDebugDraw::toScreen(b2Vec2 place)
{
    return Zyn::physicsToView_All(place) + Point{0, Zyn::kFieldBottom};
}

std::array<Point, 16> clsBox2DDebugDraw::outline(b2Vec2 centre, float radius)
{
    std::array<Point, 16> corners;
    for (size_t i = 0; i < corners.size(); ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / corners.size();
        // Corner 0 lies straight above the centre and corner 4, a quarter turn on, to its left.
        // The offset is added in physics units, before the conversion to the screen.
        corners[i] = toScreen(centre + b2Vec2(-radius * std::sin(angle), radius * std::cos(angle)));
    }
    return corners;
}

void clsBox2DDebugDraw::draw(Renderer&)
{
    battle_.field.drawBodies(*this);
}

void clsBox2DDebugDraw::drawFan(std::span<const Point> corners, const b2Color& colour)
{
    Renderer::get().polygon(corners, toColour(colour), drawnOpacity());
}

void clsBox2DDebugDraw::DrawSolidPolygon(const b2Vec2* vertices, int32 count, const b2Color& colour)
{
    std::vector<Point> corners;
    for (const b2Vec2& vertex : std::span(vertices, static_cast<size_t>(count)))
        corners.push_back(toScreen(vertex));
    drawFan(corners, colour);
}

void clsBox2DDebugDraw::DrawSolidCircle(const b2Vec2& centre, float radius, const b2Vec2&,
                                        const b2Color& colour)
{
    drawFan(outline(centre, radius), colour);
}

void clsBox2DDebugDraw::DrawSegment(const b2Vec2& from, const b2Vec2& to, const b2Color& colour)
{
    Renderer::get().line(toScreen(from), toScreen(to), 1, toColour(colour), drawnOpacity());
}

} // namespace Debug
