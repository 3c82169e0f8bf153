#include "framework/core/threading/SeparateProcess.h"

#include "framework/core/io/File.h"
#include "framework/core/log/Log.h"
#include "framework/core/threading/Confinement.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <thread>
#include <time.h>
#include <unistd.h>
#include <utility>

namespace gorvanBase::Threading {

namespace {

/// What a process that has gone wrong may claim to answer.
constexpr uint64_t kLongestText = uint64_t{1} << 30;

/// Seconds of computing in a whole life, also for one that has been taken over and outlives the game.
constexpr uint64_t kLongestLife = 600;

/// On a busy machine, an answer may take so many times the seconds that it's computed in.
constexpr int kTurns = 5;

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

/// Never waits: whoever has read what came before has room for more.
bool sendText(int socket, int memory, std::string_view text)
{
    const uint64_t length = text.size();
    return moveAll(pwrite, memory, text.data(), text.size()) &&
           send(socket, &length, sizeof length, MSG_NOSIGNAL | MSG_DONTWAIT) == sizeof length;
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

void setLimit(__rlimit_resource resource, uint64_t most)
{
    const rlimit limit = {most, most};
    setrlimit(resource, &limit);
}

/// Leaves the memory that others see too, such as the indexes of the game's databases: who has taken the work
/// over could write there. Of its own it may take so many bytes more. False when the machine doesn't tell
/// what is whose.
bool keepToOwnMemory(uint64_t most)
{
    const auto areas = IO::File::read("/proc/self/maps");
    if (!areas) return false;
    uint64_t all = 0, own = 0;
    const char* const last = areas->data() + areas->size();
    for (const char* at = areas->data(); at < last; at = std::find(at, last, '\n') + 1) {
        uintptr_t begin = 0, end = 0; // a line begins as "7f30a000-7f30c000 rw-s"
        at = std::from_chars(at, last, begin, 16).ptr + 1;
        at = std::from_chars(at, last, end, 16).ptr + 1;
        const bool isShared = at[3] == 's', isWritable = at[1] == 'w';
        if (isShared && munmap(reinterpret_cast<void*>(begin), end - begin) != 0) return false;
        if (!isShared) all += end - begin;
        if (!isShared && isWritable) own += end - begin;
    }
    setLimit(RLIMIT_DATA, own + most);
    setLimit(RLIMIT_AS, all + most); // counts shared memory and stacks, too
    return true;
}

/// All that the new process does, until the game closes its end of the socket or is gone. A program learns
/// first what it has to know.
[[noreturn]] void serveGame(int socket, int memory, void (*learn)(std::string_view),
                            SeparateProcess::Work work, int longestSeconds, uint64_t mostMemory) noexcept
{
    // Java has its own plans for these signals, and so do sanitizers.
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGTERM, SIGPROF})
        std::signal(signal, SIG_DFL);
    setLimit(RLIMIT_CORE, 0);
    setLimit(RLIMIT_CPU, kLongestLife);
    setLimit(RLIMIT_FSIZE, std::min(kLongestText, mostMemory));
    closeAllBut(socket, memory);
    const bool isConfined = keepToOwnMemory(mostMemory) && confineThisProcess();
    if (learn) learn(receiveText(socket, memory).value_or(""));
    sendText(socket, memory, isConfined ? kConfined : kFree);
    const itimerval computing = {{}, {longestSeconds, 0}};
    while (const auto request = receiveText(socket, memory)) {
        setitimer(ITIMER_PROF, &computing, nullptr); // ends the process with a signal
        if (!sendText(socket, memory, work(*request))) break;
    }
    _exit(0);
}

/// The program finds the socket as its input and the memory as its output.
pid_t startProgram(const std::filesystem::path& program, int socket, int memory, int longestSeconds,
                   uint64_t mostMemory)
{
    // Started from its folder, it doesn't learn the path, which may hold the player's name.
    std::string name = "./" + program.filename().string(), seconds = std::to_string(longestSeconds),
                bytes = std::to_string(mostMemory);
    char* const arguments[] = {name.data(), seconds.data(), bytes.data(), nullptr};
    char* const noEnvironment[] = {nullptr};
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addchdir_np(&actions, program.parent_path().c_str());
    posix_spawn_file_actions_adddup2(&actions, socket, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, memory, STDOUT_FILENO);
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    pid_t process = -1;
    const int problem = posix_spawn(&process, name.c_str(), &actions, nullptr, arguments, noEnvironment);
    posix_spawn_file_actions_destroy(&actions);
    if (problem == 0) return process;
    GX_independence_log(kLogError, "SeparateProcess", "%s: %s", program.c_str(), std::strerror(problem));
    return -1;
}

} // namespace

