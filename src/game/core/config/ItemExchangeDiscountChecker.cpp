/*
 * Gathers the times of cheaper exchange and says whether one of them is on now. The place isn't
 * kept with its times: once two places are loaded into one object, a discount at either answers
 * for both, so places that are to be told apart need an object each.
 */
#include "game/core/config/ItemExchangeDiscountChecker.h"

#include "framework/core/time/Clock.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>

void ItemExchangeDiscountChecker::loadJsonItemExchangeDiscountChecker(const std::string& place)
{
    const auto file = JSON::parseFile("item_exchange_discount.json");
    if (!file) return;
    for (JSON::Value json : file->getRoot().getValue(place))
        discounts_.push_back({JSON::getInteger64(json, "start_at"), JSON::getInteger64(json, "end_at")});
}

bool ItemExchangeDiscountChecker::isItemExchangeDiscount() const
{
    const int64_t now = gorvanBase::Clock::seconds();
    // Both ends count: a period from 100 to 200 holds at 100 and at 200. With nothing loaded the
    // answer is false.
    return std::ranges::any_of(discounts_, [=](const EventPeriod& period) { return period.contains(now); });
}

std::string ItemExchangeDiscountChecker::getItemExchangeDiscountCheckerString()
{
    // The file of texts is parsed anew at each call.
    return LiteralReader::create("exchange_item").getString("discount_info");
}

std::string ItemExchangeDiscountChecker::getPeriodString(const tItemExchangeDiscountCheckerInfo& period)
{
    return UtilFunc::timeToString(period.start) + " 〜 " + UtilFunc::timeToString(period.end);
}
