// The skills of a turn's start and end. A wave's start: Turn_wave.cpp. What states call for: Turn_states.cpp.

#include "battle/triggers/Turn.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/flow/Flow.h"
#include "battle/flow/TurnEnd.h"
#include "battle/menus/Menus.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/triggers/Death.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

using namespace engine;

namespace Zyn {
namespace {

using enum kBattleSideId;

// --- A turn's start

template <class Test>
ZynBattleData* firstOfSide(const Battle& battle, kBattleSideId side, Test holds)
{
    return battle.field.ordinary().find(
        [&](const ZynBattleData& unit) { return unit.getSide() == side && holds(unit); });
}

bool isNamedCharacter(const ZynBattleData& unit, const BattleSkillData& data)
{
    return isOneOf(unit.mCharacterId, {data.actionTypeParam, data.actionTypeParamSub});
}

bool holdsAtTurnStart(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    Battle& battle = unit.battle();
    const BattleSkillData& data = skill.data();
    const int param = data.actionTypeParam, turn = battle.turn.mTurnNumber;
    // A battle that is resumed in the midst of a turn has had them all. These two don't wait for a new one.
    if (globals().sResumed && !globals().sIsTurnStart) return false;
    if (data.actionType == kActionType::TurnStartAfterKills) return unit.damage.kills.actionPrevTurn >= param;
    if (data.actionType == kActionType::TurnStartCheckWithUses) return skill.checkSkillTimeCount();
    if (!globals().sIsTurnStart) return false;

    const auto anyFriend = [&](auto holds) { return firstOfSide(battle, unit.getSide(), holds) != nullptr; };
    const int64_t hp = unit.damage.mGetDamageInCurrentHp();
    switch (data.actionType) {
    case kActionType::TurnStart: return sIsCycleTurnSincePop(&unit, param, turn);
    case kActionType::TurnStartWithoutSmash:
        return !isResumedWaveStart() && turn > 1 && !unit.mSmashedInLastAction;
    case kActionType::TurnStartOneOf:
    case kActionType::TurnStartNotingTargets:
    case kActionType::TurnStartSomeOf: return true;
    case kActionType::TurnStartWithCategory:
        return anyFriend(
            [&](auto& other) { return other.states.mGetAttribute().isCharacterCategory(param); });
    case kActionType::TurnStartWithCharacter:
        return anyFriend([&](auto& other) { return isNamedCharacter(other, data); });
    case kActionType::TurnStartPerKill: return unit.damage.kills.round > 0 && skill.useCounter > 0;
    case kActionType::TurnStartOfTurn: return param > 0 && turn - unit.mTurnEntered + 1 == param;
    case kActionType::TurnStartCountingTargets:
    case kActionType::TurnStartWithinTurns: return param == 0 || sIsWithinTurnsSincePop(&unit, param, turn);
    case kActionType::TurnStartElementsAtLeast:
        return mGetFieldElementSeparatelyNum(battle, unit.mSide) >= param;
    case kActionType::TurnStartEnemyElementsAtLeast:
        return mGetFieldElementSeparatelyNum(battle, opposite(unit.mSide)) >= param;
    case kActionType::TurnStartFullHp: return hp >= unit.mGetMaxHp();
    case kActionType::TurnStartElementsAtMost:
        return mGetFieldElementSeparatelyNum(battle, unit.mSide) <= param;
    case kActionType::TurnStartOnlyElements: return mCheckFieldElement_MaxTwo_Self(skill, unit);
    case kActionType::TurnStartFallenAtLeast: return countFallenOfTeam(battle) >= param;
    case kActionType::TurnStartNotHealthiest:
        return anyFriend([&](auto& other) { return other.damage.mGetDamageInCurrentHp() > hp; });
    case kActionType::TurnStartHurt: return hp < unit.mGetMaxHp();
    case kActionType::TurnStartFriendsAtLeast: return skill.remain > 0 && Headcount(battle).own >= param;
    case kActionType::TurnStartWithUses: return skill.checkSkillTimeCount();
    default: return false;
    }
}

void fireAtTurnStart(Trigger& trigger, CharacterSkillInfo& skill)
{
    ZynBattleData& unit = *trigger.unit;
    const BattleSkillData& data = skill.data();
    if (data.attackArea.areaType == kAreaType::Self && data.effectType == kEffectType::SparingDamage &&
        unit.mGetCurrentHp() == 1)
        return;
    trigger.fire(skill);
    const int targets = static_cast<int>(trigger.found.size());
    if (data.actionType == kActionType::TurnStartCountingTargets) unit.mTurnStartTargetCount += targets;
    if (data.actionType == kActionType::TurnStartNotingTargets) unit.mLastTurnStartTargetCount = targets;
}

/// Among some kinds of linked skills the kills or the lot decide.
void mCheckTurnStartSkillEvent_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!skill.mCheckSuccess()) return;
    if (holdsAtTurnStart(*trigger.unit, skill)) fireAtTurnStart(trigger, skill);

