#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <string>

/// What other screens tell the home screen, and what it leaves for them.
struct HomeState {
    /// The first arrival of this login is over.
    static inline bool sUserLogin = false;
    /// There are notices to read.
    static inline bool sbInformation = false;
    /// The gift box was opened by the notice that gifts are waiting. It clears this when it's left.
    static inline bool sbFirstMessageBox = false;
    /// The player has been in the gift box since this login.
    static inline bool sKnowsGifts = false;

    // What waits for the player. Whoever changes one of these only writes it: the badges follow.
    static inline int32_t sGiftCount = 0;
    static inline int32_t sFriendRequestCount = 0;
    static inline int32_t sReceivableMissionCount = 0;
    static inline std::string sMissionInformation; ///< the server's own word on the missions
    /// The missions of today were looked at.
    static inline bool sIsHitDailyMissionAPI = false;

    /// Reads "mission" of an answer.
    static void updateMissionState(JSON::Value answer);
};
