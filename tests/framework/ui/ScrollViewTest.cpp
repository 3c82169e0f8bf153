#include "engine/sprite/sprite.h"
#include "framework/ui/CXScrollBar.h"
#include "framework/ui/CXScrollView.h"
#include "framework/ui/GXScrollBar.h"
#include "framework/ui/GXScrollView.h"
#include "framework/ui/ScrollBarDirector.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using gorvanApp::ui::CXScrollBar;
using gorvanApp::ui::CXScrollEventListener;
using gorvanApp::ui::CXScrollView;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Writes down what it hears, but for the many "did scroll".
template <class View, class Listener>
struct Ear : Listener {
    std::vector<std::string> heard;
    int scrolls = 0;
    bool agrees = true;

    bool scrollViewTouchWillMove(Touch*) override
    {
        heard.push_back("will move");
        return agrees;
    }
    void scrollViewDidScroll(View*) override { ++scrolls; }
    void scrollViewTouchBegan(Touch*) override { heard.push_back("began"); }
    void scrollViewTouchMoved(Touch*) override { heard.push_back("moved"); }
    void scrollViewTouchCancelled(Touch*) override { heard.push_back("cancelled"); }
    void scrollViewTouchEnded(Touch*) override { heard.push_back("ended"); }
    void scrollViewTouchForceCancelled() override { heard.push_back("force cancelled"); }
    void scrollViewSlideBegan(View*) override { heard.push_back("slide began"); }
    void scrollViewSlideEnded(View*) override { heard.push_back("slide ended"); }

    std::vector<std::string> take() { return std::exchange(heard, {}); }
};

/// A view of 100 x 100 in the corner of the screen onto 1,000 points of content, seen from the middle.
template <class Family>
class ScrollViewTest : public StageTest {
protected:
    using View = typename Family::View;

    ScrollViewTest()
    {
        view->buildScrollView();
        view->setScrollPerY(0.5f);
        scene->addChild(view);
        view->registerEventHandler(&ear);
    }
    /// Lifts the finger after 20 frames of that many points each.
    void flick(float pointsAFrame)
    {
        Point at{50, 1};
        Hand::down(at);
        for (int i = 1; i < 20; ++i)
            Hand::move(at += Point{0, pointsAFrame});
        Hand::up(at + Point{0, pointsAFrame});
    }

    Ref<View> view = View::create({100, 100}, {100, 1000});
    typename Family::Ear ear;
};

struct Older {
    using View = GXScrollView;
    using Ear = ::Ear<GXScrollView, GXScrollEventListener>;
};
struct Newer {
    using View = CXScrollView;
    using Ear = ::Ear<CXScrollView, CXScrollEventListener>;
};
using Families = testing::Types<Older, Newer>;
TYPED_TEST_SUITE(ScrollViewTest, Families);

} // namespace

TYPED_TEST(ScrollViewTest, TheBuildModeChoosesWhatIsSeenFirst)
{
    using Mode = typename TypeParam::View::BuildMode;
    const std::pair<Mode, Point> cases[] = {{Mode::TopLeft, {0, -900}},
                                            {Mode::TopRight, {-50, -900}},
                                            {Mode::BottomLeft, {0, 0}},
                                            {Mode::BottomRight, {-50, 0}}};
    for (const auto& [mode, position] : cases) {
        const auto made = TypeParam::View::create({100, 100}, {150, 1000});
        made->setBuildMode(mode);
        made->buildScrollView();
        EXPECT_EQ(made->getContainer()->position(), position);
    }
}

TYPED_TEST(ScrollViewTest, AFlickSlidesOnWithFallingSpeed)
{
    this->flick(5); // 10 points per 1/30 s: begins at 6 points a frame
    const auto& view = this->view;
    std::vector<float> steps;
    while (view->isSliding()) {
        const float before = view->getScrollOffsetY();
        this->frames(1);
        steps.push_back(before - view->getScrollOffsetY());
    }
    ASSERT_GT(steps.size(), 8u);
    EXPECT_THAT(std::vector(steps.begin(), steps.begin() + 5), ElementsAre(5.5f, 5.0f, 4.5f, 4.25f, 4.0f));
    EXPECT_EQ(steps.back(), 0);
    EXPECT_FLOAT_EQ(steps[steps.size() - 2], 1.25f);
    EXPECT_EQ(this->ear.take().back(), "slide ended");
}

