#include "home/main/HomeData.h"

#include <gmock/gmock.h>

namespace {

HomeData read(const char* json)
{
    return HomeData::read(JSON::parse(json)->getRoot(),
                          [](const std::string& name) { return name != "gone.png"; });
}

std::vector<std::string> pictures(const HomeData& home)
{
    std::vector<std::string> names;
    for (const BannerInfo& banner : home.banners)
        names.push_back(banner.filePath);
    return names;
}

} // namespace

TEST(HomeData, BannersAreInTheOrderInWhichTheStripTurns)
{
    const HomeData home = read(R"({"banners": [{"file_path": "a.png"}, {"file_path": "gone.png"},
        {"file_path": "b.png"}, {"file_path": "c.png"}, {"file_path": "d.png"}]})");
    EXPECT_THAT(pictures(home), testing::ElementsAre("a.png", "d.png", "c.png", "b.png"));
}

TEST(HomeData, TheEventButtonLeadsToTheStagesWithoutAnEvent)
{
    for (const char* answer : {"{}", R"({"point_event_banner": {"file_path": "", "target_page": 15}})"}) {
        const HomeData home = read(answer);
        EXPECT_FALSE(home.eventButton.isEvent);
        EXPECT_EQ(home.eventButton.targetPage, EvtButtonInfo::kStages);
    }
    const HomeData home = read(
        R"({"point_event_banner": {"file_path": "event.png", "target_page": 15, "end_at": "2026-01-12T04:00"}})");
    EXPECT_TRUE(home.eventButton.isEvent);
    EXPECT_EQ(home.eventButton.targetPage, 15);
}

TEST(HomeData, OnlyFriendsWhoHaveRisenAreListed)
{
    const HomeData home = read(R"({"support_bonus": {"fellows": [
        {"name": "same", "from_pre_fellow_rank": 2, "from_fellow_rank": 2},
        {"name": "from", "from_pre_fellow_rank": 1, "from_fellow_rank": 2},
        {"name": "to", "to_pre_fellow_rank": 1, "to_fellow_rank": 2}]}})");
    ASSERT_TRUE(home.supportBonus);
    EXPECT_TRUE(home.supportBonus->hasFellows);
    ASSERT_EQ(home.supportBonus->fellows.size(), 2u);
    EXPECT_EQ(home.supportBonus->fellows[0].name, "from");
    EXPECT_EQ(home.supportBonus->fellows[1].name, "to");
    EXPECT_FALSE(read("{}").supportBonus);
}

TEST(HomeData, LoginBonusesAreShownOneAfterTheOther)
{
    HomeData home = read(R"({"limited_login_bonus": [
        {"id": 1, "visible": true, "login_count": 0},
        {"id": 2, "visible": true, "login_count": 3,
         "bonus_items": [[{"content_type": "Card", "card": {"number": 36}}, {"quantity": 10}],
                         [{"content_type": "Honor", "content_kind": 12}]]},
        {"id": 3, "visible": true, "login_count": 1}]})");
    LimitedLoginBonusInfo* bonus = home.nextLoginBonus();
    ASSERT_TRUE(bonus);
    EXPECT_EQ(bonus->id, 2);
    ASSERT_EQ(bonus->days.size(), 2u);
    EXPECT_EQ(bonus->days[0][0].card->number, 36);
    EXPECT_EQ(bonus->days[0][1].quantity, 10);
    EXPECT_EQ(GiftUtil::getGiftFile(bonus->days[1][0].gift()), "honor_icon_0012.png");
    bonus->visible = false;
    EXPECT_EQ(home.nextLoginBonus()->id, 3);
    home.nextLoginBonus()->visible = false;
    EXPECT_FALSE(home.nextLoginBonus());
}

TEST(HomeData, BentAnswersTellNothing)
{
    for (const char* answer :
         {R"({"banners": 3, "bingo": [], "support_bonus": null, "point_event_banner": "x"})",
          R"({"limited_login_bonus": [1, [], {"bonus_items": [3, {}]}]})", "[]", "7"}) {
        HomeData home = read(answer);
        EXPECT_TRUE(home.banners.empty());
        EXPECT_EQ(home.bingo.id, 0);
        EXPECT_FALSE(home.supportBonus);
        EXPECT_FALSE(home.nextLoginBonus());
    }
}
