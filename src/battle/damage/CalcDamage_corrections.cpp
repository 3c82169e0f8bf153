// What other skills, and a skill's own boost conditions, do to a value; and when they count.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Targets.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Units.h"
#include "battle/modes/Constraints.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleDeckData.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "game/core/handover/FriendCount.h"

#include <algorithm>
#include <set>

namespace Zyn {
namespace {

void apply(int reflectionKind, double value, DamageBoostCorrect& sum)
{
    if (reflectionKind == Correction::kAdds) sum.add += value;
    if (reflectionKind == Correction::kMultiplies) sum.rate *= value;
}

bool isCommand(const CharacterSkillInfo* skill)
{
    return skill && isOneOf(skill->data().movementType,
                            {kMovementType::Command, kMovementType::CallReserve,
                             kMovementType::AlwaysAsCommand, kMovementType::CommandChoice});
}

} // namespace

Correction Correction::of(const BattleSkillData& skill)
{
    return {skill.damageCalc, skill.damageCalcMode, skill.damageCalcParam, skill.damageCalcReflectionKind,
            skill.damageRate, skill.damageRateMax};
}

Correction Correction::of(const BattleSkillDamageBoost& boost)
{
    return {boost.damageCalc,      boost.damageCalcMode,
            boost.damageCalcParam, boost.damageCalcReflectionKind,
            asFloat(boost.power),  asFloat(boost.powermax)};
}

float gGetRateValue(bool remaining, int64_t part, int64_t whole)
{
    if (part < 0 || whole <= 0) return 0;
    const float percent = asFloat(part) / asFloat(whole) * 100;
    return asFloat(toInteger(remaining ? (100 - percent) / 100 * 100 : percent));
}

float gCalcReflectionKind(int reflectionKind, float rate, float value)
{
    if (reflectionKind == Correction::kAdds) return rate * value;
    return reflectionKind == Correction::kMultiplies ? 1 + rate * value : 0;
}

float gCalcCorrectedRateByState(const StateData* state, const ZynBattleData* unit, bool ownOnly,
                                bool zeroIfNone, float rate)
{
    if (!state) return rate;
    return ownOnly ? rate * state->mGetStatePowerFromSingleUnit(unit, zeroIfNone)
                   : asFloat(rate * state->mGetTotalPower());
}

/// The value of one correction, before its cap. 0 changes nothing.
class CalcDamage::CorrectionValue {
public:
    CorrectionValue(const CalcDamage& calc, const Correction& correction, int combo)
        : calc_(calc), battle_(calc.battle_), correction_(correction), rate_(correction.rate),
          most_(correction.rateMax), param_(correction.param), combo_(combo)
    {
    }

