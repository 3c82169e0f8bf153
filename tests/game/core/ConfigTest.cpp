#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/storage/GXStorage.h"
#include "framework/core/time/Clock.h"
#include "game/core/config/BattlePeriods.h"
#include "game/core/config/BonusIncreases.h"
#include "game/core/config/ComeBackReward.h"
#include "game/core/config/DateLineData.h"
#include "game/core/config/GlitterInfo.h"
#include "game/core/config/ItemExchangeDiscountChecker.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/config/ResourceController.h"
#include "game/core/config/VariableSystemFlag.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <ctime>

namespace Clock = gorvanBase::Clock;

namespace {

/// The game's own files lie in the cache folder here, where the storage finds them as well.
class Config : public testing::Test {
protected:
    Config()
    {
        gorvanBase::IO::Directory::initialize(folder_ / "files");
        gorvanBase::GXStorage::forgetAll();
    }
    ~Config() override { Clock::setOffset(0); }

    static void write(const std::string& name, const std::string& json)
    {
        gorvanBase::IO::File::write(gorvanBase::IO::Directory::getCachePath() + "/" + name, json);
    }
    /// Seconds since 1970. The clock may have moved on a little when it's asked.
    static void setNow(int64_t seconds)
    {
        Clock::setOffset(Clock::getOffset() + seconds * 1000 - Clock::milliseconds());
    }

    TemporaryFolder folder_;
};

constexpr int64_t kNow = 1'768'010'400;

} // namespace

TEST_F(Config, TextsHaveSubstitutes)
{
    write("literals_test.json", R"({"hello": "こんにちは", "empty": ""})");
    const LiteralReader texts = LiteralReader::create("test");
    EXPECT_TRUE(texts);
    EXPECT_EQ(texts.getString("hello", "?"), "こんにちは");
    EXPECT_EQ(texts.getString("empty", "?"), "?");
    EXPECT_EQ(texts.getString("missing"), "");
    EXPECT_FALSE(LiteralReader::create("nowhere"));
    EXPECT_EQ(LiteralReader::create("nowhere").getString("hello", "?"), "?");
}

