/*
 * Stores enciphered texts, each with a hash of its plain text, in SQLite tables over one
 * connection that all connectors share. The constructor opens the file if needed; changes go
 * through inTransaction(), which joins an open transaction or runs its own. Reads decipher a row
 * and compare its hash. As the transaction belongs to the connection, a second connector's write
 * joins the first one's, and is stored or taken back with it.
 */
#include "game/core/records/DatabaseConnector.h"

#include "framework/core/crypto/RB159.h"
#include "framework/core/database/GXDatabase.h"
#include "framework/core/io/Directory.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <memory>
#include <openssl/evp.h>

using gorvanBase::Data::RB159;
using gorvanBase::Database::GXDatabase;

namespace {

/// The one connection. It stays open: opening the file costs more than any query.
struct Connection {
    std::string path;
    std::unique_ptr<GXDatabase> database;
    bool isReady = false; ///< otherwise somebody else held the file when it was to be opened
};

Connection& shared()
{
    static Connection connection;
    return connection;
}

// Valid only after connect() has set the pointer, which the constructor of DatabaseConnector sees
// to.
GXDatabase& database()
{
    return *shared().database;
}

void connect(const std::string& path)
{
    // Another path, as after a change of server, replaces the connection and resets isReady, so
    // the file is opened below. If opening fails, isReady stays false and the next connector tries
    // again.
    if (!shared().database || shared().path != path) shared() = {path, std::make_unique<GXDatabase>(path)};
    if (shared().isReady) return;
    shared().isReady = database().openOrReplace();
    database().forgetReplacement(); // nobody is told
}

std::string hashOf(std::string_view text)
{
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned length = 0;
    EVP_Digest(text.data(), text.size(), digest.data(), &length, EVP_md5(), nullptr);
    std::string hash;
    // MD5 gives 16 bytes, so the text has 32 lowercase digits. Another format would make the rows
    // already stored count as changed.
    for (unsigned i = 0; i < length; ++i) {
        char digits[3];
        std::snprintf(digits, sizeof digits, "%02x", digest[i]);
        hash += digits;
    }
    return hash;
}

/// The plain text of the row that the reader stands on; false when its hash doesn't belong to it.
bool readRow(const gorvanBase::Database::GXRecordReader& row, std::string& out)
{
    const auto text = RB159(*GorvanKeyKemo::getDatabaseKey()).decodeText(row.textValue("content"));
    // The hash is of the plain text, so a row fails if it can't be deciphered or if it deciphers
    // to something else.
    if (!text || hashOf(*text) != row.textValue("hash")) return false;
    out = *text;
    return true;
}

/// Table names are constants of the code, never data.
std::string query(const char* before, std::string_view table, const char* after = "")
{
    return std::string(before).append(table).append(after);
}

} // namespace

std::string DatabaseConnector::path()
{
    return gorvanBase::IO::Directory::getDocumentsPath() + "/" + GameData::getInstance().getDatabaseName();
}

DatabaseConnector::DatabaseConnector()
{
    connect(path());
}

DatabaseConnector::~DatabaseConnector()
{
    // The result is lost here; whoever has to know whether the texts were stored calls commit()
    // first.
    if (opened_) commit();
}

bool DatabaseConnector::isTransaction() const
{
    return database().isTransaction();
}

bool DatabaseConnector::begin()
{
    // Joining leaves opened_ as it was, so this connector's destructor won't end a transaction
    // that another one began.
    if (isTransaction()) return true;
    return opened_ = database().beginTransaction();
}

bool DatabaseConnector::commit()
{
    opened_ = false;
    // SQLite can leave a transaction open when its commit fails, for instance on a busy file.
    // Without the rollback the next begin() would join the remains.
    if (database().commitTransaction()) return true;
    database().rollbackTransaction();
    return false;
}

/// Nothing when the file can't be read.
static std::optional<bool> hasTable(std::string_view table)
{
    auto rows = database().executeFormattedQueryForRead(
        "SELECT COUNT(*) AS count FROM sqlite_master WHERE type='table' AND tbl_name=?", table);
    // COUNT gives one row even when it counts nothing, so no row at all means that reading failed.
    if (!rows || !rows->next()) return std::nullopt;
    return rows->intValue("count") != 0;
}

