#pragma once

#include "framework/core/json/CXJsonValue.h"
#include "game/core/json/JSON.h"
#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <string>
#include <vector>

/// Somebody whom the player can vote for.
struct VoteCharacterInfo {
    int32_t voteEventCandidateId = 0;
    std::string contentType; ///< "Card" for a unit
    UserCardInfo cardInfo;
    int64_t pointAll = 0;  ///< from all players
    int64_t pointMine = 0; ///< from this one

    int32_t selectCount = 0; ///< that the player is about to give

    bool isUnit() const { return contentType == "Card"; }
};

/// The running vote, as the player sees it. Each ticket gives a candidate a point.
struct VoteInfo {
    int32_t voteEventId = 0;
    int32_t voteEventTicketCount = 0;
    int64_t pointTotal = 0; ///< that the player has given so far
    bool voted = false;
    std::string endAt; ///< "2026/01/10 12:00:00"
    std::vector<VoteCharacterInfo> voteEventCandidates;
};

/// From the answers about the vote.
VoteInfo ParseVoteInfo(JSON::Value answer);

int64_t GetSelectedVoteCharacterCount(const std::vector<VoteCharacterInfo>& candidates);

/// The request that gives the chosen points.
gorvanApp::util::CXJsonValue::Object CreateExecVoteJson(const VoteInfo& vote);
