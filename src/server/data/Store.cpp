#include "server/data/Store.h"

#include "framework/core/log/Log.h"

#include <map>

namespace server {

namespace {

std::map<std::string, std::vector<const char*>>& stepsByPart()
{
    static std::map<std::string, std::vector<const char*>> steps;
    return steps;
}

} // namespace

StoreTables::StoreTables(const char* part, std::vector<const char*> steps)
{
    if (!stepsByPart().emplace(part, std::move(steps)).second)
        GX_independence_log(kLogError, "Server", "two parts of the store are called %s", part);
}

const StoreTables ownTables("store", {"CREATE TABLE repairs (id INTEGER PRIMARY KEY)"});

bool Rows::next()
{
    if (!reader_) return false;
    const bool more = reader_->next();
    if (reader_->error().code) store_.note(false, reader_->error().message);
    return more;
}

Store::Store(const std::string& path) : database_(path), copyPath_(path + ".copy")
{
    note(database_.openOrReplace(copyPath_), path);
    // A killed process loses nothing, and no request waits for the disk.
    run("PRAGMA synchronous = NORMAL");
    const bool isNew = !number("SELECT COUNT(*) FROM sqlite_master");
    run("CREATE TABLE IF NOT EXISTS parts (name TEXT PRIMARY KEY, steps INTEGER NOT NULL)");
    for (const auto& [part, steps] : stepsByPart())
        prepare(part, steps);
    if (database_.isReplaced()) {
        run("INSERT INTO repairs DEFAULT VALUES");
        database_.forgetReplacement();
    }
    if (!isNew) keepCopy();
}

void Store::keepCopy()
{
    if (!database_.copyTo(copyPath_))
        GX_independence_log(kLogError, "Server", "no copy in %s", copyPath_.c_str());
}

void Store::prepare(std::string_view part, const std::vector<const char*>& steps)
{
    begin();
    const auto done = static_cast<size_t>(number("SELECT steps FROM parts WHERE name = ?", part));
    for (size_t i = done; i < steps.size(); ++i)
        run(steps[i]);
    if (done < steps.size()) run("INSERT OR REPLACE INTO parts VALUES (?, ?)", part, steps.size());
    commit();
}

void Store::begin()
{
    failed_ = syncs_ = false;
    note(database_.beginTransaction(), "BEGIN");
}

bool Store::commit()
{
    if (!failed_ && database_.commitTransaction()) return !syncs_ || sync();
    rollback();
    return false;
}

/// The log goes to the disk before it's taken over into the file.
bool Store::sync()
{
    keepCopy();
    Rows done = rows("PRAGMA wal_checkpoint");
    return done.next() && done.number("checkpointed") == done.number("log");
}

bool Store::rollback()
{
    if (database_.isTransaction()) database_.rollbackTransaction();
    return !failed_;
}

void Store::note(bool good, std::string_view query)
{
    if (good) return;
    failed_ = true;
    GX_independence_log(kLogError, "Server", "%s (%d): %.*s", database_.explainError().c_str(),
                        database_.lastError().code, static_cast<int>(query.size()), query.data());
}

} // namespace server
