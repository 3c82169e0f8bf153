#include "battle/field/AttackArea.h"
#include "battle/field/Geometry.h"
#include "battle/field/SkillGadgets.h"
#include "battle/unit/UnitMotion.h"
#include "battle/view/AreaShapes.h"
#include "battle/view/UnitView.h"
#include "engine/sprite/free_quad.h"
#include "tests/battle/SkillTest.h"

using namespace Zyn;
using engine::Node;
using engine::Point;

namespace {

bool covers(const engine::FreeQuad& piece, Point point)
{
    const auto& [lowerLeft, lowerRight, upperLeft, upperRight] = piece.corners();
    const Point outline[] = {lowerLeft, lowerRight, upperRight, upperLeft, lowerLeft};
    bool isLeft = false, isRight = false;
    for (int side = 0; side < 4; ++side) {
        const Point along = outline[side + 1] - outline[side], off = point - outline[side];
        const float turn = along.x * off.y - along.y * off.x;
        isLeft |= turn > 0;
        isRight |= turn < 0;
    }
    return isLeft != isRight;
}

/// Without its picture, a circle is known by how it's stretched.
bool covers(const engine::Sprite& mark, Point point)
{
    constexpr float kWidth = 80, kHeight = 93, kHalfSquare = 32.5f;
    const bool isCircle = std::abs(mark.scaleX() * kWidth - mark.scaleY() * kHeight) < 0.01f;
    return isCircle ? std::hypot(point.x / kWidth, point.y / kHeight) < 1
                    : std::max(std::abs(point.x), std::abs(point.y)) < kHalfSquare;
}

/// How many pieces of the unit's marks lie on a point of the screen.
int layersAt(const ZynBattleData& unit, Point point)
{
    int layers = 0;
    for (Node* mark : unit.node().children()) {
        if (mark->tag() != UnitTag::kAttackArea && mark->tag() != UnitTag::kAttackAreaHolder) continue;
        engine::visit(mark, [&](Node* node) {
            if (const auto* piece = engine::as<engine::FreeQuad>(node))
                layers += covers(*piece, piece->toLocal(point));
            else if (const auto* sprite = engine::as<engine::Sprite>(node))
                layers += covers(*sprite, sprite->toLocal(point));
        });
    }
    return layers;
}

class AttackAreaView : public SkillTest {
protected:
    const BattleAttackAreaData& show(const std::string& area, const std::string& more = "")
    {
        CharacterSkillInfo& shown =
            learnt("hero", "{" + more + R"("view_attack_area": true, "attack_area": {"target_side": 4, )" +
                               area + "}}");
        view().mSetSkillAttackAreaEffect(shown);
        return shown.data().attackArea;
    }
    UnitView& view() { return unit("hero").view; }
    Node* part(int tag) { return unit("hero").node().child(tag); }
    int layers(Point onField) { return layersAt(unit("hero"), onScreen(onField)); }
    Point placeOf(Node& mark) { return mark.toWorld(centreOf(mark)) - onScreen({}); }

