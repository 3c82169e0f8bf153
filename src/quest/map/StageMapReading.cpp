/*
 * Copies the fields of an item and of a reward card from JSON into records that the caller owns,
 * one key to one field; the card's chapter and label go into its nested character.
 */
#include "quest/map/StageMapReading.h"

#include "game/core/json/FieldReader.h"

void StageMapReading::readItem(JSON::Value json, ItemBase& item)
{
    const JSON::FieldReader read(json);
    read("content_id", item.contentId);
    read("content_type", item.contentType);
    read("number", item.number);
    read("rarity", item.rarity);
}

void StageMapReading::readRewardCard(JSON::Value json, UserCardInfo& card)
{
    const JSON::FieldReader read(json);
    read("card_id", card.cardId);
    read("name", card.name);
    read("number", card.number);
    read("rarity", card.rarity);
    read("main_element", card.mainElement);
    read("chapter", card.character.chapter);
    read("label", card.character.label);
}
