/*
 * Checks who hears a touch, in which order, and when a finger is withheld because it belongs to
 * something that has gone. Layers write what they hear into one common list, so the order between
 * layers shows as well. Input is collected first and given out by the next frame; Hand does both
 * in one call, while some tests put several events into one frame or step the director themselves.
 * The later tests are about double taps whose second half meets another scene or layer than the
 * first.
 */
#include "engine/base/log.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Heard = std::vector<std::string>;

/// Writes down what it hears, as "name phase".
class Ear : public Layer {
public:
    Ear(Heard& heard, std::string name, TouchMode mode) : heard_(heard), name_(std::move(name))
    {
        setTouchMode(mode);
        setTouchable(true);
    }

    bool claims = true;
    bool isList = false;
    std::string purpose;
    std::function<void()> onBegan, onEnded;
    std::vector<Point> lastDeltas;

    bool touchBegan(Touch*) override
    {
        hear("began");
        if (onBegan) onBegan();
        return claims;
    }
    void touchMoved(Touch*) override { hear("moved"); }
    void touchEnded(Touch*) override
    {
        hear("ended");
        if (onEnded) onEnded();
    }
    void touchCancelled(Touch*) override { hear("cancelled"); }
    // Only a list takes a pull, and only when it has some upward or downward part.
    bool followsPull(Touch*, Point way) override { return isList && way.y != 0; }
    std::string_view purposeAt(Point) const override { return purpose; }

    void touchesBegan(const Touches& set) override { hear("began", set); }
    void touchesMoved(const Touches& set) override { hear("moved", set); }
    void touchesEnded(const Touches& set) override { hear("ended", set); }
    void touchesCancelled(const Touches& set) override { hear("cancelled", set); }

private:
    void hear(const std::string& what) { heard_.push_back(name_ + " " + what); }
    void hear(const std::string& what, const Touches& set)
    {
        hear(what + " " + std::to_string(set.size()));
        // Holds the last set only, one way for each finger in the order of the set.
        lastDeltas.clear();
        for (const Touch* touch : set)
            lastDeltas.push_back(touch->delta());
    }

    Heard& heard_;
    std::string name_;
};

class TouchTest : public StageTest {
protected:
    Ref<Ear> ear(const std::string& name, int priority = 0, TouchMode mode = TouchMode::Single)
    {
        Ref<Ear> ear = make<Ear>(heard, name, mode);
        ear->setTouchPriority(priority);
        scene->addChild(ear);
        return ear;
    }
    // Empties the list as well, so each check sees only what has come since the one before.
    Heard take() { return std::exchange(heard, {}); }

    Heard heard;
};

constexpr Point kHere{100, 100};

} // namespace

TEST_F(TouchTest, LowPriorityNumbersComeFirstThenWhoEnteredLast)
{
    const Ref<Ear> early = ear("early"), late = ear("late"), urgent = ear("urgent", -1),
                   idle = ear("idle", 1);
    // Nobody claims the touch, so it goes through all layers and shows the whole order.
    for (const Ref<Ear>& ear : {early, late, urgent, idle})
        ear->claims = false;
    early->setZ(5);
    Hand::down(kHere);
    EXPECT_THAT(take(), ElementsAre("urgent began", "late began", "early began", "idle began"));

    // Neither switching nor covering changes the order.
    early->setTouchable(false);
    early->setTouchable(true);
    director.push(Scene::create());
    frames(1);
    director.pop();
    frames(1);
    Hand::up(kHere);
    Hand::down(kHere);
    EXPECT_THAT(take(), ElementsAre("urgent began", "late began", "early began", "idle began"));

    // Entering anew does count, unlike switching or covering, so early now comes before late.
    // Finger 0 is still down, hence the second finger.
    early->remove();
    scene->addChild(early);
    Hand::down(kHere, 1);
    EXPECT_THAT(take(), ElementsAre("urgent began", "early began", "late began", "idle began"));
}

