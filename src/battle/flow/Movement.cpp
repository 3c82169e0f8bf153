#include "battle/flow/Movement.h"

#include "battle/Battle.h"
#include "battle/field/Areas.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Placing.h"
#include "battle/field/Teleports.h"
#include "battle/input/Aim.h"
#include "battle/play/ContactRules.h"
#include "battle/play/PopContactEvent.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/ActionEnd.h"
#include "battle/triggers/MoveTap.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

#include <cfloat>
#include <cmath>

using namespace engine;

namespace Zyn {
namespace {

constexpr int kTrailDots = 8;
constexpr int kFramesPerDot = 4;
constexpr int kDotOpacity = 127;

// --- Driving

/// One tick of the unit's own move; true while it lasts.
bool drive(ZynBattleData& unit)
{
    return unit.motion.setupActiveVelocity(unit.battle().move.mActionFrame, -1, unit.body());
}

/// When a unit that a state keeps moving does so. The state's power names it.
enum class SelfMove {
    WhileUseful = -1,
    UnlessSpent = -2,
    WhenSideBeaten = -3,
    WhenAllDone = -4,
    WithActor = -5
};

bool movesByItself(const ZynBattleData& actor, const ZynBattleData& unit, double condition)
{
    constexpr int kEndlessCombo = 1000;
    const auto is = [&](SelfMove kind) { return std::abs(condition - numberOf(kind)) <= FLT_EPSILON; };
    if (is(SelfMove::WhileUseful) || is(SelfMove::WithActor))
        return !mCheckContactFriendStateEnemyAllDeathAndGaugeMax(&actor, &unit);
    if (is(SelfMove::UnlessSpent))
        return !mCheckContactFriendStateEnemyAllDeathAndGaugeMax(&actor, &unit) ||
               actor.battle().comboCount() > kEndlessCombo;
    if (is(SelfMove::WhenSideBeaten)) return checkSideAllDeath(actor.battle(), unit.getSide());
    return is(SelfMove::WhenAllDone) && checkEnemyAllDeathAndGaugeMax(&actor, &unit);
}

void driveSelfMovers(ZynBattleData& actor)
{
    Battle& battle = actor.battle();
    if (mCheckBlockSkillStateHushfall(&actor)) return;

    for (ZynBattleData& unit : battle.field.withoutWalls()) {
        const bool follows = unit.isActiveState(kBattleState::FollowsActor);
        if (&unit == &actor || (!follows && !unit.isActiveState(kBattleState::MovesAlong))) continue;

        const double condition =
            follows ? numberOf(SelfMove::WithActor) : unit.states.power(kBattleState::MovesAlong);
        const bool moves = movesByItself(actor, unit, condition);
        const bool withActor = std::abs(condition - numberOf(SelfMove::WithActor)) <= FLT_EPSILON;
        int ticks = actor.motion.getMovableTick();
        if (follows) ticks = toInteger<int>(ticks * (unit.states.power(kBattleState::FollowsActor) + 1.0));
        if (unit.motion.setupActiveVelocity(battle.move.mActionFrame, ticks, unit.body(), moves, &actor,
                                            withActor))
            unit.motion.mLastVelocity = unit.body().velocity();
    }
}

/// Those whom a friend's blow has sent flying; true while one still flies.
bool driveCarriedFriends(ZynBattleData& actor)
{
    Battle& battle = actor.battle();
    bool moved = false;
    for (ZynBattleData* unit : Units(battle.field.sFriendAttackingList)) {
        if (drive(*unit)) {
            moved = true;
            continue;
        }
        unit->mRemoveFriendAttacking();
        battle.field.mRemoveContactData(*unit);
        if (battle.field.sFriendAttackingList.empty())
            battle.move.mStepFrame = actor.motion.getMovableTick() - 3;
    }
    return moved;
}

/// Sets the velocities of the actor and of all who move with it; true while one of them is driven.
bool driveAll(ZynBattleData& actor)
{
    Battle& battle = actor.battle();
    driveSelfMovers(actor);

    bool moved = drive(actor);
    if (moved) {
        battle.aim.mUpdateVelocity();
        actor.motion.mLastVelocity = actor.body().velocity();
    }
    mCheckGadgetMove(actor);
    mCheckGadgetDeathParent(battle);
    moved |= driveCarriedFriends(actor);

    std::vector<Point>& path = battle.action.mTrailPoints;
    if (path.empty() || distance(path.back(), actor.position()) > 0.1f) path.push_back(actor.position());
    if (battle.move.mStepFrame == MoveMoment::kMustEnd) actor.body().stop();
    return moved;
}

/// True when a skill answers that the actor is driven no more.
bool playsSkillAtStop(ZynBattleData& actor, bool moved)
{
    Battle& battle = actor.battle();
    MoveMoment& move = battle.move;
    if (actor.getSide() == kBattleSideId::Enemy) {
        const bool isLastTick = actor.motion.getMovableTick() == move.mActionFrame + 1;
        mUseEnemyTapSkill(battle, isLastTick ? TapMoment::LastChance : TapMoment::Moving);
        move.enemyMoving = moved;
    }
    const bool wasMoving = std::exchange(move.moving, moved);
    return !moved && (wasMoving || actor.isActiveState(kBattleState::AlwaysStopSkills)) &&
           skillAction_MoveStop(battle);
}

// --- The border

/// Who passes through walls comes in again at the opposite one.
void wrapAround(ZynBattleData& unit)
{
    // Less than a point: the coin's centre decides, not its rim.
    const float margin = unit.motion.mGetRadius() / kPointsPerMetre;
    const auto wrapped = [&](float at, float length) {
        return at < margin ? length - margin : at > length - margin ? margin : at;
    };
    const Point at = unit.position();
    const Point next{wrapped(at.x, kFieldSize.width), wrapped(at.y, kFieldSize.height)};
    if (next != at) placeUnit(unit, next);
}

bool passesWalls(const ZynBattleData& unit)
{
    if (isWallThrough(unit)) return true;
    if (!unit.isGadget()) return false;
    const ZynBattleData* parent = unit.mGadgetParent;
    return unit.motion.isMoveGadgetWallThrough() ||
           (parent && isWallThroughChildGadgetByBattleState(*parent) && !unit.mGadgetFollowsParent);
}

bool hasLeftField(const ZynBattleData& gadget)
{
    const b2Vec2 at = gadget.body().position();
    const float halfWidth = gadget.mGadgetData->w * 5 / kPointsPerMetre;
    const float halfHeight = gadget.mGadgetData->h * 5 / kPointsPerMetre;
    return at.x + halfWidth < 0 || at.x - halfWidth > kWorldWidth || at.y + halfHeight < 0 ||
           at.y - halfHeight > kWorldHeight;
}

void steerGadget(ZynBattleData& gadget)
{
    const BattleGadgetData& data = *gadget.mGadgetData;
    const ZynBattleData* actor = gadget.battle().actor();
    if (data.moveTakeoverFlag && data.moveWallPassingFlag && hasLeftField(gadget)) gadget.body().stop();

    const ZynBattleData* parent = gadget.mGadgetParent ? gadget.mGadgetParent : gadget.mGadgetOwner;
    if (gadget.mGadgetFollowsParent && parent && parent == actor && isWallThrough(*parent) &&
        data.category != kCategory::Vanguard)
        gadget.body().moveTo(parent->body().position());
    if (data.parentTrace && gadget.mGadgetParent != actor)
        mSetGadgetCreaterMove(gadget.mGadgetParent, gadget);
}

void bounceOffBorder(ZynBattleData& unit)
{
    if (isWallThrough(unit)) return;
    const Body body = unit.body();
    const float radius = unit.motion.mGetRadius();
    const BorderBounce bounce = sReflectVelocityAtFieldBorder(body.position(), body.velocity(), radius);
    if (bounce.changed) return body.setVelocity(bounce.velocity);
    const bool rests = std::abs(bounce.velocity.x) < FLT_EPSILON && std::abs(bounce.velocity.y) < FLT_EPSILON;
    if (bounce.atBorder && rests) body.moveTo(clampedToField(body.position(), radius));
}

void keepOnField(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.withoutWalls())
        if (&unit != battle.actor() && passesWalls(unit)) wrapAround(unit);

