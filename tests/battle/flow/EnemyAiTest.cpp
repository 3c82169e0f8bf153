#include "battle/flow/EnemyAi.h"

#include "battle/field/Geometry.h"
#include "battle/field/Placing.h"
#include "battle/flow/EnemyTargets.h"
#include "battle/flow/Units.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

class EnemyAiTest : public BattleTest {
protected:
    EnemyAi_ActionData choice(const std::string& skillJson = {})
    {
        engine::Ref<CharacterSkillInfo> used;
        if (!skillJson.empty())
            used = CharacterSkillInfo::create(gAddBattleSkillData(skill(skillJson)), kSkillSlot::Command, 0);
        return mGetEnemyTargetCharacter(unit("ogre"), used);
    }
    /// The names of whom the ogre goes for.
    std::string targets(const std::string& skillJson = {})
    {
        std::string names;
        for (const ZynBattleData* target : choice(skillJson).targets)
            names += (names.empty() ? "" : " ") + target->card().name;
        return names;
    }
    void takeTurn()
    {
        setActor(unit("ogre"));
        battle().enemy.enemyTurn();
    }
};

TEST_F(EnemyAiTest, EachTypeHasItsTaste)
{
    own("near", {.cell = {10, 14}, .element = "red"});
    own("weak", {.hp = 10, .cell = {2, 18}, .element = "red"});
    own("strong", {.attack = 900, .cell = {18, 18}, .element = "red"});
    own("green", {.cell = {3, 24}, .element = "green"});
    enemy("ogre", {.cell = {10, 19}, .element = "red"});
    start();
    for (const auto& [type, name] : {std::pair{0, "near"}, {1, "weak"}, {2, "strong"}, {3, "green"}}) {
        unit("ogre").skills.mGetEnemyAiData().aiType = type;
        EXPECT_EQ(targets(), name);
    }
}

TEST_F(EnemyAiTest, AFreePathGoesBeforeTasteUnlessThereIsNone)
{
    own("weak", {.hp = 10, .cell = {10, 4}});
    own("other", {.cell = {2, 20}});
    enemy("ogre", {.cell = {10, 20}, .more = R"({"ai_type": 1})"});
    enemy("in the way", {.cell = {10, 12}});
    enemy("imp", {.cell = {18, 4}});
    start();
    EXPECT_EQ(targets(), "other");
    placeUnit(unit("imp"), (unit("ogre").position() + unit("other").position()) / 2);
    EXPECT_EQ(targets(), "weak");
}

TEST_F(EnemyAiTest, AProvokerDrawsTheAttackUntilItIsGone)
{
    own("near", {.cell = {10, 14}});
    own("far", {.cell = {2, 2}});
    enemy("ogre", {.cell = {10, 19}});
    start();
    unit("ogre").states.mSetState(kBattleState::ProvokedFirst, {.turns = 3, .giver = &unit("far")});
    EXPECT_EQ(targets(), "far");

    unit("ogre").states.forgetGiver(unit("far"));
    EXPECT_EQ(targets(), "near");
    EXPECT_FALSE(unit("ogre").isActiveState(kBattleState::ProvokedFirst));
}

