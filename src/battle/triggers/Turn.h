#pragma once

// Skills at the start of a wave and at the start and end of a turn, before a unit moves, and for a life
// point. Those that answer say whether a skill plays now; the flow then asks again in the next frame.

class ZynBattleData;
enum class kActionType : int;

namespace Zyn {

class Battle;
class CharacterSkillInfo;
class SkillEffectPhaseData;
class Trigger;

bool mCheckBeforeRoundStartSkillEvent(Battle& battle);
bool mCheckRoundStartSkillEvet(Battle& battle);
/// The skills of a unit that has entered in mid-wave, which has been rolled.
void askEntranceSkills(Trigger& entered);
/// The entrance skills of enemies that had just come when the battle was interrupted.
bool mCheckResumeStartRepopEnemySkillEvent(Battle& battle);
bool mCheckTurnStartSkillEvent(Battle& battle);
void mSetStateTurnStartChainSkill(Battle& battle);
/// True when a unit's state has destroyed it.
bool mCheckTurnStartStateEffectEvent(Battle& battle);
/// Queues one skill that a state holds ready.
bool mSetCharacterStateSkill(Battle& battle);

bool mCheckTurnendGadgetEvent(Battle& battle);
bool mCheckTurnEndSkillEvent(Battle& battle);
bool mSetTurnEndStateChainSkill(Battle& battle);
void mClearTurnEndStateChainSkillFlag(Battle& battle);

/// True when a skill of the unit takes the place of its move.
bool mWaitTurnSkillProcess(ZynBattleData& unit);
/// True when the skill that a state chains to the unit's move suspends it.
bool mSetStateChainSkillBeforeMove(ZynBattleData& unit);
void mSetBeforeMoveEnemySkill(Battle& battle);
/// Shows that the unit makes the skill ready.
void mSetSkillMovementEffect(ZynBattleData& unit, CharacterSkillInfo& skill, SkillEffectPhaseData& phase);

bool mSetUseLifePointSkillEvent_LS(Battle& battle);
bool mSetUseLifePointSkillEvent(Battle& battle);

/// The wave starts again from a saved battle.
bool isResumedWaveStart();
/// One who can't be destroyed counts as standing.
int countFallenOfTeam(const Battle& battle);
/// The newest on the field, or null: the user of leader skills that need one.
ZynBattleData* firstOwnUnit(const Battle& battle);

/// Fires the ownerless skills of one kind; true when one was queued.
bool checkNoParentSkillMovement(Battle& battle, kActionType kind);

} // namespace Zyn
