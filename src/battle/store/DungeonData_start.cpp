// Reads the answer that begins a quest, and takes what the pages of the special modes add to it.

#include "battle/store/DungeonData.h"

#include "battle/store/ResumeHooks.h"
#include "framework/core/json/CXJsonValue.h"
#include "game/core/handover/FriendCount.h"
#include "game/core/json/FieldReader.h"
#include "quest/map/StageMapInfo.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "quest/map/StageMapTimeAttackInfo.h"

#include <algorithm>
#include <cstdlib>

namespace {

using QuestInfo = DungeonData::QuestInfo;
using UnitData = DungeonData::UnitData;

/// A member of a pair: 0 unless it is written as a whole number.
int64_t wholeNumber(JSON::Value pair, int index)
{
    const JSON::Value value = pair.getValue(index);
    return value.isInteger() ? value.asInteger() : 0;
}

void readPoint(JSON::Value pair, engine::Point& point)
{
    point = {static_cast<float>(JSON::getNumber(pair.getValue(0))),
             static_cast<float>(JSON::getNumber(pair.getValue(1)))};
}

void readSettings(JSON::Value json, QuestInfo& quest)
{
    const JSON::FieldReader read(json);
    read("background_id", quest.backgroundId);
    read("player_id", quest.playerId);
    read("cost", quest.cost);
    read("quest_id", quest.questId);
    read("chapter_id", quest.chapterId);
    read("opening_event", quest.openingEvent);
    read("boss_before_event", quest.bossBeforeEvent);
    read("boss_after_event", quest.bossAfterEvent);
    read("complete_target_content_id", quest.completeTargetContentId);
    read("complete_target_content_type", quest.completeTargetContentType);
    read("tutorial_id", quest.tutorialId);
    read("smash_enabled", quest.smashEnabled);
    read("back_attack_enabled", quest.backAttackEnabled);
    read("skill_enabled", quest.skillEnabled);
    read("limit_battle_best_score", quest.limitBattleBestScore);
    read("limit_battle_boss_place", quest.limitBattleBossPlace);
    read("limit_battle_enemy_count", quest.limitBattleEnemyCount);
    read("limit_battle_medium_boss_place", quest.limitBattleMediumBossPlace);
}

std::map<int32_t, int32_t> readFixedEnemies(JSON::Value list)
{
    std::map<int32_t, int32_t> enemies;
    for (JSON::Value pair : list) {
        if (pair.getLength() == 2)
            enemies.emplace(wholeNumber(pair, 0), wholeNumber(pair, 1));
        else if (pair.isArray())
            enemies.emplace(0, 0);
    }
    return enemies;
}

/// For each rank of a poker, a list of ids with their weights.
template <class Weights>
void readWeights(JSON::Value ranks, std::vector<Weights>& table)
{
    table.clear();
    for (JSON::Value rank : ranks) {
        Weights& weights = table.emplace_back();
        for (JSON::Value pair : rank)
            weights.emplace_back(JSON::getInteger64(pair.getValue(0)), JSON::getInteger32(pair.getValue(1)));
    }
}

/// The record belongs to the stage map and meets many starts, so its lists are replaced.
void readSoulPoker(JSON::Value json, StageMapSoulPokerInfo& poker)
{
    const JSON::FieldReader read(json);
    read("medium_boss_count", poker.mediumBossCount);
    read("medium_boss_first_place", poker.mediumBossFirstPlace);
    read("medium_boss_interval", poker.mediumBossInterval);
    read("enemy_count_max", poker.enemyCountMax);
    read("difficulty_change_rates", poker.successRates);
    read("constraint_strength_thresholds", poker.constraintStrengthThresholds);
    read("constraint_rank_weights", poker.constraintRankWeights);
    readWeights(json.getValue("enemies_by_difficulties"), poker.enemiesByDifficulties);
    readWeights(json.getValue("constraint_weights"), poker.constraintWeights);
}

void readDialogueCondition(JSON::Value json, QuestInfo::DialogueInfo::Condition& condition)
{
    const JSON::FieldReader read(json);
    read("character_ids", condition.characterIds);
    read("dialogue_id", condition.dialogueId);
}

void readDialogue(JSON::Value json, QuestInfo::DialogueInfo& dialogue)
{
    if (const JSON::Value start = json.getValue("battle_start"))
        dialogue.battleStartId = JSON::getInteger32(start, "dialogue_id");
    const JSON::FieldReader read(json);
    read("battle_finish", dialogue.battleFinish, readDialogueCondition);
}

bool readUnit(JSON::Value json, UnitData& unit)
{
    const bool isUnit = DungeonData::setCardInfo(json, unit.card);
    unit.waiting = true;
    unit.currentHp = unit.maxHp = unit.card.hitPoint;
    return isUnit;
}

void readWave(JSON::Value json, DungeonData::BattleData& wave)
{
    const JSON::FieldReader read(json);
    read("number", wave.number);
    read("background_id", wave.backgroundId);
    read("enemy_limit", wave.enemyLimit);
    read("initial_enemy_limit", wave.initialEnemyLimit);
    read("unit_limit", wave.unitLimit);
    read("boss", wave.boss);
    read("tutorial_id", wave.tutorialId);
    read("background_music", wave.backgroundMusic);
    read("round_effect", wave.roundEffect);
    read("round_skill_ids", wave.roundSkillIds);
    read("battle_positions", wave.battlePositions, readPoint);
    read("enemy_positions", wave.enemyPositions, readPoint);
    read("enemies", wave.enemies, readUnit);
    read("items", wave.items, DungeonData::setItemUnit);
    DungeonData::setStageGimmickInfo(json, wave);
}

void readGimmick(JSON::Value json, DungeonData::StageGimmickInfo::StageGimmickDesc& gimmick)
{
    const JSON::FieldReader read(json);
    read("position_index", gimmick.positionIndex);
    read("image_file", gimmick.imageFile);
    read("angle", gimmick.angle);
    read("magnification", gimmick.magnification);

    const JSON::Value vertices = json.getValue("vertices");
    gimmick.hasVertices = vertices.getLength() == gimmick.vertices.size();
    for (size_t i = 0; gimmick.hasVertices && i < gimmick.vertices.size(); ++i)
        readPoint(vertices.getValue(i), gimmick.vertices[i]);
}

UnitData::UsedSkills firstFive(const std::vector<int32_t>& ids)
{
    UnitData::UsedSkills first{};
    std::copy_n(ids.begin(), std::min(ids.size(), first.size()), first.begin());
    return first;
}

/// With its nulls, which tell that a quest is no time attack or that a slot is empty.
std::string textOf(JSON::Value answer)
{
    const auto copy = gorvanApp::util::CXJsonUtil::yajlToCXJsonValue(answer);
    return copy ? copy->serialize().value_or("") : "";
}

} // namespace

