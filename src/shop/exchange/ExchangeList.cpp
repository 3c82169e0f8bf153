#include "shop/exchange/ExchangeList.h"

#include "engine/director/view.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/ListPlace.h"
#include "game/ui/list/UtilFunc_lists.h"

using namespace engine;

void ExchangeList::setRows(const std::vector<Ref<Node>>& rows)
{
    const float distance = ListPlace::distanceFromTop(list_);
    removeAllChildren();
    const Ref<GXListView> list = GXListView::create({0, layout_.topLeft.y}, layout_.size);
    const float foot = layout_.topLeft.y - layout_.size.height;
    list->setMargin(layout_.roomAbove, layout_.topLeft.x, BottomNavibarLayer::roomBelowRows(foot), 0);
    list->setItemIntervalV(layout_.gap);
    list->setAllowVariableSizeItem(true);
    for (const Ref<Node>& row : rows)
        list->addItem(row);
    list->buildListView();
    GXScrollView* view = list->getScrollView();
    UtilFunc::setScrollViewConfiguration(view);
    view->addChild(UtilFunc::makeGXScrollBar(view));
    addChild(list);
    list_ = list;
    ListPlace::restore(list_, distance);
}

void ExchangeList::scrollToTop()
{
    ListPlace::restore(list_, 0);
}

Ref<Sprite> ExchangeList::createPicture(const RewardInfo& reward)
{
    constexpr float kWidth = 45;
    const Ref<Sprite> picture = GiftUtil::getGiftImage(GiftUtil::giftOf(reward));
    fitWidth(picture, kWidth);
    return picture;
}

Sprite* ExchangeList::addPicture(Node* row, const RewardInfo& reward, Point place)
{
    return put(row, createPicture(reward), place);
}

void ExchangeList::addPriceButton(Node* row, Point place, const PriceButton& button, bool isActive,
                                  const Callback& tapped) const
{
    constexpr Colour kInactive{166, 166, 166};
    constexpr float kRoomForIcon = 50; // left of the caption, and a margin
    const Ref<Sprite> image = Sprite::createOrEmpty(isActive ? button.on : button.off);
    const FontDefinition looks{
        .font = "TT_TelopMin-B",
        .size = 14,
        .colour = isActive ? kWhite : kInactive,
        .shadow = FontDefinition::Shadow{.offset = button.captionShadow, .opacity = 1, .blur = 0}};
    put(image, KemoLabelTTF::create(button.caption, looks), middleOf(image) + Point{button.captionOffset, 0})
        ->shortenWidth(image->contentSize().width - kRoomForIcon);
    if (isActive)
        addButton(row, place, image, tapped);
    else
        put(row, image, place);
}

Node* ExchangeList::addButton(Node* row, Point place, const Ref<Node>& image, const Callback& tapped) const
{
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(image, tapped);
    button->setPosition(place);
    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create({button});
    menu->setTouchRect({0, 0, View::kDesign.width, layout_.topLeft.y});
    row->addChild(menu);
    return button;
}
