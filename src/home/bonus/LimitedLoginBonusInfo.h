#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/UserCardInfo.h"
#include "game/ui/gift/GiftUtil.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// One thing that a day of a login campaign gives.
struct LimitedLoginBonusItemInfo {
    int32_t quantity = 0;
    int32_t contentId = 0;
    std::string contentType; ///< "Card", "GiftItem::Money"
    int32_t number = 0;
    int32_t rarity = 0;
    std::string text; ///< what players call it
    bool onlySupport = false;
    int32_t ticketType = 0;
    int32_t contentKind = 0;
    std::optional<CardInfo> card;

    static LimitedLoginBonusItemInfo parse(JSON::Value json);
    GiftUtil::Gift gift() const;
};

/// A campaign that rewards each day on which the player comes.
struct LimitedLoginBonusInfo {
    /// The first item is the day's main reward.
    using Day = std::vector<LimitedLoginBonusItemInfo>;

    int32_t id = 0;
    std::string startAt;
    std::string endAt;      ///< shown as it stands
    int32_t loginCount = 0; ///< the day that the player has reached, from 1
    bool visible = false;
    int32_t catchcopyType = 0; ///< the number of its picture
    std::vector<Day> days;

    static LimitedLoginBonusInfo parse(JSON::Value json);
    static Day getParsedItem(JSON::Value items);
};

/// The campaigns of an answer, in their order.
std::vector<LimitedLoginBonusInfo> ParseLimitedLoginBonus(JSON::Value answer);
