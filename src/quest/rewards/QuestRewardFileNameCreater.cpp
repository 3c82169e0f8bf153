#include "quest/rewards/QuestRewardFileNameCreater.h"

#include "game/core/text/fill.h"

#include <algorithm>

namespace QuestRewardFileNameCreater {
namespace {

constexpr const char* kUnknownItem = "unit_limitbreak_unknown.jpg";
constexpr const char* kDiamond = "qst_dropitem_daiya.png";
constexpr int kPlatinumRing = 410; // among the wildcards' pictures

struct Currency {
    std::string_view contentType;
    const char* picture;
};
constexpr Currency kCurrencies[] = {
    {"GiftItem::FreeDiamond", kDiamond},
    {"GiftItem::FriendPoint", "qst_dropitem_friend.png"},
    {"GiftItem::Money", "qst_dropitem_money.png"},
    {"GiftItem::Ring", "qst_dropitem_ring.png"},
    {"GiftItem::RingPlatinum", "complete_reward_410.png"},
};

/// As it stands in the names of pictures. Only the round numbers are rarities here.
std::optional<std::string_view> rarityWord(int rarity)
{
    switch (rarity) {
    case 100: return "n";
    case 200: return "r";
    case 300: return "sr";
    case 400: return "ssr";
    default: return std::nullopt;
    }
}

std::string breakItem(const char* name, int contentId)
{
    const int number = contentId % 100;
    return number == 0 ? kUnknownItem : fill(name, {number});
}

} // namespace

UnitFiles mGetDropItemFileName_quests_unit(const ItemBase& unit)
{
    const std::string_view frame = unit.rarity < 1 ? "n" : rarityWord(unit.rarity).value_or("ssr");
    return {fill("zyn_piece_%d.png", {std::max(unit.number, 1)}), fill("qst_drop_item_unit_%s.png", {frame})};
}

std::string mGetUnitBaseFileName(int rarity, bool onlySupport)
{
    return fill(onlySupport ? "ability_coin_m_%s.png" : "coin_m_%s.png", {rarityWord(rarity).value_or("n")});
}

std::string mGetDropItemFileName_quests_limitBreakItem(const ItemBase& item)
{
    return fill("item_limitbreak_%02d.png", {std::max(item.contentId, 1)});
}

std::string mGetDropItemFileName_quests_antiAreaSkillGrowItem(const ItemBase& item)
{
    return breakItem("item_break_%02d.png", std::max(item.contentId, 1));
}

std::string mGetDropItemFileName_quests_wildcard(const ItemBase& item)
{
    return fill("complete_reward_%3d.png", {item.contentId > 0 ? item.contentId / 100 : kPlatinumRing});
}

std::string mGetDropItemFileName_quests_others(const ItemBase& item)
{
    const auto* currency = std::ranges::find(kCurrencies, item.contentType, &Currency::contentType);
    return currency != std::end(kCurrencies) ? currency->picture : "";
}

std::string mGetRewardItemFileName_treasure_limitBreakItem_LARGE(const ItemBase& item)
{
    return item.contentId < 1 ? "" : fill("item_limitbreak_%02d_l.png", {item.contentId});
}

std::string mGetRewardItemFileName_treasure_antiAreaSkillGrowItem_LARGE(const ItemBase& item)
{
    return item.contentId < 1 ? "" : breakItem("item_break_%02d_l.png", item.contentId);
}

std::string mGetRewardItemFileName_treasure_others(const DropCompStageInfo& treasure)
{
    if (treasure.contentType == "GiftItem::StageKey") return kDiamond;
    if (treasure.contentType == "GiftItem::QuestExchangeItem")
        return fill("complete_reward_quest_exchange_item_%d.png", {treasure.targetId});
    return mGetDropItemFileName_quests_others(treasure);
}

std::string getTreasureItemFileName(const DropCompStageInfo& treasure)
{
    const std::string& type = treasure.contentType;
    if (type == "LimitBreaker") return mGetRewardItemFileName_treasure_limitBreakItem_LARGE(treasure);
    if (type == "AntiAreaSkillGrowItem")
        return mGetRewardItemFileName_treasure_antiAreaSkillGrowItem_LARGE(treasure);
    if (type == "GiftItem::Wildcard") return mGetDropItemFileName_quests_wildcard(treasure);
    return mGetRewardItemFileName_treasure_others(treasure);
}

std::string mGetTreasureBoxFileName(const DropCompStageInfo& treasure, BoxPlace place)
{
    const char* rank = treasure.rank == 2 ? "r" : treasure.rank == 3 ? "hr" : "n";
    return fill(place == BoxPlace::Popup ? "qst_complete_item_popup_dropitem01_%s.png"
                                         : "qst_stage_btn_dropitem01_%s.png",
                {rank});
}

bool addUnit(GXSSTextureChangeDataKemo& change, const ItemBase& unit, bool onlySupport)
{
    const auto rarity = rarityWord(unit.rarity);
    if (!rarity) return false;
    const std::string element = unit.mainElement.empty() ? "red" : unit.mainElement;
    change.mAdd("unit_dummy_0001.png", fill("unit_%d.png", {unit.number}));
    change.mAdd("coin_l_dummy_0001.png",
                fill(onlySupport ? "ability_coin_l_%s.png" : "coin_l_%s.png", {*rarity}));
    change.mAdd("frame_dummy_0001.png", fill("frame_non_%s_%s.png", {*rarity, element}));
    return true;
}

std::optional<GXSSTextureChangeDataKemo> getTreasureAnimationChange(const DropCompStageInfo& treasure)
{
    constexpr const char* kBox = "quest_drop_comp_treasure_box_%s_%04d.png";
    GXSSTextureChangeDataKemo change;
    if (treasure.rank >= 1 && treasure.rank <= 3)
        for (const int half : {1, 2})
            change.mAdd(fill(kBox, {"dummy", half}), fill(kBox, {*rarityWord(treasure.rank * 100), half}));

    if (treasure.contentType != "Card") {
        const std::string picture = getTreasureItemFileName(treasure);
        if (picture.empty()) return std::nullopt;
        change.mAdd("quest_drop_comp_item_dummy_0000.png", picture);
        return change;
    }
    if (!addUnit(change, treasure, treasure.card.onlySupport)) return std::nullopt;
    return change;
}

} // namespace QuestRewardFileNameCreater
