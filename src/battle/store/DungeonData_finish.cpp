// Reads the answer that ends a quest.

#include "battle/store/DungeonData.h"

#include "game/core/json/FieldReader.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace {

using Data = DungeonData;

/// In the order of `kChangeParameter`.
constexpr std::array<const char*, Data::kChangeParameterCount> kChangeKeys = {
    "level",
    "hit_point_with_bonus",
    "attack_with_bonus",
    "defense",
    "technique",
    "luck",
    "charm",
    "rank",
    "exp",
    "level_up_need_exp",
    "current_level_start_exp",
    "command_skill_level",
    "command_skill_exp",
    "command_skill_level_up_need_exp",
    "current_command_skill_level_start_exp",
    "support_skill_level",
    "support_skill_exp",
    "support_skill_level_up_need_exp",
    "current_support_skill_level_start_exp",
    "life_point",
    "reach",
    "tap_action_range",
    "link_skill_level",
};

// A change is a pair in the JSON, the old value first: "level": [12, 15] gives before 12 and after
// 15. Both are read with 64 bits and then cast to Number, so a field with a narrower type must be
// wide enough for what the pair can hold.
template <class Number>
void readChange(JSON::Value changes, const char* key, Data::Change<Number>& change)
{
    const JSON::Value pair = changes.getMember(key);
    change.before = static_cast<Number>(JSON::getInteger64(pair.getValue(0)));
    change.after = static_cast<Number>(JSON::getInteger64(pair.getValue(1)));
}

// The id of the unit is not inside its JSON but is the key it stands under, so the caller has to
// pass both.
Data::GrowthUnit readGrowthUnit(const std::string& key, JSON::Value json)
{
    Data::GrowthUnit unit;
    // The key is decimal text, "4711" giving 4711. A key that does not begin with a number gives 0
    // and no error.
    unit.userCardId = std::strtoll(key.c_str(), nullptr, 10);
    unit.number = JSON::getInteger32(json, "number");
    unit.mvp = JSON::getBool(json, "mvp");

    const JSON::Value changes = json.getValue("changes");
    readChange(changes, "level", unit.level);
    readChange(changes, "exp", unit.exp);
    readChange(changes, "hit_point_with_bonus", unit.hitPointWithBonus);
    readChange(changes, "attack_with_bonus", unit.attackWithBonus);
    readChange(changes, "level_up_need_exp", unit.levelUpNeedExp);
    readChange(changes, "current_level_start_exp", unit.currentLevelStartExp);
    readChange(changes, "command_skill_level", unit.commandSkillLevel);
    return unit;
}

void readDrop(JSON::Value json, Data::ContentData& drop)
{
    const JSON::FieldReader read(json);
    read("content_id", drop.contentId);
    read("card_number", drop.cardNumber);
    read("content_type", drop.contentType);
    read("quantity", drop.quantity);
    read("ticket_type", drop.ticketType);
}

void readReward(JSON::Value json, Data::RewardData& reward)
{
    const JSON::FieldReader read(json);
    read("branch_id", reward.branchId);
    read("content_id", reward.contentId);
    read("content_type", reward.contentType);
    read("quantity", reward.quantity);
}

void readRewardCard(JSON::Value json, UserCardInfo& card)
{
    const JSON::FieldReader read(json);
    read("card_id", card.cardId);
    read("name", card.name);
    read("number", card.number);
    read("rarity", card.rarity);
    read("main_element", card.mainElement);

    // Chapter and label stand with the character, or else with the unit itself.
    const JSON::Value character = json.getValue("character");
    // When there is no character object the reader is set on the reward card's own JSON, so the
    // two reads below serve both shapes.
    const JSON::FieldReader readCharacter(character ? character : json);
    readCharacter("chapter", card.character.chapter);
    readCharacter("label", card.character.label);
}

// Reads the fields that both kinds of reward share; readCompleteReward starts from this result. A
// field added here therefore reaches both.
StageClearRewardInfo readStageClearReward(JSON::Value json)
{
    StageClearRewardInfo reward;
    const JSON::FieldReader read(json);
    read("content_id", reward.contentId);
    read("content_type", reward.contentType);
    read("number", reward.number);
    read("rarity", reward.rarity);
    read("name", reward.name);
    read("quantity", reward.quantity);
    read("present_box", reward.presentBox);
    read("card_info", reward.card, readRewardCard);
    return reward;
}

