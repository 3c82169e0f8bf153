#pragma once

#include "engine/scene/layer.h"

class CommonPopupLayer;

/// A long legal text to scroll through, from a file that the shop's operators change: 330 points high, for a
/// `CommonPopupLayer`.
struct RegulationLayer {
    /// Empty when there's no such file.
    static engine::Ref<engine::Layer> create(const std::string& file);
};

/// What the law on commercial transactions wants to be shown wherever something is sold.
struct ItemRegulationLayer {
    static engine::Ref<engine::Layer> create() { return RegulationLayer::create("item_regulation.json"); }
    /// Opens it in its popup over the parent.
    static engine::Ref<CommonPopupLayer> show(engine::Node* parent);
};
