#pragma once

#include "units/list/SelectionBar.h"

/// The panel below the units that are for sale: how many are picked, what they bring, and the button.
class UnitSellSelectorLayer : public SelectionBar {
public:
    static constexpr size_t kMostPicked = 50;

    UnitSellSelectorLayer() : SelectionBar({.strip = "cmn_bg_btnoverlay.png"}) {}

    void setSelectedCount(size_t count, int64_t money);
};
