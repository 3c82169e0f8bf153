#include "battle/modes/Constraints.h"

#include "battle/modes/QuestMode.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/view/Hud.h"
#include "battle/view/UnitView.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"
#include "game/core/text/fill.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "tests/battle/BattleTest.h"
#include "tests/units/Shown.h"

#include <gmock/gmock.h>

using namespace Zyn;
using enum kBattleConstraint;
using Constraint = BattleConstraintData;
using testing::Each;

namespace {

constexpr Constraint::TargetData kTeam{.side = 1};

class UnderConstraints : public BattleTest {
protected:
    UnderConstraints()
    {
        own("hero", {.cell = {10, 4}});
        own("friend", {.cell = {3, 4}, .element = "blue"});
        enemy("ogre", {.cell = {10, 14}});
    }
    Constraints& constraints() const { return battle().constraints; }

    /// Each is a rule of its own, unless it names one.
    void deal(Constraint constraint)
    {
        if (constraint.masterId == 0) constraint.masterId = ++rules_;
        constraint.originParam = constraint.param;
        constraints().mSetActiveConstraint(constraint);
        constraints().mActivateInstantConstraint(constraint);
    }

    /// One rank, whose only strength has the levels 1 to 3. All of the table weigh the same.
    void startPoker(const std::vector<Constraint>& table)
    {
        quest(R"({"soul_poker": {"enemy_count_max": 30, "constraint_strength_thresholds": [[3]],
                                 "constraint_rank_weights": [[1]]}})");
        start();
        StageMapSoulPokerInfo& poker = *soulPoker();
        poker.constraints = table;
        poker.constraintWeights = {{}};
        for (const Constraint& constraint : table)
            poker.constraintWeights[0].emplace_back(constraint.id, 1);
        constraints().mSelectStundbyConstraintId();
    }

private:
    int rules_ = 100;
};

} // namespace

TEST_F(UnderConstraints, AFilterGoesBySideAndElement)
{
    start();
    Constraint::TargetData redTeam{.side = 1, .checksElement = true};
    redTeam.elements[redTeam.kRed] = true;
    deal({.type = NoHealing, .target = redTeam});
    deal({.type = NoOneMore, .target = {.checksType = true}});

    EXPECT_TRUE(constraints().mCheckActiveConstraintData(NoHealing, &unit("hero")));
    EXPECT_FALSE(constraints().mCheckActiveConstraintData(NoHealing, &unit("friend")));
    EXPECT_FALSE(constraints().mCheckActiveConstraintData(NoHealing, &unit("ogre")));
    EXPECT_FALSE(constraints().mCheckActiveConstraintData(NoOneMore, &unit("hero"))) << "it is in no group";
    EXPECT_TRUE(constraints().mCheckActiveConstraintData(NoOneMore, nullptr, true));
}

TEST_F(UnderConstraints, AFilterTellsTheElementsAndTheGroupsApart)
{
    start();
    ZynBattleData& hero = unit("hero");
    const auto concerns = [&](const std::string& whom) {
        Constraint constraint;
        Constraint::read(JSON::parse("{" + whom + "}")->getRoot(), constraint);
        return constraints().mCheckConstraintFilterTarget(constraint, &hero);
    };
    constexpr std::pair<kElement, const char*> kElements[] = {
        {kElement::Red, "red"},      {kElement::Blue, "blue"},   {kElement::Green, "green"},
        {kElement::White, "white"},  {kElement::Black, "black"}, {kElement::Gold, "gold"},
        {kElement::Silver, "silver"}};
    for (const auto& [own, ownName] : kElements) {
        setElementForce(hero, own);
        for (const auto& [other, name] : kElements)
            EXPECT_EQ(concerns(fill(R"("constraint_target_element_check": true,
                                       "constraint_target_element": {"element_%s": true})",
                                    {name})),
                      own == other)
                << ownName << " for " << name;
    }
    hero.states.mAttribute.set(CharacterGroups::LumenUser);
    for (const auto& [group, isIts] : {std::pair{"lumen_user", true}, std::pair{"ripple", false}})
        EXPECT_EQ(concerns(fill(R"("constraint_target_type_check": true,
                                   "constraint_target_type": {"type_%s": true})",
                                {group})),
                  isIts)
            << group;
}

TEST_F(UnderConstraints, EqualOnesStackButNotOnOneThatHasEnded)
{
    start();
    deal({.masterId = 1, .type = AttackDivided, .param = 10});
    deal({.masterId = 1, .type = AttackDivided, .param = 5});
    ASSERT_EQ(constraints().mGetActiveConstraintData(AttackDivided).size(), 1u);
    EXPECT_EQ(constraints().mGetActiveConstraintData_Single(AttackDivided)->param, 15);

    deal({.type = EndAll, .instantApply = true});
    EXPECT_FALSE(constraints().mGetActiveConstraintData_Single(AttackDivided));
    deal({.masterId = 1, .type = AttackDivided, .param = 2});
    ASSERT_TRUE(constraints().mGetActiveConstraintData_Single(AttackDivided));
    EXPECT_EQ(constraints().mGetActiveConstraintData_Single(AttackDivided)->param, 2);
}

