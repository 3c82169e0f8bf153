#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"
#include "home/bonus/SupportBonus.h"

#include <cstdint>

/// Tells what the player's unit has done for friends since the last visit: who has come closer, what that has
/// brought, and the friend points earned.
namespace SupportReport {

/// `friendPoints` are all that the player has. False, and nothing is shown, when there is nothing to tell.
bool show(engine::Node* screen, const SupportBonus& bonus, int32_t friendPoints,
          const engine::Callback& closed);

} // namespace SupportReport
