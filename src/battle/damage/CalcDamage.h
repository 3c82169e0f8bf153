#pragma once

#include "battle/field/Gadgets.h"
#include "battle/unit/StateData.h"

#include <algorithm>
#include <optional>
#include <span>

/// All that is known of one hit beside who deals it to whom, and with which skill.
struct CalcDamageOption {
    /// What has come of one of the skill's boost conditions.
    struct Boost {
        bool met = false;
        Zyn::Units bodies; ///< whom it has collected
    };

    bool isCritical = false;
    int64_t givenDamage = 0; ///< for the skills that answer an amount
    int comboCount = 0;
    int comboOffset = 0;
    int comboBefore = 0;
    int64_t baseDamageOverride = 0; ///< unless 0, it takes the place of the attack
    kBattleSPHitType spHitType = kBattleSPHitType::Normal;
    bool isBackAttack = false;
    engine::Point hitPosition;
    int hitOrder = 0; ///< which of the skill's targets this is, from 1

    // One entry for each of the skill's boost conditions.
    std::vector<Boost> damageBoosts;
    std::vector<std::vector<Zyn::SkillGadgetList_Nearest>> nearestGadgets;

    // The result. With it, the formula isn't asked a second time.
    bool isCalculated = false;
    int64_t damage = 0;
};

namespace Zyn {

/// What a boost condition does when it holds: its `effectType`.
enum class kBoostEffect : int32_t {
    PerCollected = 0, ///< raises the damage for each gadget that it collects
    RaisesDamage = 1,
    Damage = 2, ///< beside the hit's
    Heal = 3,
    ActionCount = 5,
    LowersDefence = 6,
    CancelDamage = 7,
    BackAttack = 8,
    RaisesFactorAlone = 10, ///< and the multipliers then act on the skill's factor only
};

/// Calls `visit` with each boost condition that holds, and what has come of it.
template <class Visit>
void forEachMetBoost(const BattleSkillData& skill, const CalcDamageOption& option, const Visit& visit)
{
    for (size_t index = 0; index < std::min(skill.damageBoostConditions.size(), option.damageBoosts.size());
         ++index)
        if (option.damageBoosts[index].met)
            visit(skill.damageBoostConditions[index], option.damageBoosts[index]);
}

/// What the skills of one pass do to a value.
struct DamageBoostCorrect {
    double rate = 1;  ///< multiplied
    double add = 0;   ///< summed
    int64_t flat = 0; ///< summed, and added to the value itself
};

/// How a skill, or one of its boost conditions, works out a correction.
struct Correction {
    static constexpr int kAdds = 0, kMultiplies = 1;
    /// Only while the target has at most, at least `param` percent of its hit points.
    static constexpr int kWhileHpAtMost = 1, kWhileHpAtLeast = 2;

    kDamageCalc kind{};
    int mode = 0;
    int param = 0;
    int reflectionKind = kAdds;
    float rate = 0;
    float rateMax = 0;

    int storedAmount = 0;
    const BattleAttackAreaData* area = nullptr;
    int64_t stayTurns = 0;

    /// These fill all but the last three.
    static Correction of(const BattleSkillData& skill);
    static Correction of(const BattleSkillDamageBoost& boost);
};

/// What one hit is worth. It lives for that one question:
///
///     CalcDamage(battle, &attacker, &target, skill).mCalcAttackDamage(option)
///
/// Either unit may be missing; what would need it then changes nothing. `skill` is null for a plain blow.
class CalcDamage {
public:
    CalcDamage(Battle& battle, ZynBattleData* attacker, ZynBattleData* target,
               const CharacterSkillInfo* skill);

    /// Below 0 for a heal.
    int64_t mCalcAttackDamage(CalcDamageOption& option);

    // --- Corrections (CalcDamage_corrections.cpp)

    void mGetDamageCalcCorrectPower(const Correction& correction, int comboCount,
                                    DamageBoostCorrect& sum) const;
    /// Adds what `skill` and its linked skills do, as far as they have that effect and their condition holds.
    void mGetSkillCorrect(const CharacterSkillInfo& skill, kEffectType effect, const CalcDamageOption& option,
                          DamageBoostCorrect& sum) const;
    /// The same for a whole list.
    DamageBoostCorrect corrections(const Skills& skills, kEffectType effect,
                                   const CalcDamageOption& option) const;
    /// Appends those of them whose icon the hit shows.
    void mGetCorrectSkillIconList(CharacterSkillInfo& skill, kEffectType effect,
                                  const CalcDamageOption& option,
                                  std::vector<CharacterSkillInfo*>& shown) const;
    /// True when a boost takes the skill's factor out of the sum of rates.
    bool mGetDamageBoost_DamageUp(const CalcDamageOption& option, DamageBoostCorrect& sum) const;
    void mGetDamageBoost_DefDown(const CalcDamageOption& option, DamageBoostCorrect& sum) const;
    /// The share that the target takes of damage that goes by its hit points.
    double mGetReduceTargetHPDamageRate() const;

    // --- Base, defence and cut (CalcDamage_base.cpp)

