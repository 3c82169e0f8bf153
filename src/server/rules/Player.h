#pragma once

#include "server/data/Store.h"

#include <cstdint>
#include <optional>
#include <string>

namespace server {

/// A player as the server keeps them. Times are seconds since 1970.
struct Player {
    int64_t id = 0;
    std::string code; ///< by which support knows the player
    std::string nickname;
    std::string comment; ///< for other players
    int64_t honour = 0;  ///< the title that the player wears, of the table "honours"

    int64_t exp = 0;
    int64_t stamina = 0; ///< at `staminaAt`; it grows from there
    int64_t staminaAt = 0;
    int64_t money = 0;
    int64_t friendPoints = 0;
    int64_t freeDiamonds = 0;
    int64_t paidDiamonds = 0;
    int64_t unitCapacity = 100; ///< how many units the player can own
    int64_t keptTeams = 5;      ///< how many teams can be kept for later

    int64_t loginDays = 0;
    int64_t firstDay = 0;     ///< the game day on which the player began
    int64_t lastDay = 0;      ///< the game day of the last login
    int64_t termsVersion = 0; ///< of the terms that the player has agreed to
    int64_t shownTerms = 0;   ///< newer ones, which the game shows before it goes home
    bool sawTitleMovie = false;
    bool pushPermitted = true;

    int level() const;
    int64_t maxStamina() const;
    int64_t maxTeamCost() const;
    int64_t maxFriends() const;
    /// How many teams of their own the player may form.
    int64_t maxTeams() const;
    int64_t diamonds() const { return freeDiamonds + paidDiamonds; }
    /// Which day of the player's game it is; the first is 0. Events take turns by it.
    int64_t dayNumber() const;
    /// Which week; the first is 0 and ends on its Monday.
    int64_t weekNumber() const;

    /// A new rank fills the stamina up.
    void gainExp(int64_t amount);

    /// What it has grown to by now. It may lie above the maximum, and then doesn't grow.
    int64_t staminaNow() const;
    int64_t secondsToFullStamina() const;
    /// Takes away, or adds when below 0; what is growing already isn't lost.
    void useStamina(int64_t amount);

    /// Takes the given diamonds before the bought ones. False, and nothing is taken, when there are too few.
    bool payDiamonds(int64_t price);
};

namespace PlayerRules {
constexpr int64_t kSecondsPerStamina = 5 * 60;
constexpr int64_t kLargestUnitCapacity = 500;
constexpr int64_t kMostKeptTeams = 20;
/// The whole experience that a player of this level has at least.
int64_t expOfLevel(int level);
} // namespace PlayerRules

/// Makes a player for an installation's key and gives them an id.
Player createPlayer(Store& store, const std::string& key);
std::optional<Player> loadPlayer(Store& store, int64_t id);
void savePlayer(Store& store, const Player& player);

} // namespace server
