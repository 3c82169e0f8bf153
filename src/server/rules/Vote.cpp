#include "server/rules/Vote.h"

#include "server/rules/Calendar.h"
#include "server/rules/PointEvents.h"
#include "server/rules/Rewards.h"

#include <algorithm>

namespace server {

namespace {

const StoreTables tables("vote", {"CREATE TABLE votes (player INTEGER, round INTEGER, candidate INTEGER,"
                                  " points INTEGER NOT NULL, PRIMARY KEY (player, round, candidate))"});

ValueMediator rules(const Account& account)
{
    return account.tables.get("vote");
}

Reward tickets(int64_t quantity)
{
    return {ContentType::kVoteTicket, 0, quantity};
}

} // namespace

int64_t Vote::ownPoints() const
{
    int64_t sum = 0;
    for (const Candidate& candidate : candidates)
        sum += candidate.ownPoints;
    return sum;
}

std::optional<Vote> runningVote(Account& account)
{
    const PointEvent event = runningPointEvent(account);
    if (event.id == 0 || event.id != rules(account).getValue("with_event").asInteger()) return std::nullopt;
    Vote vote{.id = rules(account).getValue("id").asInteger(), .round = event.round};
    for (const ValueMediator line : rules(account).getValue("candidates")) {
        const UnitKind* unit = account.tables.unit(line.getValue("unit").asInteger());
        if (!unit) continue;
        const int64_t id = line.getValue("id").asInteger();
        const int64_t own =
            account.store.number("SELECT points FROM votes WHERE player = ? AND round = ? AND candidate = ?",
                                 account.player.id, vote.round, id);
        vote.candidates.push_back({.id = id,
                                   .unit = unit,
                                   .points = doneByOthers(line.getValue("others").asInteger()) + own,
                                   .ownPoints = own});
    }
    std::ranges::stable_sort(vote.candidates, std::greater(), &Vote::Candidate::points);
    return vote;
}

void earnTickets(Account& account)
{
    if (runningVote(account))
        give(account, tickets(rules(account).getValue("tickets_for_a_win").asInteger()));
}

int64_t ticketsLeft(Account& account)
{
    return owned(account, tickets(1));
}

bool cast(Account& account, const Vote& vote, const Ballot& ballot)
{
    int64_t left = ticketsLeft(account);
    for (const auto& [id, points] : ballot) {
        if (points < 1 || points > left || std::ranges::count(vote.candidates, id, &Vote::Candidate::id) == 0)
            return false;
        left -= points;
    }
    if (!take(account, tickets(ticketsLeft(account) - left))) return false;
    for (const auto& [id, points] : ballot)
        account.store.run("INSERT INTO votes VALUES (?, ?, ?, ?)"
                          " ON CONFLICT DO UPDATE SET points = points + excluded.points",
                          account.player.id, vote.round, id, points);
    return true;
}

Object describe(Account& account, const Vote& vote)
{
    Array candidates;
    for (const Vote::Candidate& candidate : vote.candidates)
        candidates.push_back(
            overlaid(describeInDetail(account.tables, {ContentType::kUnit, candidate.unit->number}),
                     Object{{"vote_event_candidate_id", candidate.id},
                            {"point_all", candidate.points},
                            {"point_mine", candidate.ownPoints}}));
    return {{"vote_event_id", vote.id},
            {"vote_event_ticket_count", ticketsLeft(account)},
            {"point_total", vote.ownPoints()},
            {"voted", vote.ownPoints() > 0},
            {"end_at", Calendar::formatSlashed(Calendar::endOfDay())},
            {"vote_event_candidates", std::move(candidates)}};
}

} // namespace server
