#pragma once

#include "battle/kinds/Basics.h"
#include "battle/store/QuestFinishRecords.h"
#include "battle/store/QuestStartRecords.h"
#include "game/core/records/SupporterInfo.h"

#include <limits>
#include <list>
#include <optional>
#include <span>

struct BattleGadgetData;
struct BetInfo;
struct StageMapLimitBattleInfo;

/// The session of the quest that is being played: what it began with, what happened in each wave, and what it
/// gave. All screens from the quest's selection to its result read and write this one record.
///
/// No reader fails: what an answer lacks reads as 0, false or empty, and a list or object that it lacks
/// leaves what was there.
class DungeonData : public QuestStartRecords, public QuestFinishRecords {
public:
    /// What happened in one wave; the finish request reports it.
    struct ZYNResult {
        struct EnemyResult {
            int64_t enemyId = 0;
            int32_t attackCount = 0;
            // Who finished it, how and when.
            int64_t finishUserCardId = 0;
            bool finishBackAttack = false;
            bool finishSmash = false;
            bool finishNormal = false;
            bool finishSkill = false;
            bool finishOther = false;
            int32_t finishTurn = std::numeric_limits<int32_t>::max();
        };
        struct MemberResult {
            int64_t userCardId = 0;
            int64_t hitPoint = 0;
            int32_t hurtPoint = 0;
            int32_t impairedPoint = 0;
            int32_t actionCount = 0;
            int32_t skillCount = 0;
            int32_t backAttackCount = 0;
            int32_t killCount = 0;
        };

        int32_t battleNumber = 0;
        /// The units, and all other things, that have dropped up to the end of this wave.
        std::vector<CardInfo::DropInfo> drops;
        std::vector<CardInfo::DropInfo> dropsExtra;
        int32_t comboMax = 0;
        int32_t damage = 0;
        int32_t damageFromEnemy = 0;
        bool finished = true; ///< won
        int32_t continueCount = 0;
        std::vector<EnemyResult> enemies;
        std::vector<MemberResult> members;

        EnemyResult* getEnemyResult(int64_t enemyId);
        MemberResult* getMemberResult(int64_t userCardId);
    };

    /// A gadget that stays on the field for the next wave.
    struct FieldGadgetData {
        using kSkillType = kSkillSlot;

        const CardInfo* ownerCard = nullptr;
        std::optional<const CardInfo*> followedCard; ///< of whom it was put on; null when that one has gone
        const BattleGadgetData* gadget = nullptr;
        kBattleSideId side{};
        int64_t hp = 0;
        int64_t attack = 0;
        engine::Point position;
        // The owner's skill that it is chained to.
        kSkillType skillType{};
        int32_t skillIndex = 0;
        bool noSkill = false;     ///< chained, but the owner has no such skill any more
        int32_t uniqueNumber = 0; ///< above 0: the number that it gets back
    };

    /// Made on first use.
    static DungeonData& sharedData();
    /// Ends the session. The decks and the master tables, which belong to it, are emptied too.
    static void deleteData();

    // What the player has chosen. It outlives the session.

    static int32_t getCurrentQuestID() { return choice().questId; }
    static void setCurrentQuestID(int32_t id) { choice().questId = id; }
    static int64_t getCurrentSupporterID() { return choice().supporterId; }
    static void setCurrentSupporterID(int64_t id) { choice().supporterId = id; }
    static int64_t getCurrentSupporterDeckID() { return choice().supporterDeckId; }
    static void setCurrentSupporterDeckID(int64_t id) { choice().supporterDeckId = id; }
    static int32_t getCurrentDeckIndex() { return choice().deckIndex; } ///< from 1
    static void setCurrentDeckIndex(int32_t index) { choice().deckIndex = index; }
    static int32_t getSelectedQuestScenarioID() { return choice().scenarioId; }
    static void setSelectedQuestScenarioID(int32_t id) { choice().scenarioId = id; }
    static std::string getSelectedQuestTitle() { return choice().title; }
    static void setSelectedQuestTitle(std::string title) { choice().title = std::move(title); }
    static void forgetChoice() { choice() = {}; }

    bool tutorialQuest = false; ///< the very first quest
    bool skillTutorial = false;
    bool limitBreak = false;  ///< a festival's battle
    bool randomQuest = false; ///< it was drawn by lot
    int64_t challengeId = 0;  ///< the server's name for this attempt

    // The start.

