#include "server/http/Connection.h"

#include <array>
#include <cerrno>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

namespace server {

namespace {

/// How long a client may say nothing in the middle of a request, or not take its answer.
constexpr timeval kPatience = {.tv_sec = 15, .tv_usec = 0};

void setOption(int socket, int level, int option, const auto& value)
{
    setsockopt(socket, level, option, &value, sizeof value);
}

} // namespace

Connection::Connection(int socket, SSL_CTX* tls) : socket_(socket)
{
    setOption(socket, SOL_SOCKET, SO_RCVTIMEO, kPatience);
    setOption(socket, SOL_SOCKET, SO_SNDTIMEO, kPatience);
    setOption(socket, IPPROTO_TCP, TCP_NODELAY, 1);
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

bool Connection::fill()
{
    std::array<char, 16 * 1024> block;
    const auto count = tls_ ? SSL_read(tls_, block.data(), block.size())
                            : static_cast<int>(recv(socket_, block.data(), block.size(), 0));
    if (count > 0) buffer_.append(block.data(), static_cast<size_t>(count));
    return count > 0;
}

bool Connection::write(std::string_view bytes)
{
    while (!bytes.empty()) {
        const auto count = tls_ ? SSL_write(tls_, bytes.data(), static_cast<int>(bytes.size()))
                                : static_cast<int>(send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL));
        if (count <= 0) return false;
        bytes.remove_prefix(static_cast<size_t>(count));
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
