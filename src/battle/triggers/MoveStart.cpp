#include "battle/triggers/MoveStart.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Targets.h"
#include "battle/flow/Order.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/kinds/KnownIds.h"
#include "battle/play/ContactRules.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEnd.h"
#include "battle/store/BattleRandom.h"
#include "battle/triggers/Interrupt.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Hud.h"

#include <algorithm>

using engine::Point;

namespace Zyn {
namespace {

// --- The launched unit's own skills

/// Whether a skill's moment has come; if not, whether its linked skills are still asked.
enum class Due { Now, OnlyLinked, Not };

Due onlyIf(bool holds, Due then)
{
    return holds ? then : Due::Not;
}

/// The further condition that a skill's first parameter names.
Due gate(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    enum { kCountForAll = 1, kCount = 2, kWithoutState = 3, kCountToo = 4, kInState = 5 };
    const bool counts = skill.checkSkillTimeCount();
    const bool inState = unit.isActiveState(kBattleState{skill.data().actionTypeParamSub});
    const auto due = [](bool holds) { return holds ? Due::Now : Due::OnlyLinked; };
    switch (skill.data().actionTypeParam) {
    case kCountForAll: return onlyIf(counts, Due::Now);
    case kCount:
    case kCountToo: return due(counts);
    case kWithoutState: return due(counts && !inState);
    case kInState: return due(counts && inState);
    default: return Due::Now;
    }
}

/// In this turn, from 1.
int placeAmongActors(const ZynBattleData& unit)
{
    const std::vector<int64_t>& actors = unit.battle().turn.getCurrentTurnActionUserCardId();
    return static_cast<int>(std::ranges::find(actors, unit.mUserCardId) - actors.begin()) + 1;
}

Due atMoveStart(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    const Battle& battle = unit.battle();
    const BattleSkillData& data = skill.data();
    const bool hasUses = data.useCount < 1 || skill.useCounter > 0;
    const Due gated = gate(unit, skill);
    switch (data.actionType) {
    case kActionType::MoveStart:
    case kActionType::MoveStartTakingTap: return gated;
    case kActionType::MoveStartInLastWave: return onlyIf(mIsLastRound(), gated);
    case kActionType::MoveStartChooseUnit: return onlyIf(hasUses, gated);
    case kActionType::MoveStartWhenFirst:
        return onlyIf(hasUses && battle.order.mCheckCurrentTurnFirstActionUnit(unit), gated);
    case kActionType::MoveStartByPull:
    case kActionType::MoveStartByLongPull:
        return onlyIf(hasUses && battle.aim.pullRate() >= skill.mGetArrowPullAboveRate(), gated);
    case kActionType::MoveStartOnStandby:
    case kActionType::MoveStartOnStandbyWithTarget:
    case kActionType::MoveStartOnStandbyUnnamed: return onlyIf(unit.skills.onStandbySkill(), gated);
    case kActionType::MoveStartHpAtMost: return onlyIf(unit.hpPercent() <= data.actionTypeParam, gated);
    case kActionType::MoveStartFromPlace:
        return data.actionTypeParam > 0 && placeAmongActors(unit) >= data.actionTypeParam ? Due::Now
                                                                                          : Due::OnlyLinked;
    case kActionType::SmashChange:
        if (!unit.skills.onStandbySkill()) unit.skills.mDecSkillUseCountMoveStartNotCommandSkill(skill);
        return Due::OnlyLinked;
    default: return Due::OnlyLinked;
    }
}

Due afterMoveStart(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    return skill.data().actionType == kActionType::AfterMoveStart ? gate(unit, skill) : Due::OnlyLinked;
}

bool isCommand(const CharacterSkillInfo& skill)
{
    return isOneOf(skill.data().movementType, {kMovementType::Command, kMovementType::CommandChoice});
}

bool isInterrupted(const ZynBattleData& unit)
{
    return mCheckCommandSkillInterrupt(unit.battle()) ||
           (unit.getSide() == kBattleSideId::Enemy && mCheckEnemyCommandSkillInterrupt(unit.battle()));
}

/// Asks a launched unit's skills for one moment: first its abilities, then its commands.
class Launch {
public:
    using Moment = Due (*)(ZynBattleData&, CharacterSkillInfo&);

