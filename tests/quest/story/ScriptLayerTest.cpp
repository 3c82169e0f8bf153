#include "quest/story/ScriptLayer.h"

#include "engine/text/label.h"
#include "engine/ui/menu.h"
#include "game/ui/bar/HeaderData.h"
#include "tests/framework/animation/Stage.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"

#include <variant>

using namespace engine;
using enum StoryOp;

namespace {

using Line = std::vector<std::variant<StoryOp, int, std::string>>;
using Lines = std::vector<Line>;

constexpr int kOpening = 42; // frames of the fade before the first command
constexpr int kRight = 4, kFrontRight = 8, kNarrator = 512;

Bytes compile(const Lines& lines)
{
    Bytes file(2);
    const auto word = [&file](int value) { file.insert(file.end(), {uint8_t(value), uint8_t(value >> 8)}); };
    for (const Line& line : lines) {
        for (const auto& part : line) {
            if (const auto* op = std::get_if<StoryOp>(&part)) word(static_cast<int>(*op));
            if (const auto* number = std::get_if<int>(&part)) word(*number);
            if (const auto* text = std::get_if<std::string>(&part)) {
                word(static_cast<int>(text->size()));
                file.insert(file.end(), text->begin(), text->end());
            }
        }
    }
    file[0] = static_cast<uint8_t>(file.size() - 2);
    file[1] = static_cast<uint8_t>((file.size() - 2) >> 8);
    return file;
}

class Story : public AnimationTest {
protected:
    Story()
    {
        paintPictures({"scenario_skipbtn_0001.png"});
        addFile("second.ssd", counter(60, 60));
        addFile("signals.ssd", counter(60, 60, {{20, "ctrl:"}, {30, "jump:25"}}));
    }

    void start(const Bytes& file)
    {
        files_["story.sc"] = file;
        scene_->removeAllChildren();
        story = ScriptLayer::create();
        scene_->addChild(story);
        story->load("story.sc");
        story->start();
        steps(kOpening + 1);
    }
    void start(const Lines& lines) { start(compile(lines)); }

    /// From now; 1000 when it doesn't end.
    int framesToTheEnd()
    {
        int frames = 0;
        for (; frames < 1000 && !story->checkEnd(); ++frames)
            steps(1);
        return frames;
    }
    void tap() { story->touchesEnded({nullptr}); }

    template <class T, class Test>
    std::vector<T*> shown(Test test)
    {
        std::vector<T*> found;
        engine::visit(story, [&](Node* node) {
            if (as<T>(node) && node->isVisible() && node->parent()->isVisible() && test(*as<T>(node)))
                found.push_back(as<T>(node));
        });
        return found;
    }
    std::vector<Sprite*> pictures(const std::string& name)
    {
        return shown<Sprite>([&](Sprite& sprite) { return sprite.texture() == Textures::find(name); });
    }
    std::string texts()
    {
        std::string all;
        for (const Label* label : shown<Label>([](Label& label) { return !label.text().empty(); }))
            all += label->text() + "/";
        return all;
    }
    void pressSkip()
    {
        shown<MenuItem>([](MenuItem&) { return true; }).at(0)->activate();
    }

    PlayerFiles player;
    Ref<ScriptLayer> story;
};

} // namespace

