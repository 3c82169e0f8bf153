#include "battle/field/EnemyChoice.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/field/Ranges.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"

#include <algorithm>

using namespace Zyn;

namespace {

bool isLivingOpponent(const ZynBattleData& other, const ZynBattleData& unit)
{
    return !other.isDead() && other.getSide() != kBattleSideId::None && other.getSide() != unit.getSide();
}

/// The higher value wins; among equals the nearer.
template <class Value>
bool byValue(Value ofA, Value ofB, const EnemyAi_ActionData& a, const EnemyAi_ActionData& b)
{
    return ofA != ofB ? ofA > ofB : EnemySort::sNear(a, b);
}

} // namespace

engine::Point EnemyAi_ActionData::mGetMovePos() const
{
    return physicsToView_All(movePos);
}

int64_t EnemyAi_ActionData::mGetTotalTargetAttack() const
{
    int64_t total = 0;
    for (const ZynBattleData* target : targets)
        total += target->mGetAttack();
    return total;
}

int64_t EnemyAi_ActionData::mGetLowHp() const
{
    int64_t lowest = std::numeric_limits<int32_t>::max();
    for (const ZynBattleData* target : targets)
        lowest = std::min(lowest, target->mGetCurrentHp());
    return lowest;
}

int EnemyAi_ActionData::mGetTotalElementRelation() const
{
    constexpr kBattleState kCounted[] = {kBattleState::Frozen, kBattleState::Brittle};
    if (!actor) return 0;
    int total = 0;
    for (const ZynBattleData* target : targets) {
        const kRelation relation = getElementRelation(getElement(*actor), getElement(*target));
        total += numberOf(relationAgainstStates(relation, actor, *target, kCounted));
    }
    return total;
}

namespace EnemySort {

bool sNear(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b)
{
    return b2DistanceSquared(a.movePos, a.fromPos) <= b2DistanceSquared(b.movePos, b.fromPos);
}

bool sTargetNum(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b)
{
    return byValue(a.targets.size(), b.targets.size(), a, b);
}

bool sAttackHigh(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b)
{
    return byValue(a.mGetTotalTargetAttack(), b.mGetTotalTargetAttack(), a, b);
}

bool sHpLow(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b)
{
    return byValue(-a.mGetLowHp(), -b.mGetLowHp(), a, b);
}

bool sElement(const EnemyAi_ActionData& a, const EnemyAi_ActionData& b)
{
    return byValue(a.mGetTotalElementRelation(), b.mGetTotalElementRelation(), a, b);
}

void sort(std::vector<EnemyAi_ActionData>& actions, Order order)
{
    std::ranges::reverse(actions);
    std::ranges::stable_sort(actions,
                             [=](const auto& a, const auto& b) { return order(a, b) && !order(b, a); });
}

} // namespace EnemySort

namespace ZynAi_Func {

bool CheckObstacle(b2Vec2 from, b2Vec2 to, const ZynBattleData& mover, const Units& ignored)
{
    const float width = mover.body().radius() * kPointsPerMetre * 2;
    return mover.battle().field.ordinary().find([&](const ZynBattleData& other) {
        if (&other == &mover || other.mIsHide() || isAmong(&other, ignored)) return false;
        return !other.motion.isBattleTargetThrough(mover) &&
               OnLineRange(physicsToView_All(from), physicsToView_All(to), other.body(), width);
    });
}

bool IsDecoy(const ZynBattleData& unit)
{
    return unit.battle().field.withoutWalls().find([&](const ZynBattleData& other) {
        return isLivingOpponent(other, unit) &&
               other.skills.mIsActiveSkillTargetControl(TargetControl::Decoy);
    });
}

void RemoveStateTarget(const CharacterSkillInfo& skill, Units& candidates)
{
    for (const BattleSkillState& entry : skill.data().addStateList)
        if (gGetBattleStateData(entry.addStateId).actionKind == kActionKind::Countdown)
            std::erase_if(candidates,
                          [&](const auto* unit) { return unit->isActiveState(entry.addStateId); });
}

void RemoveHpMaxTarget(Units& candidates)
{
    std::erase_if(candidates, [](const auto* unit) { return unit->mGetCurrentHp() == unit->mGetMaxHp(); });
}

void RemoveTargetControlTarget(const ZynBattleData& attacker, Units& candidates)
{
    for (ZynBattleData* candidate : candidates) {
        if (!candidate->skills.mIsActiveSkillTargetControl(TargetControl::Decoy)) continue;
        candidates = {candidate};
        return;
    }
    int opponents = 0;
    for (const ZynBattleData& other : attacker.battle().field.withoutWalls())
        opponents += !other.isGadget() && !other.isNoFight() && isLivingOpponent(other, attacker);
    // The last one has nobody to hide behind.
    if (opponents > 1)
        std::erase_if(candidates, [](const auto* unit) {
            return unit->skills.mIsActiveSkillTargetControl(TargetControl::Hides);
        });
}

} // namespace ZynAi_Func
