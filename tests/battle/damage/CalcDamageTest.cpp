// Every expected value is worked out by hand; the sum stands beside it.

#include "battle/damage/CalcDamage.h"

#include "battle/play/SkillPoints.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

#include <list>

using namespace Zyn;
using enum kBattleState;

namespace {

struct Power {
    kBattleState state;
    float power = 0;
};

/// One hit of the hero, who is red and has 1,000 attack and 4,000 of 10,000 hit points, on the ogre, who has
/// 60,000 of 80,000.
struct Hit {
    const char* name;
    int64_t expected;

    const char* skill = nullptr;
    CalcDamageOption option = {};
    kElement targetElement = kElement::White;
    int64_t defence = 0;
    std::vector<Power> heroStates = {}, ogreStates = {};
    std::vector<const char*> heroSkills = {}, ogreSkills = {};
};

class CalcDamageTest : public BattleTest {
protected:
    CalcDamageTest()
    {
        own("hero", {.hp = 10000, .attack = 1000, .cell = {10, 4}});
        own("friend", {.hp = 6000, .cell = {4, 4}});
        enemy("ogre", {.hp = 80000, .attack = 500, .cell = {10, 16}, .element = "white"});
    }

    ZynBattleData& hero() { return unit("hero"); }
    ZynBattleData& ogre() { return unit("ogre"); }

    void begin()
    {
        start();
        hero().mCurrentHp = 4000;
        ogre().mCurrentHp = 60000;
    }

    engine::Ref<CharacterSkillInfo> striking(const char* json)
    {
        return json ? CharacterSkillInfo::create(gAddBattleSkillData(skill(json), 0, 0), kSkillSlot::Command,
                                                 0)
                    : nullptr;
    }

    int64_t price(const char* skillJson = nullptr, CalcDamageOption option = {})
    {
        const auto skill = striking(skillJson);
        return hero().damage.calcDamage(skill, &ogre(), option);
    }

    void prepare(const char* name, const std::vector<Power>& states, const std::vector<const char*>& skills)
    {
        for (const Power& state : states)
            give(name, state.state, {}, state.power);
        for (const char* json : skills)
            learn(name, json);
        unit(name).skills.mSetSkillActionSuccessFlag();
    }

    void check(const std::vector<Hit>& hits)
    {
        for (const Hit& hit : hits) {
            begin();
            ogre().mElement = hit.targetElement;
            ogre().mSetDefense(hit.defence);
            prepare("hero", hit.heroStates, hit.heroSkills);
            prepare("ogre", hit.ogreStates, hit.ogreSkills);
            EXPECT_EQ(price(hit.skill, hit.option), hit.expected) << hit.name;
        }
    }

