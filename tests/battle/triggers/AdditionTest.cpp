// Additions: the skills that join a hit of their unit, are queued by it, or only show themselves with it.

#include "battle/triggers/Addition.h"

#include "battle/field/Placing.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "tests/battle/triggers/TriggerTest.h"

#include <source_location>

using namespace Zyn;

namespace {

/// The sorts of hits.
enum Sorts : unsigned {
    kBlow = 1,
    kTouch = 2,    ///< by a skill that strikes whom its user touches
    kBlast = 4,    ///< by one that strikes from afar
    kCommand = 8,  ///< the same, as a command
    kCall = 16,    ///< as a command of another sort
    kCarried = 32, ///< a smash, or a hit by a unit that is only carried along
    kContact = kBlow | kTouch,
    kCommands = kCommand | kCall,
    kMoves = kContact | kBlast | kCommands, ///< all of a unit that moves by itself
    kAny = kMoves | kCarried,
};

/// What else there is to a hit by the hero. By itself it's the first of a combo, on the ogre's front.
struct Hit {
    int combo = 1;
    bool fromBehind = false;
    const char* target = "ogre";
    const char* actor = "hero";
    std::function<void()> when = [] {}; ///< brings about what a skill waits for
};

/// What a skill makes of the hit.
struct Adds {
    int blows = 0;   ///< that join it
    int records = 0; ///< that are queued
    int shows = 0;   ///< skills that only show themselves with it

    bool operator==(const Adds&) const = default;
    friend void PrintTo(const Adds& adds, std::ostream* out)
    {
        *out << fill("%d joined, %d queued, %d shown", {adds.blows, adds.records, adds.shows});
    }
};
constexpr Adds joins(int blows)
{
    return {.blows = blows};
}
constexpr Adds queues(int records)
{
    return {.records = records};
}
constexpr Adds kShows{.shows = 1};

/// A skill that strikes whom the hero hits, and what it makes of which hits. Each is tried as every sort.
struct Line {
    kActionType kind;
    int param, sub;
    Adds adds;
    unsigned sorts;          ///< that it answers
    std::vector<Hit> at;     ///< at its threshold
    std::vector<Hit> butNot; ///< just short of it
    bool needsRoll = true;   ///< before it has won its roll, it answers none
    std::source_location place = std::source_location::current();
};
constexpr bool kNeedsNoRoll = false;

class AdditionTest : public TriggerTest {
protected:
    static constexpr int64_t kDamage = 100; ///< of the hit itself
    static constexpr int kUses = 99;

    AdditionTest() { own("third", {.cell = {17, 4}}); }

    /// The hero's last skill.
    CharacterSkillInfo& addition() { return *unit("hero").skills.all().back(); }
    void learnAddition(kActionType kind, int param = 0, int sub = 0,
                       kMovementType movement = kMovementType::FromStart)
    {
        learn("hero",
              fill(R"({"action_type": %d, "action_type_param": %d, "action_type_param_sub": %d,
            "movement_type": %d, "movement_use_max": 1, "time_type": 3, "use_count": %d, "no_target": %s,
            "effect_type": 1, "damage_rate": 0.01, "attack_area": {"area_type": 3, "target_side": 4},
            "overlap_skill_flag": true})",
                   {numberOf(kind), param, sub, numberOf(movement), kUses, param == 1 ? "true" : "false"}));
    }
    Adds addedTo(const Hit& hit, CharacterSkillInfo* skill = nullptr, bool isCarried = false);
    void expect(const Line& line, const Hit& hit, bool isAt);
    void expect(const std::vector<Line>& lines);

    SkillRecord lastQueued_;
};

Adds AdditionTest::addedTo(const Hit& hit, CharacterSkillInfo* skill, bool isCarried)
{
    ZynBattleData &hero = unit("hero"), &target = unit(hit.target);
    SkillEffectPhaseData& phase = battle().queue.phase;
    phase.mInit({.attacker = &hero, .attackBody = &hero});
    phase.mAddAttacked(target);
    battle().action.mCountData.combo = hit.combo;

    Skills shown;
    if (!isCarried) shown = mGetAttackerSubSkill(&hero, hit.combo, hit.combo - 1, skill);
    const int records = queuedDuring([&] {
        mSetAttackAddition(skill, isCarried, hero, target, kDamage, hit.fromBehind, hit.combo, false);
    });
    if (records > 0) lastQueued_ = lastRecord();
    battle().queue.takeAll([](auto&) { return true; });
    forgetLog();
    phase.mFinal();
    return {timesLogged("hit"), records, static_cast<int>(shown.size())};
}

