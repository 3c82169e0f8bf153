#include "server/api/Session.h"

#include "framework/core/util/Random.h"

#include <array>

namespace server {

const std::vector<const char*> kSessionTables = {
    "CREATE TABLE sessions (player INTEGER PRIMARY KEY, id TEXT NOT NULL UNIQUE, key TEXT NOT NULL)",
};

namespace {

/// Letters and digits that nobody can guess.
template <size_t kLength>
std::string secretText()
{
    constexpr std::string_view kSigns = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    std::array<uint8_t, kLength> bytes;
    gorvanBase::Random::fillSecret(bytes.data(), bytes.size());
    std::string text;
    for (const uint8_t byte : bytes)
        text += kSigns[byte % kSigns.size()];
    return text;
}

} // namespace

Session startSession(Store& store, int64_t player)
{
    constexpr size_t kIdLength = 32, kKeyLength = 24; // the cipher takes no key of any length
    Session session = {secretText<kIdLength>(), secretText<kKeyLength>(), player};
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
