#pragma once

#include "battle/store/QuestCardInfo.h"
#include "battle/unit/StateData.h"
#include "engine/scene/node.h"

struct CalcDamageOption;

/// One hit, or one heal: `{.damage = 120, .attacker = &hero}`.
struct DamageInfo {
    int64_t damage = 0;
    ZynBattleData* attacker = nullptr;
    Zyn::CharacterSkillInfo* skill = nullptr;
    bool isCritical = false;
    kBattleSPHitType spHitType = kBattleSPHitType::Normal;
};

/// A hit that is booked and not yet settled. Its skill is a copy, as it stood at the hit.
struct DamageStackData {
    int64_t damage = 0; ///< below 0 for a heal
    ZynBattleData* attacker = nullptr;
    engine::Ref<Zyn::CharacterSkillInfo> skill;
    bool isCritical = false;
    kBattleSPHitType spHitType = kBattleSPHitType::Normal;
    float dropRate = 0; ///< percent by which the attacker's skills make an item more likely

    void mSetStackData(const DamageInfo& hit);
};

namespace Zyn {

/// Whom a unit has beaten. No count goes beyond 99.
struct KillCounts {
    int round = 0; ///< in this wave
    int turn = 0;
    int prevTurn = 0;
    // Only those in its own actions.
    int actionTurn = 0;
    int actionPrevTurn = 0;
    int actionEnd = 0; ///< in the action that is ending
};

/// How one unit is hurt and healed, in two steps. During a hit `dealDamage` and `healHp` book an amount and
/// show it; `processDamage` later takes it from the hit points, credits the kill and decides the drops.
class UnitDamage {
public:
    explicit UnitDamage(ZynBattleData& unit) : unit_(unit) {}

    // --- As the attacker

    /// What its hit is worth; below 0 a heal.
    int64_t calcDamage(const CharacterSkillInfo* skill, ZynBattleData* target,
                       CalcDamageOption& option) const;
    /// One draw, unless the skill heals.
    bool mCheckCriticalAttack(const CharacterSkillInfo* skill, const ZynBattleData* target) const;
    kBattleSPHitType mCheckSPHitType(const CharacterSkillInfo* skill, bool cannotMiss,
                                     const ZynBattleData* target) const;

    // --- Booking

    /// A `silent` hit gives no states and shows no element.
    void dealDamage(const DamageInfo& hit, const States& extraStates, bool showsNumber, bool silent = false);
    /// The heal's `damage` is the amount, above 0.
    void healHp(const DamageInfo& heal, const States& extraStates, bool showsNumber,
                bool ignoresBlocks = false, bool showsZero = false);
    /// Only the states of a hit. `damageBefore` was booked before it.
    void dealDamage_State(int64_t damageBefore, const DamageInfo& hit, const States& extraStates);
    /// As much as beats it, also through the healing that is booked.
    void dealFatalDamage();
    /// Takes a hit in a friend's place.
    void mSetCoverDamage(ZynBattleData* attacker, CharacterSkillInfo* skill, int64_t damage);
    void mAddTotalDamage(int64_t damage);
    /// What is left of a hit whose attacker stands in a weakening area.
    int64_t areaSkillCutDamage(const ZynBattleData* attacker, int64_t damage,
                               const BattleSkillData* skill) const;
    /// What a lesson leaves of a hit that would end it too early.
    int64_t mSetDamageZeroForTutorial(int64_t damage, const CharacterSkillInfo* skill) const;
    /// Queues the skills that answer a heal; true when there was one.
    bool registHealingLinkSkill(int64_t heal, const Skills& skills);

    bool checkEnableDrawDamage() const;
    /// Puts a floating number at `position`, or above the numbers that are there already.
    void DamageValueOffset(engine::Node& number, engine::Point position) const;
    void mClearDamageViewOffset() { viewOffset_ = 0; }

    // --- What is booked

    bool mFindDamageStack(const ZynBattleData* attacker) const;
    bool mFindNormalDamageStack(const ZynBattleData* attacker) const;
    bool mFindDamageStackSkillID(int skillId) const;
    int32_t mFindDamageStackSkillIDDamage(int skillId) const;
    bool isActionKilled() const;
    void setActionKillCountActionEnd(ZynBattleData* attacker) const;
    /// The hit points that will be left.
    int64_t mGetDamageInCurrentHp() const;
    /// The same from 0 to 1.
    double mGetDamageInCurrentHpRate() const;
    /// From 0 to 100, for rules that name a percentage.
    double hpPercentLeft() const;
    /// From 0 to 1: what that damage would leave, whatever is booked.
    float mCheckDamageInHpRate(int64_t damage) const;

