#pragma once

#include "game/core/json/JSON.h"
#include "game/core/net/RequestFront.h"
#include "game/core/records/SupporterInfo.h"

#include <cstdint>
#include <string>
#include <vector>

/// Another player, as all lists of friends show one.
struct OtherPlayer {
    int64_t userId = 0;
    std::string nickname;
    std::string comment;
    int32_t level = 0;
    std::string lastAccess; ///< as the server writes it: "3時間前"
    HonorInfo honor;
};

struct FriendInfo : OtherPlayer {
    /// The unit that leads one of a player's teams.
    struct FellowLeaderCardInfo : UserCardInfo {
        std::vector<int32_t> supportSkillIds; ///< its own ability, then those of the attached units
        std::vector<int64_t> attachedUserCardIds;
        std::vector<bool> attachmentSlotSpecialFlags;
    };

    int64_t fellowId = 0;
    bool favorable = false;
    std::vector<FellowLeaderCardInfo> leaderCards; ///< the first one stands in the list
    Friendship friendship;

    static void createFriendInfo(JSON::Value json, FriendInfo& info);
};

/// Somebody who would like to be the player's friend.
struct FriendApplicationInfo : OtherPlayer {
    int64_t applicationId = 0;
    FriendInfo::FellowLeaderCardInfo card;

    static void createFriendApplicationInfo(JSON::Value json, FriendApplicationInfo& info);
};

/// Who was found by a code; nobody has the user id 0.
struct FriendSearchResultInfo : OtherPlayer {
    FriendInfo::FellowLeaderCardInfo card;

    static void createFriendSearchResultInfo(JSON::Value json, FriendSearchResultInfo& info);
};

/// What the popup with a player's leaders shows. Which of the two ids isn't 0 says whether this is a friend
/// or somebody who asks to be one.
struct FriendDetailInfo : FriendInfo {
    int64_t applicationId = 0;

    FriendDetailInfo() = default;
    explicit FriendDetailInfo(const FriendInfo& info) : FriendInfo(info) {}
    explicit FriendDetailInfo(const FriendApplicationInfo& info);
};

/// The lists may be old. Before a player is shown in full, the server is asked what has become of their
/// leaders.
namespace FriendLeaders {

RequestFront::Body createFriendDetailInfoRequest(const FriendInfo& info);
RequestFront::Body createFriendApplicationDetailInfoRequest(const FriendApplicationInfo& info);

// Take the answers' "user".
void update(FriendInfo& info, JSON::Value user);
void update(FriendApplicationInfo& info, JSON::Value user);

} // namespace FriendLeaders
