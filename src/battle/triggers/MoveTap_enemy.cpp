// While an enemy flies: who answers the player's tap, and when the enemy uses its own tap skill.

#include "battle/triggers/MoveTap.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Targets.h"
#include "battle/flow/EnemyAi.h"
#include "battle/input/Aim.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Interrupt.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"

#include <cmath>
#include <numbers>

using namespace engine;

namespace Zyn {
namespace {

// --- Answers to the player's tap

bool hearsTap(const Trigger& trigger, const CharacterSkillInfo& skill)
{
    return skill.active && !trigger.unit->isActiveState(kBattleState::HasAnswered);
}

Then mSetEnemyMoveTap_Single_Backspin(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!hearsTap(trigger, skill)) return Then::SkipLinked;
    if (skill.data().actionType == kActionType::EnemyMoveTapRewind &&
        trigger.unit->isActiveState(kBattleState::CanRewind))
        trigger.queue(skill);
    return Then::Linked;
}

Then mSetEnemyMoveTap_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!hearsTap(trigger, skill)) return Then::SkipLinked;
    const ZynBattleData& mover = *trigger.battle.actor();
    const int mark = skill.data().actionTypeParam, sub = skill.data().actionTypeParamSub;
    switch (skill.data().actionType) {
    case kActionType::EnemyMoveTap: trigger.queue(skill); break;
    case kActionType::EnemyMoveTapUnmarked:
        if (!(sub == 1 ? hasStateFrom(mover, mark, *trigger.unit) : hasState(mover, mark)))
            trigger.queue(skill);
        break;
    case kActionType::EnemyMoveTapUnmarkedRepeated:
        if (!hasStateFrom(mover, mark, *trigger.unit)) trigger.queue(skill, {.copies = sub});
        break;
    default: break;
    }
    return Then::Linked;
}

bool askEverybody(Battle& battle, const Rule& rule)
{
    bool queued = false;
    for (ZynBattleData& unit : battle.field.all()) {
        Trigger trigger(unit);
        walk(trigger, unit.skills.all(), rule);
        queued |= trigger.hasQueued();
    }
    return queued;
}

bool mSetEnemyMoveTapStateChainSkill_Single(ZynBattleData& giver, const ZynBattleData& holder,
                                            const BattleSkillData& data)
{
    if (data.actionType != kActionType::StateAtEnemyMoveTap) return false;
    const int mode = data.actionTypeParam;
    if (isOneOf(mode, {3, 4}) && giver.isDead()) return false;

    const int copies =
        isOneOf(mode, {2, 4}) ? std::clamp(data.actionTypeParamSub, 1, SkillQueue::kMostCopies) : 1;
    for (int i = 0; i < copies; ++i) {
        SkillRecord& record = Trigger(giver).queue(*commandFromSource(data, &giver));
        if (mode < 1 || mode > 4) continue;
        record.attackPos = record.contactPos = holder.body().viewPosition();
        record.originAtTarget = true;
    }
    for (const BattleSkillData& chained : data.chainSkills)
        mSetEnemyMoveTapStateChainSkill_Single(giver, holder, chained);
    return true;
}

void answerWithStates(ZynBattleData& holder)
{
    std::vector<std::pair<kCountType, kBattleState>> spent;
    for (const StateData& state : holder.states.all()) {
        const BattleStateData& row = state.definition();
        bool fired = false, giverLives = false;
        for (const StateData::Source& source : state.sources) {
            ZynBattleData* giver = mGetSkillSourceChara(source.giver);
            if (!giver) continue;
            if (row.actionKind != kActionKind::EnemyMoveTap)
                giverLives |= !giver->isDead();
            else if (source.skillData)
                fired |= mSetEnemyMoveTapStateChainSkill_Single(*giver, holder, *source.skillData);
        }
        if ((fired && row.countType == kCountType::TapSkillFired) ||
            (giverLives && row.countType == kCountType::TapWithLivingGiver))
            spent.emplace_back(row.countType, row.id);
    }
    for (const auto& [countType, state] : spent)
        holder.states.mDecState(countType, state);
    holder.states.mDecState(kCountType::EnemyMoveTap);
}

// --- The enemy's own tap

/// A skill's `enemyTapType`.
enum EnemyTap { kByArea = 0, kAtLaunch = 1, kAtLastChance = 2 };

/// The areas that an enemy watches in flight, and those that it only looks at when its move ends.
constexpr kAreaType kWatchedAreas[] = {kAreaType::Circle,
                                       kAreaType::Rectangle,
                                       kAreaType::Nearest,
                                       kAreaType::NearestInCircle,
                                       kAreaType::FarthestInCircle,
                                       kAreaType::CircleAndBorder,
                                       kAreaType::NearestOther,
                                       kAreaType::MovingCircle,
                                       kAreaType::AroundMovingGadgets,
                                       kAreaType::FixedRectangle,
                                       kAreaType::OffsetRectangle,
                                       kAreaType::RectangleAtFieldCentre,
                                       kAreaType::AroundGadgetByDistance,
                                       kAreaType::NearestToGadget,
                                       kAreaType::AroundGadgetByMove,
                                       kAreaType::AroundMovingGadgetsOfId,
                                       kAreaType::AroundOwnGadgetsOfId};
constexpr kAreaType kLastChanceAreas[] = {kAreaType::Cross,          kAreaType::FieldDiagonals,
                                          kAreaType::Barrier,        kAreaType::MovingBarrier,
                                          kAreaType::ColouredStar,   kAreaType::EvenCross,
                                          kAreaType::Diagonals,      kAreaType::LongCross,
                                          kAreaType::FixedCircle,    kAreaType::CrossAtFieldCentre,
                                          kAreaType::FilteredBarrier};

