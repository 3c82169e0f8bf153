/*
 * Turns the server's answer about a vote into a VoteInfo and the player's choice back into the
 * body of a request. Parsing leaves selectCount at 0, so a newly parsed vote holds no choice. The
 * sum and the request body are both worked out from the counts that are set afterwards.
 */
#include "events/vote/VoteInfo.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"

using JSON::FieldReader;

VoteInfo ParseVoteInfo(JSON::Value answer)
{
    VoteInfo vote;
    const FieldReader read(answer);
    read("vote_event_id", vote.voteEventId);
    read("vote_event_ticket_count", vote.voteEventTicketCount);
    read("point_total", vote.pointTotal);
    read("voted", vote.voted);
    read("end_at", vote.endAt);
    read("vote_event_candidates", vote.voteEventCandidates,
         [](JSON::Value json, VoteCharacterInfo& candidate) {
             const FieldReader read(json);
             read("vote_event_candidate_id", candidate.voteEventCandidateId);
             read("content_type", candidate.contentType);
             read("point_all", candidate.pointAll);
             read("point_mine", candidate.pointMine);
             // For a type without "Card" in it, card_info isn't read and cardInfo keeps its
             // defaults.
             if (candidate.contentType.find("Card") != std::string::npos)
                 read("card_info", candidate.cardInfo, GameStruct::createUserCardInfo);
         });
    return vote;
}

int64_t GetSelectedVoteCharacterCount(const std::vector<VoteCharacterInfo>& candidates)
{
    int64_t sum = 0;
    for (const VoteCharacterInfo& candidate : candidates)
        sum += candidate.selectCount;
    return sum;
}

gorvanApp::util::CXJsonValue::Object CreateExecVoteJson(const VoteInfo& vote)
{
    gorvanApp::util::CXJsonValue::Object body, points;
    // Candidates 7 with 3 points and 9 with 0 give {"7": 3}. If nobody is chosen, the body stays
    // an empty object.
    for (const VoteCharacterInfo& candidate : vote.voteEventCandidates)
        if (candidate.selectCount > 0)
            points[std::to_string(candidate.voteEventCandidateId)] = candidate.selectCount;
    if (!points.empty()) body["vote_event_candidate_ids_with_points"] = std::move(points);
    return body;
}
