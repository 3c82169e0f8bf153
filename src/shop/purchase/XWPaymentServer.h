#pragma once

#include "shop/purchase/TransactionTable.h"

#include <functional>
#include <memory>
#include <string>

/// What a purchase tells the game server, step by step. Nothing is tried again here: a purchase that wasn't
/// heard stays in the `TransactionTable`.
namespace XWPaymentServer {

/// A request under way. Who lets go of it doesn't hear the reply.
using Connection = std::shared_ptr<void>;
enum class Verdict {
    Accepted, ///< status 200
    Refused,  ///< the server has read it, and would say the same to another try
    None,     ///< nobody has read it, or the player has to wait, to update or to log in first
};
/// Comes on the frame thread.
using Reply = std::function<void(Verdict)>;

struct Transaction {
    std::string id = pym::payment::TransactionRecord::kNoTransaction;
    bool deferred = false; ///< an earlier purchase waits for somebody's approval
};

/// Opens a transaction for the goods.
Connection startTransaction(int32_t pointId, std::function<void(bool ok, const Transaction&)> reply);

using Record = pym::payment::TransactionRecord;
Connection updateTransactionStart(const Record& purchase, Reply reply);
Connection updateTransactionSuccess(const Record& purchase, Reply reply);
Connection updateTransactionCancel(const Record& purchase, Reply reply);
/// Without an error: no more than that it went wrong.
Connection updateTransactionError(const Record& purchase, const std::string& error, Reply reply);
Connection updateTransactionDeferred(const Record& purchase, Reply reply);
/// The server looks at the receipt, and credits the diamonds. It may refuse that with status 200, too.
Connection validateReceipt(const Record& purchase, Reply reply);

} // namespace XWPaymentServer
