// How an activation pushes units about in the skill world.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/field/Placing.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

#include <algorithm>

using engine::Point;

namespace Zyn {
namespace {

// Metres a second.
constexpr float kDashSpeed = 40;
constexpr float kBlowSpeed = 40;
/// Who is pulled towards a point is let go this near to it.
constexpr float kArrival = 30;

/// A speed below 0 drives it away.
void drive(ZynBattleData& unit, Point goal, float speed)
{
    b2Vec2 direction = viewToPhysics_All(goal - unit.position());
    direction.Normalize();
    unit.battle().field.setSkillVelocity(unit, speed * direction);
}

void pull(const Units& units, Point goal, float speed)
{
    for (ZynBattleData* unit : units)
        if (distance(unit->position(), goal) > kArrival) drive(*unit, goal, speed);
}

/// It reappears beside the place when somebody stands there.
void warp(ZynBattleData& unit, Point place)
{
    constexpr float kSidestep = 41.1f;
    Field& field = unit.battle().field;
    const bool taken = field.withoutWalls().find([&](const ZynBattleData& other) {
        return &other != &unit && distance(other.position(), place) < kPickRadius;
    });
    if (taken) {
        place.x += getRandom(0, 1) ? kSidestep : -kSidestep;
        place.y += getRandom(0, 1) ? kSidestep : -kSidestep;
    }
    field.setSkillPosition(unit, viewToPhysics_All(place));
    unit.node().setVisible(false);
    placeNode(unit, place);
}

} // namespace

WorldAction SkillEffectPhaseData::worldAction() const
{
    const auto action = static_cast<WorldAction>(skillData().worldAction);
    const bool moves = action >= WorldAction::Dash && action <= WorldAction::BlowAwayUntilCaught &&
                       action != WorldAction::Stay;
    return moves ? action : WorldAction::None;
}

void SkillEffectPhaseData::mSetWorldAction(int frames)
{
    worldAction_ = true;
    velocityWaitTime_ = std::max(0.0f, seconds(frames));
}

void SkillEffectPhaseData::mUpdateUnitVelocity()
{
    if (!worldAction_ || velocityWaitTime_ > 0) return;
    const int frame = toInteger<int>(worldTime_ * kFramesPerSecond);
    if (frame < std::min<int>(skillData().worldActionStartFrame, kLongestWait)) return;
    if (frame > std::min<int>(skillData().worldActionEndFrame, kLongestWait))
        return mSetWorldActionEnd(false);

    const Units targets = mGetTargetList();
    const Point middle = battle_.stage.mainLayer().position() + effectPoint();
    const Point attackerPlace = attacker_ ? attacker_->position() : middle;
    switch (worldAction()) {
    case WorldAction::Dash:
        if (attacker_ && firstTarget()) drive(*attacker_, firstTarget()->position(), kDashSpeed);
        break;
    case WorldAction::BlowAwayAndBack:
    case WorldAction::BlowAway:
        for (ZynBattleData* target : targets)
            drive(*target, attackerPlace, -kBlowSpeed);
        break;
    case WorldAction::Pull: pull(targets, attackerPlace, 10); break;
    case WorldAction::PullFast: pull(targets, attackerPlace, 30); break;
    case WorldAction::Gather: pull(targets, middle, 10); break;
    case WorldAction::GatherFast: pull(targets, middle, 20); break;
    case WorldAction::GatherAtChosenPoint: pull(targets, chosenPoint_, 10); break;
    case WorldAction::Lure:
        for (ZynBattleData* target : targets)
            drive(*target, attackerPlace, 5);
        break;
    case WorldAction::Warp:
        if (attacker_) warp(*attacker_, middle);
        break;
    case WorldAction::BlowAwayUntilCaught:
        for (ZynBattleData* target : targets)
            if (!isAmong(target, arrived_)) drive(*target, attackerPlace, -kBlowSpeed);
        if (arrived_.size() >= targets.size()) mSetWorldActionEnd(true);
        break;
    default: break;
    }
}

void SkillEffectPhaseData::mSetWorldActionEnd(bool moveBack)
{
    worldAction_ = false;
    arrived_.clear();
    Field& field = battle_.field;
    if (moveBack)
        for (ZynBattleData* target : mGetTargetList())
            field.setSkillPosition(*target,
                                   clampedToField(field.skillPosition(*target), target->motion.mGetRadius()));
    for (const Player& effect : std::exchange(worldEndEffects_, {})) {
        effect->startUpdate();
        mAddEffect(effect);
    }
}

void SkillEffectPhaseData::setArrived(ZynBattleData& target)
{
    if (worldAction_ && !isAmong(&target, arrived_)) arrived_.push_back(&target);
}

} // namespace Zyn
