#include "battle/unit/UnitStates.h"

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Targets.h"
#include "battle/field/Teleports.h"
#include "battle/play/Combo.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitCondition.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/StateLooks.h"
#include "battle/view/UnitView.h"

#include <algorithm>

namespace Zyn {
namespace {

constexpr kBattleState kDispelledRevivals[] = {kBattleState::ReviveOnce,      kBattleState::ReviveOnce2,
                                               kBattleState::ReviveOnce3,     kBattleState::RevivesPossessed,
                                               kBattleState::RevivesByItself, kBattleState::RevivesByFriend,
                                               kBattleState::RevivalIcon2,    kBattleState::RevivalIcon};

kBattleState stateNamedBy(double power)
{
    return kBattleState{toInteger<int32_t>(power)};
}

bool isRunningRevival(const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    return skill.active && data.movementType == kMovementType::OnTrigger &&
           data.actionType == kActionType::Death &&
           isOneOf(data.effectType, {kEffectType::SetHp, kEffectType::RemoveOwnState, kEffectType::SetHp2});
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
    if (newCount == kCountType::PlayerAction && oldCount == kCountType::Turn)
        return fresh.mGetTurnMax() > TurnToPlayerCount(old);
    if (newCount == kCountType::Turn && oldCount == kCountType::PlayerAction)
        return TurnToPlayerCount(fresh) > old.mGetTurnMax();
    return !isOneOf(newCount, {kCountType::Turn, kCountType::PlayerAction}) ||
           fresh.mGetTurnMax() > old.mGetTurnMax();
}

/// The fixed values that give way to a new state.
std::span<const kBattleState> fixedValuesReplacedBy(kBattleState state)
{
    if (isOneOf(state, kFixedAttackStates)) return kFixedAttackStates;
    if (state == kBattleState::DefenceFixed) return kFixedDefenceStates;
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

std::vector<int> UnitStates::namedBy(kBattleState state) const
{
    std::vector<int> numbers;
    if (const StateData* found = mGetActiveState(state))
        for (const Source& source : found->sources)
            numbers.push_back(toInteger<int>(source.power));
    return numbers;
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
    if (id == kBattleState::Dispels) mRemoveStateImmediately(stateNamedBy(source.power));
    if (id == kBattleState::DispelsRevivals) removeEach(kDispelledRevivals);
    mSetChangedAttribute(id, source.power);
    mSetChangedElement(id, source.power);

    if (StateData* old = mGetActiveState(id)) {
        const size_t known = old->sources.size();
        old->mAddSource(source);
        numberSources(*old, known);
        return showSourceChange();
    }
    if (id == kBattleState::OneMoreAction) grantOneMoreAction();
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
            const int clones = unit_.mUnitCloneNumber; // they stay, and those of the new state join them
            mRemoveStateImmediately(id);
            unit_.mUnitCloneNumber = clones;
        }
        mSetChangedAttribute(id, source.power);
        mSetChangedElement(id, source.power);
        if (id == kBattleState::Dispels) mRemoveStateImmediately(stateNamedBy(source.power));
    }

