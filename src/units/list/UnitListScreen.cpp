#include "units/list/UnitListScreen.h"

#include "engine/action/actions.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

void UnitListScreen::buildFrame()
{
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
}

// The units
// ----------------------------------------------------------------------------------------------------

void UnitListScreen::requestUnits(const ScreenCall<>& then)
{
    constexpr float kLittle = 0.01f;
    const auto goOn = [then](UnitListScreen& screen, JSON::Value answer) {
        HeaderData::takeCurrentUser(answer);
        then(screen);
    };
    run(sequence({delay(kLittle), call(bind(this, [this, goOn] { Fresh::units(*this, goOn); }))}));
}

UnitListScreen::Units UnitListScreen::ownedUnits(const std::function<bool(const UserCardInfo&)>& isWanted)
{
    return UnitCacheController::getUnitCacheController().select(isWanted);
}

// The list
// ----------------------------------------------------------------------------------------------------

UnitTableLayer* UnitListScreen::addList(UnitTableLayer::Context context, UnitTableLayer::Dial dial,
                                        const Ref<UnitTableMode>& mode)
{
    removeList();
    dial_ = dial;
    Ref<UnitTableLayer> list = UnitTableLayer::create(this, context);
    if (mode) list->setTableMode(mode);
    list->setDirectCallbackMode(true);
    list->setUnitLongTouchCallback([this](const UserCardInfo& unit) { showDetail(unit); });
    list->setChangedSortTypeCallback(bind(this, &UnitListScreen::showUnitSortType));
    addChild(list, kListZ, kListTag);
    return list;
}

void UnitListScreen::listUnits(Units units, bool graysOutFavorites)
{
    const UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    list()->setUnits(std::move(units));
    list()->setLabelNewUnits(cache.latestIds());
    list()->setLabelDeckUnits(cache.deckIds());
    list()->setFavoriteUnits(graysOutFavorites);
}

void UnitListScreen::grayOutUnitsInUse()
{
    const UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    for (int64_t id : cache.deckIds())
        list()->addGrayOutCardID(id);
    for (int64_t id : cache.supportIds()) {
        list()->addGrayOutCardID(id);
        if (!cache.deckIds().contains(id)) list()->setSupportLabel(id);
    }
}

void UnitListScreen::showUnitSortType()
{
    list()->showSortButton(MainFrame::foot(this), dial_);
}

void UnitListScreen::showBoxStatus()
{
    tellsBoxStatus_ = true;
    const HeaderData& player = HeaderData::getData();
    MainFrame::title(this)->showSubtext(
        fill(commonText("unit_list_box_status"), {player.getCardCount(), player.getCardCapacity()}));
}

void UnitListScreen::onEnter()
{
    if (tellsBoxStatus_ && list()) showBoxStatus();
}

// The detail
// ----------------------------------------------------------------------------------------------------

void UnitListScreen::showDetail(const UserCardInfo& unit)
{
    UnitInfoLayer::open(this, unit, bind(this, &UnitListScreen::backFromDetail),
                        {.isShowFavorite = offersFavorite()});
}
