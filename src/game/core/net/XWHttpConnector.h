#pragma once

#include "framework/core/net/AsyncWebRequest.h"

#include <functional>
#include <memory>
#include <string>

/// What a server answered, with whatever status.
struct XWHttpResponse {
    int statusCode = -1;
    gorvanBase::Net::WebHeaderCollection responseHeader;
    std::string body; ///< as it was received
    int tag = 0;
};

/// Why there is no answer.
struct XWHttpError {
    enum HTTP_ERROR { kSocket = 1, kStatus = 2, kTimeout = 3, kUnknown = 4 };

    HTTP_ERROR type = kUnknown;
    std::string message;
    int tag = 0;
    int statusCode = -1;
};

/// A request that no screen makes: for the list of containers and the containers themselves. It isn't tried
/// again. What is queued behind it waits until it has ended.
///
///     auto connector = XWHttpConnector::create(url);
///     connector->setAsyncCallback([](XWHttpResponse& response) { … });
///     connector->connect();
///
/// It lives until its callback has run, whoever else holds it. The callbacks run on the frame thread.
class XWHttpConnector : public gorvanBase::Net::AsyncWebRequestDelegate,
                        public std::enable_shared_from_this<XWHttpConnector> {
public:
    using Method = gorvanBase::Net::WebRequest::tagMETHOD;

    static std::shared_ptr<XWHttpConnector> create(std::string url,
                                                   Method method = gorvanBase::Net::WebRequest::kGet);

    void setRequestBody(std::string body) { body_ = std::move(body); }
    /// An answer that grows beyond it is a failure.
    void setLongestBody(size_t length) { longestBody_ = length; }
    /// The owner's number for the request; it comes back with the answer.
    void setTag(int tag) { tag_ = tag; }
    int getTag() const { return tag_; }

    /// May take the response's parts.
    void setAsyncCallback(std::function<void(XWHttpResponse&)> answered) { answered_ = std::move(answered); }
    /// Without it a failure goes unheard.
    void setAsyncErrorCallback(std::function<void(const XWHttpError&)> failed)
    {
        failed_ = std::move(failed);
    }

    /// Queues the request behind all others. Not again before a callback has run.
    void connect();
    /// The same with a request that the owner has made up, which is sent as it is.
    void connect(std::unique_ptr<gorvanBase::Net::WebRequest> request);

private:
    explicit XWHttpConnector(std::string url, Method method) : url_(std::move(url)), method_(method) {}

    void recieveWebRequestEvent(gorvanBase::Net::WebRequestEvent event, gorvanBase::Net::WebRequest& request,
                                std::string_view piece) override;

    std::string url_;
    Method method_;
    std::string body_;
    size_t longestBody_ = gorvanBase::Net::WebRequest::kLongestBody;
    int tag_ = 0;
    std::function<void(XWHttpResponse&)> answered_;
    std::function<void(const XWHttpError&)> failed_;

    // The worker's, while the request is under way.
    std::shared_ptr<XWHttpConnector> self_;
    std::string received_;
};
