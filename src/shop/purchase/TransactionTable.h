#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace pym::payment {

/// How far a purchase had come when that was last written down. The numbers stand in players' files.
enum class RecordState {
    Started = 0,         ///< the server knows of it; whether the store has charged is unknown
    ReceiptStored = 1,   ///< charged
    SuccessReported = 2, ///< the server knows that
    Cancelled = 3,       ///< not charged: the player didn't want to
    Failed = 4,          ///< not charged, or lost
    Consumed = 5,        ///< the store has forgotten it: only the receipt is left
};

struct TransactionRecord {
    static constexpr const char* kNoTransaction = "-1";

    int64_t id = 0;                             ///< 0: written down nowhere
    std::string transactionId = kNoTransaction; ///< the server's
    std::string productId;                      ///< the store's
    int32_t pointId = 0;                        ///< the server's number for the goods
    float price = 0;
    std::string priceString;
    std::string displayPrice;
    std::string currencyCode;
    RecordState state = RecordState::Started;
    /// What the store gives as a proof. Nothing when it was never written; empty when it's still to come.
    std::optional<std::string> receipt, signature;

    bool hasReceipt() const { return receipt && !receipt->empty(); }
    /// Whether the server has to see a receipt that nobody has any more.
    bool isReceiptLost() const;
};

/// The file "btra": every purchase has a row in it from before the store may charge until the server has
/// credited it. Each function opens the file for itself, and does nothing when that fails.
namespace TransactionTable {

/// Gives the id of the new row; 0 when it couldn't be written.
int64_t add(const TransactionRecord& record);
bool setState(int64_t id, RecordState state);
/// Writes the receipt, the signature and the state.
bool storeReceipt(const TransactionRecord& record);
bool remove(int64_t id);
bool has(int64_t id);

/// All but those that have only been started, the oldest first.
std::vector<TransactionRecord> unfinished();
/// The last purchase of the product of which nothing is known but its start.
std::optional<TransactionRecord> newestStarted(const std::string& productId);

} // namespace TransactionTable

} // namespace pym::payment