TEST_F(TouchTest, ASwallowingClaimerEndsTheRoundAndOthersOnlyWatch)
{
    const Ref<Ear> all = ear("all", 0, TouchMode::AllTouches);
    const Ref<Ear> below = ear("below"), swallower = ear("swallower"), page = ear("page", -2);
    const Ref<Ear> watcher = ear("watcher", -3);
    // The watcher claims nothing, so it hears the landing but neither moves nor the end. The page
    // claims without swallowing and lets the touch go on; the swallower claims and stops it before
    // it reaches the two layers that entered earlier.
    watcher->claims = false;
    page->setSwallowsTouches(false);
    Hand::down(kHere);
    EXPECT_THAT(take(), ElementsAre("watcher began", "page began", "swallower began"));
    Hand::move({110, 100});
    EXPECT_THAT(take(), ElementsAre("page moved", "swallower moved"));
    Hand::up(kHere);
    EXPECT_THAT(take(), ElementsAre("page ended", "swallower ended"));

    swallower->setSwallowsTouches(false);
    below->claims = false;
    Hand::down(kHere);
    EXPECT_THAT(take(),
                ElementsAre("watcher began", "page began", "swallower began", "below began", "all began 1"));
}

TEST_F(TouchTest, SetsHoldWhatHappenedTogetherAndRestingFingers)
{
    const Ref<Ear> all = ear("all", 0, TouchMode::AllTouches);
    // Finger 7 goes from 10 over 11 to 15, which is reported as one way of 5. Finger 9 has only
    // landed, yet it is in the set of moved touches with a way of zero.
    Hand::frame([](Input& in) {
        in.touchBegan(7, {10, 10});
        in.touchMoved(7, {11, 10});
        in.touchBegan(9, {50, 50});
        in.touchMoved(7, {15, 10});
    });
    EXPECT_THAT(take(), ElementsAre("all began 2", "all moved 2"));
    EXPECT_THAT(all->lastDeltas, ElementsAre(Point{5, 0}, Point{0, 0}))
        << "several moves of a finger are one";
    Hand::move({60, 50}, 9);
    EXPECT_THAT(take(), ElementsAre("all moved 2"));
    EXPECT_THAT(all->lastDeltas, ElementsAre(Point{0, 0}, Point{10, 0}));
    // The set of ended touches leaves out the finger that is still resting.
    Hand::up({60, 50}, 9);
    EXPECT_THAT(take(), ElementsAre("all ended 1"));
}

TEST_F(TouchTest, ADoubleTapWithinOneFrameKeepsItsOrder)
{
    ear("layer");
    Hand::frame([](Input& in) {
        for (int finger : {1, 2}) {
            in.touchBegan(finger, kHere);
            in.touchEnded(finger, kHere);
        }
    });
    EXPECT_THAT(take(), ElementsAre("layer began", "layer ended", "layer began", "layer ended"));
}

