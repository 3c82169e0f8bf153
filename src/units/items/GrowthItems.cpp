#include "units/items/GrowthItems.h"

#include "game/core/json/FieldReader.h"
#include "game/ui/gift/MaterialUtil.h"

LimitBreakerInfo LimitBreakerInfo::create(JSON::Value json)
{
    LimitBreakerInfo stone;
    const JSON::FieldReader read(json);
    read("name", stone.name);
    read("exchangeable", stone.exchangeable);
    read("quantity", stone.quantity);
    read("limit_breaker_id", stone.limitBreakerId);
    read("description", stone.description);
    read("record", stone.record);
    read("rank", stone.rank);
    read("sp_campaign", stone.spCampaign);
    return stone;
}

AntiAreaSkillItemInfo AntiAreaSkillItemInfo::create(JSON::Value json)
{
    AntiAreaSkillItemInfo amulet;
    const JSON::FieldReader read(json);
    read("name", amulet.name);
    read("exchangeable", amulet.exchangeable);
    read("user_quantity", amulet.quantity);
    read("anti_area_skill_grow_item_id", amulet.growItemId);
    read("element", amulet.element);
    read("rarity", amulet.rarity);
    return amulet;
}

void SlotMaterialInfo::read(JSON::Value json)
{
    const JSON::FieldReader read(json);
    read("material_id", materialId);
    read("name", name);
    read("filter", filter);
    read("current_material_quantity", currentQuantity);
    read("need_material_quantity", needQuantity);
}

AASMaterialInfo AASMaterialInfo::create(JSON::Value json)
{
    AASMaterialInfo book;
    book.read(json);
    return book;
}

VariableMaterialInfo VariableMaterialInfo::create(JSON::Value json)
{
    VariableMaterialInfo potion;
    potion.read(json);
    return potion;
}

GrowthItem::GrowthItem(const LimitBreakerInfo& stone)
    : name(stone.name), picture(MaterialUtil::mGetLimitItemIconName(stone.limitBreakerId)),
      quantity(stone.quantity), shownQuantity(std::min(quantity, kMostShown)),
      detailPath(fill("/limit_breakers/%d", {stone.limitBreakerId})), isFromCampaign(stone.spCampaign)
{
    if (stone.exchangeable) exchange = {"LimitBreaker", stone.limitBreakerId};
}

GrowthItem::GrowthItem(const AntiAreaSkillItemInfo& amulet)
    : name(amulet.name), picture(MaterialUtil::mGetAntiAreaSkillItemIconName(amulet.growItemId)),
      quantity(amulet.quantity), shownQuantity(std::min(quantity, kMostShown))
{
    if (amulet.exchangeable) exchange = {"AntiAreaSkillGrowItem", amulet.growItemId};
}

GrowthItem::GrowthItem(const AASMaterialInfo& book)
    : name(book.name), picture(MaterialUtil::mGetAASIconName(book.materialId)),
      quantity(book.currentQuantity), shownQuantity(quantity),
      detailPath(fill("/ability_slot_assist_nizers/%d", {book.materialId}))
{
}

GrowthItem::GrowthItem(const VariableMaterialInfo& potion)
    : name(potion.name), picture(MaterialUtil::mGetVariableIconName(potion.materialId)),
      quantity(potion.currentQuantity), shownQuantity(quantity),
      detailPath(fill("/ability_slot_variablers/%d", {potion.materialId}))
{
}

RewardQuestInfo RewardQuestInfo::create(JSON::Value json)
{
    RewardQuestInfo quest;
    const JSON::FieldReader read(json);
    read("quest_id", quest.questId);
    read("quest_title", quest.questTitle);
    read("chapter_id", quest.chapterId);
    return quest;
}
