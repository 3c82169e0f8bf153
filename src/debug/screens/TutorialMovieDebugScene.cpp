#include "game/core/screen/ScreenRegister.h"
#include "tutorial/TutorialMovieScene.h"

namespace {

/// The film before the first lesson, with a button that leaves out the whole tutorial.
class TutorialMovieDebugScene : public TutorialMovieScene {
    void initScene() override
    {
        TutorialMovieScene::initScene();
        showSkipTutorialMenu();
    }
};

const RegisteredScreen<TutorialMovieDebugScene> registered("TutorialMovieDebugScene");

} // namespace
