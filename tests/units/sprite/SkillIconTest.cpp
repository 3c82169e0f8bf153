#include "units/sprite/UnitSkillIconCreater.h"

#include "game/core/records/UserDeckData.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/units/Shown.h"
#include "units/sprite/UnitAbilitySpriteCreater.h"
#include "units/sprite/UnitAntiAreaSkillCommon.h"
#include "units/sprite/UnitInAnimation.h"

#include <gtest/gtest.h>

using namespace engine;
using Icons = UnitSkillIconCreater;

namespace {

UserCardInfo giver(int64_t id)
{
    UserCardInfo unit;
    unit.userCardId = id;
    unit.mainElement = "red";
    unit.supportSkill = {
        .skillId = 4001, .iconNumber = 3, .enabled = true, .cost = 2, .name = "n", .description = "own"};
    return unit;
}

} // namespace

TEST(SkillIcons, ASlotShowsItsAbilityOrWhyItHasNone)
{
    const PlayerFiles files;
    const Pictures pictures({"cmn_skillicon_0003.png", "unit_skillicon_0000.png", "unit_skillicon_0002.png",
                             "unit_special_skillicon_0000.png", "unit_special_skillicon_0002.png",
                             "ability_assist_plus.png", "ability_variable_plus.png"});
    struct Case {
        const char* name;
        int supportLimit, special;
        bool assist;
        int slot;
        std::vector<int64_t> attached;
        const char* shown;
    };
    const Case cases[] = {
        {"filled", 2, 0, false, 1, {11}, "unit_skillicon_0000.png cmn_skillicon_0003.png "},
        {"its unit isn't attached", 2, 0, false, 1, {12}, "unit_skillicon_0000.png "},
        {"variable", 3, 0, false, 3, {}, "ability_variable_plus.png "},
        {"not open yet", 2, 0, false, 3, {}, "unit_skillicon_0002.png "},
        {"never to open", 2, 0, false, 4, {}, ""},
        {"the special slot counts among the open", 3, 2, false, 3, {}, "unit_skillicon_0002.png "},
        {"special, locked", 3, 1, false, 4, {14}, "unit_special_skillicon_0002.png "},
        {"special, filled", 3, 2, false, 4, {11, 14}, "unit_skillicon_0000.png cmn_skillicon_0003.png "},
        {"special, its unit isn't the last", 3, 2, false, 4, {14, 11}, "unit_special_skillicon_0000.png "},
        {"assist, empty", 3, 0, true, 4, {11}, "ability_assist_plus.png "},
        {"assist, filled", 3, 0, true, 4, {11, 14}, "unit_skillicon_0000.png cmn_skillicon_0003.png "},
    };
    for (const Case& row : cases) {
        UserCardInfo unit;
        unit.supportLimit = row.supportLimit;
        unit.limitBreakMaxCount = 4;
        unit.specialAbilitySlotStatus = row.special;
        unit.isAssistAbilitySlotChanged = row.assist;
        unit.isVariableChanged = true;
        unit.abilitySlots = {{1, {.userCardId = 11}}, {4, {.userCardId = 14, .special = !row.assist}}};
        std::vector<UserCardInfo> attached;
        std::ranges::transform(row.attached, std::back_inserter(attached), giver);
        EXPECT_EQ(pictures.in(Icons().createAddonSupportSpecialSkillIcon(unit, attached, row.slot)),
                  row.shown)
            << row.name;
    }
}

TEST(SkillIcons, AGaugeStaysWithinItsFrame)
{
    EXPECT_FLOAT_EQ(Icons::calcGaugeScale(150, 100, 300, 80), 20);
    EXPECT_FLOAT_EQ(Icons::calcGaugeScale(900, 100, 300, 80), 80);
    EXPECT_FLOAT_EQ(Icons::calcGaugeScale(50, 100, 300, 80), 0);
    EXPECT_FLOAT_EQ(Icons::calcGaugeScale(100, 100, 100, 80), 0);
}

