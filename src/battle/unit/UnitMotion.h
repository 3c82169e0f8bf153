#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"

#include <optional>
#include <vector>

namespace Zyn {

enum class kChangeDirectionType : int32_t { None, TowardsOther, AtRandom, AwayFromNearest, AwayFromOther };

/// How one unit moves: how far a launch takes it, how fast, how large and heavy it is, where it faces and
/// what it passes through. A tick is one step of the physics. Nothing is kept from one question to the next,
/// so a state that comes in mid-flight changes the rest of the flight.
class UnitMotion {
public:
    explicit UnitMotion(ZynBattleData& unit);

    // --- How far

    /// The ticks of a launch, with all that skills, states and constraints do to it.
    int getMovableTick() const;
    int getNormalMovableTick() const;
    /// Whether it is a gadget that flies along with its parent.
    bool fliesAlong() const;
    /// Of such a gadget; else 0.
    int getMovableTick_MoveGadget() const;
    /// The same with any unit as the parent.
    int getMovableTick_MoveGadget(const ZynBattleData& parent) const;
    /// Where a move of that many ticks begins to slow down; with 0 or less, a launch.
    int getDecelerationTick(int ticks) const;
    /// At a launch; `strength` is how far the arrow was pulled.
    void mMoveStart(float strength);
    float getMoveTick() const { return mMoveTick; }
    void setMoveTick(float ticks) { mMoveTick = ticks; }

    // --- How fast. `body` is the unit's, in whichever world it moves.

    /// Sets the velocity for one tick of a move; true while it goes on. `ticks` of 0 or less means a launch's
    /// length, or with `stopsWithoutTicks` no move. A faster `companion` sets the pace.
    bool setupActiveVelocity(int tick, int ticks, Body body, bool isSkillMove = false,
                             const ZynBattleData* companion = nullptr, bool stopsWithoutTicks = false);
    /// The gentler slowing down of heavy moves; false when this isn't one.
    bool setupSkillMovableVelocity(int tick, int ticks, Body body);
    /// Turns its course clockwise by -180 to below 180 degrees.
    bool setupActiveVelocityDirection(float degrees);
    bool attractActiveVelocity(const ZynBattleData& target, float degrees);
    bool attractActiveVelocity(engine::Point target, float mostDegrees);
    /// The velocity after a bounce off the field's border; nothing when it doesn't bounce there.
    std::optional<b2Vec2> calcVelocityDirection(b2Vec2 velocity, b2Vec2 position) const;

    // --- Its body

    /// A gadget that it rides changes its reach, weight and grip. Each source counts once.
    void mSetMoveInfluence(const ZynBattleData& source, float movable, float density, float friction);
    void mRemoveMoveInfluence(const ZynBattleData& source);
    float mGetMoveInfluenceMoveableRatio() const { return influence(&MoveInfluenceData::movable); }
    float mGetMoveInfluenceDensityRatio() const { return influence(&MoveInfluenceData::density); }
    float mGetMoveInfluenceFrictionRatio() const { return influence(&MoveInfluenceData::friction); }
    float mGetDensity() const;
    float mGetSkillDensityRatio() const;
    float mGetFriction() const { return mFriction * mGetMoveInfluenceFrictionRatio(); }
    void mUpdateDensity();

    /// In points.
    float mGetRadius() const;
    float mGetRadiusRate() const;
    float mGetRadiusFixedChangeValue() const;
    /// Fits coin, sights and body to the radius.
    void mUpdateRadius();

    // --- Where an enemy faces: degrees clockwise from straight down. Its weak point is at its back.

    void mSetDirectionAngle(int degrees, bool sightOnly = false);
    /// `other` is whom it turns to or from, for the types that need one.
    void changeDirection(const ZynBattleData* other, kChangeDirectionType type);

    // --- What it passes through

    bool isBattleThrough() const;
    bool isBattleTargetThrough(const ZynBattleData& other) const;
    bool isBattleThroughGadget(const ZynBattleData& gadget) const;
    bool isAiTargetThrough() const;
    /// Whether it passes walls by a skill's states, or as a flying gadget.
    bool isNotBattleThroughSkillCheck() const;
    bool isMoveGadgetWallThrough() const;
    /// Whether one of its skills keeps it where it is.
    bool isHeldBySkill() const;
    /// The same, or it fights for the other side: then it only goes when an action of its own comes.
    bool isSkillMoveDisabled() const;
    /// Whether the player can launch it; `automatic`: whether it can launch itself.
    bool isOperate(bool automatic = false) const;

    void mSetMoveSmoke(bool smokes) { mMoveSmoke = smokes; }
    void mSetMoveEffectElapsedTime(float seconds) { mMoveEffectElapsedTime = seconds; }

    // Its own values, before skills and states.
    float mMoveTick = 0;
    int mInitialVelocity = 0;
    float mRadius = 0;
    float mDensity = 1;
    float mFriction = 0.1f;

    // Factors of its reach.
    float mMoveTickRateA = 1; ///< of its extra actions
    float mMoveTickRateB = 1; ///< the strength of the launch
    float mMoveTickRateC = 1; ///< of a heavy move

    int mDirectionAngle = 0;
    b2Vec2 mGadgetMoveOffset{0, 0};
    b2Vec2 mLastVelocity{0, 0}; ///< before a skill stopped it
    bool mMoveSmoke = false;
    float mMoveEffectElapsedTime = 0;

private:
    struct MoveInfluenceData {
        const ZynBattleData* source;
        float movable, density, friction;
    };

    float influence(float MoveInfluenceData::*ratio) const;
    float areaFactor() const;
    float ticksAt(float factor) const;
    float speedFactor() const;
    bool moveAtFullSpeed(int tick, Body body, const ZynBattleData* companion);

    ZynBattleData& unit_;
    std::vector<MoveInfluenceData> influences_;
    mutable bool isReckoningReach_ = false;
};

/// The radius of an area that grows with the unit's hit points; 0 without a unit.
float getRadiusAreaAroundHpChangeSize(const ZynBattleData* unit, float rate, float base);

} // namespace Zyn
