#include "battle/resume/BattleResumeDatabase.h"
#include "battle/view/Stage.h"
#include "tests/battle/SkillTest.h"

using namespace Zyn;

namespace {

class Paint : public SkillTest {
protected:
    Paint() { battle().action.mActiveBody = &unit("hero"); }

    PaintedTrail& trail() { return battle().stage.trail; }
    size_t count(PaintedTrail::Tag tag)
    {
        const engine::Node* marks = trail().layer().child(tag);
        return marks ? marks->children().size() : 0;
    }
    /// The points at which the paint is counted lie 29 and 43.5 apart.
    void dab(float column, float row) { trail().mDrawMoveBackgroundEffect({29 * column, 43.5f * row}, 0.1f); }
};

} // namespace

TEST_F(Paint, BarsJoinNearMarksAndManyMarksAreBaked)
{
    for (float column : {1.0f, 1.0f, 2.0f, 9.0f})
        dab(column, 1);
    EXPECT_EQ(count(PaintedTrail::kCirclesTag), 4u);
    EXPECT_EQ(count(PaintedTrail::kBarsTag), 1u);

    for (int mark = 5; mark <= 100; ++mark)
        dab(9, 1);
    EXPECT_FALSE(trail().layer().child(PaintedTrail::kBakedTag));
    dab(9, 1);
    EXPECT_TRUE(trail().layer().child(PaintedTrail::kBakedTag));

    dab(8, 1);
    EXPECT_EQ(count(PaintedTrail::kCirclesTag), 1u);
    EXPECT_EQ(count(PaintedTrail::kBarsTag), 0u);
}

TEST_F(Paint, TheRateIsFreshOnlyUntilItIsMeasured)
{
    EXPECT_EQ(trail().mGetMoveBackgroundEffectFillRaito(), 0);
    dab(1, 1);
    dab(3, 1); // the bar covers the point between them
    EXPECT_EQ(trail().mGetMoveBackgroundEffectFillRaito(), 0.03f);

    trail().measure();
    trail().mDrawMoveBackgroundEffect({160, 240}, 10);
    EXPECT_EQ(trail().mGetMoveBackgroundEffectFillRaito(), 0.03f);
    trail().measure();
    EXPECT_EQ(trail().mGetMoveBackgroundEffectFillRaito(), 1);

    trail().layer().setOpacity(255);
    trail().mRemoveMoveBackgroundEffect();
    EXPECT_EQ(trail().mGetMoveBackgroundEffectFillRaito(), 0);
    EXPECT_EQ(trail().layer().opacity(), 0);
    EXPECT_TRUE(trail().layer().children().empty());
}

TEST_F(Paint, AMovePaintsAndThePaintOutlivesARestart)
{
    give("hero", kBattleState::PaintsField);
    launch("hero", engine::Point{250, 200});
    untilPlayersTurn();
    const float rate = trail().fillRate;
    EXPECT_GT(rate, 0);
    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
    const size_t marks = saved.backgroundEffect().marks.size();
    saved.saveUnitData(battle());
    EXPECT_EQ(saved.backgroundEffect().marks.size(), marks) << "each mark is saved once";

    restart();
    EXPECT_EQ(trail().fillRate, rate);
    trail().measure();
    EXPECT_EQ(trail().fillRate, rate);
}
