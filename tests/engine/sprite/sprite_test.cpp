#include "engine/sprite/sprite.h"

#include "engine/scene/layer.h"
#include "engine/sprite/free_quad.h"
#include "engine/sprite/nine_slice.h"
#include "engine/sprite/progress_bar.h"
#include "tests/engine/picture.h"
#include "tests/support/Allocations.h"
#include "tests/support/Headless.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

/// Places a node's lower left corner.
template <class T>
Ref<T> at(Ref<T> node, float x, float y)
{
    node->setAnchor(0, 0);
    node->setPosition(x, y);
    return node;
}

/// A window with one pixel a point.
class SpriteTest : public testing::Test {
protected:
    Headless screen_{320, 480};
    Ref<Node> scene_ = Node::create();
};

} // namespace

TEST_F(SpriteTest, ShowsThePictureAtHalfItsPixels)
{
    scene_->addChild(at(Sprite::create(plain(20, 40, kRed)), 10, 10));
    const Image picture = screen_.shoot(scene_);
    EXPECT_EQ(count(picture, kRed), 10 * 20);
    EXPECT_EQ(pixel(picture, 10, 10), kRed);
    EXPECT_EQ(pixel(picture, 19, 29), kRed);
}

TEST_F(SpriteTest, MissingPicturesGiveNullOrAnEmptySprite)
{
    EXPECT_EQ(Sprite::create("no such picture.png"), nullptr);
    Ref<Sprite> empty = Sprite::createOrEmpty("no such picture.png");
    ASSERT_TRUE(empty);
    empty->setContentSize({30, 20});
    EXPECT_EQ(empty->contentSize(), Size(30, 20));
    empty->setTexture(plain(8, 8, kRed));
    EXPECT_EQ(empty->contentSize(), Size(4, 4)); // nothing was shown: the whole new picture is
}

TEST_F(SpriteTest, KeepsItsRectangleWhenTheTextureIsSwapped)
{
    Ref<Texture> strip = plain(120, 34, kRed);
    Ref<Sprite> sprite = Sprite::create(strip, Rect(12, 0, 12, 17));
    sprite->setTexture(plain(120, 34, kBlue));
    EXPECT_EQ(sprite->textureRect(), Rect(12, 0, 12, 17));
    EXPECT_EQ(sprite->contentSize(), Size(12, 17));

    Ref<Sprite> whole = Sprite::create(strip);
    whole->setTexture(plain(10, 10, kBlue));
    EXPECT_EQ(whole->textureRect(), Rect(0, 0, 5, 5));
}

TEST_F(SpriteTest, AFrameNeverShowsItsNeighbours)
{
    // Blown up twenty times and at odd places, the middle cell stays blue up to its edges.
    Ref<Texture> strip = Texture::create(stripes(12, 4, {kRed, kBlue, kGreen}));
    Ref<Sprite> cell = at(Sprite::create(strip, Rect(2, 0, 2, 2)), 10.3f, 20.6f);
    cell->setScale(20);
    scene_->addChild(cell);
    const Image picture = screen_.shoot(scene_);
    EXPECT_EQ(count(picture, kBlue), 40 * 40);
    EXPECT_EQ(count(picture, kNothing), 320 * 480 - 40 * 40);
}

/// An animation's blank digit is lower than the digit whose place it takes.
TEST_F(SpriteTest, BeyondThePictureItsEdgeGoesOn)
{
    scene_->addChild(at(Sprite::create(plain(8, 8, kRed), Rect(0, 0, 8, 4)), 0, 0));
    scene_->addChild(at(Sprite::create(plain(8, 8, kGreen)), 0, 20)); // beside it on the graphics card
    const Image picture = screen_.shoot(scene_);
    EXPECT_EQ(count(picture, kRed), 8 * 4);
    EXPECT_EQ(count(picture, kGreen), 4 * 4);
}

TEST_F(SpriteTest, EdgesTakeNoColourFromHiddenPixels)
{
    // White beside pixels that are black but fully transparent, drawn large over white: nothing dark may
    // show.
    scene_->addChild(at(Sprite::create(plain(200, 200, kPaper)), 0, 0));
    Ref<Sprite> edge = at(Sprite::create(Texture::create(stripes(4, 2, {kPaper, {0, 0, 0, 0}}))), 10, 10);
    edge->setScale(15);
    scene_->addChild(edge);
    EXPECT_EQ(count(screen_.shoot(scene_), kPaper), 100 * 100);
}

