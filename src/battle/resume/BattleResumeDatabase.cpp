// A quest's start, and the way back into it.

#include "battle/resume/BattleResumeDatabase.h"

#include "battle/BattleScene.h"
#include "battle/TeamPictures.h"
#include "battle/resume/SavedField.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/ResumeHooks.h"
#include "battle/store/TimeMeasure.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/ui/bar/HeaderData.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageListState.h"

using namespace Zyn;
using namespace Zyn::Resume;

namespace Zyn::Resume {

static void layOut(Fields& at, SupporterInfo& supporter)
{
    UserCardInfo& card = supporter.card;
    at.size(56);
    at(0, card.number);
    at(4, card.character.characterId);
    at(8, supporter.addPoint);
    at(12, supporter.level);
    at(16, card.userCardId);
    at(24, card.rarity);
    at(28, supporter.friendly);
    at(32, supporter.userId);
    at(40, card.level);
    at(44, card.maxLevel);
    at(48, supporter.favorite);
}

static void layOut(Fields& at, QuestChoice::QuestRewardResumeData& aim)
{
    at.size(12);
    at(0, aim.missionId);
    at(4, aim.conditionId);
    at(8, aim.status);
}

static void layOut(Fields& at, DungeonData::MasterClearMission& mission)
{
    at.size(24);
    at(0, mission.status);
    at(4, mission.conditionType);
    at(8, mission.characterId);
    at(12, mission.index);
    at(16, mission.currentCount);
    at(20, mission.innerConditionNum);
}

} // namespace Zyn::Resume

namespace {

constexpr int32_t kVersion = 97;
constexpr float kScrollSteps = 10000;
constexpr size_t kDropTargets = 5;

const bool kHooked = [] {
    resumeHooks() = {.saveStart =
                         [](const std::string& answer, const DungeonData& session, const std::string& mtime) {
                             BattleResumeDatabase::getInstance()->saveBattleStartData(answer, session, mtime);
                         },
                     .forgetCache = [] { BattleResumeDatabase::getInstance()->forgetCache(); }};
    return true;
}();

/// What the screens before the start have noted, and the server's answer doesn't tell.
struct Choice {
    int32_t questId = 0;
    std::string title;
    int32_t scenarioId = 0;
    int32_t deckIndex = 0;
    int64_t supporterId = 0;
    SupporterInfo supporter;
    bool randomQuest = false;
    bool useTicket = false;
    std::vector<DungeonData::MasterClearMission> missions;

    // Where the lists stood, and what the player had.
    int32_t scroll = 0;
    int32_t partId = 0;
    int32_t stageId = 0;
    int32_t lastQuestId = 0;
    int32_t stageMapId = 0;
    int32_t tipsId = 0;
    std::vector<int32_t> dropTargets;
    std::vector<QuestChoice::QuestRewardResumeData> aims;

