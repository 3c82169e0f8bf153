#include "units/list/UnitTableLayerPopup.h"

#include "engine/director/view.h"
#include "framework/core/log/Log.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

constexpr Point kFrameMiddle{160, 245};
constexpr float kFrameHalf = 117.5f; // without its ends
constexpr int kTouchableTag = 0;

} // namespace

UnitTableLayerPopup::UnitTableLayerPopup(const UserCardInfo& unit, Callbacks callbacks)
    : ModalLayer({.startScale = 0, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0}),
      callbacks_(std::move(callbacks))
{
    addBackGround();
    if (!unit.name.empty())
        put(this, KemoLabelTTF::create(unit.name, "TT_TelopMin-B", 12), {160, 355})->shortenWidth(230);
    addMenuButtons();
    addUnitInfo(unit);
}

void UnitTableLayerPopup::addBackGround()
{
    Ref<Sprite> frame = Sprite::create();
    put(frame, "cmn_popup_bg_up.png", {0, kFrameHalf}, Anchor::kFoot);
    put(frame, "cmn_popup_bg_middle.png", {}, Anchor::kCentre)->setScaleY(4 * kFrameHalf);
    put(frame, "cmn_popup_bg_under.png", {0, -kFrameHalf}, Anchor::kTop);
    put(this, frame, kFrameMiddle);
}

void UnitTableLayerPopup::addUnitInfo(const UserCardInfo& unit)
{
    UnitSpriteCreater creater(unit);
    creater.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
    put(this, creater.getThumbnail(), {123, 303});
    put(this, creater.getMultiParam(), {197, 303});
}

void UnitTableLayerPopup::addMenuButtons()
{
    const auto makeButton = [](Button number, const char* picture, float y, const Callback& tapped) {
        Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, tapped);
        button->setPosition(160, y);
        button->setTag(number);
        return button;
    };
    Ref<MenuSpriteButtonKemo> menu =
        MenuSpriteButtonKemo::create({makeButton(kSelect, "unit_btn_status_0001.png", 233,
                                                 bind(this, &UnitTableLayerPopup::pushSelectButton)),
                                      makeButton(kInfo, "unit_btn_status_0002.png", 193, callbacks_.info),
                                      makeButton(kBack, "unit_btn_status_0003.png", 153, callbacks_.back)});
    addChild(menu);
    menu_ = menu;
}

void UnitTableLayerPopup::setBtnEnable(Button button, bool enable)
{
    if (auto* item = menu_->child<MenuItem>(button)) item->setEnabled(enable);
}

void UnitTableLayerPopup::pushSelectButton()
{
    setBtnEnable(kSelect, false);
    callbacks_.select();
}

bool UnitTableLayerPopup::backKey()
{
    GX_independence_log(kLogTrace, "UnitTableLayerPopup", "keyBackClicked");
    callbacks_.back();
    return true;
}

void UnitTableLayerPopup::show(Node* parent, int z, int tag)
{
    takeInput(parent, kTouchableTag);
    parent->addChild(this, z, tag);
    UIAnimation::popup(this, call(callbacks_.popedUp));
    UIAnimation::backGroundGrayOut(this);
}

void UnitTableLayerPopup::hide()
{
    setVisible(false);
    giveTouchesBack();
    giveBackKeyBack();
}

void UnitTableLayerPopup::close()
{
    hide();
    remove();
}
