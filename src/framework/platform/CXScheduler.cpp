/*
 * Runs workers one after another: each is started, updated until `isDone` holds and ended, and the
 * next one starts within that same update. `current_` is the worker at work, `waiting_` holds the
 * rest. Workers and listeners may call `cancel` from inside a call, so the code compares
 * `current_` again before it goes on.
 */
#include "framework/platform/CXScheduler.h"

#include "framework/core/time/Clock.h"

#include <algorithm>

using gorvanBase::Clock::milliseconds;

namespace gorvanApp::util {

engine::Ref<CXScheduler> CXScheduler::start(std::vector<Worker> workers, ICXScheduleEventListener* listener,
                                            std::string tag)
{
    if (workers.empty() || !workers.front()) return nullptr;
    auto scheduler = engine::make<CXScheduler>();
    scheduler->registerEventListner(listener);
    scheduler->tag_ = std::move(tag);
    std::ranges::move(workers, std::back_inserter(scheduler->waiting_));
    scheduler->startTime_ = milliseconds();
    // Updates begin before `startNext`, which may already end the schedule and with it stop them.
    scheduler->startUpdate();
    scheduler->listeners_.each([&](auto& listener) { listener.startedScheduler(*scheduler); });
    scheduler->startNext();
    return scheduler;
}

engine::Ref<CXScheduler> CXScheduler::start(Worker worker, ICXScheduleEventListener* listener,
                                            std::string tag)
{
    std::vector<Worker> workers;
    workers.push_back(std::move(worker));
    return start(std::move(workers), listener, std::move(tag));
}

int64_t CXScheduler::getWorkTime() const
{
    return milliseconds() - workStartTime_;
}

int64_t CXScheduler::getWorkTotalTime() const
{
    return milliseconds() - startTime_;
}

void CXScheduler::startNext()
{
    // A null worker ends the schedule when its turn comes, and those behind it are dropped.
    if (isCancelled_ || waiting_.empty() || !waiting_.front()) return endSchedule();
    const auto worker = current_ = std::move(waiting_.front());
    waiting_.pop_front();
    workUpdates_ = 0;
    workStartTime_ = milliseconds();
    worker->start(*this);
    // A worker that cancels in its own `start` may have ended already; its start isn't reported
    // after its end.
    if (current_ == worker) listeners_.each([&](auto& listener) { listener.startedWorker(*this, *worker); });
}

void CXScheduler::update(float seconds)
{
    ++updates_;
    ++workUpdates_;
    {
        const auto worker = current_; // held, as it may cancel the schedule
        worker->update(*this, seconds);
        // `update` and `isDone` may each cancel and so end the worker; going on would end it
        // twice.
        if (current_ != worker || !worker->isDone(*this) || current_ != worker) return;
    }
    endWorker();
    startNext();
}

void CXScheduler::endWorker()
{
    // Moved out first, so that a `cancel` from `end` or a listener finds no current worker and
    // only sets the flag. After an update `startNext` then ends the schedule.
    const auto worker = std::move(current_);
    worker->end(*this);
    listeners_.each([&](auto& listener) { listener.endedWorker(*this, *worker); });
}

void CXScheduler::endSchedule()
{
    waiting_.clear();
    listeners_.each([&](auto& listener) { listener.endedScheduler(*this); });
    stopUpdate();
}

void CXScheduler::cancel()
{
    if (isCancelled_) return;
    isCancelled_ = true;
    // A worker that refuses goes on until it's done; `startNext` then sees the flag and starts no
    // other.
    if (!current_ || !current_->requestCancel(*this)) return;
    endWorker();
    endSchedule();
}

} // namespace gorvanApp::util
