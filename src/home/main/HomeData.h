#pragma once

#include "game/core/config/ComeBackReward.h"
#include "game/core/json/JSON.h"
#include "game/core/records/MapInfo.h"
#include "game/core/records/RewardInfo.h"
#include "game/core/records/UserDeckInfo.h"
#include "home/bonus/LimitedLoginBonusInfo.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

/// A friend who has come closer through the help of the player's unit, or whom the player has come closer.
struct SupportBonusInfo {
    int64_t userId = 0;
    std::string name;
    int32_t fromFellowRank = 0;
    int32_t toFellowRank = 0;
    int32_t fromPreFellowRank = 0; ///< the ranks before
    int32_t toPreFellowRank = 0;
    int32_t fellowBadgeId = 0;

    bool hasRisen() const { return fromPreFellowRank < fromFellowRank || toPreFellowRank < toFellowRank; }
};

struct FriendBonusReawrdInfo {
    std::string contentType;
    int32_t quantity = 0;
    // Only units have these.
    int32_t number = 0;
    int32_t rarity = 0;
    int32_t mainElement = 0;
    std::string name;
    bool onlySupport = false;
};

/// What the player's unit has earned by helping friends since the last visit.
struct SupportBonus {
    int32_t supportCount = 0;
    int32_t favorableFellowSupportCount = 0;
    int32_t supportPoint = 0;
    int32_t gashaExecCount = 0; ///< draws that the points are good for
    int32_t nextRank = 0;
    bool hasFellows = false;               ///< also when none of them has risen
    std::vector<SupportBonusInfo> fellows; ///< those that have risen
    std::vector<FriendBonusReawrdInfo> rewards;
    std::vector<FriendBonusReawrdInfo> nextRewards;
};

/// The button that leads to the event of now, or to the stages when there is none.
struct EvtButtonInfo {
    static constexpr int32_t kStages = 3;

    bool isEvent = false;
    bool infoScheduleType = false; ///< the picture itself says what the date is
    std::string filePath;
    int32_t targetId = 0;
    int32_t targetPage = kStages;
    std::string targetUrl;
    std::string endAt;
};

/// What the server tells the home screen, as far as it concerns that screen alone.
struct HomeData {
    int32_t gashaPoint = 0;
    std::optional<UserDeckInfo> team;
    std::optional<SupportBonus> supportBonus;
    std::optional<tComeBackRewardInfo> comeBackReward;
    std::optional<tComeBackRewardInfo> nextComeBackReward;
    std::vector<BannerInfo> banners; ///< in the order of the strip
    EvtButtonInfo eventButton;
    BingoInfo bingo; ///< when it runs; id 0 when there is none
    std::vector<LimitedLoginBonusInfo> limitedLoginBonuses;
    bool isFirstDailyMission = false; ///< the player has done one for the first time
    int32_t receivableDailyMissions = 0;

    /// Banners whose picture isn't there are left out.
    static HomeData read(JSON::Value answer, const std::function<bool(const std::string&)>& hasPicture);

    /// The next campaign that the player hasn't seen today; null when there's none.
    LimitedLoginBonusInfo* nextLoginBonus();
};
