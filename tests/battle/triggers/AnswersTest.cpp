// Interrupts, counters, chases and additions: what answers a hit.

#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/flow/Units.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Addition.h"
#include "battle/triggers/Counter.h"
#include "battle/triggers/Interrupt.h"
#include "battle/unit/UnitDamage.h"
#include "game/core/text/fill.h"
#include "tests/battle/SkillTest.h"

#include <utility>

using namespace Zyn;

namespace {

/// The rules of one of the game's own skills, with half of its user's attack.
std::string skillOfTheGame(int number)
{
    std::ifstream file("content/data/skills.json");
    const std::string text(std::istreambuf_iterator<char>(file), {});
    CXJsonValue table = gorvanApp::util::CXJsonUtil::jsonToCXJsonValue(text).value();
    for (CXJsonValue& skill : table.object()["skills"].array()) {
        if (skill.object()["number"].getInteger() != number) continue;
        CXJsonValue& rules = skill.object()["rules"];
        rules.object()["damage_rate"] = 0.5;
        return rules.serialize().value();
    }
    return {};
}

class Answers : public SkillTest {
protected:
    /// A damage skill that has won its roll. Its area is whom it touches, unless another is named.
    CharacterSkillInfo& ready(const std::string& name, int kind, int param = 0, int sub = 0, int area = 3)
    {
        CharacterSkillInfo& skill =
            learnt(name, R"({"effect_type": 1, "action_type": )" + std::to_string(kind) +
                             R"(, "action_type_param": )" + std::to_string(param) +
                             R"(, "action_type_param_sub": )" + std::to_string(sub) +
                             R"(, "attack_area": {"target_side": 6, "area_type": )" + std::to_string(area) +
                             R"(, "w": 400, "h": 400}, "no_target": true})");
        skill.mSetSuccessFlag();
        return skill;
    }
    bool ogreTouchesHero() { return mSetInterruptSkill(unit("ogre"), unit("hero"), unit("hero").position()); }
    void ogreHitsHero(int64_t damage)
    {
        mSetCounterAction(nullptr, false, unit("ogre"), unit("hero"), damage, {}, {});
    }
    void heroHitsOgreAt(int combo)
    {
        battle().action.mCountData.combo = combo;
        mSetAttackAddition(nullptr, false, unit("hero"), unit("ogre"), 100, false, combo, false);
    }
    const SkillRecord& last() { return battle().queue.records().back(); }
};

TEST_F(Answers, InterruptsTellTheFirstContactFromLaterOnes)
{
    const CharacterSkillInfo& first = ready("hero", 18, 1);
    const CharacterSkillInfo& later = ready("hero", 18, 3);
    const CharacterSkillInfo& thrice = ready("hero", 332, 3);
    for (int contact : {1, 2, 3}) {
        unit("hero").damage.mContactCountEnemy = contact;
        EXPECT_TRUE(ogreTouchesHero());
    }
    EXPECT_EQ(queued(first), 1);
    EXPECT_EQ(queued(later), 2);
    EXPECT_EQ(queued(thrice), 9);

    give("hero", kBattleState::CannotCounter);
    EXPECT_FALSE(ogreTouchesHero());
}

TEST_F(Answers, AFriendStepsInBeforeTheDefenderAndAimingOnlyForeseesIt)
{
    const CharacterSkillInfo& own = ready("hero", 18);
    const CharacterSkillInfo& support = ready("friend", 397);
    battle().action.aiming = true;
    EXPECT_TRUE(ogreTouchesHero());
    EXPECT_TRUE(battle().queue.empty());

    battle().action.aiming = false;
    EXPECT_TRUE(ogreTouchesHero());
    EXPECT_EQ(queued(own), 0);
    ASSERT_EQ(queued(support), 1);
    EXPECT_EQ(last().targetInfoList.at(0).data, &unit("hero"));
}

TEST_F(Answers, AnEnemyThatHoldsTheFieldStopsCommandsWithoutASkill)
{
    battle().action.mActiveBody = &unit("ogre");
    EXPECT_FALSE(mCheckEnemyCommandSkillInterrupt(battle()));
    give("hero", kBattleState::HoldsTheField);
    EXPECT_TRUE(mCheckEnemyCommandSkillInterrupt(battle()));
}

TEST_F(Answers, AnEnemysCommandCanBeStoppedFromItsSecondUseOn)
{
    ready("hero", 395, 2);
    UnitSkills& skills = unit("ogre").skills;
    skills.mAddSkill(gAddBattleSkillData(skill(R"({"movement_type": 0, "action_type": 31})")),
                     kSkillSlot::Command, 0);
    skills.mUseEnemySkillAction = true;
    skills.mGetUseSkill(false)->mSetMovement();
    battle().action.mActiveBody = &unit("ogre");
    for (int uses : {0, 1, 2}) {
        skills.mGetUseSkill(false)->roundUsedCount = uses;
        EXPECT_EQ(mCheckEnemyCommandSkillInterrupt(battle()), uses == 2);
    }
}

TEST_F(Answers, ACounterStateAnswersOnlyAHitThatHurts)
{
    give("hero", kBattleState::Counters, R"({"effect_type": 1, "attack_area": {"area_type": 3}})");
    ogreHitsHero(0);
    EXPECT_TRUE(battle().queue.empty());
    ogreHitsHero(70);
    ASSERT_EQ(battle().queue.records().size(), 1u);
    EXPECT_EQ(last().presetDamage, 70);
    EXPECT_EQ(last().targetInfoList.at(0).data, &unit("ogre"));
}

TEST_F(Answers, WhoCountersForFriendsNearbyDoesSoOnEverySide)
{
    CharacterSkillInfo& counter = learnt("hero", R"({"effect_type": 1, "action_type": 171, "no_target": true,
            "attack_area": {"target_side": 4, "area_type_w": 60, "area_type_h": 60}})");
    battle().action.mActiveBody = &unit("ogre");
    unit("hero").body().moveToView({160, 200});
    int answered = 0;
    for (const auto& [friendsPlace, isNear] : {std::pair{engine::Point{120, 160}, true},
                                               {engine::Point{200, 240}, true},
                                               {engine::Point{30, 30}, false},
                                               {engine::Point{160, 60}, false},
                                               {engine::Point{290, 350}, false}}) {
        unit("friend").body().moveToView(friendsPlace);
        counter.mSetSuccessFlag();
        mSetCounterAction(nullptr, false, unit("ogre"), unit("friend"), 100, {}, {});
        answered += isNear;
        EXPECT_EQ(queued(counter), answered) << friendsPlace.x << " " << friendsPlace.y;
    }
}

