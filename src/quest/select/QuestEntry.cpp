#include "quest/select/QuestEntry.h"

#include "battle/store/DungeonData.h"
#include "quest/map/QuestChoice.h"

#include <algorithm>
#include <ranges>

namespace {

using Quest = StageMapQuestInfo;

struct Mode {
    bool Quest::*flag;
    std::string_view page;
    bool needsScoringFile = false;
};
/// The first one that a quest has counts.
constexpr Mode kModes[] = {
    {&Quest::eventLimitBattle, "QuestScoringStageScene", true},
    {&Quest::eventRoundSkill, "QuestRoundSkillStageScene", true},
    {&Quest::eventGimmick, "QuestGimmickStageScene"},
    {&Quest::isTowerBattle, "QuestTowerBattleScene"},
    {&Quest::isCharacterBattle, "QuestCharacterBattleScene"},
    {&Quest::extraQuest, "ExtraQuestStageScene"},
    {&Quest::eventTimeAttack, "QuestTimeAttackScene"},
    {&Quest::continueLimitEnabled, "QuestContinueLimitStageScene"},
    {&Quest::eventSoulPoker, "QuestSoulPokerScene"},
};

const Mode* modeOf(const Quest& quest)
{
    const Mode* found = std::ranges::find_if(kModes, [&](const Mode& mode) { return quest.*mode.flag; });
    return found != std::end(kModes) ? found : nullptr;
}

} // namespace

void QuestEntry::setDungeonDataQuestInfo(const Quest& quest, bool skipsFloorList)
{
    DungeonData::deleteData();
    DungeonData::setCurrentQuestID(quest.questId);
    DungeonData::setSelectedQuestTitle(quest.title);
    DungeonData::setSelectedQuestScenarioID(quest.scenarioId);

    DungeonData& session = DungeonData::sharedData();
    session.randomQuest = quest.isRandomQuest;
    DungeonData::QuestInfo& info = session.getQuestInfo();
    info.questId = quest.questId;
    info.cost = QuestChoice::reduceCost(quest.cost, quest.staminaReduceCoefficient);
    info.playerId = quest.playerId;
    info.backgroundId = quest.backgroundId;
    info.descriptionBgId = quest.descriptionBgId;
    info.stageId = quest.stageId;
    info.scenarioCategory = quest.scenarioCategory;
    info.scenarioId = quest.scenarioId;
    info.walkingEvent = quest.walkingEvent;
    info.openingEvent = quest.openingEvent;
    info.bossBeforeEvent = quest.bossBeforeEvent;
    info.bossAfterEvent = quest.bossAfterEvent;
    info.cleared = quest.cleared;
    info.eventCharacterBattle = quest.isCharacterBattle;
    info.eventTowerBattle = quest.isTowerBattle;
    info.eventExtraQuest = quest.extraQuest;
    info.eventSoulPoker = quest.eventSoulPoker;
    info.eventTimeAttack = quest.eventTimeAttack;
    info.noFriendSuggestion = quest.isDeckType3;
    info.requiem = skipsFloorList;
    info.characterBattleRank = quest.characterBattleRank;
    info.towerFloor = quest.positionText;
    info.towerFloorMax = quest.questCountText;
    info.continueLimitEnabled = quest.continueLimitEnabled;
}

void QuestEntry::noteProgress(const StageMapSpotInfo& spot)
{
    QuestChoice::sInitDropTarget();
    size_t place = 0;
    for (const Quest& quest : std::views::reverse(spot.quests))
        QuestChoice::sSetDropTarget(place++, quest.dropTarget.dropped);
    // None yet, but those of the last quest are forgotten.
    QuestChoice::sInitQuestRewardConditions(DungeonData::sharedData().getQuestRewardsData().missions);
}

bool QuestEntry::belongsToMode(const Quest& quest)
{
    return modeOf(quest) != nullptr;
}

std::string_view QuestEntry::nextScreen(const Quest& quest, bool hasScoringFile)
{
    const Mode* mode = modeOf(quest);
    if (mode && (hasScoringFile || !mode->needsScoringFile)) return mode->page;
    // That page also tells which units may enter.
    if (quest.getEventTypeRegulation() && hasScoringFile) return "QuestRoundSkillStageScene";
    return "QuestSupporterSelectScene";
}
