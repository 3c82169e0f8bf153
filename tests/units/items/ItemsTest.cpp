#include "units/items/ItemBox.h"
#include "units/items/ItemExchange.h"
#include "units/items/LimitBreakerListPopupLayer.h"
#include "units/items/UnitMaterialDialog.h"

#include "tests/units/Shown.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// One line a shelf: "heading: item item".
std::string shelvesOf(const ItemBox& box, int tab)
{
    std::string all;
    for (const ItemBox::Shelf& shelf : box.tabs[static_cast<size_t>(tab)]) {
        all += shelf.heading + ":";
        for (const GrowthItem& item : shelf.items)
            all += " " + item.name;
        all += "\n";
    }
    return all;
}

} // namespace

TEST(ItemBox, PutsEachKindOfItemOnAShelfOfItsOwn)
{
    const auto answer = JSON::parse(R"({
        "limit_breakers": [{"name": "a", "rank": 1}, {"name": "b", "rank": 1}, {"name": "c", "rank": 2},
                           {"name": "d", "rank": 2, "sp_campaign": true}, {"name": "e", "rank": 1}],
        "ability_slot_enhance_items": [{"name": "low", "rank": 1, "limit_breaker_id": 9},
                                       {"name": "high", "rank": 2, "limit_breaker_id": 5},
                                       {"name": "higher", "rank": 2, "limit_breaker_id": 6}],
        "ability_slot_variablers": [{"name": "potion", "material_id": 71, "quantity": 3}],
        "ability_slot_assist_nizers": [{"name": "book", "material_id": 11}, {"name": "no book", "material_id": 80}],
        "anti_area_skill_grow_items": [{"name": "plain", "rarity": 100, "anti_area_skill_grow_item_id": 7},
                                       {"name": "first", "rarity": 300, "anti_area_skill_grow_item_id": 1}]})");
    const ItemBox box = ItemBox::read(answer->getRoot());
    EXPECT_EQ(shelvesOf(box, ItemBox::kLimitBreak), "tab_item_limitbreak_01.png: a b\n"
                                                    "tab_item_limitbreak_02.png: c\n"
                                                    "tab_spcampaignitem.png: d e\n");
    EXPECT_EQ(shelvesOf(box, ItemBox::kAbilitySlot), "tab_item_abilityslot.png: higher high low\n"
                                                     "tab_item_variable.png: potion\n"
                                                     "tab_item_assist.png: book\n");
    EXPECT_EQ(shelvesOf(box, ItemBox::kAntiAreaSkill), "tab_item_breakskill_04.png: first\n"
                                                       "tab_item_breakskill_02.png: plain\n");
    EXPECT_EQ(box.tabs[ItemBox::kAbilitySlot][1].items[0].quantity, 3);
}

TEST(ItemPopup, ListsTheNewestSpecialQuestsFirst)
{
    std::vector<int32_t> ids;
    for (const RewardQuestInfo& quest : LimitBreakerListPopupLayer::mSelectSpecialQuests(
             {{3, "", 100}, {9, "", 1}, {7, "", 100}, {5, "", 100}}))
        ids.push_back(quest.questId);
    EXPECT_THAT(ids, ElementsAre(7, 5, 3));
}

TEST(GrowthItem, AllThatThePlayerHasCountsAlsoWhatThePopupDoesNotTell)
{
    LimitBreakerInfo stone;
    AntiAreaSkillItemInfo amulet;
    stone.quantity = amulet.quantity = 12'000;
    for (const GrowthItem& item : {GrowthItem(stone), GrowthItem(amulet)}) {
        EXPECT_TRUE((GrowthMaterial{item, 11'000}.isEnough()));
        EXPECT_EQ(item.shownQuantity, 9999);
    }
}

TEST(UnitMaterialDialog, ShowsWholeNumbersAndTheGoldLast)
{
    GrowthMaterial book{AASMaterialInfo(), 12'345'678};
    book.item.name = "book";
    const auto priced = UnitMaterialDialog::create("", "", {book}, 98'765'432);
    EXPECT_THAT(textsIn(priced), testing::HasSubstr("book：|12345678|ゴールド：|98765432|"));
    book.needed = 0;
    const auto free = UnitMaterialDialog::create("", "", {book}, 0);
    EXPECT_THAT(textsIn(free), testing::EndsWith("book：|0|")) << "none of it is taken, and no gold";
}

TEST(ItemExchange, GivesAsManyAsTheMaterialsBuy)
{
    const struct {
        const char* what;
        ExchangeSourceItemInfo material;
        int maximum;
    } cases[] = {
        {"a rest is left", {{1, 25, "", "LimitBreaker"}, 10}, 2},
        {"only so many count", {{1, 12000, "", "LimitBreaker"}, 11}, 909},
        {"of money all counts", {{0, 12000, "", "GiftItem::Money"}, 20}, 600},
        {"never more than this at once", {{0, 12000, "", "GiftItem::Money"}, 1}, 999},
        {"without a price", {{1, 5, "", "LimitBreaker"}, 0}, 0},
    };
    for (const auto& one : cases)
        EXPECT_EQ(one.material.maximum(), one.maximum) << one.what;
}

TEST(ItemExchange, ShowsWhateverItsTableTakes)
{
    const struct {
        const char* type;
        const char* picture;
    } cases[] = {{"LimitBreaker", "item_limitbreak_11.png"},
                 {"AntiAreaSkillGrowItem", "item_break_11.png"},
                 {"AbilitySlotAssistNizer", "item_assist_01.png"},
                 {"GiftItem::Ring", "qst_dropitem_ring.png"},
                 {"GiftItem::Money", "item_gold.png"}};
    for (const auto& one : cases)
        EXPECT_EQ((ExchangeItemCommonInfo{11, 1, "", one.type}.iconFile()), one.picture);
}

TEST(ItemExchange, OffersAllCountsNearTheChosenOneAndSomeFartherAway)
{
    std::vector<int> expected{0, 25};
    for (int count = 75; count <= 125; ++count)
        expected.push_back(count);
    for (int count : {175, 225, 275, 300})
        expected.push_back(count);
    EXPECT_EQ(ItemExchange::offeredCounts(100, 300), expected);
    EXPECT_THAT(ItemExchange::offeredCounts(0, 1), ElementsAre(0, 1));
}

TEST(ItemExchange, AnAnswerReplacesOnlyWhatItTells)
{
    const auto first = JSON::parse(
        R"({"target": {"name": "stone"}, "materials": [{"id": 4}, {"id": 5, "end_at": "1/11"}]})");
    const auto second = JSON::parse(R"({"materials": []})");
    ItemExchange exchange;
    exchange.parseItemInfo(first->getRoot());
    exchange.parseItemInfo(second->getRoot());
    EXPECT_EQ(exchange.target.name, "stone");
    ASSERT_EQ(exchange.materials.size(), 2u);
    EXPECT_EQ(exchange.onSale(), &exchange.materials[1]);
}
