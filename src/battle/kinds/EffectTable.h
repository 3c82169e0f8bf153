#pragma once

#include "battle/kinds/EffectType.h"

/// What the rules of damage want to know of an effect, whichever skill has it.
struct BattleEffectData {
    bool hasAmount = false;       ///< the damage formula says what it does to hit points
    bool isPure = false;          ///< its amount isn't changed by states, elements, defence or cuts
    bool isDamage = false;        ///< combo, counters and additions take it for a blow of its user
    bool isBoosted = false;       ///< a boost of commands works on it
    bool bringsSubSkills = false; ///< skills that only show themselves with a hit do so with it
};

/// For an effect that leaves hit points alone, nothing of all that.
BattleEffectData gGetBattleEffectData(kEffectType effect);
