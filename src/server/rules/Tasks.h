#pragma once

#include "server/rules/Account.h"

#include <cstdint>

namespace server {

/// Something that a line of a table asks of the player: so many of a deed, `"deed": "fuse", "times": 3`, or a
/// stage, `"cleared": 11002`.
struct Task {
    int64_t done = 0;
    int64_t amount = 1;
    bool isCounted = true; ///< a stage is cleared or it isn't

    bool isDone() const { return done >= amount; }
};

/// How far the player is with it. Only deeds since that game day count.
Task loadTask(Account& account, ValueMediator line, int64_t sinceDay = 0);

} // namespace server
