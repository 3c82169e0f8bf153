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

bool timeStands(const ZynBattleData& unit)
{
    return mCheckBlockSkillStateHushfallActiveBody(unit.battle());
}

bool hasAll(const ZynBattleData& unit, std::initializer_list<kBattleState> states)
{
    return std::ranges::all_of(states, [&](kBattleState state) { return unit.isActiveState(state); });
}

bool hasFrom(const ZynBattleData& unit, kBattleState id, const ZynBattleData* giver)
{
    const StateData* state = unit.states.mGetActiveState(id);
    return state && state->mGetStateFromSingleUnit(giver);
}

float powerOf(const ZynBattleData& unit, kBattleState state, float otherwise)
{
    return static_cast<float>(unit.states.power(state, otherwise));
}

template <class Test>
const StateData* oldestThat(const ZynBattleData& unit, const Test& holds)
{
    const auto found = std::ranges::find_if(unit.states.all(), holds);
    return found != unit.states.all().end() ? &*found : nullptr;
}

/// While time stands still, only a limit counts that the unit has set itself.
bool reachesLimit(const ZynBattleData& unit, kBattleState id, int count)
{
    const StateData* limit = unit.states.mGetActiveState(id);
    return limit && count >= (timeStands(unit) ? limit->mGetStatePowerFromSingleUnit(&unit) : limit->mGetTotalPower());
}

void takeBackStatesOfSkills(ZynBattleData& unit, int cancelMask)
{
    for (const auto& skill : unit.skills.all())
        mRemoveCharacterState(unit, *skill, cancelMask);
}

/// By how much the power of a state that grows with the field is multiplied; 1 for all others.
int growthOf(kBattleState state, Battle& battle, const ZynBattleData* attacker)
{
    switch (state) {
    case S#348:
    case S#464: return std::max(DungeonData::sharedData().getNowRoundNumber(), 1);
    case S#359:
    case S#360:
    case S#494: return battle.points.level();
    case S#362: return battle.turn.mTurnNumber;
    case S#370:
    case S#544: return mGetItemCountWithoutNotBreak(battle);
    case S#436: return mGetEnemyUnitsActionCountTotal(battle);
    case S#438: return mGetFieldUnitsSameForcesCount(battle, kBattleSideId::Enemy, 0);
    case S#476:
    case S#670: return battle.wave.repopCount;
    case S#524: return std::min(battle.comboCount(), kMostCounted);
    case S#540: return attacker && attacker->mUnitData ? attacker->mUnitData->countedKills : 0;
    default: return 1;
    }
}

} // namespace

// --- Elements and groups