TEST_F(Answers, ACounterWithOneUseStrikesOnceHoweverManyHitsWait)
{
    learn("hero", R"({"effect_type": 1, "damage_rate": 1, "action_type": 316, "time_type": 3, "use_count": 1,
        "attack_area": {"area_type": 3, "target_side": 4}})");
    CharacterSkillInfo& blow = learnt(
        "ogre", R"({"effect_type": 1, "damage_rate": 1, "attack_area": {"area_type": 3, "target_side": 4}})");
    Trigger(unit("ogre")).queue(blow, {.copies = 3, .targets = {&unit("hero")}});
    playOut();
    EXPECT_EQ(booked("hero"), 300);
    EXPECT_EQ(booked("ogre"), 100);
}

TEST_F(Answers, FriendsChaseWithinTheirReachButNeverTheVanished)
{
    const CharacterSkillInfo& far = ready("friend", 10, 200);
    const CharacterSkillInfo& near = ready("friend", 10, 1);
    SkillRecord blow{.attackData = &unit("hero"), .attackBody = &unit("hero")};
    blow.mAddAttackedInfo(unit("ogre"));
    mSetChaseAttack_PassiveSkill(battle(), blow);
    give("ogre", kBattleState::Vanished);
    mSetChaseAttack_PassiveSkill(battle(), blow);
    EXPECT_EQ(queued(far), 1);
    EXPECT_EQ(queued(near), 0);
}

