/*
 * Runs the life of a screen: `init` builds it and makes it live, `leave` ends that, and
 * `uncovered` brings it back after a pop. The live flag ties these together, so that `termScene`
 * runs once for each time on stage. The root keeps its screen as a child and also as a plain
 * pointer, through which the static methods find the screen of the top or the running scene.
 */
#include "game/core/screen/GXSceneBaseScene.h"

#include "engine/director/director.h"
#include "framework/core/java/ShellCall.h"
#include "game/core/screen/Notice.h"
#include "game/core/screen/ScreenRegister.h"

namespace gorvanBase {

using namespace engine;

namespace {

/// The shell's own number for "the whole screen".
constexpr int kWholeScreen = 999;

void setUserInteractionEnabled(bool enabled)
{
    callShell("GXTouchDispatcherNotify", "setUserInteractionEnabled", "(ZI)V", enabled, kWholeScreen);
}

GXSceneBaseLayer* layerOf(Scene* scene)
{
    auto* root = as<GXSceneBaseScene>(scene);
    return root ? root->currentLayer() : nullptr;
}

} // namespace

bool GXSceneBaseLayer::init()
{
    if (!ColorLayer::init()) return false;
    // This comes before `initScene`, so that code called while building already finds the screen
    // by `thisInstance`. The live flag follows last: a `leave` during the building doesn't run
    // `termScene`.
    becomeCurrent();
    setUserInteractionEnabled(userInteraction_);
    initScene();
    live_ = true;
    return true;
}

bool GXSceneBaseLayer::isOnStack() const
{
    return Director::get().isOnStack(as<Scene>(parent()));
}

void GXSceneBaseLayer::leave()
{
    if (!live_) return;
    // Cleared first, so a `leave` from inside `termScene` returns at once.
    live_ = false;
    termScene();
}

void GXSceneBaseLayer::confirm(const std::string& text, const std::string& title, const Callback& yes)
{
    const auto answered = [yes](int result) {
        if (result == Notice::kYes) yes();
    };
    Notice{.message = text, .title = title, .isQuestion = true, .answered = answered}.show(this);
}

void GXSceneBaseLayer::uncovered()
{
    becomeCurrent();
    setUserInteractionEnabled(userInteraction_);
    live_ = true;
    if (returnHook_) returnHook_();
}

Ref<GXSceneBaseScene> GXSceneBaseScene::create(const Ref<GXSceneBaseLayer>& screen)
{
    Ref<GXSceneBaseScene> root = create();
    if (screen) root->addChild(screen);
    // The plain pointer stays valid because the child list holds the screen.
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
    Director& director = Director::get();
    const Scene* left = director.next();
    director.pop();
    // The same scene on top after the pop means that none lay below, and the home screen is opened
    // instead. If that isn't registered, the old screen comes back to life.
    const bool wasLast = director.next() == left;
    if (wasLast && ScreenRegister::open("MyPageScene")) return;
    if (GXSceneBaseLayer* layer = topLayer()) layer->uncovered();
}

} // namespace gorvanBase
