#include "battle/field/SkillGadgets.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/field/Targets.h"
#include "battle/field/Teleports.h"
#include "battle/flow/Flow.h"
#include "battle/input/Aim.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

#include <box2d/b2_shape.h>
#include <cmath>

using namespace engine;

namespace Zyn {
namespace {

using Listed = BattleSkillGadget::PosData;

// --- Sending off

/// Where a gadget flies: its `continuityMove`. Any other goes the way of its owner.
enum Course { kToChosen = 1, kToHealthiest = 2, kWithActor = 3, kToActor = 4 };

/// `along`, turned so that it leads from the gadget to that point of the view.
b2Vec2 turnedTowards(b2Vec2 along, const ZynBattleData& gadget, Point goal)
{
    b2Vec2 way = viewToPhysics_All(goal) - gadget.body().position();
    return way.Normalize() > 0 ? along.Length() * way : along;
}

b2Vec2 courseOf(const ZynBattleData& gadget, const ZynBattleData& sender)
{
    const Battle& battle = gadget.battle();
    const ZynBattleData* actor = battle.actor();
    const b2Vec2 own = sender.motion.mLastVelocity;
    switch (gadget.getGadgetData()->continuityMove) {
    case kToChosen: return turnedTowards({0, 1}, gadget, battle.action.skillPoint);
    case kToHealthiest: {
        const ZynBattleData* goal = getHpHighBody(&sender, gadget.position(),
                                                  {.areaType = kAreaType::MostHp, .targetSide = kOpponents});
        return goal ? turnedTowards(own, gadget, goal->position()) : own;
    }
    case kWithActor: return actor ? actor->motion.mLastVelocity : own;
    case kToActor: return actor ? turnedTowards(actor->motion.mLastVelocity, gadget, actor->position()) : own;
    default: return own;
    }
}

void send(ZynBattleData& gadget, b2Vec2 velocity)
{
    gadget.body().setVelocity(velocity);
    gadget.body().setLinearDamping(gadget.getGadgetData()->moveAttenuationRate);
}

/// At its own share of the launch speed. `turn` is clockwise, in degrees.
void launch(ZynBattleData& gadget, b2Vec2 course, float turn)
{
    const float heading = 90 - std::atan2(course.y, course.x) * kDegreesPerRadian;
    send(gadget, gadget.getGadgetData()->moveMullSpeed * launchVelocity(heading + turn));
}

// --- Placing

/// How many gadgets an entry places, and where: its `type`. Any other lays its listed places once.
enum Pattern {
    kByCombo = 1,
    kAtTargets = 2,
    kInCircle = 3,
    kScattered = 4,
    kScatteredByCharm = 5,
    kAtTargetsWithout = 6, ///< that no gadget follows yet
    kAtTargetsWith = 7,
};

/// Whether the targets place the gadgets, in the attacker's stead.
bool isPlacedByTargets(const ZynBattleData* attacker, const BattleSkillData& data)
{
    return attacker && attacker->isActiveState(kBattleState::GadgetsAtTargets) &&
           data.actionType == kActionType::LifePoint &&
           data.actionTypeParamSub == numberOf(kBattleState::GadgetsAtTargets);
}

kPosType posTypeOf(const Listed& listed)
{
    using enum kPosType;
    if (listed.wallPos) return BesideWall;
    if (listed.posType != 0) return kPosType{listed.posType};
    return listed.absolute          ? Absolute
           : listed.targetPos       ? Target
           : listed.screencenterPos ? FieldCentre
                                    : Point;
}

bool isFollowed(const ZynBattleData& unit)
{
    return unit.battle().field.gadgets().find(
        [&](const ZynBattleData& gadget) { return gadget.mGadgetParent == &unit && !gadget.mDeadFlag; });
}

/// Lays out the gadgets of one entry of a skill.
class Layout {
public:
    /// `placed` has those of the skill's earlier entries, and receives the new ones.
    Layout(const GadgetPlacing& placing, const BattleSkillGadget& entry, Units& placed)
        : placing_(placing), entry_(entry), placed_(placed), user_(placing.user), battle_(user_.battle()),
          room_(roomFor(placing.gadget, placing.gadget.mIsSpacing() ? kSpacing : 0))
    {
        if (isOneOf(entry.type, {kAtTargets, kAtTargetsWithout, kAtTargetsWith}))
            targets_ = battle_.queue.phase.mGetTargetList();
    }

