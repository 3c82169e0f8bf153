#pragma once

#include "battle/play/SkillRecord.h"

class ZynBattleData;

namespace Zyn {

class Battle;

/// Takes records from the queue until one becomes the running activation or opens a choice; false when none
/// did. It may be called from within itself. Inside a physics step it does nothing.
bool PopContactEvent(Battle& battle);

/// While a unit has the field to itself, only its own records play.
bool mCheckEnableSkill(const Battle& battle, const SkillRecord& record);
/// Whether the record's hit leaves marks on the field.
bool mCheckContactEffectView(const Battle& battle, const SkillRecord& record);

/// Gadgets take their damage, and the broken ones leave the field.
void gadgetDeadProcess(Battle& battle);
/// Breaks it, whatever its hit points.
void takeGadgetAway(ZynBattleData& gadget);

} // namespace Zyn
