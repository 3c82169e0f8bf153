#pragma once

#include "server/rules/Account.h"

namespace server {

/// What other players see of the player: "code", "nickname", "comment", "honor" (the title), "leader_card".
Object describeProfile(Account& account);

/// A line of the table "honours".
Object describeTitle(ValueMediator title);

} // namespace server