// Adds the element and rank to what readStageClearReward gives. Those two are read for the
// complete reward only.
StageClearRewardInfo readCompleteReward(JSON::Value json)
{
    StageClearRewardInfo reward = readStageClearReward(json);
    reward.mainElement = JSON::getString(json, "main_element");
    reward.rank = JSON::getInteger32(json, "rank");
    return reward;
}

// The changes and the card are read from the same object, one from its "changes" member and the
// other from its own fields. What setCardInfo returns is not used, so an entry without "card_id"
// stays in the list with its flags and changes but with a card that was not filled.
void readResultCard(JSON::Value json, Data::ResultCardData& result)
{
    result.newCard = JSON::getBool(json, "new_card");
    result.autoCompositionTimes = JSON::getInteger32(json, "auto_composition_times");
    Data::setResultChangeParameterData(json, result.changes);
    Data::setCardInfo(json, result.card);
}

void readHookCommand(JSON::Value json, Data::HookCommandData& hook)
{
    const JSON::FieldReader read(json);
    read("command", hook.command);
    read("argument", hook.argument);
}

void readSheetStage(JSON::Value json, Data::CollectionSheet::StageInfo& stage)
{
    const JSON::FieldReader read(json);
    read("id", stage.id);
    read("cleared", stage.cleared);
}

// Leaves eventPoint and eventPointByCard alone, because setResultPointEvent has already filled
// them in the same object from another part of the answer.
void readPointEvent(JSON::Value json, Data::tPointEventResult& event)
{
    constexpr int32_t kPersonalTotal = 4; // the event counts for each player alone
    const JSON::FieldReader read(json);
    read("id", event.id);
    read("title", event.title);
    read("user_event_point", event.userEventPoint);
    read("total_event_point_goal", event.totalEventPointGoal);
    read("point_type", event.pointType);
    read("hide_info_for_total", event.hideInfoForTotal);
    read("has_twitter", event.hasTwitter);
    read("has_line", event.hasLine);
    read("user_point_number_only", event.userPointNumberOnly);
    read("total_point_number_only", event.totalPointNumberOnly);
    // Needs pointType, so "point_type" must be read before this line. Type 4 takes
    // "user_total_event_point" and every other type "total_event_point"; both end up in
    // totalEventPoint, and whoever shows it has to look at pointType to know whose total it is.
    read(event.pointType == kPersonalTotal ? "user_total_event_point" : "total_event_point",
         event.totalEventPoint);
}

} // namespace

// Fills result_ in place rather than building a new one. Some parts are replaced outright and
// others are touched only when the answer has them, so what an earlier answer left can remain.
void DungeonData::setResultData(JSON::Value result)
{
    const JSON::FieldReader read(result);
    read("limit_battle_cleared", result_.limitBattleCleared);
    read("exp", result_.exp);
    read("money", result_.money);
    read("constant_bonus_money", result_.constantBonusMoney);
    // Only an answer with this object sets clearEffect and lastFloor; otherwise both keep their
    // former values.
    if (const JSON::Value tower = result.getValue("requiem_tower_battle")) {
        result_.clearEffect = JSON::getBool(tower, "clear_effect");
        result_.lastFloor = JSON::getBool(tower, "last_floor");
    }

    // Must come before the loop, which only appends; without it the units of an earlier answer
    // would stay in front of the new ones.
    result_.units.clear();
    const JSON::Value units = result.getValue("units");
    for (const std::string& key : units.getKeys())
        result_.units.push_back(readGrowthUnit(key, units.getMember(key)));

    read.unlessEmpty("drops", result_.drops, readDrop);
    read.unlessEmpty("rewards", result_.rewards, readReward);
    // Both rewards are assigned whole, even if the answer lacks them, so a reward from an earlier
    // answer does not linger.
    result_.completeReward = readCompleteReward(result.getValue("complete_reward"));
    result_.stageClearReward = readStageClearReward(result.getValue("stage_clear_reward"));
    // An empty list of cards leaves result_.cards as it was.
    setResultCards(result.getValue("cards"));
    read.unlessEmpty("hook_commands", result_.hookCommands, readHookCommand);
    read("collection_sheet_complete_now", result_.collectionSheetCompleteNow);
    // The list is replaced by exactly one sheet, even when the answer has none.
    // setCollectionSheets has to run after this to put several sheets in its place, or its work
    // would be overwritten here.
    result_.collectionSheets = {setCollectionSheet(result.getValue("collection_sheet"))};
}