TYPED_TEST(ScrollViewTest, AFingerThatIsLiftedAFrameAfterItsLastMoveFlicksAtAnyMoment)
{
    for (const int moves : {5, 6, 7, 8}) {
        SCOPED_TRACE(moves);
        Point at{50, 1};
        Hand::down(at);
        for (int i = 0; i < moves; ++i)
            Hand::move(at += Point{0, 10});
        Hand::up(at);
        EXPECT_TRUE(this->view->isSliding());
        this->view->standStill();
    }
}

TYPED_TEST(ScrollViewTest, ASlowFlickDoesNotSlide)
{
    this->flick(1.5f);
    EXPECT_FALSE(this->view->isSliding());
    EXPECT_EQ(this->ear.take().back(), "ended");
}

TYPED_TEST(ScrollViewTest, AReleaseAtTheVeryTopBouncesAndEndsTwice)
{
    this->view->setScrollPerY(1);
    Hand::tap({50, 50});
    EXPECT_THAT(this->ear.take(), ElementsAre("began", "slide began", "ended"));
    this->frames(30);
    EXPECT_THAT(this->ear.take(), ElementsAre("slide ended", "slide ended"));
    EXPECT_FALSE(this->view->isOperating());
}

TYPED_TEST(ScrollViewTest, ContentPulledBeyondAnEndIsEasedBackAndCanBeCaught)
{
    const auto& view = this->view;
    view->setScrollPerY(1);
    Hand::drag({50, 90}, {50, 50}, 4);
    EXPECT_FLOAT_EQ(view->getContainer()->position().y, -940);
    Hand::up({50, 50});
    this->frames(3);
    const float caught = view->getContainer()->position().y;
    EXPECT_GT(caught, -940);
    EXPECT_LT(caught, -900);
    Hand::down({50, 50});
    this->frames(30);
    EXPECT_FLOAT_EQ(view->getContainer()->position().y, caught);
    Hand::up({50, 50});
    this->frames(30);
    EXPECT_FLOAT_EQ(view->getContainer()->position().y, -900);
    EXPECT_FLOAT_EQ(view->getScrollPerY(), 1);
}

TYPED_TEST(ScrollViewTest, ASlideFarBeyondAnEndStopsThere)
{
    this->flick(15); // leaves 150 points, and would go on for 300
    float farthest = 0;
    for (int i = 0; i < 120; ++i) {
        this->frames(1);
        farthest = std::max(farthest, this->view->getContainer()->position().y);
    }
    EXPECT_GT(farthest, 50) << "half a view";
    EXPECT_LT(farthest, 80);
    EXPECT_FLOAT_EQ(this->view->getScrollOffsetY(), 0);
    EXPECT_FALSE(this->view->isOperating());
}

TYPED_TEST(ScrollViewTest, ASecondFingerTakesThePlaceOfTheFirst)
{
    Hand::down({50, 50}, 1);
    Hand::down({60, 60}, 2);
    EXPECT_THAT(this->ear.take(), ElementsAre("began", "force cancelled", "began"));
    const float before = this->view->getScrollOffsetY();
    Hand::move({50, 80}, 1);
    EXPECT_EQ(this->view->getScrollOffsetY(), before);
    Hand::move({60, 70}, 2);
    EXPECT_EQ(this->view->getScrollOffsetY(), before - 10);
}

TYPED_TEST(ScrollViewTest, OffsetsAreLimitedAboveOnly)
{
    const auto& view = this->view;
    view->setScrollOffsetY(5000);
    EXPECT_EQ(view->getScrollOffsetY(), 900);
    view->setScrollOffsetY(-20);
    EXPECT_EQ(view->getScrollOffsetY(), -20);
    view->setScrollPerY(7);
    EXPECT_EQ(view->getScrollOffsetY(), 900);

    const auto small = TypeParam::View::create({100, 100}, {20, 20});
    EXPECT_EQ(small->getContainer()->contentSize(), (Size{100, 100}));
    EXPECT_EQ(small->getScrollPerY(), 1);
}

