#pragma once

#include "battle/play/SkillQueue.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

/// A hero and a friend against an ogre and an imp, for tables of skills that fire or don't.
class TriggerTest : public BattleTest {
protected:
    struct Case {
        const char* name;
        kActionType kind;
        int param = 0;
        int sub = 0;
        int fires = 0; ///< how many records
        std::function<void()> situation = [] {};
        const char* holder = "hero";
    };

    TriggerTest()
    {
        own("hero", {.cell = {3, 4}});
        own("friend", {.cell = {10, 4}, .element = "blue"});
        enemy("ogre", {.cell = {10, 20}});
        enemy("imp", {.cell = {3, 20}});
    }

    /// A skill that reaches both sides everywhere. `more` are further keys, each after a comma.
    static std::string skillOf(kActionType kind, int param = 0, int sub = 0, const std::string& more = {})
    {
        return fill(
            R"({"action_type": %d, "action_type_param": %d, "action_type_param_sub": %d, "action_rate": 100,)"
            R"("attack_area": {"area_type": 0, "target_side": 6}%s})",
            {numberOf(kind), param, sub, more});
    }

    int queuedDuring(const std::function<void()>& moment)
    {
        const int before = battle().queue.addedSoFar();
        moment();
        return battle().queue.addedSoFar() - before;
    }

    /// Each case in a battle of its own, with the hero as the actor.
    void expectAt(const std::function<void()>& moment, const std::vector<Case>& cases)
    {
        for (const Case& each : cases) {
            start();
            learn(each.holder, skillOf(each.kind, each.param, each.sub));
            acts("hero");
            each.situation();
            EXPECT_EQ(queuedDuring(moment), each.fires) << each.name;
        }
    }

    void acts(const std::string& name)
    {
        battle().action.mActiveBody = &unit(name);
        battle().action.mActingSide = unit(name).getSide();
    }
    const Zyn::SkillRecord& lastRecord() { return battle().queue.records().back(); }

    // Situations.
    std::function<void()> actor(const char* name)
    {
        return [=, this] { acts(name); };
    }
    std::function<void()> combo(int count)
    {
        return [=, this] { battle().action.mCountData.combo = count; };
    }
    std::function<void()> state(const char* name, kBattleState given)
    {
        return [=, this] { give(name, given); };
    }
    std::function<void()> damage(const char* name, int64_t amount, const char* attacker = "ogre")
    {
        return [=, this] { hurt(name, amount, attacker); };
    }
};

/// A state that does nothing by itself.
inline constexpr kBattleState kMark = kBattleState::BattleEndMark;
inline constexpr int kMarkNumber = numberOf(kMark);
