#include "game/ui/help/HelpPage.h"

#include "game/core/platform/LinkerKemo.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/help/HelpList.h"
#include "game/ui/layer/MainFrame.h"

using gorvanBase::GXSceneBaseLayer;

void HelpPage::buildFrame(GXSceneBaseLayer* screen)
{
    MainFrame::build(screen, BG_IMAGE::kMenu, FooterView::kNone);
}

void HelpPage::show(GXSceneBaseLayer* screen, const std::string& title, const std::string& advice,
                    const std::vector<std::string>& rows, std::function<void(size_t)> chosen)
{
    MainFrame::showTitle(screen, title);
    MainFrame::showFoot(screen, "menu", advice)
        ->showOptionButton("cmn_btn_inquiry.png", &LinkerKemo::linkToFaq);
    screen->addChild(HelpList::create(rows, std::move(chosen)));
}
