// The week's ranking: what is won in it, and who stands where.

#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/Profile.h"
#include "server/rules/Ranking.h"
#include "server/rules/Rewards.h"

#include <algorithm>

namespace server {

namespace {

constexpr int kRankingIsOver = 26001;

const StoreTables tables("ranking_visits",
                         {"CREATE TABLE ranking_visits (player INTEGER PRIMARY KEY, monday INTEGER)"});

ValueMediator masters(const Call& call)
{
    return call.tables.get("rankings");
}

/// Nothing has been counted yet when a week begins.
bool isPublished(const Call& call)
{
    const int64_t begin = Calendar::endOfWeek() - Calendar::kWeek;
    return Calendar::now() >= begin + masters(call).getValue("hours_until_published").asInteger() * 60 * 60;
}

// --- What is won

Object describeBorder(const Tables& tables, ValueMediator border)
{
    const std::optional<Reward> reward = tables.reward(border.getValue("reward"));
    Object described = reward ? describeInDetail(tables, *reward) : Object();
    described["border_top"] = border.getValue("top").asInteger();
    described["border_bottom"] = border.getValue("bottom").asInteger();
    return described;
}

/// The player's group comes first.
Array describeGroupRewards(const Call& call, const Ranking& ranking)
{
    const ValueMediator groups = masters(call).getValue("groups");
    const int count = static_cast<int>(groups.getLength());
    Array sets;
    for (int i = 0; i < count; ++i) {
        const int group = (ranking.group + i) % count;
        Array rewards;
        for (const ValueMediator border : groups.getValue(group).getValue("rewards"))
            rewards.push_back(describeBorder(call.tables, border));
        sets.push_back(
            Object{{"group_type", group + 1}, {"is_included", i == 0}, {"rewards", std::move(rewards)}});
    }
    return sets;
}

/// A set for each border, so that the player sees the own one marked.
Array describeWholeRewards(const Call& call, int rank)
{
    Array sets;
    bool isPlaced = false;
    for (const ValueMediator border : masters(call).getValue("whole")) {
        const bool isIncluded = !isPlaced && isWithin(border, rank);
        isPlaced |= isIncluded;
        sets.push_back(Object{{"group_type", 0},
                              {"is_included", isIncluded},
                              {"rewards", Array{describeBorder(call.tables, border)}}});
    }
    return sets;
}

Array describeAll(const Tables& tables, const std::vector<Reward>& rewards)
{
    Array described;
    for (const Reward& reward : rewards)
        described.push_back(describe(tables, reward));
    return described;
}

Answer rankingEvent(Call& call)
{
    const RankingPrizes prizes = payRankings(call);
    const Ranking ranking = loadRanking(call);
    call.store.run("INSERT OR REPLACE INTO ranking_visits VALUES (?, ?)", call.player.id, ranking.monday);
    const int64_t end = Calendar::endOfWeek();
    const int64_t rewardEnd = end + masters(call).getValue("weeks_to_receive").asInteger() * Calendar::kWeek;
    const int wholeRank = rankIn(ranking.inAll);
    Object answer = {{"ranking_event_id", call.player.weekNumber() + 1},
                     {"group_rank", rankIn(ranking.inGroup)},
                     {"whole_rank", wholeRank},
                     {"ranking_event_kind", static_cast<int>(ranking.kind())},
                     {"point", ranking.points},
                     {"event_end_at", Calendar::formatSlashed(end)},
                     {"reward_end_at", Calendar::formatSlashed(rewardEnd)},
                     {"rank_published", isPublished(call)},
                     {"reward_receivable", false}, // old rankings are paid on the way in
                     {"help_text", ranking.line.getValue("help").asString()},
                     {"group_rewards", describeGroupRewards(call, ranking)},
                     {"whole_rewards", describeWholeRewards(call, isPublished(call) ? wholeRank : 0)}};
    if (!prizes.ofGroup.empty() || !prizes.ofAll.empty())
        answer["given_rewards"] = Object{{"group_rank", prizes.groupRank},
                                         {"whole_rank", prizes.wholeRank},
                                         {"group_rewards", describeAll(call.tables, prizes.ofGroup)},
                                         {"whole_rewards", describeAll(call.tables, prizes.ofAll)}};
    return answer;
}

// --- Who stands where

Object describePlayer(Call& call)
{
    return overlaid({{"user_id", call.player.id}, {"user_code", call.player.code}}, describeProfile(call));
}

std::string groupName(const Call& call, int group)
{
    return masters(call).getValue("groups").getValue(group).getValue("name").asString();
}

Object describeRanked(Call& call, const Ranked& one, int64_t rank)
{
    Object described =
        one.rival
            ? Object{{"user_id", one.rival->userId},
                     {"user_code", std::to_string(one.rival->userId)},
                     {"nickname", one.rival->name},
                     {"honor", Object{{"frame_type", one.rival->titleFrame}, {"title", one.rival->title}}},
                     {"leader_card", asLeader(describe(one.rival->unit))}}
            : describePlayer(call);
    described["group_name"] = groupName(call, one.group);
    described["point"] = one.points;
    described["rank"] = rank;
    return described;
}

/// Whoever is the last to win what a border brings stands on the list of borders.
Array describeBorders(Call& call, const std::vector<Ranked>& players, ValueMediator borders)
{
    Array described;
    for (const ValueMediator border : borders) {
        const int64_t last = border.getValue("bottom").asInteger();
        if (last >= 1 && last <= std::ssize(players))
            described.push_back(describeRanked(call, players[static_cast<size_t>(last - 1)], last));
    }
    return described;
}

/// Pages count from 1.
Object describePage(Call& call, const std::vector<Ranked>& players, int64_t page, ValueMediator borders)
{
    const int64_t length = std::max<int64_t>(masters(call).getValue("names_on_a_page").asInteger(), 1);
    const int64_t count = std::ssize(players), pages = (count + length - 1) / length;
    const int64_t begin = (std::clamp<int64_t>(page, 1, std::max<int64_t>(pages, 1)) - 1) * length;
    const int64_t end = std::min(begin + length, count);
    Array users;
    for (int64_t i = begin; i < end; ++i)
        users.push_back(describeRanked(call, players[static_cast<size_t>(i)], i + 1));
    return {{"has_next", end < count},
            {"users", std::move(users)},
            {"borders", describeBorders(call, players, borders)}};
}

Answer rankingPages(Call& call)
{
    const Ranking ranking = loadRanking(call);
    const int64_t shown =
        call.store.number("SELECT monday FROM ranking_visits WHERE player = ?", call.player.id);
    if (shown != 0 && shown != ranking.monday) return fail(kRankingIsOver, "このランキングは おわりました。");

    const ValueMediator ofGroup = masters(call).getValue("groups").getValue(ranking.group);
    Object answer = describePlayer(call);
    answer["group_name"] = groupName(call, ranking.group);
    answer["point"] = ranking.points;
    answer["group_rank"] = rankIn(ranking.inGroup);
    answer["whole_rank"] = rankIn(ranking.inAll);
    answer["rank_published"] = isPublished(call);
    answer["group_ranking"] =
        describePage(call, ranking.inGroup, call.option("group_ranking_page"), ofGroup.getValue("rewards"));
    answer["whole_ranking"] =
        describePage(call, ranking.inAll, call.option("whole_ranking_page"), masters(call).getValue("whole"));
    return answer;
}

const Routes routes = {
    {"GET", "/ranking_event", rankingEvent},
    {"GET", "/ranking_event/ranking", rankingPages},
};

} // namespace

} // namespace server
