#include "framework/core/java/JavaVm.h"

#include <gtest/gtest.h>

#include <clocale>
#include <cstdlib>
#include <thread>
#include <vector>

#include "tests/support/JavaShell.h"

namespace {

std::vector<void*> g_seen;

void see(void* data)
{
    g_seen.push_back(data);
}

} // namespace

TEST(HandlerPost, RunsEachPostOnceInOrderWithAllBitsOfThePointer)
{
    auto& shell = JavaShell::start();
    void* high = reinterpret_cast<void*>(0xfedcba9876543210);
    g_seen.clear();
    std::thread([&] {
        EXPECT_EQ(GX_android_get_current_JNIEnv(), nullptr); // this thread isn't attached yet
        EXPECT_TRUE(handlerPost(see, high));
        EXPECT_TRUE(handlerPost(see, nullptr));
    }).join();

    EXPECT_TRUE(g_seen.empty());
    EXPECT_EQ(shell.runPosted(), 2u);
    EXPECT_EQ(shell.runPosted(), 0u);
    EXPECT_EQ(g_seen, (std::vector<void*>{high, nullptr}));
}

TEST(HandlerPost, WorkPostedByWorkWaitsForTheNextFrame)
{
    auto& shell = JavaShell::start();
    std::string order;
    postToFrameThread([&] {
        order += "a";
        postToFrameThread([&] { order += "c"; });
    });
    postToFrameThread([&] { order += "b"; });

    shell.runPosted();
    EXPECT_EQ(order, "ab");
    shell.runPosted();
    EXPECT_EQ(order, "abc");
}

TEST(AttachThread, CanBeRepeatedAndUndone)
{
    JavaShell::start();
    std::thread([] {
        attachThread();
        attachThread();
        EXPECT_NE(GX_android_get_current_JNIEnv(), nullptr);
        detachThread();
        EXPECT_EQ(GX_android_get_current_JNIEnv(), nullptr);
        detachThread();
    }).join();
}

TEST(JavaMachine, ReadsNumbersAndPathsAlikeOnADesktopOfAnyLanguage)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // a process in which Java hasn't started yet
    auto start = [] {
        setenv("LC_ALL", "POSIX", 1);
        JavaShell::start();
        const std::string now = std::setlocale(LC_ALL, nullptr);
        std::exit(now == "C.UTF-8" && std::getenv("LC_ALL") == std::string("POSIX") ? 0 : 1);
    };
    EXPECT_EXIT(start(), testing::ExitedWithCode(0), "");
}
