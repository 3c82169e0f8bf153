#include "shop/diamonds/ShopDpointLayer.h"

#include "engine/director/view.h"
#include "framework/core/log/Log.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/RegulationLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "shop/diamonds/ShopScene.h"
#include "shop/purchase/PaymentProcessManager.h"

#include <algorithm>

using namespace engine;
using namespace pym::payment;

namespace {

constexpr float kTop = 415;
constexpr float kBannerHeight = 60;

constexpr FontDefinition kName{.font = "TT_TelopMin-H",
                               .size = 16,
                               .align = Align::Left,
                               .shadow = FontDefinition::Shadow{.opacity = 100 / 255.0f, .blur = 1}};
constexpr FontDefinition kPrice{.size = 12, .align = Align::Left};

PaymentProcessManager& manager()
{
    return *PaymentProcessManager::getInstance();
}

} // namespace

ShopDpointLayer::~ShopDpointLayer()
{
    paymentProcessEnd();
}

// --- The list

void ShopDpointLayer::showListView(const std::vector<GoodsInfo>& goods)
{
    goods_ = goods;
    removeChild(kListTag);
    showDiamondSaleBanner();
    const float top = bannerCount_ > 0 ? kTop - kBannerHeight : kTop;

    const Ref<GXListView> list = GXListView::create({0, top}, {View::kDesign.width, top - 50});
    list->setMargin(0, 31, 75, 0);
    list->setAllowVariableSizeItem(true);
    list->addItem(createSettlementRow(bannerCount_ > 0 ? kBannerFoot : top));
    for (const GoodsInfo& one : goods_)
        if (one.price > 0) list->addItem(one.initialPoints < 1 ? createRow(one) : createSaleRow(one));
    list->registerEventHandler(this);
    list->buildListView();
    UtilFunc::setScrollViewConfiguration(list->getScrollView());
    list->getScrollView()->addChild(UtilFunc::makeGXScrollBar(list->getScrollView()));
    addChild(list, 6, kListTag);
}

/// The law wants the player to see what diamonds are before buying any. `highest`: above it lies the banner.
Ref<Node> ShopDpointLayer::createSettlementRow(float highest)
{
    constexpr Size kSize{266, 52};
    const Ref<Node> row = Layer::create();
    row->setContentSize(kSize);
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        "cmn_btn_shikinkessai.png", bind(this, [this] { ShopRegulationLayer::show(&shop_); }));
    button->setPosition(kSize.width / 2, kSize.height / 2);
    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create({button});
    menu->setTouchRect({0, 0, View::kDesign.width, highest});
    row->addChild(menu);
    return row;
}

Ref<Node> ShopDpointLayer::createRow(const GoodsInfo& goods)
{
    const Ref<Sprite> row = Sprite::createOrEmpty("shop_btn_purchase.png");
    row->setTag(goods.id);
    put(row, KemoLabelTTF::create(goods.name, kName), {73, 22}, Anchor::kLowerLeft);
    put(row, KemoLabelTTF::create(goods.priceText, kPrice), {214, 18}, Anchor::kLowerLeft);
    return row;
}

Ref<Node> ShopDpointLayer::createSaleRow(const GoodsInfo& goods)
{
    constexpr Colour kYellow{255, 255, 0};
    const Ref<Sprite> row = Sprite::createOrEmpty("shop_btn_purchase_sale.png");
    row->setTag(goods.id);
    const float middle = middleOf(row).y, top = row->contentSize().height;
    put(row, "diamondsale_increase_batch.png", {92, top - 7});
    put(row, KemoLabelTTF::create(goods.name, kName), {73, middle}, Anchor::kLeft);
    put(row, "diamondsale_line.png", {143, middle});
    FontDefinition many = kName;
    many.size = 19;
    many.colour = kYellow;
    put(row, KemoLabelTTF::create(fill("%d個", {goods.points}), many), {162, middle}, Anchor::kLeft);
    put(row, KemoLabelTTF::create(goods.priceText, kPrice), {214, 18}, Anchor::kLowerLeft);
    if (goods.remainingPurchaseCount != 0) {
        put(row, "diamondsale_batch.png", {214, top - 8});
        put(row, KemoLabelTTF::create(fill("あと%d回購入可能", {goods.remainingPurchaseCount}), {.size = 10}),
            {214, top - 8});
    }
    return row;
}

