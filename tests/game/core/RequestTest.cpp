#include "framework/core/log/Log.h"
#include "framework/ui/GXInteractionControl.h"
#include "game/core/loading/HttpLoadingLayer.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/ScreenRegister.h"
#include "tests/game/core/Requests.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <random>
#include <set>

using engine::Director;

namespace {

struct Elsewhere : gorvanBase::GXScene<Elsewhere> {};
const RegisteredScreen<Elsewhere> maintenance("MaintenanceScene");
struct Closed : gorvanBase::GXScene<Closed> {};
const RegisteredScreen<Closed> closed("ServiceClosedScene");

std::set<HttpLoadingLayer*> veils()
{
    std::set<HttpLoadingLayer*> all;
    for (engine::Node* node : Asking::thisInstance()->children())
        if (auto* veil = engine::as<HttpLoadingLayer>(node)) all.insert(veil);
    return all;
}

TEST_F(Requests, LockTheScreenUntilTheAnswer)
{
    screen().ask("/units");
    EXPECT_TRUE(screen().isLocked());
    ASSERT_TRUE(until([] { return !screen().isLocked(); }));
    EXPECT_EQ(Asking::heard, "success きつね; end 3; ");
    EXPECT_EQ(HttpConnectorTable::count(), 0u);
}

TEST_F(Requests, OfOneScreenShareTheirLock)
{
    screen().ask("/units");
    screen().ask("/units");
    const std::set<HttpLoadingLayer*> first = veils();
    EXPECT_EQ(first.size(), 1u);

    int answers = 0;
    screen().succeeded = [&] {
        EXPECT_EQ(veils(), first); // also the next one's, without a flicker between the two
        if (++answers == 1) screen().ask("/units");
    };
    EXPECT_TRUE(until([&] { return answers == 3 && veils().empty(); }));
}

TEST_F(Requests, GoOnWithTheVeilOfAnotherWait)
{
    LoadingLock wait = lockForLoading(&screen());
    const std::set<HttpLoadingLayer*> first = veils();
    screen().ask("/units");
    wait = nullptr;
    Director::get().step();
    EXPECT_EQ(veils(), first);
    EXPECT_TRUE(until([] { return veils().empty(); }));
}

TEST_F(Requests, LockAPopupThatTheLastAnswerOpened)
{
    bool isOpen = false;
    screen().ask("/units");
    screen().succeeded = [&] {
        if (std::exchange(isOpen, true)) return;
        gorvanBase::InteractionControl popup; // which takes all touches
        popup.beginInteractionExclusiveControl(true, popup.kNobody, &screen());
        screen().ask("/units");
        EXPECT_TRUE(std::ranges::any_of(veils(), &HttpLoadingLayer::isTouchable));
    };
    EXPECT_TRUE(until([&] { return isOpen && HttpConnectorTable::count() == 0; }));
}

TEST_F(Requests, ThatAreQuietLeaveThePlayerAlone)
{
    screen().ask("/units", {.quiet = true});
    EXPECT_FALSE(screen().isLocked());
    EXPECT_TRUE(until([] { return !Asking::heard.empty(); }));
}

TEST_F(Requests, ThatFailAskThePlayerAndHoldUpTheOthers)
{
    screen().ask("/broken");
    screen().ask("/units");
    ASSERT_TRUE(until([this] { return !notices.empty(); }));
    EXPECT_EQ(Asking::heard, "error 500; ");

    notices[0]->remove();
    EXPECT_TRUE(until([] { return Asking::heard == "error 500; success きつね; end 3; "; }));
    EXPECT_TRUE(until([] { return !screen().isLocked(); }));
}

TEST_F(Requests, TryAgainWhenTheLineBreaksOrCarriesSomethingElse)
{
    for (const char* path : {"/flaky", "/portal", "/damaged", "/other_key"}) {
        SCOPED_TRACE(path);
        Asking::heard.clear();
        screen().ask(path);
        const uint64_t start = Director::get().frame();
        ASSERT_TRUE(until([] { return !Asking::heard.empty(); }));
        EXPECT_EQ(Asking::heard, "success again; end 3; ");
        EXPECT_GE(Director::get().frame() - start, 5u * 60); // after five seconds of the game
        EXPECT_TRUE(notices.empty());
    }
}

TEST_F(Requests, DontWaitForTheEndOfAnAnswerThatIsTooLong)
{
    // A few bytes unpack into all that an answer may have. What follows them takes a minute.
    std::string body(HttpConnector::kLargestBody + (1 << 20), ' ');
    std::minstd_rand noise;
    std::generate_n(std::back_inserter(body), 1 << 20, std::ref(noise));
    Installation::setAnswers([&](const server::HttpRequest&) {
        return server::HttpResponse{
            .body = body, .compress = true, .line = {.pause = std::chrono::milliseconds(50)}};
    });
    screen().ask("/units");
    EXPECT_TRUE(until([this] { return !notices.empty(); }));
    EXPECT_EQ(Asking::heard, "error 413; ");
}

TEST_F(Requests, CanBeKeptAndSentAgainByTheScreen)
{
    screen().seesToErrors = true;
    screen().ask("/second");
    ASSERT_TRUE(until([] { return screen().kept.has_value(); }));
    EXPECT_TRUE(until([] { return !screen().isLocked(); }));
    EXPECT_TRUE(notices.empty());

    screen().kept->retry();
    EXPECT_TRUE(until([] { return Asking::heard == "error 500; success again; end 3; "; }));
    screen().kept.reset();
}

TEST_F(Requests, LeadToTheNoticeOfAMaintenance)
{
    screen().ask("/maintenance");
    screen().ask("/units");
    ASSERT_TRUE(until([] { return Elsewhere::thisInstance() != nullptr; }));
    EXPECT_EQ(HttpConnectorTable::count(), 0u);
}

TEST_F(Requests, LeadToTheFarewellOfAClosedService)
{
    GameStruct::sCurrentUserReservdword.serviceClosed = true;
    screen().ask("/maintenance");
    EXPECT_TRUE(until([] { return Closed::thisInstance() != nullptr; }));
    GameStruct::sCurrentUserReservdword = {};
}

TEST(HttpConnector, WritesJsonToTheLogOneMemberALine)
{
    static std::string written;
    written.clear();
    GX_independence_set_writer([](int, const char*, const char* text) { (written += text) += '\n'; });
    GX_independence_set_log_level(kLogTrace);
    HttpConnector::outputLogJSON(R"({"a":1,"b":["x,{\"",2],"c":{"d":null}})");
    GX_independence_set_log_level(kLogInfo);
    GX_independence_set_writer(nullptr);
    EXPECT_EQ(written, R"({
  "a":1,
  "b":["x,{\"",2],
  "c":{
    "d":null
  }
}
)");
}

TEST(HttpConnector, WritesNoEndlessLinesForBracketsThatNobodyCloses)
{
    static size_t lines;
    lines = 0;
    GX_independence_set_writer([](int, const char*, const char*) { ++lines; });
    GX_independence_set_log_level(kLogTrace);
    HttpConnector::outputLogJSON(std::string(1'000'000, '{')); // indented in full it would take minutes
    GX_independence_set_log_level(kLogInfo);
    GX_independence_set_writer(nullptr);
    EXPECT_EQ(lines, 1'000'001u);
}

} // namespace
