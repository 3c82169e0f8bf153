// What other skills, and a skill's own boost conditions, do to a value; and when they count.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/FieldQueries.h"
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

/// What a boost condition does, as far as the formula is concerned.
enum kBoostEffect { kPerCollected = 0, kRaisesDamage = 1, kLowersDefence = 6, kRaisesFactorAlone = 10 };

template <class Count>
float single(Count count)
{
    return static_cast<float>(count);
}

void apply(int reflectionKind, double value, DamageBoostCorrect& sum)
{
    if (reflectionKind == Correction::kAdds) sum.add += value;
    if (reflectionKind == Correction::kMultiplies) sum.rate *= value;
}

bool isCommand(const CharacterSkillInfo* skill)
{
    return skill && isOneOf(skill->data().movementType, {M#0, M#5, M#7, M#8});
}

/// Calls `visit` with each boost condition that holds, and what has come of it.
template <class Visit>
void forEachMetBoost(const BattleSkillData& skill, const CalcDamageOption& option, const Visit& visit)
{
    for (size_t index = 0; index < std::min(skill.damageBoostConditions.size(), option.damageBoosts.size()); ++index)
        if (option.damageBoosts[index].met) visit(skill.damageBoostConditions[index], option.damageBoosts[index]);
}

} // namespace

Correction Correction::of(const BattleSkillData& skill)
{
    return {skill.damageCalc, skill.damageCalcMode, skill.damageCalcParam, skill.damageCalcSubParam,
            skill.damageCalcReflectionKind, skill.damageRate, skill.damageRateMax};
}

Correction Correction::of(const BattleSkillDamageBoost& boost)
{
    return {boost.damageCalc, boost.damageCalcMode, boost.damageCalcParam, single(boost.damageCalcSubParam),
            boost.damageCalcReflectionKind, single(boost.power), single(boost.powermax)};
}

float gGetRateValue(bool remaining, int64_t part, int64_t whole)
{
    if (part < 0 || whole <= 0) return 0;
    const float percent = single(part) / single(whole) * 100;
    return single(toInteger(remaining ? (100 - percent) / 100 * 100 : percent));
}

float gCalcReflectionKind(int reflectionKind, float rate, float value)
{
    if (reflectionKind == Correction::kAdds) return rate * value;
    return reflectionKind == Correction::kMultiplies ? 1 + rate * value : 0;
}

float gCalcCorrectedRateByState(const StateData* state, const ZynBattleData* unit, bool ownOnly, bool zeroIfNone, float rate)
{
    if (!state) return rate;
    return ownOnly ? rate * state->mGetStatePowerFromSingleUnit(unit, zeroIfNone) : single(rate * state->mGetTotalPower());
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
        case D#16: return 0;
        case D#15: return perAny(combo_);
        case D#51: return combo_ < 1 ? 0 : per(capped(combo_));
        case D#53: return shifted(rate_ - single(std::min(combo_, kMostCounted)) * most_);
        case D#73:
            if (combo_ < 1) return 0;
            return most_ != 0 ? most_ * gGetRateValue(false, std::min(combo_, param_), param_) / 100 : rate_ * single(combo_);
        case D#19: return per(battle_.action.mCountData.mGetComboNum_AfterCommnadSkill());
        case D#20: return per(battle_.action.mCountData.mGetNormalAttackNum_AfterCommnadSkill());

        case D#7:
        case D#80: return byGadgets();
        case D#96: return per(std::max<size_t>(calc_.fieldGadgets(true).size(), 1));

        case D#29: return per(gGetRateValue(false, battle_.points.level(), 100));
        case D#30: return per(std::max(gGetRateValue(true, battle_.points.level(), 100), 0.0f));
        case D#64: return per(battle_.points.atLaunch / SkillPoints::kStep);
        case D#93: return rate_ * single(battle_.points.atLaunch / SkillPoints::kStep);

        case D#9: return per(battle_.turn.previousKills);
        case D#24: return battle_.turn.mTurnNumber < 1 ? rate_ : per(battle_.turn.mTurnNumber);
        case D#25: return shifted(drawRate(rate_, most_));
        case D#36: return perAny(calc_.covers());
        case D#40: return per(correction_.stayTurns);
        case D#50: return perAny(FriendCount::sGetFriendAmount());
        case D#85: return per(mGetEnemyUnitsActionCountTotal(battle_));

        case D#18:
        case D#31:
        case D#32:
        case D#56:
        case D#72:
        case D#82:
        case D#88: return calc_.target_ ? byTarget(*calc_.target_) : 0;
        default: return byAttacker(calc_.attacker_);
        }
    }

