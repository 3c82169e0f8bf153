#include "game/ui/gift/GiftUtil.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/RewardInfo.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/gift/MaterialUtil.h"
#include "game/ui/gift/TicketUtil.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using engine::Ref;
using engine::Sprite;

namespace {

using GiftUtil::Gift;

/// Where the types say more than the picture needs, the words tell: "GiftItem::Ring" is a ring.
struct Picture {
    std::string_view word;
    const char* file;
    const char* large = nullptr;
    int32_t (*number)(const Gift&) = nullptr;
};
constexpr Picture kPictures[] = {
    {"GiftItem::Money", GiftUtil::kGoldImage},
    {"GiftItem::FreeDiamond", GiftUtil::kDiammondImage},
    {"GiftItem::FriendPoint", GiftUtil::kFriendImage},
    {"GiftItem::RingPlatinum", GiftUtil::kPlatinumRingImage},
    {"GiftItem::Ring", GiftUtil::kRingImage},
    {"Item::GashaTicket", GiftUtil::kGashaTicketImage, GiftUtil::kGashaTicketImageLarge,
     [](const Gift& gift) { return gift.contentId; }},
    {"QuestExchangeItem", GiftUtil::kQuestExchangeItemImage, nullptr,
     [](const Gift& gift) { return gift.number; }},
    {"Honor", "honor_icon_%04d.png", nullptr, [](const Gift& gift) { return gift.honorNumber; }},
    {"CustomCardItem", "cpn_customunit_reward_item_%04d.png", nullptr,
     [](const Gift& gift) { return gift.contentId; }},
};

/// Growth items, whose ids tell more than one thing.
std::string growthItemFile(const Gift& gift, bool large)
{
    const auto is = [&](const char* word) { return gift.contentType.find(word) != std::string::npos; };
    if (is("LimitBreaker")) return MaterialUtil::mGetLimitItemIconName(gift.contentId, large);
    if (is("AntiAreaSkillGrowItem"))
        return MaterialUtil::mGetAntiAreaSkillItemIconName(gift.contentId % 100, large);
    if (is("AbilitySlotVariabler")) return MaterialUtil::mGetVariableIconName(gift.contentId, large);
    return gift.contentType == "AbilitySlotAssistNizer" ? MaterialUtil::mGetAASIconName(gift.contentId) : "";
}

Ref<Sprite> unitImage(const Gift& gift)
{
    const std::string piece = fill(GiftUtil::kCardImage, {gift.number});
    if (!UtilFunc::isFileExist(piece)) return Sprite::createOrEmpty(GiftUtil::kCommonImage);
    const auto coin =
        Sprite::createOrEmpty(GiftUtil::createUnitRarityCoinImageFile(gift.rarity, gift.onlySupport));
    const auto unit = Sprite::createOrEmpty(piece);
    unit->setPosition(coin->contentSize().width / 2, coin->contentSize().height / 2);
    coin->addChild(unit);
    return coin;
}

Ref<Sprite> questTicketImage(const Gift& gift, bool large)
{
    const std::string ticket = large ? TicketUtil::getTicketBaseFileLarge(gift.ticketType)
                                     : TicketUtil::getTicketBaseFile(gift.ticketType);
    const std::string picture =
        fill(large ? "zyn_popup_%d_l.png" : "qst_stage_btn_title_%d.png", {gift.number});
    if (!UtilFunc::isFileExist(ticket) || !UtilFunc::isFileExist(picture))
        return Sprite::createOrEmpty(GiftUtil::kCommonImage);
    return large ? TicketUtil::createTicketItemLarge(gift.number, gift.ticketType)
                 : TicketUtil::createTicketItem(gift.number, gift.ticketType);
}

} // namespace

void GiftUtil::readGift(const JSON::FieldReader& read, Gift& gift)
{
    read("content_type", gift.contentType);
    read("content_id", gift.contentId);
    read("number", gift.number);
    read("rarity", gift.rarity);
    read("only_support", gift.onlySupport);
    read("ticket_type", gift.ticketType);
    read("content_kind", gift.honorNumber);
}

Gift GiftUtil::giftOf(const RewardInfo& reward)
{
    return {.contentType = reward.contentType,
            .contentId = reward.contentId,
            .number = reward.number,
            .rarity = reward.rarity,
            .onlySupport = reward.onlySupport,
            .ticketType = reward.ticketType,
            .honorNumber = reward.contentKind};
}

Ref<Sprite> GiftUtil::getGiftImage(const Gift& gift, bool large)
{
    if (gift.contentType == "Card") return unitImage(gift);
    if (gift.contentType.find("QuestTicket") != std::string::npos) return questTicketImage(gift, large);
    const std::string file = getGiftFile(gift, large);
    return Sprite::createOrEmpty(UtilFunc::isFileExist(file) ? file : kCommonImage);
}

Ref<Sprite> GiftUtil::getGiftImageOfHeight(const Gift& gift, float height)
{
    constexpr float kGrowthItem = 0.9f;
    const bool isLarge = gift.contentType == "LimitBreaker" || gift.contentType == "AntiAreaSkillGrowItem";
    const Ref<Sprite> picture = getGiftImage(gift);
    fitHeight(picture, isLarge ? height * kGrowthItem : height);
    return picture;
}

std::string GiftUtil::getGiftFile(const Gift& gift, bool large)
{
    const auto picture = std::ranges::find_if(kPictures, [&](const Picture& picture) {
        return gift.contentType.find(picture.word) != std::string::npos;
    });
    if (picture == std::end(kPictures)) {
        const std::string file = growthItemFile(gift, large);
        return file.empty() ? kCommonImage : file;
    }
    const char* file = large && picture->large ? picture->large : picture->file;
    return picture->number ? fill(file, {picture->number(gift)}) : file;
}

int GiftUtil::getUnitRarityNumber(int rarity)
{
    return std::max(rarity, 0) / 100;
}

int GiftUtil::getUnitRarityIndex(int rarity)
{
    return getUnitRarityNumber(rarity) - 1;
}

std::string GiftUtil::createUnitRarityCoinImageFile(int rarity, bool onlySupport)
{
    const int index = std::clamp(getUnitRarityIndex(rarity), 0, 3);
    return fill(onlySupport ? kAbilityCoinImage : kCoinImage, {kRearityName[index]});
}
