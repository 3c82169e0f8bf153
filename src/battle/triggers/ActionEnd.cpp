// The skills that units hold for a stop and for an action's end. Those of states: ActionEnd_states.cpp.

#include "battle/triggers/ActionEnd.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/flow/Order.h"
#include "battle/flow/TurnEnd.h"
#include "battle/flow/Units.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/PartyChoice.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

using namespace engine;

namespace Zyn {
namespace {

using enum kBattleSideId;

/// Null also while a state keeps it from all skills.
ZynBattleData* actorWithSkills(const Battle& battle)
{
    ZynBattleData* actor = battle.actor();
    return actor && isUseSkillCondition(*actor, true) ? actor : nullptr;
}

void askAll(Battle& battle, const Rule& rule)
{
    for (ZynBattleData& unit : battle.field.ordinary())
        ask(unit, rule);
}

// --- The actor, as another unit sees it

bool opponentActs(const ZynBattleData& unit)
{
    const ZynBattleData* actor = unit.battle().actor();
    return actor && actor->getSide() != unit.getSide();
}

bool itsSideActs(const ZynBattleData& unit)
{
    const ZynBattleData* actor = unit.battle().actor();
    return actor && actor->getSide() == unit.getSide();
}

bool friendActs(const ZynBattleData& unit)
{
    return itsSideActs(unit) && &unit != unit.battle().actor();
}

bool actsFor(const Battle& battle, kBattleSideId side)
{
    return battle.actor() && battle.actor()->getSide() == side;
}

bool actorGoesAgain(const Battle& battle)
{
    return actsFor(battle, battle.order.mGetActiveSideId()) && battle.actor()->skills.mIsActionContinuity();
}

// --- What several rules ask

bool isWithinTurns(const ZynBattleData& unit, int turns)
{
    return sIsWithinTurnsSincePop(&unit, turns, unit.battle().turn.mTurnNumber);
}

bool isWithinTurnsIfAny(const ZynBattleData& unit, int turns)
{
    return turns < 1 || isWithinTurns(unit, turns);
}

bool hasHpAtMost(const ZynBattleData& unit, int percent)
{
    return unit.damage.hpPercentLeft() <= percent;
}

/// Without those who have already looked for another to die in their place. With a state, only those who have
/// it.
int countDying(const Battle& battle, std::optional<int> state = {})
{
    int count = 0;
    for (const ZynBattleData& unit : battle.field.dying())
        count += !unit.skills.deathMarks.mPendingSacrificeSkill && (!state || hasState(unit, *state));
    return count;
}

/// An extra action is of no use to one who can't move.
bool isInVain(const ZynBattleData& unit, const BattleSkillData& data, kBattleState extraAction)
{
    return data.hasAddState(extraAction) && unit.motion.isSkillMoveDisabled();
}

bool mayGain(const ZynBattleData& unit, const BattleSkillData& data, kBattleState extraAction)
{
    return !isInVain(unit, data, extraAction) && !unit.states.blocks(extraAction);
}

// --- At a stop

Then atMoveStop(Trigger& trigger, CharacterSkillInfo& skill)
{
    const ZynBattleData& unit = *trigger.unit;
    const kActionType kind = skill.data().actionType;
    const bool holds =
        &unit == trigger.battle.actor()
            ? kind == kActionType::MoveStop
            : kind == kActionType::GadgetAtEnemyMoveStop && unit.isGadget() && actsFor(trigger.battle, Enemy);
    if (holds && skill.mCheckSuccess() && skill.checkSkillTimeCount()) trigger.fire(skill);
    return Then::Linked;
}

Firing firingAtFirstStop(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const Battle& battle = unit.battle();
    const int param = skill.data().actionTypeParam, combo = battle.comboCount();
    const bool isLastAction = skill.ownActions == 1;
    switch (skill.data().actionType) {
    case kActionType::BeforeActionEnd:
    case kActionType::BeforeActionEndNoCombo: return true;
    case kActionType::BeforeActionEndRepeated: return {true, param};
    case kActionType::BeforeLastActionEnd:
    case kActionType::BeforeLastActionEndNoCombo: return isLastAction;
    case kActionType::BeforeLastActionEndRepeated: return {isLastAction, param};
    case kActionType::BeforeActionEndHpAtMost: return hasHpAtMost(unit, param);
    case kActionType::BeforeActionEndWithUses: return skill.checkSkillTimeCount();
    case kActionType::BeforeActionEndWithoutSmash:
        return !battle.move.tapUsed && battle.move.moreSmashes <= 0 && !unit.mSmashSkillMark;
    case kActionType::BeforeActionEndFromCombo: return combo >= param;
    case kActionType::BeforeActionEndFromComboRepeated:
        return {combo >= param, skill.data().actionTypeParamSub};
    case kActionType::BeforeActionEndUpToCombo: return combo <= param;
    case kActionType::BeforeActionEndMarkedDying: return countDying(battle, param) > 0;
    case kActionType::BeforeActionEndInState: return skill.checkSkillTimeCount() && hasState(unit, param);
    default: return false;
    }
}

void queueBeforeActionEnd(Trigger& trigger, CharacterSkillInfo& skill, int copies)
{
    const bool keepsTargets = skill.data().effectType == kEffectType::VictoryBanner;
    trigger.queue(skill, {.copies = copies, .targets = keepsTargets ? trigger.found : Units()});
}

Then mBeforeActionEndSkillCheck(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!skill.mCheckSuccess() || !trigger.findsTarget(skill)) return Then::Linked;
    if (const Firing firing = firingAtFirstStop(*trigger.unit, skill))
        queueBeforeActionEnd(trigger, skill, firing.copies);
    return Then::Linked;
}

Then beforeActionEndSkillCheck_Sub(Trigger& trigger, CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (data.actionType == kActionType::LaterStop && skill.checkSkillTimeCount() &&
        data.actionTypeParam == trigger.battle.action.stops && skill.mCheckSuccess() &&
        trigger.findsTarget(skill))
        queueBeforeActionEnd(trigger, skill, 1);
    return Then::Linked;
}

// --- The first look at an action's end

Then mActionEndSkillFirstCheck(Trigger& trigger, CharacterSkillInfo& skill)
{
    const ZynBattleData& unit = *trigger.unit;
    if (skill.mCheckSuccess() && skill.data().actionType == kActionType::FirstCheckWithoutSmash &&
        !unit.getSmashActionFlag_ThisAction() &&
        mayGain(unit, skill.data(), kBattleState::OneMoreWithoutSmash))
        trigger.fire(skill);
    return Then::Linked;
}

Then mActionEndSkillFirstMoveEtcCheck(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (skill.mCheckSuccess() && skill.data().actionType == kActionType::FirstCheckOpponentUpToCombo &&
        opponentActs(*trigger.unit) && trigger.battle.comboCount() <= skill.data().actionTypeParam)
        trigger.fire(skill);
    return Then::Linked;
}

// --- The actor's own skills, and the leader's for it

bool isOpponent(const ZynBattleData& unit, const ZynBattleData& other)
{
    return other.getSide() != None && other.getSide() != unit.getSide();
}

/// Counts anew whom the unit has beaten in this action, among those who `count`.
int recountKills(ZynBattleData& unit, bool (*counts)(const ZynBattleData&, const ZynBattleData&))
{
    unit.damage.kills.actionEnd = 0;
    for (const ZynBattleData& other : unit.battle().field.withoutWalls())
        if (counts(unit, other)) other.damage.setActionKillCountActionEnd(&unit);
    return unit.damage.kills.actionEnd;
}

bool isOnAnotherSide(const ZynBattleData& unit, const ZynBattleData& other)
{
    return other.getSide() != unit.getSide();
}

/// Those of this action join the unit's count once, however many skills go by it.
void countKills(ZynBattleData& unit)
{
    const auto goesByCount = [](const CharacterSkillInfo& skill) {
        return skill.data().actionType == kActionType::AfterActionKillsReached;
    };
    if (unit.mUnitData && (findSkill(unit.skills.all(), goesByCount) ||
                           findSkill(unit.battle().shared.leaderSkills, goesByCount)))
        unit.mUnitData->countedKills += recountKills(unit, isOnAnotherSide);
}

bool reachesKills(ZynBattleData& unit, int goal)
{
    if (!unit.mUnitData) return false;
    const int counted = unit.mUnitData->countedKills, before = counted - recountKills(unit, isOnAnotherSide);
    return before < goal && counted >= goal;
}

bool maySwap(const ZynBattleData& unit, const BattleSkillData& data, int32_t BattleUnitData::*swaps)
{
    const int done = unit.mUnitData ? unit.mUnitData->*swaps : 0;
    return (done == 0 || done < data.movementUseMax) &&
           gGetFreePartyMemberData(listUpUnitInBattle(unit.battle(), Own), Reserve::Everybody);
}

/// From 1; for one who hasn't been launched, behind all who have.
int placeInTurn(const ZynBattleData& unit)
{
    const std::vector<int64_t>& launched = unit.battle().turn.getCurrentTurnActionUserCardId();
    return static_cast<int>(std::ranges::find(launched, unit.mUserCardId) - launched.begin()) + 1;
}

bool comboEarnsMore(const ZynBattleData& unit, const BattleSkillData& data)
{
    return !unit.skills.mOneMoreUsed && unit.battle().comboCount() >= data.actionTypeParam &&
           !(data.doubleAction && unit.motion.isSkillMoveDisabled());
}

/// An own unit taps also for its smash; an enemy only for its command.
bool hasTapped(const ZynBattleData& unit)
{
    const MoveMoment& move = unit.battle().move;
    return unit.getSide() == Own ? move.tapUsed : move.commandSkillUsed;
}

bool holdsAtActionEnd(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    Battle& battle = unit.battle();
    const BattleSkillData& data = skill.data();
    const int param = data.actionTypeParam;
    switch (data.actionType) {
    case kActionType::ActionEnd: return true;
    case kActionType::ActionEndWithUses: return skill.useCounter > 0;
    case kActionType::ActionEndWithoutSmash:
        return !unit.mSmashSkillMark && mayGain(unit, data, kBattleState::OneMoreWithoutSmash);
    case kActionType::ActionEndAfterSmash:
        return unit.mSmashSkillMark && mayGain(unit, data, kBattleState::OneMoreAfterSmash);
    case kActionType::ActionEndAfterBackAttack:
        return !unit.skills.mOneMoreUsed && unit.mBackAttackActionFlagTurn &&
               (param != 1 || unit.skills.mCheckOnemorePossible());
    case kActionType::ActionEndWithinTurns: return isWithinTurns(unit, param);
    case kActionType::ActionEndFromCombo: return comboEarnsMore(unit, data);
    case kActionType::ActionEndComboAtLeast: return battle.comboCount() >= param;
    case kActionType::ActionEndFirstWithReserve:
        return battle.order.mCheckCurrentTurnFirstActionUnit(unit) &&
               maySwap(unit, data, &BattleUnitData::firstActionSwaps);
    case kActionType::ActionEndFromPlaceWithReserve:
        return placeInTurn(unit) >= param && maySwap(unit, data, &BattleUnitData::lateActionSwaps);
    case kActionType::ActionEndOneMore: return !unit.skills.mOneMoreUsed;
    case kActionType::ActionEndCommandUnused:
        return skill.useCounter > 0 && unit.skills.onStandbySkill() && !battle.move.commandSkillUsed;
    case kActionType::ActionEndPainted:
        return asFloat(param) <= battle.stage.trail.mGetMoveBackgroundEffectFillRaito() * 100;
    case kActionType::ActionEndOnSide: return param <= 0 || param == numberOf(unit.getSide());
    case kActionType::ActionEndWithoutTap: return skill.useCounter > 0 && !hasTapped(unit);
    case kActionType::ActionEndChipsAtMost: return unit.mIsSupporter || param >= unit.mGetUsableSoulChipNum();
    default: return false;
    }
}

bool holdsAfterAction(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    switch (data.actionType) {
    case kActionType::ActionEndAfterKill: return recountKills(unit, [](auto&, auto&) { return true; }) > 0;
    case kActionType::AfterActionBackAttack:
        return unit.mBackAttackActionFlag && !isInVain(unit, data, kBattleState::OneMoreAfterBackAttack) &&
               (!unit.states.blocks(kBattleState::OneMoreAfterBackAttack) ||
                unit.isActiveState(kBattleState::OneMoreAfterBackAttack));
    case kActionType::AfterActionWithinTurns: return isWithinTurnsIfAny(unit, data.actionTypeParam);
    case kActionType::AfterActionEnemyKill: return recountKills(unit, isOpponent) > 0;
    case kActionType::AfterActionKillsReached: return reachesKills(unit, data.actionTypeParam);
    case kActionType::AfterActionAllEnemiesDead:
        return !unit.battle().field.living().find([&](auto& other) { return isOpponent(unit, other); });
    case kActionType::AfterActionComboWithoutKill:
        return comboEarnsMore(unit, data) && recountKills(unit, isOpponent) == 0;
    case kActionType::AfterActionWithoutKill: return recountKills(unit, isOpponent) == 0;
    default: return false;
    }
}

void mActionEndSkillCheck(ZynBattleData& actor, bool (*holds)(ZynBattleData&, const CharacterSkillInfo&))
{
    const auto rule = [holds](Trigger& trigger, CharacterSkillInfo& skill) {
        // Kills are counted also for a skill that has lost its roll.
        if (holds(*trigger.unit, skill) && skill.mCheckSuccess()) trigger.fire(skill);
        return Then::Linked;
    };
    ask(actor, rule);

    const Skills& leaderSkills = actor.battle().shared.leaderSkills;
    const Rolled rolled(leaderSkills);
    Trigger trigger(actor);
    walk(trigger, leaderSkills, rule);
}

/// One who has taken over another's body gives it back after one action.
void endPossession(ZynBattleData& actor)
{
    const StateData* state = actor.states.mGetActiveState(kBattleState::PossessionEnds);
    if (!state) return;
    actor.node().setVisible(true);
    actor.view.setColor(0, kWhite);
    if (const BattleSkillData* data = state->sources.front().skillData)
        Trigger(actor).queue(*fromSource(*data, &actor));
    actor.states.removeEach({kBattleState::ChangedSides, kBattleState::TakesNoDamage,
                             kBattleState::RevivesPossessed, kBattleState::PossessionEnds});
}

// --- Everybody's skills for anybody's action

/// The parameter holds a state, and in its ten thousands the turns that the state must have left.
bool hasStateForTurns(const ZynBattleData& unit, int param)
{
    constexpr int kTurnsFactor = 10000;
    const StateData* state = unit.states.mGetActiveState(static_cast<kBattleState>(param % kTurnsFactor));
    const int turns = param / kTurnsFactor;
    return state && (turns == 0 || state->mGetTurnMax() == turns);
}

int countdownOf(const ZynBattleData& unit)
{
    return unit.mSide == Own ? 0 : unit.skills.actionCount();
}

bool isFreeToAct(const ZynBattleData& unit)
{
    return isValidActiveCharacter(unit) && !isActiveStateNotMove(unit) &&
           !unit.states.hasAny(
               {kBattleState::ChangedSides, kBattleState::CannotAct, kBattleState::CannotAct2});
}

Firing firingAtAnyActionEnd(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const Battle& battle = unit.battle();
    const ZynBattleData* actor = battle.actor();
    const BattleSkillData& data = skill.data();
    const int param = data.actionTypeParam, sub = data.actionTypeParamSub, combo = battle.comboCount();
    switch (data.actionType) {
    case kActionType::OpponentActionEndByCombo:
        return opponentActs(unit) && !isCheckNonDisplayStateField(*actor) &&
               data.damageCalc == kDamageCalc::Combo && combo > 0;
    case kActionType::ActionCountReached: return countdownOf(unit) >= param;
    case kActionType::OpponentActionEndComboBelow: return opponentActs(unit) && combo < param;
    case kActionType::AnyActionEndWithoutMore: return actor && !actorGoesAgain(battle);
    case kActionType::OwnActionEndUpToCombo: return actor == &unit && combo <= param;
    case kActionType::OpponentActionEndGaugeAtLeast:
        return opponentActs(unit) && battle.points.points() >= param * SkillPoints::kStep;
    case kActionType::OpponentActionEndFromCombo: return opponentActs(unit) && combo >= param;
    case kActionType::MarkedActorActionEnd: return actor && hasStateFrom(*actor, param, unit);
    case kActionType::SideActionEnd: return {itsSideActs(unit), param == 1 ? sub : 1};
    case kActionType::FriendActionEndWhileFree: return friendActs(unit) && isFreeToAct(unit);
    case kActionType::SideActionEndWithUses: return {itsSideActs(unit) && skill.checkSkillTimeCount(), param};
    case kActionType::FriendActionEndWithUses: return friendActs(unit) && skill.checkSkillTimeCount();
    case kActionType::FriendLastActionEnd:
        return friendActs(unit) && skill.checkSkillTimeCount() && !actor->skills.mIsActionContinuity();
    case kActionType::OpponentActionEndUntouchable:
        return opponentActs(unit) && unit.isActiveState(kBattleState::Untouchable);
    case kActionType::SideActionEndInOwnState:
        return itsSideActs(unit) && hasStateFrom(unit, param, unit) && skill.checkSkillTimeCount();
    case kActionType::AnyActionEndDyingAtLeast: return countDying(battle) >= param;
    case kActionType::SideActionEndInState:
        return {itsSideActs(unit) && (param <= 0 || hasStateForTurns(unit, param)), sub};
    case kActionType::AnyActionEndWithUses: return skill.useCounter > 0;
    case kActionType::AnyActionEnd: return true;
    default: return false;
    }
}

Firing firingAfterOthersAction(const ZynBattleData& unit, const BattleSkillData& data)
{
    enum { kHpAtMost = 1, kRepeated = 2, kCountAtMost = 3, kCountAtLeast = 4 };
    const int sub = data.actionTypeParamSub;
    const int count = countdownOf(unit);
    switch (data.actionTypeParam) {
    case kHpAtMost: return hasHpAtMost(unit, sub);
    case kRepeated: return {true, sub};
    case kCountAtMost: return count <= sub;
    case kCountAtLeast: return count >= sub;
    default: return true;
    }
}

/// Whether the actor's charm has just turned somebody; it is spent then.
bool spendsCharm(const ZynBattleData& unit, ZynBattleData& actor)
{
    const auto isTurned = [&](const ZynBattleData& other) {
        return other.states.mIsContainStateInResultState(kBattleState::ChangedSides, &actor);
    };
    if (!unit.isActiveState(kBattleState::ChargeLostWithCharm) ||
        !unit.battle().field.ordinary().find(isTurned))
        return false;
    actor.states.mRemoveState(kBattleState::ChargeLostWithCharm, &actor);
    actor.states.mRemoveState(kBattleState::ActionEndCharge, &actor);
    return true;
}

Firing firingAfterAnyAction(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    ZynBattleData* actor = unit.battle().actor();
    if (!actor) return false;
    const int param = skill.data().actionTypeParam;
    const bool watchesFriend = friendActs(unit) && !unit.isActiveState(kBattleState::NoBackAttackAnswer);
    switch (skill.data().actionType) {
    case kActionType::AnyActionEndWithinTurns: return isWithinTurnsIfAny(unit, param);
    case kActionType::PlayerActionEndWithinTurns:
        return actor->getSide() == Own && isWithinTurnsIfAny(unit, param);
    case kActionType::OthersActionEndWithinTurns: return actor != &unit && isWithinTurnsIfAny(unit, param);
    case kActionType::FriendActionEndBackAttack: return watchesFriend && actor->mBackAttackActionFlagTurn;
    case kActionType::FriendActionEndNoBackAttack: return watchesFriend && !actor->mBackAttackActionFlagTurn;
    case kActionType::OthersActionEnd:
        return actor != &unit ? firingAfterOthersAction(unit, skill.data()) : false;
    case kActionType::AnyActionEndInOwnState:
        return hasStateFrom(unit, param, unit) && !spendsCharm(unit, *actor);
    case kActionType::SideAfterAction: return {itsSideActs(unit), param};
    default: return false;
    }
}

Rule mActionEndSkillMoveEtcCheck(Firing (*firingOf)(ZynBattleData&, const CharacterSkillInfo&))
{
    return [firingOf](Trigger& trigger, CharacterSkillInfo& skill) {
        if (!skill.mCheckSuccess()) return Then::Linked;
        const Firing firing = firingOf(*trigger.unit, skill);
        if (!firing) return Then::Linked;
        if (!trigger.fire(skill, {.copies = firing.copies})) return Then::SkipLinked;
        if (skill.data().damageCalc == kDamageCalc::CountedTargets)
            trigger.unit->mActionEndMoveCount = static_cast<int>(trigger.found.size());
        return Then::Linked;
    };
}

// --- Once the damage is taken. These don't go by their rolls.

bool holdsForActorsStatus(const ZynBattleData& unit, const BattleSkillData& data)
{
    const int param = data.actionTypeParam;
    const bool watches = !unit.isActiveState(kBattleState::NoBackAttackAnswer);
    switch (data.actionType) {
    case kActionType::OwnStatusWithinTurns: return data.actionTypeParamSub == 1 || isWithinTurns(unit, param);
    case kActionType::OwnStatusComboAbove:
        return !unit.skills.mIsActionContinuity() && unit.battle().comboCount() > param;
    case kActionType::OwnStatusAfterBackAttack: return watches && unit.mBackAttackActionFlagTurn;
    case kActionType::OwnStatusWithoutBackAttack: return watches && !unit.mBackAttackActionFlagTurn;
    case kActionType::OwnStatusInState: return hasState(unit, param);
    default: return false;
    }
}

bool holdsForAnyStatus(const ZynBattleData& unit, const BattleSkillData& data)
{
    if (data.actionType == kActionType::AnyStatusInState) return hasState(unit, data.actionTypeParam);
    return data.actionType == kActionType::AnyStatusHurtByOpponent && opponentActs(unit) &&
           unit.damage.mPositiveDamageThisAction;
}

Rule firesWhileActive(bool (*holds)(const ZynBattleData&, const BattleSkillData&))
{
    return [holds](Trigger& trigger, CharacterSkillInfo& skill) {
        if (!skill.active) return Then::SkipLinked;
        if (holds(*trigger.unit, skill.data())) trigger.fire(skill);
        return Then::Linked;
    };
}

Then setActionEndDamageStateSkill_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!skill.active) return Then::SkipLinked;
    Battle& battle = trigger.battle;
    ZynBattleData& unit = *trigger.unit;
    // Those for an action without harm look from the field's corner, wherever their unit stands.
    Trigger fromCorner(unit);
    fromCorner.position = {};

    switch (const kActionType kind = skill.data().actionType) {
    case kActionType::ActionEndAfterDamage:
        if (trigger.findsTarget(skill)) {
            ZynBattleData* owner = unit.isGadget() ? unit.mGadgetOwner : nullptr;
            trigger.queue(skill).attackData = owner && !owner->isDead() && owner->isOnField() ? owner : &unit;
        }
        break;
    case kActionType::ActionEndUnhurt:
        if (!unit.damage.mDamagedThisAction && !(skill.data().actionTypeParam == 1 && actorGoesAgain(battle)))
            fromCorner.fire(skill);
        break;
    case kActionType::ActionEndAfterEvasion:
    case kActionType::ActionEndPerEvasion: {
        if (!actsFor(battle, Enemy)) return Then::Stop;
        const int evasions =
            unit.mDodgeCount > 0 ? std::exchange(unit.mDodgeCount, 0) : battle.action.evasions;
        if (evasions > 0)
            fromCorner.fire(skill, {.copies = kind == kActionType::ActionEndPerEvasion ? evasions : 1});
        break;
    }
    default: break;
    }
    return Then::Linked;
}

