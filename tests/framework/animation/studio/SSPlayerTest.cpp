#include "framework/animation/studio/SSPlayer.h"

#include "framework/animation/studio/SSDataHandleCache.h"
#include "framework/animation/studio/SSPlayerLoadWorker.h"
#include "tests/engine/picture.h"
#include "tests/framework/animation/Stage.h"
#include "tests/framework/animation/studio/FileWriter.h"
#include "tests/support/Headless.h"

#include <unistd.h>

using namespace gorvanThirdParty::SpriteStudio;
using Word = FileWriter::Word;
using Long = FileWriter::Long;

namespace {

/// Three frames. An arm swings around the root and holds a hand, whose right corners are red and the lower
/// ones of which are pulled down. The second frame says "wave", the third is hidden.
engine::Bytes wavingArm(int framesPerSecond)
{
    constexpr Long kHierarchy = 8;
    constexpr Long kOriginX = 0x10, kRotation = 0x40, kLowerLeft = 0x1000, kLowerRight = 0x2000;
    constexpr Long kUpperRightColour = 0x10000, kLowerRightColour = 0x40000, kRed = 0xffff0000;

    FileWriter file(36);
    Long frames[3];
    for (const float angle : {0.0f, 90.0f}) {
        const Long parts = file.put(kOriginX | kRotation, Word(1), Word(0), Word(0), Word(80), Word(20),
                                    Word(0), Word(0), Word(0), angle);
        file.put(kLowerLeft | kLowerRight | kUpperRightColour | kLowerRightColour, Word(2), Word(0), Word(0),
                 Word(40), Word(40), Word(100), Word(0), Word(0), Word(20), Word(0), Word(20), Word(0), kRed,
                 kRed);
        frames[angle == 0 ? 0 : 1] = parts;
    }
    frames[2] = file.put(Long(4), Word(1), Word(0), Word(0), Word(80), Word(20), Word(0), Word(0));
    const Long wave = file.put(Word(1 | 2 | 4 | 8), Word(2), int32_t(-7), int32_t(1), int32_t(2), int32_t(3),
                               int32_t(4), int32_t(-5), int32_t(6), Word(5), 'w', 'a', 'v', 'e', '!', '\0');
    const Long frameTable = file.put(frames[0], Long(0), Word(2), Word(0), frames[1], wave, Word(2), Word(1),
                                     frames[2], Long(0), Word(1), Word(0));
    const Long names[] = {file.text("root"), file.text("arm"), file.text("hand")};
    const Long partTable = file.put(names[0], Word(0), Word(-1), Word(-1), Word(1), Word(0), Word(0));
    file.put(names[1], Word(0), Word(0), Word(0), Word(0), Word(0), Word(0));
    file.put(names[2], Word(0), Word(1), Word(0), Word(0), Word(0), Word(0));
    const Long image = file.text("skin.png");
    const Long images = file.put(image, Long(0));
    return file.finish(12, kHierarchy, partTable, frameTable, images, Word(3), Word(3),
                       Word(framesPerSecond));
}

class StudioPlayer : public AnimationTest, public SSPlayerDelegate {
protected:
    StudioPlayer()
    {
        engine::Textures::add("skin.png", stripes(80, 40, {{0, 200, 0}}));
        files_["arm"] = wavingArm(60);
    }
    ~StudioPlayer() override { scene_->removeAllChildren(); }

    void onUserData(SSPlayer& player, SSUserDataEventArgs& arguments) override
    {
        events += arguments.partName + " " + arguments.userData.text.value() + " ";
        EXPECT_EQ(arguments.userData.integer, -7);
        EXPECT_EQ(arguments.userData.rect, engine::Rect(1, 2, 3, 4));
        EXPECT_EQ(arguments.userData.point, engine::Point(-5, 6));
        if (jumpsTo < 0) return;
        player.setFrameNo(jumpsTo);
        arguments.hasMovedPlayer = true;
    }
    void onPlayEnd(SSPlayer&) override { events += "end "; }

