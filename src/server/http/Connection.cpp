#include "server/http/Connection.h"

#include <algorithm>
#include <array>
#include <cerrno>
#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace server {

namespace {

/// How long the other side may neither send nor take anything.
constexpr auto kPatience = std::chrono::seconds(15);

} // namespace

Connection::Connection(int socket, SSL_CTX* tls) : socket_(socket)
{
    fcntl(socket, F_SETFL, O_NONBLOCK); // all waiting is done in `await`
    const int on = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    if (!tls) return;
    tls_ = SSL_new(tls);
    SSL_set_fd(tls_, socket);
    SSL_set_accept_state(tls_);
}

Connection::~Connection()
{
    // No farewell is sent: every answer tells its length.
    SSL_free(tls_);
    close(socket_);
}

std::string Connection::readUntil(std::string_view end, size_t limit)
{
    size_t found;
    while ((found = buffer_.find(end)) == std::string::npos) {
        if (buffer_.size() > limit || !fill()) return {};
    }
    return read(found + end.size());
}

std::string Connection::read(size_t length)
{
    while (buffer_.size() < length) {
        if (!fill()) return {};
    }
    std::string bytes = buffer_.substr(0, length);
    buffer_.erase(0, length);
    return bytes;
}

bool Connection::await(int result, short event, Clock::time_point deadline)
{
    if (tls_) {
        const int error = SSL_get_error(tls_, result);
        ERR_clear_error(); // or the thread's next connection would inherit it
        if (error != SSL_ERROR_WANT_READ && error != SSL_ERROR_WANT_WRITE) return false;
        event = error == SSL_ERROR_WANT_READ ? POLLIN : POLLOUT;
    } else if (result == 0 || errno != EAGAIN) {
        return false;
    }
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(
        std::min<Clock::duration>(deadline - Clock::now(), kPatience));
    pollfd wait = {socket_, event, 0};
    return left.count() > 0 && poll(&wait, 1, static_cast<int>(left.count())) != 0;
}

bool Connection::fill()
{
    std::array<char, 16 * 1024> block;
    for (;;) {
        const int count = tls_ ? SSL_read(tls_, block.data(), block.size())
                               : static_cast<int>(recv(socket_, block.data(), block.size(), 0));
        if (count > 0) {
            buffer_.append(block.data(), static_cast<size_t>(count));
            return true;
        }
        if (!await(count, POLLIN, deadline_)) return false;
    }
}

bool Connection::write(std::string_view bytes)
{
    while (!bytes.empty()) {
        const auto count = tls_ ? SSL_write(tls_, bytes.data(), static_cast<int>(bytes.size()))
                                : static_cast<int>(send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL));
        if (count > 0)
            bytes.remove_prefix(static_cast<size_t>(count));
        else if (!await(count, POLLOUT, Clock::time_point::max()))
            return false;
    }
    return true;
}

bool Connection::hasBuffered() const
{
    return !buffer_.empty() || (tls_ && SSL_pending(tls_) > 0);
}

void Connection::breakOff()
{
    shutdown(socket_, SHUT_RDWR);
}

} // namespace server
