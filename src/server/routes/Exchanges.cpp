// The exchange places: shops that take stamps, points and tickets from the quests and the gacha.

#include "server/routes/Exchanges.h"

#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/Deeds.h"
#include "server/rules/Gifts.h"
#include "server/rules/Materials.h"
#include "server/rules/Progress.h"
#include "server/rules/Visits.h"

#include <algorithm>

namespace server {

namespace {

enum Refused { kTooLittle = 19000, kNoneLeft = 19001, kIsGone = 19100 };

/// When the player can have it as often as before; kNever unless the offer is renewed.
int64_t renewalOf(ValueMediator line)
{
    if (line.getValue("weekly").asBoolean()) return Calendar::endOfWeek();
    if (line.getValue("monthly").asBoolean()) return Calendar::endOfMonth();
    return Offer::kNever;
}

Object describe(Call& call, const Offer& offer)
{
    const bool isUnit = offer.thing.type == ContentType::kUnit;
    Object price = copyOf(call.tables.item(offer.price.type, offer.price.id)->line.getValue("keys")).object();
    price["id"] = offer.id;
    price["quantity"] = offer.price.quantity;
    Object described = {{"id", offer.id},
                        {"exchange_place", offer.place},
                        {"tab_type", isUnit ? "card" : "item"},
                        {"exchangeable_count", offer.left()},
                        {"next_reset", offer.renewedAt},
                        {"reset_flag", offer.renewedAt != Offer::kNever},
                        {"allow_one", int{offer.isOnlyOne}},
                        {"posable", !offer.isOnlyOne || offer.left() > 0},
                        {"warning", warningBefore(call, offer.thing)},
                        {"rewards", Array{describe(call.tables, offer.thing)}},
                        {"materials", Array{std::move(price)}}};
    if (isUnit) described["cards"] = Array{describe(Unit{.kind = call.tables.unit(offer.thing.id)})};
    return described;
}

/// Whether a quest of the story still brings it for sure.
bool comesWithStory(Call& call, const Reward& thing)
{
    const Progress progress(call);
    const auto isIt = [&](const Reward& reward) { return reward.isSameThing(thing); };
    for (const Stage& stage : call.tables.stages()) {
        if (stage.list != Stage::List::Story) continue;
        for (const Quest& quest : stage.quests) {
            const QuestRecord record = progress.record(quest);
            if (record.clears == 0 && std::ranges::any_of(quest.firstRewards, isIt)) return true;
            if (!record.hasTarget && quest.target && isIt(*quest.target)) return true;
        }
    }
    return false;
}

/// What the player has of all that such shops take.
Answer held(Call& call)
{
    Array items;
    for (const ItemKind& item : call.tables.items())
        if (item.line.getValue("keys/quest_exchange_item_id"))
            items.push_back(overlaid(copyOf(item.line.getValue("keys")).object(),
                                     Object{{"quantity", owned(call, {item.type, item.id})}}));
    return {200, std::move(items)};
}

/// A place that the game knows nothing of: names, pictures, and what it takes.
Answer place(Call& call)
{
    const ValueMediator places = call.tables.get("exchange_places").getValue("places");
    const ValueMediator shop = findById(places, call.numbers[0]).getValue("shop");
    return shop ? Answer(copyOf(shop).object()) : notFound();
}

/// Where the tickets of several gachas are taken, each has offers of its own.
bool isAsked(Call& call, const Offer& offer)
{
    const ValueMediator gacha = offer.line.getValue("gacha");
    return offer.place == call.option("exchange_place") &&
           (!gacha || gacha.asInteger() == call.option("gasha_id"));
}

Answer recipes(Call& call)
{
    Array recipes;
    for (const Offer& offer : offers(call))
        if (isAsked(call, offer)) recipes.push_back(describe(call, offer));
    return {200, std::move(recipes)};
}

Answer exchangeRecipe(Call& call)
{
    const ValueMediator wanted = call.body.getValue("recipes").getValue(0);
    if (wanted.getValue("quantity").asInteger() != 1) return badRequest();
    return exchange(call, wanted.getValue("id").asInteger());
}

/// A unit on offer. Some shops look for it at the top of the answer, others under "card".
Answer unitOnOffer(Call& call)
{
    const UnitKind* kind = call.tables.unit(call.numbers[0]);
    if (!kind) return fail(kIsGone, "もう ここには ありません。");
    Object unit = describe(Unit{.kind = kind});
    return overlaid(unit, Object{{"card", unit}});
}

const StoreTables
    tables("exchanges",
           {
               "CREATE TABLE exchanges (player INTEGER, offer INTEGER, week INTEGER, times INTEGER NOT NULL,"
               " PRIMARY KEY (player, offer, week))",
           });

const Routes routes = {
    {"GET", "/user_quest_exchange_items", held},
    {"GET", "/multipurpose_exchange_places/#", place},
    {"GET", "/quest_exchange_item_recipes", recipes},
    {"GET", "/quest_exchange_item_recipes/cards/#", unitOnOffer},
    {"POST", "/quest_exchange_item_recipes/exchanges", exchangeRecipe},
};

} // namespace

std::vector<Offer> offers(Call& call)
{
    std::vector<Offer> offers;
    for (const ValueMediator place : call.tables.get("exchange_places").getValue("places"))
        for (const ValueMediator line : place.getValue("offers")) {
            Offer offer = {.id = line.getValue("id").asInteger(),
                           .place = place.getValue("id").asInteger(),
                           .thing = *call.tables.reward(line.getValue("get")),
                           .price = *call.tables.reward(line.getValue("for")),
                           .limit = line.getValue("limit").asInteger(),
                           .renewedAt = renewalOf(line),
                           .isOnlyOne = line.getValue("only_one").asBoolean(),
                           .line = line};
            offer.times =
                call.store.number("SELECT times FROM exchanges WHERE player = ? AND offer = ? AND week = ?",
                                  call.player.id, offer.id, offer.renewedAt);
            offers.push_back(offer);
        }
    return offers;
}

std::string warningBefore(Call& call, const Reward& thing)
{
    const UnitKind* unit = thing.type == ContentType::kUnit ? call.tables.unit(thing.id) : nullptr;
    if (isUseless(call, thing))
        return unit ? "※いま だれの ランクも 上がりません。" : "※いま つかえる ユニットが いません。";
    if (!unit || unit->isFood) return "";
    if (becomesRing(call, thing)) return "※もう リングにしか なりません。";
    if (unit->onlySupport) return "※チームには 入れません。";
    return comesWithStory(call, thing) ? "※ストーリーでも もらえます。" : "";
}

Answer exchange(Call& call, int64_t offerId)
{
    const std::vector<Offer> all = offers(call);
    const auto offer = std::ranges::find(all, offerId, &Offer::id);
    if (offer == all.end()) return badRequest();
    if (offer->left() < 1) return fail(kNoneLeft, "もう 交換できません。");
    if (!take(call, offer->price)) return fail(kTooLittle, "たりません。");
    call.store.run("INSERT INTO exchanges (player, offer, week, times) VALUES (?, ?, ?, 1)"
                   " ON CONFLICT DO UPDATE SET times = times + 1",
                   call.player.id, offer->id, offer->renewedAt);
    if (offer->thing.type == ContentType::kUnit)
        sendGift(call, offer->thing, "交換所から");
    else
        give(call, offer->thing);
    noteDeed(call, Deed::Exchange);
    return Object{{"current_user", currentUser(call)}, {"warning", warningBefore(call, offer->thing)}};
}

} // namespace server
