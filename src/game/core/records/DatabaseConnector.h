#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

/// The player's local records: tables of rows, each a text under a number. Texts are enciphered, and a row
/// that was changed outside the game is noticed.
///
/// Made on the stack for one operation, or for several that shall be stored together:
///
///     DatabaseConnector database;
///     database.begin();
///     database.write("battle_resume", 1, wave);
///     database.write("battle_resume", 2, units);
///     if (!database.commit()) ...
///
/// For the frame thread. A transaction that is still open when its connector goes is committed.
class DatabaseConnector {
public:
    DatabaseConnector();
    ~DatabaseConnector();
    DatabaseConnector(const DatabaseConnector&) = delete;
    DatabaseConnector& operator=(const DatabaseConnector&) = delete;

    /// True also when a transaction is open already.
    bool begin();
    /// False when none is open or the disk took nothing: then all of it is as before the transaction.
    bool commit();
    bool isTransaction() const;

    bool isExistTable(std::string_view table) const;

    enum class Row {
        Missing,
        Sound,
        Changed,    ///< outside the game
        Unreadable, ///< another program may hold the file: nothing is known of the row, so ask again
    };
    /// Fills `out` with the text of a sound row, and leaves it alone otherwise.
    Row find(std::string_view table, int64_t id, std::string& out) const;

    /// True with the row's text, or with `out` left alone when nothing is stored there. False with an empty
    /// `out` when the row was changed outside the game or can't be read now.
    bool read(std::string_view table, int64_t id, std::string& out) const;
    /// Adds all sound rows; false when there was any other, or when not all could be read.
    bool read(std::string_view table, std::map<int64_t, std::string>& out) const;

    /// Makes the table and the row where they are missing. True when the text is stored, or will be with the
    /// open transaction.
    bool write(std::string_view table, int64_t id, std::string_view text);
    bool remove(std::string_view table, int64_t id);
    /// Copies a row as it lies in the file to the table "damaged", where support may still make something of
    /// it.
    bool keepAside(std::string_view table, int64_t id);

    /// The file of the records: each of the servers that the game can talk to has one.
    static std::string path();

private:
    template <class Query>
    bool inTransaction(Query query);

    bool opened_ = false; // the transaction that is open
};
