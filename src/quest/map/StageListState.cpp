#include "quest/map/StageListState.h"

#include "quest/map/AnyPurposeQuestDatabase.h"

#include <algorithm>

void StageListState::sSetLastPartId(int part)
{
    AnyPurposeQuestDatabase::saveStageId(part);
    keep(sLastPartId, part);
}

int StageListState::sGetLastPartId()
{
    if (sLastPartId < 0) sLastPartId = AnyPurposeQuestDatabase::loadStageId();
    return sLastPartId;
}

void StageListState::sSetPrevPartId(int part)
{
    AnyPurposeQuestDatabase::savePreStageId(part);
}

int StageListState::sGetPrevPartId()
{
    return AnyPurposeQuestDatabase::loadPreStageId();
}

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
