#include "units/fusion/UnitSlaveSelectorLayer.h"

#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

void UnitSlaveSelectorLayer::show(const Fusion& fusion)
{
    constexpr Colour kCount{40, 161, 209}, kTooMuch{255, 0, 0};
    constexpr Point kNextLine{0, -12};
    constexpr float kCaptions = 68;
    const Point first = pick<Point>({138, 108}, {146, 148});
    const bool canPay = fusion.money >= fusion.unitTotalCost();
    const bool validateExecute = fusion.unitTotalCost() > 0 && canPay;

    Node* count = showLine(0, first, "選択数", std::to_string(fusion.materials.size()), kCount, kCaptions);
    put(count, KemoLabelTTF::create(fill("/%d", {Fusion::kMostMaterials}), {.size = 12}),
        {count->contentSize().width, count->contentSize().height / 2}, Anchor::kLeft);
    showLine(1, first + kNextLine, "必要Gold", std::to_string(fusion.unitTotalCost()),
             canPay ? kWhite : kTooMuch, kCaptions);
    showLine(2, first + kNextLine * 2, "獲得経験値", std::to_string(fusion.forecast().exp), kWhite,
             kCaptions);
    showButton(validateExecute ? pick("unit_btn_select_on.png", "cmn_btn_fix_on_184_62.png")
                               : pick("unit_btn_select_off.png", "cmn_btn_fix_off_184_62.png"),
               pick<Point>({219, 94}, {130, 94}), validateExecute);
}
