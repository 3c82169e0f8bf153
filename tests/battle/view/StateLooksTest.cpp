#include "battle/unit/UnitMotion.h"
#include "battle/view/StateIcons.h"
#include "battle/view/UnitView.h"
#include "tests/battle/SkillTest.h"

using namespace Zyn;
using enum kBattleState;

namespace {

class StateLooks : public SkillTest {
protected:
    IconKeys keys(const std::string& name) { return stateIconKeys(unit(name)); }
    void grant(const std::string& name, kBattleState state, const std::string& giver, int turns = 9)
    {
        unit(name).states.mSetState(StateData(state, {.turns = turns, .giver = &unit(giver), .power = 1}));
    }
    std::vector<engine::Node*> icons(const std::string& name)
    {
        std::vector<engine::Node*> found;
        for (engine::Node* child : unit(name).view.mGetStateFace()->children())
            if (child->tag() == UnitTag::kStateIcon) found.push_back(child);
        return found;
    }
    std::vector<float> cloneColumns(const std::string& name)
    {
        std::vector<float> columns;
        while (engine::Node* clone = unit(name).node().child(UnitTag::kFirstClone + 1 + int(columns.size())))
            columns.push_back(clone->position().x - centreOf(unit(name).node()).x);
        return columns;
    }
};

struct IconCase {
    const char* name;
    std::vector<kBattleState> states;
    IconKeys keys;
};
const IconCase kIconCases[] = {
    {"TwoStatesShareAnIcon", {AttackTimes, AttackTimes2, Poison}, {"18", "6"}},
    {"VoidBoostsAreNotShown", {AttackTimes, DefenceUp, NoAttackBoosts}, {"9"}},
    {"StoneHidesAll", {DefenceUp, Petrified}, {}},
    {"StoneShowsWhatCannotFall", {DefenceUp, Indestructible, IndestructibleIcon, Petrified}, {"51"}},
    {"Revival", {ReviveOnce}, {"59"}},
    {"WhoCannotFallNeedsNoRevival", {ReviveOnce, Indestructible, IndestructibleIcon}, {"570"}},
    {"ClonesHaveTwo", {Clones}, {"10", "25"}},
    {"NothingToGrowWith", {AttackUpPerCombo, AttackUpPerClone, ReachUpPerGangMember}, {}},
    {"SomethingToGrowWith", {ReachUpPerFriend, Clones2, AttackUpPerClone2}, {"10", "25", "6"}},
    {"SlowedByAnother", {SpeedDown}, {"429"}},
};

class IconTable : public SkillTable<IconCase> {};

} // namespace

TEST_P(IconTable, Keys)
{
    for (kBattleState state : GetParam().states)
        unit("hero").states.mSetState(StateData(state, {.turns = 2, .giver = &unit("friend"), .power = 1}));
    EXPECT_EQ(stateIconKeys(unit("hero")), GetParam().keys);
}
INSTANTIATE_TEST_SUITE_P(StateIcons, IconTable, testing::ValuesIn(kIconCases), IconTable::nameOf);

TEST_F(StateLooks, WhileTimeStandsOnlyWhatItsHolderGaveIsShown)
{
    for (const char* name : {"hero", "ogre"}) {
        grant(name, DefenceUp, "hero");
        grant(name, AttackDown, "imp");
    }
    grant("hero", TimeStop, "hero");
    battle().action.mActiveBody = &unit("hero");
    EXPECT_EQ(keys("hero"), IconKeys{"9"});
    EXPECT_EQ(keys("ogre"), IconKeys{"9"});

    battle().action.mActiveBody = &unit("friend");
    EXPECT_EQ(keys("ogre"), (IconKeys{"7", "9"}));
}

TEST_F(StateLooks, ASkillShowsItsIconWhileItsConditionHolds)
{
    learn(
        "hero",
        R"({"movement_type": 3, "action_type": 24, "action_type_param": 3, "effect_type": 8, "icon_name": "combo"})");
    learn("friend", R"({"movement_type": 3, "effect_type": 22, "icon_name": "team"})");
    battle().action.mActingSide = kBattleSideId::Own;
    EXPECT_EQ(keys("hero"), IconKeys{"team"});
    EXPECT_EQ(keys("ogre"), IconKeys{});

    battle().action.mCountData.combo = 5;
    EXPECT_EQ(keys("hero"), (IconKeys{"combo", "team"}));
    battle().action.mActingSide = kBattleSideId::Enemy;
    EXPECT_EQ(keys("hero"), IconKeys{"team"});
}

TEST_F(StateLooks, IconsTakeTurnsHoweverOftenTheyAreAskedFor)
{
    for (kBattleState state : {DefenceUp, AttackDown, Poison})
        grant("ogre", state, "imp");
    std::vector<int> framesShown(3);
    for (int frame = 0; frame < 240; ++frame) {
        frames(1);
        unit("ogre").view.mUpdateStateIcon();
        const auto all = icons("ogre");
        ASSERT_EQ(all.size(), 3u);
        ASSERT_LE(std::ranges::count_if(all, &engine::Node::isVisible), 1);
        for (size_t index = 0; index < all.size(); ++index)
            framesShown[index] += all[index]->isVisible();
    }
    for (int shown : framesShown)
        EXPECT_NEAR(shown, 60, 2);

    unit("ogre").states.mRemoveStateImmediately(Poison);
    EXPECT_EQ(icons("ogre").size(), 2u);
}

TEST_F(StateLooks, ClonesStandInARowAndGoFromItsEnd)
{
    ZynBattleData& hero = unit("hero");
    const float gap = 30 * hero.motion.mGetRadiusRate();
    grant("hero", Clones, "hero", 3);
    EXPECT_EQ(cloneColumns("hero"), (std::vector{-gap, 0.0f, gap}));

    hero.mRemoveUnitCloneNumber(1);
    hero.view.mEraseMedalClone(3);
    hero.view.mSetMedalClone();
    EXPECT_EQ(cloneColumns("hero"), (std::vector{-gap, gap}));
}

TEST_F(StateLooks, ACoinComesBackWhenItsStateEnds)
{
    const UnitView& view = unit("hero").view;
    for (const auto& [state, showsFace] : {std::pair{Permeating, false}, {ItemCoin, true}}) {
        grant("hero", state, "hero");
        EXPECT_EQ(view.coin().isVisible(), showsFace);
        EXPECT_FALSE(view.frame()->isVisible());
        unit("hero").states.mRemoveStateImmediately(state);
        EXPECT_TRUE(view.coin().isVisible() && view.frame()->isVisible());
    }
    // Also when another state changes it next.
    grant("hero", ItemCoin, "hero");
    grant("hero", OtherCoin, "hero");
    unit("hero").states.mRemoveStateImmediately(ItemCoin);
    EXPECT_TRUE(view.frame()->isVisible());
}

TEST_F(StateLooks, HidingStatesMultiplyAndWearOff)
{
    const UnitView& view = unit("ogre").view;
    give("ogre", Translucent, {}, 0.5f);
    give("ogre", Faded, {}, 0.5f);
    frames(1);
    EXPECT_EQ(view.frame()->opacity(), 63);

    unit("ogre").view.updateTransparency(true);
    EXPECT_EQ(view.frame()->opacity(), 127) << "the first rests while time stands still";

    unit("ogre").states.removeEach({Translucent, Faded});
    frames(1);
    EXPECT_EQ(view.frame()->opacity(), 255);
}
