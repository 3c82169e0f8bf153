#include "framework/core/threading/SeparateProcess.h"

#include "framework/core/threading/Confinement.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <sys/socket.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace gorvanBase;
using Threading::SeparateProcess;

namespace {

int g_requests = 0;
const pid_t g_game = getpid();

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

std::string work(std::string_view request)
{
    ++g_requests;
    if (request == "abort") std::abort();
    if (request == "crash") __builtin_trap();
    if (request == "leave") _exit(0);
    if (request == "mischief") return mischief();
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
