#include "battle/field/Areas.h"

#include "battle/field/Placing.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

using engine::Point;
using namespace Zyn;

namespace {

class Zones : public BattleTest {
protected:
    static constexpr Point kOutside{160, 30};

    /// An enemy with a circle around it.
    void owner(const std::string& name, Cell cell, kAreaState motif, int turns = 2)
    {
        const int id = ++zones_;
        file(
            fill("area_skill_%d.json", {id}),
            fill(
                R"({"motif_id": %d, "area_create_action_type": 0, "attack_area": {"area_type": 1, "area_type_w": 70},
                      "add_area_state_list": [{"add_area_state_turn": %d, "add_area_state_param": 50,
                                               "add_area_state_overlap": true}]})",
                {numberOf(motif), turns}));
        enemy(name, {.cell = cell, .more = fill(R"({"area_skill_id": %d})", {id})});
    }

    void protect(const BattleAntiAreaSkillData& skill)
    {
        unit("hero").skills.mAddAreaSystemSkill(nullptr, &protections_.emplace_back(skill),
                                                kSkillSlot::AntiArea, 0);
    }

    void stepTo(Point point)
    {
        placeUnit(unit("hero"), point);
        mCheckAreaSkillContact(unit("hero"));
    }
    void enter(const std::string& owner) { stepTo(unit(owner).position() - Point{0, 60}); }
    const AreaStateData* held(kAreaState state) { return unit("hero").area.mGetActiveAreaState(state); }

    Zones() { own("hero", {.cell = {10, 2}}); }

private:
    int zones_ = 0;
    std::list<BattleAntiAreaSkillData> protections_;
};

TEST_F(Zones, EmbersHurtOnceForEachTimeThatAUnitEnters)
{
    owner("ogre", {10, 16}, kAreaState::Damage);
    start();
    ASSERT_TRUE(unit("ogre").area.ownsArea());

    stepTo(kOutside);
    EXPECT_EQ(unit("hero").mTotalDamage, 0);
    enter("ogre");
    enter("ogre");
    EXPECT_EQ(unit("hero").mTotalDamage, 50);
    stepTo(kOutside);
    enter("ogre");
    EXPECT_EQ(unit("hero").mTotalDamage, 100);
}

TEST_F(Zones, OneAlongTheWallsActsOnWhoComesNearThem)
{
    file("area_skill_1.json", R"({"motif_id": 2, "area_create_action_type": 0,
        "attack_area": {"area_type": 9, "wall_indexes": [1, 2, 3, 4, 5, 6, 7, 8]},
        "area_create_effects": [{"filename": "upright"}, {}, {"filename": "corner"}],
        "add_area_state_list": [{"add_area_state_turn": 2}]})");
    enemy("ogre", {.cell = {10, 16}, .more = R"({"area_skill_id": 1})"});
    start();
    EXPECT_EQ(unit("ogre").area.mArea.wallSprites.size(), 8u);
    stepTo({300, 200});
    EXPECT_FALSE(held(kAreaState::NoSmash));
    stepTo({30, 200});
    EXPECT_TRUE(held(kAreaState::NoSmash));
}

TEST_F(Zones, AFlightThroughOneIsNoticed)
{
    owner("ogre", {10, 16}, kAreaState::NoSmash, 5);
    start();
    launch("hero", "ogre");
    untilPlayersTurn();
    EXPECT_TRUE(held(kAreaState::NoSmash));
}

TEST_F(Zones, SomeStatesEndWithTheActionAndOthersCountTurns)
{
    owner("ogre", {4, 16}, kAreaState::ReachDown);
    owner("imp", {16, 16}, kAreaState::NoCommand);
    start();
    enter("ogre");
    enter("imp");

    mUpdateAreaState_BattleEnd(battle());
    EXPECT_FALSE(held(kAreaState::ReachDown));
    mUpdateAreaState_TurnEnd(battle());
    EXPECT_TRUE(held(kAreaState::NoCommand));
    mUpdateAreaState_TurnEnd(battle());
    EXPECT_FALSE(held(kAreaState::NoCommand));
}

