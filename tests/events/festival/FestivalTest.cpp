#include "events/festival/FestivalParts.h"
#include "events/festival/FestivalTeam.h"

#include <gtest/gtest.h>

namespace {

UserCardInfo unit(int64_t id, int32_t cost = 0)
{
    UserCardInfo unit;
    unit.userCardId = id;
    unit.cost = cost;
    return unit;
}

TEST(FestivalTeam, SendsOnlyWhoIsThere)
{
    constexpr int64_t kLargeId = 9'000'000'000;
    const struct {
        FestivalTeam team;
        const char* body;
    } kCases[] = {
        {{.members = {{1, unit(kLargeId)}}}, R"({"deck":{"card_2":9000000000}})"},
        {{.members = {{0, unit(11)}, {2, unit(13)}}, .supporters = {{0, {unit(21)}}, {2, {}}}},
         R"({"deck":{"card_1":11,"card_1_attachments":"[21]","card_3":13,"card_3_attachments":""}})"},
        {{.members = {{0, unit(11)}}, .supporters = {{0, {unit(21), unit(22), unit(23)}}}},
         R"({"deck":{"card_1":11,"card_1_attachments":"[21,22,23]"}})"},
    };
    for (const auto& each : kCases)
        EXPECT_EQ(gorvanApp::util::CXJsonValue(each.team.startBody()).serialize(), each.body);
}

TEST(FestivalCountdown, TellsMoreThanADayInHours)
{
    EXPECT_EQ(FestivalRemainingTimeCountLayer::textFor(0), "00:00:00");
    EXPECT_EQ(FestivalRemainingTimeCountLayer::textFor(3661), "01:01:01");
    EXPECT_EQ(FestivalRemainingTimeCountLayer::textFor(100'000'000), "27777:46:40");
}

} // namespace