TEST_F(Answers, TheOwlsChaseStrikesOnlyWhomAFriendHasStruck)
{
    learn("friend", skillOfTheGame(4007));
    unit("imp").body().moveToView(unit("ogre").position() + engine::Point{40, 0});
    SkillRecord blow{.attackData = &unit("hero"), .attackBody = &unit("hero")};
    blow.mAddAttackedInfo(unit("ogre"));
    mSetChaseAttack_PassiveSkill(battle(), blow);
    playOut();
    EXPECT_GT(booked("ogre"), 0);
    EXPECT_EQ(booked("imp"), 0);
}

TEST_F(Answers, AFriendChasesEachOfSeveralOnce)
{
    const CharacterSkillInfo& chase = learnt("friend", skillOfTheGame(4007));
    unit("imp").body().moveToView(unit("ogre").position() + engine::Point{40, 0});
    battle().action.mActiveBody = &unit("hero");
    begin("hero",
          R"({"effect_type": 1, "damage_rate": 1, "attack_area": {"area_type": 0, "target_side": 4}})",
          {.targets = {&unit("ogre"), &unit("imp")}});
    EXPECT_EQ(queued(chase), 2);
}

TEST_F(Answers, WhoeverSeesAFriendHealedCanHealAsMuch)
{
    const std::string healsAsMuch = R"({"action_type": 42, "effect_type": 2, "damage_calc": 1,
        "damage_rate": 1, "attack_area": {"area_type": 6}})";
    CharacterSkillInfo& onlooker = learnt("hero", healsAsMuch);
    const CharacterSkillInfo& healed = learnt("friend", healsAsMuch);
    const CharacterSkillInfo& opponent = learnt("ogre", healsAsMuch);
    phase().mInit({.attacker = &unit("hero"), .attackBody = &unit("hero")});
    phase().mAddAttacked(unit("friend"));
    phase().mSetDamage(unit("friend"), -80);
    mSetFriendHPRecoverSkill(battle(), phase());

    EXPECT_EQ(queued(healed) + queued(opponent), 0);
    ASSERT_EQ(queued(onlooker), 1);
    CalcDamageOption option{.givenDamage = last().presetDamage};
    EXPECT_EQ(unit("hero").damage.calcDamage(&onlooker, &unit("hero"), option), -80);
}

TEST_F(Answers, AFriendStrikesBackWithinTheHitOnlyForWhomItLeavesStanding)
{
    CharacterSkillInfo& counter = learnt("friend", R"({"effect_type": 1, "damage_rate": 1, "action_type": 54,
        "action_type_param": 1, "overlap_skill_flag": true, "attack_area": {"area_type": 3, "target_side": 4}})");
    const auto takenByOgre = [&](int64_t damageToHero) {
        counter.mSetSuccessFlag();
        phase().mInit({.attacker = &unit("ogre"), .attackBody = &unit("ogre")});
        phase().mAddAttacked(unit("hero"));
        mSetCounterAction_Friend(nullptr, false, unit("ogre"), unit("hero"), damageToHero, {}, {});
        playOut();
        return std::exchange(unit("ogre").mTotalDamage, 0);
    };
    EXPECT_EQ(takenByOgre(999), 100);
    EXPECT_EQ(takenByOgre(1000), 0);
}

TEST_F(Answers, AFriendsComboStepFiresOnceAtEachStep)
{
    const CharacterSkillInfo& everyFifth = ready("friend", 413, 1, 5);
    const CharacterSkillInfo& stepless = ready("friend", 413, 1, 0);
    for (int combo = 1; combo <= 11; ++combo) {
        heroHitsOgreAt(combo);
        heroHitsOgreAt(combo);
        EXPECT_EQ(queued(everyFifth), combo / 5) << combo;
    }
    EXPECT_EQ(queued(stepless), 0);
}

TEST_F(Answers, ARepeatedAdditionJoinsTheHitAsOftenAsItSays)
{
    ready("hero", 178, 3);
    ready("hero", 200, 7);
    phase().mInit({.attacker = &unit("hero"), .attackBody = &unit("hero")});
    phase().mAddAttacked(unit("ogre"));
    heroHitsOgreAt(1);
    playOut();
    EXPECT_EQ(booked("ogre"), 300);
}

