#include "battle/input/SkillButton.h"

#include "battle/play/SkillPoints.h"
#include "battle/unit/UnitSkills.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

class SkillButton : public BattleTest {
protected:
    void begin(int points)
    {
        own("hero", {.cell = {10, 9},
                     .command = R"({"movement_type": 0, "action_type": 31, "cost": 30, "time_type": 3})"});
        enemy("ogre", {.cell = {18, 23}});
        start();
        battle().points.restore(points, 1000);
    }
};

TEST_F(SkillButton, ATapMakesTheSkillStandByAndCostsNothingYet)
{
    begin(800);
    tap("hero");
    EXPECT_TRUE(unit("hero").skills.onStandbySkill());
    EXPECT_EQ(battle().flow.getStep(), kStepOperate);
    EXPECT_EQ(battle().points.points(), 800);

    launch("hero", "ogre");
    EXPECT_LT(battle().points.points(), 800);
}

TEST_F(SkillButton, WithoutThePointsATapSwitchesNothing)
{
    begin(0);
    EXPECT_FALSE(mIsMovementButtonSkill(unit("hero")));
    tap("hero");
    EXPECT_FALSE(unit("hero").skills.onStandbySkill());
}

} // namespace