TEST(AbilityRows, AnImitationTellsWhatItCopiesOnceItIsChosen)
{
    const auto texts = [](int64_t copied) {
        return textsIn(UnitAbilitySpriteCreater::createAbilityWithoutIcon(
            giver(1), {.userCardId = copied, .skillId = 4002, .description = "copied"}));
    };
    EXPECT_EQ(texts(0), "n|own|2|");
    EXPECT_EQ(texts(7), "n|copied|2|");
}

TEST(AbilityRows, ATowerTellsWhereAUnitIsHeld)
{
    const PlayerFiles files;
    UserDeckData& decks = UserDeckData::sharedUserDeckData();
    const auto answer = JSON::parse(R"({"decks": [{"locked": true, "card_1": {"user_card_id": 1}}, {},
                                                  {"card_2": {"user_card_id": 2}}]})");
    const auto mark = [](int64_t id, bool ignores = false) {
        UserCardInfo unit = giver(id);
        unit.number = 40 + static_cast<int32_t>(id);
        const std::string texts =
            textsIn(UnitAbilitySpriteCreater::createAbilityForEquipment(unit, 1, 2, false, ignores));
        return texts.substr(texts.rfind("|2|") + 3);
    };
    decks.kind = UserDeckData::Kind::TowerBattle;
    decks.setDecksData(answer->getRoot());
    EXPECT_EQ(mark(1), "フロア1で\nロック中|");
    EXPECT_EQ(mark(2), "フロア3で\n使用中|");
    EXPECT_EQ(mark(3), "");
    EXPECT_EQ(mark(1, true), "");

    decks.isRequiemTower = true;
    decks.addRequiemLockedUnitNumber(43);
    EXPECT_EQ(mark(1), "");
    EXPECT_EQ(mark(3), "ロック中|");

    decks.kind = UserDeckData::Kind::Normal;
    decks.setDecksData(answer->getRoot());
    EXPECT_EQ(mark(3), "");
    decks = {};
}

TEST(BreakSkills, GrowAsFarAsTheUnitsTableSays)
{
    using namespace UnitAntiAreaSkillCommon;
    const PlayerFiles files;
    const MemoryAssets tables(
        {{"card_anti_area_skill_10523.json", R"({"anti_area_skills": [{"id": 12, "max_level": 5}]})"},
         {"anti_area_skill_12001.json", R"({"level": 1})"},
         {"anti_area_skill_13001.json", R"({"invalid_state": true})"}});
    EXPECT_EQ(getAntiAreaSkillMaxLv(20523, 12003), 5);
    EXPECT_EQ(getAntiAreaSkillMaxLv(20523, 13001), 0);
    EXPECT_EQ(getAntiAreaSkillMaxLv(20524, 12003), 0);
    EXPECT_EQ(getGrowthAntiAreaSkillIds({.antiAreaSkillId1 = 13001, .antiAreaSkillId2 = 12000}),
              std::vector{12000});
}

TEST(UnitInAnimation, ANumberFillsItsPlacesFromTheLastDigit)
{
    using Names = std::vector<std::string>;
    const auto shown = [](int64_t value, UnitInAnimation::Zero zero = UnitInAnimation::Zero::Digit) {
        return UnitInAnimation()
            .number("no_%02d", 3, "digit_%s", value, zero)
            .applyTo({"no_03", "no_02", "no_01"});
    };
    EXPECT_EQ(shown(40), (Names{"cmn_blank.png", "digit_4", "digit_0"}));
    EXPECT_EQ(shown(0), (Names{"cmn_blank.png", "cmn_blank.png", "digit_0"}));
    EXPECT_EQ(shown(0, UnitInAnimation::Zero::Blank), Names(3, "cmn_blank.png"));
    EXPECT_EQ(shown(1204), Names(3, "digit_9")) << "not 204";

    const UserCardInfo unit{
        .number = 7, .limitBreakCount = 2, .limitBreakMaxCount = 4, .rarity = 300, .mainElement = "red"};
    EXPECT_EQ(UnitInAnimation(unit).applyTo({"coin_l_dummy.png", "unit_dummy.png", "frame_dummy.png"}),
              (Names{"coin_l_sr.png", "unit_7.png", "frame_2_sr_red.png"}));
}
