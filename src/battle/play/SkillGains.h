#pragma once

// Skills that fill or drain the skill gauge when they hit.

#include "battle/kinds/EffectType.h"

class ZynBattleData;
struct BattleSkillData;

namespace Zyn {

class Battle;

/// What the amount of a gauge skill may depend on.
struct GaugeHit {
    int combo = 0;
    int children = 0;
    int repopCount = 0;
    ZynBattleData* firstTarget = nullptr;
};

/// False when the effect has nothing to do with the gauge.
bool addSkillPointIfPossible(kEffectType effect, ZynBattleData& unit, const BattleSkillData& data,
                             const GaugeHit& hit);
/// In steps of the gauge; `unit` is null for a skill without a user.
int sCalcSkillGaugeValue(Battle& battle, const ZynBattleData* unit, const BattleSkillData& data,
                         const GaugeHit& hit);

} // namespace Zyn
