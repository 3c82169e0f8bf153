#pragma once

#include "game/core/handover/DebugData.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

/// Leads a new player from one lesson to the next. It shows nothing itself: each time it opens it looks for
/// the first step that is still to be done, and opens the screen that teaches it, which comes back here.
class TutorialScene : public gorvanBase::GXScene<TutorialScene>,
                      public HttpJsonloaderDelegate<TutorialScene> {
public:
    /// The next time the menu of the developers opens in place of a lesson.
    static void setDebugModeEnable(bool enable) { gGetDebugData().endsLesson = enable; }

    void initScene() override;

private:
    void checkScene();
    void setHttpFinishTuteeConnector();
    void didFinish();
    void httpRefusedCallback(const Refusal& refusal) override;
};