TEST_F(Answers, AnAdditionReachesAllInItsAreaAtTheCostOfOneUse)
{
    const auto addition = [&](kActionType kind, const char* keys) -> const CharacterSkillInfo& {
        return learnt("hero", fill(R"({"action_type": %d, "time_type": 3, "use_count": 9, %s})",
                                   {numberOf(kind), keys}));
    };
    constexpr const char* kHurtsAll =
        R"("effect_type": 1, "damage_rate": 2, "attack_area": {"area_type": 0, "target_side": 4})";
    const auto& toBlow = addition(kActionType::AdditionPlainHit, kHurtsAll);
    addition(kActionType::AdditionPlainHit,
             R"("effect_type": 19, "damage_rate": -40, "attack_area": {"area_type": 0, "target_side": 2})");
    addition(kActionType::AdditionCommandHit, kHurtsAll);
    unit("friend").mSetCurrentHp(500);

    SkillRecord blow{.attackData = &unit("hero"), .attackBody = &unit("hero")};
    blow.mAddAttackedInfo(unit("ogre"));
    battle().queue.add(blow);
    playOut();
    EXPECT_EQ(booked("ogre"), 100 + 200);
    EXPECT_EQ(booked("imp"), 200);
    EXPECT_EQ(unit("friend").damage.mGetDamageInCurrentHp(), 540);
    EXPECT_EQ(toBlow.useCounter, 8);

    const int count = unit("imp").skills.actionCount();
    play("hero", R"({"movement_type": 0, "effect_type": 1, "add_action_count_type": 1, "add_action_count": 1,
        "attack_area": {"area_type": 3}})",
         {.targets = {&unit("ogre")}});
    EXPECT_EQ(booked("imp"), 400);
    EXPECT_EQ(unit("imp").skills.actionCount(), count) << "the command itself hasn't met it";
}

TEST_F(Answers, NoAdditionJoinsAHitWithoutEnd)
{
    ready("hero", 178, std::numeric_limits<int>::max());
    ready("hero", 178, std::numeric_limits<int>::min());
    phase().mInit({.attacker = &unit("hero"), .attackBody = &unit("hero")});
    phase().mAddAttacked(unit("ogre"));
    heroHitsOgreAt(1);
    playOut();
    EXPECT_EQ(booked("ogre"), (100 + 1) * 100);
}

TEST_F(Answers, AdditionsToAnyHitDoNotAnswerEachOther)
{
    setActor(unit("hero"));
    const std::string strikes =
        R"("effect_type": 1, "back_attack": true, "attack_area": {"area_type": 4, "target_side": 4}})";
    for (int kind : {312, 361, 448, 413, 39, 468})
        learn("hero",
              fill(R"({"action_type": %d, "action_type_param": 1, "action_type_param_sub": 1, )", {kind}) +
                  strikes);
    play("hero", R"({"movement_type": 0, )" + strikes);
    EXPECT_EQ(timesLogged("play hero"), 1 + 6);
}

TEST_F(Answers, ACounterIsntCounteredInTurn)
{
    for (const char* name : {"hero", "ogre"})
        for (const kActionType kind : {kActionType::CounterOpponent, kActionType::CounterAlways})
            learn(name, fill(R"({"action_type": %d, "effect_type": 1, "attack_area": {"area_type": 3}})",
                             {numberOf(kind)}));
    play("hero", R"({"movement_type": 0, "effect_type": 1, "attack_area": {"area_type": 3}})",
         {.targets = {&unit("ogre")}});
    EXPECT_EQ(timesLogged("play ogre"), 2);
    EXPECT_EQ(timesLogged("play hero"), 1);
}

