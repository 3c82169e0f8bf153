#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace server {

/// One try at a quest, from its start to its end. A player has one at a time.
struct Challenge {
    /// What an enemy leaves when it's beaten.
    struct Loot {
        int64_t enemy = 0;
        Reward reward;
        bool isTarget = false;
    };

    int64_t id = 0;
    const Quest* quest = nullptr; ///< null only after findInterrupted()
    std::vector<int64_t> members; ///< the ids of the team's units
    int64_t supporter = 0;
    int64_t stamina = 0;  ///< its price, as the player was told
    bool isDrawn = false; ///< it's the lottery's quest
    bool isPaid = false;
    int64_t diamonds = 0;       ///< spent on going on after defeats
    int64_t boughtDiamonds = 0; ///< of which so many were bought
    int64_t startedAt = 0;
    std::vector<Loot> loot;
};

/// What the enemies of the quest will leave this time.
std::vector<Challenge::Loot> rollLoot(Account& account, const Quest& quest);

/// Stores it in place of the player's last one, and gives it its id.
void begin(Account& account, Challenge& challenge);
/// Takes stamina or a ticket, unless that has been done. False when the player has too little.
[[nodiscard]] bool pay(Account& account, const Challenge& challenge);
/// Takes so many diamonds, and the player fights on after a defeat. False when there are too few.
[[nodiscard]] bool payContinue(Account& account, const Challenge& challenge, int64_t diamonds);
/// The player can't go on with it: ends it, and gives back what these two have taken and the soul chips
/// that have healed its members. The ticket of a quest that has left the game is lost.
void giveBack(Account& account, const Challenge& challenge);
/// Nothing when it isn't the player's or has ended. Whoever fights on may take as long as they like.
std::optional<Challenge> findChallenge(Account& account, int64_t id);
/// Also finds one whose quest has left the game.
std::optional<Challenge> findInterrupted(Account& account, int64_t id);
/// Whether the game may still go on with it after an interruption: for a day.
bool canResume(const Challenge& challenge);
void endChallenge(Account& account);

} // namespace server
