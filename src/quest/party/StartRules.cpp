#include "quest/party/StartRules.h"

#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"

StartRules::Ticket StartRules::judgeTicket(const QuestTicketInfo* ticket)
{
    if (!ticket) return Ticket::Expired;
    if (!ticket->expiration.empty() && HeaderData::isCurrentTicketExpired(ticket->expiration))
        return Ticket::Expired;
    const bool isForAPeriod = ticket->ticketType == QuestTicketInfo::kForAPeriod;
    if (isForAPeriod && !HeaderData::isCurrentTicketExpired(ticket->lastValidPeriod)) return Ticket::Open;
    if (ticket->quantity >= 1) return Ticket::Spend;
    return isForAPeriod ? Ticket::TimeIsUp : Ticket::NoneLeft;
}

std::string StartRules::sceneBefore(const DungeonData::QuestInfo& quest)
{
    if (quest.scenarioId <= 0 || quest.scenarioCategory <= 0) return {};
    if (quest.bossBeforeEvent) return fill("quest_%d_boss", {quest.scenarioId});
    return quest.openingEvent ? fill("quest_%d_op", {quest.scenarioId}) : "";
}
