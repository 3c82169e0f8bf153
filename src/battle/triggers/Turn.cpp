#include "battle/triggers/Turn.h"

#include "battle/Battle.h"
#include "battle/NotYet.h"
#include "battle/field/Field.h"
#include "battle/flow/TurnEnd.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/triggers/Death.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"

namespace Zyn {
namespace {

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
    const int hpPercent = toInteger<int>(unit.mGetCurrentHpRate() * 100);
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

} // namespace

bool mCheckBeforeRoundStartSkillEvent(Battle&)
{
    return notYet(false);
}

bool mCheckRoundStartSkillEvet(Battle&)
{
    return notYet(false);
}

bool mCheckResumeStartRepopEnemySkillEvent(Battle&)
{
    return notYet(false);
}

bool mCheckTurnStartSkillEvent(Battle&)
{
    return notYet(false);
}

bool mCheckTurnStartStateEffectEvent(Battle&)
{
    return notYet(false);
}

bool mSetCharacterStateSkill(Battle&)
{
    return notYet(false);
}

bool mCheckTurnendGadgetEvent(Battle&)
{
    return notYet(false);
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

bool mSetTurnEndStateChainSkill(Battle&)
{
    return notYet(false);
}

void mClearTurnEndStateChainSkillFlag(Battle&)
{
    notYet();
}

bool mWaitTurnSkillProcess(ZynBattleData&)
{
    return notYet(false);
}

bool mSetStateChainSkillBeforeMove(ZynBattleData&)
{
    return notYet(false);
}

void mSetBeforeMoveEnemySkill(Battle&)
{
    notYet();
}

void mSetSkillMovementEffect(ZynBattleData&, CharacterSkillInfo&, SkillEffectPhaseData&)
{
    notYet();
}

bool mSetUseLifePointSkillEvent_LS(Battle&)
{
    return notYet(false);
}

bool mSetUseLifePointSkillEvent(Battle&)
{
    return notYet(false);
}

bool checkNoParentSkillMovement(Battle& battle, kActionType kind)
{
    return ask(battle, battle.shared.sNoParentSkillArray, [=](Trigger& trigger, CharacterSkillInfo& skill) {
        if (skill.mCheckSuccess() && skill.data().actionType == kind) trigger.fire(skill);
        return Then::SkipLinked;
    });
}

} // namespace Zyn
