#pragma once

#include "game/core/config/BattlePeriods.h"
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
    static constexpr int kFirstTower = 20; ///< the row's tag, and its place among the open towers

    void showRows();
    void addRow(GXListView& list, int row, const std::string& picture);
    void tapRow(int row);

    std::vector<TowerBattlePeriod> towers_; ///< those that were open when the screen was built
    RowButtons rows_{[this](engine::Node& row) { tapRow(row.tag()); }};
};
