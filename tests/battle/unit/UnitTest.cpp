#include "battle/damage/CalcDamage.h"
#include "battle/flow/Units.h"
#include "battle/play/SharedSkills.h"
#include "battle/store/BattleDeckData.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitDeath.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

class UnitTest : public BattleTest {
protected:
    void startDuel(Unit hero = {}, Unit ogre = {})
    {
        hero.cell = {10, 4};
        ogre.cell = {10, 20};
        own("hero", hero);
        enemy("ogre", ogre);
        start();
    }
    ZynBattleData& hero() { return unit("hero"); }
    ZynBattleData& ogre() { return unit("ogre"); }
};

// --- Skills

TEST_F(UnitTest, AnActionCountIsPushedBackOnlyToItsLimit)
{
    using enum kActionCountChangeMode;
    startDuel({}, {.actsAfter = 4});
    const struct {
        kActionCountChangeMode mode;
        int amount;
        bool forced;
        int count;
    } steps[] = {
        {Increase, 1, false, 5}, {Increase, 5, false, 6}, {Increase, 1, false, 6}, {Increase, 2, true, 8},
        {Increase, 3, true, 9},  {Set, 3, false, 3},      {Decrease, 5, false, 0},
    };
    for (const auto& step : steps) {
        ogre().skills.mChangeActionCount(step.mode, step.amount, nullptr, step.forced);
        EXPECT_EQ(ogre().skills.actionCount(), step.count) << "step " << &step - steps;
    }
    EXPECT_FALSE(hero().skills.mChangeActionCount(Set, 3));
}

TEST_F(UnitTest, AForcedDelayIsAsLongAsItSays)
{
    startDuel();
    for (int delay = 1; delay <= 5; ++delay) {
        ogre().skills.mResetCurrentBreakDown();
        ogre().skills.mSetActionCountNotEffect(1);
        ogre().skills.mChangeActionCount(kActionCountChangeMode::Increase, delay, nullptr, true);
        EXPECT_EQ(ogre().skills.actionCount(), 1 + delay);
    }
}

TEST_F(UnitTest, ASkillEndsWithItsLastUse)
{
    startDuel({.abilities = {R"({"movement_type": 4, "time_type": 3, "use_count": 3})"}});
    CharacterSkillInfo* skill = hero().skills.mGetSkill(kMovementType::FromStart, false);
    ASSERT_TRUE(skill);
    hero().skills.mUseSkillCount(skill, 2);
    EXPECT_EQ(hero().skills.mGetActiveSkill(skill), skill);
    hero().skills.mUseSkillCount(skill, 2);
    EXPECT_FALSE(hero().skills.mGetActiveSkill(skill));
}

TEST_F(UnitTest, ATimeStopEndsAlsoWhenALinkedSkillBringsIt)
{
    startDuel({.abilities = {R"({"movement_type": 4, "time_type": 1, "add_skills": [{"time_type": 1,
                                  "add_state_list": [{"add_state_id": 108}]}]})"}});
    CharacterSkillInfo* skill = hero().skills.mGetSkill(kMovementType::FromStart, false);
    hero().skills.mSetAddActionSkill(*skill);
    ASSERT_TRUE(skill->active);
    cancelWorldVorn(hero());
    EXPECT_FALSE(skill->active);
}

TEST_F(UnitTest, ASkillThatStartsAnewEachMoveDoesNotPileUpItsLinks)
{
    startDuel({.abilities = {R"({"movement_type": 10, "chain_skills": [{"movement_type": 2}]})"}});
    pass("hero");
    hero().skills.resetIndividualMovementSkill();
    EXPECT_EQ(hero().skills.mGetSkill(kMovementType::EachMove, false)->linked.size(), 1u);
}

TEST_F(UnitTest, ASkillThatIsUsedAllTheTimeAddsOnlySoManyOthers)
{
    startDuel({.abilities = {R"({"movement_type": 4, "time_type": 1, "add_skills": [{"time_type": 1}]})"}});
    const CharacterSkillInfo& skill = *hero().skills.all().back();
    const auto addedAfter = [&](int uses) {
        for (int use = 0; use < uses; ++use)
            hero().skills.mSetAddActionSkill(skill);
        return skill.linked.size();
    };
    EXPECT_EQ(addedAfter(2), 2u);
    EXPECT_EQ(addedAfter(100), 20u);
}

