#include "battle/unit/UnitDamage.h"

#include "battle/play/SharedSkills.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/MasterTables.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitSkills.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

using namespace Zyn;
using enum kBattleState;

namespace {

class UnitDamageTest : public BattleTest {
protected:
    UnitDamageTest()
    {
        own("hero", {.attack = 200, .cell = {10, 4}});
        own("friend", {.attack = 40, .cell = {4, 4}});
        enemy("ogre", {.hp = 100,
                       .cell = {10, 16},
                       .more = R"({"drop_items": [{"item_id": 25, "timing_kind": 1, "prospect": 0}]})"});
        start();
    }

    ZynBattleData& hero() { return unit("hero"); }
    ZynBattleData& ogre() { return unit("ogre"); }

    void strike(const char* target, int64_t damage, const char* skillJson)
    {
        const auto striking =
            CharacterSkillInfo::create(gAddBattleSkillData(skill(skillJson), 0, 0), kSkillSlot::Command, 0);
        unit(target).damage.dealDamage({.damage = damage, .attacker = &hero(), .skill = striking}, {}, true);
    }
};

TEST_F(UnitDamageTest, TheHitThatReachesTheHitPointsIsCreditedWithTheKill)
{
    hurt("ogre", 60, "hero");
    hurt("ogre", 50, "friend");
    hurt("ogre", 10, "hero");
    EXPECT_EQ(ogre().mGetCurrentHp(), 100);
    EXPECT_EQ(ogre().damage.processDamage(&hero()), 120);

    EXPECT_EQ(ogre().mGetCurrentHp(), 0);
    EXPECT_EQ(hero().damage.kills.round, 0);
    EXPECT_EQ(unit("friend").damage.kills.round, 1);
    EXPECT_EQ(unit("friend").damage.kills.actionTurn, 0);
    DungeonData::ZYNResult& round = *DungeonData::sharedData().getLastZYNBattle();
    EXPECT_EQ(round.damage, 120);
    EXPECT_EQ(round.getEnemyResult(ogre().mEnemyId)->finishUserCardId, unit("friend").mUserCardId);
    EXPECT_EQ(round.getMemberResult(hero().mUserCardId)->hurtPoint, 70);
}

TEST_F(UnitDamageTest, OnlyWhoFallsCountsAsAKillAndOnlyOnce)
{
    const auto kills = [&] { return hero().damage.kills.round + unit("friend").damage.kills.round; };
    give("ogre", TakesNoDamage);
    hurt("ogre", 120, "hero");
    EXPECT_FALSE(ogre().damage.isActionKilled());
    ogre().damage.processDamage(&hero());
    EXPECT_EQ(kills(), 0) << "it can't be hurt";

    ogre().states.mRemoveStateImmediately(TakesNoDamage);
    hurt("ogre", 120, "hero");
    ogre().damage.healHp({.damage = 50}, {}, true);
    ogre().damage.processDamage(&hero());
    EXPECT_EQ(ogre().mGetCurrentHp(), 30);
    EXPECT_EQ(kills(), 0) << "it was healed in time";

    for (const char* giver : {"hero", "friend"})
        give("ogre", Tormented, {}, 1, giver);
    ogre().damage.mSetSlipStateDamage();
    EXPECT_TRUE(ogre().isDead());
    EXPECT_EQ(kills(), 1) << "it falls once";
}

TEST_F(UnitDamageTest, ADropSkillOfTheAttackerMakesAnItemLikelier)
{
    hurt("ogre", 100, "friend");
    ogre().damage.processDamage();
    EXPECT_TRUE(ogre().damage.mDropItemList.empty());

    start();
    learn("hero", R"({"effect_type": 14, "damage_rate": 100})");
    hurt("ogre", 100, "hero");
    ogre().damage.processDamage();
    EXPECT_EQ(ogre().damage.mDropItemList.size(), 1u);
}

TEST_F(UnitDamageTest, ADropSkillOfTheLeaderCountsWhileItRuns)
{
    leaderSkill(R"({"effect_type": 14, "damage_rate": 100})");
    for (const bool runs : {true, false}) {
        start();
        if (!runs) battle().shared.leaderSkills.front()->mMovementEnd(true);
        hurt("ogre", 100, "hero");
        ogre().damage.processDamage();
        EXPECT_EQ(ogre().damage.mDropItemList.size(), runs ? 1u : 0u);
    }
}

TEST_F(UnitDamageTest, AHealStopsAtFullHitPointsAndStatesCanBlockIt)
{
    const auto healedTo = [&](bool ignoresBlocks) {
        hero().mCurrentHp = 900;
        hero().damage.healHp({.damage = 500}, {}, true, ignoresBlocks);
        hero().damage.processDamage();
        return hero().mGetCurrentHp();
    };
    EXPECT_EQ(healedTo(false), 1000);
    give("hero", NoHealing);
    EXPECT_EQ(healedTo(false), 900);
    EXPECT_EQ(healedTo(true), 1000);
    give("hero", HealingAllowed);
    EXPECT_EQ(healedTo(false), 1000);
}

TEST_F(UnitDamageTest, ASkillAnswersAHealThatReachesItsShareAndNoneThatIsBlocked)
{
    learn("hero", R"({"movement_type": 4, "action_type": 220, "action_type_param": 50})");
    const auto answers = [&](int64_t from, int64_t full = 1000) {
        forgetLog();
        hero().mMaxHp = full;
        hero().mCurrentHp = from;
        hero().damage.healHp({.damage = 300}, {}, true);
        hero().damage.processDamage();
        return timesLogged("queue hero") > 0;
    };
    EXPECT_FALSE(answers(100));
    EXPECT_TRUE(answers(300));
    EXPECT_TRUE(answers(671'089 - 300, 2 * 671'089)) << "exactly half of more than a million";
    give("hero", NeverHealed);
    EXPECT_FALSE(answers(600));
}

TEST_F(UnitDamageTest, NoLessThanNothingIsLeftAndNoMoreThanAll)
{
    const struct {
        int64_t hp, full;
        double percent;
    } kCases[] = {{290, 1000, 29}, {-1, 1000, 0}, {1200, 1000, 100}, {0, 0, 100}}; // some gadgets have none
    for (const auto& [hp, full, percent] : kCases) {
        hero().mMaxHp = full;
        hero().mCurrentHp = hp;
        EXPECT_EQ(hero().damage.hpPercentLeft(), percent) << hp << " of " << full;
    }
}

TEST_F(UnitDamageTest, AnIndestructibleUnitStandsAtOneHitPointButHasFallenForTheQuest)
{
    give("hero", Indestructible);
    hurt("hero", 5000, "ogre");
    hero().damage.processDamage();
    EXPECT_EQ(hero().mGetCurrentHp(), 1);
    EXPECT_EQ(hero().record()->currentHp, 0);

    hero().damage.setSelfDestroy();
    EXPECT_TRUE(hero().isDead());
}

TEST_F(UnitDamageTest, ASkillsStatesComeAtOnceWithTheDamageLaterOrOnAKill)
{
    const char* giving = R"({"add_state_list": [
        {"add_state_id": 44, "add_state_turn": 9, "add_state_immediately_apply": true},
        {"add_state_id": 16, "add_state_turn": 9},
        {"add_state_id": 9, "add_state_turn": 9, "incubation_turn": 2},
        {"add_state_id": 165, "add_state_turn": 9, "add_state_action_type": 1},
        {"add_state_id": 648, "add_state_turn": 9, "add_state_param": 0}]})";
    strike("ogre", 10, giving);
    EXPECT_EQ(ogre().states.ids(), std::vector{AttackUp});
    ogre().damage.processDamage();
    ogre().damage.mTurnStartProcess();
    EXPECT_EQ(ogre().states.ids(), (std::vector{AttackUp, Poison}));
    ogre().damage.mTurnStartProcess();
    EXPECT_TRUE(ogre().isActiveState(DefenceUp));

    strike("ogre", 90, giving);
    ogre().damage.processDamage();
    EXPECT_TRUE(ogre().isActiveState(NoRevival));
}

