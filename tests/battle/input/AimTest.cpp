#include "battle/input/Aim.h"

#include "battle/field/Geometry.h"
#include "battle/field/Placing.h"
#include "battle/menus/Menus.h"
#include "battle/play/SkillPoints.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/BattleFlowMessage.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/files/files.h"
#include "framework/animation/SSFile.h"
#include "game/core/text/fill.h"
#include "game/ui/tutorial/Guide.h"
#include "tests/battle/BattleTest.h"
#include "tests/engine/hand.h"

#include <random>

using namespace engine;
using namespace Zyn;

namespace {

constexpr Point kPlace{160, 150};

class AimTest : public BattleTest {
protected:
    void begin(const std::string& command = {})
    {
        own("hero", {.cell = {10, 9}, .reach = 60, .command = command});
        own("friend", {.cell = {3, 3}});
        enemy("ogre", {.cell = {18, 23}});
        start();
        placeUnit(unit("hero"), kPlace);
    }
    /// Pulls the hero's coin by so much, and holds it for some frames.
    void pull(Point by, int held = 15)
    {
        Hand::down(coin);
        frames(2);
        Hand::move(coin + by);
        frames(2);
        Hand::move(coin + by * 1.001f);
        frames(held);
        finger = coin + by;
    }
    void slideTo(Point to, int steps)
    {
        Hand::slide(finger, to, steps);
        finger = to;
    }
    bool releaseLaunches()
    {
        Hand::up(finger);
        return battle().flow.getStep() == kStepBattle;
    }
    Point flight() { return toPoints(unit("hero").body().velocity()); }