    /// Reads the answer to the start request. With `save`, the quest can be resumed from now on.
    void setData(JSON::Value answer, bool save = false, const std::string& mtime = {});
    void setQuestInfo(JSON::Value quest);
    /// Also tells the friend screens how many friends the player has and may have.
    void setUserData(JSON::Value user);
    void setDeckData(JSON::Value deck);
    void setEnemyBattles(JSON::Value waves);
    static void setStageGimmickInfo(JSON::Value json, BattleData& wave);
    static void setItemUnit(JSON::Value json, ItemUnit& item);
    /// False, and nothing is read, when this is no unit.
    static bool setCardInfo(JSON::Value unit, CardInfo& card);
    /// Adds a place to the team before the server has named it. It stays empty without a unit.
    void setCardInfoToDeckData(const UserCardInfo& card);

    QuestInfo& getQuestInfo() { return quest_; }
    const QuestInfo& getQuestInfo() const { return quest_; }
    UserData& getUserData() { return user_; }
    DeckData& getDeckData() { return deck_; }
    const DeckData& getDeckData() const { return deck_; }
    std::vector<BattleData>& getEnemyBattles() { return waves_; }

    const SupporterInfo& getSupporterInfo() const { return supporter_; }
    void setSupporterInfo(const SupporterInfo& supporter) { supporter_ = supporter; }
    bool isSupporterFriendly() const { return supporter_.friendly; }
    bool isSupporterFavorableFriend() const { return supporter_.favorite; }

    // What the quest selection tells of the quest.

    int32_t getDescriptionBgID() const { return quest_.descriptionBgId; }
    void setDescriptionBgID(int32_t id) { quest_.descriptionBgId = id; }
    bool getQuestCleared() const { return quest_.cleared; }
    void setQuestCleared(bool on) { quest_.cleared = on; }
    bool getQuestChallenged() const { return quest_.challenged; }
    void setQuestChallenged(bool on) { quest_.challenged = on; }
    bool getContinueLimitEnabled() const { return quest_.continueLimitEnabled; }
    void setContinueLimiteEnabled(bool on) { quest_.continueLimitEnabled = on; }

    // The special modes.

    using Rewards = std::vector<RewardInfo>;
    bool getEventCharacterBattle() const { return quest_.eventCharacterBattle; }
    void setEventCharacterBattle(bool on) { quest_.eventCharacterBattle = on; }
    const std::string& getCharacterBattleRank() const { return quest_.characterBattleRank; }
    void setCharacterBattleRank(const std::string& text) { quest_.characterBattleRank = text; }
    const Rewards& getCharacterClearRewards() const { return quest_.characterClearRewards; }
    void setCharacterClearRewards(const Rewards& list) { quest_.characterClearRewards = list; }
    bool getEventExtraQuest() const { return quest_.eventExtraQuest; }
    void setEventExtraQuest(bool on) { quest_.eventExtraQuest = on; }
    const Rewards& getExtraQuestClearRewards() const { return quest_.extraQuestClearRewards; }
    void setExtraQuestClearRewards(const Rewards& list) { quest_.extraQuestClearRewards = list; }
    bool getEventTowerBattle() const { return quest_.eventTowerBattle; }
    void setEventTowerBattle(bool on) { quest_.eventTowerBattle = on; }
    const Rewards& getTowerClearRewards() const { return quest_.towerClearRewards; }
    void setTowerClearRewards(const Rewards& list) { quest_.towerClearRewards = list; }
    const Rewards& getFloorChallengeRewards() const { return quest_.floorChallengeRewards; }
    void setFloorChallengeRewards(const Rewards& list) { quest_.floorChallengeRewards = list; }
    const std::string& getTowerBattleFloorMax() const { return quest_.towerFloorMax; }
    void setTowerBattleFloorMax(const std::string& text) { quest_.towerFloorMax = text; }
    const std::string& getTowerBattleFloor() const { return quest_.towerFloor; }
    void setTowerBattleFloor(const std::string& text) { quest_.towerFloor = text; }
    /// The number that the floor's text begins with, or 0.
    int32_t getTowerBattleFloorNumber() const;
    void setQuestLimitBattleInfo(const StageMapLimitBattleInfo& rank, const std::string& currentRank,
                                 const std::string& nextRank);
    const LimitBattleInfo& getQuestLimitBattleInfo() const { return quest_.limitBattle; }
    void setSoulPokerInfo(std::shared_ptr<StageMapSoulPokerInfo> info) { quest_.soulPoker = std::move(info); }
    void setTimeAttackInfo(std::shared_ptr<StageMapTimeAttackInfo> info)
    {
        quest_.timeAttack = std::move(info);
    }
    // These three do nothing in a quest of another mode.
    void setSoulPokerBetInfo(std::span<const BetInfo> bets);
    void setSoulPokerGetRewards(const StageMapSoulPokerInfo& won);
    void setTimeAttackGetRewards(const StageMapTimeAttackInfo& won);