TEST_F(UnderConstraints, OneWithTurnsEndsWithItsLast)
{
    start();
    deal({.type = NoCommands, .turn = 2});
    constraints().mCheckTurnRemoveConstraint();
    EXPECT_TRUE(constraints().mGetActiveConstraintData_Single(NoCommands));
    constraints().mCheckTurnRemoveConstraint();
    EXPECT_FALSE(constraints().mGetActiveConstraintData_Single(NoCommands));
}

TEST_F(UnderConstraints, GainsOfTheGaugeAreDividedCappedOrBlocked)
{
    start();
    const auto left = [&](int gain) {
        return constraints().mCheckSkillGaugeTypeConstraint(gain, &unit("hero"));
    };
    deal({.type = GaugeGainDivided, .param = 2});
    EXPECT_EQ(left(4999), 2499);
    EXPECT_EQ(left(5000), 5000);

    battle().points.restore(350, SkillPoints::kFull);
    deal({.type = GaugeLimit, .param = 2});
    EXPECT_EQ(left(100), 50);
    EXPECT_EQ(left(40), 20);

    deal({.type = NoGaugeGain});
    EXPECT_EQ(left(40), 0);
    EXPECT_EQ(left(-40), -40);
}

TEST_F(UnderConstraints, SomeActWhenTheyAreDealt)
{
    start();
    deal({.type = DivideHp, .param = 2, .instantApply = true, .target = kTeam});
    EXPECT_EQ(unit("hero").mGetCurrentHp(), 500);
    EXPECT_EQ(unit("ogre").mGetCurrentHp(), 1000);
    deal({.type = Heal, .typeParam = 25, .instantApply = true, .target = kTeam});
    EXPECT_EQ(unit("friend").mGetCurrentHp(), 750);

    deal({.type = GaugeUp, .param = 1.5f});
    EXPECT_EQ(battle().points.points(), 300);
    deal({.type = Evasion, .target = kTeam});
    EXPECT_TRUE(unit("hero").isActiveState(kBattleState::EvadesOnce));
    EXPECT_FALSE(unit("ogre").isActiveState(kBattleState::EvadesOnce));
}

TEST_F(UnderConstraints, HiddenHitPointsAreHiddenForAllAndWithoutAWarning)
{
    start();
    const auto part = [&](const char* name, BattleUnitData::GaugeTag tag) {
        return unit(name).view.hpBar()->child(tag);
    };
    unit("hero").mCurrentHp = 200;
    unit("hero").damage.setEmergencyEffect();
    ASSERT_TRUE(part("hero", BattleUnitData::kCautionFrameTag)->isVisible());

    Constraint::TargetData redTeam{.side = 1, .checksElement = true};
    redTeam.elements[redTeam.kRed] = true;
    deal({.type = HpHidden, .target = redTeam});
    EXPECT_FALSE(part("hero", BattleUnitData::kCautionFrameTag)->isVisible());
    for (const char* name : {"hero", "friend"})
        EXPECT_EQ(engine::as<engine::Label>(part(name, BattleUnitData::kHpLabelTag))->text(), "????") << name;
}

TEST_F(UnderConstraints, OnceHitPointsAreNoLongerHiddenTheyAreToldAgain)
{
    start();
    const auto told = [&] {
        return engine::as<engine::Label>(unit("hero").view.hpBar()->child(BattleUnitData::kHpLabelTag))
            ->text();
    };
    deal({.type = HpHidden, .turn = 1});
    ASSERT_EQ(told(), "????");
    constraints().mCheckTurnRemoveConstraint();
    EXPECT_EQ(told(), "1000");
    deal({.type = HpHidden});
    deal({.type = EndAll});
    EXPECT_EQ(told(), "1000");
}

TEST_F(UnderConstraints, OneLaysOutItemsForTheTeam)
{
    for (int item : {25, 26, 27})
        file(fill("zyn_item_%06d.json", {item}), R"({"w": 8, "h": 8, "hit_point": 1})");
    start();
    deal({.type = Items, .param = 3, .instantApply = true});
    const Units items = battle().field.gadgets().list();
    ASSERT_EQ(items.size(), 3u);
    for (const ZynBattleData* item : items)
        EXPECT_EQ(item->mSide, kBattleSideId::Own);
}

