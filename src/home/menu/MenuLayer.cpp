#include "home/menu/MenuLayer.h"

#include "framework/core/time/Clock.h"
#include "game/core/handover/HomeState.h"
#include "game/core/settings/GameData.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "home/menu/MenuEntry.h"

using namespace engine;

bool MenuLayer::init()
{
    showMenuLine();
    return Layer::init();
}

void MenuLayer::showMenuLine()
{
    constexpr float kLeft = 27;

    const auto disabled = JSON::parseFile("disable_menu.json");
    const MenuEntry::Circumstances now{
        .hasTopics = HomeState::sbInformation,
        .hasMissions = !HeaderData::getData().getTutorialQuestFlag(),
        .isInReview = GameData::getInstance().appReview,
        .now = gorvanBase::Clock::seconds(),
        .disabledUntil = disabled ? disabled->getRoot() : JSON::Value(),
    };
    Ref<GXListView> list = GXListView::create({0, 415}, {320, 365});
    list->setMargin(15, 18, 40, 0);
    for (const MenuEntry& entry : MenuEntry::all()) {
        if (!entry.isShown(now)) continue;
        Ref<Sprite> row = Sprite::create(entry.picture());
        if (!row) continue;
        row->setAnchor(0, 0);
        row->setTag(entry.number);
        list->addItem(row);
    }
    list->registerEventHandler(&rows_);
    list->buildListView();
    for (Node* row : list->getItemList()) {
        row->setPosition(kLeft, row->position().y);
        const auto entry = std::ranges::find(MenuEntry::all(), row->tag(), &MenuEntry::number);
        UIAnimation::slidingInOrder(row, entry->slideOrder(now));
    }

    GXScrollView* view = list->getScrollView();
    UtilFunc::setScrollViewConfiguration(view);
    UtilFunc::mHiddenImageInListScrollView(view, Sprite::create("chara_zombie_top.png"),
                                           Sprite::create("chara_zombie_bottom.png"));
    view->addChild(UtilFunc::makeGXScrollBar(view));
    addChild(list);
}
