// Moving a player to another device, with a password that the server makes.

#include "framework/core/codec/TextCodec.h"
#include "server/api/Route.h"
#include "server/api/Session.h"

#include <array>
#include <openssl/evp.h>

namespace server {

namespace {

/// The game shows the message of this error beside the form.
constexpr int kWrongPassword = 21000;
/// In the game's help: how to move to another device.
constexpr int kHelp = 11;

/// Players note a password down, and type it on another phone. So the signs that are most often taken for one
/// another are left out: there are no capitals, and neither "l" and "1" nor "o" and "0".
constexpr std::string_view kPasswordSigns = "abcdefghijkmnpqrstuvwxyz23456789";
constexpr size_t kPasswordLength = 14;

/// All that the store keeps of a password. Each is long and made by chance, so that a plain hash is enough.
std::string hashOf(const std::string& password)
{
    std::array<unsigned char, EVP_MAX_MD_SIZE> hash;
    unsigned int length = 0;
    EVP_Digest(password.data(), password.size(), hash.data(), &length, EVP_sha256(), nullptr);
    return GX_rb64_encode({reinterpret_cast<const char*>(hash.data()), length});
}

Answer account(Call& call)
{
    const std::string proposal = secretText(kPasswordLength, kPasswordSigns);
    const bool exists =
        call.store.number("SELECT password IS NOT NULL FROM accounts WHERE player = ?", call.player.id) != 0;
    call.store.run("INSERT INTO accounts (player, proposal) VALUES (?, ?)"
                   " ON CONFLICT DO UPDATE SET proposal = excluded.proposal",
                   call.player.id, hashOf(proposal));
    return Object{
        {"account",
         Object{{"user_code", call.player.code}, {"exist_account", exists}, {"passcode", proposal}}},
        {"help_id", kHelp}};
}

/// Only what the server has proposed becomes a password: nobody chooses one that can be guessed.
Answer setPassword(Call& call)
{
    const std::string password = call.body.getValue("account/password").asString();
    if (!call.store.number("SELECT 1 FROM accounts WHERE player = ? AND proposal = ?", call.player.id,
                           hashOf(password)))
        return badRequest();
    call.store.run("UPDATE accounts SET password = proposal WHERE player = ?", call.player.id);
    return Object{{"error", ""}};
}

/// This installation plays on as the player whose password it knows, and the other one stops.
Answer takeOver(Call& call)
{
    Rows found = call.store.rows("SELECT id FROM players JOIN accounts ON id = player"
                                 " WHERE code = ? AND password = ?",
                                 call.body.getValue("account/user_code").asString(),
                                 hashOf(call.body.getValue("account/password").asString()));
    if (!found.next()) return fail(kWrongPassword, "ユーザーIDまたはパスワードが違います。");
    const int64_t player = found.number("id");
    if (player == call.player.id) return Object(); // who only tries the password out still needs it
    call.store.run("UPDATE accounts SET password = NULL WHERE player = ?", player);

    Rows mine = call.store.rows("SELECT key FROM players WHERE id = ?", call.player.id);
    if (!mine.next()) return badRequest();
    const std::string key = mine.text("key");
    call.store.run("INSERT OR IGNORE INTO moved_keys SELECT key FROM players WHERE id = ?", player);
    call.store.run("UPDATE players SET key = ? WHERE id = ?", "left " + call.player.code, call.player.id);
    call.store.run("UPDATE players SET key = ? WHERE id = ?", key, player);
    call.store.run("DELETE FROM sessions WHERE player = ?", player);
    call.store.syncAtCommit(); // a copy from before would give the player back to the other device
    return Object();
}

const StoreTables
    tables("accounts",
           {
               "CREATE TABLE accounts (player INTEGER PRIMARY KEY, proposal TEXT NOT NULL, password TEXT)",
               "CREATE TABLE moved_keys (key TEXT PRIMARY KEY)", // of devices whose player went to another
               "UPDATE accounts SET proposal = '', password = NULL", // they weren't hashed yet
           });

const Routes routes = {
    {"GET", "/accounts", account},
    {"POST", "/accounts", setPassword},
    {"POST", "/accounts/update", setPassword},
    {"POST", "/accounts/sign_in", takeOver},
};

} // namespace

} // namespace server
