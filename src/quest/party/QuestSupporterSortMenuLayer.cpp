/*
 * Lays out one button for each order of the supporters and passes the condition of the tapped one
 * to the caller. One table drives both the menu and `footPictureOf`, so a row there gives an order
 * its button and its picture in the foot bar together. Sorting and closing the popup are left to
 * the caller.
 */
#include "quest/party/QuestSupporterSortMenuLayer.h"

#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"
#include "quest/map/QuestSupportersData.h"

using namespace engine;

namespace {

struct Order {
    int condition;
    Point place;
    const char* button;
    const char* foot;
};

using Data = QuestSupportersData;
constexpr Order kOrders[] = {
    {Data::kByElement, {60, 220}, "supporter_unit_btn_sort_type.png", "supporter_cmn_sort_type.png"},
    {Data::kByTotal, {190, 220}, "supporter_unit_btn_sort_total.png", "supporter_cmn_sort_total.png"},
    {Data::kByAttack, {60, 170}, "supporter_unit_btn_sort_atk.png", "supporter_cmn_sort_atk.png"},
    {Data::kByRarity, {190, 170}, "supporter_unit_btn_sort_rare.png", "supporter_cmn_sort_rarity.png"},
    {Data::kByHitPoint, {60, 120}, "supporter_unit_btn_sort_hp.png", "supporter_cmn_sort_hp.png"},
    {Data::kByFriendPoint,
     {190, 120},
     "supporter_unit_btn_sort_friendpt.png",
     "supporter_cmn_sort_friendpt.png"},
    {Data::kByFriendRank, {60, 70}, "supporter_unit_btn_sort_friendrank.png", "cmn_sort_friendrank.png"},
};

} // namespace

QuestSupporterSortMenuLayer::QuestSupporterSortMenuLayer(const std::function<void(int)>& chosen)
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    for (const Order& order : kOrders) {
        // Each button keeps its own copy of `chosen`, because the parameter is only a reference
        // and the tap comes long after the constructor.
        const Callback tapped = bind(this, [chosen, condition = order.condition] { chosen(condition); });
        put(menu, MenuItemSpriteButton::create(order.button, tapped), order.place);
    }
    addChild(menu);
}

const char* QuestSupporterSortMenuLayer::footPictureOf(int condition)
{
    // A condition that isn't in the table gets the picture of the first row, `kByElement`, so the
    // order of the rows matters here.
    const Order* order = std::ranges::find(kOrders, condition, &Order::condition);
    return order != std::end(kOrders) ? order->foot : kOrders[0].foot;
}
