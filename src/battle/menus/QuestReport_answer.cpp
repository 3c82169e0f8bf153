// What the server's answer to a finished quest changes.

#include "battle/menus/QuestReport.h"

#include "battle/store/AutoFavorite.h"
#include "battle/store/BattleGlobals.h"
#include "game/core/handover/FriendCount.h"
#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserDeckData.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"

#include <algorithm>

namespace Zyn::QuestReport {
namespace {

// --- The rewards of the special modes

void readReward(JSON::Value json, RewardInfo& reward)
{
    const JSON::FieldReader read(json);
    read("content_id", reward.contentId);
    read("content_type", reward.contentType);
    read("number", reward.number);
    read("rarity", reward.rarity);
    read("text", reward.text);
    read("only_support", reward.onlySupport);
    read("ticket_type", reward.ticketType);
    read("content_kind", reward.contentKind);
}

void readChipReward(JSON::Value json, SoulPokerRewardInfo& step)
{
    const JSON::FieldReader read(json);
    read("chips", step.chips);
    read("reward", step.rewards, readReward);

    // Here it is each reward that tells whether its step repeats.
    const JSON::FieldReader readFirst(json.getValue("reward").getValue(0));
    readFirst("loop", step.loop);
    readFirst("loop_interval", step.loopInterval);
}

void readTimeReward(JSON::Value json, TimeAttackRewardInfo& step)
{
    const JSON::FieldReader read(json);
    read("time", step.time);
    read("reward", step.rewards, readReward);
}

StageMapSoulPokerInfo readPokerRewards(JSON::Value json)
{
    StageMapSoulPokerInfo won;
    const JSON::FieldReader read(json);
    read("soul_poker_chip_rewards", won.wonChipRewards, readChipReward);
    read("soul_poker_total_chip_rewards", won.wonTotalChipRewards, readChipReward);
    return won;
}

/// In a time attack each aim that is met pays time points.
std::vector<TimeAttackRewardInfo>
pointsForAims(const std::vector<DungeonData::QuestMissionRewardInfo>& missions)
{
    std::vector<TimeAttackRewardInfo> points;
    for (const DungeonData::QuestMissionRewardInfo& mission : missions) {
        if (mission.conditions.empty() || mission.conditions.front().status != DungeonData::kMissionMet)
            continue;
        const DungeonData::QuestMissionCondition& met = mission.conditions.front();
        const int32_t each = mission.contents.empty() ? 0 : mission.contents.front().quantity;
        points.push_back({.rewards = {{.contentId = met.id,
                                       .contentType = std::to_string(met.conditionType),
                                       .number = met.conditionClearCount * each,
                                       .text = met.humanReadableCondition}}});
    }
    return points;
}

void readModeRewards(DungeonData& session, JSON::Value result)
{
    if (const JSON::Value poker = result.getValue("soul_poker_rewards"))
        session.setSoulPokerGetRewards(readPokerRewards(poker));

    const JSON::Value timeRewards = result.getValue("time_attack_rewards");
    const bool timeAttack = JSON::getBool(result, "time_attack");
    if (!timeRewards.isObject() && !timeAttack) return;
    session.getQuestRewardsData().timeAttack = timeAttack; // its aims are told as time points, not as aims

    StageMapTimeAttackInfo won;
    won.missionRewards = pointsForAims(session.getQuestRewardsData().missions);
    const JSON::FieldReader read(timeRewards);
    read("time_attack_time_rewards", won.timeRewards, readTimeReward);
    read("time_attack_best_time_rewards", won.bestTimeRewards, readTimeReward);
    session.setTimeAttackGetRewards(won);
}

// --- Winning and giving up

/// This device may remember the clear of another player, or one from before the stage began anew.
void noteClear(const DungeonData& session)
{
    const std::string quest = std::to_string(QuestChoice::sGetLastQuestId());
    const std::optional<StageMapQuestInfo> listed = QuestChoice::lastQuest();
    const bool isFirstClear =
        AnyPurposeQuestDatabase::isNew_clearedQuestList(quest) || (listed && !listed->cleared);
    if (isFirstClear) AnyPurposeQuestDatabase::add_clearedQuestList({quest});
    if (isFirstClear || session.getEventTowerBattle())
        StageMapData::sSetReloadFlag(true, MapPlace::sGetLastPartId());
    if (!isFirstClear) return;
    // It may have opened stages in these lists, too.
    StageMapData::sSetReloadFlag(true, StagePart::kSpecial);
    StageMapData::sSetReloadFlag(true, StagePart::kTicket);
}

void readVictory(DungeonData& session, JSON::Value answer)
{
    const JSON::Value result = answer.getValue("result");
    if (const JSON::Value user = answer.getValue("user")) session.setUserData(user);
    session.setResultData(result);
    session.setResultPointEvent(answer);
    session.setResultDefeatEvent(result);
    session.setResultRankingEvent(answer);
    if (const JSON::Value aims = result.getValue("quest_rewards"); aims.getLength() > 0)
        session.setQuestMissionRewards(aims);

    const auto hasGrown = [](const DungeonData::GrowthUnit& unit) {
        return unit.level.changed() || unit.exp.changed();
    };
    if (std::ranges::any_of(session.getResultData().units, hasGrown))
        UserDeckData::sharedUserDeckData().setUpdateNeeded(true);

    noteClear(session);
    const DungeonData::BattleData* wave = session.getCurrentZYNBattle();
    QuestChoice::sIsLimitBattleTutorial = wave && wave->tutorialId == kTutorialLimitBattleWalls;
    readModeRewards(session, result);
}

void readRetirement(JSON::Value user)
{
    constexpr int32_t kFewestFriendPlaces = 20;
    FriendCount::sSetFriendMax(std::max(JSON::getInteger32(user, "max_fellow"), kFewestFriendPlaces));
    FriendCount::sSetFriendAmount(std::max(JSON::getInteger32(user, "fellow_count"), 0));
}

void markStaleStages(const DungeonData& session, JSON::Value answer)
{
    const int part = MapPlace::sGetLastPartId();
    if (globals().sResultResumed)
        StageMapData::sSetReloadFlag(true, part);
    else if (session.randomQuest)
        StageMapData::sSetReloadRandomFlag(true);
    if (JSON::getBool(answer, "reload_stage_map")) StageMapData::sSetReloadFlag(true, part);
}

/// Saves the list of quests a request. What this answer doesn't tell of the player stays as it was.
void mResetUserInfo(JSON::Value json)
{
    UserInfo& user = GameStruct::sCurrentUserReservdword; // tells what a team may cost
    GameStruct::readUserInfo(JSON::FieldReader(json, JSON::FieldReader::Missing::Keep), user);
    QuestChoice::sSetUserInfo(user);
}

} // namespace

void readAnswer(DungeonData& session, JSON::Value answer)
{
    UnitCacheController::getUnitCacheController().setNeedsUpdate(true);
    if (isWon(session))
        readVictory(session, answer);
    else
        readRetirement(answer.getValue("user"));
    markStaleStages(session, answer);
    if (const JSON::Value user = answer.getValue("user")) mResetUserInfo(user);
    AutoFavorite::autoFavoriteCards(session);
}

} // namespace Zyn::QuestReport
