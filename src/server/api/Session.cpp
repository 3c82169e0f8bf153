#include "server/api/Session.h"

#include "framework/core/util/Random.h"

namespace server {

const StoreTables sessionTables(
    "sessions",
    {
        "CREATE TABLE sessions (player INTEGER PRIMARY KEY, id TEXT NOT NULL UNIQUE, key TEXT NOT NULL)",
    });

std::string secretText(size_t length, std::string_view signs)
{
    std::string text(length, '\0');
    gorvanBase::Random::fillSecret(text.data(), text.size());
    for (char& sign : text)
        sign = signs[static_cast<uint8_t>(sign) % signs.size()];
    return text;
}

Session startSession(Store& store, int64_t player)
{
    constexpr size_t kIdLength = 32, kKeyLength = 24; // the cipher takes no key of any length
    Session session = {secretText(kIdLength), secretText(kKeyLength), player};
    store.run("INSERT OR REPLACE INTO sessions VALUES (?, ?, ?)", player, session.id, session.key);
    return session;
}

std::optional<Session> findSession(Store& store, std::string_view id)
{
    Rows rows = store.rows("SELECT * FROM sessions WHERE id = ?", id);
    if (!rows.next()) return std::nullopt;
    return Session{rows.text("id"), rows.text("key"), rows.number("player")};
}

} // namespace server
