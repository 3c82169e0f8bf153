#include "server/rules/Supporters.h"

#include "server/rules/Progress.h"

namespace server {

namespace {

constexpr int64_t kFirstUserId = 900'000'000;
// The friend points for a quest with them
constexpr int64_t kPointsOfStranger = 10, kPointsOfFriend = 50;

const StoreTables tables("friends", {"CREATE TABLE friends (player INTEGER, supporter INTEGER, "
                                     "PRIMARY KEY (player, supporter))"});

Supporter readSupporter(Account& account, ValueMediator line, const UnitKind& kind)
{
    const int64_t id = line.getValue("id").asInteger();
    const int rank = whole(line.getValue("level"));
    Unit unit = {.id = kFirstUserId + id, .kind = &kind, .limitBreaks = 1};
    unit.gainExp(UnitRules::expOfLevel(whole(line.getValue("unit_level"), 2 * rank + 2)));
    const bool isFriend =
        account.store.number("SELECT COUNT(*) FROM friends WHERE player = ? AND supporter = ?",
                             account.player.id, id) > 0;
    return {.id = id,
            .userId = kFirstUserId + id,
            .name = line.getValue("name").asString(),
            .rank = rank,
            .title = line.getValue("title").asString("まつりの なかま"),
            .titleFrame = whole(line.getValue("frame"), 1),
            .unit = unit,
            .isFriend = isFriend,
            .friendPoints = isFriend ? kPointsOfFriend : kPointsOfStranger};
}

} // namespace

std::vector<Supporter> loadSupporters(Account& account, const char* list)
{
    const bool inLessons = !Progress(account).isCleared(Progress::kLastLesson);
    std::vector<Supporter> supporters;
    for (const ValueMediator line : account.tables.get("supporters").getValue(list)) {
        const UnitKind* kind = account.tables.unit(line.getValue("unit").asInteger());
        if (kind && (!inLessons || line.getValue("teaches").asBoolean()))
            supporters.push_back(readSupporter(account, line, *kind));
    }
    return supporters;
}

std::optional<Supporter> findSupporter(Account& account, int64_t id)
{
    for (const std::string& list : account.tables.get("supporters").getKeys())
        for (const Supporter& supporter : loadSupporters(account, list.c_str()))
            if (id == supporter.id || id == supporter.userId) return supporter;
    return std::nullopt;
}

void befriend(Account& account, const Supporter& adventurer)
{
    account.store.run("INSERT OR IGNORE INTO friends VALUES (?, ?)", account.player.id, adventurer.id);
}

int64_t countFriends(Account& account)
{
    return account.store.number("SELECT COUNT(*) FROM friends WHERE player = ?", account.player.id);
}

Object describe(const Supporter& supporter)
{
    return {
        {"supporter_id", supporter.id},
        {"user_id", supporter.userId},
        {"supporter_deck_id", supporter.id},
        {"nickname", supporter.name},
        {"level", supporter.rank},
        {"honor", Object{{"frame_type", supporter.titleFrame}, {"title", supporter.title}}},
        {"add_point", supporter.friendPoints},
        {"friendly", supporter.isFriend},
        {"enable_leader_skill", true},
        {"card", describe(supporter.unit)},
    };
}

} // namespace server
