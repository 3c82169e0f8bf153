#pragma once

#include <chrono>
#include <cstddef>
#include <string>
#include <string_view>

#include <openssl/types.h>

namespace server {

/// One client's connection, with or without TLS. It closes with the object.
class Connection {
public:
    /// Takes over the socket. With a context, the first read does the handshake.
    Connection(int socket, SSL_CTX* tls);
    ~Connection();
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    int socket() const { return socket_; }

    /// Reads fail once this much time has passed from now, however the bytes trickle.
    void setDeadline(std::chrono::milliseconds time) { deadline_ = Clock::now() + time; }

    /// Up to and including `end`, or empty when that doesn't come within `limit` bytes, or at all.
    std::string readUntil(std::string_view end, size_t limit);
    /// Exactly that many bytes, or empty.
    std::string read(size_t length);
    bool write(std::string_view bytes);

    /// Whether bytes wait here that the socket no longer shows.
    bool hasBuffered() const;

    /// Ends the other side's and any waiting thread's use at once. The only function for other threads.
    void breakOff();

private:
    using Clock = std::chrono::steady_clock;

    /// After a read or write that gave `result` and no bytes: waits until another try makes sense. False when
    /// none does.
    bool await(int result, short event, Clock::time_point deadline);
    /// Fetches more bytes into the buffer; false when none come any more.
    bool fill();

    int socket_;
    Clock::time_point deadline_ = Clock::time_point::max();
    SSL* tls_ = nullptr;
    std::string buffer_; // read, not yet asked for
};

} // namespace server
