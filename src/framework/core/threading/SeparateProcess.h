#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <sys/types.h>

namespace gorvanBase::Threading {

/// Does work in a process of its own: for a library that damaged data can make write anywhere. What it breaks
/// there goes with that process, and the next request starts another one. Where the machine allows it, the
/// process can reach no file, no network and no other process (Confinement.h), whoever has taken it over. It
/// shares no memory with others, and ends when it asks for too much.
///
/// It starts with the first request, or with `begin`. Any thread may ask; one waits for the other.
class SeparateProcess {
public:
    using Work = std::string (*)(std::string_view request);

    /// A copy of this process with a single thread. The work finds all memory as it was at the start, also
    /// what is secret: its answers must lead nowhere but to the screen. It may allocate more, but use nothing
    /// that another thread could have held at that moment: no Java, no log, no screen.
    ///
    /// The seconds are those that it may compute for one answer. The memory is what it may take beyond what
    /// it begins with, in bytes.
    explicit SeparateProcess(Work work, int longestSeconds = 30, uint64_t mostMemory = uint64_t{2} << 30);

    /// A program of its own, which calls `serve`. It begins with `knowledge` and nothing else of this
    /// process: no memory, no open file, no environment, nor the path to itself.
    SeparateProcess(std::filesystem::path program, std::string knowledge, int longestSeconds,
                    uint64_t mostMemory);
    ~SeparateProcess();
    SeparateProcess(const SeparateProcess&) = delete;
    SeparateProcess& operator=(const SeparateProcess&) = delete;

    /// Starts the process already, so that the first answer comes sooner.
    void begin();

    /// The work's answer; nothing when the work has ended its process or asked for too much.
    std::optional<std::string> ask(std::string_view request);

    /// What the running process has computed in its life. A busy machine doesn't make it more.
    std::chrono::nanoseconds computed();

    /// All that the main function of such a program does, with its own arguments.
    [[noreturn]] static void serve(char** arguments, void (*learn)(std::string_view knowledge), Work work);

private:
    std::optional<std::string> askOnce(std::string_view request);
    bool start();
    bool isReady();
    void end();

    const Work work_ = nullptr; // without one the program does it
    const std::filesystem::path program_;
    const std::string knowledge_;
    const int longestSeconds_;
    const uint64_t mostMemory_;
    std::mutex mutex_; // guards what follows
    pid_t process_ = -1;
    int socket_ = -1;
    int memory_ = -1;
    bool isReady_ = false; // it has told whether it's confined
    bool isUsed_ = false;  // by a request
};

} // namespace gorvanBase::Threading
