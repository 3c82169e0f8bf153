#include "battle/field/AttackArea.h"

#include "battle/field/Geometry.h"
#include "battle/kinds/KnownIds.h"
#include "battle/unit/UnitSetup.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

/// Whom the hero's areas may hit, wherever they stand.
class AttackArea : public BattleTest {
protected:
    using Names = std::set<std::string>;

    AttackArea()
    {
        own("hero", {.cell = {10, 12}});
        own("friend", {.cell = {4, 4}, .element = "blue"});
        enemy("ogre", {.cell = {10, 16}, .element = "green"});
        enemy("imp", {.cell = {10, 19}, .element = "white"});
        enemy("troll", {.cell = {10, 23}, .element = "black"});
        start();
        for (const char* name : {"hero", "friend", "ogre", "imp", "troll"})
            all_[name] = &unit(name);
    }

    void gadget(const std::string& name, BattleGadgetData data, const char* owner = "friend")
    {
        data.w = 8;
        data.hitPoint = 1;
        all_[name] = &initBattleGadget(battle(), {40, 200}, definitions_.emplace_back(data), &unit(owner), 0);
    }

    Names found(BattleAttackAreaData area)
    {
        area.targetSide = kBothSides | kNeutrals;
        Names names;
        for (const auto& [name, candidate] : all_)
            if (mCheckAttackArea(&unit("hero"), *candidate, area)) names.insert(name);
        return names;
    }

    std::map<std::string, const ZynBattleData*> all_;

private:
    std::list<BattleGadgetData> definitions_;
};

TEST_F(AttackArea, ATargetTypeNamesASortOfUnitOrThing)
{
    using enum CharacterGroups::Group;
    gadget("item", {});
    gadget("rock", {.notBreakFlag = true});
    gadget("stand-in", {.gadgetId = KnownGadget::kNoTargetOfItemSkills});
    gadget("mist", {.category = kCategory::Fixture});
    all_["wall"] = battle().field.mWallBodies.at(0);
    for (const auto& [name, group] : {std::pair("hero", Vampire),
                                      {"ogre", Vampire},
                                      {"friend", ObelithMen},
                                      {"friend", HushwingTeam},
                                      {"imp", Gang},
                                      {"troll", DunmoorTeam}})
        unit(name).states.mAttribute.set(group);
    give("ogre", kBattleState::Indestructible);

    const std::vector<Names> expected = {
        {"friend", "hero", "imp", "ogre", "troll"},
        {"friend", "hero", "imp", "ogre", "troll", "item", "stand-in", "mist"}, // not what can't be broken
        {"item", "stand-in"},
        {"wall"},
        {"friend", "hero", "ogre"}, // vampires and men of Obelith
        {"hero", "ogre"},
        {"imp", "ogre", "troll"}, // who has a weak point
        {"hero"},                 // red, and the other elements
        {"friend"},
        {"ogre"},
        {"imp"},
        {"troll"},
        {"item"},
        {"hero"}, // vampires who can die
        {"friend", "hero", "imp", "troll"},
        {"item", "rock", "stand-in"},
        {}, // gold
        {}, // silver
        {"imp"},
        {"friend"},
        {"troll"},
    };
    for (int type = 0; type < std::ssize(expected); ++type)
        EXPECT_EQ(found({.targetType = type}), expected[static_cast<size_t>(type)]) << "type " << type;
}

TEST_F(AttackArea, AConditionGoesByAGadgetsOwnerAGroupOrAState)
{
    using enum kTargetCondition;
    for (const auto& [name, category] : {std::pair("ball", kCategory::IronBall),
                                         {"copy", kCategory::IronBall2},
                                         {"pod", kCategory::Pod},
                                         {"spark", kCategory::Spark},
                                         {"ember", kCategory::Ember}})
        gadget(name, {.category = category});
    gadget("own pod", {.category = kCategory::Pod}, "hero");
    gadget("own spark", {.category = kCategory::Spark}, "hero");
    gadget("own ember", {.category = kCategory::Ember}, "hero");

    constexpr kBattleState kMark = kBattleState::BattleEndMark;
    give("ogre", kMark, {}, 0, "hero");
    give("imp", kMark, {}, 0, "friend");
    give("troll", kMark, {}, 0, "hero");
    hurt("troll", 1000, "hero");
    for (const char* name : {"hero", "friend"})
        unit(name).states.mAttribute.set(CharacterGroups::LumenUser);
    unit("hero").states.mAttribute.set(CharacterGroups::Ripple);

    const struct {
        kTargetCondition condition;
        int param;
        Names expected;
    } kCases[] = {
        {IronBall, 0, {"ball", "copy"}},
        {Pod, 0, {"pod", "own pod"}},
        {Pod, 1, {"own pod"}},
        {OwnSpark, 0, {"own spark"}},
        {OwnEmber, 0, {"own ember"}},
        {RippleUser, 0, {"hero"}},
        {LumenUser, 0, {"friend", "hero"}},
        {OtherLumenUser, 0, {"friend"}},
        {LivingInState, numberOf(kMark), {"imp", "ogre"}},
        {LivingInOwnState, numberOf(kMark), {"ogre"}},
        {DyingInOwnState, numberOf(kMark), {"troll"}},
    };
    for (const auto& row : kCases)
        EXPECT_EQ(found({.targetType = 99, // anything
                         .targetCondition = row.condition,
                         .targetConditionParam = row.param}),
                  row.expected)
            << "condition " << numberOf(row.condition);
}

} // namespace