    std::list<BattleGadgetData> gadgets_;
};

constexpr kElement kBeaten = kElement::Green, kBeating = kElement::Blue;
const CalcDamageOption kFromBehind{.isBackAttack = true};

TEST_F(CalcDamageTest, ElementsAndTheWeakPointMultiplyAHit)
{
    check({
        {"neutral", 1000},
        {"neutral from behind", 1500, nullptr, kFromBehind},
        {.name = "strong", .expected = 1500, .targetElement = kBeaten},
        {"strong from behind", 3000, nullptr, kFromBehind, kBeaten},
        {.name = "weak", .expected = 700, .targetElement = kBeating},
        {"weak from behind", 1000, nullptr, kFromBehind, kBeating},
        {.name = "frozen is open to all",
         .expected = 1500,
         .targetElement = kBeating,
         .ogreStates = {{Frozen}}},
        {.name = "brittle", .expected = 3000, .ogreStates = {{Brittle}}},
        {.name = "brittle and frozen, from behind",
         .expected = 6000,
         .option = kFromBehind,
         .ogreStates = {{Brittle}, {Frozen}}},
        {.name = "weak counts as strong",
         .expected = 1500,
         .targetElement = kBeating,
         .heroStates = {{WeakCountsAsStrong}}},
        {.name = "a lent element: black against white", .expected = 1500, .heroStates = {{ExtraElements, 4}}},
        {.name = "1000 x 2 x 1.5",
         .expected = 3000,
         .targetElement = kBeaten,
         .heroStates = {{StrongHitsTimes, 2}}},
        {.name = "the same boost on a neutral hit", .expected = 1000, .heroStates = {{StrongHitsTimes, 2}}},
        {.name = "the target's own factor, twice from behind",
         .expected = 2500,
         .option = kFromBehind,
         .targetElement = kBeaten,
         .ogreSkills = {R"({"action_type": 173, "damage_rate": 1.25})"}},
        {.name = "its own factor against the weak",
         .expected = 500,
         .targetElement = kBeating,
         .ogreSkills = {R"({"action_type": 174, "damage_rate": 0.5})"}},
        {.name = "the same while it is sealed",
         .expected = 700,
         .targetElement = kBeating,
         .ogreStates = {{AbilitiesSealed}},
         .ogreSkills = {R"({"action_type": 174, "damage_rate": 0.5})"}},
        {.name = "the same while it still waits",
         .expected = 700,
         .targetElement = kBeating,
         .ogreSkills = {R"({"action_type": 174, "damage_rate": 0.5, "incubation_turn": 1})"}},
        {.name = "a neutral skill",
         .expected = 1000,
         .skill = R"({"effect_type": 33})",
         .targetElement = kBeaten},
        {"forced strong", 1500, nullptr, {.spHitType = kBattleSPHitType::Strong}, kBeating},
        {"critical, past the defence", 1500, nullptr, {.isCritical = true}, kElement::White, 400},
    });
}

TEST_F(CalcDamageTest, AnEnemysElementCountsForNothing)
{
    begin();
    ogre().mElement = kBeating;
    CalcDamageOption option;
    EXPECT_EQ(ogre().damage.calcDamage(nullptr, &hero(), option), 500);
}

TEST_F(CalcDamageTest, RatesAreSummedAndFactorsMultiplied)
{
    const char* twice = R"({"effect_type": 1, "damage_rate": 2})";
    check({
        {.name = "1000 x (2 + 0.5 + 0.25) x 2 x 1.5",
         .expected = 8250,
         .skill = twice,
         .heroStates = {{AttackUp, 0.5f}, {AttackUp2, 0.25f}, {AttackTimes, 2}, {AttackTimes2, 1.5f}}},
        {.name = "suppressed, only the weakening counts: 1000 x (1 - 0.25) x 0.5",
         .expected = 375,
         .heroStates =
             {{NoAttackBoosts}, {AttackUp, 1}, {AttackTimes, 2}, {AttackDown, 0.5f}, {AttackLess, -0.25f}},
         .heroSkills = {R"({"effect_type": 8, "damage_rate": 1})"}},
        {.name = "1000 + 6000 lost", .expected = 7000, .heroStates = {{AttackPlusLostHp}}},
        {.name = "1000 x (1 + 60 / 16)", .expected = 4750, .heroStates = {{AttackUpPerMissingHp, 0.0625f}}},
        {.name = "1000 x (1 + 5 / 4)", .expected = 2250, .heroStates = {{AttackUpPerMaxHp, 0.25f}}},
        {.name = "team at 10,000 of 16,000: 1000 x (1 + 62 / 4)",
         .expected = 16500,
         .heroStates = {{AttackUpPerTeamHp, 0.25f}}},
        {.name = "combo counts to 99: 1000 x (1 + 99 / 4)",
         .expected = 25750,
         .option = {.comboCount = 150},
         .heroStates = {{AttackUpPerCombo, 0.25f}}},
        {.name = "blows only: 1000 x (1 + 0.5) x 2",
         .expected = 3000,
         .heroStates = {{PlainAttackTimes, 2}},
         .ogreStates = {{PlainDamageTakenUp, 0.5f}}},
        {.name = "the same with a skill",
         .expected = 2000,
         .skill = twice,
         .heroStates = {{PlainAttackTimes, 2}},
         .ogreStates = {{PlainDamageTakenUp, 0.5f}}},
        {.name = "1000 x (1 + 0.5) x 2",
         .expected = 3000,
         .ogreStates = {{DamageTakenAdded, 0.5f}, {DamageTakenTimes, 2}}},
        {.name = "a fixed attack: 300 x 2",
         .expected = 600,
         .skill = twice,
         .heroStates = {{AttackFixed, 300}}},
        {.name = "reversed", .expected = -1000, .ogreStates = {{DamageHeals}}},
    });
}

TEST_F(CalcDamageTest, ASkillsKindGivesItsBaseAndFactor)
{
    const CalcDamageOption combo{.comboCount = 6};
    check({
        {"own hit points: 4000 x 0.5", 2000, R"({"effect_type": 1, "damage_calc": 3, "damage_rate": 0.5})"},
        {"the target's: 60000 x 0.25", 15000, R"({"effect_type": 1, "damage_calc": 4, "damage_rate": 0.25})"},
        {"fixed", 777, R"({"effect_type": 1, "damage_calc": 16, "damage_rate": 777})"},
        {"given: 40 x 3",
         120,
         R"({"effect_type": 1, "damage_calc": 1, "damage_rate": 3})",
         {.givenDamage = 40}},
        {"an override comes first",
         5000,
         R"({"effect_type": 1, "damage_calc": 3})",
         {.baseDamageOverride = 5000}},
        {"team: 4000 + 6000", 10000, R"({"effect_type": 1, "damage_calc": 35})"},
        {"1000 x 0.5 x 6", 3000, R"({"effect_type": 1, "damage_calc": 15, "damage_rate": 0.5})", combo},
        {"1000 x 0.5 x 4", 2000,
         R"({"effect_type": 1, "damage_calc": 51, "damage_rate": 0.5, "damage_rate_max": 4})", combo},
        {"1000 x (5 - 6 x 0.5)", 2000,
         R"({"effect_type": 1, "damage_calc": 49, "damage_calc_param": 5, "damage_rate": 0.5})", combo},
        {"1000 x (1 + 2 x 50 %)", 2000,
         R"({"effect_type": 1, "damage_calc": 73, "damage_calc_param": 12, "damage_rate_max": 3})", combo},
        {"third target: 1000 / 2 / 2",
         250,
         R"({"effect_type": 1, "damage_calc": 67, "damage_calc_param": 2})",
         {.hitOrder = 3}},
        {"no divisor", 1000, R"({"effect_type": 1, "damage_calc": 67})", {.hitOrder = 3}},
        {"1000 x (10000 / 3000) x 0.5", 1500,
         R"({"effect_type": 1, "damage_calc": 70, "damage_calc_param": 3000, "damage_rate": 0.5})"},
        {"nothing noted, and no rate to divide by", 0,
         R"({"effect_type": 1, "damage_calc": 89, "damage_rate": 0})"},
        {"nothing noted: round(4.5) x 0.25", 1,
         R"({"effect_type": 1, "damage_calc": 89, "damage_rate": 0.25})"},
    });
}

TEST_F(CalcDamageTest, ASkillCanGoByMuchThatHasHappened)
{
    begin();
    hero().mTotalDamage = 500;
    ogre().mTotalDamage = 10000;
    hero().damage.kills.actionEnd = 3;
    hero().mCoverCount = 4;
    battle().turn.mTurnNumber = 3;
    battle().wave.repopCount = 2;
    battle().wave.notedHp = 900;
    battle().action.mAddActionDeathCount(kBattleSideId::Enemy);
    battle().action.mCountData.comboBeforeReset = 5;
    battle().points.restore(250, SkillPoints::kFull);
    battle().points.atLaunch = 400;
    give("friend", Poison);
    const BattleGadgetData stone{.w = 8, .h = 8, .hitPoint = 1}, rock{.w = 8, .h = 8, .notBreakFlag = true};
    for (const BattleGadgetData& data : {stone, stone, rock})
        initBattleGadget(battle(), {100, 100}, gadgets_.emplace_back(data), &hero(), 0);

    const struct {
        const char* counts;
        const char* skill; // with a combo of 6
        int64_t expected;
    } cases[] = {
        {"10,000 for each of 3 kills", R"("effect_type": 1, "damage_calc": 8)", 30000},
        {"for its one death", R"("effect_type": 1, "damage_calc": 27)", 10000},
        {"1000 x 65 % missing", R"("effect_type": 1, "damage_calc": 37)", 65000},
        {"what is left of its own", R"("effect_type": 1, "damage_calc": 41)", 3500},
        {"what is left of the target's", R"("effect_type": 1, "damage_calc": 45)", 50000},
        {"80,000 x 6", R"("effect_type": 1, "damage_calc": 58)", 480000},
        {"for each of 2 newcomers", R"("effect_type": 1, "damage_calc": 76)", 160000},
        {"for each gadget that can break", R"("effect_type": 1, "damage_calc": 81)", 160000},
        {"for each of the team", R"("effect_type": 1, "damage_calc": 83)", 160000},
        {"what was noted", R"("effect_type": 1, "damage_calc": 89)", 900},
        {"for the friend who is poisoned", R"("effect_type": 1, "damage_calc": 95, "damage_calc_param": 16)",
         80000},
        {"1000 x turn 3", R"("effect_type": 1, "damage_calc": 24)", 3000},
        {"1000 x (1 + 25 % of the gauge)", R"("effect_type": 1, "damage_calc": 29)", 26000},
        {"1000 x 4 covers x (1 + 1)",
         R"("effect_type": 1, "damage_calc": 36, "damage_calc_reflection_kind": 1)", 8000},
        {"summed, they leave only 1", R"("effect_type": 1, "damage_calc": 36)", 1},
        {"1000 x (1 + 40 steps at the launch)", R"("effect_type": 1, "damage_calc": 64)", 41000},
        {"1000 x the last combo", R"("effect_type": 1, "damage_calc": 77)", 5000},
        {"1000 x the ogre's countdown", R"("effect_type": 1, "damage_calc": 85)", 8000},
        {"down by a half for each newcomer", R"("effect_type": 3, "damage_calc": 76, "damage_rate": 0.5)",
         50000 - 80000},
        {"to half of its own", R"("effect_type": 3, "damage_calc": 14, "damage_rate": 0.5)", 3500 - 5000},
        {"the same, but only from full", R"("effect_type": 3, "damage_calc": 98, "damage_rate": 0.5)", 0},
    };
    for (const auto& [counts, skill, expected] : cases)
        EXPECT_EQ(price(fill("{%s}", {skill}).c_str(), {.comboCount = 6}), expected) << counts;
}

TEST_F(CalcDamageTest, AGadgetHitsAndIsHitInItsOwnWay)
{
    begin();
    gadgets_ = {{.w = 8, .h = 8, .hitPoint = 50, .attack = 10, .attackType = 1}};
    ZynBattleData& gadget = initBattleGadget(battle(), {100, 100}, gadgets_.front(), &hero(), 0);
    const auto hit = [&](ZynBattleData& attacker, ZynBattleData& target, const char* skill) {
        CalcDamageOption option;
        const auto striking = this->striking(skill);
        return attacker.damage.calcDamage(striking, &target, option);
    };
    EXPECT_EQ(hit(gadget, ogre(), nullptr), 6000) << "10 % of 60,000";
    EXPECT_EQ(hit(gadget, ogre(), R"({"effect_type": 1, "damage_calc": 84})"), 1000) << "its owner's attack";
    EXPECT_EQ(hit(hero(), gadget, R"({"effect_type": 1, "gadget_break": true})"), 4000);
    give("ogre", GadgetDamageTaken, {}, 0.5f);
    EXPECT_EQ(hit(gadget, ogre(), nullptr), 3000);
}

TEST_F(CalcDamageTest, SomeEffectsGoPastTheFormula)
{
    const std::vector<Power> boosted = {{AttackTimes, 2}}, cut = {{DamageCut, 0.5f}};
    const auto hit = [&](const char* name, int64_t expected, const char* skill) {
        return Hit{name, expected, skill, {}, kBeaten, 100, boosted, cut};
    };
    check({
        hit("all count: 1000 x 2 x 2 x 1.5 x 0.5 - 100", 2900, R"({"effect_type": 1, "damage_rate": 2})"),
        hit("piercing: no defence", 3000, R"({"effect_type": 9, "damage_rate": 2})"),
        hit("uncut: 6000 - 100", 5900, R"({"effect_type": 121, "damage_rate": 2})"),
        hit("pure", 2000, R"({"effect_type": 10, "damage_rate": 2})"),
        hit("only the cut", 1000, R"({"effect_type": 34, "damage_rate": 2})"),
        hit("6000 lost x 2 x 0.5", 6000, R"({"effect_type": 48, "damage_rate": 2})"),
        hit("1000 x 0.5 - 100", 400, R"({"effect_type": 75, "damage_rate": 2})"),
        hit("down to a quarter: 60000 - 20000", 40000,
            R"({"effect_type": 3, "damage_calc": 13, "damage_rate": 0.25})"),
        hit("down to one", 3999, R"({"effect_type": 3, "damage_calc": 63, "damage_rate": 0})"),
        hit("a heal", -2000, R"({"effect_type": 2, "damage_rate": 2})"),
        hit("no amount", 0, R"({"effect_type": 50, "damage_rate": 2})"),
        {.name = "-1000 x 2 x (1 + 0.5)",
         .expected = -3000,
         .skill = R"({"effect_type": 2})",
         .heroSkills = {R"({"effect_type": 15, "damage_rate": 0.5})"},
         .ogreSkills = {R"({"effect_type": 16, "damage_rate": 2, "damage_calc_reflection_kind": 1})"}},
    });
}

TEST_F(CalcDamageTest, DefenceIsTakenOffAndCutsMultiply)
{
    check({
        {.name = "1000 - 300", .expected = 700, .defence = 300},
        {.name = "never below 1", .expected = 1, .defence = 5000},
        {.name = "1000 - (200 x 2 + 50)",
         .expected = 550,
         .defence = 300,
         .ogreStates = {{DefenceFixed, 200}, {DefenceTimes, 2}, {DefenceUp, 50}}},
        {.name = "reversed", .expected = 1300, .defence = 300, .ogreStates = {{DefenceReversed}}},
        {.name = "broken", .expected = 1000, .defence = 300, .ogreStates = {{DefenceBroken}}},
        {.name = "1000 - 300 x (1 + 0.5)",
         .expected = 550,
         .defence = 300,
         .ogreSkills = {R"({"effect_type": 17, "damage_rate": 0.5})"}},
        {.name = "voided", .expected = 1000, .defence = 300, .heroSkills = {R"({"effect_type": 21})"}},
        {.name = "past neither by a sealed ability: 1000 x 0.5 - 300",
         .expected = 200,
         .defence = 300,
         .heroStates = {{AbilitiesSealed}},
         .ogreStates = {{DamageCut, 0.5f}},
         .heroSkills = {R"({"effect_type": 21})", R"({"effect_type": 138})"}},
        {.name = "(1000 - 300) x 2",
         .expected = 1400,
         .defence = 300,
         .heroSkills = {R"({"effect_type": 13, "damage_rate": 1})"}},
        {.name = "1000 x 0.5 x 0.75 x 0.5",
         .expected = 187,
         .ogreStates = {{DamageCut, 0.5f}, {DamageCut2, 0.75f}},
         .ogreSkills = {R"({"effect_type": 4, "damage_rate": 0.5})"}},
        {.name = "a block leaves 1", .expected = 1, .ogreSkills = {R"({"effect_type": 5})"}},
        {.name = "1000 x (1 - 3 / 8)",
         .expected = 625,
         .option = {.comboCount = 3},
         .ogreStates = {{DamageCutPerCombo, 0.125f}}},
        {.name = "1000 x (1 - 0.75 x 0.5)", .expected = 625, .ogreStates = {{DamageCutByHp, 0.5f}}},
        {.name = "past all",
         .expected = 1000,
         .defence = 300,
         .heroStates = {{PiercesAll}},
         .ogreStates = {{DamageCut, 0.5f}}},
        {.name = "fixed by the target, then 50 - 30",
         .expected = 20,
         .defence = 30,
         .ogreSkills = {R"({"effect_type": 6, "damage_rate": 50})"}},
        {.name = "fixed by the attacker",
         .expected = 50,
         .defence = 30,
         .heroSkills = {R"({"effect_type": 132, "damage_rate": 50})"}},
    });
}

TEST_F(CalcDamageTest, ACutIsForOneKindOfHit)
{
    const auto hit = [](const char* name, int64_t expected, const char* cut, CalcDamageOption option = {},
                        const char* skill = nullptr) {
        return Hit{.name = name, .expected = expected, .skill = skill, .option = option, .ogreSkills = {cut}};
    };
    const char* ofBlows = R"({"effect_type": 4, "action_type": 17, "damage_rate": 0.5})";
    const char* ofSmashes = R"({"effect_type": 4, "action_type": 73, "damage_rate": 0.5})";
    const char* fromThree =
        R"({"effect_type": 4, "action_type": 19, "action_type_param": 3, "damage_rate": 0.5})";
    const char* toThree =
        R"({"effect_type": 4, "action_type": 20, "action_type_param": 3, "damage_rate": 0.5})";
    check({
        hit("a blow", 500, ofBlows),
        hit("no skill", 1000, ofBlows, {}, R"({"effect_type": 1})"),
        hit("a smash", 500, ofSmashes, {}, R"({"effect_type": 1, "action_type": 49})"),
        hit("no other skill", 1000, ofSmashes, {}, R"({"effect_type": 1, "action_type": 48})"),
        hit("from a combo of 3", 500, fromThree, {.comboCount = 3}),
        hit("not of 2", 1000, fromThree, {.comboCount = 2}),
        hit("up to 3", 500, toThree, {.comboCount = 3}),
        hit("not of 4", 1000, toThree, {.comboCount = 4}),
        hit("at 75 %", 500,
            R"({"effect_type": 4, "action_type": 50, "action_type_param": 75, "damage_rate": 0.5})"),
        hit("below 76", 1000,
            R"({"effect_type": 4, "action_type": 50, "action_type_param": 76, "damage_rate": 0.5})"),
        hit("1000 x (1 - 2 x 0.25)", 500, R"({"effect_type": 4, "damage_calc": 15, "damage_rate": 0.25})",
            {.comboCount = 2}),
        hit("fixed from a combo of 3", 7,
            R"({"effect_type": 6, "action_type": 19, "action_type_param": 3, "damage_rate": 7})",
            {.comboCount = 3}),
        hit("not of 2", 1000,
            R"({"effect_type": 6, "action_type": 19, "action_type_param": 3, "damage_rate": 7})",
            {.comboCount = 2}),
        hit("twice what the attacker has", 8000, R"({"effect_type": 6, "damage_calc": 3, "damage_rate": 2})"),
        hit("pierced", 1000, ofBlows, {}, R"({"effect_type": 9})"),
    });
}

TEST_F(CalcDamageTest, ABoostingSkillCountsWhileItsConditionHolds)
{
    const auto hit = [](const char* name, int64_t expected, const char* boost, CalcDamageOption option = {}) {
        return Hit{.name = name, .expected = expected, .option = option, .heroSkills = {boost}};
    };
    const char* fromFive =
        R"({"effect_type": 8, "action_type": 24, "action_type_param": 5, "damage_rate": 0.5})";
    check({
        hit("combo reached", 1500, fromFive, {.comboCount = 5}),
        hit("one short", 1000, fromFive, {.comboCount = 4}),
        hit("hit points at the limit", 1500,
            R"({"effect_type": 8, "action_type": 51, "action_type_param": 40, "damage_rate": 0.5})"),
        hit("white target", 1500,
            R"({"effect_type": 8, "action_type": 47, "action_type_param": 3, "damage_rate": 0.5})"),
        hit("no red target", 1000,
            R"({"effect_type": 8, "action_type": 111, "action_type_param": 9, "damage_rate": 0.5})"),
        hit("only for commands", 1000, R"({"effect_type": 8, "action_type": 74, "damage_rate": 0.5})"),
        hit("asks for a state", 1000,
            R"({"effect_type": 8, "damage_calc_param": 1, "damage_calc_sub_param": 60, "damage_rate": 0.5})"),
        hit("from behind", 2250, R"({"effect_type": 8, "action_type": 39, "damage_rate": 0.5})", kFromBehind),
        hit("the first from behind", 2250, R"({"effect_type": 8, "action_type": 98, "damage_rate": 0.5})",
            {.comboCount = 3, .comboOffset = 2, .isBackAttack = true}),
        hit("not the first", 1500, R"({"effect_type": 8, "action_type": 98, "damage_rate": 0.5})",
            {.comboCount = 3, .comboOffset = 1, .isBackAttack = true}),
        hit("the first at all", 1500, R"({"effect_type": 8, "action_type": 46, "damage_rate": 0.5})"),
        hit("the second", 1000, R"({"effect_type": 8, "action_type": 46, "damage_rate": 0.5})",
            {.comboBefore = 1}),
        hit("enemies of one element", 1500,
            R"({"effect_type": 8, "action_type": 212, "action_type_param": 1, "damage_rate": 0.5})"),
        hit("of two", 1000,
            R"({"effect_type": 8, "action_type": 213, "action_type_param": 2, "damage_rate": 0.5})"),
        hit("a linked one: 1000 x (1 + 0.5) x 3", 4500, R"({"effect_type": 8, "damage_rate": 0.5,
            "chain_skills": [{"effect_type": 8, "damage_rate": 3, "damage_calc_reflection_kind": 1}]})"),
    });
}

