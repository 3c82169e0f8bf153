#include "framework/core/database/GXDatabase.h"

#include "framework/core/database/SQLiteFiles.h"
#include "framework/core/log/Log.h"

#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sqlite3.h>
#include <unistd.h>

namespace gorvanBase::Database {

namespace {

/// A lock that another connection holds for a moment is waited for.
constexpr int kTries = 5;
constexpr useconds_t kWait = 20;

int waitForLock(void*, int tries)
{
    if (tries >= kTries) return 0;
    usleep(kWait);
    return 1;
}

constexpr char kEnciphering[] = "HM40v1";

// What is written in the place of a file has these endings: while it's being filled, and when it's whole.
constexpr char kUnfinished[] = ".new";
constexpr char kMended[] = ".mended";
/// An empty file beside one that was replaced, until somebody has been told.
constexpr char kReplaced[] = ".replaced";

bool exists(const std::string& path)
{
    return access(path.c_str(), F_OK) == 0;
}

/// Also when there is none.
bool isEmpty(const std::string& path)
{
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    return error ? !exists(path) : size == 0;
}

/// The database, and what SQLite keeps beside it.
constexpr const char* kParts[] = {"", "-wal", "-shm", "-journal"};

void removeFiles(const std::string& path)
{
    for (const char* part : kParts)
        std::remove((path + part).c_str());
}

GXDatabaseError errorOf(int code)
{
    switch (code) {
    case SQLITE_ERROR: return {code, "SQL error or missing database"};
    case SQLITE_BUSY: return {code, "The database file is locked"};
    case SQLITE_LOCKED: return {code, "A table in the database is locked"};
    case SQLITE_MISUSE: return {code, "Library used incorrectly"};
    default: return {code, "Please refer to the error code(SQLITE result code) for more information."};
    }
}

/// A file may come from anybody, and what it holds beside its tables could fill the disk or run for ever. The
/// game's own values have some KB.
void distrust(sqlite3* connection)
{
    constexpr int kLongestValue = 16 << 20;
    for (const int statements : {SQLITE_DBCONFIG_ENABLE_TRIGGER, SQLITE_DBCONFIG_ENABLE_VIEW})
        sqlite3_db_config(connection, statements, 0, nullptr);
    sqlite3_exec(connection, "PRAGMA ignore_check_constraints = ON", nullptr, nullptr, nullptr);
    sqlite3_limit(connection, SQLITE_LIMIT_LENGTH, kLongestValue);
}

/// Allows what makes and fills tables and indexes. A damaged file may come from anybody, and in their place
/// hold statements that change another program's database or run code.
int allowTables(void*, int action, const char*, const char*, const char*, const char*)
{
    switch (action) {
    case SQLITE_CREATE_TABLE:
    case SQLITE_CREATE_INDEX:
    case SQLITE_REINDEX:
    case SQLITE_INSERT:
    case SQLITE_UPDATE:
    case SQLITE_READ: return SQLITE_OK;
    default: return SQLITE_DENY;
    }
}

} // namespace

void GXRecordReader::Finalize::operator()(sqlite3_stmt* statement) const
{
    sqlite3_finalize(statement);
}

bool GXRecordReader::next()
{
    if (error_.code) return false;
    const int result = sqlite3_step(statement_.get());
    if (result != SQLITE_ROW && result != SQLITE_DONE) error_ = errorOf(result);
    return result == SQLITE_ROW;
}

/// -1, which SQLite reads as a null column, when there is no such column.
int GXRecordReader::indexOf(Column column) const
{
    if (!column.name_) return column.index_;
    for (int i = 0; i < sqlite3_column_count(statement_.get()); ++i) {
        if (std::strcmp(sqlite3_column_name(statement_.get(), i), column.name_) == 0) return i;
    }
    return -1;
}

bool GXRecordReader::isNull(Column column) const
{
    return sqlite3_column_type(statement_.get(), indexOf(column)) == SQLITE_NULL;
}

int GXRecordReader::intValue(Column column) const
{
    return sqlite3_column_int(statement_.get(), indexOf(column));
}

int64_t GXRecordReader::int64Value(Column column) const
{
    return sqlite3_column_int64(statement_.get(), indexOf(column));
}

double GXRecordReader::doubleValue(Column column) const
{
    return sqlite3_column_double(statement_.get(), indexOf(column));
}

std::string GXRecordReader::textValue(Column column) const
{
    const int index = indexOf(column);
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_.get(), index));
    return text ? std::string(text, size_t(sqlite3_column_bytes(statement_.get(), index))) : std::string();
}

void GXDatabase::Close::operator()(sqlite3* connection) const
{
    sqlite3_close_v2(connection);
}

GXDatabase::GXDatabase(std::string path, Mode mode, std::string module)
    : path_(std::move(path)), mode_(mode), module_(std::move(module))
{
}

