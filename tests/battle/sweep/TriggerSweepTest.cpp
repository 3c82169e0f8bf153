#include "battle/unit/CharacterSkillInfo.h"
#include "battle/unit/UnitMotion.h"
#include "game/core/text/fill.h"
#include "tests/battle/sweep/Kinds.h"
#include "tests/battle/sweep/Sweep.h"

#include <gmock/gmock.h>

#include <set>
#include <sstream>

using namespace Zyn;

namespace {

class TriggerSweep : public Sweep {
protected:
    std::vector<Way> ways();
};

std::vector<Sweep::Way> TriggerSweep::ways()
{
    const auto start = [this] { markAll(); };
    std::vector<Way> ways;
    const auto ability = [&](const char* kinds, int param, int sub, const char* more = "") {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys = blast(kind, param, sub, more), .atStart = start};
                        }});
    };
    const auto changing = [&](const char* kinds, int param, kEffectType effect) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys = change(kind, param, 0, effect), .atStart = start};
                        }});
    };
    const auto leader = [&](const char* kinds, int param, int sub) {
        ways.push_back({kinds, [=](int kind) { return Skills{.leaders = blast(kind, param, sub)}; }});
    };
    constexpr const char* kCommand = R"(, "movement_type": 0, "cost": 10)";
    const auto command = [&](const char* kinds, int param) {
        ways.push_back({kinds, [=](int kind) { return Skills{.command = blast(kind, param, 0, kCommand)}; }});
    };
    const auto link = [&](const char* kinds, int param, int sub, int parent = 31) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.command = blast(parent, 0, 0,
                                                           kCommand + fill(R"(, "chain_skills": [%s])",
                                                                           {blast(kind, param, sub)})),
                                          .atStart = start};
                        }});
    };
    const auto ofState = [&](const char* kinds, kBattleState state) {
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.atStart = [=, this] {
                                giveAll(numberOf(state), 1, false, blast(kind, 0, 0));
                            }};
                        }});
    };
    const auto ofGadget = [&](const char* kinds, int param, const char* more) {
        ways.push_back(
            {kinds, [=](int kind) {
                 return Skills{
                     .everybodys = skillOf(
                         68,
                         fill(
                             R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1,
                "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}, {"x": -45, "y": 30}],
                "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 9, "attack": 5%s, "skills": [%s]}}])",
                             {kItself, more, blast(kind, param, 0)}))};
             }});
    };
    ability("", 0, 0);
    ability("HitInPlaceOfBlow TurnStartWithCharacter TurnStartOfTurn FriendCombo AnyMoveStartWithFriends "
            "OpponentActionEndComboBelow ActionEndWithinTurns OwnStatusWithinTurns "
            "ContactFriendNotOfCategory ContactEnemyNotOfCategory MoveStartFromPlace "
            "RoundStartElementsAtLeast RoundStartUpToWave AfterActionKillsReached TurnStartElementsAtMost "
            "AdditionAtCombo AdditionBetweenCombos CounterFieldRepeated AdditionAtComboSteps",
            1, 1);
    ability("RepopElementsAtMost AdditionUpToCombo RoundStartChipsAtMost", 3, 3);
    ability("ChaseSmash TurnEndHpAtMost", 50, 50);
    ability(
        "CounterHpBelow RoundStartHpAtMost CounterFieldOnState BeforeActionEndHpAtMost MarkedActorActionEnd "
        "AnyActionEndInOwnState TurnEndInState OwnStatusInState AnyStatusInState BeforeActionEndMarkedDying "
        "RepopInAreaInState BeforeActionEndInState SideActionEndInOwnState MoveStartHpAtMost",
        537, 0);
    ability("WhileOneMore DeathAsGhost DeathAsUndead Sacrifice MoveStartOnStandbyUnnamed", 0, 0,
            R"(, "movement_type": 2)");
    ability("WhileInState FieldHpAtMost", 537, 0, R"(, "movement_type": 2)");
    ability("FieldOutnumbered FieldHpAtLeast FieldGaugeAtLeast FieldGaugeAtMost FieldBossPresent "
            "FieldGaugeAtMostLive FieldGaugeAtLeastLive FieldNotMoreUnits FieldGaugeAtMostLasting "
            "FieldHpAtLeastAgain FieldHpAtLeastAgainChained FieldFriendsAtLeast",
            0, 0, R"(, "movement_type": 1)");
    ability("FieldFriendsAtMost FieldElementsExactly FieldFriendsExactly", 1, 1, R"(, "movement_type": 1)");
    ability("FieldFriendInNeed FieldHpAtMostAgain", 50, 50, R"(, "movement_type": 1)");
    changing("HitInRevenge HitWithActionType FirstHit HitColour HitOfElement CommandHitOnCategory "
             "HitUpToCombo CommandHit PlainHit FirstHitFromBehind DefendInOwnMove HitOnCategory HitAtCombo "
             "HitBySize HitEnemyElementsExactly HitOwnElementsExactly",
             0, kEffectType::AttackBoost);
    changing("HitAfterKillsLastTurn HitAfterKillsThisWave HitAfterOwnKillsLastTurn", 1,
             kEffectType::AttackBoost);
    changing(
        "HitFromCombo HitFromCombo2 ChaseCharacterPlainHit HitEnemyElementsAtLeast HitOwnElementsAtLeast", 5,
        kEffectType::AttackBoost);
    changing("ContactCategory FinalDeathOfEnemyCategory ContactEnemyCategory ContactOnFriendCategory "
             "ContactOnEnemyCategory ContactFriendCategory",
             9, kEffectType::AttackBoost);
    changing("Always DefendFromCombo DefendStrongHit DefendSmash DefendGaugeAtLeast", 0,
             kEffectType::DamageCut);
    changing("DefendUpToCombo", 1, kEffectType::DamageCut);
    changing("DefendCategory", 11, kEffectType::DamageCut);
    changing("DefendAnyCategory DefendAllCategories", 512, kEffectType::DamageCut);
    leader("DeathOfOwnUnit DeathBeforeRevival", 0, 0);
    leader("TurnStartForCharacter TurnStartBetweenTurns", 1, 1);
    command("CommandAtOnce CommandChooseUnit TapCommand TapCommandChooseUnit Smash TapCommandChoosePlace "
            "TapCommandNoCombo TapCommandChooseUnitNoCombo TapCommandFree TapCommandChooseUnitFree "
            "TapCommandHpAtMost TapCommandWhenReadyFree TapCommandInLastWave ActionEndCommandUnused",
            0);
    link("AdditionCommandHit ChaseCommand BeforeDamagingCommand ChaseCommandRepeated BeforeCommand "
         "ChaseCommandAnyTarget ChaseCommandNoCombo ChaseCommandPerTurn TapLinkFromTap TapLinkFirstTaps "
         "AdditionToCommandRepeated TapLinkOtherwise TapLinkOnLongCount ChaseCommandCountingTargets "
         "ChaseCommandWithRing ChaseCommandRewind TapLinkFromTapRepeated TapLinkPerFriend "
         "ChaseCommandWithoutState",
         0, 0);
    link("TapLinkUpToTap TapLinkAtTap TapLinkUpToTapRepeated TapLinkAtTapRepeated TapLinkLeft "
         "TapLinkIfAffordable",
         1, 1);
    link("TapLinkInThird", 50, 50);
    link("ChaseChosenUnit ChaseChosenUnitWithRing", 1, 1, 32);
    ofState("StateBeforeMove", kBattleState::BeforeMoveSkill);
    ofState("StateAtTurnStart", kBattleState::TurnStartSkill);
    ofState("StateAtEnemyMoveTap", kBattleState::EnemyMoveTapSkill);
    ofState("ThrowAtSmash Throw", kBattleState::ActionEndSkill);
    ofGadget("GadgetAtEnemyMoveStop EnemyTouchesGadgetOnce FriendTouchesGadget EnemyTouchesGadget", 0, "");
    ofGadget("GadgetContactOwnerActs TouchedByEnemyActor TouchedByEnemyOfOthers GadgetContactOwnerAlive "
             "GadgetAtOwnerMoveStart GadgetAtEnemyMoveStart TouchedByEnemy TouchedByEnemyNoCombo "
             "TouchedByEnemyFromAbove",
             0, R"(, "body_type": 2, "battle_flag": true)");
    ability("AdditionEveryCombo FinalDeathOfCharacter", 4, 5);
    ability("LongTouchForGauge LongTouchForHp", 0, 20);
    ability("RoundStartMaxHpAtMost", 5000, 0);
    // What they wait for comes from a skill of all.
    const auto beside = [&](const char* kinds, int param, int sub, const std::string& other) {
        ways.push_back({kinds, [=](int kind) {
                            return Skills{.everybodys = skillOf(9999, fill(R"(, "chain_skills": [%s, %s])",
                                                                           {other, blast(kind, param, sub)})),
                                          .atStart = start};
                        }});
    };
    const std::string heal =
        skillOf(68, fill(R"(, "effect_type": 2, "damage_calc": 16, "damage_rate": 200, "attack_area": %s)",
                         {kEverybody}));
    const std::string evades =
        skillOf(18, fill(R"(, "effect_type": 5, "rally_through": 2, "attack_area": %s)", {kEverybody}));
    const std::string things = skillOf(
        68,
        fill(
            R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}],
        "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 1}}])",
            {kItself}));
    const std::string marks = skillOf(
        1,
        fill(
            R"(, "attack_area": %s, "add_state_list": [{"add_state_id": 537, "add_state_turn": 3, "add_state_immediately_apply": true}])",
            {kEverybody}));
    beside("HealedToAtLeast RoundStartOneOf Healed", 0, 0, heal);
    beside("HealedAcross", 60, 0, heal);
    beside("TurnStartOnlyElements RoundStartOnlyElements", 5, 0, evades);
    beside("GadgetContactBreak", 0, 0, things);
    beside("DeathOfMarkedEnemy FinalDeathOfMarkedEnemy InterruptMarkedAttacker WallContactInState", 537, 0,
           marks);
    // Each wants a situation of its own.
    const auto way = [&](const char* kinds, std::function<Skills(int)> skills) {
        ways.push_back({kinds, std::move(skills)});
    };
    const auto chained = [](const std::string& skill) { return fill(R"(, "chain_skills": [%s])", {skill}); };
    const auto frail = [this] {
        for (const char* name : {"ogre", "imp"})
            hurt(name, 2990, "hero");
        hurt("third", 2990, "ogre");
    };
    const auto dying = [&](const char* kinds, int param, const char* more = "") {
        way(kinds,
            [=](int kind) { return Skills{.everybodys = blast(kind, param, 0, more), .atStart = frail}; });
    };
    dying("DeathOnOwnSide InReserveEnemyRepop DeathOfFriendRevive DeathOfFriendReviveOnce", 0);
    dying("DeathOfCategory DeathOfFriendCategory", 9);
    dying("DeathOfVictim", 0, R"(, "movement_type": 0)");
    ability("WaveWonWithinTurns", 99, 0);
    ability("RoundStartElementsExactly", 3, 1);
    ability("GaugeFallsTo", 9999, 537);
    link("TapLinkInState", 3, 0);
    way("TapLinkForCost", [=](int kind) {
        return Skills{.command = blast(31, 0, 0, kCommand + chained(blast(kind, 3, 0, R"(, "cost": 5)")))};
    });
    way("TapLinkPerTarget ChaseCommandOneOf", [=](int kind) {
        return Skills{.command =
                          blast(31, 0, 0, kCommand + chained(blast(kind, 3, 0, chained(blast(1, 0, 0)))))};
    });
    way("BanCommands InterruptCommand", [=](int kind) {
        return Skills{.everybodys = blast(kind, 0, 0), .command = blast(31, 0, 0, kCommand)};
    });
    const auto below = [&](const char* kinds, int parent, const char* parentsKeys = "") {
        way(kinds, [=](int kind) {
            return Skills{.everybodys = blast(parent, 0, 0, parentsKeys + chained(blast(kind, 0, 1)))};
        });
    };
    below("AfterTeleportWhenHit InterruptAfterBackAttack", 129);
    below("AdditionSmash AdditionSmashPerGadget AdditionSmashPerFriend SmashShape", 49);
    way("CounterNearby", [=](int kind) {
        return Skills{.everybodys = skillOf(kind, R"(, "effect_type": 1, "attack_area": {"target_side": 6,
                          "area_type_w": 320, "area_type_h": 480})"),
                      .atStart = start};
    });
    // Everybody turns its back on the others, so that each hit asks for a smash.
    way("AdditionSmashPrompt AdditionSmashPrompt2", [=, this](int kind) {
        return Skills{.everybodys = blast(49, 0, 0, chained(skillOf(kind, R"(, "action_type_param": 1,
            "effect_type": 1, "damage_calc": 16, "damage_rate": 70,
            "attack_area": {"area_type": 3, "target_side": 4, "target_condition": 1})"))),
                      .atStart = [=, this] {
                          giveAll(numberOf(kBattleState::MoreSmashes), 9, false);
                          for (ZynBattleData& one : battle().field.ordinary())
                              one.motion.mSetDirectionAngle(one.motion.mDirectionAngle + 180, true);
                      }};
    });
    below("SmashChain", 49, R"(, "smash_effects": [{"smashadditionchainskill": true}])");
    way("WhileOneMoreWithoutState WhileMoreActionsWithoutState", [=, this](int kind) {
        return Skills{
            .everybodys = blast(33, 0, 0, chained(blast(kind, 0, 0, R"(, "movement_type": 2)"))),
            .atStart = [=, this] { giveAll(numberOf(kBattleState::OneMoreAfterBackAttack), 1, false); }};
    });
    way("FriendHealed", [=](int kind) {
        const std::string healsItself = skillOf(
            68, fill(R"(, "effect_type": 2, "damage_calc": 16, "damage_rate": 200, "attack_area": %s)",
                     {kItself}));
        return Skills{.everybodys = blast(kind, 0, 0, chained(healsItself))};
    });
    way("EnemyMoveStartCancel",
        [=](int kind) { return Skills{.leaders = blast(9999, 0, 0, chained(blast(kind, 0, 0)))}; });
    way("EvadeWithinTurns", [=](int kind) {
        return Skills{.leaders = skillOf(kind, fill(R"(, "action_type_param": 99, "effect_type": 103,
            "damage_rate": 100, "attack_area": %s)",
                                                    {kEverybody}))};
    });
    way("CoverInState AfterCover", [=](int kind) {
        return Skills{.everybodys = skillOf(kind, fill(R"(, "action_type_param": 537, "effect_type": 7,
            "attack_area": %s)",
                                                       {kEverybody})),
                      .atStart = start};
    });
    ofGadget("GadgetWallContact", 77, R"(, "body_type": 2, "battle_flag": true)");
    way("AdditionPerClone", [=, this](int kind) {
        return Skills{.everybodys = blast(kind, 0, 0),
                      .atStart = [this] { giveAll(numberOf(kBattleState::Clones), 3, false); }};
    });
    // What a skill's own thing lives through.
    const std::string breaks = blast(numberOf(kActionType::GadgetContactBreak), 0, 0);
    const auto amongThings = [&](const char* kinds, int param, int sub, const std::string& other) {
        beside(kinds, param, sub, things + ", " + other);
    };
    amongThings("GadgetKilled GadgetKilledNoCombo GadgetDeath", 0, 0, breaks);
    amongThings("GadgetKilledInState", 537, 0, breaks);
    amongThings("OwnGadgetBroken", 77, 0, breaks);
    way("GadgetContactBreakInState GadgetContactBreakInArea", [=](int kind) {
        const std::string hitsThings = skillOf(kind, R"(, "action_type_param": 537, "effect_type": 1,
            "damage_calc": 16, "damage_rate": 70, "attack_area": {"area_type": 0, "target_side": 6, "target_type": 2})");
        return Skills{.everybodys =
                          skillOf(9999, fill(R"(, "chain_skills": [%s, %s])", {things, hitsThings})),
                      .atStart = start};
    });
    way("TapLinkPerGadget", [=](int kind) {
        return Skills{.everybodys = things,
                      .command = blast(31, 0, 0, kCommand + chained(blast(kind, 0, 0)))};
    });
    way("EnemyFallsOnGadget", [=](int kind) {
        const std::string solid = fill(
            R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}],
        "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 99, "battle_flag": true}}])",
            {kItself});
        return Skills{.everybodys = skillOf(9999, fill(R"(, "chain_skills": [%s, %s])",
                                                       {skillOf(68, solid), blast(kind, 0, 77)}))};
    });
    changing("DefendUpToDamage", 0, kEffectType::FixDamageTaken);
    // Who answers a blow doesn't act.
    way("HitInOwnAction", [=](int kind) {
        const std::string answers =
            skillOf(17, fill(R"(, "effect_type": 1, "damage_rate": 1, "attack_area": %s)", {kEverybody}));
        return Skills{.everybodys =
                          skillOf(9999, fill(R"(, "chain_skills": [%s, %s])",
                                             {answers, change(kind, 0, 0, kEffectType::AttackBoost)}))};
    });
    way("DeathOfCharacter", [=](int kind) { // the third of the team
        return Skills{.everybodys = blast(kind, 4, 0, R"(, "movement_type": 2)")};
    });
    way("BeforeLastActionEnd BeforeLastActionEndNoCombo BeforeLastActionEndRepeated", [=](int kind) {
        return Skills{
            .everybodys = skillOf(
                kind,
                fill(R"(, "effect_type": 1, "damage_calc": 16, "damage_rate": 70, "action_type_param": 1,
            "movement_type": 4, "time_type": %d, "use_count": 1, "attack_area": %s)",
                     {numberOf(TimeType::kOwnActions), kEverybody}))};
    });
    const auto underState = [&](const char* kinds, kBattleState state, float power) {
        way(kinds, [=, this](int kind) {
            return Skills{.everybodys = blast(kind, 0, 0),
                          .atStart = [=, this] { giveAll(numberOf(state), power, false); }};
        });
    };
    underState("ActionEndAfterEvasion ActionEndPerEvasion", kBattleState::Dodges, 100);
    underState("OpponentActionEndUntouchable", kBattleState::Untouchable, 1);
    way("OpponentActionEndByCombo", [=](int kind) {
        return Skills{
            .everybodys = skillOf(
                kind, fill(R"(, "effect_type": 1, "damage_calc": 15, "damage_rate": 1, "attack_area": %s)",
                           {kEverybody}))};
    });
    way("AdditionAtTarget", [=](int kind) {
        return Skills{.everybodys = skillOf(kind, R"(, "effect_type": 1, "damage_rate": 1,
            "attack_area": {"area_type": 3, "target_side": 6})")};
    });
    beside("LaterStop", 1, 0, blast(numberOf(kActionType::BeforeActionEnd), 0, 0));
    beside("CounterFieldFollowUp", 1, 0, blast(numberOf(kActionType::CounterFieldWithFollowUp), 0, 0));
    const auto after = [&](const char* kinds, kEffectType effect) {
        way(kinds, [=](int kind) {
            return Skills{.everybodys = skillOf(
                              55, fill(R"(, "effect_type": %d, "damage_rate": 1, "attack_area": %s%s)",
                                       {numberOf(effect), kEverybody, chained(blast(kind, 0, 0))}))};
        });
    };
    after("AfterTeleport", kEffectType::RandomTeleport);
    after("AfterPlaceSwap", kEffectType::SwapPlaces);
    way("TurnStartWithCategory", [=, this](int kind) {
        return Skills{.everybodys = blast(kind, 0, 0), .atStart = [this] { joinAll(); }};
    });
    way("SacrificeForVampire", [=, this](int kind) {
        return Skills{.everybodys = blast(kind, 0, 0, R"(, "movement_type": 2)"), .atStart = [=, this] {
                          joinAll();
                          frail();
                      }};
    });
    ways.push_back({"CommandAfterWait", ways[0].skills, true});
    return ways;
}

