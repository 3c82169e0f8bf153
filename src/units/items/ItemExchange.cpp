#include "units/items/ItemExchange.h"

#include "game/core/json/FieldReader.h"
#include "game/ui/gift/GiftUtil.h"

#include <algorithm>
#include <cstdlib>

namespace {

void readItem(JSON::Value json, ExchangeItemCommonInfo& item)
{
    const JSON::FieldReader read(json);
    read("content_type", item.contentType);
    read("content_id", item.contentId);
    read("name", item.name);
    read("quantity", item.quantity);
}

void readMaterial(JSON::Value json, ExchangeSourceItemInfo& material)
{
    readItem(json, material);
    const JSON::FieldReader read(json);
    read("id", material.id);
    read("exchange_rate", material.exchangeRate);
    read("end_at", material.endAt);
}

} // namespace

int32_t ExchangeItemCommonInfo::correctQuantity() const
{
    constexpr int32_t kMostItems = 9999;
    return isMoney() ? quantity : std::min(quantity, kMostItems);
}

std::string ExchangeItemCommonInfo::iconFile() const
{
    if (isMoney()) return "item_gold.png";
    return GiftUtil::getGiftFile({.contentType = contentType, .contentId = contentId, .number = contentId});
}

int32_t ExchangeSourceItemInfo::maximum() const
{
    constexpr int32_t kMostAtOnce = 999;
    return exchangeRate > 0 ? std::clamp(correctQuantity() / exchangeRate, 0, kMostAtOnce) : 0;
}

void ItemExchange::parseItemInfo(JSON::Value answer)
{
    const JSON::FieldReader read(answer);
    read("target", target, readItem);
    read.unlessEmpty("materials", materials, readMaterial);
}

const ExchangeSourceItemInfo* ItemExchange::onSale() const
{
    const auto found =
        std::ranges::find_if(materials, [](const auto& material) { return !material.endAt.empty(); });
    return found != materials.end() ? &*found : nullptr;
}

std::vector<int> ItemExchange::offeredCounts(int chosen, int maximum)
{
    constexpr int kNear = 25, kStep = 50;
    std::vector<int> counts;
    for (int count = 0; count <= maximum; ++count) {
        const int distance = std::abs(count - chosen);
        if (distance < kNear || (distance - kNear) % kStep == 0 || count == 0 || count == maximum)
            counts.push_back(count);
    }
    return counts;
}
