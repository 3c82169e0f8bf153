#pragma once

#include "battle/field/Body.h"
#include "battle/field/UnitChangeData.h"

#include <box2d/b2_body.h>
#include <functional>
#include <map>
#include <memory>

class b2Draw;

namespace Zyn {

class Battle;

/// Neither a wall nor excluded.
bool isPresent(const ZynBattleData& unit);
/// Present, and no gadget.
bool isOrdinary(const ZynBattleData& unit);

/// The units on the field that pass a test, newest first. Each is tested when its turn comes; one added
/// meanwhile is not visited, one removed is skipped.
class UnitWalk {
public:
    using Test = bool (*)(const ZynBattleData&);

    UnitWalk(const Units& placed, Test test) : placed_(&placed), test_(test), left_(placed.size()) {}

    // A walk is its own iterator.
    UnitWalk begin() const { return UnitWalk(*this).settle(); }
    std::nullptr_t end() const { return nullptr; }
    ZynBattleData& operator*() const { return *(*placed_)[left_ - 1]; }
    bool operator==(std::nullptr_t) const { return left_ == 0; }
    void operator++()
    {
        --left_;
        settle();
    }

    /// Those who pass now.
    Units list() const;
    template <class F>
    ZynBattleData* find(F holds) const
    {
        for (ZynBattleData& unit : *this)
            if (holds(unit)) return &unit;
        return nullptr;
    }

private:
    UnitWalk& settle()
    {
        while (left_ > 0 && !((*placed_)[left_ - 1] && (!test_ || test_(**this))))
            --left_;
        return *this;
    }

    const Units* placed_;
    Test test_;
    size_t left_;
};

/// What was decided about two that touch. It holds until they part.
struct ContactData {
    ZynBattleData* dataA = nullptr;
    ZynBattleData* dataB = nullptr;
    bool disable = false; ///< they pass through each other
    bool stopA = false;
    bool stopB = false;
    float restitutionRate = 1;
};

/// Holds every unit, gadget and wall of a wave, and the physics world in which they move. Nobody else makes
/// or destroys a body.
///
/// Contacts are decided inside `step`, where the world is locked. Bodies may be made, moved and removed there
/// all the same: the world learns of it when the step ends.
class Field {
public:
    explicit Field(Battle& battle);
    ~Field();

    // --- Who is there

    /// A blank unit without a body. It stays until the battle ends.
    ZynBattleData& create();

    UnitWalk all() const;
    UnitWalk withoutWalls() const;
    UnitWalk present() const;  ///< no walls, none excluded
    UnitWalk ordinary() const; ///< present, and no gadgets
    UnitWalk living() const;   ///< ordinary, and not beaten by what is booked
    UnitWalk dying() const;    ///< the others, until the action's end buries them
    UnitWalk gadgets() const;
    /// All, in the order in which they came.
    Units oldestFirst() const;

    bool checkHasDoubleStandbyUnit(const ZynBattleData* unit) const;
    /// Waits off the field, in either way.
    bool isStandingBy(const ZynBattleData* unit) const;

    Units mWallBodies;
    Units sMyUnitsOnField; ///< in deck order
    Units sEnemyUnitsOnField;
    Units sDeadList; ///< died in this action
    Units sFriendAttackingList;
    ZynBattleData* sMyUnitOnStandBy = nullptr;
    ZynBattleData* sMyUnitOnStandByOut = nullptr; ///< the last who left the field to stand by
    std::map<int64_t, ZynBattleData*> sMyUnitsOnDoubleStandBy;

    UnitChangeData unitChanges;

    // --- Bodies. A `place` is in points with the slant put in (`viewToPhysics`).

    Body addB2Body(ZynBattleData& unit, b2BodyType type, engine::Point place, const b2Shape& shape,
                   float density, float angle = 0);
    /// A circle, its radius in points.
    Body addB2Body(ZynBattleData& unit, b2BodyType type, b2Vec2 velocity, engine::Point place, float radius,
                   float density, float angle = 0);
    /// A wall's body: an edge between two points in metres. The unit joins `mWallBodies`.
    Body addLine(ZynBattleData& wall, b2Vec2 from, b2Vec2 to);
    /// Takes the unit off the field; its node and its place in the lists are the caller's business.
    void removeBody(ZynBattleData& unit);
    /// Makes the four walls.
    void mSetBolderObject();

    /// Gives it a new circle, its radius in points.
    void mResetCharacterBody(ZynBattleData& unit, b2BodyType type, float radius, float density);
    /// The unit takes the shape and the place of `model`, and stands fast there.
    void copyBody(ZynBattleData& unit, Body model, float density);
    /// Brings density and friction, or the radius, up to date with the unit's values.
    void mUpdateDensity(ZynBattleData& unit);
    void mUpdateRadius(ZynBattleData& unit);
    /// Everybody loses what `giver` did to their movement.
    void mRemoveMoveInfluence(ZynBattleData& giver);
    /// Brings a creeping body to rest; true when it rests.
    bool stopIfSlow(ZynBattleData& unit);

    static float mGetDefaultRestitution();
    static float mGetDefaultLinearDamping();

    // --- The world

    /// One frame of 1/60 s.
    void step();
    bool isStepping() const { return stepping_; }
    /// Shows the bodies as they are.
    void drawBodies(b2Draw& drawing);
    /// Replaces the world by a copy in which all rest but the actor, who flies off from where its node
    /// stands.
    void makeB2CopyWorld(b2Vec2 launchVelocity);

    // --- The skill world: a copy in which a skill pushes units about while the field stands still

    void makeB2SkillWorld(const ZynBattleData* fixed);
    bool hasSkillWorld() const { return skillWorld_ != nullptr; }
    /// One frame. Bodies and nodes of the field follow their copies.
    void stepSkillWorld();
    void destroySkillWorld();
    /// Of a unit's copy; nothing happens when it has none.
    b2Vec2 skillPosition(const ZynBattleData& unit) const;
    void setSkillPosition(ZynBattleData& unit, b2Vec2 position);
    void setSkillVelocity(ZynBattleData& unit, b2Vec2 velocity);

    // --- Contact records. Adding and looking up go to the skill world's while there is one.

    /// Keeps the record when it has any effect.
    void mAddContactData(const ContactData& record);
    /// The order of the two matters.
    const ContactData* mGetContactData(const ZynBattleData* a, const ZynBattleData* b) const;
    void mRemoveContactData(const ZynBattleData& unit);
    void mRemoveContactData(const ZynBattleData& a, const ZynBattleData& b);

private:
    friend class Body;
    class Listener;

    std::unique_ptr<b2World> makeB2World();
    Body addBody(ZynBattleData& unit, b2BodyDef body, const b2FixtureDef& fixture);
    void replaceFixture(ZynBattleData& unit, b2BodyType type, const b2Shape& shape, float density);
    void admitNewcomer(ZynBattleData& unit, b2Body& waiting);
    void stepWorld(b2World& world, int velocityIterations, int positionIterations);
    void forgetParted();
    void whenUnlocked(std::function<void()> change);

    Battle& battle_;
    std::vector<std::unique_ptr<ZynBattleData>> held_;
    Units placed_; // oldest first; null where one has left

    std::unique_ptr<Listener> listener_;
    std::unique_ptr<b2World> world_;
    std::unique_ptr<b2World> skillWorld_;
    std::unique_ptr<b2World> waitingRoom_; // bodies made inside a step
    std::vector<std::function<void()>> putOff_;
    bool stepping_ = false;

    std::vector<ContactData> contacts_;
    std::vector<ContactData> skillContacts_;
};

} // namespace Zyn
