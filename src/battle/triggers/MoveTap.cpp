// The player's tap on a flying unit, and the slide or further tap that a skill asks for.

#include "battle/triggers/MoveTap.h"

#include "battle/Battle.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/field/Targets.h"
#include "battle/flow/Flow.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/MoveStart.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"

using namespace engine;

namespace Zyn {
namespace {

// --- The command skill

/// These take their targets from something that a tap doesn't give: a contact, a choice, another skill.
constexpr kAreaType kAreasWithoutTap[] = {kAreaType::Contact,
                                          kAreaType::Line,
                                          kAreaType::HitByBlows,
                                          kAreaType::CircleAtTarget,
                                          kAreaType::Killed,
                                          kAreaType::Everywhere2,
                                          kAreaType::Everywhere3,
                                          kAreaType::FirstKilledFriend,
                                          kAreaType::Actor,
                                          kAreaType::Side,
                                          kAreaType::Newcomer,
                                          kAreaType::KilledFriends,
                                          kAreaType::RevivableFriends,
                                          kAreaType::Leaders,
                                          kAreaType::CircleAtTap,
                                          kAreaType::Slide,
                                          kAreaType::FrailFriends,
                                          kAreaType::Chain,
                                          kAreaType::CircleAtSmashed,
                                          kAreaType::SmallerFriends,
                                          kAreaType::BandToFriend,
                                          kAreaType::CircleWithGauge,
                                          kAreaType::FirstFrailFriend,
                                          kAreaType::AroundActor,
                                          kAreaType::ActorInArea,
                                          kAreaType::AroundMovingGadgetsOfId,
                                          kAreaType::AroundOwnGadgetsOfId,
                                          kAreaType::LeastHp,
                                          kAreaType::Everywhere4,
                                          kAreaType::BandToGadget};

bool choosesUnit(const BattleSkillData& data)
{
    return isOneOf(data.actionType,
                   {kActionType::TapCommandChooseUnit, kActionType::TapCommandChooseUnitNoCombo,
                    kActionType::TapCommandChooseUnitFree});
}

bool hasOpponent(const Trigger& trigger)
{
    const BattleAttackAreaData nearest{.areaType = kAreaType::Nearest, .targetSide = kOpponents};
    return !mGetTargetList(trigger.battle, trigger.body, nearest, {.from = trigger.position}).empty();
}

bool commandFindsTarget(Trigger& trigger, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (choosesUnit(data)) {
        if (data.actionTypeParam == 1 && !hasOpponent(trigger) && !data.noTarget) return false;
        return trigger.findsTarget(skill);
    }
    if (data.actionType == kActionType::TapCommandChoosePlace)
        return !isOneOf(data.actionTypeParam, {1, 2}) || trigger.findsTarget(skill);

    const kAreaType area = data.attackArea.areaType;
    if (isOneOf(area, kAreasWithoutTap) || area > kAreaType::RandomMarkedFirst) return false;
    return area == kAreaType::Self || trigger.findsTarget(skill);
}

// --- Its linked skills, which count the taps

constexpr float kScreenMiddle = 160;
constexpr float kFirstThird = 106.56f;
constexpr float kSecondThird = 213.12f;
constexpr int kLastOfFirstTaps = 3;

bool isInThird(float x, int third)
{
    switch (third) {
    case 1: return x < kFirstThird;
    case 2: return x >= kFirstThird && x < kSecondThird;
    case 3: return x >= kSecondThird;
    default: return true;
    }
}

/// One tap, as the linked skills of the command see it.
class LinkTap {
public:
    LinkTap(ZynBattleData& unit, const CharacterSkillInfo& command, Point tap)
        : trigger_(unit), unit_(unit), move_(unit.battle().move), limit_(command.getTargetLimit()), tap_(tap)
    {
    }

    void firstPass(const CharacterSkillInfo& parent)
    {
        for (const auto& skill : Skills(parent.linked))
            if (skill->checkSkillTimeCount() && answers(*skill, parent)) firstPass(*skill);
    }

    /// For those that fire when no skill for a long countdown did.
    void secondPass(const CharacterSkillInfo& parent)
    {
        for (const auto& skill : Skills(parent.linked)) {
            const BattleSkillData& data = skill->data();
            if (!skill->checkSkillTimeCount() || data.actionType != kActionType::TapLinkOtherwise ||
                move_.linkFiredOnce || !findsTarget(*skill))
                continue;
            trigger_.queue(*skill, {.copies = data.actionTypeParam == 1 ? data.actionTypeParamSub : 1});
            secondPass(*skill);
        }
    }

