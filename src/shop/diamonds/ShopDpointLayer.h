#pragma once

#include "engine/scene/layer.h"
#include "game/core/loading/LoadingLock.h"
#include "game/ui/list/RowButtons.h"
#include "shop/diamonds/GoodsInfo.h"
#include "shop/purchase/PaymentProcess.h"

#include <memory>

class KemoDialog;
class ShopScene;

/// The diamonds that the player may buy, and the purchase under way. During a sale its banner stands above.
class ShopDpointLayer : public engine::Layer, private SinkingRows, public pym::payment::PaymentUI {
public:
    explicit ShopDpointLayer(ShopScene& shop) : shop_(shop) {}
    ~ShopDpointLayer() override;

    void showListView(const std::vector<GoodsInfo>& goods);
    /// The store is open: buys what the player has chosen.
    void mCallbackSubMaintenanceSelectedOut();

    void update(float seconds) override;

private:
    enum Tag { kListTag = 7, kBannersTag = 9 };
    static constexpr float kBannerFoot = 347;

    engine::Ref<engine::Node> createSettlementRow(float highest);
    static engine::Ref<engine::Node> createRow(const GoodsInfo& goods);
    static engine::Ref<engine::Node> createSaleRow(const GoodsInfo& goods);
    bool sinks(const engine::Node& row) const override { return row.tag() != engine::kNoTag; }
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;

    void requestShowPaymentResultPopUp(pym::payment::PaymentResult result, pym::payment::FailCause cause,
                                       bool isCredited) override;
    engine::Ref<KemoDialog> createSuccessDialog(bool isCredited);
    void paymentProcessEnd();

    // The sales (ShopDpointLayer_sales.cpp)
    void showDiamondSaleBanner();
    void scrollDiamondSaleBanner();

    ShopScene& shop_;
    std::vector<GoodsInfo> goods_;
    GoodsInfo selected_;
    std::unique_ptr<pym::payment::PaymentProcess> process_;
    LoadingLock purchaseLock_;
    int bannerCount_ = 0;
    int shownBanner_ = 0;
    bool glintsRight_ = true; ///< the last one did
};
