#pragma once

#include "server/http/Certificate.h"
#include "server/http/Connection.h"
#include "server/http/Message.h"

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <thread>
#include <vector>

namespace server {

/// Answers HTTP/1.1 on a free port of this machine, over TLS when it has an identity.
///
/// A fixed number of threads answers; connections between two requests cost none. Several threads may be in
/// the handler at once. The destructor ends everything at once, also answers on their way.
class HttpServer {
public:
    using Handler = std::function<HttpResponse(const HttpRequest&)>;

    static constexpr size_t kThreads = 8;
    static constexpr size_t kLongestHead = 64 * 1024;
    static constexpr size_t kLongestBody =
        1024 * 1024; ///< the game's longest, the end of a quest, has some KB
    /// How long the whole of a request may take to arrive, since it occupies a thread meanwhile.
    static constexpr auto kRequestTime = std::chrono::seconds(5);
    /// When more connections wait, the longest silent one is closed, or else the one that waits longest for a
    /// thread.
    static constexpr size_t kMostWaiting = 256;

    explicit HttpServer(Handler handler, std::optional<Identity> identity = {});
    ~HttpServer();
    HttpServer(const HttpServer&) = delete;
    HttpServer& operator=(const HttpServer&) = delete;

    uint16_t port() const { return port_; }
    /// "https://localhost:40123"
    std::string url() const;

    /// As when the network is gone: every connection breaks at once, and new ones do.
    void setOffline(bool offline);

private:
    using ConnectionPtr = std::unique_ptr<Connection>;

    /// One thread: waits for new connections and for silent ones that speak.
    void watch();
    void acceptConnection();
    void wakeWatcher();

    /// The other threads: answer whoever speaks.
    void work();
    ConnectionPtr takeReady();
    void putBack(ConnectionPtr connection, bool keep);

    /// Reads one request and answers it; false when the connection ends with it.
    bool answer(Connection& connection);
    bool send(Connection& connection, HttpResponse response, const HttpRequest& request, bool keep);
    bool sendBody(Connection& connection, std::string_view body, const BadLine& line);
    /// False when the server ends meanwhile.
    bool pause(std::chrono::milliseconds time);

    Handler handler_;
    std::shared_ptr<SSL_CTX> tls_;
    uint16_t port_ = 0;
    int listener_ = -1;
    int wake_ = -1; // wakes the watcher

    std::mutex mutex_; // guards all below
    std::condition_variable changed_;
    bool stopped_ = false;
    bool offline_ = false;
    std::vector<ConnectionPtr> idle_;
    std::deque<ConnectionPtr> ready_;
    std::set<Connection*> active_; // in the hands of a thread

    std::vector<std::thread> threads_;
};

} // namespace server
