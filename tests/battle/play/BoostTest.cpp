#include "battle/play/Boost.h"

#include "battle/play/ContactRules.h"
#include "battle/play/HitReactions.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/MasterTables.h"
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