    /// One that moves for the hero.
    ZynBattleData& placeGadget()
    {
        placing_.gadgetData = {{.gadget = {.gadgetId = 77,
                                           .bodyType = b2_dynamicBody,
                                           .w = 8,
                                           .h = 8,
                                           .hitPoint = 1,
                                           .moveTakeoverFlag = true,
                                           .normalMove = 2,
                                           .normalMoveTick = 1},
                                .positionList = {{.link = true}}}};
        phase().mInit({.skill = fromSource(placing_), .attacker = &unit("hero")});
        return *mSetSkillGadget(battle()).at(0);
    }
    BattleSkillData placing_;
};

struct ShapeCase {
    const char* name;
    const char* area;
    const char* more = "";
};
const ShapeCase kShapes[] = {
    {"Border", R"("area_type": 9, "area_type_w": 100, "area_type_h": 100)"},
    {"Cross", R"("area_type": 11, "area_type_w": 300, "area_type_h": 200, "rot": 20)"},
    {"FieldDiagonals", R"("area_type": 15, "area_type_w": 50, "rot": 30)"},
    {"MovingCircle", R"("area_type": 20, "area_type_w": 90, "offset_x": 40, "offset_y": 30)"},
    {"Fan", R"("area_type": 22, "area_type_w": 65, "area_type_h": 200)"},
    {"Ring", R"("area_type": 24, "area_type_w": 90, "area_type_h": 150)"},
    {"BandAhead", R"("area_type": 25, "area_type_w": 60, "area_type_h": 200, "offset_x": 70)"},
    {"Barrier", R"("area_type": 28)",
     R"("chain_skills": [{"attack_area": {"area_type": 20, "area_type_w": 60, "offset_x": 90}},
                       {"attack_area": {"area_type": 43, "area_type_w": 60, "offset_x": 160, "offset_y": 300}}],)"},
    {"Star", R"("area_type": 29, "area_type_w": 40, "rot": 20)"},
    {"ColouredStar", R"("area_type": 32, "area_type_w": 40, "rot": -15)"},
    {"Rectangle", R"("area_type": 2, "area_type_w": 200, "area_type_h": 100, "rot": 30, "offset_x": 40)"},
    {"FixedRectangle",
     R"("area_type": 27, "area_type_w": 150, "area_type_h": 200, "offset_x": 120, "offset_y": 90, "rot": 20)"},
    {"OffsetRectangle",
     R"("area_type": 30, "area_type_w": 200, "area_type_h": 100, "rot": 30, "offset_x": 40, "offset_y": 20)"},
    {"MovingBarrier", R"("area_type": 31)",
     R"("chain_skills": [{"attack_area": {"area_type": 30, "area_type_w": 160, "area_type_h": 90, "offset_x": 60, "offset_y": 80, "rot": 20}}],)"},
    {"FilteredBarrier", R"("area_type": 51)",
     R"("chain_skills": [
         {"attack_area": {"target_side": 4, "area_type": 20, "area_type_w": 60, "offset_x": 90}},
         {"attack_area": {"target_side": 4, "area_type": 27, "area_type_w": 200, "area_type_h": 300, "offset_x": 100, "offset_y": 30, "rot": 20}}],)"},
    {"Slide", R"("area_type": 55, "area_type_w": 100, "area_type_h": 160)"},
    {"CircleByMaxHp", R"("area_type": 73, "area_type_w": 50, "area_type_h": 30)"},
    {"EvenCross", R"("area_type": 33, "area_type_w": 40, "area_type_h": 300, "rot": -30)"},
    {"Diagonals", R"("area_type": 34, "area_type_w": 40, "rot": 45)"},
    {"Zigzag", R"("area_type": 38, "area_type_w": 50)"},
    {"LongCross", R"("area_type": 41, "area_type_w": 30, "area_type_h": 90)"},
    {"RectangleAtFieldCentre", R"("area_type": 44, "area_type_w": 120, "area_type_h": 90, "offset_y": 70)"},
    {"CrossAtFieldCentre", R"("area_type": 47, "area_type_w": 90, "area_type_h": 30, "offset_x": 50)"},
};

class AreaShape : public AttackAreaView, public testing::WithParamInterface<ShapeCase> {};

} // namespace

TEST_P(AreaShape, WhatItCoversIsHitAndCoveredOnce)
{
    battle().action.mExtraSlide.end = {30, 20};
    BattleAttackAreaData area = show(GetParam().area, GetParam().more);
    mFixSlideAttackAreaRot(battle(), area);
    const ZynBattleData& hero = unit("hero");
    int covered = 0;
    for (float y = 3.3f; y < kFieldSize.height; y += 9.7f)
        for (float x = 2.1f; x < kFieldSize.width; x += 9.3f) {
            const int count = layers({x, y});
            ASSERT_LE(count, 1) << x << ", " << y;
            if (count == 0) continue;
            ++covered;
            unit("imp").body().moveTo(viewToPhysics_All({x, y}));
            ASSERT_TRUE(mCheckAttackAreaRange(hero.position(), {}, &hero, unit("imp"), area))
                << x << ", " << y;
        }
    EXPECT_GT(covered, 100);
}
INSTANTIATE_TEST_SUITE_P(AttackAreaView, AreaShape, testing::ValuesIn(kShapes),
                         [](const auto& info) { return info.param.name; });

