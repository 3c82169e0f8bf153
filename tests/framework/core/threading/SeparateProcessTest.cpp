#include "framework/core/threading/SeparateProcess.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <unistd.h>

using gorvanBase::Threading::SeparateProcess;

namespace {

int g_requests = 0;

std::string work(std::string_view request)
{
    ++g_requests;
    if (request == "abort") std::abort();
    if (request == "crash") std::raise(SIGSEGV);
    if (request == "leave") _exit(0);
    if (request == "hang") pause();
    return std::to_string(g_requests) + std::string(request);
}

} // namespace

TEST(SeparateProcess, AnswersAndOutlivesWhatItsWorkBreaks)
{
    SeparateProcess process(work);
    EXPECT_EQ(process.ask("a"), "1a");
    EXPECT_EQ(process.ask(""), "2");
    for (const char* end : {"abort", "crash", "leave"}) {
        EXPECT_EQ(process.ask(end), std::nullopt) << end;
        EXPECT_EQ(process.ask("b"), "1b") << end; // a new process
    }
    EXPECT_EQ(g_requests, 0); // nothing has run here
}

TEST(SeparateProcess, CarriesMoreThanASocketHolds)
{
    SeparateProcess process(work);
    const std::string large(5'000'000, 'x');
    EXPECT_EQ(process.ask(large), "1" + large);
}

TEST(SeparateProcess, DoesNotWaitForEver)
{
    constexpr int kOneSecond = 1;
    EXPECT_EQ(SeparateProcess(work, kOneSecond).ask("hang"), std::nullopt);
}
