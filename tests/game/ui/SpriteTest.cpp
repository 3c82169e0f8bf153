#include "engine/files/files.h"
#include "engine/text/fonts.h"
#include "framework/ui/GXScrollView.h"
#include "game/ui/animation/Actions.h"
#include "game/ui/animation/FadeLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "game/ui/sprite/Ny9Sprite.h"
#include "game/ui/sprite/UtilFunc_sprites.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"

using namespace engine;

namespace {

class Sprites : public StageTest {
protected:
    const bool painted = paintPictures({"picture.png"}, 100, 50);
};

TEST_F(Sprites, BlendTowardsAColourAndStayThere)
{
    const Ref<ColorBlendSpriteKemo> sprite = ColorBlendSpriteKemo::create("picture.png");
    EXPECT_EQ(sprite->blendRatio(), 0);
    scene->addChild(sprite);
    sprite->setBlendColorAnim({kWhite, 0}, {Colour(255, 0, 0), 0.25f}, 0.2f);
    frames(7);
    EXPECT_FLOAT_EQ(sprite->blendRatio(), 0.125f);
    EXPECT_EQ(sprite->blendColour(), Colour(255, 128, 128));
    sprite->setBlendColorAnim({kWhite, 0}, {kWhite, 0.5f}, 0.1f); // begins anew
    EXPECT_EQ(sprite->blendRatio(), 0);
    frames(20);
    EXPECT_EQ(sprite->blendRatio(), 0.5f);
}

TEST_F(Sprites, StretchBetweenBordersInPercent)
{
    const std::pair<float, Rect> cases[] = {
        {0, {0, 0, 100, 50}}, {20, {20, 10, 60, 30}}, {50, {50, 25, 0, 0}}};
    for (const auto& [border, centre] : cases)
        EXPECT_EQ(Ny9Sprite::createWithFile("picture.png", border)->centre(), centre);
    EXPECT_FALSE(Ny9Sprite::createWithFile("no such picture", 10)->texture());
}

TEST_F(Sprites, ShakeFromSideToSideAndEndWhereTheyBegan)
{
    const Ref<Node> shaken = node();
    shaken->run(ActionVibration::create(0.2f, {100, 100}, {3, 0}, 2));
    std::vector<float> sides;
    for (int frame = 0; frame < 8; ++frame) {
        frames(1);
        sides.push_back(shaken->position().x);
    }
    EXPECT_EQ(sides, (std::vector<float>{103, 103, 97, 97, 103, 103, 97, 97}));
    frames(10);
    EXPECT_EQ(shaken->position(), (Point{100, 100}));
}

TEST_F(Sprites, GrowInWidthAloneAndInSize)
{
    const Ref<Node> grown = node();
    grown->setContentSize({10, 10});
    grown->run(NyScaleToX::create(0.1f, 3));
    grown->run(NySizeTo::create(0.1f, 30, 50));
    frames(10);
    EXPECT_EQ(Point(grown->scaleX(), grown->scaleY()), (Point{3, 1}));
    EXPECT_EQ(grown->contentSize(), (Size{30, 50}));
}

TEST_F(Sprites, AFadeCallsWhenTheScreenIsHidden)
{
    const Ref<FadeLayer> white = FadeLayer::create(kWhite, 0);
    scene->addChild(white);
    int opacity = -1;
    white->setFadeTime(0.1f);
    white->endStart([&] { opacity = white->opacity(); });
    frames(4);
    EXPECT_FALSE(white->isStop());
    EXPECT_TRUE(white->isVisible());
    frames(20);
    EXPECT_EQ(opacity, 255);
    EXPECT_TRUE(white->isStop());
    EXPECT_FALSE(white->isVisible());
}

TEST_F(Sprites, ALabelIsSqueezedOnlyWhenItIsTooWide)
{
    Fonts::add("body", "/usr/share/fonts/opentype/mplus/Mplus1-Medium.otf");
    const Ref<KemoLabelTTF> label = KemoLabelTTF::create("勇者", "body", 12, {200, 20});
    label->shortenWidth(250);
    EXPECT_EQ(label->scaleX(), 1);
    label->shortenWidth(150);
    EXPECT_EQ(label->scaleX(), 0.75f);
}

TEST_F(Sprites, AreCopiedWithTheirPlaces)
{
    const Ref<Node> source = Node::create(), target = Node::create();
    const Ref<Sprite> ground = Sprite::create("picture.png"), mark = Sprite::create("picture.png");
    ground->setPosition(7, 8);
    mark->setScale(0.5f);
    ground->addChild(mark, 1, 9);
    source->addChild(ground);
    source->addChild(Node::create());

    UtilFunc::spriteCopy(source, target);
    ASSERT_EQ(target->children().size(), 2u);
    EXPECT_EQ(target->children()[0]->position(), (Point{7, 8}));
    EXPECT_EQ(target->children()[0]->children()[0]->scale(), 0.5f);
    target->removeAllChildren();
    UtilFunc::spriteCopy(source, target, 9);
    EXPECT_TRUE(target->children()[0]->children().empty());
}

/// Its left half can be seen through.
struct HalfPicture : FileSource {
    std::optional<Bytes> read(const std::string&) override
    {
        Bytes pixels;
        for (int i = 0; i < 20 * 20; ++i)
            pixels.insert(pixels.end(), {9, 9, 9, Bytes::value_type(i % 20 < 10 ? 0 : 255)});
        return Image(20, 20, pixels).png();
    }
};

TEST_F(Sprites, AreTouchedWhereTheyCanBeSeen)
{
    Files::setSource(std::make_shared<HalfPicture>());
    const Ref<Sprite> sprite = Sprite::create("half.png");
    sprite->setPosition(100, 100);
    scene->addChild(sprite);
    const auto isHit = [&](Point at) {
        return UtilFunc::spriteTouchCheckPNG(make<Touch>(0, at).operator->(), sprite, "half.png");
    };
    EXPECT_TRUE(isHit({103, 100}));
    EXPECT_FALSE(isHit({97, 100}));
    EXPECT_FALSE(isHit({110, 100}));
    EXPECT_FALSE(UtilFunc::spriteTouchCheckPNG(nullptr, sprite, "half.png"));
    Files::setSource(nullptr);
    Textures::remove("half.png");
}

TEST_F(Sprites, HideBehindAListUntilItIsPulled)
{
    const Ref<GXScrollView> view = GXScrollView::create({320, 300}, {320, 900});
    view->setPosition(0, 100);
    const Ref<Sprite> top = Sprite::create("picture.png"), bottom = Sprite::create("picture.png");
    UtilFunc::mHiddenImageInListScrollView(view, top, bottom, 20);
    scene->addChild(view);
    view->buildScrollView();
    const auto feet = [&] {
        frames(1);
        return std::pair(top->parent()->toWorld(top->position()).y,
                         bottom->parent()->toWorld(bottom->position()).y);
    };
    EXPECT_EQ(feet(), std::pair(390.0f, -520.0f)) << "the list's top is at 400";
    view->setScrollPerY(0);
    EXPECT_EQ(feet(), std::pair(390.0f, 80.0f));
}

TEST_F(Sprites, BehindAListHangClearOfTheBars)
{
    constexpr Size kView{320, 300}, kContent{320, 900};
    paintPictures({"peeker.png"}, 260, 110);
    const auto upperEdge = [&](const auto& view) {
        const Ref<Sprite> peeker = Sprite::create("peeker.png");
        UtilFunc::mHiddenImageInListScrollView(view, peeker, nullptr);
        scene->addChild(view);
        view->buildScrollView();
        frames(1);
        return peeker->toWorld({0, 110}).y;
    };
    EXPECT_LT(upperEdge(GXScrollView::create(kView, kContent)), 415) << "only a rim lies behind the title";
    EXPECT_LT(upperEdge(gorvanApp::ui::CXScrollView::create(kView, kContent)), 390)
        << "units have a line below it";
}

} // namespace