/// Plays such a hit as every sort, in a battle of its own.
void AdditionTest::expect(const Line& line, const Hit& hit, bool isAt)
{
    start();
    const auto hitBy = [this](const char* json) { return fromSource(*gAddBattleSkillData(skill(json))); };
    const auto command = hitBy(R"({"movement_type": 0, "effect_type": 1})");
    const struct {
        const char* name;
        Sorts sort;
        engine::Ref<CharacterSkillInfo> skill;
    } kHits[] = {
        {"a carried unit's blow", kCarried, nullptr},
        {"a carried unit's command", kCarried, command},
        {"a command", kCommand, command},
        {"a call for the reserve", kCall, hitBy(R"({"movement_type": 5, "effect_type": 1})")},
        {"a command with a choice", kCall, hitBy(R"({"movement_type": 8, "effect_type": 1})")},
        {"a blast", kBlast, hitBy(R"({"effect_type": 1})")},
        {"a touch", kTouch, hitBy(R"({"effect_type": 1, "attack_area": {"area_type": 3}})")},
        {"a blow", kBlow, nullptr},
    };

    learnAddition(line.kind, line.param, line.sub);
    acts(hit.actor);
    for (const bool hasWonRoll : {false, true}) {
        for (const auto& [name, sort, skill] : kHits) {
            addition().success = hasWonRoll;
            hit.when();
            const bool answers = isAt && line.sorts & sort && (hasWonRoll || !line.needsRoll);
            EXPECT_EQ(addedTo(hit, skill, sort == kCarried), answers ? line.adds : Adds())
                << name << " at combo " << hit.combo << (hasWonRoll ? "" : ", before it has won its roll");
        }
    }
}

void AdditionTest::expect(const std::vector<Line>& lines)
{
    for (const Line& line : lines) {
        const testing::ScopedTrace trace(line.place.file_name(), static_cast<int>(line.place.line()),
                                         "this line");
        for (const Hit& hit : line.at)
            expect(line, hit, true);
        for (const Hit& hit : line.butNot)
            expect(line, hit, false);
    }
}

