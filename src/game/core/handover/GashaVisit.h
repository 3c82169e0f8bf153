#pragma once

#include "game/core/records/GashaInfo.h"

#include <vector>

/// What is left for the top of the gacha by the screens that lead there. It shows each thing once.
struct GashaVisit {
    // Tabs that stand for no single gacha.
    static constexpr int kRingsTab = 0x7FFFFFFF;
    static constexpr int kCeeLoTab = 0x7FFFFFFE;
    static constexpr int kTimeAttackTab = 0x7FFFFFFD;
    /// Its draws go one by one.
    static constexpr int kBeginnersTab = 0x7FFFFFFC;
    /// An exchange that the server describes has its place's number on top of this.
    static constexpr int kExchangePlaces = 1'000'000;
    /// The tab to open on: a gacha's id, one of those above, or 0 for the first.
    static inline int sSelectedGashaId = 0;

    /// The last draw has emptied its box, which was filled again.
    static inline bool sBoxGashaAutoResetFlag = false;

    // What came on top of the last draws, by the way in which it's announced.
    static inline std::vector<GashaBonusResult> sGashaBonusPopupList;
    static inline std::vector<GashaBonusResult> sGashaBonusToastList;
    static inline std::vector<GashaBonusResult> sBoxGashaBonusToastList;
};
