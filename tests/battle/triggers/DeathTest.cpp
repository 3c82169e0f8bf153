#include "battle/triggers/Death.h"

#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/UnitSkills.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

constexpr const char* kHalfLife =
    R"({"action_type": 37, "effect_type": 3, "damage_calc": 13, "damage_rate": 0.5,
                                      "attack_area": {"area_type": 6}})";

class DeathTest : public BattleTest {
protected:
    /// The hero's action ends with these beaten.
    void endActionWithout(std::initializer_list<const char*> beaten)
    {
        launch("hero", unit("hero").position() + engine::Point{0, 1});
        unit("hero").body().stop();
        until(kStepActionEnd);
        for (const char* name : beaten)
            hurt(name, unit(name).mGetCurrentHp(), name == std::string("ogre") ? "hero" : "ogre");
        untilPlayersTurn();
    }
    /// How often a skill of the unit was queued.
    int queuedBy(const std::string& name) { return timesLogged("queue " + name); }
};

TEST_F(DeathTest, AFallenUnitLeavesTheFieldAndFillsTheGauge)
{
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    endActionWithout({"friend"});
    EXPECT_FALSE(unit("friend").isOnField());
    EXPECT_EQ(battle().points.points(), 200);
    EXPECT_EQ(battle().turn.mTurnNumber, 2) << "its entry has gone with it";
}

TEST_F(DeathTest, TheFirstRevivalStateIsSpentAndNoOther)
{
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    give("friend", kBattleState::ReviveOnce, kHalfLife);
    give("friend", kBattleState::RevivesFirst, kHalfLife);
    hurt("friend", 1000, "ogre");
    EXPECT_TRUE(mSetActionEndDeathSkill(battle()));
    EXPECT_TRUE(logged({"queue friend", "lose friend " + word(kBattleState::RevivesFirst), "play friend"}));
    EXPECT_TRUE(unit("friend").isActiveState(kBattleState::ReviveOnce));
}

TEST_F(DeathTest, WhoAnswersADeath)
{
    const struct {
        const char* name;
        const char* holder;
        std::string skill;
        const char* beaten;
        int fires;
    } kCases[] = {
        {"last words", "friend", R"({"action_type": 37})", "friend", 1},
        {"last words only after a plain blow", "friend", R"({"action_type": 37, "action_type_param": 1})",
         "friend", 0},
        {"a final death", "friend", R"({"action_type": 154})", "friend", 1},
        {"a friend's final death", "hero", R"({"action_type": 321})", "friend", 1},
        {"not an enemy's", "hero", R"({"action_type": 321})", "ogre", 0},
        {"the death of one character", "hero", R"({"action_type": 150, "action_type_param": 2})", "friend",
         1},
        {"not of another", "hero", R"({"action_type": 150, "action_type_param": 7})", "friend", 0},
        {"mourning", "hero", R"({"action_type": 63})", "friend", 1},
        {"an enemy's death", "friend", R"({"action_type": 108})", "ogre", 1},
        {"an enemy's death in its own action", "friend", R"({"action_type": 128})", "ogre", 0},
        {"a kill", "hero", R"({"action_type": 44, "no_target": true})", "ogre", 1},
        {"not another's kill", "friend", R"({"action_type": 44, "no_target": true})", "ogre", 0},
        {"reviving a friend", "hero", R"({"action_type": 216, "action_type_param": 50})", "friend", 1},
        {"not when too weak", "hero", R"({"action_type": 216, "action_type_param": 101})", "friend", 0},
    };
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    enemy("imp", {.cell = {3, 20}});
    for (const auto& each : kCases) {
        start();
        learn(each.holder, each.skill);
        endActionWithout({each.beaten});
        EXPECT_EQ(queuedBy(each.holder), each.fires) << each.name;
    }
}

TEST_F(DeathTest, LastWordsThatStartWithTheDeathAreSpokenOnce)
{
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    learn("friend", R"({"movement_type": 2, "action_type": 37, "attack_area": {"target_side": 4}})");
    endActionWithout({"friend"});
    EXPECT_EQ(timesLogged("play friend"), 1);
}

