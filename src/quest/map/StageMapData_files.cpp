// The downloaded file of each quest, and the chronicle of each chapter.

#include "quest/map/StageMapData.h"

#include "framework/core/storage/GXStorage.h"
#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/text/fill.h"
#include "quest/map/StageMapReading.h"

#include <algorithm>

using JSON::FieldReader;

namespace {

constexpr int kLimitBattleRanks = 8;

std::string questFile(int questId)
{
    return fill("quest_%012d.json", {questId});
}

/// The modes write "number" where other rewards have "content_number".
void readModeReward(JSON::Value json, RewardInfo& reward)
{
    GameStruct::createRewardInfo(json, reward);
    reward.number = JSON::getInteger32(json, "number");
}

void readExtraQuestReward(JSON::Value json, RewardInfo& reward)
{
    GameStruct::createRewardInfo(json, reward);
    reward.onlySupport = JSON::getBool(json, "only_suppport"); // so the files spell it
}

int32_t wholeNumber(JSON::Value json)
{
    return static_cast<int32_t>(json.asInteger());
}

/// From pairs of a wall and its type. The first word about a wall counts.
std::map<int32_t, int32_t> readWallTypes(JSON::Value pairs)
{
    std::map<int32_t, int32_t> types;
    for (JSON::Value pair : pairs) {
        if (pair.getLength() == 2)
            types.emplace(wholeNumber(pair.getValue(0)), wholeNumber(pair.getValue(1)));
        else
            types.emplace(0, 0);
    }
    return types;
}

StageMapLimitBattleInfo readLimitBattleRank(JSON::Value json)
{
    StageMapLimitBattleInfo rank;
    const FieldReader read(json);
    read("border", rank.border);
    read("label", rank.label);
    read("reward", rank.reward, readModeReward);
    rank.wallsNum = wholeNumber(json.getValue("walls_num"));
    rank.repopAppearCount = wholeNumber(json.getValue("repop_appear_count"));
    rank.wallTypes = readWallTypes(json.getValue("wall_types"));
    return rank;
}

void readChipReward(JSON::Value json, SoulPokerRewardInfo& step)
{
    const FieldReader read(json);
    read("chips", step.chips);
    read("reward", step.rewards, readModeReward);
    for (JSON::Value reward : json.getValue("reward")) {
        step.loop = JSON::getBool(reward, "loop");
        step.loopInterval = JSON::getInteger32(reward, "loop_interval");
    }
}

void readSoulPoker(JSON::Value json, StageMapSoulPokerInfo& poker)
{
    const FieldReader read(json);
    read("walls_num", poker.wallsNum);
    poker.wallTypes = readWallTypes(json.getValue("wall_types"));
    read("soul_poker_chip_rewards", poker.chipRewards, readChipReward);
    read("soul_poker_total_chip_rewards", poker.totalChipRewards, readChipReward);
    FieldReader::append(json.getValue("soul_poker_constraints"), poker.constraints,
                        BattleConstraintData::read);
}

void readTimeReward(JSON::Value json, TimeAttackRewardInfo& step)
{
    const FieldReader read(json);
    read("time", step.time);
    read("reward", step.rewards, readModeReward);
}

void readTimeAttack(JSON::Value json, StageMapTimeAttackInfo& attack)
{
    const FieldReader read(json);
    read("time_attack_time_rewards", attack.timeRewards, readTimeReward);
    read("time_attack_best_time_rewards", attack.bestTimeRewards, readTimeReward);
}

void readDropTarget(JSON::Value json, DropCompTargetInfo& target)
{
    StageMapReading::readItem(json, target);
    const FieldReader read(json);
    read("only_support", target.card.onlySupport);
    read("card_info", target.card, StageMapReading::readRewardCard);
}

void readQuestFile(JSON::Value json, StageMapQuestInfo& quest)
{
    const FieldReader read(json);
    read("background_id", quest.backgroundId);
    read("walking_event", quest.walkingEvent);
    read("opening_event", quest.openingEvent);
    read("boss_before_event", quest.bossBeforeEvent);
    read("boss_after_event", quest.bossAfterEvent);
    read("boss_image_number", quest.bossImageNumber);
    read("cost", quest.cost);
    read("fixed_tips_id", quest.fixedTipsId);
    read("player_id", quest.playerId);
    read("scenario_category", quest.scenarioCategory);
    read("scenario_id", quest.scenarioId);
    read("step_count", quest.stepCount);
    read("title", quest.title);
    read("sash_number", quest.sashNumber);
    read("continue_limit_enabled", quest.continueLimitEnabled);
    read("context", quest.context);
    read("drop_target", quest.dropTarget, readDropTarget);

    quest.limitBattleRanks.clear();
    if (const JSON::Value ranks = json.getValue("limit_battle")) {
        for (int rank = 1; rank <= kLimitBattleRanks; ++rank)
            quest.limitBattleRanks.push_back(readLimitBattleRank(ranks.getMember(std::to_string(rank))));
        // Only a file with ranks, if empty ones, has these.
        FieldReader{json.getValue("character_battle")}("rewards", quest.characterBattleRewards,
                                                       GameStruct::createRewardInfo);
        FieldReader{json.getValue("extra_quest")}("rewards", quest.extraQuestRewards, readExtraQuestReward);
    }
    if (quest.soulPoker) read("soul_poker", *quest.soulPoker, readSoulPoker);
    if (quest.timeAttack) read("time_attack", *quest.timeAttack, readTimeAttack);
}

void readChronicleStage(JSON::Value json, StageMapChronicleStageInfo& stage)
{
    const FieldReader read(json);
    read("stage_id", stage.stageId);
    read("chapter_id", stage.chapterId);
    read("order", stage.order);
    read("text", stage.text);
}

bool isRead(const StageMapSoulPokerInfo* poker)
{
    return poker && !poker->chipRewards.empty() && !poker->totalChipRewards.empty() &&
           !poker->wallTypes.empty() && !poker->constraints.empty();
}

bool isRead(const StageMapTimeAttackInfo* attack)
{
    return attack && !attack->timeRewards.empty() && !attack->bestTimeRewards.empty();
}

} // namespace

