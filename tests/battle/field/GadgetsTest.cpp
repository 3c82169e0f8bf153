#include "battle/field/Gadgets.h"

#include "battle/field/FieldEvents.h"
#include "battle/field/Geometry.h"
#include "battle/field/Placing.h"
#include "battle/field/SkillGadgets.h"
#include "battle/field/Swaps.h"
#include "battle/field/Teleports.h"
#include "battle/flow/Order.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/MasterTables.h"
#include "battle/triggers/Contact.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"
#include "tests/battle/BattleTest.h"

#include <algorithm>

using engine::Point;
using namespace Zyn;

namespace {

class Gadgets : public BattleTest {
protected:
    Gadgets()
    {
        own("hero", {.cell = {10, 10}});
        own("friend", {.cell = {4, 4}});
        enemy("ogre", {.cell = {10, 20}});
        enemy("imp", {.cell = {16, 20}});
    }

    static BattleSkillGadget entry(int type, int param, std::vector<BattleSkillGadget::PosData> places = {{}})
    {
        return {.gadget = {.gadgetId = 77, .bodyType = b2_dynamicBody, .w = 8, .h = 8, .hitPoint = 1},
                .type = type,
                .typeParam = param,
                .positionList = std::move(places)};
    }

    CharacterSkillInfo& skillWith(const BattleSkillData& data)
    {
        return *skills_.emplace_back(fromSource(definitions_.emplace_back(data)));
    }

    /// As the hero's running skill, aimed at both enemies.
    Units place(const BattleSkillGadget& entry)
    {
        SkillEffectPhaseData& phase = battle().queue.phase;
        phase.mInit({.skill = &skillWith({.gadgetData = {entry}}), .attacker = &unit("hero")});
        if (!phase.firstTarget()) {
            phase.mAddAttacked(unit("ogre"));
            phase.mAddAttacked(unit("imp"));
        }
        return mSetSkillGadget(battle());
    }

    static testing::AssertionResult isAt(Point place, Point expected)
    {
        if ((place - expected).length() < 1.5f) return testing::AssertionSuccess();
        return testing::AssertionFailure() << "it is at " << place.x << ", " << place.y;
    }

    std::list<BattleSkillData> definitions_;
    Skills skills_;
};

TEST_F(Gadgets, TheTypeOfAnEntrySaysHowMany)
{
    start();
    const struct {
        int type, param, combo;
        size_t placed;
    } kCases[] = {
        {1, 3, 0, 1}, {1, 3, 6, 3}, {1, 3, 99, 4}, {1, 0, 6, 1}, // by the combo, from 1 to 4
        {3, 5, 0, 5}, {4, 3, 0, 3}, {2, 0, 0, 2},  {2, 2, 0, 4}, {9, 7, 0, 1},
    };
    for (const auto& row : kCases) {
        battle().action.mCountData.combo = row.combo;
        BattleSkillGadget gadgets = entry(row.type, row.param);
        gadgets.min = 1;
        gadgets.max = 4;
        EXPECT_EQ(place(gadgets).size(), row.placed) << "type " << row.type << ", combo " << row.combo;
    }
    EXPECT_TRUE(mSetSkillGadget(battle()).empty()) << "once for each activation";
}

TEST_F(Gadgets, ABrokenOneNoLongerCounts)
{
    start();
    const Units placed = place(entry(3, 2));
    EXPECT_EQ(countedGadgets(battle()).size(), 2u);
    placed.front()->mTotalDamage = placed.front()->mGetCurrentHp();
    EXPECT_EQ(countedGadgets(battle()).size(), 1u);
}

TEST_F(Gadgets, ItsOwnerAnswersAnEnemyThatFallsOnIt)
{
    start();
    learn("hero", R"({"action_type": 453, "action_type_param": 1, "action_type_param_sub": 77,
        "attack_area": {"area_type": 0, "target_side": 4}})");
    ZynBattleData& gadget = *place(entry(3, 1)).front();
    for (const auto& [speed, answers] : {std::pair{5, false}, {0, false}, {-5, true}}) {
        unit("ogre").body().setVelocity(b2Vec2(0, static_cast<float>(speed)));
        mCheckEnemyContactGadgetSkill(unit("ogre"), gadget, gadget.position());
        EXPECT_EQ(!battle().queue.empty(), answers) << speed;
    }
}

