#include "battle/field/Field.h"

#include "battle/Battle.h"
#include "battle/field/FieldListener.h"
#include "battle/field/Placing.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/view/UnitView.h"

#include <algorithm>
#include <box2d/box2d.h>

namespace Zyn {
namespace {

constexpr float kStepSeconds = 1.0f / 60;
constexpr float kFriction = 0.1f;
/// Metres a second. What is slower on both axes is brought to rest.
constexpr float kCreepingSpeed = 1;

/// A launched unit is so much heavier than those it hits; the rarer, the more.
float launchWeight(const ZynBattleData& unit)
{
    switch (unit.mUnitData ? unit.mUnitData->rarity / 100 : 0) {
    case 1: return 40;
    case 2: return 45;
    case 4: return 55;
    default: return 50;
    }
}

b2FixtureDef standardFixture(const b2Shape& shape, float density)
{
    b2FixtureDef fixture;
    fixture.shape = &shape;
    // The physics can't work with a mass below zero.
    fixture.density = std::max(density, 0.0f);
    fixture.friction = kFriction;
    fixture.restitution = Field::mGetDefaultRestitution();
    return fixture;
}

b2BodyDef bodyLike(b2Body& original)
{
    b2BodyDef body;
    body.type = original.GetType();
    body.position = original.GetPosition();
    body.angle = original.GetAngle();
    body.linearDamping = original.GetLinearDamping();
    body.fixedRotation = true;
    body.userData = original.GetUserData();
    return body;
}

/// With a fixture like that of `original`.
b2Body* makeBody(b2World& world, const b2BodyDef& body, b2Body& original, float density)
{
    const b2Fixture& model = *original.GetFixtureList();
    b2FixtureDef fixture = standardFixture(*model.GetShape(), density);
    fixture.friction = model.GetFriction();
    fixture.restitution = model.GetRestitution();
    fixture.filter = model.GetFilterData();
    b2Body* made = world.CreateBody(&body);
    made->CreateFixture(&fixture);
    return made;
}

b2Body* copyAddB2Body(b2World& world, ZynBattleData& unit, const b2BodyDef& body)
{
    unit.setupCopyParams();
    const float density = unit.motion.mGetDensity() * (body.bullet ? launchWeight(unit) : 1);
    return makeBody(world, body, *unit.bodySlot.main, density);
}

void destroy(b2Body* body)
{
    if (body) body->GetWorld()->DestroyBody(body);
}

} // namespace

bool isPresent(const ZynBattleData& unit)
{
    return !unit.isWall() && !unit.mExclusion;
}

bool isOrdinary(const ZynBattleData& unit)
{
    return isPresent(unit) && !unit.isGadget();
}

Units UnitWalk::list() const
{
    Units units;
    for (ZynBattleData& unit : *this)
        units.push_back(&unit);
    return units;
}

Field::Field(Battle& battle)
    : battle_(battle), listener_(std::make_unique<Listener>(*this)), world_(makeB2World())
{
}

Field::~Field() = default;

// --- Who is there

ZynBattleData& Field::create()
{
    ZynBattleData& unit = *held_.emplace_back(std::make_unique<ZynBattleData>(battle_));
    unit.bodySlot.unit = &unit;
    unit.bodySlot.field = this;
    return unit;
}

UnitWalk Field::all() const
{
    return {placed_, nullptr};
}

UnitWalk Field::withoutWalls() const
{
    return {placed_, [](const ZynBattleData& unit) { return !unit.isWall(); }};
}

UnitWalk Field::present() const
{
    return {placed_, isPresent};
}

UnitWalk Field::ordinary() const
{
    return {placed_, isOrdinary};
}

UnitWalk Field::living() const
{
    return {placed_, [](const ZynBattleData& unit) { return isOrdinary(unit) && !unit.isDead(); }};
}

UnitWalk Field::dying() const
{
    return {placed_, [](const ZynBattleData& unit) { return isOrdinary(unit) && unit.isDead(); }};
}

UnitWalk Field::gadgets() const
{
    return {placed_, [](const ZynBattleData& unit) { return unit.isGadget() && !unit.isWall(); }};
}

Units Field::oldestFirst() const
{
    Units units = placed_;
    std::erase(units, nullptr);
    return units;
}

bool Field::checkHasDoubleStandbyUnit(const ZynBattleData* unit) const
{
    return std::ranges::any_of(sMyUnitsOnDoubleStandBy,
                               [=](const auto& entry) { return entry.second == unit; });
}

bool Field::isStandingBy(const ZynBattleData* unit) const
{
    return unit && (unit == sMyUnitOnStandBy || checkHasDoubleStandbyUnit(unit));
}

// --- Bodies

float Field::mGetDefaultRestitution()
{
    return globals().mPhysicsRatio * (globals().mPhysicsMode == kPhysicsBilliards ? 1.8f : 0.8f);
}

float Field::mGetDefaultLinearDamping()
{
    const BattleGlobals& tuning = globals();
    // No speed is set yet: the walls, which don't move, may be made before it is.
    if (tuning.sFrequencyValue <= 0) return 0;
    const float drag = tuning.mPhysicsMode == kPhysicsFast        ? 2
                       : tuning.mPhysicsMode == kPhysicsBilliards ? 1
                                                                  : 5;
    return drag / (tuning.sFrequencyValue / tuning.sFrequencyBase);
}

Body Field::addB2Body(ZynBattleData& unit, b2BodyType type, engine::Point place, const b2Shape& shape,
                      float density, float angle)
{
    b2BodyDef body;
    body.type = type;
    body.position = toMetres(place);
    body.angle = angle;
    body.linearDamping = mGetDefaultLinearDamping();
    body.fixedRotation = true;
    return addBody(unit, body, standardFixture(shape, density));
}

Body Field::addB2Body(ZynBattleData& unit, b2BodyType type, b2Vec2 velocity, engine::Point place,
                      float radius, float density, float angle)
{
    const Body body = addB2Body(unit, type, place, circleShape(radius / kPointsPerMetre), density, angle);
    body.setVelocity(velocity);
    return body;
}

Body Field::addLine(ZynBattleData& wall, b2Vec2 from, b2Vec2 to)
{
    const b2Vec2 half = 0.5f * (to - from);
    b2EdgeShape edge;
    edge.SetTwoSided(-half, half);
    b2FixtureDef fixture;
    fixture.shape = &edge;
    b2BodyDef body;
    body.position = 0.5f * (from + to);
    const Body made = addBody(wall, body, fixture);
    mWallBodies.push_back(&wall);
    return made;
}

Body Field::addBody(ZynBattleData& unit, b2BodyDef body, const b2FixtureDef& fixture)
{
    removeBody(unit);
    if (stepping_ && !waitingRoom_) waitingRoom_ = std::make_unique<b2World>(b2Vec2(0, 0));
    body.userData.pointer = reinterpret_cast<uintptr_t>(&unit);
    b2Body* made = (stepping_ ? waitingRoom_ : world_)->CreateBody(&body);
    made->CreateFixture(&fixture);
    unit.bodySlot.main = made;
    placed_.push_back(&unit);
    if (stepping_) whenUnlocked([this, &unit, made] { admitNewcomer(unit, *made); });
    return unit.body();
}

void Field::admitNewcomer(ZynBattleData& unit, b2Body& waiting)
{
    if (unit.bodySlot.main != &waiting) return;
    b2BodyDef body = bodyLike(waiting);
    body.linearVelocity = waiting.GetLinearVelocity();
    unit.bodySlot.main = makeBody(*world_, body, waiting, waiting.GetFixtureList()->GetDensity());
    destroy(&waiting);
}

void Field::removeBody(ZynBattleData& unit)
{
    BodySlot& slot = unit.bodySlot;
    if (!slot.main) return;
    slot.lastPosition = slot.main->GetPosition();
    *std::ranges::find(placed_, &unit) = nullptr;
    std::erase(mWallBodies, &unit);
    whenUnlocked([main = std::exchange(slot.main, nullptr), twin = std::exchange(slot.twin, nullptr)] {
        destroy(main);
        destroy(twin);
    });
}

void Field::mSetBolderObject()
{
    const b2Vec2 far = viewToPhysics_All({kFieldSize.width, kFieldSize.height});
    initFieldLine(battle_, kBottomWall, {0, 0}, {far.x, 0});
    initFieldLine(battle_, kRightWall, {far.x, 0}, far);
    initFieldLine(battle_, kTopWall, far, {0, far.y});
    initFieldLine(battle_, kLeftWall, {0, far.y}, {0, 0});
}

void Field::replaceFixture(ZynBattleData& unit, b2BodyType type, const b2Shape& shape, float density)
{
    b2Body& body = *unit.bodySlot.main;
    // The new one first, since `shape` may be that of the old one.
    b2Fixture* old = body.GetFixtureList();
    const b2FixtureDef fixture = standardFixture(shape, density);
    body.CreateFixture(&fixture);
    body.DestroyFixture(old);
    body.SetType(type);
}

void Field::mResetCharacterBody(ZynBattleData& unit, b2BodyType type, float radius, float density)
{
    whenUnlocked([=, this, &unit] {
        if (!unit.isOnField()) return;
        replaceFixture(unit, type, circleShape(radius / kPointsPerMetre), density);
        unit.body().setLinearDamping(mGetDefaultLinearDamping());
    });
}

void Field::copyBody(ZynBattleData& unit, Body model, float density)
{
    whenUnlocked([=, this, &unit] {
        if (!unit.isOnField() || !model) return;
        replaceFixture(unit, b2_staticBody, *model.outline().shape, density);
        unit.body().moveTo(model.position());
    });
}

void Field::mUpdateDensity(ZynBattleData& unit)
{
    if (!unit.isOnField()) return;
    // The mass follows at the next launch, when the world is copied.
    b2Fixture& fixture = *unit.bodySlot.main->GetFixtureList();
    fixture.SetDensity(std::clamp(unit.motion.mGetDensity(), 0.0f, b2_maxFloat));
    fixture.SetFriction(std::max(unit.motion.mGetFriction(), 0.0f));
}

void Field::mUpdateRadius(ZynBattleData& unit)
{
    unit.body().setRadius(unit.motion.mGetRadius() / kPointsPerMetre);
}

void Field::mRemoveMoveInfluence(ZynBattleData& giver)
{
    for (ZynBattleData& unit : withoutWalls()) {
        unit.motion.mRemoveMoveInfluence(giver);
        mUpdateDensity(unit);
    }
}

bool Field::stopIfSlow(ZynBattleData& unit)
{
    const b2Vec2 velocity = unit.body().velocity();
    if (std::abs(velocity.x) >= kCreepingSpeed || std::abs(velocity.y) >= kCreepingSpeed) return false;
    unit.body().stop();
    unit.body().stopTurning();
    unit.motion.mSetMoveSmoke(false);
    return true;
}

// --- The world

std::unique_ptr<b2World> Field::makeB2World()
{
    auto world = std::make_unique<b2World>(b2Vec2(0, 0));
    world->SetContactListener(listener_.get());
    return world;
}

void Field::whenUnlocked(std::function<void()> change)
{
    if (stepping_)
        putOff_.push_back(std::move(change));
    else
        change();
}

void Field::stepWorld(b2World& world, int velocityIterations, int positionIterations)
{
    // To look ahead for every pair of such a crowd takes a tenth of a second a step.
    constexpr int kCrowdedPairs = 1000;
    world.SetContinuousPhysics(world.GetContactCount() < kCrowdedPairs);
    stepping_ = true;
    world.Step(kStepSeconds, velocityIterations, positionIterations);
    stepping_ = false;
    for (const auto& change : std::exchange(putOff_, {}))
        change();
}

void Field::step()
{
    stepWorld(*world_, 1, 1);
}

void Field::drawBodies(b2Draw& drawing)
{
    world_->SetDebugDraw(&drawing);
    world_->DebugDraw();
    world_->SetDebugDraw(nullptr);
}

void Field::makeB2CopyWorld(b2Vec2 launchVelocity)
{
    const ZynBattleData* actor = battle_.actor();
    if (actor && actor->position() != engine::Point())
        actor->body().moveTo(viewToPhysics_All(actor->position()), actor->body().angle());
    forgetParted();

    std::unique_ptr<b2World> copy = makeB2World();
    for (ZynBattleData* unit : oldestFirst()) {
        b2BodyDef body = bodyLike(*unit->bodySlot.main);
        unit->mVelocityFlag = false;
        body.bullet = unit == actor;
        unit->bodySlot.main = copyAddB2Body(*copy, *unit, body);
        if (body.bullet) unit->body().setVelocity(launchVelocity);
    }
    world_ = std::move(copy);
    battle_.action.mCountData.mInit();
}

/// Who was pulled or put elsewhere since the last step has parted from others without a word from the
/// physics.
void Field::forgetParted()
{
    const auto areApart = [](const ZynBattleData& a, const ZynBattleData& b) {
        return !overlap(a.body(), b.body());
    };
    // Whom the last actor stopped may be the next one to fly, so only who passes through another keeps that.
    std::erase_if(contacts_, [&](const ContactData& record) {
        return !record.disable || areApart(*record.dataA, *record.dataB);
    });
    for (ZynBattleData& ride : gadgets())
        for (ZynBattleData& rider : withoutWalls())
            if (areApart(rider, ride)) rider.motion.mRemoveMoveInfluence(ride);
}

// --- The skill world

void Field::makeB2SkillWorld(const ZynBattleData* fixed)
{
    destroySkillWorld();
    skillWorld_ = makeB2World();
    for (ZynBattleData* unit : oldestFirst()) {
        b2BodyDef body = bodyLike(*unit->bodySlot.main);
        if (unit == fixed) body.type = b2_staticBody;
        unit->bodySlot.twin = copyAddB2Body(*skillWorld_, *unit, body);
    }
}

void Field::stepSkillWorld()
{
    if (!skillWorld_) return;
    stepWorld(*skillWorld_, 8, 3);
    for (ZynBattleData& unit : all()) {
        const b2Body* twin = unit.bodySlot.twin;
        if (!twin) continue;
        unit.body().moveTo(twin->GetPosition(), twin->GetAngle());
        placeNode(unit, unit.body().viewPosition());
        if (&unit == battle_.actor()) unit.view.updateAttackArea();
    }
}

void Field::destroySkillWorld()
{
    for (ZynBattleData& unit : all())
        unit.bodySlot.twin = nullptr;
    skillWorld_.reset();
    skillContacts_.clear();
}

b2Vec2 Field::skillPosition(const ZynBattleData& unit) const
{
    return unit.bodySlot.twin ? unit.bodySlot.twin->GetPosition() : unit.body().position();
}

void Field::setSkillPosition(ZynBattleData& unit, b2Vec2 position)
{
    whenUnlocked([&unit, position] {
        if (unit.bodySlot.twin) unit.bodySlot.twin->SetTransform(position, 0);
    });
}

void Field::setSkillVelocity(ZynBattleData& unit, b2Vec2 velocity)
{
    if (unit.bodySlot.twin) unit.bodySlot.twin->SetLinearVelocity(velocity);
}

} // namespace Zyn