    void lay()
    {
        const int rounds = std::min(count(), gadgetsToSpare(battle_));
        for (int round = 0; round < rounds; ++round) {
            switch (entry_.type) {
            case kInCircle: place(onField(onCircle(round * (360 / rounds)))); break;
            case kScattered:
            case kScatteredByCharm:
                if (const auto point = freeSpot()) place(*point);
                break;
            default: layListed(); break;
            }
        }
    }

private:
    static constexpr float kSpacing = 27; // room for a coin to pass between solid gadgets
    static constexpr int kTries = 10;

    int count() const
    {
        const int param = entry_.typeParam;
        switch (entry_.type) {
        case kByCombo: return std::min(quotient(battle_.comboCount(), param) + entry_.min, entry_.max);
        case kInCircle:
        case kScattered: return param;
        case kScatteredByCharm: return param * user_.card().remainingCharm;
        case kAtTargets:
        case kAtTargetsWithout:
        case kAtTargetsWith: return (param != 0 ? param : 1) * static_cast<int>(targets_.size());
        default: return 1;
        }
    }

    // --- Places

    Point onCircle(int degrees) const
    {
        constexpr float kRadius = 75;
        const float angle = asFloat(degrees) / kDegreesPerRadian;
        return placing_.point +
               Point{std::trunc(kRadius * std::sin(angle)), std::trunc(kRadius * std::cos(angle))};
    }

    /// For a user who passes walls, the field goes on at its other edge.
    Point onField(Point point) const
    {
        const bool wraps = isWallThrough(user_);
        const auto within = [&](float at, float length) {
            if (!wraps) return std::clamp(at, 0.0f, length);
            return at < 0 ? at + length : at >= length ? at - length : at;
        };
        return {within(point.x, kFieldSize.width), within(point.y, kFieldSize.height)};
    }

    std::optional<Point> freeSpot() const
    {
        for (int attempt = 0; attempt < kTries; ++attempt)
            if (const auto spot = gGetFreePos(battle_.field, *room_, gGetRandomFieldPos(placing_.gadget.w)))
                return spot;
        return std::nullopt;
    }

    /// It only keeps clear of the skill's other gadgets.
    std::optional<Point> spotNear(Point point, int range) const
    {
        for (int attempt = 0; attempt < kTries; ++attempt) {
            const float angle = asFloat(getRandom(0, 360)) / kDegreesPerRadian;
            const float distance = asFloat(getRandom(0, range));
            const Point spot = onField(point + Point{std::cos(angle), std::sin(angle)} * distance);
            const Outline room = placed(*room_, viewToPhysics_All(spot));
            if (std::ranges::none_of(placed_,
                                     [&](ZynBattleData* other) { return overlap(room, other->body()); }))
                return spot;
        }
        return std::nullopt;
    }

    std::optional<Point> spotFor(const Listed& listed, const ZynBattleData* target) const
    {
        constexpr int kAnywhere = 1000;
        if (listed.randomRange >= kAnywhere) return freeSpot();
        const Point point = onField(mGetSkillGadgetPosition(placing_, posTypeOf(listed), listed, target));
        return listed.randomRange > 0 ? spotNear(point, listed.randomRange) : point;
    }

    // --- Gadgets

    /// The next that may get gadgets. Who gets several has its turn again; else null when they are used up.
    ZynBattleData* nextTarget()
    {
        if (entry_.type == kAtTargets && next_ == targets_.size()) next_ = 0;
        while (next_ < targets_.size()) {
            ZynBattleData* target = targets_[next_++];
            if (entry_.type != (isFollowed(*target) ? kAtTargetsWithout : kAtTargetsWith)) return target;
        }
        return nullptr;
    }

    /// All listed places belong to one target.
    void layListed()
    {
        ZynBattleData* target = nextTarget();
        if (!target && isOneOf(entry_.type, {kAtTargetsWithout, kAtTargetsWith})) return;
        for (const Listed& listed : entry_.positionList) {
            const std::optional<Point> spot = spotFor(listed, target);
            if (!spot) continue;

            ZynBattleData& gadget = place(*spot);
            tie(gadget, listed);
            if (target) gadget.mGadgetParent = target;
            if (placing_.gadget.moveTakeoverFlag) launch(gadget, courseOf(gadget, user_), turnOf(listed));
            if (placing_.skill.data().getCalcedCost(false, 0, false) == 0) mSetSkillGadgetEffect(gadget);
        }
    }

