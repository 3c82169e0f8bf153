#pragma once

#include "battle/store/TutorialMode.h"

#include <cstdint>
#include <limits>

namespace Zyn {

enum kGameMode : int32_t {
    kGameModePlain = 0, ///< until the first wave is set up
    kGameModeDeck = 7,  ///< every quest
};

/// The switches, the tuning and the marks that outlive a wave. The set-up of each wave writes most of them;
/// the screens that start a battle write the rest.
///
///     if (globals().sTutorialMode > 0) …
struct BattleGlobals {
    // Which battle this is.
    int32_t mGameMode = kGameModePlain;
    int32_t sTutorialMode = kNoTutorial;
    int64_t sFestivalId = -1;
    bool sIsLimitBreak = false; ///< a festival's battle, in which life points limit the units
    int32_t sRetryCount = 0;

    // Where the flow stands.
    bool sResumed = false;       ///< the wave is being restored from a save
    bool sResultResumed = false; ///< a wave of this quest was
    bool sBossMaked = false;
    bool sIsTurnStart = false;
    int32_t sRoundStartMode = 0;
    bool sIsLimitBattleRepopSkillEffectTriggerd = false;
    bool sTutorialRestarted = false;
    bool dropMessagesAtTop = false; ///< a lesson's drop lies where its balloons stand
    bool itemMessagesAtTop = false; ///< and its item
    int32_t sNextUniqueNumber = 1;
    int32_t sNextUniqueNumberGadget = 10000;

    // What the quest or the lesson forbids.
    bool sDisableBackAttack = false;
    bool sDisableTapBomb = false; ///< smashes
    bool sDisableActiveSkill = false;
    bool sDisableOneMore = false;
    bool sDisableEnemyMove = false;
    bool sDisableEnemySkill = false;
    bool sDisableFieldEvent = false;

    // The player's options.
    bool sElementView = true;
    int32_t sBattleEffectSetting = 0;
    int32_t sFrequencySettingNumber = 1;
    float sFrequencySettingView = 1;

    // The speed of the battle.
    float sFrequencyBase = 1.2f; ///< the ratio grows up to this
    float sFrequencyRatio = 1;
    float sFrequencySetting = 0;
    float sFrequencyValue = 0; ///< setting / ratio: the factor of all movement times

    // Physics.
    int32_t mPhysicsMode = 0;
    float mPhysicsRatio = 0;
    float mWaitInterval = 0;

    // Skills, enemies and field events.
    int32_t mSkillMissFlag = 1;
    int32_t mMoveTest = 1;
    int32_t mUseEnemySkillFlag = 0;
    int32_t mFieldEventMode = 0;
    int32_t enemy_blur = 0; ///< how far an enemy's aim may be off, in points

    // What is shown.
    float mHideSkillEffectStopTick = 0.166667f; ///< seconds
    int32_t mShowSkillEffectCycle = 0;
    bool mShowSkillEffect = false;
    bool mShowSkillEffectOnlyFirst = false;
    bool mShowSkillEffectOnlyFinish = false;
    int32_t mBustupEffect = 0;
    int32_t mBoostEffect = 0;

    // Kept, but read by no rule.
    bool sFirstMove = true;
    float mMovableTickRatio = 0;
    float mContactVelocityRateBase = 1;
    int32_t mMaxComboBase = std::numeric_limits<int32_t>::max();
    int32_t enemy_base_point = 0;
    bool mShowSkillEffectFast = false;
    bool mShowGuideLine = false;
    float mShowGuideLineTickRatio = 0;
    int32_t mShowGuideLineComboCount = 0;
    int32_t mHeadOrTail = 0;
    int32_t mRotShakeDelay = 0;

    bool isDeckBattle() const { return mGameMode == kGameModeDeck; }
    bool isTutorial() const { return sTutorialMode > 0; }

    /// Makes the battle a little faster, up to a limit.
    void sAddFrequencyRatio();
    void sResetFrequencyRatio();
};

BattleGlobals& globals();

/// Puts all that outlives a wave back to how it is when the game starts: the switches, the quest session and
/// its choice, decks, master tables, the random source, the clock, and what is cached of the saved battle.
/// The saved battle itself stays.
void forgetBattle();

} // namespace Zyn
