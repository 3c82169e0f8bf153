#include "events/festival/FestivalReliefRequestBoxLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/layer/put.h"

using namespace engine;
using FestivalParts::write;

namespace {

constexpr float kWidth = View::kDesign.width;

} // namespace

FestivalReliefRequestBoxLayer::FestivalReliefRequestBoxLayer(const FestivalInfo& festival,
                                                             DetailTapped tapped)
    : festival_(festival), tapped_(std::move(tapped))
{
    box_ = put(this, "festival_box_0001.png", {}, Anchor::kLowerLeft);
    setContentSize({kWidth, box_->contentSize().height});

    put(box_, "festival_boss_0001.png", {39, 71}, Anchor::kCentre, 1);
    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    put(menu,
        MenuItemSpriteButton::create("festival_btn_0001.png",
                                     bind(this, &FestivalReliefRequestBoxLayer::mCallbackDetailButton)),
        {kWidth - 58, 51});
    box_->addChild(menu, 1);

    write(box_, "残り時間：", 10, {82, 82}, 3);
    countDown_ =
        put(box_, make<FestivalRemainingTimeCountLayer>(festival.remainingTime, 14, Colour{255, 0, 0}),
            {130, 88}, Anchor::kLowerLeft, 3);
    put(box_, "festival_txt_0001.png", {97, 103}, Anchor::kCentre, 1);
    write(box_, festival.code, 10, {124, 108}, 3);
    put(box_, "festival_parts_vornbox.png", {140, 53}, Anchor::kCentre, 1);
    put(box_, KemoLabelTTF::create(fill("%d/%d", {festival.boxItemCount, festival.boxMaxCount}), {.size = 9}),
        {150, 50}, Anchor::kCentre, 3);
    mRunSummaryAction();
}

/// It comes in from the right, rests so that its beginning can be read, and runs on to the left.
void FestivalReliefRequestBoxLayer::mRunSummaryAction()
{
    constexpr float kY = 23, kRestingPlace = 80;
    const Ref<Layer> window = Layer::create();
    window->setContentSize({kWidth - 30, 30});
    window->setClips(true);
    put(box_, window, {10, 0}, Anchor::kLowerLeft, 2);

    KemoLabelTTF* summary = write(window, festival_.summary, 13, {kWidth, kY});
    summary->run(forever(sequence({place({kWidth, kY}), moveTo(0.5f, {kRestingPlace, kY}), delay(3),
                                   moveBy(6, {-summary->contentSize().width - kWidth / 2, 0})})));
}

void FestivalReliefRequestBoxLayer::mCallbackDetailButton()
{
    tapped_(festival_, countDown_->mGetCurrentRemainingTime());
}