void DungeonData::setData(JSON::Value answer, bool save, const std::string& mtime)
{
    if (save && Zyn::resumeHooks().saveStart) Zyn::resumeHooks().saveStart(textOf(answer), *this, mtime);

    challengeId = JSON::getInteger64(answer, "challenge_id");
    if (const JSON::Value quest = answer.getValue("quest")) setQuestInfo(quest);
    if (const JSON::Value user = answer.getValue("user")) setUserData(user);
    if (const JSON::Value deck = answer.getValue("decks").getValue(0)) setDeckData(deck);
    setEnemyBattles(answer.getValue("battles"));
}

void DungeonData::setQuestInfo(JSON::Value quest)
{
    readSettings(quest, quest_);
    quest_.limitBattleSpecialFixedEnemyIds =
        readFixedEnemies(quest.getValue("limit_battle_special_fixed_enemy_ids"));

    if (JSON::getInteger32(quest, "soul_poker/enemy_count_max") > 0) {
        if (!quest_.soulPoker) quest_.soulPoker = std::make_shared<StageMapSoulPokerInfo>();
        readSoulPoker(quest.getValue("soul_poker"), *quest_.soulPoker);
    }
    const JSON::Value timeAttack = quest.getValue("time_attack");
    if (timeAttack && !timeAttack.isNULL() && !quest_.timeAttack)
        quest_.timeAttack = std::make_shared<StageMapTimeAttackInfo>();

    readDialogue(quest.getValue("dialogue"), quest_.dialogue);
}

void DungeonData::setUserData(JSON::Value user)
{
    const JSON::FieldReader read(user);
    read("exp", user_.exp);
    read("min_exp", user_.minExp);
    read("max_exp", user_.maxExp);
    read("level", user_.level);
    read("max_stamina", user_.maxStamina);
    read("stamina", user_.stamina);
    read("user_id", user_.userId);
    read("max_fellow", user_.maxFellow);
    read("max_cost", user_.maxCost);
    read("deck_count", user_.deckCount);

    FriendCount::sSetFriendMax(user_.maxFellow);
    FriendCount::sSetFriendAmount(std::max(JSON::getInteger32(user, "fellow_count"), 0));
}

