// What a touch means in each step.

#include "battle/input/Aim.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/SkillGadgets.h"
#include "battle/field/Teleports.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Order.h"
#include "battle/flow/Units.h"
#include "battle/input/SkillButton.h"
#include "battle/menus/Menus.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/MoveTap.h"
#include "battle/triggers/Turn.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/BattleFlowMessage.h"
#include "battle/view/Hud.h"
#include "battle/view/Messages.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

using enum kBattleSideId;

constexpr float kTopBarHeight = 36;
constexpr float kMenuButtonWidth = 70;
constexpr int kFramesBeforeIntroSkip = 60;
constexpr int kIntroTailFrames = 20;
constexpr float kProfileSlideSeconds = 1 / 3.0f;

/// With one of these, a unit that another controls can only let its turn pass.
constexpr std::initializer_list<kBattleState> kStatesThatPinDown = {
    kBattleState::Paralysed, kBattleState::Buried, kBattleState::Paralysed2, kBattleState::Paralysed3,
    kBattleState::Paralysed4};

bool isOnTopBar(Point touch, float left, float right)
{
    return touch.y > View::kDesign.height - kTopBarHeight && touch.x > left && touch.x < right;
}

bool mIsTouchTopCenterArea(const Battle& battle, Point touch)
{
    return battle.mode.is(kQuestModeType::TimeAttack) ? isOnTopBar(touch, 90, 140)
                                                      : isOnTopBar(touch, 140, 190);
}

bool mIsTouchTopRightArea(Point touch)
{
    return isOnTopBar(touch, 240, View::kDesign.width);
}

/// Shows who comes next, if a unit's state can see that.
bool mTouchedReinforcementEnemyInfo(Battle& battle)
{
    if (isOfflineTutorial(globals().sTutorialMode) ||
        !battle.mode.mNeedsReinforcementEnemyInfoByQuestModeType())
        return false;
    const auto waits = [](const BattleUnitData& enemy) {
        return enemy.state && enemy.state->waiting && enemy.state->currentHp > 0;
    };
    if (!mSearchStateAllUnitInWorld(battle, kBattleState::ShowsReinforcements) ||
        std::ranges::none_of(BattleDeckData::sharedEnemyDeck().units, waits))
        return false;
    battle.flow.changeStep(kStepReinforceInfo);
    return true;
}

bool mDidTouchTopRightArea(Battle& battle)
{
    if (mTouchedReinforcementEnemyInfo(battle)) return true;
    battle.mode.mShowChipRewardsByQuestModeType();
    return battle.flow.isIn({kStepChipRewards});
}

bool isOnMenuButton(Point touch)
{
    return !isOfflineTutorial(globals().sTutorialMode) && touch.x < kMenuButtonWidth &&
           touch.y > View::kDesign.height - kTopBarHeight;
}

bool touchesMenuButton(Battle& battle, Point touch)
{
    if (!isOnMenuButton(touch)) return false;
    battle.menus.mShowMenu();
    return true;
}

/// True when the top bar has used the touch.
bool mCheckTouch(Battle& battle, Point touch)
{
    if (touchesMenuButton(battle, touch)) return true;
    if (!isOfflineTutorial(globals().sTutorialMode) && mIsTouchTopCenterArea(battle, touch)) {
        battle.mode.mDidTouchTopCenterAreaByQuestModeType();
        return true;
    }
    return mIsTouchTopRightArea(touch) && mDidTouchTopRightArea(battle);
}

void skipBossIntro(Battle& battle)
{
    if (auto* intro = battle.stage.mainLayer().child<GXSSPlayerKemo>(Stage::kBossIntroTag))
        intro->setFrameNo(std::max(intro->getFrameNo(), intro->getTotalFrame() - kIntroTailFrames));
}

/// Takes a skill's cut-in and name away, and lets the skill act that much earlier. False when there was only
/// a name: that must not cost the player a pull or a smash.
bool skipsCutin(Battle& battle)
{
    const bool hasPicture = battle.screen.child(Stage::kCutinTag) != nullptr;
    Node& message = battle.stage.flowMessage();
    int frames = 0;
    int framesPerSecond = 0;
    for (auto* shown : {battle.screen.child<GXSSPlayerKemo>(Stage::kCutinTag),
                        message.child<GXSSPlayerKemo>(BattleFlowMessage::kBandTag)}) {
        if (!shown) continue;
        frames = std::max(frames, shown->getTotalFrame() - shown->getFrameNo());
        framesPerSecond = shown->getFps();
        shown->remove();
    }
    for (int tag : Stage::kCutinTextTags)
        battle.screen.removeChild(tag);
    message.removeChild(BattleFlowMessage::kTextsTag);
    if (frames <= 0 || framesPerSecond <= 0) return false;

    const float skipped = static_cast<float>(frames) / static_cast<float>(framesPerSecond);
    for (PhaseShow* show :
         {static_cast<PhaseShow*>(&battle.queue.phase), static_cast<PhaseShow*>(&battle.queue.areaPhase)}) {
        show->mDecWaitTime(skipped);
        show->mDecEffectDelayTime(skipped);
    }
    battle.queue.phase.mDecVelocityWaitTime(skipped);
    battle.queue.phase.mDecOverlapEffectWaitTime(skipped);
    for (Node* child : battle.stage.mainLayer().children())
        if (auto* waiting = as<GXSSPlayerKemo>(child); waiting && child->tag() == kSelfRemovingTag)
            waiting->decDelayTime(skipped);
    callbackFunctionImmediately(battle);
    return hasPicture;
}

