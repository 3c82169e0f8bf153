#pragma once

#include "units/growth/GrowthListScreen.h"
#include "units/slots/SlotChange.h"

/// Where the player picks a unit whose slots are to be changed. A tap on a unit opens a balloon that tells
/// what the change needs, and does it after a question.
class SlotChangeScene : public GrowthListScreen {
public:
    void initScene() override;

protected:
    explicit SlotChangeScene(const SlotChange& change);

private:
    void showUnits();
    void addUnits(bool inCoins) override;

    /// Asks what the unit's change needs.
    void requestDataSet(const UserCardInfo& unit);
    void openBalloon(const UserCardInfo& unit, const SlotChangeNeeds& needs);
    void confirmChange(const UserCardInfo& unit, const SlotChangeNeeds& needs);
    void execute(const UserCardInfo& unit);

    const SlotChange& change_;
};

class UnitAASScene : public SlotChangeScene {
public:
    UnitAASScene() : SlotChangeScene(SlotChange::kAssist) {}
};

class UnitVariableScene : public SlotChangeScene {
public:
    UnitVariableScene() : SlotChangeScene(SlotChange::kVariable) {}
};
