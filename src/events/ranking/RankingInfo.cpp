/*
 * Turns the server's two answers about a ranking event into plain structs. Each reader pairs a key
 * with the field it fills, and nested objects and lists name a further reader as third argument,
 * so the two public functions at the end work down through the helpers above them. Nothing is kept
 * between calls.
 */
#include "events/ranking/RankingInfo.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"

namespace {

// Gives the member function parser the shape of a reader, so that lists of rewards can be read
// with it.
void readReward(JSON::Value json, tRewardInfo& reward)
{
    reward.parser(json);
}

void readBorder(JSON::Value json, RankingEventRewardInfo& border)
{
    const JSON::FieldReader read(json);
    read("border_top", border.borderTop);
    read("border_bottom", border.borderBottom);
    // The reward's fields lie in the same object as the two borders, so the parser gets that
    // object and not a value below it.
    border.reward.parser(json);
}

void readRewardSet(JSON::Value json, RankingEventRewardSetInfo& set)
{
    const JSON::FieldReader read(json);
    read("group_type", set.groupType);
    read("is_included", set.isIncluded);
    read("rewards", set.rewards, readBorder);
}

void readGivenRewards(JSON::Value json, RankingEventGivenRewardSetInfo& given)
{
    const JSON::FieldReader read(json);
    read("group_rank", given.groupRank);
    read("whole_rank", given.wholeRank);
    // Here the key holds a flat list of rewards; in the event itself the same key holds sets with
    // ranges of ranks.
    read("group_rewards", given.groupRewards, readReward);
    read("whole_rewards", given.wholeRewards, readReward);
}

void readUnit(JSON::Value json, UserCardInfo& unit)
{
    GameStruct::createUserCardInfo(json, unit);
}

void readUser(JSON::Value json, RankingUserInfo& user)
{
    const JSON::FieldReader read(json);
    read("user_id", user.userId);
    read("user_code", user.userCode);
    read("leader_card", user.leaderCard, readUnit);
    read("nickname", user.nickname);
    read("group_name", user.groupName);
    read("point", user.point);
    read("rank", user.rank);
    // createHonorInfo already has the shape of a reader and needs no helper.
    read("honor", user.honor, HonorInfo::createHonorInfo);
}

void readRanking(JSON::Value json, RankingInfo& ranking)
{
    const JSON::FieldReader read(json);
    read("has_next", ranking.hasNext);
    read("users", ranking.users, readUser);
    // Those at the borders come in the same form as the ranked players, hence the same reader.
    read("borders", ranking.borders, readUser);
}

} // namespace

RankingEventInfo GetParsedRankingEventInfo(JSON::Value answer)
{
    RankingEventInfo event;
    const JSON::FieldReader read(answer);
    read("ranking_event_id", event.rankingEventId);
    read("group_rank", event.groupRank);
    read("whole_rank", event.wholeRank);
    read("ranking_event_kind", event.rankingEventKind);
    read("point", event.point);
    read("event_end_at", event.eventEndAt);
    read("reward_end_at", event.rewardEndAt);
    read("rank_published", event.rankPublished);
    read("reward_receivable", event.rewardReceivable);
    read("help_text", event.helpText);
    // Each set is read by readRewardSet, which reads each of its ranges by readBorder.
    read("group_rewards", event.groupRewards, readRewardSet);
    read("whole_rewards", event.wholeRewards, readRewardSet);
    read("given_rewards", event.givenRewards, readGivenRewards);
    return event;
}

UserRankingInfo GetParsedUserRankingInfo(JSON::Value answer)
{
    UserRankingInfo player;
    const JSON::FieldReader read(answer);
    read("user_code", player.userCode);
    read("leader_card", player.leaderCard, readUnit);
    read("nickname", player.nickname);
    read("group_name", player.groupName);
    read("point", player.point);
    read("group_rank", player.groupRank);
    read("whole_rank", player.wholeRank);
    read("rank_published", player.rankPublished);
    // Both rankings come with every answer, each with its own has_next, so one can have a further
    // page when the other has none.
    read("group_ranking", player.groupRanking, readRanking);
    read("whole_ranking", player.wholeRanking, readRanking);
    return player;
}
