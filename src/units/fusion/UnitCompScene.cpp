#include "units/fusion/UnitCompScene.h"

#include "engine/action/actions.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/Pause.h"
#include "game/ui/layer/MainFrame.h"
#include "units/fusion/UnitCompConfirmLayer.h"
#include "units/fusion/UnitCompExecuteScene.h"
#include "units/fusion/UnitSlaveSelectorLayer.h"
#include "units/growth/GrowthChoice.h"
#include "units/list/UnitTableLayerPopup.h"

#include <algorithm>
#include <array>

using namespace engine;

namespace {

const RegisteredScreen<UnitCompScene> registered("UnitCompScene");

/// Screens whose place fusion takes: there's nothing of theirs to go back to.
constexpr std::array<std::string_view, 4> kReplaced = {"UnitLimitScene", "UnitCompExecuteScene",
                                                       "UnitCompScene", "RedirectScene"};

} // namespace

void UnitCompScene::initScene()
{
    backToUnitMenu_ = std::ranges::count(kReplaced, ScreenRegister::runningName()) > 0;
    fusion_.base.userCardId = std::exchange(GrowthChoice::sMasterUserCardId, 0);
    buildFrame();
    requestUnits(&UnitCompScene::setupData);
}

void UnitCompScene::setupData()
{
    if (const UnitCacheController::Units* cache = UnitCacheController::getUnitCacheController().getCache())
        units_ = *cache;
    fusion_.money = HeaderData::getData().getMoney();
    const auto base = units_.find(fusion_.base.userCardId);
    if (base == units_.end()) return createUnitTableLayerAnimIn();
    fusion_.base = base->second;
    createConfirmLayerFromLeft();
}

void UnitCompScene::backToMenu()
{
    if (!backToUnitMenu_) return popScene();
    ScreenRegister::open("UnitMenuScene", ScreenChange::Top);
}

void UnitCompScene::changeFace(Side to, Face next)
{
    if (pause_) return; // a button that was tapped just before
    pause_ = Pause::begin(this);
    if (list()) list()->hidePopup();
    for (Node* seen : {static_cast<Node*>(list()), child(kConfirmTag)})
        if (seen) UIAnimation::slidOut(seen, {}, to);
    UIAnimation::rollUp(MainFrame::title(this));
    UIAnimation::shrink(MainFrame::foot(this));
    run(sequence(
        {delay(UIAnimation::getDefaultDuration()), call(bind(this, [this, next] { showFace(next); }))}));
}

void UnitCompScene::showFace(Face face)
{
    std::exchange(pause_, nullptr)->remove();
    removeList();
    removeChild(kConfirmTag);
    if (bar_) bar_->remove();
    (this->*face)();
}

/// The units aren't as the game thought.
void UnitCompScene::httpRefusedCallback(const Refusal& refusal)
{
    UnitCacheController::getUnitCacheController().resetCache();
    refusal.tell(this, {}, [] { ScreenRegister::open("UnitCompScene"); });
}

// The list of all units
// ----------------------------------------------------------------------------------------------------

void UnitCompScene::createUnitTableLayerAnimIn()
{
    createUnitTableLayer();
    UIAnimation::slidIn(list());
}

void UnitCompScene::createUnitTableLayerAnimBack()
{
    createUnitTableLayer();
    UIAnimation::slidIn(list(), UIAnimation::kLeft);
}

void UnitCompScene::createUnitTableLayer()
{
    constexpr int kPopupZ = 6;
    isSlaveSelectMode_ = false;
    removeChild(kConfirmTag);
    MainFrame::showTitle(this, commonText("comp_base_select_title"));
    MainFrame::showFoot(this, "unit", "composition_base_select", bind(this, &UnitCompScene::backToMenu));
    showBoxStatus();

    UnitTableLayer* table = addList(UnitTableFilter::kUnits, UnitTableLayer::kFusionDial);
    table->setDirectCallbackMode(false);
    table->setPopupZOrder(kPopupZ);
    table->setUnitTapCallback([this](const UserCardInfo& unit) { setMasterCard(unit); });
    const auto isFree = [this](const UserCardInfo& unit) {
        return std::ranges::count(fusion_.materials, unit.userCardId, &UserCardInfo::userCardId) == 0;
    };
    listUnits(ownedUnits(isFree));
    for (const UserCardInfo& unit : table->units())
        if (unit.level >= unit.maxLevel && !unit.commandSkill.isPresent())
            table->addGrayOutCardID(unit.userCardId);
    table->sortByStoredSortType();
}

void UnitCompScene::setMasterCard(const UserCardInfo& unit)
{
    fusion_.base = unit;
    if (unit.level < unit.maxLevel) return requestSlaveUserCards(&UnitCompScene::endSetMasterCard);
    const Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitle(commonText("comp_max_level_use_confirm"),
                                                                     "Lv.Maxのユニットを選択しています");
    dialog->mSetTarget(this, [this](KemoDialog* answered) {
        answered->result() == KemoDialog::kYes ? requestSlaveUserCards(&UnitCompScene::endSetMasterCard)
                                               : chooseAgain();
    });
    dialog->mShowDialog(this);
}

void UnitCompScene::chooseAgain()
{
    if (UnitTableLayerPopup* popup = list()->getPopup())
        popup->setBtnEnable(UnitTableLayerPopup::kSelect, true);
}

// The fusion as it stands
// ----------------------------------------------------------------------------------------------------

void UnitCompScene::createConfirmLayer(Side from)
{
    constexpr int kZ = 0;
    removeChild(kConfirmTag);
    MainFrame::showTitle(this, commonText("comp_confirm_title"));
    MainFrame::showFoot(this, "unit", "composition_confirm",
                        bind(this, &UnitCompScene::backCreateUnitTableLayer));

    // The player may have chosen them for another base.
    std::erase_if(fusion_.materials, [this](const UserCardInfo& unit) { return !fusion_.gainsFrom(unit); });
    const Ref<UnitCompConfirmLayer> layer = UnitCompConfirmLayer::create(
        fusion_, {.base = bind(this, &UnitCompScene::showUnitListForMasterCard),
                  .baseHeld = bind(this, [this] { showDetail(fusion_.base); }),
                  .material = bind(this, &UnitCompScene::showUnitListForSlaveCard),
                  .execute = bind(this, &UnitCompScene::tryCompositionExecute),
                  .limitBreak = bind(this, &UnitCompScene::replaceLimit)});
    addChild(layer, kZ, kConfirmTag);
    UIAnimation::slidIn(layer, from);
}

void UnitCompScene::tryCompositionExecute()
{
    constexpr int32_t kRare = 200;
    const int32_t highest = std::ranges::max(fusion_.materials, {}, &UserCardInfo::rarity).rarity;
    if (highest < kRare) return replaceExecute();
    confirm(fill(commonText("comp_rare_use_confirm"), {UtilFunc::createRarityString(highest)}), "強化",
            &UnitCompScene::replaceExecute);
}

void UnitCompScene::replaceExecute()
{
    UnitCompExecuteScene::sFusion = fusion_;
    replaceScene<UnitCompExecuteScene>();
}

void UnitCompScene::replaceLimit()
{
    GrowthChoice::sSelectedMasterUserCardId = fusion_.base.userCardId;
    ScreenRegister::open("UnitLimitScene");
}
