#pragma once

#include "battle/store/DungeonData.h"
#include "game/core/screen/ScreenRegister.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/StageMapData.h"
#include "quest/select/QuestEntry.h"

/// Of the list in which a quest stands.
inline int partOf(const StageMapQuestInfo& quest)
{
    for (const int part : {StagePart::kAnime4, StagePart::kAnime5, StagePart::kSpecial, StagePart::kTicket})
        if (StageMapData::sharedData().getStageMapQuestInfo(part, quest.stageId, quest.questId)) return part;
    return StagePart::kStory;
}

/// For a script's `quest`: leaves behind what the player would have chosen on the way (the quest, the first
/// supporter that is offered, the first team) and opens the quest's start.
inline bool startQuest(int questId)
{
    StageMapQuestInfo quest = StageMapData::sharedData().getStageMapQuestInfo(questId).value_or(
        StageMapQuestInfo{.questId = questId, .stageId = questId / 100});
    if (!StageMapData::SMI_readAQuestInfoFromJSON(quest)) return false;
    MapPlace::sSetLastPartId(partOf(quest));
    MapPlace::sSetLastContentId(quest.stageId);
    QuestChoice::sSetLastQuestId(questId);

    QuestEntry::setDungeonDataQuestInfo(quest);
    DungeonData::setCurrentDeckIndex(1);

    DungeonData& session = DungeonData::sharedData();
    const SupporterIndexInfo& offered = QuestSupportersData::sharedData().getData();
    if (!offered.empty()) session.setSupporterInfo(offered.front());
    DungeonData::setCurrentSupporterID(session.getSupporterInfo().supporterId);

    return ScreenRegister::open("QuestStartScene", ScreenChange::Top);
}
