#include "home/missions/DailyMissions.h"
#include "home/missions/MissionInfo.h"

#include <gmock/gmock.h>

TEST(MissionInfo, TabsShowTheirOwnAndHideWhatHasAnOpenParent)
{
    const MissionIndexInfo missions = readMissionInfo(JSON::parse(R"({"missions": [
        {"id": 1, "tab_type": 2, "recommended": true, "status": 2},
        {"id": 2, "tab_type": 2, "recommended": true, "parent_mission_id": 1},
        {"id": 3, "tab_type": 2, "parent_mission_id": 2},
        {"id": 4000000000, "tab_type": 3, "parent_mission_id": 99},
        {"id": 5, "tab_type": 6, "recommended": true},
        {"id": 6, "tab_type": 6, "recommended": true, "end_at_message": "1/12 まで"}]})")
                                                          ->getRoot());
    const auto shown = [&](int tab) {
        std::vector<int64_t> ids;
        for (const MissionInfo& mission : missions)
            if (isMissionShown(missions, mission, tab)) ids.push_back(mission.id);
        return ids;
    };
    EXPECT_THAT(shown(MissionInfo::kRecommended), testing::ElementsAre(2, 6))
        << "1 is received, 5 has no tag";
    EXPECT_THAT(shown(MissionInfo::kQuest), testing::ElementsAre(1, 2));
    EXPECT_THAT(shown(MissionInfo::kComposition), testing::ElementsAre(4'000'000'000))
        << "its parent isn't in the answer";
}

TEST(DailyMissions, LieAsThePlayerLaidThemUntilTheCardsChange)
{
    const auto answer = JSON::parse(R"({"expire_at": "4:00", "user_tarot_card_missions": [
        {"id": 10, "tarot_card_number": 1, "mode": 0}, {"id": 20, "tarot_card_number": 2, "mode": 0},
        {"id": 30, "tarot_card_number": 3, "mode": 0}, {"id": 11, "tarot_card_number": 1, "mode": 1},
        {"id": 21, "tarot_card_number": 2, "mode": 1}, {"id": 31, "tarot_card_number": 3, "mode": 1}]})");
    const auto ids = [](const DailyMissions& day) {
        std::vector<int> ids;
        for (const DailyMissionCard& card : day.cards)
            ids.push_back(day.find(card) ? day.find(card)->mission.id : 0);
        return ids;
    };
    DailyMissions day = DailyMissions::read(answer->getRoot());
    EXPECT_THAT(ids(day), testing::ElementsAre(10, 20, 30));
    ASSERT_TRUE(day.turn(2));
    EXPECT_THAT(ids(day), testing::ElementsAre(10, 21, 30));
    EXPECT_FALSE(day.turn(7));

    DailyMissions later = DailyMissions::read(answer->getRoot());
    later.restore(day.cards);
    EXPECT_THAT(ids(later), testing::ElementsAre(10, 21, 30));

    DailyMissions otherCards = DailyMissions::read(answer->getRoot());
    otherCards.restore({{{1, 1}, {2, 1}, {4, 1}}});
    EXPECT_THAT(ids(otherCards), testing::ElementsAre(10, 20, 30));

    DailyMissions rewarded = DailyMissions::read(answer->getRoot());
    for (DailyMissions::Entry& entry : rewarded.entries)
        entry.mission.status = DailyMissions::kAchieved;
    rewarded.entries[1].mission.status = DailyMissions::kUnderWay; // 20
    rewarded.entries[2].mission.status = DailyMissions::kReceived; // 30
    rewarded.turnRewardsUp();
    EXPECT_THAT(ids(rewarded), testing::ElementsAre(10, 21, 30)) << "10 has a reward, too, and 30 has paid";

    DailyMissions chosen = DailyMissions::read(answer->getRoot());
    chosen.entries.front().mission.status = DailyMissions::kAchieved; // 10
    chosen.turn(1);
    chosen.turnRewardsUp();
    EXPECT_THAT(ids(chosen), testing::ElementsAre(11, 20, 30)) << "the player works on 11";

    DailyMissions oneSided = DailyMissions::read(answer->getRoot());
    oneSided.entries.pop_back(); // 31
    EXPECT_FALSE(oneSided.turn(3));
    EXPECT_THAT(ids(oneSided), testing::ElementsAre(10, 20, 30)) << "it would be gone, with its reward";

    const DailyMissions none = DailyMissions::read(JSON::Value());
    EXPECT_THAT(ids(none), testing::ElementsAre(0, 0, 0));
}
