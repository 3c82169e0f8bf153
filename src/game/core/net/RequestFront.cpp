#include "game/core/net/RequestFront.h"

#include "game/core/net/ErrorNotice.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/net/HttpManager.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/settings/GameData.h"

using gorvanBase::GXSceneBaseLayer;
using gorvanBase::GXSceneBaseScene;

namespace {

/// For answers that end everything: no other request matters any more.
void leaveFor(Redirect screen)
{
    HttpConnectorTable::clearConnectorAll();
    RedirectScene::go(screen);
}

/// The game has ended for everybody, or for this player.
bool isServiceClosed()
{
    return GameData::getInstance().GetServiceClosed() || GameStruct::sCurrentUserReservdword.serviceClosed;
}

} // namespace

RequestFront::RequestFront(Family& family) : family_(family)
{
    family_.push_back(this);
}

RequestFront::~RequestFront()
{
    std::erase(family_, this);
}

void RequestFront::setHttpConnector(Method method, const std::string& url, const std::string& json,
                                    int identifier, const Options& options)
{
    auto connector = std::make_shared<HttpConnector>();
    connector->method = method;
    connector->url = url;
    connector->requestJson = json;
    connector->identifier = identifier;
    connector->timeOut = options.timeOut;
    connector->quiet = options.quiet;
    lock(*connector);

    HttpManager::sendJsonQueue(
        connector, options.front, [this, &family = family_](const HttpConnectorPtr& connector) {
            RequestFront* front = listener(family, this);
            front ? front->answered(connector) : HttpConnectorTable::removeConnector(*connector);
        });
}

RequestFront* RequestFront::listener(const Family& family, const RequestFront* asked)
{
    RequestFront* newest = nullptr;
    for (RequestFront* front : family) {
        if (!front->screen()->isOnStack()) continue;
        newest = front;
        if (front == asked) break;
    }
    return newest;
}

void RequestFront::lock(HttpConnector& connector)
{
    if (connector.quiet || connector.loading_) return;
    connector.loading_ = loading_.lock();
    if (!connector.loading_) loading_ = connector.loading_ = lockForLoading(screen());
}

void RequestFront::sendAgain(const HttpConnectorPtr& connector, std::chrono::seconds delay)
{
    lock(*connector);
    HttpManager::sendAgain(connector, delay);
}

void RequestFront::answered(const HttpConnectorPtr& connector)
{
    switch (connector->result) {
    case HttpResult::Success: return succeeded(connector);
    case HttpResult::Maintenance:
        return leaveFor(isServiceClosed() ? Redirect::ServiceClosed : Redirect::Maintenance);
    case HttpResult::Forbidden: return leaveFor(Redirect::Forbidden);
    case HttpResult::Upgrade: return leaveFor(Redirect::Upgrade);
    default: break;
    }
    if (connector->isAutoRetryError() && connector->retryCount < HttpConnector::kAutoRetries) {
        ++connector->retryCount;
        return sendAgain(connector, connector->getAutoRetryDelay());
    }
    failed(connector);
}

void RequestFront::succeeded(const HttpConnectorPtr& connector)
{
    // Held to the end, so that a request which the screen makes now goes on with the same lock.
    const LoadingLock loading = std::move(connector->loading_);
    HttpConnectorTable::removeConnector(*connector);
    httpSuccessCallback(*connector);
    httpTerminateCallback(connector->identifier);
}

void RequestFront::failed(const HttpConnectorPtr& connector)
{
    connector->loading_ = nullptr; // the player is asked now
    const FailedRequest failed(*this, connector);
    if (httpErrorCallback(failed)) return;

    // A covered screen has its say over the one that the player sees.
    GXSceneBaseLayer* seen = GXSceneBaseScene::topLayer();
    showErrorNotice(failed, seen ? seen : screen());
}