    const Point coin = onScreen(kPlace);
    Point finger;
};

TEST_F(AimTest, AUnitFliesAgainstThePull)
{
    begin();
    pull({-30, -40});
    EXPECT_TRUE(battle().stage.arrow().isVisible());
    ASSERT_TRUE(releaseLaunches());
    EXPECT_NEAR(flight().x / flight().y, 0.75, 0.04);
    EXPECT_GT(flight().y, 0);
}

TEST_F(AimTest, AShortOrHastyPullPutsTheCoinBack)
{
    const struct {
        const char* name;
        Point by;
        int held;
        bool launches;
    } kCases[] = {
        {"too short", {0, -24}, 15, false},
        {"too short, a little off the axis", {0.1f, 10}, 15, false},
        {"too short, a little off the axis the other way", {-0.1f, 10}, 15, false},
        {"just long enough", {0, -25}, 15, true},
        {"too hasty", {0, -60}, 3, false},
    };
    begin();
    for (const auto& each : kCases) {
        start();
        placeUnit(unit("hero"), kPlace);
        pull(each.by, each.held);
        EXPECT_EQ(battle().stage.arrow().isVisible(), each.by.length() >= 25) << each.name;
        EXPECT_EQ(releaseLaunches(), each.launches) << each.name;
        if (!each.launches) EXPECT_EQ(unit("hero").position(), kPlace) << each.name;
    }
}

TEST_F(AimTest, AFingerThatHasWaitedForTheTurnPullsNobodyAndTheNextOneDoes)
{
    begin();
    launch("friend", "ogre");
    until([&] { return !unit("friend").body().isMoving(); });
    Hand::down(coin);
    ASSERT_EQ(battle().flow.getStep(), kStepBattle);
    until(kStepWaitOperate);
    placeUnit(unit("hero"), kPlace);
    frames(25);
    Hand::move(finger = coin - Point{0, 60});
    EXPECT_EQ(unit("hero").position(), kPlace);
    EXPECT_FALSE(releaseLaunches());

    pull({0, -60});
    EXPECT_TRUE(releaseLaunches());
}

/// The finger wanders from place to place, slow or fast, and is lifted at rest or on its way, also in a
/// corner and at each border.
TEST_F(AimTest, AUnitFliesExactlyWhenTheArrowShows)
{
    constexpr Point kPlaces[] = {kPlace, {20, 190}, {300, 190}, {160, 20}, {160, 365}, {20, 20}};
    std::minstd_rand random;
    const auto number = [&](int low, int high) {
        return low + static_cast<int>(random() % static_cast<unsigned>(high - low + 1));
    };
    begin();
    int launched = 0;
    for (int gesture = 0; gesture < 300; ++gesture) {
        const Point place = kPlaces[gesture % std::size(kPlaces)];
        const Point coin = onScreen(place);
        placeUnit(unit("hero"), place);
        frames(10); // the field has come back
        Hand::down(finger = coin);
        frames(15);
        for (int bends = number(1, 3); bends > 0; --bends) {
            const int reach = bends == 1 ? 28 : 60; // in the end many a pull is taken back
            const Point to = coin + Point(number(-reach, reach) + 0.5f, number(-reach, reach));
            slideTo(to, number(1, 6));
            frames(number(0, 3));
        }
        const bool isShown = battle().stage.arrow().isVisible();
        EXPECT_EQ(releaseLaunches(), isShown) << "gesture " << gesture;
        if (!battle().flow.isIn({kStepBattle})) continue;

        ++launched;
        EXPECT_GT(flight().length(), 0) << "gesture " << gesture;
        start();
    }
    EXPECT_GT(launched, 60);
    EXPECT_LT(launched, 240);
}

TEST_F(AimTest, AtTheBorderAFingerMeansWhatItMeansElsewhere)
{
    const struct {
        const char* name;
        Point place, by;
        int moves, held;
        bool launches;
    } kCases[] = {
        {"rests", {20, 190}, {1, 0}, 1, 15, false},
        {"rests long in the corner", {300, 365}, {-2, 3}, 3, 120, false},
        {"pulls away from the border", {20, 190}, {40, 0}, 3, 15, true},
        {"pulls away from it slowly", {20, 190}, {40, 0}, 40, 3, true},
        {"pulls towards it", {20, 190}, {-15, 0}, 15, 3, true},
        {"pulls towards it at a slant", {30, 190}, {-20, -20}, 15, 3, true},
        {"pulls beyond it", {160, 30}, {40, -80}, 15, 3, true},
        {"pulls along it", {20, 190}, {0, -50}, 15, 3, true},
        {"pulls within one frame", kPlace, {0, -40}, 1, 15, true},
    };
    begin();
    for (const auto& each : kCases) {
        start();
        placeUnit(unit("hero"), each.place);
        finger = onScreen(each.place + each.by);
        Hand::drag(onScreen(each.place), finger, each.moves);
        frames(each.held);
        Hand::up(finger);
        EXPECT_EQ(!battle().flow.isIn({kStepOperate}), each.launches) << each.name;
        const float against = -flight().x * each.by.x - flight().y * each.by.y;
        if (each.launches) EXPECT_GT(against, flight().length() * each.by.length() * 0.98f) << each.name;
    }
}

TEST_F(AimTest, AtTheBorderAPullThatIsTakenBackLaunchesNobody)
{
    const struct {
        Point place, landing, by; // from the coin's middle
    } kPulls[] = {{{32, 190}, {12, 8}, {-29, -5}},
                  {{291, 300}, {-12, -8}, {27, -2}},
                  {{290, 30}, {-12, 8}, {25, -50}},
                  {{160, 360}, {8, -12}, {5, 60}}};
    begin();
    for (const auto& [place, landing, by] : kPulls) {
        const struct {
            const char* name;
            bool isSeen; // the coin's place, once the field has moved aside
            Point beside;
        } kWaysBack[] = {{"to the coin", true, {}},
                         {"to its left", true, {-18, 0}},
                         {"to its right", true, {18, 0}},
                         {"above it", true, {0, 18}},
                         {"below it", true, {0, -18}},
                         {"to where it lay", false, {}},
                         {"to where the finger had landed", false, landing}};
        for (const auto& back : kWaysBack) {
            placeUnit(unit("hero"), place);
            frames(10); // the field has come back
            Hand::drag(onScreen(place + landing), finger = onScreen(place + by), 15);
            frames(15);
            EXPECT_TRUE(battle().stage.arrow().isVisible()) << place.x << ", " << place.y;

            const Point coin = back.isSeen ? battle().stage.mainLayer().toWorld(place) : onScreen(place);
            slideTo(coin + back.beside, 15);
            EXPECT_FALSE(releaseLaunches()) << place.x << ", " << place.y << " " << back.name;
            EXPECT_EQ(unit("hero").position(), place);
        }
    }
}

TEST_F(AimTest, AtTheBorderACoinThatWasTakenBackIsPulledAnewFromWhereItIsSeen)
{
    constexpr Point kNearCorner{290, 30};
    begin();
    for (const Point by : {Point{36, 0}, {0, 36}, {-36, 0}, {0, -36}}) {
        start();
        placeUnit(unit("hero"), kNearCorner);
        frames(10);
        Hand::drag(onScreen(kNearCorner), finger = onScreen(kNearCorner + Point{30, -40}), 15);
        frames(15);
        const Point seen = battle().stage.mainLayer().toWorld(kNearCorner);
        slideTo(seen, 10);
        EXPECT_FALSE(battle().stage.arrow().isVisible());
        slideTo(seen + by, 10);
        EXPECT_TRUE(battle().stage.arrow().isVisible()) << by.x << ", " << by.y;
        frames(2);
        ASSERT_TRUE(releaseLaunches()) << by.x << ", " << by.y;
        EXPECT_LT(distance(flight() * (1 / flight().length()), by * (-1 / by.length())), 0.1f);
    }
}

TEST_F(AimTest, AtTheBorderAPullTurnsAsSmoothlyAsTheFinger)
{
    const struct {
        Point place;
        int inward; // degrees
    } kPlaces[] = {{{20, 190}, 0}, {{300, 190}, 180}, {{160, 365}, -90}, {{20, 20}, 45}};
    begin();
    for (const auto& [place, inward] : kPlaces) {
        start();
        placeUnit(unit("hero"), place);
        for (const int side : {-1, 1}) {
            const auto pullTo = [&, place = place, inward = inward](int length, int aside) {
                const float angle = static_cast<float>(inward + side * aside) / kDegreesPerRadian;
                Hand::move(onScreen(place) + Point{std::cos(angle), std::sin(angle)} * length);
                frames(2);
                return std::atan2(flight().y, flight().x) * kDegreesPerRadian;
            };
            Hand::down(onScreen(place));
            for (int length = 0; length < 50; length += 5)
                pullTo(length, 0);
            float before = pullTo(50, 0);
            for (int aside = 2; aside <= 90; aside += 2) {
                const float now = pullTo(50, aside);
                EXPECT_LT(std::abs(std::remainder(now - before, 360.0f)), 6)
                    << place.x << ", " << place.y << " at " << side * aside;
                before = now;
            }
            Hand::up(onScreen(place));
            frames(10); // the field has come back
        }
    }
}

TEST_F(AimTest, TheCoinFollowsFiftyPointsAndTheArrowKeepsGrowing)
{
    begin();
    pull({60, 0});
    const float arrow = battle().stage.arrow().scaleY();
    Hand::move(coin + Point{120, 0});
    EXPECT_NEAR(distance(unit("hero").position(), kPlace + Point{50, 0}), 0, 0.01);
    EXPECT_GT(battle().stage.arrow().scaleY(), arrow);
    EXPECT_EQ(battle().aim.pullRate(), 94);
}

TEST_F(AimTest, BesideTheEdgeOfTheScreenAPullIsAsStrongAsWithRoom)
{
    begin();
    const auto rate = [&](Point place, float by) {
        placeUnit(unit("hero"), place);
        frames(10);
        Hand::drag(onScreen(place), onScreen(place + Point{by, 0}), 10);
        const int rate = battle().aim.pullRate();
        Hand::move(onScreen(place));
        Hand::up(onScreen(place));
        return rate;
    };
    EXPECT_EQ(rate({290, 190}, 30), rate(kPlace, 70));
    EXPECT_NEAR(rate({290, 190}, 40), rate(kPlace, 80), 1) << "beyond it";
}

TEST_F(AimTest, TheFieldMovesAsideForAPullThatLeadsOutOverTheBorderNearByUntilTheFingerLifts)
{
    constexpr Point kRest = Stage::kRestPosition;
    const struct {
        const char* name;
        Point place, by, field;
    } kCases[] = {
        {"out below", {160, 30}, {0, -60}, {0, 78 + 40 - 20.15f}},
        {"out on the left", {30, 190}, {-25, 0}, {40 - 13, 78 - 4.15f}},
        {"out on the right", {290, 190}, {40, 10}, {-40 + 13, 78 - 4.15f}},
        {"out above", {160, 355}, {0, 40}, {0, 78 - 60 + 12.35f}},
        {"out of the corner", {20, 20}, {-30, -30}, {50 - 14, 78 + 50 - 21.15f}},
        {"not far enough", {160, 30}, {0, -15}, kRest},
        {"along the border", {30, 190}, {-4, 60}, kRest},
        {"away from it", {30, 190}, {60, 0}, kRest},
        {"with room on all sides", kPlace, {0, -60}, kRest},
    };
    begin();
    const Node& field = battle().stage.mainLayer();
    for (const auto& [name, place, by, moved] : kCases) {
        placeUnit(unit("hero"), place);
        frames(1);
        Hand::drag(onScreen(place), onScreen(place + by), 5);
        frames(10);
        EXPECT_LT(distance(field.position(), moved), 0.01f) << name;
        EXPECT_FLOAT_EQ(field.scale(), moved == kRest ? 1 : 0.9f) << name;

        Hand::move(onScreen(place));
        frames(10);
        EXPECT_LT(distance(field.position(), moved), 0.01f) << name << ", taken back";
        Hand::up(onScreen(place));
        frames(10);
        EXPECT_EQ(field.position(), kRest) << name << ", let go";
    }
}

TEST_F(AimTest, ThePulledCoinStaysOnTheField)
{
    begin();
    placeUnit(unit("hero"), {160, 30});
    Hand::drag(onScreen({160, 30}), onScreen({160, -30}), 1);
    EXPECT_EQ(unit("hero").position().y, 20);
}

TEST_F(AimTest, AfterAStrongPullAFingerOnTheCoinsMiddleOnlyRests)
{
    begin();
    pull({0, -80});
    EXPECT_FALSE(battle().aim.mCheckLongTouched());
    Hand::move(coin);
    EXPECT_EQ(battle().aim.pullRate(), 0);
    EXPECT_TRUE(battle().aim.mCheckLongTouched());
    Hand::up(coin);
}

TEST_F(AimTest, APickedUnitIsPulledFromUpToSeventyPointsAway)
{
    begin();
    tap("hero");
    for (const auto& [away, aims] : {std::pair{71.0f, false}, {70.0f, true}}) {
        Hand::down(coin + Point{away, 0});
        EXPECT_EQ(battle().isAiming(), aims) << away;
        Hand::up(coin);
    }
}

TEST_F(AimTest, AFingerThatSlidesOnAButtonOverACoinPullsNobody)
{
    begin();
    battle().screen.addChild(Guide::createTapArea({}, {coin.x - 30, coin.y - 30, 60, 60}), Stage::kTopZ);
    frames(1);
    Hand::drag(coin, coin + Point{15, 0}, 3);
    EXPECT_FALSE(battle().isAiming());
    Hand::up(coin + Point{15, 0});
}

/// A unit that rests in the upper left corner lies over half of the menu's button.
class CornerTest : public AimTest {
protected:
    void begin()
    {
        AimTest::begin(R"({"movement_type": 0, "action_type": 31, "cost": 30})");
        battle().points.restore(800, 1000);
    }
    void layIntoCorner(const char* name) { placeUnit(unit(name), kCorner); }
    bool opensMenu(Point touch = kMenu)
    {
        Hand::tap(touch);
        frames(1);
        const bool isOpen = battle().flow.getStep() == kStepMenu;
        if (isOpen) battle().menus.mCloseMenu();
        return isOpen;
    }

