#pragma once

#include "game/core/config/ComeBackReward.h"
#include "game/core/json/JSON.h"
#include "game/core/records/MapInfo.h"
#include "game/core/records/RewardInfo.h"
#include "game/core/records/UserDeckInfo.h"
#include "home/bonus/LimitedLoginBonusInfo.h"
#include "home/bonus/SupportBonus.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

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