    Skills choice;
    for (const auto& linked : skill.linked) {
        if (isOneOf(linked->data().actionType, {kActionType::TurnStartOneOf, kActionType::TurnStartSomeOf,
                                                kActionType::TurnStartPerKill}))
            choice.push_back(linked);
        else
            mCheckTurnStartSkillEvent_Single(trigger, *linked);
    }
    if (choice.empty()) return;

    const int count = static_cast<int>(choice.size());
    const BattleSkillData& data = skill.data();
    if (choice.back()->data().actionType == kActionType::TurnStartPerKill) {
        for (int i = 0; i < std::min(trigger.unit->damage.kills.round, count); ++i)
            mCheckTurnStartSkillEvent_Single(trigger, *choice[i]);
        return;
    }
    const int draws = data.actionType == kActionType::TurnStartSomeOf
                          ? std::clamp(data.actionTypeParam, 1, SkillQueue::kMostCopies)
                          : 1;
    for (int i = 0; i < draws; ++i)
        mCheckTurnStartSkillEvent_Single(trigger, *choice[getRandom(0, count - 1)]);
}

Then mCheckTurnStartSkillEvent_Single_LeaderSkill(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!skill.mCheckSuccess() || !globals().sIsTurnStart) return Then::SkipLinked;
    const BattleSkillData& data = skill.data();
    const int turn = trigger.battle.turn.mTurnNumber;
    ZynBattleData* user = nullptr;
    switch (data.actionType) {
    case kActionType::TurnStart: trigger.fire(skill); break;
    case kActionType::TurnStartWithinTurns:
        if (turn <= data.actionTypeParam) trigger.fire(skill);
        break;
    case kActionType::TurnStartForCharacter:
        user = firstOfSide(trigger.battle, Own, [&](auto& unit) { return isNamedCharacter(unit, data); });
        break;
    case kActionType::TurnStartBetweenTurns:
        if (turn >= data.actionTypeParamSub && turn <= data.actionTypeParam)
            user = firstOwnUnit(trigger.battle);
        break;
    default: break;
    }
    return !user || Trigger(*user).fire(skill) ? Then::Linked : Then::SkipLinked;
}

// --- A turn's end

/// The `useType` of a gadget whose skill fires at every turn's end.
constexpr int kUsedAtTurnEnd = 1;

/// Nobody calls for enemies when none are left, or heals when it's well.
bool hasWorkToDo(const ZynBattleData& unit, const BattleSkillData& data)
{
    if (data.effectType == kEffectType::Summon && data.damageCalcParam >= 1)
        return unit.battle().mode.mGetSkillRepopRemain() > 0;
    return data.effectType != kEffectType::LostHpDamage || unit.mGetCurrentHp() < unit.mGetMaxHp();
}

