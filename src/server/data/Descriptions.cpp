#include "server/data/Descriptions.h"

#include <algorithm>

namespace server {

namespace {

constexpr int kRarityStep = 100;
constexpr int kPlainCharacter = 2;  // the type that brings no skills of its own
constexpr int kChapterOfFrogs = 10; // which belong to no part of the story
constexpr int kGuide = 77;          // walks ahead while a quest of the story loads

Object describeUnitReward(const UnitKind& kind)
{
    Object card = describe(kind);
    card["chapter"] = card["character"].object()["chapter"];
    return overlaid(describe(kind), Object{{"card_info", std::move(card)}});
}

Object describeItemReward(const ItemKind& item)
{
    // The number of its picture.
    const int64_t number = item.line.getValue("number").asInteger(item.id);
    const Object described = {{"name", item.name},
                              {"description", item.line.getValue("description").asString()},
                              {"number", number},
                              {"content_kind", number}};
    return overlaid(described, copyOf(item.line.getValue("keys")));
}

/// The list of the popup in which a drop stands.
const char* listOf(const Reward& drop)
{
    constexpr std::pair<const char*, const char*> kLists[] = {
        {ContentType::kUnit, "quest_drop_cards"},
        {ContentType::kStone, "quest_drop_limit_breakers"},
        {ContentType::kAmulet, "quest_drop_anti_area_skill_grow_items"},
        {ContentType::kQuestTicket, "quest_drop_tickets"},
        {ContentType::kExchangeItem, "quest_exchange_items"},
    };
    for (const auto& [type, list] : kLists)
        if (drop.type == type) return list;
    return "quest_drop_items";
}

} // namespace

Object describe(const UnitKind& kind)
{
    return {
        {"card_id", kind.number},
        {"number", kind.number},
        {"name", kind.name},
        {"full_name", kind.name},
        {"main_element", kind.element},
        {"main_element_number", kind.elementNumber},
        {"rarity", kind.rarity * kRarityStep},
        {"only_support", kind.onlySupport},
        {"character", Object{{"character_id", kind.number},
                             {"all_character_ids", Array{kind.number}},
                             {"character_type", kPlainCharacter},
                             {"chapter", kind.isFood ? kChapterOfFrogs : kind.chapter},
                             {"label", kind.line.getValue("animal").asString()},
                             {"is_frog", kind.isFood}}},
    };
}

Object describe(const Tables& tables, const Reward& reward)
{
    Object described;
    if (const ItemKind* item = tables.item(reward.type, reward.id))
        described = describeItemReward(*item);
    else if (const UnitKind* unit = tables.unit(reward.id); unit && reward.type == ContentType::kUnit)
        described = describeUnitReward(*unit);

    const std::string name = described["name"].getString();
    described["text"] = reward.quantity == 1 ? name : name + "×" + std::to_string(reward.quantity);
    described["content_type"] = described["reward_type"] = reward.type;
    described["content_id"] = std::max<int64_t>(reward.id, 1); // the game takes 0 for no reward at all
    described["content_number"] = described["card_number"] = described["number"];
    described["quantity"] = reward.quantity;
    return described;
}

Object describe(const Tables& tables, const Quest& quest)
{
    const Stage& stage = *quest.stage;
    const bool inStory = stage.list == Stage::List::Story;
    const UnitKind* boss = quest.boss();
    Object described = {
        {"quest_id", quest.id},
        {"stage_id", stage.id},
        {"chapter_id", stage.chapter},
        {"title", quest.title},
        {"context", stage.line.getValue("description").asString()},
        {"cost", quest.cost()},
        {"step_count", quest.waves.size()},
        {"background_id", stage.background},
        {"player_id", inStory || boss ? kGuide : 0},
        {"walking_event", boss != nullptr},
        {"sash_number", stage.line.getValue("spot/sash_number").asInteger(1)},
        {"boss_image_number", boss ? boss->number : 0},
    };
    if (quest.target) described["drop_target"] = describe(tables, *quest.target);
    described = overlaid(std::move(described), describeMode(tables, quest));
    return overlaid(std::move(described), copyOf(quest.line.getValue("file")));
}

Object describeDrops(const Tables& tables, const Quest& quest)
{
    Object answer = {{"quest_id", quest.id}};
    for (const Reward& drop : quest.possibleDrops())
        answer[listOf(drop)].array().push_back(
            overlaid(describe(tables, drop), Object{{"id", drop.id}, {"type", drop.type}}));
    return answer;
}

} // namespace server