TEST_F(Gadgets, NoFileFillsTheFieldWithoutEnd)
{
    start();
    EXPECT_EQ(place(entry(3, std::numeric_limits<int>::max())).size(), 100u);
    EXPECT_TRUE(place(entry(3, 1)).empty());
}

TEST_F(Gadgets, ACircleBeginsAboveItsUserAndStaysHiddenUntilTheSkillHasPlayed)
{
    start();
    const Point hero = unit("hero").position();
    const Units circle = place(entry(3, 4));
    ASSERT_EQ(circle.size(), 4u);
    EXPECT_TRUE(isAt(circle[0]->position(), hero + Point{0, 75}));
    EXPECT_TRUE(isAt(circle[1]->position(), hero + Point{75, 0}));
    EXPECT_TRUE(isAt(circle[3]->position(), hero + Point{-75, 0}));

    EXPECT_FALSE(circle[0]->node().isVisible());
    mCallBackSkillGadgetView(battle(), battle().queue.phase);
    EXPECT_TRUE(circle[0]->node().isVisible());
}

TEST_F(Gadgets, ItsSizeAndPlaceCanGoByItsOwnerOrTheWalls)
{
    const struct {
        const char* name;
        int shape;
        float param;
        float x, radius, atX;
    } cases[] = {
        {"plain", 0, 0, 100, 8, 100},
        {"8 + 8 x 100 / 80 of its attack", 5, 80, 100, 18, 100},
        {"8 + 8 x 1000 / 800 of its hit points", 6, 800, 100, 18, 100},
        {"as large as who acts", 4, 0, 100, 24, 100},
        {"at the left wall", 3, 0, 0, 8, 8},
        {"at the right wall", 3, 0, 320, 8, 312},
    };
    start();
    battle().action.mActiveBody = &unit("hero");
    for (const auto& [name, shape, param, x, radius, atX] : cases) {
        BattleGadgetData& kind =
            definitions_.emplace_back(BattleSkillData{.gadgetData = {entry(0, 0)}}).gadgetData[0].gadget;
        kind.shapeType = shape;
        kind.shapeTypeParam = param;
        const ZynBattleData& made =
            initBattleGadget(battle(), viewToPhysics({x, 100}), kind, &unit("hero"), 0);
        EXPECT_NEAR(made.motion.mGetRadius(), radius, 0.01) << name;
        EXPECT_NEAR(made.position().x, atX, 0.01) << name;
    }
}

TEST_F(Gadgets, AListedPlaceIsMeasuredFromWhatItNames)
{
    start();
    const Point hero = unit("hero").position();
    unit("hero").motion.mLastVelocity = {0, 9};
    battle().action.skillPoint = {33, 44};
    const struct {
        BattleSkillGadget::PosData listed;
        Point expected;
    } kCases[] = {
        {{.x = 10, .y = -5}, hero + Point{10, -5}},
        {{.absolute = true, .x = 10, .y = 20}, {10, 20}},
        {{.screencenterPos = true, .x = 10}, {170, 192.5f}},
        {{.x = 30, .posType = 5}, hero - Point{0, 30}},
        {{.posType = 7}, {33, 44}},
        {{.x = 500}, {320, hero.y}},
        {{.x = HUGE_VALF, .posType = 5}, {160, 192.5f}},
    };
    for (const auto& row : kCases)
        EXPECT_TRUE(isAt(place(entry(0, 0, {row.listed})).at(0)->position(), row.expected));

    give("hero", kBattleState::PassesWalls);
    EXPECT_TRUE(isAt(place(entry(0, 0, {{.x = 200}})).at(0)->position(), {40, hero.y}))
        << "for those who pass walls the field goes on at its other edge";
}

TEST_F(Gadgets, OnesThatAreStrewnKeepClearOfEachOther)
{
    start();
    const Units strewn = place(entry(0, 0, std::vector<BattleSkillGadget::PosData>(6, {.randomRange = 60})));
    ASSERT_EQ(strewn.size(), 6u);
    for (ZynBattleData* gadget : strewn) {
        EXPECT_LE(distance(gadget->position(), unit("hero").position()), 60.5f);
        for (ZynBattleData* other : strewn)
            EXPECT_TRUE(gadget == other || !overlap(gadget->body(), other->body()));
    }
}

