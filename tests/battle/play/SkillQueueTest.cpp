#include "battle/play/SkillQueue.h"

#include "battle/field/Geometry.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillEnd.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Trigger.h"
#include "battle/triggers/Turn.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

using engine::Ref;
using namespace Zyn;

namespace {

class SkillQueueTest : public BattleTest {
protected:
    SkillQueueTest()
    {
        own("hero", {.cell = {10, 4}});
        own("friend", {.cell = {4, 4}});
        enemy("ogre", {.cell = {10, 12}});
        enemy("imp", {.cell = {4, 18}});
        start();
        battle().action.mActiveBody = &unit("hero");
    }

    SkillQueue& queue() { return battle().queue; }
    SkillEffectPhaseData& phase() { return queue().phase; }

    Ref<CharacterSkillInfo> instance(const std::string& json)
    {
        return fromSource(*gAddBattleSkillData(skill(json)));
    }

    /// The enemies face downward: from below is from the front.
    SkillRecord blow(const std::string& attacker, const std::string& target, bool fromBehind = false)
    {
        unit(target).motion.mDirectionAngle = 0;
        const engine::Point place = unit(target).position();
        return {.attackData = &unit(attacker),
                .attackBody = &unit(attacker),
                .targetInfoList = {{&unit(target)}},
                .targetPos = place,
                .contactPos = place + engine::Point{0, fromBehind ? 20.0f : -20.0f}};
    }

    void playAll()
    {
        PopContactEvent(battle());
        for (int frame = 0; queue().mUpdateSkillEffect(1.0f / 60); ++frame)
            ASSERT_LT(frame, 600);
    }

