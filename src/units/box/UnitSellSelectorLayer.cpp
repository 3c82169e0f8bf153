#include "units/box/UnitSellSelectorLayer.h"

#include "game/core/text/fill.h"

using engine::Point;

void UnitSellSelectorLayer::setSelectedCount(size_t count, int64_t money)
{
    const bool canSell = count > 0;
    showLine(0, pick<Point>({139, 100}, {130, 142}), "選択数: ", fill("%d/%d", {count, kMostPicked}));
    showLine(1, pick<Point>({139, 82}, {130, 126}), "獲得Gold: ", std::to_string(money));
    showButton(canSell ? pick("unit_btn_sell_on.png", "cmn_btn_sale_on_184_62.png")
                       : pick("unit_btn_sell_off.png", "cmn_btn_sale_off_184_62.png"),
               pick<Point>({222, 91}, {133, 94}), canSell);
}
