#pragma once

#include "units/teamedit/DeckEquipmentList.h"

class UnitSupportCollectSelectorLayer;

/// Fills the ability slots of one member, all in one go.
class DeckSupporterList : public DeckEquipmentList {
public:
    explicit DeckSupporterList(UnitDeckEditScene& screen) : DeckEquipmentList(screen) {}

    void show() override;

private:
    void changeNaviSettingForSupportUnitList();
    UnitTableLayer::Context context() const;
    void createUnitTableForSupportUnit();
    void explainAbilitiesOnce();

    void tapSupportCallback(const UserCardInfo& unit);
    void didTapSlot();
    void moveSelectAbilityListPosition();
    void resetAbility();
    void tapSupportSelectorOk();

    /// What the panel holds, the list shows.
    void updateMarks();
    /// Units of other elements come and go with the variable slot.
    void updateUnitList();
    void reloadUnitTableLayer();

    engine::Ref<UnitTableAbilityCollectSelectMode> mode_;
    UnitSupportCollectSelectorLayer* panel_ = nullptr; // child
    bool listsForVariableSlot_ = false;
};
