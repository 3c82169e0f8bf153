#pragma once

#include "engine/scene/node.h"
#include "quest/map/StageMapInfo.h"

#include <optional>
#include <string>
#include <vector>

/// The rows of the lists of stages: which there are, and what each shows. `now` is in seconds since 1970.
namespace StageRows {

/// The stages of the part that have a row, the top one first. They point into `chapter`.
std::vector<const StageMapSpotInfo*> listedSpots(int part, const StageMapChapterInfo& chapter, int64_t now);
/// What the locked row over a chapter's cleared stages says of the next one. `top` is null for an empty list.
std::optional<std::string> lockText(const std::vector<StageMapChronicleStageInfo>& chronicle,
                                    const StageMapSpotInfo* top);
/// "残り：3時間"; nothing for 30 days or more.
std::optional<std::string> countdownText(int64_t secondsLeft);

engine::Ref<engine::Node> mCreateRow(int part, const StageMapSpotInfo& spot, int64_t now);
engine::Ref<engine::Node> createLockRow(const std::string& text);

/// The chest of a stage with that state of its `StageRewards`, or no picture. Side maps have a `prefix`.
std::optional<std::string> chestPicture(int rewards, std::string_view prefix = "");

} // namespace StageRows
