#include "battle/store/SkillJsonWriter.h"

#include "game/core/master/BattleMaster.h"

#include <gtest/gtest.h>

namespace {

TEST(SkillJsonWriter, WhatItWritesIsReadAsTheSameSkillWithoutItsName)
{
    const auto file = JSON::parse(R"({
        "name": "きつねび", "action_type": 17, "damage_rate": 1.5, "bustup_view": false,
        "attack_area": {"area_type": 3, "target_side": 4},
        "attack_effects": [{"filename": "fire.ssd", "offset_x": 12.7, "textures": [{"change_name": "a.png"}]}],
        "add_state_list": [{"add_state_id": 20, "skills": [{"cost": 3}]}],
        "chain_skills": [{"gadget_data": [{"gadget": {"w": 24}, "position_list": [{"x": 8}]}]}]})");
    BattleSkillData skill, back;
    GameStruct::createSkillParameter(file->getRoot(), skill, 1);

    std::string text;
    const BattleSkillData_JSON::Tree written = BattleSkillData_JSON::CreateJSON(skill, nullptr, &text);
    ASSERT_TRUE(written);
    EXPECT_TRUE(text.starts_with(R"({"battle_skill_id":0,"name":"",)")) << text;

    GameStruct::createSkillParameter(written->getRoot(), back, 1);
    EXPECT_EQ(back.actionType, skill.actionType);
    EXPECT_EQ(back.damageRate, 1.5f);
    EXPECT_FALSE(back.bustupView);
    EXPECT_EQ(back.attackArea.targetSide, 4);
    EXPECT_EQ(back.attackEffects.at(0).offsetX, 12);
    EXPECT_EQ(back.attackEffects.at(0).textures.at(0).changeName, "a.png");
    EXPECT_EQ(back.addStateList.at(0).skills.at(0).cost, 3);
    EXPECT_EQ(back.chainSkills.at(0).gadgetData.at(0).gadget.w, 24);
    EXPECT_EQ(back.chainSkills.at(0).gadgetData.at(0).positionList.at(0).x, 8);
}

} // namespace