TEST_F(AttackAreaView, AStarShowsEachOfItsRays)
{
    show(R"("area_type": 29, "area_type_w": 40)");
    for (const Point ray : {Point{80, 0}, Point{-80, 0}, Point{0, 80}, Point{0, -80}})
        EXPECT_EQ(layers(unit("hero").position() + ray), 1) << ray.x << ", " << ray.y;
}

TEST(AreaShapes, AFanHasWholeSlices)
{
    EXPECT_EQ(AreaShapes::fan(45, 100)->children().size(), 5u);
    EXPECT_EQ(AreaShapes::fan(0, 100)->children().size(), 0u);
    EXPECT_EQ(AreaShapes::fan(1e9f, 100)->children().size(), 36u);
}

TEST_F(AttackAreaView, ABorderStaysOnTheFieldUntilAnotherAreaIsShown)
{
    show(R"("area_type": 13, "area_type_w": 40, "area_type_h": 100)");
    unit("hero").node().setPosition(200, 300);
    view().updateAttackArea();
    EXPECT_EQ(placeOf(*part(UnitTag::kAttackArea)), (Point{200, 300}));
    EXPECT_EQ(layers({49, 200}), 1);
    EXPECT_EQ(layers({51, 200}), 0);

    show(R"("area_type": 6)");
    EXPECT_EQ(layers({49, 200}), 0);
    EXPECT_FALSE(part(UnitTag::kAttackArea));
}

TEST_F(AttackAreaView, AnAreaStaysWhenAnotherSkillEnds)
{
    const char* plain = R"({"view_attack_area": true, "attack_area": {"area_type": 1, "area_type_w": 40}})";
    CharacterSkillInfo& other = learnt("hero", plain);
    CharacterSkillInfo& barrier =
        learnt("hero", R"({"view_attack_area": true, "attack_area": {"area_type": 28},
        "chain_skills": [{"attack_area": {"area_type": 20, "area_type_w": 60}}]})");
    view().mSetSkillAttackAreaEffect(barrier);
    unit("hero").skills.end(other);
    EXPECT_TRUE(part(UnitTag::kAttackArea));
    EXPECT_EQ(view().mAttackAreaSkill, &barrier);
    unit("hero").skills.end(barrier);
    EXPECT_FALSE(part(UnitTag::kAttackArea));
}

TEST_F(AttackAreaView, AFanTurnsWithTheMoveAndKeepsItsTurnAtRest)
{
    show(R"("area_type": 22, "area_type_w": 40, "area_type_h": 100)");
    unit("hero").body().setVelocity({5, 6});
    view().updateAttackArea();
    unit("hero").body().stop();
    view().updateAttackArea();
    EXPECT_NEAR(view().getRotAttackAreaRot(), 45, 0.01);
    EXPECT_EQ(layers(unit("hero").position() + Point{50, 45}), 1);
}

TEST_F(AttackAreaView, SomeAreasAreThereOnlyWhileTheGaugePays)
{
    for (const int points : {499, 500}) {
        setPoints(points);
        show(R"("area_type": 67, "area_type_w": 40)", R"("cost": 50, )");
        EXPECT_EQ(part(UnitTag::kAttackArea)->isVisible(), points == 500);

        show(R"("area_type": 77, "area_type_w": 40, "area_type_h": 100)", R"("cost": 50, )");
        EXPECT_FALSE(view().isVisibleSkillGaugeRateRotAttackArea());
        view().updateAttackArea();
        EXPECT_EQ(view().isVisibleSkillGaugeRateRotAttackArea(), points == 500);
    }
}

