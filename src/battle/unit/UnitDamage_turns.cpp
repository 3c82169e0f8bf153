// What time does to a unit: the damage of its states, and all that wears off with a turn or an action.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/flow/Units.h"
#include "battle/play/ContactRules.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/PartyChoice.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/StateLooks.h"
#include "battle/view/UnitView.h"

#include <algorithm>

namespace Zyn {
namespace {

/// Damage that a giver's attack does through a state.
struct GiverDamage {
    ZynBattleData* giver = nullptr;
    int64_t damage = 0;
};

/// One for each source whose giver is on the field.
std::vector<GiverDamage> damageBySource(const StateData& state)
{
    std::vector<GiverDamage> hits;
    for (const StateData::Source& source : state.sources) {
        ZynBattleData* giver = source.giver;
        if (!giver || !giver->isOnField()) continue;
        hits.push_back({giver, toInteger(static_cast<double>(giver->mGetAttack()) * source.power)});
    }
    return hits;
}

/// The same, summed for the first giver and for the last other one. Those between do nothing.
std::vector<GiverDamage> damageOfTwoGivers(const StateData& state)
{
    constexpr int kMostSources = 10;
    const std::vector<GiverDamage> hits = damageBySource(state);
    std::vector<GiverDamage> sums;
    for (const GiverDamage& hit : hits) {
        if (!sums.empty() && hit.giver == sums.front().giver) continue;
        sums.resize(sums.empty() ? 1 : 2);
        sums.back() = {hit.giver};
        for (int counted = 0; const GiverDamage& own : hits)
            if (own.giver == hit.giver && counted++ < kMostSources) sums.back().damage += own.damage;
    }
    return sums;
}

void countSkillsAtTurnStart(ZynBattleData& unit)
{
    UnitSkills& skills = unit.skills;
    skills.countTurnOfCommands();
    for (const auto& skill : Skills(skills.all())) {
        const kMovementType type = skill->data().movementType;
        if (type == kMovementType::EachTurn) {
            skills.end(*skill);
            if (skill->mCheckMovementCondition()) skill->mSetMovement();
        } else if (skill->active &&
                   !isOneOf(type, {kMovementType::Always, kMovementType::AlwaysAsCommand,
                                   kMovementType::FieldCondition, kMovementType::FieldConditionOnce})) {
            skill->mDecRecastTurn();
            skill->mDecRemainTurn();
            if (skill->mCheckEnd() || isOneOf(skill->data().timeType,
                                              {TimeType::kUsesThisTurn, TimeType::kUsesThisTurnUnlessBound}))
                skills.end(*skill);
        }
    }
}

/// With what an enemy begins to count after its action. Only a quick one can be delayed.
int nextActionCount(const ZynBattleData& enemy)
{
    constexpr int kSlowestDelayed = 3, kLongest = 9;
    int delay = 0;
    for (kBattleState state : kDelayStates)
        delay = toInteger<int>(delay + enemy.states.power(state));
    if (mIsActionCountReverse(&enemy)) delay = -delay;

    const int base = enemy.skills.mGetEnemyAiData().baseActionCount;
    if (delay < 0) return std::clamp(base + delay, 1, kLongest);
    return std::min(base <= kSlowestDelayed ? base + delay : base, kLongest);
}

void prepareEnemyAction(ZynBattleData& enemy, bool hadChangedSides)
{
    UnitSkills& skills = enemy.skills;
    // After an action out of turn it goes on counting where it was.
    const bool startsAnew = skills.actionCount() <= 0;
    if (startsAnew)
        skills.mChangeActionCount(kActionCountChangeMode::SetWithoutEffect, nextActionCount(enemy));
    if (globals().sDisableEnemySkill || enemy.getSide() != kBattleSideId::Enemy) return;

    if (!hadChangedSides) skills.mDecSkillCount(EnemyAiData::ActionEnd);
    if (startsAnew && skills.mUseEnemySkillAction)
        playOnce(enemy.node(), "zyn_system_skill_startmotion_enemy_0001_anime_1.ssd", enemy.view.onCoin(11));
}

void endOwnAction(ZynBattleData& unit, bool continued)
{
    UnitStates& states = unit.states;
    UnitSkills& skills = unit.skills;
    if (!continued && unit.battle().action.mOneMoreAction)
        states.mDecState(kCountType::ExtraAction, {}, false, true);
    unit.links.countDownChaseAttacks();
    if (skills.mExtraTurnCount <= 0) skills.mMaxContinuityTurn = 1;

    const bool hadChangedSides = unit.isActiveState(kBattleState::ChangedSides);
    states.mDecState(kCountType::OwnAction);
    const bool isEnemy = unit.mSide == kBattleSideId::Enemy;
    if (isEnemy && !continued) skills.advanceAiSequence();
    if (skills.mIsActionContinuity()) return;

    unit.motion.mMoveTickRateA = 1;
    states.mDecState(kCountType::LastOwnAction);
    if (isEnemy && !globals().sDisableEnemyMove) prepareEnemyAction(unit, hadChangedSides);
    unit.mChaseTargetCount = 0;
    unit.damage.mClearContactCount();
    if (unit.mSide == kBattleSideId::Own && !hadChangedSides) unit.mAutoOperateDone = true;
    unit.view.mUpdateOperateIcon(false, false);
    unit.view.mUpdateActionIcon();
}

} // namespace

// --- What its states do to it

void UnitDamage::mExecuteStateDamage(const std::string& effectFile, int64_t damage, ZynBattleData* attacker,
                                     bool settles)
{
    playOnce(unit_.node(), effectFile, {.at = unit_.view.coin().position(), .z = 10});
    if (damage > 0 && checkDamageReversal(unit_, &unit_, false)) damage = -damage;
    dealDamage({.damage = damage, .attacker = attacker}, {}, true);
    if (settles) processDamage();
}

void UnitDamage::mSetActionEndStateDamage()
{
    // While an action's end plays something, the flow asks again and again.
    const bool hurtAlready = unit_.battle().action.did(Once::ActionEndStates);
    for (kBattleState id : unit_.states.ids()) {
        const StateData* state = unit_.states.mGetActiveState(id);
        if (!state) continue;
        switch (id) {
        case kBattleState::HurtAtActionEnd:
            if (hurtAlready) break;
            // Who has fallen already is left to the action that did it, and which may earn one more.
            for (const GiverDamage& hit : damageBySource(*state))
                mExecuteStateDamage(stateDamageFile(id), hit.damage, hit.giver, !unit_.isDead());
            break;
        case kBattleState::FallsWhenAlone:
            if (isLastOfTeam(unit_.battle())) setSelfDestroy();
            break;
        case kBattleState::FallsAtActionEnd: setSelfDestroy(); break;
        case kBattleState::PoisonAtActionEnd:
            if (hurtAlready) break;
            mExecuteStateDamage(stateDamageFile(id),
                                toInteger(static_cast<double>(unit_.mGetMaxHp()) * state->mGetTotalPower() *
                                          getPoisonDamageRate(unit_)),
                                nullptr, false);
            break;
        default: break;
        }
    }
}

void UnitDamage::mSetSlipStateDamage()
{
    for (kBattleState id : unit_.states.ids()) {
        const StateData* state = unit_.states.mGetActiveState(id);
        if (!state || state->definition().actionKind != kActionKind::BetweenTurns ||
            state->mGetTurnMax() == 0)
            continue;

        std::vector<GiverDamage> hits;
        const double share = static_cast<double>(unit_.mGetCurrentHp()) * state->mGetTotalPower() *
                             mGetReduceTargetHPDamageRate(unit_);
        switch (id) {
        case kBattleState::Wasting:
        case kBattleState::Burning:
        case kBattleState::Bleeding: hits = {{.damage = toInteger(share)}}; break;
        case kBattleState::Poison:
        case kBattleState::Poison2: hits = {{.damage = toInteger(share * getPoisonDamageRate(unit_))}}; break;
        case kBattleState::Tormented:
        case kBattleState::Tormented2: hits = damageBySource(*state); break;
        case kBattleState::Infested: hits = damageOfTwoGivers(*state); break;
        default: break;
        }
        for (const GiverDamage& hit : hits)
            mExecuteStateDamage(stateDamageFile(id), hit.damage, hit.giver, true);
    }
}

void UnitDamage::setSelfDestroy()
{
    unit_.states.mRemoveStateImmediately(kBattleState::Indestructible);
    for (kBattleState state : {kBattleState::NoRevival, kBattleState::NoLeaderRescue})
        unit_.states.mSetState(state, {.turns = 1, .giver = &unit_, .cancelMask = CancelOn::kGiverLeaves});
    hurtAndSettle(unit_.mGetCurrentHp());
    unit_.view.mRemoveSkillEffect_PieceDivide_All();
}

void UnitDamage::hurtAndSettle(int64_t damage, kBattleSPHitType type)
{
    dealDamage({.damage = damage, .spHitType = type}, {}, false);
    processDamage();
}

bool isLastOfTeam(Battle& battle)
{
    if (gGetFreePartyMemberData(listUpUnitInBattle(battle, kBattleSideId::Own), Reserve::Everybody))
        return false;
    return !battle.field.ordinary().find([](const ZynBattleData& unit) {
        return unit.getSide() == kBattleSideId::Own && !unit.isActiveState(kBattleState::FallsWhenAlone) &&
               !unit.isBeaten();
    });
}

// --- What wears off

void UnitDamage::mTurnStartProcess()
{
    countSkillsAtTurnStart(unit_);
    if (const BattleGadgetData* gadget = unit_.getGadgetData(); gadget && gadget->autoClashFlag)
        hurtAndSettle(1);

    UnitStates& states = unit_.states;
    states.mDecState(kCountType::Turn);
    // Launches count this state down, but it keeps an own unit from any.
    if (unit_.mSide == kBattleSideId::Own) states.mDecState(kCountType::OwnLaunch, kBattleState::CannotAct);
    states.countIncubationDown();
    states.removeEach({kBattleState::CommandsSealedThisTurn, kBattleState::ReachDownThisTurn,
                       kBattleState::AttackUpThisTurn, kBattleState::NoCommandThisTurn});
    mClearGuardAction();
    unit_.motion.mUpdateDensity();
    unit_.skills.resetContinuityTurn();
    unit_.skills.mDecSkillCount(EnemyAiData::TurnStart);
    states.forgetBrokenStates();
}

void UnitDamage::mActionEndProcess(bool ownAction, bool continued)
{
    unit_.motion.mSetMoveSmoke(false);
    unit_.motion.mSetMoveEffectElapsedTime(0);
    wearGadgetDown();
    for (kCountType type : {kCountType::AnyAction, kCountType::EndsWithAction, kCountType::EndsWithMove})
        unit_.states.mDecState(type);

    if (ownAction)
        endOwnAction(unit_, continued);
    else
        mClearContactCount();

    unit_.states.finishBrokenStates();
    mDamagedThisAction = mPositiveDamageThisAction = false;
}

void UnitDamage::wearGadgetDown()
{
    const BattleGadgetData* gadget = unit_.getGadgetData();
    if (!gadget) return;
    if (isOneOf(gadget->category, {kCategory::Spark, kCategory::Ember})) {
        hurtAndSettle(unit_.mGetCurrentHp(), kBattleSPHitType::GadgetBreak);
        unit_.links.mDestroyChainObject();
    } else if (gadget->autoClashFlagActionEnd || gadget->autoClashFlagActionEndContinueBattle) {
        hurtAndSettle(1);
        if (unit_.isDead()) unit_.links.mDestroyChainObject();
    }
}

void UnitDamage::mAttackEndProcess(bool ownAttack, bool countsDown)
{
    mClearDamageViewOffset();
    if (countsDown)
        unit_.skills.mDecSkillCount(ownAttack ? EnemyAiData::OwnAttack : EnemyAiData::OtherAttack);
    unit_.view.mUpdatePieceVisible();
}

} // namespace Zyn
