#include "battle/field/FieldQueries.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"

#include <algorithm>

namespace Zyn {
namespace {

constexpr kActionType kEffectOffActions[] = {
    kActionType::RoundStartOrRepop,
    kActionType::RoundStart,
    kActionType::TurnStart,
    kActionType::TurnStartAfterKills,
    kActionType::TurnStartWithoutSmash,
    kActionType::RoundStartByPlace,
    kActionType::TurnStartOneOf,
    kActionType::TurnStartWithCategory,
    kActionType::TurnStartWithCharacter,
    kActionType::RoundStartOneOf,
    kActionType::TurnStartPerKill,
    kActionType::TurnStartOfTurn,
    kActionType::TurnStartCountingTargets,
    kActionType::TurnStartElementsAtLeast,
    kActionType::RoundStartHpAtLeast,
    kActionType::RoundStartHpAtMost,
    kActionType::TurnStartWithinTurns,
    kActionType::TurnStartEnemyElementsAtLeast,
    kActionType::TurnStartNotingTargets,
    kActionType::RoundStartWithCharm,
    kActionType::TurnStartFullHp,
    kActionType::InReserve,
    kActionType::RoundStartFriendsAtLeast,
    kActionType::TurnStartElementsAtMost,
    kActionType::TurnStartCheckWithUses,
    kActionType::StateAtTurnStart,
    kActionType::TurnStartOnlyElements,
    kActionType::RoundStartAsComeback,
    kActionType::TurnStartFallenAtLeast,
    kActionType::TurnStartSomeOf,
    kActionType::InReserveAtRoundStart,
    kActionType::TurnStartForCharacter,
    kActionType::RoundStartOrRepopAsLeader,
    kActionType::TurnStartNotHealthiest,
    kActionType::RoundStartFallenAtLeast,
    kActionType::RoundStartByPlaceUnnamed,
    kActionType::RoundStartLeaderWithCharm,
    kActionType::RoundStartAsLeader,
    kActionType::TurnStartFriendsAtLeast,
    kActionType::TurnStartWithUses,
    kActionType::RoundStartOwnLeader,
    kActionType::TurnStartBetweenTurns,
    kActionType::RoundStartSpareCost,
    kActionType::RoundStartOnlyWithCharm,
    kActionType::BeforeRepop,
    kActionType::RoundStartOrRepopMaxHpAtLeast,
    kActionType::RoundStartForFirstUnit,
    kActionType::RoundStartChipsAtMost,
};

constexpr kActionType kEntranceActions[] = {
    kActionType::RoundStartOrRepop,
    kActionType::RoundStart,
    kActionType::RoundStartByPlace,
    kActionType::RepopInArea,
    kActionType::RoundStartOneOf,
    kActionType::RoundStartHpAtLeast,
    kActionType::RoundStartHpAtMost,
    kActionType::RoundStartWithCharm,
    kActionType::RepopElementsAtLeast,
    kActionType::RepopEnemyElementsAtLeast,
    kActionType::RoundStartElementsAtLeast,
    kActionType::RoundStartUpToWave,
    kActionType::RoundStartFriendsAtLeast,
    kActionType::RepopElementsAtMost,
    kActionType::RoundStartLastWave,
    kActionType::RoundStartAsComeback,
    kActionType::RoundStartAlsoResumed,
    kActionType::BeforeRoundWaitTap,
    kActionType::WaitTapEnd,
    kActionType::RoundStartOrRepopAsLeader,
    kActionType::RepopAlsoResumed,
    kActionType::RoundStartFallenAtLeast,
    kActionType::RoundStartByPlaceUnnamed,
    kActionType::RoundStartFromWave,
    kActionType::RoundStartLeaderWithCharm,
    kActionType::RoundStartAsLeader,
    kActionType::RoundStartElementsExactly,
    kActionType::RoundStartNotOutnumbered,
    kActionType::RepopInAreaAsLeader,
    kActionType::RoundStartOwnLeader,
    kActionType::RoundStartSpareCost,
    kActionType::RoundStartOnlyElements,
    kActionType::RoundStartOnlyWithCharm,
    kActionType::BeforeRepop,
    kActionType::RoundStartOrRepopMaxHpAtLeast,
    kActionType::RoundStartForFirstUnit,
    kActionType::RoundStartChipsAtMost,
};

constexpr int32_t kCountedInTurns[] = {TimeType::kTurns, TimeType::kTurnsWithUses, TimeType::kUsesThisTurn,
                                       TimeType::kUsesWithinTurns, TimeType::kUsesThisTurnUnlessBound};

/// The values of a skill's `stopMove`.
enum StopMove { kStopsAll = 1, kStopsAttacker = 2, kStopsTargets = 3, kStopsAfterLastSmash = 4 };

int turnsOf(const ZynBattleData& unit, kBattleState id)
{
    const StateData* state = unit.states.mGetActiveState(id);
    return state ? state->mGetTurnMax() : 0;
}

bool holdsFieldCondition(const ZynBattleData& holder, const ZynBattleData* other,
                         const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    const Battle& battle = holder.battle();
    switch (data.actionType) {
    case kActionType::CounterNearby: {
        const ZynBattleData* actor = battle.actor();
        if (!actor || actor->getSide() == holder.getSide() || !other || other == &holder) return false;
        const engine::Point own = holder.body().viewPosition(), its = other->body().viewPosition();
        return std::abs(its.x - own.x) < data.attackArea.areaTypeW &&
               std::abs(its.y - own.y) < data.attackArea.areaTypeH;
    }
    case kActionType::CounterFromCombo: {
        const bool usedUp =
            isOneOf(data.timeType, {TimeType::kUses, TimeType::kUsesDespiteGadgets}) && skill.useCounter <= 0;
        const auto needed = static_cast<kBattleState>(data.actionTypeParamSub);
        return battle.comboCount() >= data.actionTypeParam && !usedUp &&
               (data.actionTypeParamSub == 0 || holder.isActiveState(needed));
    }
    default: return false;
    }
}

template <class Test>
int countOnField(const Battle& battle, kBattleSideId side, Test holds)
{
    if (side == kBattleSideId::None) return 0;
    return static_cast<int>(std::ranges::count_if(unitsOnField(battle, side), holds));
}

} // namespace

// --- Hushfall and seals

bool mCheckBlockSkillStateHushfall(const ZynBattleData* unit)
{
    return unit && unit->isActiveState(kBattleState::TimeStop);
}

bool mCheckBlockSkillStateHushfallActiveBody(const Battle& battle)
{
    return mCheckBlockSkillStateHushfall(battle.actor());
}

bool mCheckDisableSkillState(const ZynBattleData* unit)
{
    if (!unit) return false;
    const ZynBattleData* actor = unit->battle().actor();
    for (kBattleState id :
         {kBattleState::AbilitiesSealed, kBattleState::AbilitiesSealed2, kBattleState::AllSkillsSealed}) {
        const StateData* seal = unit->states.mGetActiveState(id);
        if (seal && (!mCheckBlockSkillStateHushfall(actor) || seal->mIsContainSourse(actor))) return true;
    }
    return false;
}

bool isSealedAbility(const ZynBattleData* unit, const CharacterSkillInfo& skill)
{
    return skill.slot() == kSkillSlot::Support && mCheckDisableSkillState(unit);
}

bool mCheckEverbloomState(const Battle& battle)
{
    return battle.field.present().find(
        [](auto& unit) { return unit.isActiveState(kBattleState::Everbloom); });
}

// --- States across the field

bool mSearchStateAllUnitInWorld(const Battle& battle, kBattleState state)
{
    return battle.field.ordinary().find([=](auto& unit) { return unit.isActiveState(state); });
}

bool mSearchStateAllUnitInWorldDisableHushfallOther(const Battle& battle, kBattleState state)
{
    if (mCheckBlockSkillStateHushfallActiveBody(battle)) return battle.actor()->isActiveState(state);
    return mSearchStateAllUnitInWorld(battle, state);
}

void mRemoveStateAllUnitInWorld(Battle& battle, kBattleState state)
{
    for (ZynBattleData& unit : battle.field.ordinary())
        if (unit.isActiveState(state)) unit.states.mRemoveStateImmediately(state);
}

void mRemoveCharacterState(ZynBattleData& source)
{
    for (ZynBattleData& unit : source.battle().field.all())
        unit.states.mRemoveState(&source);
}

void mRemoveCharacterState(ZynBattleData& source, int cancelMask)
{
    for (ZynBattleData& unit : source.battle().field.all())
        unit.states.mRemoveState(&source, cancelMask);
}

void mRemoveCharacterState(ZynBattleData& source, kSkillSlot slot)
{
    for (ZynBattleData& unit : source.battle().field.all())
        unit.states.mRemoveStateCheckSourceSkillType(&source, slot);
}

void mRemoveCharacterState(ZynBattleData& source, const CharacterSkillInfo& skill, int cancelMask)
{
    for (ZynBattleData& unit : source.battle().field.all())
        unit.states.mRemoveState(&source, &skill, cancelMask);
}

void skillSealedProcess(Battle& battle, const ZynBattleData* source, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    const bool onlyMarked = data.effectType == kEffectType::SealMarkedAbilities;
    const bool sparesFriends = source && (onlyMarked || data.effectType == kEffectType::SealAbilities);
    for (ZynBattleData& unit : battle.field.ordinary()) {
        if (sparesFriends && unit.mSide == source->getSide()) continue;
        if (onlyMarked && !unit.isActiveState(static_cast<kBattleState>(data.damageCalcParam))) continue;
        const int sideActions = turnsOf(unit, kBattleState::AbilitiesSealed);
        const int turns = turnsOf(unit, kBattleState::AbilitiesSealed2);
        mRemoveCharacterState(unit, kSkillSlot::Support);
        unit.skills.skillSealedProcess(turns, 0, sideActions);
    }
}

void mCancelCounterField(Battle& battle, const ZynBattleData* unit)
{
    for (ZynBattleData& other : battle.field.withoutWalls())
        if (&other != unit) other.area.cancelCounterField();
}

void mRemoveRevengeTarget(ZynBattleData& unit)
{
    for (ZynBattleData& other : unit.battle().field.all())
        if (&other != &unit) other.damage.mClearRevengeTarget(&unit);
}

// --- Skills

ZynBattleData* mGetSkillSourceChara(ZynBattleData* unit)
{
    const bool fights = unit && unit->isOnField() && isOrdinary(*unit) && !unit->isNoFight() &&
                        !unit->motion.isBattleTargetThrough(*unit);
    return fights ? unit : nullptr;
}

int64_t mGetSkillStayTurnNum(const CharacterSkillInfo* skill, const ZynBattleData* unit)
{
    if (unit && unit->getGadgetData() && unit->getGadgetData()->autoClashFlag)
        return unit->mGetMaxHp() - unit->mGetCurrentHp();
    if (skill && isOneOf(skill->data().timeType, kCountedInTurns))
        return int64_t{skill->data().useCount} - skill->useCounter;
    return 0;
}

GadgetSkillInfo getGadgetSkillInfo(const ZynBattleData& gadget, const ZynBattleData* unit)
{
    if (!gadget.links.parent() || !unit) return {};
    const CharacterSkillInfo* skill = unit->skills.mGetChainSkill(gadget);
    if (!skill) return {.none = true};
    return {.slot = skill->slot(), .index = skill->index()};
}

bool isActiveSkillAction_FirstAttack(const Battle& battle, const CharacterSkillInfo& skill, bool atEvent,
                                     bool atFirstHit)
{
    if (skill.data().actionType != kActionType::FirstHit || !skill.isInForce()) return false;
    const bool timeStands = mCheckBlockSkillStateHushfallActiveBody(battle);
    switch (skill.data().actionTypeParam) {
    case 0: return !atEvent && !atFirstHit;
    case 1: return !atEvent && !atFirstHit && !timeStands;
    case 2: return !atFirstHit;
    case 3: return !atFirstHit && !timeStands;
    case 4: return atFirstHit;
    case 5: return atFirstHit && !timeStands;
    case 6: return atFirstHit && timeStands;
    default: return false;
    }
}

bool isSkillActiveWhenRepop(const BattleAttackAreaData& area, const ZynBattleData& unit)
{
    return area.areaType == kAreaType::Newcomer || hasSide(area.targetSide & kBothSides, unit.getSide());
}

bool mIsEffectOffActionType(const CharacterSkillInfo& skill)
{
    return !skill.data().changeBackground && isOneOf(skill.data().actionType, kEffectOffActions);
}

bool mIsPopActiveActionType(const CharacterSkillInfo* skill)
{
    return skill && isOneOf(skill->data().actionType, kEntranceActions);
}

void mUpdateCharacterSkillAll(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.present()) {
        unit.skills.mCheckSkillMovementEnd();
        unit.skills.mClearEnemyContactGadgetSkillIds();
    }
}

