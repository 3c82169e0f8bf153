#include "server/http/HttpServer.h"

#include <algorithm>
#include <arpa/inet.h>
#include <charconv>
#include <csignal>
#include <netinet/in.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <stdexcept>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>
#include <utility>

namespace server {

namespace {

constexpr std::string_view kEndOfHead = "\r\n\r\n";
constexpr size_t kPiece = 1024;
constexpr auto kPause = std::chrono::milliseconds(100);

std::shared_ptr<SSL_CTX> makeTls(const Identity& identity)
{
    std::shared_ptr<SSL_CTX> tls(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    SSL_CTX_set_min_proto_version(tls.get(), TLS1_2_VERSION);
    SSL_CTX_use_certificate(tls.get(), identity.certificate.get());
    SSL_CTX_use_PrivateKey(tls.get(), identity.key.get());
    return tls;
}

/// A listening socket on a free port of the loopback address.
int listenOnLoopback(uint16_t& port)
{
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(listener, plain, size) != 0 || listen(listener, SOMAXCONN) != 0 ||
        getsockname(listener, plain, &size) != 0)
        throw std::runtime_error("no free port on this machine");
    port = ntohs(address.sin_port);
    return listener;
}

/// A client that goes away while it is written to must not end the process.
void ignoreBrokenPipes()
{
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
}

/// The body's length; nothing when the header doesn't hold a number.
std::optional<size_t> bodyLength(const HttpRequest& request)
{
    const std::string_view text = request.header("Content-Length");
    size_t length = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), length);
    if (!text.empty() && (error != std::errc() || end != text.data() + text.size())) return std::nullopt;
    return length;
}

/// The status of a request that can't be taken; 0 for a good one.
int refusalOf(const std::optional<HttpRequest>& request)
{
    if (!request || !bodyLength(*request)) return 400;
    if (!request->header("Transfer-Encoding").empty()) return 411;
    return *bodyLength(*request) > HttpServer::kLongestBody ? 413 : 0;
}

} // namespace

HttpServer::HttpServer(Handler handler, std::optional<Identity> identity)
    : handler_(std::move(handler)), tls_(identity ? makeTls(*identity) : nullptr),
      listener_(listenOnLoopback(port_)), wake_(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK))
{
    threads_.emplace_back([this] { watch(); });
    for (size_t i = 0; i < kThreads; ++i)
        threads_.emplace_back([this] { work(); });
}

HttpServer::~HttpServer()
{
    {
        std::lock_guard lock(mutex_);
        stopped_ = true;
        for (Connection* connection : active_)
            connection->breakOff();
    }
    changed_.notify_all();
    wakeWatcher();
    for (std::thread& thread : threads_)
        thread.join();
    close(listener_);
    close(wake_);
}

std::string HttpServer::url() const
{
    return (tls_ ? "https://localhost:" : "http://localhost:") + std::to_string(port_);
}

void HttpServer::setOffline(bool offline)
{
    std::lock_guard lock(mutex_);
    offline_ = offline;
    if (!offline) return;
    for (Connection* connection : active_)
        connection->breakOff();
    for (const ConnectionPtr& connection : idle_)
        connection->breakOff(); // the watcher sees its end
}

void HttpServer::wakeWatcher()
{
    eventfd_write(wake_, 1);
}

void HttpServer::watch()
{
    std::vector<pollfd> waits;
    for (;;) {
        waits = {{wake_, POLLIN, 0}, {listener_, POLLIN, 0}};
        {
            std::lock_guard lock(mutex_);
            if (stopped_) return;
            for (const ConnectionPtr& connection : idle_)
                waits.push_back({connection->socket(), POLLIN, 0});
        }
        poll(waits.data(), waits.size(), -1);

        if (waits[0].revents) {
            eventfd_t ignored;
            eventfd_read(wake_, &ignored);
        }
        std::unique_lock lock(mutex_);
        for (const pollfd& wait : waits) {
            const auto speaks = [&](const ConnectionPtr& c) {
                return c->socket() == wait.fd && wait.revents;
            };
            const auto found = std::ranges::find_if(idle_, speaks);
            if (found == idle_.end()) continue;
            ready_.push_back(std::move(*found));
            idle_.erase(found);
            changed_.notify_all(); // answers that pause wait for it, too
        }
        lock.unlock();
        if (waits[1].revents) acceptConnection();
    }
}

