/*
 * Picks the story scene from the quest's flags: for scenarioId 12 a boss scene, quest_12_boss,
 * takes precedence over quest_12_op.
 */
#include "quest/party/StartRules.h"

#include "game/core/text/fill.h"

std::string StartRules::sceneBefore(const DungeonData::QuestInfo& quest)
{
    if (quest.scenarioId <= 0 || quest.scenarioCategory <= 0) return {};
    if (quest.bossBeforeEvent) return fill("quest_%d_boss", {quest.scenarioId});
    return quest.openingEvent ? fill("quest_%d_op", {quest.scenarioId}) : "";
}