private:
    template <class Count>
    float per(Count count) const
    {
        return gCalcReflectionKind(correction_.reflectionKind, rate_, single(count));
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
        const Units gadgets = calc_.fieldGadgets(false);
        if (gadgets.empty()) return 0;
        const int count = param_ != 0 ? getMatchCategoryGadgetNum(kCategory{param_}, gadgets) : static_cast<int>(gadgets.size());
        return per(correction_.kind == D#80 ? capped(count) : count);
    }

    float byTarget(const ZynBattleData& target) const
    {
        switch (correction_.kind) {
        case D#18: return perAny(mGetFriendGadgetAll(battle_, target.getSide()).size());
        case D#31: return per(gGetRateValue(false, target.mGetCurrentHp(), target.mGetMaxHp()));
        case D#32: return per(gGetRateValue(true, target.mGetCurrentHp(), target.mGetMaxHp()));
        // The maximum at an action count of 0, the rate at 9, and a hyperbola between.
        case D#56: return (most_ - rate_) / 0.9f / single(target.skills.actionCount() + 1) + (rate_ - most_ * 0.1f) / 0.9f;
        case D#72: return byActionCount(target, rate_, most_);
        case D#82: {
            if (!calc_.attacker_ || (param_ != 0 && param_ != 1)) return 0;
            const float larger = calc_.attacker_->motion.mGetRadius() - target.motion.mGetRadius();
            return single(toInteger(param_ == 0 ? larger : -larger)) * rate_;
        }
        case D#88: return single(param_ >= 1 ? std::min(target.card().level, param_) : target.card().level) * rate_ / 100;
        default: return 0;
        }
    }

    /// Also all kinds that count nothing, and so are worth their rate.
    float byAttacker(ZynBattleData* attacker) const
    {
        const auto with = [&](const auto& value) -> float { return attacker ? value(*attacker) : 0; };
        using Unit = ZynBattleData&;
        switch (correction_.kind) {
        case D#3: return with([&](Unit unit) { return perHp(unit, false, unit.mGetCurrentHp()); });
        case D#10: return with([&](Unit unit) { return perHp(unit, true, unit.mGetCurrentHp()); });
        case D#74: return with([&](Unit unit) { return perHp(unit, false, unit.isActiveState(S#308) ? 0 : unit.mGetCurrentHp()); });
        case D#89: return with([&](Unit unit) { return perHp(unit, false, battle_.wave.notedHp); });
        case D#41:
        case D#78: return with([&](Unit unit) { return byHpLeft(unit); });
        case D#11:
        case D#12: return with([&](Unit unit) { return byMove(unit); });

        case D#5: return with([&](Unit unit) { return perAny(unit.damage.mContactCountFriend); });
        case D#6: return with([&](Unit unit) { return perAny(unit.damage.mContactCountEnemy); });
        case D#8:
        case D#90: return with([&](Unit unit) { return per(unit.damage.kills.round); });
        case D#22: return with([&](Unit unit) { return per(unit.damage.kills.actionPrevTurn); });
        case D#52: return with([&](Unit unit) { return getActiveCloneState(unit) ? per(unit.mUnitCloneNumber) : 0; });
        case D#77:
            return with([&](Unit unit) { return unit.isActiveState(S#326) ? rate_ : per(std::max(1, battle_.action.mCountData.comboBeforeReset)); });

        case D#17: return with([&](Unit unit) { return perAny(mGetFriendGadgetAll(battle_, unit.getSide()).size()); });
        case D#21: return with([&](Unit unit) { return perAny(mGetFriendGadget_SoapBall(battle_, unit.getSide()).size()); });
        case D#23: return with([&](Unit unit) { return perAny(mGetFriendGadget_LensSoapBall(battle_, unit.getSide()).size()); });
        case D#26: return with([&](Unit unit) { return per(mGetFieldUnitsCongenericCount(unit)); });
        case D#33: return with([&](Unit unit) { return rate_ * single(mGetFriendCoinFromTagetList(unit)); });
        case D#79: return with([&](Unit unit) { return per(mGetFriendAndEnemyCoinFromTagetList(unit, kTargetCondition::None)); });
        case D#34:
            if (!correction_.area) return rate_;
            return with([&](Unit unit) { return rate_ * single(mGetAreaTargetNum(unit, *correction_.area)); });
        case D#48: return correction_.area ? with([&](Unit unit) { return per(unit.mActionEndMoveCount); }) : rate_;
        default: return rate_;
        }
    }

    float perHp(const ZynBattleData& unit, bool missing, int64_t hp) const { return per(gGetRateValue(missing, hp, unit.mGetMaxHp())); }

    float byHpLeft(const ZynBattleData& unit) const
    {
        if (unit.isGadget()) return 0;
        const int64_t left = unit.damage.mGetDamageInCurrentHp();
        if (correction_.kind == D#41) return perHp(unit, false, std::max<int64_t>(left, 0));
        return perHp(unit, true, left < 2 ? 0 : left);
    }

    float byMove(const ZynBattleData& unit) const
    {
        if (battle_.flow.getStep() != kStepBattle || &unit != battle_.actor()) return 0;
        return per(gGetRateValue(correction_.kind == D#12, battle_.move.mMoveFrame, unit.motion.getMovableTick()));
    }

    const CalcDamage& calc_;
    Battle& battle_;
    const Correction& correction_;
    const float rate_, most_;
    const int param_, combo_;
};

void CalcDamage::mGetDamageCalcCorrectPower(const Correction& correction, int comboCount, DamageBoostCorrect& sum) const
{
    if (correction.kind == D#2) {
        sum.flat += correction.storedAmount;
        return;
    }
    if (correction.kind == D#40 && correction.stayTurns < 1) {
        sum.rate = sum.add = 0;
        return;
    }

    const float value = CorrectionValue(*this, correction, comboCount).get();
    if (value == 0 || !modeHolds(correction)) return;
    // One kind has capped its count instead.
    const bool isCapped = correction.rateMax > 0 && correction.kind != D#80;
    apply(correction.reflectionKind, isCapped ? std::min(value, correction.rateMax) : value, sum);
}

bool CalcDamage::modeHolds(const Correction& correction) const
{
    if (correction.mode != Correction::kWhileHpAtMost && correction.mode != Correction::kWhileHpAtLeast) return true;
    if (correction.kind != D#0 || !target_) return false;
    const float percent = gGetRateValue(false, target_->damage.mGetDamageInCurrentHp(), target_->mGetMaxHp());
    return correction.mode == Correction::kWhileHpAtMost ? percent <= single(correction.param) : percent >= single(correction.param);
}

// --- The skills that correct a hit

DamageBoostCorrect CalcDamage::corrections(const Skills& skills, kEffectType effect, const CalcDamageOption& option) const
{
    DamageBoostCorrect sum;
    for (const auto& skill : skills)
        mGetSkillCorrect(*skill, effect, option, sum);
    return sum;
}

void CalcDamage::mGetSkillCorrect(const CharacterSkillInfo& skill, kEffectType effect, const CalcDamageOption& option, DamageBoostCorrect& sum) const
{
    const BattleSkillData& data = skill.data();
    if (skill.active && data.effectType == effect && holdsForCorrection(skill, option) && (effect != E#8 || mayBoostAttack(data))) {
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
    const bool asks = boost.damageCalc == D#0 && boost.damageCalcParam == 1 && needed != kBattleState::None;
    return !isAttackerSuppressed() && (!asks || attackerHas(needed));
}

bool CalcDamage::holdsForCorrection(const CharacterSkillInfo& skill, const CalcDamageOption& option) const
{
    const BattleSkillData& data = skill.data();
    const int param = data.actionTypeParam;
    const int combo = option.comboCount;
    const auto elements = [&](kBattleSideId side) { return mGetFieldElementSeparatelyNum(battle_, side); };

    switch (data.actionType) {
    case A#24:
    case A#61: return combo >= param;
    case A#71: return combo <= param;
    case A#131: return combo == param;
    case A#46: return option.comboBefore == (attackerHas(S#326) ? 1 : 0) && isActiveSkillAction_FirstAttack(battle_, skill, false, false);

    case A#39: return option.isBackAttack;
    case A#98: return option.isBackAttack && combo == option.comboOffset + 1;
    case A#468: return skill.mCheckSuccess() && !skill.mCheckEnd() && option.isBackAttack;

    case A#25: return battle_.turn.previousKills >= param;
    case A#26: return attacker_ && attacker_->damage.kills.round >= param;
    case A#75: return attacker_ && attacker_->damage.kills.actionPrevTurn >= param;

    case A#28: return skill_ && numberOf(skillData().actionType) == param;
    case A#74: return isCommand(skill_);
    case A#70: return isCommand(skill_) && gCheckCharacterCategory(param, target_);
    case A#77: return skill.mCheckSuccess() && (!skill_ || (attackerHas(S#108) && isOneOf(skillData().actionType, {A#133, A#182})));

    case A#48: return attacker_ && numberOf(getElement(*attacker_)) == param;
    case A#51: return attacker_ && attacker_->mGetCurrentHpRate() * 100 <= single(param);
    case A#58: return attacker_ && !attacker_->isGadget();
    case A#67: return mCheckActiveUnit(attacker_);

    case A#27: return attacker_ && target_ && attacker_->damage.mRevengeTarget == target_;
    case A#47: return target_ && mCheckColor(*target_, param);
    case A#109: return battle_.flow.getStep() == kStepBattle && mCheckActiveUnit(target_);
    case A#111: return gCheckCharacterCategory(param, target_) && !(option.isBackAttack && data.notActionBackattack);
    case A#147: return sizeFits(param);

    case A#212: return skill.mCheckSuccess() && elements(kBattleSideId::Enemy) == param;
    case A#213: return skill.mCheckSuccess() && elements(kBattleSideId::Enemy) >= param;
    case A#283: return skill.mCheckSuccess() && elements(kBattleSideId::Own) == param;
    case A#284: return skill.mCheckSuccess() && elements(kBattleSideId::Own) >= param;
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

void CalcDamage::mGetCorrectSkillIconList(CharacterSkillInfo& skill, kEffectType effect, const CalcDamageOption& option, std::vector<CharacterSkillInfo*>& shown) const
{
    if (skill.active && skill.data().effectType == effect && holdsForIcon(skill, option)) shown.push_back(&skill);
    for (const auto& linked : skill.linked)
        mGetCorrectSkillIconList(*linked, effect, option, shown);
}

/// What depends on a target is shown in any case.
bool CalcDamage::holdsForIcon(const CharacterSkillInfo& skill, const CalcDamageOption& option) const
{
    const int param = skill.data().actionTypeParam;
    switch (skill.data().actionType) {
    case A#24:
    case A#25:
    case A#26:
    case A#46:
    case A#51:
    case A#61:
    case A#71:
    case A#75:
    case A#131: return holdsForCorrection(skill, option);
    case A#56: return option.comboCount >= param;
    case A#391: return option.comboCount <= param;
    case A#200: return option.comboCount == param;
    case A#98: return option.isBackAttack && option.comboCount == 1;
    case A#109: return battle_.flow.getStep() == kStepBattle && mCheckActiveUnit(attacker_);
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
    forEachMetBoost(skillData(), option, [&](const BattleSkillDamageBoost& boost, const CalcDamageOption::Boost& met) {
        const Correction correction = Correction::of(boost);
        const int reflection = correction.reflectionKind;
        if (boost.effectType == kPerCollected) apply(reflection, gCalcReflectionKind(reflection, correction.rate, single(met.bodies.size())), sum);
        if (boost.effectType != kRaisesDamage && boost.effectType != kRaisesFactorAlone) return;

        factorStandsAlone |= boost.effectType == kRaisesFactorAlone;
        if (!isOneOf(correction.kind, {D#7, D#10, D#15, D#24, D#25, D#34, D#40})) return apply(reflection, correction.rate, sum);
        const DamageBoostCorrect counted = boostCorrection(correction, option.comboCount);
        apply(reflection, reflection == Correction::kAdds ? counted.add : counted.rate, sum);
    });
    return factorStandsAlone;
}

void CalcDamage::mGetDamageBoost_DefDown(const CalcDamageOption& option, DamageBoostCorrect& sum) const
{
    forEachMetBoost(skillData(), option, [&](const BattleSkillDamageBoost& boost, const CalcDamageOption::Boost&) {
        if (boost.effectType != kLowersDefence) return;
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
    if (constraints.mCheckActiveConstraintData(C#11, target_, true)) return 0;
    const bool rests = attackerHas(S#108) && !targetHas(S#218);
    double rate = target_ && !rests ? target_->states.power(S#354, 1) : 1;
    if (rate <= 0) return rate;
    for (const BattleConstraintData* constraint : constraints.mGetActiveConstraintData(C#10))
        if (constraints.mCheckConstraintFilterTarget(*constraint, target_) && constraint->param > 0) rate = rate * rate / constraint->param;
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
