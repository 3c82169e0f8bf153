#pragma once

#include "game/core/records/GashaInfo.h"

#include <cstdint>
#include <string>
#include <vector>

/// What is left for an exchange by whoever opens it: the place, what the player holds, how long it's open,
/// and the way back.
struct ExchangeVisit {
    // A place that the server describes: `ExchangeCommonScene`, which puts these back when it's left.
    static constexpr int kNowhere = -1;
    static inline int s_exchange_key = kNowhere;       ///< its id
    static inline int s_exchange_place = kNowhere;     ///< its number among the recipes
    static inline int s_exchange_return_id = kNowhere; ///< the gacha's tab to come back to

    // The beginners' choice of an SSR.
    static inline int sGashaId = 0;
    static inline int64_t sExchangeItemNum = 0; ///< tickets held
    static inline std::string sTermMessage;     ///< empty when it has no end
    static void SetBeginnersGashaInfo(int gashaId, int64_t tickets, const std::string& term)
    {
        sGashaId = gashaId;
        sExchangeItemNum = tickets;
        sTermMessage = term;
    }

    // The tickets of the dice. The screen takes both away.
    static inline std::vector<CeeLoInfo::ExchangeItem> sTemporaryExchangeItemList;
    static inline std::string sTemporaryEndAtString;
    static void setExchangeInfo(const std::vector<CeeLoInfo::ExchangeItem>& held, const std::string& endAt)
    {
        sTemporaryExchangeItemList = held;
        sTemporaryEndAtString = endAt;
    }

    /// Where the exchange of time attack points leads back to.
    enum ReturnPlace { kNotSaid = 0, kTimeAttack = 1, kGashaIndex = 2 };
    static inline ReturnPlace sReturnPlace = kNotSaid;

    // The shop for friend points.
    static inline int32_t sFriendPoint = 0; ///< held
    static inline int sFriendGashaId = 0;   ///< the gacha to come back to
};
