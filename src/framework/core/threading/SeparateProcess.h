#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <sys/types.h>

namespace gorvanBase::Threading {

/// Does work in a process of its own: for a library that damaged data can make write anywhere. What it breaks
/// there goes with that process, and the next request starts another one. Where the machine allows it, the
/// process can reach no file, no network and no other process (Confinement.h), whoever has taken it over.
///
/// The process starts with the first request, as a copy of this one with a single thread. The work may
/// allocate memory, but use nothing that another thread could have held at that moment: no Java, no log, no
/// screen. Any thread may ask; one waits for the other.
class SeparateProcess {
public:
    using Work = std::string (*)(std::string_view request);

    explicit SeparateProcess(Work work, int longestSeconds = 30);
    ~SeparateProcess();
    SeparateProcess(const SeparateProcess&) = delete;
    SeparateProcess& operator=(const SeparateProcess&) = delete;

    /// The work's answer; nothing when the work has ended its process or took too long.
    std::optional<std::string> ask(std::string_view request);

private:
    std::optional<std::string> askOnce(std::string_view request);
    bool start();
    void end();

    const Work work_;
    const int longestSeconds_;
    std::mutex mutex_; // guards what follows
    pid_t process_ = -1;
    int socket_ = -1;
    int memory_ = -1;
};

} // namespace gorvanBase::Threading