    std::vector<int32_t> queuedSkills()
    {
        std::vector<int32_t> ids;
        for (const SkillRecord& record : queue().records())
            ids.push_back(record.skillData().battleSkillId);
        return ids;
    }
};

TEST_F(SkillQueueTest, RecordsPlayOneAfterTheOtherAndEachCountsAHit)
{
    queue().add(blow("hero", "ogre"), 2);
    queue().addFront(blow("hero", "imp"));
    ASSERT_TRUE(PopContactEvent(battle()));
    EXPECT_EQ(phase().mGetTargetList(), Units{&unit("imp")});
    EXPECT_EQ(unit("imp").mTotalDamage, 0) << "nothing is dealt before the end";

    for (int frame = 0; frame < 600 && queue().mUpdateSkillEffect(1.0f / 60);)
        ++frame;
    EXPECT_TRUE(logged({"hit imp by hero", "hit ogre by hero", "hit ogre by hero"}));
    EXPECT_EQ(battle().comboCount(), 3);
    EXPECT_EQ(battle().action.mActionDamageTotal, unit("imp").mTotalDamage + unit("ogre").mTotalDamage);
    EXPECT_FALSE(PopContactEvent(battle()));
}

TEST_F(SkillQueueTest, AHitFromBehindDelaysTheEnemyAndAsksForATap)
{
    unit("ogre").skills.mSetActionCountNotEffect(2);
    queue().add(blow("hero", "ogre"));
    playAll();
    EXPECT_EQ(unit("ogre").skills.actionCount(), 2);

    queue().add(blow("hero", "ogre", true));
    PopContactEvent(battle());
    EXPECT_EQ(unit("ogre").skills.actionCount(), 3);
    EXPECT_EQ(queue().attackEnd.promptTarget, &unit("ogre"));
}

TEST_F(SkillQueueTest, TheBeatenStrikeNoMore)
{
    queue().add(blow("friend", "ogre"), 3);
    hurt("friend", 1000, "ogre");
    EXPECT_FALSE(PopContactEvent(battle()));
    EXPECT_EQ(timesLogged("drop friend"), 3);
}

TEST_F(SkillQueueTest, WhileTimeStandsOnlyTheActorStrikes)
{
    give("hero", kBattleState::TimeStop);
    queue().add(blow("friend", "imp"));
    queue().add(blow("hero", "ogre"));
    playAll();
    EXPECT_TRUE(logged({"drop friend 0 time-stands", "hit ogre by hero"}));
    EXPECT_EQ(battle().action.mDeathCandidates, (Units{&unit("imp"), &unit("ogre")}));
    EXPECT_TRUE(battle().action.mDeathCheckPending);
}

TEST_F(SkillQueueTest, OneWhoHasTheFieldToItselfBarsAllButSkillEnds)
{
    give("friend", kBattleState::HoldsTheField);
    queue().add(blow("hero", "ogre"));
    EXPECT_FALSE(PopContactEvent(battle()));
    queue().add(blow("hero", "ogre")).isSkillEnd = true;
    EXPECT_TRUE(PopContactEvent(battle()));
    phase().mFinal();
    EXPECT_EQ(timesLogged("hit"), 0);
}

TEST_F(SkillQueueTest, AReversedComboCountsDownFromAHundred)
{
    give("hero", kBattleState::ComboCountsDown);
    queue().add(blow("hero", "ogre"), 2);
    playAll();
    EXPECT_EQ(battle().comboCount(), 98);

    // Of one more blow, its addition that the skill promises, and that addition's own hit.
    learn("hero", R"({"action_type": 34, "effect_type": 1})");
    queue().add(blow("hero", "ogre"));
    playAll();
    EXPECT_EQ(battle().comboCount(), 95);
}

TEST_F(SkillQueueTest, AnAdditionThatTheComboCountsForABlowJoinsIt)
{
    using enum kActionType;
    const struct {
        const char* name;
        std::vector<std::pair<kActionType, int>> abilities; // with their parameters
        std::vector<int> strikes;                           // of blows in a row, each with what joins it
        bool countsDown = false;
    } kCases[] = {
        {"at a hit", {{AdditionAtCombo, 2}}, {1, 2, 1}},
        {"up to a hit", {{AdditionUpToCombo, 1}}, {2, 1, 1}},
        {"as the combo falls", {{AdditionFromCombo, 99}}, {2, 1, 1}, true},
        {"before another one", {{AdditionAtCombo, 1}, {AdditionPlainHit, 0}}, {3, 2, 2}},
        {"after another one", {{AdditionPlainHit, 0}, {AdditionAtCombo, 2}}, {3, 2, 2}},
        {"as the combo begins anew", {{AdditionAtCombo, 2}, {ComboLoop, 2}}, {1, 2}},
    };
    for (const auto& each : kCases) {
        start();
        battle().action.mActiveBody = &unit("hero");
        if (each.countsDown) give("hero", kBattleState::ComboCountsDown);
        for (const auto& [kind, param] : each.abilities)
            learn("hero", fill(R"({"action_type": %d, "action_type_param": %d, "effect_type": %d,
                "attack_area": {"area_type": 3, "target_side": 4}})",
                               {numberOf(kind), param, kind != ComboLoop}));
        std::vector<int> strikes;
        for (size_t i = 0; i < each.strikes.size(); ++i) {
            forgetLog();
            queue().add(blow("hero", "ogre"));
            playAll();
            strikes.push_back(timesLogged("hit ogre by hero"));
        }
        EXPECT_EQ(strikes, each.strikes) << each.name;
    }
}

TEST_F(SkillQueueTest, ALoopSkillsOwnHitCountsButNeverSetsItOffAlone)
{
    const auto usesAfterBlows = [&](const std::string& user, int blows) {
        battle().action.mActiveBody = &unit(user);
        battle().action.resetCounts();
        queue().add(blow(user, "ogre"), blows);
        playAll();
        return timesLogged("play " + user) - blows;
    };
    learn("hero", R"({"action_type": 414, "action_type_param": 2, "effect_type": 1})");
    EXPECT_EQ(usesAfterBlows("hero", 5), 2) << "three blows, then two and its own hit";
    learn("friend", R"({"action_type": 414, "action_type_param": 0, "effect_type": 1})");
    EXPECT_EQ(usesAfterBlows("friend", 2), 2) << "any blow is enough";
}

TEST_F(SkillQueueTest, ASkillInManyCopiesAtEachContactNeitherFallsSilentNorGoesOnForEver)
{
    const Ref<CharacterSkillInfo> skill = instance("{}");
    const SkillRecord record{.attackData = &unit("hero"), .attackBody = &unit("hero"), .skillInfo = skill};
    const auto usesAfter = [&](int contacts) {
        for (int contact = 0; contact < contacts; ++contact) {
            queue().add(record, 10);
            playAll();
        }
        return queue().usesInAction(record);
    };
    EXPECT_EQ(usesAfter(10), 100);
    EXPECT_EQ(usesAfter(2), 102) << "only one more at each contact";
    EXPECT_EQ(usesAfter(100), 190) << "a hundred contacts are the most";

    BattleSkillData ending{.battleSkillId = skill->data().battleSkillId, .endSpriteStudios = {{}}};
    mSetSkillEndStack(*fromSource(ending), unit("hero"), nullptr, false);
    EXPECT_EQ(queue().records().size(), 1u) << "its end is always shown";
}

