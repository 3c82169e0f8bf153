// The states by which a unit evades a hit.

#include "battle/Battle.h"
#include "battle/field/BeginContact.h"
#include "battle/field/FieldQueries.h"
#include "battle/store/BattleRandom.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/view/Stage.h"

namespace Zyn {
namespace {

constexpr int kEvadeZ = 8;

struct Evasion {
    ZynBattleData& attacker;
    ZynBattleData& defender;

    /// The state's power is its chance in percent.
    bool byChance(kBattleState id, bool shows = true) const
    {
        // With a power of 30, a draw of 29 evades and a draw of 30 does not; a power of 0 fails on
        // each draw and 100 succeeds. Without the state no number is drawn.
        const StateData* state = defender.states.mGetActiveState(id);
        if (!state || getRandom(0, 99) >= state->mGetTotalPower()) return false;
        answer(*state, shows);
        return true;
    }

    /// The state's own skill plays, or else the usual sidestep.
    void answer(const StateData& state, bool shows) const
    {
        // Just the first source's skill is used. The shows argument holds back the sidestep alone,
        // so a state asked with false still plays its skill.
        Trigger trigger(defender);
        if (const BattleSkillData* skill = state.sources.empty() ? nullptr : state.sources.front().skillData)
            trigger.queue(*fromSource(*skill), {.targets = {&attacker}});
        else if (shows)
            playOnce(defender.battle().stage.mainLayer(),
                     "zyn_common_attack_0011_avoid_sometime_0001_root.ssd",
                     {.at = trigger.position, .z = kEvadeZ});
    }

    /// The action's end takes something from one who has evaded in this way.
    bool atAPrice(kBattleState id) const
    {
        const bool evades = byChance(id);
        // A failed draw leaves an earlier evasion marked.
        defender.mEvaded |= evades;
        return evades;
    }

    bool byClone(const StateData& clones) const
    {
        if (defender.mUnitCloneNumber < 1) return false;
        defender.mEvaded = true;
        answer(clones, true);
        return true;
    }

    bool counted(kBattleState id, int& count) const
    {
        const bool evades = byChance(id);
        count += evades;
        return evades;
    }
};

} // namespace

bool mCheckContactThroughState(ZynBattleData& attacker, ZynBattleData& defender)
{
    if (mCheckBlockSkillStateHushfall(&attacker)) return false;
    const Evasion evades{attacker, defender};
    // These two are asked before CannotBeEvaded and so work even against it; what follows does
    // not.
    if (evades.atAPrice(kBattleState::EvadesOnce) || defender.isActiveState(kBattleState::Untouchable))
        return true;
    if (attacker.isActiveState(kBattleState::CannotBeEvaded)) return false;
    if (evades.atAPrice(kBattleState::EvadesOnce2)) return true;
    // An active clone state settles the question without a draw: with no clone left the answer is
    // false, and the states below are not asked.
    if (const StateData* clones = getActiveCloneState(defender)) return evades.byClone(*clones);

    int& evasions = defender.battle().action.evasions;
    // The draws are separate and stop at the first success, so at most one state of this chain
    // answers and is counted. Two states at 50 percent evade 75 times in 100 between them.
    return evades.counted(kBattleState::EvadesCounted2, evasions) ||
           evades.counted(kBattleState::EvadesCounted, evasions) ||
           evades.counted(kBattleState::Dodges, defender.mDodgeCount) ||
           evades.byChance(kBattleState::EvadesUnseen, false) || evades.byChance(kBattleState::Evades2) ||
           evades.byChance(kBattleState::Evades3) || evades.byChance(kBattleState::Evades);
}

bool mCheckContactThroughState_AllSide(ZynBattleData& attacker, ZynBattleData& defender)
{
    // Sides are not compared, no sidestep is shown, and mEvaded stays untouched.
    return !mCheckBlockSkillStateHushfall(&attacker) &&
           Evasion{attacker, defender}.byChance(kBattleState::EvadesAll, false);
}

} // namespace Zyn
