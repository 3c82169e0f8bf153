/*
 * Sorts unit lists and remembers which order the player chose for each list. For a sort, each unit
 * gets a row of numbers: first whether it fails the filter, then the keys of the wanted order,
 * then the common tie-breakers. The rows are compared from left to right, smaller first. The
 * chosen order lives in `UserAction`, in the field that `storedType` names for the list. It is
 * written as it is given, and only checked by `clampSortType` when it is read.
 */
#include "units/list/UnitTableSort.h"

#include "game/core/records/PersonalDatabase.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>
#include <array>
#include <tuple>

namespace {

using Type = UnitTableSort::Type;
using Context = UnitTableSort::Context;

/// What an order compares, the most important first. Smaller values come first, so what shall begin with its
/// greatest value is negated.
using Keys = std::array<int64_t, 4>;

/// Materials, which have no element, come last.
int64_t element(const UserCardInfo& unit)
{
    constexpr int32_t kMaterial = 6;
    // The 7 ends the list only as long as `getElementIndex` gives smaller numbers for the
    // elements.
    return unit.mainElementNumber == kMaterial ? 7 : UtilFunc::getElementIndex(unit.mainElementNumber);
}

// The orders
// ----------------------------------------------------------------------------------------------------

/// For units that are to be used up.
Keys unitSell(const UserCardInfo& unit)
{
    // Nothing is negated, so low rarity and low level lead. The fourth key is left at 0 and
    // decides nothing.
    return {unit.rarity, element(unit), unit.level};
}

/// For units that are to grow: those at their last level can break their limit.
Keys unitLimit(const UserCardInfo& unit)
{
    // The comparison is 0 for a unit at its last level and 1 for others. Within an element, level
    // 50 of 50 thus stands before level 60 of 80, though its level is lower.
    return {element(unit), unit.level != unit.maxLevel, -unit.level, -unit.rarity};
}

Keys compMaterial(const UserCardInfo& unit)
{
    // The negation gives frogs 0, which puts them first. The rest is as in `unitSell`.
    return {!unit.character.isFrog, unit.rarity, element(unit), unit.level};
}

struct Order {
    Type type;
    Keys (*keys)(const UserCardInfo& unit);
};
// Rows are found by their type, so their place in the table doesn't matter. `kUnsorted` has no
// row, which is how `sort` knows it. The empty keys of `kCommon` tie all units and leave the
// decision to `commonOrderDecision`.
constexpr Order kOrders[] = {
    {Type::kCommon, [](const UserCardInfo&) { return Keys{}; }},
    {Type::kLevel, [](const UserCardInfo& unit) { return Keys{-unit.level}; }},
    {Type::kHitPoint, [](const UserCardInfo& unit) { return Keys{-unit.hitPoint}; }},
    {Type::kAttack, [](const UserCardInfo& unit) { return Keys{-unit.attack}; }},
    {Type::kCost, [](const UserCardInfo& unit) { return Keys{-unit.cost}; }},
    {Type::kSupportCost, [](const UserCardInfo& unit) { return Keys{-unit.supportSkill.getCost()}; }},
    {Type::kDefense, [](const UserCardInfo& unit) { return Keys{-unit.defense}; }},
    {Type::kRarity, [](const UserCardInfo& unit) { return Keys{-unit.rarity}; }},
    {Type::kCompMaterial, compMaterial},
    {Type::kAvailableDay, [](const UserCardInfo& unit) { return Keys{-unit.availableDay}; }},
    {Type::kElement, [](const UserCardInfo& unit) { return Keys{element(unit)}; }},
    {Type::kElementToo, [](const UserCardInfo& unit) { return Keys{element(unit)}; }},
    {Type::kTotal, [](const UserCardInfo& unit) { return Keys{-(unit.hitPoint + unit.attack)}; }},
    {Type::kOldestId, [](const UserCardInfo& unit) { return Keys{unit.userCardId}; }},
    {Type::kRank, [](const UserCardInfo& unit) { return Keys{-unit.rank}; }},
    {Type::kCommandSkillLevel, [](const UserCardInfo& unit) { return Keys{-unit.commandSkill.level}; }},
    {Type::kRange, [](const UserCardInfo& unit) { return Keys{-unit.tapActionRange}; }},
    {Type::kReach, [](const UserCardInfo& unit) { return Keys{-unit.reach}; }},
    {Type::kSupportSkillLevel, [](const UserCardInfo& unit) { return Keys{-unit.supportSkill.level}; }},
    {Type::kUnitLimit, unitLimit},
    {Type::kUnitSell, unitSell},
    {Type::kUnitAntiSkill, unitLimit},
    {Type::kLinkSkillLevel, [](const UserCardInfo& unit) { return Keys{-unit.leaderSkill.level}; }},
    {Type::kDateModified, [](const UserCardInfo& unit) { return Keys{-unit.updatedDay}; }},
    {Type::kAbilityLevel, [](const UserCardInfo& unit) { return Keys{-unit.supportSkill.level}; }},
    {Type::kAbilitySlotLevel, [](const UserCardInfo& unit) { return Keys{-unit.totalAbilitySlotLevel()}; }},
};

/// Settles the ties of all orders.
std::array<int64_t, 6> commonOrderDecision(const UserCardInfo& unit)
{
    // `limitBreakMaxCount` isn't negated: the smaller count comes first. The sort isn't stable, so
    // the ids at the end are what gives otherwise equal units a fixed order.
    return {element(unit),           -unit.rarity, -unit.level,
            unit.limitBreakMaxCount, -unit.cardId, -unit.userCardId};
}

// Where the choice is kept
// ----------------------------------------------------------------------------------------------------

/// Null for lists that always open alike.
int32_t UserAction::*storedType(Context context)
{
    // Six lists share `currentUnitTableSortType`, so a choice made in one of them holds in the
    // others. `kLimitBreak` and `kBreakSkills` have no field and get null, which callers must
    // check.
    switch (context) {
    case UnitTableFilter::kImitation:
    case UnitTableFilter::kUnits:
    case UnitTableFilter::kTutorial:
    case UnitTableFilter::kTowerMembers:
    case UnitTableFilter::kBulkSelection:
    case UnitTableFilter::kCommon: return &UserAction::currentUnitTableSortType;
    case UnitTableFilter::kFusionMaterials: return &UserAction::unitCompMaterialSortType;
    case UnitTableFilter::kSale: return &UserAction::unitSellSortType;
    case UnitTableFilter::kSupporters: return &UserAction::unitAbilitySortType;
    case UnitTableFilter::kLinkUnits: return &UserAction::equipLinkUnitSortType;
    case UnitTableFilter::kVariableSlot: return &UserAction::variableUnitSortType;
    case UnitTableFilter::kGoldSupporters: return &UserAction::equipVariableAbilityGoldSortType;
    case UnitTableFilter::kSilverSupporters: return &UserAction::equipVariableAbilitySilverSortType;
    case UnitTableFilter::kAssistSlot: return &UserAction::assistUnitSortType;
    default: return nullptr;
    }
}

} // namespace

