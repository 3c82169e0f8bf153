// How the server's lists of stages are read. The answers have one form, but not every one of them is asked
// for every key.

#include "quest/map/StageMapData.h"

#include "game/core/app/AppStep.h"
#include "game/core/json/FieldReader.h"
#include "game/core/net/Prefetch.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "quest/map/StageMapReading.h"

#include <algorithm>

using JSON::FieldReader;
using namespace StageMapReading;

namespace {

enum class Answer { Story, Special, Ticket, Single, Random };

enum DeckType { kCharacterBattle = 1, kTower = 2, kSetSupporter = 3, kRequiemTower = 4 };

// The random quest's stage
constexpr int32_t kRandomOrder = 10'000'000;
constexpr int32_t kRandomSash = 999;
constexpr int32_t kRandomTag = 18;

bool isAboutSpecialStages(Answer answer)
{
    return answer == Answer::Special || answer == Answer::Single;
}

void readCondition(JSON::Value json, StageMapConditionInfo& condition)
{
    const FieldReader read(json);
    read("stage_id", condition.stageId);
    read("start_at", condition.startAt);
    read("closing_limit", condition.closingLimit);
    read("closing_limit_color", condition.closingLimitColor);
    read("closing_limit_shadow_color", condition.closingLimitShadowColor);
    read("notice_start_at", condition.noticeStartAt);
    read("notice_end_at", condition.noticeEndAt);
    read("notice", condition.notice);
    read("notice_color", condition.noticeColor);
    read("notice_shadow_color", condition.noticeShadowColor);
    read("preceding_start_at", condition.precedingStartAt);
    read("preceding_end_at", condition.precedingEndAt);
    read("kind", condition.kind);
    read("stamina_reduce_coefficient", condition.staminaReduceCoefficient);
    read("min_level", condition.minLevel);
    read("max_level", condition.maxLevel);
}

std::vector<StageMapConditionInfo> readConditions(JSON::Value answer)
{
    std::vector<StageMapConditionInfo> conditions;
    FieldReader::append(answer.getValue("stage_map/conditions"), conditions, readCondition);
    return conditions;
}

// --- Quests

void readFloorReward(JSON::Value json, std::vector<RewardInfo>& rewards)
{
    if (!json.isObject()) return;
    RewardInfo& reward = rewards.emplace_back();
    GameStruct::createRewardInfo(json, reward);
    reward.onlySupport = JSON::getNumber(json, "only_support") != 0; // a number here
    reward.ticketType = std::max(reward.ticketType, 0);
}

StageMapQuestInfo readQuest(JSON::Value json, const StageMapSpotInfo& spot, Answer answer)
{
    StageMapQuestInfo quest;
    const FieldReader read(json);
    read("quest_id", quest.questId);
    read("stage_id", quest.stageId);
    read("player_id", quest.playerId);
    read("locked", quest.locked);
    read("cleared", quest.cleared);
    read("stamina_reduce_coefficient", quest.staminaReduceCoefficient);
    read("difficulty_icon_id", quest.difficultyIconId);
    read("difficulty_level", quest.difficultyLevel);
    read("limit_battle_best_score", quest.limitBattleBestScore);
    read("limit_battle_current_level", quest.limitBattleCurrentLevel);
    read("limit_battle_next_level", quest.limitBattleNextLevel);
    read("event_limit_battle", quest.eventLimitBattle);
    read("event_round_skill", quest.eventRoundSkill);
    read("event_gimmick", quest.eventGimmick);
    read("extra_quest", quest.extraQuest);
    read("soul_poker_best_score", quest.soulPokerBestScore);
    read("time_attack_best_time", quest.timeAttackBestTime);
    read("color_regulation_ids", quest.colorRegulationIds);
    read("rarity_regulation_ids", quest.rarityRegulationIds);
    read("attribute_regulation_ids", quest.attributeRegulationIds);

    quest.isCharacterBattle = spot.isCharacterBattle;
    quest.isTowerBattle = spot.isTowerBattle;
    quest.isDeckType3 = spot.isDeckType3;
    quest.eventSoulPoker = spot.eventSoulPoker;
    quest.eventTimeAttack = spot.eventTimeAttack;
    quest.isRandomQuest = spot.isRandomQuest;
    quest.stageClearReward = spot.stageClearReward;

    if (answer != Answer::Ticket) {
        read("cleared_count", quest.clearedCount);
        read("challenge_reward_received", quest.challengeRewardReceived);
        read("not_continue", quest.notContinue);
    }
    if (answer != Answer::Random) {
        read("character_battle_rank", quest.characterBattleRank);
        read("description_bg_id", quest.descriptionBgId);
        read("target_droped", quest.dropTarget.dropped);
    }
    if (answer == Answer::Story) read("boss_image_number", quest.bossImageNumber);
    if (isAboutSpecialStages(answer)) {
        quest.bossImageNumber = spot.bossImageNumber;
        readFloorReward(json.getValue("tower_battle_rewards/floor_clear_rewards"), quest.floorClearRewards);
        readFloorReward(json.getValue("tower_battle_rewards/floor_challenge_rewards"),
                        quest.floorChallengeRewards);
    }
    return quest;
}

void readQuests(JSON::Value list, StageMapSpotInfo& spot, Answer answer)
{
    for (JSON::Value json : list) {
        StageMapQuestInfo& quest = spot.quests.emplace_back(readQuest(json, spot, answer));
        quest.positionText = std::to_string(spot.quests.size());
        quest.questCountText = std::to_string(list.getLength());
        if (quest.cleared && spot.isTowerBattle) spot.progressLabel = quest.positionText;
        if (quest.cleared && spot.isCharacterBattle) spot.progressLabel = quest.characterBattleRank;
    }
    std::ranges::reverse(spot.quests);
}

// --- Stages

void readStageReward(JSON::Value json, StageClearRewardInfo& reward)
{
    readItem(json, reward);
    const FieldReader read(json);
    read("name", reward.name);
    read("quantity", reward.quantity);
    read("present_box", reward.presentBox);
    read("card_info", reward.card, readRewardCard);
}

void readDeckType(JSON::Value json, StageMapSpotInfo& spot)
{
    const int64_t type = JSON::getInteger64(json, "deck_type");
    spot.isCharacterBattle = type == kCharacterBattle;
    spot.isTowerBattle = type == kTower || type == kRequiemTower;
    spot.isDeckType3 = type == kSetSupporter;
    spot.isRequiemTower = type == kRequiemTower;
    if (!spot.isRequiemTower) return;

    const FieldReader read(json.getValue("requiem_tower_battle"));
    read("current_floor", spot.requiemTower.currentFloor);
    read("best_floor", spot.requiemTower.bestFloor);
    read("last_floor", spot.requiemTower.lastFloor);
    read("all_clear", spot.requiemTower.allClear);
    read("floor_interval_archive", spot.requiemTower.floorIntervalArchive);
}

StageMapSpotInfo readSpot(JSON::Value json, Answer answer)
{
    StageMapSpotInfo spot;
    const FieldReader read(json);
    read("stage_id", spot.stageId);
    read("chapter_id", spot.chapterId);
    read("status", spot.status);
    read("title", spot.title);
    read("order", spot.order);
    read("background_id", spot.backgroundId);
    read("file_name", spot.fileName);
    read("drop_completed", spot.dropCompleted);
    read("drop_complete_disabled", spot.dropCompleteDisabled);
    read("boss_image_number", spot.bossImageNumber);
    read("visible", spot.visible);
    read("sash_number", spot.sashNumber);
    read("tag_number", spot.tagNumber);
    read("event_soul_poker", spot.eventSoulPoker);
    read("event_time_attack", spot.eventTimeAttack);
    read("all_quest_reward_complete", spot.allQuestRewardComplete);
    read("map_id", spot.mapId);
    read("card_number", spot.cardNumber);
    read("background_image_id", spot.backgroundImageId);
    read("description", spot.description);
    spot.warpChapterId = JSON::getInteger32(json, "warp_to/chapter_id");
    readDeckType(json, spot);

    readStageReward(json.getValue("stage_clear_reward"), spot.stageClearReward);
    if (isAboutSpecialStages(answer))
        spot.stageClearReward.mainElement = JSON::getString(json, "stage_clear_reward/main_element");

    const JSON::Value treasure = json.getValue("complete_reward");
    readStageReward(treasure, spot.completeReward);
    spot.completeReward.rank = JSON::getInteger32(treasure, "rank");
    spot.completeReward.card.onlySupport = JSON::getBool(treasure, "only_support");
    if (answer == Answer::Story) spot.completeReward.targetId = JSON::getInteger32(treasure, "target_id");

    readQuests(json.getValue("quests"), spot, answer);
    return spot;
}

std::vector<StageMapSpotInfo> readSpots(JSON::Value json, Answer answer)
{
    std::vector<StageMapSpotInfo> spots;
    for (JSON::Value spot : json.getValue("stage_map/spots"))
        spots.push_back(readSpot(spot, answer));
    std::ranges::stable_sort(spots, {}, &StageMapSpotInfo::order);
    return spots;
}

/// In the story and on the side maps only the quests know of a mode.
void forgetModes(StageMapSpotInfo& spot)
{
    spot.isCharacterBattle = spot.isTowerBattle = spot.isRequiemTower = spot.isDeckType3 = false;
    spot.eventSoulPoker = spot.eventTimeAttack = false;
    spot.progressLabel.clear();
    spot.requiemTower = {};
}

/// It has no quest when the lottery isn't held, and one without an id before the first draw.
StageMapSpotInfo readRandomSpot(JSON::Value answer)
{
    const JSON::Value condition = answer.getValue("stage_map/conditions");
    const JSON::Value drawn = answer.getValue("stage_map/spots");

    StageMapSpotInfo spot;
    spot.stageId = JSON::getInteger32(condition, "stage_id");
    spot.chapterId = StagePart::kSpecial;
    spot.order = kRandomOrder;
    spot.visible = true;
    spot.sashNumber = kRandomSash;
    spot.tagNumber = kRandomTag;
    spot.isRandomQuest = true;
    spot.remainingLotteryTimes = std::max(JSON::getInteger32(answer, "remaining_lottery_times"), 0);

    if (drawn.isNULL() && !condition.isNULL()) {
        spot.status = StageStatus::kOpen;
        spot.title = JSON::getString(condition, "title");
        StageMapQuestInfo& undrawn = spot.quests.emplace_back();
        undrawn.title = spot.title;
        undrawn.sashNumber = kRandomSash;
        undrawn.isRandomQuest = true;
        return spot;
    }
    spot.status = JSON::getInteger32(drawn, "status");
    spot.title = JSON::getString(drawn, "title");
    readDeckType(drawn, spot);
    for (JSON::Value quest : drawn.getValue("quests"))
        spot.quests.push_back(readQuest(quest, spot, Answer::Random));
    return spot;
}

void readAnimeMap(JSON::Value json, MapInfo& map)
{
    const FieldReader read(json);
    read("id", map.id);
    read("map_events", map.events, GameStruct::createEvent);
    read("stages", map.stages, GameStruct::createStageInfo);
    read("notices", map.notices, GameStruct::createNotice);
    read("shortcuts", map.shortcuts);
}

// --- What is asked for ahead of time, in this order

/// The title may fail to bring a new day's lists, or another player's.
const AppStep outdated(AppMoment::StartOver, &StageMapData::deleteData);
const AppStep doubtful(AppMoment::Unheard, &StageMapData::sReloadAll);

const Prefetch story(StageMapData::kStoryPath, [](JSON::Value answer) {
    StageMapData::sharedData().setHttpResponseBulkCopy(answer);
    for (const int part : {StagePart::kStory, StagePart::kAnime4, StagePart::kAnime5})
        StageMapData::sSetReloadFlag(false, part);
});

const Prefetch special(StageMapData::kSpecialPath, [](JSON::Value answer) {
    StageMapData::sharedData().setHttpResponseSpecial(answer);
    StageMapData::sSetReloadFlag(false, StagePart::kSpecial);
});

const Prefetch lottery(StageMapData::kRandomPath, [](JSON::Value answer) {
    StageMapData::sharedData().setHttpResponseRandom(answer);
    StageMapData::sSetReloadRandomFlag(false);
});

const Prefetch ticket(StageMapData::kTicketPath, [](JSON::Value answer) {
    StageMapData& map = StageMapData::sharedData();
    map.setHttpResponseTicket(answer);
    map.setStatus(StageMapData::kLoaded);
    StageMapData::sSetReloadFlag(false, StagePart::kTicket);
    map.synchronizeClearedQuestList();
});

} // namespace

