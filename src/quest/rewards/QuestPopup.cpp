#include "quest/rewards/QuestPopup.h"

#include "engine/director/view.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr int kShadeZ = -1, kShadeTag = 1;
constexpr int kCloseButtonZ = 7;

} // namespace

QuestPopup::QuestPopup(Callback closed)
    : ModalLayer({.startScale = 0.3f, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0.4f}),
      closed_(std::move(closed))
{
}

void QuestPopup::addCloseButton(float y, const Callback& tapped)
{
    Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    closeButtonSize_ =
        put(menu, MenuItemSpriteButton::create(PopupFrame::kCloseButtonImage, tapped), {View::kCentre.x, y})
            ->contentSize();
    addChild(menu, kCloseButtonZ);
    closeMenu_ = menu.get();
    closeTapped_ = tapped;
}

void QuestPopup::mScaleOpen(Node* screen)
{
    takeInput(screen);
    screen->addChild(this, kZ);
    mScaleOpen();
}

void QuestPopup::mScaleOpen()
{
    castShade(kShade, kShadeZ, kShadeTag);
    setOpacity(0);
    springUp({});
}

void QuestPopup::mScaleClose(const Callback& then)
{
    if (!closeMenu_->isEnabled()) return;
    setClosable(false);
    removeChild(kShadeTag);
    shrinkAway(bind(this, [this, then] {
        giveTouchesBack();
        giveBackKeyBack();
        remove();
        closed_();
        then();
    }));
}

bool QuestPopup::backKey()
{
    if (closeMenu_->isEnabled()) closeTapped_();
    return true;
}
