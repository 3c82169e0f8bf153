#include "engine/director/director.h"
#include "framework/core/crypto/JsonEnvelope.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/Notice.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "tests/game/core/Installation.h"
#include "tests/support/JavaShell.h"

#include <gtest/gtest.h>

using engine::Director;
using gorvanBase::Data::JsonEnvelope;
using gorvanBase::Net::WebRequest;

namespace {

/// A screen that writes down what it hears.
class Asking : public gorvanBase::GXScene<Asking>, public HttpJsonloaderDelegate<Asking> {
public:
    void ask(const std::string& path, const Options& options = {})
    {
        setHttpConnector(WebRequest::kPost, GameData::getInstance().toAppUrl(path), R"({"id":7})", 3,
                         options);
    }
    /// Whether a finger would reach it.
    bool isLocked() const
    {
        for (engine::Node* node : children())
            if (auto* layer = engine::as<engine::Layer>(node); layer && layer->swallowsTouches()) return true;
        return false;
    }

    std::string heard;
    bool seesToErrors = false;
    std::optional<FailedRequest> kept;

private:
    void httpSuccessCallback(const HttpConnector& connector) override
    {
        heard += "success " + connector.answer().getValue("name").asString() + "; ";
    }
    bool httpErrorCallback(const FailedRequest& failed) override
    {
        heard += "error " + std::to_string(failed.connector().status) + "; ";
        if (seesToErrors) kept = failed;
        return seesToErrors;
    }
    void httpTerminateCallback(int identifier) override
    {
        heard += "end " + std::to_string(identifier) + "; ";
    }
};

struct Elsewhere : gorvanBase::GXScene<Elsewhere> {};
const RegisteredScreen<Elsewhere> maintenance("MaintenanceScene");
const RegisteredScreen<Elsewhere> start("StartScene");
struct Closed : gorvanBase::GXScene<Closed> {};
const RegisteredScreen<Closed> closed("ServiceClosedScene");

/// The game's request layer against a real server that speaks its language.
class Requests : public testing::Test {
protected:
    Requests()
    {
        asked = 0;
        JavaShell::start();
        Installation::setAnswers(&answer);
        Notice::setPresenter([this](const Notice& notice, engine::Node*) { notices.push_back(notice); });
        Director& director = Director::get();
        director.setDraws(false);
        director.running() ? director.replaceAll(Asking::scene()) : director.push(Asking::scene());
        director.step();
    }
    ~Requests() override
    {
        notices.clear();
        HttpConnectorTable::clearConnectorAll();
        Notice::setPresenter({});
    }

    static Asking& screen() { return *Asking::thisInstance(); }

    static server::HttpResponse answer(const server::HttpRequest& request)
    {
        const gorvanBase::Data::GX159::GorvanKey key(Installation::kNetworkKey);
        const std::string body = JsonEnvelope::open(request.body, key).value_or("");
        ++asked;
        if (request.path == "/units") return {.body = JsonEnvelope::close(R"({"name": "きつね"})", key)};
        if (request.path == "/flaky" && asked % 2 == 1) return {.line = {.refuse = true}};
        if (asked % 2 == 0 && body == R"({"id":7})") return {.body = R"({"name": "again"})"};
        if (request.path == "/message") return {.status = 418, .body = R"({"message": "今は使えません"})"};
        return {.status = request.path == "/maintenance" ? 503 : 500, .body = "{}"};
    }

    /// Runs frames until the condition holds.
    template <class Condition>
    static bool until(Condition condition)
    {
        for (int frame = 0; frame < 5000; ++frame) {
            JavaShell::start().runPosted();
            Director::get().step();
            if (condition()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }

    static inline std::atomic<int> asked = 0;
    std::vector<Notice> notices;
};

TEST_F(Requests, LockTheScreenUntilTheAnswer)
{
    screen().ask("/units");
    EXPECT_TRUE(screen().isLocked());
    ASSERT_TRUE(until([] { return !screen().isLocked(); }));
    EXPECT_EQ(screen().heard, "success きつね; end 3; ");
    EXPECT_EQ(HttpConnectorTable::count(), 0u);
}

TEST_F(Requests, ThatAreQuietLeaveThePlayerAlone)
{
    screen().ask("/units", {.quiet = true});
    EXPECT_FALSE(screen().isLocked());
    EXPECT_TRUE(until([] { return !screen().heard.empty(); }));
}

TEST_F(Requests, ThatFailAskThePlayerAndHoldUpTheOthers)
{
    screen().ask("/broken");
    screen().ask("/units");
    ASSERT_TRUE(until([this] { return !notices.empty(); }));
    EXPECT_EQ(notices[0].buttons, (std::vector<std::string>{"再ログイン", "問い合わせ"}));
    EXPECT_EQ(screen().heard, "error 500; ");

    notices.clear(); // the dialog goes away with its screen, say
    EXPECT_TRUE(until([] { return screen().heard == "error 500; success きつね; end 3; "; }));
    EXPECT_TRUE(until([] { return !screen().isLocked(); }));
}

TEST_F(Requests, TryAgainWhenTheLineBreaks)
{
    screen().ask("/flaky");
    const uint64_t start = Director::get().frame();
    ASSERT_TRUE(until([] { return !screen().heard.empty(); }));
    EXPECT_EQ(screen().heard, "success again; end 3; ");
    EXPECT_GE(Director::get().frame() - start, 5u * 60); // after five seconds of the game
    EXPECT_TRUE(notices.empty());
}

TEST_F(Requests, ShowTheServersOwnWords)
{
    screen().ask("/message");
    ASSERT_TRUE(until([this] { return !notices.empty(); }));
    EXPECT_EQ(notices[0].message, "今は使えません");
}

TEST_F(Requests, CanBeKeptAndSentAgainByTheScreen)
{
    screen().seesToErrors = true;
    screen().ask("/second");
    ASSERT_TRUE(until([] { return screen().kept.has_value(); }));
    EXPECT_TRUE(until([] { return !screen().isLocked(); }));
    EXPECT_TRUE(notices.empty());

    screen().kept->retry();
    EXPECT_TRUE(until([] { return screen().heard == "error 500; success again; end 3; "; }));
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

} // namespace
