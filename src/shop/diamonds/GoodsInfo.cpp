#include "shop/diamonds/GoodsInfo.h"

#include "game/core/json/FieldReader.h"
#include "game/core/text/fill.h"

#include <algorithm>
#include <iterator>
#include <limits>

std::vector<GoodsInfo> GoodsInfo::read(JSON::Value answer)
{
    std::vector<GoodsInfo> list;
    JSON::FieldReader{answer}("goods", list, [](JSON::Value json, GoodsInfo& goods) {
        const JSON::FieldReader read(json);
        read("id", goods.id);
        read("name", goods.name);
        read("point", goods.points);
        read("initial_point", goods.initialPoints);
        read("remaining_purchase_count", goods.remainingPurchaseCount);
        read("price", goods.price);
        read("product_id", goods.productId);
        goods.priceText = fill("￥%4.0f", {goods.price});
    });
    return list;
}

int32_t Allowance::left() const
{
    switch (ageRange) {
    case 1: return std::numeric_limits<int32_t>::max();
    case 2: return 20'000 - monthlyPayment;
    case 3: return 5'000 - monthlyPayment;
    default: return 0;
    }
}

std::vector<GoodsInfo> Allowance::affordable(const std::vector<GoodsInfo>& goods) const
{
    std::vector<GoodsInfo> found;
    std::ranges::copy_if(goods, std::back_inserter(found),
                         [limit = double(left())](const GoodsInfo& one) { return one.price <= limit; });
    return found;
}
