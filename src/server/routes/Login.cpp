// What the title screen asks before and after it logs in.

#include "server/api/Route.h"
#include "server/api/Session.h"
#include "server/rules/Calendar.h"
#include "server/rules/FestivalBattle.h"
#include "server/rules/Prepared.h"
#include "server/rules/Teams.h"
#include "server/rules/Tutorial.h"
#include "server/rules/Visits.h"

#include <algorithm>
#include <charconv>

namespace server {

namespace {

/// The numbers of "1.12.3".
std::vector<int> versionOf(std::string_view text)
{
    std::vector<int> numbers;
    while (!text.empty()) {
        int& number = numbers.emplace_back(0);
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (end == text.data() + text.size() || *end != '.') break;
        text.remove_prefix(static_cast<size_t>(end - text.data()) + 1);
    }
    return numbers;
}

/// The game's own version stands in its name: "talvik/1.2.0 (Android; 9; ...)".
Answer needUpdate(Call& call)
{
    const std::string_view agent = call.request.header("User-Agent");
    const std::string_view version = agent.substr(std::min(agent.find('/'), agent.size() - 1) + 1);
    const std::string oldest = call.tables.get("service").getValue("oldest_version").asString();
    return Object{{"need_update", versionOf(version) < versionOf(oldest)},
                  {"app_review", false},
                  {"service_closed", isServiceClosed(call.store)}};
}

/// The player of the key that was sent; 0 for a key that may have none. One that the server doesn't know gets
/// a new player, also at a login: this server's file may have been lost while the game kept its key.
int64_t playerOfKey(Call& call)
{
    constexpr size_t kShortestKey = 16; // anything shorter could be guessed
    const std::string key = call.body.getValue("uuid").asString();
    const auto find = [&] { return call.store.number("SELECT id FROM players WHERE key = ?", key); };
    if (key.size() < kShortestKey) return 0;
    if (!find() && !welcome(call, key).empty()) return 0;
    return find();
}

/// Their player plays on another device. No other login helps then, and at a 403 the game says so.
bool hasMovedAway(Call& call)
{
    return call.store.number("SELECT 1 FROM moved_keys WHERE key = ?",
                             call.body.getValue("uuid").asString()) != 0;
}

Answer registerPlayer(Call& call)
{
    if (hasMovedAway(call)) return {403, {}};
    if (!playerOfKey(call)) return badRequest();
    return Object();
}

Answer logIn(Call& call)
{
    if (hasMovedAway(call)) return {403, {}};
    std::optional<Player> player = loadPlayer(call.store, playerOfKey(call));
    if (!player) return {401, {}};
    call.player = std::move(*player);
    leaveFestivalBattle(call);
    countVisit(call);
    formNewTeams(call); // for who had the rank before it brought teams
    savePlayer(call.store, call.player);

    const Session session = startSession(call.store, call.player.id);
    return Object{{"user_code", call.player.code},
                  {"session_id", session.id},
                  {"gx159_key", session.key},
                  {"current_user", currentUser(call)}};
}

/// It's for those who are new, and comes once.
Answer titleMovie(Call& call)
{
    return Object{{"visible", !call.player.sawTitleMovie && isInTutorial(call)},
                  {"only_first", true},
                  {"skippable", true},
                  {"server_time", Calendar::format(Calendar::now())}};
}

Answer didSeeTitleMovie(Call& call)
{
    call.player.sawTitleMovie = true;
    return Object();
}

Answer keepDevice(Call& call)
{
    call.store.run("INSERT OR REPLACE INTO devices (player, udid) VALUES (?, ?)", call.player.id,
                   call.body.getValue("device/udid").asString());
    return Object();
}

/// Comes from the notification service's own thread, perhaps before the login.
Answer keepPushToken(Call& call)
{
    const int64_t player =
        call.store.number("SELECT id FROM players WHERE key = ?", call.body.getValue("uuid").asString());
    if (!player) return {401, {}};
    call.store.run("INSERT OR REPLACE INTO push_tokens VALUES (?, ?)", player,
                   call.body.getValue("push_notification_token").asString());
    return Object();
}

Answer checkTerms(Call& call)
{
    const int64_t version = call.tables.get("service").getValue("terms_version").asInteger();
    const bool outdated = call.player.termsVersion < version;
    if (outdated) call.player.shownTerms = version;
    return Object{{"outdated", outdated}};
}

/// With these the support page knows who writes.
Answer inquiryData(Call& call)
{
    const int64_t now = Calendar::now();
    return Object{{"uid", call.player.code},
                  {"dt", Calendar::formatDate(now)},
                  {"tm", Calendar::formatTime(now)},
                  {"rid", call.player.code + Calendar::formatTime(now)}};
}

Answer checkMaintenance(Call& call)
{
    // The key alone tells it.
    return isServiceClosed(call.store) ? Object{{"service_closed", true}} : Object();
}

Answer keepLog(Call& call)
{
    call.store.run("INSERT INTO client_logs VALUES (?, ?, ?)", call.player.id, Calendar::now(),
                   copyOf(call.body.getValue("log")).serialize().value_or("{}"));
    return Object();
}

const StoreTables tables("login", {
                                      "CREATE TABLE devices (player INTEGER PRIMARY KEY, udid TEXT)",
                                      "CREATE TABLE push_tokens (player INTEGER PRIMARY KEY, token TEXT)",
                                      "CREATE TABLE client_logs (player INTEGER, at INTEGER, log TEXT)",
                                  });

const Routes routes = {
    {"GET", "/client_requirements/need_update", needUpdate, Access::Anybody},
    {"POST", "/users/register", registerPlayer, Access::Anybody},
    {"POST", "/users/sessions", logIn, Access::Anybody},
    {"GET", "/before_title_movie", titleMovie},
    {"PUT", "/before_title_movie", didSeeTitleMovie},
    {"POST", "/users/device", keepDevice},
    {"POST", "/users/token", keepPushToken, Access::Anybody},
    {"GET", "/regulations/version_check", checkTerms},
    {"GET", "/inquiry_data", inquiryData},
    {"GET", "/maintenance_check", checkMaintenance, Access::Anybody},
    {"POST", "/client_logs", keepLog},
};

} // namespace

} // namespace server