TEST_F(UnitDamageTest, SomeStatesLastForWhatTheirHolderOrGiverHas)
{
    const struct {
        kBattleState state;
        int turns, param, lasts;
    } cases[] = {
        {ChaseDamageCut, 2, 0, 6},            // for each of 3 targets
        {FreeCommandsForCharm, 1, 3, 3},      // 10 / 3
        {FreeCommandsForCharm, 1, 11, 0},     // it doesn't come
        {FreeCommandsForSpentCharm, 1, 4, 7}, // 30 / 4
        {FreeCommandsForChips, 2, 1, 1},      // one is used
        {FreeCommandsStacking, 2, 0, 2},
    };
    hero().mChaseTargetCount = 3;
    ZynBattleData& holder = unit("friend");
    holder.mUnitData->card->charm = 40;
    holder.mUnitData->card->remainingCharm = 10;
    holder.record()->usedLifePoints = 1;
    for (const auto& [state, turns, param, lasts] : cases) {
        const std::string gives = fill(R"({"add_state_list": [{"add_state_id": %d, "add_state_turn": %d,
            "add_state_param": %d, "add_state_immediately_apply": true}]})",
                                       {numberOf(state), turns, param});
        strike("friend", 0, gives.c_str());
        const StateData* given = holder.states.mGetActiveState(state);
        EXPECT_EQ(given ? given->mGetTurnMax() : 0, lasts) << word(state) << " for " << param;
        holder.states.mRemoveStateImmediately(state);
    }
}

TEST_F(UnitDamageTest, OfSeveralDrawnStatesExactlyOneComes)
{
    strike("ogre", 1, R"({"add_state_list": [{"add_state_id": 44, "add_state_action_type": 3},
        {"add_state_id": 45, "add_state_action_type": 3}, {"add_state_id": 58, "add_state_action_type": 3}]})");
    EXPECT_EQ(ogre().states.mResultStates.size(), 1u);
}

