#pragma once

#include "battle/field/Geometry.h"

/// Keeps bodies and their pictures together and on the field.
namespace Zyn {

class Battle;

/// Puts the unit's node, and the zone that follows it, at a point of the field.
void placeNode(ZynBattleData& unit, engine::Point point);
/// Puts node and body there.
void placeUnit(ZynBattleData& unit, engine::Point point);
/// Every node goes to its body, and into its place in the drawing order.
void mUpdateObjectPosAll(Battle& battle);
/// The body of a thrown unit goes to where its node has landed.
void mCallBackThrowEnd(ZynBattleData& unit);
/// Brings one who has left the field back to a free place at the border.
void mReturnField(ZynBattleData& unit);
/// Scatters the targets of the running activation over the field.
void mRelocationCharacter(Battle& battle);

/// Applies the player's choice of speed; it holds for the bodies that are made from now on.
void mSetSpeed();
/// What the option menu calls that speed.
const char* speedLabel();

} // namespace Zyn
