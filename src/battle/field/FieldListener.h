#pragma once

#include "battle/field/Field.h"

#include <box2d/b2_world_callbacks.h>

namespace Zyn {

/// Hears of every contact in the field's worlds. It has each decided once, and applies that while it lasts.
class Field::Listener : public b2ContactListener {
public:
    explicit Listener(Field& field) : field_(field) {}

    void BeginContact(b2Contact* contact) override;
    void PreSolve(b2Contact* contact, const b2Manifold* oldManifold) override;
    void PostSolve(b2Contact* contact, const b2ContactImpulse* impulse) override;
    void EndContact(b2Contact* contact) override;

private:
    const ContactData* applyRecord(b2Contact& contact);

    Field& field_;
};

} // namespace Zyn
