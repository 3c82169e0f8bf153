#pragma once

#include "engine/scene/layer.h"

#include <string>
#include <vector>

/// The landscape behind somebody who walks to a quest. It comes nearer step by step, as
/// "quest_bg_index.json" says, and after the last step melts into its beginning.
class QuestBackLayer : public engine::Layer {
public:
    /// Empty without the index, or with fewer than two steps in it.
    static engine::Ref<QuestBackLayer> create(int backgroundId);

    void nextStep(float seconds);

private:
    enum Tag { kFront = 1, kBehind = 2 };
    struct NodeData {
        engine::Point position; ///< in widths and heights of the window
        float scale = 1;

        engine::Point inPoints() const;
    };

    void initLayer(int backgroundId);
    /// Puts that picture at the step.
    engine::Node& findOrCreateBySprite(Tag tag, const NodeData& step);
    void setRunActionData(Tag tag, float seconds, const NodeData& step);
    void beginAgain(float seconds);

    std::vector<NodeData> mSteps;
    std::string mFileName;
    size_t mStepIndex = 0; ///< the one that the front picture is moving to
};
