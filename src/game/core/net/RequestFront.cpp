#include "game/core/net/RequestFront.h"

#include "game/core/net/ErrorNotice.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/net/HttpManager.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/settings/GameData.h"
#include "game/core/util/UtilFunc.h"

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

void RequestFront::ask(Method method, std::string_view path, const Answered& answered, const Options& options)
{
    ask(method, path, Body(), answered, options);
}

void RequestFront::ask(Method method, std::string_view path, const Body& body, const Answered& answered,
                       const Options& options)
{
    Body sent = body;
    // The server knows another try by it, and does nothing twice.
    if (method != Method::kGet) sent.try_emplace("request_key", UtilFunc::getGuid());
    const std::string json = sent.empty() ? "" : gorvanApp::util::CXJsonValue(sent).serialize().value_or("");
    const HttpConnectorPtr connector =
        makeConnector(method, GameData::getInstance().toAppUrl(path), json, options);
    connector->needsAnswer = answered.takesArguments() && !options.mayBeEmpty;
    send(connector, options.front,
         [answered, refused = options.refused](RequestFront& front, const HttpConnector& connector) {
             const std::optional<Refusal> refusal = Refusal::in(connector.answer());
             if (!refusal) return answered(front, connector.answer());
             refused ? refused(front, *refusal) : front.httpRefusedCallback(*refusal);
         });
}

void RequestFront::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(seenScreen());
}

void RequestFront::setHttpConnector(Method method, const std::string& url, const std::string& json,
                                    int identifier, const Options& options)
{
    const HttpConnectorPtr connector = makeConnector(method, url, json, options);
    connector->identifier = identifier;
    send(connector, options.front, [](RequestFront& front, const HttpConnector& connector) {
        front.httpSuccessCallback(connector);
        front.httpTerminateCallback(connector.identifier);
    });
}

HttpConnectorPtr RequestFront::makeConnector(Method method, const std::string& url, const std::string& json,
                                             const Options& options)
{
    auto connector = std::make_shared<HttpConnector>();
    connector->method = method;
    connector->url = url;
    connector->requestJson = json;
    connector->timeOut = options.timeOut;
    connector->quiet = options.quiet;
    return connector;
}

void RequestFront::send(const HttpConnectorPtr& connector, bool front, const Success& success)
{
    lock(*connector);
    const std::type_index ofClass = typeid(*this);
    HttpManager::sendJsonQueue(
        connector, front, [this, &family = family_, ofClass, success](const HttpConnectorPtr& connector) {
            if (RequestFront* hears = listener(family, this, ofClass))
                return hears->answered(connector, success);
            // What the player has changed shall reach the server though the screen has gone.
            if (connector->method != Method::kGet && connector->countAutoRetry())
                return HttpManager::sendAgain(connector, connector->getAutoRetryDelay());
            HttpConnectorTable::removeConnector(*connector);
        });
}

GXSceneBaseLayer* RequestFront::seenScreen()
{
    GXSceneBaseLayer* seen = GXSceneBaseScene::topLayer();
    return seen ? seen : screen();
}

RequestFront* RequestFront::listener(const Family& family, const RequestFront* asked, std::type_index ofClass)
{
    RequestFront* newest = nullptr;
    for (RequestFront* front : family) {
        if (ofClass != typeid(*front) || !front->screen()->isOnStack()) continue;
        newest = front;
        if (front == asked) break;
    }
    return newest;
}

void RequestFront::lock(HttpConnector& connector)
{
    if (!connector.quiet) connector.loading_ = lockForLoading(screen());
}

void RequestFront::sendAgain(const HttpConnectorPtr& connector, std::chrono::seconds delay)
{
    lock(*connector);
    HttpManager::sendAgain(connector, delay);
}

void RequestFront::answered(const HttpConnectorPtr& connector, const Success& success)
{
    switch (connector->result) {
    case HttpResult::Success:
        if (connector->answer() || !connector->needsAnswer) return succeeded(connector, success);
        connector->result = HttpResult::OtherStatus;
        return failed(connector);
    case HttpResult::Maintenance:
        return leaveFor(isServiceClosed() ? Redirect::ServiceClosed : Redirect::Maintenance);
    case HttpResult::Forbidden: return leaveFor(Redirect::Forbidden);
    case HttpResult::Upgrade: return leaveFor(Redirect::Upgrade);
    default: break;
    }
    if (connector->countAutoRetry()) return sendAgain(connector, connector->getAutoRetryDelay());
    failed(connector);
}

void RequestFront::succeeded(const HttpConnectorPtr& connector, const Success& success)
{
    // Held to the end, so that a request which the screen makes now goes on with the same look.
    const LoadingLock loading = std::move(connector->loading_);
    HttpConnectorTable::removeConnector(*connector);
    success(*this, *connector);
}

void RequestFront::failed(const HttpConnectorPtr& connector)
{
    connector->loading_ = nullptr; // the player is asked now
    const FailedRequest failed(*this, connector);
    if (!httpErrorCallback(failed)) showErrorNotice(failed, seenScreen());
}
