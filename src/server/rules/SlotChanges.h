#pragma once

#include "server/rules/Deeds.h"
#include "server/rules/Units.h"

namespace server {

/// What a potion or a book does, once, to the slots of a unit whose limits are all broken.
struct SlotChange {
    bool Unit::*done;
    bool (*suits)(const Unit& unit);
    Reward (*material)(const Unit& unit);
    int64_t coins;
    const char* isPossible; ///< the name of that in the answer
    Deed deed;

    /// Whether it can be done to the unit now.
    bool fits(const Unit& unit) const;
};

extern const SlotChange kVariableSlots, kAssistSlot;

} // namespace server