TEST_F(AttackAreaView, ACircleAroundAMovingGadgetStaysHiddenWithoutOne)
{
    show(R"("area_type": 59, "area_type_w": 40, "area_type_h": 100)");
    for (bool visible : {false, true}) {
        view().mSetStackSkillIconVisible(visible);
        EXPECT_FALSE(part(UnitTag::kAttackAreaHolder)->isVisible());
    }
}

TEST_F(AttackAreaView, ACircleFollowsItsTargetAndGoesWithTheLast)
{
    hurt("ogre", 10, "hero");
    for (const auto& [area, target] :
         {std::pair{R"("area_type": 35)", "ogre"}, {R"("area_type": 71)", "imp"}}) {
        show(area);
        EXPECT_LT(distance(placeOf(*part(UnitTag::kAttackAreaHolder)), unit(target).position()), 0.01f)
            << area;
    }
    give("ogre", kBattleState::ChangedSides);
    give("imp", kBattleState::ChangedSides);
    view().updateAttackArea();
    EXPECT_FALSE(part(UnitTag::kAttackAreaHolder));
}

TEST_F(AttackAreaView, AnAreaKeepsItsOpacityOnAHiddenUnit)
{
    show(R"("area_type": 22, "area_type_w": 10, "area_type_h": 100)");
    give("hero", kBattleState::Faded, {}, 0);
    frames(1);
    EXPECT_EQ(view().coin().opacity(), 0);
    EXPECT_EQ(part(UnitTag::kAttackAreaHolder)->child(UnitTag::kAttackArea)->children()[0]->opacity(), 255);
}

TEST_F(AttackAreaView, AGadgetCarriesTheCircleThatNamesIt)
{
    const Node& gadget = placeGadget().node();
    const auto circleFor = [&](int id, int look) {
        show(R"("area_type": 74, "area_type_w": 40, "area_type_h": )" + std::to_string(id) + R"(, "rot": )" +
             std::to_string(look));
        return gadget.child(UnitTag::kAttackArea);
    };
    const Node* blue = circleFor(77, 2);
    ASSERT_TRUE(blue);
    EXPECT_EQ(blue->colour(), engine::Colour(0, 0, 255));
    EXPECT_FALSE(circleFor(78, 2));
    EXPECT_FALSE(circleFor(77, -1));

    const Node* grey = circleFor(77, 4);
    ASSERT_TRUE(grey);
    EXPECT_EQ(grey->opacity(), 80);
    EXPECT_EQ(grey->colour(), engine::kWhite);
}

TEST_F(AttackAreaView, TheCircleOfAGadgetThatFliesAlongReddensAsItShrinksWithTheMove)
{
    show(R"("area_type": 65, "area_type_w": 20, "area_type_h": 80)");
    const Node& circle = *part(UnitTag::kAttackAreaHolder);
    const int ticks = placeGadget().motion.getMovableTick_MoveGadget();
    view().updateAttackArea();
    EXPECT_NEAR(circle.scaleX(), 1, 0.01);
    EXPECT_EQ(circle.colour(), engine::kWhite);

    battle().move.mMoveFrame = ticks;
    view().updateAttackArea();
    EXPECT_NEAR(circle.scaleX(), 0.25, 0.01);
    EXPECT_EQ(circle.colour().g, 0);
}

TEST_F(AttackAreaView, TheCircleOfAMovingGadgetReddensAsItGrows)
{
    show(R"("area_type": 59, "area_type_w": 20, "area_type_h": 80, "offset_x": 1)");
    Node& circle = *part(UnitTag::kAttackAreaHolder);
    EXPECT_FALSE(circle.isVisible());

    const ZynBattleData& gadget = placeGadget();
    battle().action.skillTarget = &unit("imp");
    view().updateAttackArea();
    EXPECT_TRUE(circle.isVisible());
    EXPECT_EQ(circle.colour(), engine::kWhite);
    EXPECT_LT(distance(placeOf(circle), gadget.position()), 0.01f);

    unit("imp").body().moveTo(viewToPhysics_All(gadget.position()));
    view().updateAttackArea();
    EXPECT_NEAR(circle.scaleX(), 1, 0.01);
    EXPECT_LE(circle.colour().g, 5);
}