void mSetStopMoveSkill(const SkillEffectPhaseData& phase)
{
    const int stop = phase.skillData().stopMove;
    if (ZynBattleData* attacker = phase.mGetAttackData()) {
        const MoveMoment& move = attacker->battle().move;
        const bool smashesAreOver =
            stop == kStopsAfterLastSmash && !isSmashChangeSkillRemain(*attacker, move.moreSmashes, move.taps);
        if (stop == kStopsAll || stop == kStopsAttacker || smashesAreOver) stopBySkill(*attacker);
    }
    if (stop == kStopsAll || stop == kStopsTargets)
        for (ZynBattleData* target : phase.mGetTargetList())
            stopBySkill(*target);
}

void stopBySkill(ZynBattleData& unit)
{
    unit.mVelocityFlag = true;
    unit.body().stop();
}

void mSetCounterActionFieldCondition(ZynBattleData& holder, const ZynBattleData* other,
                                     CharacterSkillInfo& skill, std::vector<CounterSkillData>& counters)
{
    if (!skill.mCheckSuccess() || skill.mSealCheck(mCheckBlockSkillStateHushfallActiveBody(holder.battle())))
        return;
    if (holdsFieldCondition(holder, other, skill)) counters.push_back(&skill);
    for (const auto& linked : skill.linked)
        mSetCounterActionFieldCondition(holder, other, *linked, counters);
}

