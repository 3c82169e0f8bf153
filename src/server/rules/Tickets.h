#pragma once

#include "server/rules/Account.h"

// The ways into quests other than stamina alone: tickets, and the day's lottery.

namespace server {

/// Whether the player has a ticket for the stage, or has opened it with one and is still in time.
bool canEnter(Account& account, const Stage& ticketStage);
/// Takes a ticket, unless the stage is open from the last one. False when there is none.
[[nodiscard]] bool enter(Account& account, const Stage& ticketStage);
/// Gives back the ticket that a quest has taken which began then. If it has bought time that still runs, that
/// time goes on instead.
void returnTicket(Account& account, const Stage& ticketStage, int64_t questBegan);
/// The "quest_tickets" of the player's record.
Array describeTickets(Account& account);

/// The quest that the player has drawn today, which is open to them whatever else they have cleared.
struct Lottery {
    const Stage* stage = nullptr; ///< under which the game lists it; null in a game without one
    const Quest* quest = nullptr; ///< null before a draw and after a win
    int64_t drawsLeft = 0;
};

Lottery loadLottery(Account& account);
void saveLottery(Account& account, const Lottery& lottery);
/// Another quest than the one that is drawn, where there is another. False when no draw is left.
bool draw(const Tables& tables, Lottery& lottery);

} // namespace server
