#include "tutorial/TutorialMovieScene.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/net/HttpDataLogger.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/layer/put.h"
#include "title/start/StartScene.h"

using namespace engine;

static const RegisteredScreen<TutorialMovieScene> registered("TutorialMovieScene");

namespace {

constexpr int64_t kBegins = 10, kHasEnded = 20;
constexpr float kVolume = 0.8f;

} // namespace

void TutorialMovieScene::initScene()
{
    HttpDataLogger::tutorial(kBegins);
    SoundManager::getAudio()->stopBGM();
    SoundManager::getAudio()->playJIN("promotion_bgm.ogg", kVolume);
    film_ = put(this, GXSSPlayerKemo::create("tutorial_pv_0002_with_bgm_root.ssd", 1), View::kCentre);
    startUpdate();
}

void TutorialMovieScene::update(float)
{
    if (film_->isRun()) return;
    GXSSPlayerKemo::resetTextureCache();
    SoundManager::getAudio()->stopJIN();
    SoundManager::getAudio()->playBGM(SOUND_BGM::kScenarioTension);
    StartScene::registNotification();
    HttpDataLogger::tutorial(kHasEnded);
    ScreenRegister::open("TutorialScene");
}
