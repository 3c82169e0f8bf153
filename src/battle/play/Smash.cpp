// When a unit smashes, and whether it may again. What one blast does is in SmashBlast.cpp.

#include "battle/play/Smash.h"

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/input/Aim.h"
#include "battle/play/Combo.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/play/SmashBlast.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/view/Hud.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

namespace Zyn {
namespace {

// --- Queueing

/// Gives how many blasts it will be.
int queueSmash(ZynBattleData& unit)
{
    CharacterSkillInfo* smash = mGetSmashSkill(unit);
    if (!smash || hasSmashInvalidState(unit)) return 0;
    const int clones = getActiveCloneState(unit) ? unit.mUnitCloneNumber : 0;
    const int blasts = getSmashRipple(unit) + clones;
    Trigger(unit).queue(*smash, {.copies = blasts, .at = unit.position()});
    return blasts;
}

bool isChangeLeft(const ZynBattleData& unit, const CharacterSkillInfo& skill, bool isLinked)
{
    const BattleSkillData& data = skill.data();
    const int used = unit.battle().move.moreSmashes;
    if (!skill.isInForce()) return false;
    if (data.actionTypeParam == SmashChange::kBySlide) return true;
    if (used >= std::max(data.useCount, 1)) return false;
    if (isLinked) return true;
    if (data.movementType == kMovementType::FromStart && used > 0) return false;
    return unit.battle().aim.pullRate() >= skill.mGetArrowPullAboveRate();
}

/// False when the gauge doesn't hold that much.
bool payFor(const BattleSkillData& data, const ZynBattleData& unit)
{
    if (data.cost <= 0) return true;
    SkillPoints& points = unit.battle().points;
    const int cost = data.getCalcedCost(false, 0, mCheckSkillGaugeUseCostZeroForceState(unit, false, false));
    if (cost > points.points()) return false;
    points.mUseSkillPoint(cost, false);
    return true;
}

bool queueChange(ZynBattleData& unit, CharacterSkillInfo& skill, bool isLinked)
{
    const BattleSkillData& data = skill.data();
    if (data.actionType != kActionType::SmashChange || !isChangeLeft(unit, skill, isLinked) ||
        !payFor(data, unit))
        return false;
    unit.states.mSetState(kBattleState::UsedSmashChange, {.turns = 1,
                                                          .giver = &unit,
                                                          .power = asFloat(data.battleSkillId),
                                                          .cancelMask = CancelOn::kGiverLeaves});
    Trigger(unit).queue(skill, {.at = unit.position()});
    return true;
}

bool queueChanges(ZynBattleData& unit)
{
    const Skills skills = unsealedSkills(unit);
    bool queued = false;
    for (const auto& skill : skills)
        queued |= queueChange(unit, *skill, false);
    for (const auto& skill : skills)
        for (const auto& linked : Skills(skill->linked))
            queued |= queueChange(unit, *linked, true);
    return queued;
}

// --- A further smash

/// While time stands still, only what the unit gave itself counts.
double priceBy(const StateData& state, const ZynBattleData& unit)
{
    return mCheckBlockSkillStateHushfallActiveBody(unit.battle()) ? state.mGetStatePowerFromSingleUnit(&unit)
                                                                  : state.mGetTotalPower();
}

void mCheckPopMoreSmashSkill_UseSkillPoint(ZynBattleData& unit)
{
    Trigger trigger(unit);
    walk(trigger, unit.skills.all(), [](Trigger& trigger, CharacterSkillInfo& skill) {
        if (skill.data().actionType == kActionType::WithFurtherSmash) trigger.fire(skill);
        return Then::Linked;
    });
}

bool buyWithCombo(ZynBattleData& unit, const StateData& state)
{
    Battle& battle = unit.battle();
    const int price = toInteger<int>(priceBy(state, unit));
    if (battle.comboCount() < price || checkOverComboMoreSmashLimit(unit, battle.move.comboSmashes))
        return false;
    mSetComboCount(battle, std::min(battle.comboCount(), kMostCounted));
    mAddComboCount(battle, -price, false); // a state that multiplies hits leaves the price alone
    battle.hud.mUpdateComboView(battle.comboCount());
    battle.move.tapUsed = false;
    ++battle.move.comboSmashes;
    mCheckPopMoreSmashSkill_UseSkillPoint(unit);
    return true;
}

void grantByStates(const ZynBattleData& unit)
{
    MoveMoment& move = unit.battle().move;
    const bool timeStands = mCheckBlockSkillStateHushfallActiveBody(unit.battle());
    if (!getActiveSmashMoreState(unit)) {
        move.moreSmashes = 0;
    } else if (move.tapUsed && move.moreSmashes < getActiveSmashMoreStateCount(unit, timeStands)) {
        move.tapUsed = false;
        ++move.moreSmashes;
    }
}

/// The tap that uses it pays.
bool offerForPoints(ZynBattleData& unit)
{
    MoveMoment& move = unit.battle().move;
    const StateData* state = unit.states.mGetActiveState(kBattleState::MoreSmashesForGauge);
    if (!state) {
        move.costSmashes = 0;
        return false;
    }
    const bool isFree = mCheckSkillGaugeUseCostZeroForceState(unit, false, false);
    const int price = isFree ? 0 : toInteger<int>(priceBy(*state, unit) * SkillPoints::kStep);
    if (unit.battle().points.points() < price || checkOverCostMoreSmashLimit(unit, move.costSmashes))
        return false;
    move.tapUsed = false;
    ++move.costSmashes;
    mCheckPopMoreSmashSkill_UseSkillPoint(unit);
    return true;
}

// --- Its shape

engine::Sprite* rangeMarker(const Battle& battle)
{
    return battle.stage.dialBase().child<engine::Sprite>(Stage::kDialTag);
}

BattleAttackAreaData scaled(BattleAttackAreaData area, float scale)
{
    area.areaTypeW *= scale;
    area.areaTypeH *= scale;
    return area;
}

/// A shape is drawn for the marker's size, and grows with the range as the marker does. Of linked skills the
/// last one decides.
std::optional<BattleAttackAreaData>
mCheckChengeSmashShapeSkillRange(const Battle& battle, const CharacterSkillInfo& skill, float range)
{
    if (skill.data().actionType != kActionType::SmashShape)
        return skill.linked.empty() ? std::nullopt
                                    : mCheckChengeSmashShapeSkillRange(battle, *skill.linked.back(), range);
    const engine::Sprite* marker = rangeMarker(battle);
    if (!marker || marker->contentSize().width <= 0) return std::nullopt;
    return scaled(skill.data().attackArea, 2 * range / marker->contentSize().width);
}

SmashShapeInfo shapeOf(const ZynBattleData& user, const BattleSkillData::SmashCondition& situation)
{
    const SmashRange range = mGetSmashRange(user, situation);
    SmashShapeInfo shape{.range = std::max(range.radius, 0.0f), .rangeUp = range.isRaised};
    for (const auto& skill : unsealedSkills(user))
        if (!shape.area) shape.area = mCheckChengeSmashShapeSkillRange(user.battle(), *skill, shape.range);
    return shape;
}

/// Each ring is smaller than the last.
void blastInRings(ZynBattleData& user, CharacterSkillInfo& skill)
{
    constexpr int kMostRings = 100; // whatever the data say
    BattleSkillData::SmashCondition situation{.comboCount = user.battle().comboCount()};
    const SmashShapeInfo whole = shapeOf(user, situation);
    const int rings = std::min(toInteger<int>(user.states.power(kBattleState::SmashInRings, 1)), kMostRings);
    for (int ring = 0; ring < rings; ++ring) {
        if (ring > 0)
            user.skills.mSetSkillActionSuccessFlag(); // the last ring's additions have ended its roll
        const float inwards = asFloat(ring) / asFloat(rings);
        SmashShapeInfo shape = whole;
        shape.range -= (whole.range - user.motion.mGetRadius()) * inwards;
        if (shape.area) shape.area = scaled(*shape.area, 1 - inwards);
        situation.repeat = ring + 1;
        mPopSmash_Single(user, skill, situation, shape);
    }
}

} // namespace

bool mSetSmash(ZynBattleData& unit, bool allowsChange, bool byTap)
{
    Battle& battle = unit.battle();
    MoveMoment& move = battle.move;
    const int queued = queueSmash(unit);
    const bool changed = allowsChange && hasSmashChangeSkill(unit) && queueChanges(unit);
    const bool voided = hasSmashInvalidState(unit);
    if (!queued && !changed && !voided) return false;

    unit.view.runActionRotCoin();
    battle.stage.mSetShakeRunAction(2);
    if (byTap)
        move.tapUsed = true;
    else if (queued)
        move.autoSmash = true;
    move.smashPopsDue += queued;
    if (changed) ++move.moreSmashes;
    // The prompt itself will have run out by the time that the smash plays.
    if (battle.queue.attackEnd.smashPrompt) move.forcedSmashTarget = battle.queue.attackEnd.promptTarget;
    return queued || voided;
}

void mConsumeSmash(ZynBattleData& unit)
{
    MoveMoment& move = unit.battle().move;
    if (&unit != unit.battle().actor()) return;

    const StateData* forCombo = unit.states.mGetActiveState(kBattleState::MoreSmashesForCombo);
    if (move.tapUsed && move.comboSmashArmed && forCombo && !buyWithCombo(unit, *forCombo)) {
        move.comboSmashArmed = false;
        return mStopSmash(unit);
    }
    grantByStates(unit);
    if (!move.tapUsed) return;
    move.smashCostDue = offerForPoints(unit);
    if (!move.smashCostDue) mStopSmash(unit);
}

void mStopSmash(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    if (engine::Node* button = battle.stage.hudLayer().child(Stage::kTapButtonTag)) button->setVisible(false);
    unit.mVelocityFlag = true;
    battle.move.smashStopped = true;
}

void mPopSmash(ZynBattleData& user, CharacterSkillInfo& skill)
{
    MoveMoment& move = user.battle().move;
    SkillQueue::AttackEnd& prompt = user.battle().queue.attackEnd;
    if (move.forcedSmashTarget) {
        prompt.smashPrompt = true;
        prompt.promptTarget = move.forcedSmashTarget;
    }

    blastInRings(user, skill);

    if (move.isSmashAskedFor()) {
        if (!std::exchange(move.autoSmash, false)) user.view.runActionHeartBeat();
        countDownToZero(move.smashPopsDue);
        mConsumeSmash(user);
    }
    prompt.smashPrompt = false;
    prompt.promptTarget = move.forcedSmashTarget = nullptr;
}

void mAddChengeSmashShapeSkill(Battle& battle, float scale)
{
    ZynBattleData* unit = battle.action.mOperateBody;
    engine::Sprite* marker = rangeMarker(battle);
    if (!unit || !marker) return;
    Trigger trigger(*unit);
    walk(trigger, unsealedSkills(*unit), [&](Trigger&, CharacterSkillInfo& skill) {
        if (skill.data().actionType == kActionType::SmashShape && skill.data().viewAttackArea)
            unit->view.mSetAbilitySmashSkillAttackAreaEffect(skill, *marker, scale);
        return Then::Linked;
    });
}

} // namespace Zyn
