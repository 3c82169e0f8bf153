#pragma once

#include "game/core/config/BattlePeriods.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/GXScene.h"
#include "game/ui/list/RowButtons.h"

#include <vector>

/// The units' tab: a row for everything that can be done with units. Rows of events come and go, and some say
/// what is special today.
class UnitMenuScene : public gorvanBase::GXScene<UnitMenuScene> {
public:
    UnitMenuScene();
    ~UnitMenuScene() override;

    void initScene() override;
    bool backKey() override;

private:
    enum Row {
        kUnitSale = 11,
        kUnitList = 4,
        kItems = 5,
        kFusion = 6,
        kLimitBreak = 7,
        kAbilitySlots = 8,
        kTeams = 9,
        kCharacterBattle = 10,
        kBreakSkills = 12,
        kVariableSlots = 13,
        kAssistSlots = 14,
        kFirstTower = 20, ///< and its place among the open towers
    };

    void showRows();
    void addRow(GXListView& list, int row, const std::string& picture);
    void tapRow(int row);
    void open(int row);
    static void openTeams(const char* screen, UserDeckData::Kind kind);

    std::vector<TowerBattlePeriod> towers_; ///< those that were open when the screen was built
    RowButtons rows_{[this](engine::Node& row) { tapRow(row.tag()); }};
};