TEST_F(CalcDamageTest, ABoostThatStillWaitsOrIsSealedCountsForNothing)
{
    begin();
    learn("hero", R"({"movement_type": 4, "effect_type": 8, "damage_rate": 1, "incubation_turn": 1})");
    EXPECT_EQ(price(), 1000);
    hero().damage.mTurnStartProcess();
    EXPECT_EQ(price(), 2000);
    hero().skills.skillSealedProcess(1, 0, 0);
    EXPECT_EQ(price(), 1000);
    hero().damage.mTurnStartProcess();
    EXPECT_EQ(price(), 2000);
}

TEST_F(CalcDamageTest, ABoostAgainstTheHealthyCountsAtExactlyItsPercentage)
{
    begin();
    ogre().mCurrentHp = ogre().mGetMaxHp() * 53 / 100;
    learn("hero", R"({"movement_type": 4, "effect_type": 8, "damage_rate": 1,
        "damage_calc_mode": 2, "damage_calc_param": 53})");
    EXPECT_EQ(price(), 2000);
}

TEST_F(CalcDamageTest, ABoostConditionCanTakeTheFactorOutOfTheRates)
{
    const auto hit = [](const char* name, int64_t expected, const char* skill, bool met = true) {
        return Hit{.name = name,
                   .expected = expected,
                   .skill = skill,
                   .option = {.damageBoosts = {{.met = met}}},
                   .heroStates = {{AttackTimes, 3}}};
    };
    const char* usual =
        R"({"effect_type": 1, "damage_rate": 2, "damage_boost_conditions": [{"effect_type": 1, "power": 0.5}]})";
    check({
        hit("1000 x (2 + 0.5) x 3", 7500, usual),
        hit("not met", 6000, usual, false),
        hit("1000 x (0.5 + 2 x 3)", 6500,
            R"({"effect_type": 1, "damage_rate": 2, "damage_boost_conditions": [{"effect_type": 10, "power": 0.5}]})"),
    });
}

