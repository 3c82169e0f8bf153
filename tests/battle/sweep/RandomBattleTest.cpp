#include "battle/store/TutorialMode.h"
#include "game/core/text/fill.h"
#include "tests/battle/Animations.h"
#include "tests/battle/AnyBattle.h"
#include "tests/battle/sweep/RandomSkills.h"

#include <cstdlib>

namespace {

using Make = std::function<std::string(RandomSkills&, bool isCommand)>;

std::string anySkill(RandomSkills& random, bool isCommand)
{
    return random.skill(isCommand);
}

std::string swappingSkill(RandomSkills& random, bool isCommand)
{
    return random.swappingSkill(isCommand);
}

std::string brokenSkill(RandomSkills& random, bool)
{
    return random.brokenSkill();
}

/// Four against three and more, all with skills that nobody has thought up.
class RandomBattle : public AnyBattle, public testing::WithParamInterface<int> {
protected:
    void playWith(const Make& make)
    {
        make_ = make;
        addTeam(1000);
        file(fileOf(leaderSkill("{}")), skillFile(false));
        enemy("ogre", armed({.hp = 600, .cell = {10, 14}, .actsAfter = 1, .actsEvery = 2}));
        enemy("imp",
              armed({.hp = 300, .cell = {15, 12}, .actsAfter = 2, .actsEvery = 3, .element = "black"}));
        enemy("boss", armed({.hp = 900, .cell = {5, 18}, .actsAfter = 3, .element = "blue", .boss = true}));
        enemy("late", armed({.cell = {15, 20}}));
        wave(R"({"enemy_limit": 3})");
        nextWave();
        enemy("last", armed({.cell = {10, 14}, .actsAfter = 1}));
        open(static_cast<uint64_t>(GetParam()));
        play(15);
    }

    /// In a quest of any mode that is lost and continued, or left and resumed.
    void playOnAndOn(const Make& make)
    {
        constexpr const char* kModes[] = {"{}",
                                          R"({"limit_battle_enemy_count": 6, "limit_battle_boss_place": 1})",
                                          R"({"time_attack": {}})", R"({"soul_poker": {"enemy_count_max": 30,
                "constraint_strength_thresholds": [[3]], "constraint_rank_weights": [[1]]}})"};
        make_ = make;
        addTeam(GetParam() % 3 == 0 ? 60 : 600);
        for (const char* name : {"first", "second", "third enemy", "fourth", "fifth", "king"})
            enemy(name, armed({.hp = 300, .cell = {10, 14}, .actsAfter = 1, .actsEvery = 2}));
        quest(kModes[GetParam() % std::size(kModes)]);
        wave(R"({"enemy_limit": 3})");
        open(static_cast<uint64_t>(GetParam()));

        for (int part = 0; part < 6; ++part) {
            const Outcome outcome = play(4);
            if (outcome == Outcome::Lost)
                battle().flow.continueWave();
            else if (outcome != Outcome::Played)
                return;
            else if (part % 2 == 1)
                restart();
        }
    }

    /// With units that come and go.
    void playWithSwaps()
    {
        wave(fill(R"({"unit_limit": %d})", {1 + GetParam() % 4}));
        GetParam() % 3 == 0 ? playOnAndOn(swappingSkill) : playWith(swappingSkill);
    }

    /// In a wave that is a lesson, whose guide waits for what the team may be unable to do.
    void learnWith(const Make& make)
    {
        constexpr int kLessons[] = {kTutorialSkill, kTutorialUnitDrop, kTutorialItemDrop,
                                    kTutorialBackAttack};
        make_ = make;
        addTeam(600);
        enemy("ogre", armed({.hp = 900, .cell = {10, 14}, .actsAfter = 1, .actsEvery = 2}));
        enemy("imp", armed({.hp = 900, .cell = {12, 14}, .actsAfter = 2, .actsEvery = 2}));
        wave(fill(R"({"tutorial_id": %d})", {kLessons[GetParam() % std::size(kLessons)]}));
        open(static_cast<uint64_t>(GetParam()));
        play(5);
    }

    void animate() { animations_.emplace(); }

private:
    static std::string fileOf(int skill) { return fill("skill_%07d.json", {skill}); }

    std::string skillFile(bool isCommand)
    {
        const std::string skill = make_(random_, isCommand);
        return animations_ ? animator_.animated(skill) : skill;
    }

    Unit armed(Unit unit)
    {
        const int first = skill("{}"), second = skill("{}"), command = skill("{}");
        file(fileOf(first), skillFile(false));
        file(fileOf(second), skillFile(false));
        file(fileOf(command), skillFile(true));
        unit.more = fill(
            R"({"support_skills": [{"skill_id": %d, "enabled": true}, {"skill_id": %d, "enabled": true}],
            "command_skill": {"skill_id": %d, "enabled": true}})",
            {first, second, command});
        return unit;
    }

    void addTeam(int64_t hp)
    {
        own("hero", armed({.hp = hp, .cell = {6, 4}}));
        own("friend", armed({.hp = hp, .cell = {10, 8}, .element = "blue"}));
        own("guest", armed({.hp = hp, .cell = {14, 4}, .element = "green"}));
        own("third", armed({.hp = hp, .cell = {3, 10}, .element = "white"}));
        own("reserve", armed({.hp = hp, .cell = {10, 4}}));
    }

    Outcome play(int launches)
    {
        const Outcome outcome = playOn(launches, [&](int launch) { switchesCommandsOn = launch % 2 == 0; });
        EXPECT_NE(outcome, Outcome::Stuck) << battle().flow.holder();
        EXPECT_NE(outcome, Outcome::Idle) << "the turns pass, but the player has none";
        EXPECT_NE(outcome, Outcome::Deserted) << "nobody comes from the reserve";
        return outcome;
    }

    // With or without animations, the same number gives the same skills.
    RandomSkills random_{static_cast<uint32_t>(GetParam())}, animator_{static_cast<uint32_t>(GetParam())};
    std::optional<Animations> animations_;
    Make make_;
};

/// Thousands more can be played by hand: `BATTLES=1000-2000 test_battle --gtest_filter='*RandomBattle*'`.
std::vector<int> seeds()
{
    const char* range = std::getenv("BATTLES");
    // From the ninth on, each once held the game up or ended it.
    if (!range)
        return {1,   2,   3,    4,    5,    6,    7,    8,    36,   208,  352,   391,   804,  839,
                892, 960, 1090, 1805, 2116, 2345, 2538, 3638, 3826, 5399, 21037, 24928, 34562};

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
    playWith(anySkill);
}

TEST_P(RandomBattle, GoesOnWhoeverComesAndLeaves)
{
    playWithSwaps();
}

TEST_P(RandomBattle, SurvivesBrokenFiles)
{
    playWith(brokenSkill);
}

TEST_P(RandomBattle, GoesOnAfterADefeatAndARestart)
{
    playOnAndOn(anySkill);
}

TEST_P(RandomBattle, EndsALessonWhateverTheTeamCanDo)
{
    learnWith(anySkill);
}

/// A battle of each sort in turn.
TEST_P(RandomBattle, WaitsForNoAnimationForEver)
{
    animate();
    switch (GetParam() % 5) {
    case 0: return playWith(anySkill);
    case 1: return playWithSwaps();
    case 2: return playWith(brokenSkill);
    case 3: return playOnAndOn(anySkill);
    default: return learnWith(anySkill);
    }
}

} // namespace
