#include "battle/modes/QuestMode.h"

#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "game/core/sound/SoundNames.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

class QuestModes : public BattleTest {
protected:
    QuestModes()
    {
        own("hero", {.cell = {10, 4}});
        enemy("ogre", {.cell = {10, 12}});
    }
    QuestMode& mode() const { return battle().mode; }
};

struct ModeCase {
    const char* name;
    const char* quest;
    kQuestModeType mode;
    int enemiesToCome;
    SOUND_BGM music;
};
const ModeCase kModes[] = {
    {"EnemiesButNoBoss", R"({"limit_battle_enemy_count": 10})", kQuestModeType::Normal, 0,
     SOUND_BGM::kBattle},
    {"LimitBattle", R"({"limit_battle_enemy_count": 10, "limit_battle_boss_place": 1})",
     kQuestModeType::LimitBattle, 10, SOUND_BGM::kSpecialBattle3},
    {"TimeAttackFirst",
     R"({"time_attack": {}, "limit_battle_enemy_count": 10, "limit_battle_boss_place": 1})",
     kQuestModeType::TimeAttack, 0, SOUND_BGM::kBattle},
    {"PokerFirst", R"({"soul_poker": {"enemy_count_max": 30}, "time_attack": {}})", kQuestModeType::SoulPoker,
     30, SOUND_BGM::kBattle},
};
class EachQuestMode : public QuestModes, public testing::WithParamInterface<ModeCase> {};
INSTANTIATE_TEST_SUITE_P(, EachQuestMode, testing::ValuesIn(kModes),
                         [](const auto& info) { return info.param.name; });

} // namespace

TEST_P(EachQuestMode, IsToldByTheQuestsSettings)
{
    quest(GetParam().quest);
    enemy("king", {.cell = {10, 20}}); // the last is a limit battle's boss, who brings his own music
    wave(R"({"enemy_limit": 1})");
    open();
    EXPECT_EQ(mode().mQuestModeType, GetParam().mode);
    EXPECT_EQ(mode().enemyCount, GetParam().enemiesToCome);
    EXPECT_EQ(DungeonData::sharedData().getLimitBattleEnemyCount(), GetParam().enemiesToCome);
    EXPECT_EQ(battle().stage.scenery.bgmName, soundFile(GetParam().music));
}

TEST_F(QuestModes, TheLessonOnWallsShowsOnlyThoseThatCallSeveral)
{
    quest(R"({"limit_battle_enemy_count": 2, "limit_battle_boss_place": 2})");
    wave(R"({"tutorial_id": 1101})");
    open();
    EXPECT_EQ(mode().wallTypeRates, (std::map<int32_t, int32_t>{{0, 0}, {1, 100}, {2, 0}}));
    EXPECT_TRUE(mode().bossAppeared) << "no more enemies are left than come after the boss";
}

TEST_F(QuestModes, TheTopBarCountsTheEnemiesThatWait)
{
    for (const char* name : {"second", "third", "fourth"})
        enemy(name, {.cell = {4, 16}});
    wave(R"({"enemy_limit": 3, "initial_enemy_limit": 1})");
    open();
    const auto* ones = battle().stage.headerLayer().child<engine::Sprite>(Hud::kEnemyOnesTag);
    ASSERT_NE(ones, nullptr);
    EXPECT_EQ(ones->textureRect().x, 3 * 17);
}