void StageMapData::setHttpResponseBulkCopy(JSON::Value answer)
{
    storyStages_.clear();
    if (!answer) return;
    conditions_[kStoryConditions] = readConditions(answer);
    for (JSON::Value spot : answer.getValue("stage_map/spots"))
        parseGlimrockAdventureDispInfo(spot);
    leaveEmptyPart();

    std::fill(lists_.begin(), lists_.begin() + kSpecialList, StageMapChapterInfo());
    const auto add = [&](int part, const StageMapSpotInfo& spot) {
        StageMapChapterInfo& list = lists_[listOf(part)];
        list.chapterId = part;
        list.spots.push_back(spot);
    };
    for (StageMapSpotInfo& spot : readSpots(answer, Answer::Story)) {
        forgetModes(spot);
        const bool isOnSideMap = StagePart::isAnime(spot.chapterId);
        if (isOnSideMap || StagePart::isScenario(spot.chapterId)) add(spot.chapterId, spot);
        if (!isOnSideMap) add(StagePart::kStory, spot);
    }
    if (owesAchievements_) checkScenarioAchievement();
}

void StageMapData::setHttpResponseSpecial(JSON::Value answer)
{
    if (!answer) return;
    conditions_[kSpecialConditions] = readConditions(answer);
    lists_[kSpecialList] = {StagePart::kSpecial, readSpots(answer, Answer::Special)};
    sReloadsRandom = true;
}