SeparateProcess::SeparateProcess(Work work, int longestSeconds, uint64_t mostMemory)
    : work_(work), longestSeconds_(longestSeconds), mostMemory_(mostMemory)
{
}

SeparateProcess::SeparateProcess(std::filesystem::path program, std::string knowledge, int longestSeconds,
                                 uint64_t mostMemory)
    : program_(std::move(program)), knowledge_(std::move(knowledge)), longestSeconds_(longestSeconds),
      mostMemory_(mostMemory)
{
}

SeparateProcess::~SeparateProcess()
{
    end();
}

void SeparateProcess::begin()
{
    const std::lock_guard lock(mutex_);
    if (process_ < 0 && !start()) end();
}

std::optional<std::string> SeparateProcess::ask(std::string_view request)
{
    using std::chrono::steady_clock;
    const std::lock_guard lock(mutex_);
    const bool wasUsed = isUsed_;
    const auto begin = steady_clock::now();
    auto answer = askOnce(request);
    // An earlier request may have broken the process, and only this one showed it. That shows soon.
    const bool isWorthAnother = wasUsed && steady_clock::now() - begin < std::chrono::seconds(1);
    return answer || !isWorthAnother ? answer : askOnce(request);
}

std::chrono::nanoseconds SeparateProcess::computed()
{
    const std::lock_guard lock(mutex_);
    clockid_t clock{};
    timespec time{};
    if (process_ > 0 && clock_getcpuclockid(process_, &clock) == 0) clock_gettime(clock, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

void SeparateProcess::serve(char** arguments, void (*learn)(std::string_view), Work work)
{
    // Away from where libraries read and write.
    const int socket = fcntl(STDIN_FILENO, F_DUPFD, STDERR_FILENO + 1);
    const int memory = fcntl(STDOUT_FILENO, F_DUPFD, STDERR_FILENO + 1);
    serveGame(socket, memory, learn, work, std::stoi(arguments[1]), std::stoull(arguments[2]));
}

std::optional<std::string> SeparateProcess::askOnce(std::string_view request)
{
    std::optional<std::string> answer;
    if ((process_ > 0 || start()) && isReady() && sendText(socket_, memory_, request)) {
        isUsed_ = true;
        answer = receiveText(socket_, memory_);
    }
    if (!answer) end();
    return answer;
}

bool SeparateProcess::start()
{
    int ends[2];
    memory_ = memfd_create("separate process", MFD_CLOEXEC);
    if (memory_ < 0 || socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return false;
    process_ = work_ ? fork() : startProgram(program_, ends[1], memory_, longestSeconds_, mostMemory_);
    if (process_ == 0) serveGame(ends[1], memory_, nullptr, work_, longestSeconds_, mostMemory_);
    close(ends[1]);
    socket_ = ends[0];
    const timeval longest = {kTurns * longestSeconds_, 0};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    return process_ > 0 && (work_ || sendText(socket_, memory_, knowledge_));
}

bool SeparateProcess::isReady()
{
    if (isReady_) return true;
    const auto greeting = receiveText(socket_, memory_);
    if (greeting == kFree)
        GX_independence_log(kLogInfo, "SeparateProcess", "this machine doesn't let a process be confined");
    return isReady_ = greeting.has_value();
}

void SeparateProcess::end()
{
    for (int* file : {&socket_, &memory_}) {
        if (*file >= 0) close(*file);
        *file = -1;
    }
    isReady_ = isUsed_ = false;
    if (process_ < 0) return;
    kill(process_, SIGKILL);
    // The system takes a while to clear away a large process.
    std::thread([process = std::exchange(process_, -1)] {
        while (waitpid(process, nullptr, 0) < 0 && errno == EINTR) {
        }
    }).detach();
}

} // namespace gorvanBase::Threading
