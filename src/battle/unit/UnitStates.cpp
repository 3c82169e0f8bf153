#include "battle/unit/UnitStates.h"

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Targets.h"
#include "battle/field/Teleports.h"
#include "battle/play/Combo.h"
#include "battle/play/SkillEnd.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/unit/SkillQueries.h"
#include "battle/view/StateLooks.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/UnitView.h"

#include <algorithm>

namespace Zyn {
namespace {

constexpr kBattleState kDispelledRevivals[] = {S#90, S#655, S#656, S#95, S#104, S#105, S#613, S#486};

kBattleState stateNamedBy(double power)
{
    return kBattleState{toInteger<int32_t>(power)};
}

bool isRunningRevival(const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    return skill.active && data.movementType == M#2 && data.actionType == A#37 &&
           isOneOf(data.effectType, {E#3, E#62, E#96});
}

/// The player's actions that a state of whole turns will still see.
int TurnToPlayerCount(const StateData& state)
{
    ZynBattleData* giver = nullptr;
    for (const StateData::Source& source : state.sources)
        if (source.giver) giver = source.giver;
    const int inThisTurn = 1 + static_cast<int>(mGetFriendBattleUnitList(giver).size());
    const int inLaterTurns = giver ? mGetFriendCoinFromTagetList(*giver) : 0;
    const int turns = state.mGetTurnMax();
    return turns <= 0 ? turns : inThisTurn + inLaterTurns * (turns - 1);
}

/// Whether the new state outlasts the old one.
bool mFixSkillOverWrite(const StateData& old, const StateData& fresh)
{
    const kCountType oldCount = old.definition().countType, newCount = fresh.definition().countType;
    if (newCount == N#5 && oldCount == N#0) return fresh.mGetTurnMax() > TurnToPlayerCount(old);
    if (newCount == N#0 && oldCount == N#5) return TurnToPlayerCount(fresh) > old.mGetTurnMax();
    return !isOneOf(newCount, {N#0, N#5}) || fresh.mGetTurnMax() > old.mGetTurnMax();
}

/// The fixed values that give way to a new state.
std::span<const kBattleState> fixedValuesReplacedBy(kBattleState state)
{
    if (isOneOf(state, kFixedAttackStates)) return kFixedAttackStates;
    if (state == S#392) return kFixedDefenceStates;
    return {};
}

} // namespace

// --- What is in force

std::vector<kBattleState> UnitStates::ids() const
{
    std::vector<kBattleState> ids;
    for (const StateData& state : states_)
        ids.push_back(state.id());
    return ids;
}

bool UnitStates::hasAny(std::initializer_list<kBattleState> states) const
{
    return std::ranges::any_of(states, [&](kBattleState state) { return isActiveState(state); });
}

const StateData* UnitStates::mGetActiveState(kBattleState state) const
{
    return isActiveState(state) ? &*std::ranges::find(states_, state, &StateData::id) : nullptr;
}

StateData* UnitStates::mGetActiveState(kBattleState state)
{
    return isActiveState(state) ? &*std::ranges::find(states_, state, &StateData::id) : nullptr;
}

const StateData* UnitStates::firstOf(std::span<const kBattleState> states) const
{
    for (kBattleState state : states)
        if (isActiveState(state)) return mGetActiveState(state);
    return nullptr;
}

double UnitStates::power(kBattleState state, double otherwise) const
{
    const StateData* found = mGetActiveState(state);
    return found ? found->mGetTotalPower() : otherwise;
}

UnitStates::Source* UnitStates::source(kBattleState state, uint32_t serial)
{
    StateData* found = mGetActiveState(state);
    if (!found) return nullptr;
    const auto source = std::ranges::find(found->sources, serial, &Source::serial);
    return source != found->sources.end() ? &*source : nullptr;
}

// --- Granting

void UnitStates::mSetState(kBattleState state, const Source& source)
{
    const StateData fresh(state, source);
    const kBattleState id = fresh.id();
    if (isRefused(id, source.power)) return;

    mRevivalSkillOverWrite(id);
    removeEach(fixedValuesReplacedBy(id));
    if (source.overwrite) mRemoveStateImmediately(id);
    if (id == S#91) mRemoveStateImmediately(stateNamedBy(source.power));
    if (id == S#122) removeEach(kDispelledRevivals);
    mSetChangedAttribute(id, source.power);
    mSetChangedElement(id, source.power);

    if (StateData* old = mGetActiveState(id)) {
        const size_t known = old->sources.size();
        old->mAddSource(source);
        numberSources(*old, known);
        return showSourceChange();
    }
    if (id == S#27) grantOneMoreAction();
    mSetStateCommon(id, source.power);
    enter(fresh);
    showChange();
}

void UnitStates::mSetState(const StateData& state)
{
    // The caller's may be one of those that go now.
    const StateData fresh = state;
    const kBattleState id = fresh.id();
    if (isRefused(id, fresh.mGetTotalPower())) return;

    mRevivalSkillOverWrite(id);
    overwriteFixedValues(fresh);
    for (const Source& source : fresh.sources) {
        if (source.overwrite) {
            mRemoveStateImmediately(id);
        } else {
            mSetChangedAttribute(id, source.power);
            mSetChangedElement(id, source.power);
        }
        if (id == S#91) mRemoveStateImmediately(stateNamedBy(source.power));
    }

    if (isActiveState(id)) return merge(fresh);
    if (id == S#122) removeEach(kDispelledRevivals);
    actOnArrival(fresh);
    enterAndShow(fresh);
    if (id == S#27) grantOneMoreAction();
}

void UnitStates::restore(const StateData& state)
{
    if (isActiveState(state.id())) return;
    for (const Source& source : state.sources) {
        mSetChangedAttribute(state.id(), source.power);
        mSetChangedElement(state.id(), source.power);
    }
    showArrival(unit_, state.id(), state.mGetStatePowerFromSingleUnit(&unit_));
    enterAndShow(state);
}

void UnitStates::mSetOrUpdateState(kBattleState state, Source source)
{
    source.overlap = false;
    source.overwrite = true;
    StateData* old = mGetActiveState(state);
    if (!old || !old->mIsContainSourse(source.giver)) return mSetState(state, source);

    StateData::mUpdateSource(*std::ranges::find(old->sources, source.giver, &Source::giver), source);
    showSourceChange();
}

bool UnitStates::mIsDebuffCancel(kBattleState state, float power) const
{
    if (isActiveState(S#415) && !isOneOf(state, {S#165, S#459, S#475, S#576, S#668}) && !mIsStateMedalChange(state))
        return true;
    if (!UnitCondition::isDebuffCancelTarget(state, power)) return false;
    return mIsActiveSkillEffect(unit_, E#26) || isActiveState(S#312) ||
           (unit_.getSide() == kBattleSideId::Own && checkAttackAreaLeaderSkills(unit_, E#26));
}

/// A bond that gets this far frees the giver of the last one.
bool UnitStates::isRefused(kBattleState state, double power)
{
    if (mIsDebuffCancel(state, static_cast<float>(power))) return true;
    if (isActiveState(S#213) && this->power(S#213) == numberOf(state)) return true;
    if (state == S#260) mCheckParentDeleteState(state, stateNamedBy(power));
    return !checkAtkFixSkillGrant(state);
}

bool UnitStates::checkAtkFixSkillGrant(kBattleState state) const
{
    return !isActiveState(S#449) || state == S#449 || !isOneOf(state, kFixedAttackStates);
}

/// An own unit has only one way back to life at a time.
void UnitStates::mRevivalSkillOverWrite(kBattleState state)
{
    if (!isOneOf(state, {S#90, S#95, S#104, S#105}) || unit_.getSide() != kBattleSideId::Own) return;
    if (isOneOf(state, {S#90, S#95})) removeEach({S#104, S#105});
    removeEach({S#90, S#655, S#656, S#613, S#95, S#486});

    for (const auto& skill : unit_.skills.all()) {
        if (isRunningRevival(*skill)) return skill->mMovementEnd(true);
        const bool revivesByLink = std::ranges::any_of(skill->linked, [](const auto& linked) { return isRunningRevival(*linked); });
        if (revivesByLink && skill->data().movementType == M#0) skill->mMovementEnd(true);
    }
}

/// An equal value stays unless the new one lasts longer.
void UnitStates::overwriteFixedValues(const StateData& state)
{
    const auto group = fixedValuesReplacedBy(state.id());
    bool replaces = true;
    for (kBattleState id : group) {
        const StateData* old = mGetActiveState(id);
        if (old && old->mGetTotalPower() == state.mGetTotalPower()) replaces = mFixSkillOverWrite(*old, state);
    }
    if (replaces) removeEach(group);
}

void UnitStates::merge(const StateData& state)
{
    StateData& old = *mGetActiveState(state.id());
    const size_t known = old.sources.size();
    old.mCopySource(state);
    numberSources(old, known);
    showSourceChange();
    if (state.id() != S#390) return;
    unit_.mAddUnitCloneNumber(state.mGetTurnMax(), 1);
    unit_.view.mSetMedalClone();
}

void UnitStates::actOnArrival(const StateData& state)
{
    switch (state.id()) {
    case S#108: return unit_.battle().action.mDeathCandidates.clear();
    case S#123: return mRefleshWeakPoint(unit_.battle());
    case S#278:
    case S#347:
    case S#624: unit_.mUnitCloneNumber = state.mGetTurnMax(); return;
    case S#390: return unit_.mAddUnitCloneNumber(state.mGetTurnMax(), 1);
    default: return mSetStateCommon(state.id(), state.mGetStatePowerFromSingleUnit(&unit_));
    }
}

/// What a state does once, just before it comes into force.
void UnitStates::mSetStateCommon(kBattleState state, float power)
{
    switch (state) {
    case S#113: return removeEach({S#107, S#108, S#112, S#111, S#553, S#106, S#121, S#129, S#131, S#238});
    case S#165: return mRemoveStateImmediately(S#308);
    case S#174: return removeEach({S#154, S#153, S#170, S#171, S#172, S#173, S#238});
    case S#190: return mRemoveStateFreeze();
    case S#191: return mRemoveStateSkillGaugeGetDown();
    case S#319: return comboReset(unit_.battle(), &unit_);
    case S#415: return mCheckBindDisableStateStopSkill();
    default: return showArrival(unit_, state, power);
    }
}

void UnitStates::mCheckBindDisableStateStopSkill()
{
    UnitSkills& skills = unit_.skills;
    bool stopped = false;
    for (const auto& skill : Skills(skills.all())) {
        if (!skill->active || skill->data().timeType != kTimeTypeUntilPetrified) continue;
        skills.leaveLinkedModes(*skill);
        skills.end(*skill);
        stopped = true;
    }
    if (stopped && skills.mIsActionContinuity()) skills.mContinuityCount = 0;
}

void UnitStates::grantOneMoreAction()
{
    if (unit_.skills.mCheckOnemorePossible()) unit_.skills.mIncContinuityCount(false);
}

void UnitStates::enter(const StateData& state)
{
    numberSources(states_.emplace_back(state), 0);
    inForce_.set(static_cast<size_t>(state.id()));
    unit_.battle().log.note("gain", unit_, state.id());
}

void UnitStates::enterAndShow(const StateData& state)
{
    unit_.view.mSetStateMedalChange(state);
    enter(state);
    showChange();
    if (isOneOf(state.id(), kCloneStates)) unit_.view.mSetMedalClone();
}

void UnitStates::numberSources(StateData& state, size_t first)
{
    for (size_t index = first; index < state.sources.size(); ++index)
        state.sources[index].serial = ++lastSerial_;
}

void UnitStates::showSourceChange()
{
    unit_.motion.mUpdateRadius();
    unit_.view.mUpdatePieceVisible();
}

void UnitStates::showChange()
{
    unit_.motion.mUpdateRadius();
    unit_.view.mUpdateStateIcon();
    unit_.view.mUpdatePieceVisible();
}

// --- What is still to come

void UnitStates::mSetResultState(kBattleState state, const Source& source)
{
    if (mIsDebuffCancel(state, source.power)) return;
    mRevivalSkillOverWrite(state);
    mSetChangedAttribute(state, source.power);
    mSetChangedElement(state, source.power);
    mResultStates.emplace_back(state, source);
}

void UnitStates::mSetBoostState(const StateData& state)
{
    if (state.definition().appliesAtOnce)
        mSetState(state);
    else
        mResultStates.push_back(state);
}

void UnitStates::receive(const StateData& state, const BattleSkillState& entry)
{
    if (entry.incubationTurn >= 1)
        mIncubationStates.push_back({state, entry.incubationTurn});
    else if (entry.addStateImmediatelyApply)
        mSetState(state);
    else
        mResultStates.push_back(state);
}

void UnitStates::applyResultStates()
{
    while (!mResultStates.empty()) {
        const StateData state = std::move(mResultStates.front());
        mResultStates.pop_front();
        mSetState(state);
        if (state.id() == S#1) unit_.view.mSetStunEffect(0.5f);
        if (state.id() == S#14) unit_.view.mSetSlowEffect(1);
    }
}

void UnitStates::countIncubationDown()
{
    States ripe;
    for (IncubationStateData& waiting : mIncubationStates)
        if (--waiting.turns <= 0) ripe.push_back(waiting.state);
    mIncubationStates.remove_if([](const IncubationStateData& waiting) { return waiting.turns <= 0; });

    for (const StateData& state : ripe) {
        mSetState(state);
        if (state.id() == S#62 && isActiveState(S#62)) unit_.view.mSetTurnStartAtkUpEffect();
    }
}

bool UnitStates::mIsContainStateInResultState(kBattleState state, const ZynBattleData* giver) const
{
    return std::ranges::any_of(mResultStates, [&](const StateData& pending) {
        return pending.id() == state && pending.mIsContainSourse(giver);
    });
}

const IncubationStateData* UnitStates::mGetIncubationState(kBattleState state) const
{
    for (const IncubationStateData& waiting : mIncubationStates)
        if (waiting.state.id() == state) return &waiting;
    return nullptr;
}

// --- Groups and element

const UnitAttribute& UnitStates::mGetAttribute() const
{
    return isActiveState(S#89) ? mChangedAttribute : mAttribute;
}

void UnitStates::mSetChangedAttribute(kBattleState state, float power)
{
    if (state != S#89) return;
    for (size_t group = 0; group < CharacterGroups().size(); ++group)
        mChangedAttribute[group] = mAttribute[group];
    if (const auto group = UnitAttribute::groupOf(toInteger<int>(power))) mChangedAttribute.set(*group);
}

void UnitStates::mResetChangedAttribute(kBattleState state, float power)
{
    if (state != S#89) return;
    if (const auto group = UnitAttribute::groupOf(toInteger<int>(power))) mChangedAttribute[*group] = mAttribute[*group];
}

void UnitStates::mSetChangedElement(kBattleState state, float power)
{
    const int element = toInteger<int>(power);
    if (state == S#400 && static_cast<float>(element) == power) setElementForce(unit_, kElement{element});
}

} // namespace Zyn
