#include "framework/core/log/Log.h"

#include <array>
#include <atomic>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>

namespace {

constexpr int kLowestLevel = 1;
constexpr size_t kLineSize = 1024;

void writeToErrorOutput(int priority, const char* tag, const char* text)
{
    constexpr const char* kLetters = "??VDIWEF";
    std::fprintf(stderr, "%c/%s: %s\n", kLetters[priority], tag, text);
}

std::atomic<int> g_threshold = kLogInfo;
std::atomic<LogHook> g_zIndependenceHookProc = nullptr;
std::atomic<LogWriter> g_writer = writeToErrorOutput;

} // namespace

int GX_independence_get_log_level()
{
    return g_threshold;
}

void GX_independence_set_log_level(int level)
{
    g_threshold = level;
}

void GX_independence_set_hook(LogHook hook)
{
    g_zIndependenceHookProc = hook;
}

int GX_independence_call_hook(int level, const char* tag, const char* text)
{
    const LogHook hook = g_zIndependenceHookProc;
    return hook ? hook(level, tag, text) : 0;
}

void GX_independence_set_writer(LogWriter writer)
{
    g_writer = writer ? writer : writeToErrorOutput;
}

bool GX_independence_log_skip(int level)
{
    return level < kLowestLevel || level > kLogFatal || level < g_threshold;
}

void GX_independence_log(int level, const char* tag, const char* format, ...)
{
    if (GX_independence_log_skip(level)) return;
    std::array<char, kLineSize> line;
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(line.data(), line.size(), format, arguments);
    va_end(arguments);

    GX_independence_call_hook(level, tag, line.data());
    // The hook may have raised the threshold.
    if (!GX_independence_log_skip(level))
        g_writer.load()(level < kLogVerbose ? kLogVerbose : level, tag, line.data());
}

void GX_independence_abort(const char* file, int line, const char* message)
{
    GX_independence_log(kLogFatal, "assert", "%s:%d %s", file, line, message);
    std::abort();
}
