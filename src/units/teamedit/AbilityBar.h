#pragma once

#include "units/list/SelectionBar.h"

/// The panel below a list of abilities: what the chosen ones cost of a capacity, and the button that decides.
class AbilityBar : public SelectionBar {
protected:
    /// `caption` is the middle of the word "capacity"; the numbers follow it.
    AbilityBar(engine::Point caption, const engine::Callback& decided);

    void showCharmCapacity(int32_t used, int32_t capacity);

private:
    static constexpr int kCapacityTag = 800;

    engine::Point capacityPlace_;
};