void ShopDpointLayer::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    const auto chosen = std::ranges::find(goods_, args->item->tag(), &GoodsInfo::id);
    if (chosen == goods_.end()) return;
    selected_ = *chosen;
    shop_.getSubMaintenanceSelectedInfoFromServer();
}

// --- The purchase

void ShopDpointLayer::mCallbackSubMaintenanceSelectedOut()
{
    paymentProcessEnd();
    process_ = std::make_unique<PaymentProcess>(*this);
    if (!manager().attachPaymentProcess(process_.get()))
        return requestShowPaymentResultPopUp(PaymentResult::Failed, FailCause::NotForSale, false);
    process_->start(selected_.productId, selected_.id);
    purchaseLock_ = lockForLoading(&shop_);
    startUpdate();
}

void ShopDpointLayer::update(float)
{
    if (process_->proceed()) return;
    stopUpdate();
    paymentProcessEnd();
    shop_.reloadUserDataFromServer();
    purchaseLock_ = nullptr;
}

/// What isn't finished yet goes on in the background.
void ShopDpointLayer::paymentProcessEnd()
{
    if (process_) manager().detachPaymentProcess(process_.get());
    process_ = nullptr;
}

void ShopDpointLayer::requestShowPaymentResultPopUp(PaymentResult result, FailCause cause, bool isCredited)
{
    constexpr const char* kAwaitsApproval =
        "Ask to buy 機能によって、保護者に対し\n購入のリクエスト済です\n"
        "「承認」もしくは「キャンセル」されるまで、新たに購入することはできません";
    purchaseLock_ = nullptr;
    Ref<KemoDialog> dialog;
    switch (result) {
    case PaymentResult::Success: dialog = createSuccessDialog(isCredited); break;
    case PaymentResult::Cancelled: dialog = KemoDialog::createDialogOK("キャンセルしました"); break;
    case PaymentResult::Failed:
        GX_independence_log(kLogTrace, "PaymentProcess", "fail_cause:%d", static_cast<int>(cause));
        dialog = KemoDialog::createDialogOK(
            cause == FailCause::AwaitsApproval ? kAwaitsApproval : "ダイヤを購入できませんでした。 ");
        break;
    }
    dialog->mSetTarget(this, [this](KemoDialog*) {
        if (process_) process_->replyShowPopUp();
    });
    dialog->mShowDialog(&shop_);
}

/// The header changes only when the server has said so: it may still have to be asked again.
Ref<KemoDialog> ShopDpointLayer::createSuccessDialog(bool isCredited)
{
    constexpr FontDefinition kCount{.size = 12, .colour = {232, 165, 56}};
    HeaderData& player = HeaderData::getData();
    const int32_t before = player.getPoint(), after = before + selected_.points;
    const std::string owned = fill("ダイヤ所持数 : %d　⇒", {before});
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK("ダイヤを　　　購入しました。\n\n" + owned);
    put(dialog, KemoLabelTTF::create(fill("%d個", {selected_.points}), kCount), {115, 296}, Anchor::kFoot,
        10);
    KemoLabelTTF* total =
        put(dialog, KemoLabelTTF::create(std::to_string(after), kCount), {190, 273}, Anchor::kCentre, 10);
    constexpr float kTextLeft = 50, kGap = 3;
    const float arrowEnd = kTextLeft + KemoLabelTTF::create(owned, kCount)->contentSize().width;
    total->setPosition(std::max(190.0f, arrowEnd + kGap + total->contentSize().width / 2), 273);
    if (isCredited) {
        player.setPoint(after);
        shop_.refreshHeader();
    }
    return dialog;
}
