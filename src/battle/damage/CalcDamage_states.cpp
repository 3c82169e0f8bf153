// What a state adds to its holder's attack when its worth depends on the moment.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/input/Aim.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "game/ui/bar/HeaderData.h"

#include <algorithm>

namespace Zyn {
namespace {

// It goes by the enemy list of the field, whichever side the attacker is on.
size_t enemySkillCount(const Battle& battle)
{
    size_t count = 0;
    for (const ZynBattleData* enemy : battle.field.sEnemyUnitsOnField)
        count += enemy->skills.all().size();
    return count;
}

/// What a state counts of whoever gave it.
int64_t countedOf(const ZynBattleData& giver, kBattleState state)
{
    // Only whole steps count: 8999 max HP makes 2 steps of 3000. The default serves
    // AttackUpPerGiverCharm, so another state sent through boostByGivers needs its own case or it
    // will count charm.
    switch (state) {
    case kBattleState::AttackUpPerGiverMaxHp: return giver.mGetMaxHp() / 3000;
    case kBattleState::AttackUpPerGiverAttack: return giver.mGetAttack() / 2000;
    case kBattleState::AttackUpPerAbilityLevel: return giver.card().abilitySlotTotalLevel;
    default: return giver.card().remainingCharm;
    }
}

} // namespace

double CalcDamage::situationalBoost(const StateData& state, const CalcDamageOption& option) const
{
    // An attacker must be set before this is called, since the pointer is followed at once.
    const ZynBattleData& unit = *attacker_;
    const DungeonData::CardInfo& card = unit.card();
    // The two helpers take their worth from different places. This one asks for the attacker's
    // coefficient by state id, while per uses the power of the very state passed in and heeds the
    // time stop through counted.
    const auto plain = [&] { return asDouble(getDamageCalculateCoeff(attacker_, state.id(), true, false)); };
    const auto per = [&](auto count) { return counted(state, asDouble(count)); };
    // Supporters and units without a record get nothing from the chip states.
    const bool hasChips = unit.record() && !unit.mIsSupporter;
    const double hpShare = asDouble(unit.mGetCurrentHp()) / asDouble(unit.mGetMaxHp());

    switch (state.id()) {
    case kBattleState::AttackUpPerKnife: return per(GetGadgetKnifeNum(countedGadgets(battle_)));
    case kBattleState::AttackUpPerBottle: return per(GetGadgetPoisonBottleNum(countedGadgets(battle_)));
    case kBattleState::AttackUpPerClone:
        // The clone number alone is not enough; the matching state must be active as well, or the
        // boost is 0.
        return unit.isActiveState(kBattleState::Clones) ? plain() * unit.mUnitCloneNumber : 0;
    case kBattleState::AttackUpPerClone2:
        return unit.isActiveState(kBattleState::Clones2) ? plain() * unit.mUnitCloneNumber : 0;
    case kBattleState::AttackUpPerLastMarkedTarget: return plain() * unit.mLastTurnStartTargetCount;
    case kBattleState::AttackUpPerMarkedTarget: return plain() * unit.mTurnStartTargetCount;
    // The combo stops counting at kMostCounted, so a longer chain adds nothing more.
    case kBattleState::AttackUpPerCombo: return plain() * std::min(option.comboCount, kMostCounted);
    case kBattleState::AttackUpPerPullStep:
        return plain() * battle_.aim.getArrowPullRateAboveTimeStep(kActionType::MoveStartByLongPull);
    // A count of one gives the state's power once, and only for a hit from behind.
    case kBattleState::BackAttackUp: return option.isBackAttack ? per(1) : 0;

    case kBattleState::AttackUpPerOpponent:
        return per(mGetFieldUnitsSameForcesCount(battle_, opposite(unit.getSide()), 0));
    case kBattleState::AttackUpPerHarrowgate: return per(friendsOfGroup(2));
    case kBattleState::AttackUpPerLumenUser: return per(friendsOfGroup(3));
    case kBattleState::AttackUpPerGangMember: return per(friendsOfGroup(4));
    case kBattleState::AttackUpPerEnemySkill: return per(enemySkillCount(battle_));
    case kBattleState::AttackUpPerGauge: return per(gaugePercent(false));
    // A gauge above 100 percent would make the count negative and turn the boost into a loss, so
    // it stops at 0.
    case kBattleState::AttackUpPerEmptyGauge: return per(std::max(100 - gaugePercent(false), 0));

    case kBattleState::AttackUpPerTeamHp:
        return per(gGetRateValue(false, mGetAttackSideAllHp(), mGetAttackSideAllMaxHp()));
    // HP states count in percent: 30 of 120 HP is a share of 0.25, so 75 steps are missing and 25
    // are left for the case below.
    case kBattleState::AttackUpPerMissingHp: return per(toInteger(static_cast<float>(1 - hpShare) * 100));
    case kBattleState::AttackUpPerHp: return per(toInteger(static_cast<float>(hpShare) * 100));
    case kBattleState::AttackUpPerMaxHp:
    // The same 10000 max HP counts 5 here and 2 in the case below.
    case kBattleState::AttackUpPerMaxHp2: return per(unit.mGetMaxHp() / 2000);
    case kBattleState::AttackUpPerMaxHp3: return per(unit.mGetMaxHp() / 5000);
    case kBattleState::AttackUpPerAttack: return per(unit.mGetAttack() / 2000);

    case kBattleState::AttackUpPerUsableChip: return hasChips ? per(unit.mGetUsableSoulChipNum()) : 0;
    case kBattleState::AttackUpPerUsedChip: return hasChips ? per(unit.mGetUsedSoulChipNum()) : 0;
    case kBattleState::AttackUpPerCharm: return per(card.remainingCharm);
    case kBattleState::AttackUpPerSpentCharm: return per(card.charm - card.remainingCharm);
    case kBattleState::AttackUpPerCharmStep:
        // The size of a step is not in this state; it is the power of the CharmStep state that the
        // unit holds.
        return per(quotient(card.charm - card.remainingCharm,
                            toInteger<int>(unit.states.power(kBattleState::CharmStep))));
    case kBattleState::AttackUpPerLevel: return per(card.level);
    case kBattleState::AttackUpPerMissingMoney: {
        const float missing =
            gGetRateValue(true, HeaderData::getData().getMoney(), HeaderData::MAX_MONEY_FOR_SKILL);
        // The minimum applies to the finished boost, not to the percentage, so even a full purse
        // leaves this much.
        return std::max<double>(HeaderData::MIN_MONEY_RATE_FOR_SKILL, per(missing));
    }
    case kBattleState::AttackUpPerSpareCost: {
        const int spare =
            HeaderData::getData().getMaxCost() - DungeonData::sharedData().getDeckData().totalCost;
        // The state's power is the cost of one step here, not a worth. A spare cost of 10 with a
        // step of 2 makes 5 steps and a boost of 1.0. A power of 0 is taken as a step of 1 to keep
        // the divisor valid.
        const int step = toInteger<int>(state.mGetTotalPower());
        return quotient(spare, step != 0 ? step : 1) * 0.2;
    }

    case kBattleState::AttackUpPerGiverMaxHp:
    case kBattleState::AttackUpPerGiverAttack:
    case kBattleState::AttackUpPerAbilityLevel:
    case kBattleState::AttackUpPerGiverCharm: return boostByGivers(state);
    default: return plain();
    }
}

double CalcDamage::counted(const StateData& state, double count) const
{
    // While time is stopped the power comes from powerInTimeStop in place of the total; either is
    // then multiplied, so 0.5 with a count of 4 gives 2.
    return (timeStop_ ? powerInTimeStop(state, true) : state.mGetTotalPower()) * count;
}

/// The states that go by a value of whoever gave them.
double CalcDamage::boostByGivers(const StateData& state) const
{
    // These two states are worth nothing to an attacker without a record; those that go by the
    // giver's max HP or attack skip this test.
    if (isOneOf(state.id(), {kBattleState::AttackUpPerAbilityLevel, kBattleState::AttackUpPerGiverCharm}) &&
        !attacker_->record())
        return 0;
    double sum = 0;
    for (const StateData::Source& source : state.sources) {
        const ZynBattleData* giver = source.giver;
        // A source may have no giver and then adds nothing. During a time stop only what the
        // attacker gave itself counts.
        if (!giver || (timeStop_ && giver != attacker_)) continue;
        // Each source is weighed by its own giver. Powers of 0.1 and 0.2 from givers with 6000 and
        // 9000 max HP add 0.2 and 0.6, which makes 0.8.
        sum += source.power * asDouble(countedOf(*giver, state.id()));
    }
    return sum;
}

} // namespace Zyn
