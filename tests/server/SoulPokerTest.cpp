#include "tests/server/QuestServerTest.h"

#include <algorithm>
#include <ranges>

namespace server {
namespace {

constexpr int64_t kPoker = 6000201;

class SoulPoker : public QuestServerTest {
protected:
    SoulPoker()
    {
        command("set cleared 1000103");
        command("set stamina 99");
    }

    Reply bet(const Reply& started, int64_t number, int chips)
    {
        return post(kPoker, "execute",
                    {{"challenge_id", started["challenge_id"].asInteger()},
                     {"bet_life_points", Array{Json(Array{number, chips})}}});
    }
    /// The borders of one list that were paid.
    static std::string paid(const Reply& won, const char* list)
    {
        std::string chips;
        for (const ValueMediator border : won[("result/soul_poker_rewards/" + std::string(list)).c_str()])
            chips += border.getValue("chips").asNumber() + " ";
        return chips;
    }
};

TEST_F(SoulPoker, OnlyChipsThatAMemberHasCanBeBet)
{
    const Reply started = start(kPoker);
    const int64_t leader = started["decks"].getValue(0).getValue("main_1/number").asInteger();
    const struct {
        const char* name;
        int64_t number;
        int chips;
        bool accepted;
    } kBets[] = {
        {"nothing", leader, 0, false},
        {"more than it has", leader, 4, false},
        {"a stranger's", 44, 1, false},
        {"two of three", leader, 2, true},
    };
    for (const auto& c : kBets) {
        const Reply reply = bet(started, c.number, c.chips);
        EXPECT_EQ(reply["errors/code"].asInteger() == 0, c.accepted) << c.name;
        if (c.accepted)
            EXPECT_EQ(reply["deck_card_life_points"].getValue(0).getValue("life_point").asInteger(), 1);
    }
    // As a game that was killed before the answer came.
    EXPECT_EQ(bet(started, leader, 2)["deck_card_life_points"].getValue(0).getValue("life_point").asInteger(),
              1);
}

TEST_F(SoulPoker, OfTwoFrogsTheOneWithChipsPays)
{
    constexpr int64_t kFrog = 45;
    command("give unit 45 2");
    Array frogs;
    const Reply units = client.get("/user_cards");
    for (const ValueMediator unit : units["user_cards"])
        if (unit.getValue("number").asInteger() == kFrog)
            frogs.push_back(unit.getValue("user_card_id").asInteger());
    client.post("/decks/1", {{"deck", Object{{"card_2", frogs.at(0)}, {"card_3", frogs.at(1)}}}});
    for (const int chips : {3, 2})
        EXPECT_FALSE(bet(start(kPoker), kFrog, chips)["errors"]) << chips;
}

TEST_F(SoulPoker, ABetThatCannotBePlayedOutIsGivenBack)
{
    const Reply started = start(kPoker);
    execute(started);
    client.post("/quests/resume",
                {{"challenge_id", started["challenge_id"].asInteger()}, {"is_readable", false}});
    const Reply units = client.get("/user_cards");
    for (const ValueMediator unit : units["user_cards"])
        EXPECT_EQ(unit.getValue("current_life_point").asInteger(), 3);
}

TEST_F(SoulPoker, TheBestScorePaysOnceAndEachRunAgain)
{
    const struct {
        const char* name;
        int score;
        const char *best, *run;
    } kRuns[] = {
        {"below all", 9, "", ""},
        {"the first borders", 55, "20 50 ", "10 40 "},
        {"no better", 55, "", "10 40 "},
        {"far beyond the last", 185, "100 180 ", "10 40 80 80 80 "},
        {"more than the bet can win", 100'000, "", "10 40 80 80 80 "},
    };
    for (const auto& c : kRuns) {
        command("set stamina 99");
        const Reply started = start(kPoker);
        const ValueMediator leader = started["decks"].getValue(0).getValue("main_1");
        client.ask(WebRequest::kPut, "/user_cards/full_recover_life_point",
                   {{"user_card_ids", Array{leader.getValue("user_card_id").asInteger()}},
                    {"total_recover_life_point_money", 1000}});
        bet(started, leader.getValue("number").asInteger(), 2);
        const Reply won = finish(started, {{"soul_poker_point", c.score}});
        EXPECT_EQ(paid(won, "soul_poker_total_chip_rewards"), c.best) << c.name;
        EXPECT_EQ(paid(won, "soul_poker_chip_rewards"), c.run) << c.name;
    }
    const Reply map = client.get("/stage_maps/special");
    EXPECT_EQ(spotOf(map, 60002).getValue("quests").getValue(0).getValue("soul_poker_best_score").asInteger(),
              200);
}

TEST_F(SoulPoker, SomeRulesAreForOneGroupOnlyAndAreDealtAtEachRank)
{
    const Tables tables("content/data");
    const auto belongsToUnits = [&](const std::string& type) {
        return std::ranges::any_of(tables.units() | std::views::values,
                                   [&](const UnitKind& unit) { return type == "type_" + unit.group; });
    };
    std::set<int64_t> forGroups;
    for (const ValueMediator rule : tables.get("constraints").getValue("file/soul_poker_constraints"))
        if (rule.getValue("constraint_target_type_check").asBoolean()) {
            const std::vector<std::string> types = rule.getValue("constraint_target_type").getKeys();
            EXPECT_TRUE(types.size() == 1 && belongsToUnits(types.front()));
            forGroups.insert(rule.getValue("constraint_id").asInteger());
        }
    EXPECT_EQ(forGroups.size(), 2u);

    const Reply started = start(kPoker);
    for (const ValueMediator rank : started["quest/soul_poker/constraint_weights"]) {
        std::set<int64_t> dealt;
        for (const ValueMediator rule : rank)
            if (rule.getValue(1).asInteger() > 0) dealt.insert(rule.getValue(0).asInteger());
        EXPECT_TRUE(std::ranges::includes(dealt, forGroups));
    }
}

} // namespace
} // namespace server
