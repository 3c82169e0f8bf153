#pragma once

#include <cstdint>
#include <vector>

/// Tells the frogs, which are there to be fed to other units, from these. The first question reads their list,
/// so ask one `UnitCategory` about all units of a result.
class UnitCategory {
public:
    /// Any of a unit's records that has its number.
    template <class Card>
    bool isFrog(const Card& unit)
    {
        return isFrog(unit.number);
    }
    bool isFrog(int32_t number);

private:
    void loadFrogNumber();

    std::vector<int32_t> frogNumbers_;
};
