// What the shop does for diamonds: first the player is told the price, then they pay it.

#include "server/api/Route.h"

namespace server {

namespace {

// By these the game knows why it got nothing.
constexpr int kStaminaIsFull = 7001;
constexpr int kTooFewDiamonds = 7002;
constexpr int kIsLargest = 7003;

/// Something that diamonds buy at once.
struct Service {
    const char* name;
    int64_t price;
    /// Whether the player can have more of it.
    bool (*isUseful)(const Player& player);
    void (*provide)(Player& player);
    int uselessCode = kIsLargest; ///< by which the game knows that it isn't useful
};

constexpr int64_t kPlacesForUnits = 5;

const Service kStamina = {"stamina", 1,
                          [](const Player& player) { return player.staminaNow() < player.maxStamina(); },
                          [](Player& player) { player.useStamina(-player.maxStamina()); }, kStaminaIsFull};

const Service kUnitBox = {
    "unit box", 1,
    [](const Player& player) { return player.unitCapacity < PlayerRules::kLargestUnitCapacity; },
    [](Player& player) { player.unitCapacity += kPlacesForUnits; }};

const Service kKeptTeam = {
    "kept team", 1, [](const Player& player) { return player.keptTeams < PlayerRules::kMostKeptTeams; },
    [](Player& player) { ++player.keptTeams; }};

/// Opens a transaction, which names the service that the player may buy with it.
template <const Service& kService>
Answer confirm(Call& call)
{
    call.store.run("INSERT INTO transactions (player, service, price) VALUES (?, ?, ?)", call.player.id,
                   kService.name, kService.price);
    return Object{{"transaction_id", call.store.newId()}, {"use_point", kService.price}};
}

/// Each transaction buys once.
template <const Service& kService>
Answer execute(Call& call)
{
    const int64_t id = call.body.getValue("transaction_id").asInteger();
    Rows transaction =
        call.store.rows("SELECT price FROM transactions WHERE id = ? AND player = ? AND service = ?", id,
                        call.player.id, kService.name);
    if (!transaction.next()) return badRequest();
    if (!kService.isUseful(call.player)) return fail(kService.uselessCode, "これ以上は増やせません。");
    if (!call.player.payDiamonds(transaction.number("price")))
        return fail(kTooFewDiamonds, "ダイヤが足りません。");
    kService.provide(call.player);
    call.store.run("DELETE FROM transactions WHERE id = ?", id);
    return Object{{"dpoint", call.player.diamonds()}};
}

const StoreTables
    tables("shop",
           {
               "CREATE TABLE transactions (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL,"
               " service TEXT NOT NULL, price INTEGER NOT NULL)",
           });

const Routes routes = {
    {"GET", "/stamina_recovery/confirm", confirm<kStamina>},
    {"POST", "/stamina_recovery/execute", execute<kStamina>},
    {"GET", "/card_box_expansion/confirm", confirm<kUnitBox>},
    {"POST", "/card_box_expansion/execute", execute<kUnitBox>},
    {"GET", "/user_kept_deck_expansion/confirm", confirm<kKeptTeam>},
    {"POST", "/user_kept_deck_expansion/execute", execute<kKeptTeam>},
};

} // namespace

} // namespace server
