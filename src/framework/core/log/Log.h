#pragma once

/// The log of the framework and the game. A line has a level from 1 to 7 and a tag: a class or a channel.
enum LogLevel {
    kLogVerbose = 2,
    /// Requests, answers, screens: not written unless the threshold is lowered.
    kLogTrace = 3,
    kLogInfo = 4,
    kLogWarning = 5,
    kLogError = 6,
    kLogFatal = 7,
};

/// Sees every line that isn't dropped, before it is written.
using LogHook = int (*)(int level, const char* tag, const char* text);
/// The platform's log; the priority is one of LogLevel's.
using LogWriter = void (*)(int priority, const char* tag, const char* text);

/// Lines below this level are dropped; 4 at the start.
int GX_independence_get_log_level();
void GX_independence_set_log_level(int level);

void GX_independence_set_hook(LogHook hook);
/// The hook's answer, 0 without one.
int GX_independence_call_hook(int level, const char* tag, const char* text);

/// Where lines go; null: to the error output.
void GX_independence_set_writer(LogWriter writer);

bool GX_independence_log_skip(int level);

/// Writes a line of at most 1,023 characters. A dropped line is never formatted. Any thread may call it.
[[gnu::format(printf, 3, 4)]] void GX_independence_log(int level, const char* tag, const char* format, ...);

/// For what can't go on: logs the place and ends the process.
[[noreturn]] void GX_independence_abort(const char* file, int line, const char* message);