void DungeonData::setDeckData(JSON::Value deck)
{
    const JSON::FieldReader read(deck);
    read("deck_id", deck_.deckId);
    read("total_cost", deck_.totalCost);
    read("deck_name", deck_.deckName);
    read("leader_skill_ids", deck_.leaderSkillIds);
    read("comeback_card_ids", deck_.comebackCardIds);

    deck_.units.clear();
    for (const std::string_view slot : {"main_1", "main_2", "supporter", "sub_1", "sub_2"}) {
        UnitData unit;
        if (!readUnit(deck.getMember(slot), unit)) continue;
        unit.leader = slot == "main_1";
        unit.supporter = slot == "supporter";
        unit.standby = slot == "sub_2";
        deck_.units.push_back(std::move(unit));
    }
}

void DungeonData::setEnemyBattles(JSON::Value waves)
{
    waves_.clear();
    JSON::FieldReader::append(waves, waves_, readWave);
}

void DungeonData::setStageGimmickInfo(JSON::Value json, BattleData& wave)
{
    const JSON::FieldReader read(json);
    read("stage_gimmicks", wave.stageGimmicks, readGimmick);
    wave.hasStageGimmicks = !wave.stageGimmicks.empty();
}

void DungeonData::setItemUnit(JSON::Value json, ItemUnit& item)
{
    const JSON::FieldReader read(json);
    read("turn", item.turn);
    read("item_id", item.itemId);
    read("side", item.side);
    if (const JSON::Value position = json.getValue("position"); position.getLength() == 2)
        readPoint(position, item.position);
}

void DungeonData::setCardInfoToDeckData(const UserCardInfo& card)
{
    UnitData& unit = deck_.units.emplace_back();
    if (card.cardId <= 0) return;
    unit.waiting = true;
    unit.card.cardId = card.cardId;
    unit.card.number = card.number;
    unit.card.rarity = card.rarity;
    unit.card.mainElement = card.mainElement;
}

UnitData::UsedSkills QuestStartRecords::UnitData::copyUsedStandbySkills() const
{
    return firstFive(usedStandbySkills);
}

UnitData::UsedSkills QuestStartRecords::UnitData::copyUsedDoubleStandbySkills() const
{
    return firstFive(usedDoubleStandbySkills);
}

// --- The special modes

int32_t DungeonData::getTowerBattleFloorNumber() const
{
    return static_cast<int32_t>(std::strtol(quest_.towerFloor.c_str(), nullptr, 10));
}

void DungeonData::setQuestLimitBattleInfo(const StageMapLimitBattleInfo& rank, const std::string& currentRank,
                                          const std::string& nextRank)
{
    quest_.limitBattle = {
        .border = rank.border,
        .label = rank.label,
        .reward = rank.reward,
        .currentRank = currentRank,
        .nextRank = nextRank,
        .wallsNum = rank.wallsNum,
        .repopAppearCount = rank.repopAppearCount,
        .wallTypes = rank.wallTypes,
    };
}

void DungeonData::setSoulPokerBetInfo(std::span<const BetInfo> bets)
{
    StageMapSoulPokerInfo* poker = quest_.soulPoker.get();
    if (!poker || bets.empty()) return;
    poker->betTotal = 0;
    for (size_t i = 0; i < poker->bets.size(); ++i) {
        poker->bets[i] = i < bets.size() ? bets[i] : BetInfo();
        poker->betTotal += poker->bets[i].bet;
    }
}

void DungeonData::setSoulPokerGetRewards(const StageMapSoulPokerInfo& won)
{
    if (!quest_.soulPoker) return;
    quest_.soulPoker->wonChipRewards = won.wonChipRewards;
    quest_.soulPoker->wonTotalChipRewards = won.wonTotalChipRewards;
}

void DungeonData::setTimeAttackGetRewards(const StageMapTimeAttackInfo& won)
{
    if (!quest_.timeAttack) return;
    quest_.timeAttack->timeRewards = won.timeRewards;
    quest_.timeAttack->bestTimeRewards = won.bestTimeRewards;
    quest_.timeAttack->missionRewards = won.missionRewards;
}