TEST_F(Gadgets, UnderAStateTheTargetsPlaceThemInTheirUsersStead)
{
    start();
    give("hero", kBattleState::GadgetsAtTargets);
    SkillEffectPhaseData& phase = battle().queue.phase;
    phase.mInit({.skill = &skillWith({.actionType = kActionType::LifePoint,
                                      .actionTypeParamSub = numberOf(kBattleState::GadgetsAtTargets),
                                      .gadgetData = {entry(0, 0)}}),
                 .attacker = &unit("hero")});
    phase.mAddAttacked(unit("ogre"));
    phase.mAddAttacked(unit("imp"));
    const Units placed = mSetSkillGadget(battle());
    ASSERT_EQ(placed.size(), 2u);
    EXPECT_TRUE(isAt(placed[0]->position(), unit("ogre").position()));
    EXPECT_EQ(placed[1]->mGadgetOwner, &unit("imp"));
}

TEST_F(Gadgets, BesideAWallAGadgetStepsAlongItAndRoundItsCorner)
{
    start();
    unit("hero").motion.mRadius = 15; // a step of 40
    const BattleGadgetData gadget;
    const struct {
        int wall;
        bool clockwise;
        Point from, expected;
    } kCases[] = {
        {kTopWall, false, {100, 380}, {60, 380}}, {kTopWall, false, {30, 380}, {25, 340}},
        {kTopWall, true, {300, 380}, {295, 420}}, {kRightWall, false, {310, 370}, {270, 360}},
        {kRightWall, true, {310, 10}, {350, 25}}, {kBottomWall, false, {300, 5}, {295, 45}},
        {kBottomWall, true, {100, 5}, {60, 5}},   {kLeftWall, false, {5, 10}, {45, 25}},
        {kLeftWall, true, {5, 370}, {-35, 360}},
    };
    for (const auto& row : kCases) {
        CharacterSkillInfo& skill = skillWith({.continuityMove = row.clockwise ? 8 : 0});
        const ZynBattleData* wall = battle().field.all().find(
            [&](auto& unit) { return unit.isWall() && unit.mCharacterType == row.wall; });
        EXPECT_TRUE(isAt(mGetSkillGadgetPosition({unit("hero"), skill, gadget, 0, row.from},
                                                 kPosType::BesideWall, {}, wall),
                         row.expected))
            << "wall " << row.wall << (row.clockwise ? ", clockwise" : "");
    }
}

TEST_F(Gadgets, FollowersGoToTargetsWithoutOneOrWithOne)
{
    start();
    place(entry(0, 0)).at(0)->mGadgetParent = &unit("ogre");
    const Units first = place(entry(6, 0, {{.targetPos = true}}));
    ASSERT_EQ(first.size(), 1u);
    EXPECT_EQ(first[0]->mGadgetParent, &unit("imp"));
    EXPECT_TRUE(isAt(first[0]->position(), unit("imp").position()));

    EXPECT_TRUE(place(entry(6, 0)).empty());
    first[0]->mDeadFlag = true; // as when its owner falls
    EXPECT_EQ(place(entry(6, 0)).size(), 1u);
    EXPECT_EQ(place(entry(7, 0)).size(), 2u);
}

TEST_F(Gadgets, EachTargetGetsAllThatItsEntryHasForOne)
{
    start();
    const std::vector<BattleSkillGadget::PosData> sides = {{.targetPos = true, .x = -20},
                                                           {.targetPos = true, .x = 20}};
    for (const Units& gadgets : {place(entry(2, 2, {{.targetPos = true}})), place(entry(2, 0, sides))}) {
        ASSERT_EQ(gadgets.size(), 4u);
        for (const char* target : {"ogre", "imp"})
            ASSERT_EQ(std::ranges::count(gadgets, &unit(target), &ZynBattleData::mGadgetParent), 2);
        for (const ZynBattleData* gadget : gadgets)
            EXPECT_LE(engine::distance(gadget->position(), gadget->mGadgetParent->position()), 20.5f);
    }
}