    static constexpr Point kCorner{22, 366.7f}, kMenu{34, 464};
};

TEST_F(CornerTest, ATapOnTheMenusButtonOpensItWhoeverLiesThere)
{
    begin();
    layIntoCorner("friend");
    EXPECT_TRUE(opensMenu()) << "who may go";
    EXPECT_LT(distance(unit("friend").position(), kCorner), 0.1f);
    EXPECT_TRUE(opensMenu()) << "who is picked";
    tap("hero");
    ASSERT_TRUE(unit("hero").skills.onStandbySkill());
    EXPECT_TRUE(opensMenu()) << "who can't be picked while another's command stands by";
    EXPECT_FALSE(unit("hero").skills.onStandbySkill());
    give("friend", kBattleState::Frozen);
    EXPECT_TRUE(opensMenu()) << "who has to wait";
}

TEST_F(CornerTest, TheCoinIsStillSwitchedAndPulled)
{
    begin();
    layIntoCorner("hero");
    for (const bool isOn : {true, false}) {
        EXPECT_FALSE(opensMenu(onScreen(kCorner)));
        EXPECT_EQ(unit("hero").skills.onStandbySkill(), isOn);
    }
    Hand::drag(kMenu, finger = kMenu + Point{50, 0}, 5);
    frames(15);
    EXPECT_TRUE(releaseLaunches());
}

TEST_F(AimTest, ThePickChangesToAUnitThatLiesUnderOneHeldDown)
{
    own("hero", {.cell = {10, 9}});
    own("friend", {.cell = {3, 3}});
    own("frozen", {.cell = {15, 3}});
    enemy("ogre", {.cell = {18, 23}});
    start();
    placeUnit(unit("frozen"), unit("friend").position());
    give("frozen", kBattleState::Frozen);
    tap("hero");
    ASSERT_EQ(battle().action.mOperateBody, &unit("hero"));
    tap("friend");
    EXPECT_EQ(battle().action.mOperateBody, &unit("friend"));
}

TEST_F(AimTest, WhoMayBeLaunchedGlowsAlsoAfterATouch)
{
    const auto glows = [&](const char* name) {
        return unit(name).node().child(UnitTag::kAimRing) != nullptr;
    };
    begin();
    EXPECT_TRUE(glows("hero"));
    pull({0, -20});
    EXPECT_FALSE(glows("hero"));
    EXPECT_FALSE(releaseLaunches());
    EXPECT_TRUE(glows("hero"));
    EXPECT_TRUE(glows("friend"));
}

TEST_F(AimTest, ATouchOnAnotherUnitPicksThatOne)
{
    begin();
    tap("hero");
    tap("friend");
    EXPECT_EQ(battle().action.mOperateBody, &unit("friend"));
    EXPECT_EQ(unit("hero").position(), kPlace);
}

TEST_F(AimTest, ASlipOfTheLiftingFingerIsIgnored)
{
    begin();
    pull({0, -60});
    Hand::move(finger = coin + Point{60, -60});
    ASSERT_TRUE(releaseLaunches());
    EXPECT_NEAR(flight().x, 0, 1);
}

TEST_F(AimTest, TwoFingersAtOnceOrALostTouchEndThePull)
{
    begin();
    pull({0, -60});
    Hand::frame([&](Input& in) { in.touchCancelled(0); });
    frames(2);
    EXPECT_FALSE(battle().isAiming());
    EXPECT_EQ(unit("hero").position(), kPlace);

    pull({0, -60});
    Hand::down({20, 300}, 1);
    Hand::frame([&](Input& in) {
        in.touchMoved(0, coin + Point{0, -70});
        in.touchMoved(1, {30, 300});
    });
    EXPECT_FALSE(battle().isAiming());
    EXPECT_FALSE(releaseLaunches());
    Hand::up({30, 300}, 1);

    pull({0, -60});
    Hand::down({20, 300}, 1);
    EXPECT_FALSE(battle().isAiming());
    Hand::up({20, 300}, 1);
    EXPECT_EQ(unit("hero").position(), kPlace);
    EXPECT_FALSE(releaseLaunches());
}

TEST_F(AimTest, NobodyIsAimedOnceTheHeldUnitHasLeftForTheReserve)
{
    for (const char* name : {"guest", "third", "reserve"})
        own(name, {.cell = {name[0] % 20, 2}});
    begin();
    learn("hero", fill(R"({"action_type": %d, "action_type_param": 300, "effect_type": %d})",
                       {numberOf(kActionType::LongTouch), numberOf(kEffectType::SwapWithReserve)}));
    placeUnit(unit("hero"), {290, 190});
    frames(1);
    Hand::drag(onScreen({290, 190}), onScreen({310, 190}), 5);
    frames(10); // near the border the field moves aside
    Hand::move(onScreen({292, 190}));
    until([&] { return !unit("hero").isOnField(); });
    EXPECT_FALSE(battle().isAiming());
    frames(10);
    EXPECT_EQ(battle().stage.mainLayer().scale(), 1);
    EXPECT_FALSE(battle().stage.dialBase().isVisible());
    Hand::up(onScreen({292, 190}));
}

TEST_F(AimTest, AHeldUnitThatTeleportsIsLetGoWhereItHasArrived)
{
    begin();
    learn("hero", fill(R"({"action_type": %d, "action_type_param": 300, "effect_type": %d, "damage_rate": 1,
                           "no_target": true, "attack_area": {"area_type": 6, "target_side": 2}})",
                       {numberOf(kActionType::LongTouch), numberOf(kEffectType::RandomTeleport)}));
    Hand::down(coin);
    frames(40);
    EXPECT_EQ(battle().stage.dialBase().position(), unit("hero").position());
    Hand::up(coin);
    EXPECT_GT(distance(unit("hero").position(), kPlace), 50);
    EXPECT_LT(distance(unit("hero").position(), unit("hero").body().viewPosition()), 1);
}