/// True when the unit has let its turn pass instead of being aimed.
bool passesPinnedDown(ZynBattleData& unit)
{
    const bool bound = isActiveStateNotMove(unit);
    if (!unit.isActiveState(kBattleState::ChangedSides) ||
        (!bound && !unit.states.hasAny(kStatesThatPinDown)))
        return false;

    if (bound || unit.isActiveState(kBattleState::Buried)) unit.view.mSetStopEffect(1);
    mSetStateChainSkillBeforeMove(unit);
    unit.states.mDecState(kCountType::BeforeMove);
    unit.battle().flow.letTurnPass(unit);
    return true;
}

void slideProfileOut(Battle& battle)
{
    if (Node* window = battle.menus.infoWindow)
        window->run(sequence({moveTo(kProfileSlideSeconds, {-View::kDesign.width, 0}), removeSelf()}));
    battle.queue.phase.mSetWaitTime(kProfileSlideSeconds);
    battle.flow.changeStep(battle.menus.stepBehindProfile);
}

} // namespace

// --- A finger comes down

void Aim::touchesBegan(const Touches& touches)
{
    if (touches.empty()) return;
    Flow& flow = battle_.flow;
    if (touches.size() > 1 || (touchDown_ && battle_.isAiming())) {
        if (flow.isIn({kStepWaitOperate, kStepOperate}) && cancelsDrag()) touchDown_ = false;
        return;
    }
    if (std::exchange(touchDown_, true)) return;

    const Point touch = rawTouch_ = touches.front()->location();
    switch (flow.getStep()) {
    case kStepBattleStart: skipBossIntro(battle_); break;
    case kStepTurnStart:
    case kStepWaitOperate:
    case kStepOperate:
    case kStepBattle:
    case kStepActionEnd:
    case kStepTurnEnd:
    case kStepContinueSkill:
    case kStepRepop:
    case kStepLifePointConfirm:
        if (skipsCutin(battle_)) return;
        break;
    case kStepLoseMenu: return;
    case kStepMenu: return battle_.menus.touchInMenu(touch);
    case kStepRoundInfoView:
    case kStepRoundInfoWait: return closeRoundInfo();
    case kStepConstraintList: return battle_.constraints.touchInConstraintList(touch);
    case kStepChipRewards: return battle_.hud.touchInRewardList(touch);
    default: break;
    }
    if (!battle_.stage.hasBlockingEffects()) touchBeganInStep(touch);
}

void Aim::touchBeganInStep(Point touch)
{
    Flow& flow = battle_.flow;
    switch (flow.getStep()) {
    case kStepBattle:
        tapDuringMove(touch);
        // A lesson that waits for a tap has had it, even if the unit could make nothing of it.
        battle_.move.tapUsed |= lessonWaitsForTap(battle_);
        return;
    case kStepProfileWindow: windowIsClosing_ = true; return;
    case kStepStartDialogue:
    case kStepFinishDialogue: return battle_.stage.dialogue.mSetToucheNextPlay();
    default: break;
    }
    if (battle_.queue.phase.mIsActive()) return;

    battle_.screen.removeChildren(Stage::kBossDefeatTag);
    switch (flow.getStep()) {
    case kStepActionEnd: return flow.hurryResult();
    case kStepWaitOperate:
        if (!touchesOrderBar(touch)) pickAt(touch);
        return;
    case kStepOperate:
        if (!touchesOrderBar(touch)) touchWhilePicked(touch);
        return;
    case kStepInfoWindow:
    case kStepReinforceInfo:
        if (touchesOrderBar(touch) || globals().sTutorialMode == kTutorialSoulChip) return;
        windowIsClosing_ |= touch.y >= battle_.menus.infoCloseLine;
        return;
    case kStepLongTouchTarget:
    case kStepSkillTarget:
        battle_.action.mTargetSelect.held = gGetBody(battle_.action.mTargetSelect.candidates, touch);
        return startDrag(touch);
    case kStepOrder:
    case kStepNextRound: return startDrag(touch);
    default: return;
    }
}

