#pragma once

#include "server/GameServer.h"

#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/io/File.h"
#include "framework/core/net/WebRequest.h"
#include "framework/core/time/Clock.h"
#include "framework/core/util/GX_UUID.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace server {

using gorvanBase::Data::GX_UUID;
using gorvanBase::Data::JsonEnvelope;
using gorvanBase::Data::GX159::GorvanKey;
using gorvanBase::Data::yajlJson::Parser;
using gorvanBase::Net::WebRequest;
namespace Clock = gorvanBase::Clock;
namespace File = gorvanBase::IO::File;

/// What came back, opened as the game opens it.
struct Reply {
    int status = 0; ///< 0: the connection broke
    std::string text;
    Parser json;

    ValueMediator operator[](const char* path) const { return json.getRoot().getValue(path); }
};

/// Speaks as the game does.
class Client {
public:
    explicit Client(const GameServer& server)
    {
        const auto assets = server.assets();
        authorities_ = assets.at("cacert.pem");
        Parser deployment;
        deployment.parse(assets.at("deployment.json"));
        const ValueMediator environment = deployment.getRoot().getValue("environments").getValue(0);
        app_ = "https://" + environment.getValue("app").asString();
        key = deployment.getRoot().getValue("keys/network").asString();
        contentAddress = "http://" + environment.getValue("cdn").asString();
    }

    Reply get(const std::string& path) { return ask(WebRequest::kGet, path); }
    Reply put(const std::string& path) { return ask(WebRequest::kPut, path); }
    Reply post(const std::string& path, const Object& body) { return ask(WebRequest::kPost, path, body); }

    /// A test may name its request key: what is sent is an identifier, as from the game.
    Reply ask(WebRequest::tagMETHOD method, const std::string& path, Object body = {})
    {
        if (const auto named = body.find("request_key");
            named != body.end() && !named->second.getString().empty())
            named->second = GX_UUID::makeGuid(named->second.getString());
        WebRequest request(path.starts_with('/') ? app_ + path : path, method);
        request.setAuthorities(authorities_);
        request.enableHttpDeflate(true);
        request.setRequestHeader("USER-AGENT", "talvik/1.2.0 (Android; 9; Desktop)");
        if (!session.empty()) request.setRequestHeader("X-SESSION", session);
        if (!body.empty())
            request.setRequestBody(JsonEnvelope::close(*Json(body).serialize(), GorvanKey(key)));
        const std::optional<std::string> answer = request.getResponse();
        Reply reply;
        if (!answer) return reply;
        reply.status = request.getResponseCode();
        reply.text = JsonEnvelope::open(*answer, GorvanKey(key)).value_or(*answer);
        reply.json.parse(reply.text);
        return reply;
    }

    /// The status of a request whose body is sent as it is.
    int sendRaw(const std::string& path, const std::string& body)
    {
        WebRequest request(app_ + path, WebRequest::kPost);
        request.setAuthorities(authorities_);
        request.setRequestHeader("X-SESSION", session);
        request.setRequestBody(body);
        request.getResponse();
        return request.getResponseCode();
    }

    void logIn(const std::string& installation)
    {
        post("/users/register", {{"uuid", installation}});
        const Reply reply = post("/users/sessions", {{"uuid", installation}});
        EXPECT_EQ(reply.status, 200);
        session = reply["session_id"].asString();
        key = reply["gx159_key"].asString();
    }

    /// The id of the player's first unit with this number; 0 without one.
    int64_t unitOf(int64_t number)
    {
        const Reply owned = get("/user_cards");
        for (const ValueMediator unit : owned["user_cards"])
            if (unit.getValue("number").asInteger() == number)
                return unit.getValue("user_card_id").asInteger();
        return 0;
    }

    std::string session;
    std::string key;
    std::string contentAddress;

private:
    std::string app_;
    std::string authorities_;
};

/// A server over the sample game's own tables.
class GameServerTest : public testing::Test {
protected:
    GameServerTest()
    {
        setNow("2026-01-10T12:00:00");
        std::filesystem::create_directories(folder / "download/ui");
        File::write(folder / "download/ui/ui_1.nty", "container");
        File::write(folder / "download/containers.json",
                    R"({"resources": [{"type": "ui", "name": "ui_1.nty", "size": 9, "crc32": 1}]})");
        start();
        server->api().setNewcomer("ready");
    }
    ~GameServerTest() override { Clock::setOffset(0); }

    static void setNow(const char* text)
    {
        tm fields = {};
        strptime(text, "%Y-%m-%dT%H:%M:%S", &fields);
        Clock::setOffset(0);
        Clock::setOffset((timegm(&fields) - 9 * 60 * 60) * 1000 - Clock::milliseconds());
    }

    /// A second start ends the first server.
    void start()
    {
        server.reset();
        server.emplace(GameServer::Places{.store = folder / "server.db",
                                          .tables = tables,
                                          .installed = "content/data/installed",
                                          .download = folder / "download"});
    }

    /// The next start after the store's file was cut to half.
    void startDamaged()
    {
        server.reset();
        const std::string store = folder / "server.db";
        std::filesystem::resize_file(store, std::filesystem::file_size(store) / 2);
        start();
    }

    /// From the next start on, this table reads so.
    void replaceTable(const std::string& name, const std::string& json)
    {
        if (tables == kTables) {
            tables = folder / "tables";
            std::filesystem::copy(kTables, tables, std::filesystem::copy_options::recursive);
        }
        File::write(tables + "/" + name + ".json", json);
    }

    /// A player script's "give ..." or "set ...".
    void command(const std::string& line) { EXPECT_EQ(server->api().run(line), "") << line; }

    static constexpr char kTables[] = "content/data";
    static constexpr char kInstallation[] = "0123456789abcdef0123456789abcdef";

    TemporaryFolder folder;
    std::string tables = kTables;
    std::optional<GameServer> server;
};

} // namespace server
