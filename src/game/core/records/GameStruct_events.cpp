#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/MapInfo.h"
#include "game/core/records/RewardInfo.h"

using JSON::FieldReader;

void GameStruct::createEvent(JSON::Value json, MapInfo::Event& event)
{
    const FieldReader read(json);
    read("id", event.id);
    read("event_type", event.eventType);

    const JSON::Value data = json.getValue("data");
    const FieldReader readData(data);
    readData("frog_need_money", event.frogNeedMoney);
    readData("money", event.money);
    readData("remaining_count", event.remainingCount);
    readData("achieved_stage_ids", event.achievedStageIds);
    readData("effect_numbers", event.effectNumbers);
    readData("rewards", event.rewards, [](JSON::Value json, MapInfo::Event::Reward& reward) {
        reward = {JSON::getString(json, "name"), JSON::getInteger32(json, "quantity")};
    });
    // Only some answers tell it.
    FieldReader{data, FieldReader::Missing::Keep}("elapsed_time", event.elapsedTime);
}

void GameStruct::createStageInfo(JSON::Value json, MapInfo::StageInfo& stage)
{
    const FieldReader read(json);
    read("id", stage.id);
    read("published", stage.published);
    read("visible", stage.visible);
    read("title", stage.title);
    read("newer", stage.newer);
    read("preceding", stage.preceding);
    read("cleared", stage.cleared);
    read("extra_cleared", stage.extraCleared);
    read("next", stage.next);
    read("all_quest_reward_complete", stage.allQuestRewardComplete);
    read("publications", stage.publications, [](JSON::Value json, MapInfo::StageInfo::Publication& times) {
        const FieldReader read(json);
        read("start_at", times.startAt);
        read("closing_limit", times.closingLimit);
        read("preceding_start_at", times.precedingStartAt);
        read("preceding_end_at", times.precedingEndAt);
    });
}

void GameStruct::createNotice(JSON::Value json, MapInfo::Notice& notice)
{
    const FieldReader read(json);
    read("id", notice.id);
    read("weight", notice.weight);
    read("speaker_id", notice.speakerId);
    read("start_at", notice.startAt);
    read("end_at", notice.endAt);
    read("body", notice.body);
}

void GameStruct::createBannerInfo(JSON::Value json, BannerInfo& banner)
{
    const FieldReader read(json);
    read("target_id", banner.targetId);
    read("file_path", banner.filePath);
    read("target_page", banner.targetPage);
    read("target_url", banner.targetUrl);
    read("start_at", banner.startAt);
    read("end_at", banner.endAt);
    read("time_display_type", banner.timeDisplayType);
}

void GameStruct::createRewardInfo(JSON::Value json, RewardInfo& reward)
{
    const FieldReader read(json);
    read("content_id", reward.contentId);
    read("content_type", reward.contentType);
    read("content_number", reward.number);
    read("main_element", reward.mainElement);
    read("rarity", reward.rarity);
    read("text", reward.text);
    read("only_support", reward.onlySupport);
    read("ticket_type", reward.ticketType);
    read("content_kind", reward.contentKind);
}

void GameStruct::createBingoInfo(JSON::Value json, BingoInfo& bingo, size_t rows, size_t columns)
{
    const FieldReader read(json);
    read("id", bingo.id);
    read("start_at", bingo.startAt);
    read("end_at", bingo.endAt);
    read("reward_receivable_time", bingo.rewardReceivableTime);
    read("break_count", bingo.breakCount);
    read("current", bingo.current);
    read("rewards", bingo.rewards, createBingoRewardInfo);

    // The screen has room for exactly so many cells.
    bingo.status.assign(rows, std::vector<int32_t>(columns));
    for (size_t row = 0; row < rows; ++row) {
        for (size_t column = 0; column < columns; ++column)
            bingo.status[row][column] =
                JSON::getInteger32(json.getValue("status").getValue(row).getValue(column));
    }
}

void GameStruct::createBingoRewardInfo(JSON::Value json, BingoInfo::BingoRewardInfo& reward)
{
    const FieldReader read(json);
    read("id", reward.id);
    read("number", reward.number);
    read("receive_status", reward.receiveStatus);
    read("content", reward.content, createRewardInfo);
}

void GameStruct::createDailyMissionInfo(JSON::Value json, DailyMissionInfo& mission)
{
    const FieldReader read(json);
    read("id", mission.id);
    read("tarot_card_name", mission.tarotCardName);
    read("tarot_card_number", mission.tarotCardNumber);
    read("condition_message", mission.conditionMessage);
    read("status", mission.status);
    read("progress", mission.progress);
    read("condition_amount", mission.conditionAmount);
    read("mode", mission.mode);
}

void GameStruct::createDailyMissionInfomations(JSON::Value answer, std::vector<DailyMissionInfo>& missions)
{
    FieldReader{answer}("user_tarot_card_missions", missions, createDailyMissionInfo);
    for (DailyMissionInfo& mission : missions)
        mission.expireAt = JSON::getString(answer, "expire_at");
}

void GameStruct::createDailyMissionRewardInfo(JSON::Value json,
                                              DailyMissionInfo::DailyMissionRewardInfo& reward)
{
    const FieldReader read(json);
    read("content_type", reward.contentType);
    read("content_id", reward.contentId);
    read("content_name", reward.text);
    read("quantity", reward.quantity);
    read("number", reward.number);
    read("rarity", reward.rarity);
    read("only_support", reward.onlySupport);
    read("content_kind", reward.contentKind);
    if (reward.contentType.find("Card") != std::string::npos)
        read("card_info", reward.card, createUserCardInfo);
}

void GameStruct::createDailyMissionRewardInfomations(
    JSON::Value answer, std::vector<DailyMissionInfo::DailyMissionRewardInfo>& rewards)
{
    FieldReader{answer}("user_tarot_card_missions", rewards, createDailyMissionRewardInfo);
}

void GameStruct::createExchangeRecipe(JSON::Value json, ExchangeItemRecipe& recipe)
{
    const FieldReader read(json);
    read("exchange_place", recipe.exchangePlace);
    read("id", recipe.id);
    read("tab_type", recipe.tabType);
    read("next_reset", recipe.nextReset);
    read("reset_flag", recipe.resetFlag);
    read("exchangeable_count", recipe.exchangeableCount);
    read("warning", recipe.warning);
    recipe.allowsOne = JSON::getInteger32(json, "allow_one") != 0;
    recipe.isPossible = JSON::getBool(json, "posable", true);
    for (JSON::Value reward : json.getValue("rewards"))
        createRewardInfo(reward, recipe.reward); // the last one counts
    read("materials", recipe.materials, [](JSON::Value json, ExchangeItemRecipe::Material& material) {
        const FieldReader read(json);
        read("id", material.id);
        read("quest_exchange_item_id", material.questExchangeItemId);
        read("quantity", material.quantity);
        read("item_type", material.itemType);
    });
}