    bool hasFired() const { return trigger_.hasQueued() || counted_; }

private:
    /// True when its linked skills are asked too.
    bool answers(CharacterSkillInfo& skill, const CharacterSkillInfo& parent)
    {
        const BattleSkillData& data = skill.data();
        switch (data.actionType) {
        case kActionType::TapLinkPerTarget: queueLinkedPerTarget(skill); return false;
        case kActionType::TapLinkPerFriend:
            queueTowardsEach(skill, mGetFriendBattleUnitList(&unit_), kAreaType::BandToFriend);
            return false;
        case kActionType::TapLinkPerGadget:
            queueTowardsEach(skill, mGetGadgetAll(trigger_.battle), kAreaType::BandToGadget);
            return false;
        case kActionType::TapLinkOnLongCount:
            if (!mCheckSkill_AreaTagetActionCount(trigger_.battle, &unit_, trigger_.position, skill))
                return false;
            move_.linkFiredOnce = true;
            trigger_.queue(skill);
            return true;
        default: break;
        }

        const std::optional<Firing> firing = firingOf(data);
        if (!firing) return parent.data().movementType == kMovementType::CommandChoice;
        if (!firing->holds || !findsTarget(skill)) return false;
        if (data.actionType == kActionType::TapLinkForCost && !pay(data)) return false;
        trigger_.queue(skill, {.copies = firing->copies});
        return true;
    }

    /// Nothing for a skill that doesn't count taps.
    std::optional<Firing> firingOf(const BattleSkillData& data) const
    {
        const int taps = move_.taps, param = data.actionTypeParam, sub = data.actionTypeParamSub;
        switch (data.actionType) {
        case kActionType::TapLinkFromTap: return Firing{taps >= param};
        case kActionType::TapLinkUpToTap: return Firing{taps <= param};
        case kActionType::TapLinkFirstTaps: return Firing{taps <= kLastOfFirstTaps, param};
        case kActionType::TapLinkAtTap: return Firing{taps == param};
        case kActionType::TapLinkUpToTapRepeated: return Firing{taps <= sub, param};
        case kActionType::TapLinkAtTapRepeated: return Firing{taps == sub, param};
        case kActionType::TapLinkFromTapRepeated: return Firing{taps >= sub, param};
        case kActionType::TapLinkLeft: return Firing{taps <= sub && tap_.x <= kScreenMiddle, param};
        case kActionType::TapLinkRight: return Firing{taps <= sub && tap_.x > kScreenMiddle, param};
        case kActionType::TapLinkInState: return Firing{taps <= param && (sub < 1 || hasState(unit_, sub))};
        case kActionType::TapLinkInThird: return Firing{taps <= sub && isInThird(tap_.x, param)};
        case kActionType::TapLinkForCost: return Firing{!move_.smashStopped && taps <= param};
        case kActionType::TapLinkIfAffordable:
            return Firing{!move_.smashStopped && (data.cost <= 0 || canPay(data)) && taps <= param};
        default: return std::nullopt;
        }
    }

    /// With the command's limit, not its own.
    Units targetsOf(const CharacterSkillInfo& skill) const
    {
        return mGetTargetList(trigger_.battle, &unit_, skill.data().attackArea,
                              {.from = trigger_.position, .limit = limit_});
    }
    bool findsTarget(const CharacterSkillInfo& skill) const
    {
        return skill.data().noTarget || !targetsOf(skill).empty();
    }

    int costOf(const BattleSkillData& data) const
    {
        return data.getCalcedCost(true, 0, mCheckSkillGaugeUseCostZeroForceState(unit_, false, false));
    }
    bool canPay(const BattleSkillData& data) const { return trigger_.battle.points.points() >= costOf(data); }
    bool pay(const BattleSkillData& data)
    {
        if (data.cost < 1 || !canPay(data)) return false;
        trigger_.battle.points.mUseSkillPoint(costOf(data), false);
        return true;
    }