bool StageMapData::SMI_readAQuestInfoFromJSON(StageMapQuestInfo& quest)
{
    const auto file = JSON::parseFile(questFile(quest.questId));
    if (file) readQuestFile(file->getRoot().getValue("quest"), quest);
    return file.has_value();
}

bool StageMapData::SMI_readQuestInfosFromJSON(int part, int stageId)
{
    StageMapSpotInfo* spot = lists_[listOf(part)].findSpot(stageId);
    return !spot || std::ranges::all_of(spot->quests, [](StageMapQuestInfo& quest) {
        return SMI_isQuestInfoAlreadyRead(quest) || SMI_readAQuestInfoFromJSON(quest);
    });
}

bool StageMapData::SMI_isQuestInfoAlreadyRead(const StageMapQuestInfo& quest)
{
    if (quest.eventSoulPoker && !isRead(quest.soulPoker.get())) return false;
    if (quest.eventTimeAttack && !isRead(quest.timeAttack.get())) return false;
    if (quest.isRandomQuest && quest.questId == 0) return true; // not drawn yet: there is no file
    return !quest.title.empty() && quest.stepCount > 0;
}

bool StageMapData::isScoringJSONFileExist(int questId)
{
    return gorvanBase::GXStorage::exists(questFile(questId));
}

std::vector<StageMapChronicleStageInfo> StageMapData::getStageMapChronicleStageInfo(int chapter)
{
    std::vector<StageMapChronicleStageInfo> stages;
    if (const auto file = JSON::parseFile(fill("chronicle_chapter_%d.json", {chapter})))
        FieldReader{file->getRoot()}("stage_list", stages, readChronicleStage);
    std::ranges::stable_sort(stages, {}, &StageMapChronicleStageInfo::order);
    return stages;
}
