#pragma once

#include "framework/core/Result.h"

#include <condition_variable>
#include <cstddef>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

namespace gorvanBase::Threading {

/// A job for the worker, which owns it from its queueing on.
class ArtilleryDelegate {
public:
    virtual ~ArtilleryDelegate() = default;

    /// The work, on the worker's thread.
    virtual void awakeFromArtillery() = 0;
    /// Right after the work, on the same thread; then the job is deleted.
    virtual void doneFromArtillery() {}
    /// Instead of the two, when the queue is emptied before the job's turn. On the thread that empties it.
    virtual void cancelFromArtillery() {}
};

/// The worker: one thread that runs jobs one after another. Every request to a server is such a job.
class Artillery {
public:
    enum tagMETHOD : uint32_t {
        kFront = 0x40000000, ///< runs before everything that waits
        kBack = 0x80000000,
    };
    enum Interrupt : uint32_t {
        kPauseNow = 0x401,       ///< the running job ends, no other starts
        kPauseAfterNext = 0x402, ///< one more job runs before the pause, if one waits by then
        kContinue = 0x800,
    };

    /// The one that the game uses. It lives as long as the process.
    static Artillery& get();
    /// Starts it early.
    static void init() { get(); }
    static void interrupt(uint32_t flags) { get().handleInterrupt(flags); }

    Artillery();
    /// Shuts down.
    ~Artillery();
    Artillery(const Artillery&) = delete;
    Artillery& operator=(const Artillery&) = delete;

    // All of these may be called from any thread, also from inside a job; none but shutdown() waits for the
    // worker.

    void schedule(std::unique_ptr<ArtilleryDelegate> job, tagMETHOD method = kBack);
    /// Empties the queue; the running job isn't touched.
    void cancelAll();
    /// Takes one of Interrupt. A second pause during a pause changes nothing, nor does a needless continue.
    void handleInterrupt(uint32_t flags);
    /// The number of waiting jobs.
    size_t getCount() const;

    /// Whether the game may be waiting for work: a job runs or can start, or work of runImmediate_f runs.
    static bool isWorking();

    /// Runs what still waits, cancels what a pause holds back, and ends the thread.
    void shutdown();

    /// Runs long work on a thread of its own that nobody waits for.
    static GXResult runImmediate_f(std::function<void()> work);

private:
    using Job = std::unique_ptr<ArtilleryDelegate>;

    void run();
    /// Waits for the next job; none when the worker shall end.
    Job next();
    bool mayRun() const;

    mutable std::mutex mutex_; // guards all but the thread
    std::condition_variable wake_;
    std::deque<Job> jobs_;
    bool running_ = false;
    bool paused_ = false;
    bool oneMore_ = false; // one job may start in spite of the pause
    bool shutdown_ = false;
    std::thread thread_;
};

} // namespace gorvanBase::Threading
