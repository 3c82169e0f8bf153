/*
 * Leads from the list of units to the page of one unit. Both the balloon and the page draw on
 * unit_ and needs_, which are filled together once the server has told what the next break needs.
 * The id in GrowthChoice outlives this screen, so coming back from enhancing, from the item
 * exchange or from a finished break leads straight to the same unit's page instead of the list.
 */
#include "units/limitbreak/UnitLimitScene.h"

#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "units/growth/GrowthChoice.h"
#include "units/items/UnitLimitBreakItemPopup.h"
#include "units/limitbreak/UnitLimitMenuLayer.h"
#include "units/limitbreak/UnitLimitResultScene.h"
#include "units/limitbreak/UnitLimitSimpleMenuLayer.h"
#include "units/list/UnitTableRowModes.h"

using namespace engine;

namespace {

const RegisteredScreen<UnitLimitScene> registered("UnitLimitScene");

// Serves both as the filter of the list and as the test of a unit chosen earlier. With a maximum
// of 4, a count of 3 passes and a count of 4 doesn't.
bool canBreakLimit(const UserCardInfo& unit)
{
    return unit.limitBreakCount < unit.limitBreakMaxCount;
}

} // namespace

UnitLimitScene::UnitLimitScene()
    : GrowthListScreen({.title = commonText("limit_base_select_title"),
                        .advice = "limit_break_base_select",
                        .nobody = commonText("limit_base_nothing"),
                        .nobodyTitle = "限界突破できるユニットがいません"})
{
}

void UnitLimitScene::initScene()
{
    // An old choice counts only on the way back from these three screens. It has to be dropped
    // before the units are requested, because didSuccessGetUnits() reads it to decide between list
    // and page.
    if (!comesFrom({"UnitCompScene", "ExchangeItemSelectScene", "UnitLimitResultScene"})) forgetChoice();
    buildFrame();
    requestUnits(&UnitLimitScene::didSuccessGetUnits);
}

void UnitLimitScene::didSuccessGetUnits()
{
    // Null when nothing is chosen or the chosen unit is no longer among the cached ones; the list
    // is shown then.
    const UserCardInfo* chosen =
        UnitCacheController::getUnitCacheController().find(GrowthChoice::sSelectedMasterUserCardId);
    if (!chosen) {
        showList(UIAnimation::kRight);
    } else if (canBreakLimit(*chosen)) {
        requestLimitbreakDataSet(*chosen, &UnitLimitScene::createConfirmLayer);
    } else {
        // A wholly broken unit has no next break to ask about, so no request is sent. Using the
        // unit as its own `after` makes both sides of the page agree, and with no materials in
        // needs_ the page says that the last break is reached.
        unit_ = needs_.after = *chosen;
        createConfirmLayer();
    }
    explainAbilities();
}

// --- The list

void UnitLimitScene::addUnits(bool inCoins)
{
    const Ref<UnitTableMode> coins = UnitTableLimitBreakGridMode::create(true);
    const Ref<UnitTableMode> rows = UnitTableLimitBreakAbilityListMode::create();
    addList(UnitTableFilter::kLimitBreak, UnitTableLayer::kNoDial, inCoins ? coins : rows);
    listUnits(ownedUnits(canBreakLimit));
    // A tap doesn't open the balloon at once: the needs are requested first, and the balloon
    // follows with the answer.
    addBalloons(inCoins ? BalloonList::kGrid : BalloonList::kRows, [this](const UserCardInfo& unit) {
        requestLimitbreakDataSet(unit, &UnitLimitScene::createSimpleMenuLayer);
    });
}

void UnitLimitScene::forgetChoice()
{
    GrowthChoice::sSelectedMasterUserCardId = 0;
}

void UnitLimitScene::requestLimitbreakDataSet(const UserCardInfo& unit, void (UnitLimitScene::*then)())
{
    ask(Method::kGet, fill("/composition_limit_breaks/?master_user_card_id=%d", {unit.userCardId}),
        [unit, then](UnitLimitScene& screen, JSON::Value answer) {
            HeaderData::takeCurrentUser(answer);
            screen.unit_ = unit;
            screen.needs_ = LimitBreakNeeds::read(answer);
            (screen.*then)();
        });
}

void UnitLimitScene::createSimpleMenuLayer()
{
    // The answer can come when there are no balloons to show it in.
    if (!balloons_) return;
    const Ref<GrowthBalloon> balloon = UnitLimitSimpleMenuLayer::create(
        unit_, needs_, balloons_->tailX(),
        {.showDetail = bind(this, &UnitLimitScene::moveUnitTableToConfirmSub),
         .showMaterial = [this](const GrowthItem& material) { pushMaterial(material); }});
    balloons_->show(balloon, balloon->calcMessageOffsetY());
}

// --- The page of one unit

void UnitLimitScene::moveUnitTableToConfirmSub()
{
    // The balloon goes before the list leaves. Storing the id here is what lets a later return to
    // this screen open the page directly.
    balloons_->remove();
    GrowthChoice::sSelectedMasterUserCardId = unit_.userCardId;
    leaveList(&UnitLimitScene::createConfirmLayer);
}

void UnitLimitScene::createConfirmLayer()
{
    showPage(UnitLimitMenuLayer::create(
                 unit_, needs_,
                 {.execute = bind(this, &UnitLimitScene::changeSceneToUnitLimitResult),
                  .enhance = bind(this, &UnitLimitScene::enhance),
                  .showMaterial = [this](const GrowthItem& material) { pushMaterial(material); }}),
             commonText("limit_confirm_title"), "limit_break_base_confirm");
}

void UnitLimitScene::pushMaterial(const GrowthItem& material)
{
    UnitLimitBreakItemPopup::createUI(*this, material);
}

void UnitLimitScene::changeSceneToUnitLimitResult()
{
    // The unit must be handed over before the scene is replaced, since the result screen sends its
    // request from this field when it starts.
    UnitLimitResultScene::sMasterCard = unit_;
    replaceScene<UnitLimitResultScene>();
}

void UnitLimitScene::enhance()
{
    // This is another field than sSelectedMasterUserCardId: it hands the unit to the enhancing
    // screen, while the selected id stays for the way back.
    GrowthChoice::sMasterUserCardId = unit_.userCardId;
    ScreenRegister::open("UnitCompScene");
}
