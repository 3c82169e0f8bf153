#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"
#include "game/core/records/UserDeckInfo.h"

/// The lesson on soul chips is played by a team of its own, and the guide sends it off.
namespace SoulChipTutorial {

UserDeckInfo mCreateTeamLayer_SoulChipTutorial();

/// `read` is called when the player has read the guide's message; then a finger points at the start button.
void mShowMessageZNF(engine::Node* screen, const engine::Callback& read);

} // namespace SoulChipTutorial
