#pragma once

#include "game/core/net/FailedRequest.h"

/// Tells the player what went wrong, over `screen`, and leads on from there: to another try, to support, or
/// to the title.
void showErrorNotice(const FailedRequest& failed, engine::Node* screen);
