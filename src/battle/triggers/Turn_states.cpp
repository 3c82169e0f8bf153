// What a unit's states call for around a turn: the skills of their sources, and skills that wait for a state.

#include "battle/triggers/Turn.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/Death.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Hud.h"

using namespace engine;

namespace Zyn {
namespace {

// --- The skills of sources

struct SourceSkill {
    ZynBattleData* giver; ///< null when it no longer fights on the field
    const BattleSkillData& data;
};

/// Those of one kind, from the states that act at that moment.
std::vector<SourceSkill> sourceSkills(const ZynBattleData& holder, kActionKind moment, kActionType kind)
{
    std::vector<SourceSkill> skills;
    for (const StateData& state : holder.states.all())
        for (const StateData::Source& source : state.sources)
            if (state.definition().actionKind == moment && source.skillData &&
                source.skillData->actionType == kind)
                skills.push_back({mGetSkillSourceChara(source.giver), *source.skillData});
    return skills;
}

bool hitsHolder(const BattleSkillData& data)
{
    return data.attackArea.areaType == kAreaType::Contact;
}

void mSetStateTurnStartChainSkill_Single(ZynBattleData& user, ZynBattleData& holder,
                                         const BattleSkillData& data)
{
    if (data.actionType != kActionType::StateAtTurnStart) return;
    SkillRecord& record = Trigger(user).queue(*commandFromSource(data, &user));
    if (&user != &holder && data.actionTypeParam == 1) {
        record.attackPos = holder.body().viewPosition();
        record.originAtTarget = true;
    }
    if (&user != &holder && hitsHolder(data)) record.mAddAttackedInfo(holder);
    for (const BattleSkillData& chained : data.chainSkills)
        mSetStateTurnStartChainSkill_Single(user, holder, chained);
}

// --- Skills that wait for a state

/// The states that give a further action, and the skills that count how often.
constexpr std::pair<kBattleState, kActionType> kCountedExtraActions[] = {
    {kBattleState::OneMoreWithoutSmash, kActionType::ActionEndWithoutSmash},
    {kBattleState::OneMoreAfterSmash, kActionType::ActionEndAfterSmash}};

int usesLeftToGive(const ZynBattleData& unit, kBattleState state, kActionType kind)
{
    int uses = 0;
    for (const auto& skill : unit.skills.all())
        if (skill->data().actionType == kind && skill->data().hasAddState(state)) uses += skill->useCounter;
    return uses;
}

bool actsWithActionLeft(const ZynBattleData& unit)
{
    return &unit == unit.battle().actor() && unit.skills.mIsActionContinuity();
}

bool hasExtraActionByState(const ZynBattleData& unit, const BattleSkillData& data)
{
    for (const auto& [state, kind] : kCountedExtraActions) {
        if (!unit.isActiveState(state)) continue;
        const double left = usesLeftToGive(unit, state, kind), all = unit.states.power(state);
        const bool hasUsedOne =
            data.actionType == kActionType::WhileMoreActionsWithoutState ? left < all : left != all;
        return hasUsedOne && (data.actionTypeParam != 1 || actsWithActionLeft(unit));
    }
    return unit.isActiveState(kBattleState::OneMoreAfterBackAttack);
}

bool isCalledFor(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (!skill.mCheckMovementCondition() || data.movementType != kMovementType::OnTrigger) return false;
    switch (data.actionType) {
    case kActionType::WhileInState: return hasState(unit, data.actionTypeParam);
    case kActionType::FieldHpAtMost: return unit.hpPercent() <= data.actionTypeParam;
    case kActionType::WhileWeakened: return !checkDebufStateGrant(unit);
    case kActionType::WhileOneMore:
        if (!unit.skills.mOneMoreUsed) return hasExtraActionByState(unit, data);
        return data.actionTypeParam != 1 ||
               (unit.isActiveState(kBattleState::OneMoreAction) && actsWithActionLeft(unit)) ||
               (&unit == unit.battle().actor() && unit.battle().action.mOneMoreGranted);
    default: return false;
    }
}

bool isLinkCalledFor(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (!isOneOf(data.actionType,
                 {kActionType::WhileOneMoreWithoutState, kActionType::WhileMoreActionsWithoutState}) ||
        !skill.active || data.movementType != kMovementType::OnTrigger ||
        hasState(unit, data.actionTypeParam))
        return false;
    if (!unit.skills.mOneMoreUsed) return hasExtraActionByState(unit, data);
    return data.actionType != kActionType::WhileMoreActionsWithoutState ||
           (data.actionTypeParamSub == 1 ? actsWithActionLeft(unit) : unit.skills.mIsActionContinuity());
}

/// False while it would be dropped from the queue: it never brought its state, and would be called for again.
bool mayPlay(ZynBattleData& unit, CharacterSkillInfo& link)
{
    return !isSealedAbility(&unit, link) &&
           mCheckEnableSkill(unit.battle(), {.attackData = &unit, .skillInfo = &link});
}

/// The first skill that the unit's states call for, or null. One that waited for a weakness ends with it.
Ref<CharacterSkillInfo> skillCalledFor(ZynBattleData& unit)
{
    for (const auto& skill : Skills(unit.skills.all())) {
        if (skill->runsAs(kActionType::WhileWeakened) && checkDebufStateGrant(unit))
            unit.skills.cancelSkill(*skill);
        if (isCalledFor(unit, *skill) && isAllowed(unit, *skill)) return skill;
    }
    const auto isDue = [&](CharacterSkillInfo& link) {
        return isLinkCalledFor(unit, link) && isAllowed(unit, link) && mayPlay(unit, link);
    };
    for (const auto& skill : unit.skills.all())
        if (CharacterSkillInfo* link = findSkill(skill->linked, isDue)) return link;
    return nullptr;
}

} // namespace

void mSetStateTurnStartChainSkill(Battle& battle)
{
    if (!globals().sIsTurnStart) return;
    for (ZynBattleData& holder : battle.field.withoutWalls())
        for (const auto& [giver, data] :
             sourceSkills(holder, kActionKind::TurnStart, kActionType::StateAtTurnStart))
            mSetStateTurnStartChainSkill_Single(giver ? *giver : holder, holder, data);
}

bool mCheckTurnStartStateEffectEvent(Battle& battle)
{
    if (!battle.turn.once(Once::TurnStartStates)) return false;
    bool destroyed = false;
    for (ZynBattleData& unit : battle.field.withoutWalls()) {
        if (unit.isGadget()) continue;
        if (unit.isActiveState(kBattleState::ShowsReinforcements)) battle.hud.mUpdateEnemyCountBG(true);
        if (unit.isActiveState(kBattleState::FallsAtTurnStart) ||
            (unit.isActiveState(kBattleState::FallsWhenAlone) && isLastOfTeam(battle))) {
            unit.damage.setSelfDestroy();
            destroyed = true;
        }
    }
    return destroyed;
}

bool mSetCharacterStateSkill(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.ordinary()) {
        cancelStateDebufAllClear(unit);
        const Ref<CharacterSkillInfo> skill = skillCalledFor(unit);
        if (!skill) continue;
        const int before = battle.queue.addedSoFar();
        startAndQueue(unit, *skill);
        // The queue refuses a link that has played a hundred times without bringing its state.
        if (battle.queue.addedSoFar() > before) return true;
    }
    return false;
}

