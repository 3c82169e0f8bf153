#include "home/menu/MenuScene.h"

#include "framework/core/log/Log.h"
#include "framework/platform/SystemDispatchers.h"
#include "game/core/handover/MenuWebVisit.h"
#include "game/core/platform/KemoPlayGameService.h"
#include "game/core/platform/LinkerKemo.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/layer/MainFrame.h"
#include "home/menu/MenuEntry.h"
#include "home/menu/MenuLayer.h"

#include <algorithm>

using namespace engine;

static const RegisteredScreen<MenuScene> registered("MenuScene");

void MenuScene::initScene()
{
    setHearsBackKey(true);
    SoundManager::getAudio()->playBGM(SOUND_BGM::kCommon);
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kMenu);
    addChild(MenuLayer::create([this](int entry) { updateScene(entry); }), 0);
    MainFrame::showTitle(this, "メニュー");
}

/// A screen above this one may have brought friend points.
void MenuScene::onEnter()
{
    child<GlobalFooter>(MainFrame::kFooterTag)->getView()->setBadgeGasha();
}

bool MenuScene::backKey()
{
    GX_independence_log(kLogTrace, "MenuScene", "keyBackClicked");
    ScreenRegister::open("MyPageScene", ScreenChange::Top);
    return true;
}

void MenuScene::updateScene(int number)
{
    switch (number) {
    case MenuEntry::kCodeInput: return; // there are no codes yet
    case MenuEntry::kInvalidAction: MenuWebVisit::sType = MenuWebVisit::kInvalidAction; break;
    case MenuEntry::kHomepage: return LinkerKemo::linkToHomePage();
    case MenuEntry::kTwitter: return linkToUrl("/menu/official_twitter");
    case MenuEntry::kLine: return linkToUrl("/menu/official_line");
    case MenuEntry::kBrowserTopic: return LinkerKemo::linkToTopic();
    case MenuEntry::kRecommend: return LinkerKemo::linkToRecommendApp();
    case MenuEntry::kAchievement: return KemoPlayGameService::showAchievement();
    case MenuEntry::kTitle:
        return confirm("タイトルへ戻りますか？", "タイトルへ戻る", &MenuScene::mConfirmToRebootCallback);
    default: break;
    }
    const auto entry = std::ranges::find(MenuEntry::all(), number, &MenuEntry::number);
    ScreenRegister::open(entry->screen, ScreenChange::Push);
}

void MenuScene::linkToUrl(const char* path)
{
    ask(Method::kGet, path, &MenuScene::openUrl, {.quiet = true, .mayBeEmpty = true});
}

void MenuScene::openUrl(JSON::Value answer)
{
    if (answer) gorvanBase::execUrlScheme(JSON::getString(answer, "url"));
}

void MenuScene::mConfirmToRebootCallback()
{
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    ScreenRegister::open("StartScene");
}