void UnitTableSort::sort(std::vector<UserCardInfo>& units, int type, bool isFiltered)
{
    const Order* order = std::ranges::find(kOrders, type, &Order::type);
    const bool isKnown = order != std::end(kOrders);
    // An unknown type leaves the list as it is. With a filter it goes on with empty keys, so both
    // groups come out in the common order.
    if (!isKnown && !isFiltered) return;

    // Units are large, so their places are sorted, and each of them moves only once.
    struct Place {
        // False sorts before true, so the units that pass the filter lead.
        std::tuple<bool, Keys, std::array<int64_t, 6>> keys;
        size_t from;
        bool operator<(const Place& other) const { return keys < other.keys; }
    };
    std::vector<Place> places;
    places.reserve(units.size());
    for (const UserCardInfo& unit : units)
        places.push_back({{isFiltered && !unit.passesFilter, isKnown ? order->keys(unit) : Keys{},
                           commonOrderDecision(unit)},
                          places.size()});
    // `std::less<>` needs only the `<` of `Place`; the default comparison would ask for the other
    // operators too.
    std::ranges::sort(places, std::less<>());

    std::vector<UserCardInfo> sorted;
    sorted.reserve(units.size());
    for (const Place& place : places)
        sorted.push_back(std::move(units[place.from]));
    units = std::move(sorted);
}

int UnitTableSort::clampSortType(Context context, int type)
{
    // Everything from 1 to 26 passes, `kUnsorted` too. A 0 for `kSale` becomes `kUnitSell`. A type
    // added after `kAbilitySlotLevel` would be turned away until this bound is moved.
    if (type >= kLevel && type <= kAbilitySlotLevel) return type;
    switch (context) {
    case UnitTableFilter::kLimitBreak: return kUnitLimit;
    case UnitTableFilter::kFusionMaterials: return kCompMaterial;
    case UnitTableFilter::kBreakSkills: return kUnitAntiSkill;
    case UnitTableFilter::kSale: return kUnitSell;
    default: return kCommon;
    }
}

int UnitTableSort::getSortType(Context context)
{
    int32_t UserAction::*const stored = storedType(context);
    // A list without a field starts from `kCommon`, which the clamp turns into the list's own
    // order, such as `kUnitLimit` for `kLimitBreak`.
    return clampSortType(context, stored ? PersonalDatabase::getInstance()->userAction().*stored : kCommon);
}

void UnitTableSort::setSortType(Context context, int type)
{
    if (int32_t UserAction::*const stored = storedType(context))
        PersonalDatabase::getInstance()->update(stored, type);
}
