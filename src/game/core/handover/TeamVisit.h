#pragma once

#include <cstdint>
#include <string>

/// Which teams the editing shows. Their kind, and the one that the player chose last, stand in
/// `UserDeckData`.
struct TeamVisit {
    /// The tower whose teams are edited.
    static inline int32_t sSelectTowerBattleStageId = 0;

    // The player whose teams are looked at. The editing clears both when it ends.
    static inline int64_t sOtherUserId = 0;
    static inline std::string sOtherUserName;
};
