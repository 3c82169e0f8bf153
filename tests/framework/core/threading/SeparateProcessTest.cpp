#include "framework/core/threading/SeparateProcess.h"

#include "framework/core/threading/Confinement.h"

#include <gtest/gtest.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace gorvanBase;
using Threading::SeparateProcess;

namespace {

int g_requests = 0;
const pid_t g_game = getpid();
std::string g_hoard;
char* g_shared = nullptr; // with others, as a database's index is

/// What work that has been taken over could do to others.
std::string mischief()
{
    std::string done;
    if (open("/proc/self/exe", O_RDONLY) >= 0) done += "reads a file, ";
    if (open("/tmp", O_TMPFILE | O_WRONLY, 0600) >= 0) done += "writes a file, ";
    if (socket(AF_INET, SOCK_STREAM, 0) >= 0) done += "calls a server, ";
    if (kill(g_game, 0) == 0) done += "ends the game, ";
    if (const pid_t program = fork(); program >= 0) {
        if (program == 0) _exit(0);
        done += "starts a program";
    }
    return done;
}

/// Answers without an end, and never reads what it's asked.
void babble()
{
    const uint64_t nothing = 0;
    for (int file = STDERR_FILENO + 1; file < 1000; ++file) // one of them leads to the game
        while (send(file, &nothing, sizeof nothing, MSG_NOSIGNAL) > 0) {
        }
}

/// 200 MB of a kind that others could see, or that grows by itself.
void take(int kind)
{
    if (mmap(nullptr, 200 << 20, PROT_READ | PROT_WRITE, MAP_ANONYMOUS | kind, -1, 0) == MAP_FAILED)
        std::abort();
}

std::string work(std::string_view request)
{
    ++g_requests;
    if (request == "abort") std::abort();
    if (request == "crash") __builtin_trap();
    if (request == "leave") _exit(0);
    if (request == "mischief") return mischief();
    if (request == "scribble") *g_shared = '!';
    if (request == "hoard") g_hoard.resize(200 << 20, 'x');
    if (request == "share") take(MAP_SHARED);
    if (request == "stack") take(MAP_PRIVATE | MAP_GROWSDOWN);
    if (request == "babble") babble();
    if (request == "toil") {
        for (volatile int i = 0; i < 100'000'000; i = i + 1) {
        }
    }
    while (request == "hang")
        ++g_requests;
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

TEST(SeparateProcess, ItsWorkCanHarmNobodyElse)
{
    const pid_t trial = fork();
    // By the bare call: a sanitizer would look for leaks first, which is refused now.
    if (trial == 0) syscall(SYS_exit_group, Threading::confineThisProcess() ? 0 : 1);
    int status = 0;
    waitpid(trial, &status, 0);
    if (status != 0) GTEST_SKIP() << "this machine doesn't let a process be confined";
    EXPECT_EQ(SeparateProcess(work).ask("mischief"), "");
}

TEST(SeparateProcess, ItsWorkSharesNoMemory)
{
    constexpr size_t kLength = 4096;
    void* shared = mmap(nullptr, kLength, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    g_shared = static_cast<char*>(shared);
    EXPECT_EQ(SeparateProcess(work).ask("scribble"), std::nullopt);
    EXPECT_EQ(*g_shared, '\0');
    munmap(shared, kLength);
}

TEST(SeparateProcess, TakesNoMoreMemoryThanItMay)
{
    constexpr int kSeconds = 30;
    for (const std::string request : {"hoard", "share", "stack"}) {
        EXPECT_EQ(SeparateProcess(work, kSeconds, 100 << 20).ask(request), std::nullopt) << request;
        EXPECT_EQ(SeparateProcess(work, kSeconds, 300 << 20).ask(request), "1" + request);
    }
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

/// It would wait in turn, and both for ever.
TEST(SeparateProcess, IsReplacedWhenItReadsNoRequests)
{
    SeparateProcess process(work);
    for (int i = 0; i < 1000; ++i)
        EXPECT_EQ(process.ask("babble"), "");
}

TEST(SeparateProcess, CountsComputingButNoWaiting)
{
    using namespace std::chrono_literals;
    SeparateProcess process(work);
    process.ask("a");
    const auto idle = process.computed();
    usleep(100'000);
    EXPECT_LT(process.computed() - idle, 10ms);
    process.ask("toil");
    EXPECT_GT(process.computed() - idle, 20ms);
}

/// The game can't end it then, and nobody else would.
TEST(SeparateProcess, EndsByItselfWhenTheGameIsGone)
{
    constexpr int kOneSecond = 1;
    prctl(PR_SET_CHILD_SUBREAPER, 1); // what the game leaves behind comes to this test
    const pid_t game = fork();
    if (game == 0) {
        setpgid(0, 0);
        ualarm(300'000, 0); // the game is killed while it waits for the answer
        SeparateProcess(work, kOneSecond).ask("hang");
        _exit(0);
    }
    int status = 0;
    waitpid(game, &status, 0);
    EXPECT_TRUE(WIFSIGNALED(status));
    pid_t left = 0;
    for (int tenths = 0; tenths < 200 && (left = waitpid(-game, nullptr, WNOHANG)) == 0; ++tenths)
        usleep(100'000);
    EXPECT_GT(left, 0) << "it still computes";
    kill(-game, SIGKILL);
}