    void queueLinkedPerTarget(const CharacterSkillInfo& skill)
    {
        if (move_.taps > skill.data().actionTypeParam) return;
        const int targets = static_cast<int>(targetsOf(skill).size());
        for (const auto& linked : skill.linked) {
            counted_ = true;
            if (targets > 0) trigger_.queue(*linked, {.copies = targets});
        }
    }

    /// A skill whose area is the `band` to each of them takes along whom that band meets.
    void queueTowardsEach(CharacterSkillInfo& skill, const Units& ends, kAreaType band)
    {
        const BattleAttackAreaData& area = skill.data().attackArea;
        for (const ZynBattleData* end : ends) {
            Units met;
            if (area.areaType == band)
                met = mGetTargetList_SubData(trigger_.battle, &unit_, area,
                                             {.from = trigger_.position, .to = end->body().viewPosition()});
            trigger_.queue(skill, {.targets = met}).hasPresetTargets = area.areaType == band;
        }
    }

    Trigger trigger_;
    ZynBattleData& unit_;
    MoveMoment& move_;
    int limit_;
    Point tap_;
    bool counted_ = false; // the tap counts, even with nothing queued
};

// --- Tap skills that states give

Then mSkillAction_MoveTapLinkSkill_NotCommandSkill_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (isSmashChangeSkillWithStopMoveAttackDecision(skill)) return Then::SkipLinked;
    const MoveMoment& move = trigger.battle.move;
    const kActionType kind = skill.data().actionType;
    const int tap = skill.data().actionTypeParam;
    if ((kind == kActionType::StateTapUpToTap && move.stateSkillTaps <= tap) ||
        (kind == kActionType::StateTapAfterSmashChange && move.stateSkillTaps == tap &&
         !isSmashChangeSkillUseCountRemain(*trigger.unit, move.moreSmashes)))
        trigger.fire(skill);
    return Then::Linked;
}

Then mSkillAction_MoveTapLinkSkill_NotCommandSkill_AddTo_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    const int taps = trigger.battle.move.stateSkillTaps, tap = skill.data().actionTypeParam;
    const kActionType kind = skill.data().actionType;
    if ((kind == kActionType::SmashChangeTapUpToTap && taps <= tap) ||
        (kind == kActionType::SmashChangeTapAtTap && taps == tap))
        trigger.fire(skill);
    return Then::Linked;
}

/// One state names a skill, and the other notes those that have fired.
bool namedSkillHasFired(const ZynBattleData& unit)
{
    const StateData* named = unit.states.mGetActiveState(kBattleState::TapSkillsAfter);
    const StateData* fired = unit.states.mGetActiveState(kBattleState::UsedSmashChange);
    return named && fired && std::ranges::any_of(fired->sources, [&](const StateData::Source& source) {
               return source.power == asFloat(named->mGetTotalPower());
           });
}

// --- Waiting for a slide or a tap

constexpr float kSlideSeconds = 0.1f;
constexpr float kShortestSlide = 5;
/// The screen's action that ends the wait.
constexpr int kWaitTag = 12;

void waitIn(Battle& battle, kStep step, float seconds, void (*end)(Battle&))
{
    battle.stage.screen().run(
        sequence({delay(seconds), call(bind(&battle, [&battle, end] { end(battle); }))}), kWaitTag);
    battle.flow.changeStep(step);
}

void endWait(Battle& battle, kStep next)
{
    battle.stage.screen().stopAction(kWaitTag);
    battle.flow.changeStep(next);
}

bool isSlideSkill(const ZynBattleData& unit, const BattleSkillData& data)
{
    if (data.actionType == kActionType::SlideAfterSmash) return !hasSmashChangeSkill(unit);
    return data.actionType == kActionType::SmashChange && data.actionTypeParam == SmashChange::kBySlide;
}

} // namespace

bool mSkillAction_MoveTap(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    Battle& battle = unit.battle();
    Trigger trigger(unit);
    if (!commandFindsTarget(trigger, skill)) return false;

    const bool choosesPlace = skill.data().actionType == kActionType::TapCommandChoosePlace;
    const bool chooses = choosesPlace || choosesUnit(skill.data());
    mAddCommandSkillBefore(unit, trigger.position, skill);
    trigger.queue(skill).showPopup = !chooses;
    battle.action.mCountData.markCommandSkill();
    if (!chooses) ++battle.move.taps;
    if (!choosesPlace) mAddCommandSkillChase(unit, trigger.position);
    return true;
}