TEST_F(Gadgets, ALinkedOneClingsToItsTargetAndTakesTheSizeOfItsMaker)
{
    start();
    BattleSkillGadget mark = entry(2, 0, {{.targetPos = true, .link = true}});
    mark.gadget.traceParent = mark.gadget.traceParentScale = true;
    ZynBattleData& gadget = *place(mark).at(0);
    ASSERT_EQ(gadget.links.parent(), &unit("hero"));
    unit("hero").view.coin().setScale(2);
    followGadgetToParent(gadget);
    EXPECT_TRUE(isAt(gadget.body().viewPosition(), gadget.mGadgetParent->position()));
    EXPECT_EQ(gadget.view.coin().scale(), 2 * gadget.getGadgetData()->spriteScale);
}

TEST_F(Gadgets, AHitCountsAsItsOwnItsMakersOrThatOfTheOneItClingsTo)
{
    start();
    const struct {
        const char* name;
        bool isLinked;
        kActionType skill;
        const char* hitter; // null: the gadget itself
    } kCases[] = {
        {"alone", false, kActionType::Contact, nullptr},
        {"linked", true, kActionType::Contact, "hero"},
        {"for the one it clings to", true, kActionType::GadgetContactForParent, "friend"},
    };
    for (const auto& each : kCases) {
        BattleSkillGadget knife = entry(0, 0, {{.link = each.isLinked}});
        knife.gadget.skills = {{.movementType = kMovementType::Always,
                                .actionType = each.skill,
                                .attackArea = {.targetSide = 6}}};
        ZynBattleData& gadget = *place(knife).at(0);
        gadget.mGadgetParent = &unit("friend");
        mSetContactSkill(gadget, unit("ogre"), gadget.position());
        ASSERT_FALSE(battle().queue.empty()) << each.name;
        EXPECT_EQ(battle().queue.records().back().attackData, each.hitter ? &unit(each.hitter) : &gadget)
            << each.name;
    }
}

TEST_F(Gadgets, AMovingGadgetFliesWithItsUserTurnedByItsAngle)
{
    start();
    unit("hero").motion.mLastVelocity = {0, 5};
    BattleSkillGadget knives = entry(0, 0, {{.link = true}, {.moveAngle = 90}});
    knives.gadget.moveTakeoverFlag = true;
    knives.gadget.moveMullSpeed = 0.5f;
    knives.gadgetAttackRate = 3;

    const Units thrown = place(knives);
    ASSERT_EQ(thrown.size(), 2u);
    EXPECT_NEAR(thrown[0]->body().velocity().y, launchSpeed() / 2, 0.01);
    EXPECT_NEAR(thrown[1]->body().velocity().x, launchSpeed() / 2, 0.01);
    EXPECT_EQ(thrown[0]->links.parent(), &unit("hero"));
    EXPECT_EQ(thrown[1]->links.parent(), nullptr);
    EXPECT_EQ(thrown[0]->mGetAttack(), 300);
}

TEST_F(Gadgets, AMovingGadgetFliesItsOwnCourse)
{
    start();
    const Point hero = unit("hero").position();
    unit("hero").motion.mLastVelocity = {0, 5};
    unit("friend").motion.mLastVelocity = {5, 0};
    placeUnit(unit("friend"), hero - Point{0, 90});
    placeUnit(unit("imp"), hero + Point{90, 0});
    unit("ogre").mTotalDamage = 1;
    battle().action.mActiveBody = &unit("friend");
    battle().action.skillPoint = hero - Point{90, 0};
    const struct {
        const char* name;
        int course;
        b2Vec2 heading;
    } kCases[] = {{"its user's", 0, {0, 1}},
                  {"to the chosen place", 1, {-1, 0}},
                  {"to the healthiest opponent", 2, {1, 0}},
                  {"the actor's", 3, {1, 0}},
                  {"to the actor", 4, {0, -1}}};
    for (const auto& each : kCases) {
        BattleSkillGadget knife = entry(0, 0);
        knife.gadget.moveTakeoverFlag = true;
        knife.gadget.moveMullSpeed = 1;
        knife.gadget.continuityMove = each.course;
        const b2Vec2 velocity = place(knife).at(0)->body().velocity();
        EXPECT_LT(b2Distance(velocity, launchSpeed() * each.heading), 0.01f) << each.name;
    }
}