// --- At the end of the player's order, and of the wave

Then mActionEndOrderTableEndSkillCheck_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!skill.mCheckSuccess()) return Then::Linked;
    const BattleSkillData& data = skill.data();
    const bool isSpent =
        data.useCount > 0 && skill.useCounter < 1 && data.movementType != kMovementType::Command;
    switch (data.actionType) {
    case kActionType::OrderEndAsActor:
    case kActionType::OrderEndOfSide:
        if (isSpent) return Then::SkipLinked;
        break;
    case kActionType::OrderEndOfSideWithTarget:
        if (!trigger.findsTarget(skill) || !skill.checkSkillTimeCount()) return Then::SkipLinked;
        break;
    default: return Then::Linked;
    }
    if (data.actionType == kActionType::OrderEndAsActor ? trigger.unit == trigger.battle.actor()
                                                        : itsSideActs(*trigger.unit))
        trigger.queue(skill);
    return Then::Linked;
}

bool holdsAtVictory(const ZynBattleData& unit, const BattleSkillData& data)
{
    const int param = data.actionTypeParam;
    if (data.actionType == kActionType::WaveWonWithinTurns) return param >= unit.battle().turn.mTurnNumber;
    return data.actionType == kActionType::WaveWon && (param != numberOf(kBattleState::BattleEndMark) ||
                                                       (hasState(unit, param) && !mCheckActiveUnit(&unit)));
}

