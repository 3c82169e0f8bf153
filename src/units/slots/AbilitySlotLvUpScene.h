#pragma once

#include "units/growth/GrowthListScreen.h"
#include "units/slots/AbilitySlotLvUpData.h"

/// Where the player raises the levels of a unit's ability slots, which then hand on more of the units in
/// them.
class AbilitySlotLvUpScene : public GrowthListScreen {
public:
    /// From so many limit breaks on a unit has slots.
    static constexpr int kOpenAbilitySlotLimitBreakCount = 2;

    AbilitySlotLvUpScene();
    void initScene() override;
    void onEnter() override;
    void onExit() override;

private:
    void showUnits();
    void addUnits(bool inCoins) override;
    void forgetChoice() override;

    void requestAbilitySlotLvUpDataSet(const UserCardInfo& unit, void (AbilitySlotLvUpScene::*then)());
    void leaveForConfirmation() { leaveList(&AbilitySlotLvUpScene::showConfirmLayer); }
    engine::Ref<engine::Node> createConfirmLayer();
    void showConfirmLayer();
    void changeSceneToAbilitySlotLvUpResult(const AbilitySlotLvUpData& chosen);
    void refreshUnit();
    void refreshDataConfirmLayer();
    void backToUnitIndex();

    AbilitySlotLvUpData data_; ///< of the chosen unit
};
