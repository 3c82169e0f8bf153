#pragma once

#include "battle/kinds/BattleState.h"
#include "engine/base/geometry.h"

#include <string>

class ZynBattleData;

/// What is seen and heard when a state comes, hurts or goes. Icons and changed coins are `UnitView`'s.
namespace Zyn {

void showArrival(ZynBattleData& unit, kBattleState state, float power);
void showDeparture(ZynBattleData& unit, kBattleState state);
/// For the states that have an animation on the coin.
void setAuraVisible(ZynBattleData& unit, kBattleState state, bool visible);
/// The animation of the damage that a state deals by itself.
std::string stateDamageFile(kBattleState state);

void showIceBreaking(ZynBattleData& unit);
void showShellBreaking(ZynBattleData& unit);
/// Plays the end of a state on the field, after `delay` frames. Nothing for gadgets.
void mSetDisStateEffect(ZynBattleData& unit, int delay, const std::string& file, engine::Point position,
                        float scale);

} // namespace Zyn
