#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <string>
#include <vector>

/// What the server names in an exchange of items.
struct ExchangeItemCommonInfo {
    int32_t contentId = 0;
    int32_t quantity = 0; ///< that the player has
    std::string name;
    std::string contentType;

    bool isMoney() const { return contentType == "GiftItem::Money"; }
    /// The quantity, as far as it counts.
    int32_t correctQuantity() const;
    std::string iconFile() const;
};

/// A material that can be given for the item that the player wants.
struct ExchangeSourceItemInfo : ExchangeItemCommonInfo {
    int32_t exchangeRate = 0; ///< how many go for one
    int32_t id = 0;           ///< of the offer
    std::string endAt;        ///< while it's cheaper: until when

    bool isAffordable() const { return correctQuantity() >= exchangeRate; }
    /// How many of the wanted item the player can have for it.
    int32_t maximum() const;
};

struct ItemExchange {
    ExchangeItemCommonInfo target;
    std::vector<ExchangeSourceItemInfo> materials;

    /// What the answer doesn't tell stays as it was.
    void parseItemInfo(JSON::Value answer);
    /// The first one whose price is lowered for a while; null when there's none.
    const ExchangeSourceItemInfo* onSale() const;

    /// The counts that the list offers: all near the chosen one, and each fiftieth beyond them.
    static std::vector<int> offeredCounts(int chosen, int maximum);
};
