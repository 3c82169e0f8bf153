#include "framework/core/log/Log.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace {

struct Line {
    int priority;
    std::string text;
    bool operator==(const Line&) const = default;
};
std::vector<Line> g_written;
std::vector<std::string> g_hooked;

class Log : public testing::Test {
protected:
    void SetUp() override
    {
        g_written.clear();
        g_hooked.clear();
        GX_independence_set_writer([](int priority, const char*, const char* text) {
            g_written.push_back({priority, text});
        });
    }
    void TearDown() override
    {
        GX_independence_set_writer(nullptr);
        GX_independence_set_hook(nullptr);
        GX_independence_set_log_level(kLogInfo);
    }
};

TEST_F(Log, WritesFromTheThresholdUpwards)
{
    GX_independence_set_hook([](int, const char*, const char* text) {
        g_hooked.emplace_back(text);
        return 0;
    });
    for (const int level : {-1, 0, 3, 4, 7, 8})
        GX_independence_log(level, "Test", "level %d", level);
    EXPECT_EQ(g_written, (std::vector<Line>{{4, "level 4"}, {7, "level 7"}}));
    EXPECT_EQ(g_hooked, (std::vector<std::string>{"level 4", "level 7"})) << "dropped lines aren't offered";

    GX_independence_set_log_level(1);
    GX_independence_log(1, "Test", "trace");
    EXPECT_EQ(g_written.back(), (Line{2, "trace"}));
}

TEST_F(Log, HookCanStopALine)
{
    GX_independence_set_hook([](int, const char*, const char*) {
        GX_independence_set_log_level(kLogFatal);
        return 0;
    });
    GX_independence_log(kLogError, "Test", "seen, not written");
    EXPECT_TRUE(g_written.empty());
}

TEST_F(Log, CutsLongLines)
{
    GX_independence_log(kLogError, "Test", "%s", std::string(5000, 'a').c_str());
    EXPECT_EQ(g_written.at(0).text, std::string(1023, 'a'));
}

TEST_F(Log, FailedAssertionSaysWhereAndEndsTheProcess)
{
    GX_independence_set_writer(nullptr);
    EXPECT_DEATH(GX_independence_abort("Unit.cpp", 12, "no skill"), "assert: Unit.cpp:12 no skill");
}

} // namespace
