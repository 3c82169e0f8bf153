#include "engine/director/director.h"
#include "engine/input/touch.h"
#include "engine/text/label.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/storage/GXStorage.h"
#include "game/core/config/ResourceController.h"
#include "game/core/loading/HttpDownLoadingLayer.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/UserConfig.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr int kDoneTag = 9, kTotalTag = 10, kSlideTag = 302;

std::string text(HttpDownLoadingLayer& layer, int tag)
{
    return layer.child<Label>(tag)->text();
}

void show(const Ref<Scene>& scene)
{
    Director& director = Director::get();
    director.setDraws(false);
    director.running() ? director.replaceAll(scene) : director.push(scene);
    director.step();
}

} // namespace

TEST(DownloadOverlay, CountsContainers)
{
    const Ref<HttpDownLoadingLayer> layer = HttpDownLoadingLayer::create();
    layer->setQuantity(3, 10);
    EXPECT_EQ(text(*layer, kDoneTag) + text(*layer, kTotalTag), "3 / 10");
    layer->setQuantity(5);
    EXPECT_EQ(text(*layer, kDoneTag) + text(*layer, kTotalTag), "5 / 10")
        << "without a total the old one stays";
}

TEST(DownloadOverlay, HasACreatureThatAnswersTaps)
{
    constexpr int kIdle = 100, kTapped = 200;
    const Ref<Scene> scene = Scene::create();
    const Ref<HttpDownLoadingLayer> layer = HttpDownLoadingLayer::create();
    scene->addChild(layer);
    show(scene);
    const auto tap = [&](Point at) {
        const Ref<Touch> touch = make<Touch>(0, at);
        layer->touchEnded(touch);
        return layer->child(kTapped) != nullptr;
    };
    EXPECT_TRUE(layer->child(kIdle));
    EXPECT_FALSE(tap({160, 270}));
    EXPECT_TRUE(tap({180, 225}));
    EXPECT_FALSE(layer->child(kIdle));
    Director::get().step(); // it is short here, for want of its file
    Director::get().step();
    EXPECT_TRUE(layer->child(kIdle));
}

TEST(DownloadOverlay, ACreatureCanLeadToAnother)
{
    constexpr int kIdle = 100, kTapped = 200;
    const TemporaryFolder folder;
    gorvanBase::IO::Directory::initialize(folder / "files");
    gorvanBase::GXStorage::forgetAll();
    const std::string themes = gorvanBase::IO::Directory::getCachePath() + "/resource_controller.json";
    gorvanBase::IO::File::write(themes, R"({"resource": {"default": {"file_name": {"loading_files": [
        ["cat.ssd", "cat_tap.ssd", "", 2, "dog.ssd", "dog_tap.ssd", ""]]}}}})");
    ResourceController::getInstance()->setResourceInfo();
    GameData::getInstance().isBeforeStartChecked = true;
    const Ref<Scene> scene = Scene::create();
    const Ref<HttpDownLoadingLayer> layer = HttpDownLoadingLayer::create();
    gorvanBase::IO::Directory::remove(themes); // the other tests have the usual one
    ResourceController::getInstance()->setResourceInfo();
    GameData::getInstance().isBeforeStartChecked = false;
    scene->addChild(layer);
    show(scene);
    const auto tapOn = [&](int creature) {
        EXPECT_TRUE(layer->child(kIdle + creature));
        const Ref<Touch> touch = make<Touch>(0, Point{180, 225});
        layer->touchEnded(touch);
        EXPECT_TRUE(layer->child(kTapped + creature));
        Director::get().step();
        Director::get().step();
    };
    tapOn(0);
    tapOn(1);
    EXPECT_TRUE(layer->child(kIdle + 1)) << "that one leads nowhere";
}

TEST(DownloadOverlay, ShowsOneHintAfterAnother)
{
    struct Case {
        int stored, next;
    };
    for (const Case& one : {Case{4, 5}, Case{21, 0}, Case{25, 1}, Case{-3, 1}}) {
        UserConfig::setSlideNumber(one.stored);
        const Ref<Scene> scene = Scene::create();
        const Ref<HttpDownLoadingLayer> layer = HttpDownLoadingLayer::create();
        scene->addChild(layer);
        layer->showSlide();
        show(scene);
        for (int frame = 0; frame < 13 * 60; ++frame)
            Director::get().step();
        EXPECT_EQ(UserConfig::getSlideNumber(), one.next) << one.stored;
        EXPECT_TRUE(layer->child(kSlideTag));
    }
}