bool GXDatabase::open()
{
    if (connection_) return true;
    constexpr int kFlags[] = {SQLITE_OPEN_READONLY, SQLITE_OPEN_READWRITE,
                              SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE};
    sqlite3* connection = nullptr;
    const bool isEnciphered = HK_is_usable_hm40() == GX_OK && HK_detect_hm40_header(path_) != 0;
    const char* module = isEnciphered ? kEnciphering : module_.c_str();
    const int result = sqlite3_open_v2(path_.c_str(), &connection, kFlags[mode_], module);
    connection_.reset(connection);
    if (!check(result)) {
        connection_.reset();
        return false;
    }
    sqlite3_busy_handler(connection, waitForLock, nullptr);
    distrust(connection);
    return true;
}

bool GXDatabase::openOrReplace(const std::string& copy)
{
    // A repair that was cut short when the new file was whole.
    if (exists(path_ + kMended) && !putInPlace()) return false;

    const bool isGone = !copy.empty() && isEmpty(path_) && !isEmpty(copy);
    if (!isGone && start()) {
        // The log of a killed game goes into the file: there, damage costs some rows, in the log all of them.
        executeFormattedQuery("PRAGMA wal_checkpoint(TRUNCATE)");
        return true;
    }
    const bool isDamaged = error_.code == SQLITE_CORRUPT || error_.code == SQLITE_NOTADB;
    if (!isGone && !isDamaged) return false;
    const bool isEnciphered = HK_detect_hm40_header(path_) != 0;
    if (isEnciphered && HK_is_usable_hm40() != GX_OK) return false; // whole, but nobody has given its key

    GX_independence_log(kLogError, "GXDatabase", "%s is %s; a new one takes its place", path_.c_str(),
                        isGone ? "gone" : ("damaged (" + error_.message + ")").c_str());
    close();
    if (isEnciphered) module_ = kEnciphering;
    return mend(copy) && putInPlace() && start();
}

bool GXDatabase::isReplaced() const
{
    return exists(path_ + kReplaced);
}

void GXDatabase::forgetReplacement()
{
    std::remove((path_ + kReplaced).c_str());
}

/// With a log ahead, a commit is one write to the disk instead of three.
bool GXDatabase::start()
{
    return open() && executeFormattedQuery("PRAGMA journal_mode = WAL") && isWhole();
}

/// Fills a new file from the copy, or else with what can be read of the damaged one, which stays as it is:
/// the repair can be cut short, and begins again.
bool GXDatabase::mend(const std::string& copy)
{
    GXDatabase spare(copy, kReadWrite, module_);
    if (!copy.empty() && spare.open() && spare.isWhole()) return spare.copyTo(path_ + kMended);

    const std::string unfinished = path_ + kUnfinished;
    removeFiles(unfinished);
    GXDatabase fresh(unfinished, kReadWriteCreate, module_);
    GXDatabase damaged(path_, kReadOnly, module_);
    if (fresh.open() && fresh.beginTransaction()) {
        sqlite3_set_authorizer(fresh.connection_.get(), allowTables, nullptr);
        if (damaged.open()) fresh.copyReadable(damaged);
        sqlite3_set_authorizer(fresh.connection_.get(), nullptr, nullptr);
        if (fresh.commitTransaction()) {
            fresh.close();
            return std::rename(unfinished.c_str(), (path_ + kMended).c_str()) == 0;
        }
    }
    error_ = fresh.lastError();
    return false;
}

/// The damaged file makes room for the mended one. Its log has to go with it: SQLite would read it with the
/// new file.
bool GXDatabase::putInPlace()
{
    std::ofstream(path_ + kReplaced);
    const std::string kept = path_ + ".damaged";
    if (exists(path_)) removeFiles(kept); // an earlier file's log would be read with this one
    for (const char* part : kParts) {
        const std::string name = path_ + part;
        if (exists(name) && std::rename(name.c_str(), (kept + part).c_str()) != 0) return false;
    }
    return std::rename((path_ + kMended).c_str(), path_.c_str()) == 0;
}

bool GXDatabase::copyTo(const std::string& path)
{
    const std::string unfinished = path + kUnfinished;
    removeFiles(unfinished);
    GXDatabase copy(unfinished, kReadWriteCreate, module_);
    if (!open() || !copy.open() || !copy.executeFormattedQuery("PRAGMA journal_mode = OFF")) return false;
    constexpr int kAllPages = -1;
    sqlite3_backup* backup = sqlite3_backup_init(copy.connection_.get(), "main", connection_.get(), "main");
    const bool isCopied = backup && sqlite3_backup_step(backup, kAllPages) == SQLITE_DONE;
    sqlite3_backup_finish(backup);
    copy.close();
    if (isCopied && std::rename(unfinished.c_str(), path.c_str()) == 0) return true;
    removeFiles(unfinished); // half a copy would keep the last room of a full disk
    return false;
}

