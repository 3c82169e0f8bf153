#include "game/core/master/BattleMaster.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

BattleSkillData readSkill(const char* json)
{
    BattleSkillData skill;
    GameStruct::createSkillParameter(JSON::parse(json)->getRoot(), skill, 1234567);
    return skill;
}

} // namespace

TEST(BattleMaster, ASkillKeepsTheDefaultsOfWhatItsFileLeavesOut)
{
    const BattleSkillData skill =
        readSkill(R"({"battle_skill_id": 7, "damage_rate": 1.5, "bustup_view": false,
        "smash_condition": {"enemy_count": 2, "elements": {"red": true}}, "end_sprite_studios": [{"filename": "a.ssd"}]})");
    EXPECT_EQ(skill.movementType, kMovementType{3});
    EXPECT_EQ(skill.damageRate, 1.5f);
    EXPECT_EQ(skill.densityRate, 1.0f);
    EXPECT_FALSE(skill.bustupView);
    EXPECT_EQ(skill.smashCondition.enemyCount, 2);
    EXPECT_TRUE(skill.smashCondition.elements.red);
    EXPECT_FALSE(skill.smashCondition.elements.blue);
    EXPECT_EQ(skill.endSpriteStudios.at(0).ownerId, 7);
}

TEST(BattleMaster, SkillsWithinASkillKnowWhereTheyStand)
{
    const BattleSkillData skill =
        readSkill(R"({"battle_skill_id": 7, "add_skills": [{}, {"battle_skill_id": 8}],
        "chain_skills": [{"add_state_list": [{"add_state_id": 20, "skills": [{}]}]}],
        "gadget_data": [{"gadget": {"skills": [{"action_type": 5}]}}]})");
    const auto place = [](const BattleSkillData& s) {
        return std::array{s.sourceId, int(s.sourceType), s.sourceIndex};
    };
    EXPECT_THAT(place(skill), ElementsAre(1234567, BattleSkillData::File, 0));
    EXPECT_EQ(skill.addSkills.at(0).battleSkillId, 0);
    EXPECT_THAT(place(skill.addSkills.at(1)), ElementsAre(1234567, BattleSkillData::AddSkill, 1));
    EXPECT_THAT(place(skill.chainSkills.at(0).addStateList.at(0).skills.at(0)),
                ElementsAre(1234567, BattleSkillData::StateSkill, 0));
    const BattleGadgetData& gadget = skill.gadgetData.at(0).gadget;
    EXPECT_THAT(place(gadget.skills.at(0)), ElementsAre(1234567, BattleSkillData::GadgetSkill, 0));
    EXPECT_EQ(gadget.parentId, -1);
    EXPECT_EQ(gadget.density, 1.0f);
    EXPECT_TRUE(skill.hasAddState(kBattleState{20}));
    EXPECT_FALSE(skill.hasAddState(kBattleState{21}));
}

TEST(BattleMaster, AFactorOf0CountsOnlyForComboEffects)
{
    const struct {
        const char* json;
        float attack, range;
    } cases[] = {
        {R"({})", 1, 1},
        {R"({"attack": {"mul": 0}, "range": {"mul": 2.5}})", 1, 2.5},
        {R"({"comboup": true, "range": {"mul": 2.5}})", 0, 2.5},
    };
    for (const auto& c : cases) {
        BattleSkillData::SmashEffect effect;
        GameStruct::createSmashEffect(JSON::parse(c.json)->getRoot(), effect);
        EXPECT_EQ(effect.attack.mul, c.attack) << c.json;
        EXPECT_EQ(effect.range.mul, c.range) << c.json;
    }
}

TEST(BattleMaster, SmashLimitsOfTheOwnHitPoints)
{
    BattleSkillData::SmashCondition condition;
    EXPECT_FALSE(condition.isMeetState(0.5f));
    condition.hpRates = {{.isSelf = true, .isOrLess = true, .rate = 0.5f}, {.isSelf = false, .rate = 0}};
    EXPECT_TRUE(condition.isMeetState(0.5f));
    EXPECT_FALSE(condition.isMeetState(0.51f));
}

TEST(BattleMaster, AreaEffectsBelongToTheirSkill)
{
    BattleAreaSkillData skill;
    GameStruct::createAreaSkillParameter(JSON::parse(R"({"area_skill_id": 5, "area_z_order": 3,
        "attack_area": {"rot": 90, "wall_indexes": [1, 2]},
        "area_create_effects": [{"filename": "a.ssd"}], "area_active_effects": [{}, {}]})")
                                             ->getRoot(),
                                         skill);
    EXPECT_EQ(skill.areaActiveEffects.size(), 2u);
    EXPECT_EQ(skill.areaActiveEffects.at(1).ownerId, 5);
    EXPECT_EQ(skill.areaActiveEffects.at(1).directionKind, 1);
    EXPECT_EQ(skill.areaCreateEffects.at(0).filename, "a.ssd");
    EXPECT_TRUE(skill.attackArea.traceParent);
    EXPECT_THAT(skill.attackArea.wallIndexes, ElementsAre(1, 2));
    EXPECT_EQ(skill.areaZOrder, -5000) << "without area_auto_z_order";

    BattleAntiAreaSkillData anti;
    GameStruct::createAntiAreaSkillParameter(JSON::parse(R"({"effect_filename": ""})")->getRoot(), anti);
    EXPECT_EQ(anti.effectFilename, "zyn_areaskill_02barrier_0003_anime.ssd");
}

TEST(BattleMaster, ADamageBoostIsReadWhole)
{
    BattleSkillDamageBoost boost;
    EXPECT_EQ(boost.effectType, 2);
    GameStruct::createSkillDamageBoost(JSON::parse("{}")->getRoot(), boost, 0);
    EXPECT_EQ(boost.effectType, 0);
}
