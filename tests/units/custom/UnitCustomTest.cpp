#include "tests/engine/hand.h"
#include "tests/framework/animation/Stage.h"
#include "units/custom/UnitCustomAntiAreaSkillLayer.h"
#include "units/custom/UnitCustomMedalEditLayer.h"
#include "units/custom/UnitCustomParameterEditLayer.h"
#include "units/custom/UnitCustomScene.h"

#include <gmock/gmock.h>

namespace {

constexpr char kAnswer[] = R"({
    "limit_break_item_count": 2, "energy": 40,
    "customize_card_info": {"card_id": 79, "attack": 3000000000, "reach": 48,
        "leader_skill": {"skill_id": 9005001}, "anti_area_skill_id_1": 3004},
    "parameters": [
        {"type": 1, "growth_count": 3, "growth_count_max": 5, "next_limit_break_amounts": 2,
         "status_limit": 4000000000, "growth_values": [1, 2, 3, 4, 5], "costs": [5, 6, 7, 8, 9]},
        {"type": 4, "growth_count": 0, "growth_count_max": 4, "status_limit": 52,
         "growth_values": [2, 2, 2, 2], "costs": [1, 1, 1, 1]},
        {"type": 6, "growth_count": 10, "costs": [10]}, {"type": 7, "growth_count": 10, "costs": [10]}],
    "leader_skill": [{"info": {"skill_id": 9005001}, "status": 2}],
    "link_skill": [{"info": {"skill_id": 9105001}, "status": 1, "cost": 12},
        {"info": {"skill_id": 9105002}, "status": 1, "cost": 20}],
    "anti_area_skill": [{"id": 1001, "status": 0}, {"id": 2001, "status": 1}, {"id": 4001, "status": 0},
        {"id": 3001, "status": 2}],
    "anti_area_skill_cost": 6, "anti_area_skill_slot_levels": [4, 1]})";

class UnitCustomTest : public testing::Test {
protected:
    UnitCustomTest() { model.setup(JSON::parse(kAnswer)->getRoot()); }

    std::string body() const
    {
        return gorvanApp::util::CXJsonValue(UnitCustomScene::getRequestJsonExecCustom(model))
            .serialize()
            .value_or("");
    }

    UnitCustomDataModel model;
};

TEST_F(UnitCustomTest, StepsCostWhatTheirPlacesSay)
{
    model.updateSelectCount(kCustomAttack, 2);
    EXPECT_EQ(model.getCost(kCustomAttack), 8 + 9);
    EXPECT_EQ(model.getCurrentStatusValue(kCustomAttack) + model.getGrowthValue(kCustomAttack),
              3'000'000'009);
    model.updateSelectCount(kCustomAttack, 3);
    EXPECT_EQ(model.getCost(kCustomAttack), 8 + 9) << "there's no sixth step";
    model.updateSelectCount(kCustomAttack, -1);
    EXPECT_EQ(model.getParameter(kCustomAttack)->selectCount, 3);
}

TEST_F(UnitCustomTest, WeightAndSizeGoBothWays)
{
    EXPECT_EQ(model.getParameter(kCustomWeight)->growthCount, 0) << "told from the lightest";
    EXPECT_EQ(model.getParameter(kCustomSize)->growthCount, 10);
    model.updateSelectCount(kCustomWeight, -4);
    EXPECT_EQ(model.getTotalCost(), 40);
    EXPECT_FALSE(UnitCustomMedalEditLayer::canChangeTo(model, kCustomWeight, -5)) << "no energy is left";
    EXPECT_TRUE(UnitCustomMedalEditLayer::canChangeTo(model, kCustomWeight, 4));
    EXPECT_TRUE(UnitCustomMedalEditLayer::canChangeTo(model, kCustomWeight, -1));
}

TEST_F(UnitCustomTest, AListOffersWhatEnergyAndLimitsAllow)
{
    using Editor = UnitCustomParameterEditLayer;
    EXPECT_EQ(Editor::selectorListItemCount(model, kCustomAttack), 3) << "none, one or two more";
    EXPECT_EQ(Editor::selectorListItemCount(model, kCustomReach), 3) << "52 is the limit";
    EXPECT_EQ(Editor::affordableSteps(model, kCustomReach), 4);
    model.updateSelectCount(kCustomWeight, 3); // 10 are left
    EXPECT_EQ(Editor::affordableSteps(model, kCustomAttack), 1);
    model.updateSelectCount(kCustomAttack, 2);
    EXPECT_EQ(Editor::nextCost(model, kCustomAttack), -1);
}

TEST_F(UnitCustomTest, AStepWithoutAPriceCannotBeTaken)
{
    model.setup(JSON::parse(R"({"energy": 40, "parameters": [
        {"type": 1, "growth_count_max": 2000000000, "status_limit": 4000000000, "costs": [5, 6]}]})")
                    ->getRoot());
    EXPECT_EQ(UnitCustomParameterEditLayer::affordableSteps(model, kCustomAttack), 2);
    EXPECT_EQ(UnitCustomParameterEditLayer::selectorListItemCount(model, kCustomAttack), 3);
}