    for (ZynBattleData& unit : battle.field.withoutWalls()) {
        if (unit.mGadgetData)
            steerGadget(unit);
        else
            bounceOffBorder(unit);
    }
}

// --- What is seen

/// Faint coins mark the actor's last places.
void dotGuideLine(const ZynBattleData& actor)
{
    Node& layer = actor.battle().stage.resultLayer();
    if (!layer.parent() || actor.battle().move.mStepFrame % kFramesPerDot != 0) return;
    if (actor.isActiveState(kBattleState::Unseen) || actor.isActiveState(kBattleState::NoTrail)) return;
    if (actor.isDead() && actor.mDeathEffectPlaying) return;

    if (layer.children().size() >= kTrailDots) layer.children()[0]->remove();
    const char* file = actor.getSide() == kBattleSideId::Own ? "cmn_medal.png"
                       : actor.mIsBoss                       ? "cmn_bossmedal.png"
                                                             : "cmn_enemmedal.png";
    const Ref<Sprite> dot = picture(file, actor.body().viewPosition());
    dot->setScale(UnitView::coinScale(actor.motion.mGetRadius()));
    dot->setOpacity(kDotOpacity);
    layer.addChild(dot);
}

void followBody(ZynBattleData& unit)
{
    const Point at = unit.body().viewPosition();
    placeNode(unit, at);
    if (&unit == unit.battle().actor()) {
        unit.view.updateAttackArea();
        unit.view.mSetSkillEffectRotation_PieceDivide();
        unit.node().setZ(kActorZ);
        mAddMoveEffect(unit, at);
        return;
    }
    if (unit.mAutoZOrder) unit.node().setZ(gGetPieceZ(at.y, &unit));
    if (unit.isGadget()) followGadgetToParent(unit);
    mAddMoveSmokeEffect(unit, at);
}

/// False when a skill plays instead.
bool movesActor(ZynBattleData& actor)
{
    Battle& battle = actor.battle();
    const bool moved = driveAll(actor);
    if (playsSkillAtStop(actor, moved)) return false;
    battle.move.countFrame();
    if (battle.stage.mainLayer().scale() == 1 || !moved) battle.stage.mMoveMainLayer();

    dotGuideLine(actor);
    if (actor.isActiveState(kBattleState::PaintsField)) battle.stage.trail.mUpdateMoveBackgroundEffect();
    mCheckAreaSkillContact(actor);
    if (isWallThrough(actor)) wrapAround(actor);
    return true;
}

} // namespace

