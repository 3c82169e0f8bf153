#include "battle/field/Teleports.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/field/Placing.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"

#include <box2d/b2_circle_shape.h>

using namespace engine;

namespace Zyn {
namespace {

/// Null when it follows nobody.
ZynBattleData* leaderOf(const ZynBattleData& gadget)
{
    if (!gadget.mGadgetFollowsParent) return nullptr;
    return gadget.mGadgetParent ? gadget.mGadgetParent : gadget.links.parent();
}

/// Puts it ahead of `leader`; false while that rests.
bool followGadgetForwardToParent(ZynBattleData& gadget, const ZynBattleData& leader)
{
    const b2Vec2 velocity = leader.body().velocity();
    const bool moves = velocity.Length() > b2_epsilon;
    const float angle = moves ? std::atan2(velocity.y, velocity.x) : gadget.body().angle();
    gadget.node().setPosition(leader.body().viewPosition());
    if (moves)
        gadget.view.coin().setRotation(std::atan2(velocity.x, velocity.y / kSlant) * kDegreesPerRadian);
    const b2Vec2 ahead = turned(toMetres({gadget.getGadgetData()->w, 0}), angle);
    gadget.body().moveTo(leader.body().position() + ahead, angle);
    return moves;
}

/// It lasts as long as its leader's move; false when that is over.
bool staysAhead(ZynBattleData& gadget, const ZynBattleData& leader)
{
    if (leader.isDead()) return false;
    gadget.view.coin().setVisible(true);
    return followGadgetForwardToParent(gadget, leader) ||
           gadget.battle().move.mStepFrame < leader.motion.getMovableTick();
}

} // namespace

// --- Following

void followGadgetToParent(ZynBattleData& gadget)
{
    if (const ZynBattleData* leader = leaderOf(gadget)) {
        if (!gadget.isGadgetOf(kCategory::Vanguard))
            gadget.body().moveTo(leader->body().position());
        else if (!staysAhead(gadget, *leader))
            return mDealSkillGadgetId(gadget.battle(), gadget.getGadgetData()->gadgetId, leader);
    }
    if (gadget.mGadgetTracesParent && gadget.links.parent())
        mTraceGadgetScale(gadget, *gadget.links.parent());
}

void endVanguards(const ZynBattleData& leader)
{
    for (const ZynBattleData& gadget : leader.battle().field.gadgets())
        if (gadget.isGadgetOf(kCategory::Vanguard) && leaderOf(gadget) == &leader)
            mDealSkillGadgetId(leader.battle(), gadget.getGadgetData()->gadgetId, &leader);
}

void mTraceGadgetScale(ZynBattleData& gadget, const ZynBattleData& parent)
{
    const BattleGadgetData* data = gadget.getGadgetData();
    if (!data) return;
    const float scale = parent.view.coin().scale();
    gadget.view.coin().setScale(data->spriteScale * scale);
    gadget.body().setRadius(data->w / kPointsPerMetre * scale);
}

void mRemoveTrace(ZynBattleData& unit)
{
    for (Node* child : unit.battle().stage.mainLayer().children())
        if (auto* player = as<GXSSPlayerKemo>(child)) player->stopTracing(unit.node());
}

// --- Changing places

Point mGetRepopPos(const Battle& battle, Point point, const b2Shape& shape, bool anywhere)
{
    return gGetFreePos(battle.field, shape, point, {}, anywhere).value_or(point);
}

Point calculateTeleportPos(ZynBattleData& unit, bool anywhere)
{
    constexpr Size kScreen{320, 480};
    const float radius = std::max(std::trunc(unit.motion.mRadius), 1.0f);
    const int column = getRandom(1, toInteger<int>(kScreen.width / radius - 2));
    const int row = getRandom(1, toInteger<int>(kScreen.height / radius - 2));
    // Drawn as a body's place: without the slant, the field is nearly as high as the screen.
    const Point drawn = physicsToView(Point{static_cast<float>(column), static_cast<float>(row)} * radius);
    const float room = std::max(radius / kPointsPerMetre, unit.body().radius()); // it may have grown
    const Point place = mGetRepopPos(unit.battle(), drawn, circleShape(room), anywhere);
    unit.body().moveToView(place);
    return place;
}

void showAtBody(ZynBattleData& unit)
{
    placeNode(unit, unit.body().viewPosition());
    for (ZynBattleData& gadget : unit.battle().field.gadgets()) {
        if (leaderOf(gadget) != &unit) continue;
        followGadgetToParent(gadget);
        placeNode(gadget, gadget.body().viewPosition());
    }
}

void setupForTeleport(Battle& battle, int frames, const Callback& teleport)
{
    battle.stage.screen().run(sequence({delay(seconds(frames)), call(teleport)}), kTeleportTag);
}

void mSidePositionChangeSkill(ZynBattleData& unit, b2Vec2 position, int frames, bool immediate)
{
    if (!unit.isOnField()) return;
    const Point from = unit.body().viewPosition(), to = physicsToView_All(position);
    unit.body().moveTo(position);
    unit.view.mUpdateSkillEffectPosition_PieceDivide(to - from, true, immediate ? 0 : frames);
    unit.node().run(sequence({delay(immediate ? 0 : seconds(frames)), moveTo(immediate ? 0 : 0.3f, to),
                              call(bind(&unit.battle(), [&unit] { unit.area.updateTraceAreaPos(); }))}));
}

void sidePosiChangeGadgetTraceParent(Battle& battle, const std::vector<ChangeGadgetTraceParentData>& moved,
                                     int frames, bool immediate)
{
    for (ZynBattleData& gadget : battle.field.gadgets())
        for (const ChangeGadgetTraceParentData& move : moved)
            if (leaderOf(gadget) == move.unit)
                mSidePositionChangeSkill(gadget, move.position, frames, immediate);
}

// --- Weak points

void mRefleshWeakPoint(Battle& battle)
{
    for (const OrderViewData& entry : battle.orderBar.mEnemyOrderViews)
        if (entry.unit) entry.unit->view.setTargetSight();
}

std::optional<WeakPoint> mGetNowWeakPos(const ZynBattleData& unit)
{
    constexpr float kInset = 3;
    const Node* crack = unit.node().child(UnitTag::kWeakPointCrack);
    if (!unit.isOnField() || !crack || !crack->isVisible()) return std::nullopt;
    const float angle = radians(static_cast<float>(unit.motion.mDirectionAngle));
    const Point offset = Point{std::sin(angle), std::cos(angle)} * (unit.motion.mGetRadius() - kInset);
    return WeakPoint{unit.body().viewPosition() + offset, unit.view.coin().scale()};
}

} // namespace Zyn
