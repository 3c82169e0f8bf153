// What the home screen decides without being seen: dates, ways, topics, rows of the menu.

#include "game/core/util/UtilFunc.h"
#include "home/main/BannerTime.h"
#include "home/main/HomeTarget.h"
#include "home/main/HomeTopic.h"
#include "home/menu/MenuEntry.h"

#include <gtest/gtest.h>

TEST(BannerTime, AnEndAtMidnightBelongsToTheDayBefore)
{
    const std::tm end = BannerTime::calcBackTime(BannerTime::stringToTime("2026-05-01T00:00:00+09:00"), 60);
    EXPECT_EQ(end.tm_year, 2026);
    EXPECT_EQ(end.tm_mon, 4);
    EXPECT_EQ(end.tm_mday, 30);
    EXPECT_EQ(end.tm_hour, 23);
    EXPECT_EQ(end.tm_min, 59);
    EXPECT_EQ(BannerTime::getWeekID(end.tm_wday), BannerTime::kMonday + 3); // a Thursday
    EXPECT_EQ(BannerTime::getWeekID(0), BannerTime::kSunday);
}

TEST(HomeTarget, PagesLeadToScreens)
{
    struct Case {
        int32_t page;
        const char* screen;
        int32_t part;
    };
    constexpr Case kCases[] = {
        {2, "GashaIndexScene", 0}, {3, "StageListScene", 10}, {7, "StageListScene", 100},
        {8, "ShopScene", 0},       {21, "StageListScene", 5}, {20, "RankingEventScene", 0},
    };
    for (const Case& row : kCases) {
        const auto target = HomeTarget::ofPage(row.page);
        ASSERT_TRUE(target) << row.page;
        EXPECT_EQ(target->screen, row.screen);
        EXPECT_EQ(target->part, row.part);
    }
    for (const int32_t page : {-1, 0, 1, 10, 11, 1000})
        EXPECT_FALSE(HomeTarget::ofPage(page)) << page;
}

TEST(HomeTopic, IsShownWhenItsConditionsAreMet)
{
    const int64_t now = *UtilFunc::parseTime("2026/01/10 12:00:00");
    struct Case {
        const char* what;
        const char* blend;
        const char* conditions;
        bool isShown;
    };
    const Case kCases[] = {
        {"no conditions", "and", "[]", false},
        {"before its end", "and", R"([{"type": "time", "end_at": "2026/01/10 12:00:01"}])", true},
        {"at its end", "and", R"([{"type": "time", "end_at": "2026/01/10 12:00:00"}])", false},
        {"at its start", "or", R"([{"type": "time", "start_at": "2026/01/10 12:00:00"}])", true},
        {"no time at all", "or", R"([{"type": "time"}])", false},
        {"a time that isn't one", "or", R"([{"type": "time", "start_at": "soon"}])", false},
        {"all of them", "and", R"([{"type": "frog_max"}, {"type": "unknown"}])", false},
        {"one of them", "or", R"([{"type": "frog_max"}, {"type": "unknown"}])", true},
        {"no way to combine", "xor", R"([{"type": "frog_max"}])", false},
    };
    for (const Case& row : kCases) {
        const std::string file = std::string(R"({"event_buttons": [{"id": "a", "condition_blend": ")") +
                                 row.blend + R"(", "conditions": )" + row.conditions + "}]}";
        const auto json = JSON::parse(file);
        ASSERT_TRUE(json) << row.what;
        EXPECT_EQ(!HomeTopic::read(json->getRoot(), now, now - 1).empty(), row.isShown) << row.what;
    }
}

namespace {

std::string shownKeys(const MenuEntry::Circumstances& now)
{
    std::string keys;
    for (const MenuEntry& entry : MenuEntry::all())
        if (entry.isShown(now)) keys += std::string(entry.key ? entry.key : "title") + " ";
    return keys;
}

} // namespace

TEST(MenuEntry, RowsComeAndGoWithTheCircumstances)
{
    const std::string rows = shownKeys({.hasTopics = true});
    EXPECT_EQ(rows,
              "topic shop user_info option help friend present mission diamond_history code_input "
              "data_migration regulation invalid_action homepage twitter line browser_topic archievement "
              "title ");
    EXPECT_EQ(shownKeys({}).find("topic "), shownKeys({}).find("browser_topic ") + 8);
    EXPECT_EQ(shownKeys({.hasMissions = false}).find("mission"), std::string::npos);
    EXPECT_EQ(shownKeys({.isInReview = true}).find("code_input"), std::string::npos);
}

TEST(MenuEntry, CanBeClosedUntilATime)
{
    const int64_t now = *UtilFunc::parseTime("2030/04/01 12:00:00");
    const auto file = JSON::parse(R"({"twitter": "2030-04-01 12:00:00", "line": "2030-04-01 12:00:01",
        "help": "2030/04/01 13:00:00", "title": "2030-04-01 13:00:00", "recommend": "2001-04-01 13:00:00"})");
    const std::string rows = shownKeys({.now = now, .disabledUntil = file->getRoot()});
    for (const char* open : {"twitter", "help", "title"})
        EXPECT_NE(rows.find(open), std::string::npos) << open;
    for (const char* closed : {" line", "recommend"})
        EXPECT_EQ(rows.find(closed), std::string::npos) << closed;
}

TEST(MenuEntry, ARowThatIsClosedUntilATimeKeepsItsTurnToSlideIn)
{
    const auto turnOf = [](int number, const MenuEntry::Circumstances& now) {
        return std::ranges::find(MenuEntry::all(), number, &MenuEntry::number)->slideOrder(now);
    };
    const auto file = JSON::parse(R"({"shop": "2030-04-01 12:00:00"})");
    EXPECT_EQ(turnOf(3, {.disabledUntil = file->getRoot()}), 2);
    EXPECT_EQ(turnOf(3, {.hasTopics = true}), 3);
    EXPECT_EQ(turnOf(11, {}), 10);
    EXPECT_EQ(turnOf(11, {.isInReview = true}), turnOf(9, {.isInReview = true}));
}