TEST_F(AimTest, TheFieldComesBackForASkillOfAFingerThatRests)
{
    constexpr Point kNearBorder{290, 190};
    const std::string kSkill = R"({"action_type": %d, "action_type_param": 300,
        "attack_area": {"area_type": 6, "target_side": 2},
        "add_state_list": [{"add_state_id": %d, "add_state_turn": 1, "add_state_immediately_apply": true}]})";
    begin();
    for (const kBattleState given : {kBattleState::Frozen, kBattleState::GoesBackwards}) {
        start();
        learn("hero", fill(kSkill, {numberOf(kActionType::LongTouch), numberOf(given)}));
        placeUnit(unit("hero"), kNearBorder);
        frames(1);
        Hand::drag(onScreen(kNearBorder), finger = onScreen(kNearBorder + Point{25, 0}), 5);
        frames(10);
        const Node& field = battle().stage.mainLayer();
        ASSERT_LT(field.scale(), 1);
        slideTo(field.toWorld(kNearBorder), 5);
        until([&] { return unit("hero").isActiveState(given); });
        frames(10);
        slideTo(field.toWorld(kNearBorder), 5);
        EXPECT_FALSE(releaseLaunches());
        frames(10);
        EXPECT_EQ(field.scale(), 1);
    }
}

/// Every animation takes a second.
struct SecondLongAnimations : FileSource {
    std::optional<Bytes> read(const std::string&) override
    {
        SSFile file;
        file.data.framesPerSecond = 60;
        file.data.frames.resize(60);
        return writeSSFile(file);
    }
};

