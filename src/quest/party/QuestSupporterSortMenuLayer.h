#pragma once

#include "engine/scene/layer.h"

#include <functional>

/// The orders of the supporters, as buttons for a popup.
class QuestSupporterSortMenuLayer : public engine::Layer {
public:
    /// `chosen` hears a `QuestSupportersData::SortCondition`.
    explicit QuestSupporterSortMenuLayer(const std::function<void(int condition)>& chosen);

    /// Of the button in the foot bar, which names the order.
    static const char* footPictureOf(int condition);
};
