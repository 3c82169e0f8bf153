// The finger lets go, and the unit flies.

#include "battle/input/Aim.h"

#include "battle/Battle.h"
#include "battle/BattleSetup.h"
#include "battle/field/Areas.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/flow/EnemyAi.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Units.h"
#include "battle/input/SkillButton.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/MoveStart.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/UnitView.h"

#include <utility>

using namespace engine;

namespace Zyn {
namespace {

/// A state that has to do with what a command skill costs.
struct CostState {
    kBattleState state;
    std::optional<kCountType> spentAs; ///< none: it stays
};
constexpr kCountType kUse = kCountType::Use;
/// Only the first that the unit has counts.
constexpr CostState kCostStates[] = {
    {kBattleState::FreeCommandsOneByOne, kCountType::UseOneByOne},
    {kBattleState::FreeCommand, kUse},
    {kBattleState::FreeCommand3, std::nullopt},
    {kBattleState::FreeCommandWhenAlone, kUse},
    {kBattleState::FreeCommandsForCharm, kUse},
    {kBattleState::FreeCommandsForSpentCharm, kUse},
    {kBattleState::FreeCommandsStacking, kUse},
    {kBattleState::FreeCommandsForCost, kUse},
    {kBattleState::CommandTakesWholeGauge, kUse},
    {kBattleState::FreeCommandsForChips, kUse},
};

std::optional<CostState> stateThatPays(const ZynBattleData& unit)
{
    const bool keepsOthers = unit.states.hasAny({kBattleState::FreeSkills, kBattleState::FreeSkills2});
    if (!keepsOthers && unit.isActiveState(kBattleState::FreeCommandOnce))
        return CostState{kBattleState::FreeCommandOnce, kUse};
    if (unit.isActiveState(kBattleState::FreeCommand2))
        return CostState{kBattleState::FreeCommand2, std::nullopt};
    if (keepsOthers) return std::nullopt;
    for (const CostState& row : kCostStates)
        if (unit.isActiveState(row.state)) return row;
    return std::nullopt;
}

void spendCostReductions(ZynBattleData& unit)
{
    for (const auto& skill : Skills(unit.skills.all())) {
        const BattleSkillData& data = skill->data();
        if (!skill->active || data.effectType != kEffectType::CheaperCommand ||
            data.timeType != TimeType::kUses)
            continue;
        if (data.actionType != kActionType::CheaperCommandAsLeader || unit.mIsLeader)
            unit.skills.mUseSkillCount(skill, 1);
    }
    unit.states.mDecState(kUse, kBattleState::CommandCheaper);
}

void countForQuestMode(Battle& battle)
{
    QuestMode& mode = battle.mode;
    if (mode.mNeedsUpdateActionCountByQuestModeType() && !mCheckBlockSkillStateHushfallActiveBody(battle)) {
        if (!battle.action.isExtraOperation()) sAddLimitBattlePlayerActionCount(battle, 1);
        mode.countDownShown = false;
    }
    mode.mUpdateSoulPokerWaitCountIfNeeded();
}

void countForResult(const ZynBattleData& unit)
{
    DungeonData::ZYNResult* result = DungeonData::sharedData().getLastZYNBattle();
    DungeonData::ZYNResult::MemberResult* member =
        result ? result->getMemberResult(unit.mUserCardId) : nullptr;
    if (!member) return;
    ++member->actionCount;
    if (unit.skills.onStandbySkill()) ++member->skillCount;
}

/// Whether the skill stops its unit at the launch, so that it stays where it was pulled to.
bool staysPulled(const ZynBattleData& unit)
{
    constexpr int kStopsUser = 2;
    if (!unit.skills.onStandbySkill()) return false;
    const BattleSkillData& skill = unit.skills.mGetUseSkill(false)->data();
    return skill.actionType == kActionType::MoveStart && skill.stopMove == kStopsUser;
}

bool firesAtLaunch(const ZynBattleData& gadget, kActionType kind)
{
    const ZynBattleData* owner = gadget.mGadgetOwner;
    switch (kind) {
    case kActionType::GadgetAtOwnerMoveStart: return mCheckActiveUnit(owner) && !owner->isDead();
    case kActionType::GadgetAtEnemyMoveStart:
        return gadget.battle().action.mActingSide == kBattleSideId::Enemy;
    default: return false;
    }
}

Then mSetMoveStartEtcSkillGadget_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    const bool startsNow = skill.data().movementType == kMovementType::OnTrigger;
    const bool passes = startsNow ? skill.mCheckMovementCondition() : skill.mCheckSuccess();
    if (!passes || !firesAtLaunch(*trigger.unit, skill.data().actionType)) return Then::Linked;
    if (startsNow) mMovementSkill(*trigger.unit, skill);
    trigger.fire(skill);
    return Then::Linked;
}

void mSetMoveStartEtcSkillGadget(Battle& battle)
{
    for (ZynBattleData& gadget : battle.field.gadgets())
        if (!gadget.isNoFight() && !gadget.isDead()) ask(gadget, mSetMoveStartEtcSkillGadget_Single);
}

} // namespace