bool holdsAtTurnEnd(const ZynBattleData& unit, const BattleSkillData& data)
{
    const int param = data.actionTypeParam;
    const int hpPercent = toInteger<int>(unit.hpPercent());
    switch (data.actionType) {
    case kActionType::TurnEnd:
        return sIsCycleTurnSincePop(&unit, param, unit.battle().turn.mTurnNumber) && hasWorkToDo(unit, data);
    case kActionType::TurnEndHpAtLeast: return hpPercent >= param;
    case kActionType::TurnEndHpAtMost: return hpPercent <= param;
    case kActionType::TurnEndInState: return unit.isActiveState(static_cast<kBattleState>(param));
    default: return false;
    }
}

Then mCheckTurnEndSkillEvent_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!skill.mCheckSuccess() || !holdsAtTurnEnd(*trigger.unit, skill.data())) return Then::Linked;
    return trigger.fire(skill) ? Then::Linked : Then::SkipLinked;
}

// --- Before a move

Then mSetBeforeMoveEnemySkill_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!skill.mCheckSuccess() || isSpent(skill)) return Then::Linked;
    const BattleSkillData& data = skill.data();
    if (data.actionType == kActionType::BeforeEnemyMove) trigger.fire(skill);
    if (data.actionType == kActionType::BeforeEnemyMoveRepeated)
        trigger.fire(skill, {.copies = data.actionTypeParam});
    return Then::Linked;
}

bool answersLifePoint(const Battle& battle, const CharacterSkillInfo& leaderSkill)
{
    const BattleSkillData& data = leaderSkill.data();
    return leaderSkill.runsAs(kActionType::LifePoint) && !isSpent(leaderSkill) &&
           (data.timeType != TimeType::kTurns || battle.turn.mTurnNumber < data.actionTypeParam);
}

/// The activation shows the command, but doesn't play it, and so doesn't hold it.
void showPieceOfStandby(Battle&, SkillEffectPhaseData& ending)
{
    ZynBattleData* unit = ending.mGetAttackData();
    const CharacterSkillInfo* command = unit ? unit->skills.mGetUseSkill(false) : nullptr;
    if (command && command->active) unit->view.mChangePiece(*command, ending.mGetTargetList());
}

} // namespace

bool mCheckTurnStartSkillEvent(Battle& battle)
{
    if (!battle.turn.once(Once::TurnStartSkills)) return false;
    const auto rule = [](Trigger& trigger, CharacterSkillInfo& skill) {
        mCheckTurnStartSkillEvent_Single(trigger, skill);
        return Then::SkipLinked;
    };
    for (ZynBattleData& unit : battle.field.ordinary())
        if (isUseSkillCondition(unit, false)) ask(unit, rule);
    ask(battle, battle.shared.leaderSkills, mCheckTurnStartSkillEvent_Single_LeaderSkill);
    mSetStateTurnStartChainSkill(battle);
    return PopContactEvent(battle);
}

bool mCheckTurnendGadgetEvent(Battle& battle)
{
    if (!battle.turn.once(Once::TurnEndGadgets)) return false;
    bool queued = false;
    for (ZynBattleData& gadget : battle.field.present()) {
        const BattleGadgetData* data = gadget.getGadgetData();
        if (!data || data->useType != kUsedAtTurnEnd || gadget.skills.all().empty()) continue;
        CharacterSkillInfo& skill = *gadget.skills.all().front();
        Trigger trigger(gadget);
        if (!skill.data().noTarget && !trigger.findsTarget(skill)) continue;
        trigger.queue(skill).showPopup = false;
        queued = true;
    }
    PopContactEvent(battle);
    return queued;
}