TEST_F(Answers, ASealedAbilityNeitherJoinsABlowNorTakesItsPlace)
{
    const auto blows = [&] {
        forgetLog();
        launch("hero", "ogre");
        until(kStepActionEnd);
        return timesLogged("hit ogre by hero 100");
    };
    const int plain = blows();
    EXPECT_GT(plain, 0);
    const std::pair<const char*, kActionType> kAbilities[] = {
        {"hero", kActionType::AdditionPlainHit},    {"hero", kActionType::HitAsSkill},
        {"hero", kActionType::InterruptAsAttacker}, {"ogre", kActionType::InterruptAsDefender},
        {"ogre", kActionType::InterruptAsMine},
    };
    for (const auto& [user, kind] : kAbilities) {
        start();
        ready(user, numberOf(kind));
        give(user, kBattleState::AbilitiesSealed);
        EXPECT_EQ(blows(), plain) << numberOf(kind);
    }
}

TEST_F(Answers, ASealedAbilityDoesNotTakeThePlaceOfTheSmash)
{
    const std::string changesIt = fill(R"({"action_type": %d, "action_type_param": %d, "effect_type": 1})",
                                       {numberOf(kActionType::SmashChange), int{SmashChange::kAtEveryTap}});
    const std::string keepsTheTap = fill(R"({"action_type": %d, "effect_type": 1, "stop_move": 2,
        "continuity_move_tap_lock": true})",
                                         {numberOf(kActionType::MoveStart)});
    for (const std::string& ability : {changesIt, keepsTheTap}) {
        for (const bool isSealed : {false, true}) {
            start();
            learn("hero", ability);
            if (isSealed) give("hero", kBattleState::AbilitiesSealed);
            launch("hero", "ogre");
            frames(12);
            tap();
            until(kStepActionEnd);
            EXPECT_EQ(timesLogged("play hero 5002001"), isSealed) << ability;
        }
    }
}

TEST_F(Answers, AnAdditionToAPromptedSmashRepeatsWithinReason)
{
    const CharacterSkillInfo& prompted = ready("hero", numberOf(kActionType::AdditionSmashPrompt), 1, 5000);
    battle().queue.attackEnd.smashPrompt = true;
    mSetAttackAddition(nullptr, true, unit("hero"), unit("ogre"), 100, false, 1, false);
    EXPECT_EQ(queued(prompted), 1000);
}

TEST_F(Answers, AnAdditionToAPromptedSmashStrikesWhomThePlayerWasAskedToSmash)
{
    const auto strikes = [&](int area, kTargetCondition condition) {
        CharacterSkillInfo& prompted =
            learnt("hero", fill(R"({"effect_type": 1, "action_type": %d,
            "action_type_param": 1, "attack_area": {"target_side": 4, "area_type": %d, "area_type_w": 30,
            "target_condition": %d}})",
                                {numberOf(kActionType::AdditionSmashPrompt), area, numberOf(condition)}));
        prompted.mSetSuccessFlag();
        battle().queue.attackEnd = {.smashPrompt = true, .promptTarget = &unit("ogre")};
        mSetAttackAddition(nullptr, true, unit("hero"), unit("ogre"), 100, false, 1, false);
        return queued(prompted) == 1 && last().anyTarget([&](auto& one) { return &one == &unit("ogre"); });
    };
    for (int area : {numberOf(kAreaType::Contact), numberOf(kAreaType::CircleAtSmashed)}) {
        EXPECT_TRUE(strikes(area, kTargetCondition::None)) << area;
        EXPECT_TRUE(strikes(area, kTargetCondition::Alive)) << area;
        EXPECT_FALSE(strikes(area, kTargetCondition::Dying)) << area;
    }
}

TEST_F(Answers, ASmashAddsOneForEachGadgetThatItHasNotBroken)
{
    play("hero", R"({"gadget_data": [{"position_list": [{"x": -60}, {"x": 60}],
        "gadget": {"gadget_id": 77, "w": 8, "hit_point": 1}}]})");
    const Units gadgets = battle().field.gadgets().list();
    ASSERT_EQ(gadgets.size(), 2u);
    const CharacterSkillInfo& each = ready("hero", 484, 1);
    gadgets.front()->mTotalDamage = 1;
    mSetAttackAddition(nullptr, true, unit("hero"), unit("ogre"), 100, false, 1, false);
    EXPECT_EQ(queued(each), 1);
}

} // namespace
