#include "framework/core/database/SQLiteFiles.h"

#include "framework/core/crypto/GorvanKey.h"
#include "framework/core/database/GXDatabase.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "tests/support/MemoryAssets.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

using namespace gorvanBase;
using Data::GX159::GorvanKey;
using Database::GXDatabase;

namespace {

class SQLiteFiles : public testing::Test {
protected:
    void SetUp() override
    {
        const GorvanKey key("0123456789abcdef");
        ASSERT_EQ(HK_register_vfs_hm40(), GX_OK);
        ASSERT_EQ(HK_register_hm40_key(&key), GX_OK);
        ASSERT_TRUE(IO::Directory::initialize(folder_ / "files"));
    }
    void TearDown() override
    {
        HK_register_hm40_key(nullptr);
        HK_unregister_vfs_hm40();
    }

    /// A table `t` of one row.
    void make(const std::string& path, const char* module)
    {
        GXDatabase database(path, GXDatabase::kReadWriteCreate, module);
        ASSERT_TRUE(database.open());
        ASSERT_TRUE(database.executeFormattedQuery("CREATE TABLE t(text TEXT)"));
        ASSERT_TRUE(database.executeFormattedQuery("INSERT INTO t VALUES('a secret')"));
    }

    /// "ok 1" for a sound file with one row, or what is wrong.
    static std::string state(GXDatabase& database)
    {
        auto rows = database.executeFormattedQueryForRead("SELECT COUNT(*) FROM t");
        auto check = database.executeFormattedQueryForRead("PRAGMA integrity_check");
        if (!rows || !rows->next() || !check || !check->next()) return database.lastError().message;
        return check->textValue(0) + " " + rows->textValue(0);
    }

    TemporaryFolder folder_;
    std::string path_ = folder_ / "save:1.db";
};
class EachModule : public SQLiteFiles, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(SQLiteFiles, EachModule, testing::Values("HKSTD", "HM40v1"));

} // namespace

TEST_P(EachModule, AKillInTheMiddleOfAWriteIsRolledBack)
{
    make(path_, GetParam());
    const auto size = std::filesystem::file_size(path_);
    const pid_t child = fork();
    if (child == 0) {
        GXDatabase database(path_, GXDatabase::kReadWrite, GetParam());
        // The cache holds so little that pages are written long before the commit.
        database.open() && database.executeFormattedQuery("PRAGMA cache_size = 1") &&
            database.beginTransaction();
        database.executeFormattedQuery("UPDATE t SET text = 'half'");
        for (int i = 0; i < 100; ++i)
            database.executeFormattedQuery("INSERT INTO t VALUES(?)", std::string(3000, 'x'));
        raise(SIGKILL);
    }
    waitpid(child, nullptr, 0);
    ASSERT_GT(std::filesystem::file_size(path_), size);

    GXDatabase database(path_, GXDatabase::kReadWrite, GetParam());
    ASSERT_TRUE(database.open());
    EXPECT_EQ(state(database), "ok 1");
    EXPECT_EQ(std::filesystem::file_size(path_), size);
    EXPECT_TRUE(database.executeFormattedQuery("INSERT INTO t VALUES('more')"));
    EXPECT_EQ(state(database), "ok 2");
}

/// In the game a file's name without its folder is that of an asset.
TEST_P(EachModule, AKillIsRolledBackAlsoInTheFolderWhereTheGameStarted)
{
    const MemoryAssets assets({});
    const auto before = std::filesystem::current_path();
    std::filesystem::current_path(folder_.path());
    const pid_t child = fork();
    if (child == 0) {
        GXDatabase database("save.db", GXDatabase::kReadWriteCreate, GetParam());
        database.open() && database.executeFormattedQuery("CREATE TABLE t(text TEXT)") &&
            database.beginTransaction();
        for (int i = 0; i < 300; ++i)
            database.executeFormattedQuery("INSERT INTO t VALUES(?)", std::string(1000, 'x'));
        database.commitTransaction() && database.executeFormattedQuery("PRAGMA cache_size = 1") &&
            database.beginTransaction() && database.executeFormattedQuery("UPDATE t SET text = 'half'");
        raise(SIGKILL);
    }
    waitpid(child, nullptr, 0);

    GXDatabase database("save.db", GXDatabase::kReadWrite, GetParam());
    ASSERT_TRUE(database.open());
    EXPECT_EQ(state(database), "ok 300");
    auto half = database.executeFormattedQueryForRead("SELECT * FROM t WHERE text = 'half'");
    EXPECT_FALSE(half->next());
    std::filesystem::current_path(before);
}

