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

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Zyn {
namespace {

/// A drag begins only this near to the coin.
constexpr float kDragStartRadius = 70;
constexpr int kDialLevels = 4;
/// A coin nearer to the border than this has no room for a whole pull.
constexpr float kCameraMargin = 70;
constexpr float kCameraTopMargin = 90;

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
    battle_.stage.dialBase().setPosition(mGetDialControlBasePosition());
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
    battle_.stage.arrow().setScale(0);
    mClearDialEffect();
    showDial(unit);

    if (!mWaitTurnSkillProcess(unit) && unit.motion.isHeldBySkill()) battle_.flow.mSuspensionCharacter(unit);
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
    // Where only one can go, no lesson may wait for another.
    return battle_.order.mayGo(unit) && (!battle_.order.isFreeChoice() || lessonAllows(unit));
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

// --- Pulling

Point Aim::dialOnScreen() const
{
    return battle_.move.pickPosition + Stage::kRestPosition;
}

int Aim::pullRate() const
{
    return toInteger<int>(pull_.strength() * 100);
}

float Aim::mGetOperateMoveRate(float pull)
{
    return globals().mMoveTest ? std::min(pull, Pull::kReach) / Pull::kReach : 1;
}

int64_t Aim::now() const
{
    return 1 + static_cast<int64_t>(Director::get().frame()) * 1000 / 60;
}

void Aim::startDrag(Point touch)
{
    ActionMoment& action = battle_.action;
    if (!action.mOperateBody) return;

    const bool mayChange = battle_.order.isFreeChoice() && !action.mOperateBody->skills.onStandbySkill() &&
                           !action.isExtraOperation();
    ZynBattleData* touched = ownUnitUnder(touch);
    if (mayChange && touched && touched != action.mOperateBody && mayLaunch(*touched))
        mChangeOperateCharacter(*touched);

    const float distance = engine::distance(touch, dialOnScreen());
    if (!action.mOperateBody || distance > kDragStartRadius) return;
    if (touched && touched != action.mOperateBody && distance > kPickRadius) return; // another is meant

    ZynBattleData& unit = *action.mOperateBody;
    pull_ = Pull(dialOnScreen(), touch);
    battle_.move.restartFrames();
    action.aiming = true;

    battle_.stage.mInitResultLayer();
    showDial(unit);
    mMoveArrow(unit);

    unit.view.setCharBustup(1, false);
    battle_.orderBar.mSetOrderCharacterMask(unit);
    mClearAbilityName(battle_);
    mSetAbilityName(unit);
    mSetOperateIconVisible(false, false);
    battle_.stage.mainLayer().removeChild(Stage::kOneMoreTag);
}

void Aim::drag(ZynBattleData& unit, Point touch)
{
    pull_.follow(touch);
    mMoveArrow(unit);
    mSetDialEffect(unit,
                   std::min(toInteger<int>(pull_.length() * kDialLevels / Pull::kReach), kDialLevels - 1));
    moveFieldAside();
}

/// For a pull that leads out over the border near by. The field stays there until the finger lifts.
void Aim::moveFieldAside()
{
    constexpr float kScale = 0.9f;
    constexpr float kOut = 0.5f; // the cosine of the angle between the pull and the way out
    const Point dial = battle_.move.pickPosition, pull = pull_.offset();
    const Point roomy{std::clamp(dial.x, kCameraMargin, kFieldSize.width - kCameraMargin),
                      std::clamp(dial.y, kCameraMargin, kFieldSize.height - kCameraTopMargin)};
    const Point inward = roomy - dial;
    const float out = -(pull.x * inward.x + pull.y * inward.y);
    if (!pull_.showsArrow() || out <= pull.length() * inward.length() * kOut) return;

    battle_.stage.zoomTo(kScale, Stage::kRestPosition + inward - (kFieldCenter - dial) * (1 - kScale));
    pull_.seeCoinAt(Stage::kRestPosition + roomy);
}

void Aim::update(ZynBattleData& picked)
{
    Stage& stage = battle_.stage;
    if (!battle_.isAiming()) setCandidate(picked); // a skill can have moved it since it was picked
    const Point onDial = picked.position() - stage.dialBase().position() + centreOf(stage.dialBase());
    stage.ripples.update(onDial, picked.skills.onStandbySkill());
    mMoveArrowEffect(picked);

    picked.view.updateAttackArea();
    mUpdateLongTouched(picked);
    picked.view.updateLongTouchedEffect(mCheckLongTouched());
    mUpdateArrowPullRateAboveTimeStep(picked);
    mUpdateFullScreenEffect(picked);
    mUpdateMedalSize(picked);
    if (!battle_.isAiming()) return;
    pull_.step();
    battle_.move.countFrame();
    picked.body().setVelocity(pull_.velocity()); // the world rests meanwhile
    turnArrows(picked);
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
    pull_ = {};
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