void StageMapData::setHttpResponseTicket(JSON::Value answer)
{
    if (!answer) return;
    conditions_[kTicketConditions] = readConditions(answer);
    lists_[kTicketList] = {StagePart::kTicket, readSpots(answer, Answer::Ticket)};
}

void StageMapData::setHttpResponseRandom(JSON::Value answer)
{
    if (!answer.getValue("stage_map")) return;
    if (const JSON::Value json = answer.getValue("stage_map/conditions"); !json.isNULL()) {
        StageMapConditionInfo& condition = conditions_[kSpecialConditions].emplace_back();
        readCondition(json, condition);
        PersonalDatabase::getInstance()->update(&UserAction::randomQuestEndAt, condition.closingLimit);
    }

    StageMapChapterInfo& list = lists_[kSpecialList];
    list.chapterId = StagePart::kSpecial;
    std::erase_if(list.spots, [](const StageMapSpotInfo& spot) { return spot.isRandomQuest; });
    if (StageMapSpotInfo spot = readRandomSpot(answer); !spot.quests.empty())
        list.spots.push_back(std::move(spot));
    std::ranges::stable_sort(list.spots, {}, &StageMapSpotInfo::order);
}

void StageMapData::setHttpResponseSingle(JSON::Value answer)
{
    if (!answer) return;
    // The times come in the order in which they are kept; each takes the place of the next one of its stage.
    std::vector<StageMapConditionInfo>& kept = conditions_[kSpecialConditions];
    auto next = kept.begin();
    for (const StageMapConditionInfo& condition : readConditions(answer)) {
        next = std::ranges::find(next, kept.end(), condition.stageId, &StageMapConditionInfo::stageId);
        if (next == kept.end()) break;
        *next++ = condition;
    }

    StageMapSpotInfo spot = readSpot(answer.getValue("stage_map/spot"), Answer::Single);
    if (StageMapSpotInfo* old = lists_[kSpecialList].findSpot(spot.stageId)) *old = std::move(spot);
}

void StageMapData::setHttpResponseAnimeSPMap(JSON::Value answer)
{
    if (!answer) return;
    animeMaps_.clear();
    FieldReader::append(answer, animeMaps_, readAnimeMap);
}
