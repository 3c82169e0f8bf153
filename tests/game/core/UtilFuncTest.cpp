#include "game/core/util/UtilFunc.h"
#include "game/core/app/AppStep.h"

#include <gtest/gtest.h>

TEST(UtilFuncText, CountsCharacters)
{
    EXPECT_EQ(UtilFunc::strlen_utf8("abc"), 3);
    EXPECT_EQ(UtilFunc::strlen_utf8("日本"), 2);
    EXPECT_EQ(UtilFunc::strlen_utf8("\xEF\xBB\xBF日本"), 2);
    EXPECT_EQ(UtilFunc::strlen_utf8("a\xE6"), 2) << "cut";

    EXPECT_EQ(UtilFunc::getUTF8CharByte("a日"), 1);
    EXPECT_EQ(UtilFunc::getUTF8CharByte("日a"), 3);
    EXPECT_EQ(UtilFunc::getUTF8CharByte("\x97"), -2);
    EXPECT_EQ(UtilFunc::getUTF8CharByte("\xE6\x97"), -3);
}

TEST(UtilFuncText, BreaksLinesByTheJapaneseRules)
{
    const struct {
        const char* text;
        int width;
        const char* broken;
        int lines;
    } cases[] = {
        {"一二三四五六七八九十百千", 5, "一二三四五\n六七八九十\n百千", 3},
        {"一二三四五。六", 5, "一二三四\n五。六", 2},
        {"一二三四「五六", 5, "一二三四\n「五六", 2},
        {"一\n二三", 5, "一\n二三", 2},
        {"abcdefgh", 3, "abcdef\ngh", 2},
        {"。一", 5, "。一", 1},
        {"", 5, "", 1},
    };
    for (const auto& c : cases) {
        const auto result = UtilFunc::createResizedString(c.text, c.width);
        ASSERT_TRUE(result) << c.text;
        EXPECT_EQ(result->text, c.broken);
        EXPECT_EQ(result->lines, c.lines) << c.text;
    }
    EXPECT_FALSE(UtilFunc::createResizedString("一\xE6", 5));
}

TEST(UtilFuncText, SmallHelpers)
{
    EXPECT_EQ(UtilFunc::strReplace("aXbX", "X", "XX"), "aXXbXX");
    EXPECT_EQ(UtilFunc::strReplace("ab", "", "X"), "ab");
    EXPECT_EQ(UtilFunc::createFormatStringWithSize(8, "%s", {"日本語"}), "日本") << "no half characters";
    EXPECT_TRUE(UtilFunc::isIncludedExtension("a.png", ".png"));
    EXPECT_FALSE(UtilFunc::isIncludedExtension("a.tar.gz", ".gz"));
    EXPECT_FALSE(UtilFunc::isIncludedExtension("a", ""));
}