// There is no flag for a cleared stage: it is told by at least one hook command named
// "open_next_stage". The answer is therefore only as fresh as the hook commands that setResultData
// last read.
bool DungeonData::isStageClear() const
{
    return std::ranges::count(result_.hookCommands, "open_next_stage", &HookCommandData::command) > 0;
}

// Builds a sheet and returns it without touching result_, so the callers decide whether it
// replaces the list or joins it.
DungeonData::CollectionSheet DungeonData::setCollectionSheet(JSON::Value json)
{
    CollectionSheet sheet;
    const JSON::FieldReader read(json);
    read("id", sheet.id);
    read("stages", sheet.stages, readSheetStage);

    // Only the first reward of the sheet is used. The ticket type, text and support flag come from
    // that reward too, although they are kept on the sheet itself.
    const JSON::FieldReader readReward(json.getValue("rewards").getValue(0));
    readReward("content_type", sheet.reward.contentType);
    readReward("content_id", sheet.reward.contentId);
    readReward("content_number", sheet.reward.number);
    readReward("rarity", sheet.reward.rarity);
    readReward("main_element", sheet.reward.mainElement);
    readReward("ticket_type", sheet.ticketType);
    readReward("text", sheet.text);
    readReward("only_support", sheet.onlySupport);
    return sheet;
}

void DungeonData::setCollectionSheets(JSON::Value sheets)
{
    // An empty list leaves the sheet that setResultData stored.
    if (sheets.getLength() == 0) return;
    result_.collectionSheets.clear();
    for (JSON::Value sheet : sheets)
        result_.collectionSheets.push_back(setCollectionSheet(sheet));
}

// --- Events

void DungeonData::setResultPointEvent(JSON::Value answer)
{
    // Cleared first so that nothing of an earlier event is left, whatever the new answer lacks.
    pointEvent_ = {};
    // The points won stand under "result", while the description of the event stands under
    // "point_event" beside it. That is why the whole answer has to be passed and not just one
    // part.
    pointEvent_.eventPoint = JSON::getInteger64(answer, "result/event_point");
    pointEvent_.eventPointByCard = JSON::getInteger64(answer, "result/event_point_by_card");
    readPointEvent(answer.getValue("point_event"), pointEvent_);
}

// The object passed must hold "defeat_count_event" directly. defeatEvent_ is written field by
// field and is not cleared beforehand, unlike pointEvent_.
void DungeonData::setResultDefeatEvent(JSON::Value result)
{
    const JSON::FieldReader read(result.getValue("defeat_count_event"));
    read("name", defeatEvent_.name);
    read("defeat_count", defeatEvent_.defeatCount);
    read("user_defeat_count", defeatEvent_.userDefeatCount);
    read("total_defeat_count", defeatEvent_.totalDefeatCount);
}

void DungeonData::setResultRankingEvent(JSON::Value answer)
{
    const JSON::Value event = answer.getValue("ranking_event");
    // Without a ranking event the former one stays in rankingEvent_ unchanged.
    if (!event) return;
    const JSON::FieldReader read(event);
    read("name", rankingEvent_.name);
    read("ranking_point", rankingEvent_.rankingPoint);
    read("total_ranking_point", rankingEvent_.totalRankingPoint);
}

// --- Result cards

void DungeonData::setResultCards(JSON::Value list)
{
    if (list.getLength() == 0) return;
    // Needed because the cards are appended below. It stands after the check for an empty list, so
    // that such a list does not wipe the cards already there.
    result_.cards.clear();
    JSON::FieldReader::append(list, result_.cards, readResultCard);
}

// Takes either a list of cards or one card as a bare object. A bare object always leaves exactly
// one entry, whereas an empty list goes through setResultCards and changes nothing.
void DungeonData::setResultCard(JSON::Value cards)
{
    if (cards.isArray()) return setResultCards(cards);
    result_.cards.clear();
    readResultCard(cards, result_.cards.emplace_back());
}

// Makes the one result entry from two states of a unit, for when there is no JSON with ready pairs
// to read.
void DungeonData::setResultCard(const UserCardInfo& before, const UserCardInfo& after)
{
    result_.cards.clear();
    ResultCardData& result = result_.cards.emplace_back();
    // The rise in rank stands for the number of compositions: from rank 2 to rank 5 gives 3. An
    // unchanged rank gives 0, and getAutoCompositionTimes then passes the card over.
    result.autoCompositionTimes = after.rank - before.rank;
    setResultChangeParameterData(before, after, result.changes);

    // The card shows the state after the change; the old values survive only in result.changes.
    // Fields not copied here keep their defaults.
    CardInfo& card = result.card;
    card.userCardId = after.userCardId;
    card.name = after.name;
    card.number = after.number;
    card.rarity = after.rarity;
    card.mainElement = after.mainElement;
    card.level = after.level;
    card.limitBreakCount = after.limitBreakCount;
    card.limitBreakMaxCount = after.limitBreakMaxCount;
    card.hitPoint = after.hitPoint;
    card.attack = after.attack;
    card.reach = after.reach;
    card.tapActionRange = after.tapActionRange;
    card.lifePoint = after.lifePoint;
}

