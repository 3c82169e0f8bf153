#include "server/rules/Diamonds.h"

#include "server/rules/Calendar.h"

#include <algorithm>
#include <chrono>
#include <limits>

namespace server {

namespace {

const StoreTables tables(
    "diamonds",
    {
        "CREATE TABLE birthdays (player INTEGER PRIMARY KEY, birthday INTEGER NOT NULL)",
        "CREATE TABLE receipts (token TEXT PRIMARY KEY, player INTEGER NOT NULL, goods INTEGER NOT NULL,"
        " price INTEGER NOT NULL, taken_at INTEGER NOT NULL)",
    });

constexpr int64_t kYouthLimit = 20'000;
constexpr int64_t kChildLimit = 5'000;
constexpr int kAdult = 18;
constexpr int kYouth = 16;

/// The store of a desktop signs with its name.
constexpr const char* kStoresSignature = "desktop";

struct Sale {
    int64_t startAt = 0;
    int64_t endAt = 0;

    bool isHeld() const { return startAt <= Calendar::now() && Calendar::now() < endAt; }
};

Sale thisWeeks(ValueMediator sale)
{
    const int64_t end = Calendar::endOfWeek();
    return {end - sale.getValue("last_days_of_week").asInteger() * Calendar::kDay, end};
}

DiamondGoods read(ValueMediator goods)
{
    return {.id = goods.getValue("id").asInteger(),
            .name = goods.getValue("name").asString(),
            .points = goods.getValue("points").asInteger(),
            .usualPoints = goods.getValue("usual_points").asInteger(),
            .price = goods.getValue("price").asInteger(),
            .product = goods.getValue("product").asString(),
            .sale = goods.getValue("sale").asInteger()};
}

int64_t today()
{
    return std::stoll(Calendar::formatDate(Calendar::now()));
}

int64_t birthdayOf(Account& account)
{
    return account.store.number("SELECT birthday FROM birthdays WHERE player = ?", account.player.id);
}

} // namespace

std::vector<DiamondGoods> diamondsOnSale(Account& account)
{
    std::vector<DiamondGoods> sold;
    const ValueMediator table = account.tables.get("diamonds");
    for (const ValueMediator line : table.getValue("goods")) {
        DiamondGoods goods = read(line);
        if (const ValueMediator sale = findById(table.getValue("sales"), goods.sale)) {
            const Sale times = thisWeeks(sale);
            if (!times.isHeld()) continue;
            if (const int64_t limit = line.getValue("limit").asInteger()) {
                goods.purchasesLeft =
                    limit -
                    account.store.number(
                        "SELECT COUNT(*) FROM receipts WHERE player = ? AND goods = ? AND taken_at >= ?",
                        account.player.id, goods.id, times.startAt);
                if (goods.purchasesLeft <= 0) continue;
            }
        }
        sold.push_back(std::move(goods));
    }
    return sold;
}

std::optional<DiamondGoods> findDiamonds(const Tables& tables, const std::string& product)
{
    for (const ValueMediator line : tables.get("diamonds").getValue("goods"))
        if (line.getValue("product").asString() == product) return read(line);
    return std::nullopt;
}

Array describeDiamondSales(Account& account)
{
    const std::vector<DiamondGoods> sold = diamondsOnSale(account);
    Array sales;
    for (const ValueMediator sale : account.tables.get("diamonds").getValue("sales")) {
        const Sale times = thisWeeks(sale);
        const int64_t id = sale.getValue("id").asInteger();
        if (times.isHeld() && std::ranges::count(sold, id, &DiamondGoods::sale) == 0) continue;
        sales.push_back(Object{{"sale_id", id}, {"start_at", times.startAt}, {"end_at", times.endAt}});
    }
    return sales;
}

// --- What a young player may spend

bool tellBirthday(Account& account, int64_t birthday)
{
    using namespace std::chrono;
    const year_month_day date{year(static_cast<int>(birthday / 10'000)),
                              month(static_cast<unsigned>(birthday / 100 % 100)),
                              day(static_cast<unsigned>(birthday % 100))};
    if (!date.ok() || birthday < 1900'01'01 || birthday >= today() || birthdayOf(account) != 0) return false;
    account.store.run("INSERT INTO birthdays VALUES (?, ?)", account.player.id, birthday);
    return true;
}

AgeRange ageRange(Account& account)
{
    const int64_t birthday = birthdayOf(account);
    if (birthday == 0) return AgeRange::Unknown;
    const int64_t age = (today() - birthday) / 10'000;
    return age >= kAdult ? AgeRange::Adult : age >= kYouth ? AgeRange::Youth : AgeRange::Child;
}

int64_t paidThisMonth(Account& account)
{
    const std::string month = Calendar::formatDate(Calendar::now()).substr(0, 6);
    return account.store.number("SELECT SUM(price) FROM receipts WHERE player = ?"
                                " AND strftime('%Y%m', taken_at, 'unixepoch', '+9 hours') = ?",
                                account.player.id, month);
}

int64_t mayStillPay(Account& account)
{
    switch (ageRange(account)) {
    case AgeRange::Adult: return std::numeric_limits<int64_t>::max();
    case AgeRange::Youth: return kYouthLimit - paidThisMonth(account);
    case AgeRange::Child: return kChildLimit - paidThisMonth(account);
    default: return 0;
    }
}

// --- Receipts

std::optional<Receipt> readReceipt(const std::string& text, const std::string& signature)
{
    gorvanBase::Data::yajlJson::Parser json;
    if (signature != kStoresSignature || json.parse(text) != gorvanBase::Data::yajlJson::Parser::kOk)
        return std::nullopt;
    Receipt receipt{json.getRoot().getValue("purchaseToken").asString(),
                    json.getRoot().getValue("productId").asString()};
    if (receipt.token.empty() || json.getRoot().getValue("purchaseState").asInteger() != 0)
        return std::nullopt;
    return receipt;
}

bool creditReceipt(Account& account, const Receipt& receipt)
{
    account.store.syncAtCommit(); // the store has forgotten the purchase: there is no other trace of it
    Rows taken = account.store.rows("SELECT player FROM receipts WHERE token = ?", receipt.token);
    if (taken.next()) return taken.number("player") == account.player.id;
    const std::optional<DiamondGoods> goods = findDiamonds(account.tables, receipt.product);
    if (!goods) return false;
    account.player.paidDiamonds += goods->points;
    account.store.run("INSERT INTO receipts VALUES (?, ?, ?, ?, ?)", receipt.token, account.player.id,
                      goods->id, goods->price, Calendar::now());
    return true;
}

} // namespace server
