#include "shop/purchase/TransactionTable.h"

#include "framework/core/database/GXDatabase.h"
#include "framework/core/io/Directory.h"

#include <array>
#include <set>

using gorvanBase::Database::GXDatabase;
using gorvanBase::Database::GXRecordReader;

namespace pym::payment {

namespace {

constexpr const char* kCreate =
    "CREATE TABLE IF NOT EXISTS transactions (id INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL,"
    " transaction_id INTEGER NOT NULL, product_id TEXT NOT NULL, point_id INTEGER NOT NULL,"
    " price REAL NOT NULL, currency_unit TEXT NOT NULL, state INTEGER NOT NULL, receipt TEXT, signature TEXT,"
    " create_at DATETIME NOT NULL, update_at DATETIME)";

/// What later versions have added. Until then the server's ids were numbers.
struct Column {
    const char* name;
    const char* add;
};
constexpr std::array kAdded = {
    Column{"price_str", "ALTER TABLE transactions ADD COLUMN price_str TEXT"},
    Column{"disp_price", "ALTER TABLE transactions ADD COLUMN disp_price TEXT"},
    Column{"transaction_id_str",
           "ALTER TABLE transactions ADD COLUMN transaction_id_str TEXT NOT NULL DEFAULT '-1'"},
};

bool addMissingColumns(GXDatabase& database)
{
    std::set<std::string> names;
    auto columns = database.executeFormattedQueryForRead("PRAGMA table_info(transactions)");
    while (columns && columns->next())
        names.insert(columns->textValue("name"));
    for (const Column& column : kAdded)
        if (!names.contains(column.name) && !database.executeFormattedQuery(column.add)) return false;
    return true;
}

/// The file, open and with the table as this version wants it.
std::optional<GXDatabase> open()
{
    GXDatabase database(gorvanBase::IO::Directory::getDocumentsPath() + "/btra");
    if (!database.openOrReplace() || !database.executeFormattedQuery(kCreate) || !addMissingColumns(database))
        return std::nullopt;
    database.forgetReplacement(); // nobody is told
    return database;
}

template <class... Values>
bool write(std::string_view query, const Values&... values)
{
    auto database = open();
    return database && database->executeFormattedQuery(query, values...);
}

std::string readTransactionId(const GXRecordReader& row)
{
    std::string id = row.textValue("transaction_id_str");
    const int64_t old = row.int64Value("transaction_id");
    return id == TransactionRecord::kNoTransaction && old > 0 ? std::to_string(old) : id;
}

TransactionRecord read(const GXRecordReader& row)
{
    TransactionRecord record{.id = row.int64Value("id"),
                             .transactionId = readTransactionId(row),
                             .productId = row.textValue("product_id"),
                             .pointId = row.intValue("point_id"),
                             .price = static_cast<float>(row.doubleValue("price")),
                             .priceString = row.textValue("price_str"),
                             .displayPrice = row.textValue("disp_price"),
                             .currencyCode = row.textValue("currency_unit"),
                             .state = RecordState(row.intValue("state"))};
    if (!row.isNull("receipt")) record.receipt = row.textValue("receipt");
    if (!row.isNull("signature")) record.signature = row.textValue("signature");
    return record;
}

template <class... Values>
std::vector<TransactionRecord> readAll(std::string_view query, const Values&... values)
{
    std::vector<TransactionRecord> records;
    auto database = open();
    if (!database) return records;
    auto rows = database->executeFormattedQueryForRead(query, values...);
    while (rows && rows->next())
        records.push_back(read(*rows));
    return records;
}

} // namespace

bool TransactionRecord::isReceiptLost() const
{
    using enum RecordState;
    const bool needsReceipt = state == ReceiptStored || state == SuccessReported || state == Consumed;
    return needsReceipt && !(receipt && signature);
}

int64_t TransactionTable::add(const TransactionRecord& record)
{
    auto database = open();
    if (!database ||
        !database->executeFormattedQuery(
            "INSERT INTO transactions (transaction_id, product_id, point_id, price, price_str, disp_price,"
            " currency_unit, state, create_at, transaction_id_str)"
            " VALUES (-1, ?, ?, ?, ?, ?, ?, 0, datetime('now'), ?)",
            record.productId, record.pointId, record.price, record.priceString, record.displayPrice,
            record.currencyCode, record.transactionId))
        return 0;
    auto id = database->executeFormattedQueryForRead("SELECT last_insert_rowid()");
    return id && id->next() ? id->int64Value(0) : 0;
}

bool TransactionTable::setState(int64_t id, RecordState state)
{
    return write("UPDATE transactions SET state = ?, update_at = datetime('now') WHERE id = ?",
                 static_cast<int>(state), id);
}

bool TransactionTable::storeReceipt(const TransactionRecord& record)
{
    return write("UPDATE transactions SET receipt = ?, signature = ?, state = ?, update_at = datetime('now')"
                 " WHERE id = ?",
                 record.receipt.value_or(""), record.signature.value_or(""), static_cast<int>(record.state),
                 record.id);
}

bool TransactionTable::remove(int64_t id)
{
    return write("DELETE FROM transactions WHERE id = ?", id);
}

bool TransactionTable::has(int64_t id)
{
    return !readAll("SELECT * FROM transactions WHERE id = ?", id).empty();
}

std::vector<TransactionRecord> TransactionTable::unfinished()
{
    return readAll("SELECT * FROM transactions WHERE state > 0 ORDER BY id");
}

std::optional<TransactionRecord> TransactionTable::newestStarted(const std::string& productId)
{
    const auto found = readAll(
        "SELECT * FROM transactions WHERE state = 0 AND product_id = ? ORDER BY id DESC LIMIT 1", productId);
    return found.empty() ? std::nullopt : std::optional(found.front());
}

} // namespace pym::payment
