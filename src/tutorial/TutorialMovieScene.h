#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

class GXSSPlayerKemo;

/// The film that new players see before their first lesson.
class TutorialMovieScene : public gorvanBase::GXScene<TutorialMovieScene>,
                           public HttpJsonloaderDelegate<TutorialMovieScene> {
public:
    void initScene() override;
    void update(float seconds) override;

    /// A button that leaves out all lessons. `TutorialMovieDebugScene` has it.
    void showSkipTutorialMenu();

private:
    void skipButtonCallback();
    void skipTutorial();
    void httpRefusedCallback(const Refusal& refusal) override;
    bool httpErrorCallback(const FailedRequest& failed) override;

    GXSSPlayerKemo* film_ = nullptr; // child
};
