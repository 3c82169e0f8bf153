// The skills that states play around an action's end, and those that end the turn early.

#include "battle/triggers/ActionEnd.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Targets.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"

namespace Zyn {
namespace {

/// Queues a state's skill where the state's holder stands.
SkillRecord& queueAtHolder(ZynBattleData& user, const ZynBattleData& holder, CharacterSkillInfo& skill,
                           Queueing how = {})
{
    // Overwrites any position the caller set. `how` is a copy, so a caller can pass the same
    // settings again for its next record.
    how.at = holder.body().viewPosition();
    SkillRecord& record = Trigger(user).queue(skill, how);
    record.originAtTarget = true;
    return record;
}

/// Those of its sources that play a skill.
std::vector<StateData::Source> skillSources(const ZynBattleData& holder, kBattleState id)
{
    const StateData* state = holder.states.mGetActiveState(id);
    if (!state) return {};
    // A copy, so the filter below leaves the state's own list whole and callers loop over a list
    // of their own.
    std::vector sources = state->sources;
    std::erase_if(sources, [](const StateData::Source& source) { return !source.skillData; });
    return sources;
}

// Death or exclusion of the holder bars only the two drain states; for other states a dead holder
// still passes. `OwnDrainSkill` must also get past the Hushfall check.
bool playsStateSkill(const ZynBattleData& holder, kBattleState state)
{
    if (holder.isGadget() || !holder.isActiveState(state)) return false;
    if (isOneOf(state, {kBattleState::DrainSkill, kBattleState::OwnDrainSkill}) &&
        (holder.mExclusion || holder.isDead()))
        return false;
    return state != kBattleState::OwnDrainSkill || !mCheckBlockSkillStateHushfall(&holder);
}

// Queues the copies of `data` first, then walks its chain depth first with the same user, holder
// and settings. Chained skills are queued once per parent, not once per copy. The chain must not
// lead back to itself, since only an empty `chainSkills` ends the recursion.
void mSetActionStateSkill_Single(ZynBattleData& user, ZynBattleData& holder, const BattleSkillData& data,
                                 const Queueing& how)
{
    // A parameter of 0 still gives one copy, 3 gives three if `kMostCopies` allows, and other
    // action types ignore the parameter.
    const int copies = data.actionType == kActionType::StateSkillRepeated
                           ? std::clamp(data.actionTypeParam, 1, SkillQueue::kMostCopies)
                           : 1;
    for (int i = 0; i < copies; ++i)
        queueAtHolder(user, holder, *fromSource(data, &holder), how);
    for (const BattleSkillData& chained : data.chainSkills)
        mSetActionStateSkill_Single(user, holder, chained, how);
}

bool mSetActionEndForceNextTurnStateSkill(ZynBattleData& holder, kBattleState state)
{
    bool queued = false;
    for (const StateData::Source& source : skillSources(holder, state)) {
        // The target test runs as the holder from its own position, even when the giver will play
        // the skill. A source that finds no target queues nothing.
        const Search search{.from = holder.body().viewPosition()};
        if (mGetTargetList(holder.battle(), &holder, source.skillData->attackArea, search).empty()) continue;
        SkillRecord& record = queueAtHolder(source.giver ? *source.giver : holder, holder,
                                            *fromSource(*source.skillData, &holder));
        if (source.giver) record.triggerData = &holder;
        record.forceNextTurn = queued = true;
    }
    return queued;
}

// A skill that passes its check but has another action type queues nothing, yet still returns
// `Linked`.
Then mSetActionEndForceNextTurnSkill_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!skill.mCheckSuccess()) return Then::SkipLinked;
    if (skill.data().actionType == kActionType::ForceNextTurn) trigger.queue(skill).forceNextTurn = true;
    return Then::Linked;
}

} // namespace

void mSetStateSkills(Battle& battle, kBattleState state, bool actorOnly)
{
    for (ZynBattleData& holder : battle.field.withoutWalls()) {
        if ((actorOnly && &holder != battle.actor()) || !playsStateSkill(holder, state)) continue;
        for (const StateData::Source& source : skillSources(holder, state)) {
            // With `actorOnly` the holder plays the skill itself, even if the source has a giver.
            const bool giverActs = source.giver && !actorOnly;
            SkillRecord& record =
                queueAtHolder(giverActs ? *source.giver : holder, holder, *fromSource(*source.skillData));
            if (giverActs) record.triggerData = &holder;
            if (giverActs && state != kBattleState::DrainSkill) record.triggerBody = &holder;
        }
        // Spent once per holder after all its sources: three sources still cost one call for each
        // count type.
        holder.states.mDecState(kCountType::Use, state);
        holder.states.mDecState(kCountType::UseOneByOne, state);
    }
}

void mSetActionStateSkill(Battle& battle, kBattleState state, bool holderActs, bool livingOnly,
                          bool sparesHolder, bool atFront)
{
    for (ZynBattleData& holder : battle.field.withoutWalls()) {
        if (!holder.isActiveState(state) || (livingOnly && holder.isDead())) continue;
        for (const StateData::Source& source : skillSources(holder, state)) {
            const bool giverActs = source.giver && !holderActs;
            // The holder becomes the set target only when a giver acts and `sparesHolder` is
            // false; otherwise the target list stays empty.
            mSetActionStateSkill_Single(
                giverActs ? *source.giver : holder, holder, *source.skillData,
                {.targets = giverActs && !sparesHolder ? Units{&holder} : Units(), .front = atFront});
        }
        holder.states.mDecState(kCountType::AfterActionSkill, state);
        holder.skills.mSetSkillActionSuccessFlag();
    }
}

bool mSetActionEndForceNextTurnSkill(Battle& battle)
{
    // The first call uses this up even if nothing gets queued, so asking again in the next frame
    // returns false.
    if (!battle.action.once(Once::ForceNextTurn)) return false;
    const bool barsEnemies = mCheckEverbloomState(battle);
    const auto mayForce = [&](const ZynBattleData& unit) {
        return !unit.isDead() && !(barsEnemies && unit.getSide() == kBattleSideId::Enemy);
    };

    bool queued = false;
    for (ZynBattleData& unit : battle.field.ordinary()) {
        if (!mayForce(unit)) continue;
        const Rolled rolled(unit);
        // The first unit whose state queues something ends the search, though several sources of
        // that unit may queue.
        if (!queued) queued = mSetActionEndForceNextTurnStateSkill(unit, kBattleState::ForcesNextTurn);
    }
    // The actor's own skills are asked only when no state has queued one.
    if (ZynBattleData* actor = battle.actor(); !queued && actor && mayForce(*actor))
        ask(*actor, mSetActionEndForceNextTurnSkill_Single);
    // The answer comes from here and not from `queued`, which does not record what `ask` queued.
    return PopContactEvent(battle);
}

} // namespace Zyn
