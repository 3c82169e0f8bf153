#pragma once

#include "battle/unit/CharacterSkillInfo.h"

#include <list>
#include <map>

struct BattleUnitData;

namespace Zyn {

/// When an enemy acts, and when with a skill.
struct EnemyAiData {
    /// The moments that can bring its skill nearer.
    enum kAddType { TurnStart = 0, OwnAttack = 1, OtherAttack = 2, ActionEnd = 4 };

    int skillInterval = 1;
    int skillCountdown = 1; ///< for an enemy without a sequence
    int baseActionCount = 3;
    int actionCount = 3;            ///< actions until it acts: 0 to 9
    int countMask = 1 << ActionEnd; ///< the moments that count
    int sequenceIndex = 0;
    int aiType = 0;
};

/// What a skill does to the enemies' choice of a target.
enum class TargetControl {
    Hides = 1, ///< behind its friends
    Decoy = 2,
};

/// A unit's command in the action that comes or runs. One that outlasts its action is neither paid for again
/// in the next nor taken back there.
enum class CommandState { Off, On, Paid };

enum class kActionCountChangeMode { Increase, Decrease, Set, SetWithoutEffect };

/// What the chain of deaths has done with a unit. A skill that plays makes the chain begin again, and nothing
/// may happen twice; its end forgets all but the last words of who stays dead.
struct DeathMarks {
    bool mPendingDeathSkill = false;     ///< it has said its last words
    bool mPendingRevivalSkill = false;   ///< it has revived another at once
    bool mPendingSacrificeSkill = false; ///< it has looked for another to die in its place
    /// Its death is final, or it has done its part: revived a friend, answered a death, risen as an undead.
    bool mPendingNotRevivalSkill = false;
    bool finalStateSkill = false; ///< the state that strikes at its final death has struck
    // Leader skills have answered …
    bool mPendingNotRevivalLinkSkill = false;    ///< its final death
    bool mPendingFriendSideLinkSkill = false;    ///< its death, once nothing else had saved it
    bool mPendingBeforeRevivalLinkSkill = false; ///< its death, before all revivals
};

/// The skills of one unit, and how often it may act: its extra actions, or as an enemy its action count.
class UnitSkills {
public:
    explicit UnitSkills(ZynBattleData& unit) : unit_(unit) {}

    /// In the order of their adding.
    const Skills& all() const { return skills_; }
    /// Whether `test` holds for one of them that runs.
    template <class Test>
    bool anyRunning(const Test& test) const
    {
        for (const auto& skill : skills_)
            if (skill->active && std::invoke(test, *skill)) return true;
        return false;
    }
    std::list<CharacterAreaSystemSkillInfo>& areaSystemSkills() { return areaSystemSkills_; }

    // --- Adding and finding. What finds nothing gives null.

    void mAddSkill(const BattleSkillData* data, kSkillSlot slot, int index, bool specialSupport = false);
    /// Links and starts the skills that `skill` adds when it hits.
    void mSetAddActionSkill(const CharacterSkillInfo& skill);
    void mAddAreaSystemSkill(const BattleAreaSkillData* area, const BattleAntiAreaSkillData* antiArea,
                             kSkillSlot slot, int index);

    /// That skill, if it's one of the unit's own or linked to one.
    CharacterSkillInfo* mGetSkill(const CharacterSkillInfo* skill) const;
    CharacterSkillInfo* mGetActiveSkill(const CharacterSkillInfo* skill) const;
    /// By the first id of a family: the hundred levels of one skill.
    CharacterSkillInfo* mGetActiveSkill(int skillId) const;
    CharacterSkillInfo* mGetSkill(kMovementType type, bool usableOnly) const;
    Skills mGetSkills(kMovementType type, bool usableOnly) const;
    CharacterSkillInfo* mGetButtonSkill(bool usableOnly) const;
    static CharacterSkillInfo* mGetLinkButtonSkill(const CharacterSkillInfo& skill);
    static int mGetChainButtonSkillNum(const CharacterSkillInfo& skill);
    /// The first that runs and has won its roll.
    static CharacterSkillInfo* getActionTypeSkill(kActionType type, const Skills& skills);
    bool mIsActiveSkillTargetControl(TargetControl control) const;
    CharacterSkillInfo* mGetThrowSkill() const;
    bool isKnifeThrow() const { return mGetThrowSkill() != nullptr; }
    CharacterSkillInfo* mGetThrowSmashSkill() const;
    /// The skill that has placed the gadget.
    CharacterSkillInfo* mGetChainSkill(const ZynBattleData& gadget) const;
    void mIncrementRoundUsedSkillCount(const CharacterSkillInfo& skill);

