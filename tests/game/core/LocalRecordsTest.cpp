#include "framework/core/database/GXDatabase.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "game/core/records/DatabaseConnector.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/records/UserCardFavoriteDatabase.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using gorvanBase::Database::GXDatabase;

namespace {

class LocalRecords : public testing::Test {
protected:
    void SetUp() override { gorvanBase::IO::Directory::initialize(folder_ / "files"); }

    static std::string read(int64_t id)
    {
        std::string text;
        return DatabaseConnector().read("t", id, text) ? text : "changed" + text;
    }

    /// The end of the game closes the file, and the next use opens it again.
    void reopen()
    {
        gorvanBase::IO::Directory::initialize(folder_ / "elsewhere");
        DatabaseConnector();
        gorvanBase::IO::Directory::initialize(folder_ / "files");
    }

    /// Changes the file as somebody outside the game would.
    static void edit(const std::string& query)
    {
        GXDatabase file(DatabaseConnector::path());
        ASSERT_TRUE(file.open() && file.executeFormattedQuery(query)) << file.lastError().message;
    }

    TemporaryFolder folder_;
};

} // namespace

TEST_F(LocalRecords, RowsComeBackEnciphered)
{
    const std::string text = R"({"name": "ゆうき 100% '\""})";
    EXPECT_EQ(read(1), "");
    ASSERT_TRUE(DatabaseConnector().write("t", 1, "first"));
    ASSERT_TRUE(DatabaseConnector().write("t", 1, text));
    ASSERT_TRUE(DatabaseConnector().write("t", -5, "other"));
    EXPECT_EQ(read(1), text);
    EXPECT_EQ(read(-5), "other");
    EXPECT_EQ(read(2), "");

    GXDatabase file(DatabaseConnector::path());
    ASSERT_TRUE(file.open());
    auto rows = file.executeFormattedQueryForRead("SELECT content,hash FROM t WHERE id=-5");
    ASSERT_TRUE(rows && rows->next());
    EXPECT_EQ(rows->textValue("hash"), "795f3202b17cb6bc3d4b771d8c6c9eaf");
    EXPECT_EQ(rows->textValue("content").find("other"), std::string::npos);

    EXPECT_TRUE(DatabaseConnector().remove("t", 1));
    EXPECT_TRUE(DatabaseConnector().remove("t", 1));
    EXPECT_EQ(read(1), "");
}

TEST_F(LocalRecords, ChangedRowsCountAsMissing)
{
    for (int64_t id : {1, 2, 3})
        DatabaseConnector().write("t", id, "row " + std::to_string(id));
    edit("UPDATE t SET content=(SELECT content FROM t WHERE id=1) WHERE id=2");
    EXPECT_EQ(read(2), "changed");
    std::map<int64_t, std::string> rows;
    EXPECT_FALSE(DatabaseConnector().read("t", rows));
    EXPECT_EQ(rows, (std::map<int64_t, std::string>{{1, "row 1"}, {3, "row 3"}}));
}

TEST_F(LocalRecords, RowsOfOneTransactionAreStoredTogether)
{
    {
        DatabaseConnector database;
        EXPECT_TRUE(database.begin());
        database.write("t", 1, "a");
        database.write("t", 2, "b");
        EXPECT_TRUE(database.isTransaction());
        EXPECT_TRUE(database.commit());
        EXPECT_FALSE(database.commit());
        database.begin();
        database.write("t", 3, "c");
    }
    EXPECT_FALSE(DatabaseConnector().isTransaction());
    EXPECT_EQ(read(3), "c");
}

