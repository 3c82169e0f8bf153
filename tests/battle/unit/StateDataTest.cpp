#include "battle/unit/StateData.h"

#include <gtest/gtest.h>

using namespace Zyn;
using enum kBattleState;

namespace {

StateData withPowers(kBattleState id, std::initializer_list<float> powers)
{
    StateData state(id);
    for (float power : powers)
        state.mAddSource({.power = power});
    return state;
}

StateData withTurns(kBattleState id, std::initializer_list<int> turns)
{
    StateData state(id);
    for (int left : turns)
        state.mAddSource({.turns = left});
    return state;
}

TEST(StateData, PowersAreSummedOrMultipliedAsTheRowSays)
{
    EXPECT_EQ(withPowers(AttackUp, {1.25f, 1.5f}).mGetTotalPower(), 2.75);
    EXPECT_EQ(withPowers(AttackTimes, {1.25f, 1.5f}).mGetTotalPower(), 1.875);
    EXPECT_EQ(withPowers(SmashRangeTimes, {0.25f, 0.5f}).mGetTotalPower(), 1.875);
}

TEST(StateData, WithoutASourceOfTheUnitThePowerChangesNothing)
{
    EXPECT_EQ(withPowers(AttackTimes, {2}).mGetStatePowerFromSingleUnit(nullptr), 1);
    EXPECT_EQ(withPowers(AttackTimes, {2}).mGetStatePowerFromSingleUnit(nullptr, true), 0);
    EXPECT_EQ(withPowers(AttackFixed, {2}).mGetStatePowerFromSingleUnit(nullptr, true), -1);
}

TEST(StateData, TheLongestTurnsAreSoughtUpToAnEndlessSource)
{
    EXPECT_EQ(withTurns(Poison, {3, -1, 5}).mGetTurnMax(), 3);
    EXPECT_EQ(withTurns(Poison, {-1, 5}).mGetTurnMax(), -1);
    EXPECT_EQ(withTurns(Poison, {-1, 5, 2}).mGetTurnMin(), 2);
}

TEST(StateData, AUseCostsEverySourceATurnUnlessTheyAreSpentOneByOne)
{
    StateData all = withTurns(FreeCommand, {0, 2, 2}), single = withTurns(FreeCommandsOneByOne, {0, 2, 2});
    all.mDecTurn();
    single.mDecTurn();
    EXPECT_EQ(all.mGetTurnMax(), 1);
    EXPECT_EQ(single.sources[1].turns, 1);
    EXPECT_EQ(single.sources[2].turns, 2);
}

TEST(StateData, AStateThatGoesToAndFroDoesNotGrowWithoutEnd)
{
    StateData here(Poison, {.overlap = true}), there = here;
    for (int i = 0; i < 20; ++i) {
        there.mCopySource(here);
        here.mCopySource(there);
    }
    EXPECT_EQ(here.sources.size(), 1000u);
}

TEST(StateData, ANumberWithoutARowIsTheFirstState)
{
    for (int number : {-5, 0, 3, 563, 699})
        EXPECT_EQ(StateData(kBattleState{number}).id(), Stunned) << number;
}

TEST(AreaStateData, PercentagesAreTakenOffTogetherOrOneAfterAnother)
{
    AreaStateData together{.calcType = AreaStateData::Subtract}, inTurn{.calcType = AreaStateData::Multiply};
    for (float percent : {20, 30}) {
        together.mAddSource({.power = percent});
        inTurn.mAddSource({.power = percent});
    }
    EXPECT_FLOAT_EQ(together.mGetTotalPower(), 0.5f);
    EXPECT_FLOAT_EQ(inTurn.mGetTotalPower(), 0.56f);
}

} // namespace
