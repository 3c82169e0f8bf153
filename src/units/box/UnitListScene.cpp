#include "units/box/UnitListScene.h"

#include "engine/action/actions.h"
#include "framework/ui/CXToast.h"
#include "game/core/records/UserCardFavoriteDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/Pause.h"
#include "game/ui/layer/MainFrame.h"
#include "units/box/UnitBulkSelectorLayer.h"

#include <algorithm>

using namespace engine;

static const RegisteredScreen<UnitListScene> registered("UnitListScene");

void UnitListScene::initScene()
{
    buildFrame();
    requestUnits(&UnitListScene::showScreen);
}

void UnitListScene::showScreen()
{
    MainFrame::showTitle(this, commonText("unit_list_title"));
    MainFrame::showFoot(this, "unit", "unit_list");
    showBoxStatus();
    createModeChangeButton();
    showUnitTables();
}

void UnitListScene::showUnitTables()
{
    UnitTableLayer* list = addList(isPicking_ ? UnitTableFilter::kBulkSelection : UnitTableFilter::kUnits,
                                   UnitTableLayer::kUnitListDial);
    list->setUnitTapCallback([this](const UserCardInfo& unit) { tapUnit(unit); });
    // A long press does nothing then. Without a function it would pick the unit, as a tap does.
    if (isPicking_) list->setUnitLongTouchCallback([](const UserCardInfo&) {});
    list->setTouchEffectEnable(!isPicking_); // it would hold up who picks quickly
    list->setSortMenuPopupCloseCallback(bind(this, &UnitListScene::sortMenuClosed));
    listUnits(ownedUnits(), isPicking_);
    list->sortByStoredSortType();
    UIAnimation::slidIn(list);

    BottomNavibarLayer* foot = MainFrame::foot(this);
    foot->removeMarquee();
    if (!isPicking_) foot->showMarquee("unit", "unit_list");
}

void UnitListScene::tapUnit(const UserCardInfo& unit)
{
    if (!isPicking_) return showDetail(unit);
    list()->toggleSelectedMark(unit.userCardId, UnitBulkSelectorLayer::kMost);
    if (auto* panel = child<UnitBulkSelectorLayer>(kPanelTag))
        panel->setSelectedCount(static_cast<int>(list()->marks().selected.size()));
}

void UnitListScene::backFromDetail()
{
    list()->setFavoriteUnits(false);
}

// Favourites
// ----------------------------------------------------------------------------------------------------

void UnitListScene::createModeChangeButton()
{
    removeChild(kModeButtonTag);
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        isPicking_ ? "unit_btn_favoriteselected.png" : "unit_btn_bulkfavorite.png",
        bind(this, &UnitListScene::modeChangeButtonCallback));
    button->setIsRapid(true);
    button->setPosition(285, 417);
    Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create({button});
    addChild(menu, MainFrame::kNavibarZ, kModeButtonTag);
    UIAnimation::slidIn(menu);
}

void UnitListScene::modeChangeButtonCallback()
{
    isPicking_ = !isPicking_;
    const Ref<Pause> pause = Pause::begin(this);
    UIAnimation::slidOut(child(kModeButtonTag), call(bind(this, &UnitListScene::createModeChangeButton)),
                         UIAnimation::kRight);
    UIAnimation::slidOut(list(), call(bind(this, [this, pause] {
                             pause->remove();
                             showUnitTables();
                         })));
    if (isPicking_) {
        createBulkSelectorLayer();
        UIAnimation::grow(child(kPanelTag));
    } else if (Node* panel = child(kPanelTag)) {
        constexpr float kShrinkSeconds = 0.5f;
        panel->setTag(kNoTag);
        UIAnimation::shrink(panel);
        panel->run(sequence({delay(kShrinkSeconds), removeSelf()}));
    }
}

void UnitListScene::createBulkSelectorLayer()
{
    removeChild(kPanelTag);
    addChild(UnitBulkSelectorLayer::create(bind(this, &UnitListScene::registrationButtonCallBack),
                                           static_cast<int>(list()->marks().selected.size())),
             MainFrame::kNavibarZ, kPanelTag);
}

/// The player may have switched the dial on or off, which changes the panel's shape.
void UnitListScene::sortMenuClosed()
{
    if (isPicking_) createBulkSelectorLayer();
}

void UnitListScene::registrationButtonCallBack()
{
    if (!isPicking_) return; // the panel is on its way out
    const auto count = std::ranges::count_if(list()->marks().selected, [](int64_t id) {
        return UserCardFavoriteDatabase::getInstance()->setFavoriteUserCard(id);
    });
    gorvanApp::ui::CXToast::showMessage(fill("%d体のユニットをお気に入り登録しました", {count}), 0, 1);
    modeChangeButtonCallback();
}