TEST_F(DeathTest, ACountedSkillFiresForEachEnemyThatFellAsLongAsItsUsesLast)
{
    own("hero", {.cell = {3, 4}});
    for (const char* name : {"ogre", "imp", "bat", "last"})
        enemy(name, {.cell = {name[0] % 20, 20}});
    for (const auto& [uses, fires] : {std::pair{2, 2}, {5, 3}}) {
        start();
        learn("hero", R"({"movement_type": 2, "action_type": 108, "time_type": 3, "use_count": )" +
                          std::to_string(uses) + "}");
        endActionWithout({"ogre", "imp", "bat"});
        EXPECT_EQ(queuedBy("hero"), fires);
    }
}

TEST_F(DeathTest, OneDeathIsAnsweredOnceWhateverHoldsItUp)
{
    constexpr int kMark = numberOf(kBattleState::BattleEndMark);
    own("hero", {.cell = {3, 4}});
    enemy("ogre", {.cell = {10, 20}});
    enemy("imp", {.cell = {3, 20}});
    start();
    learn("hero",
          fill(R"({"action_type": 329, "action_type_param": %d, "time_type": 3, "use_count": 3})", {kMark}));
    unit("ogre").states.mSetState(kBattleState{kMark}, {.turns = 9, .giver = &unit("hero")});
    give("ogre", kBattleState::FinalDeathSkill, R"({"attack_area": {"target_side": 6}})");
    endActionWithout({"ogre"});
    EXPECT_EQ(queuedBy("hero"), 1);
    EXPECT_EQ(queuedBy("ogre"), 1);
}

TEST_F(DeathTest, WhoFallsToTheAnswerIsntAnsweredAgain)
{
    own("hero", {.attack = 300, .cell = {3, 4}});
    enemy("ogre", {.cell = {10, 20}});
    enemy("imp", {.hp = 200, .cell = {3, 20}});
    enemy("bat", {.hp = 500, .cell = {16, 20}});
    start();
    learn("hero", R"({"action_type": 108, "effect_type": 1, "attack_area": {"target_side": 4}})");
    endActionWithout({"ogre"});
    EXPECT_FALSE(unit("imp").isOnField());
    EXPECT_TRUE(unit("bat").isOnField());
    EXPECT_EQ(queuedBy("hero"), 1);
}

TEST_F(DeathTest, WhoFallsToPoisonAtTheTurnsEndIsAnsweredToo)
{
    own("hero", {.cell = {3, 4}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 9});
    enemy("imp", {.cell = {3, 20}, .actsAfter = 9});
    enemy("bat", {.cell = {16, 20}, .actsAfter = 9});
    for (const bool anotherFellBefore : {false, true}) {
        start();
        learn("hero", R"({"action_type": 108, "no_target": true})");
        give("imp", kBattleState::Poison, {}, 1);
        if (anotherFellBefore)
            endActionWithout({"ogre"});
        else
            pass("hero");
        while (battle().turn.mTurnNumber == 1)
            pass("hero");
        EXPECT_FALSE(unit("imp").isOnField());
        EXPECT_EQ(queuedBy("hero"), anotherFellBefore ? 2 : 1);
    }
}

TEST_F(DeathTest, AFriendCanSaveWhoFallsToPoison)
{
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 9});
    start();
    learn("hero", fill(R"({"action_type": 156, "effect_type": 50, "attack_area": {"area_type": 45},
        "add_state_list": [{"add_state_id": 105, "add_state_turn": 1, "add_state_immediately_apply": true,
        "skills": [%s]}]})",
                       {kHalfLife}));
    give("friend", kBattleState::Poison, {}, 1);
    pass("hero");
    pass("friend");
    EXPECT_EQ(timesLogged("play hero"), 1);
    EXPECT_TRUE(unit("friend").isOnField());
}

