#pragma once

#include <cstdint>
#include <string>

namespace server {

/// Some of one thing that a player can get, own or pay: money, diamonds, a unit, an item.
struct Reward {
    std::string type;     ///< one of ContentType
    int64_t id = 0;       ///< of a unit its number; 0 where there is only one thing of the type
    int64_t quantity = 1; ///< of units, too

    bool operator==(const Reward&) const = default;
    /// However much of it.
    bool isSameThing(const Reward& other) const { return type == other.type && id == other.id; }
};

/// What the game calls the types. The table "items" says which things there are of each.
namespace ContentType {
inline constexpr char kUnit[] = "Card";
inline constexpr char kMoney[] = "GiftItem::Money";
/// Is given as free diamonds, and owned and paid together with the bought ones.
inline constexpr char kDiamond[] = "GiftItem::FreeDiamond";
inline constexpr char kBoughtDiamond[] = "GiftItem::PaidDiamond";
inline constexpr char kFriendPoint[] = "GiftItem::FriendPoint";
inline constexpr char kRing[] = "GiftItem::Ring";
inline constexpr char kPlatinumRing[] = "GiftItem::RingPlatinum";
inline constexpr char kGachaTicket[] = "Item::GashaTicket";
inline constexpr char kQuestTicket[] = "QuestTicket"; ///< its id is its stage's
inline constexpr char kStone[] = "LimitBreaker";
inline constexpr char kAmulet[] = "AntiAreaSkillGrowItem";
inline constexpr char kPotion[] = "AbilitySlotVariabler";
inline constexpr char kBook[] = "AbilitySlotAssistNizer";
inline constexpr char kExchangeItem[] = "QuestExchangeItem";
inline constexpr char kVoteTicket[] = "VoteTicket";
/// Its id is its event's. What was ever earned is counted apart from what is left.
inline constexpr char kEventPoint[] = "EventPoint";
inline constexpr char kEventPointTotal[] = "EventPointTotal";
inline constexpr char kHonour[] = "Honor";
/// A letter that brings nothing.
inline constexpr char kNothing[] = "GiftItem::Empty";
} // namespace ContentType

} // namespace server
