#include "battle/triggers/FieldCondition.h"

#include "battle/play/Combo.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillPoints.h"
#include "battle/triggers/Death.h"
#include "battle/unit/UnitSkills.h"
#include "tests/battle/triggers/TriggerTest.h"

using namespace Zyn;

namespace {

class FieldConditionTest : public TriggerTest {
protected:
    const CharacterSkillInfo& learnCondition(kActionType kind, int param, int sub = 0,
                                             kMovementType type = kMovementType::FieldCondition)
    {
        learn("hero", skillOf(kind, param, sub, fill(R"(, "movement_type": %d)", {numberOf(type)})));
        return *unit("hero").skills.all().back();
    }
    int update()
    {
        return queuedDuring([&] { mUpdateFieldConditonSkill(battle()); });
    }
    int addPoints(int amount)
    {
        return queuedDuring([&] { battle().points.mAddSkillPoint(amount); });
    }
};

TEST_F(FieldConditionTest, WhichConditionsHold)
{
    const struct {
        kActionType kind;
        int param;
        bool holds;
    } kCases[] = {{kActionType::FieldFriendsAtMost, 2, true},
                  {kActionType::FieldFriendsAtMost, 1, false},
                  {kActionType::FieldOutnumbered, 0, false},
                  {kActionType::FieldHpAtLeast, 60, true},
                  {kActionType::FieldHpAtLeast, 61, false},
                  {kActionType::FieldHpAtMost, 99, false},
                  {kActionType::FieldGaugeAtLeast, 30, true},
                  {kActionType::FieldGaugeAtLeast, 31, false},
                  {kActionType::FieldGaugeAtMost, 30, true},
                  {kActionType::FieldBossPresent, 0, false},
                  {kActionType::FieldElementsExactly, 2, true},
                  {kActionType::FieldElementsExactly, 1, false},
                  {kActionType::FieldDuel, 0, false},
                  {kActionType::FieldNotMoreUnits, 0, true},
                  {kActionType::FieldFavouriteSupporter, 0, false},
                  {kActionType::FieldFriendsAtLeast, 2, true},
                  {kActionType::FieldFriendsAtLeast, 3, false},
                  {kActionType::FieldHpAtLeastAgain, 60, true},
                  {kActionType::FieldHpAtMostAgain, 60, false}};
    for (const auto& each : kCases) {
        start();
        hurt("hero", 395, "ogre");
        battle().points.restore(309, SkillPoints::kFull);
        const CharacterSkillInfo& learnt = learnCondition(each.kind, each.param);
        EXPECT_EQ(update(), each.holds) << numberOf(each.kind) << " with " << each.param;
        EXPECT_EQ(learnt.active, each.holds);
    }
}

TEST_F(FieldConditionTest, ExactlySoManyPercentAreAtMostAndAtLeastSoMany)
{
    using enum kActionType;
    for (int percent : {29, 30}) {
        for (kActionType kind : {FieldHpAtMost, FieldHpAtLeast}) {
            start();
            unit("hero").mSetCurrentHp(unit("hero").mGetMaxHp() * percent / 100);
            learnCondition(kind, percent);
            EXPECT_EQ(update(), 1) << numberOf(kind) << " with " << percent;
        }
    }
}

TEST_F(FieldConditionTest, ADuelIsOneAgainstOneAndAStateHoldsItsSkill)
{
    for (const bool isHeld : {false, true}) {
        start();
        const CharacterSkillInfo& learnt = learnCondition(kActionType::FieldDuel, kMarkNumber);
        if (isHeld) give("hero", kMark);
        hurt("friend", 1000, "ogre");
        pass("hero");
        EXPECT_FALSE(learnt.active);
        hurt("imp", 1000, "hero");
        pass("hero");
        EXPECT_EQ(learnt.active, !isHeld);
    }
}

TEST_F(FieldConditionTest, ASmashForTheHurtIsOnOnlyWhileItsUserIsHurt)
{
    start();
    learn("hero", R"({"action_type": 49, "movement_type": 4,
        "smash_condition": {"hp_rates": [{"is_self": true, "is_or_less": true, "rate": 0.5}]}})");
    const CharacterSkillInfo& smash = *unit("hero").skills.all().back();
    for (const auto& [hp, isOn] : {std::pair{1000, false}, {500, true}, {501, false}, {1, true}}) {
        unit("hero").mSetCurrentHp(hp);
        update();
        EXPECT_EQ(smash.active, isOn) << hp;
    }
}

TEST_F(FieldConditionTest, ASkillGoesWithItsConditionUnlessItStays)
{
    for (kMovementType type : {kMovementType::FieldCondition, kMovementType::FieldConditionOnce}) {
        start();
        const CharacterSkillInfo& learnt = learnCondition(kActionType::FieldFriendsAtMost, 1, 0, type);
        unit("friend").mSetExclusion();
        EXPECT_EQ(update(), 1);
        EXPECT_EQ(update(), 0);
        unit("friend").mClearExclusion();
        update();
        EXPECT_EQ(learnt.active, type == kMovementType::FieldConditionOnce);
    }
}

