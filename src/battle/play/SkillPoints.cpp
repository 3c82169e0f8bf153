#include "battle/play/SkillPoints.h"

#include "battle/Battle.h"
#include "battle/modes/Constraints.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/SkillGauge.h"
#include "battle/view/Stage.h"

#include <algorithm>

namespace Zyn {
namespace {

/// A state can widen or narrow the gauge: its power is the share of a full one.
int capBy(kBattleState state, const ZynBattleData* unit)
{
    const auto share = static_cast<float>(unit ? unit->states.power(state, 1) : 1);
    return toInteger<int>(share * SkillPoints::kFull);
}

} // namespace

void SkillPoints::restore(int points, int overMax)
{
    overMax_ = std::max(overMax, kFull);
    points_ = std::max(points, 0);
}

void SkillPoints::mAddSkillPoint(int amount, ZynBattleData* unit, Gain gain)
{
    if (globals().sDisableActiveSkill) return;
    const ZynBattleData* actor = battle_.actor();
    const bool reversed = !gain.keepSign && actor &&
                          actor->states.hasAny({kBattleState::GaugeReversed, kBattleState::GaugeReversed2});
    if (reversed) amount = -amount;
    if (!gain.skipConstraint) amount = battle_.constraints.mCheckSkillGaugeTypeConstraint(amount, unit);
    if (amount == 0) return;
    if (reversed && amount > 0 && actor->area.mGetActiveAreaState(kAreaState::NoGaugeGain)) return;

    const ZynBattleData* decider = nullptr;
    if (actor && (unit == actor || gain.useUnitRate)) decider = unit ? unit : actor;
    const int cap = capBy(kBattleState::WideGauge, decider);
    const int before = points_;
    if (amount < 0)
        spend(amount);
    else
        earn(amount, unit, cap);
    if (points_ != before) publish(points_ - before, cap);

    const bool rose = points_ > before;
    updateFieldConditionSkillRealTime(battle_);
    mCheckFieldConditionSkill_RealTime(battle_);
    mCheckGaugeSkill(battle_, rose);
    mCheckGaugeSkill_ActiveUnit(battle_);
}

void SkillPoints::mUseSkillPoint(int cost, bool useUnitRate)
{
    mAddSkillPoint(-cost, nullptr, {.useUnitRate = useUnitRate});
    battle_.stage.skillGauge().mClearCostBar();
}

void SkillPoints::mSetSkillPointDirect(int points, int overMax)
{
    const int before = points_;
    restore(points, overMax);
    publish(points_ - before, overMax_);
}

bool SkillPoints::mCheckSkillPointMax(const ZynBattleData* unit) const
{
    return points_ >= capBy(kBattleState::WideGauge, unit);
}

void SkillPoints::spend(int amount)
{
    points_ = std::clamp(points_ + amount, 0, overMax_);
    if (points_ <= kFull) overMax_ = kFull;
}

void SkillPoints::earn(int amount, const ZynBattleData* unit, int cap)
{
    const int narrowed = capBy(kBattleState::GaugeLimit, unit);
    const int limit = narrowed < kFull ? narrowed : std::max(cap, kFull);
    if (points_ < limit) points_ += std::min(amount, limit - points_);
    if (points_ > kFull) overMax_ = std::max(overMax_, cap);
}

void SkillPoints::publish(int change, int cap)
{
    DungeonData::sharedData().setSkillCount(points_);
    DungeonData::sharedData().setSkillCountOverMax(overMax_);
    battle_.stage.skillGauge().mAddCount(change, cap);
}

} // namespace Zyn
