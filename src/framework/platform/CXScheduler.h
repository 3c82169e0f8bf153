#pragma once

#include "engine/base/object.h"
#include "framework/core/util/Listeners.h"

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

namespace gorvanApp::util {

class CXScheduler;

/// Work that takes some frames.
class ICXScheduleWorker {
public:
    virtual ~ICXScheduleWorker() = default;
    virtual void start(CXScheduler& scheduler) {}
    virtual void update(CXScheduler& scheduler, float seconds) {}
    /// Asked after each update.
    virtual bool isDone(CXScheduler& scheduler) = 0;
    /// True when the worker agrees to stop at once; false when it will end by itself.
    virtual bool requestCancel(CXScheduler& scheduler) = 0;
    /// Done or cancelled.
    virtual void end(CXScheduler& scheduler) {}
};

class ICXScheduleEventListener {
public:
    virtual ~ICXScheduleEventListener() = default;
    virtual void startedScheduler(CXScheduler& scheduler) {}
    virtual void startedWorker(CXScheduler& scheduler, ICXScheduleWorker& worker) {}
    virtual void endedWorker(CXScheduler& scheduler, ICXScheduleWorker& worker) {}
    /// The last event: who points to the scheduler forgets it here.
    virtual void endedScheduler(CXScheduler& scheduler) {}
};

/// Runs workers on the frame thread, one after another. It lives until the last has ended, or it's cancelled.
class CXScheduler : public engine::Object {
public:
    using Worker = std::unique_ptr<ICXScheduleWorker>;
    static constexpr char DEFAULT_TAG[] = "gorvanApp::util::CXSchedler";

    /// The first worker starts at once, and has its first update in the next frame. Null without one.
    static engine::Ref<CXScheduler> start(std::vector<Worker> workers,
                                          ICXScheduleEventListener* listener = nullptr,
                                          std::string tag = DEFAULT_TAG);
    static engine::Ref<CXScheduler> start(Worker worker, ICXScheduleEventListener* listener = nullptr,
                                          std::string tag = DEFAULT_TAG);

    /// The workers that wait never start. The current one may refuse; then everything ends with it.
    void cancel();

    /// Listeners aren't owned.
    void registerEventListner(ICXScheduleEventListener* listener) { listeners_.add(listener); }
    void unregisterEventListner(ICXScheduleEventListener* listener) { listeners_.remove(listener); }

    ICXScheduleWorker* getCurrentWorker() const { return current_.get(); }
    /// How many frames the schedule and its current worker have run.
    int64_t getScheduleUpdateCount() const { return updates_; }
    int64_t getWorkUpdateCount() const { return workUpdates_; }
    /// Milliseconds, by the clock on the wall.
    int64_t getStartScheuleTime() const { return startTime_; }
    int64_t getWorkTime() const;
    int64_t getWorkTotalTime() const;
    const std::string& getTag() const { return tag_; }

    void update(float seconds) override;

private:
    void startNext();
    void endWorker();
    void endSchedule();

    std::deque<std::shared_ptr<ICXScheduleWorker>> waiting_;
    std::shared_ptr<ICXScheduleWorker> current_;
    gorvanBase::util::Listeners<ICXScheduleEventListener> listeners_;
    std::string tag_;
    bool isCancelled_ = false;
    int64_t updates_ = 0;
    int64_t workUpdates_ = 0;
    int64_t startTime_ = 0;
    int64_t workStartTime_ = 0;
};

namespace worker {

/// Lets time pass between two others.
class CXWaitWorker : public ICXScheduleWorker {
public:
    explicit CXWaitWorker(float seconds) : milliseconds_(seconds * 1000) {}
    bool isDone(CXScheduler& scheduler) override { return float(scheduler.getWorkTime()) >= milliseconds_; }
    bool requestCancel(CXScheduler&) override { return true; }

private:
    float milliseconds_;
};

} // namespace worker
} // namespace gorvanApp::util