TEST_F(Config, AThemeHoldsBetweenItsEnds)
{
    const auto date = [](int64_t time) {
        char text[32];
        const std::time_t seconds = time;
        std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", std::localtime(&seconds));
        return std::string(text);
    };
    write("resource_controller.json", R"({"resource": {
        "default": {"file_name": {"title_scene_bgm": "usual.ogg"}},
        "theme": [{"file_name": {"title_scene_bgm": "never.ogg"}, "start_at": "soon", "end_at": "later"},
                  {"start_at": ")" + date(kNow) +
                                          R"(", "end_at": ")" + date(kNow + 86'400) + R"(", "file_name": {
                      "title_scene_bgm": "summer.ogg", "movie_skip_to_frame": 12,
                      "loading_files": [["a.ssd", "b.ssd", "c.ssd", "d.ssd", "e.ssd", "f.ssd", 2]]}}]}})");
    ResourceController themes;
    const auto music = [&](int64_t time) {
        return themes.getFileName(ResourceController::kTitleSceneBgm, time);
    };
    EXPECT_EQ(music(kNow), "usual.ogg");
    EXPECT_EQ(music(kNow + 1), "summer.ogg");
    EXPECT_EQ(music(kNow + 86'400), "usual.ogg");

    using Names = std::vector<std::string>;
    EXPECT_EQ(themes.getFileNameList(ResourceController::kLoadingTap, kNow + 1), Names({"b.ssd", "e.ssd"}));
    EXPECT_EQ(themes.getLinkNoList(kNow + 1), std::vector<int32_t>({0, 2}));
    EXPECT_EQ(themes.getFileName(ResourceController::kLoading, kNow), "") << "this theme has none";
    EXPECT_EQ(themes.getValue(ResourceController::kMovieSkipToFrame, kNow + 1), 12);
    EXPECT_EQ(themes.getValue(ResourceController::kMovieSkipToFrame, kNow), -1);

    write("resource_controller.json", "{");
    gorvanBase::GXStorage::forgetAll();
    themes.setResourceInfo();
    EXPECT_EQ(themes.getFileName(ResourceController::kDownloadBackground), "dl_bg.png") << "as installed";
}

TEST_F(Config, VariableAbilitiesStayAsTheyWereLastSet)
{
    const auto load = [](const char* json) {
        VariableSystemFlag::loadJsonData(JSON::parse(json)->getRoot());
    };
    const auto itemsAndIcon = [] {
        return std::pair(VariableSystemFlag::getEnableFlag(kVariableFlagShowItem),
                         VariableSystemFlag::getEnableFlag(kVariableFlagShowIcon));
    };
    EXPECT_EQ(itemsAndIcon(), std::pair(true, true));
    load(R"({"show_item": false})");
    EXPECT_EQ(itemsAndIcon(), std::pair(false, true));
    load(R"({"show_icon": 0})");
    EXPECT_EQ(itemsAndIcon(), std::pair(false, false)) << "no switch is no yes";
    load(R"({"show_item": true, "show_icon": true})");
    EXPECT_EQ(itemsAndIcon(), std::pair(true, true));
}

TEST_F(Config, PeriodsHaveTheirEnds)
{
    setNow(kNow);
    const std::string running = std::to_string(kNow - 60), ended = std::to_string(kNow - 1);
    const std::string later = std::to_string(kNow + 3'600), muchLater = std::to_string(kNow + 40'000'000);
    write("bonus_increases.json", R"({"here": [{"bonus_kind": 1, "start_at": )" + running +
                                      R"(, "end_at": )" + ended + R"(}, {"bonus_kind": 2, "start_at": )" +
                                      running + R"(, "end_at": )" + later + "}]}");
    BonusIncreases bonuses;
    bonuses.loadJsonBonusIncreases(BonusIncreases::kBonusIncreasesJson, "here");
    EXPECT_FALSE(bonuses.isBonusIncreases(1));
    EXPECT_TRUE(bonuses.isBonusIncreases(2));

    write("item_exchange_discount.json", R"({"shop": [{"start_at": 1, "end_at": )" + later + "}]}");
    ItemExchangeDiscountChecker discounts;
    discounts.loadJsonItemExchangeDiscountChecker("elsewhere");
    EXPECT_FALSE(discounts.isItemExchangeDiscount());
    discounts.loadJsonItemExchangeDiscountChecker("shop");
    EXPECT_TRUE(discounts.isItemExchangeDiscount());

    const std::pair<std::string, bool> battles[] = {
        {later, true}, {ended, false}, {later + R"(, "type_ticket": true)", false}};
    for (const auto& [end, runs] : battles) {
        write("character_battle_period.json", R"({"start_at": 1, "end_at": )" + end + "}");
        EXPECT_EQ(CharacterBattlePeriod::read().inCharacterBattlePeriod(), runs) << end;
    }

    write("tower_battle_period.json", R"([{"start_at": 1, "end_at": 2, "stage_id": 3},
                                          {"start_at": 1, "end_at": )" +
                                          later + R"(, "stage_id": 4},
                                          {"start_at": 1, "end_at": )" +
                                          muchLater + R"(, "stage_id": 5}])");
    const auto open = TowerBattlePeriod::getOpenTowerBattleInfo();
    ASSERT_EQ(open.size(), 2u);
    EXPECT_EQ(open[0].stageId, 4);
    EXPECT_NE(open[0].getTowerBattlePeriodString(), "");
    EXPECT_EQ(open[1].getTowerBattlePeriodString(), "") << "a date without a year";
    EXPECT_EQ(TowerBattlePeriod::readAll()[0].getTowerBattlePeriodString(), "");
}

TEST_F(Config, TheDayEndsAtSevenInTheEveningOfUtc)
{
    constexpr int64_t kMidnight = 1'768'003'200, kHour = 3'600;
    DateLineData day;
    setNow(kMidnight + 18 * kHour + 59 * 60);
    EXPECT_EQ(day.initialize(), kMidnight + 19 * kHour);
    setNow(kMidnight + 19 * kHour);
    EXPECT_EQ(day.initialize(), kMidnight + 43 * kHour);

    day.setForceReturnTime(
        JSON::parse(R"({"reload_client": {"reload_time": 5, "reload_message": "更新"}})")->getRoot());
    day.setForceReturnTime(JSON::parse(R"({"reload_client": {"reload_time": 0}})")->getRoot());
    EXPECT_EQ(day.getForceReturnTime(), 5);
    EXPECT_EQ(day.getForceReturnMessage(), "更新");
}

TEST_F(Config, SmallRecordsAreRead)
{
    write("glitter.json", R"({"3": {"x": 10, "y": 20.5}, "03": {"x": 1, "y": 1}})");
    EXPECT_EQ(GlitterInfo().getPosition(3), engine::Point(10, 20.5f));
    EXPECT_FALSE(GlitterInfo().getPosition(4));

    using ComeBackReward::createComeBackRewardInfo;
    EXPECT_FALSE(createComeBackRewardInfo(JSON::parse(R"({"text": "おかえり"})")->getRoot()));
    EXPECT_EQ(createComeBackRewardInfo(JSON::parse(R"({"content_id": 7, "number": 2})")->getRoot())->number,
              2);
}
