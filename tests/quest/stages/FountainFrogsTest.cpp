#include "quest/stages/FountainFrogs.h"

#include "game/core/screen/ScreenRegister.h"
#include "tests/game/core/Requests.h"
#include "tests/game/ui/PlayerFiles.h"

TEST(FountainFrogs, TellWhenTheNextOneComes)
{
    MapInfo::Event event;
    event.effectNumbers = {1, 4};
    event.elapsedTime = 30'000;
    EXPECT_EQ(FountainFrogs::timeText(event), "あと 00:40:00");
    event.elapsedTime += 2'401;
    EXPECT_LT(FountainFrogs::secondsLeft(event), 0);
    EXPECT_EQ(FountainFrogs::timeText(event), "あと 00:00:00");
    event.elapsedTime = FountainFrogs::kNoTime;
    EXPECT_EQ(FountainFrogs::timeText(event), "ー");
}

TEST(FountainFrogs, EatUntilTheyHaveGrown)
{
    MapInfo::Event event;
    event.effectNumbers = {1, 4, 3};
    EXPECT_EQ(FountainFrogs::countGrowing(event), 2);
    EXPECT_EQ(FountainFrogs::sumOfSizes(event), 8);
}

TEST_F(Requests, AreNotSentEachSecondForAFrogThatIsOverdue)
{
    const PlayerFiles files;
    static std::atomic<int> questions;
    questions = 0;
    Installation::setAnswers([](const server::HttpRequest&) {
        ++questions;
        return server::HttpResponse{
            .body = R"({"data": {"elapsed_time": 90000, "effect_numbers": [1, 1, 1, 1, 1]}})"};
    });
    ASSERT_TRUE(ScreenRegister::open("QuestEventScene"));
    ASSERT_TRUE(until([] { return questions > 0 && HttpConnectorTable::count() == 0; }));
    int frames = 0;
    until([&] { return ++frames > 600; });
    EXPECT_EQ(questions, 1);
}
