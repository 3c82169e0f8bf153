#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/Kinds.h"
#include "engine/base/object.h"
#include "game/core/master/BattleAreaSkillData.h"
#include "game/core/master/BattleSkillData.h"

#include <functional>
#include <optional>
#include <vector>

namespace Zyn {

class Battle;
class CharacterSkillInfo;
/// Rules re-enter and append: walk such a list by index.
using Skills = std::vector<engine::Ref<CharacterSkillInfo>>;

/// What a running skill counts. Turns come from its `timeParam`, all else from its `useCount`.
namespace TimeType {
enum : int32_t {
    kEndless = 0,
    kTurns = 1,
    kTurnsWithUses = 2, ///< it runs for its turns, also when its uses are spent
    kUses = 3,
    kPlayerActions = 4,
    kOwnActions = 5,
    kWhileLinked = 6, ///< as long as a linked skill or one of its gadgets lasts
    kUsesThisTurn = 7,
    kLiveCounts = 8,
    kEnemyContacts = 9,
    kUsesThisAction = 10,
    kUsesDespiteGadgets = 11, ///< its gadgets don't keep it going
    kUsesWithinTurns = 12,
    kOnceWithinPlayerActions = 13,
    kTurnEnds = 14,
    kUsesThisTurnUnlessBound = 15,
    kAnyActions = 16,
};
} // namespace TimeType

/// The parameter of a skill that takes the place of the smash.
namespace SmashChange {
enum : int32_t {
    kAtEveryTap = 1,
    kBySlide = 2, ///< as often as the finger slides
    kByPull = 3,  ///< only when the arrow was pulled far enough
    kStopsMove = 4,
};
} // namespace SmashChange

/// How far a skill has run: all of it that a saved battle keeps. Its time type says which counter ends it.
struct SkillProgress {
    /// Three kinds of waiting, each counted down at its own moment.
    struct Wait {
        int turns = 0;
        int actions = 0;     ///< of its unit
        int sideActions = 0; ///< of anybody on the player's side

        bool any() const { return turns > 0 || actions > 0 || sideActions > 0; }
        bool operator==(const Wait&) const = default;
    };

    int usesLeft = 0; ///< how often it can still be started
    int remain = 0;   ///< turns, or 1 for "on"
    int useCounter = -1;
    int ownActions = -1;
    int playerActions = -1;
    int anyActions = -1;
    int liveCount = -1;
    int contactedCount = -1;
    int turnEndCount = -1;
    int recastTurns = 0;
    Wait incubation; ///< before it begins to work
    Wait seal;       ///< while it's kept from working

    int damageTaken = 0; ///< by its unit, since it was started
    int roundUsedCount = 0;

    bool active = false;  ///< started, and not yet ended
    bool success = false; ///< it has won its roll
    bool firstActionEnded = false;
    bool turnEndSkillDone = false;
};

inline void countDownToZero(int& counter)
{
    if (counter > 0) --counter;
}

/// A hit, as far as the skills that lessen it ask.
struct HitToCut {
    const ZynBattleData* attacker = nullptr;
    const ZynBattleData* defender = nullptr;
    const CharacterSkillInfo* skill = nullptr; ///< null: a plain blow
    int comboCount = 0;
    int skillPoints = 0;
    const Units* gadgets = nullptr; ///< on the field
    bool isBackAttack = false;
    bool defenderActs = false; ///< it's the defender's own move
    bool ignoresSeals = false; ///< time stands still
};

/// A skill as one unit has it. The definition is shared; this counts how long it still runs.
///
/// `mSetSkill` binds it, `mSetMovement` starts it, the counters run down, `mCheckEnd` says when they have run
/// out, and `mMovementEnd` makes it ready for the next start. Skills that start with it are `linked`, and end
/// with it.
class CharacterSkillInfo : public engine::Object, public SkillProgress {
public:
    static engine::Ref<CharacterSkillInfo> create() { return engine::make<CharacterSkillInfo>(); }
    /// One that is bound already.
    static engine::Ref<CharacterSkillInfo> create(const BattleSkillData* data, kSkillSlot slot, int index,
                                                  int64_t ownerKey = 0);
    /// With copies of its linked skills.
    engine::Ref<CharacterSkillInfo> copy() const;