TEST_F(Story, CommandsTakeTheirTimeAndNoneHoldsItForEver)
{
    const Line picture = {StoryOp::Image, kRight + kFrontRight, "a.png", 100, 0, 0};
    const struct {
        const char* name;
        Lines lines;
        int frames;
    } kCases[] = {
        {"a wait", {{TextSpeed, 2}, {Wait, 30}, {End}, {Wait, 300}}, 60},
        {"a block lasts as its longest", {{Block}, {Wait, 30}, {ColourOut, 0, 0, 0, 75}, {EndBlock}}, 150},
        {"a cancelled block", {{Block}, {ColourOut, 0, 0, 0, 75}, {CancelBlock}}, 0},
        {"several effects go on once", {{StoryOp::Image, 1 + kRight, "a.png", 100, 0, 15}, {Wait, 30}}, 90},
        {"the usual time", {picture, {Move, kRight, 5, 5, 0, 0}}, 42},
        {"a shake without motion", {picture, {Shake, kRight, 2, 10, 25, 7}}, 120},
        {"a random shake of nothing", {{Shake, 2047, 1, 0, 5, 2}}, 96},
        {"an endless shake", {{Shake, 1, 0, 5, 5, 1}}, 0},
        {"an animation", {{Play, "second.ssd", 0, 0, 1, 1, 100, 100, 0}}, 60},
        {"an endless animation", {{Play, "second.ssd", 0, 0, 1, 0, 100, 100, 0}}, 0},
        {"a signal", {{PlayWithSignals, "signals.ssd", 0, 0, 1, 0, 100, 100, 0}, {AwaitAnimation, 1}}, 20},
        {"an empty slot", {{AwaitAnimation, 3}, {TintAnimation, 3, 0, 0, 0, 300}}, 0},
        {"no such slot", {{Play, "second.ssd", 0, 0, 10, 1, 100, 100, 0}}, 0},
        {"no such animation", {{Play, "none.ssd", 0, 0, 1, 1, 100, 100, 0}}, 0},
        {"a stop for a wait", {{Block}, {Wait, 30}, {CancelBlock}, {Stop}}, 60},
        {"a stop for nothing", {{Stop}}, 0},
        {"an old command", {{OldSideIn, kRight, 1, 300}}, 0},
        {"nobody to fade", {{FadeOut, kRight, 300}}, 0},
        {"no background to tint", {{Tint, 1, 0, 0, 0, 300}}, 0},
        {"no window", {{Message, kRight, "hello"}}, 0},
        {"a message that goes by itself",
         {{LinkWindow, kRight, 1}, {TextSpeed, 2}, {AutoMessage, kRight, 10, "0123456789"}},
         60},
        {"an unknown command", {{65}, {Wait, 300}}, 0},
        {"a text longer than the file", {{Sound, 200}}, 0},
        {"a text of negative length", {{Sound, -2}, {Wait, 300}}, 0},
        {"a text that is too long", {{Sound, std::string(256, 'a')}, {Wait, 300}}, 0},
    };
    for (const auto& one : kCases) {
        start(one.lines);
        EXPECT_NEAR(framesToTheEnd(), one.frames, 4) << one.name;
    }
    for (const Bytes& file : {Bytes{}, Bytes{9}, Bytes{255, 255, 15, 0, 99, 0}, Bytes{100, 0, 15}}) {
        start(file);
        EXPECT_LE(framesToTheEnd(), 1);
    }
}

TEST_F(Story, ATapFirstShowsTheWholeTextAndThenGoesOn)
{
    HeaderData::getData().setNickname("@username2");
    start({{LinkWindow, kRight, 1}, {TextSpeed, 30}, {Message, kRight, "@username\nb\nc\nd\ne\nf"}});
    steps(40);
    EXPECT_EQ(texts(), "@username2/");
    tap();
    EXPECT_EQ(texts(), "@username2/b/c/d/e/");
    EXPECT_EQ(framesToTheEnd(), 1000);
    tap();
    EXPECT_LE(framesToTheEnd(), 2);
}

TEST_F(Story, ANarratorHasThreeLinesAndTiledWindowsOutlastAClearing)
{
    start({{LinkWindow, kNarrator, 0},
           {LinkWindow, kRight, 11},
           {MessageAndGo, kRight, "r"},
           {Wait, 5},
           {Message, kNarrator, "a\nb\nc\nd"},
           {ClearMessage, 2047},
           {Wait, 300}});
    steps(40);
    EXPECT_EQ(texts(), "a/b/c/r/");
    tap();
    steps(2);
    EXPECT_EQ(texts(), "r/");
}

TEST_F(Story, AMessageThatNobodyWaitsForIsWholeWhenTheNextOneBegins)
{
    for (const Line& next : {Line{Message, kFrontRight, "c"}, Line{ClearMessage, kFrontRight}}) {
        start({{LinkWindow, kRight, 1},
               {LinkWindow, kFrontRight, 2},
               {MessageAndGo, kRight, "a\nb"},
               next,
               {Wait, 300}});
        steps(40);
        EXPECT_TRUE(texts().starts_with("a/b/")) << texts();
    }
}

