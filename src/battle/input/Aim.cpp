// Picking a unit and pulling its coin.

#include "battle/input/Aim.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Order.h"
#include "battle/flow/Units.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/Turn.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Messages.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/director/director.h"
#include "engine/director/view.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Zyn {
namespace {

/// A drag begins only this near to the coin.
constexpr float kDragStartRadius = 70;
constexpr int kDialLevels = 4;
/// The length that a pull to the edge of the screen counts at least.
constexpr float kRoomForPull = 70;
/// For a coin this near to the border the field draws back.
constexpr float kCameraMargin = 70;
constexpr float kCameraTopMargin = 90;
constexpr float kDrawnBackScale = 0.9f;

constexpr std::initializer_list<kBattleState> kStatesWithoutPickMark = {
    kBattleState::Paralysed,  kBattleState::Stunned,    kBattleState::CannotAct, kBattleState::Petrified,
    kBattleState::Frozen,     kBattleState::Brittle,    kBattleState::Buried,    kBattleState::Paralysed2,
    kBattleState::Paralysed3, kBattleState::Paralysed4, kBattleState::CannotAct2};

/// A unit that isn't launched stays where it was picked.
void putBack(ZynBattleData& picked)
{
    picked.node().setPosition(picked.battle().move.pickPosition);
    picked.body().stop();
}

} // namespace

// --- Picking

void Aim::setCandidate(ZynBattleData& unit)
{
    battle_.action.mOperateBody = &unit;
    battle_.move.pickPosition = unit.position();
}

void Aim::mSetOperateCharacter(ZynBattleData& unit)
{
    if (ZynBattleData* before = battle_.action.mOperateBody) before->view.mUpdateOperateIcon(false, false);
    setCandidate(unit);
    unit.view.mUpdateOperateIcon(false, true);
    setActor(unit);
    prePlayerTurn(unit);
}

void Aim::prePlayerTurn(ZynBattleData& unit)
{
    Stage& stage = battle_.stage;
    stage.dialBase().setPosition(mGetDialControlBasePosition());
    stage.arrow().setScale(0);
    mClearDialEffect();
    showDial(unit);

    if (!mWaitTurnSkillProcess(unit) && unit.motion.isSkillMoveDisabled())
        battle_.flow.mSuspensionCharacter(unit);
    arrowsMustTurn_ = true;
}

void Aim::showDial(const ZynBattleData& unit)
{
    battle_.stage.dialBase().setVisible(true);
    if (unit.isActiveState(kBattleState::SecondArrow)) battle_.stage.secondArrow().setVisible(true);
    mSetArrow();
}

void Aim::mSetAutoOperateCharacter()
{
    ZynBattleData* first = battle_.field.all().find([](const ZynBattleData& unit) {
        return isValidActiveCharacter(unit) && unit.getSide() == kBattleSideId::Own &&
               !unit.mAutoOperateDone && !unit.states.hasAny(kStatesThatSkipTurn) &&
               !unit.motion.isSkillMoveDisabled();
    });
    if (first) mSetOperateCharacter(*first);
}

void Aim::mChangeOperateCharacter(ZynBattleData& unit)
{
    if (ZynBattleData* before = battle_.action.mOperateBody) {
        putBack(*before);
        before->node().setZ(gGetPieceZ(battle_.move.pickPosition.y));
    }
    battle_.action.aiming = false;
    mClearDialEffect();
    hideArrow();
    battle_.stage.zoomTo(1, Stage::kRestPosition);
    mSetOperateCharacter(unit);
}

Point Aim::mGetDialControlBasePosition() const
{
    return battle_.move.pickPosition;
}

bool Aim::mayLaunch(const ZynBattleData& unit) const
{
    const bool actorIsFixed = battle_.action.isExtraOperation() || !battle_.order.isFreeChoice();
    return unit.skills.mIsActionContinuity() && unit.motion.isOperate() && lessonAllows(unit) &&
           (!actorIsFixed || &unit == battle_.actor());
}

void Aim::mSetOperateIconVisible(bool shown, bool animatesOrder)
{
    const ZynBattleData* actor = battle_.actor();
    const bool actorIsFixed = actor && (battle_.action.isExtraOperation() ||
                                        (battle_.action.mOperateBody && actor->skills.onStandbySkill()));
    for (ZynBattleData& unit : battle_.field.all()) {
        if (!isValidActiveCharacter(unit) || unit.getSide() != kBattleSideId::Own) continue;
        const bool blocked = (actorIsFixed && &unit != actor) || !lessonAllows(unit);
        const bool canMove = !unit.states.hasAny(kStatesWithoutPickMark) && !isActiveStateNotMove(unit) &&
                             !unit.motion.isSkillMoveDisabled();
        unit.view.mUpdateOperateIcon(false, shown && canMove && !blocked, blocked);
    }
    battle_.orderBar.mUpdateOrderCondition(animatesOrder);
}