TEST_F(UnitDamageTest, SlipDamageIsSettledStateByState)
{
    hero().states.mSetState(Poison, {.turns = 1, .power = 0.25f});
    give("hero", PoisonDamageTaken, {}, 2);
    hero().states.mSetState(Burning, {.turns = 1, .power = 0.5f});
    hero().states.mSetState(Bleeding, {.turns = 0, .power = 0.5f});
    hero().states.mSetState(Tormented, {.turns = 1, .giver = &ogre(), .power = 0.5f});
    hero().damage.mSetSlipStateDamage();
    EXPECT_TRUE(logged({"hit hero by nobody 500", "hit hero by nobody 250", "hit hero by ogre 50"}));
    EXPECT_EQ(hero().mGetCurrentHp(), 200);
}

TEST_F(UnitDamageTest, ThreeTimesTheSameStateHurtsThreeTimesAsMuch)
{
    for (kBattleState state : {Tormented, Tormented2, Infested}) {
        start();
        ogre().mMaxHp = ogre().mCurrentHp = 1000;
        for (int time = 0; time < 3; ++time)
            ogre().states.mSetState(state, {.turns = 9, .giver = &hero(), .power = 0.1f, .overlap = true});
        ogre().damage.mSetSlipStateDamage();
        EXPECT_EQ(ogre().mGetCurrentHp(), 1000 - 3 * 20) << numberOf(state);
    }
}

TEST_F(UnitDamageTest, OnlyAQuickEnemyIsDelayed)
{
    const struct {
        int base;
        float delay;
        int next;
    } cases[] = {{5, 2, 5}, {2, 2, 4}, {3, 9, 9}, {2, -4, 1}};
    for (const auto& [base, delay, next] : cases) {
        ogre().states.mSetState(Delayed, {.turns = 9, .power = delay, .overwrite = true});
        ogre().skills.mGetEnemyAiData().baseActionCount = base;
        ogre().skills.mSetActionCountNotEffect(0);
        ogre().skills.mContinuityCount = 0;
        ogre().damage.mActionEndProcess(true, false);
        EXPECT_EQ(ogre().skills.actionCount(), next) << base << " with " << delay;
    }
}

TEST_F(UnitDamageTest, AStateThatHurtsAtTheActionsEndTakesNoExtraActionAway)
{
    enemy("imp", {.hp = 100000, .cell = {18, 22}});
    start();
    give("ogre", HurtAtActionEnd, {}, 0.1f, "hero");
    launch("hero", "ogre");
    untilPlayersTurn();
    EXPECT_TRUE(logged({"hit ogre by hero 200", "hit ogre by hero 20", "death ogre"}));
    EXPECT_TRUE(hero().skills.mOneMoreUsed);
    EXPECT_EQ(battle().turn.mTurnNumber, 1);
    EXPECT_TRUE(hero().skills.mIsActionContinuity());
}

TEST_F(UnitDamageTest, ALessonHalvesAHitUntilItSparesItsTargetOrIsNothing)
{
    globals().sTutorialMode = kTutorialFling;
    EXPECT_EQ(ogre().damage.mSetDamageZeroForTutorial(500, nullptr), 62);
    ogre().mTotalDamage = 100;
    EXPECT_EQ(ogre().damage.mSetDamageZeroForTutorial(500, nullptr), 0);
}

TEST_F(UnitDamageTest, AWeakeningAreaCutsHitsButNoHeals)
{
    hero().area.mSetAreaState(kAreaState::AttackDown, {.giver = &ogre(), .power = 75},
                              AreaStateData::Subtract, false);
    EXPECT_EQ(ogre().damage.areaSkillCutDamage(&hero(), 80, nullptr), 20);
    EXPECT_EQ(ogre().damage.areaSkillCutDamage(&hero(), 2, nullptr), 1);
    EXPECT_EQ(unit("friend").damage.areaSkillCutDamage(&hero(), -80, nullptr), -80);
}

TEST_F(UnitDamageTest, DamageBeyond32BitsStillHurts)
{
    constexpr int64_t kHuge = 3'000'000'000;
    hero().damage.mSetCoverDamage(&ogre(), nullptr, kHuge);
    EXPECT_EQ(hero().mTotalDamage, kHuge);

    ogre().mSetAttack(kHuge);
    unit("friend").states.mSetState(HurtAtActionEnd, {.turns = 1, .giver = &ogre(), .power = 1});
    unit("friend").damage.mSetActionEndStateDamage();
    EXPECT_TRUE(logged({"hit friend by ogre 3000000000"}));
}

TEST_F(UnitDamageTest, AmountsBeyondAllNumbersDoNotTurnRound)
{
    constexpr int64_t kEndless = std::numeric_limits<int64_t>::max();
    hero().mCurrentHp = 500;
    hero().damage.healHp({.damage = kEndless}, {}, true);
    hero().damage.processDamage();
    EXPECT_EQ(hero().mGetCurrentHp(), 1000);

    hurt("ogre", kEndless, "hero");
    hurt("ogre", kEndless, "friend");
    EXPECT_TRUE(ogre().isDead());
}

} // namespace
