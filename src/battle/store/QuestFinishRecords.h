#pragma once

#include "battle/store/QuestCardInfo.h"
#include "game/core/records/StageClearRewardInfo.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

/// What a quest ends with: growth, drops, rewards, and how its aims stand. All are known by the session's
/// name: `DungeonData::ResultData`.
struct QuestFinishRecords {
    template <class Number>
    struct Change {
        Number before = 0;
        Number after = 0;

        bool changed() const { return before != after; }
    };
    using ChangeParameterData = Change<int64_t>;

    /// The places in a result card's `changes`.
    enum kChangeParameter {
        kLevel,
        kHitPointWithBonus,
        kAttackWithBonus,
        kDefense,
        kTechnique,
        kLuck,
        kCharm,
        kRank,
        kExp,
        kLevelUpNeedExp,
        kCurrentLevelStartExp,
        kCommandSkillLevel,
        kCommandSkillExp,
        kCommandSkillLevelUpNeedExp,
        kCurrentCommandSkillLevelStartExp,
        kSupportSkillLevel,
        kSupportSkillExp,
        kSupportSkillLevelUpNeedExp,
        kCurrentSupportSkillLevelStartExp,
        kLifePoint,
        kReach,
        kTapActionRange,
        kLinkSkillLevel,
        kChangeParameterCount
    };
    using Changes = std::array<ChangeParameterData, kChangeParameterCount>;

    /// A unit that was won, drawn, received or grown.
    struct ResultCardData {
        bool newCard = false;
        int32_t autoCompositionTimes = 0; ///< how many of it went into one that the player had
        Changes changes{};
        QuestCardInfo card;
    };

    /// A drop.
    struct ContentData {
        int32_t contentId = 0;
        int32_t cardNumber = 0;
        std::string contentType;
        int32_t quantity = 0;
        uint32_t ticketType = 0;
    };

    struct RewardData {
        int32_t branchId = 0;
        int32_t contentId = 0;
        std::string contentType;
        int32_t quantity = 0;
    };

    /// Something that the screens after the result are to do.
    struct HookCommandData {
        std::string command;
        std::string argument;
    };

    /// What the quest did for a member of the team.
    struct GrowthUnit {
        int64_t userCardId = 0;
        int32_t number = 0;
        bool mvp = false;
        Change<int32_t> level;
        Change<int32_t> exp;
        Change<int64_t> hitPointWithBonus;
        Change<int64_t> attackWithBonus;
        Change<int32_t> levelUpNeedExp;
        Change<int32_t> currentLevelStartExp;
        Change<int32_t> commandSkillLevel;

        // Filled in by the result screen.
        std::string mainElement = "red";
        std::vector<std::string> serifs;
        std::string label;
        int32_t characterId = 0;
        int32_t rarity = 0;
        int32_t limitBreakCount = 0;
        int32_t maxLevel = 0; ///< where the next limit break is due
        bool levelUpShown = false;
        bool wasAtMax = false;
        bool isAtMax = false;
        std::vector<SkillInfo> commandSkills;
        SkillInfo supportSkill;
        std::string limitBreakBonus;
    };

    /// Stages that give a reward when all are cleared.
    struct CollectionSheet {
        struct StageInfo {
            int32_t id = 0;
            bool cleared = false;
        };

        int32_t id = 0;
        ItemBase reward;
        uint32_t ticketType = 0;
        std::string text;
        bool onlySupport = false;
        std::vector<StageInfo> stages;
    };

    struct ResultData {
        int32_t exp = 0;
        int32_t money = 0;
        int32_t constantBonusMoney = 0;
        std::vector<ContentData> drops;
        std::vector<RewardData> rewards;
        StageClearRewardInfo stageClearReward; ///< none when its content id is 0
        StageClearRewardInfo completeReward;
        /// Gifts, gacha and fusion keep their results here too.
        std::vector<ResultCardData> cards;
        std::vector<HookCommandData> hookCommands;
        std::vector<GrowthUnit> units;
        int32_t limitBattleScore = 0;
        bool limitBattleCleared = false;
        bool resultTutorial = false;
        bool collectionSheetCompleteNow = false;
        std::vector<CollectionSheet> collectionSheets;
        // In the requiem tower.
        bool clearEffect = false;
        bool lastFloor = false;
    };

