#include "game/core/text/fill.h"
#include "tests/battle/sweep/Sweep.h"

using namespace Zyn;

namespace {

using StateSweep = Sweep;

/// Strikes all enemies at a tap.
const std::string kStrikes = skillOf(31, R"(, "movement_type": 0, "cost": 20, "effect_type": 1,
    "attack_area": {"area_type": 0, "target_side": 4})");

TEST_F(StateSweep, BattleStates)
{
    // That it is there says nothing yet.
    leavesOut = [this](const std::string& line) {
        return (line.starts_with("gain") || line.starts_with("lose")) && line.ends_with(fill(" %d", {kind_}));
    };
    std::vector<Way> ways;
    const auto given = [&](const char* kinds, float power, bool byOther, const std::string& itsSkill = {}) {
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.command = kStrikes,
                                          .atStart = [=, this] { giveAll(kind, power, byOther, itsSkill); }};
                        }});
    };
    // Beside an ability of all, and another state that all have.
    const auto beside = [&](const char* kinds, float power, const std::string& ability,
                            kBattleState other = {}, float othersPower = 0,
                            const std::string& othersSkill = {}) {
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.everybodys = ability, .command = kStrikes, .atStart = [=, this] {
                                              if (other != kBattleState{})
                                                  giveAll(numberOf(other), othersPower, false, othersSkill);
                                              giveAll(kind, power, true);
                                          }};
                        }});
    };
    given("", 2.0f, false);
    given("RevivesByFriend", 2.0f, true);
    given("GaugeLimit", 0.5f, false);
    given("ExtraElements ExtraElements2", 30.0f, false);
    given("FacesAside FacesAside2", 500.0f, false);
    given("ReachUpPerMissingHp", -1.0f, false);
    const std::string wounds = blast(0, 0, 0);
    given("FriendContactSkill DeathSkill5 WallContactSkill ChasesPlainHits FriendContactSkill4 DeathSkill "
          "DeathSkill4 ActionEndSkill FriendContactSkillWhileAlive FriendContactPairSecond WallContactSkill2 "
          "AllyContactPair WallContactSkillAlways AllyContactPair2 OwnDrainSkill FriendContactSkill3 "
          "EnemyContactSkillOfGiver DeathSkill3 FriendContactPair FinalDeathSkill DrainSkill SmashSkill "
          "AllyContactPairSecond3 SmashSkillOnUnits FriendContactSkill2 Counters PossessionEnds DeathSkill2 "
          "BeforeActionEndSkill AllyContactPairSecond ForcesNextTurn AllyContactPairSecond2 AllyContactPair3",
          1, false, wounds);
    const std::string counters = blast(17, 0, 0);
    beside(
        "NotCountered2 NeverCountered NeverCounteredWide NeverCounteredWide3 NotCounteredWide2 "
        "ChaseNotCountered NeverCounteredWide4 NeverCounteredWide6 NeverCounteredWide7 TimeStopNotCountered "
        "CannotCounter ChaseNeverCountered NotCountered3 TimeStopNotCounteredWide NeverCounteredWide8 "
        "NotCountered NotCounteredWide NeverCounteredWide2 NeverCounteredWide5 NeverCountered2",
        1, counters);
    beside(
        "AttackUpPerKnife GaugeGainPerKnife", 1,
        skillOf(
            68,
            fill(
                R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1, "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}],
        "gadget": {"gadget_id": 77, "category": 6, "w": 16, "h": 16, "hit_point": 50, "attack": 5, "skills": [%s]}}])",
                {kItself, blast(1, 0, 0)})));
    beside("DispelsRevivals NoRevival FallsWhenAlone NeverHealed2 NoHealing NeverHealed NoRevivalByOthers "
           "NoRevival2",
           1, "{}", kBattleState::ReviveOnce, 1,
           skillOf(37, fill(R"(, "effect_type": 3, "damage_calc": 13, "damage_rate": 0.5, "attack_area": %s)",
                            {kItself})));
    beside("Clones", 1, "{}", kBattleState::Clones, 1);
    beside("IgnoresCuts3 PiercesAll IgnoresCuts CutsVoid IgnoresCuts2 PiercesAll2", 1, "{}",
           kBattleState::DamageCut, 0.5);
    beside("PlainHitsPierce DefenceReversed IgnoresDefence DefenceBroken DefenceReversed2 PlainHitsPierce2",
           1, "{}", kBattleState::DefenceUp, 30);
    beside("EndsTimeStop", 1, "{}", kBattleState::TimeStop, 1);
    beside("NoAttackBoosts", 2, "{}", kBattleState::AttackTimes, 2);
    beside(
        "BlocksState ShellBond DebuffProof PoisonDamageTaken SharedFate Bond HpShareDamageTaken Bond2", 16,
        blast(
            68, 0, 0,
            R"(, "add_state_list": [{"add_state_id": 16, "add_state_turn": 2, "add_state_param": 0.1, "add_state_immediately_apply": true}])"));
    beside("BoundNoKnockBack PhasedNoKnockBack NoKnockBack BoundNoKnockBack2 BoundNoKnockBack3", 1,
           blast(68, 0, 0, R"(, "knock_back_power": 60)"));
    given("GadgetAttackUp AttackUpPerSpentCharm SmashUnstoppable3 CannotBeEvaded AttackUpPerAttack "
          "AttackUpPerUsedChip CounterIcon RevivalIcon2 DamageCutPerEnemyCommand IconOnly3 DefenceTimes "
          "Doomed AttackUpPerLastKill TormentIcon DrainIcon IconOnly Paralysed2 ReachUpPerMarkedTarget "
          "IconOnly2 AttackUpPerAbilityLevel ParalysisIcon ReachUpPerRippleUser SmashUnstoppable "
          "StrikingClones AttackUpPerBottle DamageTakenByCount SmashUnstoppable2 CanRewind AttackUpIcon "
          "AttackUpPerCharmStep AttackTimesPerEnemyCommand AttackUpPerSpareCost DrawnFirst AttackUpPerMaxHp3 "
          "IconOnly4 Paralysed AttackUpPerCharm ReachUpPerCharm ValuesShown Paralysed3 EnemyMoveTapSkill "
          "ClonesOfTheFallen FreeCommandWhenAlone RevivalIcon AttackUpPerGiverCharm ReachUpPerUsedChip "
          "SmashRangeUpPerClone AttackUpPerGiverAttack CharmStep Clones2 CounterIcon2 AttackUpIcon2",
          1, false);
    ways.back().looks = true;
    const auto among = [&](const char* kinds, float power, const std::string& ability,
                           const std::string& command = "{}") {
        ways.push_back({kinds, [=, this](int kind) {
                            return Skills{.everybodys = ability, .command = command, .atStart = [=, this] {
                                              giveAll(kind, power, false);
                                          }};
                        }});
    };
    constexpr const char* kCommand = R"(, "movement_type": 0, "cost": 10)";
    among("NoTapLinks", 1, "{}",
          blast(31, 0, 0, kCommand + fill(R"(, "chain_skills": [%s])", {blast(209, 0, 0)})));
    among("CommandDespiteBan", 1, blast(163, 0, 0), blast(31, 0, 0, kCommand));
    among("NoBackAttackAnswer", 1, blast(307, 0, 0));
    among("BoundInPlace BoundInPlace2 BoundInPlace3 PhasedInPlace", 1, blast(353, 0, 0));
    among("ComboTimes ComboCountsDown", 2,
          skillOf(55, fill(R"(, "effect_type": 1, "damage_calc": %d, "damage_rate": 0.5, "attack_area": %s)",
                           {numberOf(kDamageCalc::Combo), kEverybody})));
    among(
        "PassesGadgets", 1,
        skillOf(68, fill(R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1,
        "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}, {"x": -45, "y": 30}],
        "gadget": {"gadget_id": 77, "w": 16, "h": 16, "hit_point": 1, "body_type": 2, "battle_flag": true}}])",
                         {kItself})));
    beside("HealingAllowed", 1,
           skillOf(68, fill(R"(, "effect_type": 2, "damage_calc": 16, "damage_rate": 200, "attack_area": %s)",
                            {kEverybody})),
           kBattleState::NoHealing, 1);
    beside("Thaws", 1, "{}", kBattleState::Frozen, 1);
    beside("Dispels", numberOf(kBattleState::AttackTimes), "{}", kBattleState::AttackTimes, 2);
    beside("EndsPhasing", 1, "{}", kBattleState::PhasedHeavy, 1);
    beside("RestoresGaugeGain", 1, "{}", kBattleState::GaugeGainDown, 1);
    ways.push_back(
        {"RestoresBackground DollCoin FadingHitMarks2 MimicsActor ItemCoin OtherCoin2 OtherFace2 "
         "DarkSmashRing Paralysed4 OtherCoin3 Aura5 FadingHitMarks ResetsCombo Appearing NoTrail UndeadCoin "
         "Permeating Aura PaintsField HiddenAsItem Aura3 OtherFace Translucent ShowsAura Faded "
         "ShowsReinforcements Faded2 OtherCoin Aura2 Translucent2 SilentAtWalls Aura4",
         ways[0].skills, true});
    given("TurnStartSkill", 1, false, blast(numberOf(kActionType::StateAtTurnStart), 0, 0));
    given("BeforeMoveSkill", 1, false, blast(numberOf(kActionType::StateBeforeMove), 0, 0));
    const auto things = [](const std::string& keys) {
        return skillOf(
            68, fill(R"(, "no_target": true, "attack_area": %s, "gadget_data": [{"gadget_attack_rate": 1,
            "position_list": [{"x": 0, "y": 50}, {"x": 45, "y": 30}, {"x": -45, "y": 30}],
            "gadget": {"gadget_id": 77, "w": 16, "h": 16, "attack": 5, "battle_flag": true%s}}])",
                     {kItself, keys}));
    };
    const auto both = [](const std::string& one, const std::string& other) {
        return skillOf(9999, fill(R"(, "chain_skills": [%s, %s])", {one, other}));
    };
    among("PassesObstacles", 1, things(R"(, "category": 12, "hit_point": 9, "not_break_flag": true)"));
    among("BreaksNoGadgets", 1,
          both(things(R"(, "hit_point": 1)"), blast(5, 0, 0, R"(, "gadget_break": true)")));
    among("GadgetDamageTaken", 3,
          things(fill(R"(, "hit_point": 9, "skills": [%s])",
                      {skillOf(1, fill(R"(, "effect_type": 1, "damage_rate": 1, "attack_area": %s)",
                                       {kEverybody}))})));
    among("NoWallAnswer NoWallAnswer2", 1, blast(numberOf(kActionType::CounterFieldAtWall), 0, 0));
    among("AdditionDone", 1, blast(numberOf(kActionType::AdditionBetweenCombos), 1, 1));
    among("RevivalSpent", 1,
          skillOf(37, fill(R"(, "movement_type": 2, "effect_type": 3, "damage_calc": 13, "damage_rate": 0.5,
              "attack_area": %s)",
                           {kItself})));
    ways.push_back({"AttackUpPerClone AttackUpPerClone2", [=, this](int kind) {
                        return Skills{.atStart = [=, this] {
                            giveAll(numberOf(kBattleState::Clones), 1, false);
                            giveAll(numberOf(kBattleState::Clones2), 1, false);
                            giveAll(kind, 1, false);
                            unit("hero").mUnitCloneNumber = 2;
                        }};
                    }});
    beside("ResistsTimeStop ActsInTimeStop", 1, blast(17, 0, 0), kBattleState::TimeStop, 1);
    ways.push_back({"AttackUpPerHarrowgate AttackUpPerLumenUser AttackUpPerGangMember ReachUpPerHarrowgate "
                    "ReachUpPerGangMember",
                    [=, this](int kind) {
                        return Skills{.command = kStrikes, .atStart = [=, this] {
                                          joinAll();
                                          giveAll(kind, 1, false);
                                      }};
                    }});
    expectEachActs("BattleState", {200}, ways,
                   "AlwaysStopSkills ExtraOneMore HidesArea "
                   "HidesAreaAtActionEnd HitsAllGadgets "
                   "HitsAllGadgets2 KeepsSmash KeepsSmash2 QuickHitEffects RestoresCoin SmashBeforeTaps "
                   "StopsChains TimeStopEndsAtDeath PickedForHealing ReachDownPerPullStep JoinsGroup "
                   "FadesMusicOut PhasedOut AttackUpPerLastMarkedTarget TapSkillsOpen NearestSkipsFellows "
                   "NoSacrifice ShellHits ComboSmashLimit HasAnswered TapSkillsAfter OneMoreAfterSmash "
                   "GaugeForLostClone PetrifiedMark AlwaysBreaksGadgets ChargeLostWithCharm GadgetsAtTargets "
                   "IndestructibleIcon SmashHitsFromBehindInLastWave GaugeSmashLimit KillCountShown "
                   "HealsForGauge RevivalByOthersAllowed AttackUpPerPullStep BattleEndMark PetrifiedMark2 "
                   "ValuesShown2 PetrifiedMark3 FadesMusicIn RefreshesWeakPoints AttackUpPerMarkedTarget "
                   "OneMoreWithoutSmash PaysForAbilities SecondArrow LaunchesCopy UsedSmashChange "
                   "ActionEndCharge DropsPiecesAtActionEnd NoLeaderRescue BackFromReserve MarkForActions");
}

} // namespace
