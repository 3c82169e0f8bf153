#pragma once

// A skill that waits in mid-move for the player to choose a unit or a place: `battle.action.mTargetSelect`.

namespace Zyn {

class Battle;

/// Dims all who can't be chosen.
void beginSkillChoice(Battle& battle);
/// Plays the skill once the choice is made.
void updateSkillChoice(Battle& battle);
void endSkillChoice(Battle& battle);

} // namespace Zyn
