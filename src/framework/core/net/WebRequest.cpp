#include "framework/core/net/WebRequest.h"

#include "framework/core/io/File.h"
#include "framework/core/log/Log.h"

#include <algorithm>
#include <csignal>
#include <curl/curl.h>
#include <memory>
#include <strings.h>
#include <utility>

namespace gorvanBase::Net {

namespace {

constexpr size_t kSmallestBuffer = 2048;
constexpr size_t kLongestHeader = 8189;
constexpr curl_off_t kSlowestLine = 1024; // bytes a second

struct FreeCurl {
    void operator()(CURL* curl) const { curl_easy_cleanup(curl); }
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};

bool isInformational(long status)
{
    return status >= 100 && status < 200;
}

} // namespace

/// One run of libcurl for a request.
class WebRequest::Transfer {
public:
    Transfer(WebRequest& request, WebRequestListener& listener)
        : request_(request), listener_(listener), curl_(curl_easy_init())
    {
    }

    bool run()
    {
        if (!curl_) return fail("no transfer possible");
        setWhatIsSent();
        setLimits();
        setTrust();
        setCallbacks();
        const CURLcode result = curl_easy_perform(curl_.get());
        if (result == CURLE_WRITE_ERROR) return fail("the answer is too long", WebRequestEvent::TooLong);
        if (result == CURLE_ABORTED_BY_CALLBACK) return fail("the line is too slow");
        if (result != CURLE_OK) return fail(curl_easy_strerror(result));
        if (request_.status_ < 0) return fail("the headers have no end"); // libcurl is content with those
        if (!request_.aborted_) tell(WebRequestEvent::Done);
        return true;
    }

private:
    template <class Value>
    void set(CURLoption option, Value value)
    {
        curl_easy_setopt(curl_.get(), option, value);
    }

    void tell(WebRequestEvent event, std::string_view piece = {})
    {
        listener_.recieveWebRequestEvent(event, request_, piece);
    }

    bool fail(const char* reason, WebRequestEvent failure = WebRequestEvent::Failed)
    {
        GX_independence_log(kLogWarning, "WebRequest", "%s: %s", request_.url_.c_str(), reason);
        tell(failure);
        return false;
    }

    void setWhatIsSent()
    {
        set(CURLOPT_URL, request_.url_.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        // A proxy that the environment names would look for the server on its own machine.
        if (const auto url = request_.getRequestUri(); url && url->isLoopback()) set(CURLOPT_PROXY, "");
        set(CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
        if (request_.hasBody()) {
            if (request_.body_.empty()) request_.body_ = request_.fields_.getCombinedString();
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request_.body_.size()));
            set(CURLOPT_POSTFIELDS, request_.body_.c_str());
        }
        if (request_.method_ == kPut) set(CURLOPT_CUSTOMREQUEST, "PUT");
        if (request_.method_ == kDelete) set(CURLOPT_CUSTOMREQUEST, "DELETE");
        if (request_.compressed_) set(CURLOPT_ACCEPT_ENCODING, "gzip,deflate");
        for (const auto& [name, value] : request_.requestHeaders_) {
            const std::string line = (name + ": " + value).substr(0, kLongestHeader);
            headers_.reset(curl_slist_append(headers_.release(), line.c_str()));
        }
        set(CURLOPT_HTTPHEADER, headers_.get());
    }

