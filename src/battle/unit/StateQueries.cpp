/*
 * Turns the states on a unit into answers for the rest of the battle: a yes or no, a factor, a
 * count, or the state itself. Most functions look states up through `unit.states` and then weigh
 * their power or who gave them. While time stands still, several of them stop counting every
 * source and look for one particular giver, so the helper `timeStands` decides between two
 * readings of the same state. `setElementForce`, `cancelStateDebufAllClear` and
 * `cancelStateChangeBG` take a unit that they may change; the others read it as const. State
 * pointers that are handed out belong to the unit and shouldn't be kept across a change of its
 * states.
 */
#include "battle/unit/StateQueries.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/flow/Units.h"
#include "battle/modes/Constraints.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleDeckData.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>

namespace Zyn {
namespace {

// The question goes to the battle, so the answer is the same for all units in it and doesn't tell
// who stopped time. Callers that care about that look at the sources of a state as well.
bool timeStands(const ZynBattleData& unit)
{
    return mCheckBlockSkillStateHushfallActiveBody(unit.battle());
}

// True for an empty list, since `all_of` finds nothing that fails.
bool hasAll(const ZynBattleData& unit, std::initializer_list<kBattleState> states)
{
    return std::ranges::all_of(states, [&](kBattleState state) { return unit.isActiveState(state); });
}

// Asks who gave the state, not merely whether it is there: the same state from another giver
// doesn't count.
bool hasFrom(const ZynBattleData& unit, kBattleState id, const ZynBattleData* giver)
{
    const StateData* state = unit.states.mGetActiveState(id);
    return state && state->mGetStateFromSingleUnit(giver);
}

// `otherwise` should be what leaves the caller's sum alone: 1 where the power is a factor, 0 where
// it is added.
float powerOf(const ZynBattleData& unit, kBattleState state, float otherwise)
{
    return static_cast<float>(unit.states.power(state, otherwise));
}

// Goes by the order of the unit's own list, so the order in which a test names its states has no
// influence. The pointer leads into that list and holds until the list changes.
template <class Test>
const StateData* oldestThat(const ZynBattleData& unit, const Test& holds)
{
    const auto found = std::ranges::find_if(unit.states.all(), holds);
    return found != unit.states.all().end() ? &*found : nullptr;
}

/// While time stands still, only a limit counts that the unit has set itself.
bool reachesLimit(const ZynBattleData& unit, kBattleState id, int count)
{
    // Without the state there is no limit and the answer is false. The limit itself already counts
    // as reached: with a power of 5, a count of 5 gives true and 4 gives false.
    const StateData* limit = unit.states.mGetActiveState(id);
    return limit &&
           count >= (timeStands(unit) ? limit->mGetStatePowerFromSingleUnit(&unit) : limit->mGetTotalPower());
}

void takeBackStatesOfSkills(ZynBattleData& unit, int cancelMask)
{
    // Starts from the skills that gave the states, not from the states that this unit holds.
    // Skills that aren't active are asked too, so a state can still be taken back after its skill
    // has ended.
    for (const auto& skill : unit.skills.all())
        mRemoveCharacterState(unit, *skill, cancelMask);
}

/// By how much the power of a state that grows with the field is multiplied; 1 for all others.
int growthOf(kBattleState state, Battle& battle, const ZynBattleData* attacker)
{
    // The result is a factor for `getStateParam`, so 0 wipes the power out, while 1 leaves it as
    // the entry has it. A new state that grows needs a case here, or it silently keeps its plain
    // power.
    switch (state) {
    case kBattleState::AttackUpPerWave:
    // At least 1, so that a round number of 0 doesn't cancel the power.
    case kBattleState::ReachUpPerWave: return std::max(DungeonData::sharedData().getNowRoundNumber(), 1);
    case kBattleState::SmashRangeUpPerGauge:
    case kBattleState::ReachByGauge:
    case kBattleState::ReachUpPerGauge: return battle.points.level();
    case kBattleState::AttackUpPerTurn: return battle.turn.mTurnNumber;
    case kBattleState::AttackUpPerItem:
    case kBattleState::AttackUpPerItem2: return mGetItemCountWithoutNotBreak(battle);
    case kBattleState::AttackUpPerEnemyCount: return mGetEnemyUnitsActionCountTotal(battle);
    case kBattleState::AttackUpPerEnemy:
        // The side is fixed and doesn't turn with the unit that receives the state.
        return mGetFieldUnitsSameForcesCount(battle, kBattleSideId::Enemy, 0);
    case kBattleState::AttackUpPerNewcomer:
    case kBattleState::SmashRangeUpPerNewcomer: return battle.wave.repopCount;
    // The combo is capped at `kMostCounted`, so a longer one adds no more power.
    case kBattleState::AttackUpByComboAtGrant: return std::min(battle.comboCount(), kMostCounted);
    case kBattleState::ReachUpPerKill:
        // Without an attacker or its deck entry the factor is 0, which makes the whole power 0 and
        // not the plain one.
        return attacker && attacker->mUnitData ? attacker->mUnitData->countedKills : 0;
    default: return 1;
    }
}

} // namespace

// --- Elements and groups

kElement getElement(const ZynBattleData& unit)
{
    // The actor's `mElement` is read directly, not through this function, so mimicry doesn't
    // chain: an actor that mimics too lends the element of its own. Without an actor the unit
    // keeps its own element.
    const ZynBattleData* actor = unit.battle().actor();
    return unit.isActiveState(kBattleState::MimicsElement) && actor ? actor->mElement : unit.mElement;
}

bool setElementForce(ZynBattleData& unit, kElement element)
{
    BattleUnitData* entry = unit.mUnitData;
    // Both checks come before the first write, so a refusal leaves unit and entry as they were.
    if (!isElement(element) || !entry) return false;
    // Has to run before the next line overwrites `element`. It keeps the element from before the
    // first change: going from Red to Blue and then to Green leaves `firstElement` at Red.
    if (entry->firstElement == kElement::None) entry->firstElement = entry->element;
    unit.mElement = entry->element = element;
    return true;
}

bool mCheckColor(const ZynBattleData& unit, int colour)
{
    using enum kElement;
    // The position in this table is the colour's number, so the order is part of the interface: 0
    // is Red and 6 is Silver, while -1 and 7 are turned down below.
    constexpr kElement kColours[] = {Red, Blue, Green, White, Black, Gold, Silver};
    if (!unit.mUnitData || colour < 0 || colour >= std::ssize(kColours)) return false;
    // A mimicking unit is judged by the element that it shows. If that is no element, the main
    // element of its card stands in.
    const kElement shown = getElement(unit);
    return kColours[colour] ==
           (isElement(shown) ? shown : kElement{UtilFunc::getConvertStringElement(unit.card().mainElement)});
}

kRelation getElementRelation(const ZynBattleData* attacker, const ZynBattleData* defender)
{
    if (!attacker || !defender) return kRelation::Neutral;
    const kElement defending = getElement(*defender);
    // A set of bits in which bit n stands for the element with number n. The masks of all lending
    // states are joined, so it doesn't matter which state lent an element.
    int lent = 0;
    for (kBattleState state : {kBattleState::ExtraElements, kBattleState::ExtraElements2})
        for (int elements : attacker->states.namedBy(state))
            lent |= elements;
    // Lent elements can only help: the first one that is strong settles the matter, and a weak one
    // is passed over. With bits 1 and 3 set, elements 1 and 3 are tried, and if neither is strong,
    // the attacker's own element decides. Bit 0 is never looked at.
    for (int element = 1; element <= numberOf(kElement::Silver); ++element)
        if ((lent >> element & 1) && getElementRelation(kElement{element}, defending) == kRelation::Strong)
            return kRelation::Strong;
    return getElementRelation(getElement(*attacker), defending);
}

kRelation relationAgainstStates(kRelation relation, const ZynBattleData* attacker,
                                const ZynBattleData& target, std::span<const kBattleState> states)
{
    // Each state gets the relation that the one before it left, so the order of `states` can
    // matter. States that the target doesn't have change nothing.
    for (kBattleState id : states)
        if (const StateData* state = target.states.mGetActiveState(id))
            relation = state->mCalcRelationStrong(relation, attacker);
    return relation;
}

int getMatchCategoryGadgetNum(kCategory category, const Units& gadgets)
{
    // The list must hold no null, as each gadget is read without a check. An empty list gives 0.
    return static_cast<int>(std::ranges::count_if(gadgets, [&](const ZynBattleData* gadget) {
        return gadget->states.mGetAttribute().isGagetCategory(category);
    }));
}

float getStateParam(const ZynBattleData& unit, const BattleSkillState& entry, const DamageInfo* hit)
{
    // The entry's number is the plain power; the cases below replace it, scale it or hand it on.
    const auto param = static_cast<float>(entry.addStateParam);
    switch (entry.addStateId) {
    case kBattleState::DefenceLessByDamage:
    case kBattleState::DefenceLessByDamage2:
    // With a hit, the damage itself becomes the power, with its sign turned, and the entry's
    // number is ignored: 300 damage gives -300. Without a hit the entry's number stands.
    case kBattleState::AttackLessByDamage: return hit ? -static_cast<float>(hit->damage) : param;
    case kBattleState::SpeedUpByHpPerAttack:
        // The number is scaled by hit points per point of attack: 0.5 with 8000 hit points and
        // 2000 attack gives 2. An attack of 0 is taken as 1, so that nothing is divided by 0.
        return param * static_cast<float>(unit.mGetMaxHp()) /
               static_cast<float>(unit.mGetAttack() != 0 ? unit.mGetAttack() : 1);
    default:
        // Without a hit the unit itself takes the attacker's place, which matters for the power
        // that goes by kills. An entry of 0.2 that grows with a gauge level of 3 gives 0.6.
        return param *
               static_cast<float>(growthOf(entry.addStateId, unit.battle(), hit ? hit->attacker : &unit));
    }
}

// --- Moving

bool isActiveStateBind(const ZynBattleData& unit)
{
    // The four bonds must come from the same set. Three of the first and the missing one from the
    // second don't make a bind.
    return hasAll(unit, {kBattleState::BoundHeavy, kBattleState::BoundInPlace, kBattleState::BoundCountHeld,
                         kBattleState::BoundNoKnockBack}) ||
           hasAll(unit, {kBattleState::BoundHeavy2, kBattleState::BoundInPlace2,
                         kBattleState::BoundCountHeld2, kBattleState::BoundNoKnockBack2}) ||
           hasAll(unit, {kBattleState::BoundHeavy3, kBattleState::BoundInPlace3,
                         kBattleState::BoundCountHeld3, kBattleState::BoundNoKnockBack3});
}

bool isActiveStateNotMove(const ZynBattleData& unit)
{
    // One of these is enough, whereas `isActiveStateBind` wants a full set; a unit can therefore
    // be unable to move without being bound.
    return unit.states.hasAny({kBattleState::BoundInPlace, kBattleState::BoundInPlace2,
                               kBattleState::PhasedInPlace, kBattleState::BoundInPlace3});
}

bool isFirm(const ZynBattleData& unit)
{
    return unit.damage.mGuardAction != 0 || unit.isActiveState(kBattleState::Anchored) ||
           std::ranges::any_of(unit.skills.all(),
                               [](const auto& skill) { return skill->active && skill->mIsFirm(); });
}

bool isRally(const ZynBattleData& unit, bool acts, bool isOtherSide, kBattleState state)
{
    // These cases pass through whatever the skills say. A deflector does so just when `acts` is
    // set; otherwise its skills are asked like those of other units.
    if (unit.mDeathEffectPlaying || unit.isActiveState(kBattleState::Vanished) ||
        (acts && unit.isGadgetOf(kCategory::Deflector)))
        return false;
    // A single active skill that lets the units through is enough to prevent the bounce. One whose
    // seal check answers true has no say, and that check needs to know whether time stands still.
    return std::ranges::none_of(unit.skills.all(), [&](const auto& skill) {
        return skill->active && !skill->mSealCheck(timeStands(unit)) &&
               skill->mIsRallyThrough(acts, isOtherSide, unit.mThroughFlag, state, &unit);
    });
}

float mGetRadiusStateValue(const ZynBattleData* giver, const ZynBattleData& holder, kBattleState id, bool own,
                           bool zeroIfNone)
{
    const StateData* state = holder.states.mGetActiveState(id);
    // The caller picks what a missing state means: 0 suits a value that is added, 1 one that is
    // multiplied. `giver` is read only with `own`.
    if (!state) return zeroIfNone ? 0 : 1;
    return own ? state->mGetStatePowerFromSingleUnit(giver) : static_cast<float>(state->mGetTotalPower());
}

float mGetStateDensityRatio(const ZynBattleData& unit)
{
    // The order of the steps counts. Seven states multiply first, then the added weight comes on
    // top, and the last two factors scale that sum as well: Heavy at 2, 0.5 added and PhasedHeavy
    // at 3 give (2 + 0.5) * 3 = 7.5.
    float ratio = 1;
    for (kBattleState state :
         {kBattleState::Anchored, kBattleState::BoundHeavy2, kBattleState::BoundHeavy, kBattleState::Heavy2,
          kBattleState::Heavy, kBattleState::TimeStopWeight, kBattleState::Light})
        ratio *= powerOf(unit, state, 1);
    ratio += powerOf(unit, kBattleState::WeightAdded, 0);
    return ratio * powerOf(unit, kBattleState::PhasedHeavy, 1) * powerOf(unit, kBattleState::BoundHeavy3, 1);
}

int mGetMaxCombo(const ZynBattleData& unit)
{
    constexpr int kUnlimited = 1000;
    // A limit of `kUnlimited` or more isn't raised any further.
    const double raised = unit.mComboLimit +
                          (unit.mComboLimit < kUnlimited ? unit.states.power(kBattleState::ComboLimitUp) : 0);
    // The raised limit is merely the fallback here, so a fixed limit wins over it: 4 raised by 2
    // gives 6, but with a fixed limit of 3 the result is 3.
    return toInteger<int>(unit.states.power(kBattleState::ComboLimitFixed, raised));
}

bool isCheckNonDisplayStateField(const ZynBattleData& unit)
{
    // Being hidden isn't enough by itself; the motion must also let the AI's aim through. Passing
    // through battle is enough alone.
    return (unit.mIsHide() && unit.motion.isAiTargetThrough()) || unit.motion.isBattleThrough();
}

// --- Skills

bool isUseSkillCondition(const ZynBattleData& unit, bool ignoresCommandSeals)
{
    // The first two states stop skills in either case; the flag lifts just the two command seals.
    return !unit.states.hasAny({kBattleState::SkillsSealed, kBattleState::AllSkillsSealed}) &&
           (ignoresCommandSeals ||
            !unit.states.hasAny({kBattleState::CommandsSealed, kBattleState::CommandsSealedThisTurn}));
}

bool mIsEnableSupportSkill(const ZynBattleData& unit)
{
    return !unit.states.hasAny({kBattleState::AbilitiesSealed, kBattleState::AbilitiesSealed2});
}

bool isDisableCommandStateFieldEnemy(const ZynBattleData& unit)
{
    // The search runs the other way round: the state sits on another unit and names this one as
    // its giver. It is sought among the living, so the command is free again once no such unit is
    // left there.
    return unit.battle().field.living().find([&](const ZynBattleData& other) {
        return hasFrom(other, kBattleState::SealsGiverCommand, &unit) ||
               hasFrom(other, kBattleState::SealsGiverCommand2, &unit);
    });
}

bool mCheckSkillGaugeUseCostZeroForceState(const ZynBattleData& unit, bool isCommand, bool exempt)
{
    const UnitStates& states = unit.states;
    // An exempt command skips the states that are meant for commands, but can still be free
    // through the general ones at the end.
    if (isCommand && !exempt) {
        if (states.hasAny({kBattleState::FreeCommand, kBattleState::FreeCommand2,
                           kBattleState::FreeCommandOnce, kBattleState::FreeCommandsOneByOne,
                           kBattleState::FreeCommandsForCharm, kBattleState::FreeCommandsForSpentCharm,
                           kBattleState::FreeCommandsForCost, kBattleState::FreeCommandsStacking,
                           kBattleState::CommandTakesWholeGauge, kBattleState::FreeCommand3,
                           kBattleState::FreeCommandsForChips}))
            return true;
        // Needs the state as well as an empty list of friends, and is asked after the states that
        // free a command without any condition.
        if (states.isActiveState(kBattleState::FreeCommandWhenAlone) &&
            mGetFriendBattleUnitList(&unit).empty())
            return true;
    }
    // Has to come before the last check: it makes abilities cost points even when a general state
    // would free them. Commands aren't touched by it.
    if (!isCommand && states.isActiveState(kBattleState::PaysForAbilities)) return false;
    return states.hasAny({kBattleState::FreeSkills, kBattleState::FreeSkills2});
}

int mGetReduceCommandSkillCost(const ZynBattleData& unit)
{
    // The state's power and the shares of all fitting skills add up; none of them replaces
    // another.
    int steps = toInteger<int>(unit.states.power(kBattleState::CommandCheaper));
    for (const auto& skill : unit.skills.all()) {
        const BattleSkillData& data = skill->data();
        // A skill of the leader kind counts only on the leader. Passing this check adds nothing
        // yet, as the effect type below must fit too.
        if (!skill->active || (data.actionType == kActionType::CheaperCommandAsLeader && !unit.mIsLeader))
            continue;
        // The same field has two meanings: here it is the number of steps, in the next case the
        // percentage of lost hit points that buys one step.
        if (data.effectType == kEffectType::CheaperCommand) steps += data.damageCalcParam;
        if (data.effectType == kEffectType::CheaperCommandByLostHp && data.damageCalcParam != 0) {
            // The loss in percent of the maximum. With 400 of 1000 hit points left it is 60, and a
            // parameter of 20 makes that 3 steps. A parameter of 0 was ruled out above because it
            // is the divisor.
            const float lost = 100 * static_cast<float>(unit.mGetMaxHp() - unit.mGetCurrentHp()) /
                               static_cast<float>(unit.mGetMaxHp());
            steps += toInteger<int>(lost / static_cast<float>(data.damageCalcParam));
        }
    }
    return steps;
}

const StateData* mGetActiveStateInvalidCounter(const ZynBattleData& unit, bool wide)
{
    // `wide` adds states to the three basic ones and takes none away. NeverCountered isn't among
    // them, so null here doesn't rule out a find by `mGetActiveStateInvalidCounterAll`.
    return oldestThat(unit, [&](const StateData& state) {
        return isOneOf(state.id(), {kBattleState::NotCountered, kBattleState::NotCountered2,
                                    kBattleState::NotCountered3}) ||
               (wide && isOneOf(state.id(),
                                {kBattleState::NotCounteredWide, kBattleState::NeverCounteredWide2,
                                 kBattleState::NeverCounteredWide3, kBattleState::NotCounteredWide2,
                                 kBattleState::ChaseNotCountered, kBattleState::NeverCounteredWide5,
                                 kBattleState::TimeStopNotCounteredWide, kBattleState::NeverCounteredWide6,
                                 kBattleState::NeverCounteredWide7, kBattleState::NeverCounteredWide8}));
    });
}

const StateData* mGetActiveStateInvalidCounterAll(const ZynBattleData& unit, bool wide, bool narrow)
{
    return oldestThat(unit, [&](const StateData& state) {
        // The two flags work separately. `narrow` drops both time stop states, even when `wide` is
        // set, but leaves the others of the wide list in. TimeStopNotCounteredWide therefore needs
        // `wide` without `narrow`.
        const kBattleState id = state.id();
        return isOneOf(id, {kBattleState::NeverCountered, kBattleState::NeverCountered2}) ||
               (!narrow && (id == kBattleState::TimeStopNotCountered ||
                            (wide && id == kBattleState::TimeStopNotCounteredWide))) ||
               (wide && isOneOf(id, {kBattleState::NeverCounteredWide, kBattleState::NeverCounteredWide2,
                                     kBattleState::NeverCounteredWide3, kBattleState::ChaseNeverCountered,
                                     kBattleState::NeverCounteredWide4, kBattleState::NeverCounteredWide5,
                                     kBattleState::NeverCounteredWide6, kBattleState::NeverCounteredWide7,
                                     kBattleState::NeverCounteredWide8}));
    });
}

// --- Smashes

bool hasSmashInvalidState(const ZynBattleData& unit)
{
    const StateData* state = unit.states.mGetActiveState(kBattleState::SmashVoid);
    // A skill that changes the smash overrides the void.
    if (!state || hasSmashChangeSkill(unit)) return false;
    // TimeStop is looked for on this unit; it isn't the question that `timeStands` asks. Under it
    // the void holds only if at least one of its givers resists the time stop.
    return !unit.isActiveState(kBattleState::TimeStop) ||
           std::ranges::any_of(state->sources, [](const StateData::Source& source) {
               // The giver is null once it has died, so it has to be checked before it is asked.
               return source.giver && source.giver->isActiveState(kBattleState::ResistsTimeStop);
           });
}

const StateData* getActiveSmashMoreState(const ZynBattleData& unit)
{
    return unit.states.firstOf({kBattleState::MoreSmashes, kBattleState::MoreSmashes2,
                                kBattleState::MoreSmashes3, kBattleState::MoreSmashes4,
                                kBattleState::MoreSmashes5});
}

int getActiveSmashMoreStateCount(const ZynBattleData& unit, bool own)
{
    // A missing state counts as 0. Each power becomes an integer by itself, so fractions of
    // several states don't join into one more smash.
    const auto count = [&](kBattleState id) {
        const StateData* state = unit.states.mGetActiveState(id);
        if (!state) return 0;
        return toInteger<int>(own ? state->mGetStatePowerFromSingleUnit(&unit) : state->mGetTotalPower());
    };
    // MoreSmashes shuts the others out, even when they would give more: 2 from it and 3 from
    // MoreSmashes2 make 2. Without it the other four are added up.
    return unit.isActiveState(kBattleState::MoreSmashes)
               ? count(kBattleState::MoreSmashes)
               : count(kBattleState::MoreSmashes2) + count(kBattleState::MoreSmashes3) +
                     count(kBattleState::MoreSmashes4) + count(kBattleState::MoreSmashes5);
}

int getSmashRipple(const ZynBattleData& unit)
{
    // Several double states still count once, and so do several triple ones, but the two kinds add
    // up: double gives 2, triple 3, both together 5. With neither, the result is 1.
    const int twice = unit.states.hasAny({kBattleState::DoubleSmash, kBattleState::ChaseDoubleSmash,
                                          kBattleState::DoubleSmash2})
                          ? 2
                          : 0;
    const int thrice = unit.states.hasAny({kBattleState::TripleSmash, kBattleState::TripleSmash2}) ? 3 : 0;
    return std::max(twice + thrice, 1);
}

bool checkOverCostMoreSmashLimit(const ZynBattleData& unit, int cost)
{
    return reachesLimit(unit, kBattleState::GaugeSmashLimit, cost);
}

bool checkOverComboMoreSmashLimit(const ZynBattleData& unit, int combo)
{
    return reachesLimit(unit, kBattleState::ComboSmashLimit, combo);
}

// --- Damage and death

const StateData* getActiveWeakPointsShowChangeState(const ZynBattleData& unit)
{
    return unit.states.firstOf(kWeakPointStates);
}

bool mGetDisableBackAttack(const ZynBattleData& unit)
{
    // Without such a state the unit's own flag decides. With one, a total power other than 0 means
    // no weak point, and 0 means an open one.
    const StateData* state = getActiveWeakPointsShowChangeState(unit);
    if (!state) return unit.mNoWeakPoint;
    // A weak point that a state has opened closes while another unit holds time still.
    return state->mGetTotalPower() != 0 ||
           (timeStands(unit) && !state->mGetStateFromWorldVorn() && unit.mNoWeakPoint);
}

bool mIsDefenceIgnoreState(const ZynBattleData& unit, bool isPlainHit, bool ownOnly)
{
    // With `ownOnly` the unit must be among the givers; that others gave the state too does no
    // harm.
    const auto counts = [&](const StateData* state) {
        return state && (!ownOnly || state->mIsContainSourse(&unit));
    };
    return counts(unit.states.mGetActiveState(kBattleState::PiercesAll)) ||
           counts(unit.states.mGetActiveState(kBattleState::PiercesAll2)) ||
           (isPlainHit &&
            counts(unit.states.firstOf({kBattleState::PlainHitsPierce, kBattleState::PlainHitsPierce2})));
}

bool checkDamageReversal(const ZynBattleData& unit, const ZynBattleData* target, bool onlyOpponents)
{
    // A null target ends up as a null state, which the next line turns down before it reads the
    // target's side.
    const StateData* state =
        target ? target->states.firstOf({kBattleState::DamageHeals, kBattleState::DamageHeals2}) : nullptr;
    if (!state || (onlyOpponents && target->getSide() == unit.getSide())) return false;
    // While time stands still, the actor must have given the state. That can be another unit than
    // the one that deals the damage, and without an actor the answer is false.
    return !timeStands(unit) || state->mGetStateFromSingleUnit(unit.battle().actor());
}

float getPoisonDamageRate(const ZynBattleData& unit)
{
    return powerOf(unit, kBattleState::PoisonDamageTaken, 1);
}

float mGetReduceTargetHPDamageRate(const ZynBattleData& unit)
{
    const Constraints& constraints = unit.battle().constraints;
    // This constraint comes first and beats any state on the unit.
    if (constraints.mCheckActiveConstraintData(kBattleConstraint::NoHpShareDamage, &unit)) return 0;
    float rate = powerOf(unit, kBattleState::HpShareDamageTaken, 1);
    // A rate of 0 or less is final, and the dividing constraints aren't asked.
    if (rate <= 0) return rate;
    for (const BattleConstraintData* constraint :
         constraints.mGetActiveConstraintData(kBattleConstraint::HpShareDamageDivided))
        if (constraints.mCheckConstraintFilterTarget(*constraint, &unit) && constraint->param > 0)
            rate *= rate / constraint->param;
    return rate;
}

bool isActiveStateDeathNotRevivalFromOthers(const ZynBattleData& unit)
{
    // The permission lifts this one ban and no other.
    return unit.isActiveState(kBattleState::NoRevivalByOthers) &&
           !unit.isActiveState(kBattleState::RevivalByOthersAllowed);
}

bool hasNotRevivalState(const ZynBattleData& unit)
{
    // The permission from others isn't looked at here. A unit with both NoRevivalByOthers and
    // RevivalByOthersAllowed gets true here, but false from
    // `isActiveStateDeathNotRevivalFromOthers`.
    return unit.states.hasAny({kBattleState::NoRevival, kBattleState::RevivesFirst,
                               kBattleState::NoRevivalByOthers, kBattleState::NoRevival2,
                               kBattleState::RevivesLast});
}

// --- Others

const StateData* getActiveCloneState(const ZynBattleData& unit)
{
    return unit.states.firstOf(kCloneStates);
}

const StateData* mGetTargetSourceState(const ZynBattleData& unit, const ZynBattleData* giver)
{
    // Null is a real question here: it finds the first state with a source that has no giver,
    // which includes one whose giver has died.
    return oldestThat(unit, [&](const StateData& state) { return state.mIsContainSourse(giver); });
}

bool mCheckConfusionIconState(const ZynBattleData& unit)
{
    const StateData* state = unit.states.firstOf({kBattleState::Confused, kBattleState::Confused2});
    // While time stands still, the icon stays only for a confusion that the unit gave itself.
    return state && (!timeStands(unit) || state->mGetStateFromSingleUnit(&unit));
}

bool checkDebufStateGrant(const ZynBattleData& unit)
{
    // Presence alone counts, not the power. A new state that lowers attack has to be listed here,
    // or `cancelStateDebufAllClear` acts while that state is still on the unit.
    return !unit.states.hasAny({kBattleState::ReachDown5, kBattleState::ReachDown8, kBattleState::AttackDown,
                                kBattleState::AttackDown2, kBattleState::ReachDown, kBattleState::ReachDown2,
                                kBattleState::AttackDown3, kBattleState::ReachDown3, kBattleState::AttackLess,
                                kBattleState::ReachDown4, kBattleState::ReachDownThisTurn,
                                kBattleState::ShellReachDown, kBattleState::ReachDownPerPullStep,
                                kBattleState::AttackDown4, kBattleState::ReachDown9});
}

void cancelStateDebufAllClear(ZynBattleData& unit)
{
    // Call it after the lowering state has left the unit; before that the check fails and nothing
    // is taken back. If several lower its attack, the last one to go sets this off.
    if (checkDebufStateGrant(unit)) takeBackStatesOfSkills(unit, CancelOn::kGiverRecovers);
}

void cancelStateChangeBG(ZynBattleData& unit)
{
    // Unlike the function above, this one checks nothing, so the caller has to know that the
    // background has changed.
    takeBackStatesOfSkills(unit, CancelOn::kBackgroundChanges);
}

} // namespace Zyn