    ZynBattleData& place(Point point)
    {
        return *placed_.emplace_back(&mSetSkillGadgetPosition(placing_, point));
    }

    /// Whose death takes the gadget along.
    void tie(ZynBattleData& gadget, const Listed& listed) const
    {
        ZynBattleData* attacker = battle_.queue.phase.mGetAttackData();
        if (attacker != &user_ && isPlacedByTargets(attacker, placing_.skill.data()))
            attacker->links.mSetChildObject(gadget);
        if (listed.link)
            user_.links.mSetChainObject(&placing_.skill, gadget, true);
        else if (placing_.gadget.linkParentDeathBreak)
            user_.links.mSetChildObject(gadget);
    }

    /// A user who has lost its bearings throws straight.
    float turnOf(const Listed& listed) const
    {
        const bool isLost =
            user_.isActiveState(kBattleState::GoesBackwards) || mCheckConfusionIconState(user_);
        return isLost ? 0 : asFloat(listed.moveAngle);
    }

    const GadgetPlacing& placing_;
    const BattleSkillGadget& entry_;
    Units& placed_;
    ZynBattleData& user_;
    Battle& battle_;
    std::unique_ptr<b2Shape> room_;
    Units targets_;
    size_t next_ = 0;
};

// --- Teleports

Skills linkedSkillsOf(const ZynBattleData& unit)
{
    Skills linked;
    for (const auto& skill : unit.skills.all())
        linked.insert(linked.end(), skill->linked.begin(), skill->linked.end());
    return linked;
}

/// A flight goes on from there, and takes the picture along. At rest nothing else would.
Point teleport(ZynBattleData& unit, bool anywhere)
{
    Battle& battle = unit.battle();
    const Point arrival = calculateTeleportPos(unit, anywhere);
    if (battle.flow.isIn({kStepBattle})) return arrival;
    showAtBody(unit);
    if (&unit == battle.action.mOperateBody) battle.aim.setCandidate(unit); // a finger may hold its coin
    return arrival;
}

/// False when it finds nobody where the unit has arrived.
bool strikesOnArrival(ZynBattleData& unit, CharacterSkillInfo& skill, Point arrival)
{
    Trigger trigger(unit);
    trigger.position = arrival;
    if (!trigger.findsTarget(skill)) return false;
    trigger.queue(skill).teleport = true;
    return true;
}

} // namespace

Units mSetSkillGadget(ZynBattleData& user, CharacterSkillInfo& skill, Point point)
{
    const BattleSkillData& data = skill.data();
    const bool namesGadgets =
        isOneOf(data.actionType, {kActionType::DeathLeavingGadget, kActionType::PlaceMasterGadget});
    Units placed;
    for (const BattleSkillGadget& entry : data.gadgetData)
        if (const BattleGadgetData* gadget =
                namesGadgets ? gAddGadgetData(entry.gadget.gadgetId) : &entry.gadget)
            Layout({user, skill, *gadget, gadgetAttack(&user, entry), point}, entry, placed).lay();
    return placed;
}

Units mSetSkillGadget(Battle& battle)
{
    SkillEffectPhaseData& phase = battle.queue.phase;
    CharacterSkillInfo* skill = phase.mGetSkillData();
    ZynBattleData* attacker = phase.mGetAttackData();
    if (std::exchange(phase.marks.gadgetsPlaced, true) || !skill || !attacker) return {};

    Units placed;
    for (ZynBattleData* user :
         isPlacedByTargets(attacker, skill->data()) ? phase.mGetTargetList() : Units{attacker})
        std::ranges::copy(mSetSkillGadget(*user, *skill, user->position()), std::back_inserter(placed));
    hideCostPayers(phase);
    return placed;
}

void mCallBack_SetSkillGadget(ZynBattleData& user, CharacterSkillInfo& skill)
{
    mSetSkillGadget(user, skill, user.position());
}

void mMoveSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* unit,
                        const CharacterSkillInfo* skill, bool onlyOwn)
{
    for (ZynBattleData* gadget : gadgetsWithId(battle, gadgetId, nullptr)) {
        if (!gadget->getGadgetData()->moveTakeoverFlag || (onlyOwn && gadget->mGadgetOwner != unit)) continue;
        if (!unit)
            mMoveStopSkillGadgetId(battle, gadgetId, nullptr);
        else if (!skill)
            send(*gadget, courseOf(*gadget, *unit));
        else
            launch(*gadget, courseOf(*gadget, *unit),
                   skill->data().damageCalcParam != 0 ? skill->data().damageRate : 0);
    }
}

