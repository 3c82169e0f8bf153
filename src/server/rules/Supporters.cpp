/*
 * Builds the supporters, figures from the table "supporters" who lend their units and serve as
 * rivals in the ranking. loadSupporters() picks the lines of a list that suit the player's
 * progress, and readSupporter() turns each into a full Supporter with units and friendship. They
 * are made anew at each call, so changes in progress or friendship show at once. The two
 * describe() functions turn the results into the answer's form.
 */
#include "server/rules/Supporters.h"

#include "server/rules/Progress.h"

#include <algorithm>

namespace server {

namespace {

constexpr int64_t kFirstUserId = 900'000'000;
// Supporter 3 has user id 900000003, which is also the id of the first unit. The others begin at
// 9000000030, and an eleventh would take the first id of supporter 4.
constexpr int64_t kLeadersEach = 10; // ids of units that each of them has room for, behind those of the first
// The friend points for a quest with them
constexpr int64_t kPointsOfStranger = 10, kPointsOfFriend = 50;

Supporter readSupporter(Account& account, ValueMediator line, const UnitKind& kind)
{
    const int64_t id = line.getValue("id").asInteger();
    const int rank = whole(line.getValue("level"));
    const auto makeUnit = [&](int64_t unitId, const UnitKind& of) {
        // Without an entry the unit has one broken limit, but never more than its kind allows.
        Unit unit = {.id = unitId,
                     .kind = &of,
                     .limitBreaks = std::min(whole(line.getValue("limit_breaks"), 1), of.limitBreaks)};
        // The default level follows the supporter's rank: rank 10 gives a unit of level 22.
        unit.gainExp(UnitRules::expOfLevel(whole(line.getValue("unit_level"), 2 * rank + 2)));
        return unit;
    };
    std::vector<Unit> others;
    // Numbers that the tables don't know are skipped. The ids count the units already added, so
    // they stay without gaps.
    for (const ValueMediator number : line.getValue("other_units"))
        if (const UnitKind* other = account.tables.unit(number.asInteger()))
            others.push_back(makeUnit((kFirstUserId + id) * kLeadersEach + std::ssize(others), *other));
    // Friendships are looked up by the short id of the table, not by the user id.
    const std::optional<Friendship> friendship = findFriendship(account, id);
    return {.id = id,
            .userId = kFirstUserId + id,
            .name = line.getValue("name").asString(),
            .comment = line.getValue("comment").asString(),
            .rank = rank,
            .title = line.getValue("title").asString("まつりの なかま"),
            .titleFrame = whole(line.getValue("frame"), 1),
            .unit = makeUnit(kFirstUserId + id, kind),
            .otherLeaders = std::move(others),
            .takesFriends = line.getValue("takes_friends").asBoolean(true),
            .friendship = friendship,
            .friendPoints = friendship ? kPointsOfFriend : kPointsOfStranger};
}

} // namespace

std::vector<Supporter> loadSupporters(Account& account, const char* list)
{
    const Progress progress(account);
    // Until the last lesson is cleared, the guests are only those marked as teachers; other lists
    // aren't narrowed. The string_view makes this a comparison of the text and not of the
    // pointers.
    const bool onlyTeachers = std::string_view(list) == kGuests && !progress.isCleared(Progress::kLastLesson);
    std::vector<Supporter> supporters;
    for (const ValueMediator line : account.tables.get("supporters").getValue(list)) {
        const UnitKind* kind = account.tables.unit(line.getValue("unit").asInteger());
        const int64_t after = line.getValue("after").asInteger();
        // An `after` of 0 sets no condition. Otherwise that quest must be cleared before the
        // supporter appears.
        if (kind && (!after || progress.isCleared(after)) &&
            (!onlyTeachers || line.getValue("teaches").asBoolean()))
            supporters.push_back(readSupporter(account, line, *kind));
    }
    return supporters;
}

std::optional<Supporter> findSupporter(Account& account, int64_t id)
{
    // Accepts either id and searches all lists. Those whose conditions the player doesn't meet yet
    // aren't found. Each list is loaded afresh, with a new Progress that reads the store, so this
    // is costly to call in a loop.
    for (const std::string& list : account.tables.get("supporters").getKeys())
        for (const Supporter& supporter : loadSupporters(account, list.c_str()))
            if (id == supporter.id || id == supporter.userId) return supporter;
    return std::nullopt;
}

Object describe(const Supporter& supporter)
{
    Object described = {
        {"supporter_id", supporter.id},
        {"user_id", supporter.userId},
        {"supporter_deck_id", supporter.id},
        {"nickname", supporter.name},
        {"level", supporter.rank},
        {"honor", Object{{"frame_type", supporter.titleFrame}, {"title", supporter.title}}},
        {"add_point", supporter.friendPoints},
        {"friendly", supporter.friendship.has_value()},
        {"enable_leader_skill", true},
        {"card", asLeader(describe(supporter.unit))},
    };
    if (supporter.friendship) described.merge(describe(*supporter.friendship));
    return described;
}

Object describe(const Friendship& friendship)
{
    using namespace FriendRules;
    // Each direction has its own rank. A highest rank counts for both badges: if one direction has
    // it and the other is just silver, there is 1 gold badge and 2 silver ones.
    const int borrowing = rankOf(friendship.borrowed), lending = rankOf(friendship.lent);
    // No rank follows the highest, so the quests needed for the next are given as 0 and
    // questsOfRank() isn't asked beyond its end.
    const bool isHighest = borrowing == kHighestRank;
    return {
        {"gold_badge_count", (borrowing >= kHighestRank) + (lending >= kHighestRank)},
        {"silver_badge_count", (borrowing >= kSilverRank) + (lending >= kSilverRank)},
        {"to_fellow_rank", borrowing},
        {"from_fellow_rank", lending},
        {"to_fellow_quest_count", friendship.borrowed},
        {"from_fellow_quest_count", friendship.lent},
        {"fellow_min_quest_count", questsOfRank(borrowing)},
        {"fellow_rankup_quest_count", isHighest ? 0 : questsOfRank(borrowing + 1)},
        {"exp_bonus", friendship.bonus()},
        {"gold_bonus", friendship.bonus()},
        {"status_bonus", 0},
    };
}

} // namespace server
