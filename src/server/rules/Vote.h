#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

namespace server {

/// The vote for everybody's favourite unit, on the days of one of the point events. Won quests bring tickets,
/// and each is a point for a candidate.
struct Vote {
    struct Candidate {
        int64_t id = 0;
        const UnitKind* unit = nullptr; ///< never null
        int64_t points = 0;             ///< of all players
        int64_t ownPoints = 0;
    };

    int64_t id = 0;
    int64_t round = 0;                 ///< of its event; each begins from nothing
    std::vector<Candidate> candidates; ///< the leader first

    int64_t ownPoints() const;
};

/// Nothing on other days.
std::optional<Vote> runningVote(Account& account);
/// What a won quest brings, on a day of the vote.
void earnTickets(Account& account);
int64_t ticketsLeft(Account& account);

/// Points by the candidates' ids.
using Ballot = std::map<int64_t, int64_t>;
/// False, and nothing happens, when a candidate isn't there or the tickets don't suffice.
[[nodiscard]] bool cast(Account& account, const Vote& vote, const Ballot& ballot);

Object describe(Account& account, const Vote& vote);

} // namespace server
