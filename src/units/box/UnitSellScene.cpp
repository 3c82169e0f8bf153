#include "units/box/UnitSellScene.h"

#include "engine/director/view.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserCardFavoriteDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/box/UnitAutoSellPopup.h"
#include "units/box/UnitSellSelectorLayer.h"
#include "units/growth/RingGotMessageLayer.h"

#include <algorithm>

using namespace engine;

namespace {

const RegisteredScreen<UnitSellScene> registered("UnitSellScene");

/// Where the warning stands in the question.
constexpr Point kBelowOneLine{50, 274}, kBelowTwoLines{50, 264};

} // namespace

void UnitSellScene::initScene()
{
    buildFrame();
    requestUnits(&UnitSellScene::showUnits);
}

void UnitSellScene::showUnits()
{
    MainFrame::showTitle(this, commonText("unit_sell_title"));
    MainFrame::showFoot(this, "unit", "")->removeBackGround(); // the panel brings a higher one
    showUnitTables();
    UIAnimation::slidIn(list());
    createAutoSellButton();
}

/// Nobody is picked in a new list.
void UnitSellScene::showUnitTables()
{
    UnitTableLayer* table = addList(UnitTableFilter::kSale, UnitTableLayer::kSaleDial);
    table->setTouchEffectEnable(false);
    table->setUnitTapCallback([this](const UserCardInfo& unit) { setSellCard(unit); });
    table->setSortMenuPopupCloseCallback(bind(this, &UnitSellScene::refreshSelectorLayer));
    table->setFilterButtonCallback(bind(this, [this] {
        list()->removeAllSelectedMark();
        updateGetGoldAndRing();
    }));
    listUnits(ownedUnits(), true);
    grayOutUnitsInUse();
    table->sortByStoredSortType();
    showBoxStatus();
    refreshSelectorLayer();
    favorites_ = countFavorites();
}

// --- Picking

void UnitSellScene::setSellCard(const UserCardInfo& unit)
{
    list()->toggleSelectedMark(unit.userCardId, UnitSellSelectorLayer::kMostPicked);
    updateGetGoldAndRing();
}

UnitSale UnitSellScene::selected() const
{
    UnitSale sale;
    for (const int64_t id : list()->marks().selected)
        if (const UserCardInfo* unit = list()->findUnit(id)) sale.add(*unit);
    return sale;
}

void UnitSellScene::updateGetGoldAndRing()
{
    const UnitSale sale = selected();
    bar_->setSelectedCount(sale.count(), sale.money);
}

/// The sort menu may have changed the bar's shape.
void UnitSellScene::refreshSelectorLayer()
{
    if (bar_) bar_->remove();
    const Ref<UnitSellSelectorLayer> bar = make<UnitSellSelectorLayer>();
    bar->setOkButtonCallback(bind(this, &UnitSellScene::sellUnitCards));
    addChild(bar, kListZ);
    bar_ = bar;
    updateGetGoldAndRing();
}

size_t UnitSellScene::countFavorites() const
{
    const UserCardFavoriteDatabase& favorites = *UserCardFavoriteDatabase::getInstance();
    return static_cast<size_t>(std::ranges::count_if(
        list()->units(), [&](const UserCardInfo& unit) { return favorites.isFavorite(unit.userCardId); }));
}

/// Favourites can't be sold, so the list looks different when there's another one.
void UnitSellScene::backFromDetail()
{
    if (countFavorites() == favorites_) return;
    const float scrolled = list()->getScrollViewPerY();
    showUnitTables();
    list()->setScrollViewPerY(scrolled);
}

// --- The sale

void UnitSellScene::sellUnitCards()
{
    const UnitSale sale = selected();
    if (sale.isRare())
        confirmSale(
            sale,
            fill(commonText("unit_sell_rare_confirm"), {UtilFunc::createRarityString(sale.highestRarity)}),
            kBelowTwoLines);
    else
        confirmSale(sale, fill(commonText("unit_sell_confirm"), {sale.count()}), kBelowOneLine);
}

void UnitSellScene::createAutoSellButton()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("unit_btn_bulksale.png", bind(this, &UnitSellScene::openAutoSellMenu)),
        {View::kDesign.width - 20, View::kDesign.height - 63});
    addChild(menu, MainFrame::kNavibarZ);
    UIAnimation::addEaseMoveFrom(menu, {View::kDesign.width, 0}, 0.5f, 50);
}

void UnitSellScene::openAutoSellMenu()
{
    UnitAutoSellPopup::open(
        this,
        BulkSale::of(list()->units(),
                     [this](const UserCardInfo& unit) { return list()->isGrayOutCard(unit); }),
        [this](const std::optional<UnitSale>& sale) { createAutoSellConfirmPopup(sale); });
}

void UnitSellScene::createAutoSellConfirmPopup(const std::optional<UnitSale>& sale)
{
    if (sale && sale->count() > 0)
        return confirmSale(*sale, fill(commonText("unit_sell_confirm"), {sale->count()}), kBelowOneLine);
    KemoDialog::createDialogOK(commonText(sale ? "unit_auto_sell_zero" : "unit_auto_sell_no_sel"))
        ->mShowDialog(this);
}

void UnitSellScene::confirmSale(const UnitSale& sale, const std::string& question, Point warningPlace)
{
    constexpr FontDefinition kWarning{
        .box = {215, 0}, .align = Align::Left, .vertical = VerticalAlign::Top, .shadow = kStandardShadow};
    const Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitle(question, "ユニット売却");
    put(dialog, KemoLabelTTF::create(commonText("unit_auto_sell_warning"), kWarning), warningPlace,
        Anchor::kUpperLeft, 5);
    dialog->mSetTarget(this, [this, sale](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) sell(sale);
    });
    dialog->mShowDialog(this);
}

void UnitSellScene::sell(const UnitSale& sale)
{
    using gorvanApp::util::CXJsonValue;
    ask(Method::kPost, "/user_cards/disposal",
        {{"target_ids", CXJsonValue::Array(sale.userCardIds.begin(), sale.userCardIds.end())}},
        [sale](UnitSellScene& screen) { screen.didSell(sale); });
}

void UnitSellScene::didSell(const UnitSale& sale)
{
    UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    cache.deleteCache({sale.userCardIds.begin(), sale.userCardIds.end()});
    cache.setNeedsUpdate(true);
    const HeaderData& player = HeaderData::getData();
    const int64_t room = player.getMaxMoney() - player.getMoney();
    MainFrame::header(this)->getView()->addMoney(static_cast<int32_t>(std::min(sale.money, room)));

    const Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK(fill(commonText("unit_sell_result"), {sale.money}));
    dialog->mSetTarget(this, [this, rings = sale.rings] { finishSellUnit(rings); });
    dialog->mShowDialog(this);
}

void UnitSellScene::finishSellUnit(int32_t rings)
{
    RingGotMessageLayer::open(this, rings,
                              "R以上のユニットを売却したことにより\nグリムロックリングを獲得しました。",
                              {.close = bind(this, &UnitSellScene::reopen),
                               .exchange = bind(this, &UnitSellScene::goRingExchangeScene)});
}

void UnitSellScene::reopen()
{
    ScreenRegister::open("UnitSellScene");
}

void UnitSellScene::goRingExchangeScene()
{
    reopen();
    ScreenRegister::open("RingExchangeScene", ScreenChange::Push);
}
