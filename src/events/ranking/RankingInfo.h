#pragma once

#include "events/rewards/PointEventData.h"
#include "game/core/records/SupporterInfo.h"

#include <cstdint>
#include <string>
#include <vector>

// A ranking event as the server tells of it. Each player stands in two rankings: that of the own group, and
// that of all players.

/// What a range of ranks earns.
struct RankingEventRewardInfo {
    int32_t borderTop = 0;
    int32_t borderBottom = 0; ///< either one 0: for whoever stands below all borders
    tRewardInfo reward;
};

struct RankingEventRewardSetInfo {
    int32_t groupType = 0;
    bool isIncluded = false; ///< the player belongs to it
    std::vector<RankingEventRewardInfo> rewards;
};

/// What earlier rankings have just brought the player.
struct RankingEventGivenRewardSetInfo {
    int32_t groupRank = 0;
    int32_t wholeRank = 0;
    std::vector<tRewardInfo> groupRewards;
    std::vector<tRewardInfo> wholeRewards;

    bool isEmpty() const { return groupRewards.empty() && wholeRewards.empty(); }
};

struct RankingEventInfo {
    int32_t rankingEventId = 0;
    int32_t groupRank = 0; ///< below 1: out of rank
    int32_t wholeRank = 0; ///< likewise
    int32_t rankingEventKind = 0;
    int64_t point = 0;
    std::string eventEndAt;
    std::string rewardEndAt;
    bool rankPublished = false; ///< until then the ranks are still being counted
    bool rewardReceivable = false;
    std::string helpText;
    std::vector<RankingEventRewardSetInfo> groupRewards;
    std::vector<RankingEventRewardSetInfo> wholeRewards;
    RankingEventGivenRewardSetInfo givenRewards;

    /// Its points are the chips of the soul poker.
    bool isSoulPokerRankingEvent() const { return rankingEventKind == 3; }
};

/// Somebody in a ranking.
struct RankingUserInfo {
    int64_t userId = 0;
    std::string userCode;
    UserCardInfo leaderCard;
    std::string nickname;
    std::string groupName;
    int64_t point = 0;
    int32_t rank = 0;
    HonorInfo honor;
};

/// A page of one ranking.
struct RankingInfo {
    bool hasNext = false;
    std::vector<RankingUserInfo> users;
    std::vector<RankingUserInfo> borders; ///< who stands last in each range that earns something
};

/// Where the player stands, and a page of both rankings.
struct UserRankingInfo {
    std::string userCode;
    UserCardInfo leaderCard;
    std::string nickname;
    std::string groupName;
    int64_t point = 0;
    int32_t groupRank = 0; ///< below 1: out of rank
    int32_t wholeRank = 0; ///< likewise
    bool rankPublished = false;
    RankingInfo groupRanking;
    RankingInfo wholeRanking;
};

// What the answers lack reads as 0, false or empty.
RankingEventInfo GetParsedRankingEventInfo(JSON::Value answer);
UserRankingInfo GetParsedUserRankingInfo(JSON::Value answer);
