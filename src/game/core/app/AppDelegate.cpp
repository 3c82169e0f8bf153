#include "game/core/app/AppDelegate.h"

#include "engine/base/notices.h"
#include "engine/director/director.h"
#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/java/ShellCall.h"
#include "framework/core/util/GX_UUID.h"
#include "framework/platform/GXAppPlatform.h"
#include "framework/ui/GXBorder.h"
#include "framework/ui/GameFiles.h"
#include "game/core/app/AppStep.h"
#include "game/core/app/DefaultScene.h"
#include "game/core/platform/Attribution.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GorvanKeyKemo.h"
#include "game/core/settings/UserConfig.h"

using gorvanBase::GXSceneBaseLayer;
using gorvanBase::GXSceneBaseScene;
using gorvanBase::util::GlobalNtyPool;

namespace {

/// The pictures beside the design area.
constexpr const char* kBorderArchive = "FILLINSPACE.DAT";

/// What earlier runs have taken out of the archives goes: the archives may be others today.
void openArchives()
{
    const GorvanKeyKemo::Key key = GorvanKeyKemo::getResourceKey();
    if (key->isUsable() && !GX_isFailure(GlobalNtyPool::initalize(key.get())))
        GlobalNtyPool::purgeLocalCacheAll();
    GlobalNtyPool::attach(kBorderArchive);
    useGameFiles();
}

void showFirstScreen()
{
    if (ScreenRegister::has("StartScene")) {
        ScreenRegister::open("StartScene", ScreenChange::Push);
    } else {
        engine::Director::get().push(DefaultScene::scene());
    }
}

/// The screen that the player sees, if it's to hear of the application's life.
GXSceneBaseLayer* liveScreen()
{
    GXSceneBaseLayer* screen = GXSceneBaseScene::runningLayer();
    return screen && screen->isSceneLive() ? screen : nullptr;
}

} // namespace

bool AppDelegate::launched()
{
    gorvanBase::GXAppPlatform::instance(); // asks the shell now, on the frame thread
    openArchives();
    gorvanBase::Data::GX_UUID::self().seedInternal();
    AppStep::runAll(AppMoment::Launch);
    showFirstScreen();
    Attribution::start();
    return true;
}

void AppDelegate::wentToBackground()
{
    Attribution::pause();
    UserConfig::saveConfig();
    if (GXSceneBaseLayer* screen = liveScreen()) screen->callBackForApplicationDidEnterBackground();
    AppStep::runAll(AppMoment::Background);
}

void AppDelegate::cameToForeground()
{
    Attribution::resume();
    if (GXSceneBaseLayer* screen = liveScreen()) screen->callBackForApplicationWillEnterForeground();
    AppStep::runAll(AppMoment::Foreground);
}

void AppDelegate::contextRestored()
{
    engine::Notices::get().post("event_come_to_foreground");
    gorvanBase::GXBorder::shared().reloadTextures();
}

/// The shell shows its own page in place of one that can't be loaded.
extern "C" JNIEXPORT jstring JNICALL
Java_jp_co_corvex_util_config_AppConfigure_getWebViewErrorTemplate(JNIEnv* env, jclass)
{
    return toJava(env, "");
}
