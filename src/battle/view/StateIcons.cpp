/*
 * Gathers the keys of all icons that a unit shows at this moment; nothing is kept between calls.
 * `stateIconKeys` leads the work: it first asks each state, then the unit's own skills, then
 * certain skills of living units on the field, and last the smash. All of them insert into one
 * set, so a key that comes from several sources is there once. For a state, `keyOf` decides the
 * cases that hang on a condition and leaves the rest to the table. An empty key means "no icon"
 * throughout and has to be sorted out before it reaches the set.
 */
#include "battle/view/StateIcons.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/modes/Constraints.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"

namespace Zyn {
namespace {

using enum kBattleState;

// These keys have names because the table shares them with conditions, skills or smash marks
// further down. `iconKeyOf` also recognises an attack boost by this key alone, so a boost state
// with another key would not be dropped when boosts are void.
constexpr const char* kAttackUpIcon = "6";
constexpr const char* kReachUpIcon = "10";
constexpr const char* kReachDownIcon = "11";
constexpr const char* kSmashRangeIcon = "55";
constexpr const char* kSpeedUpIcon = "227";

// --- States

struct Icon {
    const char* key;
    std::vector<kBattleState> states; ///< that always have it; those with a condition are in `keyOf`
};

// clang-format off
const Icon kIcons[] = {
    {"2", {Doomed}},
    {kAttackUpIcon, {AttackTimes, AttackTimes2, AttackUp, AttackUp2, AttackUpPerLastKill, AttackUp3,
        AttackUp4, AttackUpAtTurnStart, AttackUpPerMissingHp, AttackUpPerKnife, AttackUpPerHp,
        AttackUpPerOpponent, AttackUpPerGauge, AttackUpPerEmptyGauge, AttackUpPerTeamHp,
        AttackUpPerUsableChip, AttackPlusLostHp, AttackUpPerCharm, AttackUp5, StrongHitsTimes,
        AttackUpPerEnemySkill, BackAttackUp, AttackUpPerSpentCharm, AttackUpPerMaxHp, AttackUp6, AttackUp7,
        AttackUpPerGiverMaxHp, AttackUpPerAbilityLevel, AttackTimes4, StrongHitsTimes2, ChaseAttackUp,
        AttackUpPerWave, AttackUpPerTurn, AttackUp8, AttackUpPerItem, AttackUp9, AttackUp10, SmashAttackUp2,
        AttackUpPerMissingMoney, AttackUpThisTurn, AttackUpPerBottle, AttackUp11, AttackUp12, AttackTimes5,
        SmashAttackUp3, AttackUpPerGiverCharm, AttackUpPerItem2, AttackUpPerAttack, AttackUpPerUsedChip,
        AttackUpIcon, AttackUpPerGiverAttack, AttackUpPerMaxHp2, CharmStep, AttackUpPerCharmStep,
        AttackTimes6, AttackTimesPerEnemyCommand, AttackUpPerSpareCost, AttackUpIcon2, AttackUp14,
        AttackUpPerMaxHp3, AttackUpPerLevel}},
    {"7", {AttackDown, AttackDown2, AttackDown3, AttackLess, AttackFixed, AttackFixedFirmly, AttackFixed2,
        AttackDown4, AttackLessByDamage}},
    {"9", {DefenceUp, DefenceUp2}},
    {kReachUpIcon, {ReachUp, ReachUpWhenDying, ReachUp2, ReachUpPerMissingHp, ReachAdded,
        ReachUpPerActorFriend, ReachAdded2, ReachUpPerTeamHp, ReachUpPerHp, ReachUpPerCharm,
        ReachUpPerMarkedTarget, ReachUpPerMaxHp, ReachAdded3, ReachAdded4, ReachUp4, ReachUpPerRippleUser,
        ReachUp5, ReachUpPerMissingMoney, ReachUpPerWave, ReachAdded5, ReachUpPerGauge, ReachUpPerKill,
        ReachUpPerUsedChip, ReachUpPerMaxHp2, ReachAdded7, ReachUpPerLevel}},
    {kReachDownIcon, {ReachDown, ReachDown2, ReachDown3, ReachDown4, ReachDown5, ReachDownThisTurn,
        ShellReachDown, ReachDown7, ReachDown9}},
    {"18", {Recoil, Poison}},
    {"21", {ChangedSides}},
    {"23", {Shrunk, Shrunk2, RadiusLess, ShrinksWithPull}},
    {"24", {BoundHeavy, Heavy, BoundHeavy2, WeightAdded, PhasedHeavy, BoundHeavy3}},
    {"25", {DamageCut, DamageCutPerCombo, EvadesUnseen, Shell, Evades3, Clones, Evades2, EvadesCounted,
        ChaseDamageCut, ClonesOfTheFallen, EvadesOnce, StrikingClones, Evades, EvadesOnce2, Dodges,
        DamageCutByHp, Clones2, DamageCutPerEnemyCommand, DamageCut2, DamageCutWhenStrong, EvadesCounted2}},
    {"27", {OneMoreAction, DelaysOnContact, DelaysOnContact2}},
    {"28", {Delayed, Delayed2, Delayed3}},
    {"30", {NoOneMore}},
    {"31", {DefenceDown, DamageTakenUp, DefenceDown2, PlainDamageTakenUp, DefenceBroken, ShellDamageTaken,
        DamageTakenAdded, DamageTakenAdded2, DamageTakenTimes, DefenceLessByDamage, DefenceFixed,
        DamageTakenByCount, DefenceFixed2, DefenceLessByDamage2, DefenceReversed, DefenceSet,
        DefenceReversed2, DefenceTimes}},
    {"32", {IconOnly}},
    {"33", {OpenToAllElements, OpenToAllElements2}},
    {"35", {Enlarged, Enlarged2, GrowsWithPull, RadiusAdded}},
    {"39", {Buried}},
    {"40", {Paralysed2}},
    {"41", {AllyContactPair, AllyContactPair2, AllyContactPair3}},
    {"42", {ValuesShown}},
    {"43", {EnemyGoesBackwards, EnemyGoesBackwards2, Confused, Confused2}},
    {"44", {Paralysed, Paralysed3, ParalysisIcon}},
    {"45", {IconOnly2}},
    {"46", {GaugeGainPerKnife, GaugeGainUp, GaugeGainUp2, GaugeGainDown2, GaugeGainUp3}},
    {"47", {GaugeGainDown}},
    {"48", {EnemyMoveTapSkill}},
    {"49", {Brittle}},
    {"50", {CanRewind}},
    {"52", {Burning}},
    {kSmashRangeIcon, {SmashRangeTimes, SmashRangeUp, SmashRangeTimes2, SmashRangeAdded, SmashRangeUpPerGauge,
        SmashRangeFactor, SmashRangeAdded2, SmashRangeByAttack, SmashRangeUpPerClone,
        SmashRangeUpPerUsableChip, SmashRangeByMaxHp, SmashRangeUpPerNewcomer}},
    {"58", {Frozen}},
    {"59", {RevivalIcon}},
    {"61", {ChasesPlainHits}},
    {"68", {BoundNoKnockBack, CountHeld, BoundNoKnockBack2, PhasedNoKnockBack, BoundNoKnockBack3}},
    {"70", {GadgetAttackUp}},
    {"223", {FreeCommand, FreeSkills2, FreeCommandOnce, FreeCommandWhenAlone, FreeCommandsForCharm,
        FreeCommandsStacking, FreeCommandsForSpentCharm, FreeCommandsOneByOne, FreeCommand2, FreeCommand3,
        FreeCommandsForCost, CommandTakesWholeGauge, FreeCommandsForChips}},
    {kSpeedUpIcon, {SpeedUp, SpeedUp2, SpeedUp3, SpeedUp4, SpeedUp5, SpeedUpByHpPerAttack}},
    {"234", {CannotCounter, TimeStopNotCounteredWide, NeverCounteredWide6, NeverCountered2,
        NeverCounteredWide7, NeverCounteredWide8}},
    {"253", {CountsFaster, CountsMore, CountsMore2}},
    {"291", {ForcedThroughWalls, ForcedThroughWalls2}},
    {"355", {NoHealing}},
    {"384", {SmashUnstoppable, SmashUnstoppable2, SmashUnstoppable3}},
    {"394", {DamageHeals, DamageHeals2}},
    {"416", {CannotDelay}},
    {"447", {CountReversed, AllCountsReversed}},
    {"477_2", {AbilitiesSealed2}},
    {"478", {MovesByItself}},
    {"489", {GaugeReversed, GaugeReversed2}},
    {"522", {CannotBeEvaded}},
    {"547", {Poison2}},
    {"587", {Everbloom}},
    {"662", {DrawnFirst}},
    {"669", {IconOnly3}},
    {"687", {PoisonAtActionEnd}},
    {"693", {IconOnly4}},
    {"absorb", {DrainIcon, DrainSkill, OwnDrainSkill}},
    {"counter", {Counters, CounterIcon, CounterIcon2}},
    {"dot_00", {Tormented, TormentIcon, Infested, Tormented2}},
    {"hits_up", {ComboLimitUp}},
    {"range_down", {SmashRangeDown}},
    {"weight_down", {Light}},
};
// clang-format on

const char* keyInTable(kBattleState state)
{
    // The first row that lists the state wins. A state entered in two rows would never get the
    // second key.
    const auto* icon =
        std::ranges::find_if(kIcons, [&](const Icon& one) { return isOneOf(state, one.states); });
    // No match gives an empty string and not null, because `iconKeyOf` makes a `std::string` of
    // the result.
    return icon == std::end(kIcons) ? "" : icon->key;
}

const char* when(bool holds, const char* key)
{
    return holds ? key : "";
}

// `keyOf` passes true for `mayBeOther`; the short list of a petrified unit passes false and so
// never gets "570".
const char* indestructibleKey(const ZynBattleData& unit, bool mayBeOther)
{
    // This comes first: a unit with both `UndeadCoin` and `IndestructibleIcon` gets "413", not
    // "570".
    if (unit.isActiveState(UndeadCoin)) return "413";
    return mayBeOther && unit.isActiveState(IndestructibleIcon) ? "570" : "51";
}

/// A state that grows with something has its icon only while there is some of that.
const char* keyOf(const ZynBattleData& unit, const StateData& state)
{
    // The values go as plain numbers to `mGetFieldUnitsSameForcesCount`, so they can't be
    // renumbered here alone.
    enum Group { kAnybody = 0, kHarrowgates = 2, kLumenUsers = 3, kGang = 4 };
    const Battle& battle = unit.battle();
    const auto sideHas = [&](Group group) {
        return mGetFieldUnitsSameForcesCount(battle, unit.getSide(), group) > 0;
    };
    // The unit has one clone number for both kinds of clones, so the state must be checked too.
    // With `Clones` active and a number of 2, `AttackUpPerClone` has its icon, but
    // `AttackUpPerClone2` has none unless `Clones2` is active as well.
    const auto hasClones = [&](kBattleState clones) {
        return unit.isActiveState(clones) && unit.mUnitCloneNumber > 0;
    };
    // This follows the aim as it is now, so the icons of the pull-step states come and go with the
    // pull.
    const auto isPulled = [&] {
        return battle.aim.getArrowPullRateAboveTimeStep(kActionType::MoveStartByLongPull) > 0;
    };

    // A case here settles the matter: if its condition fails, the answer is empty and the table is
    // not asked. A state that is handled here would therefore gain nothing from a row in `kIcons`.
    switch (state.id()) {
    case AttackUpPerMarkedTarget: return when(unit.mTurnStartTargetCount > 0, kAttackUpIcon);
    case AttackUpPerLastMarkedTarget: return when(unit.mLastTurnStartTargetCount > 0, kAttackUpIcon);
    case AttackUpPerCombo: return when(battle.comboCount() > 0, kAttackUpIcon);
    case AttackUpPerHarrowgate: return when(sideHas(kHarrowgates), kAttackUpIcon);
    case AttackUpPerLumenUser: return when(sideHas(kLumenUsers), kAttackUpIcon);
    case AttackUpPerGangMember: return when(sideHas(kGang), kAttackUpIcon);
    case AttackUpPerClone: return when(hasClones(Clones), kAttackUpIcon);
    case AttackUpPerClone2: return when(hasClones(Clones2), kAttackUpIcon);
    case AttackUpPerPullStep: return when(isPulled(), kAttackUpIcon);
    // These go by the power that the state itself holds; nothing is counted on the field here.
    // With a power of 0 there is no icon.
    case AttackUpPerEnemyCount:
    case AttackUpPerEnemy:
    case AttackUpPerNewcomer:
    case AttackUpByComboAtGrant: return when(state.mGetTotalPower() > 0, kAttackUpIcon);

    case ReachUpPerHarrowgate: return when(sideHas(kHarrowgates), kReachUpIcon);
    case ReachUpPerGangMember: return when(sideHas(kGang), kReachUpIcon);
    case ReachUpPerFriend: return when(sideHas(kAnybody), kReachUpIcon);
    // The icon shows only for a power below 1: 0.8 gives "11", while 1 gives nothing.
    case ReachDown8: return when(state.mGetTotalPower() < 1, kReachDownIcon);
    case ReachDownPerPullStep: return when(isPulled(), kReachDownIcon);

    case SpeedUpPerCombo: return when(battle.comboCount() > 0, kSpeedUpIcon);
    // A unit that slowed itself gets no icon for it; only a state that came from elsewhere shows
    // "429".
    case SpeedDown:
    case SpeedDown2:
    case SpeedFixed:
    case SpeedLess2: return when(!state.mGetStateFromSingleUnit(&unit), "429");

    // A revival is not announced while one of the four states below is active. With `ReviveOnce`
    // alone the key is "59"; add `FallsAtTurnStart` and it is empty. `RevivalIcon` is in the table
    // instead and shows regardless.
    case ReviveOnce:
    case RevivesByItself:
    case RevivesByFriend:
    case RevivesFirst:
    case RevivalIcon2:
    case ReviveOnce2:
    case ReviveOnce3:
    case RevivesLast:
        return when(!unit.states.hasAny({Indestructible, FallsAtTurnStart, FallsWhenAlone, FallsAtActionEnd}),
                    "59");
    case Indestructible: return indestructibleKey(unit, true);
    // A power of 0 shares its picture with `AbilitiesSealed2` from the table; any other power has
    // the plain "477".
    case AbilitiesSealed: return state.mGetTotalPower() == 0 ? "477_2" : "477";
    default: return keyInTable(state.id());
    }
}

// Either is enough: a state on the unit, or a constraint of the battle that applies to it.
bool isAttackUpVoid(const ZynBattleData& unit)
{
    return unit.isActiveState(NoAttackBoosts) ||
           unit.battle().constraints.mCheckActiveConstraintData(kBattleConstraint::NoAttackBoosts, &unit);
}

// A second icon beside the state's own: `Clones` gives "25" through the table and "10" through
// this.
void addStateIconPlus(const StateData& state, IconKeys& keys)
{
    if (isOneOf(state.id(), {Clones, ClonesOfTheFallen, StrikingClones})) keys.insert(kReachUpIcon);
}

void addStateIcons(const ZynBattleData& unit, bool timeStands, IconKeys& keys)
{
    for (const StateData& state : unit.states.all()) {
        // Both tests come before the key is looked up, so a hidden or resting state adds neither
        // its own icon nor the extra one.
        if (!state.mShowStateIcon() || restsInTimeStop(unit, state)) continue;
        const std::string key = iconKeyOf(unit, state);
        // An empty string would otherwise become a member of the set and take a turn like a real
        // icon.
        if (key.empty()) continue;
        keys.insert(key);
        // While time stands, a clone state that doesn't rest keeps its own icon but loses the
        // extra one for reach.
        if (!timeStands) addStateIconPlus(state, keys);
    }
}

// --- Skills

constexpr kEffectType kEffectsOnItself[] = {
    kEffectType::Damage,
    kEffectType::Heal,
    kEffectType::None,
    kEffectType::DefenceBoost,
    kEffectType::DamageBlock,
    kEffectType::DamageCut,
    kEffectType::AttackBoost,
    kEffectType::DamageBoost,
    kEffectType::GaugeGainByStates,
    kEffectType::ReachBoost,
    kEffectType::FixedHeal,
    kEffectType::SmashRangeBoost,
    kEffectType::SetHp,
    kEffectType::SetHp2,
    kEffectType::GaugeGain,
    kEffectType::GiveStates,
    kEffectType::IconOnly,
    kEffectType::PiercingDamage,
    kEffectType::NeutralPiercingDamage,
    kEffectType::NeutralPiercingDamage2,
    kEffectType::Support,
    kEffectType::CommandGaugeCost,
    kEffectType::TargetDefenceChange,
    kEffectType::GaugeGainByTarget,
    kEffectType::GaugeLoss,
    kEffectType::GaugeCost,
    kEffectType::SkillPiercingDamage,
};
// These are searched for in the skills of every living unit. Which side then sees the icon is
// decided in `mGetFieldSkillStateIconName`.
constexpr kEffectType kEffectsOnTheField[] = {kEffectType::AttackBoostAgainstNight, kEffectType::ReachOfNight,
                                              kEffectType::AttackOfNight};

/// The running skills of `owner` with one of those effects, as far as their conditions hold for `unit`.
std::vector<CharacterSkillInfo*> correctingSkills(ZynBattleData& unit, const ZynBattleData& owner,
                                                  std::span<const kEffectType> effects)
{
    // The calculation is built for `unit` even when the skills are those of another owner, and
    // without the other two parties. The combo count is the current one, so the outcome can change
    // with each hit.
    const CalcDamage calc(unit.battle(), &unit, nullptr, nullptr);
    const CalcDamageOption option{.comboCount = unit.battle().comboCount()};
    std::vector<CharacterSkillInfo*> found;
    // Every active skill is tried with every effect and the matches collect in `found`. Should a
    // skill match twice, no harm is done, since the callers only put its icon name into a set.
    for (const auto& skill : owner.skills.all())
        if (skill->active)
            for (kEffectType effect : effects)
                calc.mGetCorrectSkillIconList(*skill, effect, option, found);
    return found;
}

/// False for a skill that grows with something of which there is none.
bool hasSomethingToCount(const ZynBattleData& unit, const BattleSkillData& skill)
{
    switch (skill.damageCalc) {
    case kDamageCalc::Gadgets:
    case kDamageCalc::GadgetsCapped: {
        const Units gadgets = countedGadgets(unit.battle());
        // A parameter of 0 accepts any counted gadget. Otherwise it is a category, and gadgets of
        // other categories don't help: two of them on the field still give false.
        if (skill.damageCalcParam == 0) return !gadgets.empty();
        return getMatchCategoryGadgetNum(static_cast<kCategory>(skill.damageCalcParam), gadgets) > 0;
    }
    case kDamageCalc::CountedTargets: return unit.mActionEndMoveCount != 0;
    case kDamageCalc::Fellows: return mGetFieldUnitsCongenericCount(unit) != 0;
    // A skill with any other calculation counts nothing that could be missing, so it passes.
    default: return true;
    }
}

/// What goes by the combo is not shown while the other side makes it.
void mGetSkillStateIconName(const ZynBattleData& unit, const BattleSkillData& skill, IconKeys& keys)
{
    // Both must fit: one of the two boosts, and an action type tied to hits or the combo. A heal
    // at a certain combo is not held back.
    const bool goesByCombo =
        isOneOf(skill.effectType, {kEffectType::AttackBoost, kEffectType::DamageBoost}) &&
        isOneOf(skill.actionType,
                {kActionType::HitFromCombo, kActionType::FirstHit, kActionType::HitUpToCombo,
                 kActionType::FirstHitFromBehind, kActionType::HitAtCombo});
    const kBattleSideId acting = unit.battle().action.mActingSide;
    // The default side value stands for nobody acting, and then the icon shows. It is hidden only
    // while a side other than the unit's own acts.
    if (goesByCombo && acting != kBattleSideId{} && acting != unit.getSide()) return;
    if (!skill.iconName.empty()) keys.insert(skill.iconName);
}

void addSkillIcons(ZynBattleData& unit, IconKeys& keys)
{
    for (const CharacterSkillInfo* skill : correctingSkills(unit, unit, kEffectsOnItself)) {
        const BattleSkillData& data = skill->data();
        // The two turn-start types are left out even when their conditions hold. The count is
        // checked for the unit's own skills only; field skills go without it.
        if (hasSomethingToCount(unit, data) &&
            !isOneOf(data.actionType, {kActionType::TurnStartOneOf, kActionType::TurnStartPerKill}))
            mGetSkillStateIconName(unit, data, keys);
    }
}

void mGetFieldSkillStateIconName(const ZynBattleData& unit, const BattleSkillData& skill,
                                 kBattleSideId ownerSide, IconKeys& keys)
{
    const bool isFriend = ownerSide == unit.getSide();
    const bool isOfTheNight =
        unit.states.mGetAttribute().isCharacterCategory(numberOf(kCharacterCategory::Night));
    // `AttackBoostAgainstNight` marks the owner's own side. The other two effects mark units of
    // the opposite side, and only those in the `Night` category. So one owner can put icons on
    // both sides through different skills.
    const bool reachesIt =
        skill.effectType == kEffectType::AttackBoostAgainstNight ? isFriend : !isFriend && isOfTheNight;
    if (reachesIt && !skill.iconName.empty()) keys.insert(skill.iconName);
}

void addFieldSkillIcons(ZynBattleData& unit, IconKeys& keys)
{
    // The unit is not excluded as an owner. It is on its own side, so its own
    // `AttackBoostAgainstNight` marks it too.
    for (const ZynBattleData& owner : unit.battle().field.living())
        for (const CharacterSkillInfo* skill : correctingSkills(unit, owner, kEffectsOnTheField))
            mGetFieldSkillStateIconName(unit, skill->data(), owner.getSide(), keys);
}

void addSmashMarks(const ZynBattleData& unit, IconKeys& keys)
{
    const BattleSkillData::SmashCondition situation{.comboCount = unit.battle().comboCount()};
    const SmashRange range = mGetSmashRange(unit, situation);
    const auto effect = mGetSmashEffect(unit, situation, {});
    // Without a smash effect there are no marks at all, not even for a range that is raised or
    // lowered.
    if (!effect) return;
    // Raised and lowered are tested apart, so both marks can show together.
    if (range.isRaised) keys.insert(kSmashRangeIcon);
    if (range.isLowered) keys.insert("range_down");
    if (effect->drain.add > 0) keys.insert("absorb");
    // A factor of 1 leaves the attack as it is and gives no mark; 1.2 gives "6". A smash buff from
    // a state is enough even with a factor of 1.
    if (effect->attack.mul > 1 || mIsSmashSkillStateBuff(unit)) keys.insert(kAttackUpIcon);
}

} // namespace

std::string iconKeyOf(const ZynBattleData& unit, const StateData& state)
{
    const std::string key = keyOf(unit, state);
    // Only the attack-up key is dropped. The state stays on the unit, and its icon returns once
    // boosts count again.
    return key == kAttackUpIcon && isAttackUpVoid(unit) ? "" : key;
}

bool restsInTimeStop(const ZynBattleData& unit, const StateData& state)
{
    if (!mCheckBlockSkillStateHushfallActiveBody(unit.battle())) return false;
    const bool isItsOwn = state.mGetStateFromSingleUnit(&unit);
    // This is asked before `TimeStop`, so a unit with both follows this rule: its own states run
    // on, and so do those for which `mGetStateFromWorldVorn` holds.
    if (unit.isActiveState(ResistsTimeStop)) return !isItsOwn && !state.mGetStateFromWorldVorn();
    // With `TimeStop` only the unit's own states run. For all other units it is the reverse: being
    // its own doesn't help, and only `mGetStateFromWorldVorn` keeps a state running.
    return unit.isActiveState(TimeStop) ? !isItsOwn : !state.mGetStateFromWorldVorn();
}

IconKeys stateIconKeys(ZynBattleData& unit)
{
    IconKeys keys;
    if (unit.isGadget()) return keys;
    // Petrified hides everything but indestructibility, which gives "51", or "413" with
    // `UndeadCoin`. This must come before the states are gathered.
    if (unit.isActiveState(Petrified)) {
        if (unit.isActiveState(Indestructible)) keys.insert(indestructibleKey(unit, false));
        return keys;
    }

    const bool timeStands = mCheckBlockSkillStateHushfallActiveBody(unit.battle());
    addStateIcons(unit, timeStands, keys);
    // While time stands, a unit that neither stops time nor resists keeps just the icons of states
    // that don't rest. Skills and smash add nothing.
    if (timeStands && !unit.states.hasAny({TimeStop, ResistsTimeStop})) return keys;

    addSkillIcons(unit, keys);
    addFieldSkillIcons(unit, keys);
    // Smash marks are for units of the `Own` side; the others go without them, whatever their
    // smash does.
    if (unit.mSide == kBattleSideId::Own) addSmashMarks(unit, keys);
    return keys;
}

} // namespace Zyn
