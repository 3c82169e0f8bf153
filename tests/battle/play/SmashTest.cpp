#include "battle/play/Smash.h"

#include "battle/field/Field.h"
#include "battle/field/Placing.h"
#include "battle/flow/Units.h"
#include "battle/play/Combo.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/view/SmashLooks.h"
#include "battle/view/Stage.h"
#include "game/core/text/fill.h"
#include "tests/battle/SkillTest.h"

using namespace Zyn;

namespace {

/// A smash skill with one effect, and further keys.
std::string smashSkill(const std::string& effect, const std::string& more = {})
{
    return R"({"action_type": 49, "smash_effects": [{)" + effect + "}]" + (more.empty() ? "" : ", " + more) +
           "}";
}

template <class Base>
class Smashing : public Base {
protected:
    Smashing() { setActor(hero); }
    /// As a tap would.
    void smash()
    {
        mSetSmash(hero, true, true);
        this->playOut();
    }

    ZynBattleData& hero = this->unit("hero");
    MoveMoment& move = this->battle().move;
};
class Smash : public Smashing<SkillTest> {};

TEST_F(Smash, ATapInFlightHitsTheEnemiesAroundAndEndsTheMove)
{
    const int points = battle().points.points();
    launch("hero", hero.position() - engine::Point{0, 50});
    tap();
    untilPlayersTurn();
    EXPECT_TRUE(logged({"play hero 5002001", "hit ogre by hero 100"}));
    EXPECT_EQ(timesLogged("hit"), 1);
    EXPECT_EQ(battle().points.points(), points + 20);
}

TEST_F(Smash, FinishesAnEnemyThatWasHurtBefore)
{
    hurt("ogre", 950, "friend");
    smash();
    EXPECT_TRUE(unit("ogre").mBeatenBySmash);
    EXPECT_FALSE(unit("imp").mBeatenBySmash);
}

TEST_F(Smash, ATapBeforeTheUnitSetsOffCostsNoFlight)
{
    learn("hero", R"({"action_type": 68, "effect_type": 50, "no_target": true})");
    launch("hero", "ogre");
    ASSERT_TRUE(battle().queue.phase.mIsActive());
    tap();
    EXPECT_FALSE(move.tapUsed);
    untilPlayersTurn();
    EXPECT_TRUE(logged({"hit ogre by hero"}));
}

TEST_F(Smash, AFurtherTapCountsWhileTheFirstSendsFriendsOff)
{
    learn("hero", smashSkill(R"("friend_attack": {"add": 50})"));
    give("hero", kBattleState::MoreSmashes, {}, 1);
    launch("hero", hero.position() - engine::Point{0, 50});
    tap();
    until([&] { return unit("friend").mFriendAttacking == 50 && !move.tapUsed; });
    ASSERT_TRUE(battle().queue.phase.mIsActive());
    tap();
    EXPECT_TRUE(move.tapUsed);
}

TEST_F(Smash, ItsUserStillHitsWhomItHadTouchedBeforeItSentFriendsOff)
{
    learn("hero", smashSkill(R"("friend_attack": {"add": 50})"));
    give("hero", kBattleState::MoreSmashes, {}, 1);
    launch("hero", "ogre");
    until([&] { return timesLogged("hit ogre by hero") == 2; });
    placeUnit(unit("friend"), hero.position() + engine::Point{45, 0});
    tap();
    until([&] { return unit("friend").mFriendAttacking == 50; });
    forgetLog();
    untilPlayersTurn();
    EXPECT_GT(timesLogged("hit ogre by hero"), 1);
}

// --- What it is worth

struct DamageCase {
    const char* name;
    const char* effect;
    const char* condition;
    int64_t damage;
};
const DamageCase kDamages[] = {
    {"Added", R"("attack": {"add": 50})", "{}", 150},
    {"AddedThenMultiplied", R"("attack": {"add": 50, "mul": 2})", "{}", 300},
    {"ShareOfAttack", R"("attack": {"use_card_value": true, "card_value_mul": 0.5})", "{}", 150},
    {"ShareWithLimit",
     R"("attack": {"use_card_value": true, "card_value_mul": 5, "attack_card_value_mul_max": 2})", "{}", 300},
    {"OneEnemy", R"("attack": {"add": 50})", R"({"enemy_count": 1})", 150},
    {"NotTwoEnemies", R"("attack": {"add": 50})", R"({"enemy_count": 2})", 100},
    {"FriendAndEnemy", R"("attack": {"add": 50})", R"({"both_wrap": true, "unit_count": 2})", 150},
    {"NoComboYet", R"("attack": {"add": 50})", R"({"combo_count": 1})", 100},
    {"NotAgainstRed", R"("attack": {"add": 50})", R"({"elements": {"red": false}})", 100},
    {"OnlyAgainstTheWeak", R"("attack": {"add": 50})", R"({"good_relation": true})", 100},
    {"OnlyAgainstAGroup", R"("attack": {"add": 50})", R"({"attributes": {"vampire": true}})", 100},
    {"WhileHealthy", R"("attack": {"add": 50})",
     R"({"hp_rates": [{"is_self": true, "is_or_less": false, "rate": 1}]})", 150},
    {"OnlyAgainstTheHurt", R"("attack": {"add": 50})",
     R"({"hp_rates": [{"is_self": false, "is_or_less": true, "rate": 0.5}]})", 100},
    {"ByOwnHp", R"("comboup": true, "selfhprate": true, "attack": {"mul": 0.02})", "{}", 300},
};
using SmashDamage = Smashing<SkillTable<DamageCase>>;
INSTANTIATE_TEST_SUITE_P(, SmashDamage, testing::ValuesIn(kDamages), SmashDamage::nameOf);

TEST_P(SmashDamage, ComesFromAllItsSkills)
{
    learn("hero",
          smashSkill(GetParam().effect, std::string(R"("smash_condition": )") + GetParam().condition));
    smash();
    EXPECT_EQ(booked("ogre"), GetParam().damage);
    EXPECT_EQ(booked("imp"), 0);
    EXPECT_EQ(booked("friend"), 0);
    EXPECT_EQ(battle().comboCount(), 1);
}

TEST_F(Smash, SomeEffectsGrowWithTheComboBeyondTheirCondition)
{
    learn("hero", smashSkill(R"("comboup": true, "attack": {"add": 10, "mul": 0.5})",
                             R"("smash_condition": {"combo_count": 3})"));
    EXPECT_DOUBLE_EQ(mGetSmashEffect(hero, {.comboCount = 7}, {})->attack.add,
                     (100 + 4 * 10) * (1 + 4 * 0.5));
}

// --- What else it does

struct StateCase {
    const char* name;
    const char* effect;
    const char* holder;
    int state;
    double power;
};
const StateCase kStates[] = {
    {"DefenceUp", R"("defense_self": {"add": 30})", "hero", 9, 30},
    {"DefenceDown", R"("defense_enemy": {"add": -30})", "ogre", 31, -30},
    {"AttackUp", R"("attack_buff_other": {"add": 0.5})", "friend", 44, 0.5},
    {"AttackDown", R"("attack_buff_enemy": {"add": -0.5})", "ogre", 49, -0.5},
    {"Weight", R"("density_other": {"add": 3})", "friend", 133, 3},
    {"ReachUp", R"("reach_buff_self": {"add": 0.25})", "hero", 10, 0.25},
    {"ReachDown", R"("reach_buff_enemy": {"add": -0.25})", "ogre", 11, 0.25},
    {"AnyState", R"("set_state_enemy": [{"index": 16, "turn": 2, "param": 0.5}])", "ogre", 16, 0.5},
};
using SmashState = Smashing<SkillTable<StateCase>>;
INSTANTIATE_TEST_SUITE_P(, SmashState, testing::ValuesIn(kStates), SmashState::nameOf);

TEST_P(SmashState, GoesToOneSortOfUnit)
{
    const kBattleState state{GetParam().state};
    learn("hero", smashSkill(GetParam().effect));
    smash();
    for (const std::string name : {"hero", "friend", "ogre", "imp"})
        EXPECT_EQ(unit(name).isActiveState(state), name == GetParam().holder) << name;
    EXPECT_FLOAT_EQ(unit(GetParam().holder).states.mGetActiveState(state)->sources.front().power,
                    GetParam().power);
}

TEST_F(Smash, HealsDrainsDelaysAndFillsTheGauge)
{
    hero.mSetCurrentHp(500);
    unit("friend").mSetCurrentHp(500);
    unit("ogre").mBreakdownLimit = 5;
    setPoints(0);
    learn("hero", smashSkill(R"("heal_other": {"add": 70}, "drain": {"add": 30}, "breakdown": {"add": 1},
        "skillgauge": {"add": 2, "hit_add": 3})"));
    smash();
    EXPECT_TRUE(logged({"heal friend"}));
    EXPECT_EQ(unit("friend").damage.mGetDamageInCurrentHp(), 570);
    EXPECT_EQ(hero.damage.mGetDamageInCurrentHp(), 530);
    EXPECT_EQ(unit("ogre").skills.actionCount(), 9);
    EXPECT_EQ(battle().points.points(), 20 + 20 + 30);
}

TEST_F(Smash, HealsItsUserByAShareOfTheDamage)
{
    hero.mSetCurrentHp(500);
    learn("hero", smashSkill(R"("totaldamagerate": true, "heal_self": {"mul": 1.5})"));
    smash();
    EXPECT_EQ(booked("hero"), -50);
}

TEST_F(Smash, HitsAGadgetWithAForceOfItsOwn)
{
    const BattleGadgetData soft{.gadgetId = 77, .w = 8, .h = 8, .hitPoint = 10};
    const BattleGadgetData firm{.gadgetId = 78, .w = 8, .h = 8, .hitPoint = 10, .notBreakFlag = true};
    for (const auto& [force, data, left] : {std::tuple{0, &soft, 10}, {4, &soft, 6}, {4, &firm, 10}}) {
        const ZynBattleData& gadget =
            initBattleGadget(battle(), hero.position() + engine::Point{40, 0}, *data, &unit("ogre"), 0);
        learn("hero", smashSkill(fill(R"("gadget_attack": {"add": %d})", {force})));
        smash();
        EXPECT_EQ(gadget.mGetCurrentHp(), left) << force;
        hero.skills.all().back()->mMovementEnd(false);
    }
}

TEST_F(Smash, DoesNothingToWhoBlocksIt)
{
    learn("hero", smashSkill(R"("set_state_enemy": [{"index": 16, "turn": 2}])"));
    learn("ogre", R"({"effect_type": 5, "damage_rate": 1, "attack_effects": [{"filename": "shield.ssd"}]})");
    smash();
    EXPECT_EQ(booked("ogre"), 0);
    EXPECT_FALSE(unit("ogre").isActiveState(kBattleState::Poison));
}

TEST_F(Smash, AnAbilityCountsInEveryRing)
{
    learn("hero", R"({"action_type": 213, "action_type_param": 1, "effect_type": 8, "damage_rate": 1})");
    give("hero", kBattleState::SmashInRings, {}, 3);
    smash();
    EXPECT_EQ(booked("ogre"), 600);
}

TEST_F(Smash, PushesEnemiesAwayAndSendsFriendsAtThem)
{
    learn("hero", smashSkill(R"("knockback": {"add": 20}, "friend_attack": {"add": 50})"));
    mSetSmash(hero, true, true);
    PopContactEvent(battle());
    EXPECT_NEAR(unit("ogre").body().velocity().y, 20, 0.01);
    EXPECT_LT(unit("friend").body().velocity().x, 0);
    EXPECT_EQ(unit("friend").mFriendAttacking, 50);
}

/// It would strike in the place of the next enemy that touches it.
TEST_F(Smash, AFriendWhoStopsOnItsWayIsCarriedNoFurther)
{
    learn("hero", smashSkill(R"("friend_attack": {"add": 50})"));
    give("friend", kBattleState::SpeedDown, {}, 0.05f); // the move ends before its flight does
    launch("hero", hero.position() - engine::Point{0, 50});
    tap();
    until([&] { return unit("friend").mFriendAttacking == 50; });
    untilPlayersTurn();
    EXPECT_EQ(unit("friend").mFriendAttacking, 0);
}

TEST_F(Smash, EachRingIsSmallerThanTheLast)
{
    // The ogre's rim is 60 points away, and the rings reach 84, 69, 54 and 39.
    give("hero", kBattleState::SmashInRings, {}, 4);
    placeUnit(unit("ogre"), hero.position() + engine::Point{0, 24 + 60});
    smash();
    EXPECT_EQ(timesLogged("hit ogre"), 2);
}

TEST_F(Smash, AStatePlaysItsSkillOnEachEnemyHit)
{
    give("hero", kBattleState::SmashSkill,
         R"({"effect_type": 1, "damage_rate": 2, "attack_area": {"area_type": 84}})");
    smash();
    EXPECT_TRUE(logged({"hit ogre by hero 100", "hit ogre by hero 200"}));
    EXPECT_EQ(booked("friend"), 0);
}

TEST_F(Smash, ASkillMakesTheFriendsAroundSmash)
{
    placeUnit(unit("friend"), unit("imp").position() - engine::Point{0, 60});
    play("hero", R"({"effect_type": 57, "attack_area": {"area_type": 0, "target_side": 2}})");
    EXPECT_TRUE(logged({"hit imp by friend 100"}));
    EXPECT_EQ(booked("ogre"), 0);
    EXPECT_FALSE(move.isSmashAskedFor());
}

TEST_F(Smash, AsTheFirstHitItSetsOffASkillThatRuns)
{
    CharacterSkillInfo& skill =
        learnt("hero", R"({"movement_type": 4, "action_type": 46, "action_type_param": 2, "effect_type": 1,
                           "damage_rate": 3, "attack_area": {"area_type": 4, "target_side": 4}})");
    for (const bool runs : {true, false}) {
        if (!runs) skill.mMovementEnd(false);
        forgetLog();
        mSetComboCount(battle(), 0);
        smash();
        EXPECT_EQ(timesLogged("hit ogre by hero 300"), runs);
    }
}

TEST_F(Smash, AChangedShapeDecidesWhoIsHit)
{
    battle().stage.dialBase().child(Stage::kDialTag)->setContentSize({160, 186});
    learn("hero",
          R"({"action_type": 136, "attack_area": {"area_type": 2, "area_type_w": 700, "area_type_h": 20}})");
    placeUnit(unit("imp"), hero.position() + engine::Point{220, 0});
    placeUnit(unit("ogre"), hero.position() + engine::Point{0, 80});
    smash();
    EXPECT_EQ(booked("imp"), 100);
    EXPECT_EQ(booked("ogre"), 0);
}

TEST_F(Smash, ASkillLetsItGoOffAroundSomebodyElse)
{
    learn("hero", R"({"action_type": 433, "action_rate": 100, "action_type_param": 1,
        "attack_area": {"area_type": 0, "target_side": 4}})");
    unit("ogre").mSetCurrentHp(10);
    smash();
    EXPECT_EQ(booked("imp"), 100);
    EXPECT_EQ(booked("ogre"), 0);
}

