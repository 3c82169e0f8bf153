#include "framework/animation/GXSSPlayerKemo.h"

#include "engine/action/actions.h"
#include "framework/animation/GXSSPlayTimeAction.h"
#include "framework/animation/SSPlayLayer.h"
#include "framework/core/io/File.h"
#include "tests/engine/picture.h"
#include "tests/framework/animation/Stage.h"
#include "tests/support/TemporaryFolder.h"

namespace {

class KemoTest : public AnimationTest {
protected:
    engine::Ref<GXSSPlayerKemo> play(const std::string& path, int loop = 1)
    {
        auto player = GXSSPlayerKemo::create(path, loop);
        player->setCallbackForEndOfAnimation([this] { ++ends_; });
        scene_->addChild(player);
        return player;
    }
    int ends_ = 0;
};

TEST_F(KemoTest, WhoWaitsForAMissingAnimationIsCalledOnTheNextFrame)
{
    auto player = play("missing.ssd");
    EXPECT_EQ(player->getTotalTime(), 0);
    EXPECT_FALSE(player->isRun());
    EXPECT_EQ(ends_, 0);
    steps(1);
    EXPECT_EQ(ends_, 1);
    steps(10);
    EXPECT_EQ(ends_, 1);
}

TEST_F(KemoTest, APlayerWithoutFileStaysSilent)
{
    auto player = GXSSPlayerKemo::create();
    player->setCallbackForEndOfAnimation([this] { ++ends_; });
    scene_->addChild(player);
    steps(10);
    EXPECT_EQ(ends_, 0);
}

struct Delay {
    const char* name;
    std::function<void(GXSSPlayerKemo&)> set;
    int updates; // until it has been waited for
    bool visible;
};

TEST_F(KemoTest, DelaysHoldTheFirstFrame)
{
    addFile("count.ssd", counter(100, 30));
    const Delay kDelays[] = {
        {"seconds", [](auto& p) { p.setDelayPlay(0.5f); }, 30, false},
        {"kept visible", [](auto& p) { p.setDelayPlay(0.5f, true); }, 30, true},
        {"frames", [](auto& p) { p.setDelayPlayByFrame(5); }, 10, false},
        {"set twice", [](auto& p) { p.setDelayPlay(5), p.setDelayPlay(0.25f); }, 15, false},
        {"shortened", [](auto& p) { p.setDelayPlay(5), p.decDelayTime(9); }, 1, false},
    };
    for (auto& delay : kDelays) {
        auto player = play("count.ssd");
        delay.set(*player);
        for (int i = 0; i < delay.updates; ++i) {
            EXPECT_EQ(player->isVisible(), delay.visible) << delay.name << i;
            EXPECT_EQ(player->getFrameNo(), 0) << delay.name << i;
            steps(1);
        }
        EXPECT_TRUE(player->isVisible()) << delay.name;
        EXPECT_EQ(player->getFrameNo(), 0) << delay.name;
        steps(2);
        EXPECT_EQ(player->getFrameNo(), 1) << delay.name;
    }
}

TEST_F(KemoTest, ShowsOtherPicturesInPlaceOfItsOwn)
{
    addFile("coin.ssd", counter(1, 60));
    GXSSTextureChangeDataKemo change;
    change.mAdd("a.png", "b.png");
    change.mAdd("b.png", "c.png"); // acts on what the first pair left
    auto player = GXSSPlayerKemo::create("coin.ssd", 0, &change);
    EXPECT_EQ(engine::as<engine::Sprite>(player->children()[0])->texture(), engine::Textures::find("c.png"));
}

TEST_F(KemoTest, FollowsNodesFromTheStart)
{
    addFile("aura.ssd", counter(10, 60));
    auto player = play("aura.ssd", 0);
    auto unit = engine::Node::create(), body = engine::Node::create();
    unit->setPosition(30, 40);
    unit->setScale(2);
    body->setScale(0.25f);
    player->mSetPosTraceNode(unit);
    player->mSetScaleTraceLayerNode(unit);
    player->mSetScaleTraceSpriteNode(body);
    EXPECT_EQ(player->position(), engine::Point(30, 40));
    EXPECT_EQ(player->scale(), 0.5f);
    unit->setPosition(50, 60);
    steps(1);
    EXPECT_EQ(player->position(), engine::Point(50, 60));
    unit = nullptr;
    steps(2); // a unit may die first
    EXPECT_EQ(player->position(), engine::Point(50, 60));
}

TEST_F(KemoTest, RemovesItself)
{
    addFile("hit.ssd", counter(3, 60));
    auto player = play("hit.ssd");
    player->setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    steps(2);
    EXPECT_TRUE(player->parent());
    steps(1);
    EXPECT_FALSE(player->parent());
}

TEST_F(KemoTest, ASequenceWaitsForTheAnimation)
{
    addFile("wait.ssd", counter(60, 30));
    auto player = play("wait.ssd");
    steps(3);
    auto action = GXSSPlayTimeAction::create(*player);
    EXPECT_EQ(action->duration(), 2);
    const int held = player->getFrameNo();
    steps(10);
    EXPECT_EQ(player->getFrameNo(), held);
    player->run(action);
    steps(3);
    EXPECT_EQ(player->getFrameNo(), 1);
}

TEST_F(KemoTest, PicturesCanBeLoadedAhead)
{
    auto file = counter(3, 60, {{1, "changeStageBg,b.png,0,0,4,4,1"}});
    addFile("skill.ssd", file);
    GXSSPlayerKemo::addTextureCacheListFromSSD("skill.ssd");
    GXSSPlayerKemo::addTextureCacheFromList({"a.png", "c.png"});
    EXPECT_TRUE(GXSSPlayerKemo::isExistTextureList("a.png"));
    EXPECT_TRUE(GXSSPlayerKemo::isTextureCacheLoaded()) << "nothing was asked for yet";
    GXSSPlayerKemo::createTextureCache(false);
    EXPECT_TRUE(GXSSPlayerKemo::isTextureCacheLoaded());
    EXPECT_EQ(GXSSPlayerKemo::getTextureCashLoadProgress(), 100);
    GXSSPlayerKemo::deleteTextureCacheFromList({"c.png", "b.png"}); // the second isn't listed
    EXPECT_FALSE(engine::Textures::find("c.png"));
    EXPECT_TRUE(engine::Textures::find("b.png"));
    GXSSPlayerKemo::resetTextureCache();
    EXPECT_FALSE(GXSSPlayerKemo::isExistTextureList("a.png"));
    EXPECT_FALSE(engine::Textures::find("b.png"));
}

TEST_F(KemoTest, ThePicturesThatAnAnimationWillShowCanBeLoadedAhead)
{
    TemporaryFolder folder;
    stripes(4, 4, {kRed}).save(folder / "red.png");
    const std::string png = gorvanBase::IO::File::read(folder / "red.png").value();
    for (const char* name : {"own.png", "hero.png", "stage.png"})
        files_[name] = engine::Bytes(png.begin(), png.end());
    auto file = counter(3, 60, {{1, "changeStageBg,stage.png,0,0,4,4,1"}, {2, "changeStageBg"}});
    file.images = {"own.png"};
    addFile("skill.ssd", file);
    GXSSTextureChangeDataKemo change;
    change.mAdd("own.png", "hero.png");
    GXSSPlayerKemo::createTextureCache("skill.ssd", &change);
    EXPECT_TRUE(engine::Textures::find("hero.png"));
    EXPECT_TRUE(engine::Textures::find("stage.png"));
    EXPECT_FALSE(engine::Textures::find("own.png"));
    GXSSPlayerKemo::resetTextureCache();
}

TEST_F(KemoTest, AModalAnimationGivesTheTouchBackAlsoWhenItIsMissing)
{
    addFile("cutin.ssd", counter(30, 60));
    struct Case {
        const char* path;
        int updates;
    };
    for (auto [path, updates] : {Case{"cutin.ssd", 30}, Case{"missing.ssd", 1}}) {
        auto screen = engine::Layer::create(), button = engine::Layer::create(),
             quiet = engine::Layer::create();
        button->setTouchable(true);
        screen->addChild(button);
        screen->addChild(quiet);
        scene_->addChild(screen);

        int finished = 0;
        auto layer = SSPlayLayer::create(path, 1);
        layer->setTarget([&] { ++finished; });
        layer->show(screen, 5, 77);
        EXPECT_FALSE(button->isTouchable());
        steps(updates - 1);
        EXPECT_EQ(finished, 0) << path;
        steps(1);
        EXPECT_EQ(finished, 1) << path;
        EXPECT_TRUE(button->isTouchable());
        EXPECT_FALSE(quiet->isTouchable());
        EXPECT_FALSE(screen->child(77));
    }
}

} // namespace