    float get() const
    {
        switch (correction_.kind) {
        case kDamageCalc::Fixed: return 0;
        case kDamageCalc::Combo: return perAny(combo_);
        case kDamageCalc::ComboCapped: return combo_ < 1 ? 0 : per(capped(combo_));
        case kDamageCalc::RateFallsWithCombo:
            return shifted(rate_ - asFloat(std::min(combo_, kMostCounted)) * most_);
        case kDamageCalc::ComboRamp:
            if (combo_ < 1) return 0;
            return most_ != 0 ? most_ * gGetRateValue(false, std::min(combo_, param_), param_) / 100
                              : rate_ * asFloat(combo_);
        case kDamageCalc::ComboSinceCommand:
            return per(battle_.action.mCountData.mGetComboNum_AfterCommnadSkill());
        case kDamageCalc::BlowsSinceCommand:
            return per(battle_.action.mCountData.mGetNormalAttackNum_AfterCommnadSkill());

        case kDamageCalc::Gadgets:
        case kDamageCalc::GadgetsCapped: return byGadgets();
        case kDamageCalc::BreakableGadgetsAtLeastOne:
            return per(std::max<size_t>(countedGadgets(calc_.battle_, true).size(), 1));

        case kDamageCalc::Gauge: return per(gGetRateValue(false, battle_.points.level(), 100));
        case kDamageCalc::EmptyGauge:
            return per(std::max(gGetRateValue(true, battle_.points.level(), 100), 0.0f));
        case kDamageCalc::GaugeAtLaunch: return per(battle_.points.atLaunch / SkillPoints::kStep);
        case kDamageCalc::GaugeAtLaunchPlain:
            return rate_ * asFloat(battle_.points.atLaunch / SkillPoints::kStep);

        case kDamageCalc::KillsLastTurn: return per(battle_.turn.previousKills);
        case kDamageCalc::Turn: return battle_.turn.mTurnNumber < 1 ? rate_ : per(battle_.turn.mTurnNumber);
        case kDamageCalc::RandomCorrection: return shifted(drawRate(rate_, most_));
        case kDamageCalc::Covers: return perAny(calc_.covers());
        case kDamageCalc::TurnsStayed: return per(correction_.stayTurns);
        case kDamageCalc::FriendList: return perAny(FriendCount::sGetFriendAmount());
        case kDamageCalc::EnemyActionCounts: return per(mGetEnemyUnitsActionCountTotal(battle_));

        case kDamageCalc::TargetGadgets:
        case kDamageCalc::TargetHpShare:
        case kDamageCalc::TargetMissingHp:
        case kDamageCalc::NearerActionHigher:
        case kDamageCalc::LaterActionHigher:
        case kDamageCalc::SizeDifference:
        case kDamageCalc::TargetLevel: return calc_.target_ ? byTarget(*calc_.target_) : 0;

        case kDamageCalc::Targets:
        case kDamageCalc::CountedTargets:
            if (!correction_.area) return rate_;
            [[fallthrough]];
        case kDamageCalc::OwnHp:
        case kDamageCalc::MissingHp:
        case kDamageCalc::OwnHpUnlessIndestructible:
        case kDamageCalc::NotedHp:
        case kDamageCalc::OwnHpLeft:
        case kDamageCalc::MissingHpLeft:
        case kDamageCalc::MoveDone:
        case kDamageCalc::MoveLeft:
        case kDamageCalc::FriendContacts:
        case kDamageCalc::EnemyContacts:
        case kDamageCalc::Kills:
        case kDamageCalc::TargetMaxHpPerKill:
        case kDamageCalc::OwnKillsLastTurn:
        case kDamageCalc::Clones:
        case kDamageCalc::ComboBeforeReset:
        case kDamageCalc::OwnGadgets:
        case kDamageCalc::SoapBalls:
        case kDamageCalc::Lenses:
        case kDamageCalc::Fellows:
        case kDamageCalc::Friends:
        case kDamageCalc::AllUnits: return calc_.attacker_ ? byAttacker(*calc_.attacker_) : 0;

        default: return rate_; // it counts nothing
        }
    }

private:
    template <class Count>
    float per(Count count) const
    {
        return gCalcReflectionKind(correction_.reflectionKind, rate_, asFloat(count));
    }
    template <class Count>
    float perAny(Count count) const
    {
        return count >= 1 ? per(count) : 0;
    }
    float shifted(float value) const { return gCalcReflectionKind(correction_.reflectionKind, value, 1); }
    int capped(int count) const { return most_ > 0 ? std::min(count, toInteger<int>(most_)) : count; }

    float byGadgets() const
    {
        const Units gadgets = countedGadgets(calc_.battle_);
        if (gadgets.empty()) return 0;
        const int count = param_ != 0 ? getMatchCategoryGadgetNum(kCategory{param_}, gadgets)
                                      : static_cast<int>(gadgets.size());
        return per(correction_.kind == kDamageCalc::GadgetsCapped ? capped(count) : count);
    }

    float byTarget(const ZynBattleData& target) const
    {
        switch (correction_.kind) {
        case kDamageCalc::TargetGadgets: return perAny(mGetFriendGadgetAll(battle_, target.getSide()).size());
        case kDamageCalc::TargetHpShare:
            return per(gGetRateValue(false, target.mGetCurrentHp(), target.mGetMaxHp()));
        case kDamageCalc::TargetMissingHp:
            return per(gGetRateValue(true, target.mGetCurrentHp(), target.mGetMaxHp()));
        // The maximum at an action count of 0, the rate at 9, and a hyperbola between.
        case kDamageCalc::NearerActionHigher:
            return (most_ - rate_) / 0.9f / asFloat(target.skills.actionCount() + 1) +
                   (rate_ - most_ * 0.1f) / 0.9f;
        case kDamageCalc::LaterActionHigher: return byActionCount(target, rate_, most_);
        case kDamageCalc::SizeDifference: {
            if (!calc_.attacker_ || (param_ != 0 && param_ != 1)) return 0;
            const float larger = calc_.attacker_->motion.mGetRadius() - target.motion.mGetRadius();
            return asFloat(toInteger(param_ == 0 ? larger : -larger)) * rate_;
        }
        case kDamageCalc::TargetLevel:
            return asFloat(param_ >= 1 ? std::min(target.card().level, param_) : target.card().level) *
                   rate_ / 100;
        default: return 0;
        }
    }

