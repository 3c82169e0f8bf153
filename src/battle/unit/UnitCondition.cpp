#include "battle/unit/UnitCondition.h"

#include "battle/kinds/Numbers.h"

namespace UnitCondition {

bool isDebuffCancelTarget(kBattleState state, float power)
{
    switch (state) {
    case kBattleState::AttackDown:
    case kBattleState::ReachDown:
    case kBattleState::CriticalChanceChange:
    case kBattleState::Poison:
    case kBattleState::DamageTakenUp:
    case kBattleState::Delayed:
    case kBattleState::DefenceDown:
    case kBattleState::Misses:
    case kBattleState::ReachDown2:
    case kBattleState::AttackDown3:
    case kBattleState::DefenceDown2:
    case kBattleState::ReachDown3:
    case kBattleState::Delayed2:
    case kBattleState::AttackLess:
    case kBattleState::Counters:
    case kBattleState::GaugeGainDown:
    case kBattleState::Frozen:
    case kBattleState::Bleeding:
    case kBattleState::Tormented:
    case kBattleState::PlainDamageTakenUp:
    case kBattleState::Infested:
    case kBattleState::Tormented2:
    case kBattleState::SmashRangeDown:
    case kBattleState::ReachDown5:
    case kBattleState::Brittle:
    case kBattleState::ForcedThroughWalls:
    case kBattleState::ForcedThroughWalls2:
    case kBattleState::GaugeGainDown2:
    case kBattleState::ReachDown7:
    case kBattleState::NoHealing:
    case kBattleState::CannotDelay:
    case kBattleState::ReachDown8:
    case kBattleState::Poison2:
    case kBattleState::AttackDown4:
    case kBattleState::ReachDown9:
    case kBattleState::PoisonAtActionEnd:
    case kBattleState::Confused2:
    case kBattleState::DefenceTimes: return true;
    // With a power, these are boons.
    case kBattleState::NoOneMore: return toInteger<uint32_t>(power) == 0;
    case kBattleState::BackTurned:
    case kBattleState::WeakPointChange:
    case kBattleState::WeakPointChange2:
    case kBattleState::ShellWeakPointChange:
    case kBattleState::BackTurned2: return toInteger(power) == 0;
    default: return false;
    }
}

bool isDebuffCancelSomeTarget(kBattleState state)
{
    return isOneOf(state, {kBattleState::AttackDown, kBattleState::AttackDown2, kBattleState::ReachDown,
                           kBattleState::Slow, kBattleState::Anchored, kBattleState::ReachDown5,
                           kBattleState::ReachDown8});
}

} // namespace UnitCondition
