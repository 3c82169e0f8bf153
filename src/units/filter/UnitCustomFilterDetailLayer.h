#pragma once

#include "engine/scene/node.h"
#include "game/core/records/PlayerConfigs.h"

/// Sums a filter of the player's own up: the signs of what it looks for, five to a line, and its order.
class UnitCustomFilterDetailLayer : public engine::Node {
public:
    /// Null is a filter without conditions.
    static engine::Ref<UnitCustomFilterDetailLayer> create(const CustomFilterConfigData* filter);

private:
    void showSigns(const CustomFilterConfigData& filter);
};
