#include "quest/map/StageMapData.h"

#include "engine/base/immortal.h"
#include "game/core/platform/KemoPlayGameService.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/ui/bar/HeaderData.h"
#include "quest/map/AnyPurposeQuestDatabase.h"

#include <algorithm>

namespace {

constexpr int kFirstStage = 11001;
constexpr int kFirstQuest = 1100101;

std::optional<StageMapData>& instance()
{
    static auto& data = engine::immortal<std::optional<StageMapData>>();
    return data;
}

} // namespace

StageMapData& StageMapData::sharedData()
{
    return instance() ? *instance() : instance().emplace();
}

void StageMapData::deleteData()
{
    instance().reset();
}

StageMapData::StageMapData()
{
    const UserAction stored = PersonalDatabase::getInstance()->userAction();
    setDispDifficulty(stored.currentGlimrockAdventureDifficulty);
    setDispChapter(stored.currentGlimrockAdventureChapter);
    setDispSection(stored.currentGlimrockAdventureSection);
    sReloadAll();
}

int StageMapData::getStageListType(int part)
{
    switch (part) {
    case StagePart::kSpecial: return 1;
    case StagePart::kTicket: return 2;
    case StagePart::kAnime4: return 3;
    case StagePart::kAnime5: return 4;
    default: return 0;
    }
}

void StageMapData::sSetReloadFlag(bool reloads, int part)
{
    sReloads[static_cast<size_t>(getStageListType(part))] = reloads;
}

bool StageMapData::sGetReloadFlag(int part)
{
    return sReloads[static_cast<size_t>(getStageListType(part))];
}

// --- Looking up

StageMapData::List StageMapData::listOf(int part, List otherwise)
{
    if (StagePart::isScenario(part) || StagePart::isAnime(part)) return List(part);
    switch (part) {
    case StagePart::kStory: return kStoryList;
    case StagePart::kSpecial: return kSpecialList;
    case StagePart::kTicket: return kTicketList;
    default: return otherwise;
    }
}

std::vector<const StageMapQuestInfo*> StageMapData::questsOf(std::initializer_list<int> lists) const
{
    std::vector<const StageMapQuestInfo*> quests;
    for (const int list : lists)
        for (const StageMapSpotInfo& spot : lists_[static_cast<size_t>(list)].spots)
            for (const StageMapQuestInfo& quest : spot.quests)
                quests.push_back(&quest);
    return quests;
}

StageMapChapterInfo StageMapData::duplicateAll(int part) const
{
    return lists_[listOf(part, kSpecialList)];
}

const StageMapSpotInfo* StageMapData::mGetStageMapSpotInfo(int part, int stageId) const
{
    return lists_[listOf(part)].findSpot(stageId);
}

std::optional<StageMapQuestInfo> StageMapData::getStageMapQuestInfo(int part, int stageId, int questId) const
{
    const StageMapSpotInfo* spot = mGetStageMapSpotInfo(part, stageId);
    const StageMapQuestInfo* quest = spot ? spot->findQuest(questId) : nullptr;
    return quest ? std::optional(*quest) : std::nullopt;
}

std::optional<StageMapQuestInfo> StageMapData::getStageMapQuestInfo(int questId) const
{
    for (const StageMapQuestInfo* quest : allQuests())
        if (quest->questId == questId) return *quest;
    return std::nullopt;
}

std::vector<StageMapConditionInfo> StageMapData::getStageMapConditionInfo(int stageId) const
{
    std::vector<StageMapConditionInfo> found;
    for (const auto& list : conditions_)
        for (const StageMapConditionInfo& condition : list)
            if (condition.stageId == stageId) found.push_back(condition);
    return found;
}

const RequiemTowerBattle* StageMapData::getRequiemTowerBattle(int stageId) const
{
    const StageMapSpotInfo* spot = lists_[kSpecialList].findSpot(stageId);
    return spot && spot->isRequiemTower ? &spot->requiemTower : nullptr;
}

bool StageMapData::isScoringStage(int questId) const
{
    return std::ranges::any_of(allQuests(), [&](const StageMapQuestInfo* quest) {
        return quest->questId == questId && quest->eventLimitBattle;
    });
}

bool StageMapData::isRoundSkillStage(int questId) const
{
    return std::ranges::any_of(allQuests(), [&](const StageMapQuestInfo* quest) {
        return quest->questId == questId && quest->eventRoundSkill;
    });
}