TEST_F(TouchTest, WhoLosesATouchIsToldOnceAtTheStartOfTheNextFrame)
{
    // Both layers claim the finger, as the list comes first and doesn't swallow it.
    const Ref<Ear> button = ear("button"), list = ear("list", -1);
    list->setSwallowsTouches(false);

    struct Case {
        const char* name;
        std::function<void()> lose, restore;
    };
    const Case cases[] = {
        {"switched off and on",
         [&] {
             list->setTouchable(false);
             list->setTouchable(true);
         },
         [] {}},
        {"dropped", [&] { list->dropTouches(); }, [] {}},
        {"taken off the stage", [&] { list->remove(); }, [&] { scene->addChild(list); }},
        {"covered",
         [&] {
             // The cover takes effect in this frame, and even then the list hears nothing before
             // the next one.
             director.push(Scene::create());
             frames(1);
         },
         [&] {
             director.pop();
             frames(1);
         }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Hand::down(kHere);
        take();
        c.lose();
        EXPECT_THAT(take(), IsEmpty());
        frames(1);
        EXPECT_THAT(take(), testing::Contains("list cancelled").Times(1));
        // Being back on the stage or switched on again doesn't return the lost finger: its further
        // way and its end stay unheard.
        c.restore();
        Hand::move({120, 100});
        Hand::up(kHere);
        EXPECT_THAT(take(), testing::Not(testing::Contains(testing::StartsWith("list"))));
    }
}

TEST_F(TouchTest, ALockOnReleaseCancelsOnlyThoseWhoHaveNotHeardTheEnd)
{
    const Ref<Ear> list = ear("list", 1), button = ear("button");
    button->setSwallowsTouches(false);
    // The button hears the end first and switches both off in the middle of the round. It has had
    // its end and gets no cancel; the list hasn't, so it gets a cancel in place of the end.
    button->onEnded = [&] {
        button->setTouchable(false);
        list->setTouchable(false);
    };
    Hand::tap(kHere);
    EXPECT_THAT(take(), ElementsAre("button began", "list began", "button ended"));
    frames(2);
    EXPECT_THAT(take(), ElementsAre("list cancelled"));
}

TEST_F(TouchTest, InputAfterAChangeOfSceneIsDropped)
{
    const Ref<Ear> second = ear("second", 1), first = ear("first");
    first->setSwallowsTouches(false);
    // The scene changes while the first event of the frame is given out. The second layer then
    // misses the end and is cancelled a frame later, and the landing of finger 1 and the back key
    // are lost.
    first->onEnded = [&] { director.push(Scene::create()); };
    Hand::down(kHere);
    take();
    Hand::frame([](Input& in) {
        in.touchEnded(0, kHere);
        in.touchBegan(1, kHere);
        in.backKey();
    });
    EXPECT_THAT(take(), ElementsAre("first ended"));
    frames(1);
    EXPECT_THAT(take(), ElementsAre("second cancelled"));
    director.pop();
    frames(1);
    Hand::move(kHere, 1);
    EXPECT_THAT(take(), IsEmpty()) << "nobody saw this finger land";
}

TEST_F(TouchTest, TheBackgroundTakesAllFingersOffAtOnce)
{
    ear("layer");
    Hand::down(kHere);
    take();
    // The cancel comes at once and not with the next frame, unlike for a layer that is switched
    // off.
    director.enterBackground();
    EXPECT_THAT(take(), ElementsAre("layer cancelled"));
    director.enterForeground();
    Hand::up(kHere);
    EXPECT_THAT(take(), IsEmpty());
}

TEST_F(TouchTest, AFingerThatLandsTwiceWasLiftedInBetween)
{
    ear("layer");
    Hand::down(kHere);
    // The system never told of the first finger's end. The new landing is heard right away, and
    // the old touch is cancelled in the frame after it.
    Hand::down(kHere);
    frames(1);
    EXPECT_THAT(take(), ElementsAre("layer began", "layer began", "layer cancelled"));
}

TEST_F(TouchTest, FingersGetTheLowestFreeNumber)
{
    class Numbers : public Layer {
    public:
        std::vector<int> seen;
        bool touchBegan(Touch* touch) override
        {
            seen.push_back(touch->id());
            return false;
        }
    };
    const Ref<Numbers> layer = make<Numbers>();
    layer->setTouchMode(TouchMode::Single);
    layer->setTouchable(true);
    scene->addChild(layer);
    for (int finger : {40, 41, 42})
        Hand::down(kHere, finger);
    // Lifting the second finger frees number 1, which the next finger gets although 2 is still
    // taken.
    Hand::up(kHere, 41);
    Hand::down(kHere, 50);
    EXPECT_THAT(layer->seen, ElementsAre(0, 1, 2, 1));
}

TEST_F(TouchTest, TheSecondHalfOfADoubleTapIsNotForTheSceneThatHasComeMeanwhile)
{
    // After 23 empty frames the second tap lands in the 24th frame after the lifting and is still
    // withheld; after 24 it lands in the 25th and is heard.
    constexpr int kMost = 24; // 0.4 s
    const struct {
        const char* name;
        bool changes;
        int wait;
        Point second;
        bool isHeard;
    } cases[] = {
        {"at once", true, 1, kHere, false},
        {"almost in the same place, at the last moment", true, kMost - 1, kHere + Point{12, -12}, false},
        {"later", true, kMost, kHere, true},
        {"elsewhere", true, 1, kHere + Point{40, 0}, true},
        {"the same scene", false, 1, kHere, true},
    };
    std::vector<std::string> logged;
    setLog([&](const std::string& line) { logged.push_back(line); });
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        logged.clear();
        frames(kMost);
        Hand::tap(kHere);
        // The member is replaced too, so that the layer below goes into the new scene. In either
        // case that layer comes only after the first tap.
        if (c.changes) director.replace(scene = Scene::create());
        ear("layer");
        frames(c.wait);
        take();
        Hand::tap(c.second);
        EXPECT_EQ(!take().empty(), c.isHeard);
        EXPECT_EQ(logged.empty(), c.isHeard) << "whoever wonders why nothing happened finds a line";
        scene->removeAllChildren();
    }
    // The log function refers to a local variable, so it must be gone before the test returns.
    setLog({});
}

