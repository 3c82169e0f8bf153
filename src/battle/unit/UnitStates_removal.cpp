#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/flow/Flow.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitCondition.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/StateLooks.h"
#include "battle/view/UnitView.h"

#include <algorithm>

namespace Zyn {

/// Every removal comes through here. `goes` is asked of a state and one of its sources.
template <class Test>
void UnitStates::removeSources(const Test& goes)
{
    for (auto state = states_.begin(); state != states_.end();) {
        auto& sources = state->sources;
        for (auto source = sources.begin(); source != sources.end();) {
            if (!goes(*state, *source)) {
                ++source;
                continue;
            }
            mResetChangedAttribute(state->id(), source->power);
            source = sources.erase(source);
        }
        state = sources.empty() ? erase(state) : std::next(state);
    }
    showChange();
}

UnitStates::Place UnitStates::erase(Place state)
{
    const kBattleState id = state->id();
    mRemoveStateCommon(id);
    unit_.battle().log.note("lose", unit_, id);
    inForce_.reset(static_cast<size_t>(id));
    if (mIsStateMedalChange(id)) unit_.view.mResetCointSprite(id);
    mResetWeakPointsShow(*state);
    if (isOneOf(id, kCloneStates) && !getActiveCloneState(unit_))
        unit_.view.mEraseMedalClone(std::exchange(unit_.mUnitCloneNumber, 0));
    return states_.erase(state);
}

void UnitStates::mRemoveStateCommon(kBattleState state)
{
    if (isOneOf(state, {kBattleState::AbilitiesSealed, kBattleState::AbilitiesSealed2})) {
        for (const auto& skill : unit_.skills.all())
            if (skill->slot() == kSkillSlot::Support) skill->mSetSeal(0, 0, 0);
    }
    showDeparture(unit_, state);
}

/// Puts the sight back to what it is without that state, which isn't in force any more.
void UnitStates::mResetWeakPointsShow(const StateData& state)
{
    if (!isOneOf(state.id(), kWeakPointStates)) return;
    if (mGetDisableBackAttack(unit_))
        unit_.view.hideTargetSight(true);
    else
        unit_.view.setTargetSight();
}

void UnitStates::removeEach(std::span<const kBattleState> states)
{
    for (kBattleState state : states)
        if (isActiveState(state)) mRemoveStateImmediately(state);
}

void UnitStates::mRemoveStateImmediately(kBattleState id)
{
    removeSources([&](const StateData& state, const Source&) { return state.id() == id; });
}

void UnitStates::mRemoveStateImmediatelyOnce(kBattleState id)
{
    bool removed = false;
    removeSources([&](const StateData& state, const Source&) {
        return state.id() == id && !std::exchange(removed, true);
    });
}

void UnitStates::mRemoveState(kBattleState id, const ZynBattleData* giver, uint32_t after)
{
    removeSources([&](const StateData& state, const Source& source) {
        return state.id() == id && source.giver == giver && source.serial > after;
    });
}

void UnitStates::takeBack(kBattleState id, const CharacterSkillInfo& skill)
{
    const auto isFromSkill = [&](const Source& source) { return source.skill == &skill; };
    const auto goes = [&](StateData& coming) {
        return coming.id() == id && std::erase_if(coming.sources, isFromSkill) > 0 && coming.sources.empty();
    };
    mResultStates.remove_if(goes);
    mIncubationStates.remove_if([&](IncubationStateData& waiting) { return goes(waiting.state); });
    if (isActiveState(id))
        removeSources([&](const StateData& state, const Source& source) {
            return state.id() == id && isFromSkill(source);
        });
}

void UnitStates::mRemoveState(const ZynBattleData* giver)
{
    removeSources([&](const StateData&, const Source& source) { return source.giver == giver; });
}

void UnitStates::mRemoveState(const ZynBattleData* giver, int cancelMask)
{
    removeSources([&](const StateData&, const Source& source) {
        return source.giver == giver && (source.cancelMask & cancelMask) != 0;
    });
}

void UnitStates::mRemoveState(const ZynBattleData* giver, const CharacterSkillInfo* skill, int cancelMask)
{
    removeSources([&](const StateData&, const Source& source) {
        return source.giver == giver && source.skill.get() == skill && (source.cancelMask & cancelMask) != 0;
    });
}

void UnitStates::mRemoveStateCheckSourceSkillType(const ZynBattleData* giver, kSkillSlot slot)
{
    removeSources([&](const StateData&, const Source& source) {
        return source.giver == giver && (!source.skill || source.skill->slot() == slot);
    });
}

void UnitStates::mRemoveStateTypeAll(kBattleStateType type)
{
    removeSources([&](const StateData& state, const Source&) { return state.definition().type == type; });
}

void UnitStates::mRemoveAllState()
{
    for (kBattleState id : ids())
        if (gGetBattleStateData(id).type != kBattleStateType::None) mRemoveStateImmediately(id);
}

void UnitStates::mRemoveAllStateFromOwnSkill(int skillId)
{
    for (const auto& skill : unit_.skills.all()) {
        if (skill->data().battleSkillId != skillId) continue;
        for (const BattleSkillState& entry : skill->data().addStateList)
            takeBack(entry.addStateId, *skill);
        return;
    }
}

void UnitStates::removeAllDebuf()
{
    for (kBattleState id : ids()) {
        const float ownPower = mGetActiveState(id)->mGetStatePowerFromSingleUnit(&unit_);
        if (UnitCondition::isDebuffCancelTarget(id, ownPower)) mRemoveStateImmediately(id);
    }
}

void UnitStates::removeSomeDebuf()
{
    for (kBattleState id : ids())
        if (UnitCondition::isDebuffCancelSomeTarget(id)) mRemoveStateImmediately(id);
}

void UnitStates::mRemoveStateFreeze()
{
    mRemoveStateImmediately(kBattleState::Frozen);
}

void UnitStates::mRemoveStateSkillGaugeGetDown()
{
    removeEach({kBattleState::GaugeGainDown, kBattleState::GaugeGainDown2, kBattleState::TimeStopGaugeGain});
}

void UnitStates::forgetGiver(const ZynBattleData& dead)
{
    const auto forget = [&](StateData& state) {
        for (Source& source : state.sources)
            if (source.giver == &dead) source.giver = nullptr;
    };
    std::ranges::for_each(states_, forget);
    std::ranges::for_each(mResultStates, forget);
    std::ranges::for_each(mIncubationStates, forget, &IncubationStateData::state);
}

// --- Counting down

void UnitStates::mDecState(kCountType type, kBattleState only, bool onlyThatState, bool onlyThatType)
{
    for (kBattleState id : ids())
        if (only == kBattleState::None || id == only) countDown(id, type);

    bool sightChanges = false, opacityChanges = false;
    for (auto state = states_.begin(); state != states_.end();) {
        const kBattleState id = state->id();
        const bool spared =
            (onlyThatState && id != only) || (onlyThatType && state->definition().countType != type);
        if (!spared && dropSpentSources(*state)) {
            sightChanges |= mIsStateMedalSizeChange(id) && unit_.getSide() == kBattleSideId::Enemy;
            opacityChanges |= id == kBattleState::Translucent2;
        }
        state = state->sources.empty() ? erase(state) : std::next(state);
    }

    showChange();
    if (sightChanges) unit_.view.setTargetSight();
    if (opacityChanges)
        unit_.view.updateTransparency(mCheckBlockSkillStateHushfallActiveBody(unit_.battle()));
}

void UnitStates::countDown(kBattleState id, kCountType type)
{
    StateData* state = mGetActiveState(id);
    if (!state) return;
    const int before = state->mGetTurnMax();
    if (state->definition().countType == type) {
        if (isOneOf(type, {kCountType::EndsWithAction, kCountType::EndsWithMove}))
            state->mSetTurn(0);
        else
            state->mDecTurn();
    }
    const int left = state->mGetTurnMax();

    // Of several dooms each falls due by itself. The sign over the unit counts down to the first.
    if (id == kBattleState::Doomed && std::ranges::count(state->sources, 0, &Source::turns) > 0) {
        unit_.damage.dealDamage({.damage = unit_.mGetCurrentHp()}, {}, true);
        unit_.damage.processDamage();
    } else if (before > 0 && left <= 0) {
        if (id == kBattleState::Frozen)
            showIceBreaking(unit_);
        else if (id == kBattleState::FallsWhenAlone)
            unit_.damage.setSelfDestroy();
    }
}

/// Whether there were any.
bool UnitStates::dropSpentSources(StateData& state)
{
    const auto isSpent = [](const Source& source) { return source.turns == 0; };
    for (const Source& source : state.sources)
        if (isSpent(source)) mResetChangedAttribute(state.id(), source.power);
    return std::erase_if(state.sources, isSpent) > 0;
}

// --- States on others that hang on one of this unit's

void UnitStates::mCheckParentDeleteState(kBattleState id, kBattleState child)
{
    const StateData* state = mGetActiveState(id);
    if (!state) return;
    ZynBattleData* giver = unit_.battle().field.living().find(
        [&](const ZynBattleData& unit) { return state->mIsContainSourse(&unit); });
    if (giver) giver->states.mRemoveStateImmediately(child);
}

void UnitStates::mCheckParentAllDeleteState(kBattleState id, kBattleState child)
{
    const StateData* state = mGetActiveState(id);
    if (!state) return;
    for (const Source& source : std::vector(state->sources)) {
        for (ZynBattleData& unit : unit_.battle().field.living()) {
            const StateData* held = unit.states.mGetActiveState(child);
            if (held && held->mCheckParentState(source.giver)) unit.states.mRemoveStateImmediately(child);
        }
    }
}

void UnitStates::mDamageDeleteParentState(kBattleState id)
{
    for (ZynBattleData& unit : unit_.battle().field.living()) {
        const StateData* held = unit.states.mGetActiveState(id);
        if (held && held->mCheckParentState(&unit_)) unit.states.mRemoveStateImmediately(id);
    }
}

// --- States that a hit breaks

void UnitStates::dealDamageCheckState(bool counted)
{
    mFreezeBroken |= isActiveState(kBattleState::Frozen);
    removeEach({kBattleState::Frozen, kBattleState::Brittle});
    if (!counted || !hasAny({kBattleState::Shell, kBattleState::Shell2})) return;

    mDamageReleaseFlag = true;
    ++mDamageReleaseCount;
    // No action's end will come to count it.
    if (unit_.battle().flow.isIn({kStepTurnStart, kStepTurnEnd})) mSetTanvelDamageReleaseState(true);
}

void UnitStates::mSetTanvelDamageReleaseState(bool playsEffect)
{
    mDamageReleaseFlag = false;
    for (int hits = std::max(std::exchange(mDamageReleaseCount, 0), 1); hits > 0; --hits) {
        mDecState(kCountType::Use, kBattleState::ShellHits, true);
        mDecState(kCountType::UseOneByOne, kBattleState::ShellHits, true);
    }
    if (isActiveState(kBattleState::ShellHits)) return;

    if (playsEffect) showShellBreaking(unit_);
    removeEach({kBattleState::Shell, kBattleState::Shell2});
    for (kBattleState state : {kBattleState::ShellBond, kBattleState::ShellReachDown,
                               kBattleState::ShellWeakPointChange, kBattleState::ShellDamageTaken})
        mDamageDeleteParentState(state);
}

void UnitStates::finishBrokenStates()
{
    if (std::exchange(mFreezeBroken, false)) showIceBreaking(unit_);
    if (mDamageReleaseFlag) mSetTanvelDamageReleaseState(true);
}

void UnitStates::forgetBrokenStates()
{
    mFreezeBroken = mDamageReleaseFlag = false;
    mDamageReleaseCount = 0;
}

} // namespace Zyn
