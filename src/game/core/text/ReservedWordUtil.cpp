/*
 * Fills the player's login days and rank into a text, taking both from the current user's record.
 */
#include "game/core/text/ReservedWordUtil.h"

#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"

#include <algorithm>
#include <string_view>

std::string ReservedWordUtil::ReplaceExponent(std::string text)
{
    constexpr std::string_view kDays = "[CLTotalLoginDays]", kRank = "[CLUserRank]";
    constexpr int32_t kMostDays = 99'999;
    const UserInfo& user = GameStruct::sCurrentUserReservdword;

    if (const size_t at = text.find(kDays); at != std::string::npos) {
        // 120'000 days are shown as 99999, and a negative count as 0.
        const int32_t days = std::clamp(user.totalLogin, 0, kMostDays);
        text.replace(at, kDays.size(), user.isLoaded ? std::to_string(days) : "?");
    }
    if (const size_t at = text.find(kRank); at != std::string::npos) {
        // Drops the whole text, including days already filled in, rather than show it without a
        // rank.
        if (!user.isLoaded) return {};
        text.replace(at, kRank.size(), std::to_string(user.level));
    }
    return text;
}
