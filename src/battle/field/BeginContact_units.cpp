// Two meet of whom neither is a wall, and at most one a gadget. The steps stand in their order at the end.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/AttackArea.h"
#include "battle/field/ContactUnderway.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/flow/Units.h"
#include "battle/kinds/Sets.h"
#include "battle/play/ContactRules.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Contact.h"
#include "battle/triggers/Interrupt.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/UnitView.h"

namespace Zyn {
namespace {

constexpr int kPointsForAHit = 20;
/// The last ticks of a carried unit's flight.
constexpr int kCarryTail = 3;
/// The `mFieldEventMode` in which hits leave things on the field.
constexpr int kHitsLeaveGadgets = 2;

/// No skill breaks these by touching them.
constexpr kCategory kProofAgainstTouch[] = {
    kCategory::Fixture,     kCategory::Fixture2, kCategory::Attachment, kCategory::Deflector,
    kCategory::Attachment2, kCategory::Vanguard, kCategory::Post,       kCategory::Pod,
    kCategory::Spark,       kCategory::Ember};

// The value is more than a flag: landCarriedUnit uses it as the percentage of attack that the blow
// deals.
bool isCarried(const ZynBattleData& unit)
{
    return unit.mFriendAttacking > 0;
}

bool isGadgetWithSkills(const ZynBattleData& unit)
{
    return unit.isGadget() && !unit.isGadgetOf(kCategory::Fixture) && !unit.isGadgetOf(kCategory::Fixture2);
}

// --- Who stops, and who passes

void stopFirmUnits(ContactUnderway& contact)
{
    contact.decision.stopA = &contact.a != contact.actor && isFirm(contact.a);
    contact.decision.stopB = &contact.b != contact.actor && isFirm(contact.b);
}

/// One who is carried along passes gadgets, and its friends until it is about to land.
void letCarriedUnitsPass(ContactUnderway& contact)
{
    for (auto [self, other] : contact.bothWays()) {
        if (!isCarried(self)) continue;
        // With 60 movable ticks, friends are passed through step frame 56 and met from 57 on.
        // Gadgets are passed whatever the frame, and opposing units are not passed here at all.
        const bool stillFlies = contact.battle.move.mStepFrame + kCarryTail < self.motion.getMovableTick();
        if (contact.hasGadget() || (stillFlies && !contact.sidesDiffer())) contact.disable();
    }
}

/// True when the gadget settles the contact, solid or not, so that nobody is hit.
bool gadgetSettles(ContactUnderway& contact, const ZynBattleData& gadget, const ZynBattleData& other)
{
    const BattleGadgetData* data = gadget.getGadgetData();
    if (!data) return false;
    // This refers to the contact's own flag, which earlier steps may have set. A gadget with
    // notBreakFlag keeps that verdict if it is a mist and otherwise clears the flag, unless one of
    // the branches before it has already let the other through.
    bool& passes = contact.decision.disable;
    const bool isMist = data->category == kCategory::Obstacle;
    if (gadget.mSide == other.mSide && letsFriendThrough(gadget, other))
        passes = true;
    else if (data->rallyThrough || (isMist && other.isActiveState(kBattleState::PassesObstacles)))
        passes = true;
    else if (data->notBreakFlag)
        passes = passes && isMist;
    else if (other.isActiveState(kBattleState::PassesGadgets))
        passes = true;
    else
        return &gadget == &contact.b;
    return true;
}

// --- Gadgets

void askWatchersOfGadgets(ContactUnderway& contact)
{
    // This runs before the damage and the breaking, so watchers are asked even about a gadget that
    // this same touch may destroy.
    for (auto [gadget, toucher] : contact.bothWays()) {
        if (!isGadgetWithSkills(gadget)) continue;
        mCheckFriendContactGadgetSkill(toucher, gadget, contact.point());
        mCheckEnemyContactGadgetSkill(toucher, gadget, contact.point());
    }
}

/// What can be smashed by a touch takes its damage at once.
void damageClashObjects(ContactUnderway& contact)
{
    for (auto [self, other] : contact.bothWays()) {
        if (!self.isClash()) continue;
        CalcDamageOption option;
        const int64_t damage = other.damage.calcDamage(nullptr, &self, option);
        // Damage is worked out without a skill and processed here, inside the contact, instead of
        // going through the skill queue. A result of zero is dealt too, but not as critical.
        self.damage.dealDamage({.damage = damage, .attacker = &other, .isCritical = damage != 0}, {}, true);
        self.damage.processDamage();
    }
}

bool breaksOnTouch(const CharacterSkillInfo& skill, const ZynBattleData& user, const ZynBattleData& gadget)
{
    const BattleSkillData& data = skill.data();
    if (!skill.mCheckSuccess() || (data.gadgetBreak && user.isActiveState(kBattleState::BreaksNoGadgets)))
        return false;
    // The area is checked just for the two kinds that call this; GadgetContactBreak succeeds
    // wherever the gadget is touched.
    const auto mayHit = [&] { return mCheckAttackArea(&user, gadget, data.attackArea, data.battleSkillId); };
    switch (data.actionType) {
    case kActionType::GadgetContactBreak: return true;
    case kActionType::GadgetContactBreakInArea: return mayHit();
    case kActionType::GadgetContactBreakInState:
        return mayHit() && user.isActiveState(static_cast<kBattleState>(data.actionTypeParam));
    default: return false;
    }
}

/// True when the actor has queued a skill that breaks the gadget.
bool breaksGadget(ContactUnderway& contact)
{
    if (!contact.involves(contact.actor)) return false;
    ZynBattleData& actor = *contact.actor;
    ZynBattleData& gadget = contact.otherThan(actor);
    const BattleGadgetData* data = gadget.getGadgetData();
    if (!data || gadget.motion.isBattleTargetThrough(actor) || isOneOf(data->category, kProofAgainstTouch))
        return false;
    if (!gCheckGadgetNotBreak(*data) || !gCheckMoveGadgetNotBreak(*data)) return false;
    if (!isUseSkillCondition(actor, false) && !actor.isActiveState(kBattleState::AlwaysBreaksGadgets))
        return false;

    // Each fitting skill adds its own record, so one touch can queue several for the same gadget.
    // On true, touchEachOther ends there: the touch is not counted and no plain hit follows.
    bool queued = false;
    const auto offer = [&](CharacterSkillInfo& skill) {
        if (!breaksOnTouch(skill, actor, gadget)) return;
        SkillRecord& record = contact.queue(actor, &skill, gadget);
        // These two keep the slant.
        record.attackPos = toPoints(actor.body().position());
        record.targetPos = toPoints(gadget.body().position());
        record.showPopup = record.showContactEffect = false;
        queued = true;
    };
    // Linked skills are reached only through an active parent, and are not asked whether they are
    // active themselves.
    for (const auto& skill : actor.skills.all()) {
        if (!skill->active) continue;
        offer(*skill);
        for (const auto& linked : skill->linked)
            offer(*linked);
    }
    return queued;
}

bool ridesOrThrows(ContactUnderway& contact)
{
    mSetRideGadget(contact.a, contact.b);
    mSetRideGadget(contact.b, contact.a);
    return mSetThrowGadget(contact.a, contact.b) || mSetThrowGadget(contact.b, contact.a);
}

// --- What comes before a hit

void countContact(ContactUnderway& contact)
{
    if (!contact.involves(contact.actor)) return;
    ZynBattleData& other = contact.otherThan(*contact.actor);
    if (other.isGadget()) return;
    contact.actor->damage.mAddContactCount(other.mSide);
    other.damage.mAddContactCount(contact.actor->mSide);
    mUpdateEnemyContactedCount(other);
}

bool isInterrupted(ContactUnderway& contact)
{
    if (!contact.involves(contact.actor) || !contact.sidesDiffer()) return false;
    ZynBattleData& defender = contact.otherThan(*contact.actor);
    // The attacker's interrupt goes first, and the defender is asked only if there was none.
    return mSetAttackerInterruptSkill(*contact.actor, defender, contact.point()) ||
           mSetInterruptSkill(*contact.actor, defender, contact.point());
}

bool isEvaded(ContactUnderway& contact)
{
    if (!contact.involves(contact.actor)) return contact.eitherHas(kBattleState::PassesUnits);
    ZynBattleData& actor = *contact.actor;
    ZynBattleData& other = contact.otherThan(actor);
    // Asking has effects: a state draws and may queue its skill. So this should run once for a
    // touch, and a leader skill that succeeds spares the states their draw.
    if (contact.sidesDiffer() &&
        (mCheckContactThroughLeaderSkill(actor, other) || mCheckContactThroughState(actor, other)))
        return true;
    return contact.eitherHas(kBattleState::PassesUnits) || mCheckContactThroughState_AllSide(actor, other);
}

/// In billiards, a friend whom the actor has set rolling acts in its place.
void handOverInBilliards(ContactUnderway& contact)
{
    if (globals().mPhysicsMode != kPhysicsBilliards) return;
    for (auto [resting, rolling] : contact.bothWays()) {
        // Exactly one of the two must be moving, so the actor can change at most once for a touch.
        if (resting.body().isMoving() || !rolling.body().isMoving()) continue;
        rolling.mVelocityFlag = true;
        resting.mVelocityFlag = false;
        if (contact.actor && rolling.getSide() == contact.actor->getSide()) contact.actor = &rolling;
    }
}

/// What `unit` does for a friend who touches it.
void askTouchedFriend(const ContactUnderway& contact, ZynBattleData& unit, ZynBattleData& toucher)
{
    mSetContactFriendSkill(unit, toucher, kActionType::TouchedByFriend, contact.point());
    mSetContactFriendSkill_UnrelatedSkillTargetSide(unit, toucher, kActionType::TouchedByFriendAnywhere,
                                                    contact.point());
}

void askGadgetsSkills(ContactUnderway& contact, ZynBattleData& gadget, ZynBattleData& toucher)
{
    const auto ask = [&](kActionType kind) { mSetContactEnemySkill(gadget, toucher, kind, contact.point()); };
    askTouchedFriend(contact, gadget, toucher);
    ask(kActionType::TouchedByEnemy);
    ask(kActionType::TouchedByEnemyNoCombo);
    // A gadget does not answer in this way when the actor is its owner; without an actor it does.
    if (!contact.actor || gadget.mGadgetOwner != contact.actor) ask(kActionType::TouchedByEnemyOfOthers);
    if (&toucher != contact.actor) return;
    ask(kActionType::TouchedByEnemyActor);
    ask(kActionType::TouchedByEnemyFromAbove);
}

void askContactSkills(ContactUnderway& contact)
{
    // The four loops are separate so that both units finish one kind of question before the next
    // kind begins. Merging them would change the order in which the questions are asked.
    for (auto [self, other] : contact.bothWays())
        mSetContactSkill(self, other, contact.point());
    for (auto [self, other] : contact.bothWays())
        mSetContactFriendState(self, other, contact.point());
    for (auto [self, other] : contact.bothWays())
        if (isGadgetWithSkills(self)) askGadgetsSkills(contact, self, other);
    for (auto [self, other] : contact.bothWays())
        mSetContactEnemyState(self, other, contact.point());
}

// --- The hit

ZynBattleData* attackerOf(const ContactUnderway& contact)
{
    // Carried units count as attackers even when the actor is elsewhere. If neither unit fits, a
    // unit strikes the gadget it meets, and two units give null, which sends hitOpponent to
    // askFollowUps.
    for (auto [self, other] : contact.bothWays())
        if (&self == contact.actor || isCarried(self)) return &self;
    if (!contact.hasGadget()) return nullptr;
    return contact.a.isGadget() ? &contact.b : &contact.a;
}

/// A carried unit deals one blow, and is carried no further.
void landCarriedUnit(ZynBattleData& attacker, SkillRecord& record)
{
    Battle& battle = attacker.battle();
    // An attack of 500 with a value of 150 deals 750. It must be worked out before
    // mRemoveFriendAttacking ends the carrying.
    record.carriedDamage = attacker.mGetAttack() * attacker.mFriendAttacking / 100;
    record.showPopup = record.showContactEffect = false;
    attacker.mRemoveFriendAttacking();
    battle.field.mRemoveContactData(attacker);
    // While others are still carried, the clock is set to three ticks before this unit's last:
    // with 60 movable ticks, to 57. From there letCarriedUnitsPass no longer takes a unit with the
    // same 60 for flying.
    if (!battle.field.sFriendAttackingList.empty())
        battle.move.mStepFrame = attacker.motion.getMovableTick() - kCarryTail;
}

/// An enemy loses speed with each hit, and has only so many.
void wearOutEnemy(ZynBattleData& enemy, ZynBattleData& attacked)
{
    Battle& battle = enemy.battle();
    // The loss is a factor, so it compounds: at a rate of 0.9, three hits leave about 73 percent
    // of the speed.
    enemy.body().setVelocity(enemy.mContactVelocityRate * enemy.body().velocity());
    const bool isFreeHit = attacked.getGadgetData() && attacked.getGadgetData()->notLimitBoundFlag;
    // The added 1 stands for this hit, not yet in the combo: with a maximum of 5, the hit made at
    // a count of 4 ends the move. While the step frame stays at kMustEnd, touchEachOther sends no
    // more touches to hitOpponent.
    if (battle.comboCount() + 1 >= mGetMaxCombo(enemy) && !isFreeHit)
        battle.move.mStepFrame = MoveMoment::kMustEnd;
    if (attacked.isActiveState(kBattleState::VanishesWhenHit))
        attacked.view.setSpecialRepopEffect(kEffectType::Vanish, 0.5f, 0.5f);
}

/// Two that were only pushed: the actor's friend may strike one who is hurt already.
void askFollowUps(ContactUnderway& contact)
{
    if (!contact.actor) return;
    ZynBattleData& toucher = contact.a.getSide() == contact.actor->getSide() ? contact.a : contact.b;
    ZynBattleData& touched = contact.otherThan(toucher);
    if (!touched.isAttackTarget()) return;
    for (const auto& skill : toucher.skills.all())
        if (skill->active && skill->data().actionType == kActionType::ContactAfterDamage)
            contact.queue(toucher, skill, touched);
}

void hitOpponent(ContactUnderway& contact)
{
    ZynBattleData* attacker = attackerOf(contact);
    if (!attacker) return askFollowUps(contact);
    ZynBattleData& attacked = contact.otherThan(*attacker);

    // The mode is asked first, so no number is drawn in other modes. In this one, a draw of 0
    // leaves a point halfway between the two.
    if (globals().mFieldEventMode == kHitsLeaveGadgets && getRandom(0, 1) == 0)
        contact.battle.wave.pendingGadgetPoints.push_back(
            sGetMiddlePoint(contact.a.body().viewPosition(), contact.b.body().viewPosition()));
    mSetMoveSelfContactAddActionCount(attacked);

    // A contact skill of the actor takes the place of the plain hit. Then no plain record is
    // queued, and a carried attacker does not land.
    if (!contact.actor || !mSetActiveCharacterContactEnemySkill(*contact.actor, attacked)) {
        SkillRecord& record = contact.queue(*attacker, nullptr, attacked);
        if (isCarried(*attacker)) landCarriedUnit(*attacker, record);
    }
    // This goes by the actor, not the attacker, and applies whether a skill or the plain hit was
    // used.
    if (contact.actor && contact.actor->getSide() == kBattleSideId::Enemy)
        wearOutEnemy(*contact.actor, attacked);
}

bool throwsAtTouch(ContactUnderway& contact)
{
    ZynBattleData* actor = contact.actor;
    if (!actor) return false;
    if (contact.involves(actor) && mCheckContactThrowAction(*actor, contact.otherThan(*actor))) return true;
    for (auto [self, other] : contact.bothWays())
        if (&self != actor && self.getSide() == actor->getSide() && mCheckContactThrowAction(self, other))
            return true;
    return false;
}

void greetFriend(ContactUnderway& contact)
{
    // Opponents also come here once the step frame has reached kMustEnd. For them the throw is all
    // that is asked.
    if (throwsAtTouch(contact)) return contact.disable();
    if (contact.sidesDiffer()) return;

    const auto touch = [&](ZynBattleData& touched, ZynBattleData& toucher) {
        askTouchedFriend(contact, touched, toucher);
        mSetContactFriendSkill_UnrelatedSkillTargetSide(toucher, touched, kActionType::FriendContactAnywhere,
                                                        contact.point());
    };
    // With the actor present, it is the toucher and the other the touched. Between two others,
    // each takes both parts in turn.
    if (contact.involves(contact.actor)) {
        ZynBattleData& other = contact.otherThan(*contact.actor);
        mSetContactFriendSkill(*contact.actor, other, kActionType::FriendContact, contact.point());
        mSetContactFriendComboSkill(*contact.actor, other, contact.point());
        touch(other, *contact.actor);
    } else {
        touch(contact.a, contact.b);
        touch(contact.b, contact.a);
    }
}

void earnSkillPoints(ContactUnderway& contact)
{
    ZynBattleData* actor = contact.actor;
    if (!contact.sidesDiffer() || !contact.involves(actor) || actor->getSide() != kBattleSideId::Own) return;
    const bool timeStands = mCheckBlockSkillStateHushfallActiveBody(contact.battle);
    double points = kPointsForAHit;
    if (const StateData* state = actor->states.mGetActiveState(kBattleState::GaugeGainPerKnife)) {
        const double perKnife =
            timeStands ? state->mGetStatePowerFromSingleUnit(actor) : state->mGetTotalPower();
        // With a power of 1.5 and 4 knives the sum is 20 + 6 = 26, before
        // sCorrectSkillGaugeByState adjusts it.
        points += perKnife * GetGadgetKnifeNum(countedGadgets(contact.battle));
    }
    const int gain = sCorrectSkillGaugeByState(*actor, toInteger<int>(points), timeStands, true);
    contact.battle.points.mAddSkillPoint(gain, actor);
}

} // namespace

// The order is the rule here. Passing is looked at first; then come watchers and damage, which
// happen even if the gadget breaks. Breaking, objects outside the fight, interrupts and evasion
// can each end the touch. Only what gets past them can ride, throw, hit or earn points.
void touchEachOther(ContactUnderway& contact)
{
    BeginContact_CheckContactThrough(contact);
    stopFirmUnits(contact);
    letCarriedUnitsPass(contact);
    askWatchersOfGadgets(contact);
    damageClashObjects(contact);
    if (breaksGadget(contact)) return;
    if (contact.a.isNoFight() || contact.b.isNoFight()) {
        BeginContact_NoFightObject(contact);
        return contact.disable();
    }

    // Counting comes before the interrupt and the evasion, so touches that end in those are
    // counted too.
    countContact(contact);
    if (isInterrupted(contact)) return;
    if (isEvaded(contact)) {
        contact.decision.disable = true;
        return;
    }
    // An interrupted or evaded touch has left by now and keeps the restitution rate it had before.
    if (contact.involves(contact.actor))
        contact.decision.restitutionRate = mGetAttackRestitutionRate(*contact.actor);
    if (ridesOrThrows(contact)) return contact.disable();

    // The hand-over must come before the skills are asked, since several of those questions and
    // the hit go by contact.actor.
    handOverInBilliards(contact);
    askContactSkills(contact);
    if (gadgetSettles(contact, contact.a, contact.b) || gadgetSettles(contact, contact.b, contact.a)) return;
    // The battle's own actor is asked here, which can differ from contact.actor after a hand-over.
    if (ZynBattleData* launched = contact.battle.actor();
        contact.involves(launched) && contact.otherThan(*launched).motion.isBattleTargetThrough(*launched))
        return;

    if (contact.sidesDiffer() && contact.battle.move.mStepFrame < MoveMoment::kMustEnd)
        hitOpponent(contact);
    else
        greetFriend(contact);
    earnSkillPoints(contact);
}

} // namespace Zyn
