// A tap while a unit flies: its command skill if that stands by, else its smash.

#include "battle/input/Aim.h"

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/flow/Lessons.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/play/Smash.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/Interrupt.h"
#include "battle/triggers/MoveTap.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

using namespace engine;

namespace Zyn {
namespace {

constexpr float kSmashWaitSeconds = 1 / 3.0f;

constexpr kActionType kMoveTapSkills[] = {kActionType::TapCommand,
                                          kActionType::TapCommandChooseUnit,
                                          kActionType::TapCommandChoosePlace,
                                          kActionType::TapCommandNoCombo,
                                          kActionType::TapCommandChooseUnitNoCombo,
                                          kActionType::TapCommandFree,
                                          kActionType::TapCommandChooseUnitFree,
                                          kActionType::TapCommandHpAtMost,
                                          kActionType::TapCommandWhenReadyFree,
                                          kActionType::TapCommandInLastWave};

/// The skill that a tap would fire: of one with a choice, the chosen one.
CharacterSkillInfo* skillForTap(const ZynBattleData& unit)
{
    CharacterSkillInfo* skill = unit.skills.mGetUseSkill(false);
    if (!skill || !skill->active) return nullptr;
    return skill->data().movementType == kMovementType::CommandChoice
               ? UnitSkills::mGetLinkButtonSkill(*skill)
               : skill;
}

bool hasUsesLeft(const Battle& battle, const CharacterSkillInfo& skill)
{
    using namespace TimeType;
    switch (skill.data().timeType) {
    case kPlayerActions:
    case kOnceWithinPlayerActions:
    case kAnyActions: return skill.checkSkillTimeCount();
    case kTurnsWithUses:
    case kUses:
    case kUsesThisTurn:
    case kUsesDespiteGadgets:
    case kUsesWithinTurns:
    case kUsesThisTurnUnlessBound: {
        const bool playsNow = battle.queue.phase.mGetSkillData() == &skill;
        return battle.queue.mGetAttackStackNum(skill) + playsNow < skill.useCounter;
    }
    default: return true;
    }
}

void spendTapOnSkill(MoveMoment& move)
{
    move.tapUsed = move.commandSkillUsed = true;
}

/// True when that was all that the tap does.
bool tapsCommandSkill(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    if (unit.area.mGetActiveAreaState(kAreaState::NoCommand)) return true;
    if (mCheckCommandSkillInterrupt(battle)) {
        spendTapOnSkill(battle.move);
        return true;
    }

    if (mSkillAction_MoveTap(unit, *skillForTap(unit))) {
        if (Node* button = battle.stage.hudLayer().child(Stage::kTapButtonTag)) button->setVisible(false);
        spendTapOnSkill(battle.move);
        if (lessonAsksForSkill(battle)) battle.tutorial.mCleanupTutorialMessage();
        return true;
    }
    if (globals().mSkillMissFlag) showSkillMiss(unit);
    return false;
}

/// True when the tap doesn't go on to ask for a smash.
bool tapsSkills(ZynBattleData& unit, Point touch)
{
    Battle& battle = unit.battle();
    const MoveMoment& move = battle.move;
    if (move.automatic || lessonForbidsSkill(battle)) return true;

    if (globals().mSkillMissFlag && (move.tapUsed || move.moreSmashes > 0)) {
        if (mSkillAction_MoveTapLinkSkill(unit, touch)) return true;
        mSkillAction_MoveTapLinkSkill_NotCommandSkill(unit);
        if (move.tapUsed) return true;
    }
    return mIsActiveSkillAction_MoveTap(unit) ? tapsCommandSkill(unit)
                                              : mSkillAction_MoveTapLinkSkill(unit, touch);
}

// --- The smash

bool smashIsSealed(const ZynBattleData& unit)
{
    // What takes the smash's place is sealed only by the unit itself, or by one who holds time still.
    const bool isChanged = hasSmashChangeSkill(unit);
    const auto seal = [&](kBattleState id) {
        const StateData* state = unit.states.mGetActiveState(id);
        const bool counts =
            state && (!isChanged || state->mGetStateFromWorldVorn() || state->mGetStateFromSingleUnit(&unit));
        return counts ? state : nullptr;
    };
    if (!isChanged && unit.area.mGetActiveAreaState(kAreaState::NoSmash)) return true;
    if (seal(kBattleState::TimeStopNoSmash) || seal(kBattleState::NoSmash)) return true;
    const StateData* limit = seal(kBattleState::SmashBeforeTaps);
    return limit && unit.battle().move.taps >= limit->mGetTurnMax();
}

bool maySmash(const ZynBattleData& unit)
{
    const Battle& battle = unit.battle();
    if (mGetuseSmashSkill(unit) || battle.move.tapUsed || unit.getSide() != kBattleSideId::Own) return false;
    return !lessonForbidsSmash(battle) && !smashIsSealed(unit);
}

bool comboBuysSmash(const ZynBattleData& unit)
{
    const Battle& battle = unit.battle();
    const StateData* state = unit.states.mGetActiveState(kBattleState::MoreSmashesForCombo);
    if (!state || hasSmashChangeSkill(unit)) return false;
    const double price = mCheckBlockSkillStateHushfallActiveBody(battle)
                             ? state->mGetStatePowerFromSingleUnit(battle.actor())
                             : state->mGetTotalPower();
    return battle.comboCount() >= toInteger<int>(price) &&
           !checkOverComboMoreSmashLimit(unit, battle.move.comboSmashes);
}

bool hasSmashLeft(const ZynBattleData& unit)
{
    const MoveMoment& move = unit.battle().move;
    if (!hasSmashChangeSkill(unit))
        return getActiveSmashMoreStateCount(unit, mCheckBlockSkillStateHushfall(&unit)) > move.moreSmashes;
    if (!hasSmashChangeSkillWithParam(unit, SmashChange::kAtEveryTap) &&
        !hasSmashChangeSkillWithParam(unit, SmashChange::kByPull))
        return isSmashChangeSkillUseCountRemain(unit, move.moreSmashes);
    return !hasSmashChangeAndAfterMoveTapSkill(unit) ||
           isSmashChangeSkillRemain(unit, move.moreSmashes, move.taps - 1);
}

void paySmashWithPoints(ZynBattleData& unit)
{
    const bool isFree = mCheckSkillGaugeUseCostZeroForceState(unit, false, false);
    const int cost =
        toInteger<int>(unit.states.power(kBattleState::MoreSmashesForGauge) * SkillPoints::kStep);
    unit.battle().points.mUseSkillPoint(isFree ? 0 : cost, false);
}

void smash(ZynBattleData& unit, Point touch)
{
    Battle& battle = unit.battle();
    MoveMoment& move = battle.move;
    mSetSmash(unit, true, true);
    if (!move.tapUsed) return;

    const bool isChanged = hasSmashChangeSkill(unit);
    move.comboSmashArmed = comboBuysSmash(unit);
    if (move.comboSmashArmed || hasSmashLeft(unit)) {
        if (hasSmashInvalidState(unit)) mConsumeSmash(unit);
    } else if (isChanged || !unit.isActiveState(kBattleState::MoreSmashesForGauge)) {
        mStopSmash(unit);
    } else if (move.smashCostDue) {
        paySmashWithPoints(unit);
    }

    battle.queue.waitSeconds = kSmashWaitSeconds;
    if (isChanged ? hasSmashChangeSkillWithParam(unit, SmashChange::kBySlide)
                  : mCheckExtraOperateSlideSkill_Smash(unit, false))
        mSetExtraOperateSkillStart(unit, touch);
}

} // namespace

void Aim::tapDuringMove(Point touch)
{
    ZynBattleData* unit = battle_.actor();
    if (globals().sDisableTapBomb || !unit || unit->isDead()) return;

    if (unit->getSide() == kBattleSideId::Own) {
        if (battle_.action.mTrailPoints.empty()) return; // until it sets off, a tap only skips a cut-in
        if (!tapsSkills(*unit, touch) && maySmash(*unit)) smash(*unit, touch);
    } else if (battle_.move.enemyMoving && !battle_.queue.phase.mIsActive() &&
               !battle_.queue.areaPhase.mIsRunning()) {
        mSetEnemyMoveTapSkill(battle_);
    }
}

bool mIsActiveSkillAction_MoveTap(const ZynBattleData& unit)
{
    const CharacterSkillInfo* skill = skillForTap(unit);
    return !unit.isDead() && skill && isOneOf(skill->data().actionType, kMoveTapSkills) &&
           hasUsesLeft(unit.battle(), *skill);
}

void showSkillMiss(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    const int spin = unit.view.runActionRotSkillCoin();
    playOnce(battle.stage.mainLayer(), "zyn_system_skill_miss_anime_1.ssd",
             {.at = unit.position(), .z = 18, .delay = spin});
    battle.move.skillMissShown = true;
    spendTapOnSkill(battle.move);
}

} // namespace Zyn