TEST_F(Smash, ChainsASkillOfItsUserAndOneOfEachFriend)
{
    unit("friend").mSetCurrentHp(500);
    learn("hero", smashSkill(R"("smashadditionchainskill": true)", R"("chain_skills": [
        {"action_type": 149, "action_type_param": 0, "movement_type": 3, "action_rate": 100,
         "effect_type": 1, "damage_rate": 3, "attack_area": {"area_type": 3}},
        {"action_type": 149, "action_type_param": 1, "action_type_param_sub": 1, "movement_type": 3,
         "action_rate": 100, "effect_type": 19, "damage_rate": -40, "attack_area": {"area_type": 6}}])"));
    smash();
    EXPECT_TRUE(logged({"hit ogre by hero 100", "hit ogre by hero 300"}));
    EXPECT_EQ(unit("friend").damage.mGetDamageInCurrentHp(), 540);
    EXPECT_EQ(booked("imp"), 0);
}

TEST_F(Smash, PlacesAGadgetAndThrowsItAtTheNearestEnemy)
{
    learn("hero", R"({"action_type": 49, "gadget_data": [{"position_list": [{"x": -40}],
        "gadget": {"gadget_id": 77, "w": 8, "hit_point": 1, "throw_flag": 1}}]})");
    learn("hero",
          R"({"action_type": 157, "effect_type": 1, "damage_rate": 3, "attack_area": {"area_type": 3}})");
    smash();
    EXPECT_TRUE(logged({"hit ogre by hero 100", "hit ogre by hero 300"}));
    EXPECT_TRUE(battle().field.gadgets().list().empty()) << "the throw has used it up";
}

