#include "units/teamedit/DeckEquipmentList.h"

#include "game/core/records/UnitCacheController.h"
#include "game/core/text/KeywordToText.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "units/teamedit/UnitDeckEditScene.h"

using namespace engine;

bool DeckEquipmentList::mayLeave()
{
    return !table_ || !table_->whetherItIsDisplayed();
}

void DeckEquipmentList::leave()
{
    if (table_) table_->removeTableLayerPopup();
    DeckEditList::leave();
}

const UserDeckInfo::Member& DeckEquipmentList::member() const
{
    return screen_.currentDeck().members.at(static_cast<size_t>(screen_.getDeckPosition() - 1));
}

DeckNomination DeckEquipmentList::nomination() const
{
    return {screen_.currentDeck(), UnitCacheController::getUnitCacheController().getCache()};
}

void DeckEquipmentList::addTable(UnitTableLayer::Context context, const Ref<UnitTableEquipmentMode>& mode,
                                 UnitTableLayer::UnitCall tapped)
{
    mode->isCharacterBattleDeckUnit = [this](const UserCardInfo& unit) {
        return isCharacterBattleDeckUnit(unit);
    };
    const Ref<UnitTableLayer> table = UnitTableLayer::create(&screen_, context);
    table_ = table;
    table->setTableMode(mode);
    table->setUnitTapCallback(std::move(tapped));
    addChild(table);
    UIAnimation::slidIn(table);
}

bool DeckEquipmentList::isCharacterBattleDeckUnit(const UserCardInfo& unit) const
{
    return screen_.kind() == UserDeckData::Kind::CharacterBattle &&
           UserDeck(screen_.currentDeck())
               .mGetCharacterBattleDeckUnitIds()
               .contains(UserDeck::normalisedNumber(unit.cardId));
}

void DeckEquipmentList::listUnits(DeckNomination::Units units)
{
    table_->setUnits(std::move(units));
    table_->setLabelNewUnits(UnitCacheController::getUnitCacheController().latestIds());
    for (const UserCardInfo& unit : table_->units())
        if (isCharacterBattleDeckUnit(unit)) table_->addGrayOutCardID(unit.userCardId);
}

void DeckEquipmentList::offerSorting()
{
    table_->setChangedSortTypeCallback(
        bind(this, [this] { table_->showSortButton(MainFrame::foot(&screen_), UnitTableLayer::kNoDial); }));
}

void DeckEquipmentList::tellCapacityShortage()
{
    KemoDialog::createDialogOK(commonText("deck_ability_capa_shortage"))->mShowDialog(&screen_);
}
