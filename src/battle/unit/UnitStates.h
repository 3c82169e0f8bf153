#pragma once

#include "battle/unit/StateData.h"
#include "battle/unit/UnitAttribute.h"

#include <bitset>
#include <list>
#include <span>

namespace Zyn {

/// The buffs, debuffs and marks on one unit: how they come, block each other, count down and go.
///
///     unit.states.mSetState(kBattleState::Poison, {.turns = 3, .giver = &snake, .power = 0.1f});
///
/// A grant or a removal can remove other states, and even kill. Whoever does such things while walking the
/// states walks `ids()` and looks each one up again. The questions about them are in StateQueries.h.
class UnitStates {
public:
    using Source = StateData::Source;

    explicit UnitStates(ZynBattleData& unit) : unit_(unit) {}

    // --- What is in force

    /// Oldest first; never two of one id.
    const std::list<StateData>& all() const { return states_; }
    std::vector<kBattleState> ids() const;
    bool isActiveState(kBattleState state) const
    {
        const auto bit = static_cast<size_t>(state);
        return bit < kStateLimit && inForce_[bit];
    }
    bool hasAny(std::initializer_list<kBattleState> states) const;
    /// Null when it isn't in force.
    const StateData* mGetActiveState(kBattleState state) const;
    StateData* mGetActiveState(kBattleState state);
    /// The first of these that is in force, or null.
    const StateData* firstOf(std::span<const kBattleState> states) const;
    const StateData* firstOf(std::initializer_list<kBattleState> states) const
    {
        return firstOf(std::span(states));
    }
    double power(kBattleState state, double otherwise = 0) const;
    /// Of a state whose power is a number for something: that of each source.
    std::vector<int> namedBy(kBattleState state) const;
    /// Null when it has gone.
    Source* source(kBattleState state, uint32_t serial);

    // --- Granting. A refused grant changes nothing.

    void mSetState(kBattleState state, const Source& source);
    /// A whole state, with all its sources.
    void mSetState(const StateData& state);
    /// Renews the giver's source; without one, the new source takes the place of all others.
    void mSetOrUpdateState(kBattleState state, Source source);
    /// Whether a `BlocksState` keeps that state off.
    bool blocks(kBattleState state) const;
    /// Whether the unit is proof against that state.
    bool mIsDebuffCancel(kBattleState state, float power) const;
    /// Puts a saved state back: nothing refuses it, and it gives no extra action and no further clone.
    void restore(const StateData& state);

    // --- What is still to come: with the damage of the running hit, or after some turns

    void mSetResultState(kBattleState state, const Source& source);
    /// At once or with the damage, as the state's row says.
    void mSetBoostState(const StateData& state);
    /// One entry of a skill that has hit the unit.
    void receive(const StateData& state, const BattleSkillState& entry);
    void applyResultStates();
    void countIncubationDown();
    bool mIsContainStateInResultState(kBattleState state, const ZynBattleData* giver) const;
    bool isIncubationState(kBattleState state) const { return mGetIncubationState(state) != nullptr; }
    const IncubationStateData* mGetIncubationState(kBattleState state) const;

    std::list<StateData> mResultStates;
    std::list<IncubationStateData> mIncubationStates;

    // --- Removing

    void mRemoveStateImmediately(kBattleState state);
    void removeEach(std::span<const kBattleState> states);
    void removeEach(std::initializer_list<kBattleState> states) { removeEach(std::span(states)); }
    /// Only its oldest source.
    void mRemoveStateImmediatelyOnce(kBattleState state);
    /// What a unit gave: of one state or of all, through one skill or any, with a cancel bit or any.
    void mRemoveState(kBattleState state, const ZynBattleData* giver, uint32_t after = 0);
    /// Names what came last; a state given later has a higher one.
    uint32_t lastSerial() const { return lastSerial_; }
    void mRemoveState(const ZynBattleData* giver);
    void mRemoveState(const ZynBattleData* giver, int cancelMask);
    void mRemoveState(const ZynBattleData* giver, const CharacterSkillInfo* skill, int cancelMask);
    /// What a skill gave of one state, also what is still to come.
    void takeBack(kBattleState state, const CharacterSkillInfo& skill);
    /// What it gave through a skill of that slot, or through none.
    void mRemoveStateCheckSourceSkillType(const ZynBattleData* giver, kSkillSlot slot);
    void mRemoveStateTypeAll(kBattleStateType type);
    /// All that have a type.
    void mRemoveAllState();
    void mRemoveAllStateFromOwnSkill(int skillId);
    void removeAllDebuf();
    void removeSomeDebuf();
    void mRemoveStateFreeze();
    void mRemoveStateSkillGaugeGetDown();
    /// A unit has died: its sources stay, without a giver.
    void forgetGiver(const ZynBattleData& dead);

    /// Counts down the states that wear off at this moment, or only the one given. Then all sources without
    /// turns go: with the flags only those of that state, or of that count type.
    void mDecState(kCountType type, kBattleState state = {}, bool onlyThatState = false,
                   bool onlyThatType = false);

    // --- States on others that hang on one of this unit's

    /// The first living giver of `state` loses `child`.
    void mCheckParentDeleteState(kBattleState state, kBattleState child);
    /// Everybody loses `child` who has it from a giver of `state`.
    void mCheckParentAllDeleteState(kBattleState state, kBattleState child);
    /// Everybody loses the state who has it from this unit.
    void mDamageDeleteParentState(kBattleState state);

    // --- States that a hit breaks

    void dealDamageCheckState(bool counted);
    void mSetTanvelDamageReleaseState(bool playsEffect);
    /// At the end of an action: shows and settles what its hits have broken.
    void finishBrokenStates();
    void forgetBrokenStates();

    bool mDamageReleaseFlag = false; ///< hits wait to be counted against a shell
    int mDamageReleaseCount = 0;
    bool mFreezeBroken = false;

    // --- Groups and element

    const UnitAttribute& mGetAttribute() const;
    void mSetChangedAttribute(kBattleState state, float power);
    void mResetChangedAttribute(kBattleState state, float power);
    void mSetChangedElement(kBattleState state, float power);

    UnitAttribute mAttribute; ///< its own
    UnitAttribute mChangedAttribute;

private:
    using Place = std::list<StateData>::iterator;

    bool isRefused(kBattleState state, double power);
    bool checkAtkFixSkillGrant(kBattleState state) const;
    void mRevivalSkillOverWrite(kBattleState state);
    void overwriteFixedValues(const StateData& state);
    void merge(const StateData& state);
    void actOnArrival(const StateData& state);
    void mSetStateCommon(kBattleState state, float power);
    void mCheckBindDisableStateStopSkill();
    void grantOneMoreAction();
    void enter(const StateData& state);
    void enterAndShow(const StateData& state);
    void numberSources(StateData& state, size_t first);
    void showSourceChange();
    void showChange();

    // UnitStates_removal.cpp
    template <class Test>
    void removeSources(const Test& goes);
    Place erase(Place state);
    void mRemoveStateCommon(kBattleState state);
    void mResetWeakPointsShow(const StateData& state);
    void countDown(kBattleState id, kCountType type);
    bool dropSpentSources(StateData& state);

    ZynBattleData& unit_;
    std::list<StateData> states_;
    std::bitset<kStateLimit> inForce_;
    uint32_t lastSerial_ = 0;
};

} // namespace Zyn
