#pragma once

#include "battle/store/QuestExits.h"
#include "battle/store/QuestStartRecords.h"
#include "engine/base/object.h"

namespace engine {
class Layer;
class Node;
} // namespace engine

/// What other folders show over a battle. Each names its function here when the program starts; the battle
/// adds the node that it gives.
struct BattleOverlays {
    /// The result of the session's quest, begun on `screen`. `before` is the player before the quest.
    using MakeResult = engine::Ref<engine::Node> (*)(engine::Layer& screen,
                                                     const QuestStartRecords::UserData& before,
                                                     const QuestExits& exits);
    /// What a soul poker's chips are worth, shown.
    using MakePokerRewards = engine::Ref<engine::Node> (*)(const StageMapSoulPokerInfo& poker,
                                                           std::function<void()> closed);

    /// The child of that node beside which a touch closes it.
    static constexpr int kPokerRewardsFrameTag = 3;

    MakeResult result = nullptr;
    MakePokerRewards pokerRewards = nullptr;

    static BattleOverlays& get()
    {
        static BattleOverlays overlays;
        return overlays;
    }
};
