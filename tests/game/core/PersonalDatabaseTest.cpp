#include "game/core/records/PersonalDatabase.h"
#include "framework/core/database/GXDatabase.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/storage/GXStorage.h"
#include "framework/core/time/Clock.h"
#include "game/core/records/DatabaseConnector.h"
#include "game/core/text/fill.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace gorvanBase;

namespace {

class Personal : public testing::Test {
protected:
    void SetUp() override { IO::Directory::initialize(folder_ / "files"); }
    void TearDown() override { GXStorage::forgetAll(); }

    /// The records as the next start of the game finds them.
    static PersonalDatabase restarted() { return {}; }

    /// As the end of the game does. They open again at the next use.
    void closeRecords()
    {
        IO::Directory::initialize(folder_ / "elsewhere");
        DatabaseConnector();
        IO::Directory::initialize(folder_ / "files");
    }

    static std::string row(int64_t id)
    {
        std::string text;
        DatabaseConnector().read("personal", id, text);
        return text;
    }
    static void writeData(const std::string& name, const std::string& json)
    {
        IO::File::write(IO::Directory::getCachePath() + "/" + name, json);
    }

    TemporaryFolder folder_;
    PersonalDatabase personal_;
};

} // namespace

TEST_F(Personal, KeyAndSessionSurviveARestart)
{
    EXPECT_FALSE(personal_.getUUID());
    EXPECT_EQ(personal_.getSession(), "");
    const std::string uuid = PersonalDatabase::genUUID();
    EXPECT_EQ(uuid.size(), 32u);
    EXPECT_NE(PersonalDatabase::genUUID(), uuid);
    EXPECT_TRUE(personal_.setUUID(uuid));
    EXPECT_TRUE(personal_.setSession("abc"));
    EXPECT_EQ(personal_.getSession(), "abc");
    EXPECT_EQ(restarted().getUUID(), uuid);
    EXPECT_EQ(restarted().getSession(), "abc");
    EXPECT_EQ(row(1), R"({"unique_key":")" + uuid + R"("})");
}

TEST_F(Personal, ASessionIsForgottenAlsoWhenThatCantBeStored)
{
    ASSERT_TRUE(personal_.setSession("abc"));
    Database::GXDatabase other(DatabaseConnector::path());
    ASSERT_TRUE(other.open() && other.beginTransaction()); // as on a full storage, only reading works
    EXPECT_FALSE(personal_.setSession(""));
    EXPECT_EQ(personal_.getSession(), "");
}

TEST_F(Personal, ADamagedKeyIsKeptAsideWhenANewOneComes)
{
    ASSERT_TRUE(personal_.setUUID("old"));
    Database::GXDatabase file(DatabaseConnector::path());
    ASSERT_TRUE(file.open() && file.executeFormattedQuery("UPDATE personal SET hash = 'bent'"));
    EXPECT_FALSE(personal_.getUUID());

    EXPECT_TRUE(personal_.setUUID("new"));
    EXPECT_EQ(personal_.getUUID(), "new");
    auto kept = file.executeFormattedQueryForRead("SELECT hash FROM damaged");
    ASSERT_TRUE(kept && kept->next());
    EXPECT_EQ(kept->textValue("hash"), "bent");
}

TEST_F(Personal, TheKeyComesBackFromEitherPlace)
{
    const std::string records = DatabaseConnector::path();
    const std::string spare = IO::Directory::getLocalStoragePath() + "/application.db.key";
    const auto damage = [](const std::string& path, const char* how) {
        const std::string name = how;
        if (name == "gone") std::filesystem::remove(path);
        if (name == "emptied") IO::File::write(path, "");
        if (name == "zeroed") IO::File::write(path, std::string(std::filesystem::file_size(path), '\0'));
    };
    ASSERT_TRUE(personal_.setUUID("key"));
    for (const std::string& place : {records, spare, records}) { // the last time from what was restored
        for (const char* how : {"gone", "emptied", "zeroed"}) {
            closeRecords();
            damage(place, how);
            const auto found = restarted().findUUID();
            ASSERT_TRUE(found) << place << " " << how;
            EXPECT_EQ(found->uuid, "key") << place << " " << how;
            EXPECT_TRUE(found->isRegistered);
            EXPECT_EQ(restarted().getUUID(), "key");
        }
    }
    closeRecords();
    damage(records, "gone");
    damage(spare, "zeroed");
    EXPECT_TRUE(restarted().findUUID()->replacesDamaged) << "the player has to hear of it";
}

TEST_F(Personal, WhileTheRecordsAreLockedNobodyIsNew)
{
    ASSERT_TRUE(personal_.setUUID("key"));
    closeRecords();
    Database::GXDatabase other(DatabaseConnector::path());
    ASSERT_TRUE(other.open() && other.executeFormattedQuery("PRAGMA locking_mode = EXCLUSIVE") &&
                other.beginTransaction());
    EXPECT_FALSE(personal_.findUUID());
    other.close();
    ASSERT_TRUE(personal_.findUUID());
    EXPECT_EQ(personal_.findUUID()->uuid, "key");
}

