#pragma once

#include "battle/store/QuestCardInfo.h"
#include "engine/base/geometry.h"

namespace Zyn {

class Battle;

/// What the lessons on drops leave standing, until they send it off.
inline constexpr int kWaitingDropTag = 18; ///< in the main layer
inline constexpr int kWaitingDropPictureTag = 20;
inline constexpr int kWaitingAuraTag = 19; ///< on the screen
/// On the screen, while a drop is on its way.
inline constexpr int kDropAuraTag = 40;

/// The drop jumps out at a point of the field after `delay` frames, and flies to its counter as a light.
/// Gives the frame at which the next one may jump.
int showDrop(Battle& battle, const QuestCardInfo::DropInfo& drop, engine::Point at, int delay);
/// That light, from a point of the screen.
void flyToDropCounter(Battle& battle, engine::Point from, int delay);
/// Empty when it has none.
std::string dropPicture(const QuestCardInfo::DropInfo& drop);

} // namespace Zyn
