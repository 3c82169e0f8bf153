#pragma once

#include "engine/scene/layer.h"

#include <functional>
#include <vector>

/// The player of the requiem tower picks an earlier area to go back to: the first, or one of those that lie
/// some steps apart.
class RequiemRoadAreaResetPopupLayer : public engine::Layer {
public:
    using Chosen = std::function<void(int area)>;

    /// `chosen` hears of a tap on the button that leads there. The popup stays open.
    static void show(engine::Node* screen, int currentArea, int step, const Chosen& chosen);

    /// The highest one first. There is always one.
    static std::vector<int> areasToReturnTo(int currentArea, int step);

    RequiemRoadAreaResetPopupLayer(const std::vector<int>& areas, const Chosen& chosen);
};