TEST_F(Story, OnlyASecondBackgroundTakesAPose)
{
    start({{StoryOp::Image, 2, "a.png", 120, 1, 30}, {StoryOp::Image, 2, "b.png", 120, 1, 30}, {Wait, 300}});
    steps(30);
    EXPECT_EQ(pictures("a.png").at(0)->parent()->scaleX(), 1);
    steps(60);
    EXPECT_GT(pictures("a.png").at(0)->z(), pictures("b.png").at(0)->z());
    EXPECT_FLOAT_EQ(pictures("b.png").at(0)->parent()->scaleX(), -1.2f);
    steps(40);
    EXPECT_TRUE(pictures("a.png").empty());
}

TEST_F(Story, ABackgroundThatHasFadedOutStaysUnseenWhenTheNextOneComes)
{
    for (const int mask : {1, 2047}) {
        start({{StoryOp::Image, 1, "a.png", 100, 0, 0},
               {Fade, mask, 0, 10},
               {Wait, 15},
               {StoryOp::Image, 1, "b.png", 100, 0, 30},
               {Wait, 300}});
        steps(65);
        ASSERT_EQ(pictures("b.png").size(), 1);
        ASSERT_EQ(pictures("a.png").size(), 1);
        EXPECT_EQ(pictures("a.png").at(0)->opacity(), 0) << mask;
    }
}

TEST_F(Story, ABackgroundThatFadedWithAllComesBackAloneAndTheOtherWayRound)
{
    const struct {
        Line out, in;
    } kCases[] = {
        {{Fade, 2047, 0, 10}, {Fade, 1, 255, 10}},
        {{FadeOut, 2047, 10}, {Fade, 1, 255, 10}},
        {{FadeOut, 1, 10}, {Fade, 2047, 255, 10}},
        {{FadeOut, 1, 10}, {OldFadeIn, 2047}},
    };
    for (const auto& [out, in] : kCases) {
        start({{StoryOp::Image, 1, "a.png", 100, 0, 0}, out, in, {Wait, 300}});
        const Sprite* picture = pictures("a.png").at(0);
        steps(80);
        EXPECT_EQ(picture->opacity() * picture->parent()->opacity(), 255 * 255);
    }
}

TEST_F(Story, ATintWaitsForItsPictureAndComesBackWhenTheCharacterSpeaks)
{
    start({{Tint, kRight, 10, 20, 300, 0},
           {StoryOp::Image, kRight, "a.png", 100, 0, 0},
           {Wait, 15},
           {Talk, kFrontRight},
           {Wait, 15},
           {Talk, kRight},
           {Wait, 300}});
    for (const Colour colour : {Colour{10, 20, 44}, Colour{128, 128, 128}, Colour{10, 20, 44}}) {
        steps(25);
        EXPECT_EQ(pictures("a.png").at(0)->colour(), colour);
    }
}

TEST_F(Story, AnAnimationPausesMovesTurnsAndGoes)
{
    const Line plays = {Play, "second.ssd", 10, 20, 1, 0, 100, 100, 0};
    const auto player = [&] {
        const auto all = shown<GXSSPlayerKemo>([](GXSSPlayerKemo&) { return true; });
        return all.empty() ? nullptr : all[0];
    };
    start({plays, {Wait, 5}, {PauseAnimation, -1}, {Wait, 10}, {ResumeAnimation, 1}, {Wait, 300}});
    steps(15);
    const int paused = player()->getFrameNo();
    steps(10);
    EXPECT_EQ(player()->getFrameNo(), paused);
    steps(15);
    EXPECT_GT(player()->getFrameNo(), paused);

    start({plays,
           {PauseAnimation, 1},
           {MoveAnimation, 1, 30, 0, 5},
           {TurnAnimation, 1, 0, 0, 90, 5}, // clockwise around the corner of the screen
           {TintAnimation, -1, 1, 2, 3, 5},
           {Wait, 5},
           {RemoveAnimation, 1},
           {Wait, 300}});
    steps(35);
    const Point place = player()->parent()->toWorld(player()->position());
    EXPECT_NEAR(place.x, 20, 0.01);
    EXPECT_NEAR(place.y, -40, 0.01);
    EXPECT_EQ(player()->colour(), (Colour{1, 2, 3}));
    steps(10);
    EXPECT_FALSE(player());
}