TEST_F(AimTest, ASkillsNameThatHasStayedBehindCostsNoPull)
{
    begin();
    Files::setSource(std::make_shared<SecondLongAnimations>());
    BattleFlowMessage& message = battle().stage.flowMessage();
    message.add("name", "", 0, kBattleSideId::Own);
    Files::setSource(nullptr);
    frames(2);
    ASSERT_TRUE(message.child(BattleFlowMessage::kBandTag));
    pull({0, -60});
    EXPECT_FALSE(message.child(BattleFlowMessage::kBandTag));
    EXPECT_TRUE(releaseLaunches());
}

TEST_F(AimTest, ATapInFlightThatTakesACutInAwayDoesNoMore)
{
    for (const bool hasPicture : {true, false}) {
        begin();
        launch("hero", kPlace + Point{0, 50});
        frames(3);
        Files::setSource(std::make_shared<SecondLongAnimations>());
        battle().stage.flowMessage().add("name", "", 0, kBattleSideId::Own);
        if (hasPicture) playOnce(battle().screen, "cutin.ssd", {.at = {}, .tag = Stage::kCutinTag});
        Files::setSource(nullptr);
        tap();
        EXPECT_FALSE(battle().screen.child(Stage::kCutinTag));
        EXPECT_NE(battle().move.tapUsed, hasPicture) << "only a name costs no tap";
    }
}

