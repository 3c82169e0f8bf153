#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"
#include "quest/map/StageMapInfo.h"

#include <string>

/// The panel on a tower's page: the number of the floor, what it gives, and the buttons to change something.
/// A technical floor, into which only some units may go, and the requiem tower have looks of their own.
namespace TowerPanel {

struct Taps {
    engine::Callback changeTeam;
    engine::Callback reset; ///< of the whole tower; in the requiem tower the way to an earlier area
    engine::Callback help;
};

/// `climb` is null in a tower of floors.
engine::Ref<engine::Node> create(const StageMapQuestInfo& floor, const RequiemTowerBattle* climb,
                                 const Taps& taps);

/// Whether the tower ends here, and pays for all of it. Of the requiem tower the server lists one area alone,
/// so only the climb can tell.
bool isTopFloor(const StageMapQuestInfo& floor, const RequiemTowerBattle* climb = nullptr);
/// The panel's picture, for a tower of floors.
std::string mCreateTowerBaseImage(const StageMapQuestInfo& floor);
/// "ダイヤ×5"; a unit's name with its rarity.
std::string textOf(const StageClearRewardInfo& reward);

} // namespace TowerPanel
