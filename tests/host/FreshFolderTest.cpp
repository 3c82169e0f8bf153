#include "host/FreshFolder.h"

#include "host/Folders.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

/// The machine's temporary files, as they were left there two hours ago.
class FreshFolder : public testing::Test {
protected:
    FreshFolder() { setenv("TMPDIR", among_.path().c_str(), 1); }
    ~FreshFolder() override { unsetenv("TMPDIR"); }

    static std::string leave(const std::string& folder)
    {
        fs::create_directories(folder);
        std::ofstream(folder + "/file") << "content";
        fs::last_write_time(folder, fs::file_time_type::clock::now() - std::chrono::hours(2));
        return folder;
    }

    const TemporaryFolder home_, among_;
};

} // namespace

TEST_F(FreshFolder, OfAKilledGameGoesWithTheNext)
{
    const std::string left = host::makeFreshFolder();
    const std::string held = leave(host::makeFreshFolder());
    EXPECT_TRUE(host::claim({.data = held}));
    const std::string restarting = host::makeFreshFolder(); // nobody holds it for a moment
    const std::string players = leave(home_ / "photographs");
    fs::create_directory_symlink(players, left + "/link");
    leave(left);
    fs::create_directory_symlink(players, among_ / "gorvan-fresh-photos");
    const std::string others = leave(among_ / "gorvan-fresh-photographs");

    const std::string next = host::makeFreshFolder();
    EXPECT_TRUE(fs::is_empty(next));
    EXPECT_FALSE(fs::exists(left));
    for (const std::string& kept : {held + "/file", restarting, players + "/file", others + "/file"})
        EXPECT_TRUE(fs::exists(kept)) << kept;
}
