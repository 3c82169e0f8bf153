#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"

/// The rules of the gacha's game of dice, over any screen.
void ShowCeeLoHelpPopUp(engine::Node* parent, const engine::Callback& closed = {});
