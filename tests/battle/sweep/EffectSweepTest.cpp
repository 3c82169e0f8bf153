#include "battle/unit/UnitSkills.h"
#include "game/core/text/fill.h"
#include "tests/battle/sweep/Sweep.h"

using namespace Zyn;

namespace {

using EffectSweep = Sweep;

/// At the launch, the action's end, a tap, a death or always.
std::string effect(int type, int calc, int param, double rate, int actionType, const std::string& area,
                   const std::string& more = {})
{
    return skillOf(actionType, fill(R"(, "effect_type": %d, "damage_calc": %d, "damage_calc_param": %d,
        "damage_rate": %.2f, "time_type": 3, "use_count": 5, "attack_area": %s%s)",
                                    {type, calc, param, rate, area, more}));
}

TEST_F(EffectSweep, EffectTypes)
{
    std::vector<Way> ways;
    const auto ability = [&](const char* kinds, int actionType, int calc, int param, double rate,
                             const char* area, const char* more = "") {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys =
                                              effect(kind, calc, param, rate, actionType, area, more)};
                        }});
    };
    ability("", 68, 16, 0, 70, kEverybody);
    ability("AttackBoost DamageBoost ReachBoost SizeBoost", 68, 0, 0, 0.5, kItself);
    ability("RestorePlace RestoreGauge", 55, 0, 0, 0.5, kItself);
    ability("DamageBlock DamageCut", 0, 0, 0, 0.5, kEverybody);
    ability("RemoveOwnState ShowPieceWhenUsable PraiseBanner", 37, 13, 0, 0.5, kItself,
            R"(, "movement_type": 2)");
    ability("NoComboEffect CutInWithTarget ChangeActionCount Attract GiveStates Wait SetActionCount", 1, 0, 0,
            0.5, kEverybody);
    ability("GaugeGainByTarget", 33, 0, 0, 500, kEverybody);
    ability("SmashRangeBoost", 0, 0, 0, 1, kItself, R"(, "smash_range_add": 80)");
    // With another skill of all, or a state that all have.
    const auto beside = [&](const char* kinds, const std::string& other, int actionType, int param,
                            double rate, const char* more = "") {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys = skillOf(
                                              9999, fill(R"(, "chain_skills": [%s, %s])",
                                                         {other, effect(kind, 0, param, rate, actionType,
                                                                        kEverybody, more)}))};
                        }});
    };
    const auto under = [&](const char* kinds, kBattleState state, float power, int actionType, int param) {
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.everybodys = effect(kind, 0, param, 0.5, actionType, kEverybody),
                                          .atStart = [=, this] { giveAll(numberOf(state), power, false); }};
                        }});
    };
    const std::string things =
        skillOf(68, fill(R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1,
        "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}, {"x": -45, "y": 30}],
        "gadget": {"gadget_id": 77, "category": 6, "w": 16, "h": 16, "hit_point": 9, "body_type": 2}}])",
                         {kItself}));
    beside("BreakGadget BreakOwnGadget", things, 55, 77, 1);
    beside("BreakGadgetCategory BreakOwnGadgetCategory", things, 55, 6, 1);
    beside("HealBoost HealTakenBoost", effect(2, 16, 0, 200, 68, kEverybody), 0, 0, 3,
           R"(, "overlap_skill_flag": true)");
    under("DefenceBoost TargetDefenceChange IgnoreDefence VoidDefence", kBattleState::DefenceUp, 30, 0, 0);
    under("FirstHitPierces", kBattleState::DefenceUp, 30, 46, 0);
    under("CountStateDown", kBattleState::ShellHits, 3, 55, 366);
    const auto command = [&](const char* kinds, int actionType, const std::string& more) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.command = effect(kind, 0, 1, 1, actionType, kEverybody,
                                                            R"(, "movement_type": 0, "cost": 10)" + more)};
                        }});
    };
    command("CheaperCommand", 31, "");
    command("GadgetAtPlace TeleportToPlace TeleportTargets ChaseAtPlace GadgetAndChaseAtPlace", 97,
            fill(R"(, "chain_skills": [%s], "gadget_data": [{"gadget_attack_rate": 1,
        "position_list": [{"x": 0, "y": 0}], "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 9}}])",
                 {blast(69, 0, 0)}));
    beside("NoteHp", effect(1, numberOf(kDamageCalc::NotedHp), 0, 0.1, 55, kEverybody), 68, 0, 1);
    beside("DebuffProof",
           blast(68, 0, 0,
                 R"(, "add_state_list": [{"add_state_id": 16, "add_state_turn": 2, "add_state_param": 0.1,
               "add_state_immediately_apply": true}])"),
           0, 0, 1);
    ways.push_back({"Evade", [=](int kind) {
                        return Skills{.leaders =
                                          effect(kind, 0, 0, 100, numberOf(kActionType::EvadeWithinTurns),
                                                 kEverybody, R"(, "action_type_param": 99)")};
                    }});
    ways.push_back({"CheaperCommandByLostHp", [=, this](int kind) {
                        return Skills{.command = effect(kind, 0, 10, 1, 31, kEverybody,
                                                        R"(, "movement_type": 0, "cost": 30)"),
                                      .atStart = [this] { unit("hero").mCurrentHp = 300; }};
                    }});
    ways.push_back({"RemoveClones", [=, this](int kind) {
                        return Skills{.everybodys = effect(kind, 0, 1, 1, 68, kItself), .atStart = [this] {
                                          giveAll(numberOf(kBattleState::Clones), 1, false);
                                          for (ZynBattleData& one : battle().field.ordinary())
                                              one.mUnitCloneNumber = 1;
                                      }};
                    }});
    ways.push_back({"AttackBoostAgainstNight AttackOfNight ReachOfNight", [=, this](int kind) {
                        return Skills{.everybodys = effect(kind, 0, 0, 0.5, 0, kEverybody),
                                      .command = blast(31, 0, 0, R"(, "movement_type": 0, "cost": 10)"),
                                      .atStart = [this] { joinAll(); }};
                    }});
    // With room on the field for those who have fallen.
    ways.push_back({"Summon", [=, this](int kind) {
                        return Skills{.everybodys = effect(kind, 0, 1, 1, 68, kItself), .atStart = [this] {
                                          for (const char* name : {"ogre", "imp"})
                                              hurt(name, 100000, "hero");
                                      }};
                    }});
    ways.push_back({"TargetBanner VictoryBanner", ways[5].skills, true});
    ways.push_back({"HideOwnGadget", ways[8].skills, true});
    ways.push_back({"CutIn RefreshElements ChangeMusic", ways[0].skills, true});
    expectEachActs(
        "EffectType", {999}, ways,
        "DropBoost StopOwnGadget LaunchOwnGadget TurnBySlide HidePiece LaunchGadget "
        "IconOnly "
        "LeaveSkills Support ReplaceSmashGadgets ShowPiece Return ClearReadySigns SecondReserve "
        "SetStoredGauge ShowDescription Vanish RewriteSkill TeleportOnTap SaveGauge SetSmashCount");
}

