#pragma once

// One frame of a move: who drives, who bounces, the physics step, and the pictures that follow the bodies.

class ZynBattleData;

namespace Zyn {

class Battle;

enum class Motion {
    Moving,
    AtRest,
    SkillPlays, ///< the actor has stopped and a skill answers that; the world has not stepped
};
Motion moveBodies(Battle& battle);

/// A unit that has passed through walls comes to lie on the field.
void landOnField(ZynBattleData& unit);
/// So does every unit whose coin lies outside.
void returnStrays(Battle& battle);
/// Everybody may be hit again at once.
void forgetLastContacts(Battle& battle);

} // namespace Zyn