    Launch(ZynBattleData& unit, Moment moment) : unit_(unit), moment_(moment) {}

    /// A zone can forbid all commands but the one with the id `unbound`.
    void ask(std::optional<int32_t> unbound)
    {
        const Rolled rolled(unit_);
        const Skills skills = unit_.skills.all();
        for (const auto& skill : skills)
            if (!isCommand(*skill)) visit(*skill, false);
        for (const auto& skill : skills) {
            const bool isForbidden = unit_.area.mGetActiveAreaState(kAreaState::NoCommand) &&
                                     skill->data().battleSkillId != unbound;
            if (isCommand(*skill) && !isForbidden) visit(*skill, true);
        }
    }

private:
    /// `isUsedCommand` is false for all that is only linked to one.
    void visit(CharacterSkillInfo& skill, bool isUsedCommand)
    {
        const Due due = skill.active ? moment_(unit_, skill) : Due::Not;
        if (due == Due::Not || (due == Due::Now && isUsedCommand && isInterrupted(unit_))) return;
        if (due == Due::Now && skill.mCheckSuccess()) fire(skill, isUsedCommand);
        for (const auto& linked : Skills(skill.linked))
            visit(*linked, false);
    }

    void fire(CharacterSkillInfo& skill, bool isUsedCommand)
    {
        Trigger trigger(unit_);
        const bool isPlainCommand = skill.data().movementType == kMovementType::Command;
        if (!trigger.findsTarget(skill)) {
            if (isPlainCommand && !trigger.battle.move.skillMissShown) showSkillMiss(unit_);
            return;
        }
        if (isUsedCommand && isPlainCommand) mAddCommandSkillBefore(unit_, trigger.position, skill);
        trigger.queue(skill);
        if (skill.data().actionType != kActionType::MoveStartChooseUnit) return;
        trigger.battle.action.mCountData.markCommandSkill();
        mAddCommandSkillChase(unit_, trigger.position);
    }

