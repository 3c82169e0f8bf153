#pragma once

#include "quest/result/GrowthUnits.h"

/// A made-up result, for looking at its pages without a battle.
namespace DebugResult {

/// Writes it into the session and into `before`, and gives the team.
std::vector<GrowthUnits::Unit> setDebugInfo(DungeonData& session, DungeonData::UserData& before);

enum kDummyUnitNumber { kFirstDummy = 1, kSupporterDummy = 4, kLastDummy = 6 };
QuestCardInfo getUnitDummyData(kDummyUnitNumber number);
SupporterInfo getSupportUnitDummyData();

} // namespace DebugResult