TYPED_TEST(ScrollViewTest, AnAnimatedMoveTakesThreeTenthsOfASecond)
{
    const auto& view = this->view;
    EXPECT_TRUE(view->updateContainerPosition({0, 100}, true));
    EXPECT_FALSE(view->updateContainerPosition({0, 700}, false));
    this->frames(10);
    EXPECT_TRUE(view->isMoving());
    this->frames(10);
    EXPECT_FALSE(view->isMoving());
    EXPECT_FLOAT_EQ(view->getContainer()->position().y, -100);
    EXPECT_THAT(this->ear.take(), ElementsAre("slide began", "slide ended"));
}

TYPED_TEST(ScrollViewTest, AFingerOnAMoveThatFollowedABounceDoesNotFreezeTheView)
{
    const auto& view = this->view;
    view->setScrollPerY(1);
    Hand::tap({50, 50}); // at the top that's a bounce
    view->updateContainerPosition({0, 500}, true);
    this->frames(5);
    Hand::tap({50, 50});
    this->frames(30);
    EXPECT_FALSE(view->isOperating());
    EXPECT_FLOAT_EQ(view->getContainer()->position().y, -500);
    Hand::drag({50, 50}, {50, 70}, 4);
    EXPECT_FLOAT_EQ(view->getContainer()->position().y, -480);
}

TYPED_TEST(ScrollViewTest, StandsStillAtOnceWhateverItDoes)
{
    const auto& view = this->view;
    const std::function<void()> ways[] = {
        [&] { this->flick(5); },
        [&] { this->flick(40); }, // on its way far beyond the end
        [&] {
            Hand::drag({50, 90}, {50, 50}, 4);
        },
        [&] {
            view->updateContainerPosition({0, 100}, true);
        },
    };
    for (const auto& move : ways) {
        view->setScrollPerY(1);
        move();
        view->standStill();
        EXPECT_FALSE(view->isOperating());
        const float place = view->getContainer()->position().y;
        EXPECT_GE(place, -900);
        EXPECT_LE(place, 0);
        this->frames(30);
        EXPECT_FLOAT_EQ(view->getContainer()->position().y, place);
        Hand::up({50, 50});
        this->frames(30);
        EXPECT_FLOAT_EQ(view->getContainer()->position().y, place);
    }
}

TYPED_TEST(ScrollViewTest, AHiddenViewTakesNoTouches)
{
    this->scene->setVisible(false);
    Hand::tap({50, 50});
    this->scene->setVisible(true);
    Hand::tap({150, 50});
    EXPECT_THAT(this->ear.take(), IsEmpty());
}

using GXScrollViewTest = ScrollViewTest<Older>;
using CXScrollViewTest = ScrollViewTest<Newer>;

TEST_F(GXScrollViewTest, TheFirstObjectionDropsTheMove)
{
    Older::Ear second;
    view->registerEventHandler(&second);
    ear.agrees = false;
    Hand::drag({50, 50}, {50, 60}, 1);
    EXPECT_THAT(ear.take(), ElementsAre("began", "will move"));
    EXPECT_THAT(second.take(), ElementsAre("began"));
    Hand::up({50, 60});
    frames(20);
    EXPECT_EQ(view->getScrollOffsetY(), 450);
    view->unregisterEventHandler(&second);
}

TEST_F(GXScrollViewTest, AFingerBesideTheViewStopsTheSlide)
{
    flick(5);
    frames(2);
    const float offset = view->getScrollOffsetY();
    Hand::down({300, 400});
    frames(20);
    EXPECT_EQ(view->getScrollOffsetY(), offset);
    Hand::up({300, 400});
}

