#include "battle/play/SkillPoints.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/UnitStates.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

TEST_F(BattleTest, AWavesLessonDecidesWhatIsAllowed)
{
    const struct {
        int lesson, becomes;
        bool smash, skills, backAttack, enemiesMove;
    } kCases[] = {
        {0, 0, true, true, true, true},
        {kTutorialFling, kTutorialFling, false, false, false, false},
        {kTutorialSmash, kTutorialSmash, true, false, false, false},
        {kTutorialBoss, kTutorialBoss, true, false, false, true},
        {kTutorialItemDrop, kTutorialItemDrop, true, false, false, true},
        {kTutorialSkill, kTutorialSkill, true, true, false, true},
        {kTutorialRoundSkill, kTutorialRoundSkill, true, true, true, true},
        {504, 0, true, true, true, true},
    };
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    for (const auto& each : kCases) {
        wave(R"({"tutorial_id": )" + std::to_string(each.lesson) + "}");
        open();
        const BattleGlobals& all = globals();
        EXPECT_EQ(std::tuple(all.sTutorialMode, !all.sDisableTapBomb, !all.sDisableActiveSkill,
                             !all.sDisableBackAttack, !all.sDisableEnemyMove),
                  std::tuple(each.becomes, each.smash, each.skills, each.backAttack, each.enemiesMove))
            << each.lesson;
        EXPECT_EQ(battle().points.points(), each.lesson == kTutorialSkill ? 1000 : 0);
    }
}

TEST_F(BattleTest, ACharacterMayHaveAnyNumber)
{
    own("hero", {.cell = {10, 4}, .more = R"({"character": {"character_type": 10000}})"});
    enemy("ogre", {.hp = 50, .cell = {10, 8}, .more = R"({"character": {"character_type": 10001}})"});
    start();
    launch("hero", "ogre");
    until([&] { return unit("ogre").isDead(); });
}

TEST_F(BattleTest, ALessonThatIsGivenUpDoesNotOutliveItsQuest)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 20}});
    wave(R"({"tutorial_id": 603})");
    open();
    battle().flow.closeBattleScene();
    EXPECT_FALSE(globals().isTutorial());
}

TEST_F(BattleTest, ALeaderSkillLetsThoseOfOneElementJoinAGroup)
{
    own("red", {.cell = {6, 4}, .element = "red"});
    own("blue", {.cell = {14, 4}, .element = "blue"});
    enemy("ogre", {.cell = {10, 20}});
    leaderSkill(
        R"({"action_type": 93, "action_type_param": 0, "attack_area": {"target_side": 2, "target_type": 8}})");
    open();
    EXPECT_TRUE(unit("blue").states.mGetAttribute()[CharacterGroups::Vampire]);
    EXPECT_FALSE(unit("red").states.mGetAttribute()[CharacterGroups::Vampire]);
}

} // namespace
