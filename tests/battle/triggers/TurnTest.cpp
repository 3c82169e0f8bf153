#include "battle/triggers/Turn.h"

#include "battle/damage/CalcDamage.h"
#include "battle/flow/Order.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Repop.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "tests/battle/triggers/TriggerTest.h"

using namespace Zyn;

namespace {

class TurnTest : public TriggerTest {
protected:
    void startTurn()
    {
        globals().sIsTurnStart = true;
        battle().turn.allowAllAgain();
        mCheckTurnStartSkillEvent(battle());
    }
    void startWave(int mode)
    {
        globals().sRoundStartMode = mode;
        battle().turn.allowAllAgain();
        mCheckBeforeRoundStartSkillEvent(battle());
        mCheckRoundStartSkillEvet(battle());
    }
    std::function<void()> turn(int number, int entered = 1)
    {
        return [=, this] {
            battle().turn.mTurnNumber = number;
            unit("hero").mTurnEntered = entered;
        };
    }
    static constexpr int kNight = numberOf(kCharacterCategory::Night);
    static constexpr int kRed = numberOf(kElement::Red);
    std::function<void()> joins(const char* name)
    {
        return [=, this] { unit(name).states.mAttribute.set(CharacterGroups::Vampire); };
    }
    /// A skill that does nothing itself, with three of that kind linked to it.
    static std::string parentOfThree(kActionType parent, int param, kActionType kind)
    {
        const std::string one = skillOf(kind, 0, 0, R"(, "time_type": 3, "use_count": 1)");
        return skillOf(parent, param, 0, R"(, "chain_skills": [)" + one + "," + one + "," + one + "]");
    }
};

TEST_F(TurnTest, WhatFiresAtATurnsStart)
{
    expectAt([&] { startTurn(); },
             {{"every third of its own turns", kActionType::TurnStart, 3, 0, 1, turn(4, 2)},
              {"not between", kActionType::TurnStart, 3, 0, 0, turn(3, 2)},
              {"its first turn", kActionType::TurnStartOfTurn, 1, 0, 1, turn(2, 2)},
              {"not its second", kActionType::TurnStartOfTurn, 1, 0, 0, turn(3, 2)},
              {"no smash in the last turn", kActionType::TurnStartWithoutSmash, 0, 0, 1, turn(2)},
              {"there was no last turn", kActionType::TurnStartWithoutSmash, 0, 0, 0},
              {"within two turns", kActionType::TurnStartWithinTurns, 2, 0, 1, turn(2)},
              {"after them", kActionType::TurnStartWithinTurns, 2, 0, 0, turn(3)},
              {"with a character", kActionType::TurnStartWithCharacter, 9, 2, 1},
              {"not an enemy", kActionType::TurnStartWithCharacter, 9, 3, 0},
              {"with one of the night", kActionType::TurnStartWithCategory, kNight, 0, 1, joins("friend")},
              {"not an enemy of it", kActionType::TurnStartWithCategory, kNight, 0, 0, joins("ogre")},
              {"two elements", kActionType::TurnStartElementsAtLeast, 2, 0, 1},
              {"the enemies have one", kActionType::TurnStartEnemyElementsAtLeast, 2, 0, 0},
              {"at most one", kActionType::TurnStartElementsAtMost, 1, 0, 0},
              {"half red, named twice", kActionType::TurnStartOnlyElements, kRed, kRed, 0},
              {"all red, named twice", kActionType::TurnStartOnlyElements, kRed, kRed, 1, [] {}, "ogre"},
              {"unhurt", kActionType::TurnStartFullHp, 0, 0, 1},
              {"hurt", kActionType::TurnStartHurt, 0, 0, 1, damage("hero", 1)},
              {"a friend is healthier", kActionType::TurnStartNotHealthiest, 0, 0, 1, damage("hero", 1)},
              {"none is", kActionType::TurnStartNotHealthiest, 0, 0, 0},
              {"nobody has fallen", kActionType::TurnStartFallenAtLeast, 1, 0, 0}});
}

TEST_F(BattleTest, ACommandWaitsForItsTurnsAndLastsForItsTurnsAlsoAfterARestart)
{
    own("hero", {.cell = {4, 4}, .command = R"({"movement_type": 0, "action_type": 14, "time_type": 1,
        "time_param": 2, "chain_skills": [
            {"movement_type": 2, "effect_type": 8, "damage_rate": 1, "time_type": 1, "time_param": 2}]})"});
    enemy("ogre", {.cell = {4, 20}});
    for (const bool resumes : {false, true}) {
        start();
        unit("hero").skills.useSkillPreProcess(*unit("hero").skills.mGetButtonSkill(false));
        for (const int attack : {100, 100, 0, 200, 100}) {
            const engine::Point place = unit("hero").position();
            CalcDamageOption option;
            EXPECT_EQ(fling(unit("hero"), place + engine::Point{0, 1}), attack > 0);
            if (attack) EXPECT_EQ(unit("hero").damage.calcDamage(nullptr, &unit("ogre"), option), attack);
            untilPlayersTurn();
            if (!resumes) continue;
            restart();
            untilPlayersTurn();
        }
    }
}

TEST_F(TurnTest, KillsOrTheLotChooseAmongLinkedSkills)
{
    const struct {
        kActionType parent;
        int param;
        kActionType linked;
        int fires;
    } kCases[] = {{kActionType::Always, 0, kActionType::TurnStartPerKill, 2},
                  {kActionType::Always, 0, kActionType::TurnStartOneOf, 1},
                  {kActionType::TurnStartSomeOf, 4, kActionType::TurnStartOneOf, 5},
                  {kActionType::TurnStartSomeOf, 5000, kActionType::TurnStartOneOf, 1001},
                  {kActionType::Always, 0, kActionType::TurnStart, 3}};
    for (const auto& each : kCases) {
        start();
        learn("hero", parentOfThree(each.parent, each.param, each.linked));
        unit("hero").damage.kills.round = 2;
        EXPECT_EQ(queuedDuring([&] { startTurn(); }), each.fires) << numberOf(each.linked);
    }
}

TEST_F(TurnTest, WhatFiresAtAWavesStartAndWhatAgainWhenItIsResumed)
{
    const auto nothing = [] {};
    expectAt([&] { startWave(1); },
             {{"always", kActionType::RoundStartOrRepop, 0, 0, 1},
              {"only on entering", kActionType::Repop, 0, 0, 0},
              {"before the start", kActionType::BeforeRepop, 0, 0, 1},
              {"two friends", kActionType::RoundStartFriendsAtLeast, 2, 0, 1},
              {"not three", kActionType::RoundStartFriendsAtLeast, 3, 0, 0},
              {"the leader", kActionType::RoundStartByPlace, 1, 0, 1},
              {"no member", kActionType::RoundStartByPlace, 2, 0, 0},
              {"a member", kActionType::RoundStartByPlace, 2, 0, 1, nothing, "friend"},
              {"the last wave", kActionType::RoundStartLastWave, 0, 0, 1},
              {"no enemy is a card", kActionType::RoundStartLastWave, 0, 0, 0, nothing, "ogre"},
              {"from the second wave", kActionType::RoundStartFromWave, 2, 0, 0},
              {"exactly one element", kActionType::RoundStartElementsExactly, 1, 2, 1},
              {"frail", kActionType::RoundStartMaxHpAtMost, 999, 0, 0},
              {"not outnumbered", kActionType::RoundStartNotOutnumbered, 0, 0, 1}});
    expectAt([&] { startWave(2); },
             {{"not again", kActionType::RoundStartOrRepop, 0, 0, 0},
              {"by its place", kActionType::RoundStartByPlace, 0, 0, 1},
              {"not an enemy's", kActionType::RoundStartByPlace, 0, 0, 0, nothing, "ogre"},
              {"but this", kActionType::RoundStartAlsoResumed, 0, 0, 1, nothing, "ogre"}});
}

TEST_F(TurnTest, ALeaderSkillThatNeedsAUserTakesAnOwnUnit)
{
    leaderSkill(skillOf(kActionType::RoundStartForFirstUnit));
    leaderSkill(skillOf(kActionType::TurnStartForCharacter, 1));
    start();
    EXPECT_TRUE(logged({"queue friend", "queue hero"}));
}

TEST_F(TurnTest, SkillsThatWaitForAStatePlayOneACall)
{
    start();
    for (int i = 0; i < 2; ++i)
        learn("hero", skillOf(kActionType::WhileInState, kMarkNumber, 0, R"(, "movement_type": 2)"));
    EXPECT_FALSE(mSetCharacterStateSkill(battle()));
    give("hero", kMark);
    for (int fires : {1, 1, 0})
        EXPECT_EQ(queuedDuring([&] { mSetCharacterStateSkill(battle()); }), fires);
}

TEST_F(TurnTest, ALinkThatNeverBringsItsStateDoesNotHoldTheBattle)
{
    const std::string link =
        skillOf(kActionType::WhileOneMoreWithoutState, kMarkNumber, 0, R"(, "movement_type": 2)");
    const struct {
        const char* name;
        const char* holder;
        kBattleState state;
        int plays;
    } kCases[] = {{"it gives another", "friend", kMark, 100},
                  {"it is sealed", "hero", kBattleState::AllSkillsSealed, 0},
                  {"somebody holds the field", "friend", kBattleState::HoldsTheField, 0}};
    for (const auto& each : kCases) {
        start();
        learn("hero", skillOf(kActionType::Always, 0, 0, R"(, "chain_skills": [)" + link + "]"));
        give("hero", kBattleState::OneMoreAfterBackAttack);
        give(each.holder, each.state);
        forgetLog();
        pass("hero");
        EXPECT_EQ(timesLogged("queue hero"), each.plays) << each.name;
    }
}

TEST_F(TurnTest, AStatePlaysItsSkillOnceAtEachTurnsEnd)
{
    start();
    give("hero", kBattleState::Poison, skillOf(kActionType::TurnEnd));
    for (int fires : {1, 0})
        EXPECT_EQ(queuedDuring([&] { mSetTurnEndStateChainSkill(battle()); }), fires);
    mClearTurnEndStateChainSkillFlag(battle());
    EXPECT_EQ(queuedDuring([&] { mSetTurnEndStateChainSkill(battle()); }), 1);
}

TEST_F(TurnTest, WhoAnswersANewcomer)
{
    const auto nothing = [] {};
    expectAt(
        [&] {
            mSetRepopReactionOneTimeSkillEffectEvent(battle(), kBattleSideId::Enemy);
            mSetRepopSkillEffectEvent(unit("ogre"));
        },
        {{"its own entrance", kActionType::Repop, 0, 0, 1, nothing, "ogre"},
         {"not a wave's start", kActionType::RoundStart, 0, 0, 0, nothing, "ogre"},
         {"its friends", kActionType::FriendRepopOnce, 0, 0, 1, nothing, "imp"},
         {"no friend of the hero", kActionType::FriendRepopOnce, 0, 0, 0},
         {"its enemies", kActionType::EnemyRepopOnce, 0, 0, 1},
         {"in the area", kActionType::RepopInArea, 0, 0, 1},
         {"the leader", kActionType::RepopInAreaAsLeader, 0, 0, 1},
         {"no other", kActionType::RepopInAreaAsLeader, 0, 0, 0, nothing, "friend"},
         {"in a state", kActionType::RepopInAreaInState, kMarkNumber, 0, 1, state("hero", kMark)}});
}

TEST_F(TurnTest, ALeaderSkillAnswersNewcomersAsOftenAsItsUsesAllow)
{
    leaderSkill(skillOf(kActionType::EnemyRepopOnce, 0, 0, R"(, "time_type": 3, "use_count": 2)"));
    start();
    for (int fires : {1, 1, 0})
        EXPECT_EQ(
            queuedDuring([&] { mSetRepopReactionOneTimeSkillEffectEvent(battle(), kBattleSideId::Enemy); }),
            fires);
}

TEST_F(TurnTest, ALeaderCancelsWhatEnemiesHaveQueuedWhenOneEnters)
{
    start();
    learn("hero", skillOf(kActionType::RepopCancelsEnemies));
    learn("ogre", skillOf(kActionType::Repop));
    learn("friend", skillOf(kActionType::RepopInArea));
    mSetRepopSkillEffectEvent(unit("ogre"));
    ASSERT_EQ(battle().queue.records().size(), 1u);
    EXPECT_EQ(lastRecord().attackData, &unit("friend"));
}

TEST_F(TurnTest, AnOwnNewcomerWaitsForTheNextTurn)
{
    start();
    mSetRepopSkillEffectEvent(unit("friend"));
    EXPECT_FALSE(unit("friend").motion.isOperate());
    pass("hero");
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
    EXPECT_TRUE(unit("friend").motion.isOperate());
}

TEST_F(TurnTest, AQuickNewcomerActsInTheSameTurn)
{
    constexpr int32_t kQuick = 2031100;
    file("skill_2031100.json", skillOf(kActionType::Always, 0, 0, R"(, "battle_skill_id": 2031100)"));
    for (const char* name : {"friend", "ogre"}) {
        start();
        unit(name).skills.mAddSkill(gAddBattleSkillData(kQuick), kSkillSlot::Support, 0);
        const std::list<OrderData>& order = battle().order.mOrderList;
        const size_t before = order.size();
        mSetRepopSkillEffectEvent(unit(name));
        EXPECT_EQ(order.size(), before + 1) << name;
        EXPECT_EQ(order.front().unit, unit(name).getSide() == kBattleSideId::Enemy ? &unit(name) : nullptr);
    }
}

TEST_F(TurnTest, TheReserveUsesItsSkillsAsOftenAsEachAllows)
{
    own("guest", {.cell = {14, 4}});
    own("third", {.cell = {18, 4}});
    own("reserve", {.abilities = {skillOf(kActionType::InReserve),
                                  skillOf(kActionType::InReserve, 0, 0, R"(, "movement_use_max": 2)"),
                                  skillOf(kActionType::InReserveEnemyRepop)}});
    start();
    for (int fires : {1, 0})
        EXPECT_EQ(queuedDuring([&] { setStandBySkill(battle()); }), fires)
            << "both have fired at the wave's start";
    for (const auto& [side, fires] :
         {std::pair{kBattleSideId::Enemy, 1}, {kBattleSideId::Own, 0}, {kBattleSideId::Enemy, 1}})
        EXPECT_EQ(queuedDuring([&] { setStandBySkill_RepopReaction(battle(), side); }), fires);
}

TEST_F(TurnTest, ALeaderSkillGreetsWhoItIsMeantFor)
{
    const struct {
        const char* name;
        int side;
        const char* area;
        int forOgre, forFriend;
    } kCases[] = {{"everybody", 0, R"({"area_type": 0, "target_side": 6})", 1, 1},
                  {"enemies", 2, R"({"area_type": 0, "target_side": 6})", 1, 0},
                  {"friends", 1, R"({"area_type": 0, "target_side": 6})", 0, 1},
                  {"the newcomer itself, on one side", 0, R"({"area_type": 3, "target_side": 4})", 1, 0}};
    const int id = leaderSkill("{}");
    for (const auto& each : kCases) {
        file(fill("skill_%07d.json", {id}),
             fill(R"({"action_type": 38, "action_type_param": %d, "action_rate": 100, "attack_area": %s})",
                  {each.side, each.area}));
        start();
        EXPECT_EQ(queuedDuring([&] { mSetRepopSkillEffectEvent(unit("ogre")); }), each.forOgre) << each.name;
        EXPECT_EQ(queuedDuring([&] { mSetRepopSkillEffectEvent(unit("friend")); }), each.forFriend)
            << each.name;
    }
}

TEST_F(TurnTest, SkillsThatAreLeftBehindPlayOnWithoutTheirUserAndAfterARestart)
{
    start();
    learn("hero", fill(R"({"action_type": 55, "effect_type": %d, "time_type": 3, "use_count": 1,
        "movement_type": 4, "no_target": true, "chain_skills": [%s]})",
                       {numberOf(kEffectType::LeaveSkills),
                        skillOf(kActionType::TurnEndWithoutOwner, 0, 0,
                                R"(, "movement_type": 4, "time_type": 3, "use_count": 2)")}));
    for (int turn : {1, 2, 3}) {
        pass("hero");
        pass("friend");
        if (turn == 1) restart();
        untilPlayersTurn();
    }
    EXPECT_EQ(timesLogged("queue nobody"), 2);
}

TEST_F(BattleTest, ACommandThatWaitsStartsItsSkillsInPlaceOfALaterMove)
{
    const std::string waits = R"({"movement_type": 0, "action_type": 14, "time_type": 1, "time_param": 1,
        "chain_skills": [{"action_type": 55, "action_rate": 100, "effect_type": 1, "damage_rate": 3,
                          "attack_area": {"area_type": 0, "target_side": 4}}]})";
    own("hero", {.hp = 100000, .cell = {3, 4}, .command = waits});
    enemy("ogre", {.hp = 100000, .cell = {16, 20}, .actsAfter = 1, .actsEvery = 1, .command = waits});
    start();
    unit("ogre").skills.mUseEnemySkillAction = true;
    tap("hero");
    frames(30);
    pass("hero");
    EXPECT_EQ(timesLogged("hit ogre by hero 300") + timesLogged("hit hero by ogre 300"), 0);
    tap("hero");
    untilPlayersTurn();
    EXPECT_TRUE(logged({"hit ogre by hero 300", "hit hero by ogre 300"}));
}

} // namespace