TEST_F(UnitTest, AnAbilityRewritesAnotherOfItsUnit)
{
    const int boost =
        skill(R"({"battle_skill_id": 42, "movement_type": 3, "effect_type": 8, "damage_rate": 0.5})");
    const int rewriter = skill(R"({"movement_type": 3, "action_type": 350, "action_type_param": 42,
        "action_type_param_sub": 1, "effect_type": 91, "damage_rate": 2})");
    const std::string ability = R"({"skill_id": %d, "enabled": true})";
    const std::string twice = ability + ", " + ability;
    own("hero",
        {.cell = {4, 4},
         .more = fill(R"({"support_skills": [)" + twice + ", " + ability + "]}", {boost, boost, rewriter})});
    own("friend", {.cell = {8, 4}, .more = fill(R"({"support_skills": [)" + ability + "]}", {boost})});
    enemy("ogre", {.cell = {10, 20}});
    start();
    for (const bool resumed : {false, true}) {
        if (resumed) restart();
        for (const auto& [name, attack] : {std::pair{"hero", 500}, {"friend", 150}}) {
            CalcDamageOption option;
            unit(name).skills.mSetSkillActionSuccessFlag();
            EXPECT_EQ(unit(name).damage.calcDamage(nullptr, &ogre(), option), attack) << name << resumed;
        }
    }
}

// --- Moving

TEST_F(UnitTest, BoostsOfReachAddUpAndCutsMultiply)
{
    startDuel();
    launch("hero", "ogre");
    const int plain = hero().motion.getMovableTick();
    ASSERT_GT(plain, 30);
    const struct {
        const char* rate;
        float factor;
    } steps[] = {{"1.5", 1.5f}, {"1.5", 3}, {"0.5", 1.5f}, {"0.5", 0.75f}};
    for (const auto& step : steps) {
        learn("hero", std::string(R"({"movement_type": 3, "movable_tick_rate": )") + step.rate + "}");
        EXPECT_NEAR(hero().motion.getMovableTick(), static_cast<float>(plain) * step.factor, step.factor);
    }
    give("hero", kBattleState::ReachFixed, {}, 17);
    EXPECT_EQ(hero().motion.getMovableTick(), 17);
}

TEST_F(UnitTest, ALeaderSkillLengthensTheReachOnlyWhileItRuns)
{
    leaderSkill(R"({"movable_tick_rate": 2})");
    startDuel();
    launch("hero", "ogre");
    const UnitMotion& motion = hero().motion;
    EXPECT_NEAR(motion.getMovableTick(), 2 * motion.getNormalMovableTick(), 1);
    battle().shared.leaderSkills.front()->mMovementEnd(true);
    EXPECT_EQ(motion.getMovableTick(), motion.getNormalMovableTick());
}

TEST_F(UnitTest, GroupsChangeTheReach)
{
    const struct {
        kBattleState state; // of the hero
        const char* ogresSkill;
        CharacterGroups::Group group;
    } cases[] = {
        {kBattleState::ReachUpPerHarrowgate, "{}", CharacterGroups::Harrowgate},
        {kBattleState::ReachUpPerGangMember, "{}", CharacterGroups::Gang},
        {{}, R"({"movement_type": 3, "effect_type": 23, "damage_rate": 0.5})", CharacterGroups::Vampire},
    };
    startDuel();
    for (const auto& one : cases) {
        start();
        launch("hero", "ogre");
        if (one.state != kBattleState{}) give("hero", one.state, {}, 0.5f);
        learn("ogre", one.ogresSkill);
        const int plain = hero().motion.getMovableTick();
        hero().states.mAttribute.set(one.group);
        EXPECT_NEAR(hero().motion.getMovableTick(), static_cast<float>(plain) * 1.5f, 1) << &one - cases;
    }
}