/// A gadget that flies through the walls never comes back, and the move would wait for it.
static bool isFarOff(const ZynBattleData& gadget)
{
    const Point place = gadget.body().viewPosition();
    return gadget.isGadget() && distance(place, kFieldCenter) > 3 * kFieldSize.height;
}

/// When its own drive is over, a unit only rolls out. Whatever else moves long after that won't come to rest.
static bool mustEnd(const Battle& battle)
{
    constexpr int kLongestRollOut = 1200; // frames
    const MoveMoment& move = battle.move;
    // An enemy that has dealt its last hit is stopped, but others may push it on its way again.
    if (std::max(move.mMoveFrame, move.mStepFrame - kLongestRollOut) >= MoveMoment::kMustEnd) return true;
    const ZynBattleData* actor = battle.actor();
    if (!actor) return move.mActionFrame >= kLongestRollOut;
    return !move.moving && move.mActionFrame - actor->motion.getMovableTick() >= kLongestRollOut;
}

Motion moveBodies(Battle& battle)
{
    if (!battle.actor()) {
        battle.move.countFrame();
        battle.stage.mMoveMainLayer();
    } else if (!movesActor(*battle.actor())) {
        return Motion::SkillPlays;
    }

    keepOnField(battle);
    battle.field.step();
    PopContactEvent(battle);
    gadgetDeadProcess(battle);

    Motion motion = Motion::AtRest;
    const bool stops = mustEnd(battle);
    for (ZynBattleData& unit : battle.field.withoutWalls()) {
        if (stops) unit.body().stop();
        if (isFarOff(unit)) {
            unit.body().stop();
            unit.mDeadFlag = true;
        }
        if (!battle.field.stopIfSlow(unit)) motion = Motion::Moving;
        followBody(unit);
    }
    return motion;
}

void landOnField(ZynBattleData& unit)
{
    Field& field = unit.battle().field;
    mReturnField(unit);
    for (const ZynBattleData* wall : field.mWallBodies) {
        field.mRemoveContactData(unit, *wall);
        field.mRemoveContactData(*wall, unit);
    }
}

void returnStrays(Battle& battle)
{
    // On the very border a finger would touch the bars around the field instead.
    constexpr Rect kInside{1, 1, kFieldSize.width - 2, kFieldSize.height - 2};
    for (ZynBattleData& unit : battle.field.withoutWalls())
        if (!unit.isGadget() && !kInside.contains(unit.position())) mReturnField(unit);
}

void forgetLastContacts(Battle& battle)
{
    const int longAgo = toInteger<int>(-3 * globals().sFrequencyValue);
    for (ZynBattleData& unit : battle.field.all())
        unit.mHitStopCounter = longAgo;
}

} // namespace Zyn
