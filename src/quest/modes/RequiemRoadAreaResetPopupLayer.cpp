/*
 * Opens a popup in which the player picks an area to go back to. `show` works out the areas on
 * offer and hands them to a new layer, which fills a picker with them. A tap on the button passes
 * the picker's value at that moment to `chosen`.
 */
#include "quest/modes/RequiemRoadAreaResetPopupLayer.h"

#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/button/QuantityPicker.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

void RequiemRoadAreaResetPopupLayer::show(Node* screen, int currentArea, int step, const Chosen& chosen)
{
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle("エリア移動");
    popup->setLayer(make<RequiemRoadAreaResetPopupLayer>(areasToReturnTo(currentArea, step), chosen), 190, {},
                    true);
    popup->showPopup(screen);
}

// Rounding down from `currentArea - 1` leaves out the area the player is in. With a step of 5,
// area 25 gives 20, 15, 10, 5 and 1, while area 20 starts at 15.
std::vector<int> RequiemRoadAreaResetPopupLayer::areasToReturnTo(int currentArea, int step)
{
    constexpr size_t kMost = 999; // no road is so long, but a wrong answer may say so
    std::vector<int> areas;
    // A step of 0 would divide by zero and a negative one would count upwards, so both leave just
    // the first area.
    if (step > 0)
        for (int area = (currentArea - 1) / step * step; area > 1 && areas.size() < kMost; area -= step)
            areas.push_back(area);
    // The loop stops above 1, so the first area is not listed twice, even with a step of 1.
    areas.push_back(1);
    return areas;
}

RequiemRoadAreaResetPopupLayer::RequiemRoadAreaResetPopupLayer(const std::vector<int>& areas,
                                                               const Chosen& chosen)
{
    constexpr FontDefinition kNote{.font = "TT_NewCezanne-M", .size = 13, .colour = {251, 150, 0}};
    put(this, KemoLabelTTF::create("週に１度、エリア移動できます", kNote), {160, 318});
    put(this, KemoLabelTTF::create("※土曜日4:00にリセット", kNote), {160, 298});

    // `areas` must not be empty and must run from high to low, as its ends become the picker's
    // limits.
    QuantityPicker* picker = put(this,
                                 QuantityPicker::create({.value = areas.front(),
                                                         .least = areas.back(),
                                                         .limit = areas.front(),
                                                         .offered = areas,
                                                         .hasOnlyOffered = true,
                                                         .rowsSeen = 6,
                                                         .boxImage = "cpn_frame_floorcount.png"},
                                                        {}),
                                 {160, 245});

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    // The callback keeps its own copy of `chosen`, but only a plain pointer to the picker, which
    // must stay in this layer.
    put(menu,
        MenuItemSpriteButton::create("cmn_btn_requiemreset_on.png",
                                     bind(this, [picker, chosen] { chosen(picker->value()); })),
        {160, 180});
    addChild(menu);
}