TEST_F(TouchTest, TheSecondHalfOfADoubleTapIsNotForWhatLaySoFarUnderTheFirst)
{
    const struct {
        const char* name;
        Point lifted;
        bool isStillSeen;
        std::string purposeAbove, purposeBelow;
        bool isHeard;
    } cases[] = {
        {"a dialog has closed", kHere, false, "", "", false},
        {"a dialog is fading away", kHere, true, "", "", false},
        {"a dialog has closed over something to tap on and on", kHere, false, "", "next", false},
        {"the next page has come", kHere, false, "next", "next", true},
        {"the last page has gone", kHere, false, "next", "", false},
        {"the last page has gone from the way back", kHere, false, "next", "back", false},
        {"the first was a pull", kHere + Point{30, 0}, false, "", "", true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        frames(60); // nobody still means the case before
        ear("below")->purpose = c.purposeBelow;
        const Ref<Ear> above = ear("above");
        above->purpose = c.purposeAbove;
        Hand::down(kHere);
        Hand::up(c.lifted);
        // Switched off, the layer can still be seen but no longer takes touches, which has to
        // count like its removal.
        c.isStillSeen ? above->setTouchable(false) : above->remove();
        take();
        Hand::tap(c.lifted);
        EXPECT_EQ(!take().empty(), c.isHeard);
        scene->removeAllChildren();
    }
}

TEST_F(TouchTest, WhoTapsOnAndOnMayDoSoALittleTooLong)
{
    const struct {
        const char* name;
        // A withheld tap prolongs the wait: in {18, 18, 25} the second further tap lands 39 frames
        // after the first lifting, well over 24, and is still withheld. This has an end, for in
        // {18, 18, 18} the third is heard although it comes just as quickly.
        std::vector<int> waits; // frames before each further tap; only the last one is heard
    } cases[] = {
        {"one tap too many", {18, 25}},
        {"two taps too many", {18, 18, 25}},
        {"on and on", {18, 18, 18}},
        {"a pause", {25}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        frames(60);
        ear("below");
        const Ref<Ear> last = ear("last page");
        last->purpose = "next";
        Hand::tap(kHere);
        last->remove();
        take();
        for (size_t i = 0; i < c.waits.size(); ++i) {
            frames(c.waits[i]);
            Hand::tap(kHere);
            EXPECT_EQ(take().empty(), i + 1 < c.waits.size()) << "tap " << i;
        }
        scene->removeAllChildren();
    }
}

TEST_F(TouchTest, WhatLiesOverAThingThatIsWantedAgainKeepsTheFinger)
{
    const Ref<Ear> next = ear("next"), above = ear("above");
    next->purpose = above->purpose = "next";
    Hand::tap(kHere);
    above->remove();
    // The first tap and the layer below have the same purpose, so the second tap isn't withheld.
    // It must still go its usual round, in which the veil comes first and swallows it.
    ear("veil", -1);
    take();
    Hand::tap(kHere);
    EXPECT_THAT(take(), ElementsAre("veil began", "veil ended"));
}

TEST_F(TouchTest, WhoOpensAListMayPullItAtOnce)
{
    for (const TouchMode mode : {TouchMode::Single, TouchMode::AllTouches}) {
        // Only layers in the mode for all touches write the size of the set.
        const std::string one = mode == TouchMode::Single ? "" : " 1";
        const Ref<Ear> list = ear("list", 0, mode), row = ear("row"), opener = ear("opener");
        list->isList = true;
        list->setContentSize({200, 200});
        Hand::tap(kHere);
        opener->remove();
        take();

        // The landing is withheld at first, since it could be the second half of a double tap on
        // the opener. 30 to the side and 8 along the list don't make it a pull, but 12 do. Then
        // the list gets the landing after all, followed by the moves, and the row above it gets
        // nothing.
        Hand::down(kHere);
        Hand::move(kHere + Point{30, 8});
        EXPECT_THAT(take(), IsEmpty()) << "a list that goes up and down";
        Hand::move(kHere + Point{30, 12});
        Hand::move(kHere);
        Hand::up(kHere);
        EXPECT_THAT(take(), ElementsAre("list began" + one, "list moved" + one, "list moved" + one,
                                        "list ended" + one));
        Hand::tap(kHere);
        EXPECT_THAT(take(), testing::Contains("row began")) << "nothing is late after a pull";
        scene->removeAllChildren();
        // Lets 0.4 s pass, so that the last tap can't touch the round with the other mode.
        frames(24);
    }
}

TEST_F(TouchTest, WhereFramesAreLateADoubleTapStillTakesNoLonger)
{
    ear("below");
    const Ref<Ear> above = ear("above");
    Hand::tap(kHere);
    above->remove();
    take();
    // One frame of 0.3 s, so time must be measured in seconds and not in frames. The second tap
    // lands about 0.32 s after the first lifting and is withheld; the third lands after about 0.45
    // s and is heard.
    director.step(0.3);
    Hand::tap(kHere);
    EXPECT_THAT(take(), IsEmpty());
    director.step(0.1);
    Hand::tap(kHere);
    EXPECT_THAT(take(), ElementsAre("below began", "below ended"));
}

TEST_F(TouchTest, ADoubleTapOverAFrameThatTakesLongIsStillOne)
{
    constexpr double kUsual = Director::kFrameSeconds, kSlow = 0.5;
    const struct {
        const char* during;
        double beforeLifting, beforeLanding;
    } cases[] = {{"the first tap's end", kSlow, kUsual}, {"the second's beginning", kUsual, kSlow}};
    for (const auto& c : cases) {
        ear("below");
        const Ref<Ear> above = ear("above");
        Hand::down(kHere);
        // Given to Input directly, because Hand can't set how long a frame lasts.
        Input::get().touchEnded(0, kHere);
        // The slow frame of 0.5 s is longer than the 0.4 s of a double tap, but it is the frame
        // that carries the lifting or the landing itself. Such a delay must not count as a pause
        // between the taps.
        director.step(c.beforeLifting);
        above->remove();
        take();
        Input::get().touchBegan(0, kHere);
        director.step(c.beforeLanding);
        Hand::up(kHere);
        EXPECT_THAT(take(), IsEmpty()) << "a slow frame during " << c.during;
        scene->removeAllChildren();
        frames(24);
    }
}