TEST_P(EachModule, PragmasAndTemporaryFilesWorkAsEver)
{
    make(path_, GetParam());
    GXDatabase database(path_, GXDatabase::kReadWrite, GetParam());
    ASSERT_TRUE(database.open());
    ASSERT_TRUE(database.executeFormattedQuery("PRAGMA user_version = 7"));
    auto version = database.executeFormattedQueryForRead("PRAGMA user_version");
    ASSERT_TRUE(version && version->next());
    EXPECT_EQ(version->intValue(0), 7);

    version.reset();
    EXPECT_TRUE(database.executeFormattedQuery("VACUUM"));
    EXPECT_EQ(state(database), "ok 1");

    // More than the cache holds, so that it goes through a file.
    EXPECT_TRUE(database.executeFormattedQuery("PRAGMA temp.cache_size = 1"));
    EXPECT_TRUE(database.executeFormattedQuery(
        "CREATE TEMP TABLE many AS WITH RECURSIVE rows(n) AS (VALUES(1) UNION ALL SELECT n + 1 FROM rows "
        "LIMIT 1000) SELECT n, printf('%0500d', n) AS text FROM rows"));
    auto rows =
        database.executeFormattedQueryForRead("SELECT COUNT(*) FROM many WHERE text = printf('%0500d', n)");
    ASSERT_TRUE(rows && rows->next());
    EXPECT_EQ(rows->intValue(0), 1000);
    EXPECT_TRUE(std::filesystem::is_empty(IO::Directory::getCachePath()));
}

TEST_F(SQLiteFiles, AnEncipheredFileIsRecognisedAndHidesItsText)
{
    make(path_, "HM40v1");
    make(folder_ / "b.db", "HM40v1");
    const std::string bytes = IO::File::read(path_).value();
    EXPECT_EQ(HK_detect_hm40_header(path_), 1u);
    EXPECT_EQ(bytes.find("a secret"), std::string::npos);
    EXPECT_NE(bytes.find(std::string(100, '\0')), std::string::npos);
    EXPECT_NE(bytes, IO::File::read(folder_ / "b.db"));

    GXDatabase recognised(path_);
    ASSERT_TRUE(recognised.open());
    EXPECT_EQ(state(recognised), "ok 1");
    recognised.close();

    const GorvanKey other("another key 1234");
    HK_register_hm40_key(&other);
    GXDatabase locked(path_);
    EXPECT_FALSE(locked.open() && locked.executeFormattedQuery("SELECT * FROM t"));
    EXPECT_EQ(IO::File::read(path_), bytes);
}

TEST_F(SQLiteFiles, AFileThatAKillCutInItsHeadIsMadeAnew)
{
    make(path_, "HM40v1");
    std::filesystem::resize_file(path_, 100);
    make(path_, "HM40v1");
    IO::File::write(folder_ / "letter.txt", "not a database");
    GXDatabase letter(folder_ / "letter.txt", GXDatabase::kReadWriteCreate, "HM40v1");
    EXPECT_FALSE(letter.open() && letter.executeFormattedQuery("CREATE TABLE t(text TEXT)"));
    EXPECT_EQ(IO::File::read(folder_ / "letter.txt"), "not a database");
}

TEST_F(SQLiteFiles, ADamagedEncipheredFileIsReplacedByAnother)
{
    make(path_, "HM40v1");
    {
        GXDatabase database(path_);
        ASSERT_TRUE(database.open() && database.executeFormattedQuery("CREATE TABLE log(text TEXT)"));
    }
    std::string file = *IO::File::read(path_);
    constexpr size_t kPage = 4096;
    std::fill(file.end() - kPage, file.end(), '\0'); // the table "log"
    IO::File::write(path_, file);

    GXDatabase mended(path_);
    ASSERT_TRUE(mended.openOrReplace());
    EXPECT_EQ(state(mended), "ok 1");
    EXPECT_EQ(HK_detect_hm40_header(path_), 1u);
}
