#pragma once

#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"

#include <string_view>

/// The pictures of the materials with which units grow, by their ids.
namespace MaterialUtil {

constexpr const char* kUnknown = "unit_limitbreak_unknown.jpg";

inline std::string mGetLimitItemIconName(int id, bool large = false)
{
    return id > 0 ? fill("item_limitbreak_%02d%s.png", {id, large ? "_l" : ""}) : kUnknown;
}

inline std::string mGetAntiAreaSkillItemIconName(int id, bool large = false)
{
    return id > 0 ? fill("item_break_%02d%s.png", {id, large ? "_l" : ""}) : kUnknown;
}

/// A book for an assist slot; empty for an id that is none.
inline std::string mGetAASIconName(int id)
{
    const int level = id / 10;
    return level >= 1 && level <= 7 ? fill("item_assist_0%d.png", {level}) : "";
}

/// A potion for a variable slot.
inline std::string mGetVariableIconName(int id, bool large = false)
{
    const int element = id / 10;
    if (element == 0) return kUnknown;
    return fill("item_variable_%s_%02d%s.png",
                {UtilFunc::getConvertStringColor(element), id % 10, large ? "_l" : ""});
}

/// Whatever drops in a quest and is neither a unit nor a quest ticket.
inline std::string dropIconName(const std::string& contentType, int id)
{
    constexpr std::pair<std::string_view, const char*> kCurrencies[] = {
        {"GiftItem::Money", "item_gold.png"},
        {"GiftItem::FreeDiamond", "item_diamond.png"},
        {"GiftItem::FriendPoint", "item_friend.png"},
        {"GiftItem::Ring", "item_ring.png"},
        {"GiftItem::RingPlatinum", "item_ring_platinum.png"},
    };
    for (const auto& [currency, picture] : kCurrencies)
        if (contentType == currency) return picture;
    if (contentType == "AntiAreaSkillGrowItem") return mGetAntiAreaSkillItemIconName(id);
    if (contentType == "QuestExchangeItem") return fill("qst_dropitem_quest_exchange_item_%d.png", {id});
    if (contentType == "Item::GashaTicket") return "cmn_item_ticket01.png";
    if (contentType == "AbilitySlotAssistNizer") return mGetAASIconName(id);
    if (contentType == "AbilitySlotVariabler") return mGetVariableIconName(id);
    return mGetLimitItemIconName(id);
}

} // namespace MaterialUtil
