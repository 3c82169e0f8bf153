#pragma once

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/field/Field.h"
#include "battle/flow/Flow.h"
#include "battle/kinds/Kinds.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "framework/core/json/CXJsonValue.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gtest/gtest.h>

#include <fstream>

using gorvanApp::util::CXJsonValue;

/// A real battle, with its screen, world and nodes, but without window, content or server. The test describes
/// a quest; the game's own readers make the battle of it.
///
///     own("hero", {.cell = {10, 4}});
///     enemy("ogre", {.hp = 50, .cell = {10, 12}});
///     start();
///     launch("hero", "ogre");
///     untilPlayersTurn();
///     EXPECT_TRUE(logged({"hit ogre by hero", "death ogre"}));
///
/// Animations are missing and end at once, unless a test brings `Animations`; so assert on order, not on
/// frames. A test that fails prints the log. With `BATTLE_LOGS=FOLDER` each test writes its log to a file
/// there, so that two builds can be compared.
class BattleTest : public testing::Test {
protected:
    using Lines = std::vector<Zyn::BattleLog::Line>;

    struct Cell {
        int column = 0; ///< 0 to 20, from the left
        int row = 0;    ///< 0 to 25, from the bottom
    };
    /// Skills are written as in their files; each fires for certain unless it names an "action_rate".
    struct Unit {
        int64_t hp = 1000;
        int64_t attack = 100;
        Cell cell;
        int actsAfter = 8; ///< an enemy's first action count
        int actsEvery = 9;
        const char* element = "red";
        int reach = 40;
        bool boss = false;
        std::string command;
        std::vector<std::string> abilities;
        std::string more = "{}"; ///< further keys of its card, or other values for the usual ones
    };

    BattleTest();
    void TearDown() override;

    // --- Before the start

    /// The team is filled in its order: leader, second, supporter, third, reserve.
    void own(const std::string& name, const Unit& unit);
    /// Joins the last wave.
    void enemy(const std::string& name, const Unit& unit);
    void nextWave();
    /// Further keys for the quest, and for the last wave.
    void quest(const std::string& json);
    void wave(const std::string& json);
    int leaderSkill(const std::string& json);
    /// Makes a skill's file, and gives its id.
    int skill(const std::string& json);
    /// Any other file that the battle reads, such as a gadget's.
    void file(const std::string& name, std::string content);

    /// Opens the quest and plays on until the player may pick a unit.
    void start(uint64_t seed = 1);
    /// Only opens it: the first wave is set up, and its opening has yet to play.
    void open(uint64_t seed = 1);
    /// Ends the battle as a kill would, and opens it again from what is saved.
    void restart();

    // --- Playing

    void frames(int count);
    /// These fail after a minute of game time, and name what holds the flow.
    void until(Zyn::kStep step);
    void until(const std::function<bool()>& happened);
    /// Or until the wave is decided.
    void untilPlayersTurn();

    /// Pulls the unit's coin back with a finger, so that it flies at the target, and lets go.
    void launch(const std::string& name, const std::string& target);
    void launch(const std::string& name, engine::Point goalOnField);
    /// The same; false when the finger doesn't get hold of the unit.
    bool fling(const ZynBattleData& unit, engine::Point goalOnField);
    /// A whole action in which the unit stays where it is.
    void pass(const std::string& name);
    /// On the unit's coin; without a name in the middle of the screen.
    void tap(const std::string& name = {});
    /// A state for ever, with the skill that it plays, if any. Without a giver it's from the unit itself.
    void give(const std::string& name, kBattleState state, const std::string& skillJson = {}, float power = 0,
              const std::string& giver = {});
    /// A further skill for a unit that stands on the field.
    void learn(const std::string& name, const std::string& skillJson);
    /// Books damage, as a hit would.
    void hurt(const std::string& name, int64_t damage, const std::string& attacker);

    // --- Looking

    Zyn::Battle& battle() const;
    /// Also one that has left the field.
    ZynBattleData& unit(const std::string& name);
    static engine::Point onScreen(engine::Point onField);

    /// Of all waves so far.
    const Lines& log();
    /// Whether lines that begin with these words stand in the log in this order, whatever lies between.
    testing::AssertionResult logged(const std::vector<std::string>& beginnings);
    int timesLogged(const std::string& beginning);
    void forgetLog();
    /// Whether it is written to a file, to be compared.
    bool isLogKept() const { return kept_.is_open(); }
    /// What the counters show, and a line for each unit with its place, hit points, booked damage and counts.
    static std::string fieldOf(const Zyn::Battle& battle);
    /// As the log writes it: `"lose hero " + word(kBattleState::Poison)`.
    static std::string word(kBattleState state) { return std::to_string(numberOf(state)); }

private:
    CXJsonValue::Object cardOf(const std::string& name, const Unit& unit);
    std::string answer() const;
    void endGame();
    void showFirstWave();
    void watch();
    static std::ofstream logFile();

    PlayerFiles player_;
    MemoryAssets files_{{}};
    CXJsonValue::Object quest_, deck_;
    std::vector<CXJsonValue::Object> waves_{1};
    CXJsonValue::Array ownCells_;
    std::vector<std::string> names_; // by card id, from 1
    int skills_ = 0;

    engine::Weak<Zyn::Battle> watched_;
    std::map<std::string, ZynBattleData*> seen_;
    size_t linesTaken_ = 0;
    Lines log_;
    std::ofstream kept_ = logFile();
};
