#include "battle/modes/Constraints.h"
#include "game/core/text/fill.h"
#include "tests/battle/sweep/Sweep.h"

using namespace Zyn;

namespace {

using RuleSweep = Sweep;

constexpr const char* kCommand = R"(, "movement_type": 0, "cost": 10)";

/// Lays three things around its user at the start of each move.
std::string things(int category, const std::string& more)
{
    return skillOf(68,
                   fill(R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1,
        "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}, {"x": -45, "y": 30}],
        "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 9, "attack": 5, "category": %d%s}}])",
                        {kItself, category, more}));
}

TEST_F(RuleSweep, GadgetCategories)
{
    std::vector<Way> ways;
    const auto laid = [&](const char* kinds, const char* more,
                          const std::function<std::string(int)>& beside) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys =
                                              skillOf(9999, fill(R"(, "chain_skills": [%s, %s])",
                                                                 {things(kind, more), beside(kind)}))};
                        }});
    };
    const auto nothing = [](int) { return std::string("{}"); };
    const auto perThing = [](int kind) {
        return skillOf(0, fill(R"(, "effect_type": 8, "damage_calc": 7, "damage_calc_param": %d,
            "damage_rate": 0.5)",
                               {kind}));
    };
    const auto anyThing = [=](int) { return perThing(0); };
    const auto breaks = [](int) { return blast(numberOf(kActionType::GadgetContactBreak), 0, 0); };
    laid("", "", perThing);
    laid("LaunchedCopy", R"(, "body_type": 2, "battle_flag": true)", nothing);
    laid("IronBall IronBall2 Fixture Fixture2 Attachment Attachment2 Deflector", "", anyThing);
    laid("Pillar Veil", R"(, "not_break_flag": true, "rally_through": true)", breaks);
    laid("Flare", "", nothing);
    ways.back().looks = true;
    ways.push_back({"Obstacle", [=, this](int kind) {
                        return Skills{.everybodys =
                                          things(kind, R"(, "not_break_flag": true, "battle_flag": true)"),
                                      .atStart = [=, this] {
                                          giveAll(numberOf(kBattleState::PassesObstacles), 1, false);
                                      }};
                    }});
    // A stage's gimmick only differs in that it isn't saved.
    expectEachActs("Category", {99}, ways, "Plain Other StageGimmick");
}

TEST_F(RuleSweep, AreaStates)
{
    std::vector<Way> ways;
    /// The boss stands in a zone that covers the field.
    const auto zone = [&](const char* kinds, const Skills& beside) {
        ways.push_back({kinds, [=, this](int kind) {
                            file("area_skill_1.json", fill(R"({"motif_id": %d, "area_create_action_type": 0,
                "attack_area": {"area_type": 1, "area_type_w": 2000},
                "add_area_state_list": [{"add_area_state_turn": 5, "add_area_state_param": 50}]})",
                                                           {kind}));
                            return beside;
                        }});
    };
    zone("", {.command = blast(31, 0, 0, kCommand)});
    zone("CannotDelay", {.atStart = [this] { giveAll(numberOf(kBattleState::DelaysOnContact), 1, false); }});
    expectEachActs("AreaState", {99}, ways, "");
}

TEST_F(RuleSweep, MovementTypes)
{
    std::vector<Way> ways;
    const auto ability = [&](const char* kinds, int actionType) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys = blast(actionType, 0, 0,
                                                              fill(R"(, "movement_type": %d)", {kind}))};
                        }});
    };
    ability("", 68);
    ability("FieldCondition FieldConditionOnce FieldConditionTimed", numberOf(kActionType::FieldHpAtLeast));
    ability("OnTrigger", numberOf(kActionType::Death));
    ways.push_back(
        {"Command CallReserve CommandChoice", [=](int kind) {
             return Skills{.command = blast(31, 0, 0,
                                            fill(R"(, "cost": 10, "movement_type": %d, "chain_skills": [%s])",
                                                 {kind, blast(31, 0, 0, kCommand)}))};
         }});
    ways.push_back({"Counted Counted2", [=](int kind) {
                        return Skills{.leaders = blast(numberOf(kActionType::TurnStartForCharacter), 1, 1,
                                                       fill(R"(, "movement_type": %d)", {kind}))};
                    }});
    expectEachActs("MovementType", {99}, ways, "Unused");
}

TEST_F(RuleSweep, Constraints)
{
    std::vector<Way> ways;
    const auto deal = [this](kBattleConstraint kind, bool atOnce) {
        const BattleConstraintData rule{.type = kind, .originParam = 2, .param = 2, .instantApply = atOnce};
        battle().constraints.mSetActiveConstraint(rule);
        battle().constraints.mActivateInstantConstraint(rule);
    };
    const auto dealt = [&](const char* kinds, bool atOnce, const Skills& beside = {}) {
        ways.push_back({kinds, [=](int kind) {
                            Skills skills = beside;
                            skills.atStart = [=] {
                                beside.atStart();
                                deal(kBattleConstraint{kind}, atOnce);
                            };
                            return skills;
                        }});
    };
    const auto always = [](kEffectType effect, kDamageCalc calc, double rate) {
        return skillOf(
            68, fill(R"(, "effect_type": %d, "damage_calc": %d, "damage_rate": %.2f, "attack_area": %s)",
                     {numberOf(effect), numberOf(calc), rate, kEverybody}));
    };
    const auto underState = [this](kBattleState state) {
        return [=, this] { giveAll(numberOf(state), 2, false); };
    };
    dealt("", false, {.command = blast(31, 0, 0, kCommand)});
    dealt("Heal DivideHp", true);
    dealt("NoHealing", false, {.everybodys = always(kEffectType::Heal, kDamageCalc::Fixed, 200)});
    dealt("HpShareDamageDivided NoHpShareDamage", false,
          {.everybodys = always(kEffectType::Damage, kDamageCalc::TargetHp, 0.2)});
    dealt("ResetTurn", false, {.everybodys = always(kEffectType::Damage, kDamageCalc::Turn, 0.2)});
    dealt("NoAttackBoosts RemoveAttackBuffs", false, {.atStart = underState(kBattleState::AttackUp)});
    dealt("RemoveReachBuffs", false, {.atStart = underState(kBattleState::ReachUp)});
    dealt("NoDelay", false, {.atStart = underState(kBattleState::DelaysOnContact)});
    dealt("EndAll", true, {.atStart = [deal] { deal(kBattleConstraint::AttackTimes, false); }});
    dealt("HpHidden EnemySkillsHidden", false, {.everybodys = blast(68, 0, 0, R"(, "name": "Blast")")});
    ways.back().looks = true;
    // The list that shows the next one is only there in a soul poker.
    expectEachActs("BattleConstraint", {99}, ways, "ShowsNext");
}

} // namespace