TEST_F(EffectSweep, DamageCalcs)
{
    std::vector<Way> ways;
    const auto ability = [&](const char* kinds, int type, int actionType, int param, double rate) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys =
                                              effect(type, kind, param, rate, actionType, kEverybody)};
                        }});
    };
    ability("", 1, 68, 0, 0.5);
    ability("MaxHpSteps", 1, 68, 100, 70);
    ability("Combo ComboCapped", 1, 55, 0, 0.5);
    ability("StoredAmount FriendContacts MoveDone OwnGadgets BlowsSinceCommand TargetMissingHp FriendList "
            "NearerActionHigher GadgetsCapped Gadgets MissingHp ComboSinceCommand OwnKillsLastTurn "
            "RandomCorrection TargetHpShare TurnsStayed Clones SizeDifference TargetLevel EnemyContacts "
            "KillsLastTurn MoveLeft TargetGadgets SoapBalls CountedTargets LaterActionHigher MissingHpLeft "
            "GaugeAtLaunchPlain",
            8, 0, 0, 0.5);
    ability("MoveLeftAtLeast ActorAttack", 1, 17, 0, 0.5);
    const auto between = [&](const char* kinds, int actionType, const char* area) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys = effect(1, kind, 1, 0.5, actionType, area,
                                                               R"(, "damage_rate_max": 3)")};
                        }});
    };
    between("NearCentre FallsWithDistance", 68, R"({"area_type": 1, "area_type_w": 300, "target_side": 6})");
    between("RateFallsWithCombo", 55, kEverybody);
    ability("OwnMaxHpOrOne", 3, 68, 0, 0.5);
    ability("OwnLevel ShareOfGauge FallenMembers Newcomers SpareCost Charm", numberOf(kEffectType::GaugeLoss),
            55, 0, 7);
    ways.push_back({"Deaths", [=](int kind) {
                        return Skills{.everybodys =
                                          effect(numberOf(kEffectType::ChangeActionCount), kind, 0, 1, 55,
                                                 kEverybody,
                                                 R"(, "add_action_count": 1, "add_action_count_type": 1)")};
                    }});
    expectEachActs("DamageCalc", {999}, ways, "Attack OwnerAttack ComboBeforeReset ShareOfTargetMaxHp");
}

