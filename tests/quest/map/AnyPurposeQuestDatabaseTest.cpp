#include "quest/map/AnyPurposeQuestDatabase.h"

#include "game/core/records/DatabaseConnector.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/support/MemoryAssets.h"

#include <gtest/gtest.h>

using Quests = AnyPurposeQuestDatabase;

namespace {

constexpr const char* kDeployment = R"({"keys": {"database": "database0123456789abcdef"},
    "environments": [{"ids": [1, 5, 14], "database": "application.db"}]})";

class QuestRecords : public testing::Test {
    MemoryAssets assets_{{{"deployment.json", kDeployment}}};
    PlayerFiles files_;
};

std::string stored(const char* table, int row)
{
    std::string text;
    DatabaseConnector().read(table, row, text);
    return text;
}

} // namespace

TEST_F(QuestRecords, AQuestIsNewUntilItIsRemoved)
{
    Quests::clear();
    EXPECT_TRUE(Quests::add("112"));
    EXPECT_TRUE(Quests::add("7"));
    EXPECT_TRUE(Quests::add("7"));
    EXPECT_EQ(stored("new_quest_list", 1), R"({"new_quest_list":"112,7"})");
    EXPECT_TRUE(Quests::isNew("112"));
    EXPECT_FALSE(Quests::isNew("12")); // part of another's number
    Quests::remove("112");
    Quests::remove("7");
    EXPECT_EQ(stored("new_quest_list", 1), R"({"new_quest_list":"0"})");
    EXPECT_FALSE(Quests::isNew("0"));
}

TEST_F(QuestRecords, ListsOfOldVersionsAreRead)
{
    DatabaseConnector().write("cleared_quest_list", 2, R"({"cleared_quest_list": ",5,,9"})");
    EXPECT_FALSE(Quests::isNew_clearedQuestList("5"));
    EXPECT_FALSE(Quests::isNew_clearedQuestList("9"));
    EXPECT_TRUE(Quests::isNew_clearedQuestList("59"));
    EXPECT_FALSE(Quests::isNew_clearedQuestList(""));
}

TEST_F(QuestRecords, PartsThatDoNotExistBecomeTheFirst)
{
    EXPECT_EQ(Quests::loadStageId(), 10);
    Quests::saveStageId(100);
    Quests::savePreStageId(6);
    EXPECT_EQ(Quests::loadStageId(), 100);
    EXPECT_EQ(Quests::loadPreStageId(), 10);
}

TEST_F(QuestRecords, NumbersAreNeverNegative)
{
    Quests::saveSupporterSort(-3);
    EXPECT_EQ(Quests::loadSupporterSort(), 0);
    EXPECT_FALSE(Quests::loadSoulChipTutorial());
    Quests::saveSoulChipTutorial();
    EXPECT_TRUE(Quests::loadSoulChipTutorial());
}
