#include "quest/map/QuestChoice.h"

#include "framework/core/time/Clock.h"
#include "framework/core/util/toInteger.h"
#include "game/core/handover/DebugData.h"
#include "game/ui/bar/HeaderData.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageMapData.h"

#include <algorithm>
#include <cmath>

std::optional<StageMapQuestInfo> QuestChoice::lastQuest()
{
    return StageMapData::sharedData().getStageMapQuestInfo(MapPlace::sGetLastPartId(),
                                                           MapPlace::sGetLastContentId(), sLastQuestId);
}

void QuestChoice::forceTutorialSetup()
{
    constexpr int kFirstStageMap = 100110001;
    MapPlace::sSetLastPartId(StagePart::kStory);
    MapPlace::sSetLastContentId(MapPlace::kDefaultContentId);
    MapPlace::sSetLastStageMapId(kFirstStageMap);
    gGetDebugData().endsLesson = false;
}

void QuestChoice::sSetTowerBattleChallenge(const RewardInfo& reward, int stageId)
{
    if (reward.contentId == 0) return sTowerBattleChallenge.reset();
    sTowerBattleChallenge = reward;
    sTowerBattleChallenge->number = stageId;
}

void QuestChoice::sSetUserInfo(const UserInfo& user)
{
    if (user.staminaRecoverySecond <= 0) return;
    sUserInfo = user;
    sUserInfoEnable = true;
}

UserInfo QuestChoice::sGetUserInfo()
{
    sUserInfoEnable = false;
    return sUserInfo;
}

// --- What the player had before the quest

void QuestChoice::sSetDropTarget(size_t index, bool dropped)
{
    if (index < sDropTargets.size())
        sDropTargets[index] = dropped;
    else
        sDropTargets.push_back(dropped);
}

int QuestChoice::sGetDropTarget(size_t index)
{
    return index < sDropTargets.size() ? int{sDropTargets[index]} : -1;
}

void QuestChoice::sSetQuestRewardCondition(int32_t missionId, int32_t conditionId, int32_t status)
{
    sConditions[missionId][conditionId] = status;
}

int32_t QuestChoice::sGetQuestRewardConditions(int32_t missionId, int32_t conditionId)
{
    const auto mission = sConditions.find(missionId);
    if (mission == sConditions.end()) return 0;
    const auto condition = mission->second.find(conditionId);
    return condition != mission->second.end() ? condition->second : 0;
}

std::vector<QuestChoice::QuestRewardResumeData> QuestChoice::sGetQuestRewardResumeDatas()
{
    std::vector<QuestRewardResumeData> all;
    for (const auto& [mission, conditions] : sConditions)
        for (const auto& [condition, status] : conditions)
            all.push_back({mission, condition, status});
    return all;
}

// --- What a quest costs

bool QuestChoice::sWithinStageConditionLevelRange(const StageMapConditionInfo& condition)
{
    if (condition.kind == 0) return true;
    const int level = HeaderData::getData().getLevel();
    return (condition.minLevel <= 0 || level >= condition.minLevel) &&
           (condition.maxLevel <= 0 || level <= condition.maxLevel);
}

bool QuestChoice::sIsBonusConditionAvailable(const StageMapConditionInfo& condition, int64_t now)
{
    return condition.kind != 0 && sWithinStageConditionLevelRange(condition) && condition.isOpenAt(now) &&
           condition.hasNoticeAt(now);
}

float QuestChoice::sGetCurrentStageStaminaReduceCoefficient(int stageId, const StageMapSpotInfo* spot)
{
    const int64_t now = gorvanBase::Clock::seconds();
    for (const StageMapConditionInfo& condition :
         StageMapData::sharedData().getStageMapConditionInfo(stageId)) {
        if (!sIsBonusConditionAvailable(condition, now)) continue;
        if (!spot) return condition.staminaReduceCoefficient;
        const auto free =
            std::ranges::find_if(spot->quests, isFree, &StageMapQuestInfo::staminaReduceCoefficient);
        return free != spot->quests.end() ? free->staminaReduceCoefficient
                                          : condition.staminaReduceCoefficient;
    }
    return 1;
}

int QuestChoice::getStaminaCost(const StageMapQuestInfo& quest, const StageMapSpotInfo* spot)
{
    const float ofStage =
        sGetCurrentStageStaminaReduceCoefficient(spot ? spot->stageId : quest.stageId, spot);
    return reduceCost(quest.cost, std::min(quest.staminaReduceCoefficient, ofStage));
}

int QuestChoice::reduceCost(int cost, float coefficient)
{
    // In double precision a tenth of 10 would be a little more than 1, and cost 2.
    return toInteger<int32_t>(std::ceil(static_cast<float>(cost) * coefficient));
}

bool QuestChoice::hasUsableTicket(int stageId)
{
    const QuestTicketInfo* ticket = HeaderData::getData().getUserQuestTicket(stageId);
    return HeaderData::judgeTicket(ticket) >= HeaderData::Ticket::Spend;
}
