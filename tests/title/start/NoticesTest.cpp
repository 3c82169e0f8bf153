#include "engine/text/fonts.h"
#include "framework/core/time/Clock.h"
#include "game/core/records/UserInfo.h"
#include "game/core/util/UtilFunc.h"
#include "tests/engine/stage.h"
#include "title/notices/ForbiddenScene.h"
#include "title/notices/NoticeLayer.h"
#include "title/notices/PaybackInfoScene.h"
#include "title/start/TitlePageBannerLayer.h"

#include <gmock/gmock.h>

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

namespace {

struct At {
    explicit At(const char* time)
    {
        const int64_t moment = *UtilFunc::parseTime(time, "%Y-%m-%d %H:%M:%S");
        gorvanBase::Clock::setOffset((moment - gorvanBase::Clock::seconds()) * 1000);
    }
    ~At() { gorvanBase::Clock::setOffset(0); }
};

} // namespace

TEST(TitleBanner, ShowsBetweenItsTimes)
{
    const At now("2026-01-10 12:00:00");
    const struct {
        const char* name;
        const char* start;
        const char* end;
        bool shows;
    } kCases[] = {
        {"runs", "2026-01-10 11:00:00", "2026-01-10 13:00:00", true},
        {"not yet", "2026-01-10 13:00:00", "2026-01-11 13:00:00", false},
        {"over", "2026-01-09 11:00:00", "2026-01-10 11:00:00", false},
        {"no start never comes", "", "2026-01-11 13:00:00", false},
        {"no end never comes", "2026-01-10 11:00:00", "soon", true},
    };
    for (const auto& banner : kCases)
        EXPECT_EQ((tTitlePageBannerInfo{.startAt = banner.start, .endAt = banner.end}).inBannerShowTime(),
                  banner.shows)
            << banner.name;
}

TEST(Refund, PlayersNumbersStandInPlaceOfTheFourthText)
{
    UserInfo user;
    user.dpointPaid = 120;
    user.refundId = "R-7";
    user.nickname = "100%s"; // a name is no format
    const std::string body =
        PaybackInfoScene::bodyOf({"first ", "", "", "never shown", "", "", " last"}, user, "123456789");

    EXPECT_TRUE(body.starts_with("first ■有償未使用ダイヤ残高\n120\n"));
    EXPECT_THAT(body, HasSubstr("\nR-7\n"));
    EXPECT_THAT(body, HasSubstr("\n100%s\n"));
    EXPECT_THAT(body, HasSubstr("■ID\n123456789\n"));
    EXPECT_THAT(body, Not(HasSubstr("never")));
    EXPECT_THAT(body, EndsWith(" last"));
}

TEST(MovedAccount, CodeForSupportFitsItsLine)
{
    EXPECT_THAT(ForbiddenScene::messageFor("123456789"), EndsWith("\n[ユーザID] 123456789"));
    EXPECT_THAT(ForbiddenScene::messageFor("12345678901234567890"), EndsWith("] 1234567890123456"));
    EXPECT_THAT(ForbiddenScene::messageFor(""), Not(HasSubstr("ユーザID")));
}

class Notices : public engine::StageTest {};

TEST_F(Notices, LongTextsAreWrittenInSmallerLetters)
{
    engine::Fonts::add("TT_NewCezanne-B", "/usr/share/fonts/opentype/mplus/Mplus1-Medium.otf");
    const engine::Ref<NoticeLayer> notice = NoticeLayer::create("");
    KemoLabelTTF* label = notice->addText({.box = {230, 58}}, NoticeLayer::kTop);
    std::string text;
    for (int line = 0; line < 4; ++line)
        text += "メンテナンスを行っております。\n";
    NoticeLayer::write(label, text);
    EXPECT_LT(label->fontSize(), 12);
    EXPECT_GT(label->fontSize(), 7);
    NoticeLayer::write(label, "おわりました。");
    EXPECT_EQ(label->fontSize(), 12);
    engine::Fonts::removeAll();
}