TEST(UtilFuncNumbers, CountInStepsOfTenThousand)
{
    const struct {
        int64_t number;
        const char *points, *filled, *hitPoints;
    } cases[] = {
        {0, "0", "0", "0"},
        {-5, "0", "0", "-5"},
        {10'000, "1万", "1万0000", "10000"},
        {100'000'000, "1億", "1億0000万0000", "100000000"},
        {123'456'789, "1億2345万6789", "1億2345万6789", "123456789"},
        {99'999'999'999, "999億9999万9999", "999億9999万9999", "99999999999"},
        {123'456'789'012, "1234億5678万9012", "1234億5678万9012", "1234億"},
        {20'000'000'000'000'000, "200000000億", "200000000億0000万0000", "2京"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(UtilFunc::getPointString(c.number), c.points);
        EXPECT_EQ(UtilFunc::getPointString(c.number, false, true), c.filled);
        EXPECT_EQ(UtilFunc::getLongHPString(c.number), c.hitPoints);
    }
    EXPECT_EQ(UtilFunc::getPointString(-5, true), "-5");
}

TEST(UtilFuncTime, IsThatOfTheDevice)
{
    const auto setDeviceZone = [](const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    };
    AppStep::runAll(AppMoment::Launch);
    constexpr int64_t kNoonInTokyo = 1'768'014'000, kHour = 3600;
    EXPECT_EQ(UtilFunc::parseTime("2026/01/10 12:00:00"), kNoonInTokyo);
    EXPECT_EQ(UtilFunc::timeToString(kNoonInTokyo), "1/10 12:00");

    setDeviceZone("America/New_York");
    EXPECT_EQ(UtilFunc::parseTime("2026/01/10 12:00:00"), kNoonInTokyo + 14 * kHour);
    EXPECT_EQ(UtilFunc::timeToString(kNoonInTokyo), "1/9 22:00");
    EXPECT_EQ(UtilFunc::timeToString(kNoonInTokyo + 181 * 24 * kHour), "7/9 23:00") << "in summer";
    EXPECT_EQ(UtilFunc::createStringTime("2026/07/10 12:00:00", "%d/%d %d:%02d"), "7/10 12:00");
    setDeviceZone("Asia/Tokyo");
}

TEST(UtilFuncTime, IsShownAndRead)
{
    const int64_t time = *UtilFunc::parseTime("2026/01/10 09:05:00");
    EXPECT_EQ(UtilFunc::timeToString(time), "1/10 09:05");
    EXPECT_EQ(UtilFunc::convertTimeData(time), "2026/01/10 09:05");
    EXPECT_EQ(UtilFunc::convertTimeWeekDay(time), "01/10(土)09:05まで");
    EXPECT_EQ(UtilFunc::createStringTime("2026/01/10 09:05:00", "開催期間:%d/%d %02d:%02dまで"),
              "開催期間:1/10 09:05まで");
    EXPECT_EQ(UtilFunc::createStringTime("2026/01/10 09:05", "%d/%d %02d:%02d"), "1/10 09:05");
    EXPECT_EQ(UtilFunc::createStringTime("soon", "%d"), "");

    EXPECT_TRUE(UtilFunc::isMoreTime("2099/12/31 23:59:59"));
    EXPECT_FALSE(UtilFunc::isMoreTime("2001/01/01 00:00:00"));
    EXPECT_TRUE(UtilFunc::isMoreTime(""));
    EXPECT_FALSE(
        UtilFunc::isMoreTime(UtilFunc::createStringTime("2001/01/01 00:00:00", "2001/%d/%d %d:%d:00")));
}

TEST(UtilFuncGame, ElementsAndRarities)
{
    EXPECT_EQ(UtilFunc::getConvertStringColor(5), "red");
    EXPECT_EQ(UtilFunc::getConvertStringColorName(6), "素材");
    EXPECT_EQ(UtilFunc::getConvertStringColorName("gold"), "金");
    EXPECT_EQ(UtilFunc::getConvertStringElement("silver"), 8);
    EXPECT_EQ(UtilFunc::getConvertStringElement("pink"), 0);
    EXPECT_EQ(UtilFunc::getConvertStringColor(9), "");
    const int indices[] = {-1, 0, 1, 2, 3, 4, -1, 5, 6, -1};
    for (int element = 0; element < 10; ++element)
        EXPECT_EQ(UtilFunc::getElementIndex(element), indices[element]) << element;
    EXPECT_TRUE(UtilFunc::canSupportVariableType(7, 4));
    EXPECT_FALSE(UtilFunc::canSupportVariableType(8, 4));

    EXPECT_EQ(UtilFunc::createRarityString(350), "SR");
    EXPECT_EQ(UtilFunc::getUnitRarityFilename(400), "coin_l_ssr.png");
    EXPECT_EQ(UtilFunc::getUnitRarityFilename(250, true), "ability_coin_l_r.png");
    EXPECT_EQ(UtilFunc::getUnitFrameFilename(100, "red"), "frame_non_n_red.png");
    EXPECT_EQ(UtilFunc::getUnitFrameFilename(50, "red"), "");
    EXPECT_EQ(UtilFunc::getUnitFrameFilename(500, "red"), "");
}
