#include "home/bonus/LimitedLoginBonusInfo.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"

LimitedLoginBonusItemInfo LimitedLoginBonusItemInfo::parse(JSON::Value json)
{
    LimitedLoginBonusItemInfo item;
    const JSON::FieldReader read(json);
    read("quantity", item.quantity);
    read("content_id", item.contentId);
    read("content_type", item.contentType);
    read("number", item.number);
    read("rarity", item.rarity);
    read("text", item.text);
    read("only_support", item.onlySupport);
    read("ticket_type", item.ticketType);
    read("content_kind", item.contentKind);
    if (const JSON::Value card = json.getValue("card")) GameStruct::createCardInfo(card, item.card.emplace());
    return item;
}

GiftUtil::Gift LimitedLoginBonusItemInfo::gift() const
{
    return {.contentType = contentType,
            .contentId = contentId,
            .number = number,
            .rarity = rarity,
            .onlySupport = onlySupport,
            .ticketType = ticketType,
            .honorNumber = contentKind};
}

LimitedLoginBonusInfo::Day LimitedLoginBonusInfo::getParsedItem(JSON::Value items)
{
    Day day;
    for (const JSON::Value item : items)
        day.push_back(LimitedLoginBonusItemInfo::parse(item));
    return day;
}

LimitedLoginBonusInfo LimitedLoginBonusInfo::parse(JSON::Value json)
{
    LimitedLoginBonusInfo bonus;
    const JSON::FieldReader read(json);
    read("id", bonus.id);
    read("start_at", bonus.startAt);
    read("end_at", bonus.endAt);
    read("login_count", bonus.loginCount);
    read("visible", bonus.visible);
    read("catchcopy_type", bonus.catchcopyType);
    for (const JSON::Value day : json.getValue("bonus_items"))
        bonus.days.push_back(getParsedItem(day));
    return bonus;
}

std::vector<LimitedLoginBonusInfo> ParseLimitedLoginBonus(JSON::Value answer)
{
    std::vector<LimitedLoginBonusInfo> bonuses;
    for (const JSON::Value bonus : answer.getValue("limited_login_bonus"))
        bonuses.push_back(LimitedLoginBonusInfo::parse(bonus));
    return bonuses;
}