TEST_F(FieldConditionTest, WhatItGaveGoesWithItWhomeverItsAreaWouldFindByThen)
{
    const struct {
        const char* name;
        std::string area;
    } kCases[] = {
        {"all friends", R"("area_type": 0)"},
        {"who had most hit points", fill(R"("area_type": %d)", {numberOf(kAreaType::MostHp)})},
        {"who was healthy", fill(R"("area_type": 0, "target_condition": %d, "target_condition_param": 50)",
                                 {numberOf(kTargetCondition::HpAtLeast)})},
        {"who had it not yet", fill(R"("area_type": 0, "target_condition": %d, "target_condition_param": %d)",
                                    {numberOf(kTargetCondition::NotInState), kMarkNumber})},
    };
    for (const auto& each : kCases) {
        start();
        learn("hero", fill(R"({"action_type": %d, "action_type_param": 50, "movement_type": 1,
            "effect_type": %d, "attack_area": {"target_side": 2, %s}, "add_state_list": [{"add_state_id": %d,
            "add_state_turn": -1, "add_state_immediately_apply": true}]})",
                           {numberOf(kActionType::FieldHpAtLeast), numberOf(kEffectType::GiveStates),
                            each.area, kMarkNumber}));
        pass("friend");
        EXPECT_TRUE(unit("hero").isActiveState(kMark)) << each.name;
        hurt("hero", 600, "ogre");
        update();
        EXPECT_FALSE(unit("hero").isActiveState(kMark) || unit("friend").isActiveState(kMark)) << each.name;
    }
}

TEST_F(FieldConditionTest, ASkillPlaysAsOftenAsItsUsesAllow)
{
    start();
    learn("hero", skillOf(kActionType::FieldHpAtLeastAgain, 1, 0,
                          R"(, "movement_type": 1, "time_type": 3, "use_count": 2)"));
    forgetLog();
    pass("hero");
    EXPECT_EQ(timesLogged("queue hero"), 2);
}

TEST_F(FieldConditionTest, WhatItsLinkedSkillGaveGoesWithIt)
{
    constexpr kBattleState kLinkedMark = kBattleState::IconOnly4;
    const auto condition = [](kActionType kind, kBattleState mark, const std::string& more) {
        return fill(R"({"action_type": %d, "action_type_param": 50, "movement_type": 1, "effect_type": %d,
            "attack_area": {"area_type": 6, "target_side": 2}, "add_state_list": [{"add_state_id": %d,
            "add_state_turn": -1, "add_state_immediately_apply": true}]%s})",
                    {numberOf(kind), numberOf(kEffectType::GiveStates), numberOf(mark), more});
    };
    for (kActionType kind : {kActionType::FieldHpAtLeast, kActionType::FieldHpAtLeastAgain}) {
        start();
        const std::string linked =
            condition(kActionType::FieldHpAtLeastAgain, kLinkedMark, R"(, "time_type": 3, "use_count": 1)");
        learn("hero", condition(kind, kMark, R"(, "chain_skills": [)" + linked + "]"));
        pass("friend");
        EXPECT_TRUE(unit("hero").isActiveState(kMark) && unit("hero").isActiveState(kLinkedMark));
        hurt("hero", 600, "ogre");
        update();
        EXPECT_FALSE(unit("hero").isActiveState(kMark) || unit("hero").isActiveState(kLinkedMark));
    }
}

TEST_F(FieldConditionTest, ANumberOfFriendsStartsItsSkillOnceUntilItChanges)
{
    start();
    const CharacterSkillInfo& learnt = learnCondition(kActionType::FieldFriendsExactly, 2);
    forgetLog();
    pass("hero");
    EXPECT_EQ(timesLogged("queue hero"), 1);
    unit("friend").mSetExclusion();
    EXPECT_EQ(update(), 0);
    EXPECT_FALSE(learnt.active);
}

TEST_F(FieldConditionTest, TheGaugeIsAskedAgainOnlyOnceAnAnswerHasPlayed)
{
    for (const char* atOnce : {"true", "false"}) {
        start();
        const std::string marks =
            fill(R"({"add_state_id": %d, "add_state_turn": 2, "add_state_immediately_apply": %s})",
                 {kMarkNumber, atOnce});
        learn("hero",
              skillOf(kActionType::GaugeRisesTo, 50, kMarkNumber, R"(, "add_state_list": [)" + marks + "]"));
        battle().points.restore(600, SkillPoints::kFull);
        forgetLog();
        battle().flow.changeStep(kStepRepop);
        untilPlayersTurn();
        EXPECT_EQ(timesLogged("queue hero"), 1) << "marked at once: " << atOnce;
    }
}

