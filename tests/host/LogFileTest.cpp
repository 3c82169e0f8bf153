#include "host/LogFile.h"

#include "engine/base/log.h"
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

/// A game that writes so many lines of 1 MB, each so many times; what its terminal gets lies in the folder, too.
void writeLog(const TemporaryFolder& folder, const std::string& asked, int lines, int times = 1)
{
    const pid_t game = fork();
    if (game == 0) {
        if (!std::freopen((folder / "terminal").c_str(), "w", stderr)) _exit(1);
        host::openLog(folder.path(), asked, false, [](const std::string&) {});
        const std::string line(1 << 20, 'x');
        for (int i = 0; i < lines * times; ++i)
            engine::log(line + std::to_string(i / times));
        _exit(0);
    }
    waitpid(game, nullptr, 0);
}

} // namespace

TEST(Log, EndsBeforeItFillsTheDiskUnlessItWasAskedFor)
{
    using std::filesystem::file_size;
    constexpr size_t kMost = 64 << 20;
    const TemporaryFolder folder;
    writeLog(folder, "", 65);
    EXPECT_LE(file_size(folder / "log.txt"), kMost);
    EXPECT_LE(file_size(folder / "terminal"), kMost);
    writeLog(folder, folder / "asked", 65);
    EXPECT_GT(file_size(folder / "asked"), kMost);
}

TEST(Log, SaysOnTheTerminalOnlyOnceWhatIsRepeated)
{
    using std::filesystem::file_size;
    const TemporaryFolder folder;
    writeLog(folder, "", 3, 2);
    EXPECT_GT(file_size(folder / "log.txt"), 6U << 20);
    EXPECT_GT(file_size(folder / "terminal"), 3U << 20);
    EXPECT_LT(file_size(folder / "terminal"), 4U << 20);
}

TEST(Log, IsWrittenThroughALinkOnlyWhenThatWasAskedFor)
{
    const TemporaryFolder folder;
    std::filesystem::create_symlink("elsewhere", folder / "log.txt");
    writeLog(folder, "", 1);
    EXPECT_FALSE(std::filesystem::exists(folder / "elsewhere"));
    writeLog(folder, folder / "log.txt", 1);
    EXPECT_TRUE(std::filesystem::exists(folder / "elsewhere"));
}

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
