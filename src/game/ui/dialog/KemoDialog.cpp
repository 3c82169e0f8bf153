#include "game/ui/dialog/KemoDialog.h"

#include "framework/core/log/Log.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/RegulationLayer.h"

using namespace engine;

KemoDialog::KemoDialog() : ModalLayer(kDialogMotion) {}

void KemoDialog::mAddMenu(const Items& items)
{
    menu_ = MenuSpriteButtonKemo::create(items);
    menu_->setEnabled(false);
    addChild(menu_, 5, kMenuTag);
}

void KemoDialog::mShowDialog(Node* parent, int z, int tag)
{
    if (takesInput_) takeInput(parent, kTouchableTag);
    parent->addChild(this, z, tag);
    setHearsBackKey(true); // also when it leaves the screen its input
    if (castsShade_) castShade(kShade, 0, kShadeTag);
    state_ = State::Opening;
    springUp(bind(this, &KemoDialog::mEnableMenuButton));
}

void KemoDialog::mEnableMenuButton()
{
    state_ = State::Open;
    if (menu_) menu_->setEnabled(true);
}

bool KemoDialog::backKey()
{
    return state_ == State::Open ? keyBackClicked() : takesInput_;
}

bool KemoDialog::keyBackClicked()
{
    GX_independence_log(kLogTrace, "KemoDialog", "keyBackClicked");
    mCallBackNo();
    return true;
}

void KemoDialog::mCallBackTokushoButton()
{
    ItemRegulationLayer::show(this);
}

void KemoDialog::answer(int result)
{
    if (state_ == State::Closing) return;
    state_ = State::Closing;
    result_ = result;
    if (menu_) menu_->remove();
    menu_ = nullptr;
    removeChild(kShadeTag);
    shrinkAway(bind(this, &KemoDialog::mRemove));
}

void KemoDialog::mRemove()
{
    giveTouchesBack();
    giveBackKeyBack();
    setVisible(false);
    answered_(this);
    remove();
}
