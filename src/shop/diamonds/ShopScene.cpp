// The shop's first page, and what all of its duties share.

#include "shop/diamonds/ShopScene.h"

#include "engine/director/view.h"
#include "game/core/handover/ShopVisit.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/RegulationLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"

using namespace engine;

static const RegisteredScreen<ShopScene> registered("ShopScene");

void ShopScene::initScene()
{
    comesFromBattle_ = std::exchange(ShopVisit::sShowAgeDialogDirectly, false);
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
    MainFrame::header(this)->pointAddEnable(false);
    // A purchase isn't torn apart because a day ends.
    MainFrame::footer(this)->stopSurveillance();
    ask(Method::kGet, "/users/mydata.json", &ShopScene::didLoadUser);
}

void ShopScene::didLoadUser(JSON::Value answer)
{
    HeaderData::takeCurrentUser(answer);
    showContents();
    if (comesFromBattle_) checkAge();
}

void ShopScene::showContents()
{
    removeChild(kGoodsTag);
    MainFrame::showTitle(this, text("shop_base_title"));
    MainFrame::showFoot(this, "common", "shop");
    createShopButton();
    setUnusedButtonEnable(!comesFromBattle_);
}

void ShopScene::createShopButton()
{
    struct Service {
        ButtonTag tag;
        const char* picture;
    };
    constexpr Service kServices[] = {
        {kKeptTeamTag, "shop_btn_teamsave_0001.png"},
        {kUnitBoxTag, "shop_btn_unitbox_0001.png"},
        {kStaminaTag, "shop_btn_stamina_0001.png"},
        {kDiamondTag, "shop_btn_diamond_0001.png"},
    };
    constexpr float kFirst = 140;

    std::vector<Ref<MenuItem>> buttons;
    const auto add = [&](ButtonTag tag, const char* picture, float y) {
        Ref<MenuItemSpriteButton> button =
            MenuItemSpriteButton::create(picture, bind(this, [this, tag] { tapShopButton(tag); }));
        button->setPosition(View::kCentre.x, y);
        button->setTag(tag);
        buttons.push_back(button);
        return button;
    };
    add(kRegulationTag, "cmn_btn_tokusho.png", 379);
    float y = kFirst;
    for (const Service& service : kServices) {
        if (service.tag == kDiamondTag && GameStruct::sCurrentUserReservdword.disablePayment) continue;
        const auto button = add(service.tag, service.picture, y);
        y += button->contentSize().height;
        if (service.tag == kDiamondTag) addSaleBatch(button);
    }
    removeChild(kMenuTag);
    addChild(MenuSpriteButtonKemo::create(buttons), 2, kMenuTag);
}

void ShopScene::addSaleBatch(Node* button)
{
    if (PersonalDatabase::getInstance()->isDiamondSaleTime())
        put(button, "diamondsale_increase_batch.png", {45, button->contentSize().height - 6}, Anchor::kLeft,
            1);
}

/// Who comes from a battle wants diamonds, and goes back there.
void ShopScene::setUnusedButtonEnable(bool enable)
{
    for (const ButtonTag tag : {kStaminaTag, kUnitBoxTag}) {
        auto* button = child(kMenuTag)->child<MenuItem>(tag);
        button->setEnabled(enable);
        button->setColour(enable ? kWhite : Colour{128, 128, 128});
    }
    MainFrame::footer(this)->setTouchable(enable);
}

void ShopScene::setButtonsVisible(bool visible)
{
    child(kMenuTag)->setVisible(visible);
}

void ShopScene::tapShopButton(ButtonTag tag)
{
    switch (tag) {
    case kRegulationTag: ItemRegulationLayer::show(this, text("item_regulation")); return;
    case kDiamondTag: return ask(Method::kGet, "/sub_maintenances", &ShopScene::didCheckSubMaintenance);
    case kStaminaTag:
        return Transaction::confirm(*this, "/stamina_recovery/confirm", "/stamina_recovery/execute",
                                    &ShopScene::staminaRecoveryConfirmPopup);
    case kUnitBoxTag:
        return Transaction::confirm(*this, "/card_box_expansion/confirm", "/card_box_expansion/execute",
                                    &ShopScene::cardBoxExpansionConfirmPopup);
    case kKeptTeamTag:
        return Transaction::confirm(*this, "/user_kept_deck_expansion/confirm",
                                    "/user_kept_deck_expansion/execute",
                                    &ShopScene::showSavedDeckExpansionConfirmPopup);
    }
}

void ShopScene::refreshHeader()
{
    MainFrame::header(this)->getView()->refresh();
}

void ShopScene::tell(const std::string& text)
{
    KemoDialog::createDialogOK(text)->mShowDialog(this);
}

std::string ShopScene::text(const char* key, std::initializer_list<FillValue> values)
{
    return fill(KeywordToText::loadText("dictionary_common.json", key), values);
}