TEST_F(SpriteTest, FlipsInPlace)
{
    Ref<Sprite> sprite = at(Sprite::create(Texture::create(stripes(40, 20, {kRed, kBlue}))), 10, 10);
    scene_->addChild(sprite);
    EXPECT_EQ(pixel(screen_.shoot(scene_), 11, 15), kRed);
    sprite->setFlipX(true);
    const Image flipped = screen_.shoot(scene_);
    EXPECT_EQ(pixel(flipped, 11, 15), kBlue);
    EXPECT_EQ(pixel(flipped, 28, 15), kRed);
}

TEST_F(SpriteTest, MixesTintsAndFades)
{
    struct Case {
        const char* name;
        Colour blend;
        float ratio;
        Colour tint;
        int opacity;
        Pixel expected;
    };
    const Case cases[] = {
        {"plain", kWhite, 0, kWhite, 255, {200, 100, 0}},
        {"half way to white", kWhite, 0.5f, kWhite, 255, {228, 178, 128}},
        {"fully replaced", {10, 20, 30}, 1, kWhite, 255, {10, 20, 30}},
        {"tint acts on the outcome", kWhite, 1, {255, 0, 128}, 255, {255, 0, 128}},
        {"opacity too", kWhite, 1, kWhite, 51, {51, 51, 51}},
    };
    Ref<Sprite> sprite = at(Sprite::create(plain(20, 20, {200, 100, 0})), 0, 0);
    scene_->addChild(sprite);
    for (const Case& c : cases) {
        sprite->setBlendColour(c.blend, c.ratio);
        sprite->setColour(c.tint);
        sprite->setOpacity(c.opacity);
        EXPECT_EQ(pixel(screen_.shoot(scene_), 5, 5), c.expected) << c.name;
    }
}

TEST_F(SpriteTest, AFadedParentLeavesItsChildrenAlone)
{
    Ref<Sprite> parent = at(Sprite::create(plain(40, 40, kRed)), 0, 0);
    parent->setOpacity(0);
    parent->addChild(at(Sprite::create(plain(20, 20, kBlue)), 0, 0));
    scene_->addChild(parent);
    const Image picture = screen_.shoot(scene_);
    EXPECT_EQ(count(picture, kBlue), 100);
    EXPECT_EQ(count(picture, kRed), 0);
}

TEST_F(SpriteTest, AShrunkLayerStaysInTheMiddle)
{
    Ref<ColorLayer> layer = ColorLayer::create();
    layer->setColour({255, 0, 0});
    layer->setOpacity(255);
    layer->setScale(0.5f);
    scene_->addChild(layer);
    const Image picture = screen_.shoot(scene_);
    EXPECT_EQ(count(picture, kRed), 160 * 240);
    EXPECT_EQ(pixel(picture, 80, 120), kRed);
    EXPECT_EQ(pixel(picture, 79, 119), kNothing);
}

TEST_F(SpriteTest, ManySpritesOfOneTextureAreOneDrawCallAndNeedNoMemory)
{
    Ref<Texture> coin = Texture::create(stripes(16, 16, {kRed, kBlue}));
    for (int i = 0; i < 300; ++i) {
        Ref<Sprite> sprite = Sprite::create(coin);
        sprite->setPosition(static_cast<float>(i), static_cast<float>(i));
        if (i % 2) sprite->setColour({255, i % 256, 0});
        if (i % 4 == 1) sprite->setBlendColour(kWhite, 0.3f);
        scene_->addChild(sprite);
    }
    screen_.shoot(scene_);
    EXPECT_EQ(Renderer::get().drawCalls(), 1);

    Renderer& renderer = Renderer::get();
    const size_t before = allocations();
    for (int frame = 0; frame < 3; ++frame) {
        renderer.beginFrame(Target::of(View::get()));
        scene_->visit(renderer);
        renderer.endFrame();
    }
    EXPECT_EQ(allocations(), before);
}

