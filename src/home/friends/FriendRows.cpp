#include "home/friends/FriendRows.h"

#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

Ref<KemoScrollMenu> FriendRows::createMenu()
{
    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    menu->setTouchRect(kView);
    return menu;
}

void FriendRows::addCoin(KemoScrollMenu* menu, const UserCardInfo& leader, Point place, float scale,
                         const Callback& tapped)
{
    if (leader.userCardId <= 0) return;
    put(menu, MenuItemSpriteButton::create(UnitSpriteCreater::createLevelThumbnail(leader), tapped), place)
        ->setScale(scale);
}

void FriendRows::addButton(KemoScrollMenu* menu, const std::string& picture, Point place,
                           const Callback& tapped)
{
    put(menu, MenuItemSpriteButton::create(picture, tapped), place);
}

void FriendRows::addText(Node* plate, const std::string& text, float size, Point place, Colour colour)
{
    put(plate, KemoLabelTTF::create(text, {.size = size, .align = Align::Left, .colour = colour}), place,
        Anchor::kLowerLeft);
}

void FriendRows::addComment(Node* plate, const std::string& comment, float width)
{
    constexpr float kRoom = 32; // above the buttons
    constexpr float kSmall = 0.75f;
    KemoLabelTTF* text =
        put(plate, KemoLabelTTF::create(comment, {.size = 10, .box = {width, 0}, .align = Align::Left}),
            {85, 67}, Anchor::kUpperLeft);
    if (text->contentSize().height <= kRoom) return;
    text->setBox({width / kSmall, 0});
    text->setScale(kSmall);
}

GXListView* FriendRows::showList(Node* layer, const std::vector<Ref<Node>>& rows)
{
    constexpr size_t kRowsInView = 3;
    const Ref<GXListView> list = GXListView::create({0, kView.y + kView.height}, kView.size());
    list->setMargin(30, 5, BottomNavibarLayer::roomBelowRows(kView.y), 0);
    for (const Ref<Node>& row : rows)
        list->addItem(row);
    list->buildListView();
    if (rows.size() > kRowsInView) {
        GXScrollView* view = list->getScrollView();
        UtilFunc::setScrollViewConfiguration(view);
        view->addChild(UtilFunc::makeGXScrollBar(view));
    }
    layer->addChild(list);
    return list;
}
