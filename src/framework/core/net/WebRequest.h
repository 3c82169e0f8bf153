#pragma once

#include "framework/core/net/HKURL.h"
#include "framework/core/net/WebHeaderCollection.h"

#include <atomic>
#include <chrono>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase::Net {

class WebRequest;

enum class WebRequestEvent : uint32_t {
    Started = 0x80000001,
    Headers = 0x80000002, ///< status, headers and length are known
    Body = 0x80000004,    ///< a piece of the body
    Done = 0x80000008,    ///< whole; what the server thought of it says the status
    Failed = 0x40000001,  ///< no or no whole answer
    TooLong = 0x40000004, ///< a failure, too: more was coming than the request takes
};

/// Is told how a transfer goes, on the thread that runs it.
class WebRequestListener {
public:
    virtual ~WebRequestListener() = default;
    /// `piece` is a piece of the body, and gone after the call.
    virtual void recieveWebRequestEvent(WebRequestEvent event, WebRequest& request,
                                        std::string_view piece) = 0;
};

/// One request to a server and what is known of its answer.
///
/// It follows no redirection, keeps no cookies and doesn't try again. The transfer runs on the thread that
/// begins it; AsyncWebRequest.h puts it on the worker.
class WebRequest {
public:
    enum tagMETHOD : uint32_t {
        kGet = 0x80000000,
        kPost = 0x40000000,
        kPut = 0x40000002,
        kDelete = 0x80000004,
    };

    /// Far above all that servers answer, but for containers.
    static constexpr size_t kLongestBody = 64 << 20;

    /// Before the first request. A second call changes nothing.
    static void initializeTB();

    explicit WebRequest(std::string url, tagMETHOD method = kGet);
    WebRequest(const WebRequest&) = delete;
    WebRequest& operator=(const WebRequest&) = delete;

    // What is sent.

    void setRequestHeader(std::string_view name, std::string_view value) { requestHeaders_.set(name, value); }
    void setContentType(std::string_view type) { setRequestHeader("Content-Type", type); }
    /// Adds to the body. Named fields are then left out.
    void setRequestBody(std::string_view bytes) { body_ += bytes; }
    void setNamedRequestBody(std::string_view name, std::string_view value) { fields_.set(name, value); }
    /// Lets the server pack its answer; the pieces arrive unpacked.
    void enableHttpDeflate(bool enable) { compressed_ = enable; }

    // How it is sent.

    /// How long connecting may take, and how long nothing may arrive. The whole may take longer.
    void setTimeout(std::chrono::milliseconds timeout) { timeout_ = timeout; }
    std::chrono::milliseconds getTimeout() const { return timeout_; }
    /// The largest piece of the body, at least 2,048 bytes.
    void setBufferSize(size_t size);
    /// How much of a body is taken, unpacked. When still more is coming, the transfer ends there: a few bytes
    /// can unpack into more than the device has.
    void setLongestBody(size_t length) { longestBody_ = length; }
    /// The authorities that a secure server's certificate may come from, instead of the system's: a file or
    /// asset. False when there is none of that name.
    bool setSSLCertificate(const std::string& path);
    /// The same from the certificates' text.
    void setAuthorities(std::string pem) { authorities_ = std::move(pem); }

    /// Runs the transfer and tells the listener. False when it failed.
    bool beginGetResponse(WebRequestListener& listener);
    /// Runs the transfer and returns the body; nothing when it failed.
    std::optional<std::string> getResponse();
    /// Nobody waits for the answer any more: no Done is sent. A running transfer still goes to its end. Any
    /// thread may call it.
    void abort() { aborted_ = true; }

    const std::string& getUrl() const { return url_; }
    std::optional<HKURL> getRequestUri() const { return HKURL::parse(url_); }
    tagMETHOD getMethod() const { return method_; }
    const WebHeaderCollection& getRequestHeaders() const { return requestHeaders_; }

    // What came back.

    /// -1 before the headers.
    int getResponseCode() const { return status_; }
    /// -1 when the server doesn't tell it.
    int64_t getContentLength() const { return contentLength_; }
    const WebHeaderCollection& getResponseHeaders() const { return responseHeaders_; }
    /// Empty without one. Servers write the names in whatever letters they like.
    std::string getResponseHeader(const char* name) const;

    /// The owner's mark, for finding what the answer belongs to.
    void setObjectIdentifier(int64_t id) { objectIdentifier_ = id; }
    int64_t getObjectIdentifier() const { return objectIdentifier_; }

private:
    class Transfer;

    bool hasBody() const { return method_ & 0x40000000; }

    std::string url_;
    tagMETHOD method_;
    WebHeaderCollection requestHeaders_;
    WebHeaderCollection fields_;
    std::string body_;
    bool compressed_ = false;
    std::chrono::milliseconds timeout_ = std::chrono::seconds(60);
    size_t bufferSize_ = 0; // 0: libcurl's own
    size_t longestBody_ = kLongestBody;
    std::string authorities_;
    int64_t objectIdentifier_ = 0;
    std::atomic<bool> aborted_ = false;

    int status_ = -1;
    int64_t contentLength_ = -1;
    WebHeaderCollection responseHeaders_;
};

} // namespace gorvanBase::Net
