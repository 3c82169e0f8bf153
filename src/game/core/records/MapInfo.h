#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// A side map: its stages, and what happens beside them.
struct MapInfo {
    struct Event {
        struct Reward {
            std::string name;
            int32_t quantity = 0;
        };

        int64_t id = 0;
        uint32_t eventType = 0;
        int32_t frogNeedMoney = 0;
        int32_t money = 0;
        int64_t remainingCount = 0;
        int64_t elapsedTime = 0;
        std::vector<int32_t> achievedStageIds;
        std::vector<int32_t> effectNumbers;
        std::vector<Reward> rewards;
    };

    struct StageInfo {
        /// When the stage can be entered; times in seconds.
        struct Publication {
            int64_t startAt = 0;
            int64_t closingLimit = 0;
            int64_t precedingStartAt = 0; ///< for those who may enter early
            int64_t precedingEndAt = 0;
        };

        int64_t id = 0;
        std::string title;
        bool published = false;
        bool visible = false;
        bool newer = false;
        bool preceding = false;
        bool cleared = false;
        bool extraCleared = false;
        bool next = false;
        int32_t allQuestRewardComplete = 0;
        std::vector<Publication> publications;
    };

    /// What a speaker on the map says.
    struct Notice {
        int64_t id = 0;
        int64_t weight = 0;
        int64_t speakerId = 0;
        int64_t startAt = 0;
        int64_t endAt = 0;
        std::string body;
    };

    int64_t id = 0;
    std::vector<Event> events;
    std::vector<StageInfo> stages;
    std::vector<Notice> notices;
    std::vector<int64_t> shortcuts; ///< stages that get a button of their own
};

/// A banner of the home screen and where it leads.
struct BannerInfo {
    int32_t targetId = 0;
    std::string filePath;
    int32_t targetPage = 0;
    std::string targetUrl;
    std::string startAt;
    std::string endAt;
    int32_t timeDisplayType = 0;
};
