#include "framework/core/threading/SeparateProcess.h"

#include <cerrno>
#include <csignal>
#include <cstdint>
#include <fcntl.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

namespace gorvanBase::Threading {

namespace {

/// What a process that has gone wrong may claim to answer.
constexpr uint64_t kLongestText = uint64_t{1} << 30;

/// Moves all bytes with one of the two calls of a socket.
template <class Call, class Byte>
bool moveAll(Call call, int socket, Byte* next, size_t left, int flags)
{
    while (left > 0) {
        const ssize_t count = call(socket, next, left, flags);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        next += count;
        left -= static_cast<size_t>(count);
    }
    return true;
}

bool sendText(int socket, std::string_view text)
{
    const uint64_t length = text.size();
    return moveAll(send, socket, reinterpret_cast<const char*>(&length), sizeof length, MSG_NOSIGNAL) &&
           moveAll(send, socket, text.data(), text.size(), MSG_NOSIGNAL);
}

std::optional<std::string> receiveText(int socket)
{
    uint64_t length = 0;
    if (!moveAll(recv, socket, reinterpret_cast<char*>(&length), sizeof length, 0) || length > kLongestText)
        return std::nullopt;
    std::string text(length, '\0');
    return moveAll(recv, socket, text.data(), text.size(), 0) ? std::optional(std::move(text)) : std::nullopt;
}

/// All that the new process does, until the game closes its end of the socket or is gone.
[[noreturn]] void serve(int socket, SeparateProcess::Work work) noexcept
{
    // Java has its own plans for these signals, and so do sanitizers.
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGTERM})
        std::signal(signal, SIG_DFL);
    constexpr rlimit kNone = {0, 0};
    setrlimit(RLIMIT_CORE, &kNone);
    // It holds on to no file, port or device of the game, and what it has to say of bent data helps nobody.
    constexpr int kSocket = 3;
    dup2(socket, kSocket);
    const int nowhere = open("/dev/null", O_RDWR);
    for (const int output : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        dup2(nowhere, output);
    close_range(kSocket + 1, ~0u, 0);
    while (const auto request = receiveText(kSocket)) {
        if (!sendText(kSocket, work(*request))) break;
    }
    _exit(0);
}

} // namespace

SeparateProcess::SeparateProcess(Work work, int longestSeconds) : work_(work), longestSeconds_(longestSeconds)
{
}

SeparateProcess::~SeparateProcess()
{
    end();
}

std::optional<std::string> SeparateProcess::ask(std::string_view request)
{
    const std::lock_guard lock(mutex_);
    const bool isNew = process_ < 0;
    auto answer = askOnce(request);
    // An earlier request may have broken the process, and only this one showed it.
    return answer || isNew ? answer : askOnce(request);
}

std::optional<std::string> SeparateProcess::askOnce(std::string_view request)
{
    if (process_ < 0 && !start()) return std::nullopt;
    std::optional<std::string> answer;
    if (sendText(socket_, request)) answer = receiveText(socket_);
    if (!answer) end();
    return answer;
}

bool SeparateProcess::start()
{
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return false;
    process_ = fork();
    if (process_ == 0) serve(ends[1], work_);
    close(ends[1]);
    socket_ = ends[0];
    const timeval longest = {longestSeconds_, 0};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    setsockopt(socket_, SOL_SOCKET, SO_SNDTIMEO, &longest, sizeof longest);
    if (process_ < 0) end();
    return process_ > 0;
}

void SeparateProcess::end()
{
    if (socket_ >= 0) close(socket_);
    if (process_ > 0) {
        kill(process_, SIGKILL);
        while (waitpid(process_, nullptr, 0) < 0 && errno == EINTR) {
        }
    }
    socket_ = -1;
    process_ = -1;
}

} // namespace gorvanBase::Threading
