#include "units/box/UnitSale.h"

#include "game/core/json/JSON.h"

#include <algorithm>
#include <set>

namespace {

std::set<int32_t> loadGoldFrogNumber()
{
    std::set<int32_t> numbers;
    if (const std::optional<JSON::Parser> file = JSON::parseFile("unit_frog_info.json"))
        for (JSON::Value number : file->getRoot().getValue("gold_frog_numbers"))
            numbers.insert(JSON::getInteger32(number));
    return numbers;
}

} // namespace

void UnitSale::add(const UserCardInfo& unit)
{
    userCardIds.push_back(unit.userCardId);
    money += unit.disposalMoney;
    rings += unit.disposalRing;
    highestRarity = std::max(highestRarity, unit.rarity);
}

void UnitSale::add(const UnitSale& others)
{
    userCardIds.insert(userCardIds.end(), others.userCardIds.begin(), others.userCardIds.end());
    money += others.money;
    rings += others.rings;
    highestRarity = std::max(highestRarity, others.highestRarity);
}

BulkSale BulkSale::of(const std::vector<UserCardInfo>& units,
                      const std::function<bool(const UserCardInfo&)>& isGray)
{
    const std::set<int32_t> goldFrogs = loadGoldFrogNumber();
    BulkSale sale;
    for (const UserCardInfo& unit : units) {
        if (isGray(unit)) continue;
        if (goldFrogs.contains(unit.number))
            sale.goldFrogs.add(unit);
        else if (unit.rarity < UnitSale::kRare)
            sale.plainUnits.add(unit);
    }
    std::ranges::sort(sale.goldFrogs.userCardIds);
    std::ranges::sort(sale.plainUnits.userCardIds);
    return sale;
}
