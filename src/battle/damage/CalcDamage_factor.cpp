// The factor that a striking skill gives its own hit.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/field/Targets.h"
#include "battle/flow/Units.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

namespace Zyn {
namespace {

float distanceTo(const ZynBattleData& unit, engine::Point from)
{
    return gGetSimpleDistance(from, unit.body().viewPosition());
}

// Callers pass a count less one, so zero or a negative count must hand the value back unchanged.
// With 100, a divisor of 2 and three times, it goes 50, 25, 12.5. The divisor must not be zero;
// both callers rule that out first.
float dividedRepeatedly(float value, float divisor, int times)
{
    for (; times > 0; --times)
        value /= divisor;
    return value;
}

} // namespace

// The draw is made in whole hundredths: 0.5 to 1.5 asks getRandom for 50 to 150, and a drawn 120
// comes back as 1.2. Each call draws anew, so the result has to be kept if it is needed twice.
float drawRate(float from, float to)
{
    return asFloat(getRandom(toInteger<int32_t>(from * 100), toInteger<int32_t>(to * 100))) / 100;
}

/// Some kinds leave it to the skill whether their count adds to the rates or makes the factor.
CalcDamage::SkillFactor CalcDamage::skillFactor(const CalcDamageOption& option) const
{
    const BattleSkillData& skill = skillData();
    const float rate = skill.damageRate;
    // The reflection kind picks which field of the result is filled. Three gadgets at a rate of
    // 0.5 give a rate of 1.5 under kAdds and a factor of 1.5 under kMultiplies. The adding kind
    // ignores factorRate, so the "+ 1" that some cases pass touches the multiplying kind alone.
    const auto per = [&](auto count, float factorRate) -> SkillFactor {
        if (skill.damageCalcReflectionKind == Correction::kAdds) return {.rate = asFloat(count) * rate};
        if (skill.damageCalcReflectionKind == Correction::kMultiplies)
            return {.factor = asFloat(count) * factorRate};
        return {};
    };

    switch (skill.damageCalc) {
    case kDamageCalc::Gauge: return per(gaugePercent(false), rate + 1);
    case kDamageCalc::EmptyGauge: return per(gaugePercent(true), rate + 1);
    case kDamageCalc::GaugeAtLaunch: return per(battle_.points.atLaunch / SkillPoints::kStep, rate);
    case kDamageCalc::BreakableGadgets: return per(countedGadgets(battle_, true).size(), rate);
    case kDamageCalc::BreakableGadgetsAtLeastOne:
        // An empty field counts as one gadget, so a multiplying skill keeps its plain rate here,
        // where the case above would give it a factor of 0.
        return per(std::max<size_t>(countedGadgets(battle_, true).size(), 1), rate);
    case kDamageCalc::Covers: {
        // Without covers the result keeps its defaults; going on would give a multiplying skill a
        // factor of 0.
        if (covers() < 1) return {};
        SkillFactor result = per(covers(), rate + 1);
        result.recovers = skill.damageCalcReflectionKind == Correction::kAdds;
        return result;
    }
    case kDamageCalc::RandomTargetHp:
    case kDamageCalc::RandomTargetHpLeft:
        return {.factor = drawRate(rate, skill.damageRateMax) * mGetReduceTargetHPDamageRate()};
    // The remaining kinds yield a bare factor and leave the result's rate at its default.
    default: return {.factor = plainFactor(option)};
    }
}

float CalcDamage::plainFactor(const CalcDamageOption& option) const
{
    const BattleSkillData& skill = skillData();
    const float rate = skill.damageRate, most = skill.damageRateMax;
    const int param = skill.damageCalcParam;
    const int combo = option.comboCount;
    // Only some kinds count with this capped combo; Combo, ComboCapped and ComboRamp take the full
    // one.
    const float shownCombo = asFloat(std::min(combo, kMostCounted));
    // Each unit of distance costs param hundredths, and rate is the floor. From 2 with a param of
    // 1, a distance of 100 leaves 1; at 200 nothing would be left, so a rate of 0.5 is returned
    // instead.
    const auto fallingWith = [&](float distance) {
        return std::max(rate, most - distance * asFloat(param) / 100);
    };

    switch (skill.damageCalc) {
    // The rate is in the base already.
    case kDamageCalc::Fixed:
    case kDamageCalc::Fellows:
    case kDamageCalc::TargetMaxHpPerFriendInState: return 1;

    case kDamageCalc::Combo: return rate * asFloat(combo);
    // A maximum below 1 means no cap: with 0, a combo of 30 counts in full, with 10 it counts as
    // 10.
    case kDamageCalc::ComboCapped: return rate * (most < 1 ? asFloat(combo) : std::min(asFloat(combo), most));
    // Here damageRateMax is the loss for each combo, not a ceiling: 3 less 10 times 0.1 gives 2.
    case kDamageCalc::RateFallsWithCombo: return rate - shownCombo * most;
    case kDamageCalc::SplitPerCombo: return shownCombo * rate;
    // The param is the start and the rate is the loss for each combo: 10 less 4 times 0.5 gives 8.
    // A result of practically zero is replaced by 0.1.
    case kDamageCalc::FallsWithCombo: {
        const float left =
            asFloat(param) - asFloat(std::min<int>(static_cast<int16_t>(combo), kMostCounted)) * rate;
        return std::abs(left) <= FLT_EPSILON ? 0.1f : left;
    }
    case kDamageCalc::ComboRamp: {
        // The ramp ends at param combos. With a rate of 1, a maximum of 3 and a param of 20, a
        // combo of 10 is half way and gives 2. A maximum of 0 turns the ramp into a plain count
        // times the rate.
        const int reached = std::min(param, combo);
        return most == 0 ? asFloat(reached) * rate
                         : rate + (most - rate) * gGetRateValue(false, reached, param) / 100;
    }

    case kDamageCalc::Turn: return rate * asFloat(std::max(battle_.turn.mTurnNumber, 1));
    case kDamageCalc::Wave: return rate * asFloat(std::max(DungeonData::sharedData().getNowRoundNumber(), 1));
    case kDamageCalc::EnemyActionCounts: return rate * asFloat(mGetEnemyUnitsActionCountTotal(battle_));
    case kDamageCalc::FriendsInState: return rate * asFloat(friendsWithState(param));
    case kDamageCalc::Random: return drawRate(rate, most);
    case kDamageCalc::FallsPerTarget:
        // The first target has a hitOrder of 1 and is not divided; with a param of 2 the third
        // gets a quarter.
        return param != 0 ? dividedRepeatedly(1, asFloat(param), option.hitOrder - 1) : 1;

    case kDamageCalc::NearCentre: {
        const float radius = skill.attackArea.areaTypeW;
        // A radius of 0 must leave here, because the next step divides by it.
        if (skill.attackArea.areaType != kAreaType::Circle || rate >= most || !target_ || radius == 0)
            return rate;
        // The centre gives the maximum and the rim gives the rate. With a radius of 100, a rate of
        // 1 and a maximum of 2, a distance of 25 gives 1.75.
        return rate + (radius - distanceTo(*target_, option.hitPosition)) / radius * (most - rate);
    }
    case kDamageCalc::FallsWithDistance:
        return target_ ? fallingWith(distanceTo(*target_, option.hitPosition)) : 1;
    case kDamageCalc::FallsWithGadgetDistance: {
        const ZynBattleData* gadget = getMoveGadgetBattleData(battle_);
        // The distance runs from the gadget to the target of the action, which is not taken from
        // target_.
        const ZynBattleData* aim = battle_.action.skillTarget;
        return gadget && aim ? fallingWith(distanceTo(*aim, gadget->body().viewPosition())) : 1;
    }
    case kDamageCalc::GadgetMoveDone: {
        const ZynBattleData* gadget = getMoveGadgetBattleData(battle_);
        if (!gadget) return 1;
        const float done =
            gGetRateValue(false, battle_.move.mMoveFrame, gadget->motion.getMovableTick_MoveGadget());
        return std::min(rate + (most - rate) * done / 100, most);
    }

    case kDamageCalc::Lenses:
    case kDamageCalc::Friends:
    case kDamageCalc::Targets:
    case kDamageCalc::MoveLeftAtLeast:
    case kDamageCalc::MaxHpSteps:
    case kDamageCalc::FallsPerEnemy:
    case kDamageCalc::ComboBeforeReset:
    case kDamageCalc::AllUnits:
    // A kind handled in factorByAttacker must also be listed here, or it ends in the default and
    // gives the bare rate. Without an attacker the factor is neutral.
    case kDamageCalc::PlusStatePower: return attacker_ ? factorByAttacker(*attacker_) : 1;
    default: return rate;
    }
}

float CalcDamage::factorByAttacker(ZynBattleData& attacker) const
{
    const BattleSkillData& skill = skillData();
    const float rate = skill.damageRate, most = skill.damageRateMax;
    const int param = skill.damageCalcParam;

    switch (skill.damageCalc) {
    case kDamageCalc::Lenses: {
        const size_t lenses = mGetFriendGadget_LensSoapBall(battle_, attacker.getSide()).size();
        // With no lens on the field, a positive param still grants the rate of one lens; otherwise
        // the factor is 1.
        return lenses > 0 ? asFloat(lenses) * rate : param <= 0 ? 1 : rate;
    }
    case kDamageCalc::Friends: return rate * asFloat(mGetFriendCoinFromTagetList(attacker));
    case kDamageCalc::Targets: return rate * asFloat(mGetAreaTargetNum(attacker, skill.attackArea));
    case kDamageCalc::AllUnits:
        return rate * asFloat(mGetFriendAndEnemyCoinFromTagetList(attacker, kTargetCondition::None));
    case kDamageCalc::MoveLeftAtLeast: {
        const float left = gGetRateValue(true, battle_.move.mMoveFrame, attacker.motion.getMovableTick());
        // In this kind damageRateMax is the lower bound, so a move that is nearly over cannot push
        // the factor below it.
        return std::max(gCalcReflectionKind(skill.damageCalcReflectionKind, rate, left / 100), most);
    }
    case kDamageCalc::MaxHpSteps:
        return asFloat(std::max<int64_t>(1, quotient(attacker.mGetMaxHp(), param))) * rate;
    case kDamageCalc::FallsPerEnemy:
        // damageRateMax is the divisor here, hence the test for 0. With a rate of 4, a divisor of
        // 2 and a param of 3, five enemies count as three, which makes two divisions and gives 1.
        if (most == 0) return 1;
        return dividedRepeatedly(
            rate, most, std::min(mGetEnemyCoinFromTagetList(attacker, kTargetCondition::None), param) - 1);
    case kDamageCalc::ComboBeforeReset:
        return attacker.isActiveState(kBattleState::ComboCountsDown)
                   ? rate
                   : rate * asFloat(std::max(1, battle_.action.mCountData.comboBeforeReset));
    case kDamageCalc::PlusStatePower:
        // The param names the state whose power is added to the rate, and damageRateMax caps the
        // sum.
        return std::min(rate + asFloat(attacker.states.power(kBattleState{param})), most);
    default: return rate;
    }
}

int CalcDamage::covers() const
{
    constexpr int kMostCovers = 1000;
    return attacker_ ? std::min(attacker_->mCoverCount, kMostCovers) : 0;
}

} // namespace Zyn
