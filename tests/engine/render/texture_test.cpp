/*
 * Follows textures from file or memory to the screen and out of memory again. One test compares a
 * whole frame before and after the GL context is lost; others check that shared sheets reuse their
 * room, that broken files don't spoil a frame, that background loads report in order, and that
 * memory has a limit. Files, textures and the director are global, so the tests set their own
 * folder or source and clear the texture cache where they depend on it.
 */
#include "engine/render/texture.h"

#include "engine/director/app.h"
#include "engine/director/director.h"
#include "engine/sprite/sprite.h"
#include "engine/text/fonts.h"
#include "engine/text/label.h"
#include "tests/engine/picture.h"
#include "tests/support/Headless.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

struct Game : App {
    bool launched() override { return true; }
    void contextRestored() override { ++restored; }
    int restored = 0;
};

struct CountingScene : Scene {
    void onEnter() override { ++entered; }
    int entered = 0;
};

bool isSame(const Image& a, const Image& b)
{
    // The sizes are compared first, as `std::equal` would otherwise read past the end of a shorter
    // `b`.
    return a.byteCount() == b.byteCount() && std::equal(a.pixels(), a.pixels() + a.byteCount(), b.pixels());
}

} // namespace

TEST(ContextLoss, LeavesThePictureAsItWas)
{
    const TemporaryFolder folder;
    stripes(40, 40, {kRed, kBlue}).save(folder / "named.png");
    Files::setFolder(folder.path());
    Game game;
    Headless screen(640, 960);
    Director& director = Director::get();
    director.contextCreated();
    // Taken after the first context was announced, so that only the later loss counts.
    const int before = game.restored;

    Ref<CountingScene> scene = make<CountingScene>();
    Ref<Sprite> named = Sprite::create("named.png");
    named->setPosition(100, 100);
    scene->addChild(named);
    scene->addChild(block(kGreen, {200, 200, 20, 20}));
    Fonts::add("test", "/usr/share/fonts/opentype/mplus/Mplus1-Bold.otf");
    Ref<Label> label = Label::create("文字 abc", "test", 20);
    label->setPosition(160, 300);
    label->setOutline({255, 0, 0}, 2);
    scene->addChild(label);
    director.push(scene);
    for (int i = 0; i < 3; ++i)
        director.step();
    const Image picture = Headless::keep(Renderer::get().readFrame());
    // Two equal blank frames would prove nothing. The red half of the named picture alone gives 20
    // * 40 = 800 pixels.
    EXPECT_GT(count(picture, kRed), 500);

    screen.loseContext();
    director.contextCreated();
    director.step();
    EXPECT_TRUE(isSame(picture, Headless::keep(Renderer::get().readFrame())));
    // The scene stays where it was and doesn't enter a second time.
    EXPECT_EQ(scene->entered, 1);
    EXPECT_EQ(game.restored, before + 1);
    director.end();
    director.step();
    Textures::removeAll();
}

TEST(Sheets, GiveTheRoomOfOldPicturesToNewOnes)
{
    Headless screen(320, 480);
    screen.shoot(block(kRed, {0, 0, 10, 10}));
    const int before = Sheets::get().count();
    for (int round = 0; round < 40; ++round) {
        // Each round would fill a good part of a sheet.
        Ref<Node> scene = Node::create();
        for (int i = 0; i < 30; ++i) {
            // `round % 7` varies the widths, so a new picture rarely finds a gap of exactly its
            // own size.
            scene->addChild(Sprite::create(plain(100 + i * 3 + round % 7, 60 + i * 4, kGreen)));
        }
        EXPECT_GT(count(screen.shoot(scene), kGreen), 0);
        scene = nullptr;
        // The nodes hold the textures; both must be gone before the next round can have their
        // room.
        Object::destroyParked();
    }
    EXPECT_EQ(Sheets::get().count(), before);

    // One that is too large to share looks the same.
    EXPECT_EQ(count(screen.shoot(Sprite::create(plain(400, 400, kBlue))), kBlue), 100 * 100);
}

