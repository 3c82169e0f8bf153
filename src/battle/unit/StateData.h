#pragma once

#include "battle/kinds/AreaState.h"
#include "battle/kinds/Basics.h"
#include "battle/kinds/StateTable.h"
#include "battle/unit/CharacterSkillInfo.h"

#include <vector>

namespace Zyn {

/// One state on one unit. Several units can give it at once: each is a source with turns and a power of its
/// own, and the state's row says how their powers make one.
///
///     StateData(kBattleState::Poison, {.turns = 3, .giver = &snake, .power = 0.1f})
class StateData {
public:
    static constexpr int kForEver = -1;

    struct Source {
        int turns = 0;
        ZynBattleData* giver = nullptr; ///< null also once the giver has died
        float power = 0;
        const BattleSkillData* skillData = nullptr; ///< a skill that the state plays when it acts
        int cancelMask = 0;                         ///< at which occasions it is taken back
        bool overlap = false;                       ///< it counts beside another one of the same giver
        bool overwrite = false;                     ///< it pushes all others out
        engine::Ref<CharacterSkillInfo> skill;      ///< through which it was given
        uint32_t serial = 0;                        ///< names it on its holder; see `UnitStates::source`

        /// As a skill's entry describes it, with the power as it stands there.
        static Source of(const BattleSkillState& entry, ZynBattleData* giver);
    };

    explicit StateData(kBattleState id) : definition_(&gGetBattleStateData(id)) {}
    StateData(kBattleState id, const Source& source) : StateData(id) { sources.push_back(source); }

    const BattleStateData& definition() const { return *definition_; }
    kBattleState id() const { return definition_->id; }

    std::vector<Source> sources; ///< oldest first

    /// Unless it may overlap, a second source of the same giver or skill is dropped.
    void mAddSource(const Source& source);
    static void mUpdateSource(Source& source, const Source& values);
    /// Takes over those of the other's sources that it doesn't have yet.
    void mCopySource(const StateData& other);

    // --- Turns

    void mSetTurn(int turns);
    void mDecTurn();
    /// Looks no further than the first endless source. -1 when nothing stands before that.
    int mGetTurnMax() const;
    int mGetTurnMin() const;

    // --- Power

    double mGetTotalPower() const;
    /// Of the sources that this unit gave. Where there is none: -1 for a state that fixes a value, else 0
    /// with `zeroIfNone`, else what changes nothing.
    float mGetStatePowerFromSingleUnit(const ZynBattleData* giver, bool zeroIfNone = false) const;
    /// The same for the sources of two units.
    float mGetStatePowerFromBattleUnit(const ZynBattleData* owner, const ZynBattleData* giver,
                                       bool zeroIfNone = false) const;
    /// Of that unit's last source; else 0.
    double mGetSinglePower(const ZynBattleData* giver) const;
    /// Of the givers for whom time never stands still.
    double getTotalPowerFromDisableHushfallUnit() const;
    /// Whether its power takes the place of a value.
    bool mIsStateFix() const;

    // --- Givers

    /// Null asks for a source without a giver.
    bool mIsContainSourse(const ZynBattleData* giver) const;
    /// False for null.
    bool mGetStateFromSingleUnit(const ZynBattleData* giver) const
    {
        return giver && mIsContainSourse(giver);
    }
    bool mCheckParentState(const ZynBattleData* giver) const { return mGetStateFromSingleUnit(giver); }
    /// Whether one of them holds time still.
    bool mGetStateFromWorldVorn() const;
    /// An area can keep a giver's delays from counting.
    bool mActiveStateFromSource(const ZynBattleData* giver) const;
    bool mShowStateIcon() const;

    /// Some states lay their holder open to every element.
    kRelation mCalcRelationStrong(kRelation relation, const ZynBattleData* attacker) const;

private:
    const BattleStateData* definition_;
};

using States = std::vector<StateData>;

/// A state that comes into force some turns from now.
struct IncubationStateData {
    StateData state;
    int turns = 0;
};

/// What an area does to a unit that has touched it. A source is locked from its grant until the contact ends.
class AreaStateData {
public:
    enum kCalcType : int32_t {
        Subtract = 0, ///< the shares are summed, and taken from 1
        Multiply = 1, ///< each leaves the rest of 1, and those are multiplied
    };

    struct Source {
        int turns = 0;
        ZynBattleData* giver = nullptr;
        float power = 0; ///< handed in as percent, kept as a fraction
        int cancel = 0;
        int iconNumber = 0;
        bool refreshOnly = false;
        bool overwrite = false;
        bool locked = false;
    };

    kAreaState id{};
    kCalcType calcType = Subtract;
    bool hidesIcon = false;
    std::vector<Source> sources;

    /// Whether a source was added or updated.
    bool mAddSource(const Source& grant);
    void mUpdateSource(Source& source, const Source& grant) const;
    void mClearSource() { sources.clear(); }
    void mDecAllTurn();
    /// A factor; -1 for an unknown calc type.
    float mGetTotalPower() const;
    int mGetMaxTurn() const;
    bool mExistSourse(const ZynBattleData* giver) const;
    bool mCheckSourceLock(const ZynBattleData* giver) const;
    /// Whether it has a source of that giver.
    bool mUnlockSource(const ZynBattleData* giver);
};

} // namespace Zyn
