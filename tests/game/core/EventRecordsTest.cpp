#include "game/core/records/GameStruct.h"
#include "game/core/records/GashaInfo.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

template <class Record, class Reader>
void read(const char* json, Record& record, Reader reader)
{
    reader(JSON::parse(json)->getRoot(), record);
}

} // namespace

TEST(MapRecords, AnEventKeepsItsTimeWhenItIsntTold)
{
    MapInfo::Event event;
    read(R"({"id": 1, "data": {"elapsed_time": 5, "achieved_stage_ids": [1, 2]}})", event,
         GameStruct::createEvent);
    read(R"({"id": 2, "event_type": -3, "data": {"rewards": [{"name": "ゴールド", "quantity": 3}]}})", event,
         GameStruct::createEvent);
    EXPECT_EQ(event.elapsedTime, 5);
    EXPECT_EQ(event.eventType, 0u);
    EXPECT_THAT(event.achievedStageIds, IsEmpty());
    ASSERT_EQ(event.rewards.size(), 1u);
    EXPECT_EQ(event.rewards[0].name, "ゴールド");
}

TEST(MissionRecords, AUnitAsRewardBringsItsRecord)
{
    std::vector<DailyMissionInfo> missions;
    std::vector<DailyMissionInfo::DailyMissionRewardInfo> rewards;
    const char* json = R"({"expire_at": "2026/01/11", "user_tarot_card_missions": [
        {"id": 1, "content_type": "Card", "card_info": {"card_id": 7}},
        {"id": 2, "content_type": "GiftItem::Money", "content_name": "ゴールド", "card_info": {"card_id": 7}}]})";
    read(json, missions, GameStruct::createDailyMissionInfomations);
    read(json, rewards, GameStruct::createDailyMissionRewardInfomations);
    ASSERT_EQ(missions.size(), 2u);
    EXPECT_EQ(missions[1].expireAt, "2026/01/11");
    EXPECT_EQ(missions[1].id, 2);
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(rewards[0].card.cardId, 7);
    EXPECT_EQ(rewards[1].card.cardId, 0);
    EXPECT_EQ(rewards[1].text, "ゴールド");
}

TEST(BingoRecords, FillExactlyTheCellsOfTheScreen)
{
    const char* answers[] = {
        R"({"status": [[1, 2], [3, 4]], "rewards": [{"id": 1, "content": {"rarity": 300}}]})",
        R"({"status": [[1, 2, 9], [3, 4], 5]})", R"({"status": [[1, 2]]})", R"({"status": 1})"};
    const std::vector<std::vector<int32_t>> cells[] = {
        {{1, 2}, {3, 4}}, {{1, 2}, {3, 4}}, {{1, 2}, {0, 0}}, {{0, 0}, {0, 0}}};
    for (size_t i = 0; i < std::size(answers); ++i) {
        BingoInfo bingo;
        GameStruct::createBingoInfo(JSON::parse(answers[i])->getRoot(), bingo, 2, 2);
        EXPECT_EQ(bingo.status, cells[i]) << answers[i];
        if (i == 0) {
            EXPECT_EQ(bingo.rewards.at(0).content.rarity, 300);
        }
    }
}

TEST(ExchangeRecords, TheLastRewardCounts)
{
    ExchangeItemRecipe recipe;
    read(R"({"id": 3, "rewards": [{"content_id": 1, "text": "剣"}, {"content_id": 2}],
             "materials": [{"id": 4, "quantity": 5}]})",
         recipe, GameStruct::createExchangeRecipe);
    EXPECT_EQ(recipe.reward.contentId, 2);
    EXPECT_EQ(recipe.reward.text, "");
    ASSERT_EQ(recipe.materials.size(), 1u);
    EXPECT_EQ(recipe.materials[0].quantity, 5);
}

TEST(ExchangeRecords, OnlyFalseIsImpossible)
{
    const std::pair<const char*, bool> cases[] = {
        {R"({"posable": false})", false}, {R"({"posable": null})", true}, {R"({})", true}};
    for (const auto& [json, possible] : cases) {
        ExchangeItemRecipe recipe;
        read(json, recipe, GameStruct::createExchangeRecipe);
        EXPECT_EQ(recipe.isPossible, possible) << json;
    }
}

TEST(GashaRecords, BonusesFollowTheDrawsDone)
{
    const struct {
        const char* json;
        bool able, free, eyeCatch;
    } cases[] = {
        {R"({"quantity": 10, "draw_number_count_bonus": 2, "free_bonus_counts": "1,3"})", true, true, false},
        {R"({"quantity": 10, "draw_number_count_bonus": 2, "free_bonus_counts": "3,", "price": 300})", true,
         false, false},
        {R"({"quantity": 1, "times": 10, "draw_number_count_bonus": 2, "free_bonus_counts": "3"})", true,
         false, false},
        {R"({"draw_number_count_bonus": 5, "max_drawable_time": 5, "required_eye_catch_bonus_counts": "6"})",
         false, false, true},
        {R"({"draw_number_count_bonus": 5, "max_drawable_time": 6})", true, false, false},
        {R"({"draw_number_count_bonus": 5, "max_drawable_time": null})", true, false, false},
        {R"({"draw_number_count_bonus": 5, "max_drawable_time": -1})", true, false, false},
    };
    for (const auto& c : cases) {
        PaymentGashaInfo gasha;
        read(c.json, gasha, GameStruct::createGashaPaymentInfo);
        EXPECT_EQ(gasha.isAbleByMaxDrawableLimit(), c.able) << c.json;
        EXPECT_EQ(gasha.isContinuityGashaFree(), c.free) << c.json;
        EXPECT_EQ(gasha.isRequiredEyeCatchBonus(), c.eyeCatch) << c.json;
    }
}

TEST(GashaRecords, APickUpBonusNeedsUnitsLeft)
{
    const std::pair<const char*, bool> cases[] = {
        {R"({"pick_up_unit": {"cards": [{"number": 7, "label": "新"}]}})", true},
        {R"({"pick_up_unit": {"cards": [{"number": 7}], "has_reached_limit": true}})", false},
        {R"({})", false},
        {R"({"enable_draw_number_count_bonus": true})", true},
        {R"({"enable_draw_number_count_bonus": true, "amount_number_count_bonus": true})", false},
    };
    for (const auto& [json, available] : cases) {
        PaymentGashaInfo gasha;
        read(json, gasha, GameStruct::createGashaPaymentInfo);
        EXPECT_EQ(gasha.isPickUpBonusAvailable(), available) << json;
    }
}

TEST(GashaRecords, OddListsOfDraws)
{
    PaymentGashaInfo gasha;
    read(R"({"free_bonus_counts": "1,,3x,y, 6,"})", gasha, GameStruct::createGashaPaymentInfo);
    EXPECT_THAT(gasha.freeBonusCounts, ElementsAre(1, 0, 3, 0, 6));
}
