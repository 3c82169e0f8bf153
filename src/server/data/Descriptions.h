#pragma once

#include "server/data/Tables.h"

// How the game is told about things that are the same for every player, in answers and in packed files.

namespace server {

/// What every unit of the kind has, friend or enemy: numbers, names, element, "character".
Object describe(const UnitKind& kind);

/// A reward with the keys of all screens that show one: "content_type", "content_id", "quantity", "name",
/// "text", "number", "rarity" and more. Each reads those that it knows.
Object describe(const Tables& tables, const Reward& reward);

/// The "quest" of the quest's file, which the answer to its start repeats.
Object describe(const Tables& tables, const Quest& quest);
/// What it also says in a quest with rules of its own: borders, and what is won for them.
Object describeMode(const Tables& tables, const Quest& quest);
/// What the quest may drop, as the popups with its rewards list it.
Object describeDrops(const Tables& tables, const Quest& quest);
// A border of a soul poker or a time attack as the table "modes" has it.
Object describeChipBorder(const Tables& tables, ValueMediator border);
Object describeTimeBorder(const Tables& tables, ValueMediator border);
inline int64_t millisecondsOf(ValueMediator timeBorder)
{
    return timeBorder.getValue("time").asInteger() * 1000;
}

} // namespace server