    int64_t mGetBaseDamage(const CalcDamageOption& option, bool skipsAttackFix) const;
    int64_t mGetDamageCalcBasePower(const BattleSkillData& skill, int64_t givenDamage, int comboCount,
                                    int64_t attack) const;
    /// -1 when no state fixes the value.
    int64_t mGetAttackStateAtkFix() const;
    int64_t mGetAttackedStateDefFix() const;
    /// May be below 0.
    int64_t mGetAttackedDef(const CalcDamageOption& option) const;
    /// The share of the hit that gets through.
    float mGetDamageCut(const CalcDamageOption& option) const;
    float mGetDamageCutRatio(CharacterSkillInfo& skill, const CalcDamageOption& option,
                             const Units& gadgets) const;
    /// Which of the target's protections a hit gets past.
    struct Piercing {
        bool appliesCut = true;
        bool ignoresDefence = false;
    };
    void mCheckDefenseDamageCut(const Skills& skills, const CalcDamageOption& option,
                                Piercing& piercing) const;
    /// What a skill of the attacker, or of the target, makes of the damage; nothing without such a skill.
    std::optional<int64_t> mGetAttackFixDamage(int64_t damage) const;
    std::optional<int64_t> mGetAttackedFixDamage(int comboCount, int64_t damage) const;
    int64_t mGetAttackSideAllHp() const;
    int64_t mGetAttackSideAllMaxHp() const;
    /// What that skill has booked on all units.
    int64_t mGetSkillAttackDamage(int skillId) const;

private:
    class Formula;
    class CorrectionValue;

    const BattleSkillData& skillData() const;
    bool hasEffect(std::initializer_list<kEffectType> effects) const;
    bool attackerHas(kBattleState state) const;
    bool targetHas(kBattleState state) const;
    bool isAttackerSuppressed() const;
    float powerInTimeStop(const StateData& state, bool zeroIfNone) const;
    float getDamageCalculateCoeff(const ZynBattleData* holder, kBattleState state, bool additive,
                                  bool ignored) const;
    int friendsOfGroup(int group) const;
    int friendsWithState(int state) const;
    int gaugePercent(bool empty) const;
    static float byActionCount(const ZynBattleData& unit, float atNone, float atMost);

    // CalcDamage_states.cpp
    double situationalBoost(const StateData& state, const CalcDamageOption& option) const;
    double boostByGivers(const StateData& state) const;
    double counted(const StateData& state, double count) const;

    // CalcDamage_factor.cpp
    struct SkillFactor {
        double factor = 1;
        double rate = 0;
        bool recovers = false;
    };
    SkillFactor skillFactor(const CalcDamageOption& option) const;
    float plainFactor(const CalcDamageOption& option) const;
    float factorByAttacker(ZynBattleData& attacker) const;
    int covers() const;

    // CalcDamage_corrections.cpp
    bool modeHolds(const Correction& correction) const;
    bool mayBoostAttack(const BattleSkillData& boost) const;
    bool holdsForCorrection(const CharacterSkillInfo& skill, const CalcDamageOption& option) const;
    bool holdsForIcon(const CharacterSkillInfo& skill, const CalcDamageOption& option) const;
    bool sizeFits(int param) const;
    DamageBoostCorrect boostCorrection(Correction correction, int comboCount) const;

    // CalcDamage_base.cpp
    std::optional<int64_t> baseByTarget(const BattleSkillData& skill, int comboCount) const;
    int64_t baseByAttacker(const BattleSkillData& skill, int64_t attack) const;
    int64_t fixedValue(const ZynBattleData* holder, std::span<const kBattleState> states) const;
    int64_t defenceByStates() const;
    float cutPower(kBattleState state) const;
    bool targetIsStrong() const;
    bool piercesCuts() const;
    float cutBySituation(float factor, int comboCount) const;

    Battle& battle_;
    ZynBattleData* attacker_;
    ZynBattleData* target_;
    const CharacterSkillInfo* skill_;
    bool supportSkillsDisabled_;
    bool timeStop_; // the actor holds time still: only some sources of a state count
};

/// `part` of `whole` in whole percent, or with `remaining` the rest; 0 for a part below 0 or a whole of 0.
float gGetRateValue(bool remaining, int64_t part, int64_t whole);
/// In steps of a hundredth. One draw.
float drawRate(float from, float to);
/// `rate` x `value`, as something to add or as a factor.
float gCalcReflectionKind(int reflectionKind, float rate, float value);
/// `rate` times the state's power, with `ownOnly` that of the sources which `unit` gave.
float gCalcCorrectedRateByState(const StateData* state, const ZynBattleData* unit, bool ownOnly,
                                bool zeroIfNone, float rate);

// --- The categories by which skills choose units: groups, elements, chapters, rarities

enum class kLogicalOperationType : int32_t { And = 0, Or = 1, Not = 3 };

bool gCheckCharacterCategory(int category, const ZynBattleData* unit);
/// Bit n of the mask stands for category n.
bool gCheckCharacterCategoryBitFlag(kLogicalOperationType operation, uint32_t mask,
                                    const ZynBattleData* unit);
/// How many different elements they have.
int gCheckCharacterCategoryElementInvolveCount(const Units& units);

} // namespace Zyn
