#include "battle/play/Boost.h"

#include "battle/play/ContactRules.h"
#include "battle/play/HitReactions.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;

namespace {

/// What is done to a hit while it is booked.
class BookedHitTest : public BattleTest {
protected:
    BookedHitTest()
    {
        own("hero", {.cell = {10, 4}});
        own("friend", {.cell = {4, 4}});
        enemy("ogre", {.cell = {16, 4}});
        start();
    }

    SkillEffectPhaseData& phase() { return battle().queue.phase; }
    engine::Ref<CharacterSkillInfo> striking(const std::string& json)
    {
        return CharacterSkillInfo::create(gAddBattleSkillData(skill(json)), kSkillSlot::Command, 0);
    }
    void beginHit(const char* attacker, const char* target)
    {
        phase().mInit({.attacker = &unit(attacker), .attackBody = &unit(attacker)});
        phase().mAddAttacked(unit(target));
    }
};

TEST_F(BookedHitTest, OnlyTheBoostConditionsThatHoldAreMarked)
{
    const auto skill = striking(R"({"damage_boost_conditions": [
        {"action_type": 18, "action_type_param": 50},
        {"action_type": 18, "action_type_param": 51, "effect_type": 8},
        {"action_type": 20}]})");
    hurt("ogre", 500, "hero");
    CalcDamageOption option;
    mSetDamageBoostAction(skill, &unit("hero"), &unit("ogre"), 0, option);

    ASSERT_EQ(option.damageBoosts.size(), 3u);
    EXPECT_FALSE(option.damageBoosts[0].met);
    EXPECT_TRUE(option.damageBoosts[1].met);
    EXPECT_FALSE(option.damageBoosts[2].met);
    EXPECT_TRUE(option.isBackAttack);
}

TEST_F(BookedHitTest, EachConditionAsksItsOwnQuestion)
{
    // The ogre is a red vampire, 96 points away; the imp beside it is in the skill's area, too.
    enemy("imp", {.cell = {18, 4}});
    start();
    unit("ogre").states.mAttribute.set(CharacterGroups::Vampire);
    hurt("ogre", 600, "hero");
    const struct {
        const char* question;
        int type, holdsFor, failsFor; ///< with these parameters
        int combo = 5;
    } kConditions[] = {
        {"colour", 1, 0, 1},
        {"from a combo", 11, 5, 6},
        {"up to a combo", 12, 5, 4},
        {"within a distance", 14, 100, 40},
        {"targets at least", 17, 2, 3},
        {"hit points below", 18, 41, 40},
    };
    const auto holds = [&](int type, int param, int combo) {
        const auto skill = striking(fill(R"({"attack_area": {"area_type": 0, "target_side": 4},
            "damage_boost_conditions": [{"action_type": %d, "action_type_param": %d, "effect_type": 2}]})",
                                         {type, param}));
        CalcDamageOption option{.comboCount = combo};
        mSetDamageBoostAction(skill, &unit("hero"), &unit("ogre"), 0, option);
        return option.damageBoosts.at(0).met;
    };
    for (const auto& row : kConditions) {
        EXPECT_TRUE(holds(row.type, row.holdsFor, row.combo)) << row.question;
        EXPECT_FALSE(holds(row.type, row.failsFor, row.combo)) << row.question;
    }
    constexpr int kVampires = 4, kNight = 13;
    for (int group : {kVampires, 5, 6, 7, 8, 10, kNight})
        EXPECT_EQ(holds(group, 0, 0), group == kVampires || group == kNight) << group;
}

TEST_F(BookedHitTest, AConditionThatHoldsAddsDamageAndStates)
{
    const auto skill =
        striking(R"({"damage_boost_conditions": [{"action_type": 19, "effect_type": 2, "area_type": 3,
        "power": 0.5, "damage_calc": 1, "generation_target_kind": 0, "state_list": [{"add_state_id": 16, "add_state_turn": 2}]}]})");
    beginHit("hero", "ogre");
    CalcDamageOption option;
    mSetDamageBoostAction(skill, &unit("hero"), &unit("ogre"), 0, option);
    mSetDamageBoostSubDamage(skill, &unit("hero"), option, 100, true);
    mSetDamageBoostSubDamage(skill, &unit("hero"), option, 100, false);
    phase().mFinal();

    EXPECT_EQ(timesLogged("hit ogre by hero 150"), 1);
    EXPECT_TRUE(unit("ogre").states.mIsContainStateInResultState(kBattleState::Poison, &unit("hero")));
}

