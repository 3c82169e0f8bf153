#pragma once

#include "battle/input/Pull.h"
#include "battle/kinds/ActionType.h"
#include "battle/view/OrderBar.h"
#include "engine/input/touch.h"

#include <array>
#include <map>

namespace Zyn {

class CharacterSkillInfo;

/// The player's finger. A unit is picked, its coin is pulled back, and it flies when the finger lets go; a
/// tap on the flying unit asks for its skill or its smash.
///
/// `Pull` says what a finger on a coin means, `Aim_touches.cpp` what a touch means in each step. `Aim.cpp`
/// picks and pulls, `Aim_arrow.cpp` shows the pull, `Aim_launch.cpp` lets go, `Aim_taps.cpp` answers taps
/// during the move, `Aim_longTouch.cpp` a finger that rests. Touches are points of the screen; the dial and
/// the coins lie on the field.
class Aim {
public:
    explicit Aim(Battle& battle) : battle_(battle) {}

    void touchesBegan(const engine::Touches& touches);
    void touchesMoved(const engine::Touches& touches);
    void touchesEnded(const engine::Touches& touches);
    void touchesCancelled();
    void keyBackClicked();
    bool isTouchDown() const { return touchDown_; }
    /// Whether a finger would get hold of a coin there now.
    bool mayPullFrom(engine::Point touch) const;

    // --- Picking

    void mSetOperateCharacter(ZynBattleData& unit);
    /// Picks the first own unit that isn't held back.
    void mSetAutoOperateCharacter();
    void mChangeOperateCharacter(ZynBattleData& unit);
    /// Makes it the picked unit, with the dial around it, and does no more.
    void setCandidate(ZynBattleData& unit);
    /// Where the picked coin lay on the field: the centre of the pull.
    engine::Point mGetDialControlBasePosition() const;
    /// Whether a finger on the unit would get hold of it, once it is the player's turn.
    bool mayLaunch(const ZynBattleData& unit) const;
    /// Marks the units that can be picked, or takes the marks away.
    void mSetOperateIconVisible(bool shown, bool animatesOrder);

    // --- Pulling

    /// A frame in which a unit is picked.
    void update(ZynBattleData& picked);
    /// 0 to 100; the last launch's until somebody is pulled again.
    int pullRate() const;
    /// Since when the pull has been above the rate that skills of this kind ask for; 0 when it isn't.
    int64_t getArrowPullRateAboveTime(kActionType kind) const;
    /// For how many steps it has been.
    float getArrowPullRateAboveTimeStep(kActionType kind) const;
    /// Shows the ring of the smash's reach around the picked unit.
    void mSetArrow();
    /// Puts the coin back.
    void mCancelOperate();
    /// Takes arrow, portrait and zoom away.
    void mEndOperate();
    void mInitOperate();

    // --- The move

    /// Launches the picked unit from where its coin lies, and pays for the skill that stands by.
    void mStartMove(ZynBattleData& unit, float rate, b2Vec2 velocity);
    static float mGetOperateMoveRate(float pull);
    /// Draws the actor towards the finger, if a state says so.
    void mUpdateVelocity();

    // --- A finger that rests

    bool mCheckLongTouched() const;
    /// Milliseconds for which the finger has rested, for the unit's n-th long-touch skill.
    int64_t mGetLongTouchedTime(size_t slot) const;
    void mUpdateLongTouchedTargetSelect(ZynBattleData& user);

    /// Forgets for how long the finger has pulled or rested.
    void forgetHolding();

private:
    struct LongTouch {
        int64_t start = 0; // 0 before it began
        int64_t held = 0;
    };

    // Aim_touches.cpp. Those that answer say whether they have used the touch.
    void touchBeganInStep(engine::Point touch);
    bool touchesOrderBar(engine::Point touch);
    bool touchesEnemy(engine::Point touch);
    bool lessonTakes(engine::Point touch);
    /// Where coins lie on each other, one that may be launched.
    ZynBattleData* ownUnitUnder(engine::Point touch) const;
    void pickAt(engine::Point touch);
    void touchWhilePicked(engine::Point touch);
    bool cancelsDrag();
    void closeRoundInfo();
    void skipIntro();
    void touchEndedAt(engine::Point touch);
    bool isMeantForMenu(engine::Point tap) const;
    bool isUnder(const OrderViewData& target, engine::Point touch) const;
    void openInfoAt(engine::Point touch);
    void touchEndedOnInfo(engine::Point touch);

