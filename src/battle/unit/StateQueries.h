#pragma once

#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"

struct DamageInfo;

/// What a unit's states mean: for its element, its skills, its moves and its smashes. What gives a state
/// gives null when there is none.
namespace Zyn {

// --- Elements and groups

/// The element that it shows: its own, or that of the actor whom it mimics.
kElement getElement(const ZynBattleData& unit);
/// For good. False, and no change, for what is no element and for a unit without a deck entry.
bool setElementForce(ZynBattleData& unit, kElement element);
/// Colours count from 0: red, blue, green, white, black, gold, silver.
bool mCheckColor(const ZynBattleData& unit, int colour);
using ::getElementRelation;
/// Also counts the elements that states lend to the attacker.
kRelation getElementRelation(const ZynBattleData* attacker, const ZynBattleData* defender);
/// The relation once the target's states have had their say.
kRelation relationAgainstStates(kRelation relation, const ZynBattleData* attacker,
                                const ZynBattleData& target,
                                std::span<const kBattleState> states = kOpenToElementsStates);
int getMatchCategoryGadgetNum(kCategory category, const Units& gadgets);

/// The power with which a skill's entry comes onto `unit`; some grow with the hit or with the field.
float getStateParam(const ZynBattleData& unit, const BattleSkillState& entry,
                    const DamageInfo* hit = nullptr);

// --- Moving

/// Whether it has one whole set of bonds.
bool isActiveStateBind(const ZynBattleData& unit);
bool isActiveStateNotMove(const ZynBattleData& unit);
/// Whether it stands fast when it's hit.
bool isFirm(const ZynBattleData& unit);
/// Whether it bounces off another unit, and doesn't pass through. `state`: one that it has given to the
/// other.
bool isRally(const ZynBattleData& unit, bool acts, bool isOtherSide, kBattleState state = {});
/// The power of the holder's state, with `own` only what `giver` gave; without the state 0 or 1.
float mGetRadiusStateValue(const ZynBattleData* giver, const ZynBattleData& holder, kBattleState state,
                           bool own, bool zeroIfNone);
float mGetStateDensityRatio(const ZynBattleData& unit);
int mGetMaxCombo(const ZynBattleData& unit);
/// Whether it is as good as not on the field.
bool isCheckNonDisplayStateField(const ZynBattleData& unit);

// --- Skills

/// `ignoresCommandSeals`: only the states count that stop all of its skills.
bool isUseSkillCondition(const ZynBattleData& unit, bool ignoresCommandSeals);
bool mIsEnableSupportSkill(const ZynBattleData& unit);
/// Whether a unit that it has marked keeps it from using its command.
bool isDisableCommandStateFieldEnemy(const ZynBattleData& unit);
/// Whether a skill costs it no points.
bool mCheckSkillGaugeUseCostZeroForceState(const ZynBattleData& unit, bool isCommand, bool exempt);
/// In steps of the gauge.
int mGetReduceCommandSkillCost(const ZynBattleData& unit);
/// The state that keeps its hits from being countered; `wide` also takes those that do more than that.
const StateData* mGetActiveStateInvalidCounter(const ZynBattleData& unit, bool wide);
/// The same for every kind of counter.
const StateData* mGetActiveStateInvalidCounterAll(const ZynBattleData& unit, bool wide, bool narrow);

// --- Smashes

bool hasSmashInvalidState(const ZynBattleData& unit);
const StateData* getActiveSmashMoreState(const ZynBattleData& unit);
/// `own`: only what it gave itself.
int getActiveSmashMoreStateCount(const ZynBattleData& unit, bool own);
/// How many rings a smash has.
int getSmashRipple(const ZynBattleData& unit);
bool checkOverCostMoreSmashLimit(const ZynBattleData& unit, int cost);
bool checkOverComboMoreSmashLimit(const ZynBattleData& unit, int combo);

// --- Damage and death

const StateData* getActiveWeakPointsShowChangeState(const ZynBattleData& unit);
/// Whether it has no weak point just now.
bool mGetDisableBackAttack(const ZynBattleData& unit);
/// `isPlainHit`: no skill strikes. `ownOnly`: only states count that it gave itself.
bool mIsDefenceIgnoreState(const ZynBattleData& unit, bool isPlainHit, bool ownOnly);
/// Whether damage from `unit` heals `target`.
bool checkDamageReversal(const ZynBattleData& unit, const ZynBattleData* target, bool onlyOpponents);
float getPoisonDamageRate(const ZynBattleData& unit);
/// The share that it takes of slip damage that goes by its hit points.
float mGetReduceTargetHPDamageRate(const ZynBattleData& unit);
bool isActiveStateDeathNotRevivalFromOthers(const ZynBattleData& unit);
bool hasNotRevivalState(const ZynBattleData& unit);

// --- Others

const StateData* getActiveCloneState(const ZynBattleData& unit);
/// The first state that it has from `giver`.
const StateData* mGetTargetSourceState(const ZynBattleData& unit, const ZynBattleData* giver);
bool mCheckConfusionIconState(const ZynBattleData& unit);
/// True while nothing lowers its attack.
bool checkDebufStateGrant(const ZynBattleData& unit);
/// If so, everybody loses the states that its skills gave for as long as something did.
void cancelStateDebufAllClear(ZynBattleData& unit);
/// Everybody loses the states that its skills gave for as long as the background is changed.
void cancelStateChangeBG(ZynBattleData& unit);

} // namespace Zyn
