#include "events/festival/FestivalTeam.h"

#include "game/core/text/fill.h"

int32_t FestivalTeam::cost() const
{
    int32_t cost = 0;
    for (const auto& [place, unit] : members)
        cost += unit.cost;
    return cost;
}

RequestFront::Body FestivalTeam::startBody() const
{
    RequestFront::Body deck;
    for (const auto& [place, unit] : members)
        deck[fill("card_%d", {place + 1})] = unit.userCardId;
    for (const auto& [place, units] : supporters) {
        std::string ids;
        for (const UserCardInfo& unit : units)
            ids += (ids.empty() ? "[" : ",") + std::to_string(unit.userCardId);
        deck[fill("card_%d_attachments", {place + 1})] = ids.empty() ? ids : ids + "]";
    }
    return {{"deck", std::move(deck)}};
}
