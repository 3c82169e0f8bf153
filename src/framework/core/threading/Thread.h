#pragma once

#include <functional>
#include <memory>
#include <thread>

namespace gorvanBase::Threading {

/// A thread with a body of its own. It can call into the shell.
///
/// Join or detach it before the object goes: what run() uses must outlive it.
class Thread {
public:
    enum tagGX_THREAD_STATUS_T { kRunning = 1, kStopping = 2, kStopped = 3 };

    Thread();
    virtual ~Thread();
    Thread(const Thread&) = delete;
    Thread& operator=(const Thread&) = delete;

    /// False when it runs already or the system has no thread left.
    bool start();
    /// Asks the body to end (it sees isStopping()) and waits for that.
    void join();
    /// Lets the thread go on without this object's care.
    void detach();

    void setStatus(tagGX_THREAD_STATUS_T status);
    bool isRunning() const;
    bool isStopping() const;
    bool isStopped() const;
    bool isDetached() const { return detached_; }

protected:
    virtual void run() = 0;

private:
    struct State;

    // Shared with the thread, which sets it as its last act, perhaps after this object's end.
    std::shared_ptr<State> state_;
    std::thread thread_;
    bool detached_ = false;
};

/// Starts a thread that is attached to the shell's Java machine while `body` runs; not joinable (an empty
/// handle) when the system has none left.
std::thread startThread(std::function<void()> body);

} // namespace gorvanBase::Threading
