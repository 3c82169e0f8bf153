#include "home/gifts/PresentInfo.h"

#include "game/core/json/FieldReader.h"

#include <algorithm>
#include <tuple>

namespace {

void createPresentInfo(JSON::Value json, PresentInfo& info)
{
    const JSON::FieldReader read(json);
    read("gift_id", info.giftId);
    read("period", info.period);
    read("reception_at", info.receptionAt);
    read("title", info.title);
    read("message", info.message);
    read("name", info.name);
    read("quantity", info.quantity);
    read("receivable", info.receivable);
    GiftUtil::readGift(read, info.gift);
    read("content_number", info.gift.number);
    if (info.receptionAt.empty()) info.receptionAt = "10時間前";
}

} // namespace

PresentIndexInfo readPresentInfo(JSON::Value answer)
{
    PresentIndexInfo gifts;
    JSON::FieldReader{answer}("gifts", gifts, createPresentInfo);
    return gifts;
}

void sortPresentInfo(PresentIndexInfo& gifts, PresentSort sort)
{
    const bool receivableFirst = sort == PresentSort::Receivable;
    std::ranges::stable_sort(gifts, std::greater<>(), [&](const PresentInfo& gift) {
        return std::tuple(receivableFirst && gift.receivable, gift.giftId);
    });
}
