// What the store sells, and what has changed after a purchase.

#include "framework/core/log/Log.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "shop/diamonds/ShopDpointLayer.h"
#include "shop/diamonds/ShopScene.h"
#include "shop/purchase/PaymentProcessManager.h"

#include <algorithm>

using namespace engine;
using pym::payment::PaymentProcessManager;

void ShopScene::showDiamondShopLayer()
{
    removeChild(kMenuTag);
    removeChild(kGoodsTag);
    MainFrame::showTitle(this, "ダイヤ購入");
    MainFrame::showBareFoot(this)->showBackButton(bind(this, &ShopScene::showContents));
    addChild(make<ShopDpointLayer>(*this), 0, kGoodsTag);
    requestGoods();
}

void ShopScene::requestGoods()
{
    ask(Method::kGet, "/dpoint/points/android", &ShopScene::didLoadGoods);
}

/// Prices are the store's business: without its word nothing is offered.
void ShopScene::didLoadGoods(JSON::Value answer)
{
    goods_ = GoodsInfo::read(answer);
    std::vector<std::string> productIds;
    for (const GoodsInfo& goods : goods_) {
        GX_independence_log(kLogTrace, "ItemList", "idx=>%d productId=>%s",
                            static_cast<int>(productIds.size()), goods.productId.c_str());
        productIds.push_back(goods.productId);
    }

    waitsForStore_ = lockForLoading(this);
    PaymentProcessManager::getInstance()->requestPaymentDetails(productIds,
                                                                [shop = Weak<ShopScene>(this)](bool loaded) {
                                                                    if (!shop) return;
                                                                    if (!loaded) shop->goods_.clear();
                                                                    shop->setUpShopItems();
                                                                });
}

void ShopScene::setUpShopItems()
{
    waitsForStore_ = nullptr;
    auto* layer = child<ShopDpointLayer>(kGoodsTag);
    if (!layer) return;
    const std::vector<GoodsInfo> affordable = allowance_.affordable(goods_);
    if (affordable.empty() && !goods_.empty()) return tellAndGoBack("shop_minor_limit");
    if (std::ranges::none_of(affordable, [](const GoodsInfo& goods) { return goods.price > 0; }))
        return tellAndGoBack("shop_error_diamond_info");
    layer->showListView(affordable);
}

void ShopScene::tellAndGoBack(const char* key)
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(text(key));
    dialog->mSetTarget(this, &ShopScene::showContents);
    dialog->mShowDialog(this);
}

void ShopScene::getSubMaintenanceSelectedInfoFromServer()
{
    ask(Method::kGet, "/sub_maintenances", [](ShopScene& shop, JSON::Value answer) {
        auto* layer = shop.child<ShopDpointLayer>(kGoodsTag);
        if (!layer) return;
        shop.mLoadSubMaintenanceInfos(answer);
        if (!shop.mCheckSubMaintenance(kShop)) return layer->mCallbackSubMaintenanceSelectedOut();
        mShowSubMaintenanceDialog(
            &shop,
            [shop = Weak<ShopScene>(&shop)] {
                if (shop) shop->showContents();
            },
            shop.mGetSubMaintenanceMessage(kShop));
    });
}

void ShopScene::reloadUserDataFromServer()
{
    ask(Method::kGet, "/users/home", &ShopScene::didReloadUser);
}

void ShopScene::didReloadUser(JSON::Value answer)
{
    HeaderData::takeCurrentUser(answer);
    PersonalDatabase::getInstance()->takeDiamondSales(answer);
    refreshHeader();
    ask(Method::kGet, "/users/user_age", &ShopScene::didReloadPayment);
}

void ShopScene::didReloadPayment(JSON::Value answer)
{
    allowance_.monthlyPayment =
        JSON::getInteger32(answer.getValue("current_user"), "dpoint_payment_this_month");
    requestGoods();
}
