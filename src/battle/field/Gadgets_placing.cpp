// Where a skill's gadget comes to lie, and how it appears.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/field/Teleports.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/view/Stage.h"

using namespace engine;

namespace Zyn {
namespace {

Point behind(const ZynBattleData& unit, Point point, float distance)
{
    // The unit's present course counts or, at rest, its last one, and the step leads back along
    // it: moving right, with a distance of 30, (100, 50) becomes (70, 50). A zero vector is left
    // as it is by Normalize, so a unit without any course yields the point itself.
    b2Vec2 course = unit.body().isMoving() ? unit.body().velocity() : unit.motion.mLastVelocity;
    course.Normalize();
    return point - Point{course.x, course.y} * distance;
}

/// A gadget that is going to move must begin on the field.
Point keptOnField(Point point, const BattleGadgetData& gadget)
{
    if (!gadget.moveTakeoverFlag) return point;
    // With moveWallPassingFlag unset, just the point itself is brought inside: on the width of
    // 320, 330 becomes 319. With it set, the gadget's extent counts too: for an extent of 20, 10
    // becomes 21 and 330 becomes 299.
    const auto kept = [&](float at, float extent, float length) {
        if (!gadget.moveWallPassingFlag) return at < 0 ? 0 : at >= length ? length - 1 : at;
        return at < extent ? extent + 1 : at >= length - extent ? length - extent - 1 : at;
    };
    return {kept(point.x, gadget.w, kFieldSize.width), kept(point.y, gadget.h, kFieldSize.height)};
}

/// One step along the wall, against the clock or with it. At the wall's end the step turns the corner.
Point besideWall(Point point, int wall, float unitRadius, bool clockwise)
{
    constexpr float kGap = 25;
    constexpr struct {
        int wall;
        Point along, roundCorner;
    } kSteps[] = {
        {kTopWall, {-1, 0}, {0, -1}},
        {kRightWall, {0, 1}, {-1, 0}},
        {kBottomWall, {1, 0}, {0, 1}},
        {kLeftWall, {0, -1}, {1, 0}},
    };
    // The ways in the table run counter-clockwise around the field, so the sign of the step alone
    // picks the sense.
    const float step = (unitRadius + kGap) * (clockwise ? -1 : 1);
    for (const auto& way : kSteps) {
        if (way.wall != wall) continue;
        Point next = point + way.along * step;
        const bool lies = way.along.x != 0;
        // A reference into `next`: what is written to it further down moves the result.
        float& at = lies ? next.x : next.y;
        const float length = lies ? kFieldSize.width : kFieldSize.height;
        const bool descends = (way.along.x + way.along.y) * step < 0;
        if (descends ? at >= 0 : at <= length) return next;
        // A counter-clockwise step of 40 along the top wall from (30, 380) would end at x = -10.
        // So x becomes 25, and the turn leads down the left wall to (25, 340).
        at = descends ? kGap : length - kGap;
        return next + way.roundCorner * step;
    }
    // Wall 0, which stands for a target that is null or no wall, matches no entry, and the point
    // stays where it was.
    return point;
}

// Takes a point of the view and puts the slant in itself, so callers must not: a y of 100 goes in
// as 120. Entering the gadget in the phase's costs under its skill is what lets hideCostPayers and
// mCreateSkillGadgetView reach it.
ZynBattleData& createForActivation(Battle& battle, Point point, const BattleGadgetData& data,
                                   ZynBattleData* owner, CharacterSkillInfo& skill, int64_t attack)
{
    ZynBattleData& gadget = initBattleGadget(battle, viewToPhysics(point), data, owner, attack);
    battle.queue.phase.mAddCostData(gadget, &skill, false, false);
    return gadget;
}

} // namespace

// The result is a point of the view, as mSetSkillGadgetPosition expects it. Only BesideWall and
// the default case pass through keptOnField; the other places are taken as they come. A type
// without a case of its own counts as Point.
Point mGetSkillGadgetPosition(const GadgetPlacing& placing, kPosType type,
                              const BattleSkillGadget::PosData& listed, const ZynBattleData* target)
{
    constexpr int kClockwise = 8; // a skill's `continuityMove`
    const Battle& battle = placing.user.battle();
    const Point offset{listed.x, listed.y};
    switch (type) {
    case kPosType::Absolute: return offset;
    case kPosType::Target: return offset + (target ? target->position() : Point());
    case kPosType::FieldCentre: return offset + Point{kFieldSize.width, kFieldSize.height} / 2;
    // Of the listed place, x alone is used here, as the distance.
    case kPosType::Behind: return behind(placing.user, placing.point, listed.x);
    case kPosType::ActivationPoint: return battle.queue.phase.chosenPoint();
    case kPosType::ChosenPoint: return battle.action.skillPoint;
    case kPosType::BesideWall:
        return besideWall(keptOnField(offset + placing.point, placing.gadget),
                          target && target->isWall() ? target->mCharacterType : 0,
                          placing.user.motion.mGetRadius(),
                          placing.skill.data().continuityMove == kClockwise);
    default: return keptOnField(offset + placing.point, placing.gadget);
    }
}

ZynBattleData& mSetSkillGadgetPosition(const GadgetPlacing& placing, Point point)
{
    ZynBattleData& gadget = createForActivation(placing.user.battle(), point, placing.gadget, &placing.user,
                                                placing.skill, placing.attack);
    // The flag is read from the finished gadget, so this can't come before its creation.
    if (gadget.mGadgetTracesParent) mTraceGadgetScale(gadget, placing.user);
    return gadget;
}

int64_t gadgetAttack(const ZynBattleData* user, const BattleSkillGadget& entry)
{
    // An attack of 1000 at a rate of 0.5 gives 500. Without a user there is nothing to multiply,
    // and the gadget gets 0.
    return user ? toInteger(asDouble(user->mGetAttack()) * entry.gadgetAttackRate) : 0;
}

// --- Units that turn into gadgets

Units mChangeTargetGadget(ZynBattleData* attacker, CharacterSkillInfo& skill, const Units& targets)
{
    Units gadgets;
    // Every entry is combined with every target, so two entries and three targets ask for six
    // gadgets.
    for (const BattleSkillGadget& entry : skill.data().changeGadgetData) {
        for (ZynBattleData* target : targets) {
            Battle& battle = target->battle();
            // Asked again before each gadget, as the ones just made count too. When no room is
            // left, the remaining pairs are dropped and the caller gets those made so far.
            if (gadgetsToSpare(battle) == 0) return gadgets;
            gadgets.push_back(&createForActivation(battle, target->position(), entry.gadget, attacker, skill,
                                                   gadgetAttack(attacker, entry)));
            // Records which gadget stands for which unit. mReleaseChangeTargetGadget undoes the
            // change by skill, and releaseLastUnits looks up the partner here.
            battle.field.unitChanges.mAdd(skill, *target, *gadgets.back());
        }
    }
    return gadgets;
}

Units mChangeTargetGadget(Battle& battle)
{
    const SkillEffectPhaseData& phase = battle.queue.phase;
    if (!phase.mGetSkillData()) return {};
    Units gadgets =
        mChangeTargetGadget(phase.mGetAttackData(), *phase.mGetSkillData(), phase.mGetTargetList());
    // Covers the phase's whole cost list, not just the gadgets made here; mCreateSkillGadgetView
    // shows them again.
    hideCostPayers(phase);
    return gadgets;
}

void mReleaseChangeTargetGadget(Battle& battle, const CharacterSkillInfo& skill)
{
    battle.field.unitChanges.mRelease(skill);
}

void releaseLastUnits(Battle& battle)
{
    UnitChangeData& changes = battle.field.unitChanges;
    // One unit without a partner, or with a partner that can be broken, is enough to leave its
    // whole side as it is.
    const auto isOutForGood = [&](const ZynBattleData* unit) {
        const ZynBattleData* partner = changes.partnerOf(*unit);
        return partner && isUnbreakable(*partner);
    };
    for (kBattleSideId side : {kBattleSideId::Own, kBattleSideId::Enemy}) {
        Units left = battle.field.withoutWalls().list();
        // Trims a copy, so the field's own list keeps its units.
        std::erase_if(left, [&](auto* unit) { return unit->getSide() != side || !isFighter(*unit); });
        // A side without fighters passes this test as well, but then the loop below has nothing to
        // release.
        if (!std::ranges::all_of(left, isOutForGood)) continue;
        for (const ZynBattleData* unit : left)
            changes.mReleaseBody(*unit);
    }
}

// --- Appearing

void hideCostPayers(const SkillEffectPhaseData& phase)
{
    for (ZynBattleData* payer : phase.mGetCostList())
        payer->node().setVisible(false);
}

// The counterpart of hideCostPayers. Given a skill, it shows that skill's gadgets and leaves the
// others hidden until their own turn.
void mCreateSkillGadgetView(const SkillEffectPhaseData& phase, const CharacterSkillInfo* skill)
{
    for (ZynBattleData* payer : phase.mGetCostList(skill)) {
        payer->node().setVisible(true);
        mSetSkillGadgetEffect(*payer);
    }
}

void mCallBackSkillGadgetView(Battle&, SkillEffectPhaseData& phase)
{
    mCreateSkillGadgetView(phase, nullptr);
}

void mSetSkillGadgetEffect(const ZynBattleData& gadget)
{
    if (gadget.isGadgetOf(kCategory::Flare))
        playOnce(gadget.battle().stage.mainLayer(), "zyn_effect_bighit_anime_1.ssd",
                 {.at = gadget.position(), .z = 5});
}

} // namespace Zyn
