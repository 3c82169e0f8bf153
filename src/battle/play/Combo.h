#pragma once

// The hits that follow each other in one action.

class ZynBattleData;

namespace Zyn {

class Battle;
struct SkillEffectPhaseStackData;

/// Counts hits, and fires the skills that wait for a count. With `boosted` the actor's states multiply them.
void mAddComboCount(Battle& battle, int amount, bool boosted = true);
void mSetComboCount(Battle& battle, int count);
/// Some attackers count down from here.
inline constexpr int kComboCountdownStart = 100;
bool countsComboDown(const ZynBattleData* attacker);
/// With a unit, the loss is shown at its place.
void comboReset(Battle& battle, const ZynBattleData* shownAt = nullptr);
/// What the count would be with the skills of the record's user that raise it. The running hit notes them in
/// `countedAdditions`.
int mCheckComboCountUpSkill(const SkillEffectPhaseStackData& record, int combo, bool backAttack,
                            bool targetReady);
/// What it would be with its command skills.
int mCheckComboCountUpCommandSkill(const SkillEffectPhaseStackData& record, int combo);

} // namespace Zyn
