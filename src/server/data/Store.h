#pragma once

#include "framework/core/database/GXDatabase.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

class Store;

/// The rows that a question to the store gives, one after another.
class Rows {
public:
    bool next();
    int64_t number(const char* column) const { return reader_->int64Value(column); }
    std::string text(const char* column) const { return reader_->textValue(column); }
    bool flag(const char* column) const { return number(column) != 0; }

private:
    friend class Store;
    Rows(Store& store, std::optional<gorvanBase::Database::GXRecordReader> reader)
        : store_(store), reader_(std::move(reader))
    {
    }

    Store& store_;
    std::optional<gorvanBase::Database::GXRecordReader> reader_;
};

/// Makes a part of the store's tables known, beside the code that uses them; no list names them:
///
///     const StoreTables giftTables("gifts", {"CREATE TABLE gifts (...)"});
///
/// The steps are statements that each run once in a store's life, in their order. To change a table, add a
/// step; never change one that players have run. Nor does a part ever change its name: stores know by it what
/// they have run, and parts follow each other by their names, so that a step can read the tables of an
/// earlier one.
class StoreTables {
public:
    StoreTables(const char* part, std::vector<const char*> steps);
};

/// All that the server remembers of its players, in one file.
///
/// What a request changes lasts only when the whole request succeeds. So nobody who asks has to look after
/// errors: after one the store refuses to commit. One thread at a time uses it.
class Store {
public:
    /// Opens or makes the file and brings all its tables up to date. Beside it lies a copy of how it was at
    /// the last start, "NAME.copy", to which a damaged file goes back; then there is a row in the table
    /// "repairs".
    explicit Store(const std::string& path);

    // Both are false when something went wrong since begin(); then nothing has changed.
    void begin();
    bool commit();
    bool rollback();
    /// What has changed since begin() outlives a power cut and a damaged file, too, once commit() is true.
    /// When it's false, the change may stand all the same: whoever asks again must find it.
    void syncAtCommit() { syncs_ = true; }

    // Each "?" takes the next value.

    template <class... Values>
    void run(std::string_view query, const Values&... values)
    {
        note(database_.executeFormattedQuery(query, values...), query);
    }
    template <class... Values>
    Rows rows(std::string_view query, const Values&... values)
    {
        auto reader = database_.executeFormattedQueryForRead(query, values...);
        note(reader.has_value(), query);
        return {*this, std::move(reader)};
    }
    /// The first column of the first row; 0 when there is none.
    template <class... Values>
    int64_t number(std::string_view query, const Values&... values)
    {
        auto reader = database_.executeFormattedQueryForRead(query, values...);
        note(reader.has_value(), query);
        return reader && reader->next() ? reader->int64Value(0) : 0;
    }
    /// The id of the row that was inserted last.
    int64_t newId() { return number("SELECT last_insert_rowid()"); }

private:
    friend class Rows;
    void prepare(std::string_view part, const std::vector<const char*>& steps);
    bool sync();
    void note(bool good, std::string_view query);
    void keepCopy();

    gorvanBase::Database::GXDatabase database_;
    const std::string copyPath_;
    bool failed_ = false; // since the last begin()
    bool syncs_ = false;
};

} // namespace server
