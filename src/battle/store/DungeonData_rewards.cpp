// Reads what a quest may drop, and its aims.

#include "battle/store/DungeonData.h"

#include "game/core/json/FieldReader.h"

namespace {

using Data = DungeonData;

void readDropCard(JSON::Value json, Data::QuestDropCardInfo& card)
{
    const JSON::FieldReader read(json);
    read("number", card.number);
    read("rarity", card.rarity);
    read("only_support", card.onlySupport);
    read("main_element", card.mainElement);
}

void readDropLimitBreaker(JSON::Value json, Data::QuestDropLimitBreakersInfo& item)
{
    const JSON::FieldReader read(json);
    read("limit_breaker_id", item.limitBreakerId);
    read("name", item.name);
    read("rank", item.rank);
    read("description", item.description);
}

void readDropAntiAreaSkillItem(JSON::Value json, Data::QuestDropAntiAreaSkillItemInfo& item)
{
    const JSON::FieldReader read(json);
    read("anti_area_skill_grow_item_id", item.id);
    read("name", item.name);
}

void readDropTicket(JSON::Value json, Data::QuestDropTicketInfo& ticket)
{
    const JSON::FieldReader read(json);
    read("number", ticket.number);
    read("ticket_type", ticket.ticketType);
}

void readDropItem(JSON::Value json, Data::QuestDropItemInfo& item)
{
    const JSON::FieldReader read(json);
    read("id", item.id);
    read("type", item.type);
}

void readExchangeItem(JSON::Value json, Data::QuestExchangeItemInfo& item)
{
    const JSON::FieldReader read(json);
    read("quest_exchange_item_id", item.id);
    read("item_type", item.itemType);
    read("name", item.name);
}

void readCondition(JSON::Value json, Data::QuestMissionCondition& condition)
{
    const JSON::FieldReader read(json);
    read("quest_reward_condition_id", condition.id);
    read("status", condition.status);
    read("condition_type", condition.conditionType);
    read("target_count", condition.targetCount);
    read("character_id", condition.characterId);
    read("inner_condition_num", condition.innerConditionNum);
    read("current_count", condition.currentCount);
    read("human_readable_condition", condition.humanReadableCondition);
    read("condition_clear_count", condition.conditionClearCount);
    read("bonus_card_infos", condition.bonusCards, readDropCard);
}

void readContent(JSON::Value json, Data::QuestMissionRewardContent& content)
{
    const JSON::FieldReader read(json);
    read("reward_type", content.contentType);
    read("quantity", content.quantity);
    if (content.contentType == "Card") {
        read("name", content.name);
        read("number", content.number);
        read("only_support", content.onlySupport);
        read("rarity", content.rarity);
        read("main_element", content.mainElement);
    } else if (content.contentType == "LimitBreaker") {
        read("limit_breaker_id", content.contentId);
        read("name", content.name);
        read("rank", content.rank);
        read("description", content.description);
    } else if (content.contentType == "AntiAreaSkillGrowItem") {
        read("anti_area_skill_grow_item_id", content.contentId);
        read("name", content.name);
        read("rarity", content.rarity);
        read("element", content.mainElement);
    }
}

void listForTheBattle(const Data::QuestMissionCondition& condition,
                      std::vector<Data::MasterClearMission>& list)
{
    if (condition.conditionType == Data::kClearQuest) return;
    list.push_back({.humanReadableCondition = condition.humanReadableCondition,
                    .status = condition.status,
                    .conditionType = static_cast<int32_t>(condition.conditionType),
                    .characterId = condition.characterId,
                    .index = static_cast<int32_t>(list.size()),
                    .currentCount = condition.currentCount,
                    .innerConditionNum = condition.innerConditionNum});
}

} // namespace

void DungeonData::setQuestRewardsData(JSON::Value json)
{
    rewards_ = {};
    const JSON::FieldReader read(json);
    read("quest_id", rewards_.questId);
    read("time_attack", rewards_.timeAttack);
    read("quest_drop_cards", rewards_.dropCards, readDropCard);
    read("quest_drop_limit_breakers", rewards_.dropLimitBreakers, readDropLimitBreaker);
    read("quest_drop_anti_area_skill_grow_items", rewards_.dropAntiAreaSkillItems, readDropAntiAreaSkillItem);
    read("quest_drop_tickets", rewards_.dropTickets, readDropTicket);
    read("quest_drop_items", rewards_.dropItems, readDropItem);
    read("quest_exchange_items", rewards_.exchangeItems, readExchangeItem);
    if (const JSON::Value missions = json.getValue("quest_rewards"); missions.getLength() > 0)
        setQuestMissionRewards(missions);
}

void DungeonData::setQuestMissionRewards(JSON::Value missions)
{
    // The finish answer may leave out what the start answer has told: the missions keep that.
    rewards_.missions.resize(missions.getLength());
    clearMissions_.clear();
    for (size_t i = 0; i < rewards_.missions.size(); ++i) {
        const JSON::Value json = missions.getValue(i);
        QuestMissionRewardInfo& mission = rewards_.missions[i];
        const JSON::FieldReader read(json);
        read("quest_reward_id", mission.id);
        if (mission.id <= 0) continue;

        read.unlessEmpty("quest_reward_contents", mission.contents, readContent);
        if (!read.unlessEmpty("quest_reward_conditions", mission.conditions, readCondition)) continue;
        for (const QuestMissionCondition& condition : mission.conditions)
            listForTheBattle(condition, clearMissions_);
    }
}