Then atBattleEnd(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (trigger.battle.wave.mWaveWon && !mIsLastRound() && skill.mCheckSuccess() &&
        holdsAtVictory(*trigger.unit, skill.data()))
        trigger.fire(skill);
    return Then::Linked;
}

} // namespace

bool skillAction_MoveStop(Battle& battle)
{
    if (!battle.action.once(Once::MoveStop) || !battle.actor()) return false;
    bool asked = false;
    for (ZynBattleData& unit : battle.field.present()) {
        if (unit.isDead() || !isUseSkillCondition(unit, true)) continue;
        ask(unit, atMoveStop);
        asked = true;
    }
    return asked && PopContactEvent(battle);
}

bool mBeforeActionEndProcessCheckSkill(Battle& battle)
{
    const bool isFirstStop = battle.action.once(Once::BeforeActionEnd);
    if (ZynBattleData* actor = actorWithSkills(battle)) {
        ask(*actor, isFirstStop ? mBeforeActionEndSkillCheck : beforeActionEndSkillCheck_Sub);
        if (isFirstStop) {
            beforeActionEndState(*actor);
            mSetStateSkills(battle, kBattleState::BeforeActionEndSkill, false);
            mSetStateSkills(battle, kBattleState::DrainSkill, false);
            mSetStateSkills(battle, kBattleState::OwnDrainSkill, true);
        }
    }
    ++battle.action.stops;
    return PopContactEvent(battle);
}

