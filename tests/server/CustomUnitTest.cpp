#include "tests/server/GameServerTest.h"

namespace server {
namespace {

/// The veteran's clockwork cat.
class CustomUnitTest : public GameServerTest {
protected:
    CustomUnitTest()
    {
        EXPECT_TRUE(server->api().setNewcomer("veteran"));
        game.logIn(kInstallation);
    }

    Reply look() { return game.get("/user_custom_card"); }
    Reply build(Object wanted, const char* key)
    {
        return game.ask(WebRequest::kPut, "/user_custom_card",
                        {{"custom_info", std::move(wanted)}, {"request_key", key}});
    }
    static Object grow(int type, int steps, int breaks = 0)
    {
        return {{"growth_parameters",
                 Array{Object{{"type", type}, {"growth_count", steps}, {"limit_break_count", breaks}}}}};
    }

    Client game{*server};
};

TEST_F(CustomUnitTest, StepsCostEnergyOnceAndShowOnTheUnit)
{
    const Reply before = look();
    for (int tries = 0; tries < 2; ++tries)
        EXPECT_FALSE(build(grow(1, 3), "once")["errors"]);
    const Reply after = look();
    EXPECT_EQ(after["energy"].asInteger(), before["energy"].asInteger() - 300);
    EXPECT_EQ(after["customize_card_info/attack"].asInteger(),
              before["customize_card_info/attack"].asInteger() + 180);
    EXPECT_EQ(after["parameters"].getValue(0).getValue("growth_count").asInteger(), 3);
}

TEST_F(CustomUnitTest, IsLentAndCanBeNeitherSoldNorFed)
{
    command("set coins 1000");
    const int64_t cat = game.unitOf(79);
    EXPECT_TRUE(game.post("/user_cards/disposal", {{"target_ids", Array{cat}}})["errors"]);
    EXPECT_TRUE(game.post("/compositions/execute", {{"master_user_card_id", game.unitOf(1)},
                                                    {"slave_user_card_ids", Array{cat}}})["errors"]);
    EXPECT_EQ(look()["customize_card_info/user_card_id"].asInteger(), cat);
}

TEST_F(CustomUnitTest, AFeatherAllowsMoreSteps)
{
    EXPECT_NE(build(grow(1, 11), "too far").status, 200);
    EXPECT_NE(build(grow(1, 0, 1), "too early").status, 200);
    build(grow(1, 10), "all");
    const int64_t feathers = look()["limit_break_item_count"].asInteger();
    EXPECT_FALSE(build(grow(1, 0, 1), "break")["errors"]);
    EXPECT_EQ(look()["limit_break_item_count"].asInteger(), feathers - 1);
    EXPECT_FALSE(build(grow(1, 2), "further")["errors"]);
}

TEST_F(CustomUnitTest, ItsHighestValueHoldsHoweverARequestNamesTheSteps)
{
    constexpr int kReach = 4;
    const auto reach = [&] { return look()["customize_card_info/reach"].asInteger(); };
    const int64_t highest = look()["parameters"].getValue(kReach - 1).getValue("status_limit").asInteger();
    Array steps = {Object{{"type", kReach}, {"growth_count", 10}}};
    for (int i = 0; i < 5; ++i) {
        steps.push_back(Object{{"type", kReach}, {"limit_break_count", 1}});
        steps.push_back(Object{{"type", kReach}, {"growth_count", 2}});
    }
    build({{"growth_parameters", std::move(steps)}}, "all at once");
    EXPECT_LE(reach(), highest + 1) << "only the last step may go beyond";
}

TEST_F(CustomUnitTest, AKeptTeamBringsItNoMoreThanItCanCarryNow)
{
    replaceTable(
        "players/builder",
        R"({"like": "veteran", "units": [{"number": 79, "level": 40, "limit_breaks": 4, "place": 1}]})");
    start();
    ASSERT_TRUE(server->api().setNewcomer("builder"));
    game = Client(*server);
    game.logIn("builder0123456789abcdef012345678");
    const Object attached = {{"attachments", Array{game.unitOf(24), game.unitOf(32)}}};
    ASSERT_TRUE(game.post("/decks/1/position/1/attach", attached)["errors"]) << "it has room for one";
    build(grow(3, 2), "more room");
    ASSERT_FALSE(game.post("/decks/1/position/1/attach", attached)["errors"]);

    game.post("/user_kept_decks/1", {{"user_deck_id", 1}});
    game.ask(WebRequest::kPut, "/user_custom_card/reset", {{"request_key", "reset"}});
    const Reply loaded = game.post("/decks/1/load", {{"user_kept_deck_id", 1}});
    EXPECT_GE(loaded["deck/card_1/remaining_charm"].asInteger(), 0);
    EXPECT_TRUE(loaded["message"]);
}

TEST_F(CustomUnitTest, AResetGivesBackWhatTheNumbersHaveCost)
{
    const Reply before = look();
    build(grow(1, 10), "1");
    build(grow(1, 0, 1), "2");
    build(grow(7, -4), "3");
    game.ask(WebRequest::kPut, "/user_custom_card/reset", {{"request_key", "4"}});
    const Reply after = look();
    EXPECT_EQ(after["energy"].asInteger(), before["energy"].asInteger() - 400) << "its size stays";
    EXPECT_EQ(after["limit_break_item_count"].asInteger(), before["limit_break_item_count"].asInteger());
    EXPECT_EQ(after["customize_card_info/attack"].asInteger(),
              before["customize_card_info/attack"].asInteger());
}

TEST_F(CustomUnitTest, AClearedFloorKeepsItsTeamAsItIs)
{
    const int64_t cat = look()["customize_card_info/user_card_id"].asInteger();
    game.post("/decks/5000101", {{"deck", Object{{"card_1", cat}}}});
    build(grow(1, 1), "1");
    EXPECT_EQ(look()["disable_initialize_status"].asInteger(-1), 0);

    const Object floor = {
        {"challenge_id",
         game.post("/quests/5000101/start", {{"deck_order", 1}})["challenge_id"].asInteger()}};
    game.post("/quests/5000101/execute", floor);
    game.post("/quests/5000101/finish", floor);
    EXPECT_EQ(look()["disable_initialize_status"].asInteger(), 1);
    EXPECT_TRUE(game.ask(WebRequest::kPut, "/user_custom_card/reset", {{"request_key", "2"}})["errors"]);
    EXPECT_EQ(look()["parameters"].getValue(0).getValue("growth_count").asInteger(), 1);
}

TEST_F(CustomUnitTest, SkillsTakeTheirPlaces)
{
    const int64_t energy = look()["energy"].asInteger();
    EXPECT_NE(build({{"anti_area_skill_id_1", 10100001}, {"anti_area_skill_id_2", 10100001}}, "same").status,
              200);
    EXPECT_FALSE(build({{"link_skill_id", 9105001}, {"anti_area_skill_id_1", 10500001}}, "skills")["errors"]);
    const Reply after = look();
    EXPECT_EQ(after["energy"].asInteger(), energy - 800);
    EXPECT_EQ(after["customize_card_info/link_skill/skill_id"].asInteger() / 1000, 9105);
    EXPECT_FALSE(after["customize_card_info/leader_skill"]);
    EXPECT_EQ(after["customize_card_info/anti_area_skill_id_1"].asInteger(), 10500002)
        << "at the place's level";
    EXPECT_NE(build({{"link_skill_id", 9105001}}, "again").status, 200);
}

TEST_F(CustomUnitTest, TooLittleEnergyChangesNothing)
{
    build(grow(1, 10), "1");
    build(grow(2, 10), "2");
    build(grow(4, 10), "3");
    build(grow(5, 10), "4");
    build(grow(6, 8), "5");
    const Reply before = look(); // 200 are left
    EXPECT_TRUE(build(grow(7, 3), "6")["errors"]);
    EXPECT_EQ(look()["energy"].asInteger(), before["energy"].asInteger());
    EXPECT_EQ(look()["parameters"].getValue(6).getValue("growth_count").asInteger(), 0);
}

} // namespace
} // namespace server
