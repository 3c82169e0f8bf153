#pragma once

// How a hit shows: a flash and a short stop, or the whole show of a finishing blow. A hit from behind also
// delays the enemy's turn, and that is decided here too.

#include "engine/base/geometry.h"

class ZynBattleData;
struct CalcDamageOption;
namespace engine {
class Node;
}

namespace Zyn {

class Battle;
class SkillEffectPhaseData;

/// In the main layer: the marks of hits, over all units.
inline constexpr int kHitZ = 5;
/// It flashes until the activation ends.
inline constexpr int kBackAttackFlashTag = 33;

struct ShownHit {
    ZynBattleData& attacker;
    ZynBattleData& target;
    engine::Point targetPos;
    engine::Point contactPos;
    const CalcDamageOption& option;
    int delay = 0;      ///< frames before pop-ups and cut-in
    bool force = false; ///< the whole show, whatever the settings
};

/// True when it was the whole show.
bool dealOrdinaryDamageEffectProcess(const ShownHit& hit);
/// For a gadget that carries the attack of `actor`.
bool dealOrdinaryDamageEffectProcess_MoveGadget(const ShownHit& hit, ZynBattleData* actor, bool normalHit,
                                                bool fullAllowed);

/// The cut-in of a unit that has beaten an enemy, after `delay` frames.
void mSetResultEffect_Attack(ZynBattleData& unit, engine::Node& parent, int delay, int tag);
/// That of an own unit that was beaten. Gives the frame at which the battle may go on.
int mSetResultEffect_Attacked(ZynBattleData& unit, engine::Node& parent, int delay);

/// A burst on the target when the running activation ends.
void showBigHitAtEnd(ZynBattleData& target);
/// The screen shakes.
void mCallBackCriticalEffectEnd(Battle& battle, SkillEffectPhaseData& phase);

} // namespace Zyn
