#pragma once

#include "battle/store/QuestStartRecords.h"

#include <array>
#include <cstdint>

namespace Zyn {

/// What a saved battle knows of one unit of a deck. The set-up reads it while `globals().sResumed` is set.
struct UnitResumeData {
    struct LongTouchUses {
        int32_t skillId = 0; ///< 0: a free place
        int32_t count = 0;
    };

    int32_t side = 0; ///< 0: the unit wasn't saved
    int32_t deckIndex = 0;
    int32_t uniqueNumber = -1; ///< -1: it wasn't on the field
    int64_t hp = 0;
    engine::Point position; ///< on the field

    // Of its record in the session.
    int32_t stackedCount = 0;
    int32_t areaBreakCount = 0;
    int32_t killCount = 0;
    int32_t standbyNumber = 0;
    bool standbyPop = false;
    QuestStartRecords::UnitData::UsedSkills usedStandbySkills{};
    QuestStartRecords::UnitData::UsedSkills usedDoubleStandbySkills{};
    int32_t usedLifePoints = 0;
    int32_t skillPointHeals = 0;

    // Of its entry in the deck.
    int32_t countedKills = 0;
    int32_t firstActionSwaps = 0;

    // Of the unit on the field.
    int16_t killCountRound = 0;
    int16_t killCountTurn = 0;
    int16_t killCountPrevTurn = 0;
    int16_t actionKillCountTurn = 0;
    int16_t actionKillCountPrevTurn = 0;
    int16_t actionKillCountActionEnd = 0;
    bool backAttackActionFlag = false;
    bool backAttackActionFlagTurn = false;
    bool throughFlag = false;
    bool backAttackActionFlagPrevTurn = false;
    bool moveStartFlag = false;
    int32_t linkedUnit = -1; ///< the unique number of who hurt it last
    std::array<LongTouchUses, 5> longTouchUses{};
    int32_t skillGaugeNumStorageCS = 0;
    int32_t turnEntered = 1;
    int32_t turnStartTargetCount = 0;
    int32_t lastTurnStartTargetCount = 0;
    int32_t actionEndMoveCount = 0;
    int32_t coverCount = 0;
    int32_t cloneNumber = 0;
    bool movementSkillFlag = false;
    int32_t continuityCount = -1;
    bool actsOn = false; ///< it was acting, and has one more action
    bool oneMoreUsed = false;
    bool oneMorePending = false;
    bool secondOneMorePending = false;
    bool repopFlag = false;

    // Of an enemy.
    int32_t actionCount = -1;
    int32_t directionAngle = -1;
    int32_t aiValue = -1; ///< what it does when it has no sequence
    int32_t aiSequenceIndex = -1;
    bool useEnemySkillAction = false;
    bool areaSkillReady = false;
};

} // namespace Zyn
