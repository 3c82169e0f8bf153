#include "battle/view/Scenery.h"

#include "battle/view/Stage.h"
#include "game/core/sound/SoundNames.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

TEST_F(BattleTest, AWaveNamesItsMusicAndASkillMayChangeIt)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 12}});
    file("bgm_file_index.json", R"({"files": {"005": "own.ogg"}})");
    wave(R"({"background_music": 5, "boss": true})");
    open();
    Scenery& scenery = battle().stage.scenery;
    EXPECT_EQ(scenery.bgmName, "own.ogg");
    for (const int unknown : {-1, kSoundBgmCount})
        scenery.mSetBGMChange(unknown);
    EXPECT_EQ(scenery.bgmName, "own.ogg");
    scenery.mSetBGMChange(22);
    EXPECT_EQ(scenery.bgmName, "bgm028_battle_boss.ogg");

    const DungeonData::BattleData unlisted{.backgroundMusic = 6, .boss = true};
    scenery.initSetBgm(&unlisted, true);
    EXPECT_EQ(scenery.bgmName, "bgm027_battle_normal.ogg");
}

TEST(StageBackground, ItsBlurredTwinIsNamedBeforeTheLastDot)
{
    EXPECT_EQ(Scenery::getFoundationName("a.b.png"), "a.b_blur.png");
    EXPECT_EQ(Scenery::getFoundationName("plain"), std::nullopt);
}
