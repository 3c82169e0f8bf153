#pragma once

// Skills between the actor's stop and the end of its action, in the order in which the flow asks. Those that
// answer say whether a skill plays now; the flow then asks again in the next frame.

enum class kBattleState : int;

namespace Zyn {

class Battle;

bool skillAction_MoveStop(Battle& battle);
bool mBeforeActionEndProcessCheckSkill(Battle& battle);
bool mActionEndSkillFirstCheckProcess(Battle& battle);
bool mActionEndSkillBeforeProcess(Battle& battle);
bool mActionEndSkillAfterProcess(Battle& battle);
bool mSetActionEndStatusUpdateAfterSkill(Battle& battle);
bool setActionEndDamageStateSkill(Battle& battle);
bool mSetActionEndForceNextTurnSkill(Battle& battle);
/// Sets `mOrderEndSkillUsed`.
bool mActionEndOrderTableEndSkillCheck(Battle& battle);

/// Plays the skills for the end of the wave, once.
bool mBattleEndSkillCheckProcess(Battle& battle);
/// Only queues them; true when there are any.
bool mBattleEndSkillCheck(Battle& battle);

/// Fires the skills of the sources of a state.
void mSetStateSkills(Battle& battle, kBattleState state, bool actorOnly);
/// The same after a skill has played.
void mSetActionStateSkill(Battle& battle, kBattleState state, bool holderActs, bool livingOnly,
                          bool sparesHolder, bool atFront);

} // namespace Zyn
