#include "quest/map/MapPlace.h"

#include "quest/map/AnyPurposeQuestDatabase.h"

void MapPlace::sSetLastPartId(int part)
{
    AnyPurposeQuestDatabase::saveStageId(part);
}

int MapPlace::sGetLastPartId()
{
    return AnyPurposeQuestDatabase::loadStageId();
}

void MapPlace::sSetPrevPartId(int part)
{
    AnyPurposeQuestDatabase::savePreStageId(part);
}

int MapPlace::sGetPrevPartId()
{
    return AnyPurposeQuestDatabase::loadPreStageId();
}
