#include "game/ui/bar/HeaderData.h"
#include "framework/core/time/Clock.h"
#include "framework/core/time/GXDateTime.h"
#include "game/ui/bar/FooterData.h"

#include <gtest/gtest.h>

#include <ctime>

using gorvanBase::Clock::setOffset;
using gorvanBase::util::GXDateTime;

namespace {

/// Time passes when the test says so.
class HeaderNumbers : public testing::Test {
protected:
    ~HeaderNumbers() override { setOffset(0); }
    static void wait(int64_t seconds) { setOffset(gorvanBase::Clock::getOffset() + seconds * 1000); }

    static HeaderData player(int32_t stamina, int32_t secondsUntilFull, int32_t secondsEach = 300)
    {
        UserInfo user;
        user.stamina = stamina;
        user.maxStamina = 100;
        user.staminaRecoverySecond = secondsEach;
        user.staminaFullRecoverSecond = secondsUntilFull;
        HeaderData data;
        data.initData(user);
        return data;
    }
};

TEST_F(HeaderNumbers, StaminaComesBackPointByPoint)
{
    const struct {
        const char* what;
        int32_t stamina, untilFull, each;
        int64_t wait;
        int32_t expected;
        const char* countdown;
    } cases[] = {
        {"the next point is on its way", 90, 2950, 300, 0, 90, "あと4分10秒"},
        {"it comes when its time has come", 90, 2950, 300, 250, 91, "あと5分00秒"},
        {"several come", 90, 2950, 300, 900, 93, "あと4分10秒"},
        {"full", 90, 2950, 300, 2950, 100, ""},
        {"more than full stays", 150, 0, 300, 9000, 150, ""},
        {"none comes back", 5, 0, 0, 9000, 5, ""},
        {"nothing known of the next one", 90, 0, 300, 299, 90, "あと1秒"},
        {"hours", 90, 40'000, 4000, 275, 90, "あと 1:02:05"},
        {"the clock was set back", 90, 2950, 300, -5000, 90, "あと4分10秒"},
    };
    for (const auto& c : cases) {
        HeaderData data = player(c.stamina, c.untilFull, c.each);
        wait(c.wait);
        HeaderData::Time untilNext;
        EXPECT_EQ(data.getCurrentStamina(&untilNext), c.expected) << c.what;
        EXPECT_EQ(untilNext.getFormat(), c.countdown) << c.what;
    }
}

TEST_F(HeaderNumbers, SpentAndGainedStaminaKeepsTheRhythm)
{
    HeaderData data = player(90, 2950);
    wait(300);
    EXPECT_EQ(data.addStamina(-20), 71);
    HeaderData::Time untilNext;
    EXPECT_EQ(data.getCurrentStamina(&untilNext), 71);
    EXPECT_EQ(untilNext, HeaderData::convertTime(250)); // 50 s of the next point had passed
    wait(250);
    EXPECT_EQ(data.getCurrentStamina(), 72);
    EXPECT_EQ(data.addStamina(-200), 0);
    EXPECT_EQ(data.addStamina(130), 130);
    wait(100'000);
    EXPECT_EQ(data.getCurrentStamina(), 130);
}

TEST_F(HeaderNumbers, ARefillGoesUpToTwiceTheMaximum)
{
    for (const auto& [before, after] : {std::pair(80, 180), std::pair(150, 200)}) {
        HeaderData data = player(before, 0);
        data.staminaRecoveryAll(true);
        EXPECT_EQ(data.getCurrentStamina(), after);
    }
    HeaderData data = player(30, 21'000);
    wait(3000);
    data.staminaRecoveryAll(true);
    EXPECT_EQ(data.getCurrentStamina(), 140) << "what had come back isn't lost";
    data = player(30, 21'000);
    data.staminaRecoveryAll(false);
    EXPECT_EQ(data.getStaminaPercent(), 100);
}

TEST_F(HeaderNumbers, ExperienceHasTenPictures)
{
    const struct {
        int64_t from, now, to;
        int picture;
    } cases[] = {
        {100, 100, 200, 0}, {100, 150, 200, 5}, {100, 200, 200, 9}, {100, 201, 200, -1},
        {100, 101, 200, 1}, {0, 0, 0, 0},       {100, 100, 100, 0}, {100, 99, 100, 0},
    };
    for (const auto& c : cases) {
        UserInfo user;
        user.minExp = c.from;
        user.exp = c.now;
        user.maxExp = c.to;
        HeaderData data;
        data.initData(user);
        EXPECT_EQ(data.getExpMeterNum(), c.picture) << c.now;
    }
}

TEST_F(HeaderNumbers, MoneyNeverFallsBelowNothing)
{
    HeaderData data;
    data.setMoney(1'234'567);
    EXPECT_EQ(data.getMoneyCommaSeparate(), "1,234,567");
    EXPECT_EQ(data.addMoney(-2'000'000), 0);
    EXPECT_EQ(data.addMoney(100), 100);
    EXPECT_EQ(data.getMoneyCommaSeparate(), "100");
    EXPECT_EQ(data.addMoney(INT32_MAX), INT32_MAX);
    EXPECT_EQ(data.addPoint(50), 50);
    EXPECT_EQ(data.addPoint(-51), 0);
}

TEST_F(HeaderNumbers, TicketsCountUntilTheyExpire)
{
    UserInfo user;
    user.questTickets = {
        {.stageId = 7, .expiration = "", .quantity = 2},
        {.stageId = 8, .expiration = "2001-01-01 00:00:00", .quantity = 4},
        {.stageId = 9, .expiration = "2999-01-01 00:00:00", .ticketType = 2, .quantity = 8},
        {.stageId = 9, .expiration = "soon", .quantity = 16},
    };
    HeaderData data;
    data.initData(user);
    EXPECT_EQ(data.getUserQuestTicketsCount(), 10);
    EXPECT_EQ(data.getUserQuestTicket(8)->quantity, 4);
    EXPECT_EQ(data.getUserQuestTicket(1), nullptr);
    EXPECT_FALSE(data.hasTicketInPeriod());
    user.questTickets[2].lastValidPeriod = "2999-01-01 00:00:00";
    data.initData(user);
    EXPECT_TRUE(data.hasTicketInPeriod());
}

TEST_F(HeaderNumbers, ATicketIsSpentUnlessItsStageIsStillOpen)
{
    using enum HeaderData::Ticket;
    constexpr const char *kPast = "2001-01-01 00:00:00", *kFuture = "2099-01-01 00:00:00";
    const struct {
        const char* name;
        int type, quantity;
        const char *expiration, *openUntil;
        HeaderData::Ticket verdict;
    } cases[] = {
        {"lasts for ever", 1, 1, "", "", Spend},
        {"too old", 1, 1, kPast, "", Expired},
        {"too old, though open", 2, 1, kPast, kFuture, Expired},
        {"open", 2, 1, kFuture, kFuture, Open},
        {"closed again", 2, 1, "", kPast, Spend},
        {"closed, and the last", 2, 0, "", kPast, TimeIsUp},
        {"only a period opens", 1, 0, "", kFuture, NoneLeft},
    };
    for (const auto& one : cases) {
        QuestTicketInfo ticket;
        ticket.ticketType = one.type;
        ticket.quantity = one.quantity;
        ticket.expiration = one.expiration;
        ticket.lastValidPeriod = one.openUntil;
        EXPECT_EQ(HeaderData::judgeTicket(&ticket), one.verdict) << one.name;
    }
    EXPECT_EQ(HeaderData::judgeTicket(nullptr), Expired);
}

TEST_F(HeaderNumbers, ARecordKeepsItsNameAndGetsOnlyTheHeadersNumbers)
{
    HeaderData data;
    UserInfo user{.nickname = "ゆうき", .level = 5, .exp = 30, .maxExp = 60, .dpoint = 7};
    data.initData(user);
    user.nickname.clear(); // as some answers have it
    data.initData(user);
    UserInfo copy{.userId = 9, .exp = 45};
    data.setupUserInfo(copy);
    EXPECT_EQ(copy.nickname, "ゆうき");
    EXPECT_EQ(copy.dpoint, 7);
    EXPECT_EQ(copy.level, 5);
    EXPECT_EQ(copy.userId, 9);
    EXPECT_EQ(copy.exp, 45);
}

TEST_F(HeaderNumbers, ARecordThatGoesRoundLosesNoStamina)
{
    HeaderData data = player(90, 2950);
    wait(900);
    UserInfo copy;
    data.setupUserInfo(copy);
    data.initData(copy);
    HeaderData::Time untilNext;
    EXPECT_EQ(data.getCurrentStamina(&untilNext), 93);
    EXPECT_EQ(untilNext.getFormat(), "あと4分10秒");
}

TEST_F(HeaderNumbers, ACampaignsLastDayEndsWithItsLastHour)
{
    const int64_t today = GXDateTime("2026/01/10 12:30:00").timeStamp();
    wait(today - gorvanBase::Clock::seconds());
    const struct {
        const char* end;
        bool isLastDay;
    } cases[] = {
        {"2026/01/10 18:00:00", true},  {"2026/01/10 12:00:00", true},  {"2026/01/10 11:59:59", false},
        {"2026/01/11 18:00:00", false}, {"2026/02/10 18:00:00", false},
    };
    FooterData footer;
    EXPECT_FALSE(footer.isGashaLastDay());
    for (const auto& c : cases) {
        footer.setGashaLastDay(GXDateTime(c.end).timeStamp());
        EXPECT_EQ(footer.isGashaLastDay(), c.isLastDay) << c.end;
    }
}

} // namespace
