#pragma once

#include "battle/store/DungeonData.h"
#include "quest/map/StageMapInfo.h"

#include <optional>

/// What is still to be told when the player comes back from a quest. Whatever a `take…` has given is marked
/// as told, so the next call goes on to the next thing.
namespace QuestFollowUp {

using Hook = DungeonData::HookCommandData;
using Hooks = std::vector<Hook>;

constexpr std::string_view kOpenNextStage = "open_next_stage"; ///< with the stage's id
constexpr std::string_view kOpenNextQuest = "open_next_quest"; ///< with the quest's id
constexpr std::string_view kOpenExtraQuest = "open_extra_quest";
bool endsStage(const Hook& hook);

/// The ids of the conditions that the quest has met for the first time.
std::vector<int32_t> takeMetConditions(const DungeonData::QuestRewardsData& rewards);
/// The number, from 1, of a quest whose target has dropped for the first time.
std::optional<int> takeNewDropTarget(const StageMapSpotInfo& spot);
/// What the guide says on the stage list.
std::optional<std::string> takeAdvice(Hooks& hooks);
/// All hooks that end the stage go with the first of them.
std::optional<Hook> takeFirstHook(Hooks& hooks);

/// The stage of the part that comes after this one; null when there is none.
const StageMapSpotInfo* mGetNextSpotInfo(const StageMapChapterInfo& chapter, const StageMapSpotInfo& spot);
/// The stage has times at which it is open, and none of them is now.
bool mIsCurrentStageExpired(const StageMapSpotInfo& spot);

} // namespace QuestFollowUp