struct AbilityCase {
    const char* name;
    std::string skill;
};
class SmashWithAbility : public Smashing<SkillTable<AbilityCase>> {};
INSTANTIATE_TEST_SUITE_P(
    , SmashWithAbility,
    testing::Values(AbilityCase{"Stronger", smashSkill(R"("attack": {"use_card_value": true})")},
                    AbilityCase{"Wider", R"({"effect_type": 27, "smash_range_add": 300})"},
                    AbilityCase{"OfAnotherShape", R"({"action_type": 136,
            "attack_area": {"area_type": 2, "area_type_w": 700, "area_type_h": 20}})"},
                    AbilityCase{"AroundSomebodyElse", R"({"action_type": 433, "action_type_param": 1,
            "attack_area": {"area_type": 0, "target_side": 4}})"},
                    AbilityCase{"Chained",
                                smashSkill(R"("smashadditionchainskill": true)", R"("chain_skills": [
            {"action_type": 149, "movement_type": 3, "action_rate": 100, "effect_type": 1,
             "damage_rate": 3, "attack_area": {"area_type": 3}}])")}),
    SmashWithAbility::nameOf);

TEST_P(SmashWithAbility, IsAPlainOneWhileTheAbilityIsSealed)
{
    battle().stage.dialBase().child(Stage::kDialTag)->setContentSize({160, 186});
    placeUnit(unit("imp"), hero.position() + engine::Point{220, 0});
    unit("ogre").mSetCurrentHp(500);
    learn("hero", GetParam().skill);
    const auto takes = [&] {
        const std::pair before{booked("ogre"), booked("imp")};
        smash();
        return std::pair{booked("ogre") - before.first, booked("imp") - before.second};
    };
    const std::pair<int64_t, int64_t> plain{100, 0};
    give("hero", kBattleState::AbilitiesSealed);
    EXPECT_EQ(takes(), plain);
    hero.states.mRemoveStateImmediately(kBattleState::AbilitiesSealed);
    EXPECT_NE(takes(), plain);
}