    // Aim.cpp
    void prePlayerTurn(ZynBattleData& unit);
    void showDial(const ZynBattleData& unit);
    void startDrag(engine::Point touch);
    void drag(ZynBattleData& unit, engine::Point touch);
    void moveFieldAside();
    engine::Point dialOnScreen() const;

    // Aim_arrow.cpp
    void mMoveArrow(ZynBattleData& unit);
    void turnArrows(const ZynBattleData& unit);
    void hideArrow();
    void mSetDialEffect(ZynBattleData& unit, int level);
    void mSetDialEffect(ZynBattleData& unit, const CharacterSkillInfo& skill);
    void mClearDialEffect();
    /// The pull rate from which the skill lights the arrow up; nothing when it has no say.
    std::optional<int> overPullThreshold(const CharacterSkillInfo& skill) const;
    void mMoveArrowEffect(ZynBattleData& unit);
    void showOverPull(ZynBattleData& unit);
    void mUpdateArrowPullRateAboveTime(const ZynBattleData& unit);
    void mUpdateArrowPullRateAboveTimeStep(const ZynBattleData& unit);
    float mCalcArrowPullRateAboveElapsedTimeStep(const CharacterSkillInfo& skill, int64_t since) const;
    void mUpdateMedalSize(ZynBattleData& picked);
    void mUpdateMedalSizePullRate(ZynBattleData& picked, ZynBattleData& unit, CharacterSkillInfo& skill);
    void mUpdateFullScreenEffect(ZynBattleData& unit);

    // Aim_launch.cpp
    void release(ZynBattleData& unit);

    // Aim_taps.cpp
    void tapDuringMove(engine::Point touch);

    // Aim_longTouch.cpp
    void goOnHolding(LongTouch& touch) const;
    void mUpdateLongTouched(ZynBattleData& unit);
    void mCheckLongTouchedSkill(ZynBattleData& unit);
    void chooseTargetAt(engine::Point touch);

    /// The time that has passed in frames of the battle, as milliseconds; above 0.
    int64_t now() const;

    Battle& battle_;
    bool touchDown_ = false;
    engine::Point rawTouch_;
    Pull pull_; // the last, until the next begins or it is given up
    bool pullOverIsBlue_ = false;
    bool windowIsClosing_ = false; // the finger came down beside an information window
    std::map<kActionType, int64_t> pullAboveSince_;
    std::map<kActionType, float> pullAboveSteps_;
    std::vector<engine::Weak<engine::Node>> dialEffects_;
    std::array<LongTouch, 5> longTouches_{};
    LongTouch targetTouch_;
    std::optional<OrderViewData> infoTarget_; // the portrait or enemy on which the finger came down
};

/// These play while the finger is down, and don't take it away.
inline constexpr kActionType kSkillsOfHeldFinger[] = {
    kActionType::LongTouch, kActionType::LongTouchForGauge, kActionType::LongTouchTargetStoring,
    kActionType::LongTouchTarget, kActionType::LongTouchForHp};

/// Whether the skill runs, or could be started.
bool isReady(const CharacterSkillInfo& skill);
/// Whether the unit flies the way the finger went.
bool isConfused(const ZynBattleData& unit);
/// The skill points that the unit pays for the skill.
int costFor(const ZynBattleData& unit, const CharacterSkillInfo& skill);
/// Once for the command that stands by: with skill points, or with the state that pays instead.
void payForStandbySkill(ZynBattleData& unit);
/// Counts down the states that wear off with the unit's own launch, and those that do with anybody's.
void mDecStatesAtLaunch(ZynBattleData& launched);
/// Its own, those of all others, the gadgets', and its own that come last.
void fireMoveStartSkills(ZynBattleData& launched);

/// Whether a tap on the flying unit would fire its command skill now.
bool mIsActiveSkillAction_MoveTap(const ZynBattleData& unit);
/// The command skill has found nobody, and the move's tap is spent.
void showSkillMiss(ZynBattleData& unit);

} // namespace Zyn