TEST_F(AdditionTest, EachKindAnswersItsOwnHitsOnly)
{
    using enum kActionType;
    const Hit plain, behind{.fromBehind = true}, secondFromBehind{.combo = 2, .fromBehind = true};
    const Hit byAnother{.actor = "friend"}, onFriend{.target = "friend"};
    const auto at = [](int combo) { return Hit{.combo = combo}; };
    const auto after = [](std::function<void()> event, bool fromBehind = false) {
        return Hit{.fromBehind = fromBehind, .when = std::move(event)};
    };
    const auto spent = [this] { addition().useCounter = 0; };
    const auto waits = [this] { Trigger(unit("hero")).queue(addition()); };
    const auto answered = [this] { addedTo({}); };
    const auto ready = [this] { unit("ogre").skills.mUseEnemySkillAction = true; };
    const auto clones = [this] {
        give("hero", kBattleState::Clones);
        unit("hero").mUnitCloneNumber = 3;
    };
    const auto prompt = [this] { battle().queue.attackEnd.smashPrompt = true; };
    const auto nobodyActs = [this] { battle().action.mActiveBody = nullptr; };
    const auto things = [this] {
        if (!battle().field.gadgets().list().empty()) return;
        learn("friend", R"({"gadget_data": [{"position_list": [{"x": -60}, {"x": 60}],
            "gadget": {"gadget_id": 77, "w": 8, "hit_point": 1}}]})");
        Trigger(unit("friend")).queue(*unit("friend").skills.all().back());
        PopContactEvent(battle());
        until([&] { return !battle().queue.mUpdateSkillEffect(1 / 60.0f); });
    };
    const auto atStep = [this](int combo) {
        return Hit{.combo = combo, .when = [this] {
                       battle().action.comboStep = 0;
                       battle().action.comboModSkills.clear();
                   }};
    };

    // So `{AdditionFromCombo, 5, 0, joins(1), kBlow, {at(5)}, {at(4)}}` with its parameters 5 and 0 joins a
    // plain blow once, from the fifth hit of a combo on, and no other sort of hit.
    expect({
        {AdditionAlways, 0, 0, joins(1), kAny, {plain}},
        {AdditionPlainHit, 0, 0, joins(1), kBlow, {plain}},
        {AdditionPlainHit, 1, 0, queues(1), kBlow, {plain}},
        {AdditionPlainHit, 2, 0, queues(1), kBlow, {plain}},
        {AdditionPlainHit, 3, 0, joins(1), kBlow, {plain}, {onFriend}},
        {AdditionPlainHit, 4, kMarkNumber, joins(1), kBlow, {after(state("hero", kMark))}, {plain}},
        {AdditionCommandHit, 0, 0, joins(1), kCommands, {plain}},
        {AdditionAndStop, 0, 0, joins(1), kBlow, {plain}},
        {AdditionAndStop, 1, 0, queues(1), kBlow, {plain}},
        {AdditionContactHit, 0, 0, joins(1), kContact, {plain}},
        {AdditionContactHit, 1, 0, queues(1), kContact, {plain}},
        {AdditionContactHitRepeated, 0, 3, joins(3), kContact, {plain}},
        {AdditionContactHitRepeated, 1, 3, queues(1), kContact, {plain}},
        {AdditionRepeated, 3, 0, joins(3), kBlow, {plain, after(spent)}},
        {AdditionRepeated, 3, 1, joins(3), kBlow, {plain}, {after(spent)}},
        {AdditionToCommandRepeated, 3, 0, joins(3), kCommands, {plain}, {after(spent)}},
        {AdditionWithUses, 0, 0, joins(1), kBlow, {plain}, {after(spent)}},
        {AdditionPerClone, 0, 0, joins(3), kBlow, {after(clones)}, {plain}},
        {AdditionAtTarget, 0, 0, queues(1), kBlow, {plain}, {}, kNeedsNoRoll},
        {AdditionMarkingTarget, 0, 0, joins(1), kBlow, {plain, after(nobodyActs)}, {byAnother, onFriend}},
        {AdditionMarkingTarget, 1, 3, queues(1), kBlow, {at(3)}, {at(2), at(4)}},

        {HitFromBehind, 0, 0, joins(1), kAny, {behind}, {plain}},
        {HitFromBehind, 1, 0, queues(1), kAny, {behind}, {plain}, kNeedsNoRoll},
        {HitFromBehindWithUses, 0, 0, joins(1), kAny, {behind}, {plain, after(spent, true)}},
        {HitFromBehindWithUses, 1, 0, queues(1), kAny, {behind}, {plain, after(spent, true)}},
        {FirstHitFromBehind, 0, 0, joins(1), kAny, {behind}, {plain, secondFromBehind}},
        {AdditionFromBehind, 0, 0, joins(1), kBlow, {behind}, {plain}},
        {AdditionOnReadyEnemy, 0, 0, joins(1), kMoves, {after(ready, true)}, {behind, after(ready)}},

        {AdditionFromCombo, 5, 0, joins(1), kBlow, {at(5)}, {at(4)}},
        {AdditionAtCombo, 5, 0, joins(1), kBlow, {at(5)}, {at(4), at(6)}},
        {AdditionUpToCombo, 5, 0, joins(1), kBlow, {at(5)}, {at(6)}},
        {AdditionBetweenCombos, 3, 5, joins(1), kBlow, {at(3), at(5)}, {at(2), at(6)}},
        {AdditionBetweenCombos, 1, 1, joins(1), kBlow, {plain}, {byAnother, onFriend, after(answered)}},
        {AdditionEveryCombo, 3, 6, joins(1), kBlow, {at(0), at(3)}, {at(2), at(4), at(6)}},
        {AdditionEveryCombo, 1, 2, joins(1), kBlow, {plain}, {byAnother, onFriend, after(answered)}},
        {AdditionEveryCombo, 0, 2, joins(1), kBlow, {}, {at(0)}},
        {AdditionFromComboOnce, 0, 5, joins(1), kAny, {at(5)}, {at(4)}},
        {AdditionFromComboOnce, 1, 1, queues(1), kAny, {plain, byAnother}, {at(0)}},
        {AdditionFromComboAsActor, 0, 5, joins(1), kAny, {at(5)}, {at(4)}},
        {AdditionFromComboAsActor, 1, 1, queues(1), kAny, {plain}, {byAnother}},
        {AdditionFromComboUnqueued, 0, 5, joins(1), kAny, {at(5)}, {at(4)}},
        {AdditionFromComboUnqueued, 1, 1, queues(1), kAny, {plain}, {byAnother, after(waits)}},
        {AdditionAtComboSteps, 0, 5, joins(1), kAny, {atStep(5), atStep(10)}, {atStep(0), atStep(4)}},
        {AdditionAtComboSteps, 1, 5, queues(1), kAny, {atStep(5)}, {atStep(4)}},

        {AdditionSmash, 0, 0, joins(1), kCarried, {plain}},
        {AdditionSmash, 1, 0, queues(1), kCarried, {plain}},
        {AdditionSmashPerFriend, 0, 0, joins(2), kCarried, {plain}},
        {AdditionSmashPerFriend, 1, 0, queues(2), kCarried, {plain}},
        {AdditionSmashPerGadget, 0, 0, joins(2), kCarried, {after(things)}},
        {AdditionSmashPerGadget, 1, 0, queues(2), kCarried, {after(things)}, {plain}},
        {AdditionSmashPrompt, 0, 3, joins(1), kCarried, {after(prompt)}, {plain}},
        {AdditionSmashPrompt2, 1, 3, queues(3), kCarried, {after(prompt)}, {plain}},
    });
}

