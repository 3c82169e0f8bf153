#pragma once

#include "battle/view/OrderBar.h"
#include "engine/input/touch.h"

#include <array>
#include <box2d/b2_math.h>
#include <map>

enum class kActionType : int;

namespace Zyn {

class CharacterSkillInfo;

/// The player's finger. A unit is picked, its coin is pulled back like the stone of a sling, and it flies
/// when the finger lets go; a tap on the flying unit asks for its skill or its smash.
///
/// `Aim_touches.cpp` says what a touch means in each step, `Aim.cpp` picks and pulls, `Aim_arrow.cpp` shows
/// the pull, `Aim_launch.cpp` lets go, `Aim_taps.cpp` answers taps during the move, `Aim_longTouch.cpp` a
/// finger that rests. Touches are points of the screen; the dial and the coins lie on the field.
class Aim {
public:
    explicit Aim(Battle& battle) : battle_(battle) {}

    void touchesBegan(const engine::Touches& touches);
    void touchesMoved(const engine::Touches& touches);
    void touchesEnded(const engine::Touches& touches);
    void touchesCancelled();
    void keyBackClicked();
    bool isTouchDown() const { return touchDown_; }
    void forgetTouch() { touchDown_ = false; }

    // --- Picking

    void mSetOperateCharacter(ZynBattleData& unit);
    /// Picks the first own unit that isn't held back.
    void mSetAutoOperateCharacter();
    void mChangeOperateCharacter(ZynBattleData& unit);
    /// Makes it the picked unit, and does no more.
    void setCandidate(ZynBattleData& unit);
    engine::Point mGetDialControlBasePosition() const;
    /// Marks the units that can be picked, or takes the marks away.
    void mSetOperateIconVisible(bool shown, bool animatesOrder);

    // --- Pulling

    /// A frame in which a unit is picked.
    void update(float seconds);
    /// 0 to 100.
    int pullRate() const { return pullRate_; }
    /// For how many steps the pull has been above the rate that skills of this kind ask for.
    float getArrowPullRateAboveTimeStep(kActionType kind) const;
    /// Shows the ring of the smash's reach around the picked unit.
    void mSetArrow();
    /// Puts the coin back.
    void mCancelOperate();
    /// Takes arrow, portrait and zoom away.
    void mEndOperate();
    void mInitOperate();

    // --- The move

    /// Launches the picked unit. The player's drag is in `prepared_`; an automatic move brings its own
    /// velocity.
    void mStartMove(float rate, b2Vec2 velocity);
    static float mGetOperateMoveRate(float distance);
    /// Draws the actor towards the finger, if a state says so.
    void mUpdateVelocity();

    // --- A finger that rests

    bool mCheckLongTouched() const;
    /// Milliseconds for which the finger has rested, for the unit's n-th long-touch skill.
    int64_t mGetLongTouchedTime(size_t slot) const;
    void mUpdateLongTouchedTargetSelect(ZynBattleData& user);

    /// The unit whose information window is open, or is to be opened.
    ZynBattleData* shownUnit = nullptr;

private:
    /// What a finger means at one moment of a drag.
    struct Pull {
        engine::Point touch;
        b2Vec2 velocity{0, 0};
    };
    struct LongTouch {
        int64_t start = 0; // 0 before it began
        int64_t held = 0;
    };

    // Aim_touches.cpp
    void touchBeganInStep(engine::Point touch);
    bool skipsCutin();
    void touchBeganOnField(engine::Point touch);
    bool touchesOrderBar(engine::Point touch);
    void pickAt(engine::Point touch);
    void touchWhilePicked(engine::Point touch);
    bool tutorialTakes(engine::Point touch);
    bool mCheckTouch(engine::Point touch);
    bool mTouchedReinforcementEnemyInfo();
    bool letsTouchEnd();
    void touchEndedAt(engine::Point touch);
    void openInfoAt(engine::Point touch);
    void touchEndedOnInfo(engine::Point touch);
    void cancelDrag();

    // Aim.cpp
    void prePlayerTurn(ZynBattleData& unit);
    void startDrag(engine::Point touch);
    void drag(engine::Point touch);
    void nudgeCamera();
    void simulateCopyWorld();
    engine::Point calcBasePoint(engine::Point onField) const;
    engine::Point dialOnScreen() const;
    b2Vec2 getVelocity(engine::Point touch) const;
    float getDistance(engine::Point touch) const;
    /// The drag, as far as it lies on the line of the flight.
    engine::Point alongFlight(engine::Point touch, b2Vec2 velocity) const;

    // Aim_arrow.cpp
    void mMoveArrow(engine::Point touch);
    void turnArrows();
    void hideArrow();
    void mMoveArrowEffect(ZynBattleData& unit);
    void mSetDialEffect(ZynBattleData& unit, int level);
    void mSetDialEffect(ZynBattleData& unit, CharacterSkillInfo& skill);
    void mClearDialEffect();
    void mUpdateArrowPullRateAboveTime(ZynBattleData& unit);
    void mUpdateArrowPullRateAboveTimeStep(ZynBattleData& unit);
    void mUpdateMedalSize(ZynBattleData& unit);
    void mUpdateMedalSizePullRate(ZynBattleData& picked, ZynBattleData& unit, CharacterSkillInfo& skill);
    void mUpdateFullScreenEffect(ZynBattleData& unit);

    // Aim_launch.cpp
    void release(engine::Point touch);
    void launch(ZynBattleData& unit, float distance);

    // Aim_taps.cpp
    void tapDuringMove(engine::Point touch);

    // Aim_longTouch.cpp
    void mUpdateLongTouched(ZynBattleData& unit);
    void chooseTargetAt(engine::Point touch);

    /// The time that has passed in frames of the battle, as milliseconds; above 0.
    int64_t now() const;

    Battle& battle_;
    bool touchDown_ = false;
    engine::Point rawTouch_;
    Pull prepared_;
    Pull previous_;
    engine::Point coinAtRefresh_; // where the coin lay when `prepared_` was last renewed
    int dragFrames_ = 0;
    bool beganPulled_ = false; // the finger came down far enough from the coin to launch it
    bool arrowsMustTurn_ = false;
    int pullRate_ = 0;
    bool pullOverIsBlue_ = false;
    std::map<kActionType, int64_t> pullAboveSince_;
    std::map<kActionType, float> pullAboveSteps_;
    std::vector<engine::Weak<engine::Node>> dialEffects_;
    std::array<LongTouch, 5> longTouches_{};
    LongTouch targetTouch_;
    std::optional<OrderViewData> infoTarget_; // the portrait or enemy on which the finger came down
};

/// Whether a tap on the flying unit would fire its command skill now.
bool mIsActiveSkillAction_MoveTap(ZynBattleData& unit);
/// The skills of gadgets that fire at a launch.
void mSetMoveStartEtcSkillGadget(Battle& battle);
/// Counts down the states that wear off with anybody's launch.
void mDecStateStartMoveAny(Battle& battle);

} // namespace Zyn
