#include "server/rules/Missions.h"

#include "server/rules/Calendar.h"
#include "server/rules/Gifts.h"

#include <algorithm>
#include <set>

namespace server {

namespace {

const StoreTables tables("missions",
                         {
                             "CREATE TABLE missions (player INTEGER, mission INTEGER, week INTEGER,"
                             " PRIMARY KEY (player, mission, week))",
                         });

/// 0 for a mission that stays for ever.
int64_t weekOf(ValueMediator line)
{
    return line.getValue("weekly").asBoolean() ? Calendar::monday() : 0;
}

/// The tabs on which the game shows them. The first is for those that are recommended.
int tabOf(ValueMediator line)
{
    constexpr std::string_view kTabs[] = {"quest", "growth", "ability", "other"};
    const auto found = std::ranges::find(kTabs, line.getValue("tab").asString());
    return 2 + static_cast<int>(std::min<int64_t>(found - std::begin(kTabs), std::size(kTabs) - 1));
}

int statusOf(const Mission& mission)
{
    enum { kUnderWay, kAchieved, kReceived };
    if (mission.isReceived) return kReceived;
    return mission.task.isDone() ? kAchieved : kUnderWay;
}

} // namespace

std::vector<Mission> loadMissions(Account& account)
{
    std::set<int64_t> received;
    Rows rows = account.store.rows("SELECT mission FROM missions WHERE player = ? AND week IN (0, ?)",
                                   account.player.id, Calendar::monday());
    while (rows.next())
        received.insert(rows.number("mission"));

    std::vector<Mission> missions;
    for (const ValueMediator line : account.tables.get("missions").getValue("missions")) {
        const int64_t id = line.getValue("id").asInteger(), parent = line.getValue("parent").asInteger();
        missions.push_back({.line = line,
                            .id = id,
                            .task = loadTask(account, line, weekOf(line)),
                            .isReceived = received.contains(id),
                            .isHidden = parent != 0 && !received.contains(parent)});
    }
    return missions;
}

bool receiveMission(Account& account, int64_t id)
{
    const std::vector<Mission> missions = loadMissions(account);
    const auto mission = std::ranges::find(missions, id, &Mission::id);
    if (mission == missions.end() || !mission->isReceivable()) return false;
    account.store.run("INSERT INTO missions VALUES (?, ?, ?)", account.player.id, id, weekOf(mission->line));
    if (const std::optional<Reward> reward = account.tables.reward(mission->line.getValue("reward")))
        sendGift(account, *reward, "ミッションの ごほうび", mission->line.getValue("title").asString());
    return true;
}

Object describe(Account& account, const Mission& mission)
{
    constexpr int kNotCounted = -1;
    const ValueMediator line = mission.line;
    const std::optional<Reward> reward = account.tables.reward(line.getValue("reward"));
    const bool isWeekly = line.getValue("weekly").asBoolean();
    const std::string end = Calendar::formatShort(Calendar::endOfWeek());
    return overlaid(reward ? describe(account.tables, *reward)
                           : Object{{"content_type", ContentType::kNothing}},
                    Object{{"id", mission.id},
                           {"type", isWeekly ? "weekly" : "lasting"},
                           {"tab_type", tabOf(line)},
                           {"recommended", line.getValue("recommended").asBoolean()},
                           {"title", line.getValue("title").asString()},
                           {"description", line.getValue("description").asString()},
                           {"status", statusOf(mission)},
                           {"destination", line.getValue("leads_to").asInteger()},
                           {"parent_mission_id", line.getValue("parent").asInteger()},
                           {"progress", mission.task.isCounted ? mission.task.done : kNotCounted},
                           {"condition_amount", mission.task.isCounted ? mission.task.amount : kNotCounted},
                           {"end_at_message", isWeekly ? end + " まで" : ""}});
}

Object describeMissionState(Account& account)
{
    const std::vector<Mission> missions = loadMissions(account);
    // Only on the week's last day is there more to say than the number of rewards.
    const bool isLastDay = Calendar::today() == Calendar::monday() + Calendar::kDaysOfWeek - 1;
    const bool endsToday =
        isLastDay && std::ranges::any_of(missions, [](const Mission& mission) {
            return mission.line.getValue("weekly").asBoolean() && !mission.isReceived && !mission.isHidden;
        });
    return {{"receivable_count", std::ranges::count_if(missions, &Mission::isReceivable)},
            {"mission_information", endsToday ? "今週のミッションは 朝4時まで！" : ""}};
}

} // namespace server