TEST_F(DeathTest, WhatAnswersADeathNeitherRepeatsNorCountsItAgain)
{
    leaderSkill(R"({"movement_type": 12, "action_type": 481, "effect_type": 1,
        "attack_area": {"target_side": 4}})");
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    learn("hero", R"({"movement_type": 2, "action_type": 83, "action_type_param": 2, "time_type": 3,
        "use_count": 1})");
    learn("friend", R"({"time_type": 8, "use_count": 5})");
    const CharacterSkillInfo& lives = *unit("friend").skills.all().back();
    give("friend", kBattleState::RevivesFirst, kHalfLife);
    endActionWithout({"friend"});
    EXPECT_EQ(queuedBy("hero"), 1);
    EXPECT_EQ(lives.liveCount, 4);
}

TEST_F(DeathTest, WhoeverComesBackHasEverythingForTheNextDeath)
{
    leaderSkill(R"({"movement_type": 12, "action_type": 479, "effect_type": 3, "damage_calc": 13,
        "damage_rate": 0.5, "attack_area": {"area_type": 6}})");
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}, .abilities = {R"({"action_type": 37})"}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    learn("friend", R"({"time_type": 8, "use_count": 5})");
    const CharacterSkillInfo& lives = *unit("friend").skills.all().back();
    for (int death : {1, 2}) {
        unit("friend").mKilledByOwnSkill = true;
        endActionWithout({"friend"});
        ASSERT_FALSE(unit("friend").isDead());
        EXPECT_FALSE(unit("friend").mKilledByOwnSkill) << "its later ends would show it falling again";
        EXPECT_EQ(queuedBy("friend"), 2 * death) << "its last words, and the leader's help";
        EXPECT_EQ(lives.liveCount, 5 - death);
        pass("friend");
    }
}

TEST_F(DeathTest, TwoWhoCanHelpHelpTwo)
{
    own("hero", {.cell = {3, 4}});
    own("healer", {.cell = {16, 4}});
    own("friend", {.cell = {10, 4}});
    own("brother", {.cell = {16, 9}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 9});
    start();
    for (const char* name : {"hero", "healer"})
        learn(name, fill(R"({"action_type": 216, "time_type": 3, "use_count": 1, "effect_type": 50,
            "attack_area": {"area_type": 46}, "add_state_list": [{"add_state_id": 105, "add_state_turn": 1,
            "add_state_immediately_apply": true, "skills": [%s]}]})",
                         {kHalfLife}));
    endActionWithout({"friend", "brother"});
    EXPECT_TRUE(unit("friend").isOnField());
    EXPECT_TRUE(unit("brother").isOnField());
}

TEST_F(DeathTest, AUnitRevivesItselfAsOftenAsItsSkillSays)
{
    const struct {
        const char* limit;
        int revivals;
    } kCases[] = {
        {R"("movement_use_max": 1)", 1},
        {R"("time_type": 3, "use_count": 1)", 1},
        {R"("time_type": 3, "use_count": 2, "movement_use_max": 1)", 2},
        {R"("time_type": 3, "use_count": 1, "movement_use_max": 2)", 2},
    };
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 9});
    for (const auto& each : kCases) {
        start();
        learn("friend", fill(R"({"movement_type": 2, "action_type": 37, "effect_type": 3, "damage_calc": 13,
            "damage_rate": 0.5, "attack_area": {"area_type": 6}, %s})",
                             {each.limit}));
        int revivals = 0;
        for (endActionWithout({"friend"}); unit("friend").isOnField() && revivals < 5; ++revivals) {
            pass("friend");
            endActionWithout({"friend"});
        }
        EXPECT_EQ(revivals, each.revivals) << each.limit;
    }
}

TEST_F(DeathTest, ASkillThatADeathStartsIsStartedNoMoreOftenThanItMay)
{
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    own("brother", {.cell = {16, 4}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 9});
    for (const char* kind : {"44", "63", "66", "156", "504"}) {
        start();
        learn("hero", fill(R"({"movement_type": 2, "movement_use_max": 1, "time_type": 3, "use_count": 1,
            "action_type": %s, "no_target": true})",
                           {kind}));
        for (const char* beaten : {"friend", "brother"}) {
            launch("hero", unit("hero").position() + engine::Point{0, 1});
            unit("hero").body().stop();
            until(kStepActionEnd);
            hurt(beaten, 1000, "hero");
            mSetDeathOfOhtersSkill_Immediately(battle(), {&unit(beaten)});
            untilPlayersTurn();
            if (unit("brother").isOnField()) pass("brother");
        }
        EXPECT_EQ(timesLogged("play hero"), 1) << kind;
    }
}