    /// An empty definition while it's unbound.
    const BattleSkillData& data() const { return *data_; }
    kSkillSlot slot() const { return slot_; }
    /// Its place among its unit's skills of that slot.
    int index() const { return index_; }

    Skills linked;
    Units linkedGadgets; ///< which it has placed
    bool specialSupport = false;

    /// Whether `test` holds for one of its linked skills that runs.
    template <class Test>
    bool anyLinked(const Test& test) const
    {
        for (const auto& skill : linked)
            if (skill->active && std::invoke(test, *skill)) return true;
        return false;
    }

    // --- Binding, starting, ending

    /// Skills that are always on start at once. False without a definition.
    bool mSetSkill(const BattleSkillData* data, kSkillSlot slot, int index, int64_t ownerKey);
    bool mSetSkill(const BattleSkillData* data, kSkillSlot slot, int index, const ZynBattleData* owner);
    /// Binds a definition that is loaded already; false when it isn't.
    bool mSetSkill_Debug(int skillId);
    /// Starts it and its chained skills. Of a skill with a choice only the chosen one starts.
    void mSetMovement(int choice = 0);
    /// Appends a started instance to the linked skills.
    CharacterSkillInfo& link(const BattleSkillData& data, kSkillSlot slot);
    void mMovementEnd(bool keepUses);
    void mSetForResume(const SkillProgress& saved) { static_cast<SkillProgress&>(*this) = saved; }

    // --- Where it stands

    /// Whether it's bound. Whether it runs is `active`.
    bool mIsActive() const;
    bool runsAs(kActionType type) const { return active && data_->actionType == type; }
    bool mCheckMovementCondition() const { return !active && mCheckMaxMovementUse(); }
    bool mCheckMaxMovementUse() const { return data_->movementUseMax == 0 || usesLeft > 0; }
    bool mCheckSuccess() const { return active && !incubation.any() && success; }
    bool mSealCheck(bool ignore) const { return !ignore && seal.any(); }
    /// For what it does by lasting: it runs, has waited its time, and isn't sealed.
    bool works(bool ignoresSeals = false) const
    {
        return active && !incubation.any() && !mSealCheck(ignoresSeals);
    }
    /// For rules that also ask skills which nobody starts: false for a command that isn't in use, and for a
    /// skill whose time is over.
    bool isInForce() const;
    bool mCheckEnd() const;
    bool checkSkillTimeCount() const;
    bool checkUseSkill() const;
    /// Started, and nothing of it or its linked skills has been counted yet.
    bool isUntouched() const;
    bool isCountDownCheck() const { return incubation == Wait() && seal == Wait(); }
    /// -1: no limit.
    int getTargetLimit() const;
    int mGetRemainTurnMax() const;
    int mGetUseCountMax() const;

    // --- What it, or a linked skill that runs, does to its unit

    bool mIsMoveDisabled() const;
    bool mIsFirm() const;
    /// `untilFirstHit`: its unit's `mThroughFlag`. `timeStopShown`: the field shows that time stands still.
    bool mIsBattleThrough(bool untilFirstHit, bool timeStopShown) const;
    bool mIsTargetThrough(bool timeStopShown) const;
    bool mIsGadgetTargetThrough() const;
    /// The same without its linked skills.
    bool passesGadgetsItself() const;
    bool mIsAiTargetThrough() const;
    bool mIsHide() const;
    bool mIsWallThrough() const;
    bool mIsGadgetThrough(const ZynBattleData& gadget, bool isStruck) const;
    /// The state without which its unit passes no gadget, if there is one.
    kBattleState stateNeededToPassGadgets() const;
    /// Whether its unit passes another one. `acts`: it is the one that moves. `state`: one that its unit has
    /// given to the other.
    bool mIsRallyThrough(bool acts, bool isOtherSide, bool untilFirstHit, kBattleState state,
                         const ZynBattleData* unit) const;
    float mGetDensityRatio() const;

