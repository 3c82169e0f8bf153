#pragma once

// The records of the stage map. A part of the map lists stages ("spots"), and a stage offers quests.

#include "game/core/records/RewardInfo.h"
#include "game/core/records/StageClearRewardInfo.h"
#include "game/core/records/UserCardInfo.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "quest/map/StageMapTimeAttackInfo.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

/// The lists of stages. Their ids are stored and sent as plain numbers.
namespace StagePart {

constexpr int kScenario1 = 1; ///< 1 to 3: the cleared stages of a chapter of the story
constexpr int kScenario3 = 3;
constexpr int kAnime4 = 4; ///< the two side maps
constexpr int kAnime5 = 5;
constexpr int kStory = 10;
constexpr int kSpecial = 100;
constexpr int kTicket = 200;

constexpr bool isScenario(int part)
{
    return part >= kScenario1 && part <= kScenario3;
}
constexpr bool isAnime(int part)
{
    return part == kAnime4 || part == kAnime5;
}

} // namespace StagePart

/// How far the player is with a stage.
namespace StageStatus {

constexpr int kEndOfList = 1;
constexpr int kComingSoon = 9;
constexpr int kClosed = 10;
constexpr int kOpen = 11;
constexpr int kCleared = 12;

constexpr bool canEnter(int status)
{
    return status >= kOpen && status <= 15;
}

} // namespace StageStatus

/// The chest on a stage's button.
namespace StageRewards {

constexpr int kWaiting = 1;
constexpr int kAllReceived = 2;

} // namespace StageRewards

/// The treasure for having found the drop targets of all quests of a stage.
struct DropCompStageInfo : StageClearRewardInfo {
    int32_t targetId = 0; ///< the picture of an exchange item
};

/// The one drop of a quest that counts towards the stage's treasure.
struct DropCompTargetInfo : ItemBase {
    bool dropped = false;
    UserCardInfo card; ///< its `onlySupport` holds for any target
};

struct RequiemTowerBattle {
    int32_t currentFloor = 0;
    int32_t bestFloor = 0;
    int32_t lastFloor = 0;
    bool allClear = false;
    int32_t floorIntervalArchive = 0;
};

/// One of the eight ranks of a limit battle.
struct StageMapLimitBattleInfo {
    int32_t border = 0; ///< the score that it takes
    std::string label;
    RewardInfo reward;
    int32_t wallsNum = 0;
    int32_t repopAppearCount = 0;
    std::map<int32_t, int32_t> wallTypes;
};

struct StageMapQuestInfo {
    // From the server
    int32_t questId = 0;
    int32_t stageId = 0;
    int32_t playerId = 0; ///< who walks while the quest loads; the file has the last word
    int32_t descriptionBgId = 0;
    bool locked = false;
    bool cleared = false;
    int32_t clearedCount = 0;
    bool challengeRewardReceived = false;
    bool notContinue = false;
    float staminaReduceCoefficient = 1;
    int32_t difficultyIconId = 0;
    int32_t difficultyLevel = 0;
    int32_t bossImageNumber = 0; ///< the file has the last word
    int32_t limitBattleBestScore = 0;
    int32_t limitBattleCurrentLevel = 0; ///< ranks count from 1
    int32_t limitBattleNextLevel = 0;
    bool eventLimitBattle = false;
    bool eventRoundSkill = false;
    bool eventGimmick = false;
    bool extraQuest = false;
    std::string characterBattleRank;
    std::string positionText;   ///< its place in the stage, from "1": a tower's floor
    std::string questCountText; ///< a tower's top floor
    std::vector<RewardInfo> floorClearRewards;
    std::vector<RewardInfo> floorChallengeRewards;
    std::vector<int32_t> colorRegulationIds;
    std::vector<int32_t> rarityRegulationIds;
    std::vector<int32_t> attributeRegulationIds;
    int32_t soulPokerBestScore = 0;
    int32_t timeAttackBestTime = 0;

    // As in its stage. These survive in every part, so choose a quest's screen by them.
    bool isCharacterBattle = false;
    bool isTowerBattle = false;
    bool isDeckType3 = false;
    bool isRandomQuest = false;
    bool eventSoulPoker = false;
    bool eventTimeAttack = false;
    StageClearRewardInfo stageClearReward;

    // From the quest's file: see StageMapData::SMI_readAQuestInfoFromJSON().
    std::string title;
    std::string context;
    int32_t cost = 0;
    int32_t stepCount = 0;
    int32_t backgroundId = 0;
    int32_t scenarioId = 0;
    int32_t scenarioCategory = 0;
    bool walkingEvent = false;
    bool openingEvent = false;
    bool bossBeforeEvent = false;
    bool bossAfterEvent = false;
    int32_t fixedTipsId = 0;
    int32_t sashNumber = 0;
    bool continueLimitEnabled = false;
    std::vector<StageMapLimitBattleInfo> limitBattleRanks;
    std::vector<RewardInfo> characterBattleRewards;
    std::vector<RewardInfo> extraQuestRewards;
    DropCompTargetInfo dropTarget; ///< whether it has dropped is the server's word