    float byAttacker(ZynBattleData& unit) const
    {
        switch (correction_.kind) {
        case kDamageCalc::OwnHp: return perHp(unit, false, unit.mGetCurrentHp());
        case kDamageCalc::MissingHp: return perHp(unit, true, unit.mGetCurrentHp());
        case kDamageCalc::OwnHpUnlessIndestructible:
            return perHp(unit, false,
                         unit.isActiveState(kBattleState::Indestructible) ? 0 : unit.mGetCurrentHp());
        case kDamageCalc::NotedHp: return perHp(unit, false, battle_.wave.notedHp);
        case kDamageCalc::OwnHpLeft:
        case kDamageCalc::MissingHpLeft: return byHpLeft(unit);
        case kDamageCalc::MoveDone:
        case kDamageCalc::MoveLeft: return byMove(unit);

        case kDamageCalc::FriendContacts: return perAny(unit.damage.mContactCountFriend);
        case kDamageCalc::EnemyContacts: return perAny(unit.damage.mContactCountEnemy);
        case kDamageCalc::Kills:
        case kDamageCalc::TargetMaxHpPerKill: return per(unit.damage.kills.round);
        case kDamageCalc::OwnKillsLastTurn: return per(unit.damage.kills.actionPrevTurn);
        case kDamageCalc::Clones: return getActiveCloneState(unit) ? per(unit.mUnitCloneNumber) : 0;
        case kDamageCalc::ComboBeforeReset:
            return unit.isActiveState(kBattleState::ComboCountsDown)
                       ? rate_
                       : per(std::max(1, battle_.action.mCountData.comboBeforeReset));

        case kDamageCalc::OwnGadgets: return perAny(mGetFriendGadgetAll(battle_, unit.getSide()).size());
        case kDamageCalc::SoapBalls: return perAny(mGetFriendGadget_SoapBall(battle_, unit.getSide()).size());
        case kDamageCalc::Lenses:
            return perAny(mGetFriendGadget_LensSoapBall(battle_, unit.getSide()).size());
        case kDamageCalc::Fellows: return per(mGetFieldUnitsCongenericCount(unit));
        case kDamageCalc::Friends: return rate_ * asFloat(mGetFriendCoinFromTagetList(unit));
        case kDamageCalc::AllUnits:
            return per(mGetFriendAndEnemyCoinFromTagetList(unit, kTargetCondition::None));
        case kDamageCalc::Targets: return rate_ * asFloat(mGetAreaTargetNum(unit, *correction_.area));
        case kDamageCalc::CountedTargets: return per(unit.mActionEndMoveCount);
        default: return 0;
        }
    }

    float perHp(const ZynBattleData& unit, bool missing, int64_t hp) const
    {
        return per(gGetRateValue(missing, hp, unit.mGetMaxHp()));
    }

    float byHpLeft(const ZynBattleData& unit) const
    {
        if (unit.isGadget()) return 0;
        const int64_t left = unit.damage.mGetDamageInCurrentHp();
        if (correction_.kind == kDamageCalc::OwnHpLeft) return perHp(unit, false, std::max<int64_t>(left, 0));
        return perHp(unit, true, left < 2 ? 0 : left);
    }

    float byMove(const ZynBattleData& unit) const
    {
        if (battle_.flow.getStep() != kStepBattle || &unit != battle_.actor()) return 0;
        return per(gGetRateValue(correction_.kind == kDamageCalc::MoveLeft, battle_.move.mMoveFrame,
                                 unit.motion.getMovableTick()));
    }