TEST_F(FieldConditionTest, OneLeaderSkillStartsACallForEachOwnUnit)
{
    for (int i = 0; i < 2; ++i)
        leaderSkill(skillOf(kActionType::FieldFriendsExactly, 1, 0, R"(, "movement_type": 1)"));
    start();
    unit("friend").mSetExclusion();
    for (int fires : {1, 1, 0})
        EXPECT_EQ(update(), fires);
    unit("friend").mClearExclusion();
    update();
    EXPECT_FALSE(battle().shared.leaderSkills.front()->active);
}

TEST_F(FieldConditionTest, WhatALeaderSkillGivesLastsAsLongAsItsCondition)
{
    leaderSkill(
        fill(R"({"action_type": %d, "action_type_param": 1, "movement_type": 1, "effect_type": %d,
        "attack_area": {"area_type": 6, "target_side": 2},
        "add_state_list": [{"add_state_id": %d, "add_state_turn": -1, "add_state_immediately_apply": true}]})",
             {numberOf(kActionType::FieldFriendsAtMost), numberOf(kEffectType::GiveStates), kMarkNumber}));
    start();
    unit("friend").mSetExclusion();
    pass("hero");
    EXPECT_TRUE(unit("hero").isActiveState(kMark));
    unit("friend").mClearExclusion();
    update();
    EXPECT_FALSE(unit("hero").isActiveState(kMark));

    unit("hero").states.mSetState(kMark, {.turns = 9, .giver = &unit("hero")});
    unit("friend").mSetExclusion();
    pass("hero");
    unit("friend").mClearExclusion();
    update();
    EXPECT_TRUE(unit("hero").isActiveState(kMark)) << "what it has given itself stays";
}

TEST_F(FieldConditionTest, ALeaderSkillHelpsAUnitInNeedWhileItsUsesLast)
{
    leaderSkill(skillOf(kActionType::FieldFriendInNeed, 0, 30,
                        R"(, "movement_type": 4, "time_type": 3, "use_count": 1)"));
    start();
    hurt("friend", 600, "ogre");
    EXPECT_EQ(update(), 0);
    hurt("friend", 150, "ogre");
    EXPECT_EQ(update(), 1);
    EXPECT_TRUE(logged({"queue friend"}));
    EXPECT_EQ(update(), 0);
}

TEST_F(FieldConditionTest, ASkillThatFollowsTheGaugeTakesItsWaitingRecordAlong)
{
    start();
    const CharacterSkillInfo& learnt = learnCondition(kActionType::FieldGaugeAtLeastLive, 50, kMarkNumber);
    EXPECT_EQ(addPoints(499), 0);
    EXPECT_EQ(addPoints(1), 1);
    addPoints(-10);
    EXPECT_FALSE(learnt.active);
    EXPECT_TRUE(battle().queue.empty());
    give("hero", kMark);
    EXPECT_EQ(addPoints(100), 0);
}

TEST_F(FieldConditionTest, WhatAnswersTwoGainsAndALoss)
{
    expectAt(
        [&] {
            for (int amount : {500, 100, -200})
                addPoints(amount);
        },
        {{"a level, while its record waits", kActionType::GaugeRisesTo, 50, kMarkNumber, 1},
         {"not when marked", kActionType::GaugeRisesTo, 50, kMarkNumber, 0, state("hero", kMark)},
         {"a fall when marked", kActionType::GaugeFallsTo, 40, kMarkNumber, 1, state("hero", kMark)},
         {"each gain", kActionType::GaugeRises, 0, 0, 2},
         {"each change of the actor's from a level", kActionType::GaugeChangeAsActor, 50, 0, 2},
         {"not of another's", kActionType::GaugeChangeAsActor, 50, 0, 0, actor("friend")}});
}

TEST_F(FieldConditionTest, ASkillWhoseTurnsAreOverHearsNothingMore)
{
    constexpr int kAtFirstHit = 4;
    for (const auto& [kind, param] :
         {std::pair{kActionType::GaugeRises, 0}, std::pair{kActionType::GaugeChangeAsActor, 0},
          std::pair{kActionType::ComboLoop, 0}, std::pair{kActionType::OthersLifePoint, 0},
          std::pair{kActionType::FirstHit, kAtFirstHit}}) {
        start();
        learn("hero", skillOf(kind, param, 0, R"(, "movement_type": 4, "time_type": 1, "time_param": 1)"));
        for (bool isFirstTurn : {true, false}) {
            acts("hero");
            EXPECT_EQ(queuedDuring([&] {
                          battle().points.mAddSkillPoint(10);
                          mAddComboCount(battle(), 1);
                          mSetUseOtherLifePointSkillEvent_Single(unit("hero"), unit("friend"));
                      }),
                      isFirstTurn)
                << numberOf(kind);
            pass("hero");
            pass("friend");
        }
    }
}

} // namespace
