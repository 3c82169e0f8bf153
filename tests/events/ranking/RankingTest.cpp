#include "events/ranking/RankingEventRewardLayer.h"
#include "events/ranking/RankingUserListLayer.h"

#include <gtest/gtest.h>

namespace {

JSON::Parser parsed(const char* text)
{
    return *JSON::parse(text);
}

/// A letter for each row: "h1" a heading, "s2" the section of a group, "r3" what rank 3 earns; in capitals
/// where the player belongs.
std::string rewardRows(const RankingEventInfo& event, RankingEventRewardLayer::kRankingRewardType type)
{
    std::string rows;
    for (const RankingRewardListItemInfo& item : RankingEventRewardLayer::setupItemData(event, type)) {
        const bool isReward = item.itemType == RankingRewardListItemInfo::kReward;
        rows += (item.isIncluded ? "RSH" : "rsh")[item.itemType];
        rows += std::to_string(isReward ? item.reward.borderTop : item.sectionNumber) + " ";
    }
    return rows;
}

TEST(RankingRewards, TheOwnGroupStandsApartFromTheOthers)
{
    const JSON::Parser json = parsed(R"({
        "group_rewards": [
            {"group_type": 2, "is_included": true, "rewards": [{"border_top": 1}, {"border_top": 4}]},
            {"group_type": 3, "rewards": [{"border_top": 2}]},
            {"group_type": 1, "rewards": []}],
        "whole_rewards": [{"rewards": [{"border_top": 1}]}, {"rewards": [{"border_top": 9}]}]})");
    const RankingEventInfo event = GetParsedRankingEventInfo(json.getRoot());
    EXPECT_EQ(rewardRows(event, RankingEventRewardLayer::kGroupRanking), "h1 S2 R1 R4 h2 s3 r2 s1 ");
    EXPECT_EQ(rewardRows(event, RankingEventRewardLayer::kWholeRanking), "r1 r9 ");
    EXPECT_EQ(rewardRows({}, RankingEventRewardLayer::kGroupRanking), "");
}

/// The ranks of the players, "s1" for a section, "f" for the arrows.
std::string userRows(const UserRankingInfo& rankings, int type)
{
    std::string rows;
    for (const RankingUserListItemInfo& item : RankingUserListLayer::setupItemData(rankings, type)) {
        if (item.itemType == RankingUserListItemInfo::kUser) rows += std::to_string(item.user.rank);
        if (item.itemType == RankingUserListItemInfo::kBorderSection)
            rows += "s" + std::to_string(item.sectionNumber);
        if (item.itemType == RankingUserListItemInfo::kPageFooter) rows += "f";
        rows += " ";
    }
    return rows;
}

TEST(RankingPages, EachTabShowsItsPlayers)
{
    const JSON::Parser json = parsed(R"({
        "group_ranking": {"users": [{"rank": 1}, {"rank": 2}], "borders": [{"rank": 3}]},
        "whole_ranking": {"users": [{"rank": 26}], "borders": [{"rank": 5}, {"rank": 10}]}})");
    const UserRankingInfo rankings = GetParsedUserRankingInfo(json.getRoot());
    EXPECT_EQ(userRows(rankings, RankingUserListLayer::kGroupRanking), "1 2 f ");
    EXPECT_EQ(userRows(rankings, RankingUserListLayer::kWholeRanking), "26 f ");
    EXPECT_EQ(userRows(rankings, RankingUserListLayer::kBorders), "s1 3 s2 5 10 ");
}

} // namespace
