#pragma once

#include "engine/base/callback.h"
#include "engine/sprite/sprite.h"
#include "quest/map/StageMapInfo.h"

#include <string_view>

/// The small panel in the corner of a stage's quests: the treasure, and around it each quest's drop target
/// with the quest's number. A target that has dropped just now stays covered: its popup reveals it.
class QuestDropPanel : public engine::Sprite {
public:
    enum Tag { kTargetTag = 3005, kTreasureTag = 3000 }; ///< a target's is that plus its quest's number

    /// Lessons, lotteries, ticket stages and most modes collect nothing.
    static bool isShownFor(const StageMapSpotInfo& spot);
    static engine::Ref<QuestDropPanel> create(const StageMapSpotInfo& spot, const engine::Callback& tapped);
    explicit QuestDropPanel(StageMapSpotInfo spot);

    /// Where quest `number` of `count` stands on the panel.
    static engine::Point mGetDropItemPosition(int number, int count);

    // For an animation that reveals them on the panel itself, when it says "change_icon_pict".
    void mCallFuncUserDataDropItem(std::string_view userData);
    void mCallFuncUserDataDropItemCompleted(std::string_view userData);

private:
    const DropCompTargetInfo& targetOf(int number) const;
    void showTarget(int number, bool isRevealed);
    void showTreasure(bool isOpen);

    const StageMapSpotInfo spot_;
    const int count_;          // of the quests that have a place here
    int pendingDropIndex_ = 0; // the number of the quest whose target has dropped just now
};