TEST_F(Personal, ARegistrationThatWasCutShortGoesOnWithItsKey)
{
    const auto fresh = personal_.findUUID();
    ASSERT_TRUE(fresh && !fresh->isRegistered && !fresh->replacesDamaged);
    ASSERT_TRUE(personal_.setUnregisteredUUID(fresh->uuid));
    closeRecords();
    const auto again = restarted().findUUID();
    ASSERT_TRUE(again);
    EXPECT_EQ(again->uuid, fresh->uuid);
    EXPECT_FALSE(again->isRegistered);
    EXPECT_FALSE(restarted().getUUID()) << "nobody plays yet";
}

TEST_F(Personal, ActionsBeginWithTheirDefaultsAndAreKept)
{
    EXPECT_FALSE(personal_.userAction().isFirstShowFriendBonusHelp);
    EXPECT_EQ(personal_.userAction().currentGlimrockAdventureChapter, 1);
    EXPECT_EQ(personal_.getLastSelectedStage(14), -1);

    const uint64_t mask = 1ULL << 63 | 5;
    EXPECT_TRUE(personal_.update(&UserAction::currentDeckIndex, 3));
    EXPECT_TRUE(personal_.update(&UserAction::unitFilterType, mask));
    EXPECT_TRUE(personal_.setLastSelectedStage(14, 7));
    EXPECT_FALSE(personal_.setLastSelectedStage(15, 7));
    EXPECT_TRUE(personal_.setMyPagePopupID("notice"));

    PersonalDatabase next = restarted();
    EXPECT_EQ(next.userAction().currentDeckIndex, 3);
    EXPECT_EQ(next.userAction().unitFilterType, mask);
    EXPECT_EQ(next.getLastSelectedStage(14), 7);
    EXPECT_EQ(next.getLastSelectedStage(0), -1);
    EXPECT_TRUE(next.isMyPagePopupID("notice"));
    EXPECT_EQ(next.userAction().dailyMissionCards, DailyMissionSelectCardDifficult());
}

TEST_F(Personal, RowsOfOlderVersionsAreRead)
{
    DatabaseConnector().write("personal", 4, R"({"unit_equip_ability_filter_type": 6, "tarot_card_no": [1, 2],
        "last_selected_stages": "broken", "current_deck_index": 2.0, "disabled_scenario_skips": [true]})");
    const UserAction& action = personal_.userAction();
    EXPECT_TRUE(action.isFirstShowFriendBonusHelp);
    EXPECT_EQ(action.unitEquipAbilityFilterType, 6u);
    EXPECT_EQ(action.currentDeckIndex, 2);
    EXPECT_EQ(action.dailyMissionCards[1].number, 2);
    EXPECT_EQ(action.dailyMissionCards[2].number, 0);
    EXPECT_EQ(action.currentGlimrockAdventureChapter, 1);
    EXPECT_TRUE(personal_.getEnabledScenarioSkip());
}

TEST_F(Personal, ThePartOfTheStoryFollowsFromChapterAndSection)
{
    const struct {
        int chapter, section, part;
    } cases[] = {{1, 5, 0}, {2, 0, 1}, {3, 1, 2}, {3, 3, 4}, {4, 2, 3}, {3, 4, -1}, {3, 0, -1}};
    for (const auto& c : cases) {
        personal_.update(&UserAction::currentGlimrockAdventureChapter, c.chapter);
        personal_.update(&UserAction::currentGlimrockAdventureSection, c.section);
        EXPECT_EQ(personal_.getGlimrockAdventurePartIndex(), c.part) << c.chapter << "-" << c.section;
    }
    EXPECT_FALSE(personal_.getEnabledScenarioSkip());
    EXPECT_FALSE(personal_.getPlayChapterStartEffect(1));
    EXPECT_TRUE(personal_.getPlayChapterStartEffect(5));
    EXPECT_TRUE(personal_.setPlayChapterStartEffect(5, false));
    EXPECT_FALSE(restarted().getPlayChapterStartEffect(5));
}

TEST_F(Personal, ATeamForABattleCountsOnlyInItsPeriod)
{
    const auto period = [](int64_t start) {
        return R"({"start_at":)" + std::to_string(start) + R"(,"end_at":4000000000})";
    };
    writeData("character_battle_period.json", period(100));
    writeData("tower_battle_period.json", "[" + period(3900000000) + "," + period(200) + "]");
    EXPECT_TRUE(personal_.updateCurrentCharacterBattleDeckIndex(2));
    EXPECT_TRUE(personal_.updateCurrentTowerBattleDeckIndex(3));
    EXPECT_EQ(personal_.getCurrentCharacterBattleDeckIndex(), 2);
    EXPECT_EQ(personal_.getCurrentTowerBattleDeckIndex(), 3);
    writeData("character_battle_period.json", period(101));
    writeData("tower_battle_period.json", "[" + period(201) + "]");
    EXPECT_EQ(personal_.getCurrentCharacterBattleDeckIndex(), 0);
    EXPECT_EQ(personal_.getCurrentTowerBattleDeckIndex(), 0);
}

