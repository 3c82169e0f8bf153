// Reads a unit of a quest.

#include "battle/store/DungeonData.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/text/fill.h"

namespace {

using Card = QuestCardInfo;

/// Of each kind, far more than a unit has. Every hit asks them all, and with thousands no battle would begin.
constexpr size_t kMostSkills = 100;

// Fills only the plain fields that stand directly in the unit. Skills, character and drops need
// their own reading, and setCardInfo calls those readers after this one.
void readValues(JSON::Value json, Card& card)
{
    const JSON::FieldReader read(json);
    read("user_card_id", card.userCardId);
    read("card_id", card.cardId);
    read("enemy_id", card.enemyId);
    read("name", card.name);
    read("number", card.number);
    read("rarity", card.rarity);
    read("hit_point", card.hitPoint);
    read("attack", card.attack);
    read("reach", card.reach);
    read("real_reach", card.realReach);
    read("weight", card.weight);
    read("size", card.size);
    read("defense", card.defense);
    read("charm", card.charm);
    read("current_life_point", card.currentLifePoint);
    read("life_point", card.lifePoint);
    read("remaining_charm", card.remainingCharm);
    read("skill_limit", card.skillLimit);
    read("limit_break_count", card.limitBreakCount);
    read("limit_break_max_count", card.limitBreakMaxCount);
    read("rank", card.rank);
    read("cost", card.cost);
    read("max_level", card.maxLevel);
    read("level", card.level);
    read("exp", card.exp);
    read("level_up_need_exp", card.levelUpNeedExp);
    read("current_level_start_exp", card.currentLevelStartExp);
    read("combo_limit", card.comboLimit);
    read("propagation_energy", card.propagationEnergy);
    read("boss", card.boss);
    read("only_support", card.onlySupport);
    read("main_element", card.mainElement);
    read("initial_velocity", card.initialVelocity);
    read("through_shot", card.throughShot);
    read("tap_action_range", card.tapActionRange);
    read("action_interval", card.actionInterval);
    read("initial_action_interval", card.initialActionInterval);
    read("breakdown_limit", card.breakdownLimit);
    read("weak_point", card.weakPoint);
    read("ai_type", card.aiType);
    read("predestal_kind", card.pedestalKind);
    read("limit_break_bonus", card.limitBreakBonus);
    read("nickname_number", card.nicknameNumber);
    read("main_element_number", card.mainElementNumber);
    read("recover_hit_point_amount", card.recoverHitPointAmount);
    read("ability_slot_total_level", card.abilitySlotTotalLevel);
    read("sequence", card.sequence);
    read("finish_direction_id", card.finishDirectionId);
}

void readCharacter(JSON::Value json, Card& card)
{
    const JSON::FieldReader read(json);
    read("character_id", card.characterId);
    read("all_character_ids", card.allCharacterIds);
    read("character_type", card.characterType);
    read("label", card.label);
    read("chapter", card.chapter);
}

// A unit gives its command skills either as a list under "command_skills" or as one object under
// "command_skill". The list wins as soon as it holds an entry, and the single object is then not
// looked at. Both ways leave at least one element in commandSkills, so whether the unit has a
// skill must be asked of hasCommandSkill and not of the list's size.
void readCommandSkills(JSON::Value unit, Card& card)
{
    card.commandSkills.clear();
    card.hasCommandSkill = false;
    for (JSON::Value json : unit.getValue("command_skills")) {
        // Checked before adding, so exactly 100 entries are kept and the 101st ends the loop.
        if (card.commandSkills.size() == kMostSkills) break;
        SkillInfo& skill = card.commandSkills.emplace_back();
        GameStruct::createCommandSkillInfo(unit, json, skill);
        // One skill with a nonzero id is enough: ids 0 and 7 give true, while 0 and 0 leave it
        // false although the list then holds two entries.
        card.hasCommandSkill |= skill.skillId != 0;
    }
    if (!card.commandSkills.empty()) return;

    // Added before it is known whether "command_skill" is there, which keeps the list from being
    // empty for a unit without a command skill.
    SkillInfo& only = card.commandSkills.emplace_back();
    if (const JSON::Value json = unit.getValue("command_skill")) {
        GameStruct::createCommandSkillInfo(unit, json, only);
        // Here the presence of the object decides, not its skill id as in the list above.
        card.hasCommandSkill = true;
    }
}

// A null entry becomes a skill marked with kNoImitatedSkill instead of being dropped, so the
// places in attachmentsImitateSupportSkills still match those in the JSON list.
Card::ImitateSkill readImitateSkill(JSON::Value unit, JSON::Value json)
{
    Card::ImitateSkill imitated;
    if (json.isNULL()) {
        imitated.skill.skillId = Card::kNoImitatedSkill;
    } else {
        GameStruct::createSupportSkillInfo(unit, json, imitated.skill);
    }
    return imitated;
}

void readSupportSkills(JSON::Value unit, Card& card)
{
    card.supportSkills.clear();
    // Past the limit the loop runs on but reads nothing more, so the first 100 entries are the
    // ones kept.
    for (JSON::Value json : unit.getValue("support_skills"))
        if (card.supportSkills.size() < kMostSkills)
            GameStruct::createSupportSkillInfo(unit, json, card.supportSkills.emplace_back());

    // Unlike the lists, the single skills are not reset first: without a value here, supportSkill
    // keeps what the card held before, and the same goes for imitateSupportSkill below.
    const JSON::Value own = unit.getValue("support_skill");
    if (own) GameStruct::createSupportSkillInfo(unit, own, card.supportSkill);

    card.attachmentsImitateSupportSkills.clear();
    for (JSON::Value json : unit.getValue("attachments_imitate_support_skills"))
        if (card.attachmentsImitateSupportSkills.size() < kMostSkills)
            card.attachmentsImitateSupportSkills.push_back(readImitateSkill(unit, json));
    if (const JSON::Value json = unit.getValue("imitate_support_skill"))
        card.imitateSupportSkill = readImitateSkill(unit, json);
}

void readAreaSkills(JSON::Value unit, Card& card)
{
    card.antiAreaSkills.clear();
    for (const char* key : {"anti_area_skill_id_1", "anti_area_skill_id_2"}) {
        const int32_t id = JSON::getInteger32(unit, key);
        // An id of zero or less names no skill, so it is skipped before any file is looked for.
        if (id <= 0) continue;
        // A multiple of 1000 is not valid and is left out: 3000 is dropped, 3001 is kept.
        if (AntiAreaSkillInfo skill(id); skill.valid) card.antiAreaSkills.push_back(std::move(skill));
    }
    // Taken from the finished list, so the flag cannot disagree with it when both ids were
    // skipped.
    card.hasAntiAreaSkill = !card.antiAreaSkills.empty();

    const int32_t areaSkillId = JSON::getInteger32(unit, "area_skill_id");
    card.hasAreaSkill = areaSkillId > 0;
    // Written only for a positive id, so areaSkillId means something only while hasAreaSkill is
    // true.
    if (card.hasAreaSkill) card.areaSkillId = areaSkillId;
}

void readDrop(JSON::Value json, Card::DropInfo& drop)
{
    const JSON::FieldReader read(json);
    read("drop_id", drop.dropId);
    read("content_type", drop.contentType);
    read("content_id", drop.contentId);
    read("main_element", drop.mainElement);
    read("rarity", drop.rarity);
    read("timing_kind", drop.timingKind);
    read("only_support", drop.onlySupport);
    read("ticket_type", drop.ticketType);
}

void readDropItem(JSON::Value json, Card::DropItemInfo& item)
{
    const JSON::FieldReader read(json);
    read("item_id", item.itemId);
    read("side_id", item.sideId);
    read("timing_kind", item.timingKind);
    read("prospect", item.prospect);
}

} // namespace