Units targetsFromHere(ZynBattleData& enemy, const BattleAttackAreaData& area)
{
    return mGetTargetList(enemy.battle(), &enemy, area, {.from = enemy.body().viewPosition()});
}

Units worthwhileTargets(ZynBattleData& enemy, const CharacterSkillInfo& skill)
{
    Units targets = targetsFromHere(enemy, skill.data().attackArea);
    ZynAi_Func::RemoveStateTarget(skill, targets);
    return targets;
}

float angleOf(b2Vec2 direction)
{
    return std::atan2(direction.y, direction.x);
}

/// The angle at which the enemy flies, within half a turn of `near`.
float courseOf(const ZynBattleData& enemy, float near)
{
    return near + std::remainder(angleOf(enemy.body().velocity()) - near, 2 * std::numbers::pi_v<float>);
}

bool isBoundToHit(const ZynBattleData& enemy, const ZynBattleData& target)
{
    const b2Vec2 way = target.body().position() - enemy.body().position();
    const float width = enemy.body().radius() + target.body().radius();
    if (way.Length() <= width) return false;
    const float direction = angleOf(way);
    return std::abs(courseOf(enemy, direction) - direction) <= std::asin(width / way.Length());
}

/// Whether its plan promises a better moment than one with these in reach.
bool waitsForBetter(const ZynBattleData& enemy, const BattleSkillData& data, const Units& inReach)
{
    const EnemyAi_ActionData& plan = enemy.battle().enemy.action();
    if (plan.placedByRule) {
        const float course = courseOf(enemy, angleOf(plan.movePos - plan.fromPos));
        return course > plan.angleMin && course < plan.angleMax && inReach.size() < plan.targets.size();
    }
    const bool wantsAll = isOneOf(data.effectType, {kEffectType::Heal, kEffectType::FixedHeal});
    const bool follows = wantsAll || isOneOf(data.effectType, {kEffectType::None, kEffectType::GiveStates,
                                                               kEffectType::Support});
    const auto isInReach = [&](const ZynBattleData* target) { return isAmong(target, inReach); };
    if (!follows || std::ranges::all_of(plan.targets, isInReach)) return false;
    return wantsAll || (isInReach(plan.targets.front()) && isBoundToHit(enemy, *plan.targets.front()));
}

bool tapsInFlight(ZynBattleData& enemy, const CharacterSkillInfo& skill)
{
    Battle& battle = enemy.battle();
    const BattleSkillData& data = skill.data();
    if (data.enemyTapType != kByArea || battle.enemy.action().fallback ||
        !isOneOf(data.attackArea.areaType, kWatchedAreas))
        return false;

    Units inReach = worthwhileTargets(enemy, skill);
    std::erase(inReach, &enemy);
    return !inReach.empty() && !waitsForBetter(enemy, data, inReach);
}

bool tapsAtLastChance(ZynBattleData& enemy, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (enemy.battle().enemy.action().fallback || data.enemyTapType == kAtLastChance) return true;
    if (data.enemyTapType != kByArea) return false;
    const kAreaType area = data.attackArea.areaType;
    if (isOneOf(area, {kAreaType::Everywhere, kAreaType::Self})) return true;
    return (isOneOf(area, kWatchedAreas) || isOneOf(area, kLastChanceAreas)) &&
           !worthwhileTargets(enemy, skill).empty();
}

bool isTheMoment(TapMoment moment, ZynBattleData& enemy, const CharacterSkillInfo& skill)
{
    if (moment == TapMoment::Launch) return skill.data().enemyTapType == kAtLaunch;
    return moment == TapMoment::Moving ? tapsInFlight(enemy, skill) : tapsAtLastChance(enemy, skill);
}

/// False for a skill that would let it choose, and has nobody to offer.
bool hasChoice(ZynBattleData& enemy, const BattleSkillData& data)
{
    if (!isOneOf(data.actionType, kTargetChoosingActions) || data.targetSelectAttackAreas.empty())
        return true;
    const BattleAttackAreaData& area = data.targetSelectAttackAreas.front();
    if (isOneOf(area.areaType, {kAreaType::Contact, kAreaType::Line})) return true;
    return !targetsFromHere(enemy, area).empty();
}

} // namespace

void mSetEnemyMoveTapSkill(Battle& battle)
{
    if (!battle.actor() || std::exchange(battle.move.enemyTapAnswered, true)) return;
    if (askEverybody(battle, mSetEnemyMoveTap_Single_Backspin)) return mForceBreakGadget_Backspin(battle);

    askEverybody(battle, mSetEnemyMoveTap_Single);
    for (ZynBattleData& holder : battle.field.all())
        answerWithStates(holder);
}

void mUseEnemyTapSkill(Battle& battle, TapMoment moment)
{
    ZynBattleData* enemy = battle.actor();
    if (!enemy || enemy->getSide() != kBattleSideId::Enemy || !mIsActiveSkillAction_MoveTap(*enemy)) return;
    const Ref<CharacterSkillInfo> skill = enemy->skills.mGetUseSkill(false);
    MoveMoment& move = battle.move;
    // A skill that counts no uses would go on for as long as it finds somebody.
    const bool mayRepeat = skill->checkUseSkill() && skill->checkSkillTimeCount();
    if (move.commandSkillUsed && !mayRepeat) return;
    if (!isTheMoment(moment, *enemy, *skill) || move.enemyTapBlocked || !hasChoice(*enemy, skill->data()))
        return;

    if (mCheckEnemyCommandSkillInterrupt(battle))
        move.enemyTapBlocked = true;
    else if (mSkillAction_MoveTap(*enemy, *skill))
        move.commandSkillUsed = true;
}

} // namespace Zyn
