#include "quest/map/StageListState.h"

#include <algorithm>

bool StageListState::hasHookCommand(std::string_view name)
{
    return std::ranges::count(sHookCommands, name) > 0;
}

void StageListState::sAddArchivedStages(int32_t stageId)
{
    if (!sIsArchivedStage(stageId)) sArchivedStages.push_back(stageId);
}

bool StageListState::sIsArchivedStage(int32_t stageId)
{
    return std::ranges::count(sArchivedStages, stageId) > 0;
}