TEST_F(Gadgets, ASkillSendsOffStopsAndHidesThem)
{
    start();
    unit("hero").motion.mLastVelocity = unit("friend").motion.mLastVelocity = {0, 5};
    BattleSkillGadget knife = entry(0, 0);
    knife.gadget.moveTakeoverFlag = true;
    knife.gadget.moveMullSpeed = 1;
    ZynBattleData& gadget = *place(knife).at(0);
    mCallBackSkillGadgetView(battle(), battle().queue.phase);
    const auto play = [&](const char* user, kEffectType effect) {
        mCheckInterfereSkillGadget(
            battle(),
            {.attackData = &unit(user),
             .skillInfo = &skillWith({.effectType = effect, .damageCalcParam = 77, .damageRate = 90})});
    };
    play("friend", kEffectType::StopOwnGadget);
    EXPECT_TRUE(gadget.body().isMoving()) << "it's the hero's";
    play("hero", kEffectType::StopOwnGadget);
    EXPECT_FALSE(gadget.body().isMoving());
    play("friend", kEffectType::LaunchOwnGadget);
    EXPECT_FALSE(gadget.body().isMoving());
    play("friend", kEffectType::LaunchGadget);
    EXPECT_NEAR(gadget.body().velocity().x, launchSpeed(), 0.01) << "turned by the skill's angle";
    play("hero", kEffectType::HideOwnGadget);
    EXPECT_FALSE(gadget.node().isVisible());
}

TEST_F(Gadgets, OneThatGoesAheadOfAUnitEndsWithItsMove)
{
    for (const float slower : {0.0f, -0.8f}) { // so slow, it rests before its time is up
        start();
        give("hero", kBattleState::SpeedUp, {}, slower);
        BattleSkillGadget shield = entry(0, 0, {{.link = true}});
        shield.gadget.category = kCategory::Vanguard;
        shield.gadget.traceParent = true;
        const ZynBattleData& gadget = *place(shield).at(0);
        battle().queue.phase.mFinal();
        launch("hero", Point{300, unit("hero").position().y});
        frames(2);
        EXPECT_NEAR(gadget.body().viewPosition().x, unit("hero").body().viewPosition().x + 8, 0.1);
        untilPlayersTurn();
        EXPECT_FALSE(gadget.isOnField()) << slower;
    }
}

TEST_F(Gadgets, OneThatFollowsAUnitChangesPlacesWithIt)
{
    start();
    BattleSkillGadget aura = entry(0, 0, {{.link = true}});
    aura.gadget.traceParent = true;
    const ZynBattleData& gadget = *place(aura).at(0);
    const auto isWithHero = [&] {
        frames(40);
        return isAt(gadget.position(), unit("hero").position());
    };
    const Point before = unit("hero").position();
    EXPECT_TRUE(swapSides(unit("hero"), 0));
    EXPECT_TRUE(isWithHero());
    EXPECT_FALSE(isAt(gadget.position(), before));
    swapWithAnybody(unit("hero"), 0);
    EXPECT_TRUE(isWithHero());
}

TEST_F(Gadgets, ASkillBreaksItsUsersGadgetsOrEverybodys)
{
    start();
    const BattleGadgetData mine = entry(0, 0).gadget;
    ZynBattleData& heros = initBattleGadget(battle(), {50, 300}, mine, &unit("hero"), 0);
    ZynBattleData& friends = initBattleGadget(battle(), {250, 300}, mine, &unit("friend"), 0);
    const auto play = [&](kEffectType effect) {
        mCheckInterfereSkillGadget(battle(),
                                   {.attackData = &unit("hero"),
                                    .skillInfo = &skillWith({.effectType = effect, .damageCalcParam = 77})});
    };

    play(kEffectType::BreakOwnGadget);
    EXPECT_TRUE(heros.isDead());
    EXPECT_EQ(mGetLivingGadgetAll(battle()), Units{&friends});
    play(kEffectType::BreakGadget);
    EXPECT_TRUE(friends.isDead());
}

