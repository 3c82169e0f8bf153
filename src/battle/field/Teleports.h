#pragma once

// Units that follow others or change places, their weak points, and their pop-ups.

#include "battle/field/Body.h"
#include <optional>

namespace Zyn {

class Battle;

/// Where an enemy's weak point is shown.
struct WeakPoint {
    engine::Point position;
    float scale = 1;
};

/// One frame of a gadget that follows another.
void followGadgetToParent(ZynBattleData& gadget);
void mTraceGadgetScale(ZynBattleData& gadget, const ZynBattleData& parent);
/// Animations stop following the unit.
void mRemoveTrace(ZynBattleData& unit);

/// A free place near `point`, or the point itself.
engine::Point mGetRepopPos(const Battle& battle, engine::Point point, const b2Shape& shape, bool anywhere);
/// Moves the body at once, and the node after `frames`.
void mSidePositionChangeSkill(ZynBattleData& unit, b2Vec2 position, int frames, bool immediate);

void mRefleshWeakPoint(Battle& battle);
std::optional<WeakPoint> mGetNowWeakPos(const ZynBattleData& unit);

/// The unit's picture rises from its coin while the running activation plays.
void mSetPopupEvent(ZynBattleData& unit);
/// The same with its targets, after `delay` frames. Gives the frame at which they have risen.
int mSetPopupEvent(ZynBattleData& unit, const Units& targets, int delay, bool byMovingGadget);

/// Moves the unit's body to a free place, by lot, and gives that place.
engine::Point calculateTeleportPos(ZynBattleData& unit, bool whenAttacked);
/// The player has skipped a cut-in: a teleport that waits for its end happens now.
void callbackFunctionImmediately(Battle& battle);

} // namespace Zyn