    bool mIsSelfDamageSkill() const;
    /// How far the arrow must be pulled, in percent; -1 when that doesn't matter.
    int mGetArrowPullAboveRate() const;
    float getArrowPullRateAboveTimeStepMax() const;

    // --- Counting

    void mDecRemainTurn();
    void mDecRecastTurn();
    /// These three count only while it neither waits nor is sealed, and say whether that is so.
    bool decLiveCount() { return countDown(liveCount); }
    bool mDecEnemyContactedCount() { return countDown(contactedCount); }
    bool decTurnEndCount() { return countDown(turnEndCount); }
    void mDecLeaderSkillUseCount();
    void mAddMovementCount(int more);
    void mDecMovementCount() { mAddMovementCount(-1); }
    void mSetSeal(int turns, int actions, int sideActions);
    void mSetSuccessFlag() { success = true; }
    void mClearSuccessFlag() { success = false; }
    void mSetSpecialSupportSkill(bool special) { specialSupport = special; }
    void mSetFirstActionEndFlag();
    void mSetTurnEndSkillFlag();

    // --- Its gadgets

    bool mCheckLinkGadget(const ZynBattleData& gadget) const;
    /// `placer` is this skill or one linked to it; any other changes nothing.
    void mAddLinkGadget(const CharacterSkillInfo& placer, ZynBattleData& gadget);
    void mDeleteLinkGadget(const ZynBattleData& gadget);

    // --- What it makes of a hit

    /// Appends itself and its linked skills, as far as they lessen that hit on their unit.
    void mGetDamageCutSkillList(std::vector<CharacterSkillInfo*>& cuts, const HitToCut& hit);
    /// The skill that fixes the damage that its unit takes.
    const CharacterSkillInfo* mGetAttackedFixDamageSkill(const CharacterSkillInfo* attacking, int64_t damage,
                                                         int comboCount, int skillPoints) const;
    /// What that skill makes of `damage`; nothing without such a skill.
    std::optional<int64_t> mGetAttackedFixDamage(const Battle& battle, const ZynBattleData* attacker,
                                                 const CharacterSkillInfo* attacking, int64_t damage,
                                                 int comboCount, int skillPoints) const;
    /// The same two for the damage that its unit deals.
    const CharacterSkillInfo* mGetAttackFixDamageSkill(const ZynBattleData* target,
                                                       const CharacterSkillInfo* attacking) const;
    std::optional<int64_t> mGetAttackFixDamage(const ZynBattleData* target,
                                               const CharacterSkillInfo* attacking, int64_t damage) const;

private:
    bool countDown(int& counter);
    void startCounters();
    void startChainedSkills(int choice);
    bool hasRunOut() const;
    bool areCountersUntouched() const;

    static const BattleSkillData kUnbound;
    const BattleSkillData* data_ = &kUnbound;
    kSkillSlot slot_{};
    int index_ = 0;
    int64_t ownerKey_ = 0;
};

/// The first of the skills for which `test` holds, each asked before its linked ones; or null.
template <class Test>
CharacterSkillInfo* findSkill(const Skills& skills, const Test& test)
{
    for (const auto& skill : skills) {
        if (test(*skill)) return skill;
        if (CharacterSkillInfo* found = findSkill(skill->linked, test)) return found;
    }
    return nullptr;
}

/// An area skill, or a protection from such skills, as one unit has it.
struct CharacterAreaSystemSkillInfo {
    const BattleAreaSkillData* areaSkill = nullptr;
    const BattleAntiAreaSkillData* antiAreaSkill = nullptr;
    kSkillSlot slot{};
    int index = -1;
    bool active = false;
    bool resumed = false;

    void mInit() { *this = {}; }
    /// False, and no change, when the slot isn't the one for that kind of skill.
    bool mSetSkill(const BattleAreaSkillData* skill, kSkillSlot slot, int index);
    bool mSetSkill(const BattleAntiAreaSkillData* skill, kSkillSlot slot, int index);
    void mAreaSkillSetMovement() { active = resumed = true; }
    void mAreaSkillMovementEnd() { active = resumed = false; }
    void mSetForResume(bool wasStarted) { resumed = wasStarted; }
};

} // namespace Zyn