TEST_F(SkillQueueTest, AConstraintDealsItsOwnAmounts)
{
    queue().add({.targetInfoList = {{&unit("hero")}, {&unit("friend")}},
                 .fieldDamage = true,
                 .fieldDamageList = {7, 9}});
    playAll();
    EXPECT_EQ(unit("hero").mTotalDamage, 7);
    EXPECT_EQ(unit("friend").mTotalDamage, 9);
}

TEST_F(SkillQueueTest, RecordsAreRemovedByUnitAndBySkill)
{
    const Ref<CharacterSkillInfo> outer = instance(R"({"chain_skills": [{"chain_skills": [{}]}]})");
    queue().add(blow("hero", "ogre"));
    queue().add(blow("ogre", "friend"));
    queue().add(blow("hero", "imp"));
    queue().add({.skillInfo = outer->linked.at(0)->linked.at(0)}, 2);

    queue().mRemoveAttackStack(unit("ogre"));
    EXPECT_EQ(queue().records().size(), 3u);
    queue().mRemoveAttackStack(*outer);
    EXPECT_EQ(queue().records().size(), 1u);
}

TEST_F(SkillQueueTest, TheWaitsHoldOneAfterTheOther)
{
    queue().waitSeconds = 0.04f;
    queue().waitFrames = 2;
    int busy = 0;
    while (busy < 10 && queue().mUpdateSkillEffect(1.0f / 60))
        ++busy;
    EXPECT_EQ(busy, 4);
}

TEST_F(SkillQueueTest, EndsThatChangeTheBackgroundJumpTheQueue)
{
    BattleSkillData data{.battleSkillId = 1, .movementType = {}, .endSpriteStudios = {{}}};
    data.chainSkills = {{.battleSkillId = 2, .endSpriteStudios = {{}}}};
    const auto empty = [&] { queue().takeAll([](const SkillRecord&) { return true; }); };
    const auto endWithOneWaiting = [&] {
        empty();
        queue().add(blow("hero", "ogre"));
        mSetSkillEndStack(*fromSource(data), unit("hero"), nullptr, false);
        const std::vector<int32_t> order = queuedSkills();
        empty();
        return order;
    };
    EXPECT_EQ(endWithOneWaiting(), (std::vector{0, 1, 2}));
    data.changeBackground = true;
    EXPECT_EQ(endWithOneWaiting(), (std::vector{2, 1, 0}));
}

// --- The activation

TEST_F(SkillQueueTest, ACoverTakesItsShareOnce)
{
    phase().mInit({.attacker = &unit("ogre")});
    phase().mAddAttacked(unit("hero"));
    phase().mSetDamage(unit("hero"), 1000);
    phase().mSetCoverCharacter(unit("hero"), unit("friend"), *instance(R"({"damage_rate": 0.3})"));
    EXPECT_TRUE(phase().mIsDeath(unit("hero")));
    EXPECT_FALSE(phase().mIsKillTarget(unit("hero")));

    phase().mFinal();
    phase().mFinal();
    EXPECT_EQ(unit("hero").mTotalDamage, 700);
    EXPECT_EQ(unit("friend").mTotalDamage, 300);
}

