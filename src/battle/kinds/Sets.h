#pragma once

// The sets of codes that several rules test.

#include "battle/kinds/Category.h"
#include "battle/kinds/EffectType.h"
#include "battle/kinds/BattleState.h"

/// Gadgets that nothing counts as items on the field.
inline constexpr kCategory kUncountedGadgets[] = {G#8, G#17, G#21, G#30};

/// The effects that heal, cure or seal, and so are no attack.
inline constexpr kEffectType kHarmlessEffects[] = {E#2, E#19, E#54, E#58, E#60, E#66, E#95, E#106, E#111};

/// In the order in which they turn a hit into a strong one.
inline constexpr kBattleState kOpenToElementsStates[] = {S#60, S#289, S#149, S#683};
/// In the order in which they are asked.
inline constexpr kBattleState kFixedAttackStates[] = {S#391, S#449, S#530};
inline constexpr kBattleState kFixedDefenceStates[] = {S#392, S#531};
inline constexpr kBattleState kCloneStates[] = {S#278, S#347, S#390, S#624};
inline constexpr kBattleState kWeakPointStates[] = {S#78, S#145, S#252, S#262, S#405};
/// Those that add to an enemy's action count.
inline constexpr kBattleState kDelayStates[] = {S#28, S#48, S#177};
