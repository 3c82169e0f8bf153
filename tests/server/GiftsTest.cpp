#include "tests/server/GameServerTest.h"

namespace server {
namespace {

/// The gift box, missions and fortune cards, whose rewards end there.
class Gifts : public GameServerTest {
protected:
    Gifts() { client.logIn(kInstallation); }

    int64_t waiting() { return client.get("/gifts")["gift_count"].asInteger(); }
    /// The status of the answer.
    int64_t receive(int64_t gift)
    {
        return client.post("/gifts/" + std::to_string(gift) + "/receive", {})["status"].asInteger(-1);
    }
    int64_t newest() { return client.get("/gifts")["gifts"].getValue(0).getValue("gift_id").asInteger(); }

    Client client{*server};
};

TEST_F(Gifts, AreReceivedOnceAlsoWhenTheAnswerWasLost)
{
    command("send coins 500");
    const int64_t gift = newest();
    command("set coins 0");
    EXPECT_EQ(receive(gift), 0);
    EXPECT_EQ(receive(gift), 0);
    command("has coins 500");
    EXPECT_EQ(waiting(), 0);
    const Reply box = client.get("/gifts");
    ASSERT_EQ(box["gifts"].getLength(), 1u) << "it stays on the list";
    EXPECT_FALSE(box["gifts"].getValue(0).getValue("receivable").asBoolean(true));
    EXPECT_EQ(client.post("/gifts/999999/receive", {}).status, 404);
}

TEST_F(Gifts, WaitWhileTheyDoNotFit)
{
    enum { kBoxIsFull = 1, kPointsAreFull = 2, kItemIsFull = 3 };
    command("set friend_points 999999");
    command("set stone 1 999");
    command("set capacity 1");
    const std::pair<const char*, int> kCases[] = {
        {"unit 45 1", kBoxIsFull}, {"friend_points 1", kPointsAreFull}, {"stone 1 1", kItemIsFull}};
    for (const auto& [gift, status] : kCases) {
        command(std::string("send ") + gift);
        EXPECT_EQ(receive(newest()), status) << gift;
    }
    EXPECT_EQ(waiting(), 3);

    command("send coins 500");
    const Reply all = client.post("/gifts/receive", {{"request_key", "all-1"}});
    EXPECT_EQ(all["received_count"].asInteger(), 1);
    EXPECT_EQ(all["status"].asInteger(), 1) << "some are left";
    EXPECT_EQ(waiting(), 3);
}

TEST_F(Gifts, TellWhatAUnitHasGainedByItsDouble)
{
    command("send unit 12 1"); // the player has one, whose ability isn't learnt yet
    command("send unit 45 1");
    const Reply all = client.post("/gifts/receive", {{"request_key", "all-1"}});
    const ValueMediator grown = all["user_get_cards"].getValue(0), frog = all["user_get_cards"].getValue(1);
    EXPECT_EQ(grown.getValue("auto_composition_times").asInteger(), 1);
    EXPECT_FALSE(grown.getValue("support_skill"));
    EXPECT_TRUE(grown.getValue("link_skill/name"));
    EXPECT_EQ(grown.getValue("change_link_skill_level").getValue(1).asInteger(), 2);
    EXPECT_FALSE(frog.getValue("link_skill"));
    EXPECT_EQ(all["received_cards"].getLength(), 2u);

    command("give unit 12 2");
    command("send unit 12 1"); // its highest rank brings a soul chip
    const Reply last = client.post("/gifts/receive", {{"request_key", "all-2"}});
    EXPECT_EQ(copyOf(last["user_get_cards"].getValue(0).getValue("changes/life_point")).serialize(), "[3,4]");
}

TEST_F(Gifts, MissionsPayOnceAndOpenTheNext)
{
    const auto find = [&](int64_t id) {
        const Reply reply = client.get("/missions");
        for (const ValueMediator mission : reply["missions"])
            if (mission.getValue("id").asInteger() == id) return mission.getValue("status").asInteger();
        return int64_t{-1};
    };
    enum { kUnderWay, kAchieved, kReceived };
    const int64_t before = waiting();
    const int64_t receivable = client.get("/users/home")["mission/receivable_count"].asInteger();
    EXPECT_EQ(find(1), kAchieved) << "the first stage is cleared";
    EXPECT_EQ(find(2), kUnderWay);
    EXPECT_EQ(client.put("/user_missions/2/received")["gift_count"].asInteger(), before);

    for (int tries = 0; tries < 2; ++tries) {
        const Reply received = client.put("/user_missions/1/received");
        EXPECT_EQ(received["gift_count"].asInteger(), before + 1);
        EXPECT_EQ(received["mission/receivable_count"].asInteger(), receivable - 1);
    }
    EXPECT_EQ(find(1), kReceived);

    command("set cleared 11003");
    EXPECT_EQ(client.put("/user_missions/3/received")["gift_count"].asInteger(), before + 1)
        << "its parent comes first";
    client.put("/user_missions/2/received");
    EXPECT_EQ(client.put("/user_missions/3/received")["gift_count"].asInteger(), before + 3);
}

TEST_F(Gifts, AFortuneCardPaysForOneOfItsMissionsADay)
{
    constexpr int kTooLate = 27000;
    replaceTable("fortune_cards", R"({"help": 13, "cards": [{"number": 1, "name": "a",
        "upright": {"text": "", "deed": "receive_gift", "times": 1, "reward": "coins 1"},
        "reversed": {"text": "", "deed": "receive_gift", "times": 2, "reward": "coins 2"}}]})");
    start();
    client = Client(*server);
    client.logIn(kInstallation);
    const auto home = [&](const char* key) { return client.get("/users/home")[key].asInteger(); };
    EXPECT_FALSE(client.get("/users/home")["tarot_card_mission_api_hit"].asBoolean(true));
    EXPECT_EQ(client.get("/user_tarot_card_missions")["user_tarot_card_missions"].getLength(), 2u);
    EXPECT_TRUE(client.get("/users/home")["tarot_card_mission_api_hit"].asBoolean());
    const auto receiveCard = [&](const char* id) {
        return client.put(std::string("/user_tarot_card_missions/") + id + "/received")["errors/code"]
            .asInteger();
    };
    EXPECT_EQ(receiveCard("10"), kTooLate) << "nothing done yet";

    for (int i = 0; i < 2; ++i) {
        command("send coins 1");
        receive(newest());
    }
    EXPECT_EQ(home("receivable_tarot_card_mission_reward_count"), 1);
    EXPECT_EQ(receiveCard("11"), 0);
    EXPECT_EQ(receiveCard("10"), kTooLate) << "the card has paid";
    EXPECT_EQ(home("receivable_tarot_card_mission_reward_count"), 0);

    setNow("2026-01-11T04:00:01");
    client.logIn(kInstallation);
    EXPECT_FALSE(client.get("/users/home")["tarot_card_mission_api_hit"].asBoolean(true));
    EXPECT_EQ(receiveCard("10"), kTooLate) << "a new day asks for new deeds";
}

TEST_F(Gifts, WhoComesBackGetsOneOnEachOfTheNextVisits)
{
    const auto welcome = [&](const char* day) {
        setNow(day);
        client.logIn(kInstallation);
        return client.get("/users/home")["current_come_back_campaign_reward/text"].asString();
    };
    EXPECT_EQ(welcome("2026-01-11T12:00:00"), "") << "one day is no absence";
    EXPECT_EQ(welcome("2026-02-10T12:00:00"), "ダイヤ×30");
    EXPECT_EQ(welcome("2026-02-10T13:00:00"), "");
    EXPECT_EQ(welcome("2026-02-12T12:00:00"), "ゴールド×20000");
    EXPECT_EQ(welcome("2026-02-13T12:00:00"), "まんぷくガエル×3");
    EXPECT_EQ(welcome("2026-02-14T12:00:00"), "");
    EXPECT_EQ(waiting(), 4) << "and a letter came with the first";
}

} // namespace
} // namespace server
