#pragma once

#include "game/core/config/BattlePeriods.h"

#include <string>
#include <vector>

/// Times in which an exchange asks for less, from "item_exchange_discount.json".
class ItemExchangeDiscountChecker {
public:
    using tItemExchangeDiscountCheckerInfo = EventPeriod;

    /// Adds the times of one place of exchange.
    void loadJsonItemExchangeDiscountChecker(const std::string& place);

    bool isItemExchangeDiscount() const;

    /// What is written on the exchange meanwhile.
    static std::string getItemExchangeDiscountCheckerString();
    /// "1/10 12:00 〜 1/12 12:00"
    static std::string getPeriodString(const tItemExchangeDiscountCheckerInfo& period);

private:
    std::vector<tItemExchangeDiscountCheckerInfo> discounts_;
};
