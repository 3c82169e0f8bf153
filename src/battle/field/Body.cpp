#include "battle/field/Body.h"

#include "battle/field/Field.h"
#include "battle/field/Geometry.h"

#include <box2d/b2_fixture.h>

namespace Zyn {

b2Vec2 Body::position() const
{
    if (!slot_) return {0, 0};
    return get() ? get()->GetPosition() : slot_->lastPosition;
}

engine::Point Body::viewPosition() const
{
    return physicsToView_All(position());
}

float Body::angle() const
{
    return get() ? get()->GetAngle() : 0;
}

float Body::radius() const
{
    return get() ? outline().shape->m_radius : 0;
}

Outline Body::outline() const
{
    if (!get()) return {};
    return {get()->GetFixtureList()->GetShape(), get()->GetTransform()};
}

void Body::moveTo(b2Vec2 position, float angle) const
{
    if (!get() || !position.IsValid()) return;
    if (slot_->field->isStepping())
        slot_->field->whenUnlocked([*this, position, angle] { moveTo(position, angle); });
    else
        get()->SetTransform(position, angle);
}

void Body::moveToView(engine::Point point) const
{
    moveTo(viewToPhysics_All(point));
}

b2Vec2 Body::velocity() const
{
    return get() ? get()->GetLinearVelocity() : b2Vec2(0, 0);
}

void Body::setVelocity(b2Vec2 velocity) const
{
    if (get()) get()->SetLinearVelocity(velocity.IsValid() ? velocity : b2Vec2(0, 0));
}

void Body::stopTurning() const
{
    if (get()) get()->SetAngularVelocity(0);
}

void Body::setLinearDamping(float damping) const
{
    if (get()) get()->SetLinearDamping(damping);
}

void Body::setRadius(float radius) const
{
    if (get()) get()->GetFixtureList()->GetShape()->m_radius = radius;
}

bool Body::isStatic() const
{
    return get() && get()->GetType() == b2_staticBody;
}

void Body::setCollides(bool collides) const
{
    if (!get()) return;
    b2Fixture& fixture = *get()->GetFixtureList();
    b2Filter filter = fixture.GetFilterData();
    filter.maskBits = collides ? b2Filter().maskBits : 0;
    fixture.SetFilterData(filter);
}

} // namespace Zyn
