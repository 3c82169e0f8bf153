#pragma once

#include "framework/core/json/CXJsonValue.h"
#include "game/core/net/FailedRequest.h"
#include "game/core/net/Refusal.h"
#include "game/core/net/ScreenCall.h"
#include "game/core/screen/GXSceneBaseScene.h"

#include <string>
#include <typeindex>
#include <vector>

/// What a screen has to do with the server: it asks, and hears the answer. `HttpJsonloaderDelegate` is how a
/// screen gets one.
///
///     ask(Method::kGet, "/gifts", &PresentScene::showGifts);      // void showGifts(JSON::Value answer)
///     ask(Method::kPut, "/gifts/receive", {{"id", id}}, &PresentScene::didReceive);
///
/// While a request is under way the screen takes no touches and shows that it's loading. Whatever comes of
/// it, all that is undone: the screen has its answer, an error that it handles itself, or the player has been
/// asked or told, and led to another screen where there is no other way.
class RequestFront {
public:
    using Method = HttpConnector::Method;

    using Body = gorvanApp::util::CXJsonValue::Object;
    /// The answer's values are gone after the call.
    using Answered = ScreenCall<JSON::Value>;

    /// How a request differs from the usual one.
    struct Options {
        bool front = false; ///< overtakes those that wait
        bool quiet = false; ///< the player may go on meanwhile
        std::chrono::milliseconds timeOut{60'000};

        // For `ask`.
        bool mayBeEmpty = false;            ///< an empty answer has a meaning
        ScreenCall<const Refusal&> refused; ///< in the place of `httpRefusedCallback`
    };

    RequestFront(const RequestFront&) = delete;
    RequestFront& operator=(const RequestFront&) = delete;

    /// What others put their dialogs and pages over.
    virtual gorvanBase::GXSceneBaseLayer* screen() = 0;

    /// Asks the game server. `answered` is called only for a success: a `Refusal` is none, and neither is an
    /// empty answer to a function that reads it.
    void ask(Method method, std::string_view path, const Answered& answered, const Options& options);
    void ask(Method method, std::string_view path, const Body& body, const Answered& answered,
             const Options& options);
    void ask(Method method, std::string_view path, const Answered& answered)
    {
        ask(method, path, answered, Options());
    }
    void ask(Method method, std::string_view path, const Body& body, const Answered& answered)
    {
        ask(method, path, body, answered, Options());
    }

    /// For a screen that takes every answer as it comes, in `httpSuccessCallback`. `identifier` is its number
    /// for this kind of request. An empty `json`: no body.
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

    /// The server won't do what `ask` has asked. The player is told its message, and the screen stays.
    virtual void httpRefusedCallback(const Refusal& refusal);
    /// The answer to `setHttpConnector`. The connector is gone afterwards.
    virtual void httpSuccessCallback(const HttpConnector& connector) {}
    /// Something went wrong that no other try would mend. True when the screen sees to it itself, false for
    /// the dialog that all screens share. See `FailedRequest` for keeping the request.
    virtual bool httpErrorCallback(const FailedRequest& failed) { return false; }
    /// After `httpSuccessCallback`, when the request is over: the place to begin the next one.
    virtual void httpTerminateCallback(int identifier) {}

private:
    friend class FailedRequest;

    /// What a screen does with a request that came back with status 200.
    using Success = std::function<void(RequestFront&, const HttpConnector&)>;

    /// Who hears the answer to what `asked` has asked: itself, or the newest of its class when another screen
    /// has taken its place. Null when nobody is left.
    static RequestFront* listener(const Family& family, const RequestFront* asked, std::type_index ofClass);
    static HttpConnectorPtr makeConnector(Method method, const std::string& url, const std::string& json,
                                          const Options& options);
    /// A covered screen has its say over the one that the player sees.
    gorvanBase::GXSceneBaseLayer* seenScreen();

    void send(const HttpConnectorPtr& connector, bool front, const Success& success);
    void answered(const HttpConnectorPtr& connector, const Success& success);
    void succeeded(const HttpConnectorPtr& connector, const Success& success);
    void failed(const HttpConnectorPtr& connector);
    void lock(HttpConnector& connector);
    void sendAgain(const HttpConnectorPtr& connector, std::chrono::seconds delay = {});

    Family& family_;
};
