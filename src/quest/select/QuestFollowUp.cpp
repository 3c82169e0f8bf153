#include "quest/select/QuestFollowUp.h"

#include "framework/core/time/Clock.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"

#include <algorithm>
#include <ranges>

namespace QuestFollowUp {

bool endsStage(const Hook& hook)
{
    return hook.command == "complete_stage" || hook.command == "ultimate_clear";
}

std::vector<int32_t> takeMetConditions(const DungeonData::QuestRewardsData& rewards)
{
    constexpr int32_t kMissionBegun = 11;
    std::vector<int32_t> met;
    if (rewards.timeAttack) return met;
    for (const auto& mission : rewards.missions) {
        for (const auto& condition : mission.conditions) {
            const int32_t before = QuestChoice::sGetQuestRewardConditions(mission.id, condition.id);
            QuestChoice::sSetQuestRewardCondition(mission.id, condition.id, condition.status);
            const bool wasOpen = before == DungeonData::kMissionOpen || before == kMissionBegun;
            if (wasOpen && condition.status == DungeonData::kMissionMet) met.push_back(condition.id);
        }
    }
    return met;
}

std::optional<int> takeNewDropTarget(const StageMapSpotInfo& spot)
{
    size_t number = 0;
    for (const StageMapQuestInfo& quest : std::views::reverse(spot.quests)) {
        const bool wasMissing = QuestChoice::sGetDropTarget(number) == 0;
        QuestChoice::sSetDropTarget(number++, quest.dropTarget.dropped);
        if (wasMissing && quest.dropTarget.dropped && !quest.extraQuest && !spot.dropCompleteDisabled)
            return static_cast<int>(number);
    }
    return std::nullopt;
}

std::optional<std::string> takeAdvice(Hooks& hooks)
{
    const auto found = std::ranges::find(hooks, "halvorth_advice", &Hook::command);
    if (found == hooks.end()) return std::nullopt;
    std::string advice = std::move(found->argument);
    hooks.erase(found);
    return advice;
}

std::optional<Hook> takeFirstHook(Hooks& hooks)
{
    if (hooks.empty()) return std::nullopt;
    Hook first = hooks.front();
    hooks.erase(hooks.begin());
    if (endsStage(first)) std::erase_if(hooks, endsStage);
    return first;
}

const StageMapSpotInfo* mGetNextSpotInfo(const StageMapChapterInfo& chapter, const StageMapSpotInfo& spot)
{
    if (spot.order == 0) return nullptr;
    const StageMapSpotInfo* next = nullptr;
    for (const StageMapSpotInfo& other : chapter.spots)
        if (other.order > spot.order && (!next || other.order < next->order)) next = &other;
    return next;
}

bool mIsCurrentStageExpired(const StageMapSpotInfo& spot)
{
    const auto times = StageMapData::sharedData().getStageMapConditionInfo(spot.stageId);
    const int64_t now = gorvanBase::Clock::seconds();
    // The hours of a bonus don't close a stage that is there before and after them, too.
    const bool isAlwaysThere = spot.visible && !spot.isRandomQuest;
    const auto isOpen = [now](const StageMapConditionInfo& time) { return time.isOpenAt(now); };
    const auto closes = [&](const StageMapConditionInfo& time) { return time.kind == 0 || !isAlwaysThere; };
    return std::ranges::none_of(times, isOpen) && std::ranges::any_of(times, closes);
}

} // namespace QuestFollowUp
