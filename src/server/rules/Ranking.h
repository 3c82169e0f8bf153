#pragma once

#include "server/rules/Supporters.h"

#include <cstdint>
#include <optional>
#include <vector>

// The ranking of each week, in which the player meets the rivals of the table "supporters". The table
// "rankings" says what counts and what is won.

namespace server {

/// What a week's ranking counts, by the game's number. They take turns.
enum class RankingKind { EventPoints = 1, PokerChips = 3 };

struct Ranked {
    int64_t points = 0;
    int group = 0;
    std::optional<Supporter> rival; ///< nothing for the player
};

struct Ranking {
    int64_t monday = 0; ///< the game day on which it began
    ValueMediator line; ///< its kind, in the table
    int group = 0;      ///< the player's, from 0
    int64_t points = 0; ///< the player's
    // The best first. The player is among them from the first point on.
    std::vector<Ranked> inGroup;
    std::vector<Ranked> inAll;

    RankingKind kind() const { return RankingKind{whole(line.getValue("kind"))}; }
};

/// The player's place from 1; 0 without points.
int rankIn(const std::vector<Ranked>& players);
/// Whether the place wins what a border brings. The last entry of a list may have none: then it's for all others
/// who have points.
bool isWithin(ValueMediator border, int rank);

Ranking loadRanking(Account& account);
/// Of the ranking that runs now.
RankingKind rankingKind(const Account& account);

/// Counts points if the running ranking asks for such, and tells of it in the answer to a won quest.
void scoreInRanking(Account& account, RankingKind kind, int64_t points, Object& answer);
/// Sets the player's points in the week of their last visit.
void setRankingPoints(Account& account, int64_t points);

/// What the rankings that are over bring the player.
struct RankingPrizes {
    int groupRank = 0;
    int wholeRank = 0;
    std::vector<Reward> ofGroup, ofAll;
};
/// Sends them to the gift box, once.
RankingPrizes payRankings(Account& account);

} // namespace server
