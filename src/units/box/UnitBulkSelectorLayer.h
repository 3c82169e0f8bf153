#pragma once

#include "units/list/SelectionBar.h"

/// Counts the units that are picked, and turns them into favourites.
class UnitBulkSelectorLayer : public SelectionBar {
public:
    static constexpr int kMost = 50;

    static engine::Ref<UnitBulkSelectorLayer> create(const engine::Callback& registered, int count)
    {
        return engine::make<UnitBulkSelectorLayer>(registered, count);
    }
    UnitBulkSelectorLayer(const engine::Callback& registered, int count) : SelectionBar(Looks())
    {
        setOkButtonCallback(registered);
        setSelectedCount(count);
    }

    void setSelectedCount(int count);
};
