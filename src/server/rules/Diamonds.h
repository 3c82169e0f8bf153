#pragma once

#include "server/data/Json.h"
#include "server/rules/Account.h"

#include <optional>
#include <string>

namespace server {

/// Diamonds for money, as "diamonds.json" has them.
struct DiamondGoods {
    int64_t id = 0;
    std::string name;
    int64_t points = 0;
    int64_t usualPoints = 0;   ///< what the price buys outside a sale; 0 for what is always sold
    int64_t price = 0;         ///< in yen
    std::string product;       ///< the store's name for it
    int64_t sale = 0;          ///< its number; 0 for what is always sold
    int64_t purchasesLeft = 0; ///< in this sale; 0: as many as the player likes
};

/// What the store sells the player now. In a sale, goods of which the player has had enough are gone.
std::vector<DiamondGoods> diamondsOnSale(Account& account);
/// Whatever has been sold under that name.
std::optional<DiamondGoods> findDiamonds(const Tables& tables, const std::string& product);
/// This week's sales, for the home screen, but for one of whose goods the player has had enough.
Array describeDiamondSales(Account& account);

/// Who may spend how much in a month. The numbers are the game's.
enum class AgeRange { Unknown = 0, Adult = 1, Youth = 2, Child = 3 };

/// Keeps the player's birthday, 20010401, once and for all. False for a day that isn't in the calendar, or
/// not over.
bool tellBirthday(Account& account, int64_t birthday);
AgeRange ageRange(Account& account);
int64_t paidThisMonth(Account& account);
/// In yen, until the month ends.
int64_t mayStillPay(Account& account);

/// What the store gives as a proof of a purchase.
struct Receipt {
    std::string token;
    std::string product;
};
/// Nothing when the store hasn't written it, or for another game.
std::optional<Receipt> readReceipt(const std::string& text, const std::string& signature);
/// Credits the diamonds of a receipt, once. False for one that has helped another player.
bool creditReceipt(Account& account, const Receipt& receipt);

} // namespace server