// --- Counts

const Units& unitsOnField(const Battle& battle, kBattleSideId side)
{
    return side == kBattleSideId::Own ? battle.field.sMyUnitsOnField : battle.field.sEnemyUnitsOnField;
}

int sGetFieldUnitsElementCount(const Battle& battle, kBattleSideId side, kElement element)
{
    return countOnField(battle, side,
                        [=](auto* unit) { return unit->getSide() == side && getElement(*unit) == element; });
}

bool mCheckFieldElement_MaxTwo_Self(const CharacterSkillInfo& skill, const ZynBattleData& unit)
{
    const auto count = [&](int element) {
        return sGetFieldUnitsElementCount(unit.battle(), unit.getSide(), static_cast<kElement>(element));
    };
    const int firstElement = skill.data().actionTypeParam;
    int secondElement = skill.data().actionTypeParamSub;
    if (secondElement == firstElement) secondElement = 0; // named twice, it counts once
    const int first = count(firstElement);
    const int second = secondElement != 0 ? count(secondElement) : 0;
    return first > 0 && (secondElement == 0 || second > 0) &&
           first + second == std::ssize(unitsOnField(unit.battle(), unit.getSide()));
}

int mGetFieldUnitsSameForcesCount(const Battle& battle, kBattleSideId side, int group)
{
    using enum CharacterGroups::Group;
    constexpr std::array kGroups{Ripple, Harrowgate, LumenUser, Gang, HushwingTeam};
    const size_t index = static_cast<size_t>(group) - 1;
    return countOnField(battle, side, [&](auto* unit) {
        return unit->mSide == side &&
               (index >= kGroups.size() || unit->states.mGetAttribute()[kGroups[index]]);
    });
}

int mGetFieldUnitsVisibleCount(const Battle& battle, kBattleSideId side)
{
    return countOnField(battle, side, [=](auto* unit) {
        return unit->getSide() == side && !isCheckNonDisplayStateField(*unit);
    });
}

bool gCheckFieldElementKinds(const Battle& battle, kBattleSideId side, int count, kActionType actionType)
{
    const int elements = mGetFieldElementSeparatelyNum(battle, side);
    if (elements == 0) return false;
    return actionType == kActionType::RoundStartElementsExactly ? elements == count : elements >= count;
}

} // namespace Zyn
