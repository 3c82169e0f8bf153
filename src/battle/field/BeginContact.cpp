// The first questions to a new contact: whether it counts at all, how it sounds, and who passes through.

#include "battle/Battle.h"
#include "battle/field/ContactUnderway.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/play/ContactRules.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/Contact.h"
#include "battle/triggers/Interrupt.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "game/core/sound/SoundManager.h"

#include <box2d/b2_contact.h>

using engine::Point;

namespace Zyn {
namespace {

/// The `useType` of a gadget that can be ridden.
constexpr int kRideUse = 2;

// The launch end counts and the pick end does not: with launch 100 and pick 160, places 100 and
// 130 give true, 160 and 99 give false. When both ends are equal, just that one value gives true.
bool liesOnTheWay(float place, float launch, float pick)
{
    return place == launch || (launch < place && place < pick) || (pick < place && place < launch);
}

/// A coin is let go from where it was pulled to. On its way back to its own place it touches nobody.
bool isStillOnItsRunUp(const ZynBattleData& actor)
{
    // The time limit is this distance over the speed per frame: at speed 5 the run-up lasts
    // through frame 9. A starting velocity of zero makes the float quotient infinite and leaves
    // the decision to the position test.
    constexpr float kLongestRunUp = 50;
    const MoveMoment& move = actor.battle().move;
    if (actor.getSide() != kBattleSideId::Own || move.launchedAhead) return false;
    const float speed = static_cast<float>(actor.motion.mInitialVelocity) / globals().sFrequencyValue;
    const Point place = actor.body().viewPosition();
    // Both axes must still lie short of the pick position. On a level pull, launch and pick share
    // one y, so the coin must hold exactly that y to be still on its run-up.
    return static_cast<float>(move.mMoveFrame) < kLongestRunUp / speed &&
           liesOnTheWay(place.x, move.launchPosition.x, move.pickPosition.x) &&
           liesOnTheWay(place.y, move.launchPosition.y, move.pickPosition.y);
}

/// False for the actor's run-up, and for one whom it has touched a moment ago.
bool countsForActor(ContactUnderway& contact)
{
    if (!contact.involves(contact.actor)) return true;
    if (isStillOnItsRunUp(*contact.actor)) {
        contact.disable();
        return false;
    }
    // This reference writes into the other unit. It holds the move frame of the last touch that
    // counted, so the actor has a separate waiting time for each unit it meets.
    int& lastContact = contact.otherThan(*contact.actor).mHitStopCounter;
    const int now = contact.battle.move.mMoveFrame;
    // With a frequency value of 1 and a last touch at frame 40, frames 41 to 43 are ignored and 44
    // counts again. An ignored touch does not renew the counter, so bodies that keep bumping wait
    // no longer than that.
    if (lastContact + toInteger<int>(3 * globals().sFrequencyValue) >= now) {
        contact.decision.disable = contact.eitherHas(kBattleState::PassesOnRepeatedContact);
        return false;
    }
    lastContact = now;
    return true;
}

bool isSilent(const ZynBattleData& self, const ZynBattleData& other)
{
    if (other.isWall() && (isWallThrough(self) || self.isActiveState(kBattleState::SilentAtWalls)))
        return true;
    return (self.getGadgetData() && self.getGadgetData()->noContactSe) ||
           self.motion.isBattleThroughGadget(other);
}

// The tests run from broad to narrow. Two units sound unless one is silent; a gadget touching its
// own side is quiet unless a Lens takes part; the rest hangs on whether the Hushfall check holds
// for the actor.
bool makesSound(const ContactUnderway& contact)
{
    const ZynBattleData &a = contact.a, &b = contact.b;
    if (isSilent(a, b) || isSilent(b, a)) return false;
    if (!contact.hasGadget()) return true;
    if (!contact.sidesDiffer() && !a.isGadgetOf(kCategory::Lens) && !b.isGadgetOf(kCategory::Lens))
        return false;
    if (!mCheckBlockSkillStateHushfall(contact.actor)) return true;

    const auto fliesInStoppedTime = [](const ZynBattleData& unit) {
        return (unit.isGadgetOf(kCategory::LaunchedCopy) || unit.isGadgetOf(kCategory::Projectile)) &&
               mCheckBlockSkillStateHushfall(unit.mGadgetOwner);
    };
    return contact.eitherHas(kBattleState::MirrorTimeStop) ||
           (a.mSide != b.mSide && (fliesInStoppedTime(a) || fliesInStoppedTime(b)));
}

/// The actor meets one who takes no part in the fight just now. That one may still answer.
bool meetsAbsentee(ContactUnderway& contact)
{
    if (!contact.involves(contact.actor)) return false;
    ZynBattleData& actor = *contact.actor;
    ZynBattleData& other = contact.otherThan(actor);
    // A wall that the actor can go through is not treated as absent, so that decide can still hand
    // it to touchWall. The second test is about this pair: the other may let this one actor
    // through and yet take part for the rest.
    const bool absent = other.motion.isBattleThrough() && !(other.isWall() && isWallThrough(actor));
    if (!absent && !other.motion.isBattleThroughGadget(actor)) return false;

    mSetInterruptSkill(actor, other, contact.point());
    BeginContact_CheckContactThrough(contact);
    if (!absent) BeginContact_CheckGadgetThrough(contact);
    return true;
}

void touchBetweenGadgets(ContactUnderway& contact)
{
    // The flag is gathered with |=, so one gadget that lets things through is enough and the
    // second look cannot undo the first.
    for (auto [self, other] : contact.bothWays()) {
        mSetContactSkill(self, other, contact.point());
        if (const BattleGadgetData* data = self.getGadgetData())
            contact.decision.disable |=
                data->rallyThrough || data->gadgetThrough || data->category == kCategory::LaunchedCopy;
    }
}

// The order matters. A touch that does not count must end before the sound. The sound comes before
// the absentee test, so passing through someone can still be heard. The gadget check precedes the
// unit steps, because gadgetSettles later reads the flag it may set.
void decide(ContactUnderway& contact)
{
    if (!countsForActor(contact)) return;
    if (makesSound(contact)) SoundManager::getAudio()->playSE(SOUND_SE::kUnitHit);
    if (meetsAbsentee(contact)) return;
    if (contact.a.isGadget() && contact.b.isGadget()) return touchBetweenGadgets(contact);

    BeginContact_CheckGadgetThrough(contact);
    if (ZynBattleData* wall = mGetWallData(&contact.a, &contact.b))
        touchWall(contact, contact.otherThan(*wall), *wall);
    else
        touchEachOther(contact);
}

const BattleGadgetData* rideOf(const ZynBattleData& unit)
{
    const BattleGadgetData* data = unit.getGadgetData();
    return data && data->useType == kRideUse && !unit.battle().isAiming() ? data : nullptr;
}

/// The attacker of a skill that pushes units about has met somebody.
void stopPushedUnits(ContactUnderway& contact, ZynBattleData& attacker, ZynBattleData& other)
{
    SkillEffectPhaseData& phase = contact.battle.queue.phase;
    const auto stop = [&](ZynBattleData& unit) { contact.battle.field.setSkillVelocity(unit, {0, 0}); };
    switch (phase.worldAction()) {
    case WorldAction::Dash:
        if (&other != phase.firstTarget()) break;
        stop(attacker);
        stop(other);
        phase.mSetWorldActionEnd(false);
        break;
    case WorldAction::BlowAwayAndBack:
        stop(attacker);
        if (!phase.mIsRegisteredTarget(&other)) break;
        stop(other);
        phase.mSetWorldActionEnd(false);
        break;
    case WorldAction::BlowAway: stop(attacker); break;
    case WorldAction::BlowAwayUntilCaught:
        stop(attacker);
        if (!phase.mIsRegisteredTarget(&other)) break;
        // Unlike the two cases that call mSetWorldActionEnd, this one marks the target as arrived
        // and leaves the action running.
        phase.setArrived(other);
        stop(other);
        break;
    default: break;
    }
}

} // namespace

// --- The contact

ContactUnderway::ContactUnderway(Battle& battle, b2Contact& physics, ZynBattleData& a, ZynBattleData& b)
    : battle(battle), physics(physics), a(a), b(b), actor(battle.actor()), decision{&a, &b}
{
    // Box2D fills in just as many world points as the local manifold counts, so the loop takes its
    // limit from there. A sensor's contact has no points and leaves the list empty.
    b2WorldManifold manifold;
    physics.GetWorldManifold(&manifold);
    for (int i = 0; i < physics.GetManifold()->pointCount; ++i)
        points.push_back(physicsToView_All(manifold.points[i]));
}

bool ContactUnderway::eitherHas(kBattleState state) const
{
    return a.isActiveState(state) || b.isActiveState(state);
}

bool ContactUnderway::hasGadget() const
{
    return a.isGadget() || b.isGadget();
}

bool ContactUnderway::sidesDiffer() const
{
    return a.getSide() != b.getSide();
}

bool ContactUnderway::areOpponents() const
{
    return sidesDiffer() && a.getSide() == opposite(b.getSide());
}

// Box2D enables a contact afresh whenever it updates it, so SetEnabled(false) holds for the
// current step. The flag in the decision is what goes back to the caller, and several steps set
// that flag alone.
void ContactUnderway::disable()
{
    decision.disable = true;
    physics.SetEnabled(false);
}

// The positions are those at the moment of touch, in view coordinates. A null skill stands for the
// plain hit, as hitOpponent uses it. The returned reference lets the caller amend the queued
// record, for example its positions or its carried damage.
SkillRecord& ContactUnderway::queue(ZynBattleData& user, CharacterSkillInfo* skill,
                                    ZynBattleData& target) const
{
    return battle.queue.add({.attackData = &user,
                             .attackBody = &user,
                             .skillInfo = skill,
                             .targetInfoList = {{&target}},
                             .attackPos = user.body().viewPosition(),
                             .targetPos = target.body().viewPosition(),
                             .contactPos = point()});
}

ContactData BeginContact_Main(Battle& battle, b2Contact& physics, ZynBattleData& a, ZynBattleData& b)
{
    ContactUnderway contact(battle, physics, a, b);
    if (!battle.isAiming()) decide(contact);
    return contact.decision;
}

ContactData BeginContact_SkillWorld(Battle& battle, b2Contact& physics, ZynBattleData& a, ZynBattleData& b)
{
    ContactUnderway contact(battle, physics, a, b);
    const SkillEffectPhaseData& phase = battle.queue.phase;
    for (auto [self, other] : contact.bothWays()) {
        if (!contact.sidesDiffer() && letsFriendThrough(self, other)) contact.disable();
        if (self.getGadgetData() && self.getGadgetData()->rallyThrough) contact.disable();
    }
    if (phase.worldAction() == WorldAction::Warp) contact.disable();
    if (ZynBattleData* attacker = phase.mGetAttackData(); contact.involves(attacker))
        stopPushedUnits(contact, *attacker, contact.otherThan(*attacker));
    return contact.decision;
}

// --- Who passes through

void BeginContact_CheckContactThrough(ContactUnderway& contact)
{
    ZynBattleData& first = contact.actor == &contact.a ? contact.a : contact.b;
    const StateData* mark = mGetTargetSourceState(first, &contact.otherThan(first));
    for (auto [self, other] : contact.bothWays()) {
        const bool acts = &self == contact.actor;
        if (!isRally(self, acts, contact.areOpponents(), mark ? mark->id() : kBattleState{}))
            contact.disable();
        // Units pass over a buried one that is not acting, while gadgets and walls still meet it.
        if (!acts && self.isActiveState(kBattleState::Buried) && !other.isGadget() && !other.isWall())
            contact.disable();
        if (const BattleGadgetData* data = self.getGadgetData())
            contact.decision.disable |= data->moveTakeoverFlag && data->rallyThrough;
    }
}

void BeginContact_CheckGadgetThrough(ContactUnderway& contact)
{
    if (!contact.actor || !contact.hasGadget()) return;
    // When both are gadgets, which can happen on the way through meetsAbsentee, a is taken as the
    // gadget and b as the mover.
    const ZynBattleData& gadget = contact.a.isGadget() ? contact.a : contact.b;
    const ZynBattleData& mover = contact.otherThan(gadget);
    if (!isRally(mover, true, contact.areOpponents())) return;
    if ((&mover == contact.actor && isGadgetThrough(mover, gadget)) || isGadgetThrough(mover, gadget, true))
        contact.disable();
}

// Marks the pick-up when exactly one of two friends takes no part in the fight; two such objects
// touching mark nothing.
void BeginContact_NoFightObject(ContactUnderway& contact)
{
    constexpr int kPickUps[] = {8, 9};
    if (contact.sidesDiffer()) return;
    for (auto [self, other] : contact.bothWays())
        if (self.isNoFight() && !other.isNoFight() && self.getGadgetData() &&
            isOneOf(self.getGadgetData()->gadgetId, kPickUps))
            self.mTouchedByFriend = true;
}

// Sides are not compared here, so callers make sure of friendship first. With parentTrace alone,
// the gadget lets just its own parent through. A unit without gadget data gives false.
bool letsFriendThrough(const ZynBattleData& gadget, const ZynBattleData& other)
{
    const BattleGadgetData* data = gadget.getGadgetData();
    return data && (data->friendContactThrough || (data->parentTrace && gadget.mGadgetParent == &other));
}

// --- Rides and walls

void mSetRideGadget(ZynBattleData& rider, ZynBattleData& other)
{
    const BattleGadgetData* ride = rideOf(other);
    if (!ride) return;
    rider.motion.mSetMoveInfluence(other, ride->addMovableRatio, ride->addDensityRatio,
                                   ride->addFrictionRatio);
    rider.battle().field.mUpdateDensity(rider);
}

void mRemoveRideGadget(ZynBattleData& rider, ZynBattleData& other)
{
    if (!rideOf(other)) return;
    rider.motion.mRemoveMoveInfluence(other);
    rider.battle().field.mUpdateDensity(rider);
}

// The answer is inverted: true means the skill must not fire. A parameter of -1 or -2 picks the
// condition that has to be met, and other values forbid nothing.
bool checkWallSkillContactError(const CharacterSkillInfo& skill, ZynBattleData& unit)
{
    switch (skill.data().actionTypeParam) {
    case -1: return !mCheckContactFriendState(&unit);
    case -2: return !mCheckContactFriendStateEnemyAllDeathAndGaugeMax(nullptr, &unit);
    default: return false;
    }
}

ZynBattleData* mGetWallData(ZynBattleData* first, ZynBattleData* second)
{
    if (first && first->isWall()) return first;
    return second && second->isWall() ? second : nullptr;
}

} // namespace Zyn
