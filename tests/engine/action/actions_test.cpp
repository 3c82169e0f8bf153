/*
 * Runs actions on nodes of a test stage and compares positions, opacities and call counts after a
 * counted number of frames. The first frame of an action on the stage shows its start, so n steps
 * of time are over after n + 1 frames; most of the frame counts below rest on that. Tests cover
 * single actions and their groups, what happens when callbacks stop, remove or pause nodes, and
 * who holds an action or its target. Tables of cases give the values at start, half time and end,
 * and the easing functions are checked by themselves at the end.
 */
#include "engine/sprite/progress_bar.h"
#include "tests/engine/stage.h"

#include <cmath>

namespace engine {
namespace {

class ActionsTest : public StageTest {
protected:
    // The length of one step in seconds, so that 2 * kFrame is passed exactly two steps after the
    // start.
    static constexpr float kFrame = 1 / 60.0f;
};

TEST_F(ActionsTest, CallsCountFromTheRun)
{
    int delayed = 0, alone = 0;
    const Ref<Node> node = this->node();
    node->run(sequence({delay(0.5f), call(count(delayed))}));
    node->run(call(count(alone)));
    EXPECT_EQ(alone, 0);
    director.post([] {});
    frames(1);
    EXPECT_EQ(alone, 0) << "not in the frame of the run";
    frames(1);
    EXPECT_EQ(alone, 1);
    // This makes 1 + 1 + 28 = 30 frames. The first one only started the action, so 29 steps have
    // passed and the 30 steps of 0.5 s are full one frame later.
    frames(28);
    EXPECT_EQ(delayed, 0);
    frames(1);
    EXPECT_EQ(delayed, 1);
}

TEST_F(ActionsTest, NothingFlashesUp)
{
    const Ref<Node> node = this->node();
    // The steps without length are carried out in the first frame together with the start of the
    // fade. Were they spread over frames, the node would be seen in full for a moment between show
    // and fadeIn.
    node->run(sequence({place({7, 7}), hide(), show(), fadeIn(1)}));
    frames(1);
    EXPECT_EQ(node->opacity(), 0);
    EXPECT_EQ(node->position(), (Point{7, 7}));
    frames(60);
    EXPECT_EQ(node->opacity(), 255);
    EXPECT_FALSE(node->isRunning());
}

TEST_F(ActionsTest, LeadingStepsWaitBehindTheFirstCall)
{
    int calls = 0;
    const Ref<Node> node = this->node();
    // A call isn't made in the frame that starts the action, and what stands behind it must not
    // overtake it. So the first frame sets x to 1, and the second makes the call and sets x to 2.
    node->run(sequence({place({1, 0}), call(count(calls)), place({2, 0})}));
    frames(1);
    EXPECT_EQ(node->position().x, 1);
    frames(1);
    EXPECT_EQ(node->position().x, 2);
    EXPECT_EQ(calls, 1);
}

TEST_F(ActionsTest, EveryRoundOfAFadeStartsInFull)
{
    const Ref<Node> node = this->node();
    // A round takes 3 frames: 255, then half of it rounded up to 128, then 0, and the delay ends
    // as the next round starts. That round begins at 255 although the node stands at 0, for
    // otherwise it would stay dark after the first.
    node->run(forever(sequence({fadeOut(2 * kFrame), delay(kFrame)})));
    std::vector<int> seen;
    for (int i = 0; i < 7; ++i) {
        frames(1);
        seen.push_back(node->opacity());
    }
    EXPECT_EQ(seen, (std::vector<int>{255, 128, 0, 255, 128, 0, 255}));
}

TEST_F(ActionsTest, AnEndlessRoundWithoutLengthRunsOnceAFrame)
{
    const Ref<Node> node = this->node();
    int rounds = 0;
    // A round without length uses up no time, so repeating it until the frame's time is spent
    // would never end. One round a frame gives 4 * 2 = 8 points, while the bare call misses the
    // first frame and comes to 3.
    node->run(forever(sequence({moveBy(0, {1, 0}), moveBy(0, {1, 0})})));
    node->run(forever(call(count(rounds))));
    frames(4);
    EXPECT_EQ(node->position().x, 8);
    EXPECT_EQ(rounds, 3);
}

TEST_F(ActionsTest, TheLaterOfTwoMovesDecides)
{
    const Ref<Node> node = this->node();
    node->run(moveTo(1, {60, 0}));
    node->run(moveTo(0.5f, {0, 60}));
    // After 15 steps the second move is half done, at (0, 30). The first would have x at 15, but
    // both write whole positions and the one that was run later writes last. Once the second has
    // ended, the first one's position shows again.
    frames(16);
    EXPECT_NEAR(node->position().x, 0, 1e-4);
    EXPECT_NEAR(node->position().y, 30, 1e-4);
    frames(45);
    EXPECT_EQ(node->position(), (Point{60, 0})) << "the first one went on by itself";
}

TEST_F(ActionsTest, RunsUntilItsLastCallHasReturned)
{
    const Ref<Node> node = this->node();
    bool inside = false;
    // The call looks at its own action from inside: the tag has to count as running until the last
    // call is over.
    const Ref<Action> action = sequence({delay(kFrame), call([&] { inside = node->isRunning(1); })});
    node->run(action, 1);
    EXPECT_TRUE(node->isRunning(1));
    EXPECT_EQ(node->action(1), action);
    frames(2);
    EXPECT_TRUE(inside);
    EXPECT_FALSE(node->isRunning(1));
}

// Stands in for a callback's target; being called at all fails the test.
class Target : public Object {
public:
    void hit() { ADD_FAILURE() << "called after its death"; }
};

TEST_F(ActionsTest, ASequenceGoesOnWhenACallsTargetHasDied)
{
    const Ref<Node> node = this->node();
    int calls = 0;
    Ref<Target> target = make<Target>();
    // Binding to the plain pointer doesn't keep the target alive. Its call is then passed over,
    // but the counting call behind it still has to come in the same frame.
    node->run(sequence({delay(kFrame), call(bind(target.get(), &Target::hit)), call(count(calls))}));
    target = nullptr;
    frames(2);
    EXPECT_EQ(calls, 1);
}

TEST_F(ActionsTest, ACallbackThatStopsItsNodeEndsTheSequence)
{
    int calls = 0;
    const Ref<Node> stopped = node(), removed = node(), rested = node();
    // Three callbacks take their node out of action in the middle of a sequence. Stopping and
    // removing drop the rest for good, whereas remove(false) keeps it, so the last call comes once
    // the node is back on the stage.
    stopped->run(sequence({call([&] { stopped->stopActions(); }), call(count(calls))}));
    removed->run(sequence({removeSelf(), call(count(calls))}));
    rested->run(sequence({call([&] { rested->remove(false); }), call(count(calls))}));
    frames(5);
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(removed->parent(), nullptr);
    scene->addChild(rested);
    frames(1);
    EXPECT_EQ(calls, 1) << "it only rested";
}

TEST_F(ActionsTest, ACallbackMayRunItsOwnActionAgain)
{
    const Ref<Node> node = this->node();
    int rounds = 0;
    Ref<Action> action;
    // The action has to be captured by reference, as it is still null when this function is built.
    // It is run again from within its own last call, while it still counts as running.
    action = sequence({delay(kFrame), call([&] {
                           if (++rounds < 3) node->run(action);
                       })});
    node->run(action);
    frames(12);
    EXPECT_EQ(rounds, 3);
    EXPECT_FALSE(node->isRunning());
}

TEST_F(ActionsTest, RestsWithItsNode)
{
    const Ref<Node> node = Node::create();
    node->run(moveTo(1, {60, 0}));
    // Time doesn't pass for an action while its node is off the stage, so the move starts only
    // after addChild.
    frames(5);
    EXPECT_EQ(node->position().x, 0);
    scene->addChild(node);
    frames(31);
    EXPECT_NEAR(node->position().x, 30, 1e-4);
    node->remove(false);
    frames(10);
    scene->addChild(node);
    // Going on costs no extra starting frame: 10 frames are 10 steps, from 30 to 40. The plain
    // remove below ends the actions instead of letting them rest.
    frames(10);
    EXPECT_NEAR(node->position().x, 40, 1e-4);
    node->remove();
    EXPECT_FALSE(node->isRunning());
}

TEST_F(ActionsTest, PausingHoldsBackWhatIsDueInTheSameFrame)
{
    const Ref<Node> first = node(), second = node();
    int calls = 0;
    // Both calls fall due in the same frame. Whichever comes first pauses both nodes, so the other
    // must be held back although its time is up, and it is made up for after resuming.
    const Callback pauseBoth = [&] {
        ++calls;
        first->pauseActions();
        second->pauseActions();
    };
    first->run(sequence({delay(0.1f), call(pauseBoth)}));
    second->run(sequence({delay(0.1f), call(pauseBoth)}));
    frames(20);
    EXPECT_EQ(calls, 1);
    second->resumeActions();
    frames(1);
    EXPECT_EQ(calls, 2);
}

TEST_F(ActionsTest, AnUpdateCanHoldAChildStillOnAMovingLayer)
{
    // Puts itself back at (100, 100) of the world in each update, whatever its parent has done.
    // This works only when the update comes after the frame's actions: otherwise the bar would
    // trail the layer by a step, 33 / 30 = 1.1 points across.
    class Bar : public Node {
        void update(float) override { setPosition(parent()->toLocal({100, 100})); }
    };
    const Ref<Layer> layer = Layer::create();
    scene->addChild(layer);
    const Ref<Bar> bar = make<Bar>();
    bar->setPosition(100, 100);
    bar->startUpdate();
    layer->addChild(bar);
    layer->run(moveBy(0.5f, {33, 70}));
    // The move ends after 31 frames, so the last few check the bar on a resting layer.
    for (int i = 0; i < 35; ++i) {
        frames(1);
        EXPECT_NEAR(bar->toWorld({}).x, 100, 1e-3);
        EXPECT_NEAR(bar->toWorld({}).y, 100, 1e-3);
    }
}

/// A dialog that hands its opacity to its parts.
class Dialog : public Layer {
public:
    Dialog()
    {
        for (int i = 0; i < 2; ++i)
            addChild(Node::create());
    }
    // Reads the first part, which the constructor guarantees to exist. The parts carry the value;
    // the layer's own opacity stays untouched.
    int opacity() const override { return children()[0]->opacity(); }
    void setOpacity(int opacity) override
    {
        for (Node* part : children())
            part->setOpacity(opacity);
    }
};

TEST_F(ActionsTest, AFadeGoesThroughAnOverriddenOpacity)
{
    const Ref<Dialog> dialog = make<Dialog>();
    scene->addChild(dialog);
    // From 255 to 55 in 4 steps makes 50 a step. An action that read or wrote the opacity past the
    // overrides would leave the parts at 255.
    dialog->run(fadeTo(4 * kFrame, 55));
    for (const int expected : {255, 205, 155, 105, 55}) {
        frames(1);
        for (Node* part : dialog->children())
            EXPECT_EQ(part->opacity(), expected);
    }
}

TEST_F(ActionsTest, ABusyActionIsCopied)
{
    const Ref<Node> first = node(), second = node();
    const Ref<Action> move = moveTo(1, {60, 0});
    // A free action is used as it is and returned. While it is busy, a second run gets a copy,
    // since two nodes can't share one progress.
    EXPECT_EQ(first->run(move), move);
    EXPECT_NE(second->run(move), move);
    const Ref<Action> turn = rotateBy(10 * kFrame, 10);
    // The same turn stands in three places of one sequence, so each place needs progress of its
    // own. After 25 steps two turns are done and the eased one is at half time: 10 + 10 + 0.25 *
    // 10 = 22.5.
    first->run(sequence({turn, turn, eased(turn, easeIn(2))}));
    frames(26);
    EXPECT_NEAR(first->position().x, 25, 1e-4);
    EXPECT_EQ(first->position(), second->position());
    EXPECT_NEAR(first->rotation(), 22.5f, 1e-4);
}

/// Where a node at (10, 0) that is turned by 350 degrees and scaled by 2 stands at a part of the action.
struct Course {
    const char* name;
    // A function, so that the action is made inside the test and not while the global table is set
    // up.
    Ref<Action> (*make)();
    float (*value)(Node&);
    // Expected after 1, 31 and 61 frames, which is 0, 0.5 and 1 second into the action.
    float atStart, half, atEnd;
};
const auto kX = [](Node& node) { return node.position().x; };
const auto kY = [](Node& node) { return node.position().y; };
const auto kTurn = [](Node& node) { return node.rotation(); };
const auto kShown = [](Node& node) { return node.isVisible() ? 1.0f : 0.0f; };
// Some rows turn on small choices. rotateTo goes from 350 up through 360, not back by 340, and
// ends at 10 rather than 370. blink hides the node in the first half of a slice and shows it in
// the second: with one slice, half time begins the shown half, with two it begins the next hidden
// one. Both end visible.
const Course kCourses[] = {
    {"moveTo",
     [] {
         return moveTo(1, {20, 0});
     },
     kX, 10, 15, 20},
    {"moveBy",
     [] {
         return moveBy(1, {20, 0});
     },
     kX, 10, 20, 30},
    {"one jump",
     [] {
         return jumpBy(1, {20, 0}, 8);
     },
     kY, 0, 8, 0},
    {"two jumps",
     [] {
         // With two jumps, half time is the landing between them, so the height is 0 where a
         // single jump is at its peak.
         return jumpBy(1, {20, 0}, 8, 2);
     },
     kY, 0, 0, 0},
    {"scaleTo", [] { return scaleTo(1, 4, 1); }, [](Node& node) { return node.scaleX(); }, 2, 3, 4},
    {"rotateTo the short way", [] { return rotateTo(1, 10); }, kTurn, 350, 360, 10},
    {"rotateBy", [] { return rotateBy(1, -20); }, kTurn, 350, 340, 330},
    {"tintTo",
     [] {
         return tintTo(1, {55, 0, 0});
     },
     [](Node& node) { return float(node.colour().r); }, 255, 155, 55},
    {"blink, second half of a slice", [] { return blink(1, 1); }, kShown, 0, 1, 1},
    {"blink, first half of a slice", [] { return blink(1, 2); }, kShown, 0, 0, 1},
    {"eased",
     [] {
         // easeIn(2) squares the time: 0.5 becomes 0.25, and 0.25 * 16 = 4 is added to 10.
         return eased(moveBy(1, {16, 0}), easeIn(2));
     },
     kX, 10, 14, 26},
    {"eased as a whole",
     [] {
         // The easing bends the time of the whole group. Half time becomes 0.25 s, which is the
         // middle of the 0.5 s move: 10 + 8 = 18. Easing the move alone would give 26 here.
         return eased(sequence({moveBy(0.5f, {16, 0}), delay(0.5f)}), easeIn(2));
     },
     kX, 10, 18, 26},
    {"a step after a shorter one",
     [] {
         // At 0.5 s the move has had 0.25 of its 0.5 s, so it is half done.
         return sequence({delay(0.25f), moveBy(0.5f, {10, 0}), delay(0.25f)});
     },
     kX, 10, 15, 20},
    {"together with a longer one",
     [] {
         // The group lasts as long as its longest member, and the shorter one keeps its end value
         // meanwhile.
         return together({moveBy(0.25f, {10, 0}), delay(1)});
     },
     kX, 10, 20, 20},
    {"repeat",
     [] {
         // Each round starts where the last one ended. Two rounds are over at half time, which
         // gives 10 + 2 * 10 = 30.
         return repeat(moveBy(0.25f, {10, 0}), 4);
     },
     kX, 10, 30, 50},
    {"repeat 0 times",
     [] {
         return repeat(moveBy(1, {10, 0}), 0);
     },
     kX, 10, 10, 10},
};

TEST_F(ActionsTest, FollowTheirCourse)
{
    for (const Course& c : kCourses) {
        SCOPED_TRACE(c.name);
        const Ref<Node> node = this->node();
        node->setPosition(10, 0);
        node->setRotation(350);
        node->setScale(2);
        node->run(c.make());
        frames(1);
        EXPECT_NEAR(c.value(*node), c.atStart, 1e-3);
        frames(30);
        EXPECT_NEAR(c.value(*node), c.half, 1e-3);
        frames(30);
        EXPECT_NEAR(c.value(*node), c.atEnd, 1e-3);
        EXPECT_FALSE(node->isRunning());
    }
}

TEST_F(ActionsTest, BarsFillInTime)
{
    struct Case {
        const char* name;
        float before;
        Ref<Action> action;
        float atStart, half, atEnd;
    };
    // progressTo starts from the bar's own percentage, except that a full bar starts again from 0,
    // so its half time is 40 and not 90. progressFromTo ignores what the bar shows before.
    const Case cases[] = {
        {"from where it stands", 20, progressTo(1, 80), 20, 50, 80},
        {"from 0 when it's full", 100, progressTo(1, 80), 0, 40, 80},
        {"between two values", 20, progressFromTo(1, 90, 30), 90, 60, 30},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        const Ref<ProgressBar> bar = ProgressBar::create(Frame());
        scene->addChild(bar);
        bar->setPercent(c.before);
        bar->run(c.action);
        frames(1);
        EXPECT_NEAR(bar->percent(), c.atStart, 1e-3);
        frames(30);
        EXPECT_NEAR(bar->percent(), c.half, 1e-3);
        frames(30);
        EXPECT_NEAR(bar->percent(), c.atEnd, 1e-3);
    }
}

TEST_F(ActionsTest, PicturesFollowOneAnotherAndTheLastOneStays)
{
    const Ref<Texture> sheet = Texture::create(Image(8, 2, Bytes(8 * 2 * 4)));
    std::vector<Frame> pictures;
    // The x of each rectangle tells the pictures apart in the check below.
    for (const float x : {0, 1, 2})
        pictures.emplace_back(sheet, Rect(x, 0, 1, 1));
    const Ref<Sprite> sprite = Sprite::create();
    scene->addChild(sprite);
    sprite->run(animate(pictures, 2 * kFrame));
    std::vector<float> seen;
    for (int i = 0; i < 8; ++i) {
        frames(1);
        seen.push_back(sprite->textureRect().x);
        // Three pictures of 2 steps take 6 steps, so the action is still running in the first 6
        // frames and ends in the seventh with the last picture kept.
        EXPECT_EQ(sprite->isRunning(), i < 6);
    }
    EXPECT_EQ(seen, (std::vector<float>{0, 0, 1, 1, 2, 2, 2, 2}));
}

TEST_F(ActionsTest, NullMembersAreLeftOut)
{
    const Ref<Node> node = this->node();
    int calls = 0;
    node->run(nullptr);
    // Null is passed over at each level, and groups left empty by it take no time. An endless
    // round of nothing must not block the call behind it.
    node->run(sequence({nullptr, together({nullptr}), forever(nullptr), call(count(calls)), nullptr}));
    frames(2);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(node->isRunning());
}

TEST_F(ActionsTest, AShakeLeavesNoTrace)
{
    const Ref<Node> node = this->node();
    node->setPosition(50, 50);
    node->run(shake(10 * kFrame, 4));
    bool moved = false;
    for (int i = 0; i < 10; ++i) {
        frames(1);
        // The shake shows in the world place only, while position() stays as set, so other code
        // can go on reading and setting it.
        const Point place = node->toWorld({});
        // A single random offset might be zero, so one displaced frame among the ten is enough.
        moved |= place != Point{50, 50};
        EXPECT_LE(std::abs(place.x - 50), 4);
        EXPECT_LE(std::abs(place.y - 50), 4);
        EXPECT_EQ(node->position(), (Point{50, 50}));
    }
    EXPECT_TRUE(moved);
    frames(1);
    EXPECT_EQ(node->toWorld({}), (Point{50, 50}));

    node->run(shake(10, 4));
    frames(3);
    // Stopping halfway has to take the offset back as well, not just the regular end.
    node->stopActions();
    frames(1);
    EXPECT_EQ(node->toWorld({}), (Point{50, 50}));
}

TEST_F(ActionsTest, MayMoveANodeThatIsOffStage)
{
    const Ref<Node> node = this->node();
    Ref<Node> other = Node::create();
    const Weak<Node> seen = other;
    // The action holds the other node, which nobody else does after the next line. It moves
    // without being on the stage, since the running node drives the action, and it goes when the
    // action is stopped.
    node->run(onNode(other, moveTo(1, {60, 0})));
    other = nullptr;
    frames(31);
    ASSERT_TRUE(seen);
    EXPECT_NEAR(seen->position().x, 30, 1e-4);
    node->stopActions();
    frames(1);
    EXPECT_FALSE(seen);
}

TEST_F(ActionsTest, AGroupThatSwingsBeyondItsEndStillTakesItsTime)
{
    const Ref<Node> node = this->node();
    int calls = 0;
    // elasticOut passes 1 well before the time is up. The group must not take that for its end:
    // after 49 steps the call is still waiting, and it comes once the full second is over.
    node->run(
        sequence({eased(sequence({moveBy(0.5f, {10, 0}), delay(0.5f)}), elasticOut()), call(count(calls))}));
    frames(50);
    EXPECT_EQ(calls, 0);
    frames(12);
    EXPECT_EQ(calls, 1);
}

TEST_F(ActionsTest, AnEasedGroupEndsInTheSameFrameAsThePlainOne)
{
    const Ref<Node> node = this->node();
    // These lengths have no exact float value, so bending the time and turning it back into
    // seconds could round to just short of the end and cost a frame.
    for (const float seconds : {0.1f, 0.2f, 0.3f, 1 / 3.0f, 0.7f}) {
        int plain = 0, eased = 0;
        const Ref<Action> group = sequence({moveBy(seconds, {10, 0})});
        node->run(sequence({group, call(count(plain))}));
        // The local counter hides the function of the same name, hence the qualified call.
        node->run(sequence({engine::eased(group, easeOut(2)), call(count(eased))}));
        while (plain == 0)
            frames(1);
        EXPECT_EQ(eased, 1) << seconds;
    }
}

TEST_F(ActionsTest, EasingLeavesTheGivenActionAsItIs)
{
    const Ref<Node> node = this->node();
    const Ref<Action> move = moveBy(1, {16, 0});
    // The result is dropped on purpose. The plain move must still be linear: half of 16 is 8,
    // where an eased one would stand at 4.
    eased(move, easeIn(2));
    node->run(move);
    frames(31);
    EXPECT_NEAR(node->position().x, 8, 1e-3);
}

TEST_F(ActionsTest, StopsAllWithATag)
{
    const Ref<Node> node = this->node();
    // The tag 0 is an ordinary tag and may be used twice; one stopAction ends both. An action run
    // with kNoTag can't be stopped by tag, so it is the one left at the end.
    for (const int tag : {0, 0, 3, kNoTag})
        node->run(delay(9), tag);
    node->stopAction(0);
    EXPECT_FALSE(node->isRunning(0));
    EXPECT_TRUE(node->isRunning(3));
    node->stopAction(kNoTag);
    node->stopAction(3);
    EXPECT_TRUE(node->isRunning()) << "no tag names nothing";
}

TEST(Easing, GivesExactEnds)
{
    const Easing easings[] = {easeIn(0.25f), easeOut(0.25f), easeInOut(3), elasticOut(0.3f), sineOut,
                              sineInOut,     expoIn,         expoOut,      expoInOut,        backInOut};
    for (const Easing& easing : easings) {
        // Compared exactly, for an action has to land on its target. The bare formula of expoIn,
        // 2^(10 * (t - 1)), would give about 0.001 at 0.
        EXPECT_EQ(easing(0), 0);
        EXPECT_EQ(easing(1), 1);
    }
}

TEST(Easing, FollowsItsFormula)
{
    // Worked by hand: easeOut uses the inverse rate, 0.5^(1 / 0.25) = 0.0625; easeInOut(2) at 0.25
    // is half of 0.5 squared, 0.125; the elastic wave crosses 1 at a quarter of its period, 0.4 /
    // 4 = 0.1.
    const struct {
        const char* name;
        Easing easing;
        float t, value;
    } cases[] = {
        {"in", easeIn(2), 0.5f, 0.25f},
        {"out with a rate below 1", easeOut(0.25f), 0.5f, 0.0625f},
        {"in and out, first half", easeInOut(2), 0.25f, 0.125f},
        {"in and out, second half", easeInOut(2), 0.75f, 0.875f},
        {"elastic", elasticOut(0.4f), 0.1f, 1},
        {"sine out", sineOut, 0.5f, 0.7071068f},
        {"sine in and out", sineInOut, 0.25f, 0.1464466f},
        {"expo in", expoIn, 0.5f, 0.03125f},
        {"expo out", expoOut, 0.5f, 0.96875f},
        {"expo in and out", expoInOut, 0.25f, 0.015625f},
        {"back, stepping back first", backInOut, 0.25f, -0.0996818f},
        {"back, beyond the end", backInOut, 0.75f, 1.0996818f},
    };
    for (const auto& c : cases)
        EXPECT_NEAR(c.easing(c.t), c.value, 1e-5) << c.name;
}

} // namespace
} // namespace engine
