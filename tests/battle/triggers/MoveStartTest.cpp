#include "battle/triggers/MoveStart.h"

#include "battle/flow/Units.h"
#include "battle/unit/UnitArea.h"
#include "tests/battle/SkillTest.h"

#include <gmock/gmock.h>

using namespace Zyn;

namespace {

/// Meets the enemies, unless `keys` name another area.
std::string skillWith(const std::string& keys)
{
    const char* area = R"(, "attack_area": {"area_type": 0, "target_side": 4})";
    return "{" + keys + (keys.find("attack_area") == std::string::npos ? area : "") + "}";
}
const std::string kNobody = R"(, "attack_area": {"area_type": 1, "area_type_w": 1, "target_side": 4})";

struct Case {
    const char* name;
    std::string keys;
    int fires;
    const char* owner = "hero";
};

// The hero is launched, as the second in this turn, with half its hit points and poisoned.
const Case kAtLaunch[] = {
    {"Plain", R"("action_type": 68)", 1},
    {"StartedByTheLaunch", R"("action_type": 240, "movement_type": 2)", 1},
    {"NotAFriends", R"("action_type": 68)", 0, "friend"},
    {"NotWithoutLuck", R"("action_type": 68, "action_rate": 0)", 0},
    {"NotWithoutTarget", R"("action_type": 68)" + kNobody, 0},
    {"UnlessItNeedsNone", R"("action_type": 68, "no_target": true)" + kNobody, 1},
    {"NotWhenCountedOut", R"("action_type": 68, "action_type_param": 2, "time_type": 3)", 0},
    {"NotInAState", R"("action_type": 68, "action_type_param": 3, "action_type_param_sub": 16)", 0},
    {"OnlyInAState", R"("action_type": 68, "action_type_param": 5, "action_type_param_sub": 16)", 1},
    {"InTheLastWave", R"("action_type": 183)", 1},
    {"NotWithoutUses", R"("action_type": 464, "use_count": 3)", 0},
    {"NotUnlessFirst", R"("action_type": 342)", 0},
    {"NotWithoutAPull", R"("action_type": 411)", 0},
    {"NotWithoutACommand", R"("action_type": 322)", 0},
    {"HpAtMost", R"("action_type": 513, "action_type_param": 50)", 1},
    {"HpTooHigh", R"("action_type": 513, "action_type_param": 49)", 0},
    {"FromSecondPlace", R"("action_type": 215, "action_type_param": 2)", 1},
    {"FromThirdPlace", R"("action_type": 215, "action_type_param": 3)", 0},
    {"FromNoPlace", R"("action_type": 215)", 0},
    {"AfterAllOthers", R"("action_type": 501)", 1},
    {"AnybodysLaunch", R"("action_type": 403)", 1, "friend"},
    {"TeamOfTwo", R"("action_type": 172, "action_type_param": 2)", 1, "friend"},
    {"TeamOfThree", R"("action_type": 172, "action_type_param": 3)", 0, "friend"},
    {"AFriendsLaunch", R"("action_type": 352)", 1, "friend"},
    {"NotItsOwn", R"("action_type": 352)", 0},
    {"BeforeAnybodyIsDone", R"("action_type": 257)", 1, "friend"},
};
using AtLaunch = SkillTable<Case>;
INSTANTIATE_TEST_SUITE_P(, AtLaunch, testing::ValuesIn(kAtLaunch), AtLaunch::nameOf);

TEST_P(AtLaunch, Fires)
{
    ZynBattleData& hero = unit("hero");
    const auto& skill = learnt(GetParam().owner, skillWith(GetParam().keys));
    battle().turn.mTurnFirstActors = {unit("friend").mUserCardId, hero.mUserCardId};
    hero.mSetCurrentHp(500);
    give("hero", kBattleState::Poison);
    setActor(hero);

    mSetMoveStartSkill(hero);
    mSetMoveStartEtcSkill(battle());
    mSetMoveStartAfterSkill(hero);
    EXPECT_EQ(queued(skill), GetParam().fires);
}

// In turn 3.
const Case kChases[] = {
    {"Plain", R"("action_type": 69)", 1},
    {"NotOneThatNeedsNoTarget", R"("action_type": 69, "no_target": true)", 0},
    {"ButThisOne", R"("action_type": 152, "no_target": true)" + kNobody, 1},
    {"ForWhomTheCommandWillHit", R"("action_type": 69, "attack_area": {"target_condition": 8})", 1},
    {"Repeated", R"("action_type": 119, "action_type_param": 4)", 4},
    {"PerTurn", R"("action_type": 180, "action_type_param": 2)", 6},
    {"AtLeastOncePerTurn", R"("action_type": 180)", 3},
    {"NotBeforeTargetsWereCounted", R"("action_type": 318)", 0},
    {"WithoutAState", R"("action_type": 500, "action_type_param": 16)", 1},
    {"NothingToDrawFrom", R"("action_type": 472)", 0},
};
using CommandChase = SkillTable<Case>;
INSTANTIATE_TEST_SUITE_P(, CommandChase, testing::ValuesIn(kChases), CommandChase::nameOf);

TEST_P(CommandChase, Fires)
{
    const auto& skill = learnt("hero", skillWith(GetParam().keys));
    battle().turn.mTurnNumber = 3;
    mAddCommandSkillChase(unit("hero"), unit("hero").position());
    EXPECT_EQ(queued(skill), GetParam().fires);
}

class MoveStart : public SkillTest {
protected:
    CharacterSkillInfo& command(const std::string& keys)
    {
        CharacterSkillInfo& skill = learnt("hero", skillWith(R"("movement_type": 0, )" + keys));
        skill.mSetMovement();
        return skill;
    }
    std::vector<const CharacterSkillInfo*> waiting()
    {
        std::vector<const CharacterSkillInfo*> skills;
        for (const SkillRecord& record : battle().queue.records())
            skills.push_back(record.skillInfo);
        return skills;
    }
};

TEST_F(MoveStart, AbilitiesComeFirstThenWhatGoesBeforeTheCommand)
{
    const auto& used = command(R"("action_type": 68, "effect_type": 1)");
    const auto& before = learnt("hero", skillWith(R"("action_type": 76)"));
    const auto& ability = learnt("hero", skillWith(R"("action_type": 68)"));
    mSetMoveStartSkill(unit("hero"));
    EXPECT_THAT(waiting(), testing::ElementsAre(&ability, &before, &used));
}

TEST_F(MoveStart, AZoneForbidsOnlyCommands)
{
    command(R"("action_type": 68)");
    const auto& ability = learnt("hero", skillWith(R"("action_type": 68)"));
    unit("hero").area.mSetAreaState(kAreaState::NoCommand, {.turns = 3, .giver = &unit("ogre")}, {}, true);
    mSetMoveStartSkill(unit("hero"));
    EXPECT_THAT(waiting(), testing::ElementsAre(&ability));
}

TEST_F(MoveStart, ACommandThatFindsNobodySpendsTheTap)
{
    command(R"("action_type": 68)" + kNobody);
    mSetMoveStartSkill(unit("hero"));
    EXPECT_TRUE(battle().move.skillMissShown);
    EXPECT_TRUE(battle().move.tapUsed);
}

TEST_F(MoveStart, EachLaunchMayMissAnew)
{
    command(R"("action_type": 68)" + kNobody);
    battle().move.skillMissShown = true; // by the launch before
    launch("hero", "imp");
    EXPECT_TRUE(battle().move.tapUsed);
}

TEST_F(MoveStart, OfSomeChasesOneIsDrawn)
{
    const std::string part = skillWith(R"("action_type": 69, "movement_type": 2)");
    learn("hero", R"({"action_type": 472, "chain_skills": [)" + part + "," + part + "," + part + "]}");
    mAddCommandSkillChase(unit("hero"), unit("hero").position());
    EXPECT_EQ(waiting().size(), 1u);
}

TEST_F(MoveStart, AChaseMayTakeTheChosenUnitAlone)
{
    learn("hero",
          R"({"action_type": 300, "effect_type": 1, "attack_area": {"area_type": 3, "target_side": 4}})");
    addCommandSkillChase_UseAfterTargetSelect(unit("hero"), {}, unit("imp"), unit("imp").position());
    playOut();
    EXPECT_EQ(booked("imp"), 100);
    EXPECT_EQ(booked("ogre"), 0);
}

TEST_F(MoveStart, ARealLaunchFiresItOnce)
{
    learn("hero", skillWith(R"("action_type": 68, "effect_type": 1)"));
    pass("hero");
    EXPECT_EQ(timesLogged("hit imp by hero"), 1);
}

} // namespace
