#include "framework/core/threading/ProcessMutex.h"

#include <gtest/gtest.h>

#include <mutex>
#include <sched.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace gorvanBase::Threading {
namespace {

class ProcessMutexTest : public testing::Test {
protected:
    ~ProcessMutexTest() override { sem_unlink(name.c_str()); }

    const std::string name = "/gorvan-test-" + std::to_string(getpid());
    ProcessMutex mutex;
};

TEST_F(ProcessMutexTest, OneProcessAtATimeHoldsIt)
{
    constexpr int kTimes = 2000;
    ASSERT_TRUE(mutex.create(name));
    void* shared = mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    volatile int& count = *static_cast<int*>(shared);
    const auto countUp = [&count](ProcessMutex& mutex) {
        for (int i = 0; i < kTimes; ++i) {
            const std::lock_guard held(mutex);
            const int before = count;
            sched_yield(); // the other one would count from here, too
            count = before + 1;
        }
    };

    const pid_t other = fork();
    if (other == 0) {
        ProcessMutex same;
        if (same.open(name)) countUp(same);
        _exit(0);
    }
    countUp(mutex);
    waitpid(other, nullptr, 0);
    EXPECT_EQ(count, 2 * kTimes);
    munmap(shared, sizeof(int));
}

TEST_F(ProcessMutexTest, ItsNameIsTakenUntilItIsUnlinked)
{
    ProcessMutex other;
    EXPECT_FALSE(other.open(name));
    EXPECT_FALSE(other.lock()) << "there's none";
    ASSERT_TRUE(mutex.create(name));
    EXPECT_FALSE(other.create(name));
    ASSERT_TRUE(other.open(name));

    EXPECT_TRUE(mutex.lock());
    EXPECT_FALSE(other.try_lock());
    EXPECT_TRUE(mutex.unlock());
    EXPECT_TRUE(other.try_lock());

    EXPECT_TRUE(mutex.unlink());
    EXPECT_FALSE(mutex.open(name));
    EXPECT_TRUE(other.unlock()) << "who has it open can go on";
    EXPECT_TRUE(mutex.create(name));
}

TEST_F(ProcessMutexTest, ItsNameHasAnEnd)
{
    std::string longest = name;
    longest.resize(ProcessMutex::kLongestName, 'x');
    EXPECT_FALSE(mutex.create(longest + 'x'));
    EXPECT_TRUE(mutex.create(longest));
    EXPECT_TRUE(mutex.unlink());
}

} // namespace
} // namespace gorvanBase::Threading