bool mActionEndSkillFirstCheckProcess(Battle& battle)
{
    if (!battle.action.once(Once::ActionEndFirstCheck)) return false;
    if (ZynBattleData* actor = actorWithSkills(battle)) ask(*actor, mActionEndSkillFirstCheck);
    askAll(battle, mActionEndSkillFirstMoveEtcCheck);
    return PopContactEvent(battle);
}

bool mActionEndSkillBeforeProcess(Battle& battle)
{
    if (!battle.action.once(Once::ActionEndBefore) || !battle.actor()) return false;
    ZynBattleData& actor = *battle.actor();
    if (isUseSkillCondition(actor, true)) {
        mActionEndSkillCheck(actor, holdsAtActionEnd);
        endPossession(actor);
        mSetStateSkills(battle, kBattleState::ActionEndSkill, false);
    }
    actor.mSmashedInLastAction = std::exchange(actor.mSmashSkillMark, false);
    actor.setSmashActionFlag_ThisAction(false);

    const Rule rule = mActionEndSkillMoveEtcCheck(firingAtAnyActionEnd);
    for (ZynBattleData& unit : battle.field.ordinary()) {
        unit.mActionEndMoveCount = 0;
        ask(unit, rule);
    }
    return PopContactEvent(battle);
}

bool mActionEndSkillAfterProcess(Battle& battle)
{
    if (!battle.action.once(Once::ActionEndAfter)) return false;
    if (ZynBattleData* actor = actorWithSkills(battle)) {
        countKills(*actor);
        mActionEndSkillCheck(*actor, holdsAfterAction);
    }
    askAll(battle, mActionEndSkillMoveEtcCheck(firingAfterAnyAction));
    return PopContactEvent(battle);
}

