// The frogs at the fountain: they are fed until they have grown, and caught.

#include "server/rules/Fountain.h"

#include "framework/core/util/Random.h"
#include "server/api/Route.h"
#include "server/rules/Gifts.h"
#include "server/rules/Rewards.h"

#include <algorithm>

namespace server {

namespace {

constexpr int kNoFrogs = 18101, kTooLittleMoney = 18102;
/// What follows a catch, as the screen plays it.
enum Luck { kNothing = 0, kNoLuck = 1, kNewFrogs = 2 };

ValueMediator rules(const Call& call)
{
    return call.tables.get("fountain");
}

Answer look(Call& call)
{
    return describe(call, loadFountain(call));
}

/// Frogs that the player hasn't seen yet stay.
Answer catchFrogs(Call& call)
{
    gorvanBase::Data::yajlJson::Parser seen;
    seen.parse(call.body.getValue("event_data").asString());
    Fountain fountain = loadFountain(call);
    const auto frogs = static_cast<size_t>(std::clamp<int64_t>(
        seen.getRoot().getValue("quantity").asInteger(), 0, static_cast<int64_t>(fountain.sizes.size())));
    if (frogs == 0) return fail(kNoFrogs, "いま つかまえられる カエルは いません。");
    std::vector<Reward> rewards = rewardsOf(call.tables, fountain);
    rewards.resize(std::min(rewards.size(), frogs));
    for (const Reward& reward : rewards)
        sendGift(call, reward, "ふんすいの カエル");
    fountain.remove(frogs);

    const int lot = gorvanBase::Random::between(1, 100);
    const int again = whole(rules(call).getValue("again_percent"));
    const int noLuck = whole(rules(call).getValue("no_luck_percent"));
    const int luck = lot <= again ? kNewFrogs : lot <= again + noLuck ? kNoLuck : kNothing;
    if (luck == kNewFrogs) {
        fountain.since -= static_cast<int64_t>(frogs) * Fountain::kInterval;
        fountain.sizes.resize(std::min(fountain.sizes.size() + frogs, Fountain::kRoom), 1);
    }
    saveFountain(call, fountain);
    return overlaid(describe(call, fountain), Object{{"lottery_result", luck}});
}

/// Each that isn't fully grown may grow by one size.
Answer feed(Call& call)
{
    Fountain fountain = loadFountain(call);
    const int64_t price = rules(call).getValue("growth_price").asInteger();
    const auto growing = static_cast<int64_t>(fountain.countGrowing());
    if (growing == 0) return fail(kNoFrogs, "おなかの すいた カエルは いません。");
    if (!take(call, {ContentType::kMoney, 0, price * growing}))
        return fail(kTooLittleMoney, "ゴールドが たりません。");
    for (int& size : fountain.sizes)
        if (size < Fountain::kFullyGrown &&
            gorvanBase::Random::between(1, 100) <= whole(rules(call).getValue("growth_percent")))
            ++size;
    saveFountain(call, fountain);
    return describe(call, fountain);
}

const Routes routes = {
    {"GET", "/map_events/2", look},
    {"POST", "/map_events/2/achievement", catchFrogs},
    {"POST", "/map_events/2/breed", feed},
};

} // namespace

} // namespace server
