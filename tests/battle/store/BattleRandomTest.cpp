#include "battle/store/BattleRandom.h"

#include "battle/store/TimeMeasure.h"
#include "game/core/text/TimeTexts.h"
#include "tests/battle/store/SessionTest.h"

using namespace Zyn;
using BattleChance = SessionTest;
using BattleClock = SessionTest;

TEST_F(BattleChance, TheListsNumbersAreScaledToTheRangeAndEachIsUsedOnce)
{
    constexpr int32_t kTop = 2'147'483'647;
    const struct {
        int32_t number, from, to, drawn;
    } kDraws[] = {{0, 0, 99, 0},   {kTop, 0, 99, 99}, {1 << 30, 1, 6, 4}, {kTop, 5, 5, 5},
                  {kTop, 5, 4, 5}, {kTop, 5, 1, 3},   {kTop, -3, 3, 3}};
    for (const auto& draw : kDraws)
        getRandomList().push_back(draw.number);
    for (const auto& draw : kDraws)
        EXPECT_EQ(getRandom(draw.from, draw.to), draw.drawn) << draw.from << " to " << draw.to;
    EXPECT_TRUE(getRandomList().empty());
}

TEST_F(BattleChance, ASaveTopsTheListUpBehindWhatIsLeftOfIt)
{
    getRandomList() = {11, 22};
    setRandomSeed(5);
    setupRandomList();
    const std::deque<int32_t> first = getRandomList();
    ASSERT_EQ(first.size(), kRandomListSize);
    EXPECT_EQ(first[1], 22);

    clearRandomList();
    setRandomSeed(5);
    setupRandomList();
    EXPECT_EQ(getRandomList()[0], first[2]);

    getRandomList().resize(1200);
    setupRandomList();
    EXPECT_EQ(getRandomList().size(), 1200u);
}

TEST_F(BattleClock, ItCountsFramesUpToAnHour)
{
    BattleScene_TimeMeasure& clock = *BattleScene_TimeMeasure::getInstance();
    EXPECT_EQ(clock.getTimeMeasureMilliSecond(), TimeTexts::kLongest);
    clock.setFrames(5031);
    clock.incrementTimeMeasureFrame();
    clock.setStopped(true);
    clock.incrementTimeMeasureFrame();
    EXPECT_EQ(TimeTexts::getTimeDecimalString(clock.getTimeMeasureMilliSecond()), "1分23秒86");
    EXPECT_EQ(clock.getHourGlassFile(), "hourglass_8.png");

    clock.reset();
    clock.setFrames(216'000);
    clock.incrementTimeMeasureFrame();
    EXPECT_EQ(clock.frames(), 216'000);
    EXPECT_EQ(TimeTexts::getTimeDecimalString(clock.getTimeMeasureMilliSecond()), "59分59秒99");
}

TEST_F(BattleClock, ABattleGetsFasterSevenTimes)
{
    globals().sFrequencySetting = 1.21f;
    for (int i = 0; i < 10; ++i)
        globals().sAddFrequencyRatio();
    EXPECT_NEAR(globals().sFrequencyValue, 1, 1e-5);
}
