#include "battle/store/DungeonData.h"
#include "engine/ui/menu.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"
#include "quest/modes/TimeBorders.h"
#include "tests/game/core/Requests.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/units/Shown.h"

TEST(TimeBorders, ThePageOffersTheNextBorderOrElseTheLast)
{
    const auto border = [](int seconds, const char* text) {
        return TimeAttackRewardInfo{.time = seconds * 1000, .rewards = {{.text = text}}};
    };
    const TimeBorders::Borders borders = {border(120, "slow"), border(90, "quick"), border(60, "best")};
    const struct {
        const char* name;
        int seconds;
        const char* offered;
        bool all;
    } kCases[] = {
        {"no time yet", 0, "slow", false},     {"between two", 100, "quick", false},
        {"on a border", 90, "best", false},    {"on the last", 60, "best", true},
        {"beyond the last", 42, "best", true},
    };
    for (const auto& c : kCases) {
        const StageMapTimeAttackInfo record{.bestTime = c.seconds * 1000, .bestTimeRewards = borders};
        ASSERT_EQ(TimeBorders::rewardsToShow(record).size(), 1u) << c.name;
        EXPECT_EQ(TimeBorders::rewardsToShow(record)[0].text, c.offered) << c.name;
        EXPECT_EQ(TimeBorders::hasReachedAll(borders, c.seconds * 1000), c.all) << c.name;
    }
    EXPECT_TRUE(TimeBorders::rewardsToShow({.bestTime = 5}).empty());
}

class ModePages : public Requests {
protected:
    /// The player has chosen the only quest of a special stage.
    static void choose(const std::string& quest)
    {
        StageMapData::deleteData();
        StageMapData::sharedData().setHttpResponseSpecial(
            JSON::parse(fill(R"({"stage_map": {"spots": [{"stage_id": 7, "status": 11, "quests": [{%s}]}]}})",
                             {quest}))
                ->getRoot());
        StageMapData::sharedData().SMI_readQuestInfosFromJSON(StagePart::kSpecial, 7);
        MapPlace::sSetLastPartId(StagePart::kSpecial);
        MapPlace::sSetLastContentId(7);
        QuestChoice::sSetLastQuestId(701);
    }

private:
    PlayerFiles files_;
};

TEST_F(ModePages, TheNextRankOfALimitBattleIsHandedToTheBattle)
{
    const MemoryAssets file({{"quest_000000000701.json", R"({"quest": {"title": "race", "step_count": 1,
        "limit_battle": {"1": {"label": "F", "border": 30}, "2": {"label": "E", "border": 25, "walls_num": 3}}}})"},
                             {"quest_000000000702.json", R"({"quest": {"title": "stroll", "step_count": 1}})"}});
    const struct {
        const char* name;
        int current, next;
        const char *from, *to;
        int border;
    } kCases[] = {
        {"the first time", 0, 1, "", "F", 30},
        {"one rank up", 1, 2, "F", "E", 25},
        {"a rank that isn't there", 2, 9, "E", "", 0},
    };
    for (const auto& c : kCases) {
        choose(fill(R"("quest_id": 701, "event_limit_battle": true, "limit_battle_current_level": %d,
                       "limit_battle_next_level": %d}, {"quest_id": 702)", // which has no ranks
                    {c.current, c.next}));
        ASSERT_TRUE(ScreenRegister::open("QuestScoringStageScene"));
        const auto& rank = DungeonData::sharedData().getQuestLimitBattleInfo();
        EXPECT_EQ(rank.currentRank, c.from) << c.name;
        EXPECT_EQ(rank.nextRank, c.to) << c.name;
        EXPECT_EQ(rank.border, c.border) << c.name;
    }
}

TEST_F(ModePages, ATowerThatHasClosedMeanwhileIsLeftForTheList)
{
    Installation::setAnswers([](const server::HttpRequest&) {
        return server::HttpResponse{.body = R"({"stage_map": {"spots": []}})"};
    });
    choose(R"("quest_id": 701)");
    ASSERT_TRUE(ScreenRegister::open("QuestTowerBattleScene"));
    EXPECT_TRUE(until([] { return ScreenRegister::runningName() == "QuestSelectScene"; }));
}

