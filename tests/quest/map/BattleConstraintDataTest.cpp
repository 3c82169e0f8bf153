#include "quest/map/BattleConstraintData.h"

#include "game/core/config/LiteralReader.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gtest/gtest.h>

using Constraint = BattleConstraintData;
using Target = Constraint::TargetData;

TEST(BattleConstraintData, ChildrenJoinTheParameterInTheirOwnWay)
{
    const struct {
        float own;
        Constraint child;
        float joined;
    } kCases[] = {
        {10, {.param = 5}, 15},
        {10, {.overlapType = Constraint::kProduct, .param = 3}, 30},
        {0, {.overlapType = Constraint::kProduct, .param = 3}, 3},
        {10, {.overlapType = Constraint::kMaximum, .param = 12}, 12},
        {10, {.overlapType = Constraint::kMinimum, .param = 12}, 10},
        {10, {.overlapType = Constraint::kReplace, .param = 4}, 4},
        {10, {.overlapType = Constraint::kReplace, .param = 0}, 10},
        {10, {.param = 5, .active = false}, 10},
    };
    for (const auto& [own, child, joined] : kCases) {
        Constraint stack{.originParam = own, .param = 99, .children = {child}};
        stack.UpdateConstraintParam();
        EXPECT_EQ(stack.param, joined) << own << " and " << child.param << " by " << child.overlapType;
    }
}

TEST(BattleConstraintData, TwoRulesAreTheSameWhenTheyDoTheSameToTheSameUnits)
{
    Constraint one{.masterId = 1}, other{.masterId = 2};
    other.target.elements[Target::kRed] = true;
    EXPECT_TRUE(one.CheckSameConstraint(&other)) << "neither looks at elements";
    one.target.checksElement = other.target.checksElement = true;
    EXPECT_FALSE(one.CheckSameConstraint(&other));
    other.masterId = 1;
    EXPECT_TRUE(one.CheckSameConstraint(&other));
}

TEST(BattleConstraintData, ItsSentenceNamesTurnsElementsAndNumbers)
{
    const MemoryAssets files{
        {{"literals_rules.json", R"({"constraint_7": "%dコンボ以下で%d", "constraint_9": "1/%d"})"}}};
    const LiteralReader texts = LiteralReader::create("rules");
    Constraint rule{.type = kBattleConstraint{7}, .typeParam = 3, .param = 50.9f, .turn = 2};
    rule.target.checksElement = true;
    rule.target.elements.set(Target::kBlue).set(Target::kGreen);
    EXPECT_EQ(rule.GetConstraintTargetNameData(&texts), "2ターンの間緑青属性の3コンボ以下で50");

    rule.type = kBattleConstraint{9};
    rule.turn = 0;
    rule.target.elements.set().reset(Target::kGold);
    EXPECT_EQ(rule.GetConstraintTargetNameData(&texts), "金属性以外の1/50");
    rule.target.elements.set();
    EXPECT_EQ(rule.GetConstraintTargetNameData(nullptr), "1/50");
}
