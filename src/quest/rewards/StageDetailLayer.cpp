/*
 * Lays a dark layer over a screen and slides a sheet with a stage's picture, story and first-clear
 * reward onto it. show() fills the sheet while it is still out of sight, takes the input, and only
 * then starts the slide. The close button and the back key both end in closeBtnCallBack(), which
 * frees the input at once and removes the layer when the sheet has left.
 */
#include "quest/rewards/StageDetailLayer.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/StageUtil.h"

using namespace engine;

namespace {

constexpr int kPopupZ = 299999;
// The sheet starts and ends 480 points below its resting place {0, 0}.
constexpr Point kOutOfSight{0, -480};
constexpr FontDefinition kDescription{
    .font = "TT_TelopMin-B", .size = 12, .box = {260, 0}, .align = Align::Left, .colour = kBlack};
constexpr FontDefinition kReward{.size = 14, .align = Align::Left, .colour = kBlack};

Ref<Action> slideTo(Point place)
{
    return eased(moveTo(0.3f, place), sineInOut);
}

} // namespace

StageDetailLayer::StageDetailLayer() : ModalLayer({}) {}

void StageDetailLayer::show(Node* parent, const StageMapSpotInfo& spot)
{
    addChild(ColorLayer::create(kBlack, 170));
    sheet_ = put(this, "qst_4select_popup_base.png", kOutOfSight, Anchor::kLowerLeft);
    fillSheet(spot);
    takeInput(parent);
    parent->addChild(this, kPopupZ);
    sheet_->run(slideTo({0, 0}));
}

void StageDetailLayer::fillSheet(const StageMapSpotInfo& spot)
{
    put(sheet_, fill("qst_4select_popup_%d.png", {spot.backgroundImageId}), {160, 340});
    put(sheet_, fill("qst_4select_ttl_%d.png", {spot.backgroundImageId}), {35, 228}, Anchor::kLowerLeft)
        ->setScale(0.8f);
    put(sheet_, KemoLabelTTF::create(spot.description, kDescription), {35, 200}, Anchor::kUpperLeft);

    const StageClearRewardInfo& reward = spot.stageClearReward;
    put(sheet_, StageUtil::createRewardIconSprite(reward), {60, 100})->setScale(0.8f);
    put(sheet_, KemoLabelTTF::create(fill("%s x%d", {reward.name, reward.quantity}), kReward), {90, 100},
        Anchor::kLeft);

    const Ref<MenuItemSpriteButton> close =
        MenuItemSpriteButton::create("cmn_close_btn.png", bind(this, &StageDetailLayer::closeBtnCallBack));
    close->setPosition(160, 31);
    menu_ = put(sheet_, MenuSpriteButtonKemo::create({close}), {});
}

void StageDetailLayer::closeBtnCallBack()
{
    giveTouchesBack();
    giveBackKeyBack();
    // The layer stays for the 0.3 seconds of the slide, so its button is switched off to keep a
    // second tap from closing it again.
    menu_->setTouchable(false);
    // An opening slide may still be running, and the two would pull the sheet in opposite
    // directions.
    sheet_->stopActions();
    // Removal waits for the end of the slide because the sheet goes with the layer.
    sheet_->run(sequence({slideTo(kOutOfSight), call(bind(this, [this] { remove(); }))}));
}

bool StageDetailLayer::backKey()
{
    closeBtnCallBack();
    return true;
}
