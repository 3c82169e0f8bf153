// What a unit's skills make of its smash: which count, how far it reaches and what it does.

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/kinds/KnownIds.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

namespace Zyn {
namespace {

using Condition = BattleSkillData::SmashCondition;
using Effect = BattleSkillData::SmashEffect;

// --- Conditions

bool reaches(const Condition& situation, const Condition& wanted)
{
    return situation.comboCount >= wanted.comboCount && situation.enemyCount >= wanted.enemyCount &&
           situation.enemyCategoryKindInvolveCount >= wanted.enemyCategoryKindInvolveCount &&
           situation.allyCount >= wanted.allyCount && situation.unitCount >= wanted.unitCount &&
           (situation.bothWrap || !wanted.bothWrap);
}

bool allows(const Condition::Elements& elements, kElement element)
{
    switch (element) {
    case kElement::White: return elements.white;
    case kElement::Black: return elements.black;
    case kElement::Green: return elements.green;
    case kElement::Blue: return elements.blue;
    case kElement::Red: return elements.red;
    case kElement::Gold: return elements.gold;
    case kElement::Silver: return elements.silver;
    default: return true;
    }
}

bool allowsAll(const Condition::Elements& all)
{
    return all.white && all.black && all.green && all.blue && all.red && all.gold && all.silver;
}

bool takes(const Condition& wanted, const ZynBattleData& user, const SmashTarget& target)
{
    const auto holds = [&](const Condition::RateInfo& limit) {
        const float rate = limit.isSelf ? user.mGetCurrentHpRate() : target.hpRate;
        return limit.isOrLess ? rate <= limit.rate : rate >= limit.rate;
    };
    if (target.hpRate >= 0 && !std::ranges::all_of(wanted.hpRates, holds)) return false;
    if (wanted.goodRelation && !target.isWeakToIt) return false;
    if (!allows(wanted.elements, target.element)) return false;
    return !wanted.isUseAttributes() || !target.attribute ||
           (wanted.attributes.to_ulong() & target.attribute->to_ulong()) != 0;
}

// --- Effects

constexpr Effect::Change Effect::*kPlainChanges[] = {
    &Effect::attackBuffSelf, &Effect::attackBuffOther, &Effect::attackBuffEnemy, &Effect::reachBuffSelf,
    &Effect::reachBuffOther, &Effect::reachBuffEnemy,  &Effect::healSelf,        &Effect::healOther,
    &Effect::healEnemy,      &Effect::densitySelf,     &Effect::densityOther,    &Effect::densityEnemy,
    &Effect::range,          &Effect::knockback,       &Effect::drain,           &Effect::friendAttack,
    &Effect::breakdown};
constexpr Effect::CardChange Effect::*kDefenceChanges[] = {&Effect::defenseSelf, &Effect::defenseOther,
                                                           &Effect::defenseEnemy};
constexpr bool Effect::*kSummedFlags[] = {&Effect::totaldamagerate, &Effect::smashadditionchainskill,
                                          &Effect::comboreset, &Effect::showknockbackeffects,
                                          &Effect::forceKindRelation};

/// How strongly one entry of a skill counts.
class Weight {
public:
    Weight(const Effect& entry, const ZynBattleData& user, const Condition& situation,
           const Condition& wanted)
        : growsAll_(entry.comboup)
    {
        if (entry.enemycount)
            steps = situation.enemyCount - wanted.enemyCount;
        else if (entry.comboup)
            steps = situation.comboCount - wanted.comboCount;

        const float hpPercent = user.mGetCurrentHpRate() * 100;
        if (entry.selfhprate)
            growth_ = asFloat(steps) + hpPercent;
        else if (entry.selfhpratereverse)
            growth_ = asFloat(steps) + 100 - hpPercent;
        else if (entry.itemcount)
            growth_ = asFloat(steps + mGetSmashEffectRateByItemCount(user, entry.itemcountMax));
        else if (entry.comboup)
            growth_ = asFloat(steps);
    }

    int steps = 1;

