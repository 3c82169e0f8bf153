#include "game/core/net/HttpConnectionAsync.h"

#include "engine/base/immortal.h"
#include "engine/director/director.h"
#include "framework/core/log/Log.h"
#include "game/core/net/HttpConnectorTable.h"

using gorvanBase::Net::WebRequest;
using gorvanBase::Net::WebRequestEvent;

namespace {

constexpr int kTooLargeStatus = 413;

void log(const HttpConnector& connector)
{
    const char* tag = "HTTP_RECV";
    GX_independence_log(kLogTrace, tag, "----------------------------------------");
    GX_independence_log(kLogTrace, tag, "RequestURL:%s", connector.url.c_str());
    GX_independence_log(kLogTrace, tag, "HTTP_STATUS:%d", connector.status);
}

} // namespace

HttpConnectionAsync& HttpConnectionAsync::sharedInstance()
{
    static HttpConnectionAsync& instance = engine::immortal<HttpConnectionAsync>();
    return instance;
}

void HttpConnectionAsync::recieveWebRequestEvent(WebRequestEvent event, WebRequest& request,
                                                 std::string_view piece)
{
    const HttpConnectorPtr connector = HttpConnectorTable::findConnector(request.getObjectIdentifier());
    if (!connector) return request.abort(); // given up meanwhile

    switch (event) {
    case WebRequestEvent::Started: break;
    case WebRequestEvent::Headers: connector->status = request.getResponseCode(); break;
    case WebRequestEvent::Body: connector->body.append(piece.data(), piece.size()); break;
    case WebRequestEvent::Done: finish(*connector, resultOfStatus(connector->status)); break;
    case WebRequestEvent::Failed: finish(*connector, HttpResult::Disconnected); break;
    case WebRequestEvent::TooLong:
        connector->status = kTooLargeStatus;
        finish(*connector, HttpResult::TooLarge);
        break;
    }
}

void HttpConnectionAsync::finish(HttpConnector& connector, HttpResult result)
{
    connector.result = result;
    connector.readBody();
    log(connector);
    // No later request may run before the frame thread has decided what becomes of this one.
    if (!connector.isSuccess()) connector.pause_ = HttpExecution::threadPauseImmediate();

    engine::Director::get().post([id = connector.id_] {
        if (HttpConnectorPtr answered = HttpConnectorTable::findConnector(id)) answered->answered_(answered);
    });
}
