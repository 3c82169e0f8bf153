#pragma once

#include "server/rules/Challenges.h"

namespace server {

/// The "battles" of a quest's start: its waves, whose enemies have their numbers from the quest's strength
/// and carry the challenge's loot.
Array describeBattles(const Tables& tables, const Challenge& challenge, bool withLessons);

} // namespace server
