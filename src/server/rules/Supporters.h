#pragma once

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
    int64_t userId = 0;
    std::string name;
    int rank = 0;
    std::string title;
    int titleFrame = 0;
    Unit unit;
    bool isFriend = false;
    int64_t friendPoints = 0; ///< what the player gets for a quest won with them
};

/// Those of one of the table's lists, "adventurers" or "guests", who come along with this player.
std::vector<Supporter> loadSupporters(Account& account, const char* list);
/// Of any list, by id or user id.
std::optional<Supporter> findSupporter(Account& account, int64_t id);

/// The player's friends are among the adventurers. Nothing happens for one who is a friend already.
void befriend(Account& account, const Supporter& adventurer);
int64_t countFriends(Account& account);

Object describe(const Supporter& supporter);

} // namespace server
