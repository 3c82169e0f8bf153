// The shop that takes friend points. It sells tickets for quests, above all.

#include "server/api/Route.h"
#include "server/data/Descriptions.h"
#include "server/routes/Exchanges.h"
#include "server/rules/Rewards.h"

#include <algorithm>

namespace server {

namespace {

constexpr int64_t kPlace = 9;

/// The stage that a ticket opens; null for anything else.
const Stage* stageOf(const Tables& tables, const Reward& thing)
{
    return thing.type == ContentType::kQuestTicket ? tables.stage(thing.id) : nullptr;
}

Object describe(Call& call, const Offer& offer)
{
    Object described = describe(call.tables, offer.thing);
    described["id"] = offer.id;
    described["friend_point"] = offer.price.quantity;
    described["user_quantity"] = owned(call, offer.thing);
    described["exchangeable_count"] = offer.left();
    described["has_exchange_limit"] = offer.limit > 0;
    described["next_reset"] = offer.renewedAt;
    if (const Stage* stage = stageOf(call.tables, offer.thing)) {
        described["tag_number"] = stage->line.getValue("spot/tag_number").asInteger();
        described["limit"] =
            call.tables.item(offer.thing.type, offer.thing.id)->line.getValue("minutes").asInteger();
    }
    return described;
}

Answer rewards(Call& call)
{
    Array rewards;
    for (const Offer& offer : offers(call))
        if (offer.place == kPlace) rewards.push_back(describe(call, offer));
    return Object{{"rewards", std::move(rewards)}};
}

Answer buy(Call& call)
{
    return exchange(call, call.numbers[0]);
}

/// What the hardest quest drops that the ticket opens.
Answer stageRewards(Call& call)
{
    const std::vector<Offer> all = offers(call);
    const auto offer = std::ranges::find(all, call.numbers[0], &Offer::id);
    const Stage* stage = offer != all.end() ? stageOf(call.tables, offer->thing) : nullptr;
    return stage ? Answer(describeDrops(call.tables, stage->quests.back())) : notFound();
}

const Routes routes = {
    {"GET", "/friend_point_exchange_rewards", rewards},
    {"GET", "/friend_point_exchange_rewards/#/stage_rewards", stageRewards},
    {"POST", "/friend_point_exchange_rewards/#/exchanges", buy},
};

} // namespace

} // namespace server
