#pragma once

#include "server/rules/Account.h"

namespace server {

/// Pays the player for the help that their leader has been to friends since the last report, and describes it
/// for the home screen. Empty when there was none. The first time that any friendship reaches a rank brings a
/// reward of the table "friend_rewards".
Object reportHelp(Account& account);

} // namespace server
