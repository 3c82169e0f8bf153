#include "battle/damage/CalcDamage.h"
#include "battle/flow/EnemyAi.h"
#include "battle/menus/Menus.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleDeckData.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/UnitView.h"
#include "tests/battle/BattleTest.h"

#include <functional>

using namespace Zyn;
using enum kBattleState;

namespace {

class UnitStatesTest : public BattleTest {
protected:
    UnitStatesTest()
    {
        own("hero", {.attack = 450, .cell = {10, 4}});
        own("friend", {.attack = 2500, .cell = {4, 4}, .element = "green"});
        enemy("ogre", {.cell = {10, 16}, .element = "black"});
        start();
    }

    ZynBattleData& hero() { return unit("hero"); }
    UnitStates& states() { return hero().states; }
    StateData::Source from(const char* giver, float power = 0, int turns = 2)
    {
        return {.turns = turns, .giver = &unit(giver), .power = power};
    }
};

TEST_F(UnitStatesTest, EachGiverCountsOnceUnlessItOverlapsOrOverwrites)
{
    states().mSetState(AttackUp, from("hero", 1));
    states().mSetState(AttackUp, from("hero", 2));
    states().mSetState(AttackUp, from("friend", 4));
    EXPECT_EQ(states().power(AttackUp), 5);

    states().mSetState(AttackUp, {.giver = &hero(), .power = 8, .overlap = true});
    EXPECT_EQ(states().power(AttackUp), 13);
    states().mSetOrUpdateState(AttackUp, from("friend", 16));
    EXPECT_EQ(states().power(AttackUp), 25);
    states().mSetOrUpdateState(AttackUp, from("ogre", 32));
    EXPECT_EQ(states().power(AttackUp), 32);
    EXPECT_EQ(states().all().size(), 1u);
}

TEST_F(UnitStatesTest, TheSameStateFromTwoLeaderSkillsCountsTwice)
{
    for (int leader = 0; leader < 2; ++leader)
        leaderSkill(R"({"action_type": 65, "attack_area": {"area_type": 0, "target_side": 2},
            "add_state_list": [{"add_state_id": 44, "add_state_turn": 3, "add_state_param": 0.5}]})");
    start();
    for (int turn = 0; turn < 2; ++turn) {
        EXPECT_EQ(states().power(kBattleState{44}), 1);
        pass("hero");
        pass("friend");
    }
}

TEST_F(UnitStatesTest, SomeStatesRefuseOrReplaceOthers)
{
    const struct {
        kBattleState first;
        float power;
        kBattleState second;
        std::vector<kBattleState> left;
    } cases[] = {
        {Petrified, 0, AttackUp, {Petrified}},
        {Petrified, 0, NoRevival, {Petrified, NoRevival}},
        {DebuffProof, 0, Poison, {DebuffProof}},
        {DebuffProof, 0, AttackUp, {DebuffProof, AttackUp}},
        {BlocksState, 30, NoOneMore, {BlocksState}},
        {AttackFixedFirmly, 9, AttackFixed, {AttackFixedFirmly}},
        {AttackFixed, 9, AttackFixed2, {AttackFixed2}},
        {RevivesByFriend, 0, ReviveOnce, {ReviveOnce}},
        {Indestructible, 0, NoRevival, {NoRevival}},
        {Frozen, 0, Thaws, {Thaws}},
    };
    for (const auto& [first, power, second, left] : cases) {
        for (const bool whole : {false, true}) {
            states().removeEach(states().ids());
            states().mSetState(first, from("ogre", power));
            whole ? states().mSetState(StateData(second, from("ogre")))
                  : states().mSetState(second, from("ogre"));
            EXPECT_EQ(states().ids(), left) << word(first) << " then " << word(second);
        }
    }
}