TEST_F(SpriteTest, FreeQuadCoversWhatItsCornersSay)
{
    Ref<FreeQuad> quad = FreeQuad::create(Frame(plain(128, 128, kRed)));
    EXPECT_EQ(quad->contentSize(), Size());
    quad->setCorners({Point{20, 20}, Point{60, 20}, Point{20, 40}, Point{60, 40}});
    scene_->addChild(quad);
    quad->setTextureRect({0, 0, 10, 10}); // moves no corner
    const Image picture = screen_.shoot(scene_);
    EXPECT_EQ(count(picture, kRed), 40 * 20);
    EXPECT_EQ(pixel(picture, 59, 39), kRed);
}

TEST_F(SpriteTest, NineSliceStretchesOnlyItsMiddle)
{
    // Borders of 4 points in red around 2 points of blue, as columns.
    Ref<Texture> texture = Texture::create(stripes(20, 20, {kRed, kRed, kBlue, kRed, kRed}));
    Ref<NineSlice> slice = NineSlice::create(Frame(texture), Rect(4, 4, 2, 2));
    scene_->addChild(at(slice, 10, 10));
    struct Case {
        float width;
        int left, middle;
    };
    for (const Case& c : {Case{100, 4, 92}, Case{8, 4, 0}, Case{4, 2, 0}}) {
        slice->setContentSize({c.width, 30});
        const Image picture = screen_.shoot(scene_);
        const int total = static_cast<int>(c.width);
        EXPECT_EQ(count(picture, kNothing), 320 * 480 - total * 30) << c.width;
        EXPECT_EQ(pixel(picture, 10 + c.left - 1, 20), kRed) << c.width;
        if (c.middle) {
            EXPECT_EQ(pixel(picture, 10 + c.left + 2, 20), kBlue) << c.width;
            EXPECT_EQ(pixel(picture, 10 + c.left + c.middle - 3, 20), kBlue) << c.width;
            EXPECT_EQ(pixel(picture, 10 + total - c.left + 1, 20), kRed) << c.width;
        }
    }
}

TEST_F(SpriteTest, AFlippedNineSliceIsItsMirrorImage)
{
    Bytes rgba; // redder to the right, greener downwards
    for (int y = 0; y < 20; ++y) {
        for (int x = 0; x < 20; ++x)
            for (int channel : {x * 12, y * 12, 0, 255})
                rgba.push_back(static_cast<uint8_t>(channel));
    }
    Ref<Texture> texture = Texture::create(Image(20, 20, std::move(rgba)));
    Ref<NineSlice> slice = NineSlice::create(Frame(texture), Rect(4, 2, 3, 5));
    slice->setContentSize({40, 30});
    scene_->addChild(at(slice, 0, 0));
    const Image plain = screen_.shoot(scene_);
    for (const auto& [isFlippedX, isFlippedY] : {std::pair(true, false), {false, true}, {true, true}}) {
        slice->setFlipX(isFlippedX);
        slice->setFlipY(isFlippedY);
        const Image flipped = screen_.shoot(scene_);
        int same = 0;
        for (int y = 0; y < 30; ++y) {
            for (int x = 0; x < 40; ++x)
                same +=
                    pixel(flipped, x, y) == pixel(plain, isFlippedX ? 39 - x : x, isFlippedY ? 29 - y : y);
        }
        EXPECT_EQ(same, 40 * 30) << isFlippedX << " " << isFlippedY;
    }
}

TEST_F(SpriteTest, ProgressBarGrowsFromTheLeft)
{
    Ref<ProgressBar> bar = at(ProgressBar::create(Frame(plain(200, 80, kGreen))), 0, 0);
    scene_->addChild(bar);
    for (const auto& [percent, width] : {std::pair{25.0f, 25}, {300.0f, 100}, {-5.0f, 0}}) {
        bar->setPercent(percent);
        const Image picture = screen_.shoot(scene_);
        EXPECT_EQ(count(picture, kGreen), width * 40) << percent;
        if (width > 0) EXPECT_EQ(pixel(picture, 0, 0), kGreen) << percent;
    }
}

TEST(Cells, AreCutRowByRow)
{
    Textures::add("sheet.png", stripes(60, 40, {kRed}));
    const std::vector<Frame> frames = cells("sheet.png", {10, 10}, 3, 5);
    ASSERT_EQ(frames.size(), 5u);
    EXPECT_EQ(frames[2].rect, Rect(20, 0, 10, 10));
    EXPECT_EQ(frames[3].rect, Rect(0, 10, 10, 10));
    Textures::removeAll();
}
