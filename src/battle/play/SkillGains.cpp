#include "battle/play/SkillGains.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/flow/Units.h"
#include "battle/kinds/Sets.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/PartyChoice.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitStates.h"
#include "game/ui/bar/HeaderData.h"

#include <algorithm>

namespace Zyn {
namespace {

constexpr kEffectType kEffectsWithAmount[] = {kEffectType::GaugeGainByStates, kEffectType::GaugeGain,
                                              kEffectType::CommandGaugeCost,  kEffectType::GaugeGainByTarget,
                                              kEffectType::GaugeLoss,         kEffectType::GaugeCost,
                                              kEffectType::SetGauge};

/// In such a zone nothing may fill the gauge, which for a reversed gauge a loss would do.
bool isBlockedByZone(const ZynBattleData& unit, kEffectType effect)
{
    if (!unit.area.mGetActiveAreaState(kAreaState::NoGaugeGain)) return false;
    const bool reversed = unit.isActiveState(kBattleState::GaugeReversed);
    const bool reversedToo = unit.isActiveState(kBattleState::GaugeReversed2);
    switch (effect) {
    case kEffectType::CommandGaugeCost: return false;
    case kEffectType::GaugeLoss:
    case kEffectType::GaugeCost: return reversed || reversedToo;
    default: return !(reversed && reversedToo);
    }
}

template <class Test>
int64_t countOwnUnits(const Battle& battle, const Test& counts)
{
    return std::ranges::count_if(battle.field.sMyUnitsOnField, counts);
}

int64_t sCountMyUnitsWithState(const Battle& battle)
{
    return countOwnUnits(battle, [](const ZynBattleData* unit) {
        return unit->mSide == kBattleSideId::Own && unit->isActiveState(kBattleState::Indestructible);
    });
}

float byKills(const ZynBattleData* unit, const BattleSkillData& data)
{
    const float perKill = data.damageRate * asFloat(unit ? unit->damage.kills.actionEnd : 0);
    switch (data.damageCalcReflectionKind) {
    case Correction::kAdds: return perKill;
    case Correction::kMultiplies: return 1 + perKill;
    default: return data.damageRate;
    }
}

float bySpareCost(const BattleSkillData& data)
{
    const int spare = HeaderData::getData().getMaxCost() - DungeonData::sharedData().getDeckData().totalCost;
    if (spare < 0) return data.damageRate;
    const float amount = data.damageRate * asFloat(spare);
    return data.damageCalcParam > 0 ? std::min(amount, asFloat(data.damageCalcParam)) : amount;
}

float amountOf(Battle& battle, const ZynBattleData* unit, const BattleSkillData& data, const GaugeHit& hit)
{
    const float rate = data.damageRate;
    const int param = data.damageCalcParam;
    const auto per = [=](auto count) { return rate * asFloat(count); };
    switch (data.damageCalc) {
    case kDamageCalc::Kills:
    case kDamageCalc::TargetMaxHpPerKill: return byKills(unit, data);
    case kDamageCalc::Combo: return per(hit.combo);
    case kDamageCalc::Fellows:
        return per(countOwnUnits(battle, [=](auto* own) { return gCheckCharacterCategory(param, own); }));
    case kDamageCalc::Targets: return per(hit.children);
    case kDamageCalc::Newcomers: return per(hit.repopCount);
    case kDamageCalc::Wave: return per(std::max(DungeonData::sharedData().getNowRoundNumber(), 1));
    case kDamageCalc::FallenMembers:
        return per(gGetPartyMemberMax() - sCountMyUnitsWithState(battle) - gGetPartyMemberNum());
    case kDamageCalc::ShareOfGauge: return per(battle.points.points()) / SkillPoints::kStep;
    case kDamageCalc::GadgetsCapped: {
        const Units all = countedGadgets(battle);
        const int count =
            param != 0 ? getMatchCategoryGadgetNum(kCategory{param}, all) : static_cast<int>(all.size());
        return per(std::min(count, toInteger<int>(data.damageRateMax)));
    }
    case kDamageCalc::EnemyActionCounts: return per(mGetEnemyUnitsActionCountTotal(battle));
    case kDamageCalc::OwnLevel: return per(unit ? unit->card().level : 0);
    case kDamageCalc::SpareCost: return bySpareCost(data);
    case kDamageCalc::Charm: return unit && unit->record() ? per(unit->card().remainingCharm) : rate;
    case kDamageCalc::FriendsInState:
        return per(countOwnUnits(battle, [=](auto* own) { return own->isActiveState(kBattleState{param}); }));
    case kDamageCalc::BreakableGadgetsAtLeastOne: return per(countedGadgets(battle, true).size());
    default: return rate;
    }
}

} // namespace

bool addSkillPointIfPossible(kEffectType effect, ZynBattleData& unit, const BattleSkillData& data,
                             const GaugeHit& hit)
{
    constexpr int kMostSteps = 500;
    Battle& battle = unit.battle();
    SkillPoints& points = battle.points;
    SkillEffectPhaseData& phase = battle.queue.phase;
    const int steps = sCalcSkillGaugeValue(battle, &unit, data, hit);
    const auto gainFor = [&](ZynBattleData& gainer) {
        phase.mAddSkillGauge(
            sCorrectSkillGaugeByState(gainer, sCalcSkillGaugeValue(battle, &gainer, data, hit),
                                      mCheckBlockSkillStateHushfallActiveBody(battle), false));
    };

    switch (effect) {
    case kEffectType::GaugeGain: phase.mAddSkillGauge(steps); break;
    case kEffectType::GaugeGainByStates: gainFor(unit); break;
    case kEffectType::GaugeGainByTarget:
        if (hit.firstTarget) gainFor(*hit.firstTarget);
        break;
    case kEffectType::GaugeLoss: phase.mAddSkillGauge(-steps); break;
    case kEffectType::CommandGaugeCost:
    case kEffectType::GaugeCost:
        if (!battle.move.commandPaidByState &&
            !mCheckSkillGaugeUseCostZeroForceState(unit, effect == kEffectType::CommandGaugeCost, false))
            phase.mAddSkillGauge(-steps);
        break;
    case kEffectType::RestoreGauge:
        if (points.atLaunch != points.points())
            points.mSetSkillPointDirect(points.atLaunch, points.overMaxAtLaunch);
        break;
    case kEffectType::SetGauge: {
        const int value = std::clamp(steps, 0, kMostSteps) * SkillPoints::kStep;
        points.mSetSkillPointDirect(value, value);
        break;
    }
    default: return false;
    }
    return true;
}

int sCalcSkillGaugeValue(Battle& battle, const ZynBattleData* unit, const BattleSkillData& data,
                         const GaugeHit& hit)
{
    if (!isOneOf(data.effectType, kEffectsWithAmount) || (unit && isBlockedByZone(*unit, data.effectType)))
        return 0;
    return toInteger<int>(amountOf(battle, unit, data, hit));
}

} // namespace Zyn