TEST_F(Story, AnAnimationShowsAnotherPictureOnlyWhereThatIsAskedFor)
{
    start({{Replace, "a.png", "c.png"},
           {Play, "second.ssd", 0, 0, 1, 0, 100, 100, 0},
           {EndReplace},
           {Play, "second.ssd", 0, 0, 2, 0, 100, 100, 0},
           {Wait, 300}});
    steps(3);
    EXPECT_EQ(pictures("c.png").size(), 1u);
    EXPECT_EQ(pictures("a.png").size(), 1u);
}

TEST_F(Story, ACharacterKeepsAPlaceUntilItIsSentThere)
{
    start({{StoryOp::Image, kRight, "a.png", 100, 0, 0},
           {KeepPlace, kRight, 7, 8},
           {Wait, 5},
           {GoToPlace, kRight},
           {Scale, kRight, 50, 200, 0, 0, 5},
           {Anchor, kRight, 25, 75},
           {KeepHome, kRight},
           {Wait, 5},
           {GoToPlace, kRight},
           {StoryOp::Image, kRight, "", 0, 0, 0},
           {Wait, 300}});
    const Sprite* picture = pictures("a.png").at(0);
    const auto offset = [&] { return picture->parent()->position() - Point{240, 200}; };
    EXPECT_EQ(offset(), Point());
    steps(28);
    EXPECT_EQ(offset(), (Point{7, 8}));
    EXPECT_EQ(picture->scaleY(), 2);
    EXPECT_EQ(picture->anchor(), (Point{0.25f, 0.75f}));
    steps(12);
    EXPECT_TRUE(pictures("a.png").empty());
}

TEST_F(Story, ASkipPlaysItsAnimationToTheEnd)
{
    start({{ShowSkip, 1}, {Wait, 300}});
    pressSkip();
    EXPECT_LE(framesToTheEnd(), 20);

    start({{SkipTarget, "second.ssd", 0, 0, 0, 100, 100, 0},
           {ShowSkip, 1},
           {StoryOp::Image, kRight, "b.png", 100, 0, 0},
           {ColourOut, 0, 0, 0, 15},
           {Wait, 300}});
    pressSkip();
    const int frames = framesToTheEnd();
    EXPECT_GE(frames, 60) << "the effect under way doesn't end it early";
    EXPECT_LE(frames, 80);
    EXPECT_TRUE(pictures("b.png").empty());
}

TEST_F(Story, ATapLetsALoopingAnimationRunOut)
{
    start({{PlayToTap, "signals.ssd", 0, 0, 0, 100, 100, 0}});
    EXPECT_EQ(framesToTheEnd(), 1000);
    tap();
    EXPECT_LT(framesToTheEnd(), 45);
}

TEST_F(Story, AnAnimationThatEndedUntappedTakesNoLaterTap)
{
    const Line untapped = {PlayToTap, "second.ssd", 0, 0, 0, 100, 100, 0};
    start({{LinkWindow, kRight, 1}, untapped, {Message, kRight, "ab"}});
    steps(80);
    tap();
    EXPECT_LE(framesToTheEnd(), 3);

    start({untapped, {PlayWithSignals, "signals.ssd", 0, 0, 1, 0, 100, 100, 0}, {AwaitAnimation, 1}});
    steps(65);
    tap();
    EXPECT_LE(framesToTheEnd(), 30) << "the signal comes all the same";
}

TEST_F(Story, CharactersWalkOffAndOnAndJump)
{
    const Ref<Node> layer = Node::create();
    scene_->addChild(layer);
    StoryStage stage(*layer);
    StoryEnd nobody;
    stage.charaSet(2, "a.png", {}, 0, nobody);
    const auto place = [&] { return stage.character(2)->toWorld({1, 0}); };
    stage.setSideOut(2, 1, 0.1f, nobody);
    steps(10);
    EXPECT_EQ(place(), Point(-320, 200));
    stage.setSideIn(2, 0, 0.1f, nobody);
    stage.setJump(2, 1, 40, 1, nobody);
    steps(31);
    stage.stopJump(2);
    steps(40);
    EXPECT_EQ(place().x, 240);
    EXPECT_NEAR(place().y, 240, 1);
}
