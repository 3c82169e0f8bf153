#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "engine/scene/scene.h"

#include <string>

namespace gorvanBase {

/// What every screen is: a colour layer with a life. Screens derive from `GXScene`.
///
/// A screen lives from the end of its `initScene` until it's left, and again when the screen above it is
/// popped. Only then does it hear of the app going to the background and coming back.
class GXSceneBaseLayer : public engine::ColorLayer {
public:
    virtual void callBackForApplicationDidEnterBackground() {}
    virtual void callBackForApplicationWillEnterForeground() {}

    /// Builds the screen. Runs once, while the old screen is still on stage.
    virtual void initScene() {}
    /// Releases what must not outlive the screen's time on stage. Runs each time when the screen is left:
    /// twice for one that was uncovered in between.
    virtual void termScene() {}

    bool isSceneLive() const { return live_; }
    /// Whether the player may see it again. Another screen that covers it changes nothing; one that has taken
    /// its place does.
    bool isOnStack() const;
    /// Ends its time on stage; the change of screens does it. Once is enough: a screen that was left already
    /// isn't told again.
    void leave();

    /// Asks the player a question, and calls back on yes. An empty title: none.
    void confirm(const std::string& text, const std::string& title, const engine::Callback& yes);
    template <class Screen>
    void confirm(const std::string& text, const std::string& title, void (Screen::*yes)())
    {
        confirm(text, title, engine::bind(static_cast<Screen*>(this), yes));
    }

protected:
    bool init() override;

    /// Called when this screen is uncovered by a pop.
    void setReturnHook(void (*hook)()) { returnHook_ = hook; }

private:
    friend class GXSceneBaseScene;
    void uncovered();

    /// This screen is from now on the one that its class's `thisInstance` names.
    virtual void becomeCurrent() = 0;

    bool live_ = false;
    bool userInteraction_ = false;
    void (*returnHook_)() = nullptr;
};

/// The root that holds one screen, its only child.
class GXSceneBaseScene : public engine::Scene {
public:
    static engine::Ref<GXSceneBaseScene> create() { return engine::make<GXSceneBaseScene>(); }
    /// A null screen gives an empty root.
    static engine::Ref<GXSceneBaseScene> create(const engine::Ref<GXSceneBaseLayer>& screen);
    /// Builds a screen inside a root of its own.
    template <class Screen>
    static engine::Ref<GXSceneBaseScene> of()
    {
        return create(engine::make<Screen>());
    }

    /// The screen, or null.
    GXSceneBaseLayer* currentLayer() const { return currentLayer_; }

    /// The screen on top of the stack: the one that the player sees, or will see after this frame.
    static GXSceneBaseLayer* topLayer();
    /// The screen that the player sees until the end of this frame.
    static GXSceneBaseLayer* runningLayer();

    /// Takes the top screen away and brings the one below back to life. Below the last one lies the home
    /// screen.
    static void pop();

private:
    GXSceneBaseLayer* currentLayer_ = nullptr; // child
};

} // namespace gorvanBase
