#include "server/rules/Supporters.h"

#include "server/rules/Progress.h"

namespace server {

namespace {

constexpr int64_t kFirstUserId = 900'000'000;
constexpr int64_t kFriendPoints = 10;

Supporter readSupporter(ValueMediator line, const UnitKind& kind)
{
    const int64_t id = line.getValue("id").asInteger();
    const int rank = whole(line.getValue("level"));
    Unit unit = {.id = kFirstUserId + id, .kind = &kind, .limitBreaks = 1};
    unit.gainExp(UnitRules::expOfLevel(whole(line.getValue("unit_level"), 2 * rank + 2)));
    return {id, kFirstUserId + id, line.getValue("name").asString(), rank, unit, kFriendPoints};
}

} // namespace

std::vector<Supporter> loadSupporters(Account& account, const char* list)
{
    const bool inLessons = !Progress(account).isCleared(Progress::kLastLesson);
    std::vector<Supporter> supporters;
    for (const ValueMediator line : account.tables.get("supporters").getValue(list)) {
        const UnitKind* kind = account.tables.unit(line.getValue("unit").asInteger());
        if (kind && (!inLessons || line.getValue("teaches").asBoolean()))
            supporters.push_back(readSupporter(line, *kind));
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

Object describe(const Supporter& supporter)
{
    return {
        {"supporter_id", supporter.id},
        {"user_id", supporter.userId},
        {"supporter_deck_id", supporter.id},
        {"nickname", supporter.name},
        {"level", supporter.rank},
        {"add_point", supporter.friendPoints},
        {"friendly", false},
        {"enable_leader_skill", true},
        {"card", describe(supporter.unit)},
    };
}

} // namespace server
