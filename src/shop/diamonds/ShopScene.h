#pragma once

#include "game/core/loading/LoadingLock.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/net/Transaction.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/SubMaintenanceControl.h"
#include "game/core/text/fill.h"
#include "shop/diamonds/GoodsInfo.h"

class CommonPopupLayer;
class KemoDialog;
namespace engine {
class EditBox;
}

/// The shop: diamonds for money, and what diamonds pay for.
///
/// The way to the diamonds leads past the question of age, since young players may spend only so much in a
/// month. `ShopDpointLayer` then lists them and sells them.
class ShopScene : public gorvanBase::GXScene<ShopScene>,
                  public HttpJsonloaderDelegate<ShopScene>,
                  public SubMaintenanceControl {
public:
    void initScene() override;

    /// The four services; leaves the list of diamonds.
    void showContents();
    /// Asks whether the store is open, and calls the list back when it is.
    void getSubMaintenanceSelectedInfoFromServer();
    /// After a purchase: the player's numbers, what they have spent, and what is still on sale.
    void reloadUserDataFromServer();
    void refreshHeader();

private:
    enum ButtonTag { kDiamondTag = 5, kStaminaTag, kUnitBoxTag, kKeptTeamTag, kRegulationTag = 21 };
    static constexpr int kMenuTag = 4;
    static constexpr int kGoodsTag = 16;

    void didLoadUser(JSON::Value answer);
    void createShopButton();
    void addSaleBatch(engine::Node* button);
    void setUnusedButtonEnable(bool enable);
    void setButtonsVisible(bool visible);
    void tapShopButton(ButtonTag tag);

    // Age (ShopScene_age.cpp)
    void didCheckSubMaintenance(JSON::Value answer);
    void checkAge();
    void didCheckAge(JSON::Value answer);
    void handleAge(JSON::Value answer);
    void showAgePopup();
    void tapBirthday();
    void sendBirthday();
    void didSendBirthday(JSON::Value answer);

    // Diamonds (ShopScene_goods.cpp)
    void showDiamondShopLayer();
    void requestGoods();
    void didLoadGoods(JSON::Value answer);
    void setUpShopItems();
    void tellAndGoBack(const char* key);
    void didReloadUser(JSON::Value answer);
    void didReloadPayment(JSON::Value answer);

    // What diamonds pay for (ShopScene_services.cpp)
    void staminaRecoveryConfirmPopup(const Transaction& offered, JSON::Value answer);
    void cardBoxExpansionConfirmPopup(const Transaction& offered, JSON::Value answer);
    void showSavedDeckExpansionConfirmPopup(const Transaction& offered, JSON::Value answer);
    void askToPay(const Transaction& offered, const engine::Ref<KemoDialog>& dialog,
                  void (ShopScene::*done)());
    void didRecoverStamina();
    void didExpandCardBox();
    void didExpandSavedDeck();
    void pay(int32_t price);

    void tell(const std::string& text);
    /// From the dictionary, with numbers in it.
    static std::string text(const char* key, std::initializer_list<FillValue> values = {});

    bool comesFromBattle_ = false; ///< which waits for diamonds
    std::vector<GoodsInfo> goods_;
    Allowance allowance_;
    LoadingLock waitsForStore_;
    Transaction offered_;
    int32_t savedDeckPrice_ = 0;
    engine::Weak<CommonPopupLayer> agePopup_;
    engine::EditBox* birthday_ = nullptr; ///< in the popup
};
