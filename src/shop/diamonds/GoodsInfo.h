#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <string>
#include <vector>

/// Diamonds that the store sells.
struct GoodsInfo {
    int32_t id = 0;
    std::string name;
    int32_t points = 0;                 ///< how many the player gets
    int32_t initialPoints = 0;          ///< how many it would be outside a sale; 0 for what isn't in one
    int32_t remainingPurchaseCount = 0; ///< 0: as often as the player likes
    float price = 0;
    std::string priceText;
    std::string productId; ///< the store's name for it

    static std::vector<GoodsInfo> read(JSON::Value answer);
};

/// Young players may spend only so much in a month.
struct Allowance {
    int32_t ageRange = 0;       ///< 1 for adults; 0 for who hasn't told their age
    int32_t monthlyPayment = 0; ///< what was spent in this month

    int32_t left() const;
    /// What of it the player may buy, in the same order.
    std::vector<GoodsInfo> affordable(const std::vector<GoodsInfo>& goods) const;
};
