// A finger that rests on a unit, the choice of a skill's target, and the back key.

#include "battle/input/Aim.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/field/Ranges.h"
#include "battle/flow/Flow.h"
#include "battle/menus/Menus.h"
#include "battle/menus/Requests.h"
#include "battle/modes/Constraints.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "engine/director/view.h"

using namespace engine;

namespace Zyn {
namespace {

constexpr float kTopBarHeight = 40;

bool hasPointsFor(const ZynBattleData& unit)
{
    return unit.battle().points.level() > 0 || mCheckSkillGaugeUseCostZeroForceState(unit, false, false);
}

bool hasRoomForGadget(const ZynBattleData& unit, const BattleSkillData& skill)
{
    return skill.gadgetData.empty() ||
           gGetFreePos(unit.battle().field, unit.body(), unit.body().viewPosition());
}

/// The finger has rested long enough; true when the skill was queued.
bool firesLongTouchSkill(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    Trigger trigger(unit);
    if (data.actionType == kActionType::LongTouch) {
        if (hasRoomForGadget(unit, data)) trigger.queue(skill);
        return trigger.hasQueued();
    }

    const bool canPay = data.actionType == kActionType::LongTouchForGauge ? hasPointsFor(unit)
                                                                          : unit.mGetCurrentHpRate() > 0.01f;
    const int uses = unit.skills.mGetLongTouchedSkillUseCount(data.battleSkillId);
    if (unit.skills.onStandbySkill() || !canPay || uses >= data.actionTypeParamSub) return false;
    unit.skills.mSetLongTouchedSkillUseCount(data.battleSkillId, uses + 1);
    trigger.queue(skill);
    for (const auto& part : skill.linked)
        trigger.queue(*part);
    return true;
}

void fireAtHeldTarget(ZynBattleData& user, CharacterSkillInfo& skill)
{
    Battle& battle = user.battle();
    const BattleSkillData& data = skill.data();
    int& stored = user.skills.mSkillGaugeNumStorageCS;
    if (stored >= data.actionTypeParamSub || !battle.actor() || !isReady(skill) || !hasPointsFor(user))
        return;
    if (data.actionType == kActionType::LongTouchTargetStoring) ++stored;

    Trigger trigger(*battle.actor());
    trigger.unit = &user;
    SkillRecord& record = trigger.queue(skill, {.front = true});
    ZynBattleData* held = battle.action.mTargetSelect.held;
    if (held && data.attackArea.areaType == kAreaType::Contact) record.mAddAttackedInfo(*held);

    PopContactEvent(battle);
    const int gained = battle.queue.phase.mGetSkillGauge();
    battle.queue.phase.mFinal();
    if (gained != 0) battle.points.mAddSkillPoint(gained * SkillPoints::kStep, &user);
}

bool isPlaceForSkill(const ZynBattleData& user, const BattleSkillData& skill, Point touch)
{
    constexpr int kAlsoOnUnits = 1;
    const Battle& battle = user.battle();
    const BattleAttackAreaData& area = skill.attackArea;
    const Point centre = user.body().viewPosition() + Point{0, battle.stage.mainLayer().position().y};
    const bool inReach =
        area.areaType != kAreaType::Circle || mCheckCircleRange(touch, centre, area.areaTypeW * 0.5f);
    if (!inReach || touch.y <= kFieldBottom || touch.y >= View::kDesign.height - kTopBarHeight) return false;
    // A circle that lies under its user's coin has no free place.
    const bool isCovered = area.areaType == kAreaType::Circle && area.areaTypeW * 0.5f <= kPickRadius;
    return skill.actionTypeParam == kAlsoOnUnits || isCovered ||
           (!gGetBody(battle.field, touch, kBattleSideId::Enemy, false) &&
            !gGetBody(battle.field, touch, kBattleSideId::Own, false));
}

} // namespace

// --- On the picked unit

bool Aim::mCheckLongTouched() const
{
    return battle_.isAiming() && static_cast<float>(pullRate()) < gGetPullStartMoveDistance();
}

int64_t Aim::mGetLongTouchedTime(size_t slot) const
{
    return slot < longTouches_.size() ? longTouches_[slot].held : 0;
}

void Aim::goOnHolding(LongTouch& touch) const
{
    if (touch.start == 0) touch.start = now();
    touch.held = now() - touch.start;
}

void Aim::mUpdateLongTouched(ZynBattleData& unit)
{
    const bool rests = mCheckLongTouched();
    for (LongTouch& touch : longTouches_) {
        if (rests)
            goOnHolding(touch);
        else
            touch.start = 0;
    }
    if (rests && unit.getSide() == kBattleSideId::Own && !unit.mExclusion) mCheckLongTouchedSkill(unit);
}

void Aim::mCheckLongTouchedSkill(ZynBattleData& unit)
{
    auto touch = longTouches_.begin();
    for (const auto& skill : unit.skills.all()) {
        const BattleSkillData& data = skill->data();
        if (!isOneOf(data.actionType,
                     {kActionType::LongTouch, kActionType::LongTouchForGauge, kActionType::LongTouchForHp}))
            continue;
        if (isReady(*skill) && touch->held >= data.actionTypeParam && firesLongTouchSkill(unit, *skill)) {
            touch->start = now();
            battle_.stage.zoomTo(1, Stage::kRestPosition); // where the skill plays
            pull_.seeCoinAt(dialOnScreen());
            PopContactEvent(battle_);
            return;
        }
        if (++touch == longTouches_.end()) return;
    }
}

// --- On a skill's target

void Aim::mUpdateLongTouchedTargetSelect(ZynBattleData& user)
{
    if (!touchDown_ || !battle_.action.mTargetSelect.held) {
        targetTouch_.start = 0;
        return;
    }
    goOnHolding(targetTouch_);
    if (user.isGadget() || user.mExclusion) return;

    Trigger trigger(user);
    walk(trigger, user.skills.all(), [&](Trigger&, CharacterSkillInfo& skill) {
        const BattleSkillData& data = skill.data();
        if (isOneOf(data.actionType, {kActionType::LongTouchTargetStoring, kActionType::LongTouchTarget}) &&
            targetTouch_.held >= data.actionTypeParam) {
            targetTouch_.start = now();
            fireAtHeldTarget(user, skill);
        }
        return Then::Linked;
    });
}

void Aim::chooseTargetAt(Point touch)
{
    // A finger near the user's own coin has pulled that too.
    if (battle_.isAiming()) mInitOperate();
    SkillTargetSelect& select = battle_.action.mTargetSelect;
    // The finger that has opened the choice doesn't make it.
    if (float& countdown = battle_.flow.selectionCountdown; countdown > 0) {
        countdown = std::max(countdown - 1, 0.0f);
        return;
    }
    if (!battle_.flow.isIn({kStepSkillPoint})) {
        select.held = nullptr;
        targetTouch_.start = 0;
        if (ZynBattleData* target = gGetBody(select.candidates, touch)) select.chosen = target;
    } else if (select.userBody && isPlaceForSkill(*select.userBody, select.skill->data(), touch)) {
        select.chosen = select.userBody;
        select.point = touch;
    }
}

// --- The back key

void Aim::keyBackClicked()
{
    if (globals().isTutorial()) return;
    Menus& menus = battle_.menus;
    switch (battle_.flow.getStep()) {
    case kStepWaitOperate:
    case kStepOperate:
        if (!touchDown_ && !menus.popupOpen) menus.mShowMenu();
        return;
    case kStepLoseMenu: return menus.pressBackKeyItem();
    case kStepMenu: return menus.mCloseMenu();
    case kStepRoundInfoView:
    case kStepRoundInfoWait: return closeRoundInfo();
    case kStepInfoWindow:
    case kStepReinforceInfo: menus.mCallBackInfoCloseButton(Menus::AfterInfo::Operate); break;
    case kStepLifePointConfirm:
        if (battle_.requests.isBusy()) return; // its answer would find the next confirmation
        menus.mCloseUseLifePointConfirm();
        break;
    case kStepConstraintList: battle_.constraints.mCloseConstraintList(); break;
    case kStepChipRewards: battle_.hud.mCloseRewardList(); break;
    default: return;
    }
    touchDown_ = false;
}

} // namespace Zyn
