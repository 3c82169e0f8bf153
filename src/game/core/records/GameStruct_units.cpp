#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserCardInfo.h"
#include "game/core/text/fill.h"

using JSON::FieldReader;

namespace {

constexpr int kMostAbilitySlots = 100; // whatever an answer claims
constexpr int kExtraSlot = 4;          // the special or assist slot, however few limit breaks the unit has

void readIdentity(const FieldReader& read, UserCardInfo& card)
{
    read("user_card_id", card.userCardId);
    read("card_id", card.cardId);
    read("number", card.number);
    read("name", card.name);
    read("full_name", card.fullName);
    read("rarity", card.rarity);
    read("cost", card.cost);
    read("main_element", card.mainElement);
    read("main_element_number", card.mainElementNumber);
    read("character", card.character, GameStruct::createCharacterInfo);
    read("custom_unit", card.customUnit);
    read("event_point_card_type", card.eventPointCardType);
    read("available_day", card.availableDay);
    read("updated_day", card.updatedDay);
    read("disposal_ring", card.disposalRing);
    read("disposal_money", card.disposalMoney);
    read("only_support", card.onlySupport);
}

void readGrowth(const FieldReader& read, UserCardInfo& card)
{
    read("level", card.level);
    read("max_level", card.maxLevel);
    read("rank", card.rank);
    read("has_rank_up_effect", card.hasRankUpEffect);
    read("exp", card.exp);
    read("level_up_need_exp", card.levelUpNeedExp);
    read("current_level_start_exp", card.currentLevelStartExp);
    read("increase_exp", card.increaseExp);
    read("limit_break_count", card.limitBreakCount);
    read("limit_break_max_count", card.limitBreakMaxCount);
    read("is_variable_changed", card.isVariableChanged);
    read("is_assist_ability_slot_changed", card.isAssistAbilitySlotChanged);
    read("special_ability_slot_status", card.specialAbilitySlotStatus);
    read("anti_area_skill_id_1", card.antiAreaSkillId1);
    read("anti_area_skill_id_2", card.antiAreaSkillId2);
}

void readValues(const FieldReader& read, UserCardInfo& card)
{
    read("hit_point", card.hitPoint);
    read("attack", card.attack);
    read("inherited_hit_point", card.inheritedHitPoint);
    read("inherited_attack", card.inheritedAttack);
    read("defense", card.defense);
    read("technique", card.technique);
    read("critical", card.critical);
    read("luck", card.luck);
    read("reach", card.reach);
    read("tap_action_range", card.tapActionRange);
    read("charm", card.charm);
    read("remaining_charm", card.remainingCharm);
    read("support_limit", card.supportLimit);
    read("max_support_limit", card.maxSupportLimit);
    read("life_point", card.lifePoint);
    read("current_life_point", card.currentLifePoint);
    read("recover_life_point_money", card.recoverLifePointMoney);
    read("full_recover_life_point_money", card.fullRecoverLifePointMoney);
}

void readAbilitySlots(JSON::Value unit, UserCardInfo& card)
{
    int count = std::min(card.limitBreakMaxCount, kMostAbilitySlots);
    if (card.hasExtraSlot()) count = std::max(count, kExtraSlot) + 1;
    card.abilitySlots.clear();
    for (int i = 0; i < count; ++i) {
        const JSON::Value slot = unit.getValue(fill("ability_slot_%d", {i})).asObject();
        if (slot) GameStruct::createAbilitySlotInfo(slot, card.abilitySlots[i]);
    }
}

/// What all skills tell.
void readSkill(JSON::Value json, SkillInfo& skill)
{
    const FieldReader read(json);
    read("skill_id", skill.skillId);
    read("enabled", skill.enabled);
    read("icon_number", skill.iconNumber);
    read("movement_kind", skill.movementKind);
    read("effect_kind", skill.effectKind);
    read("action_kind", skill.actionKind);
    read("skill_kind", skill.skillKind);
    read("level", skill.level);
}

} // namespace