    // --- Rolls and starts

    /// Rolls each running skill and its running linked ones: a draw for each.
    void mSetSkillActionSuccessFlag() { mSetSkillActionSuccessFlag(skills_); }
    static void mSetSkillActionSuccessFlag(const Skills& skills);
    static void mSetSkillActionSuccessFlag(CharacterSkillInfo& skill);
    void mClearSkillActionSuccessFlag();
    static void mClearSkillActionSuccessFlag(CharacterSkillInfo& skill);

    void mSetSkillMovement_StartMoveSkill(kActionType type);
    void mSetSkillMovement_StartMoveSkill_CheckMovementCondition(kActionType type);
    void mSetSkillMovement_StartMoveSkill_CheckMovementConditionAndAttackArea(kActionType type);
    void mSetSkillMovement_AttackerInterruptSkill();
    void mSetSkillMovement_AttackAdditionSkill(kActionType type, const CharacterSkillInfo* only = nullptr);
    void mSetSkillFirstActionFlag();
    void resetIndividualMovementSkill();
    void DecMovementCountStartSkill(const CharacterSkillInfo& skill);

    // --- Counting down. Those that give a bool say whether a skill has ended.

    void mUseSkillCount(const CharacterSkillInfo* used, int uses);
    void countTurnOfCommands();
    bool mDecSkillActionCount();
    bool mDecSkillPlayerActionCount();
    bool mDecSkillSomeoneActionCount();
    bool decSkillLiveCount();
    bool decSkillTurnEndCount();
    void mDecSkillEnemyContactedCount();
    bool isDecSkillUseCountMoveStartNotCommandSkill(const CharacterSkillInfo& skill) const;
    void mDecSkillUseCountMoveStartNotCommandSkill(CharacterSkillInfo& skill);

    // --- Ending

    /// Queues what the skill does at its end, takes back what it changed, and uses it up.
    void end(CharacterSkillInfo& skill);
    /// Gives the unit back its coin and body, and takes back what lasts as long as the skill.
    void switchNormalMode(CharacterSkillInfo& skill);
    /// Removes what shows the skill on the unit.
    void clearSupoortMode(CharacterSkillInfo& skill);
    /// Before the unit leaves the field: its running skills let go of all that they hold.
    void withdrawRunningSkills();
    void cancelSkill(CharacterSkillInfo& skill);
    void skillSealedProcess(int turns, int actions, int sideActions);
    void mCancelStackSkill();
    void mCheckSkillMovementEnd();
    void mClearSkill_WaitTurn();

    // --- Before use

    /// Starts the skill; false when it isn't one of the unit's.
    bool useSkillPreProcess(CharacterSkillInfo& skill);
    void cancelSkillPreProcess(CharacterSkillInfo& skill);
    /// If it's one of those that show whom they reach.
    void showAttackArea(CharacterSkillInfo& skill);
    void useTurnWaitSkillPreProcess(CharacterSkillInfo& skill);
    /// Whether it has such a skill ready, and nothing forbids its use.
    bool checkMovementSkill(kMovementType type) const;
    /// Whether somebody's skill forbids commands.
    bool checkFieldNotCommandSkill() const;

    // --- Standby

    /// Switched on, and not yet used. Without an argument: the skill that it would use.
    static bool onStandbySkill(const CharacterSkillInfo* skill) { return skill && skill->isUntouched(); }
    bool onStandbySkill(int skillId) const;
    bool onStandbySkill() const
    {
        return command != CommandState::Off && onStandbySkill(mGetUseSkill(false));
    }
    void removeOnStandBySkill();
    void resetStandBySkillUsed();

    // --- One more action

    int mGetmMaxContinuityTurn(bool withExtras) const;
    void resetContinuityTurn();
    void mIncContinuityCount(bool withExtras);
    void mDecContinuityCount();
    bool mIsActionContinuity() const { return mContinuityCount > 0; }
    bool mCheckOnemorePossible() const;
    /// An action out of turn: the unit gets one, and afterwards has again what it had.
    void mSetInsertAction();
    void mClearInsertAction();

