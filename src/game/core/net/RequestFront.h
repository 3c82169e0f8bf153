#pragma once

#include "game/core/net/FailedRequest.h"
#include "game/core/screen/GXSceneBaseScene.h"

#include <string>
#include <vector>

/// What a screen has to do with the server: it asks, and hears the answer. `HttpJsonloaderDelegate` is how a
/// screen gets one.
///
///     setHttpConnector(Method::kGet, GameData::getInstance().toAppUrl("/gifts"), "", kLoad);
///
///     void httpSuccessCallback(const HttpConnector& connector) override
///     {
///         if (connector.identifier == kLoad) showGifts(connector.answer());
///     }
///
/// While a request is under way the screen takes no touches and shows that it's loading. Whatever comes of
/// it, all that is undone: the screen has its answer, an error that it handles itself, or the player has been
/// asked or told, and led to another screen where there is no other way.
class RequestFront {
public:
    using Method = HttpConnector::Method;

    /// How a request differs from the usual one.
    struct Options {
        bool front = false; ///< overtakes those that wait
        bool quiet = false; ///< the player may go on meanwhile
        std::chrono::milliseconds timeOut{60'000};
    };

    RequestFront(const RequestFront&) = delete;
    RequestFront& operator=(const RequestFront&) = delete;

    /// `identifier` is the screen's number for this kind of request. An empty `json`: no body.
    void setHttpConnector(Method method, const std::string& url, const std::string& json, int identifier,
                          const Options& options);
    void setHttpConnector(Method method, const std::string& url, const std::string& json, int identifier)
    {
        setHttpConnector(method, url, json, identifier, Options());
    }

protected:
    /// All fronts of one class of screens, the newest last.
    using Family = std::vector<RequestFront*>;

    explicit RequestFront(Family& family);
    virtual ~RequestFront();

    /// The server did what it was asked. The connector is gone afterwards.
    virtual void httpSuccessCallback(const HttpConnector& connector) {}
    /// Something went wrong that no other try would mend. True when the screen sees to it itself, false for
    /// the dialog that all screens share. See `FailedRequest` for keeping the request.
    virtual bool httpErrorCallback(const FailedRequest& failed) { return false; }
    /// After a success has been handled and the request is over: the place to begin the next one.
    virtual void httpTerminateCallback(int identifier) {}

private:
    friend class FailedRequest;

    virtual gorvanBase::GXSceneBaseLayer* screen() = 0;

    /// Who hears the answer to what `asked` has asked: itself, or the newest of its family when another
    /// screen has taken its place. Null when nobody is left.
    static RequestFront* listener(const Family& family, const RequestFront* asked);

    void answered(const HttpConnectorPtr& connector);
    void succeeded(const HttpConnectorPtr& connector);
    void failed(const HttpConnectorPtr& connector);
    void lock(HttpConnector& connector);
    void sendAgain(const HttpConnectorPtr& connector, std::chrono::seconds delay = {});

    Family& family_;
    std::weak_ptr<void> loading_; // one lock for all requests under way, which hold it
};
