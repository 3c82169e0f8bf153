#include "host/LogFile.h"

#include "engine/base/immortal.h"
#include "engine/base/log.h"
#include "framework/core/log/Log.h"

#include <array>
#include <csignal>
#include <cstdio>
#include <execinfo.h>
#include <fcntl.h>
#include <limits>
#include <mutex>
#include <unistd.h>
#include <utility>

namespace host {

namespace {

/// An evening writes a few KB, but a bent animation can have lines written for as long as it's shown.
constexpr size_t kLongestLog = 64 << 20;

struct Output {
    std::FILE* file = nullptr;
    size_t room = kLongestLog; // bytes

    void write(const std::string& line)
    {
        const size_t length = line.size() + 1;
        if (!file || length > room) return;
        room -= length;
        std::fprintf(file, "%s\n", line.c_str());
        std::fflush(file);
    }
};

struct LogFile {
    std::mutex mutex;
    Output file, terminal{stderr};
    std::string lastOnTerminal; // which doesn't repeat it
    std::function<void(const std::string&)> reader;
};

/// Other threads may write until the very end of the process.
LogFile& logFile()
{
    static LogFile& log = engine::immortal<LogFile>();
    return log;
}

void writeLine(int priority, const std::string& line)
{
    LogFile& log = logFile();
    const std::scoped_lock lock(log.mutex);
    log.file.write(line);
    if (priority >= kLogWarning && std::exchange(log.lastOnTerminal, line) != line) log.terminal.write(line);
    log.reader(line);
}

std::array<char, 512> g_crashReport;
std::array<char, 256 * 1024> g_crashStack;

/// Uses only what is safe in a broken process.
void onCrash(int signal)
{
    std::signal(signal, SIG_DFL);
    const int file = open(g_crashReport.data(), O_WRONLY | O_CREAT | O_APPEND, 0644);
    std::array<void*, 100> calls;
    const int count = backtrace(calls.data(), calls.size());
    backtrace_symbols_fd(calls.data(), count, file);
    const auto print = [](const char* text) {
        size_t length = 0;
        while (text[length])
            ++length;
        [[maybe_unused]] const ssize_t written = write(STDERR_FILENO, text, length);
    };
    print("The game has crashed. What it was doing stands in ");
    print(g_crashReport.data());
    print("\n");
    std::raise(signal);
}

} // namespace

void openLog(const std::string& folder, const std::string& asked, bool goesOn,
             std::function<void(const std::string&)> reader)
{
    const bool isOwn = asked.empty();
    const std::string path = isOwn ? folder + "/log.txt" : asked;
    const int flags = O_WRONLY | O_CREAT | O_APPEND | (goesOn ? 0 : O_TRUNC) | (isOwn ? O_NOFOLLOW : 0);
    std::FILE* file = fdopen(open(path.c_str(), flags, 0666), "a");
    if (!file) std::fprintf(stderr, "%s can't be written.\n", path.c_str());
    logFile().reader = std::move(reader);
    logFile().file = {file, isOwn ? kLongestLog : std::numeric_limits<size_t>::max()};
    engine::setLog([](const std::string& line) { writeLine(kLogWarning, line); });
    GX_independence_set_writer([](int priority, const char* tag, const char* text) {
        writeLine(priority, std::string(tag) + ": " + text);
    });
}

void reportCrashes(const std::string& folder)
{
    std::snprintf(g_crashReport.data(), g_crashReport.size(), "%s/crash-%d.log", folder.c_str(), getpid());
    std::array<void*, 1> first;
    backtrace(first.data(), first.size()); // loads what it needs now, not in the crash
    for (const int signal : {SIGABRT, SIGSEGV, SIGBUS, SIGFPE, SIGILL})
        std::signal(signal, onCrash);
}

void reportOverflows()
{
    const stack_t stack = {.ss_sp = g_crashStack.data(), .ss_flags = 0, .ss_size = g_crashStack.size()};
    sigaltstack(&stack, nullptr);
    for (const int signal : {SIGSEGV, SIGBUS}) {
        struct sigaction handler = {};
        sigaction(signal, nullptr, &handler);
        handler.sa_flags |= SA_ONSTACK;
        sigaction(signal, &handler, nullptr);
    }
}

} // namespace host
