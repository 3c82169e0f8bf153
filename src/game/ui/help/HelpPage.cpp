#include "game/ui/help/HelpPage.h"

#include "game/core/platform/LinkerKemo.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/help/HelpList.h"
#include "game/ui/layer/MainFrame.h"

using namespace engine;
using gorvanBase::GXSceneBaseLayer;
using gorvanBase::GXSceneBaseScene;

namespace {
constexpr int kFootTag = 1006;
}

void HelpPage::buildFrame(GXSceneBaseLayer* screen)
{
    MainFrame::build(screen, BG_IMAGE::kMenu, FooterView::kNone);
}

void HelpPage::show(GXSceneBaseLayer* screen, const std::string& title, const std::vector<std::string>& rows,
                    std::function<void(size_t)> chosen)
{
    Ref<NavibarLayer> head = NavibarLayer::create();
    head->showTitle(title);
    UIAnimation::rollDown(head);
    screen->addChild(head, MainFrame::kNavibarZ);

    Ref<BottomNavibarLayer> foot = BottomNavibarLayer::create();
    foot->showBackGround();
    foot->showBackButton(bind(screen, [screen] {
        screen->leave();
        GXSceneBaseScene::pop();
    }));
    foot->showOptionButton("cmn_btn_inquiry.png", &LinkerKemo::linkToFaq);
    UIAnimation::grow(foot);
    screen->addChild(foot, MainFrame::kNavibarZ, kFootTag);

    screen->addChild(HelpList::create(rows, std::move(chosen)));
}

BottomNavibarLayer* HelpPage::foot(GXSceneBaseLayer* screen)
{
    return screen->child<BottomNavibarLayer>(kFootTag);
}
