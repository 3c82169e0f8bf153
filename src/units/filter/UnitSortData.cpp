/*
 * Compact constant tables are expanded once, at start-up, into the lists of filters, orders and
 * signs that menus draw on. Menus ask for entries by groups and get copies in table order; code
 * that holds a stored id or tag gets a pointer into the shared lists instead, or null. The lists
 * are const, so those pointers stay good while the program runs.
 */
#include "units/filter/UnitSortData.h"

#include "game/core/config/VariableSystemFlag.h"
#include "game/core/text/fill.h"

#include <algorithm>

namespace {

// Used both in the table and in isEnableFilterFlag; if the two differed, the row would no longer
// follow the system flag.
constexpr int32_t kVariableType = 65;

// A row holds only plain values, so the tables can be constexpr; entries() makes the strings. The
// type must be unique within its table, because a search stops at the first match.
struct Row {
    int32_t order, type;
    const char* keyStem;
    uint32_t menuFlags;
    int32_t value;
    // Left out by the rows that don't need it; only the favourites set it.
    bool isGrayWhereFixed = false;
};

// One shared bit is enough to be shown. A menu that asks for kElements gets the entries of both
// sides, while one that asks for kForSilverSupporters gets only those that carry that bit.
constexpr uint32_t kSilverSide =
    UnitFlag::kElements | UnitFlag::kForSilverSupporters | UnitFlag::kForAssistSlot;
constexpr uint32_t kGoldSide = UnitFlag::kElements | UnitFlag::kForGoldSupporters | UnitFlag::kForAssistSlot;
// Two of the three rarities have these flags. The third has kRarities alone and so stays out of
// the menus for the variable and assist slots.
constexpr uint32_t kHighRarities =
    UnitFlag::kRarities | UnitFlag::kForVariableSlot | UnitFlag::kForAssistSlot;

// The values are those of UnitTableFilter::Bit.
constexpr Row kFilters[] = {
    {0, 10, "element_001", kSilverSide, 33},
    {100, 9, "element_000", kSilverSide, 1},
    {200, 13, "element_004", kGoldSide, 2},
    {300, 12, "element_003", kGoldSide, 3},
    {400, 11, "element_002", kGoldSide, 4},
    {500, 14, "element_005", kGoldSide | UnitFlag::kForVariableSlot, 40},
    {600, 15, "element_006", kSilverSide | UnitFlag::kForVariableSlot, 41},
    {700, 24, "rarity_000", kHighRarities, 24},
    {800, 25, "rarity_001", kHighRarities, 23},
    {900, 26, "rarity_002", UnitFlag::kRarities, 22},
    {1000, 2, "frog", UnitFlag::kFrog, 6},
    {1100, 1, "favorite", UnitFlag::kFavorite, 5, true},
    {1200, 16, "anti_area_skill_000", UnitFlag::kBreakSkills, 14},
    {1300, 17, "anti_area_skill_001", UnitFlag::kBreakSkills, 15},
    {1400, 18, "anti_area_skill_002", UnitFlag::kBreakSkills, 16},
    {1500, 19, "anti_area_skill_003", UnitFlag::kBreakSkills, 17},
    {1600, 20, "anti_area_skill_004", UnitFlag::kBreakSkills, 18},
    {1700, 21, "anti_area_skill_005", UnitFlag::kBreakSkills, 19},
    {1800, 22, "anti_area_skill_006", UnitFlag::kBreakSkills, 20},
    {1900, 23, "anti_area_skill_007", UnitFlag::kBreakSkills, 21},
    {2000, 27, "sp", UnitFlag::kSpecials, 25},
    {2100, 28, "link", UnitFlag::kSpecials, 26},
    {2101, kVariableType, "variable", UnitFlag::kVariable, 49},
    {2102, 66, "assist", UnitFlag::kAssist, 50},
    {2200, 29, "abilitymedal", UnitFlag::kSpecials, 27},
    {2300, 30, "part1", UnitFlag::kParts, 28},
    {2400, 31, "part2", UnitFlag::kParts, 29},
    {2500, 32, "part3", UnitFlag::kParts, 30},
    {2600, 33, "part4", UnitFlag::kParts, 31},
    {2700, 34, "part5", UnitFlag::kParts, 42},
    {2800, 35, "partall", UnitFlag::kParts, 32},
    {2900, 36, "vampire", UnitFlag::kCharacterGroups, 34},
    {3000, 37, "obelithmen", UnitFlag::kCharacterGroups, 35},
    {3100, 38, "thrumuser", UnitFlag::kCharacterGroups, 36},
    {3200, 39, "lumenuser", UnitFlag::kCharacterGroups, 37},
    {3300, 40, "harrowgatefamily", UnitFlag::kCharacterGroups, 38},
    {3400, 41, "bellamontfamily", UnitFlag::kCharacterGroups, 39},
    {3401, 62, "gang", UnitFlag::kTeams, 46},
    {3402, 63, "dunmoor_team", UnitFlag::kTeams, 47},
    {3403, 64, "hushwing_team", UnitFlag::kTeams, 48},
    {3500, 3, "limit_break", UnitFlag::kLastLevel, 7},
    {3600, 6, "anti_area_skill_masterable", UnitFlag::kBreakSkillMasterable, -1},
    {3700, 4, "ability_released", UnitFlag::kAbilityReleased, 8},
    {3800, 5, "equipped", UnitFlag::kEquipped, 13},
    {3900, 7, "gold_frog", UnitFlag::kGoldFrog, 11},
    {4000, 8, "normal", UnitFlag::kNormal, 12},
};

// The values are those of UnitTableSort.
constexpr Row kSorts[] = {
    {0, 42, "sort_default_000", UnitFlag::kSortUnits, 9},
    {100, 43, "sort_default_001", UnitFlag::kSortUnits, 1},
    {200, 44, "sort_default_002", UnitFlag::kSortUnits, 7},
    {300, 45, "sort_default_003", UnitFlag::kSortUnits, 4},
    {400, 46, "sort_default_004", UnitFlag::kSortUnits, 14},
    {500, 47, "sort_default_005", UnitFlag::kSortUnits, 15},
    {600, 48, "sort_default_006", UnitFlag::kSortUnits, 2},
    {700, 49, "sort_default_007", UnitFlag::kSortUnits, 3},
    {800, 50, "sort_default_008", UnitFlag::kSortUnits, 17},
    {900, 51, "sort_default_009", UnitFlag::kSortUnits, 16},
    {1000, 52, "sort_default_010", UnitFlag::kSortUnits, 10},
    {1100, 53, "sort_default_011", UnitFlag::kSortUnits, 12},
    {1200, 54, "sort_default_012", UnitFlag::kSortUnits, 24},
    {1300, 55, "sort_default_013", UnitFlag::kSortUnits, 25},
    {1400, 56, "sort_default_014", UnitFlag::kSortUnits, 26},
    {1500, 57, "sort_equip_ability_000", UnitFlag::kSortSupporters, 5},
    {1600, 58, "sort_equip_ability_001", UnitFlag::kSortSupporters, 18},
    {1700, 59, "sort_equip_ability_002", UnitFlag::kSortSupporters, 7},
    {1800, 60, "sort_equip_link_000", UnitFlag::kSortLinkUnits, 23},
    {1900, 61, "sort_equip_link_001", UnitFlag::kSortLinkUnits, 7},
};

/// The signs in the order in which they are offered.
constexpr int32_t kIconTags[] = {46, 47, 48, 49, 45, 0,  1,  2,  3,  4,  5,  6,  7,  8,  9,  10, 11,
                                 12, 13, 14, 15, 16, 17, 18, 19, 21, 20, 24, 23, 22, 43, 44, 25, 26,
                                 27, 28, 29, 30, 31, 32, 33, 34, 35, 36, 37, 38, 39, 40, 41, 42};

// The array's length is deduced, so a row can be added without changing a count. One stem gives
// both picture keys: "frog" becomes "frog_on" and "frog_off".
template <size_t N>
UnitSortData::Entries entries(const Row (&rows)[N])
{
    UnitSortData::Entries made;
    for (const Row& row : rows)
        made.push_back({row.order, row.type, fill("%s_on", {row.keyStem}), fill("%s_off", {row.keyStem}),
                        row.menuFlags, row.value, row.isGrayWhereFixed});
    return made;
}

std::vector<CustomFilterIcon> CreateCustomFilterIconArray()
{
    std::vector<CustomFilterIcon> icons;
    // The place in kIconTags sets the order, and the picture's number is the tag plus one. Tag 46
    // comes first, with order 0 and picture 47; tag 0 is sixth, with order 500 and picture 01.
    // Moving a tag changes its order but not its picture.
    for (int32_t tag : kIconTags)
        icons.push_back(
            {static_cast<int32_t>(icons.size()) * 100, fill("custom_filter_icon_%02d.png", {tag + 1}), tag});
    return icons;
}

// A linear search on whichever member is passed as the id. The result points into the vector, so
// it must not be called with a temporary one.
template <class Entry, class Id>
const Entry* find(const std::vector<Entry>& entries, Id Entry::*id, Id wanted)
{
    const auto found = std::ranges::find(entries, wanted, id);
    return found == entries.end() ? nullptr : &*found;
}

// Keeps the table's order, which is the order on screen. With no groups nothing matches and the
// result is empty; menus without a block of buttons build on that.
template <class Enabled>
UnitSortData::Entries chosen(const UnitSortData::Entries& entries, uint32_t groups, Enabled isEnabled)
{
    UnitSortData::Entries all;
    std::ranges::copy_if(entries, std::back_inserter(all),
                         [&](const FilterIconValue& entry) { return isEnabled(entry, groups); });
    return all;
}

} // namespace

