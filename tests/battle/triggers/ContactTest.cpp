#include "battle/triggers/Contact.h"

#include "battle/field/Geometry.h"
#include "battle/play/PopContactEvent.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "tests/battle/triggers/TriggerTest.h"

using namespace Zyn;

namespace {

class ContactTest : public TriggerTest {
protected:
    static constexpr engine::Point kAt{50, 60};

    ZynBattleData& wall(kWallKind kind)
    {
        return *battle().field.all().find(
            [=](auto& unit) { return unit.isWall() && unit.mCharacterType == kind; });
    }
};

TEST_F(ContactTest, ASkillForWallsFiresAsOftenAsItsRateSays)
{
    start();
    learn("hero", R"({"action_type": 6, "action_rate": 30, "no_target": true})");
    acts("hero");
    const int fired = queuedDuring([&] {
        for (int i = 0; i < 500; ++i) {
            const Rolled atEachContact(battle());
            mCheckContactFieldSkill(unit("hero"), wall(kTopWall), kAt);
        }
    });
    EXPECT_NEAR(fired, 150, 50);
}

TEST_F(ContactTest, WhichSkillsAnswerAContactWithAnybody)
{
    expectAt(
        [&] { mSetContactSkill(unit("hero"), unit("ogre"), kAt); },
        {{"plain", kActionType::Contact, 0, 0, 1},
         {"repeated at least once", kActionType::ContactRepeated, 0, 0, 1},
         {"repeated", kActionType::ContactRepeated, 3, 0, 3},
         {"repeated by sub", kActionType::ContactQuickRepeated, 0, 2, 2},
         {"not with one who doesn't act", kActionType::ContactWithActor, 0, 0, 0},
         {"with the actor", kActionType::ContactWithActor, 0, 0, 1, actor("ogre")},
         {"no gadget", kActionType::GadgetContactOwnerAlive, 0, 0, 0},
         {"not an enemy of a category that it isn't of", kActionType::ContactEnemyNotOfCategory, 2, 0, 1},
         {"that is for friends", kActionType::ContactFriendNotOfCategory, 2, 0, 0}});
}

TEST_F(ContactTest, AContactSkillCanMeetItsUserOrStartAtTheOther)
{
    start();
    learn("hero", skillOf(kActionType::Contact, -1));
    learn("hero", skillOf(kActionType::Contact, -3));
    mSetContactSkill(unit("hero"), unit("ogre"), kAt);
    EXPECT_EQ(battle().queue.records().front().targetInfoList.at(0).data, &unit("hero"));
    EXPECT_EQ(lastRecord().targetInfoList.at(0).data, &unit("ogre"));
    EXPECT_EQ(lastRecord().attackPos, unit("ogre").body().viewPosition());
    EXPECT_EQ(lastRecord().contactPos, kAt);
}

TEST_F(ContactTest, ASkillForThoseItHasNotHitYetAnswersOneContactWithEach)
{
    start();
    learn("hero",
          R"({"action_type": 1, "attack_area": {"area_type": 3, "target_side": 4, "target_condition": 16}})");
    const auto touches = [&](const char* other) {
        return queuedDuring([&] { mSetContactSkill(unit("hero"), unit(other), kAt); });
    };
    ASSERT_EQ(touches("ogre"), 1);
    battle().action.skillHits.push_back({lastRecord().skillData().battleSkillId, &unit("ogre")});
    EXPECT_EQ(touches("ogre"), 0);
    EXPECT_EQ(touches("imp"), 1);
}

TEST_F(ContactTest, WhichSkillsAnswerAFriend)
{
    const auto heroIsTouched = [&] {
        mSetContactFriendSkill(unit("hero"), unit("friend"), kActionType::TouchedByFriend, kAt);
        mSetContactFriendSkill(unit("hero"), unit("ogre"), kActionType::TouchedByFriend, kAt);
        mSetContactFriendSkill_UnrelatedSkillTargetSide(unit("hero"), unit("friend"),
                                                        kActionType::FriendContactAnywhere, kAt);
    };
    expectAt(heroIsTouched,
             {{"any friend", kActionType::TouchedByFriend, 0, 0, 1},
              {"only the actor", kActionType::TouchedByFriend, 1, 0, 0},
              {"the actor", kActionType::TouchedByFriend, 1, 0, 1, actor("friend")},
              {"one character", kActionType::TouchedByFriend, -3, 2, 1},
              {"all but that one", kActionType::TouchedByFriend, -4, 2, 0},
              {"not while time stands", kActionType::TouchedByFriend, 0, 0, 0,
               state("hero", kBattleState::TimeStop)},
              {"as the actor", kActionType::FriendContactAnywhere, 1, 0, 1},
              {"not as another", kActionType::FriendContactAnywhere, 1, 0, 0, actor("friend")}});
}

TEST_F(ContactTest, AComboSkillFiresAtItsContactOnly)
{
    start();
    learn("hero", skillOf(kActionType::FriendCombo, 2));
    for (int fires : {0, 1, 0})
        EXPECT_EQ(queuedDuring([&] { mSetContactFriendComboSkill(unit("hero"), unit("friend"), kAt); }),
                  fires);
}

TEST_F(ContactTest, WhichSkillsAnswerAnEnemy)
{
    const auto falls = [&] { unit("ogre").body().setVelocity({0, -1}); };
    expectAt(
        [&] {
            for (kActionType kind : {kActionType::TouchedByEnemy, kActionType::TouchedByEnemyFromAbove})
                mSetContactEnemySkill(unit("hero"), unit("ogre"), kind, kAt);
        },
        {{"plain", kActionType::TouchedByEnemy, 0, 0, 1},
         {"not a beaten one", kActionType::TouchedByEnemy, 0, 0, 0, damage("ogre", 1000, "hero")},
         {"not one at rest", kActionType::TouchedByEnemyFromAbove, 1, 0, 0},
         {"a falling one", kActionType::TouchedByEnemyFromAbove, 1, 0, 1, falls},
         {"not one above it", kActionType::TouchedByEnemyFromAbove, 1, 1, 0, falls}});
}

TEST_F(BattleTest, ASkillTakesThePlaceOfTheBlowOrAddsToOneFromBehind)
{
    own("hero", {.cell = {10, 4}});
    enemy("ogre", {.cell = {10, 12}});
    const struct {
        int param, facing;
        bool replaces;
        size_t records;
    } kCases[] = {{0, 0, true, 1}, {1, 0, false, 0}, {1, 180, false, 1}};
    for (const auto& each : kCases) {
        start();
        learn(
            "hero",
            fill(
                R"({"action_type": 133, "action_type_param": %d, "attack_area": {"area_type": 3, "target_side": 4}})",
                {each.param}));
        unit("ogre").mNoWeakPoint = false;
        unit("ogre").motion.mSetDirectionAngle(each.facing);
        EXPECT_EQ(mSetActiveCharacterContactEnemySkill(unit("hero"), unit("ogre")), each.replaces);
        EXPECT_EQ(battle().queue.records().size(), each.records) << each.param << ", facing " << each.facing;
    }
}

TEST_F(ContactTest, AWallSkillAnswersOnlyItsWallAndOnlyForTheActor)
{
    start();
    learn(
        "hero",
        R"({"action_type": 6, "attack_area": {"area_type": 3, "target_condition": 11, "target_condition_param": 2}})");
    const auto hits = [&](kWallKind kind) {
        return queuedDuring([&] { mCheckContactFieldSkill(unit("hero"), wall(kind), kAt); });
    };
    acts("friend");
    EXPECT_EQ(hits(kRightWall), 0);
    acts("hero");
    EXPECT_EQ(hits(kLeftWall), 0);
    ASSERT_EQ(hits(kRightWall), 1);
    EXPECT_EQ(lastRecord().targetInfoList.at(0).contactData, &wall(kRightWall));
}

TEST_F(ContactTest, StatesPlayTheirSkillsAtTheirKindOfContact)
{
    start();
    give("hero", kBattleState::FriendContactPairSecond, "{}");
    give("hero", kBattleState::WallContactSkill, "{}");
    const auto touches = [&](const char* other) {
        return queuedDuring([&] { mSetContactFriendState(unit("hero"), unit(other), kAt); });
    };
    EXPECT_EQ(touches("ogre"), 0);
    ASSERT_EQ(touches("friend"), 1);
    EXPECT_EQ(lastRecord().stateOrigin.state, kBattleState::FriendContactPairSecond);
    give("friend", kBattleState::FriendContactPair);
    EXPECT_EQ(touches("friend"), 0);

    ASSERT_EQ(queuedDuring([&] { mSetContactWallState(unit("hero"), wall(kTopWall), kAt); }), 1);
    EXPECT_EQ(lastRecord().targetInfoList.at(0).data, &unit("hero"));
    EXPECT_EQ(lastRecord().targetPos, kAt);
}

TEST_F(ContactTest, AStateThatIsCatchingLeavesItsHolderAndNotItsGiver)
{
    constexpr kBattleState kCatching = kBattleState::FriendContactSkill;
    own("third", {.cell = {17, 4}});
    start();
    give("friend", kCatching);
    give("hero", kCatching, R"({"attack_area": {"area_type": 3, "target_side": 2}})", 0, "friend");
    mSetContactFriendState(unit("hero"), unit("third"), kAt);
    PopContactEvent(battle());
    until([&] { return !battle().queue.mUpdateSkillEffect(1 / 60.0f); });
    EXPECT_FALSE(unit("hero").isActiveState(kCatching));
    EXPECT_TRUE(unit("third").isActiveState(kCatching));
    EXPECT_TRUE(unit("friend").isActiveState(kCatching));
}

TEST_F(BattleTest, AFriendThatIsTouchedInFlightPlaysItsSkill)
{
    own("hero", {.cell = {10, 4}});
    own("healer",
        {.cell = {10, 9},
         .abilities = {R"({"action_type": 7, "effect_type": 2, "damage_calc": 13, "damage_rate": 0.1,
                                     "attack_area": {"area_type": 3, "target_side": 2}})"}});
    enemy("ogre", {.cell = {2, 22}});
    start();
    unit("hero").mSetCurrentHp(500);
    launch("hero", "healer");
    untilPlayersTurn();
    EXPECT_TRUE(logged({"queue healer", "play healer", "heal hero"}));
}

TEST_F(BattleTest, AFriendThatIsTouchedInFlightMayFollowToTheNextEnemy)
{
    own("hero", {.cell = {4, 4}});
    own("chaser", {.cell = {4, 9}});
    enemy("ogre", {.cell = {4, 18}});
    start();
    file("skill_1057001.json", R"({"action_type": 7, "action_rate": 100, "effect_type": 1, "damage_rate": 2,
                                   "attack_area": {"area_type": 3, "target_side": 6}})");
    unit("chaser").skills.mAddSkill(gAddBattleSkillData(1057001), kSkillSlot::Support, 0);
    launch("hero", "chaser");
    untilPlayersTurn();
    EXPECT_TRUE(logged({"hit ogre by hero 100", "hit ogre by chaser 200"}));
}

TEST_F(BattleTest, AThrowerSendsWhatItTouchesAtTheNearestEnemy)
{
    file("skill_2005001.json", R"({"action_rate": 100, "action_type": 9999})"); // who has it comes down again
    own("hero", {.cell = {3, 4},
                 .abilities = {R"({"action_type": 4, "effect_type": 1, "damage_rate": 3,
                           "attack_area": {"area_type": 3, "target_side": 4}})",
                               R"({"action_type": 60, "no_target": true, "attack_area": {"area_type": 6},
                           "gadget_data": [{"position_list": [{"y": 80}], "gadget": {"gadget_id": 77, "w": 8,
                           "body_type": 2, "hit_point": 9, "battle_flag": true, "throw_flag": 1}}]})"}});
    own("friend",
        {.cell = {17, 4}, .more = R"({"support_skills": [{"skill_id": 2005001, "enabled": true}]})"});
    enemy("ogre", {.hp = 10000, .cell = {10, 20}});
    start();
    launch("hero", unit("hero").position() + engine::Point{0, 100});
    untilPlayersTurn();
    EXPECT_EQ(timesLogged("hit ogre by hero 300"), 1);
    EXPECT_TRUE(battle().field.gadgets().list().empty()) << "the throw has used it up";

    pass("friend");
    launch("hero", "friend");
    untilPlayersTurn();
    EXPECT_EQ(timesLogged("hit ogre by hero 300"), 2);
    EXPECT_LT(distance(unit("friend").position(), unit("ogre").position()), 60);
}

} // namespace
