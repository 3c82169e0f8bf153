/*
 * Lists the units that have ability slots and leads from a tapped one to a page where its levels
 * are chosen. The units are requested first and the slot data of one unit second; that answer
 * fills data_, from which the page is built. Once the result screen has closed, both requests run
 * again and decide whether the page is rebuilt or the list returns. The chosen id is static, so it
 * outlives the scene object and lets showUnits() reopen the page after an item exchange.
 */
#include "units/slots/AbilitySlotLvUpScene.h"

#include "game/core/config/LiteralReader.h"
#include "game/core/input/TouchUtil.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "units/items/UnitLimitBreakItemPopup.h"
#include "units/slots/AbilitySlotLvUpConfirmLayer.h"
#include "units/slots/AbilitySlotLvUpResultScene.h"

using namespace engine;

namespace {

const RegisteredScreen<AbilitySlotLvUpScene> registered("AbilitySlotLvUpScene");

/// The chosen unit, while the player is on its page or exchanges items for it; 0 on the list.
int64_t sSelectedMasterUserCardId = 0;

// Either condition is enough. With a maximum of 4, a unit with 1 limit break is left out and one
// with 2 is listed; a unit whose maximum is 0 gets in only through an open special slot.
bool hasSlots(const UserCardInfo& unit)
{
    return (unit.limitBreakMaxCount > 0 &&
            unit.limitBreakCount >= AbilitySlotLvUpScene::kOpenAbilitySlotLimitBreakCount) ||
           unit.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotOpen;
}

std::string textOf(const char* key)
{
    return LiteralReader::create("ability_slot_strengthen").getString(key);
}

} // namespace

AbilitySlotLvUpScene::AbilitySlotLvUpScene()
    : GrowthListScreen({.title = textOf("ability_slot_lv_up_select_title"),
                        .advice = "ability_slot_lv_up_base_select",
                        .nobody = textOf("ability_slot_lv_up_error_message"),
                        .nobodyTitle = textOf("ability_slot_lv_up_error_title")},
                       Looks::Coins)
{
}

void AbilitySlotLvUpScene::initScene()
{
    // Has to happen before the units are requested, since showUnits() reads the id. A leftover
    // from an earlier visit would skip the list.
    if (!comesFrom({"ExchangeItemSelectScene"})) forgetChoice();
    buildFrame();
    requestUnits(&AbilitySlotLvUpScene::showUnits);
}

/// A second finger could choose another level while the first one confirms.
void AbilitySlotLvUpScene::onEnter()
{
    GrowthListScreen::onEnter();
    TouchUtil::getInstance()->setMode(TouchUtil::Mode::FirstFinger);
}

void AbilitySlotLvUpScene::onExit()
{
    // The mode belongs to a shared instance and not to this screen, so without this line the next
    // screen would be left with one finger.
    TouchUtil::getInstance()->setMode(TouchUtil::Mode::EveryFinger);
    GrowthListScreen::onExit();
}

void AbilitySlotLvUpScene::showUnits()
{
    const UserCardInfo* chosen =
        UnitCacheController::getUnitCacheController().find(sSelectedMasterUserCardId);
    // A chosen unit that is gone, or has no slots by its present record, leads to the list just as
    // no choice does.
    if (!chosen || !hasSlots(*chosen)) return showList(UIAnimation::kRight);
    requestAbilitySlotLvUpDataSet(*chosen, &AbilitySlotLvUpScene::showConfirmLayer);
}

void AbilitySlotLvUpScene::addUnits(bool)
{
    addList(UnitTableFilter::kUnits, UnitTableLayer::kSlotLevelDial);
    listUnits(ownedUnits(hasSlots));
    list()->setUnitTapCallback([this](const UserCardInfo& unit) {
        // The list is on screen here and has to be left first, while showUnits() goes straight to
        // showConfirmLayer().
        requestAbilitySlotLvUpDataSet(unit, &AbilitySlotLvUpScene::leaveForConfirmation);
    });
}

void AbilitySlotLvUpScene::forgetChoice()
{
    sSelectedMasterUserCardId = 0;
}

void AbilitySlotLvUpScene::requestAbilitySlotLvUpDataSet(const UserCardInfo& unit,
                                                         void (AbilitySlotLvUpScene::*then)())
{
    // The unit is copied into the closure, so reading the answer doesn't depend on the caller's
    // reference. `then` runs after data_ has been replaced and may rely on it.
    ask(Method::kGet, fill("/user_cards/%lld/ability_slots", {unit.userCardId}),
        [unit, then](AbilitySlotLvUpScene& screen, JSON::Value answer) {
            HeaderData::takeCurrentUser(answer);
            screen.data_ = AbilitySlotLvUpData::read(answer, unit);
            (screen.*then)();
        });
}

Ref<Node> AbilitySlotLvUpScene::createConfirmLayer()
{
    // Noted each time a page is built, so that an exchange started from it finds the way back to
    // this unit.
    sSelectedMasterUserCardId = data_.unit.userCardId;
    return AbilitySlotLvUpConfirmLayer::create(
        data_,
        {.execute = [this](const AbilitySlotLvUpData& chosen) { changeSceneToAbilitySlotLvUpResult(chosen); },
         .showMaterial = [this](const GrowthItem& item) { UnitLimitBreakItemPopup::createUI(*this, item); }});
}

void AbilitySlotLvUpScene::showConfirmLayer()
{
    showPage(createConfirmLayer(), textOf("ability_slot_lv_up_confirm_title"), "");
}

void AbilitySlotLvUpScene::changeSceneToAbilitySlotLvUpResult(const AbilitySlotLvUpData& chosen)
{
    // The order must be complete before the push, as the result screen reads it in initScene(). It
    // holds its own copy of the data, so the page that supplied `chosen` can be removed later.
    AbilitySlotLvUpResultScene::sOrder = {.data = chosen,
                                          .ended = bind(this, [this] {
                                              page()->remove(); // its levels and prices are outdated
                                              requestUnits(&AbilitySlotLvUpScene::refreshUnit);
                                          })};
    pushScene<AbilitySlotLvUpResultScene>();
}

void AbilitySlotLvUpScene::refreshUnit()
{
    // data_.unit still is the record from before the raise; only its id is used, to find the
    // current one.
    const UserCardInfo* unit = UnitCacheController::getUnitCacheController().find(data_.unit.userCardId);
    if (!unit) return backToUnitIndex();
    requestAbilitySlotLvUpDataSet(*unit, &AbilitySlotLvUpScene::refreshDataConfirmLayer);
}

/// The player stays with the unit as long as there's something to raise.
void AbilitySlotLvUpScene::refreshDataConfirmLayer()
{
    if (data_.isWhollyRaised())
        backToUnitIndex();
    else
        replacePage(createConfirmLayer());
}

void AbilitySlotLvUpScene::backToUnitIndex()
{
    forgetChoice();
    showList(UIAnimation::kLeft);
}
