#include "title/start/TopScene.h"

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/log/Log.h"
#include "game/core/config/ResourceController.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/StillPicture.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/download/ResourceDownloadScene.h"
#include "quest/map/QuestChoice.h"
#include "title/start/StartScene.h"

using namespace engine;

static const RegisteredScreen<TopScene> registered("TopScene");

void TopScene::initScene()
{
    setTouchMode(TouchMode::Single);
    setTouchable(false);
    showStillPicture(this, Director::get().running());
    run(call(bind(this, &TopScene::startScene)));
}

void TopScene::startScene()
{
    if (!StartScene::sSuccessFlag || !PersonalDatabase::getInstance()->getUUID())
        return replaceScene<StartScene>();

    const ResourceController& theme = *ResourceController::getInstance();
    SoundManager::getAudio()->playBGM(theme.getFileName(ResourceController::kTitleSceneBgm));
    Ref<GXSSPlayerKemo> title = GXSSPlayerKemo::create(theme.getFileName(ResourceController::kStartMovie), 1);
    title->setPosition(View::kCentre);
    // The player has seen how it begins.
    title->setFrameNo(std::max(0, theme.getValue(ResourceController::kMovieSkipToFrame)));
    // Also after one that is missing: the player has to get on.
    title->setCallbackForEndOfAnimation(bind(this, [this] { setTouchable(true); }));
    addChild(title, 0, kTitleTag);

    Ref<Sprite> start = Sprite::createOrEmpty("btn_start.png");
    start->setAnchor(0, 0);
    start->setPosition(View::kCentre - Point{start->contentSize().width / 2, 40});
    start->setVisible(false);
    addChild(start, 1, kStartTag);
    setHearsBackKey(true);
    startUpdate();
}

void TopScene::update(float)
{
    Node* start = child(kStartTag);
    if (!isTouchable() || start->isVisible()) return;
    start->setVisible(true);
    start->run(forever(sequence({fadeIn(0.4f), fadeOut(0.8f)})));
}

void TopScene::touchEnded(Touch*)
{
    SoundManager::getAudio()->playSE(SOUND_SE::kGameStart);
    if (TutorialDatabase::getInstance()->isTuteePlayer) {
        QuestChoice::forceTutorialSetup();
        ScreenRegister::open("TutorialScene");
        return;
    }
    ResourceDownloadScene::setRedirectSceneID(Redirect::MyPage); // who came here may have left another
    ResourceDownloadScene::setDownloadType(ResourceDownloadScene::kNormalInBackground);
    replaceScene<ResourceDownloadScene>();
}

bool TopScene::backKey()
{
    GX_independence_log(kLogInfo, "TopScene", "%s", "keyBackClicked");
    Ref<KemoDialog> dialog = KemoDialog::createDialog("ゲームを終了しますか？");
    dialog->mSetTarget(this, &TopScene::doDialogCallback);
    dialog->mShowDialog(this, 2, kDialogTag);
    return true;
}

void TopScene::doDialogCallback(KemoDialog* dialog)
{
    if (dialog->result() == KemoDialog::kYes) Director::get().end();
}