bool mCheckTurnEndSkillEvent(Battle& battle)
{
    if (!battle.turn.once(Once::TurnEndSkills)) return false;
    bool queued = false;
    for (ZynBattleData& unit : battle.field.present())
        if (isUseSkillCondition(unit, false)) queued |= ask(unit, mCheckTurnEndSkillEvent_Single);
    queued |= checkNoParentSkillMovement(battle, kActionType::TurnEndWithoutOwner);
    PopContactEvent(battle);
    mCheckDeathOfOhtersSkillInterrupt(battle);
    return queued;
}

bool mWaitTurnSkillProcess(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    bool started = false;
    for (const auto& skill : Skills(unit.skills.all())) {
        if (!skill->runsAs(kActionType::CommandAfterWait) || skill->remain > 0 || skill->turnEndSkillDone)
            continue;
        mSetSkillMovementEffect(unit, *skill, battle.queue.phase);
        unit.skills.useTurnWaitSkillPreProcess(*skill);
        started = true;
    }
    if (!started) return false;
    unit.skills.mClearSkill_WaitTurn();
    unit.view.mUpdateActionIcon();
    battle.flow.mSuspensionCharacter(unit);
    return true;
}

void mSetBeforeMoveEnemySkill(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.all())
        if (isFighter(unit)) ask(unit, mSetBeforeMoveEnemySkill_Single);
}

void mSetSkillMovementEffect(ZynBattleData& unit, CharacterSkillInfo& skill, SkillEffectPhaseData& phase)
{
    if (!unit.isOnField()) return;
    Battle& battle = unit.battle();
    const BattleSkillData& data = skill.data();
    phase.ensureActive(&unit);

    const Point at = unit.body().viewPosition();
    const auto show = [&](const BattleSSData& effect) {
        int frame = 0;
        return &gCreateEffect(battle, effect,
                              {.attacker = &unit, .attackPos = at, .targetPos = at, .contactPos = at}, frame,
                              battle.stage.mainLayer());
    };
    for (const BattleSSData& effect : data.movementSpriteStudios)
        phase.mAddEffect(show(effect));
    // No choice follows that would take these away.
    if (isOneOf(data.actionType, {kActionType::CommandOnStandby, kActionType::CommandAtOnce}))
        for (const BattleSSData& effect : data.targetSelectSpriteStudios)
            show(effect)->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);

    if (data.actionType == kActionType::CommandOnStandby) {
        phase.marks.selfDestruction |= data.selfDestruction;
        if (!data.gadgetData.empty()) phase.mSetCallBackEnd(mCallBackSkillGadgetView);
        if (!data.changePiece.empty()) phase.mSetCallBackEnd(showPieceOfStandby);
    }
    unit.view.mSetSkillEffect_PieceDivide(skill);
}

bool mSetUseLifePointSkillEvent_LS(Battle& battle)
{
    ZynBattleData* user = battle.menus.infoTarget.unit;
    if (!battle.turn.once(Once::LifePointLeader) || !user) return false;
    Trigger trigger(*user);
    for (const auto& skill : battle.shared.leaderSkills)
        if (answersLifePoint(battle, *skill)) trigger.queue(*skill, {.at = Point()});
    return trigger.hasQueued() && PopContactEvent(battle);
}

bool mSetUseLifePointSkillEvent(Battle& battle)
{
    ZynBattleData* user = battle.menus.infoTarget.unit;
    if (!battle.turn.once(Once::LifePoint) || !user) return false;
    bool queued = false;
    for (ZynBattleData& unit : battle.field.all())
        queued |= &unit == user ? mSetUseLifePointSkillEvent_Single(unit)
                                : mSetUseOtherLifePointSkillEvent_Single(unit, *user);
    return queued && PopContactEvent(battle);
}

bool checkNoParentSkillMovement(Battle& battle, kActionType kind)
{
    return ask(battle, battle.shared.sNoParentSkillArray, [=](Trigger& trigger, CharacterSkillInfo& skill) {
        if (skill.mCheckSuccess() && skill.data().actionType == kind) trigger.fire(skill);
        return Then::SkipLinked;
    });
}

} // namespace Zyn