TEST_F(UnitStatesTest, WhatTwoGiversNameStaysWhatItIs)
{
    for (const char* giver : {"hero", "friend"}) {
        states().mSetState(BlocksState, from(giver, numberOf(Poison)));
        states().mSetState(Bond, from(giver, numberOf(AttackUp)));
        states().mSetState(ExtraElements, from(giver, 1 << numberOf(kElement::White)));
    }
    states().mSetState(Poison, from("ogre", 1));
    EXPECT_FALSE(states().isActiveState(Poison));
    EXPECT_EQ(states().power(Bond), numberOf(AttackUp));
    EXPECT_EQ(getElementRelation(&hero(), &unit("ogre")), kRelation::Strong) << "white against black";

    states().mSetState(BlocksState, from("ogre", numberOf(Burning)));
    states().mSetState(Poison, from("ogre", 1));
    states().mSetState(Burning, from("ogre", 1));
    EXPECT_FALSE(states().hasAny({Poison, Burning}));
}

TEST_F(UnitStatesTest, SomeGrowWithWhatThereIsWhenTheyAreGiven)
{
    battle().turn.mTurnNumber = 4;
    battle().wave.repopCount = 5;
    battle().points.restore(250, SkillPoints::kFull);
    battle().action.mCountData.combo = 150;
    hero().mUnitData->countedKills = 6;
    const DamageInfo hit{.damage = 30, .attacker = &hero()};
    const struct {
        kBattleState state;
        float expected; // of 2
    } cases[] = {
        {Poison, 2}, // it doesn't
        {DefenceLessByDamage, -30},
        {AttackLessByDamage, -30},
        {AttackUpPerWave, 2},
        {SmashRangeUpPerGauge, 50},
        {ReachUpPerGauge, 50},
        {AttackUpPerTurn, 8},
        {AttackUpPerNewcomer, 10},
        {AttackUpByComboAtGrant, 198},
        {ReachUpPerKill, 12},
    };
    for (const auto& [state, expected] : cases)
        EXPECT_EQ(getStateParam(unit("friend"), {.addStateId = state, .addStateParam = 2}, &hit), expected)
            << word(state);
}

TEST_F(UnitStatesTest, AValueThatTwoGiversSetIsSetOnce)
{
    ZynBattleData& ogre = unit("ogre");
    battle().action.mActiveBody = &hero();
    const auto damage = [&] {
        CalcDamageOption option;
        return hero().damage.calcDamage(nullptr, &ogre, option);
    };
    const auto facing = [&] {
        calcEnemyAngle(ogre);
        return ogre.motion.mDirectionAngle;
    };
    const auto showsWeakPoint = [&] {
        ogre.view.setTargetSight();
        return ogre.node().child(UnitTag::kWeakPointCrack)->isVisible();
    };
    const auto filled = [&] {
        battle().points.restore(0, 1000);
        battle().points.mAddSkillPoint(900, &hero());
        return battle().points.points();
    };
    const struct {
        ZynBattleData& holder;
        kBattleState state;
        float power;
        std::function<int64_t()> value;
    } cases[] = {
        {hero(), AttackFixed, 300, damage},
        {ogre, DefenceSet, 50, damage},
        {ogre, FacesAside, 90, facing},
        {ogre, WeakPointChange, 1, showsWeakPoint},
        {hero(), ReachFixed, 20, [&] { return hero().motion.getMovableTick(); }},
        {hero(), ComboLimitFixed, 30, [&] { return mGetMaxCombo(hero()); }},
        {hero(), GaugeLimit, 0.3f, filled},
        {hero(), HealsForGauge, 0.4f, [&] { return battle().menus.priceOfHealing(hero()); }},
    };
    for (const auto& [holder, state, power, value] : cases) {
        const int64_t without = value();
        holder.states.mSetState(StateData(state, from("hero", power)));
        const int64_t once = value();
        EXPECT_NE(once, without) << word(state);
        holder.states.mSetState(StateData(state, from("friend", power)));
        EXPECT_EQ(value(), once) << word(state);
        holder.states.mRemoveStateImmediately(state);
    }
}

