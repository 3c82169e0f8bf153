#pragma once

#include "units/fusion/Fusion.h"
#include "units/list/SelectionBar.h"

/// The panel below the materials of a fusion: how many are picked, their price, and what the unit gains.
class UnitSlaveSelectorLayer : public SelectionBar {
public:
    UnitSlaveSelectorLayer() : SelectionBar({.narrowMiddle = 130, .strip = "unit_bg_materials.png"}) {}

    void show(const Fusion& fusion);
};
