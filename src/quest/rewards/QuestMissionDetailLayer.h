#pragma once

#include "engine/scene/layer.h"

/// The aims of the quest whose rewards the session holds: a card for the master mission with a line for each
/// condition, and one for the count mission.
class QuestMissionDetailLayer : public engine::Layer {
public:
    /// A reward's icon and its amount together are as wide as `rewardSize`.
    static engine::Ref<QuestMissionDetailLayer> create(engine::Size rewardSize)
    {
        return engine::make<QuestMissionDetailLayer>(rewardSize);
    }
    explicit QuestMissionDetailLayer(engine::Size rewardSize);

private:
    void addMasterMission(float cardY, float contentsY);
    void addCountMission(float cardY, float contentsY);
    engine::Node* addHolder(float y);

    engine::Size rewardSize_;
};