TEST_F(UnitStatesTest, ACommandProtectsOrDrawsTheEnemiesOnlyWhileItIsOn)
{
    learn("hero", R"({"movement_type": 0, "effect_type": 26, "target_control": 2})");
    CharacterSkillInfo& command = *hero().skills.all().back();
    for (const bool isOn : {false, true, false}) {
        isOn ? command.mSetMovement() : command.mMovementEnd(true);
        states().mSetState(Poison, from("ogre"));
        EXPECT_EQ(states().isActiveState(Poison), !isOn);
        EXPECT_EQ(hero().skills.mIsActiveSkillTargetControl(TargetControl::Decoy), isOn);
        states().mRemoveStateImmediately(Poison);
    }
}

TEST_F(UnitStatesTest, SourcesRunOutAtTheirOwnMomentAndEndlessOnesNever)
{
    states().mSetState(AttackUp, from("hero", 1, 1));
    states().mSetState(AttackUp, from("friend", 2, 2));
    states().mSetState(Poison, from("ogre", 0, StateData::kForEver));

    states().mDecState(kCountType::OwnAction);
    EXPECT_EQ(states().power(AttackUp), 3);
    states().mDecState(kCountType::Turn);
    EXPECT_EQ(states().power(AttackUp), 2);
    states().mDecState(kCountType::Turn);
    EXPECT_EQ(states().ids(), std::vector{Poison});
}

/// An enemy's counts the actions that it lets pass. An own unit has none to let pass.
TEST_F(UnitStatesTest, WhoMayNotActMayAgainAfterSomeTurns)
{
    for (const char* name : {"hero", "ogre"}) {
        unit(name).states.mSetState(CannotAct, from("friend"));
        for (int turn = 0; turn < 2; ++turn) {
            EXPECT_TRUE(unit(name).isActiveState(CannotAct));
            unit(name).damage.mTurnStartProcess();
        }
    }
    EXPECT_FALSE(hero().isActiveState(CannotAct));
    EXPECT_TRUE(unit("ogre").isActiveState(CannotAct));
}

TEST_F(UnitStatesTest, DoomKillsWhenItRunsOut)
{
    states().mSetState(Doomed, from("ogre"));
    states().mDecState(kCountType::Turn);
    EXPECT_FALSE(hero().isDead());
    states().mDecState(kCountType::Turn);
    EXPECT_EQ(hero().mGetCurrentHp(), 0);
}

TEST_F(UnitStatesTest, ALaterDoomDoesNotPutOffAnEarlierOne)
{
    for (int later : {3, StateData::kForEver}) {
        ZynBattleData& doomed = later == 3 ? hero() : unit("friend");
        doomed.states.mSetState(Doomed, from("ogre", 0, 1));
        doomed.states.mSetState(Doomed, {.turns = later, .giver = &doomed});
        doomed.states.mDecState(kCountType::Turn);
        EXPECT_EQ(doomed.mGetCurrentHp(), 0) << later;
    }
}

TEST_F(UnitStatesTest, ACancelMaskTakesBackOnlyWhatThatGiverGaveWithIt)
{
    states().mSetState(AttackUp, {.turns = 1, .giver = &unit("friend"), .cancelMask = 3});
    states().mSetState(DefenceUp, {.turns = 1, .giver = &unit("friend"), .cancelMask = 4});
    states().mSetState(ReachUp, {.turns = 1, .giver = &hero(), .cancelMask = 2});
    states().mRemoveState(&unit("friend"), 2);
    EXPECT_EQ(states().ids(), (std::vector{DefenceUp, ReachUp}));
}

TEST_F(UnitStatesTest, AShellTakesItsBondsAlongWhenItsHitsAreSpent)
{
    states().mSetState(Shell, from("hero", 0.5f));
    states().mSetState(ShellHits, from("hero", 0, 2));
    unit("ogre").states.mSetState(ShellReachDown, from("hero", 0.5f));

    hurt("hero", 1, "ogre");
    states().finishBrokenStates();
    EXPECT_TRUE(hero().isActiveState(Shell));
    hurt("hero", 1, "ogre");
    states().finishBrokenStates();
    EXPECT_TRUE(states().all().empty());
    EXPECT_FALSE(unit("ogre").isActiveState(ShellReachDown));
}

