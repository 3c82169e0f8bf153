#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace gorvanBase::Database {

struct GXDatabaseError {
    /// SQLite's result code; -1 for a query that doesn't fit its values; 0 without an error.
    int code = 0;
    std::string message;
};

/// The rows that a query gives, one after another.
///
///     while (rows->next()) use(rows->textValue("name"));
///     if (rows->error().code) ...
class GXRecordReader {
public:
    /// A column by its place or its name. A name that the result lacks reads as null.
    class Column {
    public:
        Column(int index) : index_(index) {}
        Column(const char* name) : name_(name) {}

    private:
        friend class GXRecordReader;
        int index_ = -1;
        const char* name_ = nullptr;
    };

    /// Goes to the next row, at first to the first. False at the end and after an error.
    bool next();
    const GXDatabaseError& error() const { return error_; }

    bool isNull(Column column) const;
    int intValue(Column column) const;
    int64_t int64Value(Column column) const;
    double doubleValue(Column column) const;
    std::string textValue(Column column) const;

private:
    friend class GXDatabase;
    struct Finalize {
        void operator()(sqlite3_stmt* statement) const;
    };

    explicit GXRecordReader(sqlite3_stmt* statement) : statement_(statement) {}
    int indexOf(Column column) const;

    std::unique_ptr<sqlite3_stmt, Finalize> statement_;
    GXDatabaseError error_;
};

/// A connection to an SQLite file. One thread at a time uses it.
///
/// Values never stand in the text of a query: each "?" takes the next one. They may have up to 16 MB.
/// Triggers, views and CHECKs don't work.
class GXDatabase {
public:
    enum Mode { kReadOnly, kReadWrite, kReadWriteCreate };

    /// SQLite's `module` makes and reads the file; an enciphered one is recognised (see SQLiteFiles.h).
    explicit GXDatabase(std::string path, Mode mode = kReadWriteCreate, std::string module = "unix");

    /// True when the connection is open, also when it was already.
    bool open();
    /// What isn't committed is lost. Readers of this connection may live on, and keep it from really ending.
    void close() { connection_.reset(); }
    /// Opens the file for many small commits. A damaged one might never store anything again: it's renamed to
    /// "NAME.damaged", which is logged, and a new one takes its place, with the rows that can still be read.
    /// When there is a copy, it's the copy that takes the place, also of a file that is gone or empty.
    ///
    /// False, for example, while somebody else holds the file: then it may be called again.
    bool openOrReplace(const std::string& copy = {});
    /// Whether it had to replace the file, now or in a game that was killed before it could tell anybody.
    /// True until forgetReplacement().
    bool isReplaced() const;
    void forgetReplacement();
    /// Copies all that is committed into one file under the path, in the place of an older one.
    bool copyTo(const std::string& path);
    bool isOpen() const { return connection_ != nullptr; }

    /// Nothing when the text or the number of values is wrong; see lastError().
    template <class... Values>
    std::optional<GXRecordReader> executeFormattedQueryForRead(std::string_view query,
                                                               const Values&... values)
    {
        auto reader = prepare(query, sizeof...(values));
        int place = 0;
        if (reader && !(bind(*reader, ++place, values) && ...)) reader.reset();
        return reader;
    }

    /// Runs the query to its end; true only when all of it has been done.
    template <class... Values>
    bool executeFormattedQuery(std::string_view query, const Values&... values)
    {
        auto reader = executeFormattedQueryForRead(query, values...);
        return reader && run(*reader);
    }

    /// False when one is open already or the file is locked.
    bool beginTransaction();
    /// False when none is open, or when the disk took no more: then the transaction stays open for another
    /// try or a rollback, unless SQLite had to undo it.
    bool commitTransaction();
    bool rollbackTransaction();
    bool isTransaction() const;

    const GXDatabaseError& lastError() const { return error_; }
    /// For a log, in SQLite's own words if it has any: which column is missing, where a query makes no sense.
    std::string explainError() const;

private:
    struct Close {
        void operator()(sqlite3* connection) const;
    };

    bool start();
    bool isWhole();
    bool mend(const std::string& copy);
    bool putInPlace();
    void copyReadable(GXDatabase& damaged);
    void copyRow(const GXRecordReader& row, const std::string& table);

    std::optional<GXRecordReader> prepare(std::string_view query, int values);
    bool run(GXRecordReader& reader);

    bool bind(GXRecordReader& reader, int place, std::nullptr_t);
    bool bind(GXRecordReader& reader, int place, std::string_view text);
    bool bind(GXRecordReader& reader, int place, std::floating_point auto value)
    {
        return bindDouble(reader, place, value);
    }
    bool bind(GXRecordReader& reader, int place, std::integral auto value)
    {
        return bindInteger(reader, place, value);
    }
    bool bindDouble(GXRecordReader& reader, int place, double value);
    bool bindInteger(GXRecordReader& reader, int place, int64_t value);
    bool check(int result);

    std::string path_;
    Mode mode_;
    std::string module_;
    std::unique_ptr<sqlite3, Close> connection_;
    GXDatabaseError error_;
};

} // namespace gorvanBase::Database
