#include "tests/server/GameServerTest.h"

namespace server {
namespace {

constexpr int kGoldDeer = 17, kGoldTiger = 32,
              kRedFox = 2;      // SR and SSR without limit breaks left, and one with
constexpr int kWhiteTiger = 24; // two limit breaks: one slot

/// The veteran's units and their slots.
class SlotsTest : public GameServerTest {
protected:
    SlotsTest()
    {
        EXPECT_TRUE(server->api().setNewcomer("veteran"));
        game.logIn(kInstallation);
        const Reply owned = game.get("/user_cards");
        for (const ValueMediator unit : owned["user_cards"])
            ids[unit.getValue("number").asInteger()] = unit.getValue("user_card_id").asInteger();
    }

    /// The unit as the player has it now.
    int64_t valueOf(int number, const char* key)
    {
        const Reply owned = game.get("/user_cards");
        for (const ValueMediator unit : owned["user_cards"])
            if (unit.getValue("user_card_id").asInteger() == ids[number]) {
                const ValueMediator value = unit.getValue(key);
                return value.isBoolean() ? value.asBoolean() : value.asInteger(-1);
            }
        return -1;
    }
    Reply needs(const std::string& path, int number)
    {
        return game.get(path + "/?master_user_card_id=" + std::to_string(ids[number]));
    }
    Reply change(const std::string& path, int number, const char* key)
    {
        return game.post(path + "/execute", {{"master_user_card_id", ids[number]}, {"request_key", key}});
    }
    std::string pathOf(int number) { return "/user_cards/" + std::to_string(ids[number]) + "/ability_slots"; }
    Reply raise(int number, const char* levels, const char* key)
    {
        return game.ask(
            WebRequest::kPut, pathOf(number) + "/enhanced",
            {{"slot_1", levels}, {"slot_2", "0"}, {"slot_3", "0"}, {"slot_4", "0"}, {"request_key", key}});
    }

    Client game{*server};
    std::map<int64_t, int64_t> ids; ///< by number
};

TEST_F(SlotsTest, AChangeDoesOnceWhatItPromised)
{
    const struct {
        const char *path, *can, *done;
    } kChanges[] = {
        {"/variable_ability_slots", "can_ability_slot_variable", "is_variable_changed"},
        {"/assist_ability_slots", "can_ability_slot_assist_nize", "is_assist_ability_slot_changed"},
    };
    for (const auto& [path, can, done] : kChanges) {
        SCOPED_TRACE(path);
        const Reply promised = needs(path, kGoldDeer);
        EXPECT_EQ(promised[can].asInteger(), 1);
        const int64_t owned =
            promised["materials"].getValue(0).getValue("current_material_quantity").asInteger();
        const int64_t coins = promised["current_user/current_money"].asInteger();

        EXPECT_FALSE(change(path, kGoldDeer, path)["errors"]);
        EXPECT_FALSE(change(path, kGoldDeer, path)["errors"]) << "the same request, sent again";
        EXPECT_TRUE(change(path, kGoldDeer, "another")["errors"]);
        EXPECT_EQ(valueOf(kGoldDeer, done), 1);
        const Reply after = needs(path, kGoldTiger);
        EXPECT_EQ(after["materials"].getValue(0).getValue("current_material_quantity").asInteger(),
                  owned - 1);
        EXPECT_EQ(after["current_user/current_money"].asInteger(), coins - promised["need_cost"].asInteger());
    }
}

TEST_F(SlotsTest, OnlyUnitsThatAreReadyChange)
{
    EXPECT_TRUE(change("/variable_ability_slots", kRedFox, "1")["errors"]) << "neither gold nor silver";
    EXPECT_TRUE(change("/assist_ability_slots", kRedFox, "2")["errors"]) << "limits left to break";
    EXPECT_EQ(needs("/assist_ability_slots", kRedFox)["can_ability_slot_assist_nize"].asInteger(-1), 0);
    EXPECT_TRUE(game.post("/assist_ability_slots/execute", {{"master_user_card_id", 999'999}})["errors"]);
}

TEST_F(SlotsTest, SlotsRiseByWhatWasPaid)
{
    const Reply before = game.get(pathOf(kWhiteTiger));
    EXPECT_EQ(before["levels"].getLength(), 10U);
    EXPECT_EQ(before["ability_slot_levels"].getCount(), 1U) << "closed slots aren't listed";
    const auto stones = [](const Reply& reply) {
        return reply["materials"].getValue(0).getValue(0).getValue("current_material_quantity").asInteger();
    };

    const int64_t cost = valueOf(kWhiteTiger, "cost");
    for (int tries = 0; tries < 2; ++tries)
        EXPECT_EQ(raise(kWhiteTiger, "5", "a")["errors/code"].asInteger(), 0);
    const Reply after = game.get(pathOf(kWhiteTiger));
    EXPECT_EQ(after["ability_slot_levels/slot_1"].asInteger(), 5);
    EXPECT_EQ(stones(after), stones(before) - 5);
    EXPECT_EQ(after["current_user/current_money"].asInteger(),
              before["current_user/current_money"].asInteger() - 5 * 2000);
    EXPECT_EQ(valueOf(kWhiteTiger, "cost"), cost + 1) << "higher slots cost the team more";

    EXPECT_TRUE(raise(kWhiteTiger, "6", "b")["errors"]) << "beyond the last level";
    for (const char* levels : {"0", "-1", "x", "99999999999999999999"})
        EXPECT_NE(raise(kWhiteTiger, levels, levels).status, 200) << levels;
    EXPECT_NE(raise(kRedFox, "1", "c").status, 200) << "it has no slot";
    EXPECT_EQ(stones(game.get(pathOf(kWhiteTiger))), stones(after));
}

TEST_F(SlotsTest, WhoCannotPayAllOfAPriceKeepsAllOfIt)
{
    constexpr int kTooLittle = 16403;
    command("set coins 1999"); // potions, books and stones are there
    for (const char* path : {"/variable_ability_slots", "/assist_ability_slots"})
        EXPECT_EQ(change(path, kGoldDeer, path)["errors/code"].asInteger(), kTooLittle) << path;
    EXPECT_EQ(raise(kWhiteTiger, "1", "slot")["errors/code"].asInteger(), kTooLittle);
    for (const char* kept : {"has potion 71 99", "has book 11 99", "has stone 5 99", "has coins 1999"})
        command(kept);
}

TEST_F(SlotsTest, NoSlotMakesATeamTooCostly)
{
    const Object fighters = {{"card_1", ids[kWhiteTiger]}, {"card_2", ids[6]}, {"card_3", ids[12]}};
    game.post("/decks/1", {{"deck", fighters}});
    command("set rank 1");
    EXPECT_EQ(game.get(pathOf(kWhiteTiger))["deck_use_remaining_cost"].asInteger(-1), 0);
    EXPECT_EQ(raise(kWhiteTiger, "5", "dearer")["errors/code"].asInteger(), 16405);
    EXPECT_FALSE(raise(kWhiteTiger, "4", "as dear as before")["errors"]);
}

} // namespace
} // namespace server
