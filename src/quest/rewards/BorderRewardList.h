#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/RewardInfo.h"

#include <vector>

/// What a time attack or a soul poker pays: for each border a line with its time or score, and below that a
/// row for each reward.
namespace BorderRewardList {

inline constexpr float kWidth = 270;

struct Border {
    engine::Ref<engine::Node> line;
    std::vector<engine::Ref<engine::Node>> rows;
};
/// One item for a list; the borders begin at its top.
engine::Ref<engine::Node> createListViewItemLayer(const std::vector<Border>& borders, float height);

struct Word {
    std::string text;
    float size;
};
/// The words stand side by side in the middle of the line.
engine::Ref<engine::Sprite> createBorderPointItem(const std::vector<Word>& words);

engine::Ref<engine::Node> createRewardItem(const RewardInfo& reward);
std::vector<engine::Ref<engine::Node>> createRewardItems(const std::vector<RewardInfo>& rewards);

} // namespace BorderRewardList
