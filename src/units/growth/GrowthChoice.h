#pragma once

#include <cstdint>

/// The unit on which fusion and limit break open when one leads to the other, or when a unit has just grown.
///
///     GrowthChoice::sMasterUserCardId = unit.userCardId;
///     ScreenRegister::open("UnitCompScene"); // its page with this unit, not the list
///
/// 0 stands for nobody: then they open on their lists.
struct GrowthChoice {
    /// For fusion, which forgets it as soon as it opens.
    static inline int64_t sMasterUserCardId = 0;
    /// For limit break, which keeps it until the player goes back to the list.
    static inline int64_t sSelectedMasterUserCardId = 0;
};