    struct tPointEventResult {
        int32_t id = 0;
        std::string title;
        int64_t eventPoint = 0;
        int64_t userEventPoint = 0;
        int64_t totalEventPoint = 0;
        int64_t totalEventPointGoal = 0;
        int64_t eventPointByCard = 0;
        bool hideInfoForTotal = false;
        bool hasTwitter = false;
        bool hasLine = false;
        bool userPointNumberOnly = false;
        bool totalPointNumberOnly = false;
        int32_t pointType = 0;
    };

    struct tDefeatEventResult {
        std::string name;
        int32_t defeatCount = 0;
        int32_t userDefeatCount = 0;
        int64_t totalDefeatCount = 0;
    };

    struct tRankingEventResult {
        std::string name;
        int64_t rankingPoint = 0;
        int64_t totalRankingPoint = 0;
    };

    // What a quest may drop.

    struct QuestDropCardInfo {
        int32_t number = 0;
        int32_t rarity = 0;
        bool onlySupport = false;
        std::string mainElement;
    };
    struct QuestDropLimitBreakersInfo {
        int32_t limitBreakerId = 0;
        std::string name;
        int32_t rank = 0;
        std::string description;
    };
    struct QuestDropAntiAreaSkillItemInfo {
        int32_t id = 0;
        std::string name;
    };
    struct QuestDropTicketInfo {
        int32_t number = 0;
        uint32_t ticketType = 0;
    };
    struct QuestDropItemInfo {
        int32_t id = 0;
        std::string type;
    };
    struct QuestExchangeItemInfo {
        int32_t id = 0;
        int32_t itemType = 0;
        std::string name;
    };

    // A quest's aims.

    enum kMissionStatus : int32_t { kMissionOpen = 10, kMissionMet = 20 };
    enum kMissionCondition : uint32_t {
        kClearQuest = 1, ///< counted by the server; the others are reported by the battle
        kNoContinue = 2,
        kFullSkillGauge = 3,
        kSkillUsers = 4,
        kCharacterSurvives = 5,
        kAllAtFullHp = 6,
        kSupporterSurvives = 7,
        kAllSurvive = 9,
    };

    struct QuestMissionCondition {
        int32_t id = 0;
        int32_t status = kMissionOpen;
        uint32_t conditionType = 0;
        int32_t targetCount = 0;
        int32_t characterId = 0;
        int32_t innerConditionNum = 0;
        int32_t currentCount = 0;
        std::string humanReadableCondition;
        int32_t conditionClearCount = 0;
        std::vector<QuestDropCardInfo> bonusCards;
    };
    struct QuestMissionRewardContent : ItemBase {
        std::string name;
        int32_t quantity = 0;
        bool onlySupport = false;
        int32_t rank = 0;
        std::string description;
    };
    struct QuestMissionRewardInfo {
        int32_t id = 0;
        std::vector<QuestMissionCondition> conditions;
        std::vector<QuestMissionRewardContent> contents;
    };

    /// A condition that the battle checks at the quest's end.
    struct MasterClearMission {
        std::string humanReadableCondition;
        int32_t status = 0;
        int32_t conditionType = 0;
        int32_t characterId = 0;
        int32_t index = 0; ///< its place among them
        int32_t currentCount = 0;
        int32_t innerConditionNum = 0;
    };

    struct QuestRewardsData {
        int32_t questId = 0;
        bool timeAttack = false;
        std::vector<QuestMissionRewardInfo> missions;
        std::vector<QuestDropCardInfo> dropCards;
        std::vector<QuestDropLimitBreakersInfo> dropLimitBreakers;
        std::vector<QuestDropAntiAreaSkillItemInfo> dropAntiAreaSkillItems;
        std::vector<QuestDropTicketInfo> dropTickets;
        std::vector<QuestDropItemInfo> dropItems;
        std::vector<QuestExchangeItemInfo> exchangeItems;
    };
};
