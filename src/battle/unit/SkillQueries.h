#pragma once

#include "battle/unit/CharacterSkillInfo.h"
#include "battle/unit/UnitAttribute.h"

/// What a unit's skills say to a contact, a hit or a smash. What finds no skill gives null.
namespace Zyn {

/// All but its abilities while they are sealed. It copies the list: what runs in each frame asks
/// `isSealedAbility`.
Skills unsealedSkills(const ZynBattleData& unit);

// --- Walls and gadgets

bool isWallThrough(const ZynBattleData& unit);
bool isWallThroughByBattleState(const ZynBattleData& unit);
/// Whether the gadgets that fly along with it pass walls too.
bool isWallThroughChildGadgetByBattleState(const ZynBattleData& unit);
bool isGadgetThrough(const ZynBattleData& unit, const ZynBattleData& gadget, bool isStruck = false);
float mGetAttackRestitutionRate(const ZynBattleData& unit);

// --- Effects

/// Whether one of its skills that work has that effect.
bool mIsActiveSkillEffect(const ZynBattleData& unit, kEffectType type);
/// The skill that gives it an entrance of its own.
const BattleSkillData* getFirstSpecialRepopEffectSkill(const ZynBattleData& unit);
/// The skills that dress its move.
CharacterSkillInfo* getMoveFullScreenEffectSkill(ZynBattleData& unit);
void setMoveFullScreenEffectSkill(ZynBattleData& unit, CharacterSkillInfo* skill);
CharacterSkillInfo* getMoveMedalSizeChangeSkill(ZynBattleData& unit);
void setMoveMedalSizeChangeSkill(ZynBattleData& unit, CharacterSkillInfo* skill);
/// Ends its skills that stop time.
void cancelWorldVorn(ZynBattleData& unit);

// --- Answers to a hit

/// A hit that may be answered.
struct HitToCounter {
    const CharacterSkillInfo* skill = nullptr; ///< null: a plain blow
    const ZynBattleData* attacker = nullptr;
    bool isCarried = false; ///< the attacker was only carried along by a friend's blow
    bool isBackAttack = false;
};
Skills mGetCounterSkill(ZynBattleData& unit, const HitToCounter& hit);
/// Its answers to a hit on a friend; `isOwnDamage`: that friend is the unit itself.
Skills mGetCounterSkill_FriendDamage(const ZynBattleData& unit, const HitToCounter& hit, bool isOwnDamage);
/// What fires when a friend, or an enemy, touches it.
Skills mGetFriendContactGadgetSkill(const ZynBattleData& unit);
Skills mGetEnemyContactGadgetSkill(const ZynBattleData& unit, const ZynBattleData& enemy, Body body);

// --- Smashes

/// Whether that skill is a smash of the unit's, against `target` if one is named.
bool isActiveSmashSkill(const ZynBattleData& unit, const CharacterSkillInfo* skill,
                        const ZynBattleData* target = nullptr);
CharacterSkillInfo* mGetSmashSkill(const ZynBattleData& unit);
/// The skills that a smash in that situation brings along.
Skills mGetSuccessSmashChainSkills(const ZynBattleData& unit,
                                   const BattleSkillData::SmashCondition& situation);
/// Whether a skill keeps the tap for itself.
bool mGetuseSmashSkill(const ZynBattleData& unit);
bool mIsSmashSkillStateBuff(const ZynBattleData& unit);
bool mCheckSuccessAttackAdditionTapBombSkill(kActionType type);

struct SmashRange {
    float radius = 0; ///< points
    bool isRaised = false;
    bool isLowered = false;
};
SmashRange mGetSmashRange(const ZynBattleData& unit, const BattleSkillData::SmashCondition& situation);

/// Leaves out the states that multiply it.
bool statesAddToSmashRange(const ZynBattleData& unit);

/// Whom a smash meets.
struct SmashTarget {
    kElement element{};
    bool isWeakToIt = false; ///< by their elements
    const UnitAttribute* attribute = nullptr;
    float hpRate = -1; ///< below 0: no limit on hit points counts
};
/// What all smash skills of a unit do together. Each `add` is the final amount, its factors counted in; only
/// the gauge's isn't.
struct SmashSum : BattleSkillData::SmashEffect {
    Skills gadgetSkills;             ///< whose gadgets it places
    bool isSpecial = false;          ///< a skill of the unit's own adds to the attack
    bool isSpecialByElement = false; ///< and not against all elements
};
/// Nothing when none of its skills counts for that target.
std::optional<SmashSum> mGetSmashEffect(const ZynBattleData& unit,
                                        const BattleSkillData::SmashCondition& situation,
                                        const SmashTarget& target);
/// The gadgets on the field that count for a smash, at most `cap` when that is above 0.
int mGetSmashEffectRateByItemCount(const ZynBattleData& unit, int cap);

// --- Skills that take the place of the smash

bool hasSmashChangeSkill(const ZynBattleData& unit);
bool hasSmashChangeSkillWithParam(const ZynBattleData& unit, int param);
bool hasSmashChangeAndAfterMoveTapSkill(const ZynBattleData& unit);
bool isSmashChangeSkillAfterMoveTapSkill(const CharacterSkillInfo& skill);
bool isSmashChangeSkillWithStopMoveAttackDecision(const CharacterSkillInfo& skill);
/// Whether one of them has uses left after `smashes` smashes.
bool isSmashChangeSkillUseCountRemain(const ZynBattleData& unit, int smashes);
/// The same, but one with a follower lasts until that has had its tap; `taps` is -1 before the first.
bool isSmashChangeSkillRemain(const ZynBattleData& unit, int smashes, int taps);

} // namespace Zyn
