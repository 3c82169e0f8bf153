#pragma once

#include "server/rules/Challenges.h"
#include "server/rules/Progress.h"

namespace server {

/// Pays all that a won challenge brings and returns the "result" that tells of it. `report` is the "quest"
/// that the game sent: it says which enemies were there, who did best and which aims were met, never how much
/// is paid.
Object win(Account& account, const Challenge& challenge, ValueMediator report);

/// How many but bosses a victory has woken. Where others take their places, in races and soul poker, the
/// report tells it.
int64_t countWokenSleepers(const Quest& quest, ValueMediator report);

/// A quest's "quest_rewards": what its first clear brings, then its further aims with what they bring
/// together.
Array describeAims(const Tables& tables, const Quest& quest, const QuestRecord& record);

} // namespace server