    // --- Settling

    /// Gives the damage that it has taken. `actor` is whose action this is.
    int64_t processDamage(const ZynBattleData* actor = nullptr);
    /// Whether nothing can beat it just now; with `apply` it then stays at one hit point.
    bool checkIndestructibleState(bool apply);
    /// The pulse and the bar of a unit with few hit points.
    void setEmergencyEffect();

    // --- What its states do to it

    void mExecuteStateDamage(const std::string& effectFile, int64_t damage, ZynBattleData* attacker,
                             bool settles);
    void mSetActionEndStateDamage();
    /// Between two turns.
    void mSetSlipStateDamage();
    void setSelfDestroy();

    // --- What wears off

    void mTurnStartProcess();
    /// `continued`: the actor goes on without a pause.
    void mActionEndProcess(bool ownAction, bool continued);
    void mAttackEndProcess(bool ownAttack, bool countsDown);

    // --- Guard: it stands fast for some hits

    void mSetGuardAction();
    void mClearGuardAction();
    int mGuardAction = 0;
    int mGuardActionValue = 3;

    // --- Counts and marks

    KillCounts kills;

    int mContactCountFriend = 0; ///< in this action, up to 99
    int mContactCountEnemy = 0;
    void mAddContactCount(kBattleSideId otherSide);
    void mClearContactCount() { mContactCountFriend = mContactCountEnemy = 0; }
    int mWallContactCount = 0;
    void mAddWallContactCount() { ++mWallContactCount; }
    int mGadgetWallPassingNum = 0;
    void mAddGadgetWallPassingNum() { ++mGadgetWallPassingNum; }

    ZynBattleData* mRevengeTarget = nullptr; ///< the last unit that hurt it
    void mClearRevengeTarget(const ZynBattleData* unit);

    bool mDamagedThisAction = false; ///< or healed
    bool mPositiveDamageThisAction = false;
    bool mKilledByPlayerSkill = false;
    bool mOneMoreKill = false;      ///< its death earns the player one more action
    bool mKilledThisAction = false; ///< it has beaten somebody
    float mStunAmount = 0;          ///< above 0: the next settling stuns it, with a ring of that scale

    // --- What it leaves, decided at its death

    std::vector<QuestCardInfo::DropInfo> mDropList;
    std::vector<QuestCardInfo::DropItemInfo> mDropItemList;

private:
    void book(const DamageInfo& hit, int64_t damage);
    bool isSparedByLesson(const CharacterSkillInfo* skill) const;
    void showNumber(const DamageInfo& hit, int64_t damage, bool silent);
    void addNumber(const engine::Ref<engine::Node>& number, float extraHeight, float spacing);

    // UnitDamage_settling.cpp
    void creditHits(const ZynBattleData* actor, bool isBeaten);
    void creditKill(const DamageStackData& hit, const ZynBattleData* actor);
    void takeDamage(int64_t damage);
    void decideDrops();
    void decideLessonDrop();

    // UnitDamage_turns.cpp
    void hurtAndSettle(int64_t damage, kBattleSPHitType type = kBattleSPHitType::Normal);
    void wearGadgetDown();

    ZynBattleData& unit_;
    std::vector<DamageStackData> mDamageStack;
    float viewOffset_ = 0; // how much higher the next number floats
};

/// Whether the player has nobody left, on the field or in reserve, but units that fall when they are alone.
bool isLastOfTeam(Battle& battle);

/// The size of a gadget that grows with its owner's attack or hit points, and that as a scale; 0 for others.
float mGetGadgetAtkSize(const ZynBattleData* owner, const BattleGadgetData& gadget);
float mGetGadgetAtkSizeRate(const ZynBattleData* owner, const BattleGadgetData& gadget);
float mGetGadgetHpSize(const ZynBattleData* owner, const BattleGadgetData& gadget);
float mGetGadgetHpSizeRate(const ZynBattleData* owner, const BattleGadgetData& gadget);

} // namespace Zyn