TEST_F(Personal, SalesRunAfterTheirStartAndUntilTheirEnd)
{
    const int64_t now = Clock::seconds() + 1000;
    const auto runs = [&](int64_t start, int64_t end) { return DiamondSaleData{1, start, end}.runsAt(now); };
    EXPECT_FALSE(runs(now, now + 1));
    EXPECT_TRUE(runs(now - 1, now));
    EXPECT_FALSE(runs(now - 2, now - 1));

    personal_.setDiamondSales({{7, 0, now}, {8, now, now + 1}, {7, 0, now + 5}});
    EXPECT_EQ(restarted().getHeldDiamondSaleIds(), std::vector<int32_t>{7});
    EXPECT_TRUE(personal_.isDiamondSaleTime());
    EXPECT_FALSE(personal_.isDiamondSaleTime(8));
    EXPECT_EQ(personal_.getDiamondSaleEndAt(7), now);
    EXPECT_EQ(personal_.getDiamondSaleEndAt(9), 0);
}

TEST_F(Personal, SettingsKeepTenthsOfAVolume)
{
    const std::pair<float, float> volumes[] = {{0.7f, 0.7f}, {0.55f, 0.5f}, {1, 1}, {0, 0}};
    for (const auto& [set, kept] : volumes) {
        personal_.updateBgmVolume(set);
        EXPECT_TRUE(personal_.updateAppConfig());
        EXPECT_FLOAT_EQ(restarted().getAppConfig().bgmVolume, kept);
    }
    EXPECT_TRUE(personal_.update(&AppConfig::damageFontKind, 5));
    EXPECT_EQ(restarted().getAppConfig().damageFontKind, 4);
}

TEST_F(Personal, TheDamageFontFollowsTheSettings)
{
    writeData("damage_font_options.json",
              R"({"options": [{"font_size": 20, "weak_scale": 1.5}, {"font_size": 30}]})");
    personal_.update(&AppConfig::damageFontKind, 1);
    EXPECT_EQ(personal_.getDamageFontOption().weakScale, 1.5f);
    personal_.update(&AppConfig::damageFontKind, 2);
    EXPECT_EQ(personal_.getDamageFontOption().fontSize, 30);
    personal_.update(&AppConfig::damageFontKind, 3);
    EXPECT_EQ(personal_.getDamageFontOption().fontSize, 30);
}

TEST(CustomFilters, ScreensGoOnWithTheFiltersThatTheyUse)
{
    CustomFilterConfig config;
    config.filters = {{.tag = 10}, {.tag = 11}, {.tag = 12}};
    config.scenes = {{.sceneTag = 0, .filterIndex = 0}, {1, 1}, {2, 2}};
    const auto used = [&] {
        std::string all;
        for (const CustomFilterSceneData& scene : config.scenes)
            all += fill("%d:%d ", {scene.sceneTag, config.filters.at(scene.filterIndex).tag});
        return all;
    };
    config.swapFilters(0, 2);
    EXPECT_EQ(config.filters[0].tag, 12);
    EXPECT_EQ(used(), "0:10 1:11 2:12 ");
    config.removeFilter(1);
    EXPECT_EQ(used(), "0:10 2:12 ");
    config.removeFilter(7);
    config.swapFilters(0, -1);
    EXPECT_EQ(used(), "0:10 2:12 ");
}

TEST_F(Personal, FiltersAndAchievementsAreKept)
{
    EXPECT_TRUE(personal_.getCustomFilterConfig().active);
    EXPECT_TRUE(personal_.updateCustomFilterConfig({false, {{1, {2, 3}, 4, 5, 6}}, {{7, 0, true}}}));
    PersonalDatabase next = restarted();
    EXPECT_FALSE(next.getCustomFilterConfig().active);
    ASSERT_TRUE(next.getCustomFilterConfigSingleData(0));
    EXPECT_EQ(next.getCustomFilterConfigSingleData(0)->filterTypes, (std::vector<int32_t>{2, 3}));
    EXPECT_FALSE(next.getCustomFilterConfigSingleData(1));
    EXPECT_EQ(next.getCustomFilterConfig().scenes.at(0).sceneTag, 7);

    EXPECT_TRUE(personal_.isLockAchievement("a"));
    EXPECT_TRUE(personal_.unlockAchievement("a"));
    EXPECT_TRUE(personal_.unlockAchievement("b"));
    EXPECT_FALSE(personal_.unlockAchievement("a"));
    EXPECT_EQ(row(6), R"({"arh_ids":["a","b"]})");
}
