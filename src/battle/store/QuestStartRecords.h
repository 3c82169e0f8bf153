#pragma once

#include "battle/store/QuestCardInfo.h"
#include "engine/base/geometry.h"
#include "game/core/records/RewardInfo.h"

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

struct StageMapSoulPokerInfo;
struct StageMapTimeAttackInfo;

/// What a quest begins with: its settings, the player, the team and the waves. All are known by the session's
/// name: `DungeonData::QuestInfo`.
struct QuestStartRecords {
    using CardInfo = QuestCardInfo;
    using RewardInfo = ::RewardInfo;

    /// The next rank of a limit battle: the score it needs, its reward, and its walls.
    struct LimitBattleInfo {
        int32_t border = 0;
        std::string label;
        RewardInfo reward;
        std::string currentRank;
        std::string nextRank;
        int32_t wallsNum = 0;
        int32_t repopAppearCount = 0;
        std::map<int32_t, int32_t> wallTypes; ///< the rate of each type
    };

    struct QuestInfo {
        /// Which talk a battle begins and ends with.
        struct DialogueInfo {
            struct Condition {
                std::vector<int32_t> characterIds;
                int32_t dialogueId = 0;
            };
            int32_t battleStartId = 0;
            std::vector<Condition> battleFinish;
        };

        // Written by the quest selection, and again by the start answer.
        int32_t questId = 10000101;
        int32_t backgroundId = 0;
        int32_t playerId = 0; ///< who walks to the quest; 0: nobody
        int32_t cost = 0;
        bool openingEvent = false;
        bool bossBeforeEvent = false;
        bool bossAfterEvent = false;

        // Written by the quest selection only.
        int32_t stageId = 0;
        int32_t descriptionBgId = 0;
        int32_t scenarioId = 0;
        int32_t scenarioCategory = 0;
        bool walkingEvent = false;
        bool cleared = false;
        bool challenged = false; ///< the floor's challenge reward has been received
        bool continueLimitEnabled = false;
        bool eventCharacterBattle = false;
        bool eventTowerBattle = false;
        bool eventExtraQuest = false;
        bool eventSoulPoker = false;
        bool eventTimeAttack = false;
        bool noFriendSuggestion = false; ///< the quest brings its own supporters
        bool requiem = false;            ///< the tower was entered without its list of floors
        std::string characterBattleRank;
        std::string towerFloor;
        std::string towerFloorMax;

        // From the start answer only.
        int32_t chapterId = 0;
        int32_t completeTargetContentId = 0; ///< below 0 once it has dropped
        std::string completeTargetContentType;
        int32_t tutorialId = 0;
        bool smashEnabled = true;
        bool backAttackEnabled = true;
        bool skillEnabled = true;
        DialogueInfo dialogue;
        int32_t limitBattleBestScore = 0;
        int32_t limitBattleEnemyCount = 0;
        int32_t limitBattleBossPlace = 0;
        int32_t limitBattleMediumBossPlace = 0;
        std::map<int32_t, int32_t> limitBattleSpecialFixedEnemyIds; ///< the weight of each

        // From the pages of the special modes. The two records are shared with the stage map.
        LimitBattleInfo limitBattle;
        std::shared_ptr<StageMapSoulPokerInfo> soulPoker;
        std::shared_ptr<StageMapTimeAttackInfo> timeAttack;
        std::vector<RewardInfo> characterClearRewards;
        std::vector<RewardInfo> towerClearRewards;
        std::vector<RewardInfo> floorChallengeRewards;
        std::vector<RewardInfo> extraQuestClearRewards;
    };

    struct UserData {
        int64_t exp = 0;
        int64_t minExp = 0;
        int64_t maxExp = 0;
        int32_t level = 0;
        int32_t maxStamina = 0;
        int32_t stamina = 0;
        int64_t userId = 0;
        int32_t maxFellow = 0;
        int32_t maxCost = 0;
        int32_t deckCount = 0;
    };

    /// A member of the team or an enemy, with what stays with it from wave to wave.
    struct UnitData {
        /// As many ids as a saved battle has room for; 0 after the last.
        using UsedSkills = std::array<int32_t, 5>;

        CardInfo card;
        /// An own unit: it belongs to the party. An enemy: it has yet to appear.
        bool waiting = false;
        int64_t currentHp = 0;
        int64_t maxHp = 0;
        bool leader = false;
        bool supporter = false;

        // The reserve.
        bool standby = false;                   ///< it began the quest there
        bool standbyPop = false;                ///< it has gone there from the field
        bool doubleStandby = false;             ///< a skill holds it there as a second one
        int32_t standbyNumber = 0;              ///< its place in the queue; 0 comes first
        std::vector<int32_t> usedStandbySkills; ///< an id for every use
        std::vector<int32_t> usedDoubleStandbySkills;

        // Counted through the quest.
        int32_t usedLifePoints = 0;
        int32_t skillPointHeals = 0;
        int32_t stackedCount = 0; ///< what states that grow with a count have gathered
        int32_t areaBreakCount = 0;
        int32_t killCount = 0;

        UsedSkills copyUsedStandbySkills() const;
        UsedSkills copyUsedDoubleStandbySkills() const;
    };

    struct DeckData {
        int64_t deckId = 0;
        int32_t totalCost = 0;
        std::string deckName;
        std::vector<int32_t> leaderSkillIds;
        std::vector<int32_t> comebackCardIds;
        std::vector<UnitData> units; ///< leader, second, supporter, third, reserve; without gaps
    };

    struct StageGimmickInfo {
        /// An obstacle that belongs to the stage.
        struct StageGimmickDesc {
            uint32_t positionIndex = 0;
            std::string imageFile;
            int32_t angle = 0;
            float magnification = 1;
            bool hasVertices = false;
            std::array<engine::Point, 3> vertices{};
        };
    };

    /// An item that appears on the field in a given turn.
    struct ItemUnit {
        int32_t itemId = 0;
        int32_t turn = 0;
        engine::Point position;
        int32_t side = 0;
    };

    /// One wave.
    struct BattleData {
        int32_t number = 0; ///< from 1, in the order of the waves; there may be gaps
        int32_t backgroundId = 0;
        int32_t backgroundMusic = 0;
        int32_t enemyLimit = 0; ///< on the field at once
        int32_t initialEnemyLimit = 0;
        int32_t unitLimit = 0; ///< own units on the field at once
        bool boss = false;
        int32_t tutorialId = 0;
        bool roundEffect = false;
        std::vector<int32_t> roundSkillIds;
        bool hasStageGimmicks = false;
        std::vector<StageGimmickInfo::StageGimmickDesc> stageGimmicks;
        std::vector<engine::Point> battlePositions; ///< column and row of each own unit
        std::vector<engine::Point> enemyPositions;
        std::vector<UnitData> enemies;
        std::vector<ItemUnit> items;
    };
};
