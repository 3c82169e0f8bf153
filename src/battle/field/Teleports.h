#pragma once

// Units that follow others or change places, their weak points, and their pop-ups.

#include "battle/field/Body.h"
#include "engine/base/callback.h"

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
/// The unit's move is over, however early it came to rest: its gadgets that went ahead of it break.
void endVanguards(const ZynBattleData& leader);
void mTraceGadgetScale(ZynBattleData& gadget, const ZynBattleData& parent);
/// Animations stop following the unit.
void mRemoveTrace(ZynBattleData& unit);

/// A free place near `point`, or the point itself.
engine::Point mGetRepopPos(const Battle& battle, engine::Point point, const b2Shape& shape, bool anywhere);
/// Calls back after `frames`, by an action of the screen with `kTeleportTag`.
inline constexpr int kTeleportTag = 1;
void setupForTeleport(Battle& battle, int frames, const engine::Callback& teleport);
/// Moves the body at once, and the node after `frames`.
void mSidePositionChangeSkill(ZynBattleData& unit, b2Vec2 position, int frames, bool immediate);
/// The gadgets that follow those who were moved in that way go with them.
struct ChangeGadgetTraceParentData {
    const ZynBattleData* unit;
    b2Vec2 position;
};
void sidePosiChangeGadgetTraceParent(Battle& battle, const std::vector<ChangeGadgetTraceParentData>& moved,
                                     int frames, bool immediate);

void mRefleshWeakPoint(Battle& battle);
std::optional<WeakPoint> mGetNowWeakPos(const ZynBattleData& unit);

/// The unit's picture rises from its coin while the running activation plays.
void mSetPopupEvent(ZynBattleData& unit);
/// The same with its targets, after `delay` frames. Gives the frame at which they have risen.
int mSetPopupEvent(ZynBattleData& unit, const Units& targets, int delay, bool byMovingGadget);
/// The same for one who lays a zone.
int mSetAreaSkillPopupEvent(ZynBattleData& unit, int delay);

/// Moves the unit's body to a free place, by lot, and gives that place.
engine::Point calculateTeleportPos(ZynBattleData& unit, bool anywhere);
/// Puts the unit's node where its body is, and the gadgets that follow it.
void showAtBody(ZynBattleData& unit);

} // namespace Zyn