void mSetSkillGadgetContinueMove(Battle& battle)
{
    for (const ZynBattleData& gadget : battle.field.gadgets())
        if (mCheckSkillGadgetContinueMove(gadget))
            mMoveSkillGadgetId(battle, gadget.getGadgetData()->gadgetId, gadget.mGadgetOwner, nullptr, true);
}

void mCheckInterfereSkillGadget(Battle& battle, const SkillRecord& record)
{
    using enum kEffectType;
    const ZynBattleData* user = record.attackData;
    const int which = record.skillData().damageCalcParam;
    switch (record.skillData().effectType) {
    case BreakGadgetCategory: return mDealSkillGadget(battle, kCategory{which}, nullptr);
    case BreakOwnGadgetCategory: return mDealSkillGadget(battle, kCategory{which}, user);
    case BreakGadget: return mDealSkillGadgetId(battle, which, nullptr);
    case BreakOwnGadget: return mDealSkillGadgetId(battle, which, user);
    case HideOwnGadget: return mHideSkillGadgetId(battle, which, user);
    case StopOwnGadget: return mMoveStopSkillGadgetId(battle, which, user);
    case LaunchGadget: return mMoveSkillGadgetId(battle, which, user, record.skillInfo, false);
    case LaunchOwnGadget: return mMoveSkillGadgetId(battle, which, user, record.skillInfo, true);
    default: return;
    }
}

void callBack_RandomTeleportationWhenAttacked(ZynBattleData& unit)
{
    const Point arrival = teleport(unit, true);
    for (const auto& skill : linkedSkillsOf(unit))
        if (skill->data().actionType == kActionType::AfterTeleportWhenHit &&
            !strikesOnArrival(unit, *skill, arrival))
            return;
}

void callBack_RandomTeleportation(ZynBattleData& unit)
{
    const Point arrival = teleport(unit, false);
    for (const auto& skill : linkedSkillsOf(unit)) {
        const BattleSkillData& data = skill->data();
        if (data.actionType == kActionType::AfterTeleport) {
            if (!strikesOnArrival(unit, *skill, arrival)) return;
            unit.battle().queue.removeUseSkillFromList(&unit, data.battleSkillId);
        } else if (data.effectType == kEffectType::RandomTeleport && skill->useCounter > 0) {
            Trigger(unit).queue(*skill, {.at = unit.position()});
        }
    }
}

void callbackFunctionImmediately(Battle& battle)
{
    const SkillEffectPhaseData& phase = battle.queue.phase;
    Node& screen = battle.stage.screen();
    if (phase.skillData().effectType != kEffectType::RandomTeleport || !screen.isRunning(kTeleportTag))
        return;
    screen.stopAction(kTeleportTag);
    if (ZynBattleData* unit = phase.mGetAttackBody()) callBack_RandomTeleportation(*unit);
}

void mRemoveCloneUnitMedal(ZynBattleData& unit, int clones)
{
    const StateData* state = getActiveCloneState(unit);
    if (!state || unit.mUnitCloneNumber == 0) return;
    const kBattleState kind = state->id();

    unit.mRemoveUnitCloneNumber(clones);
    unit.view.mEraseMedalClone(toInteger<int>(state->mGetTotalPower()));
    unit.view.mSetMedalClone();
    if (kind == kBattleState::Clones && unit.isActiveState(kBattleState::GaugeForLostClone) &&
        !unit.area.mGetActiveAreaState(kAreaState::NoGaugeGain)) {
        constexpr int kPointsForClone = 5000;
        unit.battle().points.mAddSkillPoint(kPointsForClone, &unit);
        playOnce(unit.battle().stage.screen(), "zyn_common_0001_skill_gauge_up_0001_root.ssd",
                 {.at = {119, 74}, .z = 17});
    }
    if (unit.mUnitCloneNumber == 0) unit.states.mRemoveStateImmediately(kind);
}

} // namespace Zyn