TEST_F(BookedHitTest, FurtherDamageGoesByItsOwnBase)
{
    enum { kDamage = 2, kHeal = 3, kCancel = 7 };
    const struct {
        int effect;
        kDamageCalc by;
        int64_t booked; ///< beside the hit's own 100
    } kCases[] = {
        {kDamage, kDamageCalc::GivenDamage, 50},   {kDamage, kDamageCalc::OwnMaxHp, 500},
        {kDamage, kDamageCalc::TeamHp, 800},       {kDamage, kDamageCalc::TargetHpLeft, 400},
        {kHeal, kDamageCalc::GivenDamage, -50},    {kHeal, kDamageCalc::OwnMaxHp, -500},
        {kCancel, kDamageCalc::GivenDamage, -300}, // the hit, and what was booked before
    };
    unit("hero").mSetCurrentHp(600);
    for (const auto& [effect, by, booked] : kCases) {
        unit("ogre").mTotalDamage = 200;
        const auto skill =
            striking(fill(R"({"damage_boost_conditions": [{"action_type": 19, "effect_type": %d,
            "area_type": 3, "power": 0.5, "damage_calc": %d, "damage_calc_reflection_kind": 1}]})",
                          {effect, numberOf(by)}));
        beginHit("hero", "ogre");
        CalcDamageOption option;
        mSetDamageBoostAction(skill, &unit("hero"), &unit("ogre"), 0, option);
        mSetDamageBoostSubDamage(skill, &unit("hero"), option, 100, false);
        phase().mFinal();
        EXPECT_EQ(unit("ogre").mTotalDamage - 200, booked) << "effect " << effect << " by " << numberOf(by);
    }
}

TEST_F(BookedHitTest, AConditionCountsGadgetsAndMaySpendThem)
{
    const BattleGadgetData data{.gadgetId = 77, .w = 8, .h = 8, .hitPoint = 10};
    const struct {
        int area, use;
        int64_t damage;
        bool heroKeeps, ogreKeeps; ///< the gadget beside it
    } kCases[] = {{0, 0, 200, true, true},  {0, 1, 200, false, false}, {1, 1, 150, false, true},
                  {4, 1, 150, true, false}, {5, 1, 150, true, false},  {5, 2, 150, true, true}};
    for (const auto& [area, use, damage, heroKeeps, ogreKeeps] : kCases) {
        start();
        const auto beside = [&](const char* name) -> ZynBattleData& {
            return initBattleGadget(battle(), unit(name).position() + engine::Point{0, 30}, data,
                                    &unit("hero"), 0);
        };
        const ZynBattleData &ofHero = beside("hero"), &ofOgre = beside("ogre");
        learn("hero", fill(R"({"effect_type": 1, "attack_area": {"area_type": 4, "target_side": 4},
            "damage_boost_conditions": [{"action_type": 19, "area_type": %d, "area_type_param": 40,
                                         "use_type": %d, "power": 0.5}]})",
                           {area, use}));
        Trigger(unit("hero")).queue(*unit("hero").skills.all().back());
        PopContactEvent(battle());
        until([&] { return !battle().queue.mUpdateSkillEffect(1 / 60.0f); });
        EXPECT_EQ(unit("ogre").mTotalDamage, damage) << area;
        EXPECT_EQ(std::pair(ofHero.isOnField(), ofOgre.isOnField()), std::pair(heroKeeps, ogreKeeps)) << area;
    }
}

TEST_F(BookedHitTest, SomeCoversComeOnlyForAHitThatWouldKill)
{
    learn("friend", R"({"effect_type": 7, "attack_area": {"area_type": 45, "area_type_w": 200}})");
    beginHit("ogre", "hero");
    mCheckCoverSkill(&unit("ogre"), unit("hero"), 999, false);
    EXPECT_EQ(phase().mGetCoverCharacter(unit("hero")), nullptr);
    mCheckCoverSkill(&unit("ogre"), unit("hero"), 1000, false);
    EXPECT_EQ(phase().mGetCoverCharacter(unit("hero")), &unit("friend"));
}

TEST_F(BookedHitTest, WhoeverSharesThePainJoinsTheHit)
{
    beginHit("ogre", "hero");
    mCheckPainSkill(battle(), {{{kBattleState::SharedPain, &unit("friend"), 40},
                                {kBattleState::SharedPain, &unit("ogre"), 0}}});
    EXPECT_FALSE(phase().mIsRegisteredTarget(&unit("ogre")));
    phase().mFinal();
    EXPECT_TRUE(logged({"hit friend by ogre 40"}));
}

TEST_F(BookedHitTest, AKnockBackGoesWhereItsTypeSays)
{
    const auto push = [&](int type, int areaType = 1) {
        const auto skill = striking(
            fill(R"({"knock_back_power": 3, "knock_back_type": %d, "attack_area": {"area_type": %d}})",
                 {type, areaType}));
        return mGetKnockBack(*skill, unit("hero"), unit("ogre"), {0, 0});
    };
    unit("hero").body().moveTo({4, 5});
    unit("ogre").body().moveTo({8, 5});
    EXPECT_EQ(push(0), b2Vec2(3, 0));
    EXPECT_EQ(push(5), b2Vec2(-3, 0));
    EXPECT_EQ(push(9), b2Vec2(0, -3));
    EXPECT_EQ(push(0, 9), b2Vec2(-3, 0)) << "away from the right border";

    give("ogre", kBattleState::NoKnockBack);
    EXPECT_EQ(push(0), b2Vec2(0, 0));
}

} // namespace
