#include "game/core/net/HttpManager.h"

#include "framework/core/codec/Utf8.h"
#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/io/AssetManager.h"
#include "framework/core/log/Log.h"
#include "framework/platform/GXAppPlatform.h"
#include "game/core/net/HttpConnectionAsync.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"

using gorvanBase::Data::JsonEnvelope;
using gorvanBase::Net::WebRequest;
using gorvanBase::Threading::Artillery;

namespace {

/// Longer ones are cut: the server keeps no more.
constexpr size_t kLongestUserAgent = 127;

std::string makeUserAgent()
{
    const gorvanBase::GXAppPlatform& platform = gorvanBase::GXAppPlatform::instance();
    const std::string version = platform.versionName.empty() ? "0.0.0" : platform.versionName;
    const std::string agent =
        "talvik/" + version + " (Android; " + platform.osVersion + "; " + platform.modelName + ")";
    return std::string(gorvanBase::m17n::firstBytes(agent, kLongestUserAgent));
}

/// Installed with the game, never downloaded: who could change it could be every server.
std::string readAuthorities()
{
    gorvanBase::IO::AssetManager* assets = gorvanBase::IO::AssetManager::instance();
    gorvanBase::IO::StreamPtr file = assets ? assets->open("cacert.pem") : nullptr;
    std::string pem;
    if (!file || !readToEnd(*file, pem))
        GX_independence_log(kLogError, "HttpManager", "there is no cacert.pem");
    return pem;
}

void queue(const HttpConnector& connector, int64_t id, Artillery::tagMETHOD place)
{
    auto request = HttpManager::makeRequest(connector.url, connector.method);
    request->setTimeout(connector.timeOut);
    request->setLongestBody(HttpConnector::kLargestBody);
    if (!connector.requestJson.empty())
        request->setRequestBody(JsonEnvelope::close(connector.requestJson, *GorvanKeyKemo::getNetworkKey()));
    request->setObjectIdentifier(id);
    HttpConnectionAsync::sharedInstance().bindToWorker(std::move(request), place);
}

} // namespace

void HttpManager::sendJsonQueue(const HttpConnectorPtr& connector, bool front,
                                std::function<void(const HttpConnectorPtr&)> answered)
{
    connector->answered_ = std::move(answered);
    const int64_t id = HttpConnectorTable::insertConnector(connector);
    GX_independence_log(kLogTrace, "HTTP_SEND", "----------------------------------------");
    GX_independence_log(kLogTrace, "HTTP_SEND", "RequestURL:%s", connector->url.c_str());
    queue(*connector, id, front ? Artillery::kFront : Artillery::kBack);
}

void HttpManager::sendAgain(const HttpConnectorPtr& connector, std::chrono::seconds delay)
{
    HttpExecution::Pause pause = connector->pause_; // until the request stands in front
    connector->reset();
    queue(*connector, connector->id_, Artillery::kFront);
    if (delay.count() == 0) return;
    // The request holds up the others by itself: when it's given up, they needn't wait.
    connector->pause_ = std::move(pause);
    HttpExecution::threadContinueDelay(std::shared_ptr<HttpExecution::Pause>(connector, &connector->pause_),
                                       delay);
}

std::unique_ptr<WebRequest> HttpManager::makeRequest(const std::string& url, HttpConnector::Method method)
{
    auto request = makeBareRequest(url, method);
    request->setRequestHeader("Connection", "close");
    request->setRequestHeader("USER-AGENT", getUserAgent());
    request->enableHttpDeflate(true);
    return request;
}

std::unique_ptr<WebRequest> HttpManager::makeBareRequest(const std::string& url, HttpConnector::Method method)
{
    static const std::string authorities = readAuthorities();

    auto request = std::make_unique<WebRequest>(url, method);
    request->setRequestHeader("Content-Type", "application/json");
    request->setRequestHeader("Accept", "application/json");
    // The game's own servers have certificates of the game's own authority.
    if (GameData::getInstance().isOwnUrl(url)) request->setAuthorities(authorities);
    // Whoever knows the session is the player: it never travels to the content host, or in the clear.
    if (GameData::getInstance().isAppUrl(url))
        if (const std::string& session = PersonalDatabase::getInstance()->getSession(); !session.empty())
            request->setRequestHeader("X-SESSION", session);
    return request;
}

const std::string& HttpManager::getUserAgent()
{
    static const std::string agent = makeUserAgent();
    return agent;
}
