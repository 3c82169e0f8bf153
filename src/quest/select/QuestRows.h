#pragma once

#include "engine/base/callback.h"
#include "engine/sprite/sprite.h"
#include "quest/map/StageMapInfo.h"

/// The rows of a stage's list of quests. A row itself is unseen and stays where the list puts it; its child
/// with `kFaceTag` carries all that is seen, and may slide.
namespace QuestRows {

constexpr int kFaceTag = 24;

/// Stands for the lottery's quest before the first draw.
bool isUndrawn(const StageMapQuestInfo& quest);
bool isListed(const StageMapSpotInfo& spot, const StageMapQuestInfo& quest);

/// For the stage's quest at `index`. Without `rewardsTapped` it has no button for the rewards.
engine::Ref<engine::Sprite> createQuest(int part, const StageMapSpotInfo& spot, size_t index,
                                        const engine::Callback& rewardsTapped);
/// Stands below the lottery's quest, with its middle `y` above its own foot.
engine::Ref<engine::Sprite> mCreateRandomQuestFrame(int drawsLeft, float y,
                                                    const engine::Callback& drawTapped);

} // namespace QuestRows