bool mSetTurnEndStateChainSkill(Battle& battle)
{
    for (ZynBattleData& holder : battle.field.withoutWalls()) {
        if (holder.skills.mPendingStateChainSkill) continue;
        for (const auto& [giver, data] :
             sourceSkills(holder, kActionKind::BetweenTurns, kActionType::TurnEnd)) {
            if (!giver) continue;
            Trigger(*giver).queue(*commandFromSource(data, nullptr), {.at = Point(), .targets = {&holder}});
            holder.skills.mSetSkillActionSuccessFlag();
            holder.skills.mPendingStateChainSkill = true;
        }
    }
    return PopContactEvent(battle);
}

void mClearTurnEndStateChainSkillFlag(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.withoutWalls())
        unit.skills.mPendingStateChainSkill = false;
}

bool mSetStateChainSkillBeforeMove(ZynBattleData& unit)
{
    if (!unit.isOnField()) return false;
    const BattleSkillData* first = nullptr;
    for (const auto& [giver, data] :
         sourceSkills(unit, kActionKind::BeforeMove, kActionType::StateBeforeMove)) {
        if (!giver) continue;
        SkillRecord& record = Trigger(*giver).queue(*fromSource(data, &unit), {.at = Point()});
        record.targetPos = unit.body().viewPosition();
        if (hitsHolder(data))
            record.mAddAttackedInfo(unit);
        else
            record.attackBody = &unit;
        if (!first) first = &data;
    }
    if (first) PopContactEvent(unit.battle());
    return first && first->suspension;
}

} // namespace Zyn