    void setLimits()
    {
        set(CURLOPT_NOSIGNAL, 1L);
        const auto seconds = std::chrono::ceil<std::chrono::seconds>(request_.timeout_).count();
        set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request_.timeout_.count()));
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(seconds));
        if (request_.bufferSize_ > 0) set(CURLOPT_BUFFERSIZE, static_cast<long>(request_.bufferSize_));
    }

    void setTrust()
    {
        set(CURLOPT_SSL_VERIFYPEER, 1L);
        set(CURLOPT_SSL_VERIFYHOST, 2L);
        if (request_.authorities_.empty()) return;
        curl_blob authorities = {request_.authorities_.data(), request_.authorities_.size(),
                                 CURL_BLOB_NOCOPY};
        set(CURLOPT_CAINFO_BLOB, &authorities);
        set(CURLOPT_CAPATH, nullptr); // else the system's authorities count, too
    }

    void setCallbacks()
    {
        set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L); // a proxy's own answer is none of the server's
        set(CURLOPT_HEADERDATA, this);
        set(
            CURLOPT_HEADERFUNCTION, +[](char* line, size_t size, size_t count, void* transfer) {
                static_cast<Transfer*>(transfer)->takeHeader({line, size * count});
                return size * count;
            });
        set(CURLOPT_WRITEDATA, this);
        set(
            CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t size, size_t count, void* transfer) {
                return static_cast<Transfer*>(transfer)->takeBody({bytes, size * count});
            });
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFODATA, this);
        set(
            CURLOPT_XFERINFOFUNCTION,
            +[](void* transfer, curl_off_t, curl_off_t received, curl_off_t, curl_off_t sent) {
                static_cast<Transfer*>(transfer)->start();
                return static_cast<Transfer*>(transfer)->isInTime(received + sent) ? 0 : 1;
            });
    }

    void start()
    {
        if (!std::exchange(started_, true)) tell(WebRequestEvent::Started);
    }

    /// libcurl's own limit is content with a byte a second, and a few KB could take for ever.
    bool isInTime(curl_off_t bytes) const
    {
        const auto taken = std::chrono::steady_clock::now() - began_;
        return taken <= 2 * request_.timeout_ + std::chrono::seconds(bytes / kSlowestLine);
    }

    void takeHeader(std::string_view line)
    {
        if (!line.starts_with('\r') && !line.starts_with('\n')) {
            request_.responseHeaders_.storeCombinedHttpHeader(line);
            return;
        }
        long status = 0;
        curl_easy_getinfo(curl_.get(), CURLINFO_RESPONSE_CODE, &status);
        if (isInformational(status)) {
            request_.responseHeaders_.clear(); // the answer's own follow
            return;
        }
        request_.status_ = static_cast<int>(status);
        request_.contentLength_ = request_.responseHeaders_.getInt64("Content-Length", -1);
        start();
        tell(WebRequestEvent::Headers);
    }

    /// How much of the piece was taken; with less than all of it libcurl ends the transfer.
    size_t takeBody(std::string_view piece)
    {
        if (bodyLength_ > request_.longestBody_) return 0;
        bodyLength_ += piece.size();
        tell(WebRequestEvent::Body, piece);
        return piece.size();
    }

    WebRequest& request_;
    WebRequestListener& listener_;
    std::unique_ptr<CURL, FreeCurl> curl_;
    std::unique_ptr<curl_slist, FreeCurl> headers_;
    const std::chrono::steady_clock::time_point began_ = std::chrono::steady_clock::now();
    bool started_ = false;
    size_t bodyLength_ = 0;
};

void WebRequest::initializeTB()
{
    curl_global_init(CURL_GLOBAL_ALL);
    // A server that hangs up while we write to it must not end the game.
    std::signal(SIGPIPE, SIG_IGN);
}

WebRequest::WebRequest(std::string url, tagMETHOD method) : url_(std::move(url)), method_(method)
{
    if (!hasBody()) return;
    setRequestHeader("Connection", "Close");
    setContentType("application/x-www-form-urlencoded");
}

void WebRequest::setBufferSize(size_t size)
{
    bufferSize_ = std::max(size, kSmallestBuffer);
}

bool WebRequest::setSSLCertificate(const std::string& path)
{
    authorities_ = IO::File::read(path).value_or("");
    return !authorities_.empty();
}

bool WebRequest::beginGetResponse(WebRequestListener& listener)
{
    return Transfer(*this, listener).run();
}

std::optional<std::string> WebRequest::getResponse()
{
    class Collector : public WebRequestListener {
    public:
        std::string body;

    private:
        void recieveWebRequestEvent(WebRequestEvent, WebRequest&, std::string_view piece) override
        {
            body += piece;
        }
    } collector;
    return beginGetResponse(collector) ? std::optional(std::move(collector.body)) : std::nullopt;
}

std::string WebRequest::getResponseHeader(const char* name) const
{
    const auto found = std::ranges::find_if(
        responseHeaders_, [name](const auto& header) { return strcasecmp(header.first.c_str(), name) == 0; });
    return found == responseHeaders_.end() ? "" : found->second;
}

} // namespace gorvanBase::Net