TEST_F(Gadgets, AUnitThatWasTurnedIntoOneComesBackOrDiesWithIt)
{
    start();
    UnitChangeData& changes = battle().field.unitChanges;
    CharacterSkillInfo &spell = skillWith({.changeGadgetData = {entry(0, 0)}}), &ending = skillWith({});
    const Units frogs = mChangeTargetGadget(&unit("hero"), spell, {&unit("ogre"), &unit("imp")});
    const Units stones = mChangeTargetGadget(nullptr, skillWith(spell.data()), {frogs.at(0)});
    EXPECT_TRUE(unit("ogre").mExclusion);
    changes.mMoveReleaseWaitSpace(spell, ending);

    changes.mEraseChangeListWithTargetBody(*frogs.at(1));
    EXPECT_TRUE(unit("imp").isDead());

    changes.mReleaseByWaitDataKey(&ending);
    EXPECT_FALSE(unit("ogre").mExclusion || unit("ogre").isDead());
    EXPECT_TRUE(frogs[0]->isDead() && stones.at(0)->isDead());
    EXPECT_FALSE(frogs[1]->isDead()) << "its swap had ended before";
}

TEST_F(Gadgets, AUnitThatIsOneForSomeTurnsComesBackAfterThem)
{
    start();
    learn("hero", R"({"movement_type": 0, "action_type": 31, "time_type": 1, "time_param": 2,
        "change_gadget_data": [{"gadget": {"gadget_id": 77, "w": 8, "hit_point": 9}}]})");
    CharacterSkillInfo& spell = *unit("hero").skills.all().back();
    unit("hero").skills.useSkillPreProcess(spell);
    mChangeTargetGadget(&unit("hero"), spell, {&unit("ogre")});
    for (const char* name : {"hero", "friend"})
        pass(name);
    EXPECT_TRUE(spell.active && unit("ogre").mExclusion);
    EXPECT_FALSE(unit("ogre").node().isVisible());

    for (const char* name : {"hero", "friend"})
        pass(name);
    EXPECT_FALSE(spell.active || unit("ogre").mExclusion || unit("ogre").isDead());
    EXPECT_TRUE(unit("ogre").node().isVisible());
    EXPECT_TRUE(mGetGadgetAll(battle()).empty());
}

TEST_F(Gadgets, WhoWasOneAtATurnsEndActsInTheNextTurn)
{
    for (const int timeType : {TimeType::kTurns, TimeType::kTurnEnds}) {
        start();
        pass("friend");
        learn("hero", fill(R"({"movement_type": 0, "action_type": 31, "time_type": %d, "time_param": 1,
            "change_gadget_data": [{"gadget": {"gadget_id": 77, "w": 8, "hit_point": 9}}]})",
                           {timeType}));
        CharacterSkillInfo& spell = *unit("hero").skills.all().back();
        unit("hero").skills.useSkillPreProcess(spell);
        mChangeTargetGadget(&unit("hero"), spell, {&unit("friend")});
        pass("hero");
        EXPECT_EQ(battle().turn.mTurnNumber, 2);
        EXPECT_TRUE(battle().order.mayGo(unit("friend"))) << timeType;
    }
}

TEST_F(Gadgets, ASidesLastUnitsDoNotStayGadgetsThatNobodyCanBreak)
{
    const struct {
        const char* name;
        bool unbreakable;
        std::vector<const char*> turned;
        bool comesBack;
    } kCases[] = {{"the last two", true, {"ogre", "imp"}, true},
                  {"one still fights", true, {"ogre"}, false},
                  {"they can be broken", false, {"ogre", "imp"}, false}};
    for (const auto& each : kCases) {
        start();
        BattleSkillGadget frog = entry(0, 0);
        frog.gadget.notBreakFlag = each.unbreakable;
        for (const char* name : each.turned)
            mChangeTargetGadget(&unit("hero"), skillWith({.changeGadgetData = {frog}}), {&unit(name)});
        for (const char* name : {"hero", "friend"})
            pass(name);
        EXPECT_EQ(battle().turn.mTurnNumber, 2);
        EXPECT_EQ(!unit("ogre").mExclusion, each.comesBack) << each.name;
    }
}

TEST_F(Gadgets, AUnitThatWasOneWhenTheGameEndedIsItselfAgain)
{
    file("zyn_item_000078.json", R"({"gadget_id": 78, "w": 8, "hit_point": 9})");
    start();
    CharacterSkillInfo& spell = skillWith({.changeGadgetData = {{.gadget = *gAddGadgetData(78)}}});
    mChangeTargetGadget(&unit("hero"), spell, {&unit("ogre")});
    pass("hero");
    ASSERT_EQ(mGetGadgetAll(battle()).size(), 1u);
    restart();
    untilPlayersTurn();
    EXPECT_TRUE(mGetGadgetAll(battle()).empty());
    EXPECT_FALSE(unit("ogre").mExclusion);
}

