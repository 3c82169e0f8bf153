#include "battle/triggers/ActionEnd.h"

#include "battle/store/BattleDeckData.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitSkills.h"
#include "tests/battle/triggers/TriggerTest.h"

using namespace Zyn;

namespace {

using ActionEndTest = TriggerTest;

TEST_F(ActionEndTest, WhatFiresAtTheFirstStop)
{
    expectAt(
        [&] {
            skillAction_MoveStop(battle());
            mBeforeActionEndProcessCheckSkill(battle());
        },
        {{"its own stop", kActionType::MoveStop, 0, 0, 1},
         {"not another's", kActionType::MoveStop, 0, 0, 0, actor("friend")},
         {"repeated", kActionType::BeforeActionEndRepeated, 3, 0, 3},
         {"at least once", kActionType::BeforeActionEndRepeated, 0, 0, 1},
         {"healthy", kActionType::BeforeActionEndHpAtMost, 50, 0, 0, damage("hero", 499)},
         {"booked damage counts", kActionType::BeforeActionEndHpAtMost, 50, 0, 1, damage("hero", 500)},
         {"without a smash", kActionType::BeforeActionEndWithoutSmash, 0, 0, 1},
         {"after a tap", kActionType::BeforeActionEndWithoutSmash, 0, 0, 0,
          [&] { battle().move.tapUsed = true; }},
         {"below its combo", kActionType::BeforeActionEndFromComboRepeated, 5, 2, 0, combo(4)},
         {"from its combo", kActionType::BeforeActionEndFromComboRepeated, 5, 2, 2, combo(5)},
         {"up to its combo", kActionType::BeforeActionEndUpToCombo, 5, 0, 1, combo(5)},
         {"in a state", kActionType::BeforeActionEndInState, kMarkNumber, 0, 1, state("hero", kMark)},
         {"one for a later stop", kActionType::LaterStop, 1, 0, 0}});
}

TEST_F(ActionEndTest, ALaterStopFiresOnlyItsOwnSkills)
{
    start();
    learn("hero", skillOf(kActionType::LaterStop, 1));
    give("friend", kBattleState::BeforeActionEndSkill, "{}");
    acts("hero");
    for (int launch = 0; launch < 2; ++launch) {
        for (const char* user : {"friend", "hero"}) {
            forgetLog();
            EXPECT_EQ(queuedDuring([&] { mBeforeActionEndProcessCheckSkill(battle()); }), 1);
            EXPECT_TRUE(logged({std::string("queue ") + user}));
        }
        EXPECT_EQ(queuedDuring([&] { mBeforeActionEndProcessCheckSkill(battle()); }), 0);
        battle().action.allowStopAgain();
    }
}

TEST_F(ActionEndTest, WhatFiresAtAnActionsEnd)
{
    const auto smashed = [&] { unit("hero").mSmashSkillMark = true; };
    const auto markFor = [&](int turns) {
        return [=, this] { unit("hero").states.mSetState(kMark, {.turns = turns}); };
    };
    const auto thirdTurn = [&] { battle().turn.mTurnNumber = 3; };
    expectAt(
        [&] {
            for (int frame = 0; frame < 2; ++frame) {
                mActionEndSkillFirstCheckProcess(battle());
                mActionEndSkillBeforeProcess(battle());
                mActionEndSkillAfterProcess(battle());
            }
        },
        {{"its own, once", kActionType::ActionEnd, 0, 0, 1},
         {"not a friend's", kActionType::ActionEnd, 0, 0, 0, actor("friend")},
         {"without a smash", kActionType::ActionEndWithoutSmash, 0, 0, 1},
         {"not with one", kActionType::ActionEndWithoutSmash, 0, 0, 0, smashed},
         {"with one", kActionType::ActionEndAfterSmash, 0, 0, 1, smashed},
         {"within its turns", kActionType::ActionEndWithinTurns, 3, 0, 1, thirdTurn},
         {"after them", kActionType::ActionEndWithinTurns, 2, 0, 0, thirdTurn},
         {"for ever", kActionType::AfterActionWithinTurns, 0, 0, 1, thirdTurn},
         {"any kill", kActionType::ActionEndAfterKill, 0, 0, 1, damage("friend", 1000, "hero")},
         {"a friend is no enemy", kActionType::AfterActionEnemyKill, 0, 0, 0, damage("friend", 1000, "hero")},
         {"an enemy", kActionType::AfterActionEnemyKill, 0, 0, 1, damage("ogre", 1000, "hero")},
         {"no kill", kActionType::AfterActionWithoutKill, 0, 0, 1},
         {"but a kill", kActionType::AfterActionWithoutKill, 0, 0, 0, damage("ogre", 1000, "hero")},
         {"an enemy is left", kActionType::AfterActionAllEnemiesDead, 0, 0, 0, damage("ogre", 1000, "hero")},
         {"no reserve", kActionType::ActionEndFromPlaceWithReserve, 1, 0, 0},
         {"on the other side", kActionType::ActionEndOnSide, 2, 0, 0},
         {"an opponent's combo", kActionType::OpponentActionEndFromCombo, 3, 0, 1, combo(3), "ogre"},
         {"not a friend's", kActionType::OpponentActionEndFromCombo, 3, 0, 0, combo(3), "friend"},
         {"a short one", kActionType::FirstCheckOpponentUpToCombo, 3, 0, 1, combo(3), "ogre"},
         {"its count", kActionType::ActionCountReached, 8, 0, 1, [] {}, "ogre"},
         {"an own unit has none", kActionType::ActionCountReached, 1, 0, 0},
         {"its side's, repeated", kActionType::SideActionEnd, 1, 4, 4, actor("friend")},
         {"a friend's", kActionType::FriendActionEndWithUses, 0, 0, 1, actor("friend")},
         {"not its own", kActionType::FriendActionEndWithUses, 0, 0, 0},
         {"a state with two turns", kActionType::SideActionEndInState, 20000 + kMarkNumber, 2, 2, markFor(2)},
         {"not with three", kActionType::SideActionEndInState, 20000 + kMarkNumber, 2, 0, markFor(3)},
         {"another's, repeated", kActionType::OthersActionEnd, 2, 3, 3, actor("ogre")},
         {"somebody dies", kActionType::AnyActionEndDyingAtLeast, 1, 0, 1, damage("friend", 1000)},
         {"nobody does", kActionType::AnyActionEndDyingAtLeast, 1, 0, 0}});
}

TEST_F(ActionEndTest, NoExtraActionIsGivenInVain)
{
    using enum kActionType;
    for (const auto& [kind, gives] : {std::pair{FirstCheckWithoutSmash, kBattleState::OneMoreWithoutSmash},
                                      {ActionEndWithoutSmash, kBattleState::OneMoreWithoutSmash},
                                      {ActionEndAfterSmash, kBattleState::OneMoreAfterSmash}}) {
        for (const std::string hindrance : {"", "its state is barred", "it can't move"}) {
            start();
            learn("hero", skillOf(kind, 0, 0,
                                  fill(R"(, "add_state_list": [{"add_state_id": %d, "add_state_turn": 1}])",
                                       {numberOf(gives)})));
            if (hindrance == "its state is barred")
                give("hero", kBattleState::BlocksState, {}, static_cast<float>(numberOf(gives)));
            if (hindrance == "it can't move") learn("hero", R"({"movement_type": 4, "move_disabled": true})");
            acts("hero");
            unit("hero").mSmashSkillMark = kind == ActionEndAfterSmash;
            EXPECT_EQ(queuedDuring([&] {
                          mActionEndSkillFirstCheckProcess(battle());
                          mActionEndSkillBeforeProcess(battle());
                      }),
                      hindrance.empty())
                << numberOf(kind) << " " << hindrance;
        }
    }
}

TEST_F(ActionEndTest, AChargeIsLostWithTheCharmThatTurnsSomebody)
{
    for (const bool turnsSomebody : {false, true}) {
        start();
        learn("hero", skillOf(kActionType::AnyActionEndInOwnState, numberOf(kBattleState::ActionEndCharge)));
        give("hero", kBattleState::ActionEndCharge);
        give("hero", kBattleState::ChargeLostWithCharm);
        acts("hero");
        if (turnsSomebody)
            unit("ogre").states.mResultStates.emplace_back(
                kBattleState::ChangedSides, StateData::Source{.turns = 1, .giver = &unit("hero")});
        EXPECT_EQ(queuedDuring([&] { mActionEndSkillAfterProcess(battle()); }), !turnsSomebody);
        EXPECT_EQ(unit("hero").isActiveState(kBattleState::ActionEndCharge), !turnsSomebody);
    }
}

TEST_F(ActionEndTest, WhoHasTappedDoesNotFireWhatNeedsNoTap)
{
    const struct {
        const char* actor;
        bool MoveMoment::*tap;
        int fires;
    } kCases[] = {{"hero", nullptr, 1},
                  {"hero", &MoveMoment::tapUsed, 0},
                  {"ogre", nullptr, 1},
                  {"ogre", &MoveMoment::commandSkillUsed, 0}};
    for (const auto& each : kCases) {
        start();
        learn(each.actor,
              skillOf(kActionType::ActionEndWithoutTap, 0, 0, R"(, "time_type": 3, "use_count": 1)"));
        acts(each.actor);
        if (each.tap) battle().move.*each.tap = true;
        EXPECT_EQ(queuedDuring([&] { mActionEndSkillBeforeProcess(battle()); }), each.fires) << each.actor;
    }
}

TEST_F(ActionEndTest, AKillCountFiresOnlyWhenItIsCrossed)
{
    for (const auto& [before, fires] : {std::pair{2, 0}, {3, 1}, {4, 2}, {5, 1}, {6, 0}}) {
        start();
        for (int goal : {5, 6}) // both go by one count
            learn("hero", skillOf(kActionType::AfterActionKillsReached, goal, 0, R"(, "no_target": true)"));
        acts("hero");
        unit("hero").mUnitData->countedKills = before;
        hurt("ogre", 1000, "hero");
        hurt("imp", 1000, "hero");
        EXPECT_EQ(queuedDuring([&] { mActionEndSkillAfterProcess(battle()); }), fires);
        EXPECT_EQ(unit("hero").mUnitData->countedKills, before + 2);
    }
}

TEST_F(ActionEndTest, WhatFiresOnceTheDamageIsTaken)
{
    const auto evaded = [&](const char* by) {
        return [=, this] {
            acts(by);
            battle().action.evasions = 3;
        };
    };
    expectAt(
        [&] {
            mSetActionEndStatusUpdateAfterSkill(battle());
            setActionEndDamageStateSkill(battle());
            mActionEndOrderTableEndSkillCheck(battle());
        },
        {{"no back attack", kActionType::OwnStatusWithoutBackAttack, 0, 0, 1},
         {"a back attack", kActionType::OwnStatusAfterBackAttack, 0, 0, 1,
          [&] { unit("hero").mBackAttackActionFlagTurn = true; }},
         {"hurt by an opponent", kActionType::AnyStatusHurtByOpponent, 0, 0, 1, damage("ogre", 1, "hero"),
          "ogre"},
         {"unhurt", kActionType::ActionEndUnhurt, 0, 0, 1},
         {"hurt", kActionType::ActionEndUnhurt, 0, 0, 0, damage("hero", 1)},
         {"each evasion", kActionType::ActionEndPerEvasion, 0, 0, 3, evaded("ogre")},
         {"any evasion", kActionType::ActionEndAfterEvasion, 0, 0, 1, evaded("ogre")},
         {"not on its side's turn", kActionType::ActionEndAfterEvasion, 0, 0, 0, evaded("friend")},
         {"the order's end as the actor", kActionType::OrderEndAsActor, 0, 0, 0, actor("friend")},
         {"the order's end of its side", kActionType::OrderEndOfSide, 0, 0, 1, actor("friend")}});
}

TEST_F(ActionEndTest, EvasionsOfAnEarlierActionAreForgotten)
{
    start();
    give("ogre", kBattleState::Dodges, {}, 100);
    learn("ogre", skillOf(kActionType::ActionEndPerEvasion));
    launch("hero", "ogre");
    untilPlayersTurn();
    acts("imp");
    EXPECT_EQ(queuedDuring([&] { setActionEndDamageStateSkill(battle()); }), 0);
}

TEST_F(ActionEndTest, NoVictorySkillFiresInTheLastWave)
{
    const auto won = [&] { battle().wave.mWaveWon = true; };
    const auto check = [&] { mBattleEndSkillCheck(battle()); };
    expectAt(check, {{"the last wave", kActionType::WaveWon, 0, 0, 0, won}});
    nextWave();
    enemy("king", {.cell = {10, 20}});
    expectAt(check, {{"won", kActionType::WaveWon, 0, 0, 1, won},
                     {"not won", kActionType::WaveWon, 0, 0, 0},
                     {"in time", kActionType::WaveWonWithinTurns, 1, 0, 1, won},
                     {"too late", kActionType::WaveWonWithinTurns, 0, 0, 0, won}});
}

TEST_F(ActionEndTest, AStatesSkillIsPlayedByItsGiverAtItsHolder)
{
    for (const auto& [wanted, fires] : {std::pair{5000, 1000}, {2, 2}}) {
        start();
        const int id = skill(skillOf(kActionType::StateSkillRepeated, wanted));
        unit("ogre").states.mSetState(
            kBattleState::AfterActionSkill,
            {.turns = -1, .giver = &unit("hero"), .skillData = gAddBattleSkillData(id)});
        const auto afterAction = [&] {
            mSetActionStateSkill(battle(), kBattleState::AfterActionSkill, false, true, false, false);
        };
        ASSERT_EQ(queuedDuring(afterAction), fires);
    }
    EXPECT_EQ(lastRecord().attackData, &unit("hero"));
    EXPECT_EQ(lastRecord().attackPos, unit("ogre").body().viewPosition());
    EXPECT_EQ(lastRecord().targetInfoList.at(0).data, &unit("ogre"));
}

TEST_F(ActionEndTest, AStatesSkillOutlastsItsGiverUnlessItIsTiedToIt)
{
    const std::pair<kBattleState, kActionType> kStates[] = {
        {kBattleState::BeforeActionEndSkill, kActionType::Always},
        {kBattleState::ActionEndSkill, kActionType::Always},
        {kBattleState::AfterActionSkill, kActionType::Always},
        {kBattleState::ForcesNextTurn, kActionType::Always},
        {kBattleState::DeathSkill, kActionType::Death},
        {kBattleState::TurnStartSkill, kActionType::StateAtTurnStart}};
    for (const auto& [state, kind] : kStates) {
        for (int cancelMask : {0, CancelOn::kGiverLeaves}) {
            start();
            const int id = skill(skillOf(kind, 0, 0, R"(, "no_target": true)"));
            unit("ogre").states.mSetState(state, {.turns = 9,
                                                  .giver = &unit("imp"),
                                                  .skillData = gAddBattleSkillData(id),
                                                  .cancelMask = cancelMask});
            unit("ogre").skills.mSetActionCountNotEffect(1);
            hurt("imp", 1000, "ogre");
            pass("hero"); // and the ogre acts
            pass("friend");
            hurt("ogre", 1000, "hero");
            pass("hero");
            EXPECT_EQ(timesLogged(fill("play ogre %d", {id})) > 0, cancelMask == 0) << numberOf(state);
        }
    }
}

TEST_F(ActionEndTest, AnActionCountsOnceWhateverPlaysAtItsEnd)
{
    start();
    for (kBattleState state : {kBattleState::HurtAtActionEnd, kBattleState::OpenToAllElements2})
        unit("ogre").states.mSetState(state, {.turns = 5, .giver = &unit("hero"), .power = 0.1f});
    learn("friend", skillOf(kActionType::OrderEndOfSide));
    give("hero", kBattleState::NoOneMoreForKill);
    hurt("imp", 1000, "hero");
    forgetLog();
    pass("hero");
    EXPECT_TRUE(logged({"hit ogre", "death imp", "play friend"}));
    EXPECT_EQ(timesLogged("hit ogre"), 1);
    EXPECT_EQ(unit("ogre").states.mGetActiveState(kBattleState::OpenToAllElements2)->mGetTurnMax(), 4);
}

TEST_F(ActionEndTest, APossessionEndsWithItsAction)
{
    start();
    give("hero", kBattleState::PossessionEnds, "{}");
    give("hero", kBattleState::RevivesPossessed);
    acts("hero");
    EXPECT_EQ(queuedDuring([&] { mActionEndSkillBeforeProcess(battle()); }), 1);
    EXPECT_FALSE(unit("hero").states.hasAny({kBattleState::RevivesPossessed, kBattleState::PossessionEnds}));
}

} // namespace
