#pragma once

#include "game/core/master/BattleKinds.h"

#include <cstdint>
#include <string>
#include <vector>

struct BattleSkillData;

/// A thing that lies, stands or flies on the field. The pictures are those for each side.
struct BattleGadgetData {
    int32_t gadgetId = 0;
    kCategory category{};
    std::string neutralFileName;
    std::string friendFileName;
    std::string enemyFileName;
    std::string deathEffectName;
    bool useSsData = false;
    float spriteScale = 1;
    float viewOffsetX = 0;
    float viewOffsetY = 0;
    bool viewBase = false;
    bool autoZOrder = false;
    int32_t zOrder = 0;

    // The body.
    int32_t bodyType = 0;
    int32_t shapeType = 0;
    float shapeTypeParam = 0;
    float w = 0;
    float h = 0;
    float density = 1;
    float addMovableRatio = 0;
    float addDensityRatio = 0;
    float addFrictionRatio = 0;

    // The fight.
    int32_t hitPoint = 0;
    int32_t attack = 0;
    int32_t useType = 0;
    int32_t attackType = 0;
    bool battleFlag = false;
    bool friendContactThrough = false;
    bool rallyThrough = false;
    bool gadgetThrough = false;
    bool counterInvalidFlag = false;
    bool noContactSe = false;
    std::vector<BattleSkillData> skills;

    // Whom it follows.
    bool traceParent = false;
    bool traceParentScale = false;
    bool parentTrace = false;

    // How long it stays.
    bool clashFlag = false;
    bool autoClashFlag = false;
    bool autoClashFlagActionEnd = false;
    bool autoClashFlagActionEndContinueBattle = false;
    bool autoClashFlagPlayerActionEnd = false;
    bool notBreakFlag = false;
    bool notLimitBoundFlag = false;
    bool linkParentDeathBreak = false;
    bool continueBreak = false;
    bool noDeathSkillgaugeUpFlag = false;
    int32_t useNextRoundKind = 0;

    // How it moves.
    int32_t throwFlag = 0; ///< written as a number: 1 when it can be thrown
    bool moveTakeoverFlag = false;
    float moveMullSpeed = 0;
    float moveAttenuationRate = 0;
    bool moveLinkSpriteRotFlag = false;
    bool moveWallPassingFlag = false;
    int32_t moveWallPassingNum = 0;
    bool moveStopDeleteFlag = false;
    int32_t normalMove = 0;
    float normalMoveTick = 0;
    float normalMoveSpeed = 0;
    int32_t continuityMove = 0;

    // Where it was read; -1 where that doesn't apply.
    int32_t sourceId = 0;
    int32_t parentId = 0;
    int32_t index = 0;

    /// Whether it is a solid thing that goes away by itself.
    bool mIsSpacing() const
    {
        return !rallyThrough &&
               (autoClashFlag || autoClashFlagActionEnd || autoClashFlagActionEndContinueBattle);
    }
};
