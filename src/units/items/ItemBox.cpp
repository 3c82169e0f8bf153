#include "units/items/ItemBox.h"

#include "game/core/config/VariableSystemFlag.h"
#include "game/core/text/fill.h"

#include <algorithm>

namespace {

template <class Record>
std::vector<Record> readAll(JSON::Value list)
{
    std::vector<Record> records;
    for (JSON::Value json : list)
        records.push_back(Record::create(json));
    return records;
}

/// Here the server tells only how many the player has.
template <class Material>
std::vector<Material> readMaterials(JSON::Value list)
{
    std::vector<Material> materials;
    for (JSON::Value json : list) {
        materials.push_back(Material::create(json));
        materials.back().currentQuantity = JSON::getInteger32(json, "quantity");
    }
    return materials;
}

/// The most precious first.
constexpr int64_t place(int64_t rank, int64_t id)
{
    return -(rank * 10000 + id);
}

template <class Record>
ItemBox::Shelf shelf(const char* heading, const std::vector<Record>& records)
{
    return {heading, {records.begin(), records.end()}};
}

void add(std::vector<ItemBox::Shelf>& shelves, const std::string& heading, const GrowthItem& item)
{
    if (shelves.empty() || shelves.back().heading != heading) shelves.push_back({heading, {}});
    shelves.back().items.push_back(item);
}

} // namespace

ItemBox ItemBox::read(JSON::Value answer)
{
    ItemBox box;
    box.addStones(answer.getValue("limit_breakers"));
    box.addAbilitySlotItems(answer);
    box.addAmulets(answer.getValue("anti_area_skill_grow_items"));
    return box;
}

/// In the server's order. Behind the first one of a campaign all belong to it.
void ItemBox::addStones(JSON::Value stones)
{
    bool areFromCampaign = false;
    for (const LimitBreakerInfo& stone : readAll<LimitBreakerInfo>(stones)) {
        areFromCampaign |= stone.spCampaign;
        add(tabs[kLimitBreak],
            areFromCampaign ? kCampaignHeading : fill("tab_item_limitbreak_%02d.png", {stone.rank}), stone);
    }
}

void ItemBox::addAbilitySlotItems(JSON::Value answer)
{
    auto stones = readAll<LimitBreakerInfo>(answer.getValue("ability_slot_enhance_items"));
    std::ranges::sort(stones, {},
                      [](const LimitBreakerInfo& stone) { return place(stone.rank, stone.limitBreakerId); });
    auto books = readMaterials<AASMaterialInfo>(answer.getValue("ability_slot_assist_nizers"));
    std::erase_if(books, [](const AASMaterialInfo& book) { return GrowthItem(book).picture.empty(); });

    std::vector<Shelf>& shelves = tabs[kAbilitySlot];
    shelves.push_back(shelf("tab_item_abilityslot.png", stones));
    if (VariableSystemFlag::getEnableFlag(kVariableFlagShowItem))
        shelves.push_back(shelf("tab_item_variable.png", readMaterials<VariableMaterialInfo>(
                                                             answer.getValue("ability_slot_variablers"))));
    shelves.push_back(shelf("tab_item_assist.png", books));
}

void ItemBox::addAmulets(JSON::Value list)
{
    auto amulets = readAll<AntiAreaSkillItemInfo>(list);
    std::ranges::sort(amulets, {}, [](const AntiAreaSkillItemInfo& amulet) {
        return place(amulet.rarity, amulet.growItemId);
    });
    for (const AntiAreaSkillItemInfo& amulet : amulets)
        add(tabs[kAntiAreaSkill], fill("tab_item_breakskill_%02d.png", {amulet.rarity / 100 + 1}), amulet);
}