bool mSkillAction_MoveTapLinkSkill(ZynBattleData& unit, Point tap)
{
    if (unit.isDead() || unit.isActiveState(kBattleState::NoTapLinks)) return false;
    MoveMoment& move = unit.battle().move;
    move.linkFiredOnce = false;
    const Ref<CharacterSkillInfo> command = unit.skills.mGetUseSkill(false);
    if (!command || !command->active) return false;

    LinkTap links(unit, *command, tap);
    links.firstPass(*command);
    links.secondPass(*command);
    if (links.hasFired()) ++move.taps;
    return links.hasFired();
}

bool mSkillAction_MoveTapLinkSkill_NotCommandSkill(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    if (unit.isDead()) return false;
    if (battle.move.tapUsed && battle.queue.isActionTypeInSkillEffectPhaseStack(kActionType::SmashChange))
        return false;

    Trigger trigger(unit);
    if (unit.isActiveState(kBattleState::TapSkillsOpen))
        walk(trigger, unit.skills.all(), mSkillAction_MoveTapLinkSkill_NotCommandSkill_Single);
    if (namedSkillHasFired(unit))
        walk(trigger, unit.skills.all(), mSkillAction_MoveTapLinkSkill_NotCommandSkill_AddTo_Single);
    if (trigger.hasQueued()) ++battle.move.stateSkillTaps;
    return trigger.hasQueued();
}

bool mCheckExtraOperateSlideSkill_Smash(ZynBattleData& unit, bool fires)
{
    bool found = false;
    visit(unsealedSkills(unit), [&](CharacterSkillInfo& skill) {
        if (!skill.isInForce() || !isSlideSkill(unit, skill.data())) return;
        found = true;
        // The tap has queued what takes the smash's place; the slide gives it its direction.
        if (!fires || unit.battle().queue.mGetAttackStackNum(skill) > 0) return;
        unit.states.mSetState(kBattleState::UsedSmashChange, {.turns = 1,
                                                              .giver = &unit,
                                                              .power = asFloat(skill.data().battleSkillId),
                                                              .cancelMask = CancelOn::kGiverLeaves});
        Trigger(unit).queue(skill, {.at = unit.position()});
    });
    return found;
}

void mSetExtraOperateSkillStart(ZynBattleData& unit, Point touch)
{
    Battle& battle = unit.battle();
    battle.action.mExtraSlide = {.user = &unit, .userBody = &unit, .start = touch, .end = touch};
    waitIn(battle, kStepExtraOperate, kSlideSeconds, mSetExtraOperateSkillEnd);
}

void mSetExtraOperateSkillEnd(Battle& battle)
{
    endWait(battle, kStepExtraOperateEnd);
    ExtraOperateSlideData& slide = battle.action.mExtraSlide;
    if (gGetSimpleDistance(slide.start, slide.end) < kShortestSlide)
        slide.end = slide.start;
    else if (slide.user && slide.userBody)
        mCheckExtraOperateSlideSkill_Smash(*slide.user, true);
}

bool mCheckExtraOperateWaitTapSkillEvent(Battle& battle)
{
    ActionMoment& action = battle.action;
    if (action.pendingWaitTaps.empty()) return false;
    action.mExtraWaitTap = action.pendingWaitTaps.front();
    action.mExtraWaitTap.point = {};
    action.pendingWaitTaps.pop_front();
    waitIn(battle, kStepExtraWaitTap, asFloat(definitionOf(action.mExtraWaitTap.skill).actionTypeParam),
           mSetExtraOperateWaitTapSkillEnd);
    return true;
}

void mSetExtraOperateWaitTapSkillEnd(Battle& battle)
{
    endWait(battle, kStepExtraWaitTapEnd);
    const ExtraOperateWaitTapData& wait = battle.action.mExtraWaitTap;
    if (!wait.user || !wait.userBody || !wait.skill) return;

    Trigger trigger(*wait.user);
    trigger.body = wait.userBody;
    visit({wait.skill}, [&](CharacterSkillInfo& skill) {
        if (skill.data().actionType == kActionType::WaitTapEnd) trigger.fire(skill);
    });
    if (trigger.hasQueued()) PopContactEvent(battle);
}

} // namespace Zyn
