// Gadgets, walls and field events come onto the field.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/play/ContactRules.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

#include <algorithm>
#include <box2d/b2_circle_shape.h>
#include <box2d/b2_polygon_shape.h>
#include <cmath>

using namespace engine;

namespace Zyn {

namespace {

/// The values of a gadget's `shapeType`; any other is a plain circle.
enum ShapeType {
    kBox = 1,
    kCorner = 2,
    kCircleOnEdge = 3,
    kAsLargeAsActor = 4,
    kGrowsWithAttack = 5,
    kGrowsWithHp = 6,
    kRoundZone = 7,
    kSquareZone = 8,
};

constexpr int kPictureTag = 0;
constexpr float kFieldTop = kFieldSize.height * kSlant;

/// Which flag of a unit's attribute a gadget's category sets.
constexpr std::pair<kCategory, UnitAttribute::GadgetFlag> kCategoryFlags[] = {
    {kCategory::SoapBall, UnitAttribute::SoapBall},
    {kCategory::Lens, UnitAttribute::Lens},
    {kCategory::Bubble, UnitAttribute::Bubble},
    {kCategory::Fixture, UnitAttribute::Fixture},
    {kCategory::Fixture2, UnitAttribute::Fixture},
    {kCategory::Attachment, UnitAttribute::Attachment},
    {kCategory::Deflector, UnitAttribute::Attachment},
    {kCategory::Attachment2, UnitAttribute::Attachment},
    {kCategory::Vanguard, UnitAttribute::Attachment},
    {kCategory::Knife, UnitAttribute::Knife},
    {kCategory::Trap, UnitAttribute::Trap},
    {kCategory::IronBall, UnitAttribute::IronBall},
    {kCategory::IronBall2, UnitAttribute::IronBall},
    {kCategory::Decoy, UnitAttribute::Decoy},
    {kCategory::Marker, UnitAttribute::Marker},
    {kCategory::Post, UnitAttribute::Post},
    {kCategory::LaunchedCopy, UnitAttribute::LaunchedCopy},
    {kCategory::Projectile, UnitAttribute::Projectile},
    {kCategory::PoisonBottle, UnitAttribute::PoisonBottle},
    {kCategory::Relic, UnitAttribute::Relic},
    {kCategory::Token, UnitAttribute::Token},
    {kCategory::Pod, UnitAttribute::Pod},
    {kCategory::Spark, UnitAttribute::Spark},
    {kCategory::Ember, UnitAttribute::Ember},
    {kCategory::Seal, UnitAttribute::Seal},
    {kCategory::Charm, UnitAttribute::Charm},
};

/// A gadget with its values and skills, and as yet without a body.
ZynBattleData& createGadget(Battle& battle, const BattleGadgetData& data, kBattleSideId side,
                            const Ref<Node>& node)
{
    ZynBattleData& gadget = battle.field.create();
    gadget.view.setNode(node);
    gadget.mGadgetData = &data;
    gadget.mIsGadget = true;
    gadget.mSide = side;
    gadget.mCharacterType = data.gadgetId + ZynBattleData::kFirstGadgetType;
    gadget.mUniqueNumber = globals().sNextUniqueNumberGadget++;
    gadget.mTurnEntered = battle.turn.mTurnNumber;
    gadget.mMaxHp = gadget.mCurrentHp = data.hitPoint;
    gadget.mAttack = data.attack;
    gadget.mAutoZOrder = data.autoZOrder;
    gadget.mGadgetFollowsParent = data.traceParent;
    gadget.mGadgetTracesParent = data.traceParentScale;
    gadget.mIsClash = data.clashFlag;
    gadget.motion.mDensity = data.density;

    for (const auto& [category, flag] : kCategoryFlags)
        if (data.category == category) gadget.states.mAttribute.set(flag);
    int index = 0;
    for (const BattleSkillData& skill : data.skills)
        gadget.skills.mAddSkill(&skill, kSkillSlot::Support, index++);
    return gadget;
}

b2BodyType bodyType(const BattleGadgetData& data)
{
    return data.bodyType == b2_kinematicBody || data.bodyType == b2_dynamicBody
               ? static_cast<b2BodyType>(data.bodyType)
               : b2_staticBody;
}

// --- Shapes. The physics can't bear one without an area, or without an end.

float sized(float points, float least)
{
    return std::clamp(points, least, 2000.0f);
}

b2PolygonShape box(const BattleGadgetData& data, float margin = 0)
{
    b2PolygonShape shape;
    shape.SetAsBox(sized(data.w + margin, 1) / kPointsPerMetre, sized(data.h + margin, 1) / kPointsPerMetre);
    return shape;
}

/// From a corner into the field: 1 or -1 on each axis.
Point inwardsFrom(Point corner)
{
    return {corner.x > 0 ? -1.0f : 1.0f, corner.y > 0 ? -1.0f : 1.0f};
}

b2PolygonShape cornerTriangle(const BattleGadgetData& data, Point corner, const GadgetExtras& extras)
{
    const Point in = inwardsFrom(corner);
    std::array<b2Vec2, 3> points{b2Vec2(0, 0), toMetres({in.x * sized(data.w, 2), 0}),
                                 toMetres({0, in.y * sized(data.h, 2)})};
    if (extras.gimmick && extras.gimmick->hasVertices) {
        std::array<b2Vec2, 3> own;
        std::ranges::transform(extras.gimmick->vertices, own.begin(), viewToPhysics_All);
        if (std::abs(gGetTriangleArea(own[0], own[1], own[2])) > 0.1) points = own;
    }
    b2PolygonShape shape;
    shape.Set(points.data(), 3);
    return shape;
}

float radiusOf(const Battle& battle, const BattleGadgetData& data, const ZynBattleData* owner)
{
    switch (data.shapeType) {
    case kAsLargeAsActor: return battle.actor() ? battle.actor()->motion.mGetRadius() : data.w;
    case kGrowsWithAttack: return data.w + mGetGadgetAtkSize(owner, data);
    case kGrowsWithHp: return data.w + mGetGadgetHpSize(owner, data);
    default: return data.w;
    }
}

// --- Places

Point offTheEdge(Point place, float radius)
{
    const auto inwards = [&](float at, float farEdge) {
        constexpr float kOnEdge = 0.1f;
        return std::abs(at) <= kOnEdge ? at + radius : std::abs(at - farEdge) <= kOnEdge ? at - radius : at;
    };
    return {inwards(place.x, kFieldSize.width), inwards(place.y, kFieldTop)};
}

/// Where the unit flies, in radians; straight up when it rests.
float heading(const ZynBattleData* unit)
{
    const b2Vec2 velocity = unit ? unit->body().velocity() : b2Vec2(0, 0);
    return velocity.Length() < b2_epsilon ? kPi / 2 : std::atan2(velocity.y, velocity.x);
}

/// The picture is drawn for the lower left corner.
void turnIntoCorner(Sprite& picture, Point corner)
{
    const Point in = inwardsFrom(corner);
    picture.setFlipX(in.x < 0);
    picture.setFlipY(in.y < 0);
    picture.setAnchor(in.x < 0 ? 1 : 0, in.y < 0 ? 1 : 0);
}

// --- Owners

void adopt(ZynBattleData& gadget, ZynBattleData& owner)
{
    if (owner.isGadget()) {
        gadget.mGadgetOwner = owner.mGadgetOwner;
        gadget.mGadgetOwnerCard = owner.mGadgetOwnerCard;
        gadget.mGadgetOwnerCardNumber = owner.mGadgetOwnerCardNumber;
        gadget.mGadgetOwnerUserCardId = owner.mGadgetOwnerUserCardId;
        return;
    }
    gadget.mGadgetOwner = &owner;
    gadget.mGadgetOwnerCard = owner.mUnitData ? &owner.card() : nullptr;
    gadget.mGadgetOwnerCardNumber = owner.mCardNumber;
    gadget.mGadgetOwnerUserCardId = owner.mUserCardId;
    if (owner.isActiveState(kBattleState::GadgetAttackUp))
        gadget.mAttack = toInteger(static_cast<double>(gadget.mAttack) *
                                   (1 + owner.states.power(kBattleState::GadgetAttackUp)));
}

/// A clone shows its owner's coin.
void dressAsClone(ZynBattleData& clone, const ZynBattleData& owner)
{
    const StateData* resized = owner.states.mGetActiveState(kBattleState::LaunchesCopy);
    if (!clone.isGadgetOf(kCategory::LaunchedCopy) ||
        !(resized || owner.isActiveState(kBattleState::SecondArrow)))
        return;

    const float radius = resized ? owner.motion.mRadius * static_cast<float>(resized->mGetTotalPower())
                                 : owner.motion.mGetRadius();
    const Ref<Sprite> coin = owner.view.createCoin();
    coin->setScale(UnitView::coinScale(radius));
    coin->setPosition(centreOf(clone.node()));
    clone.node().addChild(coin, 0, kPictureTag);
    clone.view.setNode(&clone.node());
}

// --- Gadgets that the last wave has left

using Kept = DungeonData::FieldGadgetData;

Point freePlace(const Battle& battle, const Kept& kept)
{
    const BattleGadgetData& data = *kept.gadget;
    // A saved battle's gadgets lie where they lay, on each other if need be.
    if (!data.mIsSpacing() || globals().sResumed) return kept.position;

    const std::unique_ptr<b2Shape> shape = roomFor(data, 0);
    const int ignoredSides = data.friendContactThrough ? 1 << numberOf(kept.side) : 0;
    if (!mCheckContact(battle, kept.position, *shape, kept.side, false, ignoredSides)) return kept.position;
    return gGetFreePos(battle.field, *shape, kept.position).value_or(kept.position);
}

/// Gives the gadget back to the skill that placed it.
void chainAgain(ZynBattleData& gadget, ZynBattleData& owner, const Kept& kept)
{
    if (kept.noSkill) return owner.links.mSetChainObject(nullptr, gadget, false);
    for (const auto& skill : owner.skills.all()) {
        if (skill->slot() != kept.skillType || skill->index() != kept.skillIndex) continue;
        const Units othersOfSkill = skill->linkedGadgets;
        // Placing it has cost a use. A skill that does so on entering mustn't place another.
        if (skill->active && !mIsPopActiveActionType(skill))
            countDownToZero(skill->useCounter);
        else
            skill->mMovementEnd(false);
        skill->linkedGadgets = othersOfSkill;
        return owner.links.mSetChainObject(skill, gadget, true);
    }
}

void bringBack(Battle& battle, const Kept& kept)
{
    const auto unitOf = [&](const DungeonData::CardInfo* card) {
        return battle.field.ordinary().find(
            [&](const ZynBattleData& unit) { return unit.mUnitData && &unit.card() == card; });
    };
    ZynBattleData* owner = unitOf(kept.ownerCard);
    ZynBattleData& gadget =
        initGadget(battle, viewToPhysics(freePlace(battle, kept)), *kept.gadget, kept.side, {.owner = owner});
    gadget.mCurrentHp = kept.hp;
    gadget.mAttack = kept.attack;
    gadget.mGadgetOwner = owner;
    gadget.mGadgetOwnerCard = kept.ownerCard;
    if (kept.ownerCard) {
        gadget.mGadgetOwnerUserCardId = kept.ownerCard->userCardId;
        gadget.mGadgetOwnerCardNumber = kept.ownerCard->cardId;
    }
    if (kept.uniqueNumber > 0) {
        gadget.mUniqueNumber = kept.uniqueNumber;
        globals().sNextUniqueNumberGadget =
            std::max(globals().sNextUniqueNumberGadget, kept.uniqueNumber + 1);
    }
    if (kept.followedCard) {
        gadget.mGadgetParent = unitOf(*kept.followedCard);
        gadget.mGadgetFollowsParent &= gadget.mGadgetParent != nullptr; // else it stays where it is
    }
    if (!owner) return;

    chainAgain(gadget, *owner, kept);
    if (kept.gadget->parentTrace) owner->links.mSetChildObject(gadget);
    if (gadget.mGadgetTracesParent)
        gadget.node().setScale(owner->node().scale() * owner->view.coin().scale());
}

void placeNeutralGadget(Battle& battle, int id, Point place)
{
    if (const BattleGadgetData* data = gAddGadgetData(id))
        initGadget(battle, place, *data, kBattleSideId::None);
}

std::vector<std::pair<int, int>> getFieldGadgetDefaultPosition()
{
    switch (getRandom(1, 3)) {
    case 1: return {{6, 12}, {10, 12}, {14, 12}};
    case 2: return {{8, 12}, {12, 12}};
    default: return {{2, 2}, {2, 23}, {18, 2}, {18, 23}};
    }
}

} // namespace

std::unique_ptr<b2Shape> roomFor(const BattleGadgetData& data, float margin)
{
    if (data.shapeType == kBox) return std::make_unique<b2PolygonShape>(box(data, margin));
    return std::make_unique<b2CircleShape>(circleShape((data.w + margin) / kPointsPerMetre));
}

Ref<Node> createGadgetSprite(const BattleGadgetData& data, kBattleSideId side, const ZynBattleData* owner)
{
    const Ref<Sprite> base = picture("zyn_gadget_base_0001.png");
    if (!data.viewBase) base->setOpacity(0);

    const std::string& file = side == kBattleSideId::Own     ? data.friendFileName
                              : side == kBattleSideId::Enemy ? data.enemyFileName
                                                             : data.neutralFileName;
    if (data.category != kCategory::LaunchedCopy) {
        const Ref<Sprite> shown =
            data.useSsData ? Ref<Sprite>(GXSSPlayerKemo::create(file, 0)) : picture(file);
        shown->setPosition(centreOf(*base) + Point{data.viewOffsetX, data.viewOffsetY});
        if ((data.shapeType == kRoundZone || data.shapeType == kSquareZone) && data.shapeTypeParam != 0)
            shown->setOpacity(toInteger<int>(data.shapeTypeParam));
        base->addChild(shown, 0, kPictureTag);
    }

    switch (data.shapeType) {
    case kGrowsWithAttack: base->setScale(data.spriteScale + mGetGadgetAtkSizeRate(owner, data)); break;
    case kGrowsWithHp: base->setScale(data.spriteScale + mGetGadgetHpSizeRate(owner, data)); break;
    case kRoundZone: base->setScale(data.w / 80, data.w / 93); break;
    case kSquareZone: base->setScale(data.w / 65, kSlant * data.h / 78); break;
    default: base->setScale(data.spriteScale); break;
    }
    return base;
}

ZynBattleData& initGadget(Battle& battle, Point place, const BattleGadgetData& data, kBattleSideId side,
                          const GadgetExtras& extras)
{
    ZynBattleData& gadget = createGadget(battle, data, side, createGadgetSprite(data, side, extras.owner));

    float angle = 0;
    if (data.category == kCategory::Vanguard) {
        angle = heading(extras.owner);
        place += Point{std::cos(angle), std::sin(angle)} * data.w;
        gadget.view.coin().setVisible(false);
    }
    if (data.shapeType == kCircleOnEdge) place = offTheEdge(place, data.w);
    if (data.shapeType == kCorner) turnIntoCorner(gadget.view.coin(), place);
    // A skill's file can name a place beyond all numbers.
    if (!toMetres(place).IsValid()) place = viewToPhysics({kFieldSize.width / 2, kFieldSize.height / 2});

    gadget.node().setPosition(physicsToView(place));
    battle.stage.mainLayer().addChild(&gadget.node(),
                                      data.autoZOrder ? gGetPieceZ(gadget.position().y) : data.zOrder);

    gadget.motion.mRadius = sized(radiusOf(battle, data, extras.owner), 0);
    const auto addBody = [&](const b2Shape& shape, float turn) {
        battle.field.addB2Body(gadget, bodyType(data), place, shape, data.density, turn);
    };
    switch (data.shapeType) {
    case kBox: addBody(box(data), angle); break;
    case kCorner: addBody(cornerTriangle(data, place, extras), 0); break;
    default: addBody(circleShape(gadget.motion.mRadius / kPointsPerMetre), 0); break;
    }
    return gadget;
}

ZynBattleData& initBattleGadget(Battle& battle, Point place, const BattleGadgetData& data,
                                ZynBattleData* owner, int64_t attack)
{
    const kBattleSideId side = owner ? owner->getSide() : kBattleSideId::None;
    ZynBattleData& gadget = initGadget(battle, place, data, side, {.owner = owner});
    if (attack != 0) gadget.mAttack = attack;
    if (owner) {
        adopt(gadget, *owner);
        dressAsClone(gadget, *owner);
    }
    return gadget;
}

ZynBattleData& initBattleGadget(Battle& battle, const BattleGadgetData& data, ZynBattleData* owner,
                                const Ref<Node>& node, const b2Shape& shape)
{
    ZynBattleData& gadget = createGadget(battle, data, owner ? owner->getSide() : kBattleSideId::None, node);
    if (owner) {
        gadget.mAttack = owner->mAttack;
        adopt(gadget, *owner);
    }
    battle.field.addB2Body(gadget, bodyType(data), viewToPhysics(node->position()), shape, data.density);
    return gadget;
}

void initGadgets(Battle& battle)
{
    for (const Kept& kept : DungeonData::sharedData().getFieldGadgetData())
        if (kept.gadget) bringBack(battle, kept);
}

void initFieldGadgets(Battle& battle)
{
    constexpr int kIds[] = {15, 16, 15, 15, 15, 12, 13};
    for (const auto& [column, row] : getFieldGadgetDefaultPosition())
        placeNeutralGadget(battle, kIds[getRandom(1, 7) - 1], getFieldPosition(column, row));
}

void initRandomSoulGadget(Battle& battle)
{
    const BattleGadgetData* data = gAddGadgetData(getRandom(5, 7));
    if (!data) return;
    const Point wanted = gGetRandomFieldPos(data->w);
    if (const auto free = gGetFreePos(battle.field, circleShape(data->w / kPointsPerMetre), wanted))
        initGadget(battle, viewToPhysics(*free), *data, kBattleSideId::None);
}

ZynBattleData& initFieldLine(Battle& battle, int characterType, b2Vec2 from, b2Vec2 to)
{
    ZynBattleData& wall = battle.field.create();
    wall.mIsWall = true;
    wall.mCharacterType = characterType;
    wall.mMaxHp = wall.mCurrentHp = 1;
    wall.mAutoZOrder = false;
    battle.stage.mainLayer().addChild(&wall.node(), 0);
    battle.field.addLine(wall, from, to);
    return wall;
}

ZynBattleData& initFieldEvent(Battle& battle, int eventId)
{
    ZynBattleData& event = battle.field.create();
    event.mIsGadget = true;
    event.mCharacterType = eventId;
    return event;
}

} // namespace Zyn
