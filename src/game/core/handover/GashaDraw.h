#pragma once

#include "game/core/records/GashaInfo.h"

#include <cstdint>
#include <map>

/// The draw that the player has confirmed, for `GashaScene`, which makes it.
struct GashaDraw {
    enum Kind {
        kNone = 0,
        kSingle = 1,
        kPack = 2,
        kFriend = 3,
        kFriendMulti = 4,
        kTrial = 5,
        kTrialNarrow = 6,
        kTicket = 7,
        kTicketPack = 8,
        kBox = 9,
        kBoxPack = 10,
    };

    static inline int mGashaID = 0;
    static inline Kind mGashaTag = kNone;
    static inline int64_t mTransactionId = 0; ///< 0 isn't sent

    static void reset()
    {
        mGashaID = 0;
        mGashaTag = kNone;
        mTransactionId = 0;
    }
};

/// The throw of the dice that the player has confirmed, for `CeeLoScene`.
struct CeeLoDraw {
    static inline int sCeeLoId = 0;
    static inline int64_t sTransactionId = 0;
};

/// What the screens of the trial draws show: the units that wait for a decision, and what the player could
/// pay for them with.
struct TrialVisit {
    enum Trial { kDaily = 0, kNarrow = 1 };

    static inline std::map<int, TrialPaymentGashaInfo> sTrialGashaInfoList; ///< by `Trial`
    static inline int msFreeDPoint = 0;
    static inline int msPaidDPoint = 0;
};