TEST_F(CalcDamageTest, ACorrectionCountsWhatItsKindSays)
{
    using enum kDamageCalc;
    constexpr int kTimes = Correction::kMultiplies;
    const struct {
        const char* name;
        Correction correction;
        DamageBoostCorrect expected;
    } cases[] = {
        {"a plain factor is the rate itself", {.reflectionKind = kTimes, .rate = 0.5f}, {.rate = 0.5}},
        {"a counted one is 1 + 0.5 x 4",
         {.kind = Combo, .reflectionKind = kTimes, .rate = 0.5f},
         {.rate = 3}},
        {"capped", {.kind = Combo, .rate = 0.5f, .rateMax = 1.5f}, {.add = 1.5}},
        {"40 % left", {.kind = OwnHp, .rate = 0.25f}, {.add = 10}},
        {"25 % missing", {.kind = TargetMissingHp, .rate = 0.5f}, {.add = 12.5}},
        {"gauge at 25 %", {.kind = EmptyGauge, .rate = 0.5f}, {.add = 37.5}},
        {"target at 75 %, at most 75",
         {.mode = Correction::kWhileHpAtMost, .param = 75, .rate = 2},
         {.add = 2}},
        {"at most 74", {.mode = Correction::kWhileHpAtMost, .param = 74, .rate = 2}, {}},
        {"a mode with a count",
         {.kind = OwnHp, .mode = Correction::kWhileHpAtMost, .param = 99, .rate = 2},
         {}},
        {"action count 9", {.kind = NearerActionHigher, .rate = 1.2f, .rateMax = 2}, {.add = 1.2}},
        {"not stayed yet", {.kind = TurnsStayed, .rate = 1}, {.rate = 0}},
        {"no gadgets", {.kind = Gadgets, .reflectionKind = kTimes, .rate = 1}, {}},
        {"stored", {.kind = StoredAmount, .storedAmount = 70}, {.flat = 70}},
        {"no more than 3 count", {.kind = ComboCapped, .rate = 0.5f, .rateMax = 3}, {.add = 1.5}},
        {"half way up", {.kind = ComboRamp, .param = 8, .rate = 3, .rateMax = 2}, {.add = 1}},
        {"turn 3", {.kind = Turn, .rate = 0.5f}, {.add = 1.5}},
        {"stayed for 3", {.kind = TurnsStayed, .rate = 0.5f, .stayTurns = 3}, {.add = 1.5}},
        {"7 kills", {.kind = Kills, .rate = 0.5f}, {.add = 3.5}},
        {"the last combo", {.kind = ComboBeforeReset, .rate = 0.5f}, {.add = 2.5}},
        {"target at 75 %, at least 75",
         {.mode = Correction::kWhileHpAtLeast, .param = 75, .rate = 2},
         {.add = 2}},
    };
    begin();
    ogre().skills.mSetActionCountNotEffect(9);
    battle().points.restore(255, SkillPoints::kFull);
    battle().turn.mTurnNumber = 3;
    battle().action.mCountData.comboBeforeReset = 5;
    hero().damage.kills.round = 7;
    for (const auto& [name, correction, expected] : cases) {
        DamageBoostCorrect sum;
        CalcDamage(battle(), &hero(), &ogre(), nullptr).mGetDamageCalcCorrectPower(correction, 4, sum);
        EXPECT_NEAR(sum.rate, expected.rate, 1e-6) << name;
        EXPECT_NEAR(sum.add, expected.add, 1e-6) << name;
        EXPECT_EQ(sum.flat, expected.flat) << name;
    }
}

