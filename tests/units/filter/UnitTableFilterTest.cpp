#include "units/filter/UnitTableFilter.h"

#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserCardFavoriteDatabase.h"
#include "tests/game/ui/PlayerFiles.h"
#include "units/filter/UnitSortData.h"

#include <limits>

#include <gtest/gtest.h>

using Filter = UnitTableFilter;

namespace {

class UnitFilter : public testing::Test {
protected:
    /// What the list finds that has these ticked.
    std::string found(Filter::Context list, std::initializer_list<int> bits)
    {
        uint64_t flags = 0;
        for (int bit : bits)
            flags |= Filter::flag(bit);
        filter.initUnitFilter(list);
        filter.offFilterAllFlag();
        filter.onFilterFlag(flags);
        filter.executeFilter(units);
        std::string names;
        for (const UserCardInfo& unit : units)
            if (unit.passesFilter) names += unit.name + " ";
        return names;
    }

    static UserCardInfo unit(const char* name, int element, int rarity, int chapter)
    {
        UserCardInfo unit;
        unit.userCardId = name[0];
        unit.name = name;
        unit.mainElementNumber = element;
        unit.rarity = rarity;
        unit.character.chapter = chapter;
        unit.character.characterId = name[0];
        unit.maxLevel = 40;
        return unit;
    }

    PlayerFiles files;
    MemoryAssets groups{MemoryAssets::Files{{"attribute_00102.json", R"({"vampire": true})"},
                                            {"attribute_00099.json", R"({"hushwing_team": true})"}}};
    Filter& filter = *Filter::getInstance();
    std::vector<UserCardInfo> units{unit("bear", 3, 400, 1), unit("cat", 3, 300, 3), unit("fox", 5, 400, 3),
                                    unit("tadpole", 1, 100, 3)};
};

} // namespace

TEST_F(UnitFilter, OfOneKindAnyWillDoAndAllKindsMustBeMet)
{
    UserCardFavoriteDatabase::getInstance()->setFavoriteUserCard('b');
    UserCardFavoriteDatabase::getInstance()->setFavoriteUserCard('t');
    units[1].antiAreaSkillId2 = 10'200'123;
    units[0].antiAreaSkillId1 = std::numeric_limits<int32_t>::min(); // there is none
    units[2].level = 40;
    units[3].character.isFrog = true;
    units[0].specialAbilitySlotStatus = UserCardInfo::kSpecialSlotLocked;
    units[1].leaderSkill.isLinkSkill = true;
    units[2].isVariableChanged = true;
    units[2].onlySupport = true;
    units[3].isAssistAbilitySlotChanged = true;
    const struct {
        const char* name;
        std::initializer_list<int> bits;
        const char* found;
    } cases[] = {
        {"nothing", {}, "bear cat fox tadpole "},
        {"an element", {Filter::kGreen}, "bear cat "},
        {"two elements", {Filter::kGreen, Filter::kWhite}, "bear cat tadpole "},
        {"element and rarity", {Filter::kGreen, Filter::kRaritySSR}, "bear "},
        {"break skill", {Filter::kBreakSkill1 + 1}, "cat "},
        {"another break skill", {Filter::kBreakSkill1}, ""},
        {"a part, in which frogs don't count", {Filter::kPart1 + 2}, "cat fox "},
        {"group", {Filter::kVampire, Filter::kHushwingTeam}, "cat fox "},
        {"frogs", {Filter::kFrog}, "tadpole "},
        {"favourites of all parts", {Filter::kFavorite, Filter::kPart1 + 2}, "bear tadpole "},
        {"favourites of a part and element",
         {Filter::kFavorite, Filter::kPart1 + 2, Filter::kGreen, Filter::kWhite},
         ""},
        {"favourite frogs", {Filter::kFavorite, Filter::kFrog}, "tadpole "},
        {"special slot", {Filter::kSpecialSlot}, "bear "},
        {"special slot or link skill", {Filter::kSpecialSlot, Filter::kLinkSkill}, "bear cat "},
        {"only support", {Filter::kOnlySupport}, "fox "},
        {"variable", {Filter::kVariable}, "fox "},
        {"assist slot", {Filter::kAssist}, "tadpole "},
        {"what this list doesn't offer", {Filter::kLastLevel}, "bear cat fox tadpole "},
    };
    for (const auto& c : cases)
        EXPECT_EQ(found(Filter::kUnits, c.bits), c.found) << c.name;
    EXPECT_EQ(found(Filter::kLimitBreak, {Filter::kLastLevel}), "fox ");
    EXPECT_EQ(found(Filter::kSale, {Filter::kFavorite}), "bear cat fox tadpole ");
}