    const CalcDamage& calc_;
    Battle& battle_;
    const Correction& correction_;
    const float rate_, most_;
    const int param_, combo_;
};

void CalcDamage::mGetDamageCalcCorrectPower(const Correction& correction, int comboCount,
                                            DamageBoostCorrect& sum) const
{
    if (correction.kind == kDamageCalc::StoredAmount) {
        sum.flat += correction.storedAmount;
        return;
    }
    if (correction.kind == kDamageCalc::TurnsStayed && correction.stayTurns < 1) {
        sum.rate = sum.add = 0;
        return;
    }

    const float value = CorrectionValue(*this, correction, comboCount).get();
    if (value == 0 || !modeHolds(correction)) return;
    // One kind has capped its count instead.
    const bool isCapped = correction.rateMax > 0 && correction.kind != kDamageCalc::GadgetsCapped;
    apply(correction.reflectionKind, isCapped ? std::min(value, correction.rateMax) : value, sum);
}

bool CalcDamage::modeHolds(const Correction& correction) const
{
    if (correction.mode != Correction::kWhileHpAtMost && correction.mode != Correction::kWhileHpAtLeast)
        return true;
    if (correction.kind != kDamageCalc::Attack || !target_) return false;
    const int64_t left = std::max<int64_t>(target_->damage.mGetDamageInCurrentHp(), 0);
    const int64_t percent = toInteger(percentOf(left, target_->mGetMaxHp()));
    return correction.mode == Correction::kWhileHpAtMost ? percent <= correction.param
                                                         : percent >= correction.param;
}

// --- The skills that correct a hit

DamageBoostCorrect CalcDamage::corrections(const Skills& skills, kEffectType effect,
                                           const CalcDamageOption& option) const
{
    DamageBoostCorrect sum;
    for (const auto& skill : skills)
        mGetSkillCorrect(*skill, effect, option, sum);
    return sum;
}

void CalcDamage::mGetSkillCorrect(const CharacterSkillInfo& skill, kEffectType effect,
                                  const CalcDamageOption& option, DamageBoostCorrect& sum) const
{
    const BattleSkillData& data = skill.data();
    if (skill.works(timeStop_) && data.effectType == effect && holdsForCorrection(skill, option) &&
        (effect != kEffectType::AttackBoost || mayBoostAttack(data))) {
        Correction correction = Correction::of(data);
        correction.storedAmount = skill.damageTaken;
        correction.area = &data.attackArea;
        correction.stayTurns = mGetSkillStayTurnNum(&skill, attacker_);
        mGetDamageCalcCorrectPower(correction, option.comboCount, sum);
    }
    for (const auto& linked : skill.linked)
        mGetSkillCorrect(*linked, effect, option, sum);
}

/// A plain boost can ask for a state.
bool CalcDamage::mayBoostAttack(const BattleSkillData& boost) const
{
    const kBattleState needed{toInteger<int32_t>(boost.damageCalcSubParam)};
    const bool asks =
        boost.damageCalc == kDamageCalc::Attack && boost.damageCalcParam == 1 && needed != kBattleState::None;
    return !isAttackerSuppressed() && (!asks || attackerHas(needed));
}

bool CalcDamage::holdsForCorrection(const CharacterSkillInfo& skill, const CalcDamageOption& option) const
{
    const BattleSkillData& data = skill.data();
    const int param = data.actionTypeParam;
    const int combo = option.comboCount;
    const auto elements = [&](kBattleSideId side) { return mGetFieldElementSeparatelyNum(battle_, side); };

    switch (data.actionType) {
    case kActionType::HitFromCombo:
    case kActionType::HitFromCombo2: return combo >= param;
    case kActionType::HitUpToCombo: return combo <= param;
    case kActionType::HitAtCombo: return combo == param;
    case kActionType::FirstHit:
        return option.comboBefore == (attackerHas(kBattleState::ComboCountsDown) ? 1 : 0) &&
               isActiveSkillAction_FirstAttack(battle_, skill, false, false);

    case kActionType::HitFromBehind: return option.isBackAttack;
    case kActionType::FirstHitFromBehind: return option.isBackAttack && combo == option.comboOffset + 1;
    case kActionType::HitFromBehindWithUses:
        return skill.mCheckSuccess() && !skill.mCheckEnd() && option.isBackAttack;

    case kActionType::HitAfterKillsLastTurn: return battle_.turn.previousKills >= param;
    case kActionType::HitAfterKillsThisWave: return attacker_ && attacker_->damage.kills.round >= param;
    case kActionType::HitAfterOwnKillsLastTurn:
        return attacker_ && attacker_->damage.kills.actionPrevTurn >= param;

    case kActionType::HitWithActionType: return skill_ && numberOf(skillData().actionType) == param;
    case kActionType::CommandHit: return isCommand(skill_);
    case kActionType::CommandHitOnCategory:
        return isCommand(skill_) && gCheckCharacterCategory(param, target_);
    case kActionType::PlainHit:
        return skill.mCheckSuccess() &&
               (!skill_ || (attackerHas(kBattleState::TimeStop) &&
                            isOneOf(skillData().actionType,
                                    {kActionType::HitAsSkill, kActionType::HitAsSkillInLastWave})));

    case kActionType::HitOfElement: return attacker_ && numberOf(getElement(*attacker_)) == param;
    case kActionType::FieldHpAtMost: return attacker_ && attacker_->hpPercent() <= param;
    case kActionType::HitOfUnit: return attacker_ && !attacker_->isGadget();
    case kActionType::HitInOwnAction: return mCheckActiveUnit(attacker_);

    case kActionType::HitInRevenge:
        return attacker_ && target_ && attacker_->damage.mRevengeTarget == target_;
    case kActionType::HitColour: return target_ && mCheckColor(*target_, param);
    case kActionType::DefendInOwnMove:
        return battle_.flow.getStep() == kStepBattle && mCheckActiveUnit(target_);
    case kActionType::HitOnCategory:
        return gCheckCharacterCategory(param, target_) && !(option.isBackAttack && data.notActionBackattack);
    case kActionType::HitBySize: return sizeFits(param);

    case kActionType::HitEnemyElementsExactly:
        return skill.mCheckSuccess() && elements(kBattleSideId::Enemy) == param;
    case kActionType::HitEnemyElementsAtLeast:
        return skill.mCheckSuccess() && elements(kBattleSideId::Enemy) >= param;
    case kActionType::HitOwnElementsExactly:
        return skill.mCheckSuccess() && elements(kBattleSideId::Own) == param;
    case kActionType::HitOwnElementsAtLeast:
        return skill.mCheckSuccess() && elements(kBattleSideId::Own) >= param;
    default: return true;
    }
}

/// 0 asks for an attacker that is larger than the target, 1 for a smaller one.
bool CalcDamage::sizeFits(int param) const
{
    if (!attacker_ || !target_) return false;
    const float own = attacker_->motion.mGetRadius(), other = target_->motion.mGetRadius();
    return (param == 0 && own > other) || (param == 1 && own < other);
}

void CalcDamage::mGetCorrectSkillIconList(CharacterSkillInfo& skill, kEffectType effect,
                                          const CalcDamageOption& option,
                                          std::vector<CharacterSkillInfo*>& shown) const
{
    if (skill.active && skill.data().effectType == effect && holdsForIcon(skill, option))
        shown.push_back(&skill);
    for (const auto& linked : skill.linked)
        mGetCorrectSkillIconList(*linked, effect, option, shown);
}

/// What depends on a target is shown in any case.
bool CalcDamage::holdsForIcon(const CharacterSkillInfo& skill, const CalcDamageOption& option) const
{
    const int param = skill.data().actionTypeParam;
    switch (skill.data().actionType) {
    case kActionType::HitFromCombo:
    case kActionType::HitAfterKillsLastTurn:
    case kActionType::HitAfterKillsThisWave:
    case kActionType::FirstHit:
    case kActionType::FieldHpAtMost:
    case kActionType::HitFromCombo2:
    case kActionType::HitUpToCombo:
    case kActionType::HitAfterOwnKillsLastTurn:
    case kActionType::HitAtCombo: return holdsForCorrection(skill, option);
    case kActionType::AdditionFromCombo: return option.comboCount >= param;
    case kActionType::AdditionUpToCombo: return option.comboCount <= param;
    case kActionType::AdditionAtCombo: return option.comboCount == param;
    case kActionType::FirstHitFromBehind: return option.isBackAttack && option.comboCount == 1;
    case kActionType::DefendInOwnMove:
        return battle_.flow.getStep() == kStepBattle && mCheckActiveUnit(attacker_);
    default: return true;
    }
}

// --- The striking skill's boost conditions

DamageBoostCorrect CalcDamage::boostCorrection(Correction correction, int comboCount) const
{
    correction.area = &skillData().attackArea;
    correction.stayTurns = mGetSkillStayTurnNum(skill_, attacker_);
    DamageBoostCorrect result;
    mGetDamageCalcCorrectPower(correction, comboCount, result);
    return result;
}

bool CalcDamage::mGetDamageBoost_DamageUp(const CalcDamageOption& option, DamageBoostCorrect& sum) const
{
    bool factorStandsAlone = false;
    forEachMetBoost(
        skillData(), option, [&](const BattleSkillDamageBoost& boost, const CalcDamageOption::Boost& met) {
            const Correction correction = Correction::of(boost);
            const kBoostEffect effect{boost.effectType};
            const int reflection = correction.reflectionKind;
            if (effect == kBoostEffect::PerCollected)
                apply(reflection,
                      gCalcReflectionKind(reflection, correction.rate, asFloat(met.bodies.size())), sum);
            if (effect != kBoostEffect::RaisesDamage && effect != kBoostEffect::RaisesFactorAlone) return;

            factorStandsAlone |= effect == kBoostEffect::RaisesFactorAlone;
            if (!isOneOf(correction.kind,
                         {kDamageCalc::Gadgets, kDamageCalc::MissingHp, kDamageCalc::Combo, kDamageCalc::Turn,
                          kDamageCalc::RandomCorrection, kDamageCalc::Targets, kDamageCalc::TurnsStayed}))
                return apply(reflection, correction.rate, sum);
            const DamageBoostCorrect counted = boostCorrection(correction, option.comboCount);
            apply(reflection, reflection == Correction::kAdds ? counted.add : counted.rate, sum);
        });
    return factorStandsAlone;
}

void CalcDamage::mGetDamageBoost_DefDown(const CalcDamageOption& option, DamageBoostCorrect& sum) const
{
    forEachMetBoost(skillData(), option,
                    [&](const BattleSkillDamageBoost& boost, const CalcDamageOption::Boost&) {
                        if (kBoostEffect{boost.effectType} != kBoostEffect::LowersDefence) return;
                        Correction correction = Correction::of(boost);
                        correction.rateMax = 0;
                        const DamageBoostCorrect lowered = boostCorrection(correction, option.comboCount);
                        sum.add += lowered.add;
                        sum.rate *= lowered.rate;
                    });
}

double CalcDamage::mGetReduceTargetHPDamageRate() const
{
    const Constraints& constraints = battle_.constraints;
    if (constraints.mCheckActiveConstraintData(kBattleConstraint::NoHpShareDamage, target_, true)) return 0;
    const bool rests = attackerHas(kBattleState::TimeStop) && !targetHas(kBattleState::ResistsTimeStop);
    double rate = target_ && !rests ? target_->states.power(kBattleState::HpShareDamageTaken, 1) : 1;
    if (rate <= 0) return rate;
    for (const BattleConstraintData* constraint :
         constraints.mGetActiveConstraintData(kBattleConstraint::HpShareDamageDivided))
        if (constraints.mCheckConstraintFilterTarget(*constraint, target_) && constraint->param > 0)
            rate = rate * rate / constraint->param;
    return rate;
}

// --- Character categories

bool gCheckCharacterCategory(int category, const ZynBattleData* unit)
{
    if (!unit) return false;
    const UnitAttribute& attribute = unit->states.mGetAttribute();
    const int rarity = unit->mUnitData ? unit->mUnitData->rarity / 100 : 0;
    const int chapter = unit->card().chapter;
    const kElement element = getElement(*unit);

    using enum kCharacterCategory;
    switch (kCharacterCategory{category}) {
    case SoapBall: return attribute[UnitAttribute::SoapBall];
    case Lens: return attribute[UnitAttribute::Lens];
    case Red: return element == kElement::Red;
    case Blue: return element == kElement::Blue;
    case Green: return element == kElement::Green;
    case White: return element == kElement::White;
    case Black: return element == kElement::Black;
    case Gold: return element == kElement::Gold;
    case Silver: return element == kElement::Silver;
    case Chapter1: return chapter == 1;
    case Chapter2: return chapter == 2;
    case Chapter3: return chapter == 3;
    case Chapter4: return chapter == 4;
    case RarityN: return rarity == 1;
    case RarityR: return rarity == 2;
    case RaritySR: return rarity == 3;
    case RaritySSR: return rarity == 4;
    default: return attribute.isCharacterCategory(category);
    }
}

bool gCheckCharacterCategoryBitFlag(kLogicalOperationType operation, uint32_t mask, const ZynBattleData* unit)
{
    bool holds = false;
    for (int category = 0; unit && category <= numberOf(kCharacterCategory::HushwingTeam); ++category) {
        if (!(mask >> category & 1)) continue;
        holds = gCheckCharacterCategory(category, unit);
        if (operation == kLogicalOperationType::Not) return !holds;
        if (operation == (holds ? kLogicalOperationType::Or : kLogicalOperationType::And)) break;
    }
    return holds;
}

int gCheckCharacterCategoryElementInvolveCount(const Units& units)
{
    std::set<kElement> elements;
    for (const ZynBattleData* unit : units)
        elements.insert(getElement(*unit));
    return static_cast<int>(elements.size());
}

} // namespace Zyn
