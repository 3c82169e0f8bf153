/*
 * Fills the ability slots of one member together. The panel holds the choice, and the table takes
 * its candidates, marks and remaining cost from it. A tap therefore changes the choice first, and
 * the panel and the marks follow. Nothing is sent until tapSupportSelectorOk() hands over all the
 * ids at once. The panel has to exist before the table is built, because updateUnitList() reads
 * the choice.
 */
#include "units/teamedit/DeckSupporterList.h"

#include "engine/action/actions.h"
#include "game/core/config/VariableSystemFlag.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitAbilityDescriptionLayer.h"
#include "units/teamedit/MemberAttachments.h"
#include "units/teamedit/UnitDeckEditScene.h"
#include "units/teamedit/UnitSupportCollectSelectorLayer.h"

using namespace engine;

namespace {

const RegisteredDeckEditList<DeckSupporterList> registered(DeckEditList::kAbilities);

constexpr Point kResetButtonPosition{290, 415};

} // namespace

void DeckSupporterList::show()
{
    changeNaviSettingForSupportUnitList();
    const Ref<UnitSupportCollectSelectorLayer> panel = make<UnitSupportCollectSelectorLayer>(
        AbilitySlotChoice(member(), UnitSkillAbilityPopupLayer::sSelectedSlot),
        bind(this, &DeckSupporterList::tapSupportSelectorOk));
    // A plain pointer, needed by createUnitTableForSupportUnit() below. The local Ref holds the
    // panel until addChild() takes it.
    panel_ = panel;
    panel->setUpdateCallback(bind(this, &DeckSupporterList::didTapSlot));
    createUnitTableForSupportUnit();
    addChild(panel, 1);
    UIAnimation::grow(panel);
    explainAbilitiesOnce();
}

void DeckSupporterList::changeNaviSettingForSupportUnitList()
{
    NavibarLayer* title = MainFrame::showTitle(&screen_, "アビリティ一括選択");
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("unit_btn_abilityreset.png",
                                     bind(this, &DeckSupporterList::resetAbility)),
        kResetButtonPosition);
    title->addChild(menu, 19);
    BottomNavibarLayer* foot = MainFrame::showBareFoot(&screen_);
    foot->showBackButton(bind(&screen_, &UnitDeckEditScene::backToOverviewButtonCallback));
    foot->removeBackGround(); // the panel brings a higher one
}

void DeckSupporterList::explainAbilitiesOnce()
{
    PersonalDatabase* personal = PersonalDatabase::getInstance();
    if (!personal->userAction().isFirstUnitAbilityEquipmentVisit) return;
    // Cleared before the layer opens, so later visits return at the check above.
    personal->update(&UserAction::isFirstUnitAbilityEquipmentVisit, false);
    UnitAbilityDescriptionLayer::open(&screen_);
}

// --- The list

/// The variable units of gold and silver have filters of their own.
UnitTableLayer::Context DeckSupporterList::context() const
{
    constexpr int32_t kGold = 7, kSilver = 8;
    const UserCardInfo& unit = member().card;
    // Both conditions are needed for a special filter: with the system flag off, a changed unit of
    // element 7 or 8 gets the common one too.
    if (!unit.isVariableChanged || !VariableSystemFlag::getEnableFlag(kVariableFlagSystemSlot))
        return UnitTableFilter::kSupporters;
    return unit.mainElementNumber == kGold     ? UnitTableFilter::kGoldSupporters
           : unit.mainElementNumber == kSilver ? UnitTableFilter::kSilverSupporters
                                               : UnitTableFilter::kSupporters;
}

void DeckSupporterList::createUnitTableForSupportUnit()
{
    mode_ = UnitTableAbilityCollectSelectMode::create();
    addTable(context(), mode_, [this](const UserCardInfo& unit) { tapSupportCallback(unit); });
    offerSorting();
    updateUnitList();
}

void DeckSupporterList::updateUnitList()
{
    // Remembers for which sort of slot the units were picked. reloadUnitTableLayer() compares this
    // with the current slot and picks them anew only when it differs.
    listsForVariableSlot_ = panel_->choice().isCurrentVariable();
    listUnits(nomination().createSupportNomination(screen_.getDeckPosition(), listsForVariableSlot_));
    // Comes before the sort, because it gives the filter the remaining cost and the collected ids
    // that belong to the present choice.
    updateMarks();
    table().sortByStoredSortType();
}

void DeckSupporterList::reloadUnitTableLayer()
{
    if (panel_->choice().isCurrentVariable() != listsForVariableSlot_)
        updateUnitList();
    else if (UnitTableFilter::getInstance()->isFilter(UnitTableFilter::flag(UnitTableFilter::kAffordable)))
        table().sortByStoredSortType();
}

void DeckSupporterList::updateMarks()
{
    const AbilitySlotChoice& choice = panel_->choice();
    const std::vector<int64_t> ids = choice.userCardIds();
    UnitTableFilter* filter = UnitTableFilter::getInstance();
    // The filter is a shared instance, so these values have to be set again after each change of
    // the choice. The mode gets the same remaining cost for its graying out.
    filter->setRemainingCost(choice.remainingCost());
    filter->setCollected({ids.begin(), ids.end()});
    mode_->setSlots(ids, choice.member().isAssistAbilitySlotChanged);
    mode_->setGrayOutMoreAbilityCost(choice.remainingCost());
}

// --- Choosing

void DeckSupporterList::tapSupportCallback(const UserCardInfo& unit)
{
    AbilitySlotChoice& choice = panel_->choice();
    // Removal is tried before the cost is looked at, so a chosen unit can be taken off even when
    // no capacity is left. If a new unit costs too much, the choice, the panel and the marks stay
    // as they are.
    if (choice.has(unit.userCardId))
        choice.removeSupporterUnit(unit.userCardId);
    else if (choice.canAfford(unit))
        choice.addSupportUnit(unit);
    else
        return tellCapacityShortage();
    panel_->refresh();
    updateMarks();
    after<&DeckSupporterList::reloadUnitTableLayer>(0.01f); // the list is still busy with the tap
}

void DeckSupporterList::didTapSlot()
{
    // The list is renewed before it scrolls, as the unit in the new slot may be missing from the
    // units listed for the slot before.
    reloadUnitTableLayer();
    moveSelectAbilityListPosition();
}

/// To the unit in the current slot.
void DeckSupporterList::moveSelectAbilityListPosition()
{
    // An empty slot has no unit, and the list then stays where it is.
    if (const UserCardInfo* unit = panel_->choice().unitIn(panel_->choice().current()))
        table().scrollToUnit(unit->userCardId);
}

/// The first slot is the current one then. It may take other units than the one before it.
void DeckSupporterList::resetAbility()
{
    panel_->choice().resetAbility();
    panel_->refresh();
    // Updates the marks as well, so no separate call is needed after the reset.
    updateUnitList();
}

void DeckSupporterList::tapSupportSelectorOk()
{
    if (table().whetherItIsDisplayed()) return;
    MemberAttachments attachments(member());
    // The whole list of ids is handed over, not just the changes, so a slot the player left
    // untouched has to be in the choice too.
    attachments.setSupporters(panel_->choice().userCardIds());
    screen_.changeAttachments(attachments);
}
