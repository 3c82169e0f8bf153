#include "battle/unit/UnitMotion.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

#include <algorithm>
#include <cmath>

using engine::Point;

namespace Zyn {

namespace {

constexpr float kEpsilon = std::numeric_limits<float>::epsilon();
/// What is left of the speed after each tick of slowing down.
constexpr float kBrake = 0.85f;

/// In this physics mode nothing drives a body: it only rolls out.
bool rollsFreely()
{
    return globals().mPhysicsMode == 2;
}

/// A move takes this long to come down from its first burst, and as long to slow down at its end.
int rampTicks()
{
    return toInteger<int>(globals().sFrequencyValue * 12);
}

/// The facing of one who looks along `line`.
int facingAlong(Point line, int extraDegrees)
{
    const float degrees = std::atan2(line.y, line.x) * kDegreesPerRadian;
    return toInteger<int>(270 - degrees + 360 + static_cast<float>(extraDegrees)) % 360;
}

const ZynBattleData* nearestOpponent(const ZynBattleData& unit)
{
    const ZynBattleData* nearest = nullptr;
    for (const ZynBattleData& other : unit.battle().field.ordinary()) {
        if (other.getSide() == unit.getSide() || other.getSide() == kBattleSideId::None) continue;
        if (!nearest ||
            distance(unit.position(), other.position()) < distance(unit.position(), nearest->position()))
            nearest = &other;
    }
    return nearest;
}

/// A mimic is as large as the one whom it mimics.
const ZynBattleData& sizeModel(const ZynBattleData& unit)
{
    const ZynBattleData* mover = unit.battle().actor();
    return mover && unit.isActiveState(kBattleState::MimicsActor) ? *mover : unit;
}

float radiusState(const ZynBattleData& unit, kBattleState state, bool isAdded)
{
    const ZynBattleData& model = sizeModel(unit);
    if (!model.isActiveState(state)) return isAdded ? 0 : 1; // as for most, whom each frame asks
    const Battle& battle = unit.battle();
    return mGetRadiusStateValue(battle.actor(), model, state, mCheckBlockSkillStateHushfallActiveBody(battle),
                                isAdded);
}

bool grantsWallPassing(const Skills& skills)
{
    return std::ranges::any_of(skills, [](const auto& skill) {
        const auto passesWalls = [](const BattleSkillState& entry) {
            return isOneOf(entry.addStateId, {kBattleState::PassesWalls, kBattleState::ForcedThroughWalls2});
        };
        return skill->active && (std::ranges::any_of(skill->data().addStateList, passesWalls) ||
                                 grantsWallPassing(skill->linked));
    });
}

} // namespace

UnitMotion::UnitMotion(ZynBattleData& unit)
    : mInitialVelocity(rollsFreely() ? 400 : toInteger<int>(36 / globals().mWaitInterval)), unit_(unit)
{
}

int UnitMotion::getDecelerationTick(int ticks) const
{
    return (ticks > 0 ? ticks : getMovableTick()) - rampTicks();
}

void UnitMotion::mMoveStart(float strength)
{
    mMoveTickRateB = strength;
    unit_.mBackAttackActionFlag = false;
    unit_.mMoveStartFlag = true;
}

bool UnitMotion::fliesAlong() const
{
    const BattleGadgetData* gadget = unit_.getGadgetData();
    return gadget && gadget->moveTakeoverFlag && gadget->normalMove != 0;
}

// --- How fast

bool UnitMotion::setupActiveVelocity(int tick, int ticks, Body body, bool isSkillMove,
                                     const ZynBattleData* companion, bool stopsWithoutTicks)
{
    if (unit_.mVelocityFlag || (ticks <= 0 && stopsWithoutTicks)) {
        body.stop();
        return false;
    }
    if (ticks <= 0) ticks = getMovableTick();

    const bool isOver = !isSkillMove && tick >= ticks;
    if (!isSkillMove && !isOver && tick <= getDecelerationTick(ticks))
        return moveAtFullSpeed(tick, body, companion);

    if (isOver && !body.isMoving()) return false;
    if (!setupSkillMovableVelocity(tick, ticks, body) && !rollsFreely()) {
        b2Vec2 velocity = body.velocity();
        if (!isOver) velocity = calcVelocityDirection(velocity, body.position()).value_or(velocity);
        const bool isRooted = !isSkillMove && ticks == 0 && unit_.isActiveState(kBattleState::ReachByGauge);
        body.setVelocity((isRooted ? 0 : kBrake) * velocity);
    }
    return !isOver;
}

bool UnitMotion::moveAtFullSpeed(int tick, Body body, const ZynBattleData* companion)
{
    if (!body.isMoving()) return false;
    if (rollsFreely()) return true;

    b2Vec2 direction = body.velocity();
    direction.Normalize();
    direction = calcVelocityDirection(direction, body.position()).value_or(direction);

    const int pace =
        companion ? std::max(mInitialVelocity, companion->motion.mInitialVelocity) : mInitialVelocity;
    const float speed = static_cast<float>(pace) / globals().sFrequencyValue;
    const int ramp = rampTicks();
    const float burstLeft = tick < ramp ? static_cast<float>(ramp - tick) / static_cast<float>(ramp) : 0;
    body.setVelocity(speedFactor() * ((1 + burstLeft * burstLeft) * (speed * direction)));
    return true;
}

float UnitMotion::speedFactor() const
{
    constexpr int kMostCombo = 99;
    const Battle& battle = unit_.battle();
    const auto power = [&](kBattleState state, double otherwise = 0) {
        return static_cast<float>(unit_.states.power(state, otherwise));
    };
    if (unit_.isActiveState(kBattleState::SpeedFixed)) return power(kBattleState::SpeedFixed);

    float factor = 1;
    for (kBattleState state : {kBattleState::SpeedUp, kBattleState::SpeedUp5,
                               kBattleState::SpeedUpByHpPerAttack, kBattleState::SpeedUp2})
        factor += power(state);
    if (const StateData* own = unit_.states.mGetActiveState(kBattleState::SpeedUp4))
        factor += mCheckBlockSkillStateHushfallActiveBody(battle)
                      ? own->mGetStatePowerFromSingleUnit(&unit_, true)
                      : power(kBattleState::SpeedUp4);
    factor += power(kBattleState::SpeedUp3);
    factor +=
        power(kBattleState::SpeedUpPerCombo) * static_cast<float>(std::min(battle.comboCount(), kMostCombo));

    factor = std::max(factor - power(kBattleState::SpeedLess), 0.0f);
    factor = std::max(factor * power(kBattleState::SpeedDown, 1), 0.0f);
    factor = std::max(factor * power(kBattleState::SpeedDown2, 1), 0.0f);
    factor = std::max(factor - power(kBattleState::SpeedLess2), 0.0f);
    return fliesAlong() ? factor + unit_.getGadgetData()->normalMoveSpeed : factor;
}

bool UnitMotion::setupSkillMovableVelocity(int tick, int ticks, Body body)
{
    const bool isHeavy = mMoveTickRateC > 1 || mGetMoveInfluenceDensityRatio() < 1;
    if (!isHeavy || rollsFreely()) return false;
    if (ticks <= 0) ticks = getMovableTick();

    const int start = getDecelerationTick(ticks);
    const float progress = static_cast<float>(tick - start) / static_cast<float>(ticks - start);
    const float kept = (std::cos(progress * engine::kPi) + 1) * 0.5f;
    body.setVelocity((std::isnan(kept) ? 0 : kept) * body.velocity());
    return true;
}

bool UnitMotion::setupActiveVelocityDirection(float degrees)
{
    const Body body = unit_.body();
    if (!(degrees >= -180 && degrees < 180) || !body) return false;
    body.setVelocity(turned(body.velocity(), -degrees * 0.017453292f));
    return true;
}

bool UnitMotion::attractActiveVelocity(const ZynBattleData& target, float degrees)
{
    const float toTheLeft =
        b2Cross(unit_.body().velocity(), target.body().position() - unit_.body().position());
    if (!target.isOnField() || std::abs(toTheLeft) <= kEpsilon) return false;
    return setupActiveVelocityDirection(toTheLeft > 0 ? -degrees : degrees);
}

bool UnitMotion::attractActiveVelocity(Point target, float mostDegrees)
{
    constexpr float kArrived = 13.7f;
    const Point line = target - unit_.position();
    const b2Vec2 way{line.x, line.y};
    const b2Vec2 velocity = unit_.body().velocity();
    const float toTheLeft = b2Cross(velocity, way);
    if (way.Length() <= kArrived || std::abs(toTheLeft) <= kEpsilon) return false;

    const float off =
        std::acos(b2Dot(velocity, way) / (velocity.Length() * way.Length())) * kDegreesPerRadian;
    if (!(off > 0)) return false;
    const float degrees = std::min(off, mostDegrees);
    return setupActiveVelocityDirection(toTheLeft > 0 ? -degrees : degrees);
}

std::optional<b2Vec2> UnitMotion::calcVelocityDirection(b2Vec2 velocity, b2Vec2 position) const
{
    if (isWallThrough(unit_)) return std::nullopt;
    const BorderBounce bounce = sReflectVelocityAtFieldBorder(position, velocity, mGetRadius());
    return bounce.changed ? std::optional(bounce.velocity) : std::nullopt;
}

// --- Its body

void UnitMotion::mSetMoveInfluence(const ZynBattleData& source, float movable, float density, float friction)
{
    const bool isKnown = std::ranges::any_of(influences_, [&](const MoveInfluenceData& known) {
        return known.source == &source || known.source->mCharacterType == source.mCharacterType;
    });
    if (!isKnown) influences_.push_back({&source, movable, density, friction});
}

void UnitMotion::mRemoveMoveInfluence(const ZynBattleData& source)
{
    std::erase_if(influences_, [&](const MoveInfluenceData& known) { return known.source == &source; });
}

float UnitMotion::influence(float MoveInfluenceData::*ratio) const
{
    float product = 1;
    for (const MoveInfluenceData& known : influences_)
        product *= known.*ratio;
    return product;
}

float UnitMotion::mGetDensity() const
{
    constexpr float kHeaviest = 1e9f; // a body whose mass is beyond all numbers has no place either
    const float density =
        mDensity * mGetMoveInfluenceDensityRatio() * mGetSkillDensityRatio() * mGetStateDensityRatio(unit_);
    return density > 0 ? std::min(density, kHeaviest) : 0;
}

float UnitMotion::mGetSkillDensityRatio() const
{
    float ratio = 1;
    if (!isUseSkillCondition(unit_, true)) return ratio;
    for (const auto& skill : unit_.skills.all())
        if (skill->active) ratio *= skill->mGetDensityRatio();
    return ratio;
}

void UnitMotion::mUpdateDensity()
{
    unit_.battle().field.mUpdateDensity(unit_);
}

float UnitMotion::mGetRadius() const
{
    constexpr float kLargest = kFieldSize.width / 2;
    return std::min(std::max(1.0f, (mRadius + mGetRadiusFixedChangeValue()) * mGetRadiusRate()), kLargest);
}

float UnitMotion::mGetRadiusRate() const
{
    float product = 1;
    for (kBattleState state :
         {kBattleState::Shrunk, kBattleState::Shrunk2, kBattleState::Enlarged, kBattleState::Enlarged2})
        product *= radiusState(unit_, state, false);

    const DamageBoostCorrect bySkills =
        CalcDamage(unit_.battle(), &unit_, nullptr, nullptr)
            .corrections(sizeModel(unit_).skills.all(), kEffectType::SizeBoost, {});
    return (1 + static_cast<float>(bySkills.add)) * (product * static_cast<float>(bySkills.rate));
}

float UnitMotion::mGetRadiusFixedChangeValue() const
{
    return -radiusState(unit_, kBattleState::RadiusLess, true) -
           radiusState(unit_, kBattleState::ShrinksWithPull, true) +
           radiusState(unit_, kBattleState::RadiusAdded, true) +
           radiusState(unit_, kBattleState::GrowsWithPull, true);
}

void UnitMotion::mUpdateRadius()
{
    if (unit_.isGadget() || unit_.isWall()) return;
    unit_.view.fitToRadius(mGetRadius());
    unit_.battle().field.mUpdateRadius(unit_);
}

float getRadiusAreaAroundHpChangeSize(const ZynBattleData* unit, float rate, float base)
{
    return unit ? static_cast<float>(unit->mGetMaxHp()) * rate / 1000 + base : 0;
}

// --- Where it faces

void UnitMotion::mSetDirectionAngle(int degrees, bool sightOnly)
{
    mDirectionAngle = degrees;
    unit_.view.showDirection(sightOnly);
}

void UnitMotion::changeDirection(const ZynBattleData* other, kChangeDirectionType type)
{
    using enum kChangeDirectionType;
    if (type == AtRandom) return mSetDirectionAngle(getRandom(0, 359));
    if (type == AwayFromNearest) {
        other = nearestOpponent(unit_);
        if (other) unit_.view.setTargetSight();
    }
    if (other && isOneOf(type, {TowardsOther, AwayFromNearest, AwayFromOther}))
        mSetDirectionAngle(facingAlong(other->position() - unit_.position(), type == TowardsOther ? 0 : 180));
}

// --- What it passes through

bool UnitMotion::isBattleThrough() const
{
    if (unit_.mDeathEffectPlaying || unit_.mExclusion || unit_.isActiveState(kBattleState::Vanished))
        return true;
    const bool untilFirstHit = unit_.mThroughFlag;
    return unit_.skills.anyRunning([&](const CharacterSkillInfo& skill) {
        return (untilFirstHit || skill.data().actionType != kActionType::InterruptAfterBackAttack) &&
               skill.mIsBattleThrough(untilFirstHit, unit_.battle().stage.isBackgroundChanged);
    });
}

bool UnitMotion::isBattleTargetThrough(const ZynBattleData& other) const
{
    if (other.isGadgetOf(kCategory::Fixture2)) return false;
    if (unit_.mDeathEffectPlaying || unit_.isActiveState(kBattleState::Vanished)) return true;
    return unit_.skills.anyRunning([&](const CharacterSkillInfo& skill) {
        return skill.mIsTargetThrough(unit_.battle().stage.isBackgroundChanged) ||
               (other.isGadget() && skill.mIsGadgetTargetThrough());
    });
}

bool UnitMotion::isBattleThroughGadget(const ZynBattleData& gadget) const
{
    if (unit_.mDeathEffectPlaying || unit_.mExclusion) return true;
    const BattleGadgetData* data = gadget.getGadgetData();
    if (!data || data->category == kCategory::Fixture2) return false;

    const bool isUnbreakable = data->notBreakFlag && data->category == kCategory::Pillar;
    if (!isUnbreakable && unit_.states.hasAny({kBattleState::HitsAllGadgets, kBattleState::HitsAllGadgets2}))
        return false;
    if ((mCheckBlockSkillStateHushfall(&gadget) || mCheckBlockSkillStateHushfall(&unit_)) &&
        gadget.states.mGetAttribute().isGagetCategory(kCategory::Lens) &&
        unit_.isActiveState(kBattleState::MirrorTimeStop))
        return false;

    return unit_.skills.anyRunning([](const CharacterSkillInfo& skill) {
        return skill.passesGadgetsItself() || skill.anyLinked(&CharacterSkillInfo::passesGadgetsItself);
    });
}

bool UnitMotion::isAiTargetThrough() const
{
    return unit_.mDeathEffectPlaying || unit_.skills.anyRunning(&CharacterSkillInfo::mIsAiTargetThrough);
}

bool UnitMotion::isNotBattleThroughSkillCheck() const
{
    return grantsWallPassing(unit_.skills.all()) || isMoveGadgetWallThrough();
}

bool UnitMotion::isMoveGadgetWallThrough() const
{
    constexpr int kEndlessly = -1;
    const BattleGadgetData* gadget = unit_.getGadgetData();
    if (!gadget || !gadget->moveTakeoverFlag) return false;
    if (gadget->moveWallPassingNum == kEndlessly) return true;
    const ZynBattleData* parent = unit_.links.parent();
    return fliesAlong() && parent && isWallThroughChildGadgetByBattleState(*parent) && !unit_.mExclusion;
}

bool UnitMotion::isHeldBySkill() const
{
    return unit_.skills.anyRunning(&CharacterSkillInfo::mIsMoveDisabled);
}

bool UnitMotion::isSkillMoveDisabled() const
{
    return unit_.isActiveState(kBattleState::ChangedSides) || isHeldBySkill();
}

bool UnitMotion::isOperate(bool automatic) const
{
    if (unit_.isGadget() || unit_.isNoFight() || unit_.mAutoOperateDone || unit_.mExclusion) return false;
    if (unit_.states.hasAny({kBattleState::Stunned, kBattleState::Anchored, kBattleState::CannotAct,
                             kBattleState::Frozen, kBattleState::Brittle, kBattleState::CannotAct2}))
        return false;
    if (!automatic && unit_.isActiveState(kBattleState::Petrified)) return false;
    return !isSkillMoveDisabled() && unit_.getSide() == kBattleSideId::Own;
}

} // namespace Zyn