TEST(SmashCaption, ListsWhatHappenedInItsOwnOrder)
{
    SmashDeeds deeds;
    EXPECT_EQ(deeds.caption(), "");
    deeds.set(SmashDeeds::Shrink).set(SmashDeeds::Heal).set(SmashDeeds::BlastOff);
    EXPECT_EQ(deeds.caption(), "追撃＋回復＋吹き飛ばし＋メダル縮小");
}

// --- How far

struct RangeCase {
    const char* name;
    std::string skill;
    int state;
    float power;
    float range; // beyond the coin; 60 by itself
};
const RangeCase kRanges[] = {
    {"AddedThenMultiplied", smashSkill(R"("range": {"add": 10, "mul": 2})"), 0, 0, 140},
    {"ShareOfBase", "{}", 276, 0.5f, 90},
    {"Shrunk", "{}", 162, 0.25f, 45},
    {"Doubled", "{}", 55, 1, 120},
    {"FixedBySkill", R"({"effect_type": 27, "smash_range_add": 15})", 0, 0, 75},
    {"ByWhatIsLeftOfTheMove",
     R"({"effect_type": 27, "damage_calc": 12, "damage_rate": 0.01, "damage_rate_max": 40})", 0, 0, 100},
    {"ByThoseOfOneElement",
     R"({"effect_type": 27, "damage_calc": 26, "damage_calc_param": 9, "damage_rate": 0.5})", 0, 0, 120},
};
using SmashReach = Smashing<SkillTable<RangeCase>>;
INSTANTIATE_TEST_SUITE_P(, SmashReach, testing::ValuesIn(kRanges), SmashReach::nameOf);

