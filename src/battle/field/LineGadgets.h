#pragma once

// The walls that some skills leave along the path of a move.

#include "engine/base/geometry.h"

#include <vector>

class ZynBattleData;
struct BattleGadgetData;

namespace Zyn {

class Battle;
class SkillEffectPhaseData;

struct Stretch {
    engine::Point from, to;

    bool operator==(const Stretch&) const = default;
};
/// The path from corner to corner, without the stretches that are too short to be seen.
std::vector<Stretch> straightStretches(const std::vector<engine::Point>& path);

/// A gadget on the stretch, chained to its owner.
void layLine(const Stretch& stretch, const BattleGadgetData& data, ZynBattleData& owner);
/// Where one lies whose node stands so.
Stretch stretchOfLine(engine::Point middle, float rotation, float scaleY);

/// At the activation's end: a gadget on each stretch of the actor's path, in place of the attacker's last
/// ones.
void mCallBack_LineGadget(Battle& battle, SkillEffectPhaseData& phase);

} // namespace Zyn