TEST_F(UnitFilter, SupportersMustFitIntoWhatIsLeft)
{
    units[0].supportSkill.cost = 3;
    units[1].supportSkill.cost = 5;
    units[2].supportSkill.cost = 5;
    units[0].limitBreakCount = units[1].limitBreakCount = 1;
    filter.setRemainingCost(4);
    filter.setCollected({'f'});
    EXPECT_EQ(found(Filter::kSupporters, {Filter::kAffordable}), "bear fox tadpole ");
    EXPECT_EQ(found(Filter::kSupporters, {Filter::kAffordable, Filter::kAbilityReleased}), "bear ");
    EXPECT_EQ(found(Filter::kGoldSupporters, {Filter::kAffordable, Filter::kAbilityReleased}), "bear ");
}

TEST_F(UnitFilter, WhoCanGrowIsFoundWithoutTheBreakSkillButNotInAnotherElement)
{
    filter.setGrowing({'c', 'f'});
    EXPECT_EQ(found(Filter::kBreakSkills, {Filter::kGrowing, Filter::kBreakSkill1}), "cat fox ");
    EXPECT_EQ(found(Filter::kBreakSkills, {Filter::kGrowing, Filter::kBreakSkill1, Filter::kRed}), "fox ");
}

TEST_F(UnitFilter, ListsKeepWhatTheyOffer)
{
    filter.initUnitFilter(Filter::kLimitBreak);
    filter.onFilterFlag(Filter::flag(Filter::kRed) | Filter::flag(Filter::kFrog));
    EXPECT_TRUE(filter.saveFilterType(Filter::kLimitBreak));
    const UserAction& stored = PersonalDatabase::getInstance()->userAction();
    EXPECT_EQ(stored.unitLimitFilterType, Filter::flag(Filter::kRed));
    EXPECT_EQ(stored.unitFilterType, 0u);

    filter.initUnitFilter(Filter::kLinkUnits); // never filtered
    EXPECT_FALSE(filter.isActiveFilter());
    EXPECT_FALSE(filter.saveFilterType(Filter::kLinkUnits));
    filter.initUnitFilter(Filter::kLimitBreak);
    EXPECT_TRUE(filter.isFilter(Filter::flag(Filter::kRed)));
}

TEST_F(UnitFilter, FavouritesCanBeAddedByWhoLooksAtThemAlone)
{
    filter.initUnitFilter(Filter::kUnits);
    filter.onFilterFlag(Filter::flag(Filter::kFavorite));
    filter.saveFilterType(Filter::kUnits);
    filter.initUnitFilter(Filter::kBulkSelection);
    EXPECT_FALSE(filter.isActiveFilter());
    filter.onFilterFlag(Filter::flag(Filter::kRed));
    filter.saveFilterType(Filter::kBulkSelection);
    filter.initUnitFilter(Filter::kUnits);
    EXPECT_TRUE(filter.isFilter(Filter::flag(Filter::kFavorite))) << "then they see the new ones, too";
}

TEST(UnitSortTables, MenusFindTheirEntriesInOrder)
{
    const struct {
        const char* menu;
        uint32_t groups;
        size_t count;
        const char *first, *last;
    } cases[] = {
        {"units", 0x303FE, 40, "element_001_on", "hushwing_team_on"},
        {"limit break", 0x8002, 8, "element_001_on", "limit_break_on"},
        {"break skills", 0x22, 15, "element_001_on", "anti_area_skill_007_on"},
        {"automatic sale", 0x6000, 2, "gold_frog_on", "normal_on"},
        {"supporters", 0xC00, 2, "ability_released_on", "equipped_on"},
        {"variable slot", 0x40000, 4, "element_005_on", "rarity_001_on"},
        {"gold supporters", 0x80000, 4, "element_004_on", "element_005_on"},
        {"silver supporters", 0x100000, 3, "element_001_on", "element_006_on"},
        {"assist slot", 0x200000, 9, "element_001_on", "rarity_001_on"},
    };
    for (const auto& c : cases) {
        const UnitSortData::Entries entries = UnitSortData::GetFilterArrayToFilter(c.groups);
        ASSERT_EQ(entries.size(), c.count) << c.menu;
        EXPECT_EQ(entries.front().onKey, c.first) << c.menu;
        EXPECT_EQ(entries.back().onKey, c.last) << c.menu;
    }
    EXPECT_EQ(UnitSortData::GetSortArrayToFilter(UnitFlag::kSortUnits).size(), 15u);
    EXPECT_EQ(UnitSortData::GetSortArrayToFilter(UnitFlag::kSortSupporters).size(), 3u);
    EXPECT_EQ(UnitSortData::GetSortArrayToFilter(UnitFlag::kSortLinkUnits).size(), 2u);
}

TEST(UnitSortTables, EveryFilterHasASignOfItsOwn)
{
    EXPECT_EQ(UnitSortData::GetCustomIconArrayToTag(49)->image, "custom_filter_icon_50.png");
    EXPECT_FALSE(UnitSortData::GetCustomIconArrayToTag(50));
    EXPECT_EQ(UnitSortData::kCustomIconArray.size(), 50u);
    EXPECT_EQ(UnitSortData::GetFilterArrayToType(9)->value, Filter::kBlack);
    EXPECT_FALSE(UnitSortData::GetSortArrayToType(9));
}
