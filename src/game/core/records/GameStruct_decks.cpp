#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserDeckInfo.h"
#include "game/core/text/fill.h"

using JSON::FieldReader;

void GameStruct::createAttachments(JSON::Value unit, std::vector<UserCardInfo>& attachments)
{
    FieldReader::append(unit.getValue("attachments"), attachments, createUserCardInfo);
}

void GameStruct::createImitateAttachments(JSON::Value unit, std::vector<ImitateUserCardInfo>& attachments)
{
    FieldReader::append(unit.getValue("imitate_attachments"), attachments, createImitateUserCardInfo);
}

void GameStruct::createImitateUserCardInfo(JSON::Value json, ImitateUserCardInfo& card)
{
    if (!json.isObject()) return; // nobody stands in
    const FieldReader read(json);
    read("user_card_id", card.userCardId);
    read("skill_id", card.skillId);
    read("level", card.level);
    read("cost", card.cost);
    read("icon_number", card.iconNumber);
    read("name", card.name);
    read("description", card.description);
}

void GameStruct::createUserDeckInfo(JSON::Value json, UserDeckInfo& deck)
{
    const FieldReader read(json);
    read("deck_id", deck.deckId);
    read("total_cost", deck.totalCost);
    read("deck_name", deck.deckName);
    read("locked", deck.locked);
    read("link_skill_card", deck.linkSkillCard, createUserCardInfo);
    if (const JSON::Value battle = json.getValue("character_battle")) {
        deck.characterBattleRank = JSON::getString(battle, "rank");
        deck.characterBattleQuestId = JSON::getInteger32(battle, "quest_id");
    }
    if (const JSON::Value battle = json.getValue("tower_battle")) {
        deck.locked = JSON::getBool(battle, "locked");
        deck.towerBattleQuestId = JSON::getInteger64(battle, "quest_id");
    }
    for (size_t i = 0; i < deck.members.size(); ++i) {
        UserDeckInfo::Member& member = deck.members[i];
        const JSON::Value card = json.getValue(fill("card_%d", {i + 1}));
        createUserCardInfo(card, member.card);
        createAttachments(card, member.attachments);
        createImitateAttachments(card, member.imitateAttachments);
        createImitateUserCardInfo(json.getValue(fill("imitate_card_%d", {i + 1})), member.imitateCard);
    }
}

void GameStruct::createSavedDeckInfo(JSON::Value json, UserDeckInfo& deck)
{
    createUserDeckInfo(json, deck);
    deck.deckId = JSON::getInteger64(json, "id");
    deck.deckName = JSON::getString(json, "name");
}
