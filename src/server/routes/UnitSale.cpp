// Units are sold for coins, and the precious ones for rings, too.

#include "server/api/Route.h"
#include "server/rules/Deeds.h"
#include "server/rules/Rewards.h"
#include "server/rules/Visits.h"

namespace server {

namespace {

Answer sellUnits(Call& call)
{
    std::vector<int64_t> ids;
    for (const ValueMediator id : call.body.getValue("target_ids"))
        ids.push_back(id.asInteger());
    if (ids.empty()) return badRequest();

    constexpr int kCannotBeSold = 14001;
    const std::optional<std::vector<Unit>> sold = spendUnits(call, ids);
    if (!sold) return fail(kCannotBeSold, "つかっている ユニットと かりている ユニットは\n売れません。");
    noteDeed(call, Deed::SellUnit, std::ssize(*sold));
    int64_t coins = 0, rings = 0;
    for (const Unit& unit : *sold) {
        coins += unit.price();
        rings += unit.kind->saleRings;
    }
    give(call, {ContentType::kMoney, 0, coins});
    give(call, {ContentType::kRing, 0, rings});
    return Object{{"money", coins}, {"ring", rings}, {"current_user", currentUser(call)}};
}

const Routes routes = {
    {"POST", "/user_cards/disposal", sellUnits},
};

} // namespace

} // namespace server
