#include "events/rewards/PointEventData.h"
#include "units/custom/UnitCustomDataModel.h"

#include <gtest/gtest.h>

namespace {

PointEventData read(const char* json)
{
    PointEventData data;
    const auto parsed = JSON::parse(json);
    data.read(parsed->getRoot());
    return data;
}

TEST(PointEventData, TheTotalIsThePlayersOwnWhereAUnitIsBuilt)
{
    constexpr const char* kAnswer =
        R"({"point_type": %d, "total_event_point": 9, "user_total_event_point": 5, "user_event_point": 3,
            "effective_cards": [{"number": 14, "event_point_bonus_point": 20}]})";
    for (const auto& [type, total] : {std::pair(1, 9), {4, 5}}) {
        char json[300];
        snprintf(json, sizeof json, kAnswer, type);
        PointEventData data = read(json);
        EXPECT_EQ(data.event.totalEventPoint, total);
        data.read(JSON::parse(json)->getRoot());
        EXPECT_EQ(data.event.effectiveCards.size(), 1u) << "read twice";
        EXPECT_EQ(data.event.effectiveCards[0].eventPointBonusPoint, 20);
    }
}

TEST(PointEventData, TheLentUnitGetsItsEnergyFromEachAnswer)
{
    PointEventData data = read(R"({"point_event_id": 4, "point_type": 4, "custom_energy": 100})");
    EXPECT_EQ(UnitCustomDataModel::getInstance()->getEnergy(), 100);
    EXPECT_TRUE(data.readAgain(
        JSON::parse(R"({"point_event_id": 4, "point_type": 4, "custom_energy": 800})")->getRoot()));
    EXPECT_EQ(UnitCustomDataModel::getInstance()->getEnergy(), 800);
    EXPECT_TRUE(data.readAgain(JSON::parse(R"({"point_event_id": 4, "point_type": 2})")->getRoot()));
    EXPECT_EQ(UnitCustomDataModel::getInstance()->getEnergy(), 800) << "other events lend no unit";
}

TEST(PointEventData, PointsLeftFallAlsoWhereThePricesAreHuge)
{
    PointEventData data = read(R"({"user_event_point": 9000000000, "point_event_rewards": [
        {"id": 501, "point": 3000000000}, {"id": 502, "point": 100}]})");
    data.updateRewardSelectCount(501, 2);
    EXPECT_EQ(data.event.remainingUserPoint, 3'000'000'000);
    data.updateRewardSelectCount(502, 3);
    EXPECT_EQ(data.event.remainingUserPoint, 2'999'999'700);
    EXPECT_EQ(data.selectedCount(), 5);
    data.resetRewardSelectedCount();
    EXPECT_EQ(data.event.remainingUserPoint, 9'000'000'000);
}

TEST(PointEventData, ARequestNamesWhatWasChosenInTheOrderOfTheList)
{
    PointEventData data = read(R"({"point_event_id": 7, "user_event_point": 900, "point_event_rewards": [
        {"id": 501, "point": 100}, {"id": 502, "point": 100}, {"id": 503, "point": 100}]})");
    data.updateRewardSelectCount(503, 1);
    data.updateRewardSelectCount(501, 2);
    EXPECT_EQ(gorvanApp::util::CXJsonValue(data.exchangeBody()).serialize(),
              R"({"point_event_id":7,"point_event_reward_ids_with_counts":[[501,2],[503,1]]})");
}

TEST(PointEventData, AnotherEventsAnswerIsNotTakenForThisOne)
{
    PointEventData data = read(R"({"point_event_id": 7, "user_event_point": 900})");
    EXPECT_FALSE(data.readAgain(JSON::parse(R"({"point_event_id": 8, "user_event_point": 5})")->getRoot()));
    EXPECT_EQ(data.event.userEventPoint, 900);
    EXPECT_TRUE(data.readAgain(JSON::parse(R"({"point_event_id": 7, "user_event_point": 5})")->getRoot()));
    EXPECT_EQ(data.event.userEventPoint, 5);
}

TEST(PointEventData, ALoopingRewardComesAgain)
{
    tRewardInfo reward;
    reward.point = 1000;
    reward.loopPoint = 100;
    const struct {
        int64_t points, times;
    } kCases[] = {{900, 1}, {1000, 1}, {1099, 1}, {1350, 4}};
    for (const auto& c : kCases)
        EXPECT_EQ(reward.timesAt(c.points), c.times) << c.points;
    reward.loopPoint = -5;
    EXPECT_EQ(reward.timesAt(1350), 1);
}

} // namespace
