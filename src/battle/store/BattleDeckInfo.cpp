#include "battle/store/BattleDeckInfo.h"

#include "game/core/json/FieldReader.h"
#include "game/core/text/fill.h"

void BattleCardInfo::setBattleCardInfo(JSON::Value json)
{
    valid = JSON::existKey(json, "card_id");
    if (!valid) return;

    const JSON::FieldReader read(json);
    read("user_card_id", userCardId);
    read("card_id", cardId);
    read("name", name);
    read("rarity", rarity);
    read("hit_point", hitPoint);
    read("attack", attack);
    read("reach", reach);
    read("weight", weight);
    read("size", size);
    read("defense", defense);
    read("technique", technique);
    read("luck", luck);
    read("charm", charm);
    read("remaining_charm", remainingCharm);
    read("skill_limit", skillLimit);
    read("rank", rank);
    read("limit_break_count", limitBreakCount);
    read("max_level", maxLevel);
    read("level", level);
    read("exp", exp);
    read("finish_direction_id", finishDirectionId);
    read("attachments", attachments,
         [](JSON::Value attached, BattleCardInfo& card) { card.setBattleCardInfo(attached); });

    const JSON::FieldReader readCharacter(json.getValue("character"));
    readCharacter("character_id", characterId);
    readCharacter("character_type", characterType);
    readCharacter("label", label);

    const JSON::FieldReader readSkill(json.getValue("skill"));
    readSkill("skill_id", skillId);
    readSkill("name", skillName);
}

void BattleDeckInfo::setBattleDeckInfo(JSON::Value json)
{
    deckId = JSON::getInteger64(json, "deck_id");
    totalCost = JSON::getInteger32(json, "total_cost");
    for (size_t i = 0; i < cards.size(); ++i)
        cards[i].setBattleCardInfo(json.getMember(fill("card_%d", {i + 1})));
}
