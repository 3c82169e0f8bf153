/*
 * Runs schedulers frame by frame and compares the order of events as text. A worker notes its
 * start, updates, end and destruction, and the fixture, as the listener, adds the end of the
 * scheduler. Cancelling is tried from outside, against a worker that refuses and from within an
 * update.
 */
#include "framework/platform/CXScheduler.h"

#include "engine/director/director.h"
#include "framework/core/time/Clock.h"

#include <gtest/gtest.h>

using namespace gorvanApp::util;
namespace Clock = gorvanBase::Clock;

namespace {

/// Writes down what happens, a letter for the worker and one for the event.
class Scheduler : public testing::Test, public ICXScheduleEventListener {
protected:
    struct Work : ICXScheduleWorker {
        Work(Scheduler& test, char name, int frames, bool agrees = true)
            : test(test), name(name), frames(frames), agrees(agrees)
        {
        }
        ~Work() override { note("~"); }
        void start(CXScheduler&) override { note("("); }
        void update(CXScheduler& scheduler, float) override
        {
            note(".");
            if (cancelsItself) scheduler.cancel();
        }
        // Asked after an update, so a worker with 0 frames still gets one and a worker with 2 gets
        // two.
        bool isDone(CXScheduler& scheduler) override { return scheduler.getWorkUpdateCount() >= frames; }
        bool requestCancel(CXScheduler&) override { return agrees; }
        void end(CXScheduler&) override { note(")"); }
        void note(const char* event) { test.events += name + std::string(event) + " "; }

        Scheduler& test;
        char name;
        int frames;
        bool agrees;
        bool cancelsItself = false;
    };

    // Lets schedulers that still run come to their end while events exists, since workers and
    // scheduler refer to this fixture.
    ~Scheduler() override { steps(10); }

    CXScheduler* start(std::vector<Work*> work)
    {
        std::vector<CXScheduler::Worker> workers;
        for (Work* worker : work)
            workers.emplace_back(worker);
        const auto scheduler = CXScheduler::start(std::move(workers), this);
        return scheduler;
    }
    static void steps(int count)
    {
        for (int i = 0; i < count; ++i)
            engine::Director::get().step();
    }

    void endedScheduler(CXScheduler&) override { events += "end "; }

    std::string events;
};

} // namespace

TEST_F(Scheduler, WorkersFollowEachOtherInTheSameFrame)
{
    const engine::Weak<CXScheduler> scheduler = start({new Work(*this, 'a', 0), new Work(*this, 'b', 2)});
    EXPECT_EQ(events, "a( ");
    steps(1);
    // One step updates, ends and frees a, then starts b, whose first update waits for the next
    // frame.
    EXPECT_EQ(events, "a( a. a) a~ b( ");
    steps(2);
    EXPECT_EQ(events, "a( a. a) a~ b( b. b. b) b~ end ");
    steps(1);
    EXPECT_FALSE(scheduler);
    EXPECT_FALSE(CXScheduler::start(std::vector<CXScheduler::Worker>()));
}

TEST_F(Scheduler, ACancelledOneStartsNoMoreWorkers)
{
    CXScheduler* scheduler = start({new Work(*this, 'a', 5), new Work(*this, 'b', 5)});
    scheduler->cancel();
    scheduler->cancel();
    steps(1);
    // The second cancel adds nothing. The waiting b is freed without ever having started.
    EXPECT_EQ(events, "a( a) a~ b~ end ");

    events.clear();
    scheduler = start({new Work(*this, 'a', 2, false), new Work(*this, 'b', 5)});
    scheduler->cancel();
    steps(5);
    EXPECT_EQ(events, "a( a. a. a) a~ b~ end ") << "the worker insisted on its end";

    events.clear();
    auto* work = new Work(*this, 'a', 2);
    work->cancelsItself = true;
    start({work});
    steps(5);
    // Here the worker is freed after the scheduler's end, not before it: cancel was called inside
    // its update, which must still return into a living object.
    EXPECT_EQ(events, "a( a. a) end a~ ");
}

TEST_F(Scheduler, AWaitEndsByTheClock)
{
    const int64_t offset = Clock::getOffset();
    CXScheduler::start(std::make_unique<worker::CXWaitWorker>(60.0f), this);
    steps(2);
    EXPECT_EQ(events, "");
    // The wait follows the movable clock, so 60'000 ms of offset pass its sixty seconds within one
    // step.
    Clock::setOffset(offset + 60'000);
    steps(1);
    EXPECT_EQ(events, "end ");
    Clock::setOffset(offset);
}
