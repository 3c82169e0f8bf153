#include "battle/kinds/StateTable.h"

#include "battle/kinds/Numbers.h"

#include <array>

namespace {

using enum kBattleState;
using Row = BattleStateData;

/// All rows, by their number. Whatever `makeTable` doesn't say of a state is the default of its column.
struct Table {
    std::array<Row, kStateLimit> rows;

    template <class Value>
    constexpr void set(Value Row::*column, Value value, std::initializer_list<kBattleState> states)
    {
        for (kBattleState state : states)
            rows[numberOf(state)].*column = value;
    }
};

/// These numbers have no row.
constexpr int kGaps[] = {0, 3, 519, 520, 521, 528, 543, 549, 550, 551, 558, 563};

constexpr void setCountTypes(Table& table)
{
    const auto count = [&](kCountType type, std::initializer_list<kBattleState> states) {
        table.set(&Row::countType, type, states);
    };
    count(kCountType::OwnAction, {ChangedSides});
    count(kCountType::LastOwnAction, {AttackDown2});
    count(kCountType::OwnLaunch, {CannotAct});
    count(kCountType::PlayerAction, {ActsOn, MarkForActions});
    count(kCountType::BeforeMove, {BeforeMoveSkill});
    count(kCountType::AfterActionSkill,
          {AfterActionSkill, AfterActionOwnSkill, AfterActionSkill2, AfterActionSkill3, AfterActionSkillFirst,
           AfterActionSkillFirst2, AfterActionOwnSkillFirst});
    count(kCountType::Evasion, {EvadesOnce2});
    count(kCountType::TapSkillFired, {EnemyMoveTapSkill});
    count(kCountType::UseOneByOne, {FreeCommandsOneByOne});
    count(kCountType::AnyLaunch, {Recoil});
    count(kCountType::AnyAction, {OpenToAllElements2});
    // These act once, when they come, and must make room for the next time.
    count(kCountType::EndsWithAction, {Dispels, FadesMusicOut, FadesMusicIn, EndsTimeStop, ShowsTimeStop,
                                       RestoresBackground, DispelsRevivals, RefreshesWeakPoints, RestoresCoin,
                                       EndsPhasing, Thaws, RestoresGaugeGain, ResetsCombo, HidesArea});
    // Marks of one move.
    count(kCountType::EndsWithAction,
          {AdditionDone, UsedSmashChange, SmashBeforeTaps, ShrinksWithPull, GrowsWithPull});
    // Spent by acting.
    count(kCountType::Use, {Counters, OneMoreAfterBackAttack, ShellHits, DarkSmashRing, ActionEndSkill,
                            BeforeActionEndSkill, DrainSkill, OwnDrainSkill, DeathSkill, DeathSkill2,
                            DeathSkill3, DeathSkill4, DeathSkill5, FinalDeathSkill});
    // Spent by a command.
    count(kCountType::Use, {FreeCommand, FreeCommandOnce, FreeCommandWhenAlone, FreeCommandsForCharm,
                            FreeCommandsStacking, FreeCommandsForSpentCharm, FreeCommandsForCost,
                            CommandTakesWholeGauge, FreeCommandsForChips, CommandDespiteBan, CommandCheaper});
    // Their turns are no time, but a number of clones or of uses.
    count(kCountType::Use, {Clones, ClonesOfTheFallen, StrikingClones, Clones2, HealsForGauge});
}

constexpr void setActionKinds(Table& table)
{
    const auto act = [&](kActionKind kind, std::initializer_list<kBattleState> states) {
        table.set(&Row::actionKind, kind, states);
    };
    act(kActionKind::BetweenTurns,
        {Wasting, Poison, Burning, Bleeding, Tormented, Infested, Tormented2, Poison2});
    act(kActionKind::Countdown, {Doomed});
    act(kActionKind::FriendContact, {FriendContactSkill, FriendContactSkill2, FriendContactSkill3,
                                     FriendContactSkill4, FriendContactPair, FriendContactPairSecond});
    act(kActionKind::WallContact, {WallContactSkill, WallContactSkill2, WallContactSkillAlways});
    act(kActionKind::EnemyContact, {EnemyContactSkillOfGiver, VanishesWhenHit});
    act(kActionKind::PlainHit, {ChasesPlainHits});
    act(kActionKind::BeforeMove, {BeforeMoveSkill});
    act(kActionKind::FriendContactWhileAlive, {FriendContactSkillWhileAlive});
    act(kActionKind::AllyContact, {AllyContactPair, AllyContactPairSecond, AllyContactPair2,
                                   AllyContactPairSecond2, AllyContactPair3, AllyContactPairSecond3});
    act(kActionKind::EnemyMoveTap, {EnemyMoveTapSkill});
    act(kActionKind::Death, {SharedFate});
    act(kActionKind::TurnStart, {TurnStartSkill});

    table.set(&Row::appliesAtOnce, true, {FriendContactSkill});
    table.set(&Row::giverActs, true, {EnemyContactSkillOfGiver});
}

/// Their power is a number for something, takes the place of a value, or says what something costs. Two givers
/// of the same don't make it another.
constexpr void setFixedPowers(Table& table)
{
    const auto take = [&](Row::kCombine combine, std::initializer_list<kBattleState> states) {
        table.set(&Row::combine, combine, states);
    };
    take(Row::kCombine::Maximum, {SharedFate, ShellBond, Bond, Bond2, MovesAlong, TapSkillsAfter});
    take(Row::kCombine::Maximum, {BackTurned, BackTurned2, WeakPointChange, WeakPointChange2,
                                  ShellWeakPointChange, FacesAside, FacesAside2, SecondArrow});
    take(Row::kCombine::Maximum,
         {AttackFixed, AttackFixed2, AttackFixedFirmly, DefenceFixed, DefenceFixed2, DefenceSet, SpeedFixed,
          ReachFixed, ReachFixedInAreas, ComboLimitFixed, CountsFaster, LaunchesCopy});
    take(Row::kCombine::Minimum, {GaugeLimit, MoreSmashesForGauge, MoreSmashesForCombo, HealsForGauge,
                                  CharmStep, AttackUpPerSpareCost});
}

/// The states whose power is a factor. All others are summed.
constexpr void setProducts(Table& table)
{
    const auto multiply = [&](std::initializer_list<kBattleState> states) {
        table.set(&Row::combine, Row::kCombine::Product, states);
    };
    // Damage dealt.
    multiply({AttackTimes, AttackTimes2, AttackTimes3, AttackTimes4, AttackTimes5, AttackTimes6, AttackDown,
              AttackDown2, AttackDown3, AttackDown4, PlainAttackTimes, AttackTimesPerEnemyCommand,
              StrongHitsTimes, StrongHitsTimes2});
    // Damage taken.
    multiply({GadgetDamageTaken, ShellDamageTaken, DamageTakenTimes, DamageCut, DamageCut2, Shell,
              ChaseDamageCut, DamageCutWhenStrong, DamageTakenUp, DefenceTimes, DamageCutByHp,
              DamageCutPerEnemyCommand, HpShareDamageTaken, PoisonDamageTaken});
    // Reach and speed.
    multiply({Slow, ReachDown, ReachDown2, ReachDown3, ReachDown4, ReachDown5, ReachDown6, ReachDownThisTurn,
              ShellReachDown, ReachDown7, ReachDown8, ReachDown9, ReachByGauge, SpeedDown, SpeedDown2});
    // Size, weight and opacity.
    multiply({Shrunk, Shrunk2, Enlarged, Enlarged2, Anchored, BoundHeavy2, BoundHeavy, Heavy2, Heavy,
              TimeStopWeight, Light, PhasedHeavy, BoundHeavy3, Translucent, Translucent2, Faded, Faded2});
    // Smashes, combo and gauge.
    multiply({SmashRangeTimes, SmashRangeFactor, ComboTimes, GaugeGainDown, GaugeGainDown2, TimeStopGaugeGain,
              GaugeGainUp, GaugeGainUp2, GaugeGainUp3, WideGauge});
}

constexpr void setTypes(Table& table)
{
    const auto group = [&](kBattleStateType type, std::initializer_list<kBattleState> states) {
        table.set(&Row::type, type, states);
    };
    group(kBattleStateType::AttackUp, {AttackTimes,
                                       AttackTimes2,
                                       AttackTimes3,
                                       AttackTimes4,
                                       AttackTimes5,
                                       AttackTimes6,
                                       AttackUp,
                                       AttackUp2,
                                       AttackUp3,
                                       AttackUp4,
                                       AttackUpAtTurnStart,
                                       AttackUp5,
                                       AttackUp6,
                                       AttackUp7,
                                       AttackUp8,
                                       AttackUp9,
                                       AttackUp10,
                                       AttackUpThisTurn,
                                       AttackUp11,
                                       AttackUp12,
                                       AttackUp13,
                                       AttackUp14,
                                       AttackUpPerLastKill,
                                       PlainAttackTimes,
                                       AttackUpPerMissingHp,
                                       AttackUpPerKnife,
                                       AttackUpPerHp,
                                       AttackUpPerMarkedTarget,
                                       AttackUpPerOpponent,
                                       AttackUpPerGauge,
                                       AttackUpPerEmptyGauge,
                                       AttackUpPerTeamHp,
                                       AttackUpPerUsableChip,
                                       AttackPlusLostHp,
                                       AttackUpPerCharm,
                                       AttackUpPerLastMarkedTarget,
                                       AttackUpPerEnemySkill,
                                       BackAttackUp,
                                       AttackUpPerSpentCharm,
                                       AttackUpPerMaxHp,
                                       AttackUpPerGiverMaxHp,
                                       AttackUpPerAbilityLevel,
                                       ChaseAttackUp,
                                       AttackUpPerWave,
                                       AttackUpPerTurn,
                                       AttackUpPerItem,
                                       AttackUpPerCombo,
                                       AttackUpPerHarrowgate,
                                       AttackUpPerMissingMoney,
                                       AttackUpPerBottle,
                                       AttackUpPerEnemyCount,
                                       AttackUpPerEnemy,
                                       AttackUpPerClone,
                                       AttackUpPerNewcomer,
                                       AttackUpPerPullStep,
                                       AttackUpPerLumenUser,
                                       AttackUpByComboAtGrant,
                                       AttackUpPerGiverCharm,
                                       AttackUpPerItem2,
                                       AttackUpPerAttack,
                                       AttackUpPerUsedChip,
                                       AttackUpPerGangMember,
                                       AttackUpPerGiverAttack,
                                       AttackUpPerMaxHp2,
                                       AttackUpPerCharmStep,
                                       AttackUpPerClone2,
                                       AttackTimesPerEnemyCommand,
                                       AttackUpPerSpareCost,
                                       AttackUpPerMaxHp3,
                                       AttackUpPerLevel});
    group(kBattleStateType::DefenceUp, {DefenceUp, DefenceUp2});
    group(kBattleStateType::AttackDown,
          {AttackDown, AttackDown2, AttackDown3, AttackDown4, AttackLess, AttackLessByDamage});
    group(kBattleStateType::DefenceDown,
          {DefenceDown, DefenceDown2, DefenceLessByDamage, DefenceLessByDamage2});
    group(kBattleStateType::ReachUp, {ReachUp,
                                      ReachUpWhenDying,
                                      ReachUp2,
                                      ReachUp3,
                                      ReachUp4,
                                      ReachUp5,
                                      ReachAdded,
                                      ReachAdded2,
                                      ReachAdded3,
                                      ReachAdded4,
                                      ReachAdded5,
                                      ReachAdded6,
                                      ReachAdded7,
                                      ReachUpPerMissingHp,
                                      ReachUpPerActorFriend,
                                      ReachUpPerTeamHp,
                                      ReachUpPerHp,
                                      ReachUpWhenFirst,
                                      ReachUpPerCharm,
                                      ReachUpPerMarkedTarget,
                                      ReachUpPerMaxHp,
                                      ReachUpPerRippleUser,
                                      ReachUpPerHarrowgate,
                                      ReachUpPerMissingMoney,
                                      ReachUpPerWave,
                                      ReachUpPerGauge,
                                      ReachUpPerKill,
                                      ReachUpPerGangMember,
                                      ReachUpPerUsedChip,
                                      ReachUpPerMaxHp2,
                                      ReachUpPerFriend,
                                      ReachUpPerLevel});
    group(kBattleStateType::ReachDown,
          {ReachDown, ReachDown2, ReachDown3, ReachDown4, ReachDown5, ReachDown6, ReachDownThisTurn,
           ShellReachDown, ReachDown7, ReachDown8, ReachDownPerPullStep, ReachDown9});
    group(kBattleStateType::SlipDamage,
          {Wasting, Poison, Burning, Bleeding, Tormented, Infested, Tormented2, Poison2});
    group(kBattleStateType::Shrinking, {Shrunk, Shrunk2, RadiusLess});
    group(kBattleStateType::SideChange, {ChangedSides});
}

constexpr Table makeTable()
{
    Table table;
    for (int number = 0; number < kStateLimit; ++number)
        table.rows[number].id = kBattleState{number};
    setCountTypes(table);
    setActionKinds(table);
    setProducts(table);
    setFixedPowers(table);
    setTypes(table);
    for (int number : kGaps)
        table.rows[number] = table.rows[1];
    return table;
}

constexpr Table kTable = makeTable();

} // namespace

const BattleStateData& gGetBattleStateData(kBattleState state)
{
    const int number = numberOf(state);
    return kTable.rows[number > 0 && number < kStateLimit ? number : 1];
}