void HttpServer::acceptConnection()
{
    const int socket = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC);
    if (socket < 0) { // no more files can be open: the client goes on knocking
        std::this_thread::sleep_for(kPause);
        return;
    }
    auto connection = std::make_unique<Connection>(socket, tls_.get());
    std::lock_guard lock(mutex_);
    if (offline_) return;
    if (idle_.size() + ready_.size() >= kMostWaiting) {
        if (idle_.empty())
            ready_.pop_front();
        else
            idle_.erase(idle_.begin());
    }
    idle_.push_back(std::move(connection));
}

void HttpServer::work()
{
    ignoreBrokenPipes();
    while (ConnectionPtr connection = takeReady()) {
        bool keep;
        do
            keep = answer(*connection);
        while (keep && connection->hasBuffered());
        putBack(std::move(connection), keep);
    }
}

HttpServer::ConnectionPtr HttpServer::takeReady()
{
    std::unique_lock lock(mutex_);
    changed_.wait(lock, [this] { return stopped_ || !ready_.empty(); });
    if (stopped_) return nullptr;
    ConnectionPtr connection = std::move(ready_.front());
    ready_.pop_front();
    active_.insert(connection.get());
    return connection;
}

void HttpServer::putBack(ConnectionPtr connection, bool keep)
{
    {
        std::lock_guard lock(mutex_);
        active_.erase(connection.get());
        if (!keep || offline_) return;
        idle_.push_back(std::move(connection));
    }
    wakeWatcher();
}

bool HttpServer::answer(Connection& connection)
{
    connection.setDeadline(kRequestTime);
    const std::string head = connection.readUntil(kEndOfHead, kLongestHead);
    if (head.empty()) return false;
    auto request = parseHead(head);
    if (const int status = refusalOf(request)) {
        send(connection, {.status = status}, {}, false);
        return false;
    }
    if (request->header("Expect") == "100-continue") connection.write("HTTP/1.1 100 Continue\r\n\r\n");
    const size_t length = *bodyLength(*request);
    request->body = connection.read(length);
    if (request->body.size() != length) return false;
    const bool keep = !isSameHeader(request->header("Connection"), "close");
    return send(connection, handler_(*request), *request, keep) && keep;
}

bool HttpServer::send(Connection& connection, HttpResponse response, const HttpRequest& request, bool keep)
{
    const BadLine line = response.line;
    if (line.refuse || !pause(line.delay)) return false;
    if (response.compress && request.header("Accept-Encoding").find("gzip") != std::string_view::npos) {
        response.body = gzip(response.body);
        response.headers["Content-Encoding"] = "gzip";
    }
    response.headers["Content-Length"] = std::to_string(response.body.size());
    response.headers["Connection"] = keep ? "keep-alive" : "close";
    const std::string head = formatHead(response);
    if (request.method == "HEAD") return connection.write(head);
    if (line.pause.count() == 0 && !line.cutAfter) return connection.write(head + response.body);
    return connection.write(head) && sendBody(connection, response.body, line);
}

bool HttpServer::sendBody(Connection& connection, std::string_view body, const BadLine& line)
{
    std::string_view left = body.substr(0, line.cutAfter.value_or(body.size()));
    while (!left.empty()) {
        const std::string_view piece = left.substr(0, kPiece);
        if (!connection.write(piece) || !pause(line.pause)) return false;
        left.remove_prefix(piece.size());
    }
    return !line.cutAfter;
}

bool HttpServer::pause(std::chrono::milliseconds time)
{
    std::unique_lock lock(mutex_);
    return time.count() == 0 ? !stopped_ : !changed_.wait_for(lock, time, [this] { return stopped_; });
}

} // namespace server
