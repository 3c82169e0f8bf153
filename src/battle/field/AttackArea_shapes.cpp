// The shape of each kind of area.

#include "battle/Battle.h"
#include "battle/field/AttackArea.h"
#include "battle/field/Field.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/field/Ranges.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/UnitView.h"

#include <algorithm>

using engine::Point;
using engine::radians;
using namespace ZynAi_Func;

namespace Zyn {
namespace {

constexpr Point kMiddle{kFieldSize.width / 2, kFieldSize.height / 2};
constexpr float kCrossThickness = 60;

/// One candidate, and an area that is held against it.
struct Probe {
    Point from, to;
    const ZynBattleData* attacker;
    const ZynBattleData& candidate;
    const BattleAttackAreaData& area;

    Battle& battle = candidate.battle();
    Outline body = candidate.body();
    Point centre = from + Point{area.offsetX, area.offsetY};
    float w = area.areaTypeW;
    float h = area.areaTypeH;
    float angle = radians(static_cast<float>(area.rot));

    bool isInside() const;

    bool inCircle(Point at, float radius) const { return mOnSkillRange(at, body, radius); }
    bool onWalls() const { return OnWallRange(battle.field.mWallBodies, body, area); }
    /// Its bars lie like the field's diagonals.
    bool inX(Point at) const { return OnXRange(at, body, w, std::atan2(kMiddle.y, kMiddle.x), angle); }
    bool inZigzag() const;
    bool inSlide() const;
    bool inTrail() const;
    bool inBarrierThatMayHit() const;
    bool inSmashRange() const;
    bool nearChosenPlace() const;
    template <class Test>
    bool nearOwnGadget(Test counts) const;
    bool isNamedGadget(const ZynBattleData& gadget) const;

