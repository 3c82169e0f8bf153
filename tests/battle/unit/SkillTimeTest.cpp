#include "battle/unit/CharacterSkillInfo.h"

#include "tests/battle/BattleTest.h"

using namespace Zyn;
using namespace Zyn::TimeType;

namespace {

using SkillTimeTest = BattleTest;

BattleSkillData lasting(int timeType, int turns, int uses)
{
    BattleSkillData data;
    data.movementType = kMovementType::FromStart;
    data.timeType = timeType;
    data.timeParam = turns;
    data.useCount = uses;
    return data;
}

engine::Ref<CharacterSkillInfo> started(const BattleSkillData& data)
{
    return CharacterSkillInfo::create(&data, kSkillSlot::Command, 0);
}

/// How many turns pass until it ends; 0 when it outlasts nine.
int turnsToEnd(CharacterSkillInfo& skill)
{
    for (int turn = 1; turn <= 9; ++turn) {
        skill.mDecRemainTurn();
        if (skill.mCheckEnd()) return turn;
    }
    return 0;
}

TEST_F(SkillTimeTest, EachTimeTypeEndsByItsOwnCounter)
{
    using Counter = int SkillProgress::*;
    constexpr Counter kCounters[] = {&SkillProgress::remain,         &SkillProgress::useCounter,
                                     &SkillProgress::ownActions,     &SkillProgress::playerActions,
                                     &SkillProgress::anyActions,     &SkillProgress::liveCount,
                                     &SkillProgress::contactedCount, &SkillProgress::turnEndCount};
    const struct {
        int timeType;
        Counter ends;
        int startsAt;
        Counter alsoEnds = nullptr;
    } rows[] = {
        {kEndless, nullptr, 0},
        {kTurns, &SkillProgress::remain, 2},
        {kTurnsWithUses, &SkillProgress::remain, 2},
        {kUses, &SkillProgress::useCounter, 3},
        {kPlayerActions, &SkillProgress::playerActions, 3},
        {kOwnActions, &SkillProgress::ownActions, 3},
        {kUsesThisTurn, &SkillProgress::remain, 2},
        {kLiveCounts, &SkillProgress::liveCount, 3},
        {kEnemyContacts, &SkillProgress::contactedCount, 3},
        {kUsesThisAction, &SkillProgress::ownActions, 1},
        {kUsesDespiteGadgets, &SkillProgress::useCounter, 3},
        {kUsesWithinTurns, &SkillProgress::useCounter, 3, &SkillProgress::remain},
        {kOnceWithinPlayerActions, &SkillProgress::useCounter, 1, &SkillProgress::playerActions},
        {kTurnEnds, &SkillProgress::turnEndCount, 2},
        {kUsesThisTurnUnlessBound, &SkillProgress::remain, 2},
        {kAnyActions, &SkillProgress::anyActions, 3},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.timeType);
        const BattleSkillData data = lasting(row.timeType, 2, 3);
        if (row.ends) EXPECT_EQ((*started(data)).*row.ends, row.startsAt);
        for (Counter counter : kCounters) {
            const auto skill = started(data);
            (*skill).*counter = 0;
            EXPECT_EQ(skill->mCheckEnd(), counter == row.ends || (row.alsoEnds && counter == row.alsoEnds));
        }
    }
}

TEST_F(SkillTimeTest, TurnsCountOnlyAfterIncubationAndSeal)
{
    BattleSkillData data = lasting(kTurns, 2, 0);
    data.incubationTurn = 1;
    const auto skill = started(data);
    skill->mSetSuccessFlag();
    EXPECT_FALSE(skill->mCheckSuccess());
    skill->mSetSeal(3, 0, 0);
    EXPECT_EQ(turnsToEnd(*skill), 1 + 3 + 2);
    EXPECT_TRUE(skill->mCheckSuccess());
}

TEST_F(SkillTimeTest, ASkillOfNoTurnsLastsForItsFirstAction)
{
    const BattleSkillData data = lasting(kTurns, 0, 0);
    const auto skill = started(data);
    EXPECT_FALSE(skill->mCheckEnd());
    skill->mSetFirstActionEndFlag();
    EXPECT_TRUE(skill->mCheckEnd());
}

TEST_F(SkillTimeTest, ASkillLastsAsLongAsItsLongestLink)
{
    BattleSkillData data = lasting(kTurns, 1, 0);
    data.chainSkills = {lasting(kTurns, 4, 0), lasting(kTurns, 2, 0)};
    const auto skill = started(data);
    const auto twin = skill->copy();
    EXPECT_EQ(turnsToEnd(*skill), 4);
    EXPECT_EQ(twin->mGetRemainTurnMax(), 4) << "a copy counts by itself";
}

TEST_F(SkillTimeTest, StartedAgainWhileItRunsASkillRenewsItsLinks)
{
    BattleSkillData data = lasting(kEndless, 0, 0);
    data.chainSkills = {lasting(kUses, 0, 3), lasting(kTurns, 2, 0)};
    const auto skill = started(data);
    skill->linked.at(0)->useCounter = 1;
    skill->mSetMovement();
    EXPECT_EQ(skill->linked.size(), 2u);
    EXPECT_EQ(skill->linked.at(0)->useCounter, 3);
}

TEST_F(SkillTimeTest, ItsGadgetsKeepASkillGoing)
{
    own("hero", {.cell = {3, 4}});
    enemy("ogre", {.cell = {10, 20}});
    open();
    for (int timeType : {kUses, kUsesDespiteGadgets}) {
        const BattleSkillData data = lasting(timeType, 0, 0);
        const auto skill = started(data);
        skill->mAddLinkGadget(*skill, unit("ogre"));
        EXPECT_EQ(skill->mCheckEnd(), timeType == kUsesDespiteGadgets);
        skill->mDeleteLinkGadget(unit("ogre"));
        EXPECT_TRUE(skill->mCheckEnd());
    }
}

TEST_F(SkillTimeTest, AnEndCostsAUseUnlessItIsTakenBack)
{
    BattleSkillData data = lasting(kTurns, 1, 0);
    data.movementUseMax = 2;
    const auto skill = started(data);
    skill->mMovementEnd(true);
    EXPECT_EQ(skill->usesLeft, 2);
    for (int use = 0; use < 2; ++use) {
        EXPECT_TRUE(skill->mCheckMovementCondition());
        skill->mSetMovement();
        skill->mMovementEnd(false);
    }
    EXPECT_FALSE(skill->mCheckMovementCondition());
    skill->mAddMovementCount(5);
    EXPECT_EQ(skill->usesLeft, 2);
}

} // namespace
