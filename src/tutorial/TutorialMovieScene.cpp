#include "tutorial/TutorialMovieScene.h"

#include "engine/director/director.h"
#include "engine/director/view.h"
#include "engine/text/label.h"
#include "engine/ui/menu.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/net/HttpDataLogger.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/ResourceDownloadScene.h"
#include "game/ui/layer/put.h"
#include "title/start/StartScene.h"

using namespace engine;

static const RegisteredScreen<TutorialMovieScene> registered("TutorialMovieScene");

namespace {

constexpr int64_t kBegins = 10, kHasEnded = 20;
constexpr float kVolume = 0.8f;
constexpr int kSkipTag = 2;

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

// For developers --------------------------------------------------------------------------------------------

void TutorialMovieScene::showSkipTutorialMenu()
{
    if (child(kSkipTag)) return;
    const Ref<MenuItem> skip = MenuItem::create(Label::create("[Skip Tutorial]", "arial", 17));
    skip->setPosition(View::kDesign.width - 60, View::kDesign.height - 15);
    skip->onTap(bind(this, &TutorialMovieScene::skipButtonCallback));
    const Ref<Menu> menu = Menu::create();
    menu->setPosition(0, 0);
    menu->addChild(skip);
    addChild(menu, 1, kSkipTag);
}

void TutorialMovieScene::skipButtonCallback()
{
    stopUpdate(); // the lessons mustn't begin while the server ends them
    ask(Method::kPost, "/tutorials/finish_tutee", &TutorialMovieScene::skipTutorial);
}

void TutorialMovieScene::skipTutorial()
{
    TutorialDatabase::getInstance()->isTuteePlayer = false;
    PersonalDatabase* personal = PersonalDatabase::getInstance();
    for (bool UserAction::*isFirst : {&UserAction::isFirstDeckEdit, &UserAction::isFirstUnitLimitVisit,
                                      &UserAction::isFirstAbilitySlotLvUp})
        personal->update(isFirst, false);

    GXSSPlayerKemo::resetTextureCache();
    SoundManager::getAudio()->stopJIN();
    StartScene::registNotification();
    ResourceDownloadScene::setRedirectSceneID(Redirect::MyPage);
    ResourceDownloadScene::setDownloadType(ResourceDownloadScene::kNormalInBackground);
    ScreenRegister::open("ResourceDownloadScene");
}

void TutorialMovieScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, [this] { startUpdate(); }));
}

bool TutorialMovieScene::httpErrorCallback(const FailedRequest&)
{
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK("通信エラーが発生しました。\n電波状況の良好な場所でお試しください。");
    dialog->mSetTarget([] { Director::get().end(); });
    dialog->mShowDialog(this);
    return true;
}