TEST_F(UnitTest, UsedChipsLengthenTheReachButNotAGuests)
{
    for (int column = 4; const char* name : {"hero", "friend", "guest"})
        own(name, {.cell = {column += 4, 4}, .more = R"({"current_life_point": 1})"});
    enemy("ogre", {.cell = {10, 20}});
    start();
    for (const auto& [name, factor] : {std::pair{"hero", 2}, {"guest", 1}}) {
        setActor(unit(name));
        const int plain = unit(name).motion.getMovableTick();
        give(name, kBattleState::ReachUpPerUsedChip, {}, 0.5f);
        EXPECT_EQ(unit(name).motion.getMovableTick(), factor * plain) << name;
    }
}

TEST_F(UnitTest, AMoveBeginsWithABurstAndBrakesAtItsEnd)
{
    constexpr int kTicks = 200;
    startDuel();
    UnitMotion& motion = hero().motion;
    const auto speedAt = [&](int tick) {
        EXPECT_TRUE(motion.setupActiveVelocity(tick, kTicks, hero().body()));
        return hero().body().velocity().Length();
    };
    hero().body().setVelocity({1, 0});
    const float pace = speedAt(kTicks / 2);
    EXPECT_FLOAT_EQ(speedAt(0), 2 * pace);
    EXPECT_FLOAT_EQ(speedAt(motion.getDecelerationTick(kTicks)), pace);
    EXPECT_FLOAT_EQ(speedAt(kTicks - 1), 0.85f * pace);
    EXPECT_FALSE(motion.setupActiveVelocity(kTicks, kTicks, hero().body()));
}

TEST_F(UnitTest, AnEnemyTurnsItsFaceOrItsBack)
{
    startDuel();
    ogre().motion.changeDirection(&hero(), kChangeDirectionType::TowardsOther);
    EXPECT_EQ(ogre().motion.mDirectionAngle, 0);
    ogre().motion.changeDirection(nullptr, kChangeDirectionType::AwayFromNearest);
    EXPECT_EQ(ogre().motion.mDirectionAngle, 180);
}

// --- Coming and going

TEST_F(UnitTest, ADeadUnitHandsOutItsDropsOnceAndLeavesEveryList)
{
    startDuel();
    ZynBattleData& dead = ogre();
    dead.damage.mDropList = {{.contentType = "Card", .rarity = 100},
                             {.contentType = "LimitBreak", .contentId = 1}};
    give("ogre", kBattleState::ChangedSides);
    EXPECT_EQ(dead.getSide(), kBattleSideId::Own);

    Drops cards, items;
    deadProcess(dead, 0, cards, items);
    EXPECT_EQ(cards.size(), 1u);
    EXPECT_EQ(items.size(), 1u);
    EXPECT_TRUE(dead.damage.mDropList.empty());
    EXPECT_FALSE(dead.isOnField());
    EXPECT_TRUE(battle().field.sEnemyUnitsOnField.empty());
    EXPECT_EQ(battle().field.sMyUnitsOnField, Units{&hero()});
}

// --- Its bar

TEST_F(UnitTest, TheBarShowsWhatIsAboutToGoOrCome)
{
    using Gauge = BattleUnitData::GaugeTag;
    startDuel();
    const engine::Ref<engine::Node> bar = engine::Node::create();
    for (int tag : {Gauge::kBarTag, Gauge::kDamageBarTag, Gauge::kRecoveryBarTag})
        bar->addChild(engine::Node::create(), 0, tag);
    ogre().view.setHpBar(bar);
    const auto shown = [&](int tag) {
        return std::lround(bar->child(tag)->scaleX() / BattleUnitData::kFullBarScale * 1000);
    };

    const struct {
        int pending, bar, damage, recovery;
    } rows[] = {{0, 600, 600, 600},
                {200, 400, 600, 600},
                {599, 79, 600, 600}, // one point is left, and is seen
                {900, 0, 600, 600},
                {-100, 600, 600, 700},
                {-900, 600, 600, 1000}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.pending);
        ogre().mCurrentHp = 600;
        ogre().mTotalDamage = row.pending;
        ogre().view.refreshHpBar();
        EXPECT_EQ(shown(Gauge::kBarTag), row.bar);
        EXPECT_EQ(shown(Gauge::kDamageBarTag), row.damage);
        EXPECT_EQ(shown(Gauge::kRecoveryBarTag), row.recovery);
        EXPECT_EQ(ogre().isDead(), row.bar == 0);
    }
}

} // namespace
