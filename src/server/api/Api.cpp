#include "server/api/Api.h"

#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/log/Log.h"
#include "server/rules/Calendar.h"
#include "server/rules/Prepared.h"

namespace server {

using gorvanBase::Data::JsonEnvelope;
using gorvanBase::Data::GX159::GorvanKey;
using gorvanBase::Data::yajlJson::Parser;

namespace {

/// How long a request can be sent again.
constexpr int64_t kMemory = 7 * 24 * 60 * 60;
/// Of an identifier in groups (GX_UUID).
constexpr size_t kRequestKeyLength = 36;

const StoreTables answerTables(
    "answers",
    {
        "CREATE TABLE answers (player INTEGER, request_key TEXT, path TEXT NOT NULL, json TEXT NOT NULL,"
        " given_at INTEGER NOT NULL, PRIMARY KEY (player, request_key))",
        // Every request looks for old ones; there are many, with whole quests in them.
        "CREATE INDEX answers_by_age ON answers (given_at)",
    });

Answer serverError()
{
    return {500, {}};
}

/// Refusals stay readable for everybody; so does what is asked without a key.
HttpResponse seal(const Answer& answer, const std::string& key)
{
    if (!answer.page.empty()) return {.body = answer.page, .headers = {{"Content-Type", "text/html"}}};
    const std::string json = answer.body.serialize().value_or("{}");
    if (answer.status != 200 || key.empty()) return {.status = answer.status, .body = json};
    return {.body = JsonEnvelope::close(json, GorvanKey(key)), .compress = true};
}

} // namespace

Api::Api(const std::string& storePath, const Tables& tables, std::string commonKey, std::string site)
    : store_(storePath), tables_(tables), commonKey_(std::move(commonKey)), site_(std::move(site))
{
}

Api::Found Api::find(const HttpRequest& request)
{
    Found best;
    for (const Route& route : Routes::all()) {
        if (route.method != request.method) continue;
        std::optional<PathValues> values = match(route.path, request.path);
        if (values && (!best.route || values->texts.size() < best.values.texts.size()))
            best = {&route, std::move(*values)};
    }
    return best;
}

std::optional<Api::Letter> Api::open(const std::string& body, const std::vector<std::string>& keys)
{
    for (const std::string& key : keys) {
        const std::optional<std::string> text = JsonEnvelope::open(body, GorvanKey(key));
        Letter letter = {{}, key};
        if (text && letter.json.parse(*text) == Parser::kOk && letter.json.getRoot().isObject())
            return letter;
    }
    return std::nullopt;
}

HttpResponse Api::answer(const HttpRequest& request, const std::function<void(Json&)>& change)
{
    const Found found = find(request);
    if (!found.route) {
        GX_independence_log(kLogError, "Server", "no route answers %s %s", request.method.c_str(),
                            request.path.c_str());
        return seal(notFound(), {});
    }

    std::lock_guard lock(mutex_);
    store_.begin();
    std::string key;
    Answer given = serve(request, found, key);
    const bool good = given.isSuccess() ? store_.commit() : store_.rollback();
    if (!good) given = serverError();
    if (change) change(given.body);
    return seal(given, key);
}

bool Api::setNewcomer(const std::string& name)
{
    std::lock_guard lock(mutex_);
    if (!tables_.get("players/" + name)) return false;
    chooseNewcomer(store_, name);
    return true;
}

std::string Api::run(std::string_view command)
{
    std::lock_guard lock(mutex_);
    const std::optional<Player> player = loadPlayer(store_, store_.number("SELECT MAX(id) FROM players"));
    Account account = {store_, tables_, player.value_or(Player())};
    store_.begin();
    // Without a player the command is tried out on one who is forgotten again.
    std::string problem = player ? "" : welcome(account, "trial");
    if (problem.empty()) problem = runCommand(account, command);
    savePlayer(store_, account.player);
    if (!(player && problem.empty() ? store_.commit() : store_.rollback())) return "the store has failed";
    if (!player && problem.empty()) keepForNewcomer(store_, command);
    return problem;
}

Answer Api::serve(const HttpRequest& request, const Found& found, std::string& key)
{
    const std::optional<Session> session = findSession(store_, request.header("X-SESSION"));
    const bool forPlayers = found.route->access == Access::Player;
    if (forPlayers && !session) return {401, {}};

    // Between two logins the game may still have a session but no longer its key.
    std::vector<std::string> keys;
    if (!forPlayers) keys.push_back(commonKey_);
    if (session) {
        key = session->key;
        keys.push_back(key);
    }

    std::optional<Letter> letter = Letter();
    if (!request.body.empty()) {
        letter = open(request.body, keys);
        if (!letter) return badRequest();
        key = letter->key;
    }
    Call call = {{store_, tables_, {}}, found.values, request, letter->json.getRoot(), site_};
    if (!forPlayers) return found.route->answer(call);

    std::optional<Player> player = loadPlayer(store_, session->player);
    if (!player) return serverError();
    call.player = std::move(*player);
    Answer given = callOnce(call, *found.route);
    if (given.isSuccess()) savePlayer(store_, call.player);
    return given;
}

Answer Api::callOnce(Call& call, const Route& route)
{
    const std::string requestKey = call.body.getValue("request_key").asString(call.optionText("request_key"));
    if (requestKey.empty()) return route.answer(call);
    if (requestKey.size() != kRequestKeyLength) return badRequest();

    Rows answers =
        store_.rows("SELECT * FROM answers WHERE player = ? AND request_key = ?", call.player.id, requestKey);
    if (answers.next()) {
        if (answers.text("path") != call.request.path) return badRequest();
        return {200, gorvanApp::util::CXJsonUtil::jsonToCXJsonValue(answers.text("json")).value_or(Json())};
    }
    Answer given = route.answer(call);
    const int64_t now = Calendar::now();
    if (given.isSuccess())
        store_.run("INSERT INTO answers VALUES (?, ?, ?, ?, ?)", call.player.id, requestKey,
                   call.request.path, given.body.serialize().value_or("{}"), now);
    store_.run("DELETE FROM answers WHERE given_at < ?", now - kMemory);
    return given;
}

} // namespace server
