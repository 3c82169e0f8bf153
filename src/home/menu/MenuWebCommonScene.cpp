#include "home/menu/MenuWebCommonScene.h"

#include "game/core/config/LiteralReader.h"
#include "game/core/handover/MenuWebVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/layer/MainFrame.h"

static const RegisteredScreen<MenuWebCommonScene> registered("MenuWebCommonScene");

namespace {

struct Page {
    const char* path;
    const char* title; ///< its key among the texts of the menu
};

Page shownPage()
{
    switch (MenuWebVisit::sType) {
    case MenuWebVisit::kRegulation: return {"/regulations", "reguration_title"};
    case MenuWebVisit::kInvalidAction: return {"/invalid_actions", "invalid_action_title"};
    default: return {"", ""};
    }
}

} // namespace

MenuWebCommonScene::~MenuWebCommonScene()
{
    MenuWebVisit::sType = 0;
}

void MenuWebCommonScene::initScene()
{
    constexpr engine::Rect kPage{0, 97, 320, 313}; // from the title bar down to the foot bar
    const Page page = shownPage();
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
    MainFrame::showTitle(this, LiteralReader::create("menu_scene").getString(page.title));
    MainFrame::showFoot(this, "menu", "rules");
    setNativeCall("nativecall", &MenuWebCommonScene::nativeCall);
    openPage(kPage, GameData::getInstance().toAppUrl(page.path));
}

bool MenuWebCommonScene::nativeCall(const std::string& argument)
{
    if (argument == "Close") popScene();
    return true;
}