TEST_F(AimTest, AConfusedUnitFliesWithThePull)
{
    begin();
    give("hero", kBattleState::GoesBackwards);
    pull({0, -60});
    ASSERT_TRUE(releaseLaunches());
    EXPECT_LT(flight().y, 0);
}

TEST_F(AimTest, AStandingCommandIsPaidAtTheLaunch)
{
    const struct {
        const char* name;
        std::vector<kBattleState> states;
        int pointsLeft;
        bool lastStateStays;
    } kCases[] = {
        {"plain", {}, 500, false},
        {"a cost state is spent", {kBattleState::FreeCommand}, 800, false},
        {"unless another keeps it", {kBattleState::FreeSkills, kBattleState::FreeCommand}, 800, true},
        {"one takes the whole gauge", {kBattleState::CommandTakesWholeGauge}, 0, false},
    };
    begin(R"({"movement_type": 0, "action_type": 31, "cost": 30, "time_type": 3, "use_count": 1})");
    for (const auto& each : kCases) {
        start();
        placeUnit(unit("hero"), kPlace);
        battle().points.restore(800, 1000);
        for (kBattleState state : each.states)
            unit("hero").states.mSetState(state, {.turns = 1, .giver = &unit("hero"), .power = 1});
        ZynBattleData& hero = unit("hero");
        hero.skills.useSkillPreProcess(*hero.skills.mGetUseSkill(false));
        const int cost = costFor(hero, *hero.skills.mGetUseSkill(false));

        pull({0, -60});
        ASSERT_TRUE(releaseLaunches()) << each.name;
        EXPECT_EQ(battle().points.points(), each.pointsLeft == 0 ? 0 : 800 - cost) << each.name;
        if (!each.states.empty())
            EXPECT_EQ(hero.isActiveState(each.states.back()), each.lastStateStays) << each.name;
        EXPECT_EQ(DungeonData::sharedData().getLastZYNBattle()->members[0].skillCount, 1);
    }
}