bool mSetActionEndStatusUpdateAfterSkill(Battle& battle)
{
    if (!battle.action.once(Once::StatusUpdateAfter)) return false;
    if (ZynBattleData* actor = battle.actor()) {
        ask(*actor, firesWhileActive(holdsForActorsStatus));
        askAll(battle, firesWhileActive(holdsForAnyStatus));
    }
    return PopContactEvent(battle);
}

bool setActionEndDamageStateSkill(Battle& battle)
{
    if (!battle.action.once(Once::DamageState)) return false;
    for (ZynBattleData& unit : battle.field.all())
        ask(unit, setActionEndDamageStateSkill_Single);
    return PopContactEvent(battle);
}

bool mActionEndOrderTableEndSkillCheck(Battle& battle)
{
    if (std::exchange(battle.action.mOrderEndSkillUsed, true)) return false;
    bool queued = false;
    for (ZynBattleData& unit : battle.field.ordinary())
        if (unit.getSide() == Own) queued |= ask(unit, mActionEndOrderTableEndSkillCheck_Single);
    if (queued) PopContactEvent(battle);
    return queued;
}

bool mBattleEndSkillCheck(Battle& battle)
{
    askAll(battle, atBattleEnd);
    return !battle.queue.empty();
}

bool mBattleEndSkillCheckProcess(Battle& battle)
{
    if (!battle.action.once(Once::BattleEnd)) return false;
    mBattleEndSkillCheck(battle);
    return PopContactEvent(battle);
}

} // namespace Zyn