TEST_P(SmashReach, GrowsWithSkillsAndStates)
{
    move.restartFrames();
    learn("hero", GetParam().skill);
    if (GetParam().state) give("hero", kBattleState{GetParam().state}, {}, GetParam().power);
    EXPECT_FLOAT_EQ(mGetSmashRange(hero, {}).radius, GetParam().range + hero.motion.mGetRadius());
}

TEST_F(Smash, GrowsByAsMuchWhileItsUserStopsTime)
{
    give("hero", kBattleState::SmashRangeTimes, {}, 0.5f);
    const float range = mGetSmashRange(hero, {}).radius;
    give("hero", kBattleState::TimeStop);
    EXPECT_FLOAT_EQ(mGetSmashRange(hero, {}).radius, range);
}

// --- How often

TEST_F(Smash, ASkillOfSomeTurnsAddsToItOnlyWhileItIsOn)
{
    ZynBattleData& hero = unit("hero");
    const float range = mGetSmashRange(hero, {}).radius;
    const double attack = mGetSmashEffect(hero, {}, {})->attack.add;
    CharacterSkillInfo& skill = learnt("hero", R"({"movement_type": 0, "action_type": 49, "time_type": 1,
        "time_param": 2, "smash_effects": [{"attack": {"mul": 3}, "range": {"add": 30}}]})");
    for (const bool isOn : {false, true, false}) {
        isOn ? skill.mSetMovement() : skill.mMovementEnd(true);
        EXPECT_FLOAT_EQ(mGetSmashRange(hero, {}).radius, range + (isOn ? 30 : 0));
        EXPECT_DOUBLE_EQ(mGetSmashEffect(hero, {}, {})->attack.add, attack * (isOn ? 3 : 1));
    }
}