TEST_F(AimTest, APullThatIsStrongEnoughForASkillShows)
{
    begin();
    for (const char* skill :
         {R"({"action_type": 390, "action_type_param": 80})",
          R"({"action_type": 230, "action_type_param": 3, "action_type_param_sub": 80})"}) {
        start();
        placeUnit(unit("hero"), kPlace);
        learn("hero", skill);
        pull({0, -40});
        for (const auto& [length, isShown] : {std::pair{40, false}, {100, true}, {40, false}}) {
            slideTo(coin - Point(0, length), 10);
            frames(20);
            for (const Node* marked : {&unit("hero").node(), static_cast<Node*>(&battle().stage.arrow())})
                EXPECT_EQ(marked->child(UnitTag::kSkillReadyExtra) != nullptr, isShown) << skill << length;
        }
        Hand::up(finger);
    }
}

TEST_F(AimTest, ASkillThatWaitsForATapStrikesAtIt)
{
    own("hero", {.cell = {10, 9}, .abilities = {R"({"action_type": 362, "action_type_param": 3,
        "attack_area": {"area_type": 6, "target_side": 2}, "chain_skills": [{"action_rate": 100,
            "action_type": 363, "effect_type": 1, "attack_area": {"area_type": 0, "target_side": 4}}]})"}});
    enemy("ogre", {.cell = {18, 23}});
    open();
    until(kStepExtraWaitTap);
    tap();
    frames(5);
    EXPECT_EQ(timesLogged("hit ogre"), 1);
}

TEST_F(AimTest, EightFaintCoinsMarkTheLastPlaces)
{
    begin();
    pull({60, 0});
    ASSERT_TRUE(releaseLaunches());
    until([&] { return battle().move.mStepFrame > 40; });
    EXPECT_EQ(battle().stage.resultLayer().children().size(), 8u);
}

} // namespace