    // The rounds: one for each wave that has been entered.

    void addZYNBattle(int32_t battleNumber);
    /// Adds a round for the wave numbered 0, unless there is a round.
    void initZYNBattle();
    std::vector<ZYNResult>& getZYNResults() { return rounds_; }
    const std::vector<ZYNResult>& getZYNResults() const { return rounds_; }
    ZYNResult* getLastZYNBattle() { return rounds_.empty() ? nullptr : &rounds_.back(); }
    ZYNResult* getZYNbattle(int32_t battleNumber);
    int32_t getNowRoundNumber() const { return static_cast<int32_t>(rounds_.size()); }
    int32_t getAllRoundNumber() const { return static_cast<int32_t>(waves_.size()); }
    bool isLastZYNBattle() const { return rounds_.size() == waves_.size(); }

    BattleData* getEnemyBattle(int32_t battleNumber);
    BattleData* getCurrentZYNBattle();
    /// The wave with the next higher number; null after the last.
    BattleData* getNextZYNBattle();

    // These three count into the running round. The totals are 32 bits wide and wrap around.
    void addZYNDamage(int64_t damage);
    void addZYNDamageFromEnemy(int64_t damage);
    void updateZYNComboMax(int32_t combo);

    /// Adds what had dropped by the end of the round before the running one.
    template <class Drops>
    void getAchieves(Drops& drops, Drops& dropsExtra) const
    {
        if (rounds_.size() < 2) return;
        const ZYNResult& before = rounds_[rounds_.size() - 2];
        drops.insert(drops.end(), before.drops.begin(), before.drops.end());
        dropsExtra.insert(dropsExtra.end(), before.dropsExtra.begin(), before.dropsExtra.end());
    }

    // What is carried from wave to wave.

    int32_t getSkillCount() const { return skillCount_; }
    void setSkillCount(int32_t count) { skillCount_ = count; }
    int32_t getMaxSkillCount() const { return maxSkillCount_; }
    void setMaxSkillCount(int32_t count) { maxSkillCount_ = count; }
    int32_t getSkillCountOverMax() const { return skillCountOverMax_; }
    void setSkillCountOverMax(int32_t count) { skillCountOverMax_ = count; }
    float getSkillPercentage() const { return percentage(skillCount_, maxSkillCount_); }
    static float percentage(int64_t value, int64_t full);

    // A quarter of the full value, and five percent more for each level; at least a tenth.
    void recoverSkillCount(int32_t level);
    void recoverHitPoint(int32_t level);
    void reviveUnit(int32_t level);

    int32_t mGetPlayedStartDialogueIndex() const { return startDialogue_; }
    void mSetPlayedStartDialogueIndex(int32_t index) { startDialogue_ = index; }
    int32_t mGetPlayedFinishDialogueIndex() const { return finishDialogue_; }
    void mSetPlayedFinishDialogueIndex(int32_t index) { finishDialogue_ = index; }

    void addFieldGadgetData(const FieldGadgetData& gadget) { gadgets_.push_back(gadget); }
    void clearFieldGadgetData() { gadgets_.clear(); }
    std::list<FieldGadgetData>& getFieldGadgetData() { return gadgets_; }

    // How a limit battle or a soul poker stands. The counts are never below 0.

