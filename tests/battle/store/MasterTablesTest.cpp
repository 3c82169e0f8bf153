#include "battle/store/MasterTables.h"

#include "battle/kinds/Kinds.h"
#include "tests/battle/store/SessionTest.h"
#include "tests/support/MemoryAssets.h"

namespace {

constexpr int64_t kUnit = 77;

class MasterTables : public SessionTest {
    MemoryAssets assets_{
        {{"skill_0000005.json", R"({"battle_skill_id": 999, "name": "five"})"},
         {"skill_0000006.json", R"({"name": "six"})"},
         {"skill_0000007.json", R"({"name": )"},
         {"zyn_item_000025.json", R"({"gadget_id": 25, "hit_point": 3})"},
         {"area_skill_1.json", R"({"area_skill_id": 4})"},
         {"direction_0000001.json", R"({"finish_direction": {"directions": [{"filename": "a.ssd"}]}})"},
         {"direction_0000002.json", "{}"}}};
};

} // namespace

TEST_F(MasterTables, AUnitUsesEverybodysSkillUntilItHasItsOwn)
{
    const BattleSkillData* shared = gAddBattleSkillData(5);
    EXPECT_EQ(shared->battleSkillId, 5);
    EXPECT_EQ(gAddBattleSkillData(5, 0, kUnit), shared);
    EXPECT_EQ(gUpdateBattleSkillData(*shared, kUnit), nullptr);

    const BattleSkillData* own = gGetServerDebugBattleSkillData(5, kUnit);
    EXPECT_NE(own, shared);
    EXPECT_EQ(gGetBattleSkillData(5, kUnit), own);
    EXPECT_EQ(gGetBattleSkillData(5), shared);

    gAddBattleSkillData(6, 0, kUnit);
    EXPECT_NE(gGetBattleSkillData(6), nullptr);
    EXPECT_EQ(gGetBattleSkillData(6, kUnit + 1), nullptr);
}

TEST_F(MasterTables, WhoHoldsASkillKeepsItWhenItIsChangedOrReplaced)
{
    const BattleSkillData* first = gAddBattleSkillData(5, 0, kUnit);
    BattleSkillData changed = *first;
    changed.name = "changed";
    const BattleSkillData* second = gUpdateBattleSkillData(changed, kUnit);
    EXPECT_EQ(gGetBattleSkillData(5, kUnit), second);

    EXPECT_EQ(gAddBattleSkillData(5, 6, kUnit)->battleSkillId, 6);
    EXPECT_EQ(gGetBattleSkillData(5, kUnit), nullptr);
    EXPECT_EQ(first->name, "five");
    EXPECT_EQ(second->name, "changed");

    EXPECT_EQ(gAddBattleSkillData(5, 404, kUnit)->name, "five");
}

TEST_F(MasterTables, WhatCantBeReadIsNullAndAllGoesWithTheSession)
{
    for (const int id : {0, 7, 404, QuestCardInfo::kNoImitatedSkill})
        EXPECT_EQ(gAddBattleSkillData(id, 6), nullptr) << id;
    EXPECT_EQ(gAddGadgetData(26), nullptr);
    EXPECT_EQ(gAddGadgetData(25)->hitPoint, 3);
    EXPECT_EQ(gAddBattleAreaSkillData(1)->areaSkillId, 1);
    EXPECT_EQ(gAddFinishData(1)->at(0).filename, "a.ssd");
    EXPECT_TRUE(gAddFinishData(2)->empty());
    gAddBattleSkillData(5);

    DungeonData::deleteData();
    EXPECT_FALSE(gGetBattleSkillData(5) || gGetGadgetData(25) || gGetBattleAreaSkillData(1));
}

TEST(SkillCost, AReductionLowersItButNotBelowNothing)
{
    BattleSkillData skill;
    skill.cost = 5;
    EXPECT_EQ(skill.getCalcedCost(false, 3, false), 50);
    EXPECT_EQ(skill.getCalcedCost(true, 3, false), 20);
    EXPECT_EQ(skill.getCalcedCost(true, 6, false), 0);
    EXPECT_EQ(skill.getCalcedCost(false, 0, true), 0);
    skill.actionType = kActionType::TapCommandChooseUnitFree;
    EXPECT_EQ(skill.getCalcedCost(true, 0, false), 0);
    EXPECT_EQ(skill.getCalcedCost(false, 0, false), 50);
}
