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

    const CharacterSkillInfo* shownSkill() const
    {
        return attacker ? attacker->view.mAttackAreaSkill.get() : nullptr;
    }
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
    const float gap =
        gGetSimpleDistance(candidate.body().viewPosition(), from) - candidate.motion.mGetRadius();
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
               !isOneOf(data->category, {kCategory::LaunchedCopy, kCategory::IronBall2}) && counts(gadget) &&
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
    case kAreaType::Circle:
    case kAreaType::NearestInCircle:
    case kAreaType::FarthestInCircle:
    case kAreaType::MovingCircle:
    case kAreaType::CircleWithRing:
    case kAreaType::AroundNearest:
    case kAreaType::MineCircle:
    case kAreaType::DarkMineCircle:
    case kAreaType::HeartCircle:
    case kAreaType::AroundFarthest:
    case kAreaType::AroundChosen:
    case kAreaType::CircleWithGauge:
    case kAreaType::AroundNearestWithoutIt:
    case kAreaType::AroundActor: return inCircle(centre, w);
    case kAreaType::CircleAtTarget: return inCircle(to, w);
    case kAreaType::OutsideCircle: return mOutSkillRange(centre, body, w);
    case kAreaType::FixedCircle: return inCircle({area.offsetX, area.offsetY}, w);
    case kAreaType::SmashRange: return inSmashRange();
    case kAreaType::CircleAtTap: return nearChosenPlace();
    case kAreaType::CircleAtSmashed: return to.length() >= b2_epsilon && inCircle(to, w);
    case kAreaType::CircleByMaxHp: return inCircle(centre, getRadiusAreaAroundHpChangeSize(attacker, h, w));
    case kAreaType::Ring: return OnAnnulusRange(centre, body, h, w);
    case kAreaType::Fan: return OnFanRange(centre, body, h, w, shownDegrees());
    case kAreaType::FanWithGauge:
        return attacker && attacker->view.isVisibleSkillGaugeRateRotAttackArea() &&
               OnFanRange(centre, body, h, w, attacker->view.getSkillGaugeRateRotAttackArea());

    // Rectangles.
    case kAreaType::Rectangle:
    case kAreaType::OffsetRectangle: return OnSquareRange(centre, body, {w, h}, angle);
    case kAreaType::Line: return OnLineRange(centre, to, body, w);
    case kAreaType::BandAhead: return OnSquareTraceRotRange(centre, body, w, h, shownDegrees());
    case kAreaType::FixedRectangle: return OnSquareRange({w, h}, body, {area.offsetX, area.offsetY}, angle);
    case kAreaType::RectangleAtFieldCentre: return OnSquareRange(kMiddle, body, {w, h}, angle);
    case kAreaType::Slide: return inSlide();
    case kAreaType::BandToFriend:
    case kAreaType::BandToGadget: return inTrail();

    // Crosses.
    case kAreaType::Cross: return OnCrossRange(centre, body, {w, h}, kCrossThickness, angle);
    case kAreaType::FieldDiagonals: return inX(kMiddle);
    case kAreaType::Star:
    case kAreaType::ColouredStar:
        return OnCrossRange(centre, body, {kEndlessBar, kEndlessBar}, w, angle) || inX(centre);
    case kAreaType::EvenCross: return OnCrossRange(centre, body, {h, h}, w, angle);
    case kAreaType::Diagonals: return inX(centre);
    case kAreaType::Zigzag: return inZigzag();
    case kAreaType::LongCross: return OnCrossWHRange(centre, body, {h, w}, kEndlessBar, angle);
    case kAreaType::CrossAtFieldCentre: return OnCrossWHRange(kMiddle, body, {h, w}, kEndlessBar, angle);

    // Walls and barriers.
    case kAreaType::Border: return onWalls();
    case kAreaType::CircleAndBorder: return inCircle(centre, w) || onWalls();
    case kAreaType::Barrier: return OnBarrierRange(shownSkill(), body, centre);
    case kAreaType::MovingBarrier: return OnBarrierMoveRange(centre, shownSkill(), body);
    case kAreaType::FilteredBarrier: return inBarrierThatMayHit();

    // Around gadgets.
    case kAreaType::AroundMovingGadgets: return nearOwnGadget(carriesAttack);
    case kAreaType::AroundMovingGadgetsOfId:
        return nearOwnGadget([&](auto& gadget) { return carriesAttack(gadget) && isNamedGadget(gadget); });
    case kAreaType::AroundOwnGadgetsOfId:
        return nearOwnGadget(
            [&](auto& gadget) { return gadget.mGadgetOwner == attacker && isNamedGadget(gadget); });
    case kAreaType::AroundGadgetByDistance:
    case kAreaType::AroundGadgetByMove: {
        const auto reach = getMoveGadgetPosAndAroundLength(battle, area);
        return reach && inCircle(reach->centre, reach->radius);
    }

    // No shape.
    case kAreaType::Contact: // whom it has touched, which only the contact knows
    case kAreaType::SmallerFriends:
    case kAreaType::SmashedEnemy: return false;
    case kAreaType::Nearest:
        return !(attacker && attacker->isActiveState(kBattleState::NearestSkipsFellows) &&
                 candidate.isActiveState(kBattleState::NearestSkipsFellows));
    case kAreaType::Self: return &candidate == attacker;
    case kAreaType::Newcomer: return candidate.mIsRepop;
    default: return true;
    }
}

} // namespace

bool mCheckAttackAreaRange(Point from, Point to, const ZynBattleData* attacker,
                           const ZynBattleData& candidate, const BattleAttackAreaData& area)
{
    return Probe{from, to, attacker, candidate, area}.isInside();
}

void mFixSlideAttackAreaRot(const Battle& battle, BattleAttackAreaData& area)
{
    if (area.areaType != kAreaType::Slide) return;
    const Point slide = battle.action.mExtraSlide.end - battle.action.mExtraSlide.start;
    area.rot =
        toInteger<int>(static_cast<float>(area.rot) + std::atan2(slide.y, slide.x) * kDegreesPerRadian);
}

} // namespace Zyn
