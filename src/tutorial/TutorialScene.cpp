#include "tutorial/TutorialScene.h"

#include "battle/store/BattleGlobals.h"
#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "game/core/config/ResourceController.h"
#include "game/core/handover/Lessons.h"
#include "game/core/platform/Attribution.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/resources/ResourceAttachController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/StillPicture.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/download/ResourceDownloadScene.h"

using namespace engine;

static const RegisteredScreen<TutorialScene> registered("TutorialScene");

namespace {

constexpr char kTutorialFinished[] = "pk4ruv"; // in the account of the service that counts players

/// Where the home screen sends the player next.
constexpr struct {
    TutorialDatabase::kPKey step;
    Lessons::Home::Step lesson;
} kLessonsAtHome[] = {
    {TutorialDatabase::kUnit, Lessons::Home::kUnit},
    {TutorialDatabase::kGiftBox, Lessons::Home::kPresent},
    {TutorialDatabase::kGacha, Lessons::Home::kGasha},
};

bool isPending(TutorialDatabase::kPKey step)
{
    return TutorialDatabase::getInstance()->isTutee(step);
}

void download(Redirect next)
{
    ResourceDownloadScene::setRedirectSceneID(next);
    ResourceDownloadScene::setDownloadType(ResourceDownloadScene::kNormalInBackground);
    ScreenRegister::open("ResourceDownloadScene");
}

} // namespace

void TutorialScene::initScene()
{
    showStillPicture(this, Director::get().running());
    run(call(bind(this, &TutorialScene::checkScene)));
}

void TutorialScene::checkScene()
{
    if (std::exchange(gGetDebugData().endsLesson, false)) {
        ScreenRegister::open("DebugScene");
        return;
    }
    // The lessons show what the whole game shows.
    if (!Resource::ResourceAttachController::getInstance()->isAttachedBattleResource())
        return download(Redirect::Tutorial);

    if (isPending(TutorialDatabase::kFirstUnit)) {
        ScreenRegister::open("TutorialSelectUnitScene");
        return;
    }
    if (isPending(TutorialDatabase::kBattle)) {
        gGetDebugData().isStoryPreview = false;
        Zyn::globals().sTutorialMode = kTutorialFling;
        ScreenRegister::open("TutorialQuestInitScene");
        return;
    }
    for (const auto& [step, lesson] : kLessonsAtHome)
        if (isPending(step)) {
            Lessons::Home::sCurrentTutorialStep = lesson;
            ScreenRegister::open("MyPageScene");
            return;
        }
    if (isPending(TutorialDatabase::kIntroduction))
        ScreenRegister::open("TutorialIntroScene");
    else if (isPending(TutorialDatabase::kWholeTutorial))
        setHttpFinishTuteeConnector();
    else
        ScreenRegister::open("MyPageScene");
}

/// Who closes the game before the answer comes may start at home the next time, and never come back here. So the
/// lessons of the first visits are due from now on.
void TutorialScene::setHttpFinishTuteeConnector()
{
    PersonalDatabase::getInstance()->resetFirstActionTutee();
    ask(Method::kPost, "/tutorials/finish_tutee", &TutorialScene::didFinish);
}

void TutorialScene::didFinish()
{
    TutorialDatabase::getInstance()->finishTutee(TutorialDatabase::kWholeTutorial);
    TutorialDatabase::getInstance()->isTuteePlayer = false;
    Attribution::trackEvent(kTutorialFinished);

    const std::string music =
        ResourceController::getInstance()->getFileName(ResourceController::kTitleSceneBgm);
    SoundManager::getAudio()->playBGM(music.empty() ? "opening_bgm.ogg" : music);
    Lessons::Home::sCurrentTutorialStep = Lessons::Home::kStage;
    download(Redirect::MyPage);
}

/// Nothing stands here that the player could go on with.
void TutorialScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, [] { ScreenRegister::open("TopScene"); }));
}
