#include "engine/director/director.h"
#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/io/Directory.h"
#include "game/core/net/HttpConnectionPaymentAsync.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/net/HttpDataLogger.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"
#include "tests/support/Installation.h"
#include "tests/support/JavaShell.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <thread>

using gorvanBase::Data::JsonEnvelope;
using gorvanBase::Net::WebRequest;

namespace {

/// Requests beside those of the screens, with the real server of the tests.
class SideRequests : public testing::Test {
protected:
    SideRequests()
    {
        JavaShell::start();
        gorvanBase::IO::Directory::initialize(folder_ / "files");
        engine::Director::get().setDraws(false);
    }
    ~SideRequests() override
    {
        Installation::setAnswers(
            [](const server::HttpRequest&) { return server::HttpResponse{.status = 404}; });
        TutorialDatabase::getInstance()->isTuteePlayer = false;
    }

    template <class Condition>
    static bool until(Condition condition, int frames = 3'000)
    {
        for (int frame = 0; frame < frames && !condition(); ++frame) {
            engine::Director::get().step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }

    TemporaryFolder folder_;
};

} // namespace

TEST_F(SideRequests, APurchaseHasOneReplyWhateverHappens)
{
    const std::string closed = JsonEnvelope::close(R"({"ok":1})", *GorvanKeyKemo::getNetworkKey());
    const std::string tooLong(HttpConnectionPaymentAsync::kLongestAnswer + 1, ' ');
    const struct {
        const char* name;
        server::HttpResponse answer;
        const char* text;
        bool success;
    } cases[] = {
        {"enciphered", {.body = closed}, R"({"ok":1})", true},
        {"plain", {.body = R"({"errors":{"code":1}})"}, R"({"errors":{"code":1}})", true},
        {"null", {.body = R"({"data":null})"}, "null", true},
        {"false as a text", {.body = R"({"data":"false"})"}, "false", true},
        {"nothing", {}, "", true},
        {"a blank", {.body = " \n"}, "", true},
        {"server error", {.status = 500}, "{ error: code=500}", false},
        {"no JSON", {.body = "<html>"}, "{ error: code=-3}", false},
        {"too long", {.body = tooLong}, "{ error: code=-3}", false},
        {"broken line", {.line = {.refuse = true}}, "{ error: code=-1}", false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.name);
        Installation::setAnswers([&](const server::HttpRequest&) { return one.answer; });
        int replies = 0;
        HttpConnectionPaymentAsync::connect(7, WebRequest::kPost,
                                            GameData::getInstance().toAppUrl("/payments"), "{}",
                                            [&](int id, const std::string& text, bool success) {
                                                ++replies;
                                                EXPECT_EQ(id, 7);
                                                EXPECT_EQ(text, one.text);
                                                EXPECT_EQ(success, one.success);
                                            });
        EXPECT_TRUE(until([&] { return replies == 1; }));
    }
}

TEST_F(SideRequests, APurchaseIsSentAsItIsGiven)
{
    for (const auto& [method, body] : {std::pair(WebRequest::kPost, ""), std::pair(WebRequest::kPut, "{}")}) {
        server::HttpRequest sent;
        Installation::setAnswers([&](const server::HttpRequest& request) {
            sent = request;
            return server::HttpResponse{};
        });
        bool replied = false;
        HttpConnectionPaymentAsync::connect(7, method, GameData::getInstance().toAppUrl("/payments"), body,
                                            [&](int, const std::string&, bool) { replied = true; });
        ASSERT_TRUE(until([&] { return replied; }));
        EXPECT_EQ(sent.body, body);
        EXPECT_EQ(sent.header("Accept-Encoding"), "");
        EXPECT_NE(sent.header("User-Agent"), "");
    }
}

TEST_F(SideRequests, ALogIsSentFourTimesAtMost)
{
    std::atomic<int> asked = 0;
    std::string record;
    Installation::setAnswers([&](const server::HttpRequest& request) {
        record = JsonEnvelope::open(request.body, *GorvanKeyKemo::getNetworkKey()).value_or("");
        ++asked;
        return server::HttpResponse{.line = {.refuse = true}};
    });
    HttpDataLogger::tutorial(50); // nobody learns
    TutorialDatabase::getInstance()->isTuteePlayer = true;
    HttpDataLogger::tutorial(50); // nobody is logged in
    PersonalDatabase::getInstance()->setSession("session");
    HttpDataLogger::tutorial(50);
    EXPECT_TRUE(until([&] { return asked == 4; }));
    EXPECT_FALSE(until([&] { return asked > 4; }, 200));
    EXPECT_EQ(record, R"({"log":{"message":{"progress":50},"type":"tutorial"}})");
}

TEST_F(SideRequests, ThatAreGivenUpBehindAnotherSayThatTheyFailed)
{
    std::string heard;
    const HttpExecution::Pause pause =
        HttpExecution::threadPauseImmediate(); // a request before it has failed
    HttpConnectionPaymentAsync::connect(
        7, WebRequest::kPost, GameData::getInstance().toAppUrl("/payments"), "{}",
        [&](int, const std::string& text, bool success) { heard += success ? "paid" : text; });
    const auto list = XWHttpConnector::create(GameData::getInstance().toAppUrl("/list"));
    list->setAsyncErrorCallback([&](const XWHttpError& error) { heard += error.message; });
    list->connect();

    HttpConnectorTable::clearConnectorAll();
    EXPECT_TRUE(until([&] { return heard == "{ error: code=-1}Request failed, socket error"; }));
}
