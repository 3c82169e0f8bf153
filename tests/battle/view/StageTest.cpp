#include "battle/view/Stage.h"
#include "battle/field/Placing.h"
#include "battle/unit/UnitMotion.h"
#include "battle/view/Effects.h"
#include "battle/view/Messages.h"
#include "battle/view/SmashLooks.h"
#include "battle/view/UnitView.h"
#include "engine/director/view.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

class StageTest : public BattleTest {
protected:
    StageTest()
    {
        own("hero", {.cell = {10, 4}});
        enemy("ogre", {.cell = {10, 14}});
        start();
    }
};

TEST_F(StageTest, TheHeaderStaysWhereItIsHoweverTheCameraMoves)
{
    Stage& stage = battle().stage;
    const auto headersPlace = [&] { return stage.headerLayer().toWorld({0, 0}); };
    const engine::Point atRest = headersPlace();

    stage.mMoveCamera({160, 300}, 0);
    frames(25);
    ASSERT_GT(distance(stage.mainLayer().position(), Stage::kRestPosition), 50);
    EXPECT_LT(distance(headersPlace(), atRest), 1);
    stage.mMoveMainLayer();
    EXPECT_LT(distance(headersPlace(), atRest), 1) << "in the very frame in which the field is back";
}

TEST_F(StageTest, AnEnemysCountAndBarAreSeenAlsoAtTheBorder)
{
    constexpr float kBarLength = 43;
    const auto markAt = [&](engine::Point place, int mark) {
        placeUnit(unit("ogre"), place);
        frames(1);
        const engine::Node& ogre = unit("ogre").node();
        return ogre.toWorld(ogre.child(mark)->position());
    };
    const auto countAt = [&](engine::Point place) { return markAt(place, UnitTag::kElementIcon); };
    const engine::Point middle{160, 200}, lowest{160, 22};
    EXPECT_LT(countAt(middle).x, onScreen(middle).x - 30);
    EXPECT_GT(countAt({22, 200}).x, 0);
    EXPECT_LT(markAt({298, 200}, UnitTag::kHpBar).x + kBarLength, engine::View::kDesign.width);
    for (const float radius : {22.0f, 38.0f}) { // a boss is larger
        unit("ogre").motion.mRadius = radius;
        EXPECT_GT(countAt(lowest).y, onScreen(lowest).y + radius)
            << "it hides the face, or the gauge hides it";
    }
}

TEST_F(StageTest, AnEffectThatLiesOverAllStandsInTheMiddleOfTheScreen)
{
    Stage& stage = battle().stage;
    stage.mMoveMainLayer({160, 300});
    int frame = 0;
    const BattleSSData overAll{.zKind = 12, .position = 3};
    const engine::Node& effect = gCreateEffect(battle(), overAll, {}, frame, stage.mainLayer());
    EXPECT_EQ(effect.parent(), &stage.screen());
    EXPECT_EQ(effect.position(), engine::View::kCentre);
}

TEST_F(StageTest, FlashesNeverAddUp)
{
    constexpr float kBlink = 1 / 12.0f, kBrightest = 0.7f;
    Stage& stage = battle().stage;
    float covered = 0;
    for (int frame = 0; frame < 40; ++frame) {
        if (frame % 4 == 0)
            stage.mSetWhiteFlashInOut({.in = kBlink, .hold = kBlink, .out = kBlink, .opacity = 178});
        frames(1);
        float dark = 1;
        for (const engine::Node* child : stage.screen().children())
            if (engine::as<engine::ColorLayer>(child) && child->z() == Stage::kTopZ)
                dark *= 1 - static_cast<float>(child->opacity()) / 255;
        covered = std::max(covered, 1 - dark);
    }
    EXPECT_NEAR(covered, kBrightest, 0.01f);
}

TEST_F(StageTest, ASmashSpeaksInThePlaceOfTheBackHitBeforeIt)
{
    SmashDeeds deeds;
    deeds.set(SmashDeeds::Heal);
    mShowTaptelop(battle(), "zyn_ui_taptelop_bd.png");
    for (int smash = 0; smash < 2; ++smash)
        showSmashCaption(battle(), deeds);
    int shown = 0;
    for (const engine::Node* child : battle().stage.screen().children())
        shown += child->tag() == Stage::kTelopTag;
    EXPECT_EQ(shown, 2) << "the words and the deeds";
}

} // namespace