TEST_F(AdditionTest, EachKindIsShownWithItsOwnHitsOnly)
{
    using enum kActionType;
    const Hit plain, onFriend{.target = "friend"};
    const auto at = [](int combo) { return Hit{.combo = combo}; };
    const auto kills = [this](int count) {
        return Hit{.when = [=, this] { battle().turn.previousKills = count; }};
    };
    const auto revengeOn = [this](const char* name) {
        return Hit{.when = [=, this] { unit("hero").damage.mRevengeTarget = &unit(name); }};
    };
    const auto withHp = [this](int64_t left) {
        return Hit{.when = [=, this] { unit("hero").mSetCurrentHp(left); }};
    };
    constexpr int kRed = 0, kReds = numberOf(kCharacterCategory::Red);

    expect({
        {Always, 0, 0, kShows, kMoves, {plain}, {}, kNeedsNoRoll},
        {HitFromCombo, 5, 0, kShows, kMoves, {at(5)}, {at(4)}, kNeedsNoRoll},
        {HitUpToCombo, 5, 0, kShows, kMoves, {at(5)}, {at(6)}, kNeedsNoRoll},
        {FirstHit, 0, 0, kShows, kMoves, {at(1)}, {at(2)}, kNeedsNoRoll},
        {FirstHit, 4, 0, kShows, kMoves, {}, {at(1)}, kNeedsNoRoll},
        {HitAfterKillsLastTurn, 0, 0, kShows, kMoves, {kills(1)}, {kills(0)}, kNeedsNoRoll},
        {HitInRevenge, 0, 0, kShows, kMoves, {revengeOn("ogre")}, {plain, revengeOn("imp")}, kNeedsNoRoll},
        {HitColour, kRed, 0, kShows, kMoves, {plain}, {onFriend}, kNeedsNoRoll},
        {FieldHpAtMost, 50, 0, kShows, kMoves, {withHp(500)}, {withHp(501)}, kNeedsNoRoll},
        {CommandHit, 0, 0, kShows, kCommand, {plain}, {}, kNeedsNoRoll},
        {CommandHitOnCategory, kReds, 0, kShows, kCommand, {plain}, {onFriend}, kNeedsNoRoll},
        {PlainHit, 0, 0, kShows, kBlow, {plain}},
    });
}