    static Choice of(const DungeonData& session);
    void keys(Keys& key);
    void restore(DungeonData& session) const;
    void restoreLists() const;
};

Choice Choice::of(const DungeonData& session)
{
    Choice choice{.questId = DungeonData::getCurrentQuestID(),
                  .title = DungeonData::getSelectedQuestTitle(),
                  .scenarioId = DungeonData::getSelectedQuestScenarioID(),
                  .deckIndex = DungeonData::getCurrentDeckIndex(),
                  .supporterId = DungeonData::getCurrentSupporterID(),
                  .supporter = session.getSupporterInfo(),
                  .randomQuest = session.randomQuest,
                  .useTicket = QuestChoice::sUseTicket,
                  .missions = session.getMasterClearMissionData(),
                  .scroll = toInteger<int32_t>(StageListState::sListViewScrollPerY * kScrollSteps),
                  .partId = MapPlace::sGetLastPartId(),
                  .stageId = MapPlace::sGetLastContentId(),
                  .lastQuestId = QuestChoice::sGetLastQuestId(),
                  .stageMapId = MapPlace::sGetLastStageMapId(),
                  .tipsId = QuestChoice::sFixedTipsId,
                  .aims = QuestChoice::sGetQuestRewardResumeDatas()};
    for (size_t i = 0; i < kDropTargets; ++i)
        choice.dropTargets.push_back(QuestChoice::sGetDropTarget(i));
    return choice;
}

void Choice::keys(Keys& key)
{
    key("quest_id", questId);
    key("quest_title", title);
    key("scenario_id", scenarioId);
    key("deck_index", deckIndex);
    key("supporter_id", supporterId);
    key.hex("supporter_info", supporter);
    supporter.supporterId = supporterId; // which that record has no place for
    key("supporter_info_nickname", supporter.nickname);
    key("supporter_info_user_card_info_main_element", supporter.card.mainElement);
    key("random_quest", randomQuest);
    key("use_ticket", useTicket);

    key("stage_scroll_percentage", scroll);
    key("last_part_id", partId);
    key("last_content_id", stageId);
    key("last_quest_id", lastQuestId);
    key("last_stage_map_id", stageMapId);
    key("fixed_tips_id", tipsId);
    key("former_quest_drops", dropTargets);
    key.hex("former_quest_reward_conditions", aims);

    std::vector<std::string> texts;
    for (const DungeonData::MasterClearMission& mission : missions)
        texts.push_back(mission.humanReadableCondition);
    key("master_clear_mission_text", texts);
    key.hex("master_clear_mission_data", missions);
    missions.resize(std::min(missions.size(), texts.size()));
    for (size_t i = 0; i < missions.size(); ++i)
        missions[i].humanReadableCondition = texts[i];
}

void Choice::restore(DungeonData& session) const
{
    DungeonData::setCurrentQuestID(questId);
    DungeonData::setSelectedQuestTitle(title);
    DungeonData::setSelectedQuestScenarioID(scenarioId);
    DungeonData::setCurrentDeckIndex(deckIndex);
    DungeonData::setCurrentSupporterID(supporterId);
    session.setSupporterInfo(supporter);
    session.randomQuest = randomQuest;
    session.setMasterClearMissionData(missions);
    session.getQuestInfo().scenarioId = scenarioId;
    session.getQuestInfo().stageId = stageId;
    QuestChoice::sUseTicket = useTicket;
}

void Choice::restoreLists() const
{
    MapPlace::sSetLastPartId(partId);
    MapPlace::sSetLastContentId(stageId);
    MapPlace::sSetLastStageMapId(stageMapId);
    StageListState::sListViewScrollPerY = static_cast<float>(scroll) / kScrollSteps;

    QuestChoice::sSetLastQuestId(lastQuestId);
    QuestChoice::sFixedTipsId = tipsId;
    for (size_t i = 0; i < dropTargets.size(); ++i)
        QuestChoice::sSetDropTarget(i, dropTargets[i] == 1);
    for (const auto& [missionId, conditionId, status] : aims)
        QuestChoice::sSetQuestRewardCondition(missionId, conditionId, status);
}

void questKeys(Keys& key, DungeonData::QuestInfo& quest)
{
    key("cleared", quest.cleared);
    key("challenge_reward_received", quest.challenged);
    key("event_character_battle", quest.eventCharacterBattle);
    key("event_tower_battle", quest.eventTowerBattle);
    key("event_extra_quest", quest.eventExtraQuest);
    key("character_battle_rank", quest.characterBattleRank);
    key("tower_battle_floor", quest.towerFloor);
    key("tower_battle_floor_max", quest.towerFloorMax);
    key("description_bg_id", quest.descriptionBgId);
    key("requiem", quest.requiem);
    key("continue_limit_enabled", quest.continueLimitEnabled);

    DungeonData::LimitBattleInfo& limit = quest.limitBattle;
    key("limit_battle_border", limit.border);
    key("limit_battle_reward_content_id", limit.reward.contentId);
    key("limit_battle_reward_content_type", limit.reward.contentType);
    key("ticket_type", limit.reward.ticketType);
    key("limit_battle_reward_number", limit.reward.number);
    key("limit_battle_reward_rarity", limit.reward.rarity);
    key("limit_battle_reward_text", limit.reward.text);
    key("limit_battle_only_support", limit.reward.onlySupport);
    key("limit_battle_current_rank", limit.currentRank);
    key("limit_battle_next_rank", limit.nextRank);
    key("limit_battle_walls_num", limit.wallsNum);
    key("limit_battle_repop_appear_count", limit.repopAppearCount);
}

void updateBattleStartData(std::string answer, const DungeonData* session, std::string mtime)
{
    write(Row::Start, [&](Keys& key) {
        int32_t version = kVersion;
        key("version", version);
        key("start_json", answer);
        key("mtime", mtime);
        if (!session) return;
        Choice::of(*session).keys(key);
        DungeonData::QuestInfo quest = session->getQuestInfo();
        questKeys(key, quest);
    });
    writeOne(Row::RoundCount, "round_count", 1);
}

/// Their numbers may have gaps.
void enterWaves(DungeonData& session, int32_t count)
{
    while (session.getNowRoundNumber() < count)
        if (const DungeonData::BattleData* wave = session.getNextZYNBattle())
            session.addZYNBattle(wave->number);
        else
            return;
}

} // namespace

bool BattleResumeDatabase::createSaveData()
{
    const int32_t lesson = globals().sTutorialMode;
    return globals().isDeckBattle() && !(lesson >= 1 && lesson <= 200);
}