TEST_F(EnemyAiTest, AnAreaIsPlacedAmongAsManyAsItCanHold)
{
    const char* blast =
        R"({"effect_type": 0, "attack_area": {"area_type": 1, "area_type_w": 90, "target_side": 4}})";
    own("left", {.cell = {6, 8}});
    own("right", {.cell = {14, 8}});
    own("third", {.cell = {10, 3}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    EXPECT_EQ(choice(blast).targets.size(), 3u);

    placeUnit(unit("third"), {315, unit("left").position().y}); // no circle runs through three in a row
    const EnemyAi_ActionData between = choice(blast);
    EXPECT_EQ(between.targets.size(), 2u);
    EXPECT_NEAR(between.mGetMovePos().x, (unit("left").position().x + unit("right").position().x) / 2, 0.1);
    EXPECT_LT(between.angleMin, between.angleMax);
}

TEST_F(EnemyAiTest, AHealWithNobodyToHealBecomesAPlainHit)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    enemy("imp", {.cell = {3, 20}});
    start();
    const char* heal =
        R"({"effect_type": 2, "attack_area": {"area_type": 1, "area_type_w": 40, "target_side": 2}})";
    EXPECT_TRUE(choice(heal).fallback);
    EXPECT_EQ(targets(heal), "hero");
    unit("imp").mSetCurrentHp(1);
    EXPECT_EQ(targets(heal), "imp");
}

TEST_F(EnemyAiTest, OneWhoPassesThroughTakesTheFullestLine)
{
    own("near", {.cell = {4, 20}});
    own("front", {.cell = {10, 10}});
    own("back", {.cell = {10, 3}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    EXPECT_EQ(targets(R"({"rally_through": 1, "attack_area": {"area_type": 6}})"), "front back");
}

TEST_F(EnemyAiTest, InALessonItAimsTrueAndDrawsAllTheSame)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    globals().sTutorialMode = kTutorialBackAttack;
    const int64_t before = randomDrawCount();
    takeTurn();
    EXPECT_EQ(randomDrawCount() - before, 3)
        << "two for its aim, and the roll of the hero's one skill before it moves";
    EXPECT_EQ(unit("ogre").body().velocity().x, 0);
    EXPECT_FLOAT_EQ(unit("ogre").body().velocity().y, -36 / globals().sFrequencyValue);
}

TEST_F(EnemyAiTest, OnTopOfItsTargetItStaysWhereItIs)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    start();
    unit("ogre").node().setPosition(unit("hero").body().viewPosition());
    takeTurn();
    EXPECT_TRUE(unit("ogre").body().velocity().IsValid());
    EXPECT_FALSE(unit("ogre").body().isMoving());
}

TEST_F(EnemyAiTest, ACommandThatActsAtOnceWaitsForWhatAStatePlaysBeforeTheMove)
{
    const char* kAtAll =
        R"("effect_type": 1, "damage_rate": %d, "attack_area": {"area_type": 0, "target_side": 4}})";
    own("hero", {.hp = 100000, .cell = {10, 4}});
    enemy("ogre",
          {.cell = {10, 20}, .command = R"({"movement_type": 0, "action_type": 12, )" + fill(kAtAll, {3})});
    start();
    give("ogre", kBattleState::BeforeMoveSkill, R"({"action_type": 100, )" + fill(kAtAll, {2}));
    unit("ogre").skills.mUseEnemySkillAction = true;
    takeTurn();
    battle().flow.changeStep(kStepBattle);
    until([&] { return !battle().queue.phase.mIsActive() && battle().queue.empty(); });
    EXPECT_TRUE(logged({"hit hero by ogre 200", "hit hero by ogre 300"}));
}

TEST_F(EnemyAiTest, AStoppedEnemyLetsItsTurnPass)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 10}, .actsAfter = 1});
    start();
    give("ogre", kBattleState::Anchored);
    const engine::Point place = unit("ogre").position();
    pass("hero");
    EXPECT_NEAR(distance(unit("ogre").position(), place), 0, 1);
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
    EXPECT_EQ(unit("ogre").skills.actionCount(), 9);
}

TEST_F(EnemyAiTest, ItFacesItsNearestOpponentUnlessAStateTurnsIt)
{
    own("hero", {.cell = {3, 12}});
    own("far", {.cell = {10, 1}});
    enemy("ogre", {.cell = {10, 12}});
    start();
    EXPECT_NEAR(unit("ogre").motion.mDirectionAngle, 90, 1);
    give("ogre", kBattleState::BackTurned);
    calcEnemyAngle(unit("ogre"));
    EXPECT_NEAR(unit("ogre").motion.mDirectionAngle, 270, 1);
}

TEST_F(EnemyAiTest, AFlightAtTheStrongestLeavesOutWhoHasVanished)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    enemy("imp", {.hp = 10, .cell = {3, 4}});
    start();
    setActor(unit("hero"));
    EXPECT_GT(GetVelocityEnemyHpHigh(battle(), {5, 0}).y, 4);
    give("ogre", kBattleState::Vanished);
    EXPECT_LT(GetVelocityEnemyHpHigh(battle(), {5, 0}).x, -4);
}

TEST_F(EnemyAiTest, ARestlessUnitLaunchesItself)
{
    own("hero", {.cell = {3, 4}});
    own("restless", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 10}});
    start();
    give("restless", kBattleState::MovesByItself);
    pass("hero");
    EXPECT_TRUE(logged({"hit ogre by restless"}));
}

} // namespace