TEST_F(UnderConstraints, SomeActOnceAfterEachActionByItsCombo)
{
    start();
    deal({.type = DamageUpToCombo, .typeParam = 0, .param = 70, .target = kTeam});
    deal({.type = DamageFromCombo, .typeParam = 1, .param = 400, .target = kTeam});
    deal({.type = ChipsUp, .param = 3});
    deal({.type = ChipsUpFromCombo, .typeParam = 1, .param = 100});
    pass("hero");
    untilPlayersTurn();
    EXPECT_EQ(unit("friend").mGetCurrentHp(), 930);
    EXPECT_EQ(unit("ogre").mGetCurrentHp(), 1000);
    EXPECT_EQ(constraints().mConstraintPlusPoint, 3);
}

TEST_F(UnderConstraints, ChipsNeverFallBelowNone)
{
    startPoker({});
    constraints().mConstraintPlusPoint = 4;
    deal({.type = ChipsDown, .param = 10});
    pass("hero");
    untilPlayersTurn();
    EXPECT_EQ(constraints().mConstraintPlusPoint, 0);
}

TEST_F(UnderConstraints, TheNextFiveAreOfTheRanksLevelsAndRepeatOnlyWhatMay)
{
    startPoker({{.masterId = 1, .id = 1, .difficulty = 1, .onceOnly = true},
                {.masterId = 2, .id = 2, .difficulty = 3, .turn = 2},
                {.masterId = 3, .id = 3, .difficulty = 4}});
    EXPECT_THAT(constraints().mStandbyConstraintIds, testing::UnorderedElementsAre(1, 2, 0, 0, 0));

    deal(soulPoker()->constraints[0]);
    deal(soulPoker()->constraints[1]);
    constraints().mSelectStundbyConstraintId();
    EXPECT_THAT(constraints().mStandbyConstraintIds, Each(0));

    soulPoker()->rank = 7;
    constraints().mSelectStundbyConstraintId();
    EXPECT_THAT(constraints().mStandbyConstraintIds, Each(0)) << "a rank without tables";
}

TEST_F(UnderConstraints, TheHighestDrawBringsTheLastStrengthHoweverTheSharesAreRounded)
{
    startPoker({{.masterId = 1, .id = 1, .difficulty = 1}, {.masterId = 2, .id = 2, .difficulty = 3}});
    soulPoker()->constraintStrengthThresholds = {{1, 2, 3}};
    soulPoker()->constraintRankWeights = {{10, 1, 1}}; // as floats their shares don't quite make 1
    getRandomList().assign(10, std::numeric_limits<int32_t>::max());
    constraints().mSelectStundbyConstraintId();
    EXPECT_THAT(constraints().mStandbyConstraintIds, Each(2));
}

TEST_F(UnderConstraints, OneIsDealtBeforeCalledEnemiesComeAndTheActionEndsOnlyOnce)
{
    startPoker(
        {{.masterId = 1, .id = 1, .difficulty = 1, .type = GaugeUp, .param = 1, .instantApply = true}});
    const int action = battle().turn.mActionNumber;
    battle().mode.wallRepopQueue.push_back(kWallType::SoulPoker);
    pass("hero");
    untilPlayersTurn();
    EXPECT_EQ(constraints().mActiveConstraints.size(), 1u);
    EXPECT_EQ(battle().points.points(), 200);
    EXPECT_EQ(battle().turn.mActionNumber, action + 1);
    EXPECT_EQ(constraints().mStandbyConstraintIndex, 1);
}

TEST_F(UnderConstraints, TheListOpensFromTheTopBarAndATapBesideItClosesIt)
{
    startPoker({});
    battle().mode.mDidTouchTopCenterAreaByQuestModeType();
    EXPECT_TRUE(battle().screen.child(Constraints::kListTag));
    tap();
    EXPECT_FALSE(battle().screen.child(Constraints::kListTag));
    EXPECT_EQ(battle().flow.getStep(), kStepWaitOperate);
}

TEST_F(UnderConstraints, TheListNamesThoseInForceAndMayTellTheNext)
{
    file("literals_battle_constraint_list.json",
         R"({"constraint_2": "gauge +%d", "constraint_18": "no commands", "constraint_36": "told ahead"})");
    startPoker({{.masterId = 1, .id = 1, .difficulty = 1, .type = GaugeUp, .param = 2}});
    const auto lines = [&] {
        battle().mode.mDidTouchTopCenterAreaByQuestModeType();
        const std::string texts = textsIn(battle().screen.child(Constraints::kListTag));
        constraints().mCloseConstraintList();
        return texts;
    };
    deal({.type = NoCommands, .turn = 2});
    deal({.type = NoHealing, .active = false});
    EXPECT_EQ(lines(), "・2ターンの間no commands|");
    deal({.type = ShowsNext});
    EXPECT_EQ(lines(), "・told ahead|===次発動する制約===|・gauge +2|==================|"
                       "・2ターンの間no commands|");
}
