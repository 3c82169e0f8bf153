#include "events/vote/VoteInfo.h"

#include <gmock/gmock.h>

TEST(VoteInfo, KeepsTheServersOrderAndSendsOnlyWhatIsGiven)
{
    VoteInfo vote =
        ParseVoteInfo(JSON::parse(R"({"vote_event_id": 1, "vote_event_ticket_count": 5, "voted": true,
        "vote_event_candidates": [
            {"vote_event_candidate_id": 40, "content_type": "Card", "point_all": 5000000000.7,
             "card_info": {"card_id": 1, "number": 14}},
            {"vote_event_candidate_id": 12, "content_type": "LimitedCard", "card_info": {"card_id": 1, "number": 2}},
            {"vote_event_candidate_id": 7, "content_type": "Item", "card_info": {"card_id": 1, "number": 3}}]})")
                          ->getRoot());
    ASSERT_EQ(vote.voteEventCandidates.size(), 3U);
    EXPECT_EQ(vote.voteEventCandidates[0].pointAll, 5'000'000'000);
    EXPECT_EQ(vote.voteEventCandidates[1].cardInfo.number, 2);
    EXPECT_FALSE(vote.voteEventCandidates[1].isUnit()) << "it can't be looked at in detail";
    EXPECT_EQ(vote.voteEventCandidates[2].cardInfo.number, 0);

    EXPECT_FALSE(CreateExecVoteJson(vote).contains("vote_event_candidate_ids_with_points"));
    vote.voteEventCandidates[0].selectCount = 1;
    vote.voteEventCandidates[1].selectCount = 3;
    EXPECT_EQ(GetSelectedVoteCharacterCount(vote.voteEventCandidates), 4);
    auto body = CreateExecVoteJson(vote);
    EXPECT_EQ(gorvanApp::util::CXJsonValue(body["vote_event_candidate_ids_with_points"]).serialize(),
              R"({"12":3,"40":1})");
}