TEST(Textures, AreDecodedByTheTimeTheyAreDrawn)
{
    const TemporaryFolder folder;
    stripes(40, 40, {kRed}).save(folder / "whole.png");
    stripes(60, 40, {kBlue}).save(folder / "cut.png");
    // Signature and header chunk of a PNG take 33 bytes, so 50 keep the size but cut the pixel
    // data.
    std::filesystem::resize_file(folder / "cut.png", 50); // still tells its size
    Files::setFolder(folder.path());
    Textures::removeAll();

    Headless screen(320, 480);
    const Ref<Node> scene = Node::create();
    for (const char* name : {"whole.png", "cut.png"}) {
        const Ref<Sprite> sprite = Sprite::create(name);
        // Forty pixels are 20 points, known for the cut file too.
        EXPECT_EQ(sprite->contentSize().height, 20);
        sprite->setPosition(100, 100);
        scene->addChild(sprite);
    }
    // The cut picture lies on top at the same place and is wider. Had it drawn anything, it would
    // hide the red.
    EXPECT_EQ(count(screen.shoot(scene), kRed), 20 * 20);
    Textures::removeAll();
}

TEST(Textures, LoadInTheBackgroundInOrder)
{
    const Headless screen(320, 480);
    const TemporaryFolder folder;
    stripes(400, 400, {kRed}).save(folder / "large.png");
    stripes(4, 4, {kRed}).save(folder / "small.png");
    Files::setFolder(folder.path());
    Textures::removeAll();
    std::vector<std::string> heard;
    for (const char* name : {"large.png", "missing.png", "small.png"}) {
        // The large picture takes longest to decode, yet the ones after it have to wait their
        // turn.
        Textures::loadAsync(name, [&heard, name](Texture* texture) {
            heard.push_back(texture ? name + std::to_string(texture->width()) : "none");
        });
    }
    // No callback runs from within `loadAsync`, not even for the missing file.
    EXPECT_TRUE(heard.empty());
    // The limit turns a lost callback into a failed expectation instead of an endless loop.
    for (int i = 0; i < 10000 && heard.size() < 3; ++i) {
        Director::get().step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(heard, (std::vector<std::string>{"large.png400", "none", "small.png4"}));
    EXPECT_EQ(Textures::count(), 2);
    // Four bytes a pixel: (160000 + 16) * 4 = 640064. The missing file takes no room.
    EXPECT_EQ(Textures::bytes(), (400u * 400 + 4 * 4) * 4);

    Ref<Texture> kept = Textures::load("small.png");
    Object::destroyParked();
    // The large picture goes because only the small one is still held.
    Textures::removeUnused();
    EXPECT_EQ(Textures::count(), 1);
    Textures::remove("small.png");
    // Removing a name from the cache doesn't destroy a texture that somebody holds.
    EXPECT_EQ(kept->width(), 4);
    Textures::removeAll();
}

namespace {

/// Any name leads to a picture of 8K that is still to be decoded.
struct HugePictures : FileSource {
    std::optional<Bytes> read(const std::string&) override
    {
        Bytes png = stripes(4, 4, {kRed}).png();
        const uint8_t size[] = {0, 0, 7680 >> 8, 0, 0, 0, 4320 >> 8, 4320 & 255};
        // A PNG has its width and height at byte 16, high byte first. Only the stated size grows;
        // the pixel data remains that of a 4 x 4 picture.
        std::ranges::copy(size, png.begin() + 16);
        return png;
    }
};

} // namespace

TEST(Textures, TakeOnlySoMuchMemoryHoweverManyAreNamed)
{
    Files::setSource(std::make_shared<HugePictures>());
    Textures::removeAll();
    Director::get().setDraws(false); // which would decode them
    std::vector<Ref<Texture>> shown;
    for (int i = 0; i < 10; ++i)
        shown.push_back(Textures::load(std::to_string(i)));
    // One picture takes 7680 * 4320 * 4 bytes, about 133 million. Four make 531 million, and the
    // fifth is refused though its file can be read.
    EXPECT_EQ(Textures::count(), 4);
    EXPECT_TRUE(shown[3]);
    EXPECT_FALSE(shown[4]);
    // Even 64 million more are too much, and `add` keeps to the same limit as `load`.
    EXPECT_FALSE(Textures::add("small", stripes(4000, 4000, {kRed})));

    shown.clear();
    Object::destroyParked();
    EXPECT_TRUE(Textures::load("next")) << "those that nobody holds make way";
    // The four old ones all went, not just as many as the new one needed.
    EXPECT_EQ(Textures::count(), 1);
    Director::get().setDraws(true);
    Textures::removeAll();
    Files::setSource(nullptr);
}
