#pragma once

#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitSkills.h"
#include "tests/battle/BattleTest.h"

/// A battle of two against two, in which skills are played without a launch. All are red, so no element
/// counts, and a plain hit or a smash is worth 100. The hero's smash reaches the friend and the ogre.
///
///     ogre              imp
///     hero     friend
class SkillTest : public BattleTest {
protected:
    SkillTest()
    {
        file("skill_5002001.json", R"({"battle_skill_id": 5002001, "action_type": 49, "action_rate": 100,
            "effect_type": 1, "smash_effects": [{"attack": {"use_card_value": true}}]})");
        own("hero", {.cell = {4, 4}});
        own("friend", {.cell = {8, 4}});
        enemy("ogre", {.cell = {4, 8}});
        enemy("imp", {.cell = {16, 20}});
        start();
    }

    /// Learns it, and gives the unit's instance.
    Zyn::CharacterSkillInfo& learnt(const std::string& name, const std::string& json)
    {
        learn(name, json);
        return *unit(name).skills.all().back();
    }
    /// Its activation runs afterwards.
    void begin(const std::string& name, const std::string& json, const Zyn::Queueing& how = {})
    {
        Zyn::Trigger(unit(name)).queue(learnt(name, json), how);
        Zyn::PopContactEvent(battle());
    }
    /// Until nothing plays or waits any more.
    void playOut()
    {
        if (!phase().mIsActive()) Zyn::PopContactEvent(battle());
        until([&] { return !battle().queue.mUpdateSkillEffect(1 / 60.0f); });
    }
    void play(const std::string& name, const std::string& json, const Zyn::Queueing& how = {})
    {
        begin(name, json, how);
        playOut();
    }

    Zyn::SkillEffectPhaseData& phase() { return battle().queue.phase; }
    int64_t booked(const std::string& name) { return unit(name).mTotalDamage; }
    int queued(const Zyn::CharacterSkillInfo& skill) { return battle().queue.mGetAttackStackNum(skill); }
    void setPoints(int points) { battle().points.mSetSkillPointDirect(points, Zyn::SkillPoints::kFull); }
};

/// A table of cases, each with a `name` and a battle of its own.
template <class Case>
class SkillTable : public SkillTest, public testing::WithParamInterface<Case> {
public:
    static std::string nameOf(const testing::TestParamInfo<Case>& info) { return info.param.name; }
};