TEST_F(SkillQueueTest, AllThatIsBookedHappensAtTheEnd)
{
    unit("hero").mCurrentHp = 500;
    unit("imp").skills.mSetActionCountNotEffect(5);
    phase().mInit({.attacker = &unit("hero")});
    phase().mAddAttacked(unit("ogre"));
    phase().mAddChildAttacked(unit("imp"), unit("ogre"));
    phase().mAddChildAttacked(unit("ogre"), unit("imp"));
    EXPECT_EQ(phase().mGetTargetList(), (Units{&unit("ogre"), &unit("imp")}));

    phase().mSetDamage(unit("ogre"), 5'000'000'000);
    phase().mSetKnockBack(unit("ogre"), {3, 0});
    phase().mSetSubDamage_Target(unit("imp"), {.giver = &unit("hero"),
                                               .damage = 40,
                                               .addActionCountType = kAddActionCountType::Target,
                                               .addActionCount = -2});
    phase().mSetSubDamage_Attack({.damage = -60});
    phase().mSetState(unit("hero"), StateData(kBattleState::ComboCountsDown, {.turns = 1}));
    EXPECT_EQ(phase().mGetHPRecover().own, 60);
    phase().mFinal();

    EXPECT_EQ(unit("ogre").mTotalDamage, 5'000'000'000);
    EXPECT_EQ(unit("ogre").body().velocity(), b2Vec2(3, 0));
    EXPECT_EQ(unit("imp").mTotalDamage, 40);
    EXPECT_EQ(unit("imp").skills.actionCount(), 3);
    EXPECT_EQ(unit("hero").mTotalDamage, -60);
    unit("hero").states.applyResultStates();
    EXPECT_TRUE(unit("hero").isActiveState(kBattleState::ComboCountsDown));
    EXPECT_TRUE(phase().mGetTargetList().empty());
}

TEST_F(SkillQueueTest, ARecordThatIsQueuedAtTheEndIsNotLost)
{
    queue().add(blow("hero", "ogre"));
    PopContactEvent(battle());
    queue().add(blow("hero", "imp"));
    phase().mSetCallBackEnd([](Battle& battle, auto&) { PopContactEvent(battle); });
    for (int frame = 0; frame < 600 && queue().mUpdateSkillEffect(1.0f / 60);)
        ++frame;
    EXPECT_EQ(timesLogged("hit ogre"), 1);
    EXPECT_EQ(timesLogged("hit imp"), 1);
}

TEST_F(SkillQueueTest, AShortenedWaitStillLastsAFrame)
{
    phase().mInit({});
    phase().mSetWaitTime(0.5f);
    phase().mSetWaitTime(0.2f);
    phase().mDecWaitTime(0.3f);
    EXPECT_NEAR(phase().waitTime(), 0.2, 1e-6);
    phase().mDecWaitTime(1);
    EXPECT_TRUE(phase().mIsRunning());
    phase().mUpdate(0.01f);
    EXPECT_FALSE(phase().mIsRunning());
}

TEST_F(SkillQueueTest, ASkillPushesItsTargetsAbout)
{
    const auto gapAfter = [&](WorldAction action) {
        const BattleSkillData data{.worldAction = numberOf(action), .worldActionEndFrame = 4};
        phase().mInit({.skill = fromSource(data), .attacker = &unit("hero"), .attackBody = &unit("hero")});
        phase().mAddAttacked(unit("ogre"));
        queue().mSetSkillWorldAction(2);
        playAll();
        EXPECT_FALSE(battle().field.hasSkillWorld());
        return distance(unit("ogre").position(), unit("hero").position());
    };
    EXPECT_NEAR(gapAfter(WorldAction::Stay), 128, 0.01);
    const float pulled = gapAfter(WorldAction::Pull);
    EXPECT_LT(pulled, 120);
    const float blown = gapAfter(WorldAction::BlowAway);
    EXPECT_GT(blown, pulled + 40);
    EXPECT_NEAR(unit("hero").position().y, 64, 0.01);
    EXPECT_LT(gapAfter(WorldAction::Dash), blown - 40);
}

TEST_F(SkillQueueTest, SomeSkillsDrawTheirTargetsToAPoint)
{
    constexpr int kFrames = 12;
    const engine::Point middle{160, 231.5f}, chosen{300, 100};
    const struct {
        WorldAction action;
        engine::Point goal;
        float metresASecond;
    } kCases[] = {
        {WorldAction::Pull, unit("hero").position(), 10},
        {WorldAction::PullFast, unit("hero").position(), 30},
        {WorldAction::Lure, unit("hero").position(), 5},
        {WorldAction::Gather, middle, 10},
        {WorldAction::GatherFast, middle, 20},
        {WorldAction::GatherAtChosenPoint, chosen, 10},
    };
    const engine::Point home = unit("imp").position();
    for (const auto& [action, goal, speed] : kCases) {
        start();
        const BattleSkillData data{.worldAction = numberOf(action), .worldActionEndFrame = kFrames};
        phase().mInit({.skill = fromSource(data),
                       .attacker = &unit("hero"),
                       .attackBody = &unit("hero"),
                       .chosenPoint = chosen});
        phase().mAddAttacked(unit("imp"));
        queue().mSetSkillWorldAction(0);
        playAll();
        const engine::Point way = unit("imp").position() - home, wanted = goal - home;
        EXPECT_NEAR(viewToPhysics_All(way).Length(), speed * (kFrames + 1) / 60, speed / 60 * 2)
            << numberOf(action);
        EXPECT_NEAR(way.x * wanted.y, way.y * wanted.x, way.length() * wanted.length() * 0.02f)
            << numberOf(action);
    }
}

// --- The gauge

TEST_F(SkillQueueTest, TheGaugeKeepsItsLimits)
{
    SkillPoints& points = battle().points;
    points.restore(900, 1000);
    points.mAddSkillPoint(300, &unit("hero"));
    EXPECT_EQ(points.points(), 1000);

    give("hero", kBattleState::WideGauge, {}, 1.5f);
    points.mAddSkillPoint(900, &unit("friend"));
    EXPECT_EQ(points.points(), 1000) << "only the actor's own gains go beyond";
    points.mAddSkillPoint(900, &unit("hero"));
    EXPECT_EQ(std::pair(points.points(), points.overMax()), std::pair(1500, 1500));
    points.mUseSkillPoint(1200, false);
    EXPECT_EQ(std::pair(points.points(), points.overMax()), std::pair(300, 1000));

    learn("friend",
          R"({"effect_type": 124, "damage_rate": 300, "attack_area": {"area_type": 6, "target_side": 2}})");
    Trigger(unit("friend")).queue(*unit("friend").skills.all().back());
    playAll();
    points.mUseSkillPoint(100, false);
    EXPECT_EQ(points.points(), 2900) << "the limit has risen with them";
    points.mUseSkillPoint(2600, false);

    give("friend", kBattleState::GaugeLimit, {}, 0.5f);
    points.mAddSkillPoint(900, &unit("friend"));
    EXPECT_EQ(points.points(), 500);

    give("hero", kBattleState::GaugeReversed);
    points.mUseSkillPoint(200, false);
    EXPECT_EQ(points.points(), 700) << "a reversed gauge gains what is paid";
    points.mAddSkillPoint(5000);
    EXPECT_EQ(DungeonData::sharedData().getSkillCount(), 0);
}

// --- A trigger

TEST_F(SkillQueueTest, SkillsFireAtATurnsEndWhenTheirConditionHolds)
{
    const struct {
        kActionType kind;
        int param, rate, side;
        bool fires;
    } kCases[] = {
        {kActionType::TurnEnd, 0, 100, 4, true},
        {kActionType::TurnEnd, 0, 0, 4, false},
        {kActionType::TurnEnd, 0, 100, 0, false},
        {kActionType::TurnEndHpAtLeast, 50, 100, 4, true},
        {kActionType::TurnEndHpAtLeast, 51, 100, 4, false},
        {kActionType::TurnEndHpAtMost, 50, 100, 4, true},
        {kActionType::TurnEndHpAtMost, 49, 100, 4, false},
        {kActionType::TurnEndInState, 326, 100, 4, true},
        {kActionType::TurnEndInState, 327, 100, 4, false},
    };
    unit("hero").mCurrentHp = 500;
    give("hero", kBattleState::ComboCountsDown);
    std::list<BattleSkillData> definitions;
    for (const auto& row : kCases) {
        BattleSkillData& data = definitions.emplace_back();
        data.battleSkillId = static_cast<int>(definitions.size());
        data.actionType = row.kind;
        data.actionTypeParam = row.param;
        data.actionRate = row.rate;
        data.attackArea.targetSide = static_cast<uint8_t>(row.side);
        unit("hero").skills.mAddSkill(&data, kSkillSlot::Support, data.battleSkillId);
    }

    EXPECT_TRUE(mCheckTurnEndSkillEvent(battle()));
    EXPECT_FALSE(mCheckTurnEndSkillEvent(battle())) << "once a turn";
    for (int id = 0; const auto& row : kCases)
        EXPECT_EQ(timesLogged("queue hero " + std::to_string(++id)), row.fires) << id;
}

} // namespace
