#pragma once

#include "game/core/net/HttpConnector.h"

#include <string>

/// Puts requests on their way.
class HttpManager {
public:
    /// Enciphers the connector's body and queues the request, in front of all others or behind them. When the
    /// answer has come, `answered` is called with it on the frame thread, unless the request was given up in
    /// the meantime.
    static void sendJsonQueue(const HttpConnectorPtr& connector, bool front,
                              std::function<void(const HttpConnectorPtr&)> answered);
    /// Sends an answered request once more, before all others, which wait for it as long as it does.
    static void sendAgain(const HttpConnectorPtr& connector, std::chrono::seconds delay = {});

    /// A request as the game's servers want it, without a body.
    static std::unique_ptr<gorvanBase::Net::WebRequest> makeRequest(const std::string& url,
                                                                    HttpConnector::Method method);
    /// The same with no more than JSON, the authority and the session, for whoever sets the rest by itself.
    static std::unique_ptr<gorvanBase::Net::WebRequest> makeBareRequest(const std::string& url,
                                                                        HttpConnector::Method method);

    /// "talvik/1.2.0 (Android; 8.0.0; X1)"
    static const std::string& getUserAgent();
};