    using IntMap = std::map<int32_t, int32_t>;
    int32_t getLimitBattlePlayerActionCount() const { return playerActionCount_; }
    void setLimitBattlePlayerActionCount(int32_t count) { playerActionCount_ = std::max(count, 0); }
    int32_t getLimitBattleEnemyCount() const { return enemyCount_; }
    void setLimitBattleEnemyCount(int32_t count) { enemyCount_ = std::max(count, 0); }
    int32_t getLimitBattlePluralCount() const { return pluralCount_; }
    void setLimitBattlePluralCount(int32_t count) { pluralCount_ = std::max(count, 0); }
    int32_t getLimitBattleWallNum() const { return wallNum_; }
    void setLimitBattleWallNum(int32_t count) { wallNum_ = std::max(count, 0); }
    const IntMap& getLimitBattleFixedEnemyIds() const { return fixedEnemyIds_; }
    void setLimitBattleFixedEnemyIds(IntMap ids) { fixedEnemyIds_ = std::move(ids); }
    const IntMap& getLimitBattleWallTypes() const { return wallTypes_; }
    void setLimitBattleWallTypes(IntMap types) { wallTypes_ = std::move(types); }

    // The finish.

    void setResultData(JSON::Value result);
    void setResultPointEvent(JSON::Value answer);
    void setResultDefeatEvent(JSON::Value result);
    void setResultRankingEvent(JSON::Value answer);
    static CollectionSheet setCollectionSheet(JSON::Value sheet);
    void setCollectionSheets(JSON::Value sheets);

    ResultData& getResultData() { return result_; }
    const tPointEventResult& getResultPointEvent() const { return pointEvent_; }
    const tDefeatEventResult& getResultDefeatEvent() const { return defeatEvent_; }
    const tRankingEventResult& getResultRankingEvent() const { return rankingEvent_; }
    void setResultTutorial(bool on) { result_.resultTutorial = on; }
    void setLimitBattleScoreResult(int32_t score) { result_.limitBattleScore = score; }
    int32_t getLimitedBattleScoreResult() const { return result_.limitBattleScore; }
    /// The quest has opened the next stage.
    bool isStageClear() const;

    // The result cards.

    /// One card, or a list of them. An empty list changes nothing.
    void setResultCard(JSON::Value cards);
    void setResultCard(JSON::Value answer, const char* key) { setResultCards(answer.getValue(key)); }
    /// One card: what a fusion has made of a unit.
    void setResultCard(const UserCardInfo& before, const UserCardInfo& after);
    void addResultCard(const ResultCardData& card) { result_.cards.push_back(card); }
    void clearResultCard() { result_.cards.clear(); }
    /// The number of cards that went into a unit that the player had.
    int32_t getAutoCompositionTimes() const;

    static void setResultChangeParameterData(JSON::Value card, Changes& changes);
    static void setResultChangeParameterData(const UserCardInfo& before, const UserCardInfo& after,
                                             Changes& changes);
    /// Carries `changes` on by what has grown in `later`.
    static void setResultChangeParameterData(Changes& changes, const Changes& later);
    /// Where several cards went into the same unit, the first one tells of them all.
    static void refactorResultChangeParameterData(ResultData& result);

    // A quest's drops and aims.

    void setQuestRewardsData(JSON::Value json);
    /// Also lists the conditions that the battle has to check.
    void setQuestMissionRewards(JSON::Value missions);
    QuestRewardsData& getQuestRewardsData() { return rewards_; }
    const std::vector<MasterClearMission>& getMasterClearMissionData() const { return clearMissions_; }
    void setMasterClearMissionData(std::vector<MasterClearMission> list) { clearMissions_ = std::move(list); }

private:
    struct Choice {
        int32_t questId = 0;
        int64_t supporterId = 0;
        int64_t supporterDeckId = 0;
        int32_t deckIndex = 0;
        int32_t scenarioId = 0;
        std::string title;
    };
    static Choice& choice();

    void setResultCards(JSON::Value list);

    QuestInfo quest_;
    UserData user_;
    DeckData deck_;
    SupporterInfo supporter_;
    std::vector<BattleData> waves_;
    std::vector<ZYNResult> rounds_;

    int32_t skillCount_ = 0;
    int32_t maxSkillCount_ = 1000;
    int32_t skillCountOverMax_ = 1000;
    int32_t startDialogue_ = 0;
    int32_t finishDialogue_ = 0;
    std::list<FieldGadgetData> gadgets_;

    int32_t playerActionCount_ = 0;
    int32_t enemyCount_ = 0;
    int32_t pluralCount_ = 0;
    int32_t wallNum_ = 0;
    IntMap fixedEnemyIds_;
    IntMap wallTypes_;

    ResultData result_;
    tPointEventResult pointEvent_;
    tDefeatEventResult defeatEvent_;
    tRankingEventResult rankingEvent_;
    QuestRewardsData rewards_;
    std::vector<MasterClearMission> clearMissions_;
};
