#pragma once

#include "engine/scene/layer.h"

#include <functional>

/// The two tabs over a quest's rewards, for its drops and its aims. A quest without aims to show has a
/// heading in their place. It begins with the drops.
class QuestMissionDropMenuLayer : public engine::Layer {
public:
    enum Tab { kDrops, kMissions };
    using Chosen = std::function<void(Tab)>;

    static engine::Ref<QuestMissionDropMenuLayer> create(const Chosen& changed)
    {
        return engine::make<QuestMissionDropMenuLayer>(changed);
    }
    explicit QuestMissionDropMenuLayer(const Chosen& changed);

private:
    void addCaption(Tab tab, const std::string& text, float size, float lift);
    void lightCaptions(Tab chosen);

    std::vector<std::pair<Tab, engine::Node*>> captions_; // children
};