void Aim::closeRoundInfo()
{
    const kStep before = battle_.action.mOperateBody ? kStepOperate : kStepWaitOperate;
    battle_.hud.mCloseRoundInfo(battle_.flow.isIn({kStepRoundInfoWait}) ? kStepTurnStart : before);
}

bool Aim::touchesOrderBar(Point touch)
{
    if (touch.y < 0 || touch.y > kFieldBottom) return false;
    const OrderViewData icon = battle_.orderBar.mGetOrderCharacter(touch);
    if (globals().sTutorialMode == kTutorialSoulChip &&
        (!lessonPointsAtOrderBar(battle_) || battle_.flow.isIn({kStepInfoWindow}) || icon.slot != 0))
        return false;

    ZynBattleData* unit = icon.unit;
    if (unit && !battle_.menus.hasInfoWindow() && lessonAllows(*unit) && battle_.order.isFreeChoice() &&
        (battle_.action.isExtraOperation() ? unit == battle_.actor() : unit->motion.isOperate())) {
        ZynBattleData* before = battle_.action.mOperateBody;
        setCandidate(*unit);
        if (mToggleStandbySkill(*unit, true)) {
            mInitOperate();
            return true;
        }
        // Nothing was switched, so the unit isn't picked either.
        battle_.action.mOperateBody = nullptr;
        if (before) setCandidate(*before);
    }
    if (icon.member) infoTarget_ = icon;
    return icon.member != nullptr;
}

bool Aim::lessonTakes(Point touch)
{
    if (!globals().isTutorial()) return false;
    return battle_.tutorial.mWipeTutorialEffect(touch) ||
           (lessonPointsAtOrderBar(battle_) && touch.y > kFieldBottom);
}

bool Aim::touchesEnemy(Point touch)
{
    ZynBattleData* enemy = gGetBody(battle_.field, touch, Enemy, false);
    if (enemy) infoTarget_ = {.unit = enemy, .slot = -1, .member = enemy->mUnitData};
    return enemy != nullptr;
}

ZynBattleData* Aim::ownUnitUnder(Point touch) const
{
    Units ready;
    for (ZynBattleData& unit : battle_.field.ordinary())
        if (unit.getSide() == Own && mayLaunch(unit)) ready.push_back(&unit);
    ZynBattleData* unit = gGetBody(ready, touch);
    return unit ? unit : gGetBody(battle_.field, touch, Own, false);
}

bool Aim::mayPullFrom(Point touch) const
{
    const ZynBattleData* unit = ownUnitUnder(touch);
    return unit && mayLaunch(*unit) && battle_.flow.isIn({kStepWaitOperate, kStepOperate});
}

void Aim::pickAt(Point touch)
{
    ZynBattleData* unit = ownUnitUnder(touch);
    if (lessonTakes(touch)) return;
    if (!unit && mCheckTouch(battle_, touch)) return;

    if (!unit) {
        touchesEnemy(touch);
        return;
    }
    if (!mayLaunch(*unit)) {
        touchesMenuButton(battle_, touch);
        return;
    }
    mSetOperateCharacter(*unit);
    battle_.flow.changeStep(kStepOperate);
    startDrag(touch);
}

void Aim::touchWhilePicked(Point touch)
{
    ZynBattleData* unit = ownUnitUnder(touch);
    if (lessonTakes(touch)) return;
    if (!unit && (mCheckTouch(battle_, touch) || touchesEnemy(touch))) return;

    if (!unit) unit = battle_.actor();
    const bool mayGo = !unit || battle_.order.mayGo(*unit);
    if (mayGo && unit && passesPinnedDown(*unit)) return;
    if (mayGo) startDrag(touch);
    // A coin over the menu's button that isn't pulled doesn't keep the menu shut.
    if (!battle_.isAiming()) touchesMenuButton(battle_, touch);
}

// --- It moves

void Aim::touchesMoved(const Touches& touches)
{
    if (touches.empty()) return;
    const Point touch = rawTouch_ = touches.front()->location();
    if (touches.size() > 1) {
        cancelsDrag();
        return;
    }
    if (battle_.stage.hasBlockingEffects()) return;

    const Flow& flow = battle_.flow;
    if (flow.isIn({kStepExtraOperate})) {
        battle_.action.mExtraSlide.end = touch;
        return;
    }
    if (battle_.queue.phase.mIsActive() || !battle_.action.mOperateBody || !battle_.isAiming()) return;

    const bool drags = flow.isIn({kStepOperate, kStepRepop}) ? !infoTarget_
                       : flow.isIn({kStepTutorialMessage})
                           ? globals().sTutorialMode != kTutorialSoulChip
                           : flow.isIn({kStepOrder, kStepLoseWait, kStepProfileWindow, kStepNextRound});
    if (drags) drag(*battle_.action.mOperateBody, touch);
}

