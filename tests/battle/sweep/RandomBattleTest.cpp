#include "game/core/text/fill.h"
#include "tests/battle/AnyBattle.h"
#include "tests/battle/sweep/RandomSkills.h"

#include <cstdlib>

namespace {

/// Four against three and more, all with skills that nobody has thought up.
class RandomBattle : public AnyBattle, public testing::WithParamInterface<int> {
protected:
    void playWith(const std::function<std::string(RandomSkills&, bool isCommand)>& make)
    {
        RandomSkills random(static_cast<uint32_t>(GetParam()));
        const auto with = [&](Unit unit) {
            const int first = skill("{}"), second = skill("{}"), command = skill("{}");
            file(fileOf(first), make(random, false));
            file(fileOf(second), make(random, false));
            file(fileOf(command), make(random, true));
            unit.more = fill(
                R"({"support_skills": [{"skill_id": %d, "enabled": true}, {"skill_id": %d, "enabled": true}],
                "command_skill": {"skill_id": %d, "enabled": true}})",
                {first, second, command});
            return unit;
        };
        own("hero", with({.cell = {6, 4}}));
        own("friend", with({.cell = {10, 8}, .element = "blue"}));
        own("guest", with({.cell = {14, 4}, .element = "green"}));
        own("third", with({.cell = {3, 10}, .element = "white"}));
        own("reserve", with({.cell = {10, 4}}));
        file(fileOf(leaderSkill("{}")), make(random, false));
        enemy("ogre", with({.hp = 600, .cell = {10, 14}, .actsAfter = 1, .actsEvery = 2}));
        enemy("imp", with({.hp = 300, .cell = {15, 12}, .actsAfter = 2, .actsEvery = 3, .element = "black"}));
        enemy("boss", with({.hp = 900, .cell = {5, 18}, .actsAfter = 3, .element = "blue", .boss = true}));
        enemy("late", with({.cell = {15, 20}}));
        wave(R"({"enemy_limit": 3})");
        nextWave();
        enemy("last", with({.cell = {10, 14}, .actsAfter = 1}));
        open(static_cast<uint64_t>(GetParam()));

        const Outcome outcome = playOn(15, [&](int launch) { switchesCommandsOn = launch % 2 == 0; });
        EXPECT_NE(outcome, Outcome::Stuck) << battle().flow.holder();
    }

private:
    static std::string fileOf(int skill) { return fill("skill_%07d.json", {skill}); }
};

/// Thousands more can be played by hand: `BATTLES=1000-2000 test_battle --gtest_filter='*RandomBattle*'`.
std::vector<int> seeds()
{
    const char* range = std::getenv("BATTLES");
    // From the ninth on, each once held the game up or ended it.
    if (!range)
        return {1,    2,    3,    4,    5,    6,    7,    8,    391,   839,   960,
                1090, 1805, 2116, 2345, 2538, 3638, 3826, 5399, 21037, 24928, 34562};

    int first = 1, last = 1;
    std::sscanf(range, "%d-%d", &first, &last);
    std::vector<int> seeds;
    for (int seed = first; seed <= last; ++seed)
        seeds.push_back(seed);
    return seeds;
}
INSTANTIATE_TEST_SUITE_P(, RandomBattle, testing::ValuesIn(seeds()));

TEST_P(RandomBattle, NeitherHangsNorBreaks)
{
    playWith([](RandomSkills& random, bool isCommand) { return random.skill(isCommand); });
}

TEST_P(RandomBattle, SurvivesBrokenFiles)
{
    playWith([](RandomSkills& random, bool) { return random.brokenSkill(); });
}

} // namespace
