// The marks that show where a unit's skill will hit: which shape each kind of area has, and what it follows.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/field/Targets.h"
#include "battle/play/SkillPoints.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/view/AreaShapes.h"
#include "battle/view/UnitView.h"

#include <cmath>

using namespace engine;

namespace Zyn {

using namespace UnitTag;
using namespace AreaShapes;

namespace {

constexpr Point kFieldMiddle = Rect({}, kFieldSize).centre();
constexpr const char* kMineCircle = "base_mine.png";

/// Its offset counts in the unit's own scale.
Point offsetOf(const BattleAttackAreaData& area, const Node& root)
{
    return {area.offsetX * root.scaleX(), area.offsetY * root.scaleY()};
}

Ref<Node> placedAt(Point position, const Ref<Node>& shape)
{
    shape->setPosition(position);
    return shape;
}

Ref<Node> turnedAs(const BattleAttackAreaData& area, const Ref<Node>& shape)
{
    shape->setRotation(static_cast<float>(area.rot));
    return shape;
}

Ref<Node> rectangleOf(const BattleAttackAreaData& area)
{
    return turnedAs(area, rectangle({area.areaTypeW, area.areaTypeH}));
}

Ref<Node> longCrossOf(const BattleAttackAreaData& area)
{
    return turnedAs(area, cross({area.areaTypeW, area.areaTypeH}, {kEndless, kEndless}));
}

/// The circles around a unit; null for other areas.
Ref<Node> createAreaCircle(const BattleAttackAreaData& area)
{
    const float radius = area.areaTypeW;
    switch (area.areaType) {
    case kAreaType::Circle:
    case kAreaType::NearestInCircle:
    case kAreaType::FarthestInCircle:
    case kAreaType::MovingCircle:
    case kAreaType::CircleAndBorder: return createAreaCircleSprite(radius);
    case kAreaType::OutsideCircle: return createAreaCircleSprite(2 * radius, "base_skill_other.png");
    case kAreaType::MineCircle: return createAreaCircleSprite(radius, kMineCircle);
    case kAreaType::HeartCircle: return createAreaCircleSprite(radius, "base_skill_heart.png");
    case kAreaType::DarkMineCircle: {
        const Ref<Node> circle = createAreaCircleSprite(radius, kMineCircle);
        circle->setColour(kBlack);
        return circle;
    }
    default: return nullptr;
    }
}

/// A barrier is made of the areas of its linked skills. Null when `pieceOf` gives none.
template <class PieceOf>
Ref<Node> barrier(const CharacterSkillInfo& skill, const PieceOf& pieceOf)
{
    const Ref<Node> shape = group(kFaint);
    for (const auto& linked : skill.linked) {
        const Ref<Node> piece = pieceOf(linked->data());
        if (!piece) continue;
        piece->setOpacity(255);
        shape->addChild(piece);
    }
    return shape->children().empty() ? nullptr : shape;
}

Ref<Node> pieceOnUnit(const BattleSkillData& skill)
{
    const BattleAttackAreaData& area = skill.attackArea;
    if (skill.removeAttackArea) return nullptr;
    if (area.areaType == kAreaType::OffsetRectangle)
        return placedAt({area.offsetX, area.offsetY}, rectangleOf(area));
    return isOneOf(area.areaType, {kAreaType::Circle, kAreaType::MineCircle, kAreaType::DarkMineCircle})
               ? createAreaCircle(area)
               : nullptr;
}

/// Of a barrier whose other pieces stay where they are.
Ref<Node> pieceThatMoves(const BattleSkillData& skill)
{
    const BattleAttackAreaData& area = skill.attackArea;
    if (area.areaType != kAreaType::MovingCircle) return nullptr;
    return placedAt({area.offsetX, area.offsetY}, createAreaCircle(area));
}

/// It lies beside the unit, the way the finger slid.
Ref<Node> slide(const Battle& battle, BattleAttackAreaData area)
{
    mFixSlideAttackAreaRot(battle, area);
    const float angle = static_cast<float>(area.rot);
    const float distance = std::hypot(area.areaTypeW / 2, area.areaTypeH / 2);
    const Ref<Node> shape = rectangle({area.areaTypeW, area.areaTypeH});
    shape->setRotation(90 - angle);
    return placedAt(Point{std::cos(radians(angle)), std::sin(radians(angle))} * distance, shape);
}

// --- The shapes, by what they follow. Each gives null for the areas that follow something else.

Ref<Node> shapeOnUnit(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    constexpr float kCrossThickness = 60;
    const BattleAttackAreaData& area = skill.data().attackArea;
    const float w = area.areaTypeW, h = area.areaTypeH;
    switch (area.areaType) {
    case kAreaType::Rectangle:
    case kAreaType::OffsetRectangle: return rectangleOf(area);
    case kAreaType::Slide: return slide(unit.battle(), area);
    case kAreaType::Cross: return turnedAs(area, cross({kCrossThickness, kCrossThickness}, {w, h}));
    case kAreaType::EvenCross: return turnedAs(area, cross({w, w}, {h, h}));
    case kAreaType::LongCross: return longCrossOf(area);
    case kAreaType::Star: return turnedAs(area, bands(Bands::Star, w));
    case kAreaType::ColouredStar: return turnedAs(area, bands(Bands::Coloured, w));
    case kAreaType::Diagonals: return turnedAs(area, bands(Bands::Diagonals, w));
    case kAreaType::Barrier:
    case kAreaType::FilteredBarrier: return barrier(skill, pieceThatMoves);
    case kAreaType::MovingBarrier: return barrier(skill, pieceOnUnit);
    case kAreaType::CircleByMaxHp:
        return createAreaCircleSprite(getRadiusAreaAroundHpChangeSize(&unit, h, w));
    default: return createAreaCircle(area);
    }
}

/// Those that can be pieces of a barrier.
Ref<Node> pieceOnField(const BattleAttackAreaData& area, Point offset)
{
    const float w = area.areaTypeW, h = area.areaTypeH;
    switch (area.areaType) {
    case kAreaType::FixedCircle: return placedAt(offset, createAreaCircleSprite(w));
    case kAreaType::FixedRectangle:
        return placedAt({w, h}, turnedAs(area, rectangle({area.offsetX, area.offsetY})));
    default: return nullptr;
    }
}

Ref<Node> shapeOnField(const Node& root, const CharacterSkillInfo& skill)
{
    const BattleAttackAreaData& area = skill.data().attackArea;
    const Point offset = offsetOf(area, root);
    switch (area.areaType) {
    case kAreaType::Border:
    case kAreaType::CircleAndBorder: return border(area.areaTypeH / 2);
    case kAreaType::FieldDiagonals:
        return placedAt(kFieldMiddle, turnedAs(area, bands(Bands::Diagonals, area.areaTypeW)));
    case kAreaType::Zigzag: return zigzag(area.areaTypeW);
    case kAreaType::RectangleAtFieldCentre: return placedAt(kFieldMiddle, rectangleOf(area));
    case kAreaType::CrossAtFieldCentre: return placedAt(kFieldMiddle, longCrossOf(area));
    case kAreaType::Barrier:
    case kAreaType::FilteredBarrier:
        return barrier(skill, [&](const BattleSkillData& piece) {
            return pieceOnField(piece.attackArea, offsetOf(piece.attackArea, root));
        });
    default: return pieceOnField(area, offset);
    }
}

Ref<Node> shapeAlongMove(const BattleAttackAreaData& area)
{
    const float w = area.areaTypeW, h = area.areaTypeH;
    switch (area.areaType) {
    case kAreaType::Fan:
    case kAreaType::FanWithGauge: return fan(w, h);
    case kAreaType::BandAhead: return bandAhead(w, h);
    case kAreaType::Ring: return ring(w, h);
    case kAreaType::CircleWithRing: {
        const Ref<Node> shape = ring(w, h), circle = createAreaCircleSprite(h);
        circle->setScaleY(circle->scaleY() * kSlant); // its picture is slanted already
        shape->addChild(circle);
        return shape;
    }
    default: return nullptr;
    }
}

/// The areas for gadgets of one id have a look in the place of their angle.
Ref<Node> circleOfLook(int look, float radius)
{
    constexpr Colour kColours[] = {kWhite, {255, 0, 0}, {0, 0, 255}, {0, 255, 0}};
    constexpr int kGrey = 4, kGreyOpacity = 80;
    if (look < 0) return nullptr;
    const Ref<Node> circle =
        createAreaCircleSprite(radius, look == kGrey ? "base_skill_gray.png" : kSkillCircle);
    if (look == kGrey) circle->setOpacity(kGreyOpacity);
    if (look < kGrey) circle->setColour(kColours[look]);
    return circle;
}

Ref<Node> shapeOnGadget(const ZynBattleData& unit, const BattleAttackAreaData& area,
                        const ZynBattleData& gadget)
{
    const BattleGadgetData* data = gadget.getGadgetData();
    if (!data || gadget.mSide != kBattleSideId::Own ||
        isOneOf(data->category, {kCategory::LaunchedCopy, kCategory::IronBall2}))
        return nullptr;

    const Point offset = offsetOf(area, unit.node());
    if (area.areaType == kAreaType::AroundMovingGadgets && data->moveTakeoverFlag)
        return placedAt(offset, createAreaCircleSprite(area.areaTypeW));

    const bool counts = (area.areaType == kAreaType::AroundMovingGadgetsOfId && data->moveTakeoverFlag) ||
                        (area.areaType == kAreaType::AroundOwnGadgetsOfId && gadget.mGadgetOwner == &unit);
    if (!counts || data->gadgetId != toInteger<int>(area.areaTypeH)) return nullptr;
    const Ref<Node> circle = circleOfLook(area.rot, area.areaTypeW);
    return circle ? placedAt({offset.x, 0}, circle) : nullptr;
}

// --- Following

/// The shape's own place counts from the centre of `root`.
void addAroundCentre(Node& root, const Ref<Node>& shape, int tag)
{
    root.addChild(placedAt(centreOf(root) + shape->position(), shape), 0, tag);
}

float rotationIn(const Node* holder)
{
    const Node* shape = holder ? holder->child(kAttackArea) : nullptr;
    return shape ? shape->rotation() : 0;
}

void turnAlong(Node& holder, b2Vec2 velocity, float leastSpeed)
{
    Node* shape = holder.child(kAttackArea);
    if (shape && velocity.Length() > leastSpeed)
        shape->setRotation(std::atan2(velocity.x, velocity.y / kSlant) * kDegreesPerRadian);
}

void removeIfThere(Weak<Node>& node)
{
    if (node) node->remove();
    node = nullptr;
}

} // namespace

// --- Showing

void UnitView::mSetSkillAttackAreaEffect(CharacterSkillInfo& skill)
{
    removeSkillAttackAreaEffect_Sub();
    const BattleAttackAreaData& area = skill.data().attackArea;
    marks_.skill = &skill.data();
    if (isOneOf(area.areaType, {kAreaType::Barrier, kAreaType::MovingBarrier, kAreaType::FilteredBarrier}))
        mAttackAreaSkill = &skill;

    markOnUnit(skill);
    markOnField(skill);
    markAlongMove(area);
    markOnGadgets(area);
    markMovingCircle(area);
}

void UnitView::markOnUnit(const CharacterSkillInfo& skill)
{
    constexpr int kBoostedWithinRadius = 14;
    const Ref<Node> shape = shapeOnUnit(unit_, skill);
    if (!shape) return;
    const BattleAttackAreaData& area = skill.data().attackArea;
    const Point offset = area.areaType == kAreaType::OffsetRectangle ? Point{area.offsetX, area.offsetY}
                                                                     : offsetOf(area, node());
    addAroundCentre(node(), placedAt(shape->position() + offset, shape), kAttackArea);

    for (const BattleSkillDamageBoost& boost : skill.data().damageBoostConditions)
        if (boost.actionType == kBoostedWithinRadius && boost.showActionArea)
            addAroundCentre(node(), createAreaCircleSprite(static_cast<float>(boost.actionTypeParam)),
                            kExtraAttackArea);
}

void UnitView::markOnField(const CharacterSkillInfo& skill)
{
    const Ref<Node> shape = shapeOnField(node(), skill);
    if (!shape) return;
    marks_.onField = addAreaHolder(Node::create());
    marks_.onField->addChild(shape);
    placeOnField(*marks_.onField, {});
}

void UnitView::markAlongMove(const BattleAttackAreaData& area)
{
    const Ref<Node> shape = shapeAlongMove(area);
    if (!shape) return;
    Node* holder = addAreaHolder(Node::create());
    if (area.areaType != kAreaType::BandAhead) holder->setScaleY(1 / kSlant);
    holder->addChild(placedAt(offsetOf(area, node()), shape), 0, kAttackArea);

    const bool needsGauge = area.areaType == kAreaType::FanWithGauge;
    holder->setVisible(!needsGauge);
    (needsGauge ? marks_.gaugeTurning : marks_.turning) = holder;
}

void UnitView::markOnGadgets(const BattleAttackAreaData& area)
{
    for (ZynBattleData& gadget : unit_.battle().field.gadgets()) {
        const Ref<Node> circle = shapeOnGadget(unit_, area, gadget);
        if (!circle) continue;
        addAroundCentre(gadget.node(), circle, kAttackArea);
        marks_.onGadgets.emplace_back(circle);
    }
}

void UnitView::markMovingCircle(const BattleAttackAreaData& area)
{
    switch (area.areaType) {
    case kAreaType::AroundNearest:
    case kAreaType::AroundNearestWithoutIt:
        marks_.onNearest = addAreaHolder(createAreaCircleSprite(area.areaTypeW));
        return followNearest();
    case kAreaType::AroundGadgetByDistance:
    case kAreaType::AroundGadgetByMove:
        marks_.onMovingGadget = addAreaHolder(createAreaCircleSprite(area.areaTypeW));
        return updateMoveGadgetTargetAttackArea();
    case kAreaType::AroundMostHp:
        marks_.onMostHp = addAreaHolder(createAreaCircleSprite(area.areaTypeW));
        return updateChangeTargetAttackArea();
    case kAreaType::CircleWithGauge: {
        const Ref<Node> circle = placedAt(offsetOf(area, node()), createAreaCircleSprite(area.areaTypeW));
        addAroundCentre(node(), circle, kAttackArea);
        marks_.gaugeCircle = circle;
        return followGauge();
    }
    default: return;
    }
}

Node* UnitView::addAreaHolder(const Ref<Node>& holder)
{
    addAroundCentre(node(), holder, kAttackAreaHolder);
    return holder;
}

void UnitView::setAttackAreaVisible(bool visible)
{
    for (Node* child : node().children())
        if (isAttackArea(*child)) child->setVisible(visible);
    if (!visible) return;
    followGauge();
    updateMoveGadgetTargetAttackArea();
}

bool UnitView::isAttackArea(const Node& part) const
{
    if (part.parent() == &node())
        return isOneOf(part.tag(), {kAttackArea, kExtraAttackArea, kAttackAreaHolder});
    return part.parent() && isAttackArea(*part.parent());
}

// --- Removing

void UnitView::mRemoveSkillAttackAreaEffect(const CharacterSkillInfo& skill)
{
    // Those of another skill stay: a barrier strikes only where its own are. A linked skill is of the same
    // file.
    if (skill.data().viewAttackArea && marks_.skill && marks_.skill->sourceId == skill.data().sourceId)
        removeSkillAttackAreaEffect_Sub();
}

void UnitView::removeSkillAttackAreaEffect_Sub()
{
    for (int tag : {kAttackArea, kExtraAttackArea, kAttackAreaHolder})
        node().removeChildren(tag);
    std::ranges::for_each(marks_.onGadgets, removeIfThere);
    marks_ = {};
    mAttackAreaSkill = nullptr;
}

void UnitView::removeAreaCircleWithColor(kAreaType type)
{
    Sprite* circle = node().child<Sprite>(kAttackArea);
    if (type == kAreaType::DarkMineCircle && circle && circle->colour() == kBlack) circle->remove();
}

// --- In every frame

void UnitView::updateAttackArea()
{
    if (marks_.turning && unit_.isOnField()) turnAlong(*marks_.turning, unit_.body().velocity(), 0);
    followNearest();
    followGauge();
    updateMoveGadgetTargetAttackArea();
    updateChangeTargetAttackArea();
    if (marks_.onField) placeOnField(*marks_.onField, {});
}

void UnitView::placeOnField(Node& holder, Point place) const
{
    holder.setPosition(place + centreOf(node()) - unit_.position());
}

void UnitView::followOrGo(Weak<Node>& circle, const ZynBattleData* target) const
{
    if (target)
        placeOnField(*circle, target->position());
    else
        removeIfThere(circle);
}

void UnitView::followNearest()
{
    if (marks_.onNearest)
        followOrGo(marks_.onNearest, mGetNearTargetAroundFromNearBody(&unit_, unit_.position()));
}

void UnitView::updateChangeTargetAttackArea()
{
    if (marks_.onMostHp)
        followOrGo(marks_.onMostHp, getHpHighBody(&unit_, unit_.position(), marks_.skill->attackArea));
}

void UnitView::followGauge()
{
    if (!marks_.gaugeCircle && !marks_.gaugeTurning) return;
    const int cost =
        marks_.skill->getCalcedCost(true, 0, mCheckSkillGaugeUseCostZeroForceState(unit_, true, true));
    const bool isPaidFor = unit_.battle().points.points() >= cost;
    if (marks_.gaugeCircle) marks_.gaugeCircle->setVisible(isPaidFor);
    if (!marks_.gaugeTurning) return;
    marks_.gaugeTurning->setVisible(isPaidFor);
    if (isPaidFor && unit_.isOnField()) turnAlong(*marks_.gaugeTurning, unit_.body().velocity(), b2_epsilon);
}

/// It reddens as its reach grows with the distance, or as it shrinks with the move.
void UnitView::updateMoveGadgetTargetAttackArea()
{
    constexpr Colour kStopped{64, 64, 64};
    Node* circle = marks_.onMovingGadget;
    if (!circle) return;
    const BattleAttackAreaData& area = marks_.skill->attackArea;
    const std::optional<GadgetReach> reach = getMoveGadgetPosAndAroundLength(unit_.battle(), area);
    circle->setVisible(reach.has_value());
    if (!reach) return;
    setRadius(*circle, reach->radius);
    placeOnField(*circle, reach->centre);

    const bool goesByMove = area.areaType == kAreaType::AroundGadgetByMove;
    const bool hasStopped = goesByMove && getMoveGadgetBattleData(unit_.battle())->mVelocityFlag;
    const float percent = gGetRateValue(goesByMove, toInteger<int64_t>(reach->radius - area.areaTypeW),
                                        toInteger<int64_t>(area.areaTypeH - area.areaTypeW));
    const int pale = toInteger<int>(255 - percent / 100 * 255);
    circle->setColour(hasStopped ? kStopped : Colour{255, pale, pale});
    if (goesByMove) circle->setOpacity(hasStopped ? kOpacity : 255);
}

float UnitView::getRotAttackAreaRot() const
{
    return rotationIn(marks_.turning);
}

float UnitView::getSkillGaugeRateRotAttackArea() const
{
    return rotationIn(marks_.gaugeTurning);
}

bool UnitView::isVisibleSkillGaugeRateRotAttackArea() const
{
    return marks_.gaugeTurning && marks_.gaugeTurning->isVisible();
}

// --- The reach of an ability, and of a smash

void UnitView::displayAbilitySkillArea(const std::string& texture, float radius, kBattleState state)
{
    addAroundCentre(node(), createAreaCircleSprite(radius, texture), kFirstAbilityArea + numberOf(state));
}

void UnitView::undisplayAbilitySkillArea(kBattleState state)
{
    if (state == kBattleState::ShowsAura) node().removeChildren(kFirstAbilityArea + numberOf(state));
}

void UnitView::setVisibleAbilitySkillArea(kBattleState state, bool visible)
{
    if (Node* circle = node().child(kFirstAbilityArea + numberOf(state))) circle->setVisible(visible);
}

void UnitView::mSetAbilitySmashSkillAttackAreaEffect(const CharacterSkillInfo& skill, Sprite& marker,
                                                     float scale)
{
    const BattleAttackAreaData& area = skill.data().attackArea;
    if (area.areaType != kAreaType::Rectangle || !marker.setTexture("zyn_attackarea_square_blue.png")) return;
    const Size size = marker.texture()->size();
    marker.setTextureRect({{}, size});
    marker.setRotation(static_cast<float>(area.rot));
    marker.setScale(area.areaTypeW / size.width * scale, area.areaTypeH / size.height * scale);
}

} // namespace Zyn
