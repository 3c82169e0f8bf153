#include "tests/server/GameServerTest.h"

namespace server {
namespace {

class TutorialServer : public GameServerTest {
protected:
    TutorialServer()
    {
        server->api().setNewcomer("new");
        client.logIn(kInstallation);
    }

    Reply post(const char* step, const Object& body = {{"none", 0}})
    {
        return client.post(std::string("/tutorials/") + step, body);
    }
    int64_t user(const char* name)
    {
        return client.get("/users/info")[("current_user/" + std::string(name)).c_str()].asInteger();
    }
    /// The numbers of the first team's units.
    std::string team()
    {
        std::string numbers;
        const Reply teams = client.get("/decks");
        for (const char* place : {"card_1", "card_2", "card_3", "card_4"})
            numbers += teams["decks"].getValue(0).getValue(place).getValue("number").asNumber("-") + " ";
        return numbers;
    }

    Client client{*server};
};

TEST_F(TutorialServer, TheChoiceStandsOnlyAfterTheFirstBattlesReward)
{
    EXPECT_EQ(post("select_card", {{"card_id", 3}}).status, 400) << "it isn't among the starters";
    post("select_card", {{"card_id", 2}});
    EXPECT_EQ(team(), "2 9 13 - ");
    post("select_card", {{"card_id", 395}});
    EXPECT_EQ(team(), "395 9 13 - ");
    EXPECT_EQ(user("card_count"), 3);
    post("quest_clear_bonus");
    post("select_card", {{"card_id", 76}});
    EXPECT_EQ(team(), "395 9 13 - ");
}

TEST_F(TutorialServer, AnotherChoiceTakesTheFormerStarterAwayWhereverItStands)
{
    post("select_card", {{"card_id", 2}});
    const Reply teams = client.get("/decks");
    const ValueMediator first = teams["decks"].getValue(0);
    client.post("/decks/1",
                {{"deck", Object{{"card_1", first.getValue("card_2/user_card_id").asInteger()},
                                 {"card_2", first.getValue("card_1/user_card_id").asInteger()}}}});
    post("select_card", {{"card_id", 395}});
    EXPECT_EQ(team(), "9 395 13 - ");
    EXPECT_EQ(user("card_count"), 3);
}

TEST_F(TutorialServer, EachStepGivesOnce)
{
    EXPECT_TRUE(client.get("/users/info")["current_user/tutee"].asBoolean());
    post("quest_clear_bonus");
    const int64_t before = user("dpoint");
    EXPECT_EQ(client.get("/gifts")["gift_count"].asInteger(), 0) << "there is no starter yet";
    post("select_card", {{"card_id", 2}});

    for (int i = 0; i < 2; ++i) {
        post("quest_clear_bonus");
        EXPECT_EQ(user("dpoint"), before + 5);
        EXPECT_EQ(client.get("/gifts")["gift_count"].asInteger(), 1);
    }
    const Reply fusion = post("composition_execute");
    const int64_t level = fusion["after_user_card/level"].asInteger();
    EXPECT_GT(level, fusion["before_user_card/level"].asInteger());
    EXPECT_EQ(post("composition_execute")["after_user_card/level"].asInteger(), level);

    const int64_t gift = client.get("/gifts")["gifts"].getValue(0).getValue("gift_id").asInteger();
    const Reply received = client.post("/gifts/" + std::to_string(gift) + "/receive", {{"none", 0}});
    EXPECT_EQ(received["user_get_cards"].getValue(0).getValue("rank").asInteger(), 2) << "it has merged";

    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(post("finish_tutee")["current_user/tutee"].asBoolean(true));
        EXPECT_EQ(user("dpoint"), before + 55);
    }
    post("quest_clear_bonus");
    EXPECT_EQ(user("dpoint"), before + 55) << "the lessons are over";

    const Reply again = post("composition_execute");
    EXPECT_EQ(again["before_user_card/level"].asInteger(), level);
    EXPECT_GT(again["after_user_card/level"].asInteger(), level) << "it's shown once more";
    EXPECT_EQ(client.get("/decks")["decks"].getValue(0).getValue("card_1/level").asInteger(), level);
}

TEST_F(TutorialServer, TheStarterHasGrownAlsoWhenTheFusionNeverArrived)
{
    post("select_card", {{"card_id", 2}});
    post("finish_tutee");
    EXPECT_GT(client.get("/decks")["decks"].getValue(0).getValue("card_1/level").asInteger(), 1);
}

TEST_F(TutorialServer, WhatWasLearntOutlivesADamagedFileBeforeTheSecondStart)
{
    post("select_card", {{"card_id", 395}});
    post("finish_tutee");
    startDamaged();
    client = Client(*server);
    client.logIn(kInstallation);
    EXPECT_EQ(team(), "395 9 13 - ");
}

TEST_F(TutorialServer, WhoSkipsAllLessonsHasATeamAllTheSame)
{
    post("finish_tutee");
    EXPECT_EQ(team(), "2 9 13 - ");
}

} // namespace
} // namespace server