std::optional<std::string> StageMapData::convertRankInt2String(int part, int stageId, int rank) const
{
    const StageMapSpotInfo* spot = mGetStageMapSpotInfo(part, stageId);
    if (!spot || spot->quests.empty()) return std::nullopt;
    std::string label = spot->quests.front().limitBattleLabel(rank);
    return label.empty() ? std::nullopt : std::optional(std::move(label));
}

bool StageMapData::isPart5Started(const std::vector<MapInfo>& maps)
{
    return maps.size() >= 2 && !maps[1].stages.empty() && maps[1].stages.front().visible;
}

// --- Lessons

bool StageMapData::isFirstStageCompleted()
{
    return !HeaderData::getData().getTutorialQuestFlag();
}

bool StageMapData::isTutorialCompleted() const
{
    if (isFirstStageCompleted()) return true;
    const auto quest = getStageMapQuestInfo(StagePart::kStory, kFirstStage, kFirstQuest);
    return quest && quest->cleared;
}

// --- Soul poker and time attack

std::vector<StageMapQuestInfo*> StageMapData::questsOfMode(int part, int stageId,
                                                           bool StageMapSpotInfo::*mode)
{
    std::vector<StageMapQuestInfo*> quests;
    StageMapSpotInfo* spot = lists_[listOf(part)].findSpot(stageId);
    if (!spot || !(spot->*mode)) return quests;
    for (StageMapQuestInfo& quest : spot->quests)
        quests.push_back(&quest);
    return quests;
}

void StageMapData::initializeSoulPokerInfo(int part, int stageId)
{
    for (StageMapQuestInfo* quest : questsOfMode(part, stageId, &StageMapSpotInfo::eventSoulPoker))
        if (!quest->soulPoker) quest->soulPoker = std::make_shared<StageMapSoulPokerInfo>();
}

void StageMapData::initializeTimeAttackInfo(int part, int stageId)
{
    for (StageMapQuestInfo* quest : questsOfMode(part, stageId, &StageMapSpotInfo::eventTimeAttack))
        if (!quest->timeAttack) quest->timeAttack = std::make_shared<StageMapTimeAttackInfo>();
}

void StageMapData::deleteSoulPokerInfo(int part, int stageId)
{
    for (StageMapQuestInfo* quest : questsOfMode(part, stageId, &StageMapSpotInfo::eventSoulPoker))
        quest->soulPoker.reset();
}

void StageMapData::deleteTimeAttackInfo(int part, int stageId)
{
    for (StageMapQuestInfo* quest : questsOfMode(part, stageId, &StageMapSpotInfo::eventTimeAttack))
        quest->timeAttack.reset();
}

void StageMapData::updateSoulPokerBestScore(int part, int stageId)
{
    for (StageMapQuestInfo* quest : questsOfMode(part, stageId, &StageMapSpotInfo::eventSoulPoker))
        if (quest->soulPoker && quest->soulPoker->isBestScore())
            quest->soulPokerBestScore = quest->soulPoker->score;
}

void StageMapData::updateTimeAttackBestScore(int part, int stageId)
{
    for (StageMapQuestInfo* quest : questsOfMode(part, stageId, &StageMapSpotInfo::eventTimeAttack))
        if (quest->timeAttack && quest->timeAttack->isBestScore())
            quest->timeAttackBestTime = quest->timeAttack->newTime;
}

// --- Bookkeeping

void StageMapData::synchronizeClearedQuestList() const
{
    std::vector<std::string> cleared;
    for (const StageMapQuestInfo* quest : allQuests())
        if (quest->cleared) cleared.push_back(std::to_string(quest->questId));
    AnyPurposeQuestDatabase::add_clearedQuestList(cleared);
}

void StageMapData::checkScenarioAchievement()
{
    owesAchievements_ = lists_[kStoryList].spots.empty();
    if (!KemoPlayGameService::isSignedIn()) return;
    for (const StageMapQuestInfo* quest : questsOf({kStoryList, kSpecialList, kTicketList})) {
        if (!quest->cleared) continue;
        StageMapQuestInfo file;
        file.questId = quest->questId;
        if (SMI_readAQuestInfoFromJSON(file) && file.scenarioId > 0)
            KemoPlayGameService::scenarioAchievement(file.scenarioId);
    }
}

void StageMapData::listScenarioCategory(std::vector<int>& categories) const
{
    for (const StageMapQuestInfo* quest : questsOf({kStoryList, kSpecialList, kTicketList})) {
        const int category = quest->scenarioCategory;
        if (quest->scenarioId > 0 && category > 0 && std::ranges::count(categories, category) == 0)
            categories.insert(categories.begin(), category);
    }
}
