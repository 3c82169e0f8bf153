#include "game/core/screen/GXSceneBaseScene.h"

#include "engine/director/director.h"
#include "framework/platform/GXTouchDispatcher.h"

namespace gorvanBase {

using namespace engine;

namespace {

/// The shell's own number for "the whole screen".
constexpr int kWholeScreen = 999;

GXSceneBaseLayer* layerOf(Scene* scene)
{
    auto* root = as<GXSceneBaseScene>(scene);
    return root ? root->currentLayer() : nullptr;
}

} // namespace

bool GXSceneBaseLayer::init()
{
    if (!ColorLayer::init()) return false;
    becomeCurrent();
    setUserInteractionEnabled(userInteraction_, kWholeScreen);
    initScene();
    live_ = true;
    return true;
}

void GXSceneBaseLayer::leave()
{
    if (!live_) return;
    live_ = false;
    termScene();
}

void GXSceneBaseLayer::uncovered()
{
    becomeCurrent();
    setUserInteractionEnabled(userInteraction_, kWholeScreen);
    live_ = true;
    if (returnHook_) returnHook_();
}

Ref<GXSceneBaseScene> GXSceneBaseScene::create(const Ref<GXSceneBaseLayer>& screen)
{
    Ref<GXSceneBaseScene> root = create();
    if (screen) root->addChild(screen);
    root->currentLayer_ = screen;
    return root;
}

GXSceneBaseLayer* GXSceneBaseScene::topLayer()
{
    return layerOf(Director::get().next());
}

GXSceneBaseLayer* GXSceneBaseScene::runningLayer()
{
    return layerOf(Director::get().running());
}

void GXSceneBaseScene::pop()
{
    Scene* before = Director::get().next();
    Director::get().pop();
    if (Director::get().next() == before) return; // the last screen stays
    if (GXSceneBaseLayer* layer = topLayer()) layer->uncovered();
}

} // namespace gorvanBase