TEST_F(UnitStatesTest, ARestoredStateIsNeitherRefusedNorGrantedAgain)
{
    give("hero", Petrified);
    const int actions = hero().skills.mContinuityCount;
    states().restore(StateData(OneMoreAction, from("hero", 1)));
    states().restore(StateData(StrikingClones, from("hero")));
    EXPECT_EQ(states().ids(), (std::vector{Petrified, OneMoreAction, StrikingClones}));
    EXPECT_EQ(hero().skills.mContinuityCount, actions);
    EXPECT_EQ(hero().mUnitCloneNumber, 0);
}

TEST_F(UnitStatesTest, AStateThatGoesByItsGiversAttackIsWorthNothingWithoutThem)
{
    states().mSetState(SmashRangeByAttack, from("friend", 100));
    states().mSetState(SmashRangeByAttack, from("hero", 0));
    states().mIncubationStates.push_back({StateData(AttackUp, from("friend")), 2});
    EXPECT_NEAR(states().power(SmashRangeByAttack), 0.25, 1e-6);

    states().forgetGiver(unit("friend"));
    EXPECT_EQ(states().power(SmashRangeByAttack), 0);
    EXPECT_TRUE(states().mGetIncubationState(AttackUp)->state.mIsContainSourse(nullptr));
}

TEST_F(UnitStatesTest, AMimicShowsTheActorsElementAndAsTheActorItsOwn)
{
    give("hero", MimicsElement);
    battle().action.mActiveBody = &unit("friend");
    EXPECT_EQ(getElement(hero()), kElement::Green);
    battle().action.mActiveBody = &hero();
    EXPECT_EQ(getElement(hero()), kElement::Red);
}

TEST_F(UnitStatesTest, AChangedElementStaysAndAJoinedGroupDoesNot)
{
    give("hero", ChangesElement, {}, 6);
    EXPECT_EQ(getElement(hero()), kElement::Red);
    give("hero", ChangesElement, {}, 4);
    give("hero", JoinsGroup, {}, 28);
    EXPECT_TRUE(states().mGetAttribute()[CharacterGroups::Gang]);

    states().removeEach({ChangesElement, JoinsGroup});
    EXPECT_EQ(getElement(hero()), kElement::Blue);
    EXPECT_FALSE(states().mGetAttribute()[CharacterGroups::Gang]);
}

TEST_F(UnitStatesTest, AHitWhoseStatesPushOthersOutChangesElementAndGroupToo)
{
    states().mAttribute.set(CharacterGroups::Vampire);
    for (const auto& [state, power] : {std::pair(ChangesElement, 4.0f), std::pair(JoinsGroup, 28.0f)})
        states().mSetState(StateData(state, {.giver = &hero(), .power = power, .overwrite = true}));
    EXPECT_EQ(getElement(hero()), kElement::Blue);
    EXPECT_TRUE(states().mGetAttribute()[CharacterGroups::Gang]);
    EXPECT_TRUE(states().mGetAttribute()[CharacterGroups::Vampire]) << "it stays in its own group";
}

TEST_F(UnitStatesTest, AStateOpensOrClosesTheWeakPoint)
{
    ZynBattleData& ogre = unit("ogre");
    EXPECT_FALSE(mGetDisableBackAttack(ogre));
    give("ogre", WeakPointChange, {}, 1);
    EXPECT_TRUE(mGetDisableBackAttack(ogre));

    ogre.states.mRemoveStateImmediately(WeakPointChange);
    ogre.mNoWeakPoint = true;
    EXPECT_TRUE(mGetDisableBackAttack(ogre));
    give("ogre", WeakPointChange, {}, 0);
    EXPECT_FALSE(mGetDisableBackAttack(ogre));
}

} // namespace
