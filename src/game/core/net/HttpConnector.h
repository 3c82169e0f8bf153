#pragma once

#include "framework/core/json/Parser.h"
#include "framework/core/net/WebRequest.h"
#include "framework/core/util/VariableBuffer.h"
#include "game/core/loading/LoadingLock.h"
#include "game/core/net/HttpExecution.h"

#include <chrono>
#include <functional>
#include <memory>
#include <string>

/// What became of a request.
enum class HttpResult {
    None = 0, ///< not answered yet
    Success = 1,
    Maintenance = 2,    ///< 503
    OtherStatus = 3,    ///< one without a meaning of its own
    Disconnected = 4,   ///< no whole answer, or none that can be read
    TimeOut = 5,        ///< known to the game; the transport reports it as Disconnected
    Unauthorized = 6,   ///< 401
    Forbidden = 7,      ///< 403
    ServerError = 8,    ///< 500
    BadRequest = 9,     ///< 400
    Message = 10,       ///< 418: the server tells the player something
    NotFound = 11,      ///< 404
    Upgrade = 12,       ///< 426
    MessageAndWay = 13, ///< 422: as 418, and where to go
    TooLarge = 15,      ///< 413, or an answer above kLargestBody
};

HttpResult resultOfStatus(int status);

/// One request to the game server, with its answer once it has one.
///
/// While it's under way it belongs to the worker; before and after that to the frame thread.
class HttpConnector {
public:
    using Method = gorvanBase::Net::WebRequest::tagMETHOD;

    static constexpr size_t kLargestBody = 8 * 1024 * 1024;
    static constexpr int kAutoRetries = 3;

    // What is asked.
    std::string url;
    Method method = gorvanBase::Net::WebRequest::kGet;
    /// Empty: no body.
    std::string requestJson;
    /// The asking screen's number for this kind of request.
    int identifier = 0;
    std::chrono::milliseconds timeOut{60'000};
    /// The player may go on meanwhile.
    bool quiet = false;
    /// An empty answer is a failure.
    bool needsAnswer = false;

    // What came back.
    HttpResult result = HttpResult::None;
    int status = 0;
    /// Deciphered, where it came enciphered.
    gorvanBase::util::VariableBuffer body;
    /// The body as values; none when it isn't JSON.
    gorvanBase::Data::yajlJson::ValueMediator answer() const { return parser_.getRoot(); }

    bool isSuccess() const { return result == HttpResult::Success; }
    /// Worth another try without asking the player.
    bool isAutoRetryError() const;
    /// Begins the next such try; false when it isn't worth one, or has had them all.
    bool countAutoRetry();
    /// How long to wait before it.
    std::chrono::seconds getAutoRetryDelay() const;
    int retryCount = 0;

    /// Ready to be sent again.
    void reset();

    /// Whether a body says nothing: some web servers put a blank into an empty one.
    static bool isBlank(std::string_view body);

    /// Writes a JSON text to the log, one member a line. One above kLargestBody isn't written.
    static void outputLogJSON(std::string_view text);

private:
    friend class HttpConnectionAsync;
    friend class HttpConnectorTable;
    friend class HttpManager;
    friend class RequestFront;

    /// Deciphers and parses the body, which may show that it's no success.
    void readBody();

    gorvanBase::Data::yajlJson::Parser parser_;
    int64_t id_ = 0; // in the table; never given to another
    std::function<void(const std::shared_ptr<HttpConnector>&)> answered_; // on the frame thread
    HttpExecution::Pause pause_; // a failed request holds up the others until it's settled
    LoadingLock loading_;        // the asking screen waits
};

using HttpConnectorPtr = std::shared_ptr<HttpConnector>;