TEST_F(CalcDamageTest, EachGiverAddsItsOwnCharm)
{
    begin();
    for (const char* giver : {"hero", "friend"}) {
        unit(giver).mUnitData->card->remainingCharm = 10;
        give("hero", AttackUpPerGiverCharm, {}, 0.1f, giver);
    }
    EXPECT_EQ(price(), 3000); // 1000 x (1 + 10 x 0.1 + 10 x 0.1)
}

TEST_F(CalcDamageTest, WhileTimeStandsStillOnlyTheActorsOwnStatesCount)
{
    begin();
    hero().states.mSetState(AttackUp, {.turns = 1, .giver = &hero(), .power = 0.5f});
    hero().states.mSetState(AttackUp, {.turns = 1, .giver = &unit("friend"), .power = 1});
    give("ogre", DamageCut, {}, 0.5f);
    EXPECT_EQ(price(), 1250); // 1000 x 2.5 x 0.5

    give("hero", TimeStop);
    battle().action.mActiveBody = &hero();
    EXPECT_EQ(price(), 1500);
    give("ogre", ResistsTimeStop);
    EXPECT_EQ(price(), 750);
}

TEST_F(CalcDamageTest, OnlyARevivalReachesABeatenUnit)
{
    begin();
    hurt("ogre", 60000, "hero");
    EXPECT_EQ(price(), 0);
    EXPECT_EQ(price(R"({"effect_type": 2})"), 0);
    EXPECT_EQ(
        price(
            R"({"movement_type": 2, "action_type": 37, "effect_type": 3, "damage_calc": 13, "damage_rate": 0.5})"),
        -40000);
    EXPECT_TRUE(ogre().isActiveState(HealingAllowed));
}