    engine::Ref<SSPlayer> play(int loop)
    {
        auto player = SSPlayer::create("arm", "", loop);
        player->addDelegate(this);
        scene_->addChild(player);
        return player;
    }

    std::string events;
    int jumpsTo = -1;
};

} // namespace

TEST_F(StudioPlayer, TellsEachFrameAndTheEnd)
{
    const auto player = play(2);
    std::string seen;
    for (int i = 0; i < 8; ++i) {
        steps(1);
        seen += std::to_string(player->getFrameNo());
    }
    EXPECT_EQ(seen, "12012222");
    EXPECT_EQ(events, "hand wave! hand wave! end ");

    events.clear();
    player->clearLoopCount();
    player->setStep(-3);
    steps(1);
    EXPECT_EQ(events, "hand wave! ") << "frames that are passed over count, too";
    EXPECT_EQ(player->getFrameNo(), 2);

    jumpsTo = 0;
    player->setStep(1);
    player->head();
    steps(1);
    EXPECT_EQ(player->getFrameNo(), 0);
}

TEST_F(StudioPlayer, PartsFollowTheirParents)
{
    const auto player = play(0);
    EXPECT_EQ(player->getPartState("hand")->position(), engine::Point(50, 0));
    player->next();
    EXPECT_NEAR(player->getPartState("hand")->position().x, 0, 0.001f);
    EXPECT_NEAR(player->getPartState("hand")->position().y, 50, 0.001f);
    player->setFlipY(true);
    EXPECT_NEAR(player->getPartState("hand")->position().y, -50, 0.001f);
    EXPECT_FALSE(player->getPartState("foot"));
}

TEST_F(StudioPlayer, ShowsItsPartsInTheirColoursAndShapes)
{
    Headless screen(320, 480); // a pixel a point
    const auto player = play(0);
    player->pause();
    player->setPosition(100, 100);
    const auto shoot = [&] { return screen.shoot(engine::Ref<engine::Node>(player)); };

    engine::Image picture = shoot();
    const Pixel kSkin{0, 200, 0};
    EXPECT_EQ(pixel(picture, 105, 100), kSkin) << "the arm begins at the root";
    EXPECT_EQ(pixel(picture, 95, 100), kNothing);
    EXPECT_EQ(pixel(picture, 141, 105), Pixel(19, 185, 0)) << "the hand's left is skin";
    EXPECT_GT(pixel(picture, 158, 105).r, 230) << "its right is red";
    EXPECT_NE(pixel(picture, 150, 83), kNothing) << "its lower edge is pulled down";

    player->setOpacity(128);
    EXPECT_EQ(pixel(shoot(), 105, 100), Pixel(0, 100, 0));
    player->next();
    EXPECT_EQ(pixel(shoot(), 100, 130), Pixel(0, 100, 0)) << "the arm is up";
    player->next();
    EXPECT_EQ(count(shoot(), kNothing), 320 * 480);
}