    ZynBattleData& unit_;
    const Moment moment_;
};

// --- Those of all others

bool isFreeToAct(const ZynBattleData& unit)
{
    return isValidActiveCharacter(unit) && !unit.motion.isSkillMoveDisabled() &&
           !unit.states.hasAny(
               {kBattleState::ChangedSides, kBattleState::CannotAct, kBattleState::CannotAct2});
}

bool holdsAtAnyLaunch(const ZynBattleData& unit, const BattleSkillData& data)
{
    const Battle& battle = unit.battle();
    const ZynBattleData* actor = battle.actor();
    const bool byOtherOwnUnit = actor && actor != &unit && actor->getSide() == kBattleSideId::Own;
    const auto hasActed = [](const ZynBattleData& other) {
        return other.getSide() == kBattleSideId::Own && isFreeToAct(other) && other.mAutoOperateDone;
    };
    switch (data.actionType) {
    case kActionType::AnyMoveStartWithFriends:
        return mGetFieldUnitsSameForcesCount(battle, unit.getSide(), 0) == data.actionTypeParam;
    case kActionType::FriendFirstMoveStart:
        return byOtherOwnUnit && !battle.field.withoutWalls().find(hasActed);
    case kActionType::FriendMoveStart:
        return byOtherOwnUnit && !actor->isActiveState(kBattleState::TimeStop) && isFreeToAct(unit);
    case kActionType::AnyMoveStart: return true;
    default: return false;
    }
}

Then mSetMoveStartEtcSkill_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (skill.mCheckSuccess() && !isSpent(skill) && holdsAtAnyLaunch(*trigger.unit, skill.data()))
        trigger.fire(skill);
    return Then::Linked;
}

/// A leader's skill takes a launched enemy's command away.
Then mSetMoveStartLeaderSkill_Single(Trigger& trigger, CharacterSkillInfo& part)
{
    if (part.useCounter == 0) return Then::SkipLinked;
    ZynBattleData& launched = *trigger.unit;
    if (part.data().actionType != kActionType::EnemyMoveStartCancel ||
        launched.getSide() != kBattleSideId::Enemy)
        return Then::Linked;

    if (CharacterSkillInfo* command = launched.skills.mGetButtonSkill(false); command && command->active)
        removeOnStandBySkill(launched, *command);
    trigger.queue(part, {.at = Point()});
    return Then::Linked;
}

// --- What goes with a command

/// Most companions are of no use without a target, and leave the case to those that need none.
bool wantsAndFindsTarget(const Trigger& searched, const BattleSkillData& data)
{
    return !searched.found.empty() && !data.noTarget;
}

constexpr kActionType kChasesOfCommands[] = {kActionType::ChaseCommand,
                                             kActionType::ChaseCommandRepeated,
                                             kActionType::ChaseCommandAnyTarget,
                                             kActionType::ChaseCommandNoCombo,
                                             kActionType::ChaseCommandPerTurn,
                                             kActionType::ChaseCommandInLastWave,
                                             kActionType::ChaseCommandCountingTargets,
                                             kActionType::ChaseCommandAboveTargets,
                                             kActionType::ChaseCommandWithRing,
                                             kActionType::ChaseCommandRewind,
                                             kActionType::ChaseCommandWithoutState};

bool chases(Trigger& trigger, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    ZynBattleData& unit = *trigger.unit;
    const bool mayFire = trigger.findsTarget(skill);
    // These can only be judged once the command has played.
    if (isOneOf(data.attackArea.targetCondition,
                {kTargetCondition::InOwnState, kTargetCondition::LivingInOwnState, kTargetCondition::Bound}))
        return true;

    const bool finds = wantsAndFindsTarget(trigger, data);
    switch (data.actionType) {
    case kActionType::ChaseCommandAnyTarget: return mayFire;
    case kActionType::ChaseCommandInLastWave: return finds && mIsLastRound();
    case kActionType::ChaseCommandCountingTargets:
        unit.mChaseTargetCount = finds ? static_cast<int>(trigger.found.size()) : 0;
        return finds;
    case kActionType::ChaseCommandAboveTargets: return finds && data.actionTypeParam < unit.mChaseTargetCount;
    case kActionType::ChaseCommandRewind:
        if (finds) mForceBreakGadget_Backspin(trigger.battle);
        return finds;
    case kActionType::ChaseCommandWithoutState:
        return finds && !unit.isActiveState(kBattleState{data.actionTypeParam});
    default: return finds;
    }
}

int chaseCount(const Battle& battle, const BattleSkillData& data)
{
    const int times = std::max(data.actionTypeParam, 1);
    switch (data.actionType) {
    case kActionType::ChaseCommandRepeated: return times;
    case kActionType::ChaseCommandPerTurn: return times * battle.turn.mTurnNumber;
    default: return 1;
    }
}

Then afterCommand(Trigger& trigger, CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (isOneOf(data.actionType, kChasesOfCommands) && chases(trigger, skill))
        trigger.queue(skill, {.copies = chaseCount(trigger.battle, data)});
    if (data.actionType != kActionType::ChaseCommandOneOf || skill.linked.empty()) return Then::Linked;

    const int drawn = getRandom(0, static_cast<int>(skill.linked.size()) - 1);
    walk(trigger, {skill.linked[static_cast<size_t>(drawn)]}, afterCommand);
    return Then::SkipLinked;
}

/// Companions are asked without a roll, from where the command strikes.
bool askCompanions(ZynBattleData& unit, Point at, const Rule& rule)
{
    if (unit.battle().isAiming()) return false;
    Trigger trigger(unit);
    trigger.position = at;
    walk(trigger, unit.skills.all(), rule);
    return trigger.hasQueued();
}

} // namespace