    /// `share` is what comes from the unit's own values.
    void add(Effect::Change& sum, const Effect::Change& change, double share = 0) const
    {
        sum.add += (change.add + share) * steps;
        // A factor that the file leaves out is 0 in an entry with `comboup`, and 1 in all others.
        const bool grows = growth_ && (growsAll_ || change.mul != 1);
        sum.mul *= grows ? 1 + *growth_ * change.mul : change.mul;
    }

private:
    bool growsAll_;
    std::optional<float> growth_;
};

double shareOf(int64_t value, const Effect::CardChange& change)
{
    return change.useCardValue ? asDouble(value) * change.cardValueMul : 0;
}

/// It may grow from one ring of a smash to the next.
double attackShare(const ZynBattleData& user, const Effect::AttackChange& change, int ring)
{
    if (!change.useCardValue) return 0;
    float rate = change.cardValueMul * std::pow(change.cardValueMulSmashnum, asFloat(ring - 1));
    if (change.cardValueMulMax > 0) rate = std::min(rate, change.cardValueMulMax);
    return asDouble(user.mGetAttack()) * rate;
}

void addEntry(SmashSum& sum, const Effect& entry, const Weight& weight, const ZynBattleData& user, int ring)
{
    weight.add(sum.attack, entry.attack, attackShare(user, entry.attack, ring));
    weight.add(sum.gadgetAttack, entry.gadgetAttack, shareOf(user.mGetAttack(), entry.gadgetAttack));
    for (const auto change : kDefenceChanges)
        weight.add(sum.*change, entry.*change, shareOf(user.mGetDefense(), entry.*change));
    for (const auto change : kPlainChanges)
        weight.add(sum.*change, entry.*change);
    weight.add(sum.skillgauge, entry.skillgauge);
    sum.skillgauge.hitAdd += entry.skillgauge.hitAdd * asFloat(weight.steps);
    sum.skillgauge.usesMul |= entry.skillgauge.usesMul;

    for (const auto flag : kSummedFlags)
        sum.*flag |= entry.*flag;
    for (const auto list : {&Effect::setStateSelf, &Effect::setStateOther, &Effect::setStateEnemy})
        (sum.*list).insert((sum.*list).end(), (entry.*list).begin(), (entry.*list).end());
}

void addSkill(SmashSum& sum, CharacterSkillInfo& skill, const ZynBattleData& user, const Condition& situation)
{
    const BattleSkillData& data = skill.data();
    const double attackBefore = sum.attack.add;
    for (const Effect& entry : data.smashEffects)
        addEntry(sum, entry, Weight(entry, user, situation, data.smashCondition), user, situation.repeat);
    if (sum.attack.add > attackBefore && data.battleSkillId != KnownSkill::kStandardSmash) {
        sum.isSpecial = true;
        sum.isSpecialByElement |= !allowsAll(data.smashCondition.elements);
    }
    if (!data.gadgetData.empty()) sum.gadgetSkills.push_back(&skill);
}

void multiplyOut(SmashSum& sum)
{
    const auto multiply = [](Effect::Change& change) { change.add *= change.mul; };
    multiply(sum.attack);
    multiply(sum.gadgetAttack);
    for (const auto change : kDefenceChanges)
        multiply(sum.*change);
    for (const auto change : kPlainChanges)
        multiply(sum.*change);
}

// --- Reach

constexpr kBattleState kGrowsWithRange[] = {kBattleState::SmashRangeUp, kBattleState::SmashRangeUpPerGauge};
constexpr kBattleState kGrowsWithBase[] = {
    kBattleState::SmashRangeAdded,          kBattleState::SmashRangeAdded2,
    kBattleState::SmashRangeByAttack,       kBattleState::SmashRangeByMaxHp,
    kBattleState::SmashRangeUpPerNewcomer,  kBattleState::SmashRangeUpPerClone,
    kBattleState::SmashRangeUpPerUsableChip};

/// While time stands still, only what the actor gave counts.
double rangePower(const ZynBattleData& unit, kBattleState id, double otherwise = 0)
{
    const StateData* state = unit.states.mGetActiveState(id);
    if (!state) return otherwise;
    const bool perChip = id == kBattleState::SmashRangeUpPerUsableChip;
    const double power = mCheckBlockSkillStateHushfallActiveBody(unit.battle())
                             ? state->mGetStatePowerFromSingleUnit(perChip ? &unit : unit.battle().actor())
                             : state->mGetTotalPower();
    if (perChip) return unit.record() && !unit.mIsSupporter ? power * unit.mGetUsableSoulChipNum() : 0;
    return id == kBattleState::SmashRangeUpPerClone ? power * unit.mUnitCloneNumber : power;
}

/// What a skill that widens the smash goes by; nothing for one that adds a fixed amount.
std::optional<int> widthCount(const ZynBattleData& unit, const BattleSkillData& data)
{
    const auto moveDone = [&] {
        return asFloat(unit.battle().move.mMoveFrame) / asFloat(std::max(unit.motion.getMovableTick(), 1));
    };
    switch (data.damageCalc) {
    case kDamageCalc::Gadgets:
        return mGetSmashEffectRateByItemCount(unit, toInteger<int>(data.smashRangeRateMax));
    case kDamageCalc::MoveDone: return toInteger<int>(100 * moveDone());
    case kDamageCalc::MoveLeft: return toInteger<int>(100 * (1 - moveDone()));
    case kDamageCalc::Fellows: return mGetFieldUnitsCongenericCount(unit);
    default: return std::nullopt;
    }
}

float widened(float range, const ZynBattleData& unit, const BattleSkillData& data)
{
    enum { kAdds = 0, kMultiplies = 1 };
    if (data.effectType != kEffectType::SmashRangeBoost) return range;
    const std::optional<int> count = widthCount(unit, data);
    if (!count) return range + data.smashRangeAdd;

    const auto capped = [&](float value) {
        return data.damageRateMax > 0 ? std::min(value, data.damageRateMax) : value;
    };
    switch (data.damageCalcReflectionKind) {
    case kAdds: return range + capped(asFloat(unit.mTapActionRange) * data.damageRate * asFloat(*count));
    case kMultiplies: return range * capped(1 + data.damageRate * asFloat(*count));
    default: return range;
    }
}

// --- Skills that take the smash's place

bool isChange(const CharacterSkillInfo& skill)
{
    return skill.data().actionType == kActionType::SmashChange;
}

/// It hasn't run out, and the arrow was pulled as far as it wants.
bool isChangeReady(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    return skill.isInForce() && unit.battle().aim.pullRate() >= skill.mGetArrowPullAboveRate();
}

template <class Test>
bool holdsForItOrLinked(const CharacterSkillInfo& skill, const Test& test)
{
    return test(skill) || findSkill(skill.linked, test);
}

bool hasUsesLeft(const CharacterSkillInfo& skill, int smashes)
{
    return holdsForItOrLinked(skill, [=](const CharacterSkillInfo& each) {
        const BattleSkillData& data = each.data();
        return isChange(each) && data.actionTypeParam != SmashChange::kBySlide && smashes < data.useCount;
    });
}

bool isSmashChangeSkillAfterMoveTapSkillRemain(const CharacterSkillInfo& skill, int taps)
{
    return holdsForItOrLinked(skill, [=](const CharacterSkillInfo& each) {
        return each.data().actionType == kActionType::StateTapAfterSmashChange &&
               taps < each.data().actionTypeParam;
    });
}

} // namespace

bool isActiveSmashSkill(const ZynBattleData& unit, const CharacterSkillInfo* skill,
                        const ZynBattleData* target)
{
    enum { kAlways = 0, kWhileTimeRuns = 1, kInOwnMove = 2 };
    if (!skill) return false;
    const Battle& battle = unit.battle();
    const BattleSkillData& data = skill->data();
    if (!target) target = &unit;
    switch (data.actionType) {
    case kActionType::Smash:
        return data.actionTypeParam == kAlways ||
               (data.actionTypeParam == kWhileTimeRuns && !target->isActiveState(kBattleState::TimeStop)) ||
               (data.actionTypeParam == kInOwnMove && target == battle.actor());
    case kActionType::AdditionSmashPrompt: return !data.smashEffects.empty() && battle.move.forcedSmashTarget;
    case kActionType::SmashAtTarget: return true;
    default: return false;
    }
}

CharacterSkillInfo* mGetSmashSkill(const ZynBattleData& unit)
{
    if (hasSmashChangeSkill(unit)) return nullptr;
    for (const auto& skill : unsealedSkills(unit))
        if (skill->isInForce() && isActiveSmashSkill(unit, skill)) return skill;
    return nullptr;
}

Skills mGetSuccessSmashChainSkills(const ZynBattleData& unit, const Condition& situation)
{
    Skills chained;
    for (const auto& skill : unsealedSkills(unit)) {
        if (!isActiveSmashSkill(unit, skill) || !reaches(situation, skill->data().smashCondition)) continue;
        for (const auto& linked : skill->linked)
            if (linked->data().actionType != kActionType::SmashShape) chained.push_back(linked);
    }
    return chained;
}

bool mGetuseSmashSkill(const ZynBattleData& unit)
{
    constexpr int kStopsItsUser = 2;
    constexpr int kGatesByCount[] = {1, 4};
    return findSkill(unit.skills.all(), [&](const CharacterSkillInfo& skill) {
        if (!skill.isInForce() || isSealedAbility(&unit, skill) ||
            (skill.mCheckMovementCondition() && skill.recastTurns <= 0))
            return false;
        const BattleSkillData& data = skill.data();
        switch (data.actionType) {
        case kActionType::MoveStart:
            return data.stopMove == kStopsItsUser && data.continuityMoveTapLock &&
                   !unit.states.hasAny({kBattleState::KeepsSmash, kBattleState::KeepsSmash2});
        case kActionType::MoveStartTakingTap:
        case kActionType::MoveStartChooseUnit:
            return !isOneOf(data.actionTypeParam, kGatesByCount) || skill.checkSkillTimeCount();
        default: return false;
        }
    });
}

bool mIsSmashSkillStateBuff(const ZynBattleData& unit)
{
    return std::ranges::any_of(unit.skills.all(), [&](const auto& skill) {
        return isActiveSmashSkill(unit, skill) && !isSealedAbility(&unit, *skill) &&
               skill->data().smashCondition.isMeetState(unit.mGetCurrentHpRate());
    });
}

bool mCheckSuccessAttackAdditionTapBombSkill(kActionType type)
{
    return isOneOf(type, {kActionType::AdditionSmash, kActionType::AdditionSmashPrompt,
                          kActionType::AdditionSmashPrompt2, kActionType::AdditionSmashPerFriend,
                          kActionType::AdditionSmashPerGadget});
}

SmashRange mGetSmashRange(const ZynBattleData& unit, const Condition& situation)
{
    SmashRange result;
    float range = asFloat(unit.mTapActionRange);
    float factor = 1;
    for (const auto& skill : unit.skills.all()) {
        const int beyond = situation.comboCount - skill->data().smashCondition.comboCount;
        if (beyond < 0 || !skill->isInForce() || isSealedAbility(&unit, *skill) ||
            !(isActiveSmashSkill(unit, skill) || isChange(*skill)))
            continue;
        for (const Effect& entry : skill->data().smashEffects) {
            const float added = asFloat(entry.range.add);
            const float rate = entry.comboup ? 1 + asFloat(beyond) * entry.range.mul : entry.range.mul;
            range += added * asFloat(entry.comboup ? beyond : 1);
            factor *= rate;
            if (rate > 1 || added > 0)
                result.isRaised = true;
            else if (rate < 1 || added != 0)
                result.isLowered = true;
        }
    }

    const float base = range;
    factor = asFloat(factor * rangePower(unit, kBattleState::SmashRangeTimes, 1));
    factor = asFloat(factor * (rangePower(unit, kBattleState::SmashRangeTimes2) + 1));
    factor = asFloat(factor * rangePower(unit, kBattleState::SmashRangeFactor, 1));
    for (kBattleState state : kGrowsWithRange)
        range = asFloat(range + range * rangePower(unit, state));
    for (kBattleState state : kGrowsWithBase)
        range = asFloat(range + base * rangePower(unit, state));
    range = asFloat(range - range * rangePower(unit, kBattleState::SmashRangeDown));

    for (const auto& skill : unit.skills.all()) {
        if (isSealedAbility(&unit, *skill)) continue;
        range = widened(range, unit, skill->data());
        for (const auto& linked : skill->linked)
            range = widened(range, unit, linked->data());
    }
    result.radius = range * factor + unit.motion.mGetRadius();
    return result;
}

bool statesAddToSmashRange(const ZynBattleData& unit)
{
    double sum = 0;
    for (kBattleState state : kGrowsWithRange)
        sum += rangePower(unit, state);
    for (kBattleState state : kGrowsWithBase)
        sum += rangePower(unit, state);
    return sum != 0;
}

std::optional<SmashSum> mGetSmashEffect(const ZynBattleData& unit, const Condition& situation,
                                        const SmashTarget& target)
{
    std::optional<SmashSum> sum;
    for (const auto& skill : unit.skills.all()) {
        const Condition& wanted = skill->data().smashCondition;
        if (!skill->isInForce() || isSealedAbility(&unit, *skill) || !isActiveSmashSkill(unit, skill) ||
            !reaches(situation, wanted) || !takes(wanted, unit, target))
            continue;
        if (!sum) sum.emplace();
        addSkill(*sum, *skill, unit, situation);
    }
    if (!sum) return sum;

    for (kBattleState state :
         {kBattleState::SmashAttackUp, kBattleState::SmashAttackUp2, kBattleState::SmashAttackUp3})
        sum->attack.add += asDouble(unit.mGetAttack()) * unit.states.power(state);
    multiplyOut(*sum);
    return sum;
}

bool hasSmashChangeSkill(const ZynBattleData& unit)
{
    return std::ranges::any_of(unsealedSkills(unit), [&](const auto& skill) {
        return isChange(*skill)
                   ? isChangeReady(unit, *skill)
                   : std::ranges::any_of(skill->linked, [](auto& linked) { return isChange(*linked); });
    });
}

bool hasSmashChangeSkillWithParam(const ZynBattleData& unit, int param)
{
    const auto fits = [=](const auto& skill) {
        return skill->isInForce() && isChange(*skill) && skill->data().actionTypeParam == param;
    };
    return std::ranges::any_of(unsealedSkills(unit), [&](const auto& skill) {
        return (fits(skill) && (param != SmashChange::kByPull || skill->active)) ||
               std::ranges::any_of(skill->linked, fits);
    });
}

bool hasSmashChangeAndAfterMoveTapSkill(const ZynBattleData& unit)
{
    return std::ranges::any_of(unsealedSkills(unit),
                               [](const auto& skill) { return isSmashChangeSkillAfterMoveTapSkill(*skill); });
}

bool isSmashChangeSkillAfterMoveTapSkill(const CharacterSkillInfo& skill)
{
    return skill.anyLinked(
        [](const auto& linked) { return linked.data().actionType == kActionType::StateTapAfterSmashChange; });
}

bool isSmashChangeSkillWithStopMoveAttackDecision(const CharacterSkillInfo& skill)
{
    const auto stops = [](const CharacterSkillInfo& each) {
        return isChange(each) && each.data().actionTypeParam == SmashChange::kStopsMove;
    };
    return stops(skill) || skill.anyLinked(stops);
}

bool isSmashChangeSkillUseCountRemain(const ZynBattleData& unit, int smashes)
{
    return std::ranges::any_of(unsealedSkills(unit), [&](const auto& skill) {
        return (!isChange(*skill) || isChangeReady(unit, *skill)) && hasUsesLeft(*skill, smashes);
    });
}

bool isSmashChangeSkillRemain(const ZynBattleData& unit, int smashes, int taps)
{
    return std::ranges::any_of(unsealedSkills(unit), [&](const auto& skill) {
        if (isChange(*skill) && !isChangeReady(unit, *skill)) return false;
        if (!isSmashChangeSkillAfterMoveTapSkill(*skill)) return hasUsesLeft(*skill, smashes);
        return !isSmashChangeSkillWithStopMoveAttackDecision(*skill) && smashes > 0 &&
               (taps == -1 || isSmashChangeSkillAfterMoveTapSkillRemain(*skill, taps));
    });
}

} // namespace Zyn