bool Aim::cancelsDrag()
{
    if (!battle_.action.mOperateBody || !battle_.actor()) return false;
    mInitOperate();
    return true;
}

// --- It is lifted

void Aim::touchesEnded(const Touches& touches)
{
    Flow& flow = battle_.flow;
    const bool wasDown = std::exchange(touchDown_, false);
    if (flow.isIn({kStepProfileWindow}) && std::exchange(windowIsClosing_, false)) {
        infoTarget_.reset();
        return slideProfileOut(battle_);
    }
    const SkillEffectPhaseData& phase = battle_.queue.phase;
    if ((battle_.stage.hasBlockingEffects() || phase.mIsActive()) &&
        !isOneOf(phase.skillData().actionType, kSkillsOfHeldFinger))
        return;

    switch (flow.getStep()) {
    case kStepIntro: return skipIntro();
    case kStepTurnStart: battle_.move.mStepFrame = 0; return;
    case kStepWaitOperate:
    case kStepOperate:
    case kStepRepop:
        if (touches.size() > 1 || !wasDown) {
            cancelsDrag();
            return;
        }
        mClearAbilityName(battle_);
        break;
    default: break;
    }
    for (const Touch* touch : touches)
        touchEndedAt(touch->location());
}

void Aim::touchesCancelled()
{
    touchDown_ = false;
    infoTarget_.reset();
    if (battle_.flow.isIn({kStepWaitOperate, kStepOperate, kStepRepop})) cancelsDrag();
}

void Aim::skipIntro()
{
    if (isRunningActionUnit(battle_) || battle_.move.mStepFrame <= kFramesBeforeIntroSkip) return;
    if (sGetBossUnits(battle_).first) return;
    battle_.move.mStepFrame = 0;
    battle_.flow.changeStep(kStepBattleStart);
}

void Aim::touchEndedAt(Point touch)
{
    ActionMoment& action = battle_.action;
    switch (battle_.flow.getStep()) {
    case kStepWaitOperate: return openInfoAt(touch);
    case kStepOperate:
        if (!action.mOperateBody) return;
        if (infoTarget_) return openInfoAt(touch);
        if (!action.aiming) return;
        if (!pull_.isTap() || !isMeantForMenu(pull_.landing())) return release(*action.mOperateBody);
        mInitOperate();
        return battle_.menus.mShowMenu();
    case kStepInfoWindow:
    case kStepReinforceInfo: return touchEndedOnInfo(touch);
    case kStepLongTouchTarget:
    case kStepSkillTarget:
    case kStepSkillPoint: return chooseTargetAt(touch);
    case kStepExtraOperate: action.mExtraSlide.end = touch; return mSetExtraOperateSkillEnd(battle_);
    case kStepExtraWaitTap:
        action.mExtraWaitTap.point = touch;
        return mSetExtraOperateWaitTapSkillEnd(battle_);
    default: return;
    }
}

/// On a coin that lies over the menu's button, a tap means the nearer of the two.
bool Aim::isMeantForMenu(Point tap) const
{
    constexpr Point kButton{kMenuButtonWidth / 2, View::kDesign.height - kTopBarHeight / 2};
    return isOnMenuButton(tap) && distance(tap, kButton) < distance(tap, dialOnScreen());
}

bool Aim::isUnder(const OrderViewData& target, Point touch) const
{
    if (target.slot < 0) return gGetBody(battle_.field, touch, Enemy, false) == target.unit;
    return battle_.orderBar.mGetOrderCharacter(touch).member == target.member;
}

void Aim::openInfoAt(Point touch)
{
    const std::optional<OrderViewData> target = std::exchange(infoTarget_, {});
    if (!target || isOfflineTutorial(globals().sTutorialMode) || !isUnder(*target, touch)) return;
    battle_.menus.infoTarget = {target->slot, target->member, target->unit};
    battle_.flow.changeStep(kStepInfoWindow);
}

void Aim::touchEndedOnInfo(Point touch)
{
    Menus& menus = battle_.menus;
    const std::optional<OrderViewData> target = std::exchange(infoTarget_, {});
    if (std::exchange(windowIsClosing_, false) && touch.y >= menus.infoCloseLine)
        return menus.mCallBackInfoCloseButton(Menus::AfterInfo::Operate);
    if (!target || !isUnder(*target, touch)) return;

    if (target->member == menus.infoTarget.entry)
        return menus.mCallBackInfoCloseButton(Menus::AfterInfo::Operate);
    menus.infoTarget = {target->slot, target->member, target->unit};
    menus.mCreateCharacterInfoWindow(target->slot, *target->member, target->unit);
}

} // namespace Zyn