void Aim::release(ZynBattleData& unit)
{
    if (!pull_.launches()) {
        if (pull_.isTap()) mToggleStandbySkill(unit, true);
        return mInitOperate();
    }
    if (lessonForbidsLaunch(unit)) {
        mInitOperate();
        return explainForbiddenLaunch(battle_);
    }
    b2Vec2 velocity = pull_.velocity();
    if (isConfused(unit)) velocity = -velocity;
    if (unit.isActiveState(kBattleState::AimsAtStrongest))
        velocity = GetVelocityEnemyHpHigh(battle_, velocity);

    battle_.move.automatic = false;
    battle_.turn.actionsAlone = 0;
    mStartMove(unit, mGetOperateMoveRate(pull_.offset().length()), velocity);
    saveSceneData(battle_);
    mCheckAreaSkillContact(unit);
    mAddMoveStartEffect(unit, battle_.move.pickPosition, {velocity.x, velocity.y}, 0);
    fireMoveStartSkills(unit);
    mEndOperate();
    battle_.move.started = true;
}

void Aim::mStartMove(ZynBattleData& unit, float rate, b2Vec2 velocity)
{
    MoveMoment& move = battle_.move;
    ActionMoment& action = battle_.action;
    countForQuestMode(battle_);
    mClearDialEffect();

    move.launchPosition = unit.position();
    const Point pulled = move.launchPosition - move.pickPosition;
    move.launchedAhead = pulled.x * velocity.x > 0 || pulled.y * velocity.y > 0;
    battle_.turn.addCurrentTurnActionUserCardId(unit.mUserCardId);

    unit.body().stopTurning();
    unit.node().setRotation(0);
    unit.motion.mMoveStart(rate);
    unit.motion.mLastVelocity = velocity;

    move.restart();
    move.commandPaidByState = false;
    action.mActingSide = kBattleSideId::Own;
    action.forgetHits();
    if (!mCheckBlockSkillStateHushfall(&unit)) action.mClearActionDeathCount();
    mDecStatesAtLaunch(unit);
    battle_.tutorial.mTutorialSave();

    if (staysPulled(unit)) unit.area.updateTraceAreaPos();
    battle_.field.makeB2CopyWorld(velocity);
    battle_.flow.mSuspensionCharacter(unit);
    mSetOperateIconVisible(false, false);

    if (globals().isTutorial()) battle_.tutorial.mCleanupTutorialMessage();
    action.enemyDied = false;

    countForResult(unit);
    payForStandbySkill(unit);
    battle_.flow.changeStep(kStepBattle);
    unit.view.mUpdateStateIcon();
}

bool isReady(const CharacterSkillInfo& skill)
{
    return skill.active || skill.mCheckMovementCondition();
}

bool isConfused(const ZynBattleData& unit)
{
    return unit.isActiveState(kBattleState::GoesBackwards) || mCheckConfusionIconState(unit);
}

int costFor(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const bool isCommand = skill.slot() == kSkillSlot::Command;
    return skill.data().getCalcedCost(isCommand, isCommand ? mGetReduceCommandSkillCost(unit) : 0,
                                      mCheckSkillGaugeUseCostZeroForceState(unit, isCommand, false));
}

void payForStandbySkill(ZynBattleData& unit)
{
    if (!unit.skills.onStandbySkill() ||
        std::exchange(unit.skills.command, CommandState::Paid) == CommandState::Paid)
        return;
    Battle& battle = unit.battle();
    const CharacterSkillInfo& skill = *unit.skills.mGetUseSkill(false);
    const bool isCommand = skill.slot() == kSkillSlot::Command;
    const bool isFree = mCheckSkillGaugeUseCostZeroForceState(unit, isCommand, false);
    const int cost = costFor(unit, skill);
    if (!isCommand) return battle.points.mUseSkillPoint(cost, false);

    const std::optional<CostState> payer = stateThatPays(unit);
    const bool takesAll = payer && payer->state == kBattleState::CommandTakesWholeGauge;
    battle.points.mUseSkillPoint(takesAll ? battle.points.points() : cost, true);
    battle.move.commandPaidByState = payer.has_value();
    if (payer && payer->spentAs) unit.states.mDecState(*payer->spentAs, payer->state);

    if (!isFree) spendCostReductions(unit);
    if (unit.isActiveState(kBattleState::CommandDespiteBan) && unit.skills.checkFieldNotCommandSkill())
        unit.states.mDecState(kUse, kBattleState::CommandDespiteBan);
}

void mDecStatesAtLaunch(ZynBattleData& launched)
{
    launched.states.mDecState(kCountType::OwnLaunch);
    for (ZynBattleData& unit : launched.battle().field.present())
        if (!unit.isDead()) unit.states.mDecState(kCountType::AnyLaunch, kBattleState::Recoil);
}

void fireMoveStartSkills(ZynBattleData& launched)
{
    mSetMoveStartSkill(launched);
    mSetMoveStartEtcSkill(launched.battle());
    mSetMoveStartEtcSkillGadget(launched.battle());
    mSetMoveStartAfterSkill(launched);
}

} // namespace Zyn
