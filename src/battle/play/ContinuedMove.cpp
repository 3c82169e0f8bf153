#include "battle/play/ContinuedMove.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/field/SkillGadgets.h"
#include "battle/flow/EnemyAi.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/ZynBattleData.h"

namespace Zyn {
namespace {

/// Puts the unit just off the wall and sends it along. In the corner that it has come out of, it keeps to the
/// wall that it has turned to.
void runAlong(const ZynBattleData& wall, ZynBattleData& mover, float speed, bool clockwise)
{
    constexpr float kClearance = 5;
    const float margin = (mover.motion.mGetRadius() + kClearance) / kPointsPerMetre;
    const float left = margin, right = kWorldWidth - margin, bottom = margin, top = kWorldHeight - margin;
    const Body body = mover.body();
    const auto [x, y] = body.position();
    const auto [vx, vy] = body.velocity();
    const float along = clockwise ? speed : -speed;
    const auto run = [&](bool holds, b2Vec2 place, b2Vec2 velocity) {
        if (!holds) return;
        body.moveTo(place);
        body.setVelocity(velocity);
    };

    switch (wall.mCharacterType) {
    case kTopWall: return run((clockwise ? x < right : x > left) || vy >= 0, {x, top}, {along, 0});
    case kRightWall:
        return run(clockwise ? y > bottom || vx >= 0 : y < top || vx <= 0, {right, y}, {0, -along});
    case kBottomWall: return run((clockwise ? x > left : x < right) || vy <= 0, {x, bottom}, {-along, 0});
    case kLeftWall: return run((clockwise ? y < top : y > bottom) || vx <= 0, {left, y}, {0, along});
    default: return;
    }
}

void steer(const SkillRecord& record, ZynBattleData& mover, Continuity how)
{
    flyOn(record.attackData, mover, how);
    const float speed = mover.body().velocity().Length();
    switch (how) {
    case Continuity::Left: mover.body().setVelocity({-speed, 0}); break;
    case Continuity::Right: mover.body().setVelocity({speed, 0}); break;
    case Continuity::AlongWallClockwise:
    case Continuity::AlongWallAnticlockwise:
    case Continuity::AlongWallNoLonger:
        for (const auto& hit : record.targetInfoList)
            if (hit.data == &mover && hit.contactData && hit.contactData->isWall())
                runAlong(*hit.contactData, mover, speed, how != Continuity::AlongWallAnticlockwise);
        break;
    default: break;
    }
}

} // namespace

void continueMove(Battle& battle, const SkillRecord& record)
{
    const Continuity how{record.skillData().continuityMove};
    MoveMoment& move = battle.move;
    switch (how) {
    case Continuity::None: break;
    case Continuity::OnlyLonger: move.mActionFrame = 0; break;
    case Continuity::OnlyTap: move.tapUsed = false; break;
    default:
        if (how != Continuity::AlongWallNoLonger) move.mActionFrame = 0;
        move.tapUsed = record.skillData().continuityMoveTapLock;
        if (record.attackBody) steer(record, *record.attackBody, how);
        mSetSkillGadgetContinueMove(battle);
    }
}

void flyOn(ZynBattleData* user, ZynBattleData& mover, Continuity how)
{
    Battle& battle = mover.battle();
    const Body body = mover.body();
    if (user && !body.isMoving()) body.setVelocity(user->motion.mLastVelocity);
    switch (how) {
    case Continuity::Backwards: body.setVelocity(-body.velocity()); break;
    case Continuity::Unstopped:
        if (user && !battle.field.isStandingBy(user)) user->mVelocityFlag = false;
        break;
    case Continuity::AtStrongest: body.setVelocity(GetVelocityEnemyHpHigh(battle, body.velocity())); break;
    case Continuity::AtTarget:
        if (const ZynBattleData* target = battle.queue.phase.firstTarget())
            mSetContinueMoveTarget(mover, target);
        break;
    default: break;
    }
}

} // namespace Zyn
