#pragma once

#include "server/data/Store.h"
#include "server/data/Tables.h"
#include "server/rules/Player.h"

namespace server {

/// One player with all that the rules need to look after what is theirs. Every `Call` is one.
struct Account {
    Store& store;
    const Tables& tables;
    /// Change it as you like: whoever opened the account stores it at the end.
    Player player;
};

} // namespace server
