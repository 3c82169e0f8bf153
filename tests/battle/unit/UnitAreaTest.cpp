#include "battle/unit/UnitArea.h"

#include "battle/unit/UnitMotion.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

class UnitAreaTest : public BattleTest {
protected:
    UnitAreaTest()
    {
        own("hero", {.cell = {10, 4}});
        enemy("ogre", {.cell = {10, 16}});
        enemy("imp", {.cell = {4, 16}});
        start();
    }

    UnitArea& area() { return unit("hero").area; }
    bool grant(kAreaState state, const AreaStateData::Source& source)
    {
        return area().mSetAreaState(state, source, AreaStateData::Subtract, false);
    }
};

TEST_F(UnitAreaTest, AHurtingAreaHurtsOnceForEachContact)
{
    for (const bool overwrite : {false, true}) {
        area().mRemoveAllAreaState();
        unit("hero").mTotalDamage = 0;
        const AreaStateData::Source fire{
            .giver = &unit("ogre"), .power = 12.9f, .refreshOnly = !overwrite, .overwrite = overwrite};
        EXPECT_TRUE(grant(kAreaState::Damage, fire));
        EXPECT_FALSE(grant(kAreaState::Damage, fire));
        area().mUnlockAreaStateUpdate(kAreaState::Damage, &unit("ogre"));
        EXPECT_TRUE(grant(kAreaState::Damage, fire));
        EXPECT_EQ(unit("hero").mTotalDamage, 24);
    }
}

TEST_F(UnitAreaTest, AnAreaStateLastsAsLongAsItsLongestSource)
{
    grant(kAreaState::NoSmash, {.turns = 1, .giver = &unit("ogre"), .iconNumber = 3});
    grant(kAreaState::NoSmash, {.turns = 2, .giver = &unit("imp"), .iconNumber = 3});
    EXPECT_EQ(area().mGetAreaStateSpriteList().size(), 1u);

    area().mReduceAreaStateTurn(kAreaState::NoSmash);
    EXPECT_TRUE(area().mGetActiveAreaState(kAreaState::NoSmash));
    area().mReduceAreaStateTurn(kAreaState::NoSmash);
    EXPECT_FALSE(area().mGetActiveAreaState(kAreaState::NoSmash));
}

TEST_F(UnitAreaTest, ACounterFieldHoldsWhoHitsAWallUnlessItIsSealed)
{
    for (const bool isSealed : {false, true}) {
        start();
        learn("ogre", R"({"action_type": 244, "action_type_param_sub": 1,
                          "attack_area": {"area_type": 3, "target_side": 4}})");
        if (isSealed) give("ogre", kBattleState::AbilitiesSealed);
        launch("hero", engine::Point{0, unit("hero").position().y});
        untilPlayersTurn();
        EXPECT_EQ(unit("hero").position().x > 40, isSealed);
    }
}

TEST_F(UnitAreaTest, AWallPieceIsTouchedOnlyFromNearerThanTheRadius)
{
    UnitArea& owner = unit("ogre").area;
    owner.mArea.walls = mSetSkillAreaWallData({8}, {"upright"});
    ZynBattleData& hero = unit("hero");
    hero.node().setPosition(18 + hero.motion.mGetRadius(), 30);
    EXPECT_FALSE(owner.checkContactArea_Wall(hero));
    hero.node().setPosition(17 + hero.motion.mGetRadius(), 30);
    EXPECT_TRUE(owner.checkContactArea_Wall(hero));
}

TEST(AreaWalls, TwoPiecesInACornerAreDrawnAsOne)
{
    const auto walls =
        mSetSkillAreaWallData({1, 28, 15, 23}, {"upright", "lying", "upright corner", "lying corner"});
    EXPECT_EQ(walls[0].file, "");
    EXPECT_EQ(walls[0].bounds.y, 336.875f);
    EXPECT_EQ(walls[1].file, "lying corner");
    EXPECT_EQ(walls[1].centre, (engine::Point{0, 385}));
    EXPECT_EQ(walls[2].file, "upright");
    EXPECT_EQ(walls[2].centre, (engine::Point{320, 24.0625f}));
    EXPECT_EQ(walls[3].file, "lying");
    EXPECT_NEAR(walls[3].centre.x, 293.333f, 0.01);
}

} // namespace