TEST_F(Zones, TheStrongestProtectionCounts)
{
    owner("ogre", {4, 16}, kAreaState::ReachDown);
    owner("imp", {16, 16}, kAreaState::NoCommand);
    start();
    protect({.motifId = 1, .resistType = 1, .resistStateParam = 30});
    protect({.motifId = 1, .resistType = 1, .resistStateParam = 60});
    protect({.motifId = 3, .resistType = 2, .resistStateParam = 2});

    enter("ogre");
    ASSERT_TRUE(held(kAreaState::ReachDown));
    EXPECT_FLOAT_EQ(held(kAreaState::ReachDown)->sources.at(0).power, 0.2f);
    enter("imp");
    EXPECT_FALSE(held(kAreaState::NoCommand)) << "no turn is left of it";

    mUpdateAreaState_BattleEnd(battle());
    protect({.motifId = 1, .invalidState = true});
    enter("ogre");
    EXPECT_FALSE(held(kAreaState::ReachDown));
}

TEST_F(Zones, ABreakerEndsAsManyAsItMayAndTheyAreNotLaidAgain)
{
    owner("ogre", {4, 16}, kAreaState::NoSmash);
    owner("imp", {16, 16}, kAreaState::NoSmash);
    start();
    protect({.motifId = 8, .resistStateParam = 1});

    enter("ogre");
    EXPECT_FALSE(unit("ogre").area.ownsArea() || held(kAreaState::NoSmash));
    enter("imp");
    EXPECT_TRUE(unit("imp").area.ownsArea() && held(kAreaState::NoSmash));

    battle().wave.zonesAsked = false;
    EXPECT_FALSE(mCreateAreaSkillEffect(battle(), 0));
}

TEST_F(Zones, WhatFliesByItselfStopsWithTimeAndSomeAnswerThat)
{
    enemy("ogre", {.cell = {10, 16}});
    start();
    learn("ogre", R"({"action_type": 248, "no_target": true})");
    battle().action.mActiveBody = &unit("hero");
    const BattleGadgetData arrow{.category = kCategory::Projectile, .bodyType = b2_dynamicBody, .w = 8},
        ball{.bodyType = b2_dynamicBody, .w = 8};
    ZynBattleData& stopped = initBattleGadget(battle(), {50, 300}, arrow, &unit("hero"), 0);
    ZynBattleData& rolling = initBattleGadget(battle(), {90, 300}, ball, &unit("hero"), 0);
    for (ZynBattleData* gadget : {&stopped, &rolling})
        gadget->body().setVelocity({3, 3});

    give("hero", kBattleState::ShowsTimeStop);
    EXPECT_FALSE(stopped.body().isMoving());
    EXPECT_TRUE(rolling.body().isMoving());
    ASSERT_EQ(battle().queue.records().size(), 1u);
    EXPECT_EQ(battle().queue.records().front().attackData, &unit("ogre"));
}

TEST_F(Zones, AShuffleDealsEachActionCountOnce)
{
    const std::vector<std::string> names = {"ogre", "imp", "troll"};
    for (int i = 0; i < 3; ++i)
        enemy(names[i], {.cell = {4 + 6 * i, 20}, .actsAfter = 2 + i});
    start();
    const auto counts = [&] {
        std::vector<int> all;
        for (const std::string& name : names)
            all.push_back(unit(name).skills.actionCount());
        return all;
    };
    const std::vector<int> before = counts();
    SkillEffectPhaseData& phase = battle().queue.phase;
    for (const std::string& name : names)
        phase.mAddAttacked(unit(name));

    std::set<std::vector<int>> deals;
    for (int i = 0; i < 20; ++i) {
        phase.mInit({});
        mCallBackSkillShuffleActionCount(battle(), phase);
        EXPECT_TRUE(std::ranges::is_permutation(counts(), before));
        deals.insert(counts());
    }
    EXPECT_GT(deals.size(), 1u);
}

} // namespace
