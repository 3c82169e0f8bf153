#include "quest/map/StageMapInfo.h"

#include <algorithm>
#include <utility>

const StageMapQuestInfo* StageMapSpotInfo::findQuest(int32_t questId) const
{
    const auto found = std::ranges::find(quests, questId, &StageMapQuestInfo::questId);
    return found != quests.end() ? &*found : nullptr;
}

const StageMapSpotInfo* StageMapChapterInfo::findSpot(int32_t stageId) const
{
    const auto found = std::ranges::find(spots, stageId, &StageMapSpotInfo::stageId);
    return found != spots.end() ? &*found : nullptr;
}

StageMapSpotInfo* StageMapChapterInfo::findSpot(int32_t stageId)
{
    return const_cast<StageMapSpotInfo*>(std::as_const(*this).findSpot(stageId));
}
