#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <optional>
#include <vector>

// The player's friends are adventurers of the table "supporters", and are named by their ids there.

namespace server {

namespace FriendRules {
constexpr int64_t kMostFavourites = 3;
constexpr int kSilverRank = 5, kHighestRank = 10; // each brings a badge
/// How many quests a rank of friendship takes.
int64_t questsOfRank(int rank);
int rankOf(int64_t quests);
} // namespace FriendRules

/// How the player and a friend get on. Each side has a rank, by the quests won with the other's unit.
struct Friendship {
    bool isFavourite = false;
    int64_t borrowed = 0; ///< quests that the player has won with the friend's unit
    int64_t lent = 0;     ///< the friend's with the player's leader, which they borrow once a night

    /// What a quest with the friend's unit brings on top, as a share.
    double bonus() const;
};

std::optional<Friendship> findFriendship(Account& account, int64_t adventurer);
int64_t countFriends(Account& account);
int64_t countFavourites(Account& account);

/// Nothing happens for one who is a friend already.
void befriend(Account& account, int64_t adventurer);
/// So many nights have passed, in each of which every friend has borrowed the player's leader.
void spendNights(Account& account, int64_t nights);
void endFriendship(Account& account, int64_t adventurer);
void makeFavourite(Account& account, int64_t adventurer);
/// A quest was won with this one's unit.
void noteQuestWith(Account& account, int64_t adventurer);

/// An adventurer who would like to be the player's friend.
struct FriendRequest {
    int64_t adventurer = 0;
    int64_t sentAt = 0;
};
/// Those that wait for an answer, the oldest first. Adventurers ask by themselves once the player has cleared
/// the stage that their line names in "asks_after", and take a refusal for good.
std::vector<FriendRequest> loadFriendRequests(Account& account);
void endFriendRequest(Account& account, int64_t adventurer);

} // namespace server