bool DatabaseConnector::isExistTable(std::string_view table) const
{
    return hasTable(table).value_or(false);
}

DatabaseConnector::Row DatabaseConnector::find(std::string_view table, int64_t id, std::string& out) const
{
    // Asked first, because a query on a missing table fails in SQLite and would pass for an
    // unreadable file.
    const std::optional<bool> isThere = hasTable(table);
    if (!isThere) return Row::Unreadable;
    if (!*isThere) return Row::Missing;
    auto rows =
        database().executeFormattedQueryForRead(query("SELECT content,hash FROM ", table, " WHERE id=?"), id);
    if (!rows) return Row::Unreadable;
    // next() is false after the last row and also on an error; the code tells which.
    if (!rows->next()) return rows->error().code ? Row::Unreadable : Row::Missing;
    return readRow(*rows, out) ? Row::Sound : Row::Changed;
}

bool DatabaseConnector::read(std::string_view table, int64_t id, std::string& out) const
{
    const Row row = find(table, id, out);
    if (row == Row::Sound || row == Row::Missing) return true;
    out.clear();
    return false;
}

bool DatabaseConnector::read(std::string_view table, std::map<int64_t, std::string>& out) const
{
    const std::optional<bool> isThere = hasTable(table);
    // A missing table is a success that adds nothing, an unreadable file a failure.
    if (!isThere.value_or(false)) return isThere.has_value();
    auto rows = database().executeFormattedQueryForRead(query("SELECT id,content,hash FROM ", table));
    if (!rows) return false;
    bool allSound = true;
    while (rows->next()) {
        std::string text;
        if (readRow(*rows, text)) {
            out[rows->int64Value("id")] = std::move(text);
        } else {
            // The loop goes on: of three rows with the second one changed, the first and third are
            // added and the result is false.
            allSound = false;
        }
    }
    return allSound && !rows->error().code;
}

/// Runs the query in the open transaction, or in one of its own.
template <class Query>
bool DatabaseConnector::inTransaction(Query query)
{
    const bool isOwn = !isTransaction();
    if (isOwn && !begin()) return false;
    const bool done = query();
    // In a joined transaction a failure is only reported. Its owner decides whether to roll back
    // what was written before.
    if (!isOwn) return done;
    if (done) return commit();
    // Cleared because the rollback ends the transaction; otherwise the destructor would try to
    // commit it.
    opened_ = false;
    database().rollbackTransaction();
    return false;
}

bool DatabaseConnector::write(std::string_view table, int64_t id, std::string_view text)
{
    // Enciphered before a transaction begins, so a failure here leaves the file as it was.
    const auto content = RB159(*GorvanKeyKemo::getDatabaseKey()).encode(text);
    if (!content) return false;
    return inTransaction([&] {
        // Both statements share one transaction: if the insert fails in its own, a table just made
        // is taken back too.
        return database().executeFormattedQuery(query("CREATE TABLE IF NOT EXISTS ", table,
                                                      "(id INTEGER PRIMARY KEY, content TEXT, hash TEXT)")) &&
               database().executeFormattedQuery(
                   query("INSERT OR REPLACE INTO ", table, "(id,content,hash) VALUES(?,?,?)"), id, *content,
                   hashOf(text));
    });
}

bool DatabaseConnector::remove(std::string_view table, int64_t id)
{
    if (!isExistTable(table)) return true;
    return inTransaction(
        [&] { return database().executeFormattedQuery(query("DELETE FROM ", table, " WHERE id=?"), id); });
}

bool DatabaseConnector::keepAside(std::string_view table, int64_t id)
{
    return inTransaction([&] {
        // SQLite copies the row without deciphering it, so content and hash stay as found. The
        // first placeholder is a selected value, the source table's name; the table has no primary
        // key, so a row can be kept more than once.
        return database().executeFormattedQuery(
                   "CREATE TABLE IF NOT EXISTS damaged(source TEXT, id INTEGER, content TEXT, hash TEXT)") &&
               database().executeFormattedQuery(
                   query("INSERT INTO damaged SELECT ?,id,content,hash FROM ", table, " WHERE id=?"), table,
                   id);
    });
}
