#include "quest/stages/StageRows.h"

#include "game/ui/bar/HeaderData.h"
#include "quest/map/StageMapData.h"
#include "quest/stages/MapTalk.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class ListedStages : public testing::Test {
    PlayerFiles files_;

protected:
    /// The stages are numbered from 1.
    static std::vector<int> listed(int part, const std::vector<int>& statuses, int64_t now = 0,
                                   bool visible = true)
    {
        StageMapChapterInfo chapter;
        for (const int status : statuses)
            chapter.spots.push_back(
                {.stageId = int(chapter.spots.size()) + 1, .status = status, .visible = visible});
        std::vector<int> ids;
        for (const StageMapSpotInfo* spot : StageRows::listedSpots(part, chapter, now))
            ids.push_back(spot->stageId);
        return ids;
    }
};

} // namespace

TEST_F(ListedStages, TheLastOneIsAtTheTop)
{
    EXPECT_THAT(listed(StagePart::kSpecial, {12, 10, 9, 11, 1, 11}), ElementsAre(4, 3, 1));
    EXPECT_THAT(listed(StagePart::kScenario1, {12, 12, 11, 12}), ElementsAre(2, 1)) << "only what is cleared";
}

TEST_F(ListedStages, AHiddenOneShowsWhileItsWindowIsOpen)
{
    StageMapData::sharedData().setHttpResponseSpecial(
        JSON::parse(
            R"({"stage_map": {"conditions": [{"stage_id": 2, "start_at": 10, "closing_limit": 20}]}})")
            ->getRoot());
    EXPECT_THAT(listed(StagePart::kSpecial, {11, 11}, 20, false), ElementsAre(2));
    EXPECT_THAT(listed(StagePart::kSpecial, {11, 11}, 21, false), ElementsAre());
}

TEST_F(ListedStages, ATicketStageNeedsATicketOrItsRunningTime)
{
    const std::string past = "2001-01-01 00:00:00", future = "2999-01-01 00:00:00";
    HeaderData::getData().initData({.questTickets = {
                                        {.stageId = 1, .ticketType = 1, .quantity = 1},
                                        {.stageId = 2, .ticketType = 1},
                                        {.stageId = 3, .ticketType = 2, .lastValidPeriod = future},
                                        {.stageId = 4, .ticketType = 2, .lastValidPeriod = past},
                                        {.stageId = 5, .expiration = past, .ticketType = 1, .quantity = 1},
                                    }});
    EXPECT_THAT(listed(StagePart::kTicket, {11, 11, 11, 11, 11, 11}), ElementsAre(3, 1));
}

TEST_F(ListedStages, AnOldTicketDoesntHideTheStageOfANewOne)
{
    const std::string past = "2001-01-01 00:00:00", future = "2999-01-01 00:00:00";
    HeaderData& player = HeaderData::getData();
    player.initData({.questTickets = {
                         {.stageId = 1, .expiration = past, .ticketType = 1, .quantity = 1},
                         {.stageId = 1, .expiration = future, .ticketType = 1, .quantity = 2},
                         {.stageId = 2, .ticketType = 2, .lastValidPeriod = past},
                         {.stageId = 2, .ticketType = 1, .quantity = 1},
                     }});
    EXPECT_THAT(listed(StagePart::kTicket, {11, 11}), ElementsAre(2, 1));
    player.spendQuestTicket(1);
    EXPECT_EQ(player.getUserQuestTicketsCount(), 2) << "the valid one was spent";
}

TEST(StageRows, TheLockedRowTellsOfTheNextStage)
{
    const std::vector<StageMapChronicleStageInfo> chronicle = {{.stageId = 7, .order = 1, .text = "坂"},
                                                               {.stageId = 3, .order = 2, .text = "沼"}};
    const auto after = [&](int stageId) {
        const StageMapSpotInfo top{.stageId = stageId};
        return StageRows::lockText(chronicle, &top);
    };
    EXPECT_EQ(StageRows::lockText(chronicle, nullptr), "坂");
    EXPECT_EQ(after(7), "沼");
    EXPECT_FALSE(after(3) || after(99) || StageRows::lockText({}, nullptr));
}

TEST(StageRows, ACountdownNamesItsLargestUnit)
{
    EXPECT_EQ(StageRows::countdownText(3599), "残り：59分");
    EXPECT_EQ(StageRows::countdownText(3600), "残り：1時間");
    EXPECT_EQ(StageRows::countdownText(30 * 86400 - 1), "残り：29日");
    EXPECT_FALSE(StageRows::countdownText(30 * 86400));
}

TEST(MapTalk, OneSpeakerNeverRepeatsHimself)
{
    MapTalk talk({{.id = 1, .weight = 9, .speakerId = 1, .body = "board"},
                  {.id = 2, .weight = 3, .speakerId = 7, .body = "a"},
                  {.id = 3, .weight = 5, .speakerId = 7, .body = "b"},
                  {.id = 4, .weight = 0, .speakerId = 8, .body = "another's"}});
    EXPECT_EQ(talk.information(), "board");
    for (int tap = 0; tap < 8; ++tap) {
        const std::string before = *talk.line();
        talk.speakAgain();
        EXPECT_EQ(*talk.line(), before == "a" ? "b" : "a");
    }

    MapTalk silent{{{.speakerId = 1}}};
    silent.speakAgain();
    EXPECT_FALSE(silent.line());
}
