// Requests, screens and dialogs that end in another order than they began.

#include "framework/core/threading/Artillery.h"
#include "tests/game/core/Requests.h"

using engine::Director;
using gorvanBase::Threading::Artillery;

namespace {

struct Other : gorvanBase::GXScene<Other> {};

/// Waits without a frame until the server has answered so many.
void letAnswersPileUp(const std::atomic<int>& asked, int count)
{
    while (asked < count || Artillery::isWorking())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

} // namespace

TEST_F(Requests, OfAScreenThatWasReplacedEndUnheard)
{
    screen().succeeded = [] { Asking::replaceScene<Other>(); };
    screen().ask("/units");
    screen().ask("/units");
    letAnswersPileUp(asked, 2);
    Director::get().step(); // both answers come in the frame in which the first one changes the screen
    EXPECT_EQ(Asking::heard, "success きつね; end 3; ");
    EXPECT_EQ(HttpConnectorTable::count(), 0u);
}

TEST_F(Requests, ThatChangeSomethingAreTriedOnWhenTheirScreenHasGone)
{
    screen().ask("/flaky", {.quiet = true});
    Asking::replaceScene<Other>();
    EXPECT_TRUE(until([] { return asked == 2 && HttpConnectorTable::count() == 0; }));
    EXPECT_EQ(Asking::heard, "");
}

TEST_F(Requests, OfAScreenThatWasReplacedByItsLikeAreHeardThere)
{
    holds = true;
    screen().ask("/slow");
    Asking::replaceScene<Asking>();
    Director::get().step();
    holds = false;
    EXPECT_TRUE(until([] { return Asking::heard == "success slow; end 3; "; }));
    EXPECT_FALSE(screen().isLocked());
}

TEST_F(Requests, ThatWereGivenUpAnswerNoLaterOnes)
{
    holds = true;
    screen().ask("/slow");
    ASSERT_TRUE(until([] { return asked == 1; }));
    HttpConnectorTable::clearConnectorAll();
    EXPECT_TRUE(until([] { return !screen().isLocked(); }));
    screen().ask("/units");
    holds = false;
    EXPECT_TRUE(until([] { return !Asking::heard.empty(); }));
    EXPECT_EQ(Asking::heard, "success きつね; end 3; ");
}

TEST_F(Requests, ThatWereGivenUpBeforeTheirNextTryHoldUpNobody)
{
    screen().ask("/flaky");
    ASSERT_TRUE(
        until([] { return asked == 1 && Artillery::get().getCount() == 1; })); // it waits for its second try
    const uint64_t start = Director::get().frame();
    HttpConnectorTable::clearConnectorAll();
    screen().ask("/units");
    EXPECT_TRUE(until([] { return !Asking::heard.empty(); }));
    EXPECT_LT(Director::get().frame() - start, 5u * 60) << "the try was due after five seconds";
}

TEST_F(Requests, FailOneAfterAnother)
{
    screen().ask("/first");
    asked = 2; // so that the server has no good answer for the second one either
    ASSERT_TRUE(until([this] { return notices.size() == 1; }));
    asked = 2;
    screen().ask("/second");
    notices[0]->remove();
    ASSERT_TRUE(until([this] { return notices.size() == 2; }));
    EXPECT_TRUE(until([] { return !screen().isLocked(); }));
    notices[1]->remove();
    Director::get().step();
    screen().ask("/units");
    EXPECT_TRUE(until([] { return Asking::heard == "error 500; error 500; success きつね; end 3; "; }));
}

TEST_F(Requests, ThatFailASecondTimeAreSettledWithTheirLastFailure)
{
    screen().seesToErrors = true;
    screen().ask("/broken");
    ASSERT_TRUE(until([] { return screen().kept.has_value(); }));
    const FailedRequest first = *screen().kept;
    asked = 2; // so that the server has no good answer for the second try either
    first.retry();
    ASSERT_TRUE(until([] { return Asking::heard == "error 500; error 500; "; }));
    screen().kept.reset();
    screen().ask("/units");
    EXPECT_TRUE(until([] { return Asking::heard == "error 500; error 500; success きつね; end 3; "; }));
}

TEST_F(Requests, OfACoveredScreenFailOverTheOneThatIsSeen)
{
    Asking& below = screen();
    below.ask("/broken");
    Asking::pushScene<Other>();
    ASSERT_TRUE(until([this] { return !notices.empty(); }));
    EXPECT_EQ(notices[0]->parent(), Other::thisInstance());
    Other::popScene();
    Director::get().step();
    EXPECT_FALSE(notices[0]) << "it went with the screen, and held the request";
    below.ask("/units");
    EXPECT_TRUE(until([] { return Asking::heard == "error 500; success きつね; end 3; "; }));
}

TEST_F(Requests, CanBeSentAgainWhenTheirScreenIsCovered)
{
    Asking& below = screen();
    below.seesToErrors = true;
    below.ask("/broken");
    ASSERT_TRUE(until([&] { return below.kept.has_value(); }));
    Asking::pushScene<Other>();
    Director::get().step();
    below.kept->retry();
    below.kept.reset();
    EXPECT_TRUE(until([] { return Asking::heard == "error 500; success again; end 3; "; }));
    Other::popScene();
    EXPECT_TRUE(until([&] { return !below.isLocked(); }));
}

TEST_F(Requests, LeaveTheTitleAFreeWayWhenANewDayBegins)
{
    screen().ask("/broken");
    screen().ask("/units");
    ASSERT_TRUE(until([this] { return !notices.empty(); }));
    // The day ends while the player reads what went wrong: nobody will answer that any more.
    HttpConnectorTable::clearConnectorAll();
    Asking::topScene<Asking>();
    screen().ask("/units");
    EXPECT_TRUE(until([] { return Asking::heard == "error 500; success きつね; end 3; "; }));
    EXPECT_TRUE(until([] { return !screen().isLocked(); }));
    EXPECT_EQ(HttpConnectorTable::count(), 0u);
}