// --- Where the finger is

/// The pull doesn't follow the field when that draws back.
Point Aim::dialOnScreen() const
{
    return battle_.move.pickPosition + Stage::kRestPosition;
}

/// Near an edge of the screen a finger lacks room. What is missing is added to a pull that leads there:
/// little at first, and all of it at the edge.
Point Aim::withRoom(const Touch& finger) const
{
    const Point dial = dialOnScreen(), pull = finger.location() - dial;
    const bool rests = distance(finger.start(), finger.location()) < kSlip;
    if (rests || pull == Point()) return finger.location();

    const float toSide = pull.x < 0 ? dial.x : View::kDesign.width - dial.x;
    const float toEnd = pull.y < 0 ? dial.y : View::kDesign.height - dial.y;
    const float gone = std::max(std::abs(pull.x) / toSide, std::abs(pull.y) / toEnd); // 1 at the edge
    const float room = pull.length() / gone;
    const float missing = std::max(kRoomForPull - room, 0.0f);
    return finger.location() + pull * (std::min(gone, 1 / gone) * missing / room);
}

b2Vec2 Aim::getVelocity(Point touch) const
{
    return gGetSimpleVelocity(touch, dialOnScreen());
}

float Aim::getDistance(Point touch) const
{
    return gGetSimpleDistance(touch, dialOnScreen());
}

Point Aim::alongFlight(Point touch) const
{
    // Along an axis the sine leaves a trace in the other component, by which nothing must be divided.
    constexpr float kTrace = 0.001f;
    const b2Vec2 velocity = getVelocity(touch);
    const Point drag = touch - dialOnScreen();
    if (std::abs(velocity.x) < kTrace) return {0, drag.y};
    if (std::abs(velocity.y) < kTrace) return {drag.x, 0};

    const float byX = drag.x / velocity.x;
    const float byY = drag.y / velocity.y;
    return byX < byY ? Point{drag.x, byX * velocity.y} : Point{byY * velocity.x, drag.y};
}

float Aim::mGetOperateMoveRate(float distance)
{
    return globals().mMoveTest ? std::min(distance, kLongestPull) / kLongestPull : 1;
}

int64_t Aim::now() const
{
    return 1 + static_cast<int64_t>(Director::get().frame()) * 1000 / 60;
}

// --- Pulling

void Aim::startDrag(Point touch)
{
    ActionMoment& action = battle_.action;
    if (!action.mOperateBody) return;

    const bool mayChange = battle_.order.isFreeChoice() && !action.mOperateBody->skills.onStandbySkill() &&
                           !action.isExtraOperation();
    ZynBattleData* touched = ownUnitUnder(touch);
    if (mayChange && touched && touched != action.mOperateBody && mayLaunch(*touched))
        mChangeOperateCharacter(*touched);

    const float distance = getDistance(touch);
    if (!action.mOperateBody || distance > kDragStartRadius) return;
    if (touched && touched != action.mOperateBody && distance > kPickRadius) return; // another is meant

    ZynBattleData& unit = *action.mOperateBody;
    wanted_ = prepared_ = previous_ = getVelocity(touch);
    battle_.move.restartFrames();
    dragFrames_ = 0;
    action.aiming = true;
    unit.body().setVelocity(prepared_); // the world rests meanwhile
    beganPulled_ = distance >= gGetPullStartMoveDistance();
    hasPulled_ = false;

    showDial(unit);
    mMoveArrow(unit, touch);
    arrowsMustTurn_ = true;

    unit.view.setCharBustup(1, false);
    battle_.orderBar.mSetOrderCharacterMask(unit);
    mClearAbilityName(battle_);
    mSetAbilityName(unit);
    mSetOperateIconVisible(false, false);
    battle_.stage.mainLayer().removeChild(Stage::kOneMoreTag);
}

