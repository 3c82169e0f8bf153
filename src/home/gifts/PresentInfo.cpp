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
    read("content_type", info.gift.contentType);
    read("content_id", info.gift.contentId);
    read("content_number", info.gift.number);
    read("content_kind", info.gift.honorNumber);
    read("rarity", info.gift.rarity);
    read("ticket_type", info.gift.ticketType);
    read("only_support", info.gift.onlySupport);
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
