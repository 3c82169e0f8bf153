#pragma once

#include "battle/field/ReinforceWalls.h"
#include "battle/kinds/Basics.h"
#include "battle/modes/QuestModeType.h"
#include "battle/store/DungeonData.h"
#include "engine/base/object.h"

#include <list>
#include <map>
#include <optional>
#include <string>

class ZynBattleData;
namespace engine {
class Node;
class Sprite;
} // namespace engine

namespace Zyn {

class Battle;

/// A stretch of the field's edge that calls enemies when it is hit.
struct ReinforceWallData {
    enum class Side { Top = 1, Left = 2, Right = 3, Bottom = 4 };

    bool typed = false; ///< its type is drawn by lot
    engine::Ref<engine::Sprite> sprite;
    Side side = Side::Top;
    engine::Point position;
    int index = -1; ///< among the places for walls
    kWallType type{};
};

/// Which of the four kinds of quest runs, and all that differs between them. In a normal quest and a time
/// attack the enemies come from the wave's stock; in the other two they are called by hitting walls. The flow
/// asks the questions below instead of testing the mode.
class QuestMode {
public:
    explicit QuestMode(Battle& battle);
    ~QuestMode();

    /// Reads the mode and its values from the session.
    void mDiscernQuestModeType();
    /// Takes over how a resumed wave stood. True when a limit battle's boss has appeared.
    bool mSetupResumeDataByQuestModeType();

    kQuestModeType mQuestModeType = kQuestModeType::Normal;
    bool is(kQuestModeType type) const { return mQuestModeType == type; }
    bool hasWalls() const { return is(kQuestModeType::LimitBattle) || is(kQuestModeType::SoulPoker); }

    // How the modes with walls stand.
    int32_t enemyCount = 0;      ///< enemies still to come
    int32_t bossPlace = 0;       ///< the enemy count at which it enters
    int32_t mediumBossPlace = 0; ///< 0: there is none
    std::map<int32_t, int32_t> fixedEnemyIds;
    std::map<int32_t, int32_t> wallTypeRates;
    int32_t repopAppearCount = 0; ///< enemies that a plural wall calls
    int32_t wallNum = 0;
    bool bossAppeared = false;
    bool bossBeaten = false; ///< the walls call nobody any more
    bool countDownShown = false;
    std::list<ReinforceWallData> walls;
    std::list<kWallType> wallRepopQueue; ///< the wall's type for each enemy that has been called

    // Reinforcements.
    bool firstFillDone = false;
    bool wentToReserve = false;       ///< an own unit has just left the field
    int64_t doubleStandbyCardId = -1; ///< the unit that is rewarded when it comes back

    // --- What the flow asks

    bool mNeedsRefreshOrderTableOnJudgeGameOverByQuestModeType() const { return !hasWalls(); }
    bool mNeedsForceNextTurnOnTurnEndByQuestModeType() const;
    bool mHasWallEnemyStockByQuestModeType() const { return hasWalls() && !wallRepopQueue.empty(); }
    bool mNeedsCountDownEffectByQuestModeType() const { return hasWalls(); }
    bool mNeedsInsertEnemyOrderOnBattleEndByQuestModeType() const;
    bool mShouldExterminateWhenBossDeadByQuestModeType() const { return is(kQuestModeType::LimitBattle); }
    bool mNeedsCheckOverlapInsertTableByQuestModeType() const { return hasWalls(); }
    bool mNeedsSaveOnInsertEnemyOrderByQuestModeType() const { return hasWalls(); }
    bool mNeedsReinforcementEnemyInfoByQuestModeType() const { return !hasWalls(); }
    bool mNeedsRepopOnTurnStartByQuestModeType() const { return !hasWalls(); }
    bool mForceUseBossBgmByQuestModeType() const { return is(kQuestModeType::LimitBattle); }
    bool mNeedsUpdateActionCountByQuestModeType() const { return is(kQuestModeType::LimitBattle); }
    bool mIsRepopEffectFallOnlyByQuestModeType() const { return !hasWalls(); }
    bool mIsRepopWallBattleByQuestModeType() const { return hasWalls(); }
    bool mNeedsCallButtonByQuestModeType() const;
    bool mNeedsRepopCountLightEffectByQuestModeType() const { return !is(kQuestModeType::SoulPoker); }
    bool mNeedsEndEffectSkipButtonByQuestModeType() const;
    bool mNeedsForceRepopOnBattleEndByQuestModeType() const;
    int mGetMaxRepopCountByQuestModeType() const;
    int mGetEnemyStockCountByQuestModeType() const;
    bool mShowEnemyStockCountByQuestModeType(int stock) const;

    void mDidTouchTopCenterAreaByQuestModeType();
    void mShowChipRewardsByQuestModeType();
    void mSaveActiveUnitOnBattleEndByQuestModeType(ZynBattleData* actor);
    void mSaveSoulPokerInfo();

    // --- What is shown (QuestMode_view.cpp)

    /// The counters in the top bar.
    void init_ReinforceLayout();
    /// A special mode's opening, in the first wave. The seconds that it takes.
    float mShowBattleStartEffectByQuestModeType(float delay);
    void mShowBossMessageByQuestModeType(const engine::Ref<engine::Node>& label);
    /// Points at the menu when the poker may be ended there; once until the menu has been closed.
    void mAddMenuButtonEffectIfNeeded();
    void mRemoveMenuButtonEffect();
    bool menuHintDone = false;
    void mShowEndEffectSkipButtonIfNeeded();
    void removeEndEffectSkipButton();

    // --- Reinforcements (QuestMode_reinforcements.cpp)

    /// Brings the side's next units onto the field; `instant` is one enemy that a skill calls. True when any
    /// came.
    bool mSetRepopEvent(kBattleSideId side, bool instant);
    void mCallBackSkillRepop();
    /// How many enemies a skill may still call.
    int mGetSkillRepopRemain() const;
    /// A boss drops in, after its cut-in unless `fallOnly`.
    void mRepopBossEffect(ZynBattleData& boss, bool fallOnly);

    // --- Walls and counts (QuestMode_walls.cpp)

    void mReinforceWallsInit();
    /// Whether a body at this place, in metres, has hit a wall; the wall calls its enemies and moves.
    bool mCheckLimitBattleWallCollision(engine::Point position);
    void mCheckLimitBattleReinforceWallVisible();
    void mPrepareForceWallRepop();
    /// Shows the actions that are left, once an action; true when it does.
    bool mChecklimitBattleCountDownEffect();
    void mUpdateSoulPokerWaitCountIfNeeded();
    bool mIsSoulPokerWallAlive() const;
    void mAddRepopZeroEffectIfNeeded();

private:
    bool wallsStand() const;
    void callEnemies(kWallType type);
    /// Moves it to a place where no wall is.
    void mReinforceWallsShuffleCreate(ReinforceWallData& wall);
    void mReinforceWallsSave() const;
    void mDidTapEndEffectSkip();
    void beginSoulPoker(const StageMapSoulPokerInfo& poker);
    void beginLimitBattle(const DungeonData::QuestInfo& quest);

    Battle& battle_;
};

} // namespace Zyn