void Aim::drag(ZynBattleData& unit, const Touch& finger)
{
    const Point touch = withRoom(finger);
    wanted_ = getVelocity(touch);
    mMoveArrow(unit, touch);
    if (pull_ >= gGetPullStartMoveDistance()) drawBack();
    const float way = distance(finger.start(), finger.location());
    if (way >= kSlip && std::max(way, pull_) >= gGetPullStartMoveDistance()) hasPulled_ = true;
    mSetDialEffect(
        unit, std::min(toInteger<int>(getDistance(touch) * kDialLevels / kLongestPull), kDialLevels - 1));

    if (wanted_ != prepared_ || !beganPulled_) prepare(unit);
}

void Aim::prepare(ZynBattleData& unit)
{
    if (wasJustPrepared()) return;
    previous_ = std::exchange(prepared_, wanted_);
    battle_.move.restartFrames();
    arrowsMustTurn_ = true;
    unit.body().setVelocity(prepared_);
    coinAtRefresh_ = unit.position();
}

bool Aim::wasJustPrepared() const
{
    return battle_.move.mStepFrame <= 1;
}

/// Near the border the field draws back around the coin, so that from there everything keeps its direction.
void Aim::drawBack()
{
    const Point dial = battle_.move.pickPosition;
    const bool hasRoom = dial.x >= kCameraMargin && dial.x <= kFieldSize.width - kCameraMargin &&
                         dial.y >= kCameraMargin && dial.y <= kFieldSize.height - kCameraTopMargin;
    if (hasRoom) return;
    battle_.stage.zoomTo(kDrawnBackScale,
                         Stage::kRestPosition + (dial - View::kCentre) * (1 - kDrawnBackScale));
}

void Aim::update(ZynBattleData& picked)
{
    Stage& stage = battle_.stage;
    if (!battle_.isAiming()) { // a skill can have moved it since it was picked
        battle_.move.pickPosition = picked.position();
        stage.dialBase().setPosition(mGetDialControlBasePosition());
    }
    const Point onDial = picked.position() - stage.dialBase().position() + centreOf(stage.dialBase());
    stage.ripples.update(onDial, picked.skills.onStandbySkill());
    mMoveArrowEffect(picked);

    picked.view.updateAttackArea();
    mUpdateLongTouched(picked);
    picked.view.updateLongTouchedEffect(mCheckLongTouched());
    mUpdateArrowPullRateAboveTimeStep(picked);
    mUpdateFullScreenEffect(picked);
    mUpdateMedalSize(picked);
    if (battle_.isAiming()) simulateCopyWorld(picked);
}

void Aim::simulateCopyWorld(ZynBattleData& picked)
{
    if (wanted_ != prepared_) prepare(picked);
    if (std::exchange(arrowsMustTurn_, false)) {
        battle_.stage.mInitResultLayer();
        turnArrows(picked);
    }
    battle_.move.countFrame();
    ++dragFrames_;
}

void Aim::mUpdateVelocity()
{
    ZynBattleData* actor = battle_.actor();
    if (!touchDown_ || !actor || actor->isDead() || !actor->isActiveState(kBattleState::FollowsFinger))
        return;
    const Point finger{rawTouch_.x, rawTouch_.y - battle_.stage.mainLayer().position().y};
    actor->motion.attractActiveVelocity(finger,
                                        static_cast<float>(actor->states.power(kBattleState::FollowsFinger)));
}

// --- Letting go without a launch

void Aim::mCancelOperate()
{
    ZynBattleData* picked = battle_.action.mOperateBody;
    mClearAbilityName(battle_);
    battle_.action.aiming = false;
    mClearDialEffect();
    battle_.stage.dialBase().setVisible(false);
    pullRate_ = 0;
    forgetHolding();
    if (picked) {
        putBack(*picked);
        picked->view.removeLongTouchedEffect();
    }
    mSetOperateIconVisible(battle_.order.isFreeChoice(), true);
    // Who was let go may still be launched. A command that stands by has marks of its own.
    if (picked)
        picked->view.mUpdateOperateIcon(false, mayLaunch(*picked) && !picked->skills.onStandbySkill());
}

void Aim::mEndOperate()
{
    hideArrow();
    battle_.stage.zoomTo(1, Stage::kRestPosition);
    dragFrames_ = 0;
    battle_.orderBar.mRemoveOrderCharacterMask();
    battle_.orderBar.mUpdateOrderCondition(battle_.action.mOperateBody != nullptr);
    if (ZynBattleData* actor = battle_.actor()) actor->view.removeCharBustup();
}

void Aim::mInitOperate()
{
    mCancelOperate();
    mEndOperate();
}

void Aim::forgetHolding()
{
    pullAboveSince_.clear();
    pullAboveSteps_.clear();
    longTouches_ = {};
}

} // namespace Zyn
