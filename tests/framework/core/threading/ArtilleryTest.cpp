#include "framework/core/threading/Artillery.h"
#include "framework/core/threading/Thread.h"

#include <gtest/gtest.h>

#include <functional>
#include <future>
#include <string>

namespace gorvanBase::Threading {
namespace {

/// Writes down what happens to its jobs: "a" ran, "-a" was cancelled, "~a" was deleted.
class ArtilleryTest : public testing::Test {
protected:
    class Job : public ArtilleryDelegate {
    public:
        Job(ArtilleryTest& test, std::string name, std::function<void()> work)
            : test_(test), name_(std::move(name)), work_(std::move(work))
        {
        }
        ~Job() override { test_.note("~" + name_); }
        void awakeFromArtillery() override
        {
            test_.note(name_);
            if (work_) work_();
        }
        void cancelFromArtillery() override { test_.note("-" + name_); }

    private:
        ArtilleryTest& test_;
        std::string name_;
        std::function<void()> work_;
    };

    void add(const std::string& name, Artillery::tagMETHOD method = Artillery::kBack,
             std::function<void()> work = nullptr)
    {
        worker.schedule(std::make_unique<Job>(*this, name, std::move(work)), method);
    }

    void note(const std::string& what)
    {
        std::lock_guard lock(mutex_);
        record_ += what + " ";
    }

    std::string record()
    {
        std::lock_guard lock(mutex_);
        return record_;
    }

    /// Schedules a job that runs until `go_` is set, and waits until it runs.
    void occupy()
    {
        std::promise<void> started;
        add("busy", Artillery::kBack, [&started, go = go_.get_future().share()] {
            started.set_value();
            go.wait();
        });
        started.get_future().wait();
    }
    void release() { go_.set_value(); }

    /// Waits until the worker has taken all jobs but `left`.
    void waitForCount(size_t left)
    {
        while (worker.getCount() > left)
            std::this_thread::yield();
    }

private:
    std::mutex mutex_;
    std::string record_;
    std::promise<void> go_;

protected:
    Artillery worker; // ends first
};

TEST_F(ArtilleryTest, RunsInOrderAndFrontFirst)
{
    occupy();
    add("a");
    add("b");
    add("c", Artillery::kFront);
    release();
    worker.shutdown();
    EXPECT_EQ(record(), "busy ~busy c ~c a ~a b ~b ");
}

TEST_F(ArtilleryTest, CancelLeavesTheRunningJob)
{
    occupy();
    add("a");
    add("b");
    worker.cancelAll();
    EXPECT_EQ(worker.getCount(), 0u);
    release();
    worker.shutdown();
    EXPECT_EQ(record(), "busy -a -b ~a ~b ~busy ");
}

TEST_F(ArtilleryTest, PauseHoldsBackUntilContinue)
{
    occupy();
    add("a");
    worker.handleInterrupt(Artillery::kPauseNow);
    worker.handleInterrupt(Artillery::kPauseAfterNext); // already paused: changes nothing
    release();
    add("resent", Artillery::kFront);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_EQ(worker.getCount(), 2u);

    worker.handleInterrupt(Artillery::kContinue);
    waitForCount(0);
    worker.shutdown();
    EXPECT_EQ(record(), "busy ~busy resent ~resent a ~a ");
}

TEST_F(ArtilleryTest, PauseAfterNextLetsOneMoreRun)
{
    occupy();
    add("a");
    add("b");
    worker.handleInterrupt(Artillery::kPauseAfterNext);
    release();
    waitForCount(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_EQ(worker.getCount(), 1u);
    worker.shutdown(); // what the pause holds back is cancelled
    EXPECT_EQ(record(), "busy ~busy a ~a -b ~b ");
}

TEST_F(ArtilleryTest, WhatComesAfterAPauseThatFoundNoNextJobWaits)
{
    const auto waitUntilIdle = [] {
        while (Artillery::isWorking())
            std::this_thread::yield();
    };
    const auto schedule = [this](const std::string& name, std::function<void()> work = nullptr) {
        Artillery::get().schedule(std::make_unique<Job>(*this, name, std::move(work)));
    };
    schedule("a", [] { Artillery::interrupt(Artillery::kPauseAfterNext); });
    waitUntilIdle();
    schedule("b");
    waitUntilIdle();
    EXPECT_EQ(record(), "a ~a ");
    Artillery::interrupt(Artillery::kContinue);
    waitUntilIdle();
    EXPECT_EQ(record(), "a ~a b ~b ");
}

TEST_F(ArtilleryTest, JobMayPauseAndScheduleFromInside)
{
    add("a", Artillery::kBack, [this] {
        worker.handleInterrupt(Artillery::kPauseNow);
        add("b");
        worker.handleInterrupt(Artillery::kContinue);
    });
    worker.shutdown();
    EXPECT_EQ(record(), "a ~a b ~b ");
}

TEST(ThreadTest, JoinAsksTheBodyToEnd)
{
    class UntilStopped : public Thread {
        void run() override
        {
            while (!isStopping())
                std::this_thread::yield();
        }
    } thread;
    EXPECT_TRUE(thread.isStopped());
    ASSERT_TRUE(thread.start());
    EXPECT_FALSE(thread.start());
    thread.join();
    EXPECT_TRUE(thread.isStopped());
    ASSERT_TRUE(thread.start()) << "it can run again";
    thread.join();
}

TEST(ThreadTest, LongWorkRunsOnItsOwn)
{
    std::promise<std::thread::id> ran;
    ASSERT_EQ(Artillery::runImmediate_f([&] { ran.set_value(std::this_thread::get_id()); }), GX_OK);
    EXPECT_NE(ran.get_future().get(), std::this_thread::get_id());
}

} // namespace
} // namespace gorvanBase::Threading