TEST_F(EffectSweep, AreaTypes)
{
    std::vector<Way> ways;
    const auto reach = [&](const char* kinds, int actionType, int w, int h, int side) {
        ways.push_back(
            {kinds, [=](int kind) {
                 return Skills{
                     .everybodys = effect(
                         1, 16, 0, 70, actionType,
                         fill(R"({"area_type": %d, "area_type_w": %d, "area_type_h": %d, "target_side": %d})",
                              {kind, w, h, side}))};
             }});
    };
    reach("", 68, 200, 200, 6);
    reach("RandomMarkedFirst FieldDiagonals Random Star ColouredStar Zigzag FrailFriends FirstFrailFriend",
          68, 2, 5000, 6);
    reach("CrossAtFieldCentre HitByBlows", 55, 200, 200, 6);
    reach("CircleByMaxHp", 1, 90, 90, 6);
    constexpr int kEverybodyInIt = 999, kNobodyInIt = numberOf(kAreaType::SmashedEnemy);
    expectEachActs("AreaType", {kEverybodyInIt, kNobodyInIt}, ways,
                   "Everywhere2 Everywhere Everywhere3 Everywhere4 Contact SmashedEnemy AroundChosen "
                   "AroundGadgetByDistance AroundGadgetByMove AroundMovingGadgets AroundMovingGadgetsOfId "
                   "AroundOwnGadgetsOfId Barrier CircleAtSmashed FanWithGauge FilteredBarrier "
                   "FixedRectangle MovingBarrier NearestToGadget Newcomer");
}

TEST_F(EffectSweep, TargetConditions)
{
    std::vector<Way> ways;
    const auto whom = [&](const char* kinds, int actionType, int param) {
        ways.push_back(
            {kinds, [=, this](int kind) {
                 return Skills{
                     .everybodys = effect(
                         1, 16, 0, 70, actionType,
                         fill(
                             R"({"area_type": 0, "target_side": 6, "target_condition": %d, "target_condition_param": %d})",
                             {kind, param})),
                     .atStart = [this] { markAll(); }};
             }});
    };
    whom("", 68, 0);
    whom("NotInState", 68, 537);
    whom("NotYetHit OneWall", 6, 0);
    whom("CountAtLeast", 68, 2);
    ways.back().skills = [skills = ways.back().skills, this](int kind) {
        Skills counting = skills(kind);
        counting.atStart = [this] { unit("ogre").skills.mGetEnemyAiData().skillCountdown = 2; };
        return counting;
    };
    expectEachActs("TargetCondition", {999}, ways, "TopOrBottomWall OppositeWall Visible Any WallContacts");
}

} // namespace