TEST_F(LocalRecords, ALockedFileOrAFullDiskIsReported)
{
    DatabaseConnector().write("t", 1, "old");
    {
        GXDatabase other(DatabaseConnector::path());
        ASSERT_TRUE(other.open() && other.beginTransaction());
        EXPECT_FALSE(DatabaseConnector().write("t", 1, "new"));
        EXPECT_FALSE(DatabaseConnector().remove("t", 1));
    }
    signal(SIGXFSZ, SIG_IGN);
    rlimit before = {};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit small = {100 * 1024, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_FALSE(DatabaseConnector().write("t", 1, std::string(200'000, 'x')));
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(read(1), "old");
    EXPECT_TRUE(DatabaseConnector().write("t", 1, "new"));
}

TEST_F(LocalRecords, ADamagedFileIsSetAside)
{
    const std::string path = DatabaseConnector::path();
    gorvanBase::IO::File::write(path, std::string(5000, 'x'));
    EXPECT_TRUE(DatabaseConnector().write("t", 1, "again"));
    EXPECT_EQ(read(1), "again");
    EXPECT_TRUE(std::filesystem::exists(path + ".damaged"));
    EXPECT_FALSE(std::filesystem::exists(path + ".replaced")) << "nobody asks for it";
}

TEST_F(LocalRecords, WhatWasStoredSurvivesAKill)
{
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    const pid_t child = fork();
    if (child == 0) {
        for (int64_t i = 1;; ++i) {
            if (DatabaseConnector().write("t", 1, std::to_string(i))) (void)!::write(pipe[1], &i, sizeof i);
        }
    }
    int64_t stored = 0;
    while (stored < 20)
        ASSERT_EQ(::read(pipe[0], &stored, sizeof stored), ssize_t(sizeof stored));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    close(pipe[1]);
    while (::read(pipe[0], &stored, sizeof stored) > 0) {
    }
    close(pipe[0]);
    EXPECT_GE(std::stoll(read(1)), stored);
}

TEST_F(LocalRecords, TutorialStepsAreOpenUntilDone)
{
    auto* tutorial = TutorialDatabase::getInstance();
    EXPECT_TRUE(tutorial->isTutee(TutorialDatabase::kGacha));
    EXPECT_EQ(tutorial->getFirstCardId(), 0);
    EXPECT_TRUE(tutorial->finishTutee(TutorialDatabase::kGacha));
    EXPECT_TRUE(tutorial->setFirstCardId(1001));
    EXPECT_FALSE(tutorial->isTutee(TutorialDatabase::kGacha));
    EXPECT_TRUE(tutorial->isTutee(TutorialDatabase::kUnit));
    EXPECT_EQ(tutorial->getFirstCardId(), 1001);
    edit("UPDATE tutorial SET hash='0'");
    EXPECT_FALSE(tutorial->isTutee(TutorialDatabase::kGacha));
    EXPECT_EQ(tutorial->getFirstCardId(), 0);
}

TEST_F(LocalRecords, AnotherPlayerBeginsTheTutorialAnew)
{
    auto* tutorial = TutorialDatabase::getInstance();
    tutorial->beginFor("104918389");
    tutorial->finishTutee(TutorialDatabase::kWholeTutorial);
    tutorial->setFirstCardId(1001);
    for (const char* loggedIn : {"", "104918389"}) // some answers may not name the player
        tutorial->beginFor(loggedIn);
    EXPECT_FALSE(tutorial->isTutee(TutorialDatabase::kWholeTutorial));
    EXPECT_EQ(tutorial->getFirstCardId(), 1001);
    tutorial->beginFor("222565214");
    EXPECT_TRUE(tutorial->isTutee(TutorialDatabase::kWholeTutorial));
    EXPECT_EQ(tutorial->getFirstCardId(), 0);
}

TEST_F(LocalRecords, FavoritesAreMarkedAndUnmarked)
{
    auto* favorites = UserCardFavoriteDatabase::getInstance();
    EXPECT_FALSE(favorites->isFavorite(5));
    for (int64_t id : {5, 6, 7})
        EXPECT_TRUE(favorites->setFavoriteUserCard(id));
    EXPECT_TRUE(favorites->setUnFavoriteUserCard(6));
    EXPECT_EQ(favorites->getFavoriteUserCards(), (std::set<int64_t>{5, 7}));
    EXPECT_EQ(favorites->getFavoriteRegistrationNum(std::vector<int64_t>{4, 5, 6, 7}), 2);
    EXPECT_FALSE(favorites->isAutoFavorite(5));
    std::map<int64_t, std::string> rows;
    DatabaseConnector().read("user_card_favorite", rows);
    EXPECT_EQ(rows, (std::map<int64_t, std::string>{{5, "ON"}, {7, "ON"}}));

    // As the next start finds them, while another program holds the file for a moment.
    const FavoriteTable restarted("user_card_favorite");
    reopen();
    {
        GXDatabase other(DatabaseConnector::path());
        ASSERT_TRUE(other.open() && other.executeFormattedQuery("PRAGMA locking_mode = EXCLUSIVE") &&
                    other.beginTransaction());
        EXPECT_FALSE(restarted.contains(5));
    }
    EXPECT_TRUE(restarted.contains(5));
}
