#pragma once

// What is settled between two actions and between two turns.

class ZynBattleData;

namespace Zyn {

class Battle;

/// Applies the damage that was booked, decides whether the actor has earned one more action, takes the dead
/// off the field and judges the wave. It may be called again and again: without new damage nothing changes.
void turnEndProcess(Battle& battle);

/// The states' work at a turn's end, once. True while the flow has to wait for it.
bool mCheckChangeTurnProsess(Battle& battle);
/// Counts the turn, and starts the next one after a short pause.
void mNextRound(Battle& battle, bool showsTelop);
/// The same, whoever was still to act.
void mForceNextRound(Battle& battle, bool showsTelop);
/// At the end of a skill that ends the turn at once.
void mForceNextRoundCallBack(Battle& battle);

/// Lets the skills of the fallen count their lives down; true when a skill plays now.
bool updateLiveCount(Battle& battle);
/// Takes away the effects that the unit's states show only while it moves.
void beforeActionEndState(ZynBattleData& unit);

/// Whether `turn` is a multiple of `period` turns on the field for the unit. A period of 0 always holds.
bool sIsCycleTurnSincePop(const ZynBattleData* unit, int period, int turn);
/// Whether `turn` is among the unit's first `turns` on the field.
bool sIsWithinTurnsSincePop(const ZynBattleData* unit, int turns, int turn);

} // namespace Zyn
