#include "host/Folders.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Asks as a player, who has no special rights and may open few files at once.
bool isTrueForPlayer(const std::function<bool()>& question)
{
    const pid_t player = fork();
    if (player == 0) {
        constexpr uid_t kNobody = 65534; // root may read and write everywhere
        constexpr rlimit kFewFiles = {100, 100};
        if (setrlimit(RLIMIT_NOFILE, &kFewFiles) != 0 || (getuid() == 0 && setuid(kNobody) != 0)) _exit(2);
        _exit(question() ? 0 : 1);
    }
    int status = -1;
    waitpid(player, &status, 0);
    return status == 0;
}

} // namespace

TEST(Folders, AreWhereTheDesktopWantsThem)
{
    const TemporaryFolder home;
    setenv("HOME", home.path().c_str(), 1);
    setenv("XDG_DATA_HOME", (home / "own").c_str(), 1);
    setenv("XDG_STATE_HOME", "no/whole/path", 1);
    const host::Folders players = host::findFolders("", false);
    EXPECT_EQ(players.data, home / "own/gorvan");
    EXPECT_EQ(players.logs, home / ".local/state/gorvan") << "what isn't a whole path doesn't count";
    EXPECT_TRUE(fs::is_directory(players.data));
    EXPECT_TRUE(fs::is_directory(players.logs));

    const host::Folders named = host::findFolders(home / "elsewhere", false);
    EXPECT_EQ(named.data, home / "elsewhere");
    EXPECT_EQ(named.logs, home / "elsewhere/logs");

    const host::Folders fresh = host::findFolders("", true);
    EXPECT_TRUE(fs::is_empty(fs::path(fresh.logs)));
    const host::Folders other = host::findFolders("", true);
    EXPECT_NE(fresh.data, other.data);
    fs::remove_all(fresh.data);
    fs::remove_all(other.data);
}

TEST(Folders, BelongToOneUserAndOneGame)
{
    const TemporaryFolder home;
    const host::Folders folders = host::findFolders(home / "new", false);
    EXPECT_EQ(fs::status(folders.data).permissions(), fs::perms::owner_all);
    EXPECT_EQ(fs::status(folders.logs).permissions(), fs::perms::owner_all);

    fs::create_directory(home / "shared");
    fs::permissions(home / "shared", fs::perms::all);
    host::findFolders(home / "shared", false);
    EXPECT_EQ(fs::status(home / "shared").permissions(), fs::perms::all) << "it may hold more than the game";

    std::ofstream(home / "new/old.key") << "secret";
    fs::permissions(home / "new/old.key", fs::perms::all);
    EXPECT_TRUE(host::claim(folders));
    EXPECT_EQ(fs::status(home / "new/old.key").permissions(), fs::perms::owner_read | fs::perms::owner_write);
    EXPECT_FALSE(host::claim(folders));
    EXPECT_TRUE(host::claim(host::findFolders(home / "other", false)));

    std::ofstream(home / "shared/key") << "secret";
    EXPECT_EQ(fs::status(home / "shared/key").permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST(Folders, HoldNothingThatLeadsOut)
{
    const std::string kMagic = "\xd9\xd5\x05\xf9\x20\xa1\x63\xd7", kPages(512, '\0');
    const auto journal = [&](const std::string& bytes) {
        return [bytes](const fs::path& path) { std::ofstream(path) << bytes; };
    };
    const auto link = [](const char* target) {
        return [target](const fs::path& path) { fs::create_symlink(target, path); };
    };
    const struct {
        const char* path;
        std::function<void(const fs::path&)> make;
        bool leadsOut;
    } cases[] = {
        {"Documents/application.db-journal", journal(kMagic + kPages), false}, // after a power cut
        {"Documents/btra-journal", journal(""), false},
        {"Cache/container/ui/sent-journal", journal(kMagic + kPages + kMagic), false},
        {"Documents/application.db-journal", journal(kMagic + kPages + "/home/a/diary" + kMagic), true},
        {"Cache/GNPCACHE/00", link("../../../.."), true},
        {"logs/log.txt", link("/nowhere"), true},
        {"settings", link("Documents"), true},
        {"device-id", [](const fs::path& path) { mkfifo(path.c_str(), 0600); }, true},
    };
    for (const auto& [path, make, leadsOut] : cases) {
        const TemporaryFolder home;
        const fs::path made = fs::path(home / "copy") / path;
        fs::create_directories(made.parent_path());
        make(made);
        EXPECT_EQ(host::wayOutOf(home / "copy"), leadsOut ? made.string() : "") << path;
        EXPECT_EQ(host::wayOutOf(home / "copy/").empty(), !leadsOut) << path;

        fs::create_directory_symlink(home / "copy", home / "link");
        EXPECT_EQ(host::wayOutOf(home / "link").empty(), !leadsOut) << path << " behind a link to the folder";
    }
}

TEST(Folders, HideNothing)
{
    const TemporaryFolder home;
    fs::permissions(home.path(), fs::perms::all);
    const auto leadsOut = [&] {
        return isTrueForPlayer([&] { return !host::wayOutOf(home.path()).empty(); });
    };
    const fs::path closed = home / "lost+found";
    fs::create_directory(closed);
    fs::permissions(closed, fs::perms::none);
    EXPECT_FALSE(leadsOut()) << "a disk of its own has such a folder";
    fs::permissions(closed, fs::perms{0111});
    EXPECT_TRUE(leadsOut()) << "there may be links in it for those who know their names";
    fs::remove(closed);

    EXPECT_TRUE(isTrueForPlayer([&] {
        fs::path deep = home.path();
        for (int depth = 0; depth < 200; ++depth)
            deep /= "a";
        return fs::create_directories(deep) && !host::wayOutOf(home.path()).empty();
    })) << "nobody looks behind so many folders";
}

TEST(Folders, SayWhyNothingCanBeKeptInThem)
{
    const TemporaryFolder home;
    fs::permissions(home.path(), fs::perms::all);
    EXPECT_EQ(host::problemWith(home.path()), "");
    EXPECT_EQ(host::problemWith(home / "gone"), "No such file or directory");

    for (const int some : {0555, 0333}) {
        fs::permissions(home.path(), fs::perms(some));
        EXPECT_TRUE(isTrueForPlayer([&] { return host::problemWith(home.path()) == "Permission denied"; }));
    }
    fs::permissions(home.path(), fs::perms::all);
}