bool BattleResumeDatabase::createActionSaveData()
{
    return globals().isDeckBattle() && !globals().isTutorial();
}

// --- The start

void BattleResumeDatabase::saveBattleStartData(const std::string& answer, const DungeonData& session,
                                               const std::string& mtime)
{
    const Together rows;
    updateBattleStartData(answer, &session, mtime);
    saveRewardsData(session);
    saveSentExecuteFlag(false);
    saveContinueTransaction(0);
    empty(Row::RequestKey);
}

void BattleResumeDatabase::loadBattleStartData()
{
    DungeonData& session = DungeonData::sharedData();
    Choice choice;
    const bool isSaved = read(Row::Start, [&](Keys& key) {
        choice.keys(key);
        questKeys(key, session.getQuestInfo());
    });
    if (!isSaved) return;
    choice.restore(session);
    choice.restoreLists();
    loadRewardsData(session);
}

bool BattleResumeDatabase::isOfThisVersion()
{
    return readOne<int32_t>(Row::Start, "version") == kVersion;
}

bool BattleResumeDatabase::hasResumeData()
{
    if (getBattleStartJson().empty()) return false; // also while another program holds the file
    if (isOfThisVersion()) return true;
    clearData();
    return false;
}

BattleResumeDatabase::Tower BattleResumeDatabase::GetTowerBattle()
{
    loadBattleStartData();
    const DungeonData::QuestInfo& quest = DungeonData::sharedData().getQuestInfo();
    return {quest.eventTowerBattle, quest.requiem};
}

std::string BattleResumeDatabase::getBattleStartJson()
{
    return readOne<std::string>(Row::Start, "start_json");
}

std::string BattleResumeDatabase::getBattleStartMTime()
{
    return readOne<std::string>(Row::Start, "mtime");
}

int32_t BattleResumeDatabase::getBattleRoundCount()
{
    return readOne(Row::RoundCount, "round_count", -1);
}

void BattleResumeDatabase::saveBattleRoundCount(int32_t count)
{
    if (createSaveData()) writeOne(Row::RoundCount, "round_count", count);
}

// --- The way back

void BattleResumeDatabase::startResume()
{
    const std::optional<JSON::Parser> answer = JSON::parse(getBattleStartJson());
    if (!answer) return;

    DungeonData::deleteData();
    forgetCache();
    BattleScene_TimeMeasure::getInstance()->reset();
    DungeonData& session = DungeonData::sharedData();
    loadBattleStartData();
    session.setData(answer->getRoot());
    loadSoulPokerInitialInfo();
    loadTimeAttackInfo();

    addTextureCacheNameList();
    GXSSPlayerKemo::createTextureCache(false);
    BattleScene::createTextureCache(false);

    globals().sResumed = false;
    if (!getSentExecuteFlag()) return;
    enterWaves(session, std::max(getBattleRoundCount(), 1));
    BattleDeckData::sharedUserDeck().setDeckData(session.getDeckData());
    BattleDeckData::sharedEnemyDeck().setDeckData(session.getCurrentZYNBattle());
    // A lesson's wave has no saved field, and begins anew; but who has given up in it doesn't play on.
    globals().sResumed = loadBattleUnitData() || isGivenUp();
}

ZynBattleData* BattleResumeDatabase::doResume(Battle& battle)
{
    const auto field = std::exchange(field_, nullptr);
    if (!field) return nullptr;
    ZynBattleData* actor = field->restoreField(battle);
    loadBackgroundEffect(field->other.paintFillRate);

    // Last, since starting a skill may draw.
    setRandomSeed(field->other.seed);
    loadRandomList();

    // The saved answer tells what the player had before the quest was paid.
    if (!actor) DungeonData::sharedData().getUserData().stamina = HeaderData::getData().getCurrentStamina();
    return actor;
}

void BattleResumeDatabase::clearData()
{
    const Together rows;
    updateBattleStartData({}, nullptr, {});
    for (Row row :
         {Row::Units, Row::BackgroundName, Row::RandomList, Row::SentExecute, Row::ContinueTransaction,
          Row::Walls, Row::RepopUnits, Row::LimitBattleMaps, Row::SoulPokerStart, Row::SoulPokerRunning,
          Row::RequestKey, Row::LeaderSkills, Row::QuestSkills, Row::Paint, Row::TimeAttack,
          Row::BackgroundFlip, Row::BackgroundColour})
        empty(row);
    clearRandomList();
    forgetCache();
    globals().sResumed = false;
}

void BattleResumeDatabase::forgetCache()
{
    field_ = nullptr;
    questSkillCounts_.reset();
    paint_ = {};
}
