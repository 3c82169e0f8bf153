#pragma once

// The zones that enemies lay on the field.

class ZynBattleData;

namespace Zyn {

class Battle;
struct CharacterAreaSystemSkillInfo;
class SkillEffectPhaseData;

/// Lets the enemies lay their zones; true while that is shown.
bool mCreateAreaSkillEffect(Battle& battle, float seconds);
/// Whether the unit has entered or left a zone.
void mCheckAreaSkillContact(ZynBattleData& unit);
void mUpdateAreaState_BattleEnd(Battle& battle);
void mUpdateAreaState_TurnEnd(Battle& battle);
/// An own unit loses what zones gave it; an enemy's own zone ends.
void mRemoveCharacterAreaState(ZynBattleData& unit);
void mRemoveAreaSkill(ZynBattleData& unit, CharacterAreaSystemSkillInfo& skill);

/// The field changes its look as time stops, and the skills answer that wait for it.
void mChangeBackGroundWorldVorn(Battle& battle);
void mChangeBackGroundMirek(Battle& battle);
void mCallBackSkillShuffleActionCount(Battle& battle, SkillEffectPhaseData& phase);

} // namespace Zyn
