#pragma once

#include "battle/store/DungeonData.h"
#include "game/core/screen/ScreenRegister.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/StageMapData.h"

/// For a script's `quest`: leaves behind what the player would have chosen on the way (the quest, the first
/// supporter that is offered, the first team) and opens the quest's start.
inline bool startQuest(int questId)
{
    StageMapQuestInfo quest = StageMapData::sharedData().getStageMapQuestInfo(questId).value_or(
        StageMapQuestInfo{.questId = questId, .stageId = questId / 100});
    if (!StageMapData::SMI_readAQuestInfoFromJSON(quest)) return false;
    QuestChoice::sSetLastContentId(quest.stageId);
    QuestChoice::sSetLastQuestId(questId);

    DungeonData::deleteData();
    DungeonData::setCurrentQuestID(questId);
    DungeonData::setSelectedQuestTitle(quest.title);
    DungeonData::setSelectedQuestScenarioID(quest.scenarioId);
    DungeonData::setCurrentDeckIndex(1);

    DungeonData& session = DungeonData::sharedData();
    DungeonData::QuestInfo& info = session.getQuestInfo();
    info.questId = questId;
    info.stageId = quest.stageId;
    info.playerId = quest.playerId;
    info.backgroundId = quest.backgroundId;
    info.walkingEvent = quest.walkingEvent;
    info.cleared = quest.cleared;

    const SupporterIndexInfo& offered = QuestSupportersData::sharedData().getData();
    if (!offered.empty()) session.setSupporterInfo(offered.front());
    DungeonData::setCurrentSupporterID(session.getSupporterInfo().supporterId);

    return ScreenRegister::open("QuestStartScene", ScreenChange::Top);
}
