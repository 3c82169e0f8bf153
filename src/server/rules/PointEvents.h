#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <vector>

// Four point events take turns, one a day of the player's game. Won quests pay points of the day's event.
// The table "point_events" has what the points bring.

namespace server {

struct PointEvent {
    ValueMediator line; ///< in the table "point_events"
    int64_t id = 0;
    int64_t round = 0;       ///< its game day, which stays the same when the table gets another event
    bool hidesTotal = false; ///< in this round nobody sees what all have earned together
};

/// One of the rewards of an event, and how far the player is with it.
struct EventReward {
    enum Kind {
        kTogether = 1, ///< for the points of all players, if the player has some, too
        kOwn = 2,      ///< for the player's own
        kStart = 3,    ///< once, for coming
        kExchange = 4, ///< points are paid for it
    };
    Kind kind{};
    int64_t id = 0;
    Reward reward;
    ValueMediator line;
    int64_t received = 0;  ///< how often
    int64_t available = 0; ///< how often it can be received now; of an exchange, whatever the points allow
    int64_t point = 0;     ///< its price, or the points at which it comes next
    int64_t again = 0;     ///< it comes again every so many points; 0: only once
    int64_t times = 0;     ///< how often each round allows it; 0: as often as it comes
    bool isUsedUp = false; ///< it comes again, but not in this round

    int64_t price() const { return kind == kExchange ? point : 0; }
};

PointEvent runningPointEvent(const Account& account);
/// The line about units of a kind that bring more points; no value for the others.
ValueMediator findEventHelper(const PointEvent& event, const UnitKind& kind);
/// Points to spend are left of those that were earned.
int64_t pointsLeft(Account& account, const PointEvent& event);
int64_t pointsEarned(Account& account, const PointEvent& event);
/// Of all players; 0 where each collects alone. It grows with the hours of the day.
int64_t pointsOfAll(Account& account, const PointEvent& event);
/// How much of what the other players do in a day they have done by now.
int64_t doneByOthers(int64_t inADay);
/// Counts points of the running event.
void earnPoints(Account& account, int64_t points);

/// In the order of the table.
std::vector<EventReward> loadEventRewards(Account& account, const PointEvent& event);

enum class ReceiveEventReward { Done, NothingToReceive, TooFewPoints };
ReceiveEventReward receive(Account& account, const PointEvent& event, int64_t rewardId, int64_t times);

/// The event as its own screen reads it, with its rewards.
Object describe(Account& account, const PointEvent& event);
/// As a quest's result tells of it.
Object describeForResult(Account& account, const PointEvent& event);
/// The big button of the home screen. Empty while the first lessons last.
Object describeEventButton(Account& account);

} // namespace server