    int mMaxContinuityTurn = 1;
    int mContinuityCount = 1; ///< actions left in this turn
    int mExtraTurnCount = 0;
    bool mOneMoreUsed = false; ///< in this turn
    bool mOneMorePending = false;
    bool mSecondOneMorePending = false;

    // --- An enemy's action count and choice of skill

    EnemyAiData& mGetEnemyAiData() { return ai_; }
    const EnemyAiData& mGetEnemyAiData() const { return ai_; }
    int actionCount() const { return ai_.actionCount; }
    /// Whether it changed anything. `forced` pushes it back beyond its limit.
    bool mChangeActionCount(kActionCountChangeMode mode, int amount, const ZynBattleData* source = nullptr,
                            bool forced = false);
    void mSetActionCountNotEffect(int count);
    void mResetCurrentBreakDown() { mCurrentBreakDown = 0; }
    CharacterSkillInfo* mGetUseSkill(bool usableOnly) const;
    void mDecSkillCount(EnemyAiData::kAddType moment);
    bool mIsValidEnemyAiSequence() const;
    /// Goes to the next entry of its sequence, after the last one to the first.
    void advanceAiSequence();
    bool hasRoundStartContinueEnemySkill() const;
    bool hasPopContinueEnemySkill() const;

    int mCurrentBreakDown = 0;         ///< how far its action count has been pushed back
    bool mUseEnemySkillAction = false; ///< its next action is a skill

    // --- What has fired already

    DeathMarks deathMarks;
    bool mPendingStateChainSkill = false; ///< at this turn's end, those that its states chain

    std::vector<int> mEnemyContactGadgetSkillIds;
    void mSetEnemyContactGadgetSkillIds(int skillId) { mEnemyContactGadgetSkillIds.push_back(skillId); }
    void mClearEnemyContactGadgetSkillIds() { mEnemyContactGadgetSkillIds.clear(); }

    std::map<int, int> mLongTouchedSkillUseCount; ///< by skill id
    int mGetLongTouchedSkillUseCount(int skillId) const;
    void mSetLongTouchedSkillUseCount(int skillId, int count) { mLongTouchedSkillUseCount[skillId] = count; }

    /// The skills that dress its move, once they have been set or looked for.
    std::optional<engine::Ref<CharacterSkillInfo>> mMoveFullScreenEffectSkill, mMoveMedalSizeChangeSkill;

    CommandState command = CommandState::Off;
    int mLinkButtonSkillIndex = 0;   ///< which skill of a choice it has picked
    int mSkillGaugeNumStorageCS = 0; ///< skill points that a command has put aside

private:
    template <class Visit>
    void forEachRunning(const Visit& visit);
    Skills triggeredSkills(kActionType type) const;
    void renew(CharacterSkillInfo& skill);
    bool endSpentSkills();
    void endQuietly(CharacterSkillInfo& skill);
    /// `clearSupoortMode` and `switchNormalMode`, of its linked skills first.
    void leaveModes(CharacterSkillInfo& skill);
    void grantOwnStates(const CharacterSkillInfo& skill, ZynBattleData* giver);
    bool hasEnemySkill(kActionType type) const;
    bool mIncActionCount(int amount, const ZynBattleData* source, bool forced);
    void mDecActionCount(int amount);
    void mSetActionCount(int count);

    ZynBattleData& unit_;
    Skills skills_;
    std::list<CharacterAreaSystemSkillInfo> areaSystemSkills_;
    EnemyAiData ai_;
    uint32_t lastStateBeforeCommand_ = 0; // one that is taken back takes later ones along
    int countBeforeInsert_ = 0;
    bool doneBeforeInsert_ = false;
};

/// Whether the entry of its sequence that an enemy has reached is a skill.
bool mIsUseEnemySkillAction(const BattleUnitData* entry, const EnemyAiData& ai);
/// Every enemy starts counting anew, but none from further away than it began.
void resetActionCountEnemies(Battle& battle);
/// How many enemies on the field have a command.
int GetEnemyCommandSkillNum(const Battle& battle);

} // namespace Zyn