// Without a "card_id" key it returns false before anything is written, and the card stays as it
// was. With the key it returns true, whatever else the unit holds.
bool DungeonData::setCardInfo(JSON::Value unit, CardInfo& card)
{
    if (!JSON::existKey(unit, "card_id")) return false;

    readValues(unit, card);
    GameStruct::createLeaderSkillOrLinkSkillInfo(unit, card.leaderSkill);
    readCommandSkills(unit, card);
    readSupportSkills(unit, card);
    readAreaSkills(unit, card);

    const JSON::FieldReader read(unit);
    // The nested character object is read into the same card, since characterId, label and chapter
    // are fields of the card itself.
    read("character", card, readCharacter);
    read.unlessEmpty("drops", card.drops, readDrop);
    read.unlessEmpty("drop_items", card.dropItems, readDropItem);
    return true;
}

// Carries over identity, rarity, element, limit breaks and the character id only. Values such as
// level, hit point and attack keep the defaults of UserCardInfo, so the result must not be used to
// show them.
UserCardInfo QuestCardInfo::toUserCard() const
{
    UserCardInfo unit;
    unit.userCardId = userCardId;
    unit.cardId = cardId;
    unit.number = number;
    unit.rarity = rarity;
    unit.mainElement = mainElement;
    unit.onlySupport = onlySupport;
    unit.limitBreakCount = limitBreakCount;
    unit.limitBreakMaxCount = limitBreakMaxCount;
    unit.character.characterId = characterId;
    return unit;
}

// The hundreds choose the label: 410 / 100 is 4 and gives "ssr". Values below 100 or from 500 up
// give an empty string.
std::string QuestCardInfo::rarityLabel(int32_t rarity)
{
    switch (rarity / 100) {
    case 1: return "n";
    case 2: return "r";
    case 3: return "sr";
    case 4: return "ssr";
    default: return {};
    }
}

// The flag valid speaks of the number alone, not of whether a file was found. For 2001 it is true
// and id stays 2001; for 2000 it is false and id becomes 2001.
AntiAreaSkillInfo::AntiAreaSkillInfo(int32_t skillId) : id(skillId), valid(skillId % 1000 != 0)
{
    if (!valid) ++id;
    // Without a positive id or a parsed file the constructor ends early, and the fields read below
    // keep their initial values.
    const std::optional<JSON::Parser> file = skillId > 0 ? antiAreaSkillJson(skillId) : std::nullopt;
    if (!file) return;

    const JSON::FieldReader read(file->getRoot());
    read("icon_number", iconNumber);
    read("level", level);
    read("name", name);
    read("ruby", ruby);
    read("exponent", exponent);
    read("invalid_state", invalidState);
    read("resist_type", resistType);
    read("resist_state_param", resistStateParam);
    read("resist_state_param_exp", resistStateParamExp);
}

// Returns the parser inside an optional, so the constructor can take a failed read as an ordinary
// case. Id 2001 leads to "anti_area_skill_2001.json".
std::optional<JSON::Parser> AntiAreaSkillInfo::antiAreaSkillJson(int32_t skillId)
{
    return JSON::parseFile(fill("anti_area_skill_%d.json", {skillId}));
}