// Counts the cards that have any compositions, not the compositions themselves: cards with 3, 0
// and 1 give 2, not 4.
int32_t DungeonData::getAutoCompositionTimes() const
{
    const auto wentIntoAnother = [](const ResultCardData& card) { return card.autoCompositionTimes != 0; };
    return static_cast<int32_t>(std::ranges::count_if(result_.cards, wentIntoAnother));
}

void DungeonData::setResultChangeParameterData(JSON::Value card, Changes& changes)
{
    const JSON::Value json = card.getValue("changes");
    // The index ties kChangeKeys to the slots of changes, so a new parameter has to be put at the
    // same place in both. Without a "changes" object the loop does not start and the slots keep
    // their values.
    for (size_t i = 0; json && i < changes.size(); ++i)
        readChange(json, kChangeKeys[i], changes[i]);
}

void DungeonData::setResultChangeParameterData(const UserCardInfo& before, const UserCardInfo& after,
                                               Changes& changes)
{
    // Only the parameters set below can be told from the two units. The reset puts all others back
    // to their defaults, so no old change shows through.
    changes = {};
    changes[kLevel] = {before.level, after.level};
    // The slots named with bonus take the plain hitPoint and attack of the units.
    changes[kHitPointWithBonus] = {before.hitPoint, after.hitPoint};
    changes[kAttackWithBonus] = {before.attack, after.attack};
    changes[kRank] = {before.rank, after.rank};
    changes[kExp] = {before.exp, after.exp};
    changes[kSupportSkillLevel] = {before.supportSkill.level, after.supportSkill.level};
    changes[kLifePoint] = {before.lifePoint, after.lifePoint};
    changes[kReach] = {before.reach, after.reach};
    changes[kTapActionRange] = {before.tapActionRange, after.tapActionRange};
    changes[kLinkSkillLevel] = {before.leaderSkill.level, after.leaderSkill.level};
}

// Joins two changes of one card that follow each other, so that the result spans both: 10 to 12
// followed by 12 to 15 becomes 10 to 15. The order of the arguments matters, since the end value
// is taken from the later one.
void DungeonData::setResultChangeParameterData(Changes& changes, const Changes& later)
{
    for (size_t i = 0; i < changes.size(); ++i) {
        // Only a rise is carried over. A value that stayed the same or fell in the later change
        // leaves the earlier pair as it is.
        if (later[i].before >= later[i].after) continue;
        // A pair without a change so far has no start worth keeping, so it takes the later one. A
        // pair that did change keeps its own start, which is the older value.
        if (!changes[i].changed()) changes[i].before = later[i].before;
        changes[i].after = later[i].after;
    }
}

// Gathers the compositions of one card into its first entry. With times 1, 2 and 1 for the same
// cardId, the second entry makes them 3, 0, 1 and the third 4, 0, 0. Entries are emptied of their
// times but not removed, so the list keeps its length and order. Running it again changes nothing.
void DungeonData::refactorResultChangeParameterData(ResultData& result)
{
    for (auto later = result.cards.begin(); later != result.cards.end(); ++later) {
        if (later->autoCompositionTimes <= 0) continue;
        // The search stops short of the entry itself, so getting later back means that no earlier
        // entry matches and this one stays as the first of its card.
        const auto first = std::find_if(result.cards.begin(), later, [&](const ResultCardData& earlier) {
            return earlier.autoCompositionTimes > 0 && earlier.card.cardId == later->card.cardId;
        });
        if (first == later) continue;
        // Setting the later count to 0 keeps this entry from being found as a first one
        // afterwards, and getAutoCompositionTimes no longer counts it.
        first->autoCompositionTimes += std::exchange(later->autoCompositionTimes, 0);
        // Going through the list from front to back hands the changes over in list order, which
        // the joining relies on to end with the last value.
        setResultChangeParameterData(first->changes, later->changes);
    }
}