TEST_F(DeathTest, AnUndeadWhoseRiseIsSealedStillStrikesItsFinalBlow)
{
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}, .abilities = {R"({"movement_type": 2, "action_type": 360})"}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    give("friend", kBattleState::AbilitiesSealed);
    give("friend", kBattleState::FinalDeathSkill,
         R"({"action_type": 154, "attack_area": {"target_side": 6}})");
    endActionWithout({"friend"});
    EXPECT_EQ(queuedBy("friend"), 2);
    EXPECT_EQ(timesLogged("play friend"), 1);
}

TEST_F(DeathTest, WhatAnswersAtOnceGoesBeforeWhatWaits)
{
    own("hero", {.cell = {3, 4}, .abilities = {R"({"action_type": 66})"}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    battle().queue.addSkillEffectPhaseStack(&unit("ogre"), &unit("ogre"), nullptr, {});
    hurt("friend", 1000, "ogre");
    mSetDeathOfOhtersSkill_Immediately(battle(), {&unit("friend"), &unit("ogre")});
    ASSERT_EQ(battle().queue.records().size(), 2u);
    EXPECT_EQ(battle().queue.records().front().attackData, &unit("hero"));
}

TEST_F(DeathTest, ALeaderTurnsTimeBackForTheLastOneWhomAnEnemyBeats)
{
    leaderSkill(R"({"movement_type": 12, "action_type": 400, "time_type": 3, "use_count": 1, "effect_type": 3,
        "damage_calc": 13, "damage_rate": 0.5, "attack_area": {"area_type": 6}})");
    own("hero", {.cell = {3, 4}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 1, .actsEvery = 1});
    start();
    for (const bool isSaved : {true, false}) {
        launch("hero", unit("hero").position() + engine::Point{0, 1});
        until([&] { return battle().actor() == &unit("ogre") && battle().flow.isIn({kStepActionEnd}); });
        hurt("hero", unit("hero").mGetCurrentHp(), "ogre");
        untilPlayersTurn();
        EXPECT_EQ(unit("hero").isOnField(), isSaved);
    }
}

TEST_F(DeathTest, ALeaderSkillForTheFirstTurnsSavesNobodyLater)
{
    leaderSkill(R"({"movement_type": 12, "action_type": 481, "action_type_param": 3, "time_type": 1,
        "time_param": 9, "effect_type": 3, "damage_calc": 13, "damage_rate": 0.5,
        "attack_area": {"area_type": 6}})");
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}, .actsAfter = 9});
    start();
    for (int turn : {1, 2, 3}) {
        ASSERT_EQ(battle().turn.mTurnNumber, turn);
        endActionWithout({"friend"});
        EXPECT_EQ(unit("friend").isOnField(), turn < 3);
        if (turn < 3) pass("friend");
    }
}

TEST_F(DeathTest, TheFirstPartThatAnswersADeathTakesTheLaterOnesAlong)
{
    own("hero", {.cell = {3, 4}});
    own("friend", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    enemy("imp", {.cell = {3, 20}});
    for (const auto& [kind, beaten] : {std::pair{63, "friend"}, {108, "imp"}}) {
        start();
        const char* part =
            R"({"action_type": %d, "action_rate": 100, "movement_type": 3, "no_target": true})";
        learn("hero", fill(R"({"action_type": 9999, "movement_type": 3, "chain_skills": [%s, %s, %s]})",
                           {fill(part, {9999}), fill(part, {kind}), fill(part, {9999})}));
        endActionWithout({beaten});
        EXPECT_EQ(queuedBy("hero"), 2) << kind;
    }
}

} // namespace
