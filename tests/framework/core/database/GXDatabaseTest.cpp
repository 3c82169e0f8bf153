#include "framework/core/database/GXDatabase.h"

#include "framework/core/database/GXDatabaseContainer.h"
#include "framework/core/io/File.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <functional>
#include <optional>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace gorvanBase;
using Database::GXDatabase;

namespace {

constexpr size_t kPage = 4096;

/// So many more writes and renames this process lives to do; below 0 it lives on.
int g_callsToLive = -1;

void liveOrDie()
{
    if (g_callsToLive == 0) raise(SIGKILL);
    if (g_callsToLive > 0) --g_callsToLive;
}

ssize_t writeOrDie(int file, const void* bytes, size_t length, off_t place)
{
    liveOrDie();
    return pwrite(file, bytes, length, place);
}

/// From now on the process is killed at its n-th write or rename.
void dieAtCall(int n)
{
    sqlite3_vfs* files = sqlite3_vfs_find("unix");
    for (const char* name : {"pwrite", "pwrite64"})
        files->xSetSystemCall(files, name, reinterpret_cast<sqlite3_syscall_ptr>(&writeOrDie));
    g_callsToLive = n;
}

/// The exit status of a process of its own that does it.
int inChild(const std::function<void()>& work)
{
    const pid_t child = fork();
    if (child == 0) {
        work();
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    return status;
}

class Databases : public testing::Test {
protected:
    void SetUp() override
    {
        ASSERT_TRUE(database_.open());
        ASSERT_TRUE(database_.executeFormattedQuery(
            "CREATE TABLE t(id INTEGER PRIMARY KEY, text TEXT, number REAL)"));
    }

    int count(GXDatabase& database)
    {
        auto rows = database.executeFormattedQueryForRead("SELECT COUNT(*) AS count FROM t");
        return rows && rows->next() ? rows->intValue("count") : -1;
    }

    TemporaryFolder folder_;
    std::string path_ = folder_ / "a.db";
    GXDatabase database_{path_};
};

} // namespace

// These take the place of the system's in this program. Processes are killed here, but the power stays on:
// nothing has to wait for the disk.

extern "C" int rename(const char* from, const char* to) noexcept
{
    liveOrDie();
    return int(syscall(SYS_renameat, AT_FDCWD, from, AT_FDCWD, to));
}

extern "C" int fsync(int)
{
    return 0;
}

extern "C" int fdatasync(int)
{
    return 0;
}

TEST_F(Databases, ValuesComeBackAsTheyWere)
{
    const std::string text = "quotes ' \" and 100% ゆうき";
    const int64_t id = 1LL << 40;
    ASSERT_TRUE(database_.executeFormattedQuery("INSERT INTO t VALUES(?,?,?)", id, text, 0.5));
    ASSERT_TRUE(database_.executeFormattedQuery("INSERT INTO t VALUES(?,?,?)", 1, nullptr, 2));
    ASSERT_TRUE(database_.executeFormattedQuery("INSERT INTO t VALUES(?,?,?)", 2, "", 0));

    auto rows = database_.executeFormattedQueryForRead("SELECT * FROM t ORDER BY id DESC");
    ASSERT_TRUE(rows && rows->next());
    EXPECT_EQ(rows->int64Value("id"), id);
    EXPECT_EQ(rows->textValue("text"), text);
    EXPECT_EQ(rows->doubleValue(2), 0.5);
    EXPECT_TRUE(rows->isNull("TEXT"));
    ASSERT_TRUE(rows->next());
    EXPECT_FALSE(rows->isNull("text"));
    ASSERT_TRUE(rows->next());
    EXPECT_TRUE(rows->isNull("text"));
    EXPECT_EQ(rows->intValue("number"), 2);
    EXPECT_FALSE(rows->next());
    EXPECT_EQ(rows->error().code, 0);
}

TEST_F(Databases, SayWhatIsWrongWithAQuery)
{
    EXPECT_FALSE(database_.executeFormattedQuery("SELECT * FROM t WHERE id=? AND text=?", 1));
    EXPECT_EQ(database_.lastError().message, "bind parameters error! parameter count mismatch");
    EXPECT_FALSE(database_.executeFormattedQuery("SELECT FROM"));
    EXPECT_EQ(database_.lastError().message, "SQL error or missing database");
    EXPECT_FALSE(database_.executeFormattedQuery(""));
    EXPECT_EQ(database_.lastError().message, "build statement error!");
    EXPECT_FALSE(database_.executeFormattedQuery("DELETE FROM t; DROP TABLE t"));
    EXPECT_EQ(database_.lastError().message, "more than one statement!");
    EXPECT_TRUE(database_.executeFormattedQuery("DELETE FROM t;\n"));
    EXPECT_FALSE(GXDatabase(folder_ / "none.db", GXDatabase::kReadWrite).open());
}

TEST_F(Databases, TransactionsOpenAndCloseOnce)
{
    EXPECT_FALSE(database_.commitTransaction());
    EXPECT_FALSE(database_.rollbackTransaction());
    EXPECT_TRUE(database_.beginTransaction());
    EXPECT_FALSE(database_.beginTransaction());
    database_.executeFormattedQuery("INSERT INTO t(id) VALUES(1)");
    EXPECT_TRUE(database_.rollbackTransaction());
    EXPECT_EQ(count(database_), 0);
}

TEST_F(Databases, ALockedFileFailsAndIsFreeLater)
{
    GXDatabase other(path_);
    ASSERT_TRUE(other.open() && other.beginTransaction());
    EXPECT_FALSE(database_.beginTransaction());
    EXPECT_EQ(database_.lastError().message, "The database file is locked");
    EXPECT_FALSE(database_.isTransaction());
    EXPECT_FALSE(database_.executeFormattedQuery("INSERT INTO t(id) VALUES(1)"));
    ASSERT_TRUE(other.commitTransaction());
    EXPECT_TRUE(database_.beginTransaction());
}

TEST_F(Databases, AFullDiskLosesNothingCommittedAndReportsTheRest)
{
    ASSERT_TRUE(database_.executeFormattedQuery("INSERT INTO t(id) VALUES(1)"));
    signal(SIGXFSZ, SIG_IGN);
    rlimit before = {};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit small = {64 * 1024, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);

    ASSERT_TRUE(database_.beginTransaction());
    bool allDone = true;
    for (int i = 2; i < 40; ++i) {
        allDone = database_.executeFormattedQuery("INSERT INTO t VALUES(?,?,0)", i, std::string(9000, 'x')) &&
                  allDone;
    }
    allDone = database_.commitTransaction() && allDone;
    setrlimit(RLIMIT_FSIZE, &before);

    EXPECT_FALSE(allDone);
    database_.rollbackTransaction();
    EXPECT_FALSE(database_.isTransaction());
    EXPECT_EQ(count(database_), 1);
    EXPECT_TRUE(database_.executeFormattedQuery("INSERT INTO t(id) VALUES(2)"));
}

TEST_F(Databases, ACorruptFileGivesErrors)
{
    database_.close();
    IO::File::write(path_, std::string(8192, 'x'));
    ASSERT_TRUE(database_.open());
    EXPECT_FALSE(database_.executeFormattedQuery("INSERT INTO t(id) VALUES(1)"));
    EXPECT_EQ(count(database_), -1);
    EXPECT_FALSE(database_.beginTransaction());
}

TEST_F(Databases, OnlyADamagedFileIsReplaced)
{
    ASSERT_TRUE(database_.executeFormattedQuery("INSERT INTO t(id) VALUES(1)"));
    GXDatabase sound(path_);
    EXPECT_TRUE(sound.openOrReplace());
    EXPECT_EQ(count(sound), 1);
    sound.close();
    database_.close();

    const std::string enciphered = "IKMN" + std::string(8192, '\1');
    IO::File::write(path_, enciphered);
    EXPECT_FALSE(GXDatabase(path_).openOrReplace()) << "whoever has the key can read it";
    EXPECT_EQ(IO::File::read(path_), enciphered);

    const std::string damaged(8192, 'x');
    IO::File::write(path_, damaged);
    GXDatabase fresh(path_);
    ASSERT_TRUE(fresh.openOrReplace());
    EXPECT_TRUE(fresh.executeFormattedQuery("CREATE TABLE t(id INTEGER)"));
    EXPECT_EQ(count(fresh), 0);
    EXPECT_EQ(IO::File::read(path_ + ".damaged"), damaged);
}

TEST_F(Databases, WhatCanStillBeReadOfADamagedFileIsKept)
{
    ASSERT_TRUE(database_.executeFormattedQuery("INSERT INTO t(id,text) VALUES(1,'key')") &&
                database_.executeFormattedQuery("CREATE TABLE log(text)") &&
                database_.executeFormattedQuery("CREATE UNIQUE INDEX texts ON log(text)") &&
                database_.executeFormattedQuery("INSERT INTO log VALUES(?)", std::string(3000, 'a')));
    database_.close();
    const std::string sound = *IO::File::read(path_);
    const std::string withoutEnd = sound.substr(0, sound.size() - kPage);
    std::string emptyPage = sound;
    std::fill_n(emptyPage.begin() + 2 * kPage, kPage, '\0'); // the table "log"

    for (const std::string& damaged : {withoutEnd, emptyPage}) {
        IO::File::write(path_, damaged);
        GXDatabase mended(path_);
        ASSERT_TRUE(mended.openOrReplace());
        auto row = mended.executeFormattedQueryForRead("SELECT text FROM t WHERE id=1");
        ASSERT_TRUE(row && row->next());
        EXPECT_EQ(row->textValue(0), "key");
        EXPECT_TRUE(mended.executeFormattedQuery("INSERT INTO log VALUES('b')"));
        EXPECT_FALSE(mended.executeFormattedQuery("INSERT INTO log VALUES('b')")) << "the index";
    }
}

TEST_F(Databases, ADamagedFileGivesOnlyItsTables)
{
    const std::string others = folder_ / "others.db";
    ASSERT_TRUE(database_.executeFormattedQuery("INSERT INTO t(id) VALUES(1)") && database_.copyTo(others) &&
                database_.executeFormattedQuery("CREATE TABLE \"a \"\"quoted\"\" name\" AS SELECT 7") &&
                database_.executeFormattedQuery("PRAGMA writable_schema = ON"));
    const std::string statements[] = {"ATTACH '" + others + "' AS others", "DELETE FROM others.t",
                                      "CREATE TABLE address AS SELECT fts3_tokenizer('simple')"};
    for (const std::string& statement : statements)
        ASSERT_TRUE(database_.executeFormattedQuery("INSERT INTO sqlite_master VALUES('table',?,'t',0,?)",
                                                    statement, statement));
    database_.close();

    GXDatabase mended(path_);
    ASSERT_TRUE(mended.openOrReplace() && mended.isReplaced());
    EXPECT_EQ(count(mended), 1);
    auto row = mended.executeFormattedQueryForRead("SELECT * FROM \"a \"\"quoted\"\" name\"");
    EXPECT_TRUE(row && row->next() && row->intValue(0) == 7);
    EXPECT_FALSE(mended.executeFormattedQuery("SELECT * FROM address")) << "it would tell where code lies";
    GXDatabase untouched(others);
    EXPECT_TRUE(untouched.open());
    EXPECT_EQ(count(untouched), 1);
}

TEST_F(Databases, AWholeFileRunsNothingOfItsOwn)
{
    const std::string statements[] = {
        "CREATE TABLE log(text)",
        "CREATE TRIGGER fill AFTER INSERT ON t BEGIN INSERT INTO log VALUES('a'); END",
        "CREATE VIEW numbers AS SELECT 7",
        "CREATE TABLE huge(id, text DEFAULT(hex(zeroblob(9000000))))",
        "CREATE TABLE checked(text CHECK(text = 'b'))",
        "INSERT INTO checked VALUES('a')",
    };
    for (const std::string& statement : statements)
        ASSERT_TRUE(database_.executeFormattedQuery(statement));
    database_.close();

    GXDatabase whole(path_);
    ASSERT_TRUE(whole.openOrReplace() && !whole.isReplaced());
    ASSERT_TRUE(whole.executeFormattedQuery("INSERT INTO t(id) VALUES(1)"));
    auto log = whole.executeFormattedQueryForRead("SELECT * FROM log");
    EXPECT_TRUE(log && !log->next());
    EXPECT_FALSE(whole.executeFormattedQuery("SELECT * FROM numbers"));
    EXPECT_FALSE(whole.executeFormattedQuery("INSERT INTO huge(id) VALUES(1)"));
}

TEST_F(Databases, ARepairThatIsCutShortLosesNothing)
{
    GXDatabase killed(path_);
    ASSERT_TRUE(database_.executeFormattedQuery("CREATE TABLE log(text)") &&
                database_.executeFormattedQuery("INSERT INTO log VALUES('a')"));
    database_.close();
    ASSERT_TRUE(killed.openOrReplace() &&
                killed.executeFormattedQuery("INSERT INTO t(id,text) VALUES(1,'key')"));
    const std::string log = *IO::File::read(path_ + "-wal"); // the key is only there
    std::string file = *IO::File::read(path_);
    killed.close();
    std::fill_n(file.begin() + 2 * kPage, kPage, '\0'); // the table "log"

    int calls = 0;
    for (int status = -1; status != 0; ++calls) {
        for (const auto& old : std::filesystem::directory_iterator(folder_.path()))
            std::filesystem::remove(old);
        IO::File::write(path_, file);
        IO::File::write(path_ + "-wal", log);
        status = inChild([&] {
            dieAtCall(calls);
            GXDatabase(path_).openOrReplace();
        });
        GXDatabase next(path_);
        ASSERT_TRUE(next.openOrReplace());
        EXPECT_TRUE(next.isReplaced()) << "nobody has been told when killed at call " << calls;
        auto row = next.executeFormattedQueryForRead("SELECT text FROM t WHERE id=1");
        ASSERT_TRUE(row && row->next()) << "killed at call " << calls;
        EXPECT_EQ(row->textValue(0), "key");
    }
    EXPECT_GT(calls, 10) << "there is something to be cut short";
}

TEST_F(Databases, ADamagedFileGoesBackToItsCopy)
{
    const std::string copy = folder_ / "copy.db";
    ASSERT_TRUE(database_.executeFormattedQuery("CREATE TABLE log(text)") &&
                database_.executeFormattedQuery("INSERT INTO log VALUES(?)", std::string(9 * kPage, 'a')) &&
                database_.executeFormattedQuery("INSERT INTO t(id) VALUES(1)") && database_.copyTo(copy) &&
                database_.executeFormattedQuery("INSERT INTO t(id) VALUES(2)"));
    database_.close();
    const std::string sound = *IO::File::read(path_);

    const struct {
        const char* name;
        std::optional<std::string> file;
        int rows;
    } cases[] = {
        {"sound", sound, 2},
        {"emptied", "", 1},
        {"zeroed", std::string(sound.size(), '\0'), 1},
        {"halved", sound.substr(0, sound.size() / 2), 1},
        {"without its last pages", sound.substr(0, sound.size() - 8 * kPage), 1},
        {"gone", std::nullopt, 1},
    };
    for (const auto& c : cases) {
        std::filesystem::remove(path_);
        if (c.file) IO::File::write(path_, *c.file);
        GXDatabase next(path_);
        ASSERT_TRUE(next.openOrReplace(copy)) << c.name;
        EXPECT_EQ(count(next), c.rows) << c.name;
        EXPECT_EQ(next.isReplaced(), c.rows == 1) << c.name;
        next.forgetReplacement();
    }
}

TEST_F(Databases, ACopyThatFindsNoRoomLeavesTheOldOne)
{
    const std::string copy = folder_ / "copy.db";
    ASSERT_TRUE(database_.copyTo(copy));
    const std::string old = *IO::File::read(copy);
    ASSERT_TRUE(database_.executeFormattedQuery("CREATE TABLE log(text)") &&
                database_.executeFormattedQuery("INSERT INTO log VALUES(?)", std::string(9 * kPage, 'a')));
    signal(SIGXFSZ, SIG_IGN);
    rlimit before = {};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full = {4 * kPage, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_FALSE(database_.copyTo(copy));
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(*IO::File::read(copy), old);
    EXPECT_FALSE(std::filesystem::exists(copy + ".new")) << "it would take the last room";
}

TEST_F(Databases, AKillInTheMiddleOfAWriteLeavesWholeTransactions)
{
    constexpr int kRows = 50; // of a transaction
    database_.close();
    for (int round = 0; round < 5; ++round) {
        int commits[2] = {}; // a byte for each
        char told = 0;
        ASSERT_EQ(pipe(commits), 0);
        const pid_t child = fork();
        if (child == 0) {
            GXDatabase database(path_);
            database.openOrReplace();                                // as the game does
            database.executeFormattedQuery("PRAGMA cache_size = 1"); // pages are written before the commit
            while (database.isOpen()) {
                database.beginTransaction();
                for (int row = 0; row < kRows; ++row)
                    database.executeFormattedQuery("INSERT INTO t(text) VALUES(?)", std::string(3000, 'a'));
                if (database.commitTransaction() && write(commits[1], &told, 1) != 1) break;
            }
            _exit(1);
        }
        close(commits[1]);
        ASSERT_EQ(read(commits[0], &told, 1), 1);
        usleep(useconds_t(3'000 * round));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(commits[0]);

        GXDatabase database(path_);
        ASSERT_TRUE(database.openOrReplace());
        EXPECT_EQ(IO::File::read(path_ + "-wal"), "") << "all of it is in the file now";
        EXPECT_GT(count(database), 0);
        EXPECT_EQ(count(database) % kRows, 0);
        auto check = database.executeFormattedQueryForRead("PRAGMA integrity_check");
        ASSERT_TRUE(check && check->next());
        EXPECT_EQ(check->textValue(0), "ok");
    }
}

TEST(DatabaseContainer, SplitsAScriptAtEmptyLines)
{
    const struct {
        const char* name;
        std::string script;
        std::vector<std::string> queries;
    } cases[] = {
        {"lines are joined", "ab\ncd\n\nef", {"abcd\n\n", "ef"}},
        {"lines of one letter are dropped", "ab\nc\nde", {"abde"}},
        {"wide line ends", "ab\r\n\r\ncd\r\n", {"ab\r\n\r\n", "cd"}},
        {"a comment", "-- tables\nCREATE\n-- more\nTABLE", {"CREATETABLE"}},
        {"only one comment in a row", "--a\n--b", {"--b"}},
        {"nothing", "\n\n\n", {}},
    };
    for (const auto& c : cases) {
        Database::GXDatabaseContainer container;
        EXPECT_EQ(container.addString(c.script), !c.queries.empty()) << c.name;
        EXPECT_EQ(container.queries(), c.queries) << c.name;
    }
}
