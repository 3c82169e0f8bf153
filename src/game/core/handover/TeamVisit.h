#pragma once

#include <cstdint>
#include <string>

/// Which teams the editing and the choice before a quest show. Their kind stands in `UserDeckData`.
struct TeamVisit {
    /// The team that the choice before a quest opens on, from 0. The editing sets it as its pages turn.
    static inline int sCurrentTeam = 0;
    /// The one of the player's own teams that the editing opens on, from 0.
    static inline int sCurrentDeckIndex = 0;
    /// The tower whose teams are edited.
    static inline int32_t sSelectTowerBattleStageId = 0;

    // The player whose teams are looked at. The editing clears both when it ends.
    static inline int64_t sOtherUserId = 0;
    static inline std::string sOtherUserName;
};
