// How large a hit begins, and what the target's defence, cuts and fixing skills make of it.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Targets.h"
#include "battle/flow/Units.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "game/ui/bar/HeaderData.h"

#include <algorithm>
#include <cmath>

namespace Zyn {
namespace {

constexpr int64_t kNotFixed = -1;
/// A gadget's attack that is a percentage of the target's hit points.
constexpr int kAttackInPercent = 1;

/// Over the units that stand and are seen; no more than fits 32 bits.
template <class Value>
int64_t sumOverField(const Battle& battle, const Value& valueOf)
{
    int64_t sum = 0;
    for (const ZynBattleData& unit : battle.field.living())
        if (!unit.mIsHide() && !isCheckNonDisplayStateField(unit)) sum += valueOf(unit);
    return std::min<int64_t>(sum, INT32_MAX);
}

/// The first answer of the unit's running skills. Sealed abilities give none.
template <class Ask>
std::optional<int64_t> firstFixedDamage(const ZynBattleData* unit, const Ask& ask)
{
    if (!unit) return std::nullopt;
    for (const auto& skill : unit->skills.all()) {
        if (!skill->active || isSealedAbility(unit, *skill)) continue;
        if (const std::optional<int64_t> fixed = ask(*skill)) return fixed;
    }
    return std::nullopt;
}

} // namespace

// --- Base

int64_t CalcDamage::mGetBaseDamage(const CalcDamageOption& option, bool skipsAttackFix) const
{
    if (option.baseDamageOverride != 0) return option.baseDamageOverride;
    const int64_t fixed = skipsAttackFix ? kNotFixed : mGetAttackStateAtkFix();
    const int64_t attack = fixed >= 0 ? fixed : attacker_ ? attacker_->mGetAttack() : 0;

    if (!skill_) {
        const BattleGadgetData* gadget = attacker_ ? attacker_->getGadgetData() : nullptr;
        return gadget && gadget->attackType == kAttackInPercent && target_
                   ? target_->mGetCurrentHp() * attack / 100
                   : attack;
    }
    if (const BattleGadgetData* gadget = target_ ? target_->getGadgetData() : nullptr) {
        if (skillData().gadgetBreak && !gadget->notBreakFlag)
            return attacker_ ? attacker_->mGetCurrentHp() : 0;
        if (!gCheckGadgetNotBreak(*gadget)) return 0;
    }
    return mGetDamageCalcBasePower(skillData(), option.givenDamage, option.comboCount, attack);
}

int64_t CalcDamage::mGetDamageCalcBasePower(const BattleSkillData& skill, int64_t givenDamage, int comboCount,
                                            int64_t attack) const
{
    const float rate = skill.damageRate;
    switch (skill.damageCalc) {
    case kDamageCalc::GivenDamage: return givenDamage;
    case kDamageCalc::Fixed: return skill_ ? toInteger(rate) : 0;
    case kDamageCalc::TeamHp: return mGetAttackSideAllHp();
    case kDamageCalc::DamageOfSkill: return mGetSkillAttackDamage(skill.damageCalcParam);
    case kDamageCalc::Money: return toInteger(asDouble(HeaderData::getData().getMoney()) * rate);
    case kDamageCalc::NotedHp: {
        // Large enough that the rate leaves something of it.
        const int64_t noted = battle_.wave.notedHp;
        return rate != 0 && rate * asFloat(noted) < 1 ? toInteger(std::round(1 / rate + 0.5f)) : noted;
    }
    default: break;
    }
    if (const auto base = target_ ? baseByTarget(skill, comboCount) : std::nullopt) return *base;
    return attacker_ ? baseByAttacker(skill, attack) : attack;
}

std::optional<int64_t> CalcDamage::baseByTarget(const BattleSkillData& skill, int comboCount) const
{
    const int64_t full = target_->mGetMaxHp();
    const double hp = asDouble(target_->mGetCurrentHp());
    const auto hpLeft = [&] {
        return toInteger(hp - asDouble(target_->mTotalDamage) * mGetReduceTargetHPDamageRate());
    };
    switch (skill.damageCalc) {
    case kDamageCalc::TargetHp:
    case kDamageCalc::RandomTargetHp: return toInteger(hp * mGetReduceTargetHPDamageRate());
    case kDamageCalc::TargetHpLeft: return hpLeft();
    case kDamageCalc::RandomTargetHpLeft: return std::max<int64_t>(0, hpLeft());
    case kDamageCalc::TargetMaxHp:
    case kDamageCalc::TargetMaxHpUncounted: return full;
    case kDamageCalc::TargetMaxHpPerCombo: return full * comboCount;
    case kDamageCalc::TargetMaxHpPerNewcomer: return full * battle_.wave.repopCount;
    case kDamageCalc::TargetMaxHpPerGadget: return full * std::ssize(countedGadgets(battle_, true));
    case kDamageCalc::TargetMaxHpPerGroup: return full * friendsOfGroup(skill.damageCalcParam);
    case kDamageCalc::TargetMaxHpPerKill: return full * (attacker_ ? attacker_->damage.kills.actionEnd : 0);
    case kDamageCalc::TargetMaxHpPerFriendInState:
        return toInteger(asDouble(full) * skill.damageRate * friendsWithState(skill.damageCalcParam));
    default: return std::nullopt;
    }
}

int64_t CalcDamage::baseByAttacker(const BattleSkillData& skill, int64_t attack) const
{
    ZynBattleData& unit = *attacker_;
    const int64_t full = unit.mGetMaxHp(), left = unit.damage.mGetDamageInCurrentHp();
    switch (skill.damageCalc) {
    case kDamageCalc::OwnHp: return unit.mGetCurrentHp();
    case kDamageCalc::OwnHpUnlessIndestructible:
        return unit.isActiveState(kBattleState::Indestructible) ? 0 : unit.mGetCurrentHp();
    case kDamageCalc::OwnHpLeft: return unit.isGadget() ? attack : std::min(std::max<int64_t>(left, 0), full);
    case kDamageCalc::OwnMaxHp:
    case kDamageCalc::OwnMaxHpWhenFull: return full;
    case kDamageCalc::Kills: return full * unit.damage.kills.actionEnd;
    case kDamageCalc::MaxHpPerDeath: return full * battle_.action.mGetActionDeathCount(kBattleSideId::Enemy);
    case kDamageCalc::Fellows:
        return skill.effectType == kEffectType::Heal
                   ? toInteger(skill.damageRate * asFloat(mGetFieldUnitsCongenericCount(unit)))
                   : attack;
    case kDamageCalc::AttackByMissingHp:
        return attack * std::max<int64_t>(1, toInteger(gGetRateValue(true, left, full)));
    case kDamageCalc::SplitAmongTargets:
    case kDamageCalc::SplitPerCombo: return attack / std::max(1, mGetAreaTargetNum(unit, skill.attackArea));
    case kDamageCalc::AttackPerUsedChip:
        return unit.mIsSupporter ? attack : unit.record() ? attack * unit.mGetUsedSoulChipNum() : 0;
    default: return attack;
    }
}

int64_t CalcDamage::mGetAttackStateAtkFix() const
{
    return fixedValue(attacker_, kFixedAttackStates);
}

int64_t CalcDamage::mGetAttackedStateDefFix() const
{
    return fixedValue(target_, kFixedDefenceStates);
}

int64_t CalcDamage::fixedValue(const ZynBattleData* holder, std::span<const kBattleState> states) const
{
    for (kBattleState id : states) {
        const StateData* state = holder ? holder->states.mGetActiveState(id) : nullptr;
        if (!state) continue;
        const int64_t value = toInteger(timeStop_ ? powerInTimeStop(*state, true) : state->mGetTotalPower());
        if (value != kNotFixed) return value;
    }
    return kNotFixed;
}

int64_t CalcDamage::mGetAttackSideAllHp() const
{
    if (!attacker_) return 0;
    return sumOverField(battle_, [&](const ZynBattleData& unit) {
        return unit.getSide() == attacker_->getSide() ? unit.mGetCurrentHp() : 0;
    });
}

int64_t CalcDamage::mGetAttackSideAllMaxHp() const
{
    if (!attacker_) return 0;
    return sumOverField(battle_, [&](const ZynBattleData& unit) {
        return unit.getSide() == attacker_->getSide() ? unit.mGetMaxHp() : 0;
    });
}

int64_t CalcDamage::mGetSkillAttackDamage(int skillId) const
{
    return sumOverField(battle_, [&](const ZynBattleData& unit) {
        return unit.damage.mFindDamageStackSkillIDDamage(skillId);
    });
}

// --- Defence

int64_t CalcDamage::mGetAttackedDef(const CalcDamageOption& option) const
{
    if (!target_) return 0;
    int64_t defence = defenceByStates();
    const auto correct = [&](const Skills& skills, kEffectType effect) {
        const DamageBoostCorrect change = corrections(skills, effect, option);
        defence = toInteger(asDouble(defence + change.flat) * (change.rate + change.add));
    };

    const bool sealed = mCheckDisableSkillState(target_);
    if (!timeStop_ && !sealed) correct(target_->skills.all(), kEffectType::DefenceBoost);
    if (attacker_) {
        correct(attacker_->skills.all(), kEffectType::TargetDefenceChange);
        const auto voids = [](const CharacterSkillInfo& skill) {
            return skill.mCheckSuccess() && skill.data().effectType == kEffectType::VoidDefence;
        };
        if (findSkill(unsealedSkills(*attacker_), voids)) defence = 0;
    }
    if (!sealed) {
        DamageBoostCorrect lowered;
        mGetDamageBoost_DefDown(option, lowered);
        defence += lowered.flat;
        if (defence >= 0)
            defence =
                toInteger(asFloat(defence) * std::max(0.0f, static_cast<float>(lowered.rate + lowered.add)));
    }

    if (option.isCritical) return 0;
    return target_->states.hasAny({kBattleState::DefenceReversed, kBattleState::DefenceReversed2}) ? -defence
                                                                                                   : defence;
}

int64_t CalcDamage::defenceByStates() const
{
    const UnitStates& states = target_->states;
    const int64_t fixed = mGetAttackedStateDefFix();
    int64_t defence = fixed >= 0 ? fixed : target_->mGetDefense();

    if (const StateData* set = states.mGetActiveState(kBattleState::DefenceSet)) {
        const double value = timeStop_ ? powerInTimeStop(*set, true) : set->mGetTotalPower();
        if (!timeStop_ || value >= 0) defence = toInteger(value);
    }
    if (const StateData* times = states.mGetActiveState(kBattleState::DefenceTimes))
        defence = toInteger(timeStop_ ? asFloat(defence) * powerInTimeStop(*times, false)
                                      : asDouble(defence) * times->mGetTotalPower());
    for (kBattleState id :
         {kBattleState::DefenceUp, kBattleState::DefenceUp2, kBattleState::DefenceDown,
          kBattleState::DefenceDown2, kBattleState::DefenceLessByDamage, kBattleState::DefenceLessByDamage2})
        if (const StateData* added = states.mGetActiveState(id))
            defence = toInteger(timeStop_ ? asFloat(defence) + powerInTimeStop(*added, true)
                                          : asDouble(defence) + added->mGetTotalPower());
    return defence;
}

// --- Cuts

float CalcDamage::mGetDamageCut(const CalcDamageOption& option) const
{
    if (!target_) return 1;
    const Units gadgets = countedGadgets(battle_);
    float factor = 1;

    const bool rests = attackerHas(kBattleState::TimeStop) && !targetHas(kBattleState::ResistsTimeStop);
    for (const auto& skill : target_->skills.all()) {
        if (rests && skill->slot() != kSkillSlot::Round) continue;
        if (isSealedAbility(target_, *skill)) continue;
        factor *= mGetDamageCutRatio(*skill, option, gadgets);
    }
    if (target_->getSide() == kBattleSideId::Own && !target_->isGadget())
        for (const auto& skill : battle_.shared.leaderSkills)
            factor *= mGetDamageCutRatio(*skill, option, gadgets);

    for (kBattleState state : {kBattleState::DamageCut, kBattleState::DamageCut2, kBattleState::Shell,
                               kBattleState::ChaseDamageCut})
        factor *= cutPower(state);
    if (targetHas(kBattleState::DamageCutWhenStrong) && targetIsStrong())
        factor *= cutPower(kBattleState::DamageCutWhenStrong);
    if (!piercesCuts()) factor = cutBySituation(factor, option.comboCount);
    factor *= cutPower(kBattleState::DamageTakenUp);

    if (!attackerHas(kBattleState::PiercesAll) && !attackerHas(kBattleState::PiercesAll2)) return factor;
    return timeStop_ && factor < 1 && !mIsDefenceIgnoreState(*attacker_, false, true) ? factor : 1;
}

/// 1 without the state.
float CalcDamage::cutPower(kBattleState id) const
{
    const StateData* state = target_->states.mGetActiveState(id);
    if (!state) return 1;
    return attackerHas(kBattleState::TimeStop) ? powerInTimeStop(*state, false)
                                               : static_cast<float>(state->mGetTotalPower());
}

bool CalcDamage::targetIsStrong() const
{
    const kRelation relation = getElementRelation(target_, attacker_);
    return targetHas(kBattleState::AlwaysStrong) ||
           (relation == kRelation::Weak && targetHas(kBattleState::WeakCountsAsStrong)) ||
           (relation == kRelation::Strong && !target_->states.firstOf(kOpenToElementsStates));
}

bool CalcDamage::piercesCuts() const
{
    return hasEffect({kEffectType::PiercingDamage, kEffectType::NeutralPiercingDamage,
                      kEffectType::NeutralPiercingDamage2, kEffectType::TimeStopPiercingDamage,
                      kEffectType::SkillPiercingDamage, kEffectType::PiercingDamage2,
                      kEffectType::FullyPiercingDamage}) ||
           (!timeStop_ &&
            (targetHas(kBattleState::DefenceBroken) || attackerHas(kBattleState::IgnoresDefence))) ||
           (attacker_ && mIsDefenceIgnoreState(*attacker_, !skill_, timeStop_));
}

float CalcDamage::cutBySituation(float factor, int comboCount) const
{
    if (targetHas(kBattleState::DamageCutPerCombo))
        factor *= 1 - std::min(1.0f, cutPower(kBattleState::DamageCutPerCombo) * asFloat(comboCount));
    if (targetHas(kBattleState::DamageCutByHp)) {
        const float share = std::max(target_->damage.mCheckDamageInHpRate(target_->mTotalDamage), 0.01f);
        factor *= 1 + share * (cutPower(kBattleState::DamageCutByHp) - 1);
    }
    if (targetHas(kBattleState::DamageCutPerEnemyCommand))
        factor *= std::max(0.0f, 1 - (1 - cutPower(kBattleState::DamageCutPerEnemyCommand)) *
                                         asFloat(GetEnemyCommandSkillNum(battle_)));
    return factor;
}

float CalcDamage::mGetDamageCutRatio(CharacterSkillInfo& skill, const CalcDamageOption& option,
                                     const Units& gadgets) const
{
    if (!skill.active) return 1;
    std::vector<CharacterSkillInfo*> cuts;
    skill.mGetDamageCutSkillList(cuts, {.attacker = attacker_,
                                        .defender = target_,
                                        .skill = skill_,
                                        .comboCount = option.comboCount,
                                        .skillPoints = battle_.points.points(),
                                        .gadgets = &gadgets,
                                        .isBackAttack = option.isBackAttack,
                                        .defenderActs = mCheckActiveUnit(target_),
                                        .ignoresSeals = timeStop_});

    float product = 1, share = 0;
    for (const CharacterSkillInfo* cut : cuts) {
        const BattleSkillData& data = cut->data();
        if (data.effectType == kEffectType::DamageBlock) return 0;
        if (data.effectType != kEffectType::DamageCut) continue;
        if (data.damageCalc < kDamageCalc::StoredAmount) {
            product *= data.damageRate;
            continue;
        }
        Correction correction = Correction::of(data);
        correction.storedAmount = cut->damageTaken;
        correction.area = &data.attackArea;
        correction.stayTurns = mGetSkillStayTurnNum(skill_, attacker_);
        DamageBoostCorrect counted;
        mGetDamageCalcCorrectPower(correction, option.comboCount, counted);
        product *= static_cast<float>(counted.rate);
        share += static_cast<float>(counted.add);
    }
    return share < 1 ? (1 - share) * product : 0;
}

/// The first skill that has something to say decides.
void CalcDamage::mCheckDefenseDamageCut(const Skills& skills, const CalcDamageOption& option,
                                        Piercing& piercing) const
{
    const CharacterSkillInfo* decider = findSkill(skills, [&](const CharacterSkillInfo& skill) {
        const BattleSkillData& data = skill.data();
        if (!skill.mCheckSuccess()) return false;
        switch (data.effectType) {
        case kEffectType::FullyPiercingDamage:
        case kEffectType::UncutDamage: return true;
        case kEffectType::IgnoreDefence:
            return data.actionType != kActionType::HitBySize || sizeFits(data.actionTypeParam);
        case kEffectType::FirstHitPierces:
            return data.actionType == kActionType::FirstHit && option.comboCount <= 1;
        default: return false;
        }
    });
    if (!decider) return;
    piercing.ignoresDefence = decider->data().effectType != kEffectType::UncutDamage;
    if (decider->data().effectType != kEffectType::IgnoreDefence) piercing.appliesCut = false;
}

// --- Fixed damage

std::optional<int64_t> CalcDamage::mGetAttackFixDamage(int64_t damage) const
{
    if (damage < 0 || hasEffect({kEffectType::Heal, kEffectType::RestoreHp, kEffectType::FixedHeal}))
        return std::nullopt;
    return firstFixedDamage(attacker_, [&](const CharacterSkillInfo& skill) {
        return skill.mGetAttackFixDamage(target_, skill_, damage);
    });
}

std::optional<int64_t> CalcDamage::mGetAttackedFixDamage(int comboCount, int64_t damage) const
{
    if (damage < 0 || hasEffect({kEffectType::Heal, kEffectType::RestoreHp, kEffectType::FixedHeal}))
        return std::nullopt;
    return firstFixedDamage(target_, [&](const CharacterSkillInfo& skill) {
        return skill.mGetAttackedFixDamage(battle_, attacker_, skill_, damage, comboCount,
                                           battle_.points.points());
    });
}

} // namespace Zyn
