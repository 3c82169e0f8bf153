#include "units/breakskill/UnitAntiSkillMenuLayer.h"

#include "game/core/records/PersonalDatabase.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/units/Shown.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::HasSubstr;
using testing::Not;

namespace {

/// Three levels, each for 2 of material 1; the last takes a second material, too.
constexpr const char* kSteps = R"({"anti_area_skills": [
    {"anti_area_skill_id": 12001, "materials": [
        {"anti_area_skill_grow_item_id": 1, "material_name": "a", "quantity": 2, "user_quantity": 4}]},
    {"anti_area_skill_id": 12002, "materials": [
        {"anti_area_skill_grow_item_id": 1, "material_name": "a", "quantity": 2, "user_quantity": 4}]},
    {"anti_area_skill_id": 12003, "materials": [
        {"anti_area_skill_grow_item_id": 7, "material_name": "b", "quantity": 1, "user_quantity": 9},
        {"anti_area_skill_grow_item_id": 1, "material_name": "a", "quantity": 3, "user_quantity": 4}]}]})";

AntiAreaSkillSteps stepsOf(const char* json)
{
    return AntiAreaSkillSteps::read(JSON::parse(json)->getRoot());
}

class BreakSkillMenu : public StageTest {
protected:
    BreakSkillMenu()
    {
        paintPictures({"cpn_btn_plus_on.png", "cpn_btn_minus_on.png", "cpn_frame_quantity_antiareaskill.png"},
                      30, 30);
    }

    UnitAntiSkillMenuLayer* show(const UserCardInfo& unit, const char* steps)
    {
        const Ref<UnitAntiSkillMenuLayer> menu = UnitAntiSkillMenuLayer::create(unit, {});
        menu->setCard(0, stepsOf(steps));
        scene->addChild(menu);
        frames(1);
        return menu;
    }

    PlayerFiles files;
    MemoryAssets tables{
        {{"card_anti_area_skill_10007.json",
          R"({"anti_area_skills": [{"id": 12, "max_level": 3}, {"id": 13, "max_level": 3}]})"},
         {"anti_area_skill_12000.json",
          R"({"level": 0, "name": "Shade Lv0", "resist_state_param": 40, "resist_state_param_exp": "%"})"},
         {"anti_area_skill_12001.json",
          R"({"level": 1, "name": "Shade Lv1", "resist_state_param": 40, "resist_state_param_exp": "%"})"},
         {"anti_area_skill_12002.json", R"({"level": 2, "resist_state_param": 100, "resist_type": 2})"},
         {"anti_area_skill_12003.json", R"({"level": 3})"},
         {"anti_area_skill_13000.json", R"({"level": 0})"}}};
};

const char* const kTooFew = "アイテムが不足しています";

} // namespace

TEST(AntiAreaSkillSteps, EachMaterialOfSeveralStepsIsListedOnce)
{
    const AntiAreaSkillSteps steps = stepsOf(kSteps);
    const auto listed = [&](int count) {
        std::string all;
        for (const GrowthMaterial& material : steps.createBuildupMaterialList(count))
            all += material.item.name + std::to_string(material.needed) + " ";
        return all;
    };
    EXPECT_EQ(listed(1), "a2 ");
    EXPECT_EQ(listed(3), "a7 b1 ");
    EXPECT_EQ(listed(9), "a7 b1 ") << "there are no more steps";
    EXPECT_EQ(steps.getIdentifyAntiAreaSkillId(2), 12002);
    EXPECT_EQ(steps.getIdentifyAntiAreaSkillId(4), AntiAreaSkillSteps::kNoSkill);
    EXPECT_EQ(steps.getIdentifyAntiAreaSkillId(0), AntiAreaSkillSteps::kNoSkill);
}

TEST_F(BreakSkillMenu, TheChosenLevelSaysWhatItTakes)
{
    UnitAntiSkillMenuLayer* menu = show({.cardId = 7, .antiAreaSkillId1 = 12000}, kSteps);
    EXPECT_THAT(textsIn(menu), HasSubstr("Shade |0|/3|0%|")) << "nothing before it's learnt";
    EXPECT_THAT(textsIn(menu), HasSubstr("1|/3|40%|"));
    const auto choosesNext = [&] {
        Hand::tap({194, 157});
        frames(30);
    };
    choosesNext();
    EXPECT_THAT(textsIn(menu), HasSubstr("|2|/3|∞|"));
    EXPECT_THAT(textsIn(menu), Not(HasSubstr(kTooFew)));
    choosesNext();
    EXPECT_THAT(textsIn(menu), HasSubstr("|3|/3|0|"));
    EXPECT_THAT(textsIn(menu), HasSubstr(kTooFew));
    choosesNext();
    EXPECT_THAT(textsIn(menu), HasSubstr("Lv.3|")) << "that's the last one";
}

TEST_F(BreakSkillMenu, WithoutStepsNothingCanGrow)
{
    EXPECT_THAT(textsIn(show({.cardId = 7, .antiAreaSkillId1 = 12001}, "{}")), HasSubstr(kTooFew));
    EXPECT_THAT(textsIn(show({.cardId = 7, .antiAreaSkillId1 = 12003}, "{}")),
                HasSubstr("最大Lvに達しています"));
}

TEST_F(BreakSkillMenu, TwoTabsAreExplainedOnce)
{
    PersonalDatabase* personal = PersonalDatabase::getInstance();
    personal->update(&UserAction::isAntiAreaSkillTabTutorial, true);
    const UserCardInfo one{.cardId = 7, .antiAreaSkillId1 = 12001};
    const UserCardInfo two{.cardId = 7, .antiAreaSkillId1 = 12001, .antiAreaSkillId2 = 13000};
    const auto explains = [&](const UserCardInfo& unit) {
        const size_t before = scene->children().size();
        show(unit, kSteps)->startAntiAreaSkillTabTutorial();
        return scene->children().size() > before + 1;
    };
    EXPECT_FALSE(explains(one));
    EXPECT_TRUE(explains(two));
    for (int tap = 0; tap < 2; ++tap) {
        frames(60);
        Hand::tap({160, 240});
    }
    EXPECT_FALSE(personal->userAction().isAntiAreaSkillTabTutorial);
    EXPECT_FALSE(explains(two));
}