kElement getElement(const ZynBattleData& unit)
{
    const ZynBattleData* actor = unit.battle().actor();
    return unit.isActiveState(S#396) && actor ? actor->mElement : unit.mElement;
}

bool setElementForce(ZynBattleData& unit, kElement element)
{
    BattleUnitData* entry = unit.mUnitData;
    if (!isElement(element) || !entry) return false;
    if (entry->firstElement == kElement::None) entry->firstElement = entry->element;
    unit.mElement = entry->element = element;
    return true;
}

bool mCheckColor(const ZynBattleData& unit, int colour)
{
    using enum kElement;
    constexpr kElement kColours[] = {Red, Blue, Green, White, Black, Gold, Silver};
    if (!unit.mUnitData || colour < 0 || colour >= std::ssize(kColours)) return false;
    const kElement shown = getElement(unit);
    return kColours[colour] == (isElement(shown) ? shown : kElement{UtilFunc::getConvertStringElement(unit.card().mainElement)});
}

kRelation getElementRelation(const ZynBattleData* attacker, const ZynBattleData* defender)
{
    if (!attacker || !defender) return kRelation::Neutral;
    const kElement defending = getElement(*defender);
    const int lent = toInteger<int>(attacker->states.power(S#209)) | toInteger<int>(attacker->states.power(S#332));
    for (int element = 1; element <= numberOf(kElement::Silver); ++element)
        if ((lent >> element & 1) && getElementRelation(kElement{element}, defending) == kRelation::Strong)
            return kRelation::Strong;
    return getElementRelation(getElement(*attacker), defending);
}

kRelation relationAgainstStates(kRelation relation, const ZynBattleData* attacker, const ZynBattleData& target,
                                std::span<const kBattleState> states)
{
    for (kBattleState id : states)
        if (const StateData* state = target.states.mGetActiveState(id)) relation = state->mCalcRelationStrong(relation, attacker);
    return relation;
}

int getMatchCategoryGadgetNum(kCategory category, const Units& gadgets)
{
    return static_cast<int>(std::ranges::count_if(gadgets, [&](const ZynBattleData* gadget) {
        return gadget->states.mGetAttribute().isGagetCategory(category);
    }));
}

float getStateParam(const ZynBattleData& unit, const BattleSkillState& entry, const DamageInfo* hit)
{
    const auto param = static_cast<float>(entry.addStateParam);
    switch (entry.addStateId) {
    case S#335:
    case S#557:
    case S#689: return hit ? -static_cast<float>(hit->damage) : param;
    case S#671: return param * static_cast<float>(unit.mGetMaxHp()) / static_cast<float>(unit.mGetAttack() != 0 ? unit.mGetAttack() : 1);
    default: return param * static_cast<float>(growthOf(entry.addStateId, unit.battle(), hit ? hit->attacker : &unit));
    }
}

// --- Moving

bool isActiveStateBind(const ZynBattleData& unit)
{
    return hasAll(unit, {S#24, S#87, S#69, S#68}) || hasAll(unit, {S#43, S#157, S#156, S#155}) ||
           hasAll(unit, {S#264, S#267, S#266, S#265});
}

bool isActiveStateNotMove(const ZynBattleData& unit)
{
    return unit.states.hasAny({S#87, S#157, S#173, S#267});
}

bool isFirm(const ZynBattleData& unit)
{
    return unit.damage.mGuardAction != 0 || unit.isActiveState(S#17) ||
           std::ranges::any_of(unit.skills.all(), [](const auto& skill) { return skill->active && skill->mIsFirm(); });
}

bool isRally(const ZynBattleData& unit, bool isStruck, bool isOtherSide, kBattleState state)
{
    if (unit.mDeathEffectPlaying || unit.isActiveState(S#381) || (isStruck && unit.isGadgetOf(G#10))) return false;
    return std::ranges::none_of(unit.skills.all(), [&](const auto& skill) {
        return skill->active && !skill->mSealCheck(timeStands(unit)) &&
               skill->mIsRallyThrough(isStruck, isOtherSide, unit.mThroughFlag, state, &unit);
    });
}

float mGetRadiusStateValue(const ZynBattleData* giver, const ZynBattleData& holder, kBattleState id, bool own, bool zeroIfNone)
{
    const StateData* state = holder.states.mGetActiveState(id);
    if (!state) return zeroIfNone ? 0 : 1;
    return own ? state->mGetStatePowerFromSingleUnit(giver) : static_cast<float>(state->mGetTotalPower());
}

float mGetStateDensityRatio(const ZynBattleData& unit)
{
    float ratio = 1;
    for (kBattleState state : {S#17, S#43, S#24, S#443, S#32, S#106, S#161})
        ratio *= powerOf(unit, state, 1);
    ratio += powerOf(unit, S#133, 0);
    return ratio * powerOf(unit, S#170, 1) * powerOf(unit, S#264, 1);
}

int mGetMaxCombo(const ZynBattleData& unit)
{
    constexpr int kUnlimited = 1000;
    const double raised = unit.mComboLimit + (unit.mComboLimit < kUnlimited ? unit.states.power(S#29) : 0);
    return toInteger<int>(unit.states.power(S#601, raised));
}

bool isCheckNonDisplayStateField(const ZynBattleData& unit)
{
    return (unit.mIsHide() && unit.motion.isAiTargetThrough()) || unit.motion.isBattleThrough();
}

// --- Skills

bool isUseSkillCondition(const ZynBattleData& unit, bool ignoresCommandSeals)
{
    return !unit.states.hasAny({S#5, S#588}) && (ignoresCommandSeals || !unit.states.hasAny({S#71, S#239}));
}

bool mIsEnableSupportSkill(const ZynBattleData& unit)
{
    return !unit.states.hasAny({S#477, S#592});
}

bool isDisableCommandStateFieldEnemy(const ZynBattleData& unit)
{
    return unit.battle().field.living().find([&](const ZynBattleData& other) {
        return hasFrom(other, S#423, &unit) || hasFrom(other, S#432, &unit);
    });
}

bool mCheckSkillGaugeUseCostZeroForceState(const ZynBattleData& unit, bool isCommand, bool exempt)
{
    const UnitStates& states = unit.states;
    if (isCommand && !exempt) {
        if (states.hasAny({S#223, S#639, S#315, S#584, S#451, S#536, S#648, S#516, S#649, S#645, S#695})) return true;
        if (states.isActiveState(S#433) && mGetFriendBattleUnitList(&unit).empty()) return true;
    }
    if (!isCommand && states.isActiveState(S#294)) return false;
    return states.hasAny({S#163, S#314});
}

int mGetReduceCommandSkillCost(const ZynBattleData& unit)
{
    int steps = toInteger<int>(unit.states.power(S#677));
    for (const auto& skill : unit.skills.all()) {
        const BattleSkillData& data = skill->data();
        if (!skill->active || (data.actionType == A#455 && !unit.mIsLeader)) continue;
        if (data.effectType == E#31) steps += data.damageCalcParam;
        if (data.effectType == E#128 && data.damageCalcParam != 0) {
            const float lost = 100 * static_cast<float>(unit.mGetMaxHp() - unit.mGetCurrentHp()) / static_cast<float>(unit.mGetMaxHp());
            steps += toInteger<int>(lost / static_cast<float>(data.damageCalcParam));
        }
    }
    return steps;
}

const StateData* mGetActiveStateInvalidCounter(const ZynBattleData& unit, bool wide)
{
    return oldestThat(unit, [&](const StateData& state) {
        return isOneOf(state.id(), {S#63, S#86, S#533}) ||
               (wide && isOneOf(state.id(), {S#166, S#206, S#231, S#250, S#345, S#399, S#553, S#573, S#623, S#659}));
    });
}

const StateData* mGetActiveStateInvalidCounterAll(const ZynBattleData& unit, bool wide, bool narrow)
{
    return oldestThat(unit, [&](const StateData& state) {
        const kBattleState id = state.id();
        return isOneOf(id, {S#148, S#574}) || (!narrow && (id == S#111 || (wide && id == S#553))) ||
               (wide && isOneOf(id, {S#159, S#206, S#231, S#344, S#393, S#399, S#573, S#623, S#659}));
    });
}

// --- Smashes

bool hasSmashInvalidState(const ZynBattleData& unit)
{
    const StateData* state = unit.states.mGetActiveState(S#468);
    if (!state || hasSmashChangeSkill(unit)) return false;
    return !unit.isActiveState(S#108) || std::ranges::any_of(state->sources, [](const StateData::Source& source) {
        return source.giver && source.giver->isActiveState(S#218);
    });
}

const StateData* getActiveSmashMoreState(const ZynBattleData& unit)
{
    return unit.states.firstOf({S#241, S#251, S#493, S#179, S#694});
}

int getActiveSmashMoreStateCount(const ZynBattleData& unit, bool own)
{
    const auto count = [&](kBattleState id) {
        const StateData* state = unit.states.mGetActiveState(id);
        if (!state) return 0;
        return toInteger<int>(own ? state->mGetStatePowerFromSingleUnit(&unit) : state->mGetTotalPower());
    };
    return unit.isActiveState(S#241) ? count(S#241) : count(S#251) + count(S#493) + count(S#179) + count(S#694);
}

int getSmashRipple(const ZynBattleData& unit)
{
    const int twice = unit.states.hasAny({S#248, S#343, S#577}) ? 2 : 0;
    const int thrice = unit.states.hasAny({S#503, S#514}) ? 3 : 0;
    return std::max(twice + thrice, 1);
}

bool checkOverCostMoreSmashLimit(const ZynBattleData& unit, int cost)
{
    return reachesLimit(unit, S#281, cost);
}

bool checkOverComboMoreSmashLimit(const ZynBattleData& unit, int combo)
{
    return reachesLimit(unit, S#377, combo);
}

// --- Damage and death

const StateData* getActiveWeakPointsShowChangeState(const ZynBattleData& unit)
{
    return unit.states.firstOf(kWeakPointStates);
}

bool mGetDisableBackAttack(const ZynBattleData& unit)
{
    const StateData* state = getActiveWeakPointsShowChangeState(unit);
    if (!state) return unit.mNoWeakPoint;
    // A weak point that a state has opened closes while another unit holds time still.
    return state->mGetTotalPower() != 0 || (timeStands(unit) && !state->mGetStateFromWorldVorn() && unit.mNoWeakPoint);
}

bool mIsDefenceIgnoreState(const ZynBattleData& unit, bool isPlainHit, bool ownOnly)
{
    const auto counts = [&](const StateData* state) { return state && (!ownOnly || state->mIsContainSourse(&unit)); };
    return counts(unit.states.mGetActiveState(S#457)) || counts(unit.states.mGetActiveState(S#571)) ||
           (isPlainHit && counts(unit.states.firstOf({S#385, S#666})));
}

bool checkDamageReversal(const ZynBattleData& unit, const ZynBattleData* target, bool onlyOpponents)
{
    const StateData* state = target ? target->states.firstOf({S#394, S#619}) : nullptr;
    if (!state || (onlyOpponents && target->getSide() == unit.getSide())) return false;
    return !timeStands(unit) || state->mGetStateFromSingleUnit(unit.battle().actor());
}

float getPoisonDamageRate(const ZynBattleData& unit)
{
    return powerOf(unit, S#684, 1);
}

float mGetReduceTargetHPDamageRate(const ZynBattleData& unit)
{
    const Constraints& constraints = unit.battle().constraints;
    if (constraints.mCheckActiveConstraintData(C#11, &unit)) return 0;
    float rate = powerOf(unit, S#354, 1);
    if (rate <= 0) return rate;
    for (const BattleConstraintData* constraint : constraints.mGetActiveConstraintData(C#10))
        if (constraints.mCheckConstraintFilterTarget(*constraint, &unit) && constraint->param > 0)
            rate *= rate / constraint->param;
    return rate;
}

bool isActiveStateDeathNotRevivalFromOthers(const ZynBattleData& unit)
{
    return unit.isActiveState(S#444) && !unit.isActiveState(S#446);
}

bool hasNotRevivalState(const ZynBattleData& unit)
{
    return unit.states.hasAny({S#165, S#167, S#444, S#459, S#682});
}

// --- Others

const StateData* getActiveCloneState(const ZynBattleData& unit)
{
    return unit.states.firstOf(kCloneStates);
}

const StateData* mGetTargetSourceState(const ZynBattleData& unit, const ZynBattleData* giver)
{
    return oldestThat(unit, [&](const StateData& state) { return state.mIsContainSourse(giver); });
}

bool mCheckConfusionIconState(const ZynBattleData& unit)
{
    const StateData* state = unit.states.firstOf({S#568, S#691});
    return state && (!timeStands(unit) || state->mGetStateFromSingleUnit(&unit));
}

bool checkDebufStateGrant(const ZynBattleData& unit)
{
    return !unit.states.hasAny({S#178, S#440, S#7, S#8, S#11, S#36, S#38, S#42, S#49, S#77, S#240, S#261, S#500, S#680, S#681});
}

void cancelStateDebufAllClear(ZynBattleData& unit)
{
    if (checkDebufStateGrant(unit)) takeBackStatesOfSkills(unit, CancelOn::kGiverRecovers);
}

void cancelStateChangeBG(ZynBattleData& unit)
{
    takeBackStatesOfSkills(unit, CancelOn::kBackgroundChanges);
}

} // namespace Zyn
