#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "framework/animation/GXSSUserDataManager.h"
#include "tests/battle/SkillTest.h"

using namespace Zyn;

namespace {

class AnimationCommands : public SkillTest {
protected:
    /// As an animation that reaches a frame with this text.
    static void reach(const std::string& text)
    {
        GXSSUserDataManager::userDataCtrl(*GXSSPlayer::create(), GXSSUserData{{}, text});
    }
    engine::Sprite& background() { return battle().stage.background(); }
};

TEST_F(AnimationCommands, ChangeTheUnitsOfTheSkillThatPlays)
{
    begin("hero", R"({"action_type": 68, "effect_type": 1, "damage_calc": 16, "damage_rate": 70,
        "attack_area": {"area_type": 0, "target_side": 4}})");
    ASSERT_EQ(phase().mGetTargetList().size(), 2u);
    reach("setCharacterVisible,attack,0");
    reach("setCharacterVisible,target,0");
    for (const char* name : {"hero", "ogre", "imp"})
        EXPECT_FALSE(unit(name).node().isVisible()) << name;
    EXPECT_TRUE(unit("friend").node().isVisible());
    reach("setCharacterVisible,attack,1");
    EXPECT_TRUE(unit("hero").node().isVisible());

    const engine::Point before = unit("ogre").position(), friends = unit("friend").position();
    reach("RelocationCharacter");
    EXPECT_NE(unit("ogre").position(), before);
    EXPECT_EQ(unit("friend").position(), friends);
}

TEST_F(AnimationCommands, ShowWhatTheSkillBringsAlong)
{
    begin("hero", R"({"action_type": 68, "effect_type": 1, "view_attack_area": true,
        "attack_area": {"area_type": 1, "area_type_w": 100, "target_side": 4},
        "gadget_data": [{"gadget": {"gadget_id": 77, "w": 8, "hit_point": 1}, "position_list": [{}]}]})");
    unit("hero").view.mSetSkillAttackAreaEffect(*phase().mGetSkillData());
    const ZynBattleData* gadget = battle().field.gadgets().find([](auto&) { return true; });
    ASSERT_TRUE(gadget);
    EXPECT_FALSE(gadget->node().isVisible()) << "before its time";
    reach("setGadget");
    EXPECT_TRUE(gadget->node().isVisible());
    reach("setCharacterVisible,cost,0");
    EXPECT_FALSE(gadget->node().isVisible());
    for (const bool isShown : {false, true}) {
        reach(isShown ? "setCharacterStateIconVisible,attack,0,1"
                      : "setCharacterStateIconVisible,attack,0,0");
        EXPECT_EQ(unit("hero").node().child(UnitTag::kAttackArea)->isVisible(), isShown);
    }
}

TEST_F(AnimationCommands, ChangeTheBackgroundAndPutItBack)
{
    const float scale = background().scaleX();
    reach("changeStageBg,night.png,0,0,40,30,1.5");
    EXPECT_EQ(background().textureRect(), engine::Rect(0, 0, 40, 30));
    EXPECT_EQ(background().scaleX(), 1.5f);
    reach("flipStageBg");
    EXPECT_TRUE(background().flipX());
    EXPECT_EQ(background().scaleX(), scale);
    reach("resetStageBg");
    EXPECT_FALSE(background().flipX());
}

TEST_F(AnimationCommands, AMirroredFloorKeepsItsTintWhenItIsSavedInTheDark)
{
    reach("flipStageBg");
    reach("colorStageBg,200,100,50");
    const engine::Colour tint = background().colour();
    ASSERT_NE(tint, engine::kWhite);
    battle().stage.mSetFade({}, {144, 144, 144}, engine::kWhite);
    frames(6);
    ASSERT_NE(background().colour(), tint);
    battle().flow.mSaveBattleResumeData();

    battle().stage.mSetFade({}, engine::kWhite, engine::kWhite);
    frames(6);
    EXPECT_EQ(background().colour(), tint);
    restart();
    EXPECT_EQ(background().colour(), tint);
}

} // namespace
