#pragma once

#include "engine/director/director.h"
#include "framework/core/crypto/JsonEnvelope.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/Notice.h"
#include "game/core/settings/GameData.h"
#include "tests/support/Installation.h"
#include "tests/support/JavaShell.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <thread>

/// A screen that writes down what it hears.
class Asking : public gorvanBase::GXScene<Asking>, public HttpJsonloaderDelegate<Asking> {
public:
    void ask(const std::string& path, const Options& options = {})
    {
        setHttpConnector(gorvanBase::Net::WebRequest::kPost, GameData::getInstance().toAppUrl(path),
                         R"({"id":7})", 3, options);
    }
    /// Whether a finger would reach it.
    bool isLocked() const
    {
        for (engine::Node* node : children())
            if (auto* layer = engine::as<engine::Layer>(node); layer && layer->swallowsTouches()) return true;
        return false;
    }

    static inline std::string heard; ///< by all screens of the class
    std::function<void()> succeeded; ///< what it does then
    bool seesToErrors = false;
    std::optional<FailedRequest> kept;

private:
    void httpSuccessCallback(const HttpConnector& connector) override
    {
        heard += "success " + connector.answer().getValue("name").asString() + "; ";
        if (succeeded) succeeded();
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

/// Stands for a dialog: it lies over a screen and goes away with it.
struct ShownNotice : engine::Node {
    Notice notice;

    void answer(int result)
    {
        remove();
        notice.answered(result);
    }
};

/// The game's request layer against a real server that speaks its language.
class Requests : public testing::Test {
protected:
    Requests()
    {
        asked = 0;
        Asking::heard.clear();
        JavaShell::start();
        Installation::setAnswers(&answer);
        Notice::setPresenter([this](const Notice& notice, engine::Node* screen) {
            const auto shown = engine::make<ShownNotice>();
            shown->notice = notice;
            screen->addChild(shown);
            notices.emplace_back(shown);
        });
        engine::Director& director = engine::Director::get();
        director.setDraws(false);
        director.running() ? director.replaceAll(Asking::scene()) : director.push(Asking::scene());
        director.step();
    }
    ~Requests() override
    {
        engine::Director::get().replaceAll(engine::Scene::create());
        engine::Director::get().step();
        HttpConnectorTable::clearConnectorAll();
        Notice::setPresenter({});
    }

    static Asking& screen() { return *Asking::thisInstance(); }

    static server::HttpResponse answer(const server::HttpRequest& request)
    {
        const gorvanBase::Data::GX159::GorvanKey key(Installation::kNetworkKey);
        const std::string body = gorvanBase::Data::JsonEnvelope::open(request.body, key).value_or("");
        ++asked;
        if (request.path == "/units")
            return {.body = gorvanBase::Data::JsonEnvelope::close(R"({"name": "きつね"})", key)};
        if (request.path == "/slow") {
            while (holds)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            return {.body = R"({"name": "slow"})"};
        }
        if (asked % 2 == 1 && request.path == "/flaky") return {.line = {.refuse = true}};
        if (asked % 2 == 1 && request.path == "/portal") return {.body = "<html>Welcome to our café!</html>"};
        if (asked % 2 == 1 && request.path == "/damaged") return {.body = R"({"data": "?", "encoded": 1})"};
        if (asked % 2 == 1 && request.path == "/other_key")
            return {.body = gorvanBase::Data::JsonEnvelope::close(
                        "{}", gorvanBase::Data::GX159::GorvanKey("another00123456789abcdef"))};
        if (asked % 2 == 0 && body == R"({"id":7})") return {.body = R"({"name": "again"})"};
        return {.status = request.path == "/maintenance" ? 503 : 500, .body = "{}"};
    }

    /// Runs frames until the condition holds.
    template <class Condition>
    static bool until(Condition condition)
    {
        for (int frame = 0; frame < 5000; ++frame) {
            engine::Director::get().step();
            if (condition()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }

    static inline std::atomic<int> asked = 0;
    static inline std::atomic<bool> holds = false; ///< the answer to "/slow"
    std::vector<engine::Weak<ShownNotice>> notices;
};