namespace {

class Supporters : public gorvanBase::GXScene<Supporters> {};
const RegisteredScreen<Supporters> supporters("QuestSupporterSelectScene");

constexpr const char* kGreenTeam = R"("card_1": {"user_card_id": 11, "card_id": 1, "main_element": "green"})";

/// A tower of which the server lists one floor, for greens only, and the floor's team.
void answerWithTower(const std::string& tower, const std::string& team = kGreenTeam)
{
    const std::string stage = fill(
        R"({"stage_id": 7, "status": 11, %s, "quests": [{"quest_id": 701, "stage_id": 7, "color_regulation_ids": [3]}]})",
        {tower});
    Installation::setAnswers([stage, team](const server::HttpRequest& request) {
        if (request.path.starts_with("/decks"))
            return server::HttpResponse{.body = fill(R"({"decks": [{%s}]})", {team})};
        return server::HttpResponse{
            .body = fill(R"({"stage_map": {"spot": %s, "spots": [%s]}})", {stage, stage})};
    });
    StageMapData::deleteData();
    StageMapData::sharedData().setHttpResponseSpecial(
        JSON::parse(fill(R"({"stage_map": {"spots": [%s]}})", {stage}))->getRoot());
    MapPlace::sSetLastPartId(StagePart::kSpecial);
    MapPlace::sSetLastContentId(7);
    QuestChoice::sSetLastQuestId(701);
    DungeonData::deleteData();
}

} // namespace

TEST_F(ModePages, OnlyTheTopOfATowerPaysForAllOfIt)
{
    constexpr const char* kReward = R"("stage_clear_reward": {"content_type": "GiftItem::FreeDiamond"})";
    constexpr const char* kRoad =
        R"("deck_type": 4, "requiem_tower_battle": {"current_floor": %d, "last_floor": 6}, %s)";
    const struct {
        const char* name;
        std::string tower;
        size_t rewards;
    } kCases[] = {
        {"the only floor", fill(R"("deck_type": 2, %s)", {kReward}), 1},
        {"of a tower that pays nothing", R"("deck_type": 2)", 0},
        {"the only area that is listed", fill(kRoad, {1, kReward}), 0},
        {"the last area", fill(kRoad, {6, kReward}), 1},
    };
    for (const auto& c : kCases) {
        answerWithTower(c.tower);
        ASSERT_TRUE(ScreenRegister::open("QuestTowerBattleScene"));
        ASSERT_TRUE(until([] { return HttpConnectorTable::count() == 0; }));
        EXPECT_EQ(DungeonData::sharedData().getTowerClearRewards().size(), c.rewards) << c.name;
    }
}

TEST_F(ModePages, WhoMayNotClimbIsToldWhyButASupporterCanBeChanged)
{
    const struct {
        const char* name;
        std::string team;
        const char* refusal; // null: the way leads on
    } kCases[] = {
        {"a supporter who may not enter", kGreenTeam, nullptr},
        {"nobody leads", R"("total_cost": 1)", "リーダーユニットが設定されていません"},
        {"a red leader", R"("card_1": {"user_card_id": 11, "card_id": 1, "main_element": "red"})", "・属性"},
    };
    paintPictures({"qst_btn_challenge02.png"});
    for (const auto& c : kCases) {
        answerWithTower(R"("deck_type": 2)", c.team);
        DungeonData& session = DungeonData::sharedData();
        session.setTowerBattleFloor("1");
        SupporterInfo refused;
        refused.card = {.userCardId = 12, .cardId = 2, .mainElement = "white"};
        session.setSupporterInfo(refused);
        HeaderData::getData().initData({});
        ASSERT_TRUE(ScreenRegister::open("QuestTowerBattleScene"));
        const auto settled = [frames = 0]() mutable {
            return HttpConnectorTable::count() == 0 && ++frames > 90;
        };
        ASSERT_TRUE(until(settled));
        engine::Node* screen = gorvanBase::GXSceneBaseScene::runningLayer();
        engine::MenuItem* challenge = nullptr;
        engine::visit(screen, [&](engine::Node* node) {
            auto* button = engine::as<engine::MenuItem>(node);
            if (button && button->position() == engine::Point{160, 100}) challenge = button;
        });
        ASSERT_NE(challenge, nullptr);
        challenge->activate();
        EXPECT_TRUE(until([&] {
            return c.refusal ? textsIn(screen).find(c.refusal) != std::string::npos
                             : ScreenRegister::runningName() == "QuestSupporterSelectScene";
        })) << c.name;
    }
}
