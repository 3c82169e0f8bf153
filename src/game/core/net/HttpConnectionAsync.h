#pragma once

#include "framework/core/net/AsyncWebRequest.h"
#include "game/core/net/HttpConnector.h"

/// Hears on the worker how the requests go, fills in their answers and sends them home to the frame thread.
class HttpConnectionAsync : public gorvanBase::Net::AsyncWebRequestDelegate {
public:
    static HttpConnectionAsync& sharedInstance();

    void recieveWebRequestEvent(gorvanBase::Net::WebRequestEvent event, gorvanBase::Net::WebRequest& request,
                                std::string_view piece) override;

private:
    static void finish(HttpConnector& connector, HttpResult result);
};