    const CharacterSkillInfo* shownSkill() const { return attacker ? attacker->view.mAttackAreaSkill.get() : nullptr; }
    float shownDegrees() const { return attacker ? attacker->view.getRotAttackAreaRot() : 0; }
};

bool carriesAttack(const ZynBattleData& gadget)
{
    return gadget.getGadgetData()->moveTakeoverFlag;
}

/// A band along either side, and one across from corner to corner.
bool Probe::inZigzag() const
{
    return OnSquareRange({w / 2, kMiddle.y}, body, {w, kEndlessBar}, 0) ||
           OnSquareRange({kFieldSize.width - w / 2, kMiddle.y}, body, {w, kEndlessBar}, 0) ||
           OnSquareRange(kMiddle, body, {kEndlessBar, w}, -std::atan2(kMiddle.y, (kFieldSize.width - w) / 2));
}

bool Probe::inSlide() const
{
    const Point ahead = Point{std::cos(angle), std::sin(angle)} * std::hypot(w / 2, h / 2);
    return OnSquareRange(centre + ahead, body, {w, h}, radians(90 - static_cast<float>(area.rot)));
}

/// From the first point to the second.
bool Probe::inTrail() const
{
    const Point back = from - to;
    const float degrees = -(std::atan2(back.y, back.x) * kDegreesPerRadian + 90);
    return OnSquareTraceRotRange(centre, body, w, gGetSimpleDistance(from, to), degrees);
}

bool Probe::inBarrierThatMayHit() const
{
    return shownSkill() && std::ranges::any_of(shownSkill()->linked, [&](const auto& piece) {
               const BattleAttackAreaData& pieceArea = piece->data().attackArea;
               return mCheckAttackArea(attacker, candidate, pieceArea) &&
                      OnBarrierRangeAreaCheck(pieceArea, body, centre);
           });
}

bool Probe::inSmashRange() const
{
    if (!attacker) return true;
    const float gap = gGetSimpleDistance(candidate.body().viewPosition(), from) - candidate.motion.mGetRadius();
    return gap < std::max(0.0f, mGetSmashRange(*attacker, {}).radius);
}

/// The second point is a touch on the screen.
bool Probe::nearChosenPlace() const
{
    if (!battle.actor()) return true;
    const engine::Node* layer = battle.actor()->node().parent();
    return inCircle(to - Point{0, layer ? layer->position().y : 0}, w);
}

template <class Test>
bool Probe::nearOwnGadget(Test counts) const
{
    return battle.field.gadgets().find([&](const ZynBattleData& gadget) {
        const BattleGadgetData* data = gadget.getGadgetData();
        return data && gadget.mSide == kBattleSideId::Own &&
               !isOneOf(data->category, {kCategory{17}, kCategory{21}}) && counts(gadget) &&
               mOnSkillRange(gadget.body(), body, w);
    });
}

/// These areas have a gadget's id in the place of their height.
bool Probe::isNamedGadget(const ZynBattleData& gadget) const
{
    return gadget.getGadgetData()->gadgetId == toInteger<int>(h);
}

bool Probe::isInside() const
{
    switch (area.areaType) {
    // Circles.
    case kAreaType{1}:
    case kAreaType{5}:
    case kAreaType{10}:
    case kAreaType{20}:
    case kAreaType{23}:
    case kAreaType{35}:
    case kAreaType{48}:
    case kAreaType{50}:
    case kAreaType{52}:
    case kAreaType{56}:
    case kAreaType{62}:
    case kAreaType{67}:
    case kAreaType{68}:
    case kAreaType{70}: return inCircle(centre, w);
    case kAreaType{14}: return inCircle(to, w);
    case kAreaType{18}: return mOutSkillRange(centre, body, w);
    case kAreaType{43}: return inCircle({area.offsetX, area.offsetY}, w);
    case kAreaType{53}: return inSmashRange();
    case kAreaType{54}: return nearChosenPlace();
    case kAreaType{61}: return to.length() >= b2_epsilon && inCircle(to, w);
    case kAreaType{73}: return inCircle(centre, getRadiusAreaAroundHpChangeSize(attacker, h, w));
    case kAreaType{24}: return OnAnnulusRange(centre, body, h, w);
    case kAreaType{22}: return OnFanRange(centre, body, h, w, shownDegrees());
    case kAreaType{77}:
        return attacker && attacker->view.isVisibleSkillGaugeRateRotAttackArea() &&
               OnFanRange(centre, body, h, w, attacker->view.getSkillGaugeRateRotAttackArea());

    // Rectangles.
    case kAreaType{2}:
    case kAreaType{30}: return OnSquareRange(centre, body, {w, h}, angle);
    case kAreaType{7}: return OnLineRange(centre, to, body, w);
    case kAreaType{25}: return OnSquareTraceRotRange(centre, body, w, h, shownDegrees());
    case kAreaType{27}: return OnSquareRange({w, h}, body, {area.offsetX, area.offsetY}, angle);
    case kAreaType{44}: return OnSquareRange(kMiddle, body, {w, h}, angle);
    case kAreaType{55}: return inSlide();
    case kAreaType{64}:
    case kAreaType{81}: return inTrail();

    // Crosses.
    case kAreaType{11}: return OnCrossRange(centre, body, {w, h}, kCrossThickness, angle);
    case kAreaType{15}: return inX(kMiddle);
    case kAreaType{29}:
    case kAreaType{32}: return OnCrossRange(centre, body, {kEndlessBar, kEndlessBar}, w, angle) || inX(centre);
    case kAreaType{33}: return OnCrossRange(centre, body, {h, h}, w, angle);
    case kAreaType{34}: return inX(centre);
    case kAreaType{38}: return inZigzag();
    case kAreaType{41}: return OnCrossWHRange(centre, body, {h, w}, kEndlessBar, angle);
    case kAreaType{47}: return OnCrossWHRange(kMiddle, body, {h, w}, kEndlessBar, angle);

    // Walls and barriers.
    case kAreaType{9}: return onWalls();
    case kAreaType{13}: return inCircle(centre, w) || onWalls();
    case kAreaType{28}: return OnBarrierRange(shownSkill(), body, centre);
    case kAreaType{31}: return OnBarrierMoveRange(centre, shownSkill(), body);
    case kAreaType{51}: return inBarrierThatMayHit();

    // Around gadgets.
    case kAreaType{21}: return nearOwnGadget(carriesAttack);
    case kAreaType{74}:
        return nearOwnGadget([&](auto& gadget) { return carriesAttack(gadget) && isNamedGadget(gadget); });
    case kAreaType{75}:
        return nearOwnGadget([&](auto& gadget) { return gadget.mGadgetOwner == attacker && isNamedGadget(gadget); });
    case kAreaType{59}:
    case kAreaType{65}: {
        const ZynBattleData* gadget = getMoveGadgetBattleData(battle);
        if (!gadget) return false;
        const Point place = gadget->body().viewPosition();
        return inCircle(place, area.areaType == kAreaType{65}
                                   ? getChangeAroundLength_MoveRate(*gadget, area)
                                   : getChangeAroundLength_SelectTergetPosToTargetPos(battle, place, area));
    }

    // No shape.
    case kAreaType{3}: // whom it has touched, which only the contact knows
    case kAreaType{84}: return false;
    case kAreaType{4}:
        return !(attacker && attacker->isActiveState(kBattleState{328}) &&
                 candidate.isActiveState(kBattleState{328}));
    case kAreaType{6}: return &candidate == attacker;
    case kAreaType{42}: return candidate.mIsRepop;
    case kAreaType{63}: return !battle.action.smallTargets.empty();
    default: return true;
    }
}

} // namespace

bool mCheckAttackAreaRange(Point from, Point to, const ZynBattleData* attacker, const ZynBattleData& candidate,
                           const BattleAttackAreaData& area)
{
    return Probe{from, to, attacker, candidate, area}.isInside();
}

void mFixSlideAttackAreaRot(const Battle& battle, BattleAttackAreaData& area)
{
    if (area.areaType != kAreaType{55}) return;
    const Point slide = battle.action.mExtraSlide.end - battle.action.mExtraSlide.start;
    area.rot = toInteger<int>(static_cast<float>(area.rot) + std::atan2(slide.y, slide.x) * kDegreesPerRadian);
}

} // namespace Zyn
