// The player's friends, those who would like to be, and those who can be found. The adventurers answer for
// themselves at once.

#include "server/api/Route.h"
#include "server/rules/Calendar.h"
#include "server/rules/Supporters.h"

#include <algorithm>

namespace server {

namespace {

/// The game has a text for each.
enum Refused { kNobody = 3001, kFriendAlready = 3002, kTheirListIsFull = 3003, kOwnListIsFull = 3004 };
constexpr int kNoFavouriteLeft = 3005;

constexpr int64_t kMinute = 60, kHour = 60 * kMinute;

Answer refused(Refused why)
{
    return fail(why, "");
}

Answer done()
{
    return Object{{"status", "ok"}};
}

std::optional<Supporter> findAdventurer(Call& call, int64_t id)
{
    for (const Supporter& adventurer : loadSupporters(call, kAdventurers))
        if (id == adventurer.id || id == adventurer.userId) return adventurer;
    return std::nullopt;
}

/// Each looks in every few hours, at times of their own.
std::string lastSeen(const Supporter& adventurer)
{
    constexpr int64_t kHoursBetween = 7;
    const int64_t ago = (Calendar::now() / kHour + adventurer.id * 3) % kHoursBetween;
    return ago > 0 ? std::to_string(ago) + "時間前" : "さっき";
}

/// How all lists show a player.
Object describePlayer(const Supporter& adventurer)
{
    Object leader = asLeader(describe(adventurer.unit));
    leader["id"] = adventurer.unit.id;
    return {
        {"user_id", adventurer.userId},
        {"nickname", adventurer.name},
        {"comment", adventurer.comment},
        {"level", adventurer.rank},
        {"last_accessed", lastSeen(adventurer)},
        {"honor", Object{{"frame_type", adventurer.titleFrame}, {"title", adventurer.title}}},
        {"rarity", leader["rarity"]},
        {"leader_card", leader},
    };
}

/// The leaders of all teams.
Array describeLeaders(const Supporter& adventurer)
{
    Array leaders;
    const auto add = [&](const Unit& unit) {
        leaders.push_back(Object{{"leader_card", overlaid({{"id", unit.id}}, asLeader(describe(unit)))},
                                 {"attachment_support_skill_ids", Array()},
                                 {"attachment_user_card_ids", Array()}});
    };
    add(adventurer.unit);
    for (const Unit& unit : adventurer.otherLeaders)
        add(unit);
    return leaders;
}

// --- Friends

Answer friends(Call& call)
{
    Array list;
    for (const Supporter& adventurer : loadSupporters(call, kAdventurers)) {
        if (!adventurer.friendship) continue;
        Object entry = describePlayer(adventurer);
        entry.merge(describe(*adventurer.friendship));
        entry["fellow_id"] = adventurer.id;
        entry["favorable_fellow"] = adventurer.friendship->isFavourite;
        entry["leader_cards"] = describeLeaders(adventurer);
        list.push_back(std::move(entry));
    }
    return Object{
        {"user_max_fellow", call.player.maxFriends()},
        {"user_code", call.player.code},
        {"rest_favorable_fellow_request_count", FriendRules::kMostFavourites - countFavourites(call)},
        {"fellows", std::move(list)},
    };
}

Answer choseFavourite(Call& call)
{
    const std::optional<Friendship> friendship = findFriendship(call, call.numbers[0]);
    if (!friendship) return refused(kNobody);
    if (!friendship->isFavourite && countFavourites(call) >= FriendRules::kMostFavourites)
        return fail(kNoFavouriteLeft, "戦友は これ以上 えらべません。");
    makeFavourite(call, call.numbers[0]);
    return done();
}

Answer release(Call& call)
{
    if (!findFriendship(call, call.numbers[0])) return refused(kNobody);
    endFriendship(call, call.numbers[0]);
    return done();
}

Answer friendsLeaders(Call& call)
{
    const std::optional<Supporter> adventurer =
        findAdventurer(call, call.body.getValue("supporter_id").asInteger());
    if (!adventurer) return refused(kNobody);
    return Object{{"user", Object{{"user_id", adventurer->userId},
                                  {"is_reload_card", true},
                                  {"leader_cards", describeLeaders(*adventurer)}}}};
}

// --- Finding and asking

Answer search(Call& call)
{
    const std::string code = call.optionText("code");
    for (const Supporter& adventurer : loadSupporters(call, kAdventurers))
        if (code == std::to_string(adventurer.userId)) return Object{{"user", describePlayer(adventurer)}};
    return refused(kNobody);
}

/// Nothing when they can become friends.
std::optional<Refused> whyNotFriends(Call& call, const Supporter& adventurer)
{
    if (adventurer.friendship) return kFriendAlready;
    if (!adventurer.takesFriends) return kTheirListIsFull;
    if (countFriends(call) >= call.player.maxFriends()) return kOwnListIsFull;
    return std::nullopt;
}

/// After the first quest the player is led to ask the guide. He takes it with a smile, and never answers.
bool isGuest(Call& call, int64_t user)
{
    return std::ranges::count(loadSupporters(call, kGuests), user, &Supporter::userId) > 0;
}

Answer askToBeFriends(Call& call)
{
    const std::optional<Supporter> adventurer = findAdventurer(call, call.numbers[0]);
    if (!adventurer) return isGuest(call, call.numbers[0]) ? done() : refused(kNobody);
    if (const std::optional<Refused> why = whyNotFriends(call, *adventurer)) return refused(*why);
    befriend(call, adventurer->id);
    return done();
}

// --- Being asked

Answer requests(Call& call)
{
    Array list;
    for (const FriendRequest& request : loadFriendRequests(call)) {
        const std::optional<Supporter> adventurer = findAdventurer(call, request.adventurer);
        if (!adventurer) continue;
        const std::string day = Calendar::formatPlain(request.sentAt).substr(5, 5); // "01-10"
        list.push_back(overlaid(describePlayer(*adventurer),
                                Object{{"fellow_request_id", adventurer->id}, {"last_accessed", day}}));
    }
    return Object{{"fellow_requests", std::move(list)}};
}

/// Null for somebody who doesn't ask.
std::optional<Supporter> findRequest(Call& call)
{
    for (const FriendRequest& request : loadFriendRequests(call))
        if (request.adventurer == call.numbers[0]) return findAdventurer(call, request.adventurer);
    return std::nullopt;
}

Answer accept(Call& call)
{
    const std::optional<Supporter> adventurer = findRequest(call);
    if (!adventurer) return refused(kNobody);
    if (const std::optional<Refused> why = whyNotFriends(call, *adventurer)) return refused(*why);
    befriend(call, adventurer->id);
    return done();
}

Answer turnDown(Call& call)
{
    if (!findRequest(call)) return refused(kNobody);
    endFriendRequest(call, call.numbers[0]);
    return done();
}

const Routes routes = {
    {"GET", "/fellows", friends},
    {"POST", "/fellows/#", release},
    {"PUT", "/fellows/#/be_favorable", choseFavourite},
    {"POST", "/users/friend_leader_cards", friendsLeaders},
    {"GET", "/fellows/search", search},
    {"POST", "/users/#/fellow_request", askToBeFriends},
    {"GET", "/fellow_requests", requests},
    {"POST", "/fellow_requests/#/accept", accept},
    {"POST", "/fellow_requests/#/refuse", turnDown},
};

} // namespace

} // namespace server
