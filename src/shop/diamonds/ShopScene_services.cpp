// What diamonds pay for: stamina, and room for units and teams.

#include "game/core/records/GameStruct.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserInfo.h"
#include "game/core/settings/GameData.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "shop/diamonds/ShopScene.h"

using namespace engine;

namespace {

constexpr int32_t kPrice = 1;
constexpr int32_t kPlacesForUnits = 5;

HeaderData& player()
{
    return HeaderData::getData();
}

/// A number that stands out in a dialog's text.
void addCount(KemoDialog& dialog, const std::string& count, Point place)
{
    put(&dialog, KemoLabelTTF::create(count, {.size = 12, .colour = {232, 165, 56}}), place, Anchor::kCentre,
        10);
}

Ref<KemoDialog> question(const std::string& text, const std::string& title, const char* kind)
{
    return KemoDialog::createDialogWithTitleShop(text, title, player().getPoint(), kind);
}

} // namespace

void ShopScene::staminaRecoveryConfirmPopup(const Transaction& offered, JSON::Value)
{
    if (player().getPoint() < kPrice) return tell(text("shop_error_diamond_count"));
    if (player().getCurrentStamina() >= player().getMaxStamina())
        return tell(text("stamina_recovery_max_error"));
    askToPay(offered,
             question(text("stamina_recovery_confirm", {player().getPoint()}), text("stamina_recovery_title"),
                      "stamina"),
             &ShopScene::didRecoverStamina);
}

void ShopScene::cardBoxExpansionConfirmPopup(const Transaction& offered, JSON::Value)
{
    const int32_t places = player().getCardCapacity();
    const int32_t most = GameStruct::sCurrentUserReservdword.maxCardCapacity;
    if (places >= most) return tell(text("box_expansion_max_error", {most}));
    if (player().getPoint() < kPrice) return tell(text("shop_error_diamond_count"));

    const Ref<KemoDialog> dialog =
        question(text("box_expansion_confirm", {places}), text("box_expansion_title"), "unitbox");
    addCount(*dialog, text("box_expansion_confirm_count"), {130, 268});
    askToPay(offered, dialog, &ShopScene::didExpandCardBox);
}

void ShopScene::showSavedDeckExpansionConfirmPopup(const Transaction& offered, JSON::Value answer)
{
    const int32_t teams = player().getKeptDeckCount();
    const int32_t most = player().getKeptDeckCapacity();
    savedDeckPrice_ = JSON::getInteger32(answer, "use_point");
    if (teams >= most) return tell(text("saved_deck_expansion_max_error", {most}));
    if (player().getPoint() < savedDeckPrice_) return tell(text("shop_error_diamond_count"));

    const Ref<KemoDialog> dialog = question(text("saved_deck_expansion_confirm", {savedDeckPrice_, teams}),
                                            text("saved_deck_expansion_title"), "saveddeck");
    addCount(*dialog, text("saved_deck_expansion_confirm_count", {1}), {136, 270});
    askToPay(offered, dialog, &ShopScene::didExpandSavedDeck);
}

void ShopScene::askToPay(const Transaction& offered, const Ref<KemoDialog>& dialog, void (ShopScene::*done)())
{
    offered_ = offered;
    dialog->mSetTarget(this, [this, done](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes && offered_.hasId()) offered_.execute(*this, done);
    });
    dialog->mShowDialog(this);
}

void ShopScene::pay(int32_t price)
{
    GameData::getInstance().dpoint = player().addPoint(-price);
    refreshHeader();
}

void ShopScene::didRecoverStamina()
{
    player().staminaRecoveryAll(true);
    pay(kPrice);
    tell(text("stamina_recovery_result"));
}

void ShopScene::didExpandCardBox()
{
    const int32_t before = player().getCardCapacity();
    player().setCardCapacity(before + kPlacesForUnits);
    UnitCacheController::getUnitCacheController().setNeedsUpdate(true);
    pay(kPrice);

    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(text("box_expansion_result", {before}));
    addCount(*dialog, text("box_expansion_result_diamond_count", {before + kPlacesForUnits}), {185, 273});
    dialog->mShowDialog(this);
}

void ShopScene::didExpandSavedDeck()
{
    const int32_t before = player().getKeptDeckCount();
    player().setKeptDeckCount(before + 1);
    pay(savedDeckPrice_);

    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(text("saved_deck_expansion_result", {before}));
    addCount(*dialog, text("saved_deck_expansion_result_diamond_count", {before + 1}), {185, 273});
    dialog->mShowDialog(this);
}