TEST_F(Smash, RipplesAddUp)
{
    give("hero", kBattleState::DoubleSmash);
    give("hero", kBattleState::TripleSmash);
    EXPECT_TRUE(mSetSmash(hero, false, false));
    EXPECT_EQ(queued(*mGetSmashSkill(hero)), 5);
    EXPECT_EQ(move.smashPopsDue, 5);
}

TEST_F(Smash, EachBlastCounts)
{
    give("hero", kBattleState::DoubleSmash);
    give("hero", kBattleState::MoreSmashes, {}, 1);
    smash();
    EXPECT_EQ(battle().comboCount(), 2);
    smash();
    EXPECT_EQ(battle().comboCount(), 4);
}

TEST_F(Smash, AVoidOneIsSpentAllTheSame)
{
    give("hero", kBattleState::SmashVoid);
    EXPECT_TRUE(mSetSmash(hero, true, true));
    EXPECT_TRUE(battle().queue.empty());
    EXPECT_TRUE(move.tapUsed);
}

TEST_F(Smash, AStateGivesFurtherOnes)
{
    give("hero", kBattleState::MoreSmashes, {}, 1);
    smash();
    EXPECT_FALSE(move.tapUsed);
    EXPECT_FALSE(move.smashStopped);
    smash();
    EXPECT_TRUE(move.smashStopped);
}

