#pragma once

#include "units/list/UnitTableLayer.h"
#include "units/list/UnitTableRowModes.h"
#include "units/team/UserDeck.h"
#include "units/teamedit/DeckEditList.h"
#include "units/teamedit/DeckNomination.h"

/// What the lists have in common from which a team is equipped: wide rows of those units that fit.
class DeckEquipmentList : public DeckEditList {
public:
    bool mayLeave() override;
    void leave() override;

protected:
    explicit DeckEquipmentList(UnitDeckEditScene& screen) : DeckEditList(screen) {}

    /// The member whose place is edited.
    const UserDeckInfo::Member& member() const;
    DeckNomination nomination() const;

    /// It slides in, without units.
    void addTable(UnitTableLayer::Context context, const engine::Ref<UnitTableEquipmentMode>& mode,
                  UnitTableLayer::UnitCall tapped);
    /// Doubles of those whom a character battle has put into the team are grey.
    void listUnits(DeckNomination::Units units);
    /// Puts the button that sorts on the bar, after each sort.
    void offerSorting();
    UnitTableLayer& table() const { return *table_; }

    void tellCapacityShortage();

private:
    bool isCharacterBattleDeckUnit(const UserCardInfo& unit) const;

    UnitTableLayer* table_ = nullptr; // child
};
