/*
 * Drives timers and per-frame updates through whole frames and checks in which frame each call
 * comes. Small test objects write down their calls, as frame numbers or as letters in a string, so
 * that one comparison covers count, time and order at once. The tests start a timer or an update,
 * let frames(n) pass at 60 frames a second and then compare what was written down.
 */
#include "engine/director/scheduler.h"

#include "tests/engine/stage.h"

namespace engine {
namespace {

/// Notes the frame of each call, counted from the start of its timer.
class Clock : public Node {
public:
    void tick(float seconds)
    {
        frames.push_back(static_cast<int>(Director::get().frame() - startFrame));
        lastSeconds = seconds;
    }
    void tickAgain()
    {
        tick(0);
        after<&Clock::tickAgain>(0);
    }
    void stopBoth()
    {
        tick(0);
        stop<&Clock::stopBoth>();
        other->stop<&Clock::tick>();
    }

    std::vector<int> frames;
    float lastSeconds = 0;
    // Taken when the clock is made, so a timer has to be started before the next frame for the
    // numbers to count from its start.
    uint64_t startFrame = Director::get().frame();
    Clock* other = nullptr;
};

class SchedulerTest : public StageTest {
protected:
    Ref<Clock> clock()
    {
        Ref<Clock> clock = make<Clock>();
        scene->addChild(clock);
        return clock;
    }
    using Frames = std::vector<int>;
};

struct TimerCase {
    const char* name;
    float interval;
    int calls;
    float firstDelay;
    std::vector<int> frames;
};
// With frames of 1/60 s a delay of 0.05 s ends in frame 3 and each further 0.1 s adds six, hence
// 3, 9, 15. The rounded third of a second has to be reached by the sum of twenty frames; if the
// sum fell short by a rounding error, the list would stay empty.
const TimerCase kTimers[] = {
    {"every second frame",
     1 / 30.0f,
     Object::kEndless,
     Object::kOneInterval,
     {2, 4, 6, 8, 10, 12, 14, 16, 18, 20}},
    {"the next frame, once", 0, 1, Object::kOneInterval, {1}},
    {"three calls after a delay", 0.1f, 3, 0.05f, {3, 9, 15}},
    {"first call at once", 0.1f, 3, 0, {1, 7, 13}},
    {"a rounded third of a second", 0.3333333f, Object::kEndless, Object::kOneInterval, {20}},
    {"no calls", 0, 0, 0, {}},
};

TEST_F(SchedulerTest, CallsWhenTheTimeHasCome)
{
    for (const TimerCase& c : kTimers) {
        SCOPED_TRACE(c.name);
        const Ref<Clock> clock = this->clock();
        clock->every<&Clock::tick>(c.interval, c.calls, c.firstDelay);
        frames(20);
        EXPECT_EQ(clock->frames, c.frames);
        clock->remove();
    }
}

TEST_F(SchedulerTest, TellsTheTimeSinceTheLastCall)
{
    const Ref<Clock> clock = this->clock();
    clock->every<&Clock::tick>(1 / 30.0f, Object::kEndless, 0.1f);
    frames(6);
    EXPECT_FLOAT_EQ(clock->lastSeconds, 0.1f);
    frames(2);
    EXPECT_FLOAT_EQ(clock->lastSeconds, 1 / 30.0f);
}

TEST_F(SchedulerTest, ATimerMayStartItselfAgain)
{
    const Ref<Clock> clock = this->clock();
    clock->after<&Clock::tickAgain>(0);
    frames(3);
    EXPECT_EQ(clock->frames, (Frames{1, 2, 3}));
    // The last call has left a timer waiting for the next frame. If it stayed beside the new one,
    // a fourth call would come.
    clock->after<&Clock::tickAgain>(1);
    frames(3);
    EXPECT_EQ(clock->frames.size(), 3u) << "the new timer has replaced the old one";
    EXPECT_TRUE(clock->isTiming<&Clock::tickAgain>());
}

TEST_F(SchedulerTest, StoppingCountsAtOnce)
{
    const Ref<Clock> first = clock(), second = clock();
    first->other = second;
    // The call of the first clock comes before that of the second in frame 1 and stops it there,
    // so the second isn't called even once.
    first->every<&Clock::stopBoth>(0);
    second->every<&Clock::tick>(0);
    frames(3);
    EXPECT_EQ(first->frames, (Frames{1}));
    EXPECT_EQ(second->frames, Frames());
}

TEST_F(SchedulerTest, RestsWithItsNode)
{
    const Ref<Clock> clock = this->clock();
    clock->after<&Clock::tick>(0.5f);
    frames(10);
    // The timer is kept but stands still off stage: 10 frames before and 19 + 1 after make up the
    // 30 frames of 0.5 s. The clock reads 40 because the director went on counting during the 10
    // frames between.
    clock->remove(false);
    frames(10);
    scene->addChild(clock);
    frames(19);
    EXPECT_EQ(clock->frames, Frames());
    frames(1);
    EXPECT_EQ(clock->frames, (Frames{40}));

    clock->after<&Clock::tick>(0);
    clock->remove();
    scene->addChild(clock);
    frames(2);
    EXPECT_EQ(clock->frames, (Frames{40})) << "removal has cleaned up";
}

class Updated : public Node {
public:
    Updated(char name, std::string& order) : name_(name), order_(order) {}
    void update(float) override { order_ += name_; }

private:
    char name_;
    std::string& order_;
};

TEST_F(SchedulerTest, UpdatesComeByPriorityThenByStart)
{
    std::string order;
    const auto start = [&](char name, int priority) {
        const Ref<Updated> node = make<Updated>(name, order);
        scene->addChild(node);
        node->startUpdate(priority);
    };
    start('c', 0);
    start('a', -1);
    start('d', 0);
    start('b', -1);
    frames(1);
    EXPECT_EQ(order, "abcd");
}

TEST_F(SchedulerTest, NothingRunsBeforeTheFirstPicture)
{
    std::string order;
    const Ref<Updated> early = make<Updated>('e', order);
    early->startUpdate(); // off stage
    frames(3);
    // The posted work runs within the next frame, so the node enters the stage there and has its
    // first update one frame later.
    director.post([&] { scene->addChild(early); });
    frames(1);
    EXPECT_EQ(order, "") << "the picture shows it as it was built";
    frames(1);
    EXPECT_EQ(order, "e");
}

class Worker : public Object {
public:
    explicit Worker(std::string& book) : book_(book) {}
    ~Worker() override { book_ += "x"; }
    void work() { book_ += "w"; }
    void workByCallback() { bind(this, &Worker::work)(); }

private:
    std::string& book_;
};

TEST_F(SchedulerTest, KeepsOtherObjectsUntilTheirTimersHaveEnded)
{
    std::string book;
    // No Ref is kept here, so the timer alone holds the worker and lets it go after the second
    // call. The worker belongs to no scene, so pushing another one doesn't stop it.
    make<Worker>(book)->every<&Worker::work>(0, 2);
    director.push(Scene::create());
    frames(2);
    EXPECT_EQ(book, "wwx");
    make<Worker>(book)->after<&Worker::workByCallback>(0);
    frames(1);
    EXPECT_EQ(book, "wwxwx") << "it's still there in its last call";
}

} // namespace
} // namespace engine