TEST_F(AdditionTest, SomeKindsAnswerOnlyIfTheirAreaHoldsATarget)
{
    using enum kActionType;
    constexpr const char *kTouched = R"("area_type": 3)", *kAll = R"("area_type": 0)",
                         *kDying = R"("area_type": 0, "target_condition": 4)",
                         *kLiving = R"("area_type": 0, "target_condition": 1)";
    const struct {
        kActionType kind;
        int param;
        const char* area;
        bool needsNobody;
        const char* hit;
        Adds adds;
    } kCases[] = {
        {AdditionPlainHit, 3, kTouched, false, "ogre", joins(1)},
        {AdditionPlainHit, 3, kTouched, false, "friend", joins(0)},
        {AdditionPlainHit, 3, kTouched, true, "friend", joins(1)},
        {AdditionAtTarget, 0, kTouched, false, "ogre", queues(1)},
        {AdditionAtTarget, 0, kAll, false, "ogre", queues(0)},
        {AdditionFromComboOnce, 1, kAll, false, "ogre", queues(1)},
        {AdditionFromComboOnce, 1, kDying, false, "ogre", queues(0)},
        {AdditionFromComboOnce, 1, kDying, true, "ogre", queues(1)},
        {AdditionAtComboSteps, 1, kAll, false, "ogre", queues(1)},
        {AdditionAtComboSteps, 1, kDying, false, "ogre", queues(0)},
        {AdditionSmashPrompt, 1, kLiving, false, "ogre", queues(1)},
        {AdditionSmashPrompt, 1, kDying, false, "ogre", queues(0)},
    };
    for (const auto& each : kCases) {
        start();
        learn("hero",
              fill(R"({"action_type": %d, "action_type_param": %d, "action_type_param_sub": 1,
            "effect_type": 1, "damage_rate": 0.01, "no_target": %s, "attack_area": {"target_side": 4, %s}})",
                   {numberOf(each.kind), each.param, each.needsNobody ? "true" : "false", each.area}));
        addition().mSetSuccessFlag();
        battle().queue.attackEnd = {.smashPrompt = true, .promptTarget = &unit("friend")};
        EXPECT_EQ(addedTo({.target = each.hit}, nullptr, each.kind == AdditionSmashPrompt), each.adds)
            << numberOf(each.kind) << " " << each.area << " " << each.hit;
    }
}

TEST_F(AdditionTest, AKindThatStartsAtItsHitAnswersAgainOnlyIfItCountsItsUses)
{
    using enum kActionType;
    constexpr auto kOnTrigger = kMovementType::OnTrigger, kEachMove = kMovementType::EachMove;
    const struct {
        const char* name;
        kMovementType movement;
        kActionType kind;
        int startsLeft;
        bool runs;
        int uses;
        int blows;
    } kCases[] = {
        {"starts", kOnTrigger, AdditionPlainHit, 1, false, 0, 1},
        {"has been started as often as it may", kOnTrigger, AdditionPlainHit, 0, false, 0, 0},
        {"runs", kOnTrigger, AdditionPlainHit, 1, true, 1, 0},
        {"runs, and counts its uses", kOnTrigger, AdditionFromComboOnce, 1, true, 1, 1},
        {"runs, without a use", kOnTrigger, AdditionFromComboOnce, 1, true, 0, 0},
        {"each move, which needs no roll", kEachMove, AdditionPlainHit, 1, true, 1, 1},
        {"each move, without a use", kEachMove, AdditionPlainHit, 1, true, 0, 0},
    };
    for (const auto& each : kCases) {
        start();
        learnAddition(each.kind, 0, 0, each.movement);
        addition().usesLeft = each.startsLeft;
        addition().active = each.runs;
        addition().useCounter = each.uses;
        EXPECT_EQ(addedTo({}), joins(each.blows)) << each.name;
    }
    for (const auto& [kind, param] : {std::pair{AdditionPlainHit, 0}, {AdditionFromComboOnce, 1}}) {
        learnAddition(kind, param, 0, kOnTrigger);
        addedTo({});
        EXPECT_EQ(addition().useCounter, kUses - 1) << "the hit that starts it uses it";
    }
}

TEST_F(AdditionTest, AComboThatLeapsOverStepsMakesUpForThemHitByHit)
{
    using Hits = std::vector<std::pair<int, bool>>; // at which combos it answers
    const auto expectSteps = [&](const Hits& hits) {
        learnAddition(kActionType::AdditionAtComboSteps, 1, 5);
        addition().mSetSuccessFlag();
        for (const auto& [combo, answers] : hits)
            EXPECT_EQ(addedTo({.combo = combo}), queues(answers)) << combo;
    };
    start();
    expectSteps({{4, false}, {12, true}, {12, true}, {12, false}, {15, true}, {15, false}, {16, false}});
    start();
    give("hero", kBattleState::ComboCountsDown);
    expectSteps({{94, false}, {93, true}, {93, false}, {89, false}, {85, true}, {79, true}, {79, false}});
}

