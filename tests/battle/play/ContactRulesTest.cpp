#include "battle/play/ContactRules.h"

#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/flow/Units.h"
#include "battle/play/Combo.h"
#include "battle/play/HitEffect.h"
#include "battle/play/SharedSkills.h"
#include "battle/store/MasterTables.h"
#include "tests/battle/SkillTest.h"

#include <box2d/b2_circle_shape.h>

using namespace Zyn;

namespace {

// --- Skills that add to the combo

struct CountCase {
    const char* name;
    const char* keys;
    int from5;
    bool fromBehind = false;
};
const CountCase kCounts[] = {
    {"Always", R"("action_type": 34)", 6},
    {"FromFive", R"("action_type": 56, "action_type_param": 5)", 6},
    {"FromSix", R"("action_type": 56, "action_type_param": 6)", 5},
    {"AtFive", R"("action_type": 200, "action_type_param": 5)", 6},
    {"UpToFour", R"("action_type": 391, "action_type_param": 4)", 5},
    {"FromBehind", R"("action_type": 181)", 6, true},
    {"FromBehindIfReady", R"("action_type": 189)", 5, true},
    {"Several", R"("action_type": 178, "action_type_param": 3)", 8},
    {"SeveralWhileItLasts",
     R"("action_type": 178, "action_type_param": 3, "action_type_param_sub": 1, "time_type": 3)", 5},
    {"NotWithoutLuck", R"("action_type": 34, "action_rate": 0)", 5},
};
using ComboCount = SkillTable<CountCase>;
INSTANTIATE_TEST_SUITE_P(, ComboCount, testing::ValuesIn(kCounts), ComboCount::nameOf);

TEST_P(ComboCount, OfAPlainBlow)
{
    learn("hero", std::string(R"({"effect_type": 1, )") + GetParam().keys + "}");
    const Rolled rolled(unit("hero"));
    const auto counted = [&] {
        return mCheckComboCountUpSkill({.attackData = &unit("hero")}, 5, GetParam().fromBehind, false);
    };
    EXPECT_EQ(counted(), GetParam().from5);
    give("hero", kBattleState::ComboCountsDown);
    EXPECT_EQ(counted(), 10 - GetParam().from5);
}

class ContactRules : public SkillTest {
protected:
    bool isBoosted(const std::string& json)
    {
        return mCheckCommandSkillDamageBoost(*gAddBattleSkillData(skill(json)));
    }
};

TEST_F(ContactRules, ACommandsComboNeverFallsBelowOne)
{
    learn("hero", R"({"action_type": 293, "action_type_param": 3, "effect_type": 1})");
    const SkillRecord command{.attackData = &unit("hero"),
                              .skillInfo = &learnt("hero", R"({"movement_type": 0, "effect_type": 1})")};
    EXPECT_EQ(mCheckComboCountUpCommandSkill(command, 2), 5);
    EXPECT_EQ(mCheckComboCountUpCommandSkill({.attackData = &unit("hero")}, 2), 2);
    give("hero", kBattleState::ComboCountsDown);
    EXPECT_EQ(mCheckComboCountUpCommandSkill(command, 2), 1);
}

TEST_F(ContactRules, ABoostLooksIntoWhatACommandBrings)
{
    EXPECT_TRUE(isBoosted(R"({"effect_type": 2})"));
    EXPECT_TRUE(isBoosted(R"({"add_skills": [{"effect_type": 1}]})"));
    EXPECT_FALSE(isBoosted(R"({"chain_skills": [{"effect_type": 1}]})"));
    EXPECT_TRUE(isBoosted(R"({"chain_skills": [{"effect_type": 1}], "attack_area": {"area_type": 31}})"));
    EXPECT_TRUE(isBoosted(R"({"effect_type": 50, "chain_skills": [{"effect_type": 1}]})"));
    EXPECT_FALSE(isBoosted(R"({"effect_type": 10, "add_skills": [{"effect_type": 1}]})"));
}

TEST_F(ContactRules, ContactSkillsStopWhenThereIsNothingLeftToWin)
{
    const ZynBattleData *hero = &unit("hero"), *ogre = &unit("ogre");
    mSetComboCount(battle(), 5000);
    EXPECT_TRUE(mCheckContactFriendState(hero));
    mSetComboCount(battle(), 5001);
    EXPECT_FALSE(mCheckContactFriendState(hero));

    hurt("ogre", 1000, "hero");
    hurt("imp", 1000, "hero");
    for (int points : {999, 1000}) {
        setPoints(points);
        EXPECT_EQ(checkEnemyAllDeathAndGaugeMax(hero, hero), points == 1000);
        EXPECT_EQ(mCheckContactFriendStateEnemyAllDeathAndGaugeMax(hero, ogre), points == 999);
    }
}

TEST_F(ContactRules, ASkillCanNameTheOppositeWall)
{
    const int kOpposite[] = {kBottomWall, kTopWall, kLeftWall, kRightWall, 0};
    for (int param = 0; param < 5; ++param) {
        const auto& skill =
            learnt("hero", R"({"attack_area": {"target_condition_param": )" + std::to_string(param) + "}}");
        for (const ZynBattleData* wall : battle().field.mWallBodies)
            EXPECT_EQ(mIsSuccessWhenTargetConditonFieldSurfaceOtherSide(wall, skill),
                      wall->mCharacterType == kOpposite[param]);
    }
}

TEST_F(ContactRules, ALeaderLetsTheTeamEvadeInTheFirstTurns)
{
    const auto* data =
        gAddBattleSkillData(skill(R"({"action_type": 387, "action_type_param": 2, "effect_type": 103,
        "damage_rate": 100, "attack_area": {"target_side": 2}})"));
    battle().shared.leaderSkills.push_back(CharacterSkillInfo::create(data, kSkillSlot::Leader, 0));
    battle().turn.mTurnNumber = 2;
    EXPECT_TRUE(mCheckContactThroughLeaderSkill(unit("ogre"), unit("hero")));
    EXPECT_FALSE(mCheckContactThroughLeaderSkill(unit("hero"), unit("ogre")));
    battle().turn.mTurnNumber = 3;
    EXPECT_FALSE(mCheckContactThroughLeaderSkill(unit("ogre"), unit("hero")));
}

TEST_F(ContactRules, ATouchDelaysAnEnemyUnlessItsCountRunsTheOtherWay)
{
    setActor(unit("hero"));
    give("hero", kBattleState::DelaysOnContact);
    give("imp", kBattleState::CountReversed);
    for (const char* name : {"ogre", "imp"}) {
        unit(name).mBreakdownLimit = 5;
        mSetMoveSelfContactAddActionCount(unit(name));
    }
    EXPECT_EQ(unit("ogre").skills.actionCount(), 9);
    EXPECT_EQ(unit("imp").skills.actionCount(), 7);
}

TEST_F(ContactRules, AUnitFeelsAShareOfItsGiversPain)
{
    unit("imp").states.mSetState(kBattleState::SharedPain,
                                 {.turns = 3, .giver = &unit("ogre"), .power = 0.25f});
    play("hero",
         R"({"effect_type": 1, "damage_rate": 4, "attack_area": {"area_type": 4, "target_side": 4}})");
    EXPECT_EQ(booked("ogre"), 400);
    EXPECT_EQ(booked("imp"), 100);
}

TEST_F(ContactRules, ASpotIsTakenByThoseWhoAreNotIgnored)
{
    const b2CircleShape shape = circleShape(0.5f);
    const auto takenBy = [&](const char* name) {
        return mCheckContact(battle(), unit(name).position(), shape, kBattleSideId::Own, false, 1 << 1);
    };
    EXPECT_EQ(takenBy("hero"), nullptr);
    EXPECT_EQ(takenBy("imp"), &unit("imp"));
}

// --- A hit from behind

using HitFromBehind = SkillTest;

TEST_F(HitFromBehind, HoldsTheBattleOnlyWhileItsTargetStands)
{
    const CalcDamageOption option{.isBackAttack = true};
    for (const bool isBeaten : {false, true}) {
        battle().queue.attackEnd = {};
        unit("ogre").mTotalDamage = isBeaten ? unit("ogre").mGetMaxHp() : 0;
        dealOrdinaryDamageEffectProcess_MoveGadget({unit("hero"), unit("ogre"), {}, {}, option}, nullptr, true,
                                                   true);
        EXPECT_EQ(battle().queue.attackEnd.gadgetPrompt, !isBeaten);
    }
}

} // namespace
