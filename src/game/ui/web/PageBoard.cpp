#include "game/ui/web/PageBoard.h"

#include "engine/director/view.h"
#include "game/core/loading/LoadingIcon.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"

using namespace engine;

PageBoard::PageBoard(const Looks& looks, const TabBar::Chosen& chosen, const Callback& closed)
{
    put(this, looks.header, {0, View::kDesign.height}, Anchor::kUpperLeft);

    constexpr Point kFirstTab{60, 415};
    constexpr float kTabWidth = 100;
    std::vector<TabBar::Tab> tabs;
    for (const std::string& name : looks.tabs)
        tabs.push_back({name + "_current.png", name + ".png",
                        kFirstTab + Point{kTabWidth * static_cast<float>(tabs.size()), 0}});
    const Ref<TabBar> bar = TabBar::create(tabs, looks.open, chosen);
    addChild(bar, 5);
    tabs_ = bar;

    put(this, "info_details_foot.png", {View::kCentre.x, 33}, Anchor::kCentre, 2);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create("cmn_btn_ok.png", closed), {View::kCentre.x, 59});
    addChild(menu, 4);
}

void PageBoard::showIndicatorAnimation()
{
    constexpr float kScale = 0.5f;
    removeChild(kIndicatorTag);
    put(this, createLoadingIcon(), View::kCentre, Anchor::kCentre, 3, kIndicatorTag)->setScale(kScale);
    tabs_->setEnabled(false);
}

void PageBoard::hideIndicatorAnimation()
{
    removeChild(kIndicatorTag);
    tabs_->setEnabled(true);
}
