#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"

/// A colour over the whole screen that comes and goes.
///
///     Ref<FadeLayer> white = FadeLayer::create();
///     addChild(white, 100);
///     white->endStart(bind(this, &StoryScene::changePicture));   // white out, change, and back
class FadeLayer : public engine::ColorLayer {
public:
    static engine::Ref<FadeLayer> create(engine::Colour colour = engine::kWhite, int opacity = 255);

    void setFadeTime(float seconds) { seconds_ = seconds; }

    /// The colour goes: the screen begins.
    void start(const engine::Callback& done = {});
    /// The colour comes: the screen ends.
    void end(const engine::Callback& done = {});
    /// It goes, calls, and comes back.
    void startEnd(const engine::Callback& between);
    /// It comes, calls, and goes again.
    void endStart(const engine::Callback& between);

    /// Whether it stands still. Then it also hides itself.
    bool isStop();

private:
    void fade(const std::vector<engine::Ref<engine::Action>>& steps);

    float seconds_ = 0.5f;
};