TEST_F(Smash, TheComboBuysOne)
{
    give("hero", kBattleState::MoreSmashesForCombo, {}, 10);
    give("hero", kBattleState::ComboTimes, {}, 2); // which the price isn't
    const auto& companion = learnt("hero", R"({"action_type": 265, "no_target": true})");
    mSetComboCount(battle(), 150);
    move.tapUsed = move.comboSmashArmed = true;
    mConsumeSmash(hero);
    EXPECT_EQ(battle().comboCount(), 89);
    EXPECT_FALSE(move.tapUsed);
    EXPECT_EQ(queued(companion), 1);
}

TEST_F(Smash, TheGaugeBuysOneWhileItHoldsThePrice)
{
    give("hero", kBattleState::MoreSmashesForGauge, {}, 1.5f);
    for (int points : {15, 14}) {
        setPoints(points);
        move.tapUsed = true;
        mConsumeSmash(hero);
        EXPECT_EQ(move.smashCostDue, points == 15);
        EXPECT_EQ(move.smashStopped, points == 14);
    }
}

TEST_F(Smash, ASkillTakesItsPlaceAsOftenAsItHasUses)
{
    const auto& change = learnt("hero", R"({"action_type": 230, "use_count": 2, "cost": 10})");
    setPoints(500);
    for (int tap = 0; tap < 3; ++tap)
        mSetSmash(hero, true, true);
    EXPECT_EQ(queued(change), 2);
    EXPECT_EQ(battle().queue.records().size(), 2u);
    EXPECT_EQ(battle().points.points(), 300);
    EXPECT_TRUE(hero.isActiveState(kBattleState::UsedSmashChange));
}

TEST_F(Smash, ASkillTakesItsPlaceAtFurtherTapsUntilAnotherFollows)
{
    const std::string more =
        R"("movement_type": 2, "action_rate": 100, "effect_type": 1, "tap_lock_off": true,
        "attack_area": {"area_type": 1, "area_type_w": 800, "target_side": 4})";
    for (const auto& [when, followers] : {std::pair{1, 1}, {4, 0}}) {
        SCOPED_TRACE(when);
        start();
        learn("hero", fill(R"({"movement_type": 3, "effect_type": 8, "chain_skills": [
            {"battle_skill_id": 23000, "action_type": 230, "action_type_param": %d, "use_count": 2, %s},
            {"battle_skill_id": 27500, "action_type": 275, %s}]})",
                           {when, more, more}));
        give("hero", kBattleState::TapSkillsOpen);
        give("hero", kBattleState::ReachFixed, {}, 90);
        forgetLog();
        launch("hero", engine::Point{300, 64});
        for (int tapped = 0; tapped < 6; ++tapped) {
            frames(12);
            tap();
        }
        untilPlayersTurn();
        EXPECT_EQ(timesLogged("play hero 23000"), 2);
        EXPECT_EQ(timesLogged("play hero 27500"), followers);
    }
}

TEST_F(Smash, ASkillTakesItsPlaceAfterAStrongPull)
{
    learn("hero", R"({"movement_type": 4, "action_type": 230, "action_type_param": 3,
        "action_type_param_sub": 50, "time_type": 3, "use_count": 2, "effect_type": 1,
        "attack_area": {"area_type": 1, "area_type_w": 800, "target_side": 4}})");
    for (const bool isChanged : {true, true, false}) {
        forgetLog();
        launch("hero", engine::Point{64, 20});
        frames(12);
        tap();
        untilPlayersTurn();
        EXPECT_EQ(timesLogged("hit imp"), isChanged);
        EXPECT_EQ(timesLogged("play hero 5002001"), !isChanged);
        pass("friend");
    }
}

} // namespace
