#include "framework/core/threading/SeparateProcess.h"

#include "framework/core/log/Log.h"
#include "framework/core/threading/Confinement.h"

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <cstdint>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

namespace gorvanBase::Threading {

namespace {

/// What a process that has gone wrong may claim to answer.
constexpr uint64_t kLongestText = uint64_t{1} << 30;

/// The first thing that a process says: whether it can harm others.
constexpr std::string_view kConfined = "confined", kFree = "free";

/// Moves all bytes with `pread` or `pwrite`, from the beginning of the file.
template <class Call, class Byte>
bool moveAll(Call call, int file, Byte* bytes, size_t length)
{
    size_t done = 0;
    while (done < length) {
        const ssize_t count = call(file, bytes + done, length - done, static_cast<off_t>(done));
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        done += static_cast<size_t>(count);
    }
    return true;
}

// Texts go through memory that both processes have open as a file. The socket only tells their lengths, and
// that the other end is gone.

bool sendText(int socket, int memory, std::string_view text)
{
    const uint64_t length = text.size();
    return moveAll(pwrite, memory, text.data(), text.size()) &&
           send(socket, &length, sizeof length, MSG_NOSIGNAL) == sizeof length;
}

std::optional<std::string> receiveText(int socket, int memory)
{
    uint64_t length = 0;
    ssize_t count = 0;
    do
        count = recv(socket, &length, sizeof length, 0);
    while (count < 0 && errno == EINTR);
    if (count != sizeof length || length > kLongestText) return std::nullopt;
    std::string text(length, '\0');
    return moveAll(pread, memory, text.data(), text.size()) ? std::optional(std::move(text)) : std::nullopt;
}

/// Lets go of the game's files, ports and devices. What bent data makes the work say helps nobody.
void closeAllBut(int socket, int memory)
{
    const int nowhere = open("/dev/null", O_RDWR);
    for (const int output : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        dup2(nowhere, output);
    unsigned next = STDERR_FILENO + 1;
    for (const int kept : {std::min(socket, memory), std::max(socket, memory)}) {
        const auto place = static_cast<unsigned>(kept);
        if (next < place) close_range(next, place - 1, 0);
        next = place + 1;
    }
    close_range(next, ~0u, 0);
}

/// All that the new process does, until the game closes its end of the socket or is gone.
[[noreturn]] void serve(int socket, int memory, SeparateProcess::Work work) noexcept
{
    // Java has its own plans for these signals, and so do sanitizers.
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGTERM})
        std::signal(signal, SIG_DFL);
    constexpr rlimit kNone = {0, 0};
    setrlimit(RLIMIT_CORE, &kNone);
    closeAllBut(socket, memory);
    sendText(socket, memory, confineThisProcess() ? kConfined : kFree);
    while (const auto request = receiveText(socket, memory)) {
        if (!sendText(socket, memory, work(*request))) break;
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
    std::optional<std::string> answer;
    if ((process_ > 0 || start()) && sendText(socket_, memory_, request))
        answer = receiveText(socket_, memory_);
    if (!answer) end();
    return answer;
}

bool SeparateProcess::start()
{
    int ends[2];
    memory_ = memfd_create("separate process", MFD_CLOEXEC);
    if (memory_ < 0 || socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return false;
    process_ = fork();
    if (process_ == 0) serve(ends[1], memory_, work_);
    close(ends[1]);
    socket_ = ends[0];
    const timeval longest = {longestSeconds_, 0};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    const auto greeting = process_ > 0 ? receiveText(socket_, memory_) : std::nullopt;
    if (greeting == kFree)
        GX_independence_log(kLogInfo, "SeparateProcess", "this machine doesn't let a process be confined");
    return greeting.has_value();
}

void SeparateProcess::end()
{
    for (int* file : {&socket_, &memory_}) {
        if (*file >= 0) close(*file);
        *file = -1;
    }
    if (process_ < 0) return;
    kill(process_, SIGKILL);
    while (waitpid(process_, nullptr, 0) < 0 && errno == EINTR) {
    }
    process_ = -1;
}

} // namespace gorvanBase::Threading