TEST_F(TriggerSweep, ActionTypes)
{
    expectEachActs(
        "ActionType", {9999}, ways(),
        "SetUpGiveSkills AdditionOnReadyEnemy TimeStopBegins TurnEndWithoutOwner "
        "StateTapAfterSmashChange "
        "LifePoint RoundStartAlsoResumed WaitTapEnd SmashChangeTapUpToTap LongTouchTarget BanEnemyCommands "
        "LifePointWhenLow RepopCancelsEnemies OthersLifePoint RoundStartOnlyWithCharm InReserveFriendRepop "
        "CommandOnStandby HitOfUnit GadgetContactForParent ContactWithOwner ChaseCommandInLastWave "
        "RoundStartWithCharm StateSkillRepeated StateTapUpToTap FieldDuel RoundStartAsComeback "
        "InterruptEnemyCommand LifePointRejected RoundStartLeaderWithCharm "
        "CheaperCommandAsLeader SetUpJoinGroup PlaceMasterGadget DeathFading WithFurtherSmash "
        "ChaseCommandAboveTargets SetUpRewriteSkill FieldFavouriteSupporter "
        "SmashChangeTapAtTap LastDeathRewind AreaBroken LongTouchTargetStoring EnemyMoveTapRewind "
        "TapLinkRight RoundStartSpareCost");
}