    // Shared by all copies of the quest; null until StageMapData has made them.
    std::shared_ptr<StageMapSoulPokerInfo> soulPoker;
    std::shared_ptr<StageMapTimeAttackInfo> timeAttack;

    /// Of a rank of its limit battle; empty for one that it hasn't.
    std::string limitBattleLabel(int32_t rank) const
    {
        const bool exists = rank >= 1 && rank <= std::ssize(limitBattleRanks);
        return exists ? limitBattleRanks[static_cast<size_t>(rank - 1)].label : "";
    }
    /// Whether only some units may enter.
    bool getEventTypeRegulation() const
    {
        return !colorRegulationIds.empty() || !rarityRegulationIds.empty() || !attributeRegulationIds.empty();
    }
};

/// A stage.
struct StageMapSpotInfo {
    int32_t stageId = 0;
    int32_t chapterId = 0;
    int32_t mapId = 0;
    int32_t cardNumber = 0;
    int32_t backgroundImageId = 0;
    int32_t status = 0; ///< a StageStatus
    std::string title;
    int32_t order = 0;
    int32_t backgroundId = 0;
    bool dropCompleted = false;
    bool dropCompleteDisabled = false;
    std::string fileName;
    int32_t bossImageNumber = 0;
    bool visible = false;
    int32_t sashNumber = 0; ///< the colour of its button
    int32_t tagNumber = 0;  ///< the label on it
    std::string description;
    StageClearRewardInfo stageClearReward;
    int32_t warpChapterId = 0;
    DropCompStageInfo completeReward;
    std::vector<StageMapQuestInfo> quests; ///< the last one first
    int32_t allQuestRewardComplete = 0;    ///< one of StageRewards, or 0

    // Only the special and the ticket stages have these.
    bool isCharacterBattle = false;
    bool isTowerBattle = false;
    bool isRequiemTower = false;
    bool eventSoulPoker = false;
    bool eventTimeAttack = false;
    bool isDeckType3 = false; ///< the supporter is set
    bool isRandomQuest = false;
    int32_t remainingLotteryTimes = 0;
    std::string progressLabel; ///< the last floor or rank that was cleared
    RequiemTowerBattle requiemTower;

    /// Null when the stage has no such quest.
    const StageMapQuestInfo* findQuest(int32_t questId) const;
};

/// The stages of one part, in their order.
struct StageMapChapterInfo {
    int32_t chapterId = 0; ///< the part; 0 while a chapter of the story or a side map has no stage
    std::vector<StageMapSpotInfo> spots;

    /// Null when the part has no such stage.
    const StageMapSpotInfo* findSpot(int32_t stageId) const;
    StageMapSpotInfo* findSpot(int32_t stageId);
};

/// A time in which a stage is open, or cheaper. Times are seconds since 1970, colours six hexadecimal digits.
struct StageMapConditionInfo {
    int32_t stageId = 0;
    int64_t startAt = 0;
    int64_t closingLimit = 0;
    std::string closingLimitColor;
    std::string closingLimitShadowColor;
    int64_t noticeStartAt = 0;
    int64_t noticeEndAt = 0;
    std::string notice;
    std::string noticeColor;
    std::string noticeShadowColor;
    int64_t precedingStartAt = 0;
    int64_t precedingEndAt = 0;
    int32_t kind = 0; ///< 0: no bonus
    float staminaReduceCoefficient = 0;
    int32_t minLevel = 0; ///< 0: no bound
    int32_t maxLevel = 0;

    bool isOpenAt(int64_t time) const { return startAt > 0 && startAt <= time && time <= closingLimit; }
    bool hasNoticeAt(int64_t time) const
    {
        return noticeStartAt > 0 && noticeStartAt <= time && time <= noticeEndAt;
    }
};

/// What the list of a chapter's cleared stages says about the next one.
struct StageMapChronicleStageInfo {
    int32_t stageId = 0;
    int32_t chapterId = 0;
    int32_t order = 0;
    std::string text;
};

enum kDifficulty : int32_t { kNormalDifficulty = 1, kHardDifficulty = 2, kUltimateDifficulty = 3 };

/// A stage as the story's map shows it.
struct GlimrockAdventureDispInfo {
    int32_t chapterId = 0;
    int32_t sectionId = 0;    ///< 0 in chapters 1 and 2
    int32_t subsectionId = 0; ///< its number on the map; the prologue has 0 and needn't be cleared
    int32_t stageId = 0;
    int32_t difficulty = 0;
    int32_t status = 0;
    int32_t allQuestRewardComplete = 0;

    bool isClosed() const { return status == StageStatus::kComingSoon || status == StageStatus::kClosed; }
};