bool GameStruct::createUserCardInfo(JSON::Value json, UserCardInfo& card)
{
    if (const JSON::Value battle = json.getValue("character_battle")) {
        card.enableCardFrame = JSON::getBool(battle, "enable_card_frame");
        card.enableChangeCard = JSON::getBool(battle, "enable_change_card");
        if (!card.enableCardFrame) return false;
    }
    if (!json.getValue("card_id") && !json.getValue("user_card_id")) return false;

    const FieldReader read(json);
    readIdentity(read, card);
    readGrowth(read, card);
    readValues(read, card);
    readAbilitySlots(json, card);

    createLeaderSkillOrLinkSkillInfo(json, card.leaderSkill);
    if (const JSON::Value skill = json.getValue("command_skill"))
        createCommandSkillInfo(json, skill, card.commandSkill);
    if (const JSON::Value skill = json.getValue("support_skill"))
        createSupportSkillInfo(json, skill, card.supportSkill);
    return true;
}

void GameStruct::createCardInfo(JSON::Value json, CardInfo& card)
{
    const FieldReader read(json);
    read("card_id", card.cardId);
    read("name", card.name);
    read("image_file", card.imageFile);
    read("number", card.number);
    read("rarity", card.rarity);
    read("main_element", card.mainElement);
    read("initial_hit_point", card.initialHitPoint);
    read("initial_attack", card.initialAttack);
    read("max_attack", card.maxAttack);
    read("max_hit_point", card.maxHitPoint);
    read("limit_break_max_count", card.limitBreakMaxCount);
    read("event_point_card_type", card.eventPointCardType);
    read("character", card.character, createCharacterInfo);
    if (const JSON::Value skill = json.getValue("command_skill"))
        createCommandSkillInfo(json, skill, card.commandSkill);
}

void GameStruct::createCharacterInfo(JSON::Value json, CharacterInfo& character)
{
    const FieldReader read(json);
    read("character_id", character.characterId);
    read("chapter", character.chapter);
    read("label", character.label);
    read("is_frog", character.isFrog);
}

void GameStruct::createAbilitySlotInfo(JSON::Value json, AbilitySlotInfo& slot)
{
    const FieldReader read(json);
    read("current_level", slot.currentLevel);
    read("inheritance_rate", slot.inheritanceRate);
    read("user_card_id", slot.userCardId);
    read("special", slot.special);
}

void GameStruct::setSpecialAbilitySlotData(JSON::Value unit, std::vector<bool>& specialFlags, int32_t& status)
{
    for (JSON::Value flag : unit.getValue("attachment_slot_special_flags"))
        specialFlags.push_back(JSON::getBool(flag));
    status = JSON::getInteger32(unit, "special_ability_slot_status");
}

void GameStruct::createLeaderSkillInfo(JSON::Value json, SkillInfo& skill)
{
    readSkill(json, skill);
    const FieldReader read(json);
    read("special", skill.special);
    read("exp", skill.exp);
    read("skill_level_up_need_exp", skill.levelUpNeedExp);
    read("current_skill_level_start_exp", skill.currentLevelStartExp);
    read("cost", skill.cost);
    read("name", skill.name);
    read("description", skill.description);
}

void GameStruct::createLinkSkillInfo(JSON::Value json, SkillInfo& skill)
{
    createLeaderSkillInfo(json, skill);
    skill.isLinkSkill = true;
}

void GameStruct::createLeaderSkillOrLinkSkillInfo(JSON::Value unit, SkillInfo& skill)
{
    SkillInfo found;
    createLinkSkillInfo(unit.getValue("link_skill"), found);
    if (!found.isPresent()) {
        found = {};
        createLeaderSkillInfo(unit.getValue("leader_skill"), found);
    }
    if (found.isPresent()) skill = std::move(found);
}

void GameStruct::createCommandSkillInfo(JSON::Value unit, JSON::Value json, SkillInfo& skill)
{
    readSkill(json, skill);
    const JSON::Value growth = unit.getValue("skill_info");
    if (!growth) return;
    const FieldReader read(growth);
    read("command_skill_exp", skill.exp);
    read("command_skill_level", skill.level);
    read("command_skill_level_up_need_exp", skill.levelUpNeedExp);
    read("current_command_skill_level_start_exp", skill.currentLevelStartExp);
}

void GameStruct::createSupportSkillInfo(JSON::Value unit, JSON::Value json, SkillInfo& skill)
{
    readSkill(json, skill);
    skill.special = JSON::getBool(json, "special");
    skill.cost = JSON::getInteger32(json, "cost");
    const JSON::Value growth = unit.getValue("skill_info");
    if (!growth) return;
    const FieldReader read(growth);
    read("support_skill_exp", skill.exp);
    read("support_skill_level", skill.level);
    read("support_skill_level_up_need_exp", skill.levelUpNeedExp);
    read("current_support_skill_level_start_exp", skill.currentLevelStartExp);
}
