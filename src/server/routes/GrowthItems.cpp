// The items with which units grow: what the player has, where each drops, and what can be given for one.

#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/Campaigns.h"
#include "server/rules/Deeds.h"
#include "server/rules/Materials.h"
#include "server/rules/Progress.h"
#include "server/rules/Rewards.h"

#include <algorithm>

namespace server {

namespace {

using namespace ContentType;

enum Refused { kSaleIsOver = 28000, kTooLittle = 28001 };

/// A line of the table "item_exchange": a material that buys a thing.
struct Offer {
    int64_t id = 0;
    Reward thing;
    Reward price;         ///< today's
    bool isCheap = false; ///< only today
};

std::vector<Offer> offers(Call& call)
{
    const bool isSale = runsCampaign(call.tables, "cheap_exchange");
    std::vector<Offer> offers;
    for (const ValueMediator line : call.tables.get("item_exchange").getValue("offers")) {
        Offer offer = {line.getValue("id").asInteger(), *call.tables.reward(line.getValue("get")),
                       *call.tables.reward(line.getValue("for")), isSale && line.getValue("cheap")};
        if (offer.isCheap) offer.price.quantity = line.getValue("cheap").asInteger();
        offers.push_back(offer);
    }
    return offers;
}

// --- The item box

/// What the player has of it, with all that one of the game's lists may ask for.
Object describeOwned(Call& call, const ItemKind& item)
{
    const int64_t quantity = owned(call, {item.type, item.id});
    const Object described = {{"name", item.name},
                              {"description", item.line.getValue("description").asString()},
                              {"quantity", quantity},
                              {"user_quantity", quantity},
                              {"exchangeable", isExchangeable(call, item)},
                              {"record", quantity > 0},
                              {"material_id", item.id}};
    return overlaid(described, copyOf(item.line.getValue("keys")));
}

Answer itemBox(Call& call)
{
    std::map<std::string, Array> lists;
    for (const ItemKind& item : call.tables.items()) {
        const std::string list =
            item.type == kStone && item.line.getValue("for_slots") ? "slot stone" : item.type;
        Object described = describeOwned(call, item);
        // What the player has none of is there only for the exchange.
        if (described["record"].getBoolean() || described["exchangeable"].getBoolean())
            lists[list].push_back(std::move(described));
    }
    return Object{{"limit_breakers", lists[kStone]},
                  {"ability_slot_enhance_items", lists["slot stone"]},
                  {"anti_area_skill_grow_items", lists[kAmulet]},
                  {"ability_slot_variablers", lists[kPotion]},
                  {"ability_slot_assist_nizers", lists[kBook]}};
}

bool sells(const Tables& tables, ValueMediator shop, const Reward& thing)
{
    for (const ValueMediator offer : shop.getValue("offers"))
        if (tables.reward(offer.getValue("get"))->isSameThing(thing)) return true;
    return false;
}

/// The places that give the item. The game lists those with the chapter of the special stages.
template <const char* kType>
Answer sources(Call& call)
{
    constexpr int kSpecialChapter = 100;
    const ItemKind* item = call.tables.item(kType, call.numbers[0]);
    if (!item) return notFound();
    const Reward thing = {item->type, item->id};
    const auto isIt = [&](const Reward& reward) { return reward.isSameThing(thing); };
    const Progress progress(call);
    Array places;
    for (const Stage& stage : call.tables.stages())
        for (const Quest& quest : stage.quests) {
            std::string title = stage.title + " " + quest.title;
            if (std::ranges::none_of(quest.possibleDrops(), isIt)) {
                if (std::ranges::none_of(quest.firstRewards, isIt)) continue;
                title += progress.isCleared(quest.id) ? "（1回だけ・クリアずみ）" : "（1回だけ）";
            }
            const bool isSpecial = stage.list == Stage::List::Special;
            places.push_back(Object{{"quest_id", quest.id},
                                    {"quest_title", title},
                                    {"chapter_id", isSpecial ? kSpecialChapter : stage.chapter}});
        }
    // The shops whose names the server tells. The game sorts them below the quests.
    for (const ValueMediator shop : call.tables.get("exchange_places").getValue("places")) {
        const std::string name = shop.getValue("shop/exchange_place_name").asString();
        if (!name.empty() && sells(call.tables, shop, thing))
            places.push_back(Object{{"quest_id", shop.getValue("id").asInteger()},
                                    {"quest_title", name},
                                    {"chapter_id", kSpecialChapter}});
    }
    return Object{{"id", item->id}, {"name", item->name}, {"quests", std::move(places)}};
}

// --- The exchange

Object describeSide(Call& call, const Reward& reward)
{
    return {{"content_type", reward.type},
            {"content_id", reward.id},
            {"name", call.tables.item(reward.type, reward.id)->name},
            {"quantity", owned(call, reward)}};
}

Answer materialsFor(Call& call, const Reward& thing)
{
    const std::string endOfSale = Calendar::formatShort(Calendar::endOfDay());
    Object target;
    Array materials;
    for (const Offer& offer : offers(call)) {
        if (!offer.thing.isSameThing(thing)) continue;
        target = describeSide(call, offer.thing);
        materials.push_back(
            overlaid(describeSide(call, offer.price), Object{{"id", offer.id},
                                                             {"exchange_rate", offer.price.quantity},
                                                             {"end_at", offer.isCheap ? endOfSale : ""}}));
    }
    if (materials.empty()) return notFound();
    return Object{{"target", std::move(target)}, {"materials", std::move(materials)}};
}

Answer materials(Call& call)
{
    return materialsFor(call, {call.optionText("content_type"), call.option("content_id")});
}

Answer exchange(Call& call)
{
    constexpr int64_t kMostAtOnce = 999;
    const std::vector<Offer> all = offers(call);
    const auto offer = std::ranges::find(all, call.numbers[0], &Offer::id);
    const int64_t count = call.body.getValue("exchange_count").asInteger();
    if (offer == all.end() || count < 1 || count > kMostAtOnce) return badRequest();
    // The player has agreed to the price that the game shows.
    if (call.body.getValue("exchange_rate").asInteger() != offer->price.quantity)
        return fail(kSaleIsOver, "交換に ひつような数が かわりました。");
    if (!take(call, {offer->price.type, offer->price.id, offer->price.quantity * count}))
        return fail(kTooLittle, "素材が たりません。");
    give(call, {offer->thing.type, offer->thing.id, count});
    noteDeed(call, Deed::Exchange);
    return materialsFor(call, offer->thing);
}

const Routes routes = {
    {"GET", "/item_box", itemBox},
    {"GET", "/limit_breakers/#", sources<kStone>},
    {"GET", "/ability_slot_variablers/#", sources<kPotion>},
    {"GET", "/ability_slot_assist_nizers/#", sources<kBook>},
    {"GET", "/item_exchange_materials", materials},
    {"POST", "/item_exchange_materials/#/exchange", exchange},
};

} // namespace

} // namespace server
