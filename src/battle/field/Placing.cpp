#include "battle/field/Placing.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/ZynBattleData.h"

using engine::Point;

namespace Zyn {
namespace {

/// Where one who has left the field comes in again, and the two ways along the border from there.
struct WayBack {
    Point start;
    std::array<b2Vec2, 2> directions;
};

std::optional<WayBack> wayBack(Point place, float radius)
{
    const bool left = place.x - radius < 0;
    const bool right = place.x + radius > kFieldSize.width;
    const bool bottom = place.y - radius < 0;
    const bool top = place.y + radius > kFieldSize.height;
    if (!left && !right && !bottom && !top) return std::nullopt;

    WayBack way{place, {b2Vec2(1, 0), b2Vec2(-1, 0)}};
    if (top || bottom) way.start.y = top ? kFieldSize.height - radius : radius;
    if (left || right) {
        const b2Vec2 inward(left ? 1 : -1, 0);
        way.start.x = left ? radius : kFieldSize.width - radius;
        way.directions = {top ? inward : b2Vec2(0, 1), bottom ? inward : b2Vec2(0, -1)};
    }
    return way;
}

bool isTaken(const ZynBattleData& unit, b2Vec2 position)
{
    if (unit.isDead()) return false;
    const Outline there = placed(*unit.body().outline().shape, position);
    return unit.battle().field.withoutWalls().find([&](const ZynBattleData& other) {
        const bool passable = other.getGadgetData() && other.getGadgetData()->rallyThrough;
        return &other != &unit && !passable && overlap(there, other.body());
    });
}

/// Tries both ways by turns, a radius further each time. The slant is left out here on purpose: a unit comes
/// back somewhat lower than it left.
b2Vec2 freePlaceOnTheWay(const ZynBattleData& unit, const WayBack& way)
{
    constexpr int kMostTries = 10;
    const float radius = unit.body().radius();
    const b2Vec2 size = toMetres({kFieldSize.width, kFieldSize.height});
    std::array<bool, 2> ended{};
    int tries = 0;
    for (float step = 0; !ended[0] || !ended[1]; ++step) {
        for (size_t i = 0; i < ended.size(); ++i) {
            const b2Vec2 place = toMetres(way.start) + radius * step * way.directions[i];
            if (place.x < radius || place.x > size.x - radius || place.y < radius ||
                place.y > size.y - radius)
                ended[i] = true;
            else if (!isTaken(unit, place) || (step > 0 && ++tries == kMostTries))
                return place;
        }
    }
    return 0.5f * size;
}

} // namespace

void placeNode(ZynBattleData& unit, Point point)
{
    unit.node().setPosition(point);
    unit.area.updateTraceAreaPos();
}

void placeUnit(ZynBattleData& unit, Point point)
{
    placeNode(unit, point);
    unit.body().moveToView(point);
}

void mUpdateObjectPosAll(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.withoutWalls()) {
        const Point slanted = toPoints(unit.body().position());
        placeNode(unit, physicsToView({slanted.x, std::trunc(slanted.y)}));
        if (&unit == battle.actor())
            unit.node().setZ(kActorZ);
        else if (unit.mAutoZOrder)
            unit.node().setZ(gGetPieceZ(unit.position().y, &unit));
    }
}

void mCallBackThrowEnd(ZynBattleData& unit)
{
    unit.body().moveToView(unit.position());
}

void mReturnField(ZynBattleData& unit)
{
    if (!unit.isOnField()) return;
    const std::optional<WayBack> way = wayBack(unit.position(), unit.body().radius() * kPointsPerMetre);
    if (!way) return;
    const b2Vec2 place = freePlaceOnTheWay(unit, *way);
    unit.body().moveTo(place);
    placeNode(unit, physicsToView_All(place));
}

void mRelocationCharacter(Battle& battle)
{
    for (ZynBattleData* unit : battle.queue.phase.mGetTargetList()) {
        if (!unit->isOnField()) continue;
        const int cell = toInteger<int>(unit->body().radius() * kPointsPerMetre);
        const int column = getRandom(1, quotient(toInteger<int>(kFieldSize.width), cell) - 2);
        const int row = getRandom(1, quotient(toInteger<int>(kFieldSize.height), cell) - 2);
        const Point drawn{static_cast<float>(column * cell), static_cast<float>(row * cell)};
        if (const std::optional<Point> place = gGetFreePos(battle.field, unit->body(), drawn))
            placeUnit(*unit, *place);
    }
}

void mSetSpeed()
{
    constexpr std::array kViewSpeeds{0.8f, 1.0f, 1.2f};
    BattleGlobals& tuning = globals();
    if (const auto setting = static_cast<size_t>(tuning.sFrequencySettingNumber);
        setting < kViewSpeeds.size())
        tuning.sFrequencySettingView = kViewSpeeds[setting];
    tuning.sFrequencySetting = tuning.sFrequencyBase / tuning.sFrequencySettingView;
    tuning.sFrequencyValue = tuning.sFrequencySetting / tuning.sFrequencyRatio;
}

const char* speedLabel()
{
    const float speed = globals().sFrequencySettingView;
    return speed < 1 ? "遅い" : speed > 1 ? "速い" : "普通";
}

} // namespace Zyn