/// Looks at every page. One that is damaged may hold no row that is read, and still fail all later writes.
bool GXDatabase::isWhole()
{
    auto finding = executeFormattedQueryForRead("PRAGMA quick_check(1)");
    if (!finding) return false;
    const std::string text = finding->next() ? finding->textValue(0) : finding->error().message;
    if (text == "ok") return true;
    error_ = {finding->error().code ? finding->error().code : SQLITE_CORRUPT, text};
    return false;
}

/// Of each table the rows up to the first damage.
void GXDatabase::copyReadable(GXDatabase& damaged)
{
    damaged.executeFormattedQuery("PRAGMA writable_schema = ON"); // also reads a file that has lost its end
    auto parts = damaged.executeFormattedQueryForRead(
        "SELECT printf('\"%w\"',name) AS name,sql FROM sqlite_master "
        "WHERE sql NOT NULL AND name NOT LIKE 'sqlite_%' ORDER BY type<>'table'");
    while (parts && parts->next()) {
        const std::string name = parts->textValue("name");
        if (!executeFormattedQuery(parts->textValue("sql"))) continue;
        auto rows = damaged.executeFormattedQueryForRead("SELECT * FROM " + name); // an index has none
        while (rows && rows->next())
            copyRow(*rows, name);
    }
}

void GXDatabase::copyRow(const GXRecordReader& row, const std::string& table)
{
    const int columns = sqlite3_column_count(row.statement_.get());
    std::string places = "?";
    for (int i = 1; i < columns; ++i)
        places += ",?";
    auto copy = prepare("INSERT OR IGNORE INTO " + table + " VALUES(" + places + ")", columns);
    if (!copy) return;
    for (int i = 0; i < columns; ++i)
        sqlite3_bind_value(copy->statement_.get(), i + 1, sqlite3_column_value(row.statement_.get(), i));
    run(*copy);
}

std::string GXDatabase::explainError() const
{
    const bool isKnown = connection_ && sqlite3_errcode(connection_.get()) != SQLITE_OK;
    return isKnown ? sqlite3_errmsg(connection_.get()) : error_.message;
}

bool GXDatabase::check(int result)
{
    error_ = result == SQLITE_OK ? GXDatabaseError{} : errorOf(result);
    return result == SQLITE_OK;
}

std::optional<GXRecordReader> GXDatabase::prepare(std::string_view query, int values)
{
    sqlite3_stmt* statement = nullptr;
    const char* end = query.data();
    const int result =
        connection_ ? sqlite3_prepare_v2(connection_.get(), query.data(), int(query.size()), &statement, &end)
                    : SQLITE_MISUSE;
    if (!check(result)) return std::nullopt;
    GXRecordReader reader(statement);
    if (!statement) {
        error_ = {-1, "build statement error!"};
        return std::nullopt;
    }
    if (query.find_first_not_of("; \t\r\n", size_t(end - query.data())) != query.npos) {
        error_ = {-1, "more than one statement!"}; // SQLite would leave the others out
        return std::nullopt;
    }
    if (sqlite3_bind_parameter_count(statement) != values) {
        error_ = {-1, "bind parameters error! parameter count mismatch"};
        return std::nullopt;
    }
    return reader;
}

bool GXDatabase::run(GXRecordReader& reader)
{
    while (reader.next()) {
    }
    error_ = reader.error();
    return error_.code == 0;
}

bool GXDatabase::bind(GXRecordReader& reader, int place, std::nullptr_t)
{
    return check(sqlite3_bind_null(reader.statement_.get(), place));
}

bool GXDatabase::bind(GXRecordReader& reader, int place, std::string_view text)
{
    // Without the empty text's own address SQLite would store null.
    const char* bytes = text.data() ? text.data() : "";
    return check(
        sqlite3_bind_text(reader.statement_.get(), place, bytes, int(text.size()), SQLITE_TRANSIENT));
}

bool GXDatabase::bindDouble(GXRecordReader& reader, int place, double value)
{
    return check(sqlite3_bind_double(reader.statement_.get(), place, value));
}

bool GXDatabase::bindInteger(GXRecordReader& reader, int place, int64_t value)
{
    return check(sqlite3_bind_int64(reader.statement_.get(), place, value));
}

bool GXDatabase::isTransaction() const
{
    return connection_ && !sqlite3_get_autocommit(connection_.get());
}

bool GXDatabase::beginTransaction()
{
    return !isTransaction() && executeFormattedQuery("BEGIN EXCLUSIVE TRANSACTION");
}

bool GXDatabase::commitTransaction()
{
    return isTransaction() && executeFormattedQuery("COMMIT TRANSACTION");
}

bool GXDatabase::rollbackTransaction()
{
    return isTransaction() && executeFormattedQuery("ROLLBACK TRANSACTION");
}

} // namespace gorvanBase::Database
