/*
 * Runs one web request on the worker and hands its outcome to the frame thread. connect() prepares
 * the request and makes the object hold itself. The worker then appends each piece to received_
 * until an ending event comes, and the posted callback takes over that hold and calls answered_ or
 * failed_.
 */
#include "game/core/net/XWHttpConnector.h"

#include "engine/director/director.h"
#include "game/core/net/HttpManager.h"

using engine::Director;
using gorvanBase::Net::WebRequest;
using gorvanBase::Net::WebRequestEvent;

namespace {

/// Containers are large.
constexpr size_t kPiece = 512 * 1024;
/// The game server reads no empty body.
constexpr const char* kEmptyBody = R"({"_dummy":"1"})";

} // namespace

std::shared_ptr<XWHttpConnector> XWHttpConnector::create(std::string url, Method method)
{
    return std::shared_ptr<XWHttpConnector>(new XWHttpConnector(std::move(url), method));
}

void XWHttpConnector::connect()
{
    auto request = HttpManager::makeRequest(url_, method_);
    if (method_ == WebRequest::kPost) request->setRequestBody(body_.empty() ? kEmptyBody : body_);
    request->setBufferSize(kPiece);
    connect(std::move(request));
}

void XWHttpConnector::connect(std::unique_ptr<WebRequest> request)
{
    received_.clear();
    request->setLongestBody(longestBody_);
    // Set before the worker can deliver an event. Without it the object could be destroyed while
    // the request runs, once its owner lets go.
    self_ = shared_from_this();
    bindToWorker(std::move(request));
}

void XWHttpConnector::recieveWebRequestEvent(WebRequestEvent event, WebRequest& request,
                                             std::string_view piece)
{
    received_ += piece;
    const bool isWhole = event == WebRequestEvent::Done, isTooLong = event == WebRequestEvent::TooLong;
    // The piece is appended for each event, the ending one too; an event other than these three
    // leaves the request under way.
    if (!isWhole && !isTooLong && event != WebRequestEvent::Failed) return;

    // The connector is the frame thread's again, which also ends it.
    if (isWhole) {
        // The lambda owns copies of status and headers, as the request stays with the worker. It
        // is mutable so that the callback can move the body out.
        Director::get().post(
            [self = std::move(self_),
             response = XWHttpResponse{request.getResponseCode(), request.getResponseHeaders(),
                                       std::move(received_), tag_}]() mutable {
                if (self->answered_) self->answered_(response);
            });
    } else {
        Director::get().post([self = std::move(self_), isTooLong] {
            if (!self->failed_) return;
            self->failed_(
                isTooLong ? XWHttpError{XWHttpError::kUnknown, "Request failed, unknown error", self->tag_}
                          : XWHttpError{XWHttpError::kSocket, "Request failed, socket error", self->tag_});
        });
    }
}
