#include "quest/map/MapPlace.h"

#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/StageListState.h"

void MapPlace::sSetLastPartId(int part)
{
    AnyPurposeQuestDatabase::saveStageId(part);
}

int MapPlace::sGetLastPartId()
{
    return AnyPurposeQuestDatabase::loadStageId();
}

void MapPlace::goToPart(int part)
{
    sSetLastPartId(part);
    StageListState::sListViewScrollPerY = 1;
}

void MapPlace::sSetPrevPartId(int part)
{
    AnyPurposeQuestDatabase::savePreStageId(part);
}

int MapPlace::sGetPrevPartId()
{
    return AnyPurposeQuestDatabase::loadPreStageId();
}
