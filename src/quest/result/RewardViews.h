#pragma once

#include "engine/scene/node.h"
#include "quest/map/StageMapSoulPokerInfo.h"
#include "quest/map/StageMapTimeAttackInfo.h"

/// The framed lists of what a soul poker or a time attack has won.
namespace RewardViews {

enum class SoulPoker { Chips, TotalChips };
engine::Ref<engine::Node> createRewardView(SoulPoker kind, const std::vector<SoulPokerRewardInfo>& borders);

enum class TimeAttack { Time, BestTime, Points };
engine::Ref<engine::Node> createRewardView(TimeAttack kind, const std::vector<TimeAttackRewardInfo>& borders);
/// The word "total" below a list of points. The result's own pages go without it.
void showResultTotal(engine::Node* view, TimeAttack kind);

} // namespace RewardViews