TEST_F(AdditionTest, EachTimeThatItJoinsCountsForACommandsCombo)
{
    start();
    learnAddition(kActionType::AdditionRepeated, 3);
    addition().mSetSuccessFlag();
    for (const auto& [isDue, counted] : {std::pair{false, 0}, {true, 3}}) {
        battle().action.mCountData.commandComboBase = isDue ? 0 : -1;
        addedTo({.combo = 7});
        EXPECT_EQ(battle().comboCount(), 7 + counted);
    }
}

TEST_F(AdditionTest, AnAdditionCanStopBothAndUseUpTheTap)
{
    start();
    for (const char* name : {"hero", "ogre"})
        unit(name).body().setVelocity({0, 1});
    learnAddition(kActionType::AdditionAndStop);
    addition().mSetSuccessFlag();
    addedTo({});
    EXPECT_TRUE(battle().move.tapUsed);
    for (const char* name : {"hero", "ogre"})
        EXPECT_EQ(unit(name).body().velocity().y, 0) << name;
}

TEST_F(AdditionTest, ABlowThatJoinsCanPushItsTargetAway)
{
    start();
    learn("hero", R"({"action_type": 34, "effect_type": 1, "knock_back_power": 10,
        "attack_area": {"area_type": 3, "target_side": 4}})");
    addition().mSetSuccessFlag();
    addedTo({});
    EXPECT_GT(unit("ogre").body().velocity().Length(), 0);
}

TEST_F(AdditionTest, WhatIsQueuedBringsItsLinkedSkillsAlongByItself)
{
    for (const auto& [param, adds] : {std::pair{0, Adds{.blows = 1, .records = 1}}, {1, queues(1)}}) {
        start();
        learn("hero", fill(R"({"action_type": %d, "action_type_param": %d, "effect_type": 1,
            "attack_area": {"area_type": 3, "target_side": 4},
            "chain_skills": [{"action_type": %d, "attack_area": {"area_type": 3, "target_side": 4}}]})",
                           {numberOf(kActionType::AdditionPlainHit), param,
                            numberOf(kActionType::AdditionAtTarget)}));
        addition().mSetSuccessFlag();
        EXPECT_EQ(addedTo({}), adds);
    }
}

TEST_F(AdditionTest, AQueuedAdditionStrikesWhereTheHitWas)
{
    start();
    learnAddition(kActionType::AdditionAtTarget);
    addedTo({});
    EXPECT_EQ(lastQueued_.targetInfoList.at(0).data, &unit("ogre"));

    learnAddition(kActionType::AdditionPlainHit, 2);
    addition().mSetSuccessFlag();
    addedTo({});
    EXPECT_EQ(lastQueued_.attackPos, unit("ogre").position());
    EXPECT_TRUE(lastQueued_.originAtTarget);
}

TEST_F(AdditionTest, ASkillThatHitsIsAskedOnceWhoseverItIs)
{
    start();
    learnAddition(kActionType::AdditionAlways);
    addition().mSetSuccessFlag();
    EXPECT_EQ(addedTo({}, &addition()), joins(1));
    const auto anothers = addition().copy();
    addition().mClearSuccessFlag();
    EXPECT_EQ(addedTo({}, anothers), joins(1));
}

TEST_F(AdditionTest, OnlyTheSideOfWhoHitsAnswersAComboStep)
{
    start();
    for (const char* name : {"hero", "friend", "ogre"}) {
        learn(name, skillOf(kActionType::AdditionAtComboSteps, 1, 5));
        unit(name).skills.mSetSkillActionSuccessFlag();
    }
    EXPECT_EQ(addedTo({.combo = 5}), queues(2));
}

TEST_F(AdditionTest, WhoIsBeatenAddsNothing)
{
    start();
    learnAddition(kActionType::AdditionAlways);
    addition().mSetSuccessFlag();
    hurt("hero", 1000, "ogre");
    EXPECT_EQ(addedTo({}), Adds());
}

TEST_F(AdditionTest, OneThatIsOverAnswersNoHitFromBehindEvenWhereItNeedsNoRoll)
{
    start();
    learnAddition(kActionType::HitFromBehind, 1);
    EXPECT_EQ(addedTo({.fromBehind = true}), queues(1));
    addition().mMovementEnd(false);
    EXPECT_EQ(addedTo({.fromBehind = true}), Adds());
}