// Stands outside both tables and has no menu flags, so neither a search nor a choice by groups can
// return it.
const FilterIconValue UnitSortData::kFilterIcon{0, 0, "filter_on", "filter_off", 0, -1};
// These lists are filled during dynamic initialisation, so static initialisers in other source
// files can't count on finding them ready.
const UnitSortData::Entries UnitSortData::kFilterArray = entries(kFilters);
const UnitSortData::Entries UnitSortData::kSortArray = entries(kSorts);
const std::vector<CustomFilterIcon> UnitSortData::kCustomIconArray = CreateCustomFilterIconArray();

const FilterIconValue* UnitSortData::GetFilterArrayToType(int32_t type)
{
    return find(kFilterArray, &FilterIconValue::type, type);
}

// Filters and orders share one range of ids without overlap: 42 is the first order here, while 41
// is a filter and gives null.
const FilterIconValue* UnitSortData::GetSortArrayToType(int32_t type)
{
    return find(kSortArray, &FilterIconValue::type, type);
}

// Wants the tag, not the number in the picture's name, which is one higher.
const CustomFilterIcon* UnitSortData::GetCustomIconArrayToTag(int32_t tag)
{
    return find(kCustomIconArray, &CustomFilterIcon::tag, tag);
}

bool UnitSortData::isEnableFilterFlag(const FilterIconValue& entry, uint32_t groups)
{
    // Comes before the groups are looked at, so it holds for whichever menu asks.
    // GetFilterArrayToType doesn't check it: a filter that the player stored can still be looked
    // up while its box is hidden.
    if (entry.type == kVariableType && !VariableSystemFlag::getEnableFlag(kVariableFlagShowFilter))
        return false;
    return entry.menuFlags & groups;
}

UnitSortData::Entries UnitSortData::GetFilterArrayToFilter(uint32_t groups)
{
    return chosen(kFilterArray, groups, isEnableFilterFlag);
}

// Values are unique within a group of orders but not across them: 7 occurs in all three. A menu
// that ticks its box by value should therefore ask for one group at a time.
UnitSortData::Entries UnitSortData::GetSortArrayToFilter(uint32_t groups)
{
    return chosen(kSortArray, groups, isEnableSortFlag);
}
