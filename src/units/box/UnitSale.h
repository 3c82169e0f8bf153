#pragma once

#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <functional>
#include <vector>

/// Some units, and what they bring when they're sold.
struct UnitSale {
    /// From here on (R) a unit is rare.
    static constexpr int32_t kRare = 200;

    std::vector<int64_t> userCardIds; ///< in the order in which the server hears of them
    int64_t money = 0;
    int32_t rings = 0;
    int32_t highestRarity = 0;

    void add(const UserCardInfo& unit);
    void add(const UnitSale& others);

    size_t count() const { return userCardIds.size(); }
    bool isRare() const { return highestRarity >= kRare; }
};

/// What can be sold in one go: frogs that are there to be sold, and units that aren't rare.
struct BulkSale {
    UnitSale goldFrogs, plainUnits;

    /// Units that the list shows grey are never sold this way.
    static BulkSale of(const std::vector<UserCardInfo>& units,
                       const std::function<bool(const UserCardInfo&)>& isGray);
};