TEST_F(CXScrollViewTest, AnObjectionKeepsTheContentButNotTheNews)
{
    Newer::Ear second;
    view->registerEventHandler(&second);
    ear.agrees = false;
    Hand::drag({50, 50}, {50, 60}, 1);
    EXPECT_THAT(ear.take(), ElementsAre("began", "will move", "moved"));
    EXPECT_THAT(second.take(), ElementsAre("began", "will move", "moved"));
    EXPECT_EQ(view->getScrollOffsetY(), 450);
    view->unregisterEventHandler(&second);
}

TEST_F(CXScrollViewTest, WithoutOverScrollTheContainerStopsAtItsEnd)
{
    view->setOverScrollAllowed(false);
    view->setScrollPerY(1);
    Hand::drag({50, 90}, {50, 50}, 4);
    EXPECT_FLOAT_EQ(view->getContainer()->position().y, -900);
    EXPECT_FLOAT_EQ(view->getScrollOffsetY(), 940);
    Hand::up({50, 50});
    frames(30);
    EXPECT_FLOAT_EQ(view->getScrollOffsetY(), 900);
}

TEST_F(CXScrollViewTest, ABarFollowsTheViewAndCanBeDragged)
{
    const Ref<Node> handle = Node::create();
    handle->setContentSize({10, 20});
    const Ref<CXScrollBar> bar = CXScrollBar::create(view, handle);
    bar->setBottomMargin(10);
    bar->setTopMargin(10);
    bar->enableBarTouch(2);
    scene->addChild(bar);
    EXPECT_EQ(bar->position(), (Point{100, 50}));
    view->setScrollPerY(0);
    EXPECT_EQ(bar->position(), (Point{100, 10}));

    // Beside the handle, but within twice its width; and over the view's own edge
    Hand::drag({97, 20}, {97, 40}, 2);
    EXPECT_FLOAT_EQ(view->getScrollPerY(), 0.25f);
    Hand::down({200, 200}, 1);
    Hand::move({200, 300}, 1);
    EXPECT_FLOAT_EQ(view->getScrollPerY(), 0.25f) << "another finger doesn't drag it from afar";
    Hand::up({200, 300}, 1);
    Hand::up({97, 40});
    Hand::drag({97, 40}, {97, 60}, 2);
    Hand::up({97, 60});
    frames(30);
    EXPECT_FLOAT_EQ(view->getScrollPerY(), 0.5f) << "for the view below it that was no flick";
    EXPECT_FALSE(CXScrollBar::create(view, nullptr));
}

TEST_F(CXScrollViewTest, ABarFadesOutWhileNothingMoves)
{
    const Ref<Sprite> handle = Sprite::create();
    const Ref<CXScrollBar> bar = CXScrollBar::create(view, handle);
    bar->enableAutoFadeOut(0.1f, 0.5f);
    scene->addChild(bar);
    frames(28);
    EXPECT_EQ(handle->opacity(), 255);
    frames(12);
    EXPECT_EQ(handle->opacity(), 0);
    Hand::down({50, 50});
    EXPECT_EQ(handle->opacity(), 255);
    frames(60);
    EXPECT_EQ(handle->opacity(), 255) << "a finger holds the view";
}

TEST_F(GXScrollViewTest, ABarFadesOutHoweverTheFingerGoes)
{
    ScrollBarDirector director;
    const Ref<GXScrollBar> bar = director.makeScrollBar(view);
    scene->addChild(bar);
    view->registerEventHandler(&director);
    const Node* piece = *bar->children().begin();
    for (const bool isLifted : {true, false}) {
        Hand::drag({50, 50}, {50, 70}, 10);
        frames(60);
        EXPECT_EQ(piece->opacity(), 255);
        Hand::frame([&](Input& in) { isLifted ? in.touchEnded(0, {50, 70}) : in.touchCancelled(0); });
        frames(60);
        EXPECT_EQ(piece->opacity(), 0);
    }
}

TEST_F(GXScrollViewTest, ABarStandsAtTheShareThatIsSeen)
{
    const Ref<GXScrollBar> bar = GXScrollBar::create(view);
    bar->setBottomMargin(20);
    scene->addChild(bar);
    view->setScrollPerY(0.25f);
    EXPECT_EQ(bar->position(), (Point{100, 40}));
}
