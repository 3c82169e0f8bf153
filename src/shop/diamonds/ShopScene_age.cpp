// Before the player sees diamonds for money: whether the store is open, and how old the player is.

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/ui/edit_box.h"
#include "game/core/screen/SubMaintenanceControl.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/Ny9Sprite.h"
#include "shop/diamonds/ShopScene.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr size_t kBirthdayLength = 8; // 20010401

bool isBirthday(const std::string& text)
{
    return text.size() == kBirthdayLength &&
           std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

} // namespace

void ShopScene::didCheckSubMaintenance(JSON::Value answer)
{
    mLoadSubMaintenanceInfos(answer);
    if (mCheckSubMaintenance(kShop))
        return mShowSubMaintenanceDialog(
            this, [] {}, mGetSubMaintenanceMessage(kShop));
    checkAge();
}

void ShopScene::checkAge()
{
    ask(Method::kGet, "/users/user_age", &ShopScene::didCheckAge);
}

void ShopScene::didCheckAge(JSON::Value answer)
{
    if (JSON::getBool(answer.getValue("current_user"), "has_birthday")) return handleAge(answer);
    showAgePopup();
}

void ShopScene::handleAge(JSON::Value answer)
{
    if (CommonPopupLayer* popup = agePopup_) popup->noAnimationclose();
    const JSON::Value user = answer.getValue("current_user");
    allowance_ = {JSON::getInteger32(user, "age_range"),
                  JSON::getInteger32(user, "dpoint_payment_this_month")};
    switch (allowance_.ageRange) {
    case 1: return showDiamondShopLayer();
    case 2:
    case 3: break;
    default: return setButtonsVisible(true);
    }

    setButtonsVisible(false);
    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogWithTitle(text("shop_confirm_minor"), text("shop_confirm_minor_title"));
    dialog->mSetTarget(this, [this](KemoDialog* answered) {
        answered->result() == KemoDialog::kYes ? showDiamondShopLayer() : setButtonsVisible(true);
    });
    dialog->mShowDialog(this);
}

void ShopScene::showAgePopup()
{
    constexpr float kHeight = 250, kFadeSeconds = 0.55f;
    setButtonsVisible(false);

    const Ref<Layer> content = Layer::create();
    const auto write = [&](const char* key, float size, Point place) {
        FontDefinition looks{.size = size, .box = {254, 0}, .align = Align::Left};
        put(content, KemoLabelTTF::create(text(key), looks), place, Anchor::kLeft)->run(fadeIn(kFadeSeconds));
    };
    write("shop_confirm_age", 14, {33, 320});
    write("shop_confirm_age_label_0", 12, {70, 220});
    write("shop_confirm_age_label_1", 12, {70, 200});
    write("shop_confirm_age_label_2", 12, {70, 180});

    const Ref<EditBox> birthday = EditBox::create(
        {260, 24}, Ny9Sprite::createWithFile("userinfo_txtarea_0001.png", 48), "TT_NewCezanne-M", 14);
    birthday->setTextColour(kWhite);
    birthday->setPlaceholder(text("shop_birth_example"));
    birthday->setMaxLength(kBirthdayLength);
    birthday->setKeyboard(Keyboard::Text, ReturnKey::Done);
    birthday_ = put(content, birthday, {View::kCentre.x, 255});

    const Ref<MenuItemSpriteButton> ok =
        MenuItemSpriteButton::create("cmn_btn_ok.png", bind(this, &ShopScene::tapBirthday));
    ok->setPosition(View::kCentre.x, 145);
    content->addChild(MenuSpriteButtonKemo::create({ok}));

    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle(text("shop_confirm_age_title"));
    popup->setLayer(content, kHeight, {});
    popup->setCloseButtonCallback(bind(this, [this] { setButtonsVisible(true); }));
    popup->showPopup(this);
    agePopup_ = popup;
}

void ShopScene::tapBirthday()
{
    const std::string typed = birthday_->text();
    if (!isBirthday(typed)) return tell(text("shop_birth"));
    const int date = std::stoi(typed);
    confirm(text("shop_confirm_birth") + "\n" +
                text("shop_confirm_birth_day", {date / 10'000, date / 100 % 100, date % 100}) + "\n" +
                text("shop_confirm_birth_warning"),
            "", &ShopScene::sendBirthday);
}

void ShopScene::sendBirthday()
{
    ask(Method::kPut, "/users/user_age", {{"birthday", birthday_->text()}}, &ShopScene::didSendBirthday);
}

void ShopScene::didSendBirthday(JSON::Value answer)
{
    if (JSON::getString(answer, "status") != "ok")
        return Refusal{.message = JSON::getString(answer, "message")}.tell(this);
    ask(Method::kGet, "/users/user_age", &ShopScene::handleAge);
}
