#pragma once

#include "server/rules/Friends.h"
#include "server/rules/Units.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace server {

/// Somebody whose unit comes along on a quest: a line of the table "supporters". They and their units aren't
/// in the store; their ids are far from those that are.
struct Supporter {
    int64_t id = 0;
    int64_t userId = 0; ///< also the code by which players find them
    std::string name;
    std::string comment;
    int rank = 0;
    std::string title;
    int titleFrame = 0;
    Unit unit;
    std::vector<Unit> otherLeaders; ///< of their further teams, which friends get to see
    bool takesFriends = true;
    std::optional<Friendship> friendship; ///< with a friend of the player
    int64_t friendPoints = 0;             ///< what the player gets for a quest won with them
};

// The table's lists.
inline constexpr char kAdventurers[] = "adventurers"; ///< other players, who may become friends
inline constexpr char kGuests[] = "guests";           ///< people of the story
inline constexpr char kCompanions[] = "companions"; ///< they offer to come along on every quest
inline constexpr char kRivals[] = "rivals";           ///< those whom the player only meets in rankings

/// Those of a list, but only who come along with this player. Other players are always there.
std::vector<Supporter> loadSupporters(Account& account, const char* list);
/// Of any list, by id or user id.
std::optional<Supporter> findSupporter(Account& account, int64_t id);

Object describe(const Supporter& supporter);
/// The ranks of both sides, and what they bring.
Object describe(const Friendship& friendship);

} // namespace server