TEST_F(AdditionTest, AHitFromBehindIsRememberedForTheTurn)
{
    start();
    for (const bool fromBehind : {false, true}) {
        addedTo({.fromBehind = fromBehind});
        EXPECT_EQ(unit("hero").mBackAttackActionFlagTurn, fromBehind);
    }
}

TEST_F(AdditionTest, ClonesRepeatABlowAndRecoilHurtsWhoDealsIt)
{
    start();
    give("hero", kBattleState::StrikingClones);
    unit("hero").mUnitCloneNumber = 3;
    EXPECT_EQ(addedTo({}), joins(3));
    const auto touch = fromSource(*gAddBattleSkillData(skill("{}")));
    EXPECT_EQ(addedTo({}, touch), joins(0));

    give("hero", kBattleState::Recoil, {}, 0.5f);
    addedTo({}, touch);
    EXPECT_EQ(unit("hero").mTotalDamage, kDamage / 2);
}

TEST_F(AdditionTest, EverySmashIsAnsweredByAFewKinds)
{
    using enum kActionType;
    const std::pair<kActionType, bool> kKinds[] = {
        {AdditionAlways, true},           {AdditionFromComboOnce, true},
        {AdditionFromComboAsActor, true}, {AdditionFromComboUnqueued, true},
        {AdditionAtComboSteps, true},     {AdditionSmash, false}};
    for (const auto& [kind, answers] : kKinds) {
        start();
        acts("hero");
        learn("hero", fill(R"({"action_type": %d, "action_type_param_sub": 1, "effect_type": 1,
            "damage_rate": 0.01, "attack_area": {"area_type": 4, "target_side": 4}})",
                           {numberOf(kind)}));
        battle().action.mCountData.combo = 1;
        battle().queue.phase.mInit({.attacker = &unit("hero"), .attackBody = &unit("hero")});
        mSetAttackAdditionAll_Smash(unit("hero"), nullptr);
        battle().queue.phase.mFinal();
        EXPECT_EQ(timesLogged("hit"), answers) << numberOf(kind);
    }
}

TEST_F(AdditionTest, ASmashChainsWhatHasWonItsRollAndHasAUse)
{
    const struct {
        const char* name;
        int rate, useCount, usesLeft;
        int64_t damage; // that its unit has taken
        bool timeStands;
        int records;
    } kCases[] = {
        {"has a use", 100, 1, 1, 0, false, 1},
        {"has no use left", 100, 1, 0, 0, false, 0},
        {"counts no uses", 100, 0, 0, 0, false, 1},
        {"has lost its roll", 0, 1, 1, 0, false, 0},
        {"its unit is beaten", 100, 1, 1, 1000, false, 0},
        {"its unit stands still with the time", 100, 1, 1, 0, true, 0},
    };
    for (const auto& each : kCases) {
        start();
        acts("friend");
        learn("hero", fill(R"({"action_type": 49, "chain_skills": [{"action_type": 36, "action_type_param": 1,
            "action_rate": %d, "use_count": %d, "attack_area": {"target_side": 4}}]})",
                           {each.rate, each.useCount}));
        addition().linked.front()->useCounter = each.usesLeft;
        if (each.damage > 0) hurt("hero", each.damage, "ogre");
        if (each.timeStands) give("hero", kBattleState::TimeStop);
        EXPECT_EQ(queuedDuring([&] { mSetAttackAddition_Smash(unit("hero"), nullptr, {}); }), each.records)
            << each.name;
    }
}

TEST_F(AdditionTest, ASmashCanStrikeInABandToEachFriend)
{
    start();
    acts("hero");
    placeUnit(unit("ogre"), (unit("hero").position() + unit("friend").position()) / 2);
    learn("hero", R"({"action_type": 49, "chain_skills": [{"action_type": 349, "action_type_param": 1,
        "action_rate": 100, "attack_area": {"area_type": 64, "area_type_w": 30, "target_side": 4}}]})");
    unit("third").mSetExclusion();
    ASSERT_EQ(queuedDuring([&] { mSetAttackAddition_Smash(unit("hero"), nullptr, {}); }), 1);
    ASSERT_EQ(lastRecord().targetInfoList.size(), 1u);
    EXPECT_EQ(lastRecord().targetInfoList.front().data, &unit("ogre"));
}

} // namespace