TEST_F(CalcDamageTest, AHitIsPricedOnce)
{
    begin();
    CalcDamageOption option;
    hero().damage.calcDamage(nullptr, &ogre(), option);
    hero().mSetAttack(1);
    EXPECT_EQ(hero().damage.calcDamage(nullptr, &ogre(), option), 1000);
}

TEST_F(CalcDamageTest, CategoryMasksAskForAllAnyOrNot)
{
    using enum kLogicalOperationType;
    constexpr uint32_t kRed = 1 << 9, kGold = 1 << 26, kRaritySR = 1 << 19;
    begin();
    EXPECT_TRUE(gCheckCharacterCategoryBitFlag(Or, kRed | kGold, &hero()));
    EXPECT_FALSE(gCheckCharacterCategoryBitFlag(And, kRed | kGold, &hero()));
    EXPECT_TRUE(gCheckCharacterCategoryBitFlag(And, kRed | kRaritySR, &hero()));
    EXPECT_TRUE(gCheckCharacterCategoryBitFlag(Not, kRed | kRaritySR, &ogre()));
    EXPECT_FALSE(gCheckCharacterCategoryBitFlag(Not, 0, &hero()));
}

TEST(RateValue, IsAWholePercentage)
{
    EXPECT_EQ(gGetRateValue(false, 2, 3), 66);
    EXPECT_EQ(gGetRateValue(true, 2, 3), 33);
    EXPECT_EQ(gGetRateValue(true, 150, 100), -50);
    EXPECT_EQ(gGetRateValue(true, -1, 100), 0);
    EXPECT_EQ(gGetRateValue(true, 1, 0), 0);
}

} // namespace