/// As an ability of all and as a leader skill, in each wave.
TEST_F(TriggerSweep, OneUseIsOne)
{
    const std::vector<Way> all = ways();
    // One unit plays these for others: once for each of the nine, and for the leader skill.
    const std::set<std::string> forOthers = {"CounterForFriend", "CounterForOtherFriend",
                                             "RoundStartForFirstUnit"};
    constexpr size_t kHolders = 10;
    std::set<std::string> again;
    for (const NamedKind& kind : kindsOf("ActionType")) {
        Skills skills = all[wayOf(kind.name, all)].skills(kind.number);
        std::string& skill = skills.leaders == "{}" ? skills.everybodys : skills.leaders;
        CXJsonValue file = *gorvanApp::util::CXJsonUtil::jsonToCXJsonValue(skill);
        CXJsonValue::Object& keys = file.object();
        if (keys["action_type"].getInteger() != kind.number) continue; // it's a part of another skill
        keys.try_emplace("movement_type", numberOf(kMovementType::FromStart));
        keys["movement_use_max"] = keys["use_count"] = 1;
        keys["time_type"] = int{TimeType::kUses};
        skills.everybodys = skills.leaders = *file.serialize();

        std::istringstream story(tell(skills));
        std::multiset<std::string> played;
        for (std::string line; std::getline(story, line);) {
            if (line == "step 1") played.clear();
            const bool isIt = line.ends_with(' ' + std::to_string(ability_)) ||
                              line.ends_with(' ' + std::to_string(leaders_));
            if (!isIt || !line.starts_with("play ")) continue;
            played.insert(line);
            if (forOthers.contains(kind.name) ? played.size() > kHolders : played.count(line) > 1)
                again.insert(kind.name);
        }
    }
    const std::set<std::string> meant = {
        "AdditionAtTarget", // answers each plain hit, whatever its uses
        "FriendHealed",     // the heal that is linked to it has no end, so neither has the skill
    };
    EXPECT_EQ(again, meant);
}

} // namespace
