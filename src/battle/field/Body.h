#pragma once

#include "engine/base/geometry.h"

#include <algorithm>
#include <box2d/b2_math.h>
#include <cstddef>
#include <vector>

class b2Body;
class b2Shape;
class ZynBattleData;

namespace Zyn {

class Field;

/// Units, gadgets or walls. The field holds them all until the battle ends.
using Units = std::vector<ZynBattleData*>;

inline bool isAmong(const ZynBattleData* unit, const Units& units)
{
    return std::find(units.begin(), units.end(), unit) != units.end();
}

/// A shape at its place, in metres: all that a test for overlap needs to know.
struct Outline {
    const b2Shape* shape = nullptr; ///< null overlaps nothing
    b2Transform transform{{0, 0}, b2Rot(0)};
};

/// Where a unit keeps its body. Only `Field` writes it; everybody else goes through `Body`.
struct BodySlot {
    ZynBattleData* unit = nullptr;
    Field* field = nullptr;
    b2Body* main = nullptr;    ///< null off the field
    b2Body* twin = nullptr;    ///< its copy in the skill world, while there is one
    b2Vec2 lastPosition{0, 0}; ///< where it left the field
};

/// A unit's body on the field. It stays good when the world is replaced at a launch.
///
/// It is false when it names nobody, and while its unit is off the field. Then it stands still where it was
/// last, and changes to it do nothing. Lengths are metres unless a name says view.
class Body {
public:
    Body() = default;
    Body(std::nullptr_t) {}
    explicit Body(BodySlot& slot) : slot_(&slot) {}

    explicit operator bool() const { return get() != nullptr; }
    bool operator==(const Body&) const = default;
    /// Null when the body is false.
    ZynBattleData* unit() const { return get() ? slot_->unit : nullptr; }

    b2Vec2 position() const;
    engine::Point viewPosition() const;
    float angle() const;
    float radius() const;
    void setRadius(float radius) const;
    Outline outline() const;
    operator Outline() const { return outline(); }
    /// Inside a physics step the move waits for the step's end. The unit's node stays where it is.
    void moveTo(b2Vec2 position, float angle = 0) const;
    void moveToView(engine::Point point) const;

    b2Vec2 velocity() const;
    bool isMoving() const { return velocity() != b2Vec2(0, 0); }
    void setVelocity(b2Vec2 velocity) const;
    void stop() const { setVelocity({0, 0}); }
    void stopTurning() const;
    void setLinearDamping(float damping) const;

    bool isStatic() const;
    /// A body that doesn't collide has no contacts at all.
    void setCollides(bool collides) const;

private:
    b2Body* get() const { return slot_ ? slot_->main : nullptr; }

    BodySlot* slot_ = nullptr;
};

} // namespace Zyn
