#include "units/fusion/Fusion.h"

#include "tests/support/MemoryAssets.h"

#include <gtest/gtest.h>

namespace {

constexpr int kFrog = 45, kPromotion = 51;

/// Level n begins at (n - 1) * 100, for R and rarer. Units of N need the double.
std::string levels(int count)
{
    std::string table;
    for (int level = 1; level <= count; ++level) {
        const auto span = [&](const std::string& rarity, int width) {
            return ", \"" + rarity + "_min_exp\": " + std::to_string((level - 1) * width) + ", \"" + rarity +
                   "_max_exp\": " + std::to_string(level * width - 1);
        };
        table += (table.empty() ? "{\"" : ", \"") + std::to_string(100 + level) +
                 "\": {\"id\": " + std::to_string(level) + span("n", 200) + span("r", 100) + span("sr", 100) +
                 span("ssr", 100) + "}";
    }
    return table + "}";
}

class FusionForecast : public testing::Test {
protected:
    static UserCardInfo material(int64_t id, int32_t number, int32_t rarity, int32_t exp)
    {
        UserCardInfo unit;
        unit.userCardId = id;
        unit.number = number;
        unit.rarity = rarity;
        unit.increaseExp = exp;
        unit.increaseCommandSkillExp = 60;
        return unit;
    }
    FusionForecast()
    {
        fusion.base = material(1, 2, 300, 0);
        fusion.base.level = 3;
        fusion.base.maxLevel = 10;
        fusion.base.exp = 250;
        fusion.base.commandSkill = {.skillId = 3001001, .exp = 50, .level = 1, .levelUpNeedExp = 100};
    }

    MemoryAssets assets{MemoryAssets::Files{{"card_levels.json", levels(20)},
                                            {"command_skill_level.json", levels(5)},
                                            {"unit_frog_info.json", R"({"rankup_frog_numbers": [51]})"}}};
    Fusion fusion;
};

} // namespace

TEST_F(FusionForecast, TellsWhatTheMaterialsBring)
{
    struct Case {
        const char* name;
        std::vector<UserCardInfo> materials;
        int exp, levels, skillLevels;
    };
    const Case cases[] = {
        {"nobody", {}, 0, 0, 0},
        {"to the last point of the level", {material(2, kFrog, 200, 49)}, 49, 0, 1},
        {"one more", {material(2, kFrog, 200, 50)}, 50, 1, 1},
        {"two", {material(2, kFrog, 200, 100), material(3, kFrog, 100, 100)}, 200, 2, 1},
        {"no further than the last level", {material(2, kFrog, 200, 5000)}, 650, 7, 1},
        {"a promotion is worth a level, whatever it would give",
         {material(2, kPromotion, 300, 70)},
         100,
         1,
         1},
        {"a rarer one two", {material(2, kPromotion, 400, 70)}, 200, 2, 1},
        {"both", {material(2, kFrog, 200, 100), material(3, kPromotion, 300, 70)}, 200, 2, 1},
    };
    for (const Case& one : cases) {
        fusion.materials = one.materials;
        const Fusion::Forecast forecast = fusion.forecast();
        EXPECT_EQ(forecast.exp, one.exp) << one.name;
        EXPECT_EQ(forecast.levels, one.levels) << one.name;
        EXPECT_EQ(forecast.commandSkillLevels, one.skillLevels) << one.name;
    }
}

TEST_F(FusionForecast, AUnitThatHasLearntEverythingGainsFromPromotionsOnly)
{
    const UserCardInfo food = material(2, kFrog, 200, 49);
    fusion.materials = {food};
    SkillInfo& skill = fusion.base.commandSkill;
    skill.currentLevelStartExp = skill.levelUpNeedExp; // the table goes on for others
    EXPECT_EQ(fusion.forecast().commandSkillLevels, 0);
    EXPECT_TRUE(fusion.gainsFrom(food)) << "it has levels to gain";
    fusion.base.level = fusion.base.maxLevel;
    EXPECT_FALSE(fusion.gainsFrom(food));

    UserCardInfo promotion = material(3, kPromotion, 300, 0);
    promotion.hasRankUpEffect = true;
    EXPECT_TRUE(fusion.gainsFrom(promotion));
    promotion.rarity = 400;
    EXPECT_FALSE(fusion.gainsFrom(promotion)) << "it's for another rarity";

    skill = {.level = 1, .levelUpNeedExp = 100};
    EXPECT_FALSE(fusion.gainsFrom(food)) << "it has no skill, whatever is told of its levels";
}

TEST_F(FusionForecast, LevelsAreReadFromTheRaritysColumns)
{
    const CardLevels table("card_levels.json");
    UserCardInfo unit = fusion.base;
    EXPECT_EQ(table.calcIncreaseLevel(unit, 3, 299), 0);
    EXPECT_EQ(table.getLevelFromExperience(unit, 299), 4) << "the last point counts to the next level";
    EXPECT_EQ(table.roundNotExceedGetMaxExp(unit, 4), 100);
    unit.rarity = 100;
    EXPECT_EQ(table.calcIncreaseLevel(unit, 1, 250), 1);
    unit.rarity = 500;
    EXPECT_EQ(table.calcIncreaseLevel(unit, 3, 250), -3);
    EXPECT_EQ(table.roundNotExceedGetMaxExp(unit, 4), 0);

    const CardLevels missing("no_such_file.json");
    EXPECT_EQ(missing.roundNotExceedMaxExp(unit, 70), 70);
}

TEST_F(FusionForecast, AGaugeStaysWithinItsEnds)
{
    EXPECT_EQ(getGaugeRatio(0, 0, 100), 0);
    EXPECT_EQ(getGaugeRatio(150, 100, 200), 50);
    EXPECT_EQ(getGaugeRatio(250, 100, 200), 100);
    EXPECT_EQ(getGaugeRatio(50, 100, 100), 0) << "a level without a span";
}

TEST_F(FusionForecast, ItIsPaidForEachMaterial)
{
    fusion.unitCost = 100;
    fusion.money = 199;
    EXPECT_FALSE(fusion.validateExecute()) << "without materials";
    fusion.materials = {fusion.base};
    EXPECT_TRUE(fusion.validateExecute());
    fusion.materials.push_back(fusion.base);
    EXPECT_FALSE(fusion.validateExecute());
    fusion.money = 200;
    EXPECT_TRUE(fusion.validateExecute());
}