TEST_F(UnitCustomTest, OneOfTheTwoKindsOfSkillsLeads)
{
    EXPECT_TRUE(model.isEquipLeaderSkill());
    model.updateSkillId(9105001);
    EXPECT_EQ(model.getTotalCost(), 12);
    EXPECT_EQ(model.getSelectingSkillInfo().skillId, 9105001);
    model.updateSkillId(9105002);
    EXPECT_EQ(model.getTotalCost(), 20) << "each has a price of its own";
    model.updateSkillId(9005001);
    EXPECT_EQ(model.getTotalCost(), 0) << "it has that already";
}

TEST_F(UnitCustomTest, BreakSkillsTakeTheLevelOfTheirSlot)
{
    using testing::ElementsAre;
    using testing::Field;
    EXPECT_THAT(model.info().antiAreaSkills, ElementsAre(Field(&UnitCustomAntiAreaSkill::id, 2001),
                                                         Field(&UnitCustomAntiAreaSkill::id, 3001),
                                                         Field(&UnitCustomAntiAreaSkill::id, 1001),
                                                         Field(&UnitCustomAntiAreaSkill::id, 4001)));
    EXPECT_EQ(UnitCustomAntiAreaSkillLayer::skillIn(model, 0), 3001);
    EXPECT_EQ(UnitCustomAntiAreaSkillLayer::skillIn(model, 1), 0);
    EXPECT_EQ(model.getNeedsCost(0, 3001), 0);
    EXPECT_EQ(model.getNeedsCost(1, 3001), 6);
    model.updateAntiAreaSkill(0, 3001);
    EXPECT_EQ(model.getPreviewAntiAreaSkillId(0), 0) << "it's there already";
    model.updateAntiAreaSkill(0, 2001);
    EXPECT_EQ(model.getPreviewAntiAreaSkillId(0), 2004);
    EXPECT_EQ(UnitCustomAntiAreaSkillLayer::skillIn(model, 0), 2001);
}

TEST_F(UnitCustomTest, ALimitBreakLeavesAllOtherChoices)
{
    model.updateSelectCount(kCustomAttack, 1);
    model.updateSelectCount(kCustomReach, 2);
    const auto answer = JSON::parse(R"({"energy": 7, "limit_break_item_count": 1, "parameters": [
        {"type": 1, "growth_count": 5, "growth_count_max": 7}, {"type": 4, "growth_count": 1}]})");
    model.setupForLimitBreak(answer->getRoot(), kCustomAttack);
    EXPECT_EQ(model.getParameter(kCustomAttack)->growthCountMax, 7);
    EXPECT_EQ(model.getParameter(kCustomAttack)->selectCount, 0);
    EXPECT_EQ(model.getParameter(kCustomReach)->selectCount, 2);
    EXPECT_EQ(model.getEnergy(), 40);
    EXPECT_EQ(model.info().limitBreakItemCount, 1);
}

TEST_F(UnitCustomTest, OnlyWhatWasChosenIsSent)
{
    EXPECT_EQ(body(), "{}");
    model.updateSelectCount(kCustomAttack, 1);
    model.updateSelectCount(kCustomAttack, 0);
    model.updateSelectCount(kCustomReach, 2);
    model.updateSelectCount(kCustomSize, -3);
    model.updateAntiAreaSkill(1, 2001);
    EXPECT_EQ(body(), R"({"custom_info":{"anti_area_skill_id_2":2001,"growth_parameters":)"
                      R"([{"growth_count":2,"type":4},{"growth_count":-3,"type":7}]}})");
}

TEST_F(AnimationTest, TheEffectOfACustomisationCanBeClosedHoweverShortItIs)
{
    addFile("custom_cp_unit_build_01base_0001_anime.ssd", counter(100, 60));
    bool isOver = false;
    const auto effect = engine::make<UnitCustomSuccessEffectLayer>();
    effect->setCallbak([&] { isOver = true; });
    scene_->addChild(effect);
    effect->start(UnitCustomSuccessEffectLayer::kCustomised, {});
    steps(50);
    engine::Hand::tap({160, 240});
    EXPECT_FALSE(isOver);
    steps(100);
    engine::Hand::tap({160, 240});
    EXPECT_TRUE(isOver);
}

} // namespace
