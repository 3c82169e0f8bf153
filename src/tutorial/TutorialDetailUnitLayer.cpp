#include "tutorial/TutorialDetailUnitLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr FontDefinition kStatus{.font = "TT_TelopMin-H", .size = 18, .align = Align::Left, .colour = kBlack};
constexpr float kStatusWidth = 220;

} // namespace

TutorialDetailUnitLayer* TutorialDetailUnitLayer::show(Node* screen, int z, int tag,
                                                       const TutorialSelectUnitScene::TutorialCard& card,
                                                       int look, const Callback& decided)
{
    Ref<TutorialDetailUnitLayer> detail = make<TutorialDetailUnitLayer>(decided);
    detail->takeInput(screen);
    screen->addChild(detail, z, tag);
    detail->mShowCharactor(card, look);
    return detail;
}

void TutorialDetailUnitLayer::mShowCharactor(const TutorialSelectUnitScene::TutorialCard& card, int look)
{
    // Also when there's no such picture: the player has to get on.
    put(this, GXSSPlayerKemo::create(fill("tutorial_chara_select_%04d_anime.ssd", {look}), 1), View::kCentre)
        ->setCallbackForEndOfAnimation(bind(this, &TutorialDetailUnitLayer::mShowBottons));
    const std::string status = fill("ATK: %d HP: %d %s", {card.attack, card.hitPoint, card.text});
    put(this, KemoLabelTTF::create(status, kStatus), {28, 133}, Anchor::kLeft)->shortenWidth(kStatusWidth);
}

void TutorialDetailUnitLayer::mShowBottons()
{
    Ref<MenuItemSpriteButton> back =
        MenuItemSpriteButton::create("cmn_btn_back.png", bind(this, [this] { remove(); }));
    back->setPosition(30, 30);
    Ref<MenuItemSpriteButton> decide = MenuItemSpriteButton::create("cmn_decision.png", decided_);
    decide->setPosition(View::kCentre.x, 30);
    for (const Ref<MenuItemSpriteButton>& button : {back, decide}) {
        button->image()->setOpacity(0);
        button->image()->run(fadeIn(0.3f));
    }
    buttons_ = put(this, MenuSpriteButtonKemo::create({back, decide}), {}, Anchor::kLowerLeft);
}

bool TutorialDetailUnitLayer::backKey()
{
    if (buttons_) remove();
    return true;
}

void TutorialDetailUnitLayer::becomePicture()
{
    if (buttons_) std::exchange(buttons_, nullptr)->remove();
    giveTouchesBack();
    giveBackKeyBack();
    setHearsBackKey(false);
}
