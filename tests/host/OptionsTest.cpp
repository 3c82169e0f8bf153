#include "host/Options.h"

#include <gtest/gtest.h>

using host::Options;

TEST(Options, AllOfThemCanBeWrittenDownAndReadAgain)
{
    const std::vector<std::string> arguments = {
        "--headless", "--fast",    "--skip-drawing", "--script",  "a.play",
        "--shots",    "s",         "--data",         "d",         "--stats",
        "stats.json", "--log",     "l.txt",          "--window",  "640x1386",
        "--seed",     "7",         "--resume-clock", "-5",        "--resume-after",
        "12",         "--missing", "a b.png",        "--missing", "c.ogg"};
    std::string problem;
    const std::optional<Options> options = Options::parse(arguments, problem);
    ASSERT_TRUE(options) << problem;
    EXPECT_EQ(options->arguments(), arguments);
    EXPECT_TRUE(options->headless && options->fast && options->skipDrawing);
    EXPECT_EQ(options->seed, 7u);
    EXPECT_EQ(options->resumeClock, -5);
}

TEST(Options, NonsenseIsNamed)
{
    const std::vector<std::vector<std::string>> wrong = {
        {"--fly"},         {"file"},         {"--seed", "x"},     {"--seed"},
        {"--now", "noon"}, {"--script", ""}, {"--window", "640"}, {"--window", "0x9"}};
    for (const auto& arguments : wrong) {
        std::string problem;
        EXPECT_FALSE(Options::parse(arguments, problem)) << arguments[0];
        EXPECT_NE(problem.find(arguments[0]), std::string::npos);
    }
}

TEST(ParseTime, IsJapansWhereverTheMachineStands)
{
    constexpr int64_t kTenthOfJanuary = 1767970800000; // 2026-01-10 00:00 in Japan
    EXPECT_EQ(host::parseTime("2026-01-10"), kTenthOfJanuary);
    EXPECT_EQ(host::parseTime("2026-01-10 12:00"), kTenthOfJanuary + 12 * 3600 * 1000);
    EXPECT_EQ(host::parseTime("2026-01-10 04:00:01"), kTenthOfJanuary + (4 * 3600 + 1) * 1000);
    EXPECT_EQ(host::parseTime("2026-01-10 nonsense"), std::nullopt);
}