TEST_F(Gadgets, OneThatStaysIsThereInTheNextWave)
{
    file("zyn_item_000078.json", R"({"gadget_id": 78, "w": 8, "hit_point": 9, "use_next_round_kind": 1})");
    file("zyn_item_000079.json", R"({"gadget_id": 79, "w": 8, "hit_point": 9})");
    nextWave();
    enemy("troll", {.cell = {10, 22}});
    start();
    initBattleGadget(battle(), viewToPhysics({50, 200}), *gAddGadgetData(78), &unit("hero"), 5).mCurrentHp =
        4;
    initBattleGadget(battle(), viewToPhysics({90, 200}), *gAddGadgetData(79), &unit("hero"), 5);

    hurt("ogre", 1000, "hero");
    hurt("imp", 1000, "hero");
    pass("hero");
    until([] { return DungeonData::sharedData().getZYNResults().size() == 2; });
    until(kStepWaitOperate);

    const Units kept = mGetGadgetAll(battle());
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_TRUE(isAt(kept[0]->position(), {50, 200}));
    EXPECT_EQ(kept[0]->mGetCurrentHp(), 4);
    EXPECT_EQ(kept[0]->mGadgetOwner, &unit("hero"));
}

TEST_F(Gadgets, OneThatStaysEndsNoAbilityButThatWhichPlacesItOnEntering)
{
    constexpr const char* kPlacesOne = R"({"movement_type": 4, "action_type": %d, "no_target": true,
        "gadget_data": [{"gadget": {"gadget_id": 78, "w": 8, "hit_point": 9, "use_next_round_kind": 1},
                         "position_list": [{"absolute": true, "x": 50, "y": 200, "link": true}]}]})";
    constexpr int kRoundStart = 60, kTurnStart = 65;
    own("founder", {.cell = {13, 4}, .abilities = {fill(kPlacesOne, {kRoundStart})}});
    own("sower", {.cell = {16, 4}, .abilities = {fill(kPlacesOne, {kTurnStart})}});
    nextWave();
    enemy("troll", {.cell = {10, 22}});
    start();
    hurt("ogre", 1000, "hero");
    hurt("imp", 1000, "hero");
    pass("hero");
    until([] { return DungeonData::sharedData().getZYNResults().size() == 2; });
    untilPlayersTurn();

    const auto placedBy = [&](const char* name) {
        return unit(name).skills.all().back()->linkedGadgets.size();
    };
    const size_t sown = placedBy("sower");
    EXPECT_GE(sown, 1u);
    for (const char* name : {"hero", "friend", "founder", "sower"})
        pass(name);
    EXPECT_EQ(placedBy("sower"), sown + 1);
    EXPECT_EQ(placedBy("founder"), 1u);
}

TEST_F(Gadgets, AWavesItemsFallAtTheirTurnsEndAndItsCornersStandFromTheStart)
{
    file("zyn_item_000025.json", R"({"gadget_id": 25, "w": 8, "hit_point": 1})");
    file("zyn_item_040001.json",
         R"({"gadget_id": 40001, "shape_type": 2, "w": 50, "h": 50, "category": 4, "hit_point": 1})");
    wave(
        R"({"items": [{"item_id": 25, "turn": 1, "position": [2, 10]}, {"item_id": 25, "turn": 9, "position": [3, 3]}],
             "stage_gimmicks": [{"position_index": 3, "angle": 30, "magnification": 2}]})");
    start();
    const Units corners = battle().field.gadgets().list();
    ASSERT_EQ(corners.size(), 1u);
    EXPECT_TRUE(isAt(corners[0]->position(), {320, 0}));
    EXPECT_EQ(corners[0]->getGadgetData()->w, 208);

    pass("hero");
    pass("friend");
    EXPECT_EQ(battle().turn.mTurnNumber, 2);
    const Units items = mGetGadgetAll(battle());
    ASSERT_EQ(items.size(), 1u);
    EXPECT_TRUE(isAt(items[0]->position(), {32, 192}));
}

} // namespace
