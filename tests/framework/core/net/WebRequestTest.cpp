#include "framework/core/net/WebRequest.h"
#include "framework/core/io/File.h"
#include "framework/core/net/AsyncWebRequest.h"
#include "server/http/HttpServer.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <future>
#include <netinet/in.h>
#include <thread>
#include <unistd.h>

namespace gorvanBase::Net {
namespace {

using namespace std::chrono_literals;
using server::HttpRequest;
using server::HttpResponse;
using server::HttpServer;

/// Answers with what it was asked, or as the path wants.
HttpResponse answer(const HttpRequest& request)
{
    if (request.path == "/teapot") return {.status = 418, .body = "short and stout"};
    if (request.path == "/big") return {.body = std::string(1'000'000, 'b'), .compress = true};
    if (request.path == "/bomb") {
        const std::string some(80 << 20, 'b');
        return {.body = server::gzip(server::gzip(some)), .headers = {{"Content-Encoding", "gzip, gzip"}}};
    }
    if (request.path == "/cut") return {.body = std::string(10'000, 'c'), .line = {.cutAfter = 5000}};
    if (request.path == "/refused") return {.line = {.refuse = true}};
    if (request.path == "/silent") return {.line = {.delay = 1h}};
    if (request.path == "/slow") return {.body = std::string(8192, 's'), .line = {.pause = 300ms}};
    std::string headers;
    for (const auto& [name, value] : request.headers)
        headers += name + "=" + value + ";";
    return {.body = request.method + " " + headers + " " + request.body};
}

/// Answers one request: with one text at once, then with another, ten bytes a second.
class RawServer {
public:
    explicit RawServer(std::string atOnce, std::string slowly = {})
        : atOnce_(std::move(atOnce)), slowly_(std::move(slowly))
    {
        listen(listener_, 1); // on a free port
        socklen_t size = sizeof address_;
        getsockname(listener_, reinterpret_cast<sockaddr*>(&address_), &size);
        thread_ = std::thread(&RawServer::answer, this);
    }
    ~RawServer()
    {
        thread_.join();
        close(listener_);
    }
    std::string url() const { return "http://127.0.0.1:" + std::to_string(ntohs(address_.sin_port)); }

private:
    void answer() const
    {
        const int line = accept(listener_, nullptr, nullptr);
        std::string request(4096, '\0');
        recv(line, request.data(), request.size(), 0);
        send(line, atOnce_.data(), atOnce_.size(), MSG_NOSIGNAL);
        for (const char& byte : slowly_) {
            if (send(line, &byte, 1, MSG_NOSIGNAL) != 1) break;
            std::this_thread::sleep_for(100ms);
        }
        close(line);
    }

    const std::string atOnce_, slowly_;
    const int listener_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address_{};
    std::thread thread_;
};

/// Writes down the events: S, H, B for any number of pieces, D, F, T.
class Recorder : public WebRequestListener {
public:
    std::string events;
    std::string body;

    void recieveWebRequestEvent(WebRequestEvent event, WebRequest& request, std::string_view piece) override
    {
        constexpr std::pair<WebRequestEvent, char> kLetters[] = {
            {WebRequestEvent::Started, 'S'}, {WebRequestEvent::Headers, 'H'}, {WebRequestEvent::Body, 'B'},
            {WebRequestEvent::Done, 'D'},    {WebRequestEvent::Failed, 'F'},  {WebRequestEvent::TooLong, 'T'},
        };
        for (const auto& [code, letter] : kLetters) {
            if (code == event && !events.ends_with(letter)) events += letter;
        }
        body += piece;
        if (abortAtHeaders && event == WebRequestEvent::Headers) request.abort();
    }

    bool abortAtHeaders = false;
};

class WebRequestTest : public testing::Test {
protected:
    static void SetUpTestSuite() { WebRequest::initializeTB(); }

    void SetUp() override { ASSERT_TRUE(IO::File::write(trusted, authority.pem())); }

    std::optional<std::string> get(const std::string& url)
    {
        WebRequest request(url);
        EXPECT_TRUE(request.setSSLCertificate(trusted));
        return request.getResponse();
    }

    TemporaryFolder folder;
    const std::string trusted = folder / "cacert.pem";
    const server::Authority authority;
    const HttpServer server{answer, authority.issue()};
};

TEST_F(WebRequestTest, SendsMethodsHeadersAndBodies)
{
    struct Case {
        WebRequest::tagMETHOD method;
        std::string raw, answer;
    };
    const std::string form =
        "Connection=Close;Content-Length=7;Content-Type=application/x-www-form-urlencoded;";
    const std::string host = "Host=localhost:" + std::to_string(server.port()) + ";";
    const Case kCases[] = {
        {WebRequest::kGet, "", "GET Accept=*/*;" + host + "X-Game=1; "},
        {WebRequest::kDelete, "", "DELETE Accept=*/*;" + host + "X-Game=1; "},
        {WebRequest::kPost, "", "POST Accept=*/*;" + form + host + "X-Game=1; a=1&b=2"},
        {WebRequest::kPut, "", "PUT Accept=*/*;" + form + host + "X-Game=1; a=1&b=2"},
        {WebRequest::kPost, std::string("r\0w and", 7),
         "POST Accept=*/*;" + form + host + "X-Game=1; " + std::string("r\0w and", 7)},
    };
    for (const Case& c : kCases) {
        WebRequest request(server.url() + "/x", c.method);
        ASSERT_TRUE(request.setSSLCertificate(trusted));
        request.setRequestHeader("X-Game", "1");
        request.setNamedRequestBody("b", "2");
        request.setNamedRequestBody("a", "1");
        request.setRequestBody(c.raw);
        EXPECT_EQ(request.getResponse(), c.answer);
        EXPECT_EQ(request.getResponseCode(), 200);
        EXPECT_EQ(request.getContentLength(), static_cast<int64_t>(c.answer.size()));
        EXPECT_EQ(request.getResponseHeaders().getString("Content-Type"), "application/json");
    }
}

TEST_F(WebRequestTest, ThisMachineIsReachedWithoutAProxy)
{
    unsetenv("no_proxy");
    unsetenv("NO_PROXY");
    setenv("https_proxy", "http://127.0.0.1:1", 1);
    EXPECT_EQ(get(server.url() + "/teapot"), "short and stout");
    unsetenv("https_proxy");
}

TEST_F(WebRequestTest, WhatAProxySaysIsNoAnswer)
{
    const HttpServer proxy(answer);
    setenv("https_proxy", proxy.url().c_str(), 1);
    WebRequest request("https://a.example/");
    Recorder recorder;
    EXPECT_FALSE(request.beginGetResponse(recorder)) << "this one leads nowhere";
    EXPECT_EQ(recorder.events, "SF");
    EXPECT_EQ(request.getResponseCode(), -1);
    EXPECT_EQ(request.getResponseHeaders().count(), 0u);
    unsetenv("https_proxy");
}

TEST_F(WebRequestTest, TrustsOnlyAGoodCertificateForThatHost)
{
    const HttpServer otherHost(answer, authority.issue({.hosts = {"elsewhere.example"}}));
    const HttpServer expired(answer, authority.issue({.validFrom = -30, .validUntil = -1}));
    const HttpServer early(answer, authority.issue({.validFrom = 2}));
    const HttpServer stranger(answer, server::Authority().issue());
    const HttpServer selfSigned(answer, server::selfSigned());

    EXPECT_TRUE(get(server.url()));
    for (const HttpServer* bad : {&otherHost, &expired, &early, &stranger, &selfSigned})
        EXPECT_FALSE(get(bad->url()));
    EXPECT_FALSE(WebRequest(server.url()).getResponse()) << "the system doesn't know our authority";
    EXPECT_FALSE(WebRequest(server.url()).setSSLCertificate(folder / "missing.pem"));
}

TEST_F(WebRequestTest, TellsHowATransferGoes)
{
    struct Case {
        const char *path, *events;
        int status;
        size_t length;
    };
    const Case kCases[] = {
        {"/teapot", "SHBD", 418, 15},
        {"/cut", "SHBF", 200, 5000},
        {"/refused", "SF", -1, 0},
        {"/big", "SHBD", 200, 1'000'000},
    };
    for (const Case& c : kCases) {
        WebRequest request(server.url() + c.path);
        ASSERT_TRUE(request.setSSLCertificate(trusted));
        request.enableHttpDeflate(true);
        Recorder recorder;
        const bool whole = request.beginGetResponse(recorder);
        EXPECT_EQ(whole, recorder.events.ends_with('D'));
        EXPECT_EQ(recorder.events, c.events) << c.path;
        EXPECT_EQ(recorder.body.size(), c.length) << c.path;
        EXPECT_EQ(request.getResponseCode(), c.status) << c.path;
    }
    WebRequest packed(server.url() + "/big");
    ASSERT_TRUE(packed.setSSLCertificate(trusted));
    packed.enableHttpDeflate(true);
    ASSERT_TRUE(packed.getResponse());
    EXPECT_EQ(packed.getResponseHeaders().getString("Content-Encoding"), "gzip");
    EXPECT_LT(packed.getContentLength(), 10'000);
}

TEST_F(WebRequestTest, EndsAnAnswerThatUnpacksIntoTooMuch)
{
    WebRequest request(server.url() + "/bomb");
    ASSERT_TRUE(request.setSSLCertificate(trusted));
    request.enableHttpDeflate(true);
    Recorder recorder;
    EXPECT_FALSE(request.beginGetResponse(recorder));
    EXPECT_EQ(recorder.events, "SHBT");
    EXPECT_LT(recorder.body.size(), 70u << 20);
}

TEST_F(WebRequestTest, GivesUpWhenNothingArrivesButNotOnASlowLine)
{
    WebRequest silent(server.url() + "/silent");
    ASSERT_TRUE(silent.setSSLCertificate(trusted));
    silent.setTimeout(1s);
    EXPECT_FALSE(silent.getResponse());

    WebRequest slow(server.url() + "/slow"); // takes longer than two time-outs
    ASSERT_TRUE(slow.setSSLCertificate(trusted));
    slow.setTimeout(1s);
    EXPECT_TRUE(slow.getResponse());

    const RawServer trickle("HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\n", std::string(50, 't'));
    WebRequest endless(trickle.url()); // never silent
    endless.setTimeout(1s);
    EXPECT_FALSE(endless.getResponse());
}

TEST_F(WebRequestTest, WhatAServerSaysBeforehandIsNoAnswer)
{
    const RawServer hasty("HTTP/1.1 103 Early Hints\r\nContent-Length: 7\r\nLink: </style.css>\r\n\r\n"
                          "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
    WebRequest request(hasty.url());
    Recorder recorder;
    EXPECT_TRUE(request.beginGetResponse(recorder));
    EXPECT_EQ(recorder.events + " " + recorder.body, "SHBD ok");
    EXPECT_EQ(request.getResponseCode(), 200);
    EXPECT_EQ(request.getContentLength(), 2);
    EXPECT_EQ(request.getResponseHeaders().count(), 1u);
}

TEST_F(WebRequestTest, AbortedTransferEndsSilently)
{
    WebRequest request(server.url() + "/teapot");
    ASSERT_TRUE(request.setSSLCertificate(trusted));
    Recorder recorder;
    recorder.abortAtHeaders = true;
    request.beginGetResponse(recorder);
    EXPECT_EQ(recorder.events, "SHB");
}

TEST_F(WebRequestTest, HundredRequestsOneAfterAnotherOnTheWorker)
{
    class Counter : public AsyncWebRequestDelegate {
    public:
        std::promise<void> all;
        std::vector<int64_t> done;

    private:
        void recieveWebRequestEvent(WebRequestEvent event, WebRequest& request, std::string_view) override
        {
            if (event != WebRequestEvent::Done && event != WebRequestEvent::Failed) return;
            done.push_back(event == WebRequestEvent::Done ? request.getObjectIdentifier() : -1);
            if (done.size() == 100) all.set_value();
        }
    };
    static Counter counter; // the worker may still be in its last event
    std::vector<int64_t> expected;
    for (int64_t i = 0; i < 100; ++i) {
        auto request = std::make_unique<WebRequest>(server.url() + "/x", WebRequest::kPost);
        ASSERT_TRUE(request->setSSLCertificate(trusted));
        request->setObjectIdentifier(i);
        counter.bindToWorker(std::move(request));
        expected.push_back(i);
    }
    counter.all.get_future().wait();
    EXPECT_EQ(counter.done, expected);
}

TEST(WebRequestFailures, HaveNoStatus)
{
    const RawServer cut("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n"); // its headers have no end
    const std::string cutUrl = cut.url();
    for (const char* url :
         {"", "no address", "http://localhost:1/", "file:///etc/hostname", "http://", cutUrl.c_str()}) {
        WebRequest request(url);
        Recorder recorder;
        EXPECT_FALSE(request.beginGetResponse(recorder)) << url;
        EXPECT_TRUE(recorder.events.ends_with('F')) << url;
        EXPECT_EQ(request.getResponseCode(), -1) << url;
    }
}

TEST(HKURLTest, SplitsAndKnowsThePort)
{
    struct Case {
        const char *text, *host, *path;
        int port;
    };
    const Case kCases[] = {
        {"https://a.example/b/c?d=e", "a.example", "/b/c?d=e", 443},
        {"HTTPS://a.example:8443", "a.example", "/", 8443},
        {"http://a.example:x/", "a.example", "/", 80},
        {"odd://a.example/", "a.example", "/", -1},
        {"http://[::1]:8080/b", "[::1]", "/b", 8080},
        {"https://[::1]", "[::1]", "/", 443},
    };
    for (const Case& c : kCases) {
        const auto url = HKURL::parse(c.text);
        ASSERT_TRUE(url) << c.text;
        EXPECT_EQ(url->host, c.host);
        EXPECT_EQ(url->path, c.path);
        EXPECT_EQ(url->port, c.port);
    }
    EXPECT_FALSE(HKURL::parse("a.example/b"));
}

TEST(WebHeaderCollectionTest, ReadsAnswerLines)
{
    WebHeaderCollection headers;
    for (const char* line :
         {"HTTP/1.1 200 OK\r\n", "Content-Length: 12 \r\n", "content-length : 13\r\n", "Empty:\r\n"})
        headers.storeCombinedHttpHeader(line);
    EXPECT_EQ(headers.count(), 3u);
    EXPECT_EQ(headers.getInt64("Content-Length"), 12);
    EXPECT_EQ(headers.getInt64("Content-length", -1), -1);
    EXPECT_EQ(headers.getString("content-length "), "13");
    EXPECT_EQ(headers.getString("Empty", "x"), "");
}

} // namespace
} // namespace gorvanBase::Net
