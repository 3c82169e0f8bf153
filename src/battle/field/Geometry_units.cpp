// The questions of Geometry.h that look at the units on the field.

#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitMotion.h"

#include <algorithm>
#include <box2d/b2_circle_shape.h>

using engine::Point;

namespace Zyn {
namespace {

bool liesWithin(b2Vec2 position, float margin, b2Vec2 size)
{
    // The edge itself still counts as inside. A margin of more than half the size leaves no place
    // at all.
    return position.x >= margin && position.x <= size.x - margin && position.y >= margin &&
           position.y <= size.y - margin;
}

/// An aura around a unit takes up no room.
bool isAura(const ZynBattleData& unit)
{
    const BattleGadgetData* gadget = unit.getGadgetData();
    return gadget && gadget->rallyThrough && gadget->traceParent &&
           isOneOf(gadget->category, {kCategory::Attachment, kCategory::Vanguard});
}

bool isFree(const Field& field, const Outline& place, const Units& ignored)
{
    // Looks for one unit in the way. The overlap test comes last, so it runs only for units that
    // the two cheaper tests haven't ruled out.
    return !field.all().find([&](const ZynBattleData& other) {
        return !isAmong(&other, ignored) && !isAura(other) && overlap(place, other.body());
    });
}

bool isUnder(Point touch, const ZynBattleData& unit, float reach)
{
    const engine::Node* layer = unit.node().parent();
    // The touch is on the screen but the unit's place is within its layer, so the layer's height
    // is added: at a layer height of 78, a unit at (100, 50) is looked for at (100, 128).
    const Point shown = unit.position() + Point{0, layer ? layer->position().y : 0};
    return gGetSimpleDistance(shown, touch) < reach;
}

int countOf(kCategory category, const Units& units)
{
    return static_cast<int>(
        std::ranges::count_if(units, [=](auto* unit) { return unit->isGadgetOf(category); }));
}

} // namespace

bool gCheckBackAttack(const ZynBattleData* attacker, const ZynBattleData& target, Point targetPlace,
                      Point contact, int* angle)
{
    // Set before the first return, so the caller never reads an old value. As 0 can also be a real
    // angle, only the result tells whether it was a back attack.
    if (angle) *angle = 0;
    if (mGetDisableBackAttack(target) || !attacker || attacker->getSide() != kBattleSideId::Own) return false;
    if (target.motion.isBattleThrough() || target.motion.isBattleTargetThrough(*attacker)) return false;
    if (attacker->isActiveState(kBattleState::NoBackAttacks)) return false;

    const int side = hitAngle(targetPlace, contact);
    // Handed out even when the hit turns out not to be from behind.
    if (angle) *angle = side;
    return isFromBehind(target.motion.mDirectionAngle, side);
}

// --- Free places

std::optional<Point> gGetFreePos(const Field& field, const b2Shape& shape, Point point, const Units& ignored,
                                 bool anywhere, engine::Size area)
{
    constexpr int kRings = 14;
    const b2Vec2 centre = viewToPhysics_All(point);
    const b2Vec2 size = viewToPhysics_All({area.width, area.height});
    // The radius sets both the distance between rings and the margin at the border, so the shape
    // should be a circle. In this tutorial mode the rings lie closer and reach less far, while the
    // overlap test still uses the full shape.
    const float radius = globals().sTutorialMode == 1 ? shape.m_radius / 3 : shape.m_radius;

    float reach = 0;
    float stepDegrees = 45;
    for (int ring = 0; ring < kRings; ++ring, reach += radius) {
        // Wider rings need more places to stay dense: ring 1 has 8, rings 2 to 4 have 16, rings 5
        // to 7 have 32. Ring 0 is the point itself, which is therefore returned if it is free.
        if (ring % 3 == 2) stepDegrees /= 2;
        const float places = reach == 0 ? 1 : 360 / stepDegrees;
        for (float i = 0; i < places; ++i) {
            // Each ring begins to the right of the point and runs counter-clockwise. It is round
            // in metres, and so looks flattened in the view.
            const b2Vec2 place = centre + turned({reach, 0}, engine::radians(stepDegrees * i));
            if (liesWithin(place, radius, size) && (anywhere || isFree(field, placed(shape, place), ignored)))
                return physicsToView_All(place);
        }
    }
    return std::nullopt;
}

std::optional<Point> gGetFreePos(const Field& field, Body body, Point point, engine::Size area)
{
    if (!body) return std::nullopt;
    // The body's own unit is ignored, or its present place would block it.
    return gGetFreePos(field, *body.outline().shape, point, {body.unit()}, false, area);
}

std::optional<Point> gGetFreeNearPos(const Field& field, Body host, Body guest)
{
    if (!host || !guest) return std::nullopt;
    // A guest that touches the host reaches out to the host's radius plus its own diameter: 0.5
    // and 0.4 make 1.3. Whatever lies beyond can't be in its way, so the places below are compared
    // with these neighbours alone.
    const b2CircleShape around = circleShape(host.radius() + 2 * guest.radius());
    std::vector<Outline> neighbours;
    // The host must be left out: the guest touches it at every place tried, and touching counts as
    // overlap.
    for (const ZynBattleData& other : field.all())
        if (other.body() != host && !other.mExclusion &&
            overlap(placed(around, host.position()), other.body()))
            neighbours.push_back(other.body());

    // Without the slant, so the top of the field is never offered.
    const b2Vec2 size = toMetres({kFieldSize.width, kFieldSize.height});
    // Goes round the host counter-clockwise from straight above, one degree at a time, and takes
    // the first place that fits, not the one nearest to the guest.
    for (float degrees = 0; degrees < 360; ++degrees) {
        const b2Vec2 place =
            host.position() + turned({0, host.radius() + guest.radius()}, engine::radians(degrees));
        const Outline there = placed(*guest.outline().shape, place);
        if (liesWithin(place, guest.radius(), size) &&
            std::ranges::none_of(neighbours, [&](const Outline& other) { return overlap(there, other); }))
            return physicsToView_All(place);
    }
    return std::nullopt;
}

// --- Who is under a finger

bool gIsOperateBody(const ZynBattleData* unit)
{
    return unit && unit->motion.isOperate(false);
}

ZynBattleData* gGetBody(const Units& units, Point touch)
{
    // When several units lie within reach, the first in the list wins, not the nearest.
    for (ZynBattleData* unit : units)
        if (!unit->isWall() && isUnder(touch, *unit, kPickRadius)) return unit;
    return nullptr;
}

ZynBattleData* gGetBody(const Field& field, Point touch, kBattleSideId side, bool withGadgets)
{
    return gGetBodyWithOutTargetData(field, touch, side, withGadgets, nullptr, kPickRadius);
}

ZynBattleData* gGetBodyWithOutTargetData(const Field& field, Point touch, kBattleSideId side,
                                         bool withGadgets, const ZynBattleData* skipped, float reach)
{
    // Here too the first match wins. A null `skipped` excludes nobody, and without a match the
    // result is null.
    return (withGadgets ? field.present() : field.ordinary()).find([&](const ZynBattleData& unit) {
        return &unit != skipped && unit.getSide() == side && isUnder(touch, unit, reach);
    });
}

// --- Depth and counts

int gGetPieceZ(float y, const ZynBattleData* unit)
{
    constexpr int kZoneOwnersZ = -2999;
    // On the field the other units lie between -2000 and -2385, so these come below them. The
    // motif's number gives zone owners an order among themselves, in place of their height.
    if (unit && isOrdinary(*unit) && unit->getSide() == kBattleSideId::Enemy && unit->area.ownsArea())
        return kZoneOwnersZ + numberOf(unit->area.mArea.motif);
    // A unit further down the field is drawn in front: y = 100 gives -2100, y = 200 gives -2200.
    return toInteger<int>(kActorZ - y);
}

int GetAcitonEndUnitNum(const Units& units)
{
    // The member is read through each pointer, so the list must not contain null.
    return static_cast<int>(std::ranges::count_if(units, &ZynBattleData::mAutoOperateDone));
}

int GetGadgetKnifeNum(const Units& units)
{
    return countOf(kCategory::Knife, units);
}

int GetGadgetPoisonBottleNum(const Units& units)
{
    return countOf(kCategory::PoisonBottle, units);
}

} // namespace Zyn
