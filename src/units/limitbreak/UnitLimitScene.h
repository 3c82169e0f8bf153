#pragma once

#include "units/growth/GrowthListScreen.h"
#include "units/limitbreak/LimitBreakRecords.h"

/// Where the player breaks the limit of a unit, which raises its last level. A tap on a unit opens a balloon
/// that tells what it needs; from there the way leads to the page that does it.
///
/// `GrowthChoice::sSelectedMasterUserCardId` opens the page at once.
class UnitLimitScene : public GrowthListScreen {
public:
    UnitLimitScene();
    void initScene() override;

private:
    void didSuccessGetUnits();
    void addUnits(bool inCoins) override;
    void forgetChoice() override;

    /// Asks what the unit's next limit break needs.
    void requestLimitbreakDataSet(const UserCardInfo& unit, void (UnitLimitScene::*then)());
    void createSimpleMenuLayer();
    void moveUnitTableToConfirmSub();
    void createConfirmLayer();

    void pushMaterial(const GrowthItem& material);
    void changeSceneToUnitLimitResult();
    void enhance();

    UserCardInfo unit_; ///< the chosen one
    LimitBreakNeeds needs_;
};
