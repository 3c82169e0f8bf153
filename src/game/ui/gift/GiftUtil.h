#pragma once

#include "engine/sprite/sprite.h"

#include <cstdint>
#include <string>

struct RewardInfo;

namespace JSON {
class FieldReader;
}

/// The picture of whatever the game hands out: units, money, tickets, items, honours.
namespace GiftUtil {

/// As it stands in the names of pictures, by rarity / 100 - 1.
inline constexpr const char* kRearityName[] = {"n", "r", "sr", "ssr"};

constexpr const char* kCardImage = "zyn_piece_%d.png";
constexpr const char* kCoinImage = "coin_m_%s.png";
constexpr const char* kAbilityCoinImage = "ability_coin_m_%s.png";
constexpr const char* kDiammondImage = "qst_dropitem_diammond.png";
constexpr const char* kFriendImage = "qst_dropitem_friend.png";
constexpr const char* kGoldImage = "qst_dropitem_gold.png";
constexpr const char* kRingImage = "qst_dropitem_ring.png";
constexpr const char* kPlatinumRingImage = "qst_dropitem_ring_platinum.png";
constexpr const char* kQuestExchangeItemImage = "complete_reward_quest_exchange_item_%d.png";
constexpr const char* kGashaTicketImage = "gasha_ticket_%02d.png";
constexpr const char* kGashaTicketImageLarge = "gasha_ticket_%02d_l.png";
constexpr const char* kUnknownImage = "unit_limitbreak_unknown.png";
constexpr const char* kCommonImage = "gasha_ticket_temp.png"; ///< for what has no picture

/// What is handed out, as the server names it. Which of the numbers count depends on the type.
struct Gift {
    std::string contentType; ///< "Card", "GiftItem::Money"
    int32_t contentId = 0;
    int32_t number = 0;
    int32_t rarity = 0;
    bool onlySupport = false;
    int32_t ticketType = 0;
    int32_t honorNumber = 0;
};

/// Of a record that names them "content_type", "content_id" and so on.
void readGift(const JSON::FieldReader& read, Gift& gift);
Gift giftOf(const RewardInfo& reward);

engine::Ref<engine::Sprite> getGiftImage(const Gift& gift, bool large = false);

/// Made to fit a row. Some growth items fill their pictures, and are shown a little smaller.
engine::Ref<engine::Sprite> getGiftImageOfHeight(const Gift& gift, float height);

/// The picture's file. Units and quest tickets are put together from several and have none.
std::string getGiftFile(const Gift& gift, bool large = false);

// Units stand on a coin of their rarity: 100 to 400 for N to SSR.
int getUnitRarityNumber(int rarity);
int getUnitRarityIndex(int rarity);
std::string createUnitRarityCoinImageFile(int rarity, bool onlySupport);

} // namespace GiftUtil
