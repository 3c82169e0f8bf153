/*
 * Runs queued jobs one after another on a single thread. `schedule`, `cancelAll` and
 * `handleInterrupt` change the queue and the pause flags under one mutex. The worker loops in
 * `run`, where `next` sleeps until a job may start or the worker shall end. Work of
 * `runImmediate_f` bypasses the queue and its pauses and is only counted.
 */
#include "framework/core/threading/Artillery.h"

#include "framework/core/log/Log.h"
#include "framework/core/threading/Thread.h"

#include <atomic>
#include <utility>

namespace gorvanBase::Threading {

namespace {

constexpr const char* kTag = "Artillery";

constexpr uint32_t kPauseBit = 0x400;
constexpr uint32_t kOneMoreBit = 0x2;
constexpr uint32_t kContinueBit = 0x800;

std::atomic<int> g_immediateWorks = 0;

} // namespace

Artillery& Artillery::get()
{
    // Never destroyed: a job may still run while the process ends.
    static Artillery& instance = *std::make_unique<Artillery>().release();
    return instance;
}

// The thread uses the other members at once, so `thread_` has to stay the last one declared.
Artillery::Artillery() : thread_(startThread([this] { run(); }))
{
    if (!thread_.joinable()) GX_independence_log(kLogFatal, kTag, "thread_create failed!");
}

Artillery::~Artillery()
{
    shutdown();
}

void Artillery::schedule(std::unique_ptr<ArtilleryDelegate> job, tagMETHOD method)
{
    {
        std::lock_guard lock(mutex_);
        if (method == kFront)
            jobs_.push_front(std::move(job));
        else
            jobs_.push_back(std::move(job));
    }
    wake_.notify_one();
}

void Artillery::cancelAll()
{
    // Swapped out so that the callbacks run without the mutex: a job that schedules another while
    // being cancelled would deadlock otherwise.
    std::deque<Job> cancelled;
    {
        std::lock_guard lock(mutex_);
        cancelled.swap(jobs_);
    }
    for (Job& job : cancelled)
        job->cancelFromArtillery();
}

void Artillery::handleInterrupt(uint32_t flags)
{
    {
        std::lock_guard lock(mutex_);
        const bool pause = flags & kPauseBit;
        const bool goOn = !pause && (flags & kContinueBit);
        // During a pause only a continue gets past this, otherwise only a pause. With both bits
        // set, 0xC00, the pause wins.
        if (paused_ ? !goOn : !pause) return;
        paused_ = pause;
        oneMore_ = pause && (flags & kOneMoreBit);
    }
    wake_.notify_one();
}

size_t Artillery::getCount() const
{
    std::lock_guard lock(mutex_);
    return jobs_.size();
}

bool Artillery::isWorking()
{
    std::lock_guard lock(get().mutex_);
    return get().running_ || get().mayRun() || g_immediateWorks > 0;
}

void Artillery::shutdown()
{
    {
        std::lock_guard lock(mutex_);
        shutdown_ = true;
    }
    wake_.notify_one();
    // Joined before `cancelAll`, so that jobs which may still run do so first. A job must not call
    // this: the thread would wait for itself.
    if (thread_.joinable()) thread_.join();
    cancelAll();
}

bool Artillery::mayRun() const
{
    return !jobs_.empty() && (!paused_ || oneMore_);
}

Artillery::Job Artillery::next()
{
    std::unique_lock lock(mutex_);
    running_ = false;
    if (jobs_.empty()) oneMore_ = false; // what comes during a pause waits for its end
    wake_.wait(lock, [this] { return mayRun() || shutdown_; });
    // `shutdown_` alone doesn't end the worker: it gets here with a job as long as one may run.
    if (!mayRun()) return nullptr;
    oneMore_ = false;
    Job job = std::move(jobs_.front());
    jobs_.pop_front();
    running_ = true;
    return job;
}

void Artillery::run()
{
    while (const Job job = next()) {
        job->awakeFromArtillery();
        job->doneFromArtillery();
    }
}

GXResult Artillery::runImmediate_f(std::function<void()> work)
{
    // Counted before the thread starts, or `isWorking` could miss it.
    ++g_immediateWorks;
    std::thread thread = startThread([work = std::move(work)] {
        work();
        --g_immediateWorks;
    });
    if (!thread.joinable()) {
        --g_immediateWorks;
        GX_independence_log(kLogFatal, kTag, "runImmediate_f thread_create failed!");
        return GX_FAILED;
    }
    thread.detach();
    return GX_OK;
}

} // namespace gorvanBase::Threading