void mSetMoveStartLeaderSkill(ZynBattleData& launched)
{
    Trigger trigger(launched);
    for (const auto& leaderSkill : launched.battle().shared.leaderSkills) {
        const auto part = std::ranges::find_if(leaderSkill->linked, [](const auto& linked) {
            return linked->data().actionType == kActionType::EnemyMoveStartCancel && linked->useCounter > 0;
        });
        if (part != leaderSkill->linked.end()) walk(trigger, {*part}, mSetMoveStartLeaderSkill_Single);
    }
}

void mSetMoveStartSkill(ZynBattleData& launched)
{
    UnitSkills& skills = launched.skills;
    for (kActionType type :
         {kActionType::MoveStart, kActionType::MoveStartChooseUnit, kActionType::MoveStartTakingTap,
          kActionType::MoveStartHpAtMost, kActionType::MoveStartInLastWave, kActionType::MoveStartOnStandby})
        skills.mSetSkillMovement_StartMoveSkill(type);
    for (kActionType type :
         {kActionType::MoveStartOnStandbyWithTarget, kActionType::MoveStartOnStandbyUnnamed})
        skills.mSetSkillMovement_StartMoveSkill_CheckMovementConditionAndAttackArea(type);
    for (kActionType type :
         {kActionType::MoveStartWhenFirst, kActionType::MoveStartByPull, kActionType::MoveStartByLongPull})
        skills.mSetSkillMovement_StartMoveSkill_CheckMovementCondition(type);
    Launch(launched, atMoveStart).ask(KnownSkill::kMoveStartInAnyArea);
}

void mSetMoveStartEtcSkill(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.withoutWalls())
        if (!unit.isGadget() && !unit.isNoFight() && !unit.isDead()) ask(unit, mSetMoveStartEtcSkill_Single);
}

void mSetMoveStartAfterSkill(ZynBattleData& launched)
{
    launched.skills.mSetSkillMovement_StartMoveSkill(kActionType::AfterMoveStart);
    Launch(launched, afterMoveStart).ask(std::nullopt);
}

void removeOnStandBySkill(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    mRemoveSkill(unit, skill);
    mDealSkillGadgetId(unit.battle(), skill.data().damageCalcParam, &unit);
}

bool mAddCommandSkillBefore(ZynBattleData& unit, Point at, CharacterSkillInfo& command)
{
    return askCompanions(unit, at, [&](Trigger& trigger, CharacterSkillInfo& skill) {
        const kActionType type = skill.data().actionType;
        const bool goesBefore =
            (type == kActionType::BeforeDamagingCommand && mCheckCommandSkillDamageBoost(command.data())) ||
            (type == kActionType::BeforeCommand && skill.checkSkillTimeCount());
        if (goesBefore && trigger.findsTarget(skill) && wantsAndFindsTarget(trigger, skill.data()))
            trigger.queue(skill);
        return Then::Linked;
    });
}

void mAddCommandSkillChase(ZynBattleData& unit, Point at)
{
    askCompanions(unit, at, afterCommand);
}

void addCommandSkillChase_UseAfterTargetSelect(ZynBattleData& user, Point userPos, ZynBattleData& target,
                                               Point targetPos)
{
    askCompanions(user, userPos, [&](Trigger& trigger, CharacterSkillInfo& skill) {
        const BattleSkillData& data = skill.data();
        if (!isOneOf(data.actionType, {kActionType::ChaseChosenUnit, kActionType::ChaseChosenUnitWithRing}))
            return Then::Linked;

        const bool takesChosen = data.attackArea.areaType == kAreaType::Contact;
        const Search between{.from = userPos, .to = targetPos, .limit = skill.getTargetLimit()};
        const bool finds = takesChosen
                               ? mCheckAttackArea(&user, target, data.attackArea, data.battleSkillId)
                               : !mGetTargetList(trigger.battle, &user, data.attackArea, between).empty();
        if (finds || data.noTarget)
            trigger.queue(skill, {.targets = takesChosen ? Units{&target} : Units()}).hasPresetTargets =
                takesChosen;
        return Then::Linked;
    });
}

} // namespace Zyn
