#include "game/ui/gift/GiftUtil.h"
#include "game/ui/gift/MaterialUtil.h"

#include <gtest/gtest.h>

using GiftUtil::Gift;

TEST(GiftUtil, EveryKindHasItsPicture)
{
    const struct {
        Gift gift;
        const char *file, *large;
    } cases[] = {
        {{.contentType = "GiftItem::Money"}, "qst_dropitem_gold.png", nullptr},
        {{.contentType = "GiftItem::RingPlatinum"}, "qst_dropitem_ring_platinum.png", nullptr},
        {{.contentType = "GiftItem::Ring"}, "qst_dropitem_ring.png", nullptr},
        {{.contentType = "Item::GashaTicket", .contentId = 3},
         "gasha_ticket_03.png",
         "gasha_ticket_03_l.png"},
        {{.contentType = "LimitBreaker", .contentId = 4},
         "item_limitbreak_04.png",
         "item_limitbreak_04_l.png"},
        {{.contentType = "LimitBreaker"}, "unit_limitbreak_unknown.jpg", nullptr},
        {{.contentType = "AntiAreaSkillGrowItem", .contentId = 205},
         "item_break_05.png",
         "item_break_05_l.png"},
        {{.contentType = "AbilitySlotVariabler", .contentId = 52},
         "item_variable_red_02.png",
         "item_variable_red_02_l.png"},
        {{.contentType = "AbilitySlotVariabler", .contentId = 2}, "unit_limitbreak_unknown.jpg", nullptr},
        {{.contentType = "QuestExchangeItem", .contentId = 1, .number = 7},
         "complete_reward_quest_exchange_item_7.png",
         nullptr},
        {{.contentType = "Honor", .honorNumber = 12}, "honor_icon_0012.png", nullptr},
        {{.contentType = "CustomCardItem", .contentId = 8}, "cpn_customunit_reward_item_0008.png", nullptr},
        {{.contentType = "AbilitySlotAssistNizer", .contentId = 30}, "item_assist_03.png", nullptr},
        {{.contentType = "AbilitySlotAssistNizer", .contentId = 90}, "gasha_ticket_temp.png", nullptr},
        {{.contentType = "Something"}, "gasha_ticket_temp.png", nullptr},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(GiftUtil::getGiftFile(c.gift), c.file);
        EXPECT_EQ(GiftUtil::getGiftFile(c.gift, true), c.large ? c.large : c.file);
    }
}

TEST(GiftUtil, CoinsShowTheRarity)
{
    EXPECT_EQ(GiftUtil::createUnitRarityCoinImageFile(0, false), "coin_m_n.png");
    EXPECT_EQ(GiftUtil::createUnitRarityCoinImageFile(250, false), "coin_m_r.png");
    EXPECT_EQ(GiftUtil::createUnitRarityCoinImageFile(400, true), "ability_coin_m_ssr.png");
}

TEST(MaterialUtil, ADropLooksLikeWhatItIs)
{
    using MaterialUtil::dropIconName;
    EXPECT_EQ(dropIconName("GiftItem::FreeDiamond", 1), "item_diamond.png");
    EXPECT_EQ(dropIconName("GiftItem::Money", 1), "item_gold.png");
    EXPECT_EQ(dropIconName("AbilitySlotVariabler", 52), "item_variable_red_02.png");
    EXPECT_EQ(dropIconName("LimitBreaker", 2), "item_limitbreak_02.png");
}
