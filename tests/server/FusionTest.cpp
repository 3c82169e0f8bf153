#include "tests/server/GameServerTest.h"

namespace server {
namespace {

constexpr int kFrog = 45, kRedPromotion = 51, kBluePromotion = 52, kFox = 2;

class FusionTest : public GameServerTest {
protected:
    FusionTest() : game(*server)
    {
        game.logIn(kInstallation);
        command("set coins 1000");
    }

    /// The player's units of a kind.
    std::vector<int64_t> unitsOf(int number)
    {
        std::vector<int64_t> ids;
        const Reply owned = game.get("/user_cards");
        for (const ValueMediator unit : owned["user_cards"])
            if (unit.getValue("number").asInteger() == number)
                ids.push_back(unit.getValue("user_card_id").asInteger());
        return ids;
    }
    Reply fuse(int64_t base, const std::vector<int64_t>& materials, const std::string& key = "")
    {
        Object body = {{"master_user_card_id", base},
                       {"slave_user_card_ids", Array(materials.begin(), materials.end())}};
        if (!key.empty()) body["request_key"] = key;
        return game.post("/compositions/execute", body);
    }
    int64_t money() { return game.get("/users/home")["current_user/current_money"].asInteger(); }

    Client game;
};

TEST_F(FusionTest, AUnitGrowsByWhatTheListPromisedAndOnlyOnce)
{
    command("give unit 45 2");
    const int64_t fox = unitsOf(kFox).at(0);
    const std::vector<int64_t> frogs = unitsOf(kFrog);
    const Reply promised = game.post("/compositions/slave_user_cards", {{"master_user_card_id", fox}});
    int64_t exp = 0;
    for (const ValueMediator one : promised["slave_infos"]) {
        EXPECT_NE(one.getValue("user_card_id").asInteger(), fox);
        if (one.getValue("user_card_id").asInteger() == frogs.at(0))
            exp = one.getValue("increase_exp").asInteger();
    }
    EXPECT_GT(exp, 0);

    for (int time = 0; time < 2; ++time) {
        const Reply done = fuse(fox, {frogs[0]}, "key");
        EXPECT_EQ(done["after_user_card/exp"].asInteger(), done["before_user_card/exp"].asInteger() + exp);
        EXPECT_EQ(done["success_rank"].asInteger(), 2) << "it rose by many levels";
    }
    EXPECT_EQ(unitsOf(kFrog).size(), frogs.size() - 1);
    EXPECT_EQ(money(), 1000 - promised["unit_cost"].asInteger());
}

TEST_F(FusionTest, WhoCannotBeFedIsKeptAndNothingIsPaid)
{
    command("give unit 45 11");
    command("give unit 52 1");
    const int64_t fox = unitsOf(kFox).at(0), blue = unitsOf(kBluePromotion).at(0);
    const std::vector<int64_t> frogs = unitsOf(kFrog);
    const int64_t member =
        game.get("/decks")["decks"].getValue(0).getValue("card_1/user_card_id").asInteger();
    EXPECT_TRUE(fuse(frogs[0], {frogs[1], member})["errors"]) << "one is in a team";
    EXPECT_TRUE(fuse(frogs[0], {frogs[0]})["errors"]) << "it can't eat itself";
    EXPECT_TRUE(fuse(fox, {frogs[0], frogs[0]})["errors"]) << "twice the same";
    EXPECT_TRUE(fuse(fox, {blue})["errors"]) << "a promotion of another element";
    EXPECT_TRUE(fuse(1234567, {frogs[0]})["errors"]);
    EXPECT_NE(fuse(fox, {}).status, 200);
    EXPECT_NE(fuse(fox, frogs).status, 200) << "eleven";
    command("set coins 99");
    EXPECT_TRUE(fuse(fox, {frogs[0]})["errors"]) << "too little money";
    EXPECT_EQ(money(), 99);
    EXPECT_EQ(unitsOf(kFrog), frogs);
}

TEST_F(FusionTest, OnWednesdaysEverySecondOneFeedsHalfAsMuchAgain)
{
    setNow("2026-01-14T12:00:00");
    game.logIn(kInstallation);
    command("set coins 9000");
    command("give unit 43 20");
    command("give unit 24 1");
    const int64_t tiger = unitsOf(24).at(0);
    int feasts = 0;
    for (const int64_t frog : unitsOf(43)) {
        const Reply done = fuse(tiger, {frog});
        const int64_t gained =
            done["after_user_card/exp"].asInteger() - done["before_user_card/exp"].asInteger();
        if (gained != 1500) {
            EXPECT_EQ(gained, 2250);
            EXPECT_EQ(done["success_rank"].asInteger(), 2);
            ++feasts;
        }
    }
    EXPECT_GT(feasts, 0);
    EXPECT_LT(feasts, 20);

    command("give unit 51 12");
    for (const int64_t promotion : unitsOf(kRedPromotion))
        EXPECT_EQ(fuse(unitsOf(kFox).at(0), {promotion})["success_rank"].asInteger(), 1)
            << "it feeds nothing, so there is nothing more of it";
}

TEST_F(FusionTest, ALevelAndTheHighestRankBringASoulChip)
{
    command("set coins 9000");
    command("give unit 45 10");
    command("give unit 51 4");
    const int64_t fox = unitsOf(kFox).at(0);
    const Reply fed = fuse(fox, unitsOf(kFrog));
    EXPECT_EQ(fed["before_user_card/life_point"].asInteger(), 3);
    EXPECT_EQ(fed["after_user_card/life_point"].asInteger(), 4);
    EXPECT_EQ(fuse(fox, unitsOf(kRedPromotion))["rank_up_composition_user_card/life_point"].asInteger(), 5);
}

TEST_F(FusionTest, APromotionBringsARankAndALevelAndARingAtTheTop)
{
    command("give unit 51 6");
    const int64_t fox = unitsOf(kFox).at(0);
    std::vector<int64_t> frogs = unitsOf(kRedPromotion);
    const Reply first = fuse(fox, {frogs.back()});
    frogs.pop_back();
    EXPECT_TRUE(first["all_has_rank_up_effect"].asBoolean());
    EXPECT_EQ(first["got_ring_quantity"].asInteger(), 0);
    EXPECT_GT(first["after_user_card/skill_info/command_skill_exp"].asInteger(),
              first["before_user_card/skill_info/command_skill_exp"].asInteger());
    for (const char* key : {"rank", "level"})
        EXPECT_EQ(first["rank_up_composition_user_card"].getValue(key).asInteger(),
                  first["before_user_card"].getValue(key).asInteger() + 1)
            << key;

    const Reply rest = fuse(fox, frogs);
    EXPECT_EQ(rest["rank_up_composition_user_card/rank"].asInteger(), 5);
    EXPECT_EQ(rest["got_ring_quantity"].asInteger(), 2);
}

TEST_F(FusionTest, NothingIsFedToAUnitThatGainsNothingFromIt)
{
    command("set coins 2000");
    command("set level 40");
    command("give unit 51 11");
    const int64_t fox = unitsOf(kFox).at(0);
    std::vector<int64_t> frogs = unitsOf(kRedPromotion);
    const int64_t last = frogs.back();
    frogs.pop_back();
    EXPECT_EQ(fuse(fox, frogs)["rank_up_composition_user_card/rank"].asInteger(), 5);

    const int64_t before = money();
    EXPECT_TRUE(fuse(fox, {last})["errors"]) << "it would only be a ring";
    EXPECT_EQ(unitsOf(kRedPromotion), std::vector{last});
    EXPECT_EQ(money(), before);
}

} // namespace
} // namespace server