    if (isActiveState(id)) return merge(fresh);
    if (id == kBattleState::DispelsRevivals) removeEach(kDispelledRevivals);
    actOnArrival(fresh);
    enterAndShow(fresh);
    if (id == kBattleState::OneMoreAction) grantOneMoreAction();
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
    if (isActiveState(kBattleState::Petrified) &&
        !isOneOf(state, {kBattleState::NoRevival, kBattleState::NoRevival2, kBattleState::PetrifiedMark,
                         kBattleState::PetrifiedMark2, kBattleState::PetrifiedMark3}) &&
        !mIsStateMedalChange(state))
        return true;
    if (!UnitCondition::isDebuffCancelTarget(state, power)) return false;
    return mIsActiveSkillEffect(unit_, kEffectType::DebuffProof) ||
           isActiveState(kBattleState::DebuffProof) ||
           (unit_.getSide() == kBattleSideId::Own &&
            checkAttackAreaLeaderSkills(unit_, kEffectType::DebuffProof));
}

bool UnitStates::blocks(kBattleState state) const
{
    return std::ranges::count(namedBy(kBattleState::BlocksState), numberOf(state)) > 0;
}

/// A bond that gets this far frees the giver of the last one.
bool UnitStates::isRefused(kBattleState state, double power)
{
    if (mIsDebuffCancel(state, static_cast<float>(power))) return true;
    if (blocks(state)) return true;
    if (state == kBattleState::ShellBond) mCheckParentDeleteState(state, stateNamedBy(power));
    return !checkAtkFixSkillGrant(state);
}

bool UnitStates::checkAtkFixSkillGrant(kBattleState state) const
{
    return !isActiveState(kBattleState::AttackFixedFirmly) || state == kBattleState::AttackFixedFirmly ||
           !isOneOf(state, kFixedAttackStates);
}

/// An own unit has only one way back to life at a time.
void UnitStates::mRevivalSkillOverWrite(kBattleState state)
{
    if (!isOneOf(state, {kBattleState::ReviveOnce, kBattleState::RevivesPossessed,
                         kBattleState::RevivesByItself, kBattleState::RevivesByFriend}) ||
        unit_.getSide() != kBattleSideId::Own)
        return;
    if (isOneOf(state, {kBattleState::ReviveOnce, kBattleState::RevivesPossessed}))
        removeEach({kBattleState::RevivesByItself, kBattleState::RevivesByFriend});
    removeEach({kBattleState::ReviveOnce, kBattleState::ReviveOnce2, kBattleState::ReviveOnce3,
                kBattleState::RevivalIcon2, kBattleState::RevivesPossessed, kBattleState::RevivalIcon});

    for (const auto& skill : unit_.skills.all()) {
        if (isRunningRevival(*skill)) return skill->mMovementEnd(true);
        const bool revivesByLink =
            std::ranges::any_of(skill->linked, [](const auto& linked) { return isRunningRevival(*linked); });
        if (revivesByLink && skill->data().movementType == kMovementType::Command) skill->mMovementEnd(true);
    }
}

/// An equal value stays unless the new one lasts longer.
void UnitStates::overwriteFixedValues(const StateData& state)
{
    const auto group = fixedValuesReplacedBy(state.id());
    bool replaces = true;
    for (kBattleState id : group) {
        const StateData* old = mGetActiveState(id);
        if (old && old->mGetTotalPower() == state.mGetTotalPower())
            replaces = mFixSkillOverWrite(*old, state);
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
    if (state.id() != kBattleState::StrikingClones) return;
    unit_.mAddUnitCloneNumber(state.mGetTurnMax(), 1);
    unit_.view.mSetMedalClone();
}

void UnitStates::actOnArrival(const StateData& state)
{
    switch (state.id()) {
    case kBattleState::TimeStop: return unit_.battle().action.mDeathCandidates.clear();
    case kBattleState::RefreshesWeakPoints: return mRefleshWeakPoint(unit_.battle());
    case kBattleState::Clones:
    case kBattleState::ClonesOfTheFallen:
    case kBattleState::Clones2: unit_.mUnitCloneNumber = state.mGetTurnMax(); return;
    case kBattleState::StrikingClones: return unit_.mAddUnitCloneNumber(state.mGetTurnMax(), 1);
    default: return mSetStateCommon(state.id(), state.mGetStatePowerFromSingleUnit(&unit_));
    }
}

/// What a state does once, just before it comes into force.
void UnitStates::mSetStateCommon(kBattleState state, float power)
{
    switch (state) {
    case kBattleState::EndsTimeStop:
        return removeEach({kBattleState::TimeStopGaugeGain, kBattleState::TimeStop,
                           kBattleState::QuickHitEffects, kBattleState::TimeStopNotCountered,
                           kBattleState::TimeStopNotCounteredWide, kBattleState::TimeStopWeight,
                           kBattleState::TimeStopNoSmash, kBattleState::MirrorTimeStop,
                           kBattleState::NoKnockBack, kBattleState::PassesGadgets});
    case kBattleState::NoRevival: return mRemoveStateImmediately(kBattleState::Indestructible);
    case kBattleState::EndsPhasing:
        return removeEach({kBattleState::PhasedOut, kBattleState::PassesObstacles, kBattleState::PhasedHeavy,
                           kBattleState::PhasedNoKnockBack, kBattleState::PhasedCountHeld,
                           kBattleState::PhasedInPlace, kBattleState::PassesGadgets});
    case kBattleState::Thaws: return mRemoveStateFreeze();
    case kBattleState::RestoresGaugeGain: return mRemoveStateSkillGaugeGetDown();
    case kBattleState::ResetsCombo: return comboReset(unit_.battle(), &unit_);
    case kBattleState::Petrified: return mCheckBindDisableStateStopSkill();
    default: return showArrival(unit_, state, power);
    }
}

void UnitStates::mCheckBindDisableStateStopSkill()
{
    UnitSkills& skills = unit_.skills;
    bool stopped = false;
    for (const auto& skill : Skills(skills.all())) {
        if (!skill->active || skill->data().timeType != TimeType::kUsesThisTurnUnlessBound) continue;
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
        if (state.id() == kBattleState::Stunned) unit_.view.mSetStunEffect(0.5f);
        if (state.id() == kBattleState::Slow) unit_.view.mSetSlowEffect(1);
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
        if (state.id() == kBattleState::AttackUpAtTurnStart &&
            isActiveState(kBattleState::AttackUpAtTurnStart))
            unit_.view.mSetTurnStartAtkUpEffect();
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
    return isActiveState(kBattleState::JoinsGroup) ? mChangedAttribute : mAttribute;
}

void UnitStates::mSetChangedAttribute(kBattleState state, float power)
{
    if (state != kBattleState::JoinsGroup) return;
    for (size_t group = 0; group < CharacterGroups().size(); ++group)
        mChangedAttribute[group] = mAttribute[group];
    if (const auto group = UnitAttribute::groupOf(toInteger<int>(power))) mChangedAttribute.set(*group);
}

void UnitStates::mResetChangedAttribute(kBattleState state, float power)
{
    if (state != kBattleState::JoinsGroup) return;
    const int named = toInteger<int>(power);
    const auto group = UnitAttribute::groupOf(named);
    if (group && std::ranges::count(namedBy(state), named) < 2)
        mChangedAttribute[*group] = mAttribute[*group];
}

void UnitStates::mSetChangedElement(kBattleState state, float power)
{
    const int element = toInteger<int>(power);
    if (state == kBattleState::ChangesElement && static_cast<float>(element) == power)
        setElementForce(unit_, kElement{element});
}

} // namespace Zyn