TEST_F(StudioPlayer, PartsBlendWithTheirColoursAndWhatLiesBelow)
{
    struct Case {
        const char* name;
        SSBlendType below;
        std::optional<SSBlendType> colours; // half of blue
        Pixel expected;
    };
    const Case kCases[] = {
        {"mix", SSBlendType::Mix, std::nullopt, {200, 100, 0}},
        {"multiply", SSBlendType::Multiply, std::nullopt, {78, 39, 0}},
        {"add", SSBlendType::Add, std::nullopt, {255, 200, 100}},
        {"subtract", SSBlendType::Subtract, std::nullopt, {22, 61, 100}},
        {"mixed colours", SSBlendType::Mix, SSBlendType::Mix, {100, 50, 128}},
        {"multiplied colours", SSBlendType::Mix, SSBlendType::Multiply, {100, 50, 0}},
        {"added colours", SSBlendType::Mix, SSBlendType::Add, {200, 100, 128}},
        {"subtracted colours", SSBlendType::Add, SSBlendType::Subtract, {255, 200, 100}},
    };
    Headless screen(320, 480);
    const engine::Ref<engine::Node> paper = engine::Node::create();
    paper->addChild(block({100, 100, 100}, {0, 0, 100, 100}));
    const auto sprite = SSSprite::create();
    sprite->setFrame(
        engine::Frame(engine::Texture::create(stripes(80, 40, {{200, 100, 0}, {200, 100, 0, 0}}))));
    sprite->place({}, {0, 0, 40, 20}, {});
    paper->addChild(sprite);
    for (const Case& c : kCases) {
        std::optional<SSColourBlend> colours;
        if (c.colours) {
            colours.emplace().type = *c.colours;
            colours->colours.fill({{0, 0, 255}, 128});
        }
        sprite->setLook(c.below, colours);
        const engine::Image picture = screen.shoot(paper);
        EXPECT_EQ(pixel(picture, 10, 10), c.expected) << c.name;
        EXPECT_EQ(pixel(picture, 30, 10), Pixel(100, 100, 100)) << c.name << ": clear stays clear";
    }
}

TEST_F(StudioPlayer, CutAndBentFilesAreRefused)
{
    const engine::Bytes whole = wavingArm(60);
    ASSERT_TRUE(readSSData(whole));
    for (size_t length = 0; length < whole.size(); ++length)
        EXPECT_FALSE(readSSData(std::span(whole).first(length))) << length;
    EXPECT_FALSE(readSSData(wavingArm(0)));
    files_["cut"] = engine::Bytes(whole.begin(), whole.end() - 1);
    EXPECT_FALSE(SSPlayer::create("cut")->data());
    EXPECT_FALSE(SSPlayer::create("missing")->data());
}

TEST_F(StudioPlayer, FilesAreReadOnceWhileACacheKeepsThem)
{
    auto& caches = SSDataHandleCacheManager::instance();
    const auto load = [&] {
        const int before = reads_;
        caches.createDataHandle("arm");
        return reads_ - before;
    };
    EXPECT_EQ(load() + load(), 2);
    caches.enableAutoCache();
    EXPECT_EQ(load() + load(), 1);
    caches.disableAutoCache();
    caches.clearAutoCache();
    EXPECT_EQ(load(), 1);
    caches.getPreloadCache().add("arm");
    EXPECT_EQ(load(), 0);
    caches.clearPreloadCache();
}

TEST_F(StudioPlayer, ManyAnimationsAndTheirPicturesLoadFrameByFrame)
{
    using gorvanApp::util::CXScheduler;
    const std::vector<SSPlayerLoadRequest> requests = {
        {"arm"}, {"missing"}, {"arm", "other", {{"skin.png", "b.png"}}}};
    engine::Textures::add("other/b.png", stripes(4, 4, {kRed}));
    std::string loaded;
    const auto addName = [&](const std::string& name, engine::Texture* texture) {
        loaded += name + (texture ? " " : "? ");
    };
    CXScheduler::start(std::make_unique<SSPlayerTextureAsyncLoadWorker>(requests, addName));
    for (int i = 0; i < 5000 && loaded.size() < 20; ++i) {
        usleep(1000); // another thread loads them
        steps(1);
    }
    EXPECT_EQ(loaded, "skin.png other/b.png ");

    loaded.clear();
    CXScheduler::start(
        std::make_unique<SSPlayerLoadWorker>(requests, [&](const SSPlayerLoadWorker::Result& result) {
            loaded += std::to_string(result.index) + (result.player->data() ? " " : "? ");
        }));
    steps(1);
    EXPECT_EQ(loaded, "0 ");
    steps(5);
    EXPECT_EQ(loaded, "0 1? 2 ");
}
