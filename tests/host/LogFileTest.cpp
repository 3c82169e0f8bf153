#include "host/LogFile.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// Calls itself until there is no room for another call.
int fall(volatile int* depth)
{
    *depth = *depth + 1;
    return *depth == 0 ? 0 : fall(depth) + *depth;
}

} // namespace

TEST(CrashReports, TellWhoHasCalledHimselfWithoutEnd)
{
    const TemporaryFolder folder;
    const pid_t game = fork();
    if (game == 0) {
        host::reportCrashes(folder.path());
        host::reportOverflows();
        volatile int depth = 0;
        _exit(fall(&depth));
    }
    int status = 0;
    waitpid(game, &status, 0);
    EXPECT_EQ(WTERMSIG(status), SIGSEGV);
    EXPECT_GT(std::filesystem::file_size(folder / ("crash-" + std::to_string(game) + ".log")), 0u);
}
