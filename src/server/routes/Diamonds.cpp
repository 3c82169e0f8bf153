// Diamonds for money: the goods, the question of age, and the way of each purchase from its start to its
// receipt.

#include "server/rules/Diamonds.h"
#include "server/api/Route.h"
#include "server/rules/Calendar.h"

#include <algorithm>

namespace server {

namespace {

const StoreTables tables(
    "diamond purchases",
    {
        "CREATE TABLE diamond_purchases (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL,"
        " goods INTEGER NOT NULL, state TEXT NOT NULL, changed_at INTEGER NOT NULL)",
    });

Answer goods(Call& call)
{
    Array list;
    for (const DiamondGoods& one : diamondsOnSale(call))
        list.push_back(Object{{"id", one.id},
                              {"name", one.name},
                              {"point", one.points},
                              {"initial_point", one.usualPoints},
                              {"remaining_purchase_count", one.purchasesLeft},
                              {"price", one.price},
                              {"product_id", one.product}});
    return Object{{"goods", std::move(list)}};
}

Answer balance(Call& call)
{
    return Object{{"free_point", call.player.freeDiamonds}, {"paid_point", call.player.paidDiamonds}};
}

// --- Age

Answer age(Call& call)
{
    const AgeRange range = ageRange(call);
    return Object{{"current_user", Object{{"has_birthday", range != AgeRange::Unknown},
                                          {"age_range", static_cast<int>(range)},
                                          {"dpoint_payment_this_month", paidThisMonth(call)}}}};
}

Answer birthday(Call& call)
{
    const std::string typed = call.body.getValue("birthday").asString();
    const bool isDate =
        typed.size() == 8 && std::ranges::all_of(typed, [](char c) { return c >= '0' && c <= '9'; });
    if (isDate && tellBirthday(call, std::stoll(typed))) return Object{{"status", "ok"}};
    return Object{{"status", "ng"},
                  {"message", "そのような日は ありません。\nもういちど 入力してください。"}};
}

// --- A purchase

/// Before anything is charged is the time to refuse: afterwards each honest receipt is taken.
Answer startPurchase(Call& call)
{
    const std::vector<DiamondGoods> sold = diamondsOnSale(call);
    const auto chosen = std::ranges::find(sold, call.numbers[0], &DiamondGoods::id);
    if (chosen == sold.end()) return notFound();
    if (chosen->price > mayStillPay(call)) return refuse("今月は これ以上 購入できません。");
    call.store.run("INSERT INTO diamond_purchases (player, goods, state, changed_at) VALUES (?, ?, ?, ?)",
                   call.player.id, chosen->id, "opened", Calendar::now());
    return Object{{"transaction_id", call.store.newId()}, {"deferred", false}};
}

/// What the game tells of a purchase is kept for the player's questions. It changes nothing else.
void note(Call& call, const char* state)
{
    call.store.run("UPDATE diamond_purchases SET state = ?, changed_at = ? WHERE id = ? AND player = ?",
                   state, Calendar::now(), call.texts[0], call.player.id);
}

template <const char* kState>
Answer report(Call& call)
{
    note(call, kState);
    return Object();
}

/// The goods are those of the receipt, whatever transaction it comes with: one that only the store remembers
/// has none.
Answer complete(Call& call)
{
    const ValueMediator purchase = call.body.getValue("purchase");
    const std::optional<Receipt> receipt =
        readReceipt(purchase.getValue("android_purchase_data").asString(),
                    purchase.getValue("android_data_signature").asString());
    if (!receipt || receipt->product != purchase.getValue("android_product_id").asString() ||
        !creditReceipt(call, *receipt))
        return refuse("レシートを 確認できませんでした。");
    note(call, "completed");
    return Object();
}

constexpr char kStarted[] = "started";
constexpr char kPaid[] = "paid";
constexpr char kCancelled[] = "cancelled";
constexpr char kFailed[] = "failed";
constexpr char kDeferred[] = "deferred";

/// No part of the game is closed. Scripts answer otherwise.
Answer subMaintenances(Call&)
{
    return Object{{"sub_maintenances", Array()}};
}

const Routes routes = {
    {"GET", "/users/user_age", age},
    {"PUT", "/users/user_age", birthday},
    {"GET", "/sub_maintenances", subMaintenances},
    {"GET", "/dpoint/points/android", goods},
    {"GET", "/dpoint/user_point_details/android", balance},
    {"POST", "/dpoint/points/#/android/purchase_transactions", startPurchase},
    {"POST", "/dpoint/points/#/android/purchase_transactions/$/start", report<kStarted>},
    {"POST", "/dpoint/points/#/android/purchase_transactions/$/purchase_success", report<kPaid>},
    {"POST", "/dpoint/points/#/android/purchase_transactions/$/purchase_cancel", report<kCancelled>},
    {"POST", "/dpoint/points/#/android/purchase_transactions/$/purchase_error", report<kFailed>},
    {"POST", "/dpoint/points/#/android/purchase_transactions/$/purchase_deferred", report<kDeferred>},
    {"POST", "/dpoint/points/#/android/purchase_transactions/$/completion", complete},
};

} // namespace

} // namespace server
